#pragma once

#include "engine/core/frame.h"
#include "engine/core/meanwhile.h"
#include "engine/core/node.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/services/standinhost.h"
#include "frame/zoluamanager.h"
#include "localserver.h"
#include "platform/platform.h"
#include "platform/sdk/sdkman.h"
#include "platform/zoplatformman.h"
#include "recordedlog.h"

#include <fstream>

/// A client with scripts that note what the channel SDK tells them, the stand-in host and, where wanted, the local web
/// service.
class ChannelTest : public testing::Test
{
protected:
    ChannelTest()
    {
        std::filesystem::current_path(log.Folder());
        std::filesystem::create_directories("Assets/Resources/LuaGen64/Lua");
        // Whatever name is looked up on sdk gives a function that adds the call to told, so a
        // callback needs no definition here: GetNoticeCallBack with "x" and true adds
        // "GetNoticeCallBack(x,true) ". The assert demands that sdk itself is passed as self.
        std::ofstream("Assets/Resources/LuaGen64/Lua/ZoLuaMain.lua") << R"(
            told = ""
            local sdk = setmetatable({}, {__index = function(sdk, name)
                return function(self, ...)
                    assert(self == sdk)
                    local texts = {}
                    for i = 1, select("#", ...) do texts[i] = tostring((select(i, ...))) end
                    told = told .. name .. "(" .. table.concat(texts, ",") .. ") "
                    return true
                end
            end})
            function GetLuaMain() return {GetSDK = function() return sdk end} end)";
        std::filesystem::current_path(before);
        StartScripts();

        Platform::GameID = GAME_ID::KALMIRE_ZM_ANDROID;
        Platform::ForceNoSDK = false;
        Platform::AppId = "app";
        Platform::RequestPlatformUserInfoKey = "key"; // signs the logins too
        engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 1);
        Meet(engine::StandInHost::Edition::HOME);
    }
    ~ChannelTest() override
    {
        EndSDK();
        ZoPlatformMan::ReleaseInstance();
        ZoLuaManager::ReleaseInstance();
        engine::Preferences::Clear();
    }

    void StartScripts()
    {
        // The script was written under the log's folder with a relative path, so the manager has
        // to start from there too.
        std::filesystem::current_path(log.Folder());
        ZoLuaManager::CreateInstance();
        std::filesystem::current_path(before);
    }

    /// A new host, and the channel SDK on it.
    void Meet(engine::StandInHost::Edition edition)
    {
        // The old SDK must be gone before its host is replaced. HostActivity takes ownership of
        // the new host; the raw pointer kept here, like sdk, is valid only until the next change.
        EndSDK();
        auto made = std::make_unique<engine::StandInHost>(edition);
        host = made.get();
        engine::HostActivity::Current(std::move(made));
        SDKMan::CreateInstance();
        sdk = SDKMan::GetInstance();
    }
    void EndSDK()
    {
        SDKMan::ReleaseInstance();
        // A node left over under this name would still be in the world when the next SDK is
        // created.
        if (engine::Node* node = engine::Node::FindInWorld("SDKMan"))
            engine::DestroyNow(node);
    }

    // The app ID and key given to the service match those set in the constructor; a test that
    // changes the client's key gets its request refused.
    void StartService(const std::string& answer = "normal")
    {
        service = std::make_unique<LocalServer>(
            "tools/webservice.py",
            std::vector<std::string>{"--set", "AppId:app", "--set", "RequestPlatformUserInfoKey:key", "--set",
                                     "NoticeKey:key", "--set", "PayKey:key", "--set", "Notice:公告 v1", "--account",
                                     "player1:secret", "--answer", answer});
        address = "http://127.0.0.1:" + std::to_string(service->Port());
        Platform::ServerPlatformURL = address + "/opc/init/env";
    }

    void Frames(int count = 1, double seconds = 0.0167)
    {
        for (int i = 0; i < count; ++i)
            engine::Frame::Run(seconds);
    }
    void StartAndLogIn()
    {
        sdk->InitSDK();
        // The answer to InitSDK() is handled in a frame, and a login is meant to start only after
        // that.
        Frames();
        sdk->Login();
        Frames();
    }

    /// What the scripts were told since the last question.
    std::string Told()
    {
        const script::Table globals = ZoLuaManager::Get()->GetLuaState()->Globals();
        const std::string told = globals.Get<std::string>("told");
        globals.Set("told", "");
        return told;
    }

    // Members are built in this order and destroyed in reverse: the load type is set before the
    // constructor body starts the scripts, and the service ends before the log does.
    Meanwhile<RES_LOAD_TYPE> looseScripts{Platform::CurResLoadType, RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES};
    std::filesystem::path before = std::filesystem::current_path();
    RecordedLog log;
    std::unique_ptr<LocalServer> service;
    std::string address;
    engine::StandInHost* host = nullptr;
    SDKMan* sdk = nullptr;
};
