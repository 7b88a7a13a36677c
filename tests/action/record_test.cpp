/*
 * Checks how action records are read from and written to bytes and text, over many versions of the
 * format, and how they are copied, reused and sorted. The fixture's helpers carry most tests:
 * Section and Element load bytes and insist that none are left over, Saved turns a record back
 * into bytes, and Keys reduces its text form to the names of its lines. Comparing whole byte
 * strings is also the way the copy tests show that nothing was lost or shared. The root is set up
 * and torn down around each test, and the tests use only what lies in between.
 */
#include "action/actions.h"
#include "action/data/attachrecords.h"
#include "action/data/bodyrecords.h"
#include "action/data/effectrecords.h"
#include "action/data/kindtags.h"
#include "action/data/shakerecords.h"
#include "action/data/zoactionanimationdata.h"
#include "action/data/zoactionmaterialeffectdata.h"
#include "action/data/zoactionsoundcompdata.h"
#include "foundation/files/zoedittextfile.h"
#include "frame/zoengineroot.h"
#include "model/zoentitymodel.h"
#include "scene/records.h"

#include <gmock/gmock.h>

namespace action_records
{

using namespace records;
using Kind = ZoActionDataType;
using testing::ElementsAre;

// The same action as the JSON in the first test below, as version 46 holds it. The spaces only
// group the digits.
const char* const SECTION = "01000000 00000000 1e000000 06000000 610062006300 62780100 00000040 00004040 00 00000000"
                            "01000000 01000000 00010000 0000003f 00 0000803f 01010001";

// One element for each of the 18 kinds in the size table further down. Some fields are set away
// from their defaults, so that a copy or a round trip that drops one of them changes the bytes.
const char* const EVERY_KIND = R"([{"ActName": "all", "mLayer": "SKILL_LAYER", "Elements": [
    {"ActionType": "SceneEffect", "EffectName": "dust", "Offset": [1, 2, 3], "SetToGround": true},
    {"ActionType": "ActorEffect", "EffectName": "glow", "LocalScale": [1, 2, 3], "mRelativeModelType": "SKIN"},
    {"ActionType": "ActionSound", "SoundPath": ["a", "b"], "SoundRatios": [4, 6], "Volume": 0.5},
    {"ActionType": "AnimationQueue", "Animation": "run", "AnimTime": 0.8, "MixLayer": 3},
    {"ActionType": "CameraShake", "Mode": "UpAndDown", "Distance": 9},
    {"ActionType": "CameraCurve", "TriggerTime": 2},
    {"ActionType": "MaterialEffect", "CurEffectType": "FRESNEL", "CanRemoveFresnel": true},
    {"ActionType": "Visible", "mHideNameBind": true},
    {"ActionType": "AttachSurround"},
    {"ActionType": "AttachHoming", "AttachNode": "CC_Tip"},
    {"ActionType": "EntityShake", "Loop": true},
    {"ActionType": "EntityAttachAction", "mLogicBar": "abc"},
    {"ActionType": "PostProcessColorGrading", "Red": 120, "Green": 80, "Blue": 100},
    {"ActionType": "DynamicBone", "BoneName": "tail", "Force": [0, 1, 0]},
    {"ActionType": "EyeMovements", "mainWeight": 0.5},
    {"ActionType": "AttackAction", "AttackActionName": "bolt", "UsingInEditor": true},
    {"ActionType": "ChestShake", "ShakeAngle": 15},
    {"ActionType": "StartOpration", "LogicBar": "open"}]}])";

struct ActionRecords : testing::Test
{
    // The records need the root, so it exists before the body of a test runs and goes after it.
    ActionRecords() { ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES, LOG_TYPE::LOG_NO, false); }
    ~ActionRecords() override { ZoEngineRoot::DestroyRoot(); }

    template <class T>
    static Bytes Saved(const T& record)
    {
        return Written([&](ZoBinaryFile* file) { EXPECT_TRUE(record->Save(file)); });
    }
    static engine::Ref<ZoActionManData> Section(Bytes bytes, std::uint32_t version = 46)
    {
        Reading reading(std::move(bytes));
        const auto actions = engine::Make<ZoActionManData>();
        EXPECT_TRUE(actions->Load(&reading.file, version));
        // Reading too much throws by itself, but reading too little would pass unnoticed. Bytes
        // left over mean that a record skipped a field of this version.
        EXPECT_EQ(reading.Left(), 0u);
        return actions;
    }
    template <class T>
    static engine::Ref<T> Element(std::uint32_t version, std::string_view hex)
    {
        // The bytes start with the element's own head, without the number of its kind, because the
        // caller chooses the type.
        Reading reading(FromHex(hex));
        const auto record = engine::Make<T>();
        EXPECT_TRUE(record->Load(&reading.file, version));
        EXPECT_EQ(reading.Left(), 0u);
        return record;
    }
    /// The keys of its lines.
    template <class T>
    static std::string Keys(const T& record)
    {
        // A new name for each call, so that runs side by side do not write to the same file.
        const std::string path = testing::TempDir() + "action" + engine::NewGuid();
        ZoEditTextFile file(engine::Encoding::UTF8);
        EXPECT_TRUE(file.OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE));
        EXPECT_TRUE(record->SaveText(&file));
        // Closed before the file is read back, so that all its lines have arrived there.
        file.Close();
        const std::string text = engine::DecodeFile(engine::AsBytes(engine::File::ReadAll(path)));
        engine::File::Delete(path);
        std::string keys;
        for (const std::string_view line : engine::Split(text, '\n', true))
            keys += std::string(line.substr(0, line.find(':'))) + " ";
        // The two keys that begin every element are shortened to "head", which keeps the expected
        // texts below readable. The trim takes off the last space.
        return std::string(engine::Trim(engine::Replace(keys, "TriggerTime CanPlayIgnoreAll", "head")));
    }
};

TEST_F(ActionRecords, ASectionIsReadAndWrittenByteForByte)
{
    const auto actions = Section(FromHex(SECTION));
    // The hash multiplies by 31 and adds the next character: for "abc", (97 * 31 + 98) * 31 + 99 =
    // 96354.
    const ZoEntityActionData* action = actions->GetActionInListByHashCode(96354);
    ASSERT_TRUE(action);
    EXPECT_EQ(action->Layer(), "SKILL_LAYER");
    EXPECT_EQ(action->LiftTime, 2);
    EXPECT_EQ(action->GetActionData<ZoActionHideData>()->TriggerTime, 0.5f);
    EXPECT_EQ(Saved(actions), FromHex(SECTION));
    // The JSON leaves out most fields, so this also pins their defaults: they must come out as the
    // bytes above have them.
    EXPECT_EQ(Saved(WrittenActions(R"([{"ActName": "abc", "mLayer": "SKILL_LAYER", "mLifeTime": 2, "mLifeTimeOnMove": 3,
                                        "Elements": [{"ActionType": "Visible", "TriggerTime": 0.5}]}])")),
              FromHex(SECTION));
    EXPECT_EQ(Keys(actions),
              "Action Count mVersion mLayer ActName mNameHashCode mLifeTime mLifeTimeOnMove IsLoop mBranch "
              "mPriority count ActionType head mEndTime mHideSelf mHideAttach mHideNameBind mRecover");
}

TEST_F(ActionRecords, WhatIsCutOrOutOfStepIsAnError)
{
    const Bytes whole = Saved(WrittenActions(EVERY_KIND));
    // Cuts the data at every place, inside numbers and texts as well as between records. Each cut
    // must throw; none may give a shorter but seemingly whole list.
    for (std::size_t length = 1; length < whole.size(); ++length)
        EXPECT_THROW(Section({whole.begin(), whole.begin() + std::ssize(std::span(whole).first(length))}), EndOfData)
            << length;

    // Turns the kind of the element into 16384, for which no record exists. Its length is then
    // unknown and what follows cannot be read in step, so it is an error and not an element to
    // skip.
    EXPECT_THROW(Section(FromHex(engine::Replace(SECTION, "00010000", "00400000"))), EndOfData);
    // A huge count with nothing behind it must fail for lack of data, not first ask for that much
    // memory.
    EXPECT_THROW(Section(FromHex("ffffff7f")), EndOfData);
    // Effect kinds go from 0 to 4. The 100 bytes behind the 5 show that the value itself is
    // refused, not the length of the data.
    EXPECT_THROW(Element<ZoActionMaterialEffectData>(46, "00000000 00 05000000" + std::string(200, '0')), EndOfData);
    EXPECT_THROW(Element<ZoActionSoundCompData>(46, "00000000 00 ffffffff" + std::string(200, '0')), EndOfData);
    // As the number of actions -1 means an empty list, while the same bytes as the number of
    // sounds are an error just above.
    EXPECT_TRUE(Section(FromHex("ffffffff"))->ActionList.empty());

    // The JSON form is strict too: an element without a kind, or with a mode that cannot be
    // placed, throws instead of falling back to a default.
    EXPECT_THROW(WrittenActions(R"([{"Elements": [{"TriggerTime": 1}]}])"), std::runtime_error);
    EXPECT_THROW(WrittenActions(R"([{"Elements": [{"ActionType": "EntityShake", "Mode": "Up"}]}])"),
                 std::runtime_error);
}

TEST_F(ActionRecords, EachKindTakesTheBytesOfItsVersion)
{
    // Over zeros: every text is empty, every list has no items.
    const struct
    {
        Kind kind;
        // From version to size in bytes. The versions stand on both sides of a change, so a field
        // read one version too early or too late shows up. CameraCurve is nothing but the head,
        // which grows from 4 to 5 bytes at version 32. That byte is also the step of
        // AnimationQueue from 16 at version 30 to 17 at version 33.
        std::map<std::uint32_t, std::size_t> sizes;
    } cases[] = {{Kind::CameraCurve, {{11, 4}, {31, 4}, {32, 5}}},
                 {Kind::SceneEffect, {{4, 34}, {5, 35}, {8, 35}, {9, 36}}},
                 {Kind::ActorEffect,
                  {{18, 14},
                   {19, 42},
                   {20, 50},
                   {21, 50},
                   {22, 54},
                   {28, 54},
                   {29, 55},
                   {30, 55},
                   {31, 56},
                   {42, 57},
                   {43, 69}}},
                 {Kind::ActionSound, {{22, 18}, {23, 19}, {24, 27}, {29, 27}, {30, 31}, {39, 32}, {40, 33}}},
                 {Kind::AnimationQueue, {{29, 12}, {30, 16}, {33, 17}, {34, 18}, {35, 18}, {36, 22}}},
                 {Kind::StartOpration, {{37, 17}, {38, 21}}},
                 {Kind::CameraShake, {{32, 29}, {33, 33}}},
                 {Kind::MaterialEffect, {{41, 58}, {42, 62}}},
                 {Kind::Visible, {{27, 11}, {28, 12}}},
                 {Kind::AttachSurround, {{46, 17}}},
                 {Kind::AttachHoming, {{46, 17}}},
                 {Kind::EntityShake, {{46, 30}}},
                 {Kind::EntityAttachAction, {{46, 14}}},
                 {Kind::PostProcessColorGrading, {{46, 17}}},
                 {Kind::DynamicBone, {{46, 51}}},
                 {Kind::EyeMovements, {{34, 5}, {35, 30}, {37, 34}}},
                 {Kind::AttackAction, {{8, 8}, {9, 9}, {17, 9}, {18, 10}}},
                 {Kind::ChestShake, {{46, 10}}}};
    for (const auto& [kind, sizes] : cases)
        for (const auto& [version, size] : sizes)
        {
            // 100 zeros are more than the largest record takes, which is 69, so the rest tells how
            // much was read.
            Reading reading{Bytes(100)};
            const auto record = ZoActionData::CreateActionData(kind);
            // The way back, from the record to its kind, must agree with the way it was created.
            EXPECT_EQ(ZoActionDataTypeNameAttribute::GetTypeFlag(record), kind);
            record->Load(&reading.file, version);
            EXPECT_EQ(100 - reading.Left(), size) << static_cast<int>(kind) << " at " << version;
        }
    // 0 has no bit set, 3 and 2097153 have two, and 16384 has one that belongs to no kind.
    for (const int none : {0, 3, 16384, 2097153})
        EXPECT_FALSE(ZoActionData::CreateActionData(static_cast<Kind>(none)));

    const auto material = engine::Make<ZoActionMaterialEffectData>();
    // The body depends on the effect kind. The 9 bytes before it are the head of 5 and the kind of
    // 4, so kind 0 takes 9 + 53 = 62, the size that the table above gives for version 42.
    for (int kind = 0; const std::size_t size : {53, 59, 21, 17, 5})
    {
        material->CurEffectType(static_cast<ZoActionDef::ENTITY_EFFECT_ENUM>(kind++));
        EXPECT_EQ(Saved(material).size(), 9 + size);
    }
    // Shorter bodies of older versions. Kind 1 had 58 bytes at version 43 where 59 are written
    // now, and kind 3 had 5 and then 9 where it has 17. The helper does the checking, so the
    // results are not needed.
    Element<ZoActionMaterialEffectData>(43, "00000000 00 01000000" + std::string(2 * 58, '0'));
    Element<ZoActionMaterialEffectData>(44, "00000000 00 03000000 00000000 00");
    Element<ZoActionMaterialEffectData>(45, "00000000 00 03000000 00000000 00 00000000");
}

TEST_F(ActionRecords, OlderAndOddFormsAreUnderstood)
{
    const char* const run = "00000000 00 06000000 720075006e00 8bba0100 cdcc4c3f 00 03000000";
    EXPECT_EQ(Saved(Element<ZoActionAnimationData>(46, run)), FromHex(run));
    // Version 30 stores the hash, and it is taken as it stands, even though 7 is not the hash of
    // "run".
    EXPECT_EQ(Element<ZoActionAnimationData>(30, "00000000 06000000 720075006e00 07000000 00000000")->AnimPathNameHash,
              7u);
    // Version 11 stores times as whole numbers of ten-thousandths: 10000 becomes 1 and 12345
    // becomes 1.2345. It has no hash, so that is worked out from the name: (114 * 31 + 117) * 31 +
    // 110 = 113291.
    const auto fixed = Element<ZoActionAnimationData>(11, "10270000 06000000 720075006e00 39300000");
    EXPECT_FLOAT_EQ(fixed->TriggerTime, 1);
    EXPECT_FLOAT_EQ(fixed->AnimTime, 1.2345f);
    EXPECT_EQ(fixed->AnimPathNameHash, 113291u);

    // The old form has a single path and no ratios. It becomes a list of one with the ratio 10,
    // and the volume of 5000 becomes 0.5.
    const auto sound = Element<ZoActionSoundCompData>(11, "00000000 02000000 6100 88130000 10270000 00 01");
    EXPECT_THAT(sound->SoundPath, ElementsAre("a"));
    EXPECT_THAT(sound->SoundRatios, ElementsAre(10));
    EXPECT_FLOAT_EQ(sound->Volume, 0.5f);

    const std::string abc = "00000000 00000000 01 06000000 610062006300";
    EXPECT_EQ(Element<ZoActionEntityAttachActionData>(25, abc)->LogicBarHashCode(), 96354u);
    // Version 26 already has a number after the text, which must be read to stay in step but is
    // not used. Only from version 27 on does the stored hash count.
    EXPECT_EQ(Element<ZoActionEntityAttachActionData>(26, abc + "07000000")->LogicBarHashCode(), 96354u);
    EXPECT_EQ(Element<ZoActionEntityAttachActionData>(27, abc + "07000000")->LogicBarHashCode(), 7u);
    // Here the length of the text takes one byte, not four as in the other records. The 8 bytes of
    // text come on top of the 51 that the table gives for an empty one.
    EXPECT_EQ(Element<ZoActionDynBoneData>(46, "00000000 00 08 7400610069006c00" + std::string(90, '0'))->BoneName,
              "tail");

    // Version 5 writes the layer as text and knows neither a life on the move nor a priority, so
    // these get their defaults, 3 and NORMAL.
    const auto old = Section(FromHex("01000000 00000000 06000000 4d0041005800 02000000 6100 0000803f 01 00000000"), 5);
    EXPECT_EQ(old->ActionList[0]->ActionLayer(), ZoACTIONLAYER::MAX);
    EXPECT_EQ(old->ActionList[0]->LiftTimeOnMove, 3);
    EXPECT_EQ(old->ActionList[0]->Priority(), "NORMAL");
}

TEST_F(ActionRecords, TheLinesOfSomeKindsDifferFromTheirBytes)
{
    const auto actions = WrittenActions(EVERY_KIND);
    // The text form leaves out fields that the bytes have. CameraShake has no line for its
    // distance, AnimationQueue none for its mix layer, and DynamicBone, EyeMovements and
    // ChestShake show only the head. Whoever compares text files does not see changes there.
    const std::map<Kind, std::string> expected{
        {Kind::ActorEffect,
         "head EffectName BindPoint BindAttachHangerName DestroyByAction AttachToActor LocalPosition "
         "LocalRotation LocalScale mRelativeModelType SubRelativeAttacher CanPlayWithInactive FollowScale"},
        {Kind::ActionSound, "head SoundPath.Length SoundPath0 SoundPath1 SoundRatios0 SoundRatios1 Volume Pitch Loop "
                            "Is3DLevel LoopWithLogicBar LimitNum LimitDuration SpecialFootstepId DestroyByAction"},
        {Kind::AnimationQueue, "head Animation mAnimPathNameHash AnimTime isOpenAtEnd"},
        {Kind::StartOpration, "head AttachName AttachedNode LogicBar"},
        {Kind::AttachHoming, "head AttachName AttachedNode AttachNode"},
        {Kind::CameraShake, "head mVersion Mode MaxTime Period Amplitude WeakValue"},
        {Kind::MaterialEffect, "head CurEffectType"},
        {Kind::DynamicBone, "head"},
        {Kind::EyeMovements, "head"},
        {Kind::ChestShake, "head"}};
    for (const auto& record : actions->ActionList[0]->LstData)
        if (const auto keys = expected.find(record->ActionType); keys != expected.end())
        {
            EXPECT_EQ(Keys(record), keys->second);
        }
}

TEST_F(ActionRecords, CopiesAreWholeAndTheirOwn)
{
    const auto actions = WrittenActions(EVERY_KIND);
    const Bytes before = Saved(actions->ActionList[0]);
    EXPECT_EQ(Saved(Section(Saved(actions))->ActionList[0]), before);

    // An action copied onto itself must come through unchanged; clearing the target first would
    // empty the source as well.
    EXPECT_TRUE(actions->ActionList[0]->CloneData(actions->ActionList[0]));
    // A list copied into itself appends to the list that it walks over. It must stop after the
    // actions that were there before, which gives 2.
    EXPECT_TRUE(actions->CloneData(actions));
    ASSERT_EQ(actions->ActionList.size(), 2u);
    EXPECT_EQ(Saved(actions->ActionList[1]), before);
    // One change in a list and one in a nested object of the copy. If either were shared, the
    // bytes of the original would change with it.
    actions->ActionList[1]->GetActionData<ZoActionSoundCompData>()->SoundPath[0] = "other";
    actions->ActionList[1]->GetActionData<ZoActionEyeMovementsData>()->EyeMovementsParam->headTilt = 1;
    EXPECT_EQ(Saved(actions->ActionList[0]), before);

    EXPECT_THAT(actions->GetTheSameNameLst(), ElementsAre("all"));
    // Both actions are named "all", so they share one entry, and each effect appears in it once.
    EXPECT_THAT(actions->GetActionEffectRefDic().at("all"), ElementsAre("dust", "glow"));
    EXPECT_FALSE(engine::Make<ZoActionChestShakeData>()->CloneData(engine::Make<ZoActionHideData>()));
    // The answer is the last index that is left, as a list view needs it for its selection: an
    // index outside the list removes nothing and gives 1, then 0, and -1 once the list is empty.
    EXPECT_EQ(actions->RemoveAction(7), 1);
    EXPECT_EQ(actions->RemoveAction(1), 0);
    EXPECT_EQ(actions->RemoveAction(0), -1);
}

TEST_F(ActionRecords, ClearedRecordsAreUsedAgainUnlessSomebodyHoldsThem)
{
    const auto actions = WrittenActions(EVERY_KIND);
    const auto* const animation = actions->ActionList[0]->GetActionData<ZoActionAnimationData>();
    // The Ref keeps this record in use beyond the clearing, while the animation above is known
    // only by its address.
    const engine::Ref held = actions->ActionList[0]->GetActionData<ZoActionSoundCompData>();
    actions->ClearActionLst();

    const auto next =
        WrittenActions(R"([{"Elements": [{"ActionType": "AnimationQueue"}, {"ActionType": "ActionSound"}]}])");
    // The same object comes back, but with its mix layer reset from 3. A record used again must
    // not bring old values along.
    EXPECT_EQ(next->ActionList[0]->GetActionData(0), animation);
    EXPECT_EQ(animation->GetMixLayer(), ZoAnimatorMixLayer::None);
    // A held record is not handed out again. It keeps its values for its holder, but no longer
    // points to the action it belonged to.
    EXPECT_NE(next->ActionList[0]->GetActionData(1), held.Get());
    EXPECT_EQ(held->Volume, 0.5f);
    EXPECT_FALSE(held->GetEntityActionData());
}

TEST_F(ActionRecords, SpareActionsGoWithWhatModelsShare)
{
    const auto actions = WrittenActions(R"([{"ActName": "run"}])");
    ZoEntityActionData* const action = actions->ActionList[0];
    actions->ClearActionLst();
    // Taken only after the clearing, since a reference from before would count as a user of the
    // action. The two holders are now this one and the store of spare actions.
    const engine::Ref spare = action;
    ASSERT_EQ(spare->Holders(), 2);
    ZoEntityModel::ReleaseShared();
    EXPECT_EQ(spare->Holders(), 1);
}

TEST_F(ActionRecords, NamesSortByTheirInitials)
{
    // Letters count as capitals, so 'a' gives 65. A Chinese character gives 200 plus the place of
    // its initial in the alphabet: 203 for a d and 206 for a g. What has no key gives 0.
    for (const auto& [character, key] :
         std::map<char32_t, int>{{U'a', 65}, {U'_', 63}, {U'啊', 200}, {U'待', 203}, {U'攻', 206}, {U'😀', 0}})
        EXPECT_EQ(ZoActionManData::GetSpellByOneChar(character), key);

    // Already in the expected order: digits, letters without regard to case and the shorter name
    // first, then Chinese names, and the empty name last.
    const auto actions =
        WrittenActions(R"([{"ActName": "1z"}, {"ActName": "ab"}, {"ActName": "ABc"}, {"ActName": "待机"},
                                            {"ActName": "攻击"}, {"ActName": ""}])");
    // Compares every pair both ways and each name with itself, so the result must be opposite when
    // the sides change and 0 for equals, as a sort requires.
    for (int a = 0; a < 6; ++a)
        for (int b = 0; b < 6; ++b)
            EXPECT_EQ(
                ZoActionManData::IncSortAction(actions->GetActionInListByIndex(a), actions->GetActionInListByIndex(b)),
                (a > b) - (a < b));
}

} // namespace action_records
