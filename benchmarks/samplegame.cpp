#include "samplegame.h"

#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/services/standinhost.h"
#include "frame/zomainframe.h"
#include "platform/platform.h"
#include "tools/pack/packer.h"

#include <chrono>

SampleGame::SampleGame(const Content::Files& files)
{
    std::filesystem::copy("content", mFolder.Path("content"), std::filesystem::copy_options::recursive);
    mFolder.Write("content/Lua/Settings.lua", // the login would print each time that nobody listens there
                  "print = function() end return {host = '127.0.0.1', port = 1, account = '', password = ''}");
    for (const auto& [path, text] : files)
        mFolder.Write("content/" + path, text);
    if (!Packer(mFolder.Path("content"), PackedFolder()).Pack())
        throw std::runtime_error("the sample content cannot be packed");

    engine::Application::SetFolders(PackedFolder(), mFolder.Path("data"));
    engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
    Platform::LogType = LOG_TYPE::LOG_NO;
    Platform::SkipAccessServerPlatform = Platform::SkipUpdate = true;
    engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 1);
    engine::Scenes::Load("Start");
    RunUntil(&IsAtLogin);
}

void SampleGame::RunUntil(const std::function<bool()>& isSo)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    for (; !isSo(); engine::Frame::Run())
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("the sample game does not get on");
}

bool SampleGame::IsAtLogin()
{
    return ZoMainFrame::Get() && ZoMainFrame::Get()->ClientState() == ZoMainFrame::CLIENT_STATE::GAMELOGIN;
}
