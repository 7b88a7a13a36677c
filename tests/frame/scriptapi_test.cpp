/*
 * Checks helpers that C++ and scripts share. The EngineUtil tests call them straight from C++, and
 * the one that needs a script state creates and closes it itself. The ScriptApi tests run on a
 * fixture whose state executes Lua: Run carries assertions written in Lua, while Give brings the
 * value of an expression back for a C++ expectation.
 */
#include "frame/brascutil.h"
#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "platform/sdk/sdkman.h"
#include "resources/packedgame.h"
#include "script/fixture.h"
#include "script/looper.h"

#include "engine/core/application.h"
#include "engine/rendering/device.h"
#include "engine/rendering/pipeline.h"

#include <gmock/gmock.h>

namespace
{

TEST(EngineUtil, HashesNamesAsFilesKnowThem)
{
    // The expected values are base-31 sums over the UTF-8 bytes, modulo 4294967295 and not 2^32.
    // "abc" is 97*961 + 98*31 + 99 = 96354. The Chinese name reaches 6727181196, less 4294967295
    // is 2432213901; an ordinary 32-bit overflow would give one less.
    const std::pair<const char*, std::uint32_t> CASES[] = {
        {"", 0}, {"abc", 96354}, {"abcdefgh", 1259674374}, {"攻击", 2432213901}};
    for (const auto& [name, hash] : CASES)
        EXPECT_EQ(ZoEngineUtil::GetStringHashCode(name), hash) << name;
}

TEST(EngineUtil, TellsTheEditionsApart)
{
    EXPECT_TRUE(ZoEngineUtil::IsZMChannel(GAME_ID::NONE)); // the running one
    EXPECT_FALSE(ZoEngineUtil::IsZMChannel(static_cast<GAME_ID>(4104)));
    EXPECT_TRUE(ZoEngineUtil::IsOstrevanChannel(GAME_ID::OSTREVAN_RELEASE_IOS));
    EXPECT_FALSE(ZoEngineUtil::IsOstrevanChannel(static_cast<GAME_ID>(4514)));
    EXPECT_FALSE(ZoEngineUtil::IsDravikChannel());
}

TEST(EngineUtil, SendsItsEventsToTheHomeEditionsServiceOnly)
{
    const RecordedLog log;
    script::State& state = script::State::Create();
    state.Start();
    // The replacement keeps the text in a global instead of submitting it, so `sent` stays nil
    // until an event really goes out.
    state.Run("hotfix('ZoEngineUtil.SubmitKalmireBIData', 3, function(text) sent = text end)");
    SDKMan::CreateInstance();
    ZoEngineUtil::KalmireBISubmitData("start", "ACTIVATION");
    state.Run("assert(not sent)");

    // The id is global to the program, so it is put back right after the call and before any
    // expectation.
    const GAME_ID before = std::exchange(Platform::GameID, static_cast<GAME_ID>(20));
    ZoEngineUtil::KalmireBISubmitData("start", "ACTIVATION");
    Platform::GameID = before;
    // The pattern has to match the whole text. What depends on the device or the time is left
    // open, but server must be a bare number and cpu_abi the last property.
    EXPECT_THAT(
        state.Globals().Get<std::string>("sent"),
        testing::MatchesRegex(R"(\{"event_trigger":"start","event_name":"ACTIVATION","role_id":"","account_id":"",)"
                              R"("g_ip":.*,"g_distinct_id":.*,"event_time":"[0-9]+","properties":\{"game_id":310,.*)"
                              R"("server":0,.*"cpu_abi":[^,]*\}\})"));
    SDKMan::ReleaseInstance();
    script::State::Close();
}

TEST(EngineUtil, KeepsTheStandardFrameRateApartFromTheOthers)
{
    ZoEngineUtil::SetEngineTargetFrameRate(60);
    EXPECT_EQ(engine::Application::targetFrameRate, 60);
    // A mode other than 0 overrides the rate without replacing the remembered standard, so mode 0
    // can return to 60.
    ZoEngineUtil::SetTargetFrameRateMode(5);
    EXPECT_EQ(engine::Application::targetFrameRate, 5);
    ZoEngineUtil::SetTargetFrameRateMode(0);
    EXPECT_EQ(engine::Application::targetFrameRate, 60);
}

TEST(EngineUtil, EmptiesAFolderButFollowsNoLink)
{
    const RecordedLog log;
    const Content content;
    const std::string outside = content.Write("outside/kept.txt", "x");
    content.Write("folder/a.txt", "x");
    content.Write("folder/below/b.txt", "x");
    std::filesystem::permissions(content.Path("folder/a.txt"), std::filesystem::perms::owner_read);
    std::filesystem::create_directory_symlink(content.Path("outside"), content.Path("folder/link"));

    // With a slash at its end, a path is normally resolved through the link to the folder behind
    // it. The link must be recognised all the same, or kept.txt would be deleted.
    ZoEngineUtil::DeleteTargetDirContent(content.Path("folder/link/"));
    EXPECT_EQ(log.Count(" : a link"), 1);
    ZoEngineUtil::DeleteTargetDirContent(content.Path("folder"));
    // Empty means that the read-only file, the folder below and the link itself are gone, while
    // the link's target stays.
    EXPECT_TRUE(std::filesystem::is_empty(content.Path("folder")));
    EXPECT_TRUE(std::filesystem::exists(outside));
    ZoEngineUtil::DeleteTargetDirContent("");
    EXPECT_EQ(log.Count("DeleteTargetDirContent, path = "), 5);
}

class ScriptApi : public ScriptTest
{
};

TEST_F(ScriptApi, WorksOnWholeNumbersOf64Bits)
{
    EXPECT_EQ(Give<double>("BrascUtil.BigNumberBitAnd(6, 3)"), 2);
    // -1 has all 64 bits set, so the mask alone decides the result.
    EXPECT_EQ(Give<double>("BrascUtil.BigNumberBitAnd(-1, 255)"), 255);
    EXPECT_EQ(Give<double>("BrascUtil.BigNumberBitOr(4, 1)"), 5);
    EXPECT_EQ(Give<double>("BrascUtil.BigNumberBitNot(0)"), -1);
    // Infinity fits no 64-bit integer. Taken as the lowest one, -2^63, its complement is 2^63 - 1,
    // which a double rounds to 2^63.
    EXPECT_EQ(Give<double>("BrascUtil.BigNumberBitNot(1/0)"), 0x1p63);
}

TEST_F(ScriptApi, ReadsAndWritesTheMomentsOfASceneController)
{
    // Setting Year on what ActiveTime returns must reach the controller's own value; with a copy
    // the first assertion would fail.
    state.Run(R"(
        local controller = ZoScnCtrl()
        controller.ActiveTime.Year = 2030
        assert(controller.ActiveTime.Year == 2030 and controller.CStopTime.Year == -1)
        controller.CStopTime = controller.ActiveTime
        assert(controller.CStopTime.Year == 2030 and controller.Actived == 1)
        assert(ZoEngine.RES_LOAD_TYPE.RESLOAD_FROM_BUNDLE == 1))");
}

TEST_F(ScriptApi, LoadsModelsAheadOfTheirUse)
{
    // One item blocks and one does not, so Count is 1 and a single finished item brings the
    // callback. The second list begins with nil, which must be neither waited for nor stumbled
    // over: the goat alone raises done to 2.
    state.Run(R"(
        local done = 0
        local man = ZoScnPreCacheMan(function() done = done + 1 end)
        man:SetLstItem({ZoPreCacheItem("Sheep.mod.bytes", PRECACHETYPE.BLOCK, ASSET_STAY_TYPE.USE_LIFE, 1),
                        ZoPreCacheItem("Wolf.mod.bytes", PRECACHETYPE.UNBLOCK, ASSET_STAY_TYPE.USE_LIFE, 1)})
        man:PreCache()
        assert(man.Count == 1 and done == 0)
        man.LstCacheItem[1]:OnModelFinished()
        assert(man.LstCacheItem[1].State == PRE_CACHE_STATE.LOADED and done == 1)

        local goat = ZoPreCacheItem("Goat.mod.bytes", PRECACHETYPE.BLOCK, ASSET_STAY_TYPE.USE_LIFE, 1)
        man.LstCacheItem = {nil, goat}
        man:PreCache()
        goat:OnModelFinished()
        assert(done == 2))");
}

TEST_F(ScriptApi, FillsAListIntoATableThatIsThere)
{
    state.Run("list = {9, 9, 9, 9, 9}");
    const auto table = state.Globals().Get<script::Table>("list");
    EXPECT_FALSE(BrascUtil::ConvertListBrascTable<std::uint32_t>({}, table));
    // Two values are written and a nil after them, so that a loop over the list stops there; the
    // old entries 4 and 5 stay.
    BrascUtil::ConvertListBrascTable<std::uint32_t>({4, 5}, table);
    EXPECT_EQ(Give<std::string>("list[1] .. list[2] .. tostring(list[3]) .. list[4] .. list[5]"), "45nil99");
}

TEST_F(ScriptApi, ReadsTextsByTheirIds)
{
    PackedGame game;
    // Four bytes of id, four of length, lowest byte first, then the text: entry(7, "a") is 7 0 0 0
    // 1 0 0 0 'a'.
    const auto entry = [](char id, const std::string& text)
    { return std::string{id, 0, 0, 0, static_cast<char>(text.size()), 0, 0, 0} + text; };
    // The length is given because the text would otherwise end at its first zero.
    const std::string two("\2\0\0\0", 4);
    // Both files announce two entries. The good one repeats id 7, where the first text wins; the
    // cut one ends after one entry and must give nil, not half a table.
    game.Start({{"good.bundle", {{{"good.bytes", two + entry(7, "a") + entry(7, "b")}}}},
                {"cut.bundle", {{{"cut.bytes", two + entry(7, "a")}}}}});
    engine::Console::TurnOn(true);
    EXPECT_EQ(Give<std::string>("BrascUtil.LoadTextAsset('Assets&Resources&good.bytes', 2)[7]"), "a");
    EXPECT_TRUE(Give<bool>("BrascUtil.LoadTextAsset('Assets&Resources&cut.bytes', 2) == nil"));
    EXPECT_EQ(game.log.Count("LoadData Error, path == Assets&Resources&cut.bytes"), 1);
    EXPECT_EQ(Give<std::string>("BrascUtil.GetTextString('Assets&Resources&none.bytes', 0)"), "");
    EXPECT_EQ(Give<std::string>("BrascUtil.GetTextAsset('Assets&Resources&cut.bytes').Bytes"), two + entry(7, "a"));
}

TEST_F(ScriptApi, TakesApartAnIndexAndItsData)
{
    // The index is the first 2 bytes, "ab". The next four hold the length 3, so the data is "xyz"
    // and "!" stays in the reader. The wide text loses its closing zero character and becomes
    // "hi".
    state.Run(R"(
        local reader = BinaryReader("ab\3\0\0\0xyz!")
        data, index = BrascUtil.GetReaderAndIndexReader(reader, 2)
        text = BrascUtil.ReadASCIIString(index, 2) .. BrascUtil.ReadASCIIString(data, 3)
        rest = BrascUtil.ReadASCIIString(reader, 1)
        wide = BrascUtil.UnicodeTrimEnd("h\0i\0\0\0"))");
    EXPECT_EQ(Give<std::string>("text .. rest .. wide"), "abxyz!hi");
    // The data reader ends with its own 3 bytes and must not run on into the "!".
    EXPECT_NE(ErrorOf("BrascUtil.ReadASCIIString(data, 1)"), "");
}

TEST_F(ScriptApi, HearsHowStepsEnd)
{
    const engine::Ref<engine::Node> node = engine::Node::New("Host");
    engine::Component* host = node->Add<script::Looper>();
    state.Global("host", host);
    script::Routines::Host(host);
    const RecordedLog log;
    state.Run(R"(
        ended = {}
        local function done(error) ended[#ended + 1] = error or "well" end
        ZoEngine.ZoEngineUtil.StartThrowingCoroutine(host, function() Routine.Wait() end, done)
        ZoEngine.ZoEngineUtil.StartThrowingCoroutine(host, function() Routine.Wait() error("third step") end, done))");
    for (int i = 0; i < 3; ++i)
        engine::Frame::Run(0.02);
    EXPECT_EQ(Give<std::string>("ended[1]"), "well");
    // Lua puts the place of the error before the message, so only a part is looked for.
    EXPECT_NE(Give<std::string>("ended[2]").find("third step"), std::string::npos);
    engine::DestroyNow(node);
}

TEST_F(ScriptApi, FindsScriptsInTheWrongLetterCase)
{
    const Content content;
    content.Write("data/Corvane/Lua/game/main.lua", "");
    // This name ends in "main.lua" too, so comparing only the ends of paths could confuse the two.
    content.Write("data/Corvane/Lua/game/domain.lua", "");
    content.Write("data/Corvane/Brasc/Lua/game/other.lua", "");
    engine::Application::SetFolders(content.Path("data"), content.Path("stored"));
    EXPECT_FALSE(BrascUtil::LuaFileExistCaseSensitive("game.Main"));
    EXPECT_TRUE(BrascUtil::LuaFileExistCaseSensitive("game.main"));
    // A file that is missing altogether counts as fine; only one that exists in another case gives
    // false.
    EXPECT_TRUE(BrascUtil::LuaFileExistCaseSensitive("game.none"));
}

} // namespace
