/*
 * Reads, writes, converts and damages model files as plain bytes, without a running game. Raw
 * makes bytes from spaced hex and Packed makes them from JSON by way of the packer; Read turns
 * either into a ZoModelData, and Saved writes one to a temporary folder and returns what was
 * written. Several tests close this circle and compare bytes, so reader, writer and packer have to
 * agree on the format. A change to the format therefore shows up in the hex constants as well.
 */
#include "engine/assets/textasset.h"
#include "engine/services/digest.h"
#include "engine/services/text.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/temporaryfolder.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zoeyemovementsparam.h"
#include "model/data/zomodelaabbdata.h"
#include "model/data/zomodeldata.h"
#include "model/data/zoskindata.h"
#include "model/zomodelbonedef.h"
#include "recordedlog.h"
#include "tools/pack/modelfile.h"

#include <gmock/gmock.h>

namespace
{

// Raw drops the spaces, but two tests cut this text by position: one replaces the first two
// digits, another takes everything from position 66. Regrouping the digits would shift that second
// cut.
const std::string SMALLEST_MODEL = "2e000000 0000803f 01000000 01000000 06000000 410026006200 00000000 00000000 "
                                   "00000000 00000000 00000000 00000000 00000000 0000003f 6666e63f 00 00000000 "
                                   "00 f02374c9 f02374c9 f02374c9 f02374c9 f02374c9 f02374c9 f02374c9";

// Fills a record in each of its sections, so that the tests that copy, shorten and damage it reach
// the readers of all of them.
constexpr char FULL_MODEL[] = R"({"Scale": 2, "CullingMode": 0,
    "Skeleton": {"Name": "A&hero&bones.prefab", "RagdollPath": "A&hero&doll.prefab"},
    "Skins": [{"SkinType": "Hair", "SkinPath": "A&hero&hair.prefab", "IsRemovable": true}],
    "Attachments": [{"Name": "A&arms&sword.prefab", "HangerName": "H", "ParentHangPoint": "P", "ChildHangPoint": "C"}],
    "Animations": [{"AnimName": "A&hero&run.anim", "IsSplitAnim": true, "Clips": [{"Layer": "RunLayer", "MixType": 2}]}],
    "Node": {"NodeName": "Halo"}, "Collider": {"DynCovName": "A&x.cov.bytes"},
    "Bounds": {"Radio": 0.5, "Height": 1, "OverrideBounds": true, "extents": [1, 2, 3]},
    "Look": {"enableParam": true, "mainWeight": 0.8}})";

class ModelFile : public testing::Test
{
protected:
    static std::string Raw(const std::string& hex)
    {
        const engine::Bytes bytes = engine::FromHex(engine::Replace(hex, " ", ""));
        return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
    }
    // Gives null when the bytes are refused.
    static engine::Ref<ZoModelData> Read(const std::string& bytes)
    {
        return ZoModelData::LoadData("x", engine::Make<engine::TextAsset>(engine::Make<engine::SharedBytes>(bytes)),
                                     nullptr);
    }
    // Keeps only the first file that the converter returns, which is the model itself. A faulty
    // description throws.
    static std::string Packed(const std::string& json) { return ConvertModelFile({"x.mod.json", json}).front().text; }
    // Uses the same file name each time, so a second call in a test replaces the first result.
    std::string Saved(ZoModelData& model)
    {
        EXPECT_TRUE(model.SaveModelByPath(folder / "model"));
        return engine::File::ReadAll(folder / "model");
    }

    RecordedLog log;
    TemporaryFolder folder;
};

TEST_F(ModelFile, ReadsAndWritesTheSmallestOneByteForByte)
{
    const std::string bytes = Raw(SMALLEST_MODEL);
    const auto model = Read(bytes);
    ASSERT_TRUE(model);
    EXPECT_EQ(model->GetModelData<ZoSkeletonData>()->Name(), "A&b");
    EXPECT_EQ(model->AABBInfo->Height(), 1.8f);
    // The description packed below has no "Look" and gives the same bytes, so this value is what a
    // model without one holds.
    EXPECT_EQ(model->EyeMovementsParam->mainWeight, ZoEyeMovementsParam::INVALID_VALUE);
    EXPECT_EQ(Saved(*model), bytes);
    EXPECT_EQ(Packed(R"({"Skeleton": {"Name": "A&b"}, "Bounds": {"Radio": 0.5, "Height": 1.8}})"), bytes);
    // LoadData also accepts a model that has been read already, and then returns that same object.
    EXPECT_EQ(ZoModelData::LoadData("x", model, nullptr), model);
}

TEST_F(ModelFile, RefusesWhatIsCutShortOrTooNewAndSurvivesAnyDamage)
{
    const std::string whole = Packed(FULL_MODEL);
    // Runs through each length short of the whole, so no part at the end may be treated as
    // optional.
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(Read(whole.substr(0, length))) << length;
    // In the highest byte of a little-endian number 7f makes it huge and ff makes it negative: a
    // count of 1 becomes 2130706433 or -16777215. Whether the file is then accepted does not
    // matter here, only that reading it comes to an end.
    for (std::size_t place = 0; place < whole.size(); ++place)
        for (const char wild : {'\x7f', '\xff'})
            Read(std::string(whole).replace(place, 1, 1, wild));

    const int before = log.Count("version > MODEL_DATA_VERSION");
    // The first byte belongs to the version. Hex 2e is 46, the one that saving writes, so 2f makes
    // it 47, one too new.
    EXPECT_FALSE(Read(Raw("2f" + SMALLEST_MODEL.substr(2))));
    EXPECT_EQ(log.Count("version > MODEL_DATA_VERSION"), before + 1);
}

TEST_F(ModelFile, AnOldOneIsSavedInTheNewestVersion)
{
    const auto model = Read(Raw("10000000 00000040 01000000 06000000 410026006200 01000000 00000000 00000000 00000000 "
                                "00000000 0000003f 6666e63f 00000000"));
    ASSERT_TRUE(model);
    // Position 66 lies just behind the seventh group, which is replaced here along with the
    // version and the scale. The rest equals the smallest model, so whatever version 16 did not
    // store is filled with the values of a model that leaves it out.
    EXPECT_EQ(Saved(*model),
              Raw("2e000000 00000040 01000000 01000000 06000000 410026006200 01000000" + SMALLEST_MODEL.substr(66)));
}

TEST_F(ModelFile, OldAnimationsGetTheLayersAndNamesOfToday)
{
    const std::string bytes = Raw("01000000 14000000 4d002600720075006e002e0061006e0069006d00 06000000 6f006c006400 00 "
                                  "01000000 06000000 720075006e00 06000000 0000c03f cdcc4c3e 00000000");
    // The record stores layer 6. In a file of version 35 that has to be read as 9, in one of
    // version 36 as it stands.
    for (const auto& [version, layer] : {std::pair{35u, 9}, {36u, 6}})
    {
        const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
        file->OpenCopy(bytes);
        const auto record = engine::Make<ZoAnimationData>();
        ASSERT_TRUE(record->Load(file, version));
        ZoAnimationStateData* const state = record->GetAnimStateDataByClipName("old");
        ASSERT_TRUE(state);
        EXPECT_EQ(static_cast<int>(state->GetAnimLayer()), layer);
        EXPECT_EQ(state->AnimList[0]->Weight(), 1); // 1.5 is refused
        EXPECT_EQ(state->AnimList[0]->FadeTime, 0.2f);

        ASSERT_TRUE(file->OpenWrite(folder / "record", OPEN_MODE::OPEN_WRITE_CREATE) && record->Save(file));
        // The hash multiplies by 31 and adds the next letter: 114 * 31 + 117 = 3651, and 3651 * 31
        // + 110 = 113291. After the save the state that was called "old" answers to it.
        EXPECT_EQ(record->GetAnimStateDataByClipNameHash(113291), state); // "run"
    }
}

// Comparing saved bytes covers the fields without naming them, so one that the copy forgets shows
// up as a difference.
TEST_F(ModelFile, ACopyCarriesEveryStoredField)
{
    const std::string bytes = Packed(FULL_MODEL);
    const auto copy = engine::Make<ZoModelData>();
    copy->InitClass(nullptr);
    ASSERT_TRUE(copy->CloneData(Read(bytes)));
    EXPECT_EQ(Saved(*copy), bytes);

    // The new path supplies everything up to "Model&", and this takes the place of "A&" in the
    // stored paths. The folders behind it stay, which is why the sword remains under arms.
    copy->FixResPath("B&Model&hero&hero.mod.bytes");
    EXPECT_EQ(copy->GetModelData<ZoSkinData>()->SkinPath(), "B&Model&hero&hair.prefab");
    EXPECT_EQ(copy->GetModelData<ZoAttachData>()->Name(), "B&Model&arms&sword.prefab");
    EXPECT_EQ(copy->GetModelData<ZoAnimationData>()->ClipData[0]->AnimName(), "B&Model&hero&run.anim");
    // A base without any folder gives nothing to put in front, so the path comes back unchanged.
    EXPECT_EQ(ZoModelData::GetFixedPath("a&b", "nowhere"), "a&b");
}

TEST_F(ModelFile, ASlotIsAnExactNameOrANumber)
{
    const auto skin = engine::Make<ZoSkinData>();
    skin->SkinType("77");
    EXPECT_EQ(skin->SkinType(), "77");
    skin->SkinType("Hair");
    // Near misses in case, spaces and separators, and a number with a letter behind it. None may
    // be rounded to the nearest slot.
    for (const char* text : {"", "hair", " Body", "Body,", "Body, Head", "1x"})
        EXPECT_THROW(skin->SkinType(text), std::invalid_argument) << text;
    // The refused texts have left the former slot in place.
    EXPECT_EQ(skin->SkinType(), "Hair");
}

TEST_F(ModelFile, AnAnimationThatSomebodyHoldsIsNotGivenToTheNextModel)
{
    const auto model = Read(Packed(FULL_MODEL));
    const engine::Ref held = model->GetModelData<ZoAnimationData>()->ClipData[0];
    // With the store of spares empty, the held state would be the next one handed out if the reset
    // had put it there.
    ZoAnimationData::ReleaseSpares();
    model->GetModelData<ZoAnimationData>()->OnResetClass();

    EXPECT_NE(ZoAnimationData::GetStateData().Get(), held.Get());
    EXPECT_EQ(held->AnimDataClipName(), "run");
    // The record it belonged to has been reset, so the state must no longer point to it.
    EXPECT_FALSE(held->Parent());
}

TEST_F(ModelFile, HasATextForm)
{
    ASSERT_TRUE(Read(Packed(FULL_MODEL))->SaveModelByPathAsText(folder / "text"));
    const std::string bytes = engine::File::ReadAll(folder / "text");
    // The file is UTF-16 with carriage returns; both are taken away so that the expected text can
    // be written plainly.
    const std::string text =
        engine::Replace(Decode(std::as_bytes(std::span(bytes)), engine::Encoding::UTF16LE), "\r", "");
    EXPECT_THAT(text, testing::HasSubstr(R"(mModelAnimatorCullingMode: 0
Count-SKELETON: 1
Name: "A&hero&bones.prefab"
无用数据: 0
Count-SKIN: 1
Name: "A&hero&hair.prefab"
无用数据: 0
mSkinType: "Hair"
)"));
    // The description gives the clip no name, so "run" comes from the file name. RunLayer is
    // written as its number, 3.
    EXPECT_THAT(text, testing::HasSubstr("animstatedata-count: 1\nAnimName: \"A&hero&run.anim\"\nmAnimDataClipName: "
                                         "\"run\"\nIsSplitAnim: True\ncount: 1\nClipName: \"run\"\nmLayer: 3\n"));
    EXPECT_THAT(text,
                testing::EndsWith("OverrideBounds: True\ncenter: (0, 0, 0)\nextents: (1, 2, 3)\nAction Count: 0\n"));
}

TEST_F(ModelFile, SetsOfSkinsStandInAFileOfTheirOwn)
{
    const auto model = Read(Raw(SMALLEST_MODEL));
    auto& set = static_cast<ZoSkinSetData&>(*model->AddModelCompData(ZoMODEL_TYPE::EDITER_SKINSET));
    set.SkinSetType("fashion2");
    set.AddSkinData();
    set.LstSkinData[0]->SkinPath("s");
    ASSERT_TRUE(model->SaveEditerModelByPath(folder / "sets"));
    const std::string bytes = engine::File::ReadAll(folder / "sets");
    EXPECT_EQ(bytes, Raw("01000000 01000000 00000000 00000000 10000000 660061007300680069006f006e003200 01000000 "
                         "00000000 00000000 06000000 41006c006c00 02000000 7300"));
    ASSERT_TRUE(model->LoadDataByBytes(std::as_bytes(std::span(bytes)), true));
    // The skeleton is record 0 and the set made above is 1, so the set from the file was added
    // behind them as 2 and replaced nothing.
    EXPECT_EQ(model->GetCompDataByIndex<ZoSkinSetData>(2)->LstSkinData.at(0)->Name(), "s");
    // An ordinary save leaves the sets out, even with two of them in the model.
    EXPECT_EQ(Saved(*model), Raw(SMALLEST_MODEL));
}

// Each message has to contain the offending word: a missing section, an unknown key, an unknown
// slot, and the clip name that two animations would share.
TEST_F(ModelFile, ThePackerNamesWhatIsWrong)
{
    const std::pair<const char*, const char*> mistakes[] = {
        {R"({})", "Skeleton"},
        {R"({"Skeleton": {"Name": "a"}, "Skin": []})", "Skin"},
        {R"({"Skeleton": {"Name": "a"}, "Skins": [{"SkinType": "hair"}]})", "hair"},
        {R"({"Skeleton": {"Name": "a"}, "Animations": [{"AnimName": "a&run.anim"}, {"AnimName": "b&run.anim"}]})",
         "run"}};
    for (const auto& mistake : mistakes)
        EXPECT_THAT([&] { Packed(mistake.first); },
                    testing::ThrowsMessage<std::exception>(testing::HasSubstr(mistake.second)));
}

// Scripts pass these numbers as they are, so a bone put in between others would shift the later
// ones and fail here.
TEST(ModelBones, HaveTheNumbersThatScriptsUse)
{
    const std::pair<int, const char*> names[] = {{-1, ""},          {2, "Rider"},    {16, "HH_RightHandWeapon"},
                                                 {25, "CC_Weapon"}, {40, "Rider_4"}, {45, "HH_MultiRide_4"},
                                                 {52, "Custom"},    {53, ""}};
    for (const auto& [id, name] : names)
        EXPECT_EQ(ZoModelBoneDef::GetBoneNameByID(static_cast<BONE_DEFINE_ID>(id)), name);
}

} // namespace
