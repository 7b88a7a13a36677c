/*
 * Follows assets from JSON texts through packing, opening, loading and closing, with two test
 * classes that refer to nodes and other assets. A test writes its bundles into a temporary folder
 * of its own, opens them and loads by full path. Requests are finished by running frames, or at
 * once by asking for the result. Much of it is about lifetime: closing a bundle empties the
 * references to its objects, while copies and shared bytes live on. The last tests cut and alter
 * packed bytes, which must end in a message or an exception and never in a crash.
 */
#include "content.h"

#include "engine/assets/assetkind.h"
#include "engine/assets/assets.h"
#include "engine/assets/assetslot.h"
#include "engine/assets/nodetree.h"
#include "engine/assets/packedfields.h"
#include "engine/assets/reader.h"
#include "engine/assets/textasset.h"
#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <semaphore>
#include <thread>

using namespace engine;

namespace
{

/// A component that names assets and nodes, and an asset that names another.
struct Pointer : Component
{
    // The names given here are the keys in the JSON texts. A field that a text leaves out keeps
    // its default, and a key that isn't named here is an error when packing.
    void Describe(Fields& f) override
    {
        f("number", number);
        f("text", text);
        f("list", list);
        f("asset", asset);
        f("node", node);
        f("other", other);
    }
    std::int32_t number = 7;
    std::string text = "default";
    std::vector<vec3> list;
    Ref<Object> asset;
    Ref<Node> node;
    // Written as a node's path in JSON, like the field above, but it leads to the Pointer on that
    // node.
    Ref<Pointer> other;
};
struct Link : Asset
{
    void Describe(Fields& f) override
    {
        f("value", value);
        f("next", next);
    }
    float value = 0;
    Ref<Object> next;
};
// Registered while the program starts, before any test packs or loads these types. The variables
// exist only to make the calls happen.
const auto registered = Register<Pointer>("Test.Pointer");
const auto registeredLink = Register<Link>("Test.Link");
const bool entered = AssetKind::Enter<Link>("link", {".link"});

/// A kind that sometimes finds no memory.
bool hasMemory = true;
Ref<Object> LoadLarge(AssetFile& file)
{
    // Lack of memory passes, so the bundle must try again later; damage stays, so it must not. The
    // type of the exception tells the two apart.
    if (!hasMemory)
        throw std::bad_alloc();
    if (file.Content()->Text() == "damaged")
        throw std::runtime_error("it is damaged");
    return Make<Link>();
}
const bool enteredLarge = AssetKind::Enter("large", {".large"}, LoadLarge);

// Content puts the same prefix before short paths, so what is written as "x.txt" is loaded as ROOT
// + "x.txt".
const std::string ROOT = "Assets/Resources/";

TEST(Bundle, GivesTheSameObjectUntilItCloses)
{
    const Content content;
    const std::string file = content.WriteBundle("a.bundle", {{"x.txt", "hello"}, {"b/main.lua.bytes", "return 1"}});
    const Ref<Bundle> bundle = Bundle::Open(file);
    ASSERT_TRUE(bundle);
    std::filesystem::remove(file); // an updater may replace it

    const Ref<TextAsset> text = Cast<TextAsset>(bundle->Load(ROOT + "x.txt"));
    ASSERT_TRUE(text);
    EXPECT_EQ(text->Name(), "x");
    EXPECT_EQ(text->Path(), ROOT + "x.txt");
    EXPECT_EQ(bundle->Load(ROOT + "x.txt"), text);
    EXPECT_EQ(bundle->Load(ROOT + "b/main.lua.bytes")->Name(), "main.lua");
    // Paths are compared with their case, unlike the endings that decide a file's kind.
    EXPECT_FALSE(bundle->Load(ROOT + "X.txt"));
    EXPECT_FALSE(bundle->Load(""));

    // The bytes have their own count of holders, so they outlast the asset they came from.
    const Ref<SharedBytes> bytes = text->Content();
    bundle->Close();
    // Closing a second time must do nothing.
    bundle->Close();
    // The reference is still held here, but it reads as empty once its object is gone.
    EXPECT_FALSE(text);
    EXPECT_FALSE(bundle->Load(ROOT + "x.txt"));
    EXPECT_EQ(bytes->Text(), "hello");
    EXPECT_TRUE(Bundle::AllOpen().empty());
}

TEST(Bundle, OnlyDamagedContentIsNotTriedAgain)
{
    const Content content;
    const Ref<Bundle> bundle =
        Bundle::Open(content.WriteBundle("a.bundle", {{"good.large", "x"}, {"bad.large", "damaged"}}));
    hasMemory = false;
    EXPECT_FALSE(bundle->Load(ROOT + "good.large"));
    hasMemory = true;
    EXPECT_TRUE(bundle->Load(ROOT + "good.large"));
    const Console::Recording log;
    bundle->Load(ROOT + "bad.large");
    bundle->Load(ROOT + "bad.large");
    EXPECT_EQ(log.Count("it is damaged"), 1);
    bundle->Close();
}

TEST(Bundle, MoreAreOpenThanAProgramMayUsuallyHaveFiles)
{
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    // Lowered before AllowMany is called, so that 100 open bundles would be too many without it.
    // The hard limit stays, which leaves room to raise this one again.
    limit.rlim_cur = 64;
    setrlimit(RLIMIT_NOFILE, &limit);
    File::AllowMany();
    const Content content;
    std::vector<Ref<Bundle>> bundles;
    // The contents are all alike, so the name given to the writer is what makes these different
    // bundles; equal ones would be refused as already open.
    for (int i = 0; i < 100; ++i)
        ASSERT_TRUE(bundles.emplace_back(Bundle::Open(content.WriteBundle(std::to_string(i), {{"x.txt", ""}}))));
    for (const Ref<Bundle>& bundle : bundles)
        bundle->Close();
}

TEST(Bundle, IsOpenOnceUnderWhateverFileName)
{
    Console::Recording console;
    const Content content;
    const std::string file = content.WriteBundle("a.bundle", {{"x.txt", "hello"}});
    std::filesystem::copy(file, content.Path("copy"));

    Ref<BundleRequest> request = Bundle::OpenAsync(file);
    // Asking before the request is done waits for the result instead of giving nothing.
    const Ref<Bundle> bundle = request->Result(); // early
    ASSERT_TRUE(bundle);
    // The copy has the same bytes and so counts as the same bundle, which is still open.
    EXPECT_FALSE(Bundle::Open(content.Path("copy")));
    bundle->Close();

    request = Bundle::OpenAsync(file);
    while (!request->IsDone())
        Frame::Run(0.01);
    // The request was the last to hold the opened bundle, so letting it go must close it;
    // otherwise the copy below would be refused.
    request = nullptr; // nobody took the bundle
    EXPECT_TRUE(Bundle::Open(content.Path("copy")));
    // The one line is from the copy refused above. It is counted before the empty names are tried.
    EXPECT_EQ(console.Lines().size(), 1u);
    EXPECT_FALSE(Bundle::Open(""));
    EXPECT_TRUE(Bundle::OpenAsync("")->IsDone());
}

TEST(Bundle, OpensWhileAssetsOfAnyPriorityWait)
{
    struct Slow : ReadJob
    {
        // Keeps the reader busy until the test lets it go on.
        void Run() noexcept override { goOn.acquire(); }
        std::binary_semaphore goOn{0};
    };
    const Ref<Slow> running = Make<Slow>(), waiting = Make<Slow>();
    // The first job occupies the reader and the second stands in the queue. Only the first is
    // released before the wait, so a bundle that queued up behind the second would never open.
    Reader::Add(running, 3);
    Reader::Add(waiting, 3);
    const Content content;
    const Ref<BundleRequest> request = Bundle::OpenAsync(content.WriteBundle("a.bundle", {}));
    running->goOn.release();
    // Gives up after 500 rounds of 10 ms, about 5 s, so that a failure doesn't hang the test.
    for (int i = 0; i < 500 && !request->IsDone(); ++i, std::this_thread::sleep_for(std::chrono::milliseconds(10)))
        Frame::Run(0.01);
    EXPECT_TRUE(request->IsDone());
    // Lets the reader finish this job too, which would otherwise block it for the tests that
    // follow.
    waiting->goOn.release();
}

TEST(Bundle, LoadsTreesWithTheirFieldsNodesAndAssets)
{
    const Console::Recording console;
    const Content content;
    // Opened before the door is loaded, or the door's reference to x.txt would stay empty.
    const Ref<Bundle> texts = Bundle::Open(content.WriteBundle("t.bundle", {{"x.txt", "hello"}}));
    const Ref<Bundle> bundle = Bundle::Open(content.WriteBundle("a.bundle", {{"door.prefab", R"({
        "name": "Door", "layer": 5, "position": [1, 2, 3], "components": [
            {"type": "Test.Pointer", "number": -4, "list": [[1, 2, 3], [4, 5, 6]],
             "asset": {"asset": "Assets/Resources/x.txt"}, "node": {"node": "Wing/Handle"},
             "other": {"node": "Wing"}}],
        "children": [{"name": "Wing", "active": false, "euler": [0, 90, 0],
             "components": [{"type": "Test.Pointer", "enabled": false, "node": {"node": ""},
                             "asset": {"asset": "Assets/Resources/missing.txt"}}],
             "children": [{"name": "Handle"}]}]})"}}));
    const Ref<AssetRequest> request = bundle->LoadAsync(ROOT + "door.prefab");
    while (!request->IsDone())
        Frame::Run(0.01);
    const Ref<Node> door = Cast<Node>(request->Result());
    ASSERT_TRUE(door);
    EXPECT_EQ(door->Name(), "Door");
    EXPECT_EQ(door->Layer(), 5);
    EXPECT_EQ(door->GetTransform().LocalPosition(), vec3(1, 2, 3));
    // A loaded tree is a model outside any scene; only its copies are meant to live in one.
    EXPECT_FALSE(door->GetScene());

    const Pointer* pointer = door->Get<Pointer>();
    const Pointer* wing = door->Find("Wing")->Get<Pointer>();
    EXPECT_EQ(pointer->number, -4);
    EXPECT_EQ(pointer->text, "default");
    EXPECT_EQ(pointer->list, (std::vector<vec3>{{1, 2, 3}, {4, 5, 6}}));
    EXPECT_EQ(pointer->asset, texts->Load(ROOT + "x.txt"));
    EXPECT_EQ(pointer->node, door->Find("Wing/Handle"));
    EXPECT_EQ(pointer->other, wing);
    // An empty path names the root of the tree.
    EXPECT_EQ(wing->node, door);
    EXPECT_FALSE(wing->IsEnabled());
    EXPECT_FALSE(wing->GetNode()->IsActiveItself());
    // A missing asset doesn't stop the load. The reference stays empty, and the path is remembered
    // and logged once.
    EXPECT_FALSE(wing->asset);
    EXPECT_TRUE(Assets::EmptyReferences().contains(ROOT + "missing.txt"));
    EXPECT_EQ(console.Count(ROOT + "missing.txt"), 1);

    // The copy refers to the same text as the model, so closing the texts empties its reference
    // too. Closing the model's own bundle leaves the copy alive.
    const Ref<Node> living = Clone(door);
    texts->Close();
    EXPECT_FALSE(living->Get<Pointer>()->asset);
    bundle->Close();
    EXPECT_FALSE(door);
    EXPECT_TRUE(living);
    DestroyNow(living);
}

TEST(AssetSlot, OfSeveralWithOnePathTheNewestCounts)
{
    std::vector<Ref<AssetSlot>> slots;
    for (int i = 0; i < 4; ++i)
    {
        slots.push_back(Make<AssetSlot>("Assets/Main.ttf", Make<Link>()));
        EXPECT_EQ(AssetSlot::Find("Assets/Main.ttf"), slots.back());
    }
    // An older slot goes, so the newest still counts. When slot 3 goes as well, slot 2 is the
    // newest of those left, 0 and 2.
    slots[1]->Close();
    EXPECT_EQ(AssetSlot::Find("Assets/Main.ttf"), slots[3]);
    slots[3]->Close();
    EXPECT_EQ(AssetSlot::Find("Assets/Main.ttf"), slots[2]);
}

TEST(Bundle, ReferencesReachOnlyWhatIsOpenWhenTheObjectIsLoaded)
{
    const Content content;
    // Written now but opened only after c.link is loaded.
    const std::string second =
        content.WriteBundle("b.bundle", {{"b.link", R"({"next": {"asset": "Assets/Resources/a.link"}, "value": 2})"}});
    const Ref<Bundle> first = Bundle::Open(
        content.WriteBundle("a.bundle", {{"a.link", R"({"next": {"asset": "Assets/Resources/b.link"}, "value": 1})"},
                                         {"c.link", R"({"next": {"asset": "Assets/Resources/b.link"}})"}}));
    const Ref<Link> early = Cast<Link>(first->Load(ROOT + "c.link"));
    const Ref<Bundle> late = Bundle::Open(second);
    // References are resolved once, while loading, so opening the other bundle later doesn't fill
    // this one.
    EXPECT_FALSE(early->next);

    const Ref<Link> a = Cast<Link>(first->Load(ROOT + "a.link")); // a ring
    ASSERT_TRUE(a->next);
    // While a.link loads, b.link is loaded for it and refers back. It must get the very object
    // under way; loading a.link anew would never end.
    EXPECT_EQ(Cast<Link>(a->next)->next, a);
    EXPECT_EQ(Cast<Link>(a->next)->value, 2);
}

TEST(Bundle, ARecordNamesItsClass)
{
    const Content content;
    // The ending .asset says nothing about the class, so the text's "type" has to.
    const Ref<Bundle> bundle =
        Bundle::Open(content.WriteBundle("a.bundle", {{"x.asset", R"({"type": "Test.Link", "value": 3.5})"}}));
    const Ref<Link> record = Cast<Link>(bundle->Load(ROOT + "x.asset"));
    ASSERT_TRUE(record);
    EXPECT_EQ(record->value, 3.5f);
}

TEST(Bundle, ClosingItEndsItsRequests)
{
    const Content content;
    const Ref<Bundle> bundle = Bundle::Open(content.WriteBundle("a.bundle", {{"x.txt", "hello"}}));
    // Keeps the request unfinished, so that the bundle is sure to close while it is pending.
    LoadRequest::HoldBack(true);
    const Ref<AssetRequest> request = bundle->LoadAsync(ROOT + "x.txt"), unknown = bundle->LoadAsync("y");
    Frame::Run(0.01);
    EXPECT_FALSE(request->IsDone());
    // There is nothing to wait for at an unknown path, so this one is done even while requests are
    // held back.
    EXPECT_TRUE(unknown->IsDone());
    bundle->Close();
    // Done but without a result, so that whoever waits for it doesn't wait for ever.
    EXPECT_TRUE(request->IsDone());
    EXPECT_FALSE(request->Result());
    // The switch is shared by all requests, so later tests would hang if it stayed on.
    LoadRequest::HoldBack(false);
}

TEST(Assets, GoWhenNobodyHoldsThem)
{
    const Content content;
    const Ref<Bundle> bundle = Bundle::Open(
        content.WriteBundle("a.bundle", {{"tree.prefab", R"({"name": "tree", "components": [{"type": "Test.Pointer",
                        "asset": {"asset": "Assets/Resources/a.link"}}], "children": [{"name": "leaf"}]})"},
                                         {"a.link", R"({"next": {"asset": "Assets/Resources/x.txt"}})"},
                                         {"x.txt", "hello"}}));
    // Holds only a child of the tree, not its root.
    Ref<Node> leaf = Cast<Node>(bundle->Load(ROOT + "tree.prefab"))->Find("leaf");
    Assets::UnloadUnused();
    Frame::Run(0.01);
    // The three are the tree, a.link, which its component names, and x.txt, which a.link names in
    // turn.
    EXPECT_EQ(bundle->LoadedCount(), 3); // the leaf holds the tree, and that the rest
    leaf = nullptr;
    Assets::UnloadUnused();
    Frame::Run(0.01);
    EXPECT_EQ(bundle->LoadedCount(), 0);
    // Unloading drops the object but not the way to it: the path can be loaded again.
    EXPECT_TRUE(bundle->Load(ROOT + "a.link"));
}

TEST(Scenes, ComeFromABundleThatMayCloseMeanwhile)
{
    const Content content;
    const Ref<Bundle> bundle = Bundle::Open(content.WriteBundle(
        "s.bundle", {{"map/town.varne", R"({"roots": [{"name": "town", "components": [{"type": "Test.Pointer",
                        "asset": {"asset": "Assets/Resources/x.txt"}}]}, {"name": "more"}]})"},
                     {"x.txt", "hello"}}));
    std::string loaded;
    // Kept in a variable because the same callback is needed again to remove it. It writes to a
    // local string, so it must be gone before the test returns.
    const Callback<void(Scene&, Scenes::Mode)> note = [&](Scene& scene, Scenes::Mode) { loaded += scene.Name(); };
    Scenes::loaded += note;
    Scenes::Load("town");
    // The scene is already asked for and must still arrive, but its reference to x.txt from the
    // closed bundle comes out empty.
    bundle->Close();
    while (loaded.empty())
        Frame::Run(0.01);
    EXPECT_EQ(loaded, "town");
    ASSERT_EQ(Scenes::Active().Roots().size(), 2u);
    EXPECT_FALSE(Scenes::Active().Roots()[0]->Get<Pointer>()->asset);
    Scenes::loaded -= note;
    Frame::End();
}

TEST(PackAsset, NamesTheFieldThatIsWrong)
{
    // Each text with a part of the message it must lead to. The message gives the way to the
    // field: a child appears by its name, as in children/Wing/active, or by its index if it has
    // none, as in children/0.
    const std::pair<const char*, const char*> CASES[] = {
        {R"({"name": "a", "colour": 1})", "unknown field \"colour\""},
        {R"({"children": [{"components": [{"type": "Test.Pointer", "number": 1.5}]}]})",
         "children/0/components/Test.Pointer/number: a whole number is expected"},
        {R"({"children": [{"name": "Wing", "active": 1}]})", "children/Wing/active: "},
        {R"({"components": [{"type": "Test.Pointer", "node": {"node": "Wing"}}],
             "children": [{"name": "Wing", "components": [{"type": "Nothing"}]}]})",
         "Wing: there is no component class \"Nothing\""},
        {R"({"components": [{"type": "Test.Pointer", "node": {"node": "Wing"}}]})", "there is no node \"Wing\""},
        {R"({"name": )", "parse error"},
    };
    for (const auto& [json, reason] : CASES)
        try
        {
            PackAsset("x.prefab", json);
            // Only reached if packing accepted the text.
            ADD_FAILURE() << json;
        }
        catch (const std::exception& exception)
        {
            EXPECT_NE(std::string(exception.what()).find(reason), std::string::npos) << exception.what();
        }
}

/// Opens and loads all that a file still gives; nothing may crash.
void LoadAll(const std::string& file)
{
    if (const Ref<Bundle> bundle = Bundle::Open(file))
    {
        for (const std::string& path : bundle->Paths())
            bundle->Load(path);
        bundle->Close();
    }
    SweepMarked();
}

TEST(Bundle, DamageEndsInOneLineThatNamesIt)
{
    Console::Recording console;
    const Content content;
    const std::string file = content.WriteBundle(
        "a.bundle", {{"a.prefab", R"({"name": "a", "components": [{"type": "Test.Pointer", "list": [[1, 2, 3]],
                        "asset": {"asset": "Assets/Resources/x.txt"}}], "children": [{"name": "b"}]})"},
                     {"x.txt", "hello"}});
    const std::string whole = File::ReadAll(file);
    // Tries each shorter length, from nothing to one byte less than the whole. The file has the
    // same name each time, so the count of lines naming it grows by exactly one per round: 1 after
    // size 0, 2 after size 1.
    for (std::size_t size = 0; size < whole.size(); ++size)
    {
        LoadAll(content.Write("cut", whole.substr(0, size)));
        EXPECT_EQ(console.Count("the bundle " + content.Path("cut")), static_cast<int>(size) + 1);
    }
    // Lines so far, to count only those of the altered files below.
    const std::size_t cut = console.Lines().size();
    for (std::size_t at = 0; at < whole.size(); ++at)
    {
        std::string altered = whole;
        // Flips every second bit, so the byte is sure to differ from what it was.
        altered[at] = static_cast<char>(altered[at] ^ 0x55);
        LoadAll(content.Write("altered", altered));
    }
    // At most one line per altered byte; a change in a byte that doesn't matter may go unnoticed.
    EXPECT_LE(console.Lines().size() - cut, whole.size());
    // A line has to name the file, or the asset if the file opened and one of its assets was bad.
    for (const Console::Line& line : console.Lines())
        EXPECT_TRUE(line.text.find("/cut ") != std::string::npos || line.text.find("/altered ") != std::string::npos ||
                    line.text.find(ROOT) != std::string::npos)
            << line.text;
}

TEST(PackedFields, DamageThrowsAndNeverLeadsOutside)
{
    // Without the checks of a bundle around them, as built-in files have none.
    Console::Recording console;
    const std::string whole = PackAsset("x.prefab", R"({"name": "a", "components": [{"type": "Test.Pointer",
        "text": "some", "list": [[1, 2, 3]], "asset": {"asset": "x.txt"}, "node": {"node": "b"}}],
        "children": [{"name": "b"}]})")
                                  .content;
    // Reading may succeed despite the damage, or throw a runtime_error. Any other exception, such
    // as one from asking for an absurd amount of memory, escapes and fails the test.
    const auto read = [](std::string bytes)
    {
        const std::vector<char> exact(bytes.begin(), bytes.end()); // so that the sanitizer sees its end
        try
        {
            PackedReader reader({exact.data(), exact.size()});
            NodeTree::Read(reader, *Make<Node>());
        }
        catch (const std::runtime_error&)
        {
        }
    };
    for (std::size_t at = 0; at < whole.size(); ++at)
    {
        read(whole.substr(0, at));
        // One bit for values that are off by one, the top bit for those that become huge or
        // negative, and all bits at once.
        for (const int change : {0x01, 0x80, 0xff})
        {
            std::string altered = whole;
            altered[at] = static_cast<char>(altered[at] ^ change);
            read(altered);
        }
    }
}

} // namespace
