/*
 * Points the platform's addresses at a local server, puts version lists, bundles and signatures
 * where the updaters look for them, and reads back which files they asked for. The settings are
 * static, so the destructor ends the updaters first and then resets the settings.
 */
#include "update/contentserver.h"

#include "engine/services/cipher.h"
#include "engine/services/deviceinfo.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "platform/zoplatformman.h"
#include "update/downloads/zohttpdownloadman.h"
#include "update/signingkey.h"
#include "update/zoupdate.h"
#include "update/zoupdateaddressutil.h"
#include "update/zoupdatebeforegame.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateutil.h"

ServedTest::ServedTest()
{
    Platform::ForceNoSDK = true;
    Platform::SLBAddress = Platform::CDNAddress = At("x");
    ZoPlatformMan::ReleaseInstance();
    // Keeps tests with failing downloads short.
    ZoHttpDownloadMan::pauseBetweenTries = std::chrono::milliseconds(1);
}

ServedTest::~ServedTest()
{
    ZoUpdateBeforeGame::Get()->EndUpdate();
    ZoUpdate::Get()->EndUpdate();
    ZoUpdateInGame::Get()->EndUpdate();
    ZoUpdateInGame::IsFindingMissingBundleMode = false;
    Platform::ForceNoSDK = Platform::SkipUpdate = PlatformInternal::ForceNoWifi = false;
    Platform::ForceReviewState = 0;
    Platform::SLBAddress = Platform::CDNAddress = "http://127.0.0.1:8198";
    PlatformInternal::PackageType = PACKAGE_TYPE::INVALID;
    ZoUpdateUtil::PublicKey.clear();
    engine::DeviceInfo::Current() = {};
    ZoPlatformMan::ReleaseInstance();
}

Texts ServedTest::Asked()
{
    // Requests reach this side as printed lines. Line(0) throws when none is left, and that ends
    // the loop. From "GET /a/b.txt HOW" the part between the last slash and the last space is
    // kept: b.txt.
    server.Tell("normal nothing"); // all that it printed before has arrived then
    Texts names;
    try
    {
        while (true)
        {
            const std::string line = server.Line(0); // "GET PATH HOW"
            const std::size_t name = line.rfind('/') + 1;
            names.push_back(line.substr(name, line.rfind(' ') - name));
        }
    }
    catch (const std::runtime_error&)
    {
        return names;
    }
}

void ServedTest::Publish(int version, const Files& files, const std::string& list) const
{
    // The updaters' own address rules decide the place. Cutting off the length of At("") leaves
    // the name below the server's folder.
    for (const auto& [name, text] : files)
        Serve(ZoUpdateAddressUtil::GetBundleFileURL(name, std::to_string(version)).substr(At("").size()), text);
    PublishList(VersionText(version, files), list);
}

void ServedTest::PublishList(const std::string& text, const std::string& list) const
{
    Serve(ZoUpdateAddressUtil::GetVersionFileURL(list, false, false).substr(At("").size()), text);
}

void ServedTest::Sign(const std::string& text, const std::string& list) const
{
    // Lists other than version.txt are signed with their name in front, so a signature for one
    // doesn't fit another.
    SignBytes((list == "version.txt" ? "" : list) + text, list);
}

void ServedTest::SignBytes(const std::string& bytes, const std::string& list) const
{
    ZoUpdateUtil::PublicKey = PUBLIC_KEY;
    const engine::Bytes signature = engine::SignEd25519(SIGNING_KEY, engine::AsBytes(bytes));
    PublishList(std::string(engine::AsText(signature)), list + ".sig");
}
