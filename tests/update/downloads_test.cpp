#include "engine/services/cipher.h"
#include "script/state.h"
#include "update/contentserver.h"
#include "update/downloads/downloader.h"
#include "update/downloads/varnehttpdownload.h"
#include "update/downloads/zohttpasyncdownloadman.h"
#include "update/downloads/zohttpdownloadman.h"
#include "update/signingkey.h"

namespace
{

enum class Road
{
    Blocking,
    Worker,
    Engine
};

class Downloads : public ServedTest
{
protected:
    engine::Ref<ZoDownloadParam> Wanted(const std::string& address, const std::string& name = "target")
    {
        const auto param = engine::Make<ZoDownloadParam>();
        param->URL(address);
        param->FilePathName = Stored(name);
        param->MD5 = Md5Of(body);
        param->MaxSize = static_cast<std::int64_t>(body.size());
        param->ResultCallBack = [this](bool succeeded) { results.push_back(succeeded); };
        return param;
    }
    bool Fetch(const engine::Ref<ZoDownloadParam>& param, Road road)
    {
        if (road == Road::Blocking)
            return man->DownloadSynchronous(param);
        results.clear();
        param->UseDownloadLimit = road == Road::Worker;
        EXPECT_TRUE(man->DownloadAsynchronous(param));
        EXPECT_TRUE(RunUntil([&] { return man->Tick(), !results.empty(); }));
        man->Tick();
        EXPECT_EQ(results.size(), 1u);
        return results.at(0);
    }
    void AwaitRequest()
    {
        ASSERT_TRUE(RunUntil([&] { return !Asked().empty(); }));
    }

    const std::string body = std::string(100'000, 'x') + "end";
    engine::Ref<ZoHttpDownloadMan> man = engine::Make<ZoHttpDownloadMan>(Stored(""));
    std::vector<bool> results;
};

class DownloadRoads : public Downloads, public testing::WithParamInterface<Road>
{
};
INSTANTIATE_TEST_SUITE_P(All, DownloadRoads, testing::Values(Road::Blocking, Road::Worker, Road::Engine));

TEST_P(DownloadRoads, TakesNoBadAnswerForTheFile)
{
    const std::string address = Serve("a b&c.bundle", body);
    Store("target", "old");
    for (const char* how : {"cut", "short", "garbled", "endless", "404", "500"})
    {
        server.Tell(how);
        EXPECT_FALSE(Fetch(Wanted(address + "?token=secret"), GetParam())) << how;
    }
    for (const char* how : {"cut", "endless"}) // not even without a digest
    {
        server.Tell(how);
        const auto unverified = Wanted(address);
        unverified->MD5.clear();
        EXPECT_FALSE(Fetch(unverified, GetParam())) << how;
    }
    server.Tell("normal");
    {
        const FullDisk full(50'000);
        const auto unverified = Wanted(address);
        unverified->MD5.clear();
        EXPECT_FALSE(Fetch(unverified, GetParam()));
    }
    for (const std::string& other :
         {"file://" + content.Path("server/a b&c.bundle"), std::string(), std::string("http://")})
        EXPECT_FALSE(Fetch(Wanted(other), GetParam())) << other;
    EXPECT_FALSE(Fetch(Wanted(address, "target/below"), GetParam()));
    EXPECT_EQ(Read("target"), "old");
    EXPECT_EQ(log.Count("secret"), 0);

    server.Tell("slow=1000");
    EXPECT_TRUE(Fetch(Wanted(address), GetParam()));
    EXPECT_TRUE(Fetch(Wanted(address, "new/folder/file"), GetParam()));
    EXPECT_TRUE(Read("target") == body && Read("new/folder/file") == body);
}

TEST_P(DownloadRoads, StoresASignedFileOnlyWithItsSignature)
{
    const auto signedFile = [&](const std::string& address)
    {
        const auto param = Wanted(address);
        param->SignedBy = PUBLIC_KEY;
        return Fetch(param, GetParam());
    };
    const std::string address = Serve("list", body);
    EXPECT_FALSE(signedFile(address));
    for (const std::string& text : {std::string("other"), body})
    {
        const engine::Bytes signature = engine::SignEd25519(SIGNING_KEY, engine::AsBytes(text));
        Serve("list.sig", std::string(engine::AsText(signature)));
        EXPECT_EQ(signedFile(address), text == body);
        EXPECT_EQ(Read("target") == body, text == body);
    }
}

TEST_P(DownloadRoads, TriesItsAddressesInTurn)
{
    const auto param = Wanted(At("a"));
    param->SpareURLs({At("a"), At("b")});
    EXPECT_FALSE(Fetch(param, GetParam()));
    EXPECT_EQ(engine::Join(Asked(), ""), GetParam() == Road::Engine ? "aabaaba" : "abaaba");

    const auto spare = Wanted(At("a"));
    spare->SpareURLs({At("a"), Serve("b", body)});
    EXPECT_TRUE(Fetch(spare, GetParam()));
}

TEST_P(DownloadRoads, StoresAnEmptyFileAndCodedNames)
{
    const auto empty = Wanted(Serve("empty", ""));
    empty->MD5 = Md5Of("");
    EXPECT_TRUE(Fetch(empty, GetParam()));
    EXPECT_EQ(Read("target"), "");

    Store("Update/ServerList/name.txt", "plain=coded\nout=../out\n");
    ZoEngineRoot::Reset();
    for (const std::string name : {"plain", "out"})
    {
        const auto param = Wanted(Serve("file", body), "plain/" + name);
        param->FileName = name;
        EXPECT_EQ(Fetch(param, GetParam()), name == "plain");
    }
    EXPECT_TRUE(Read("plain/coded") == body && Read("out") == "(missing)");
    ZoEngineRoot::HasBase64Coder(false);
}

TEST_F(Downloads, AStoppedOneIsNeverHeardOfAndTheNextOneWorks)
{
    const std::string address = Serve("file", body);
    for (const Road road : {Road::Worker, Road::Engine})
        for (const auto& stop :
             std::vector<std::function<void()>>{[&] { man->Release(); },
                                                [&] { man = engine::Make<ZoHttpDownloadMan>(Stored("")); },
                                                [&] { EXPECT_TRUE(man->CancelDownloadInAsynchronous("stopped")); }})
        {
            server.Tell("held");
            Asked();
            results.clear();
            const auto param = Wanted(address, "stopped");
            param->UseDownloadLimit = road == Road::Worker;
            man->DownloadAsynchronous(param);
            AwaitRequest();
            stop();
            server.Tell("normal");
            Step(3);
            man->Tick();
            EXPECT_TRUE(results.empty());
            EXPECT_TRUE(Fetch(Wanted(address), road));
            EXPECT_EQ(Read("stopped"), "(missing)");
        }
}

TEST_F(Downloads, GoesOnWhenTheEnginesDownloaderIsTakenAway)
{
    server.Tell("held");
    man->DownloadAsynchronous(Wanted(Serve("file", body)));
    AwaitRequest();
    VarneHttpDownload::Release();
    Step(2);
    server.Tell("normal");
    ASSERT_TRUE(RunUntil([&] { return man->Tick(), !results.empty(); }));
    EXPECT_TRUE(results[0]);
}

TEST_F(Downloads, TheWorkerKeepsToItsLimit)
{
    man->SetSpeedLimit(0, 200);
    const auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(Fetch(Wanted(Serve("file", body)), Road::Worker));
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(250));
}

TEST_F(Downloads, TheStandAloneDownloader)
{
    Downloader downloader(Stored(""));
    const std::string address = Serve("file", "text");
    std::optional<engine::Bytes> bytes;
    EXPECT_FALSE(downloader.GetBuyUrl(address, Stored("target"), 0, {}, ""));
    EXPECT_FALSE(downloader.GetBuyUrl(address, bytes, 1, {}, Md5Of("other")) || bytes);
    EXPECT_TRUE(downloader.GetBuyUrl(address, bytes, 1, {}, Md5Of("text")) && bytes->size() == 4);
    EXPECT_TRUE(downloader.GetBuyUrl(address, Stored("target"), -1, {}, Md5Of("text")) && Read("target") == "text");
}

class ScriptDownloads : public ServedTest
{
protected:
    ScriptDownloads()
    {
        state.Start();
        state.Run("server = '" + At("") + R"('
            here, loader, heard = ZoLuaDownLoad.LOCAL_DIRECTORY, ZoLuaDownLoad(), {}
            function Note(name) return function(a, b) heard[#heard + 1] = name .. " " .. tostring(a) .. " " .. tostring(b) end end
            function Heard() table.sort(heard) return table.concat(heard, ",") end
            function Count() return #heard end)");
        Serve("file", "text");
    }
    ~ScriptDownloads() override { script::State::Close(); }

    /// What the scripts have heard, once it is that much.
    std::string Heard(int count)
    {
        RunUntil([&] { return state.Globals().GetFunction("Count").Call<int>() >= count; });
        const auto heard = state.Globals().GetFunction("Heard").Call<std::string>();
        state.Run("heard = {}");
        return heard;
    }

    script::State& state = script::State::Create();
};

TEST_F(ScriptDownloads, FilesStayInTheirFolders)
{
    Store("secret.png", "x");
    Store("Update/Texture/a.png", "no picture");
    state.Run(R"(
        assert(loader:DownLoadSynchronous(server .. "file", here .. "one", 1e30))
        assert(not loader:DownLoadSynchronous(server .. "file", here .. "Update/../two", 5))
        assert(not loader:DownLoadSynchronous({server .. "file", server .. "none", server .. "file"}, {here .. "a", here .. "b", here .. "c"}))
        assert(not loader:DownLoadSynchronous({server .. "file"}, {}) and not loader:DownLoadSynchronous({}, {}))
        assert(loader:DownLoadASynchronous(server .. "file", here .. "d", Note("good")))
        assert(loader:DownLoadASynchronous("file://" .. here .. "one", here .. "two", Note("local")))
        assert(not loader:DownLoadASynchronous(server .. "file", here .. "Update\\..\\two", Note("out")))
        assert(loader:GetLoadLocalImage("a.png") and not loader:GetLoadLocalImage("b.png"))
        assert(not loader:GetLoadLocalImage("../../secret.png"))
        assert(ZoLuaDownLoad.LoadFromResources("Update/Language") and not ZoLuaDownLoad.LoadFromResources("none")))");
    EXPECT_EQ(Heard(3), "good true nil,local false nil,out false nil");
    EXPECT_EQ(Read("one") + Read("a") + Read("b") + Read("c") + Read("d") + Read("two"),
              "texttext(missing)texttext(missing)");
}

TEST_F(ScriptDownloads, EveryRequestIsAnsweredAndItsManagerGoes)
{
    state.Run(R"(
        loader:SendHttpRequest(server .. "file", "", true, false, Note("blocking"))
        assert(#heard == 1)
        loader:SendHttpRequest(server .. "file", "", true, true, Note("get"))
        loader:SendHttpRequest(server .. "file", "{}", false, true, Note("post"))
        loader:SendHttpRequest("file://" .. here, "", true, true, function(code) Note("local")(code == 200) end)
        loader:SendHttpRequest("", "", true, true, Note("empty")))");
    EXPECT_EQ(Heard(5), "blocking 200 text,empty -1 ,get 200 text,local false nil,post 501 ");
    Step();
    EXPECT_EQ(ZoEngineRoot::AysnDownLoadMan()->Count(), 0u);

    server.Tell("held */held");
    Serve("held", "x");
    state.Run(R"(
        loader:SendHttpRequest(server .. "file", "", true, true, function()
            loader:ReleaseAysnDownLoad()
            loader:SendHttpRequest(server .. "file", "", true, true, Note("next"))
        end)
        loader:SendHttpRequest(server .. "held", "", true, true, Note("released")))");
    EXPECT_EQ(Heard(1), "next 200 text");
}

TEST_F(ScriptDownloads, AskWhetherThereIsANewerVersion)
{
    Store("Update/version.txt", VersionText(37, {}));
    const std::string forced = R"("ForceUpdate": "True", "GameVersion")";
    for (const auto& [list, answer] : std::map<std::string, std::string>{
             {engine::Replace(VersionText(37, {}), "\"GameVersion\"", forced), "check false false"},
             {engine::Replace(VersionText(38, {}), "\"GameVersion\"", forced), "check true true"},
             {VersionText(38, {}), "check true false"}})
    {
        PublishList(list);
        state.Run(
            R"(ZoEngine.ZoEngineUtil.CheckUpdate(Note("replaced")) ZoEngine.ZoEngineUtil.CheckUpdate(Note("check")))");
        EXPECT_EQ(Heard(1), answer);
    }
    state.Run(R"(
        assert(ZoEngine.ZoEngineUtil.GetVersionFromLocal() == "2.1.37")
        ZoEngine.ZoEngineUtil.CheckUpdate(function() ZoEngine.ZoEngineRoot.Reset() Note("reset")() end))");
    EXPECT_EQ(Heard(1), "reset nil nil");

    server.Tell("404");
    state.Run(R"(ZoEngine.ZoEngineUtil.CheckUpdate(Note("failed")))");
    EXPECT_TRUE(RunUntil([&] { return log.Count("download sync error~~~~~~~~~~~~~~~~") == 1; }));
    server.Tell("normal");
    PublishList(VersionText(38, {}));
    Sign(VersionText(37, {}));
    state.Run(R"(ZoEngine.ZoEngineUtil.CheckUpdate(Note("unsigned")))");
    EXPECT_TRUE(RunUntil([&] { return log.Count("download sync error~~~~~~~~~~~~~~~~") == 2; }));
    EXPECT_EQ(Heard(0), "");
}

} // namespace
