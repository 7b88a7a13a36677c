#include "engine/assets/textasset.h"
#include "resources/packedgame.h"

using engine::Ref;

namespace
{

std::string Text(const Ref<engine::Object>& object)
{
    const auto text = engine::Cast<engine::TextAsset>(object);
    return text ? std::string(text->Text()) : "none";
}

/// Notes what callbacks were called with.
struct Calls
{
    AssetCallback Note(const std::string& who)
    {
        return [this, who](const std::string&, const Ref<engine::Object>& object)
        { list.push_back(who + Text(object)); };
    }
    std::vector<std::string> list;
};
using List = std::vector<std::string>;

TEST(ResourceMan, LoadsAnAssetWithItsBundles)
{
    PackedGame game;
    game.Start({{"a.bundle", {{{"a.txt", "A"}}, {"b.bundle"}}}, {"b.bundle", {{{"b.txt", "B"}}}}});
    const std::string path = game.Path("a.txt");
    Calls calls;
    EXPECT_TRUE(game.Man().GetAsset(path, calls.Note("1 ")));
    EXPECT_TRUE(game.Man().GetAsset(path, calls.Note("2 "), LOADPRIORITY::HIGH, ASSET_STAY_TYPE::GAME_LIFE));
    EXPECT_TRUE(calls.list.empty());
    EXPECT_TRUE(game.RunUntil([&] { return calls.list.size() == 2; }));
    EXPECT_EQ(calls.list, (List{"1 A", "2 A"}));
    EXPECT_TRUE(game.Find("b.bundle").IsLoaded());
    EXPECT_EQ(game.Assets().GetLoadedAsset(path)->GetReference(), 2);
    EXPECT_EQ(game.Assets().GetLoadedAsset(path)->StayType(), ASSET_STAY_TYPE::GAME_LIFE);

    EXPECT_EQ(Text(game.Man().GetAsset(game.Path("b.txt"))), "B");
    EXPECT_FALSE(game.Man().GetAsset(game.Path("c.txt"), calls.Note("3 ")));
    EXPECT_EQ(calls.list.back(), "3 none");
    EXPECT_FALSE(game.Man().GetAsset("", calls.Note("4 ")));
    EXPECT_EQ(calls.list.size(), 3u);
}

} // namespace
