/*
 * Follows a flock from its JSON record to animals that walk about. Convert packs the JSON into the
 * flock file, LoadAllFlockConfig reads that file, AddFlockByID makes the animals of one record,
 * and ticks then move them through the record's entries. The record tests compare and cut the
 * packed bytes directly, while the others need a started map, with the flock file in place before
 * the flocks are loaded.
 */
#include "scene/livingmap.h"

#include "entity/flock/zoflockman.h"
#include "entity/flock/zosheep.h"
#include "scene/records.h"

namespace
{

/// Flock 7: two animals in a turned zone, which are reborn and wander.
constexpr char FLOCK_FILE[] =
    "01000000 0700000000000000 00 00 026100 00000000 01000000 03000000 063A53DF573300 0000803F 00000040 00004040 "
    "00008040 0000C040 0000B442 02000000 02000000 03000000 00 00000000 027700 00000000 01000000 00000000 00 0000803F "
    "00004040 0000803F 00000040";

std::string FlockFile()
{
    // The size is passed along because the record holds zero bytes, and a string made from the
    // pointer alone would end at the first.
    const Bytes bytes = FromHex(FLOCK_FILE);
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

class Flock : public LivingMap
{
protected:
    static ZoFlockMan& Flocks() { return ZoFlockMan::GetInstance(); }

    /// Of pets that walk at 2 m/s. Its first sheep has loaded, and has not had a tick yet.
    ZoSheep& StartFlock(const std::string& fields, engine::Transform* master = nullptr)
    {
        Json flock = Json::parse("{" + fields + "}");
        // emplace leaves a key alone that the test's own fields already hold, so a test can bring
        // other zones. The speeds below are overwritten in any case.
        flock.emplace("zones", Json::parse(R"([{"num": 1}, {"bornPos": [0, 9, -3]}])"));
        flock.emplace("modelPath", Path("pet.mod.bytes"));
        flock["speeds"] = {{{"minMoveSpeed", 2}, {"maxMoveSpeed", 2}}};
        files["Config/FlockConfigBytes.bytes"] =
            Convert({"Config/Flocks.json", Json{{"flocks", {flock}}}.dump()})[0].text;
        Start();
        EXPECT_TRUE(Flocks().LoadAllFlockConfig());
        Flocks().AddFlockByID(0, master);
        ZoSheep& sheep = *Flocks().GetFlockByID(0)->Sheeps().at(0);
        Flocks().KillFlockByID(0); // before it has a state
        // The flocks are not ticked here, so the sheep loads without starting on its entries. The
        // bound of 100 frames turns a model that never comes into a failed test instead of a hang.
        for (int frame = 0; frame < 100 && !sheep.IsLoaded(); ++frame)
        {
            Man().Tick();
            Pool().Update(0.1f);
        }
        EXPECT_TRUE(sheep.IsLoaded());
        return sheep;
    }
};

TEST(FlockRecord, IsWrittenByThePackerByteForByte)
{
    const auto packed = Convert({"Config/Flocks.json", R"({"flocks": [{"flockID": 7, "modelPath": "a",
        "zones": [{"id": 3, "name": "区域3", "bornPos": [1, 2, 3], "length": 4, "width": 6, "angle": 90, "num": 2}],
        "param": [{"paramType": "REBORN"}, {"paramType": "RANDOM_PATROL", "actionName": "w"}],
        "speeds": [{"minMoveSpeed": 1, "maxMoveSpeed": 3, "minAnimSpeed": 1, "maxAnimSpeed": 2}]}]})"});
    EXPECT_EQ(packed.at(0).text, FlockFile());
    // An entry that does not name its paramType must be refused, not packed with some default.
    EXPECT_ANY_THROW(Convert({"Config/Flocks.json", R"({"flocks": [{"param": [{"time": 1}]}]})"}));
}

TEST(FlockRecord, CutAnywhereIsNoRecord)
{
    const Bytes whole = FromHex(FLOCK_FILE);
    // The record starts behind the four bytes of the count. The cuts run from a single byte to all
    // but the last one, so the complete record is never among them.
    for (auto end = whole.begin() + 5; end != whole.end(); ++end)
    {
        Reading cut(Bytes(whole.begin() + 4, end));
        EXPECT_ANY_THROW(engine::Make<ZoFlockConfig>()->EditLoadBytes(&cut.file)) << end - whole.begin();
    }
}

TEST_F(Flock, KeepsTheRecordsBeforeTheDamage)
{
    // The second record is the first without the file's count, given the id 8 and put behind it;
    // the count in the first byte goes up to 2 to match.
    std::string second = FlockFile().substr(4), file = FlockFile();
    second[0] = 8;
    second[64] = 9; // the type of its first entry
    file[0] = 2;
    files["Config/FlockConfigBytes.bytes"] = file + second;
    Start();
    Lua(R"(local flocks = ZoFlockMan.GetInstance()
           assert(not flocks:LoadAllFlockConfig())
           assert(flocks:GetFlockConfig(7) and not flocks:GetFlockConfig(8) and not flocks:GetFlockConfig(0))
           flocks:AddFlockByID(7, nil) flocks:AddFlockByID(7, nil))");
    EXPECT_EQ(log.Count("the flock file is damaged"), 1);
    // The file is given back although its reading failed.
    EXPECT_EQ(References("Config/FlockConfigBytes.bytes"), 0);
    // The flock was added twice, but its animals are there once.
    EXPECT_EQ(CountNodes("Sheep_7_0_1"), 1);
    for (int i = 0; i < 200; ++i)
    {
        const vec3 point = Flocks().GetFlockByID(7)->GetRandomPoint(0);
        // The zone is 4 long and 6 wide around (1, 2, 3). Turned by 90, the width lies along x and
        // the length along z, hence 3 and 2 to either side.
        ASSERT_TRUE(std::abs(point.x - 1) < 3.001f && point.y == 0 && std::abs(point.z - 3) < 2.001f);
    }
}

TEST_F(Flock, WalksItsPathRestsAndIsReborn)
{
    ZoSheep& sheep = StartFlock(R"("processType": 7, "param": [
        {"paramType": "MOVE_TO_ZONE", "destZoneID": 1, "groups": [{"positions": [[0, 0, 2]]}, {"positions": []}]},
        {"paramType": "PLAY_ANIM", "time": 3}, {"paramType": "REBORN"}])");
    // A tick of 2 s takes it 1 m, not the 4 m that its speed would give, so a long tick is cut
    // short for walking. It goes to 2, spends a tick there, walks on to the second zone at -3,
    // rests, and is back at 0, where the path begins anew.
    for (const float z : {1, 2, 2, 1, 0, -1, -2, -3, -3, 0, 1})
    {
        Flocks().Tick(2);
        EXPECT_EQ(sheep.GetPos(), vec3(0, 1, z));
    }
    EXPECT_EQ(sheep.AnimSpeed(), 1); // as written without one
    Flocks().RemoveFlockByID(0);
    Step();
    EXPECT_EQ(Flocks().GetRootObj()->ChildCount(), 0);
}

TEST_F(Flock, FollowsItsMasterUntilItDies)
{
    const auto master = engine::Make<engine::Node>();
    ZoSheep& sheep =
        StartFlock(R"("processType": "FOLLOW_MASTER", "param": [{"paramType": "BIND_MASTER", "runSpeed": 9}])",
                   &master->GetTransform());
    const vec3 born = sheep.GetPos();
    for (const float x : {3, 6})
    {
        master->GetTransform().Position({x, 0, 0});
        Flocks().Tick(0.5f);
        // At speed 9 half a second would be enough for 4.5 m, but it goes only as far as its
        // master went, 3 m. It is killed at the end of the first round, so in the second it stays
        // there while the master moves on to 6.
        EXPECT_NEAR(sheep.GetPos().x, born.x + 3, 1e-5f);
        EXPECT_NEAR(Flocks().GetRootObj()->Children().at(0)->GetTransform().Forward().x, 1, 1e-5f);
        Flocks().KillFlockByID(0);
    }
}

TEST_F(Flock, SurvivesAWildRecord)
{
    // The number of animals is held to 500 whatever the record asks for. The entries are nothing
    // but rebirths, and the frames must come to an end all the same.
    StartFlock(R"("zones": [{"num": 2000000000}], "param": [{"paramType": "REBORN"}, {"paramType": "REBORN"}])");
    Step(3);
    EXPECT_EQ(Flocks().GetFlockByID(0)->Sheeps().size(), 500u);
}

} // namespace
