/*
 * Packs small content trees and checks what comes out: bundles, version lists, published trees,
 * databases and console messages. Most tests write sources below "in", run a Packer from there
 * into "out", and read the result back as files, as opened bundles, or through Resources once
 * Application::SetFolders points at the output. Many share the RULES table, while tests of one
 * option write their own bundles.json. Tests of messages start a Console::Recording before
 * packing, and several compare its line count as well, so that an unexpected extra message fails
 * them. The refusal tests walk tables of file sets and pack each set in a fresh Content.
 */
#include "content.h"

#include "engine/assets/assets.h"
#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/rendering/assets/rendertexture.h"
#include "engine/rendering/assets/shader.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/services/cipher.h"
#include "engine/services/database.h"
#include "engine/services/text.h"
#include "tools/pack/keptfiles.h"
#include "tools/pack/packer.h"
#include "tools/pack/publish.h"
#include "update/signingkey.h"

#include <gmock/gmock.h>

using namespace engine;

namespace
{

// The bundle rules most tests share. "{file}" stands for the file's name without its ending, so
// map/town.varne goes to town.bundle. Tests lean on the gaps too: no rule takes a text in
// Assets/Resources/d, which one refusal case needs, and B.bundle has no "state", which the case
// with shader variants needs. Adding a rule or a state here can therefore turn an expected refusal
// into a success.
const char* const RULES = R"([
    {"take": "**/*.varne", "bundle": "{file}.bundle"},
    {"take": "Assets/Resources/Lua*/**", "bundle": "Lua.bundle"},
    {"take": "**/*.db.bytes", "bundle": "DB.bundle", "state": "CAN_UNLOAD_DB_PACKAGE"},
    {"take": "Assets/Resources/Config/**", "bundle": "Config.bundle"},
    {"take": "Assets/Resources/a/**", "bundle": "A.bundle", "stay": "GAME_LIFE"},
    {"take": "Assets/Resources/b/*", "bundle": "B.bundle"},
    {"take": "Assets/Resources/c/**", "bundle": "C.bundle"}
])";

// A valid picture of one pixel, for cases in which the picture must load and something else is
// wrong. The bytes are copied into a string because the tests hand file contents to Content::Write
// as text.
std::string Png()
{
    const std::vector<std::uint8_t> picture = Picture::Filled(1, 1, 0).Png();
    return {picture.begin(), picture.end()};
}

// A prefab with one component that refers to another asset. The path is relative to
// Assets/Resources/, so Naming("b/y.prefab") refers to "Assets/Resources/b/y.prefab". Such
// references are what make one bundle depend on another, and what the packer must find missing or
// circular.
std::string Naming(const std::string& path)
{
    return R"({"name": "x", "components": [{"type": "Test.Pointer", "asset": {"asset": "Assets/Resources/)" + path +
           R"("}}]})";
}

// Counts the calls of Doubled. Nothing sets it back to zero, so the test that expects 2 needs to
// be the one user of Doubled.
int conversions = 0;

// Stands in for a slow conversion. It turns one file into two, the first with settings and the
// second without, so that a stored result has to bring back several files and their separate
// parts. The counter tells a real conversion from a stored result.
std::vector<ContentFile> Doubled(ContentFile file)
{
    ++conversions;
    return {{file.path + "1", file.text + file.text, "{}"}, {file.path + "2", ""}};
}

TEST(Packer, ConvertsWhatTakesLongOnlyOnce)
{
    // The results are stored on disk beside the executable and outlive the process. The process
    // number keeps this run from finding what an earlier one left behind, which would make the
    // count of conversions too low.
    const std::string path = "a/slow" + std::to_string(::getpid());
    // The two texts alternate under one path, so the third and fourth rounds succeed without
    // converting only if storing "y" did not push out the result for the first text. The line
    // breaks and the lone number in the first text must also survive being stored.
    for (const std::string text : {"x\n1\n", "y", "x\n1\n", "y"})
    {
        // The same checks run on fresh and on stored results, so a caller cannot tell which of
        // them it got.
        const auto files = ConvertOnce({path, text}, Doubled);
        ASSERT_EQ(files.size(), 2u);
        EXPECT_EQ(files[0].path, path + "1");
        EXPECT_EQ(files[0].text, text + text);
        EXPECT_EQ(files[0].settings, "{}");
        EXPECT_EQ(files[1].text, "");
    }
    // Four calls with two different texts: the first two convert, the last two are answered from
    // the store.
    EXPECT_EQ(conversions, 2);
    // Removes this run's results, which no later run would use because of the process number in
    // the path. The folder is named after the path with "&" for "/", so "a/slow41" becomes
    // "a&slow41".
    std::filesystem::remove_all(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "converted" /
                                Replace(path, "/", "&"));
}

// Follows one tree through a first pack, loading from the output, and a second pack after a
// change. The last check compares bytes, so anything in a bundle that varies between runs, such as
// a time, would fail it.
TEST(Packer, MakesTheSameBundlesFromTheSameContent)
{
    const Content content;
    const auto write = [&](const std::string& name, const std::string& text) { content.Write("in/" + name, text); };
    write("bundles.json", RULES);
    write("Lua/game/main.lua", "return 1");
    // Builds a chain across three bundles: x in A.bundle refers to y in B.bundle, which refers to
    // z in C.bundle.
    write("Assets/Resources/a/x.prefab", Naming("b/y.prefab"));
    write("Assets/Resources/b/y.prefab", Naming("c/z.txt"));
    write("Assets/Resources/c/z.txt", "z");
    write("Assets/Resources/c/Language_ZH_CN/z.txt", "z");
    write("Assets/Resources/map/town.varne", R"({"roots": [{"name": "town"}]})");
    // None of the RULES takes this folder. The file is built in instead, and is loaded below
    // without any bundle being opened by the test.
    write("Assets/Resources/Update/Hello.txt", "hello");
    write("StreamingAssets/film.mp4", "film");
    write(".vscode/settings.json", "{}"); // editors leave these
    write("Assets/Resources/a/x.prefab~", "{}");

    Packer packer(content.Path("in"), content.Path("out"));
    EXPECT_FALSE(packer.IsCurrent());
    // Success here also means that the editor leftovers were passed over, since a file with an
    // unknown ending is otherwise refused.
    ASSERT_TRUE(packer.Pack());
    // A.bundle refers to B.bundle alone; C.bundle is listed because B.bundle needs it. A loader
    // can thus open what the list names without following the chain itself.
    EXPECT_EQ(packer.Bundles().at("A.bundle").dependencies, (std::vector<std::string>{"B.bundle", "C.bundle"}));
    // The folder Language_ZH_CN adds its name in small letters to that of the bundle, while the
    // language itself keeps its capitals.
    EXPECT_EQ(packer.Bundles().at("C_language_zh_cn.bundle").language, "ZH_CN");
    EXPECT_EQ(File::ReadAll(content.Path("out/StreamingAssets/film.mp4")), "film");

    // Kept for the comparison after the second pack.
    const std::string lua = File::ReadAll(content.Path("out/StreamingAssets/Lua.bundle"));
    EXPECT_NE(lua.find("Assets/Resources/LuaGen64/Lua/game/main.lua.bytes"), std::string::npos);
    // A new Packer has to recognise the finished output from what lies on disk, and a slash at the
    // end of either folder must not make it look like a different one.
    EXPECT_TRUE(Packer(content.Path("in/"), content.Path("out/")).IsCurrent());

    // From here on Resources reads the packed output instead of the sources. Load takes the path
    // below Resources without the ending.
    Application::SetFolders(content.Path("out"), content.Path("data"));
    const Ref<TextAsset> built = Resources::Load<TextAsset>("Update/Hello");
    ASSERT_TRUE(built);
    EXPECT_EQ(built->Text(), "hello");
    // The path is right but the type is not, which gives null, as does the mere beginning of a
    // name on the next line.
    EXPECT_FALSE(Resources::Load<Node>("Update/Hello"));
    EXPECT_FALSE(Resources::Load("Update/Hell"));
    EXPECT_EQ(Resources::LoadAll<TextAsset>("Update").size(), 1u);

    // One change removes the source of a whole bundle, the other adds a file to B.bundle. The
    // scripts stay untouched.
    std::filesystem::remove(content.Path("in/Assets/Resources/map/town.varne"));
    write("Assets/Resources/b/new.txt", "new");
    ASSERT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    // Packing into an existing output also deletes bundles that no longer have a source; otherwise
    // the removed town would still be shipped.
    EXPECT_FALSE(File::Exists(content.Path("out/StreamingAssets/town.bundle")));
    EXPECT_EQ(File::ReadAll(content.Path("out/StreamingAssets/Lua.bundle")), lua);
}

/// The lines after the head.
std::string ItemsOf(const std::string& versionFile)
{
    const std::string text = File::ReadAll(versionFile);
    // The 4 skips the mark itself, "###" and its line break. The caller's file must contain the
    // mark.
    return text.substr(text.find("###\n") + 4);
}

// Packs the same content first as a normal and then as a small package into one output folder, so
// that the second pack also has to clear away what the first one shipped.
TEST(Packer, ListsWhatItShipsAndASmallPackageShipsLess)
{
    const Content content;
    // "later" marks the bundle as one that a small package leaves out and a normal one contains.
    content.Write("in/bundles.json", R"([{"take": "**", "bundle": "All.bundle", "later": true}])");
    content.Write("in/Assets/Resources/Language_EN/a.txt", "a");
    content.Write("in/Assets/Resources/Package/PackageInfo.txt", "ZoAppVersionCode:12");
    content.Write("in/StreamingAssets/films/hello.txt", "hello");
    // One item of the list: path below StreamingAssets, size, MD5 sum, language and version.
    // "hello" has 5 bytes, COMMON means that the file belongs to no language, and -1 stands for
    // the version of the list itself.
    const std::string film = "films/hello.txt:5:5d41402abc4b2a76b9719d911017c592:COMMON:-1\n";
    const auto read = [&](const std::string& name) { return File::ReadAll(content.Path("out/" + name)); };

    ASSERT_TRUE(Packer(content.Path("in"), content.Path("out"), {.resourceVersion = 7}).Pack());
    const std::string all = read("StreamingAssets/version.txt");
    EXPECT_THAT(all, testing::HasSubstr("\"ResourceVersion\": 7"));
    // MatchesRegex has to match the whole text, so this also proves that nothing else is listed
    // and that the items come in this order. "[^\n]*" keeps each open part within its line,
    // because the size and sum of a bundle are not fixed here.
    EXPECT_THAT(ItemsOf(content.Path("out/StreamingAssets/version.txt")),
                testing::MatchesRegex("All_language_en.bundle:[^\n]*:EN:-1\nBundleInfo.bytes:[^\n]*\n" + film));
    EXPECT_EQ(read("Resources/ServerList/version.txt"), all);
    // The packer adds the package type on a line of its own, and supplies the line break that the
    // source lacks.
    EXPECT_EQ(read("Resources/Package/PackageInfo.txt"), "ZoAppVersionCode:12\nPackageType:NORMAL_PACKAGE\n");
    EXPECT_FALSE(File::Exists(content.Path("out/Resources/ServerList/smallpackageversion.txt")));

    // The content and the resource version are unchanged. The output is out of date just because
    // the kind of package differs, so the options have to count in IsCurrent.
    Packer small(content.Path("in"), content.Path("out"), {.resourceVersion = 7, .isSmall = true});
    EXPECT_FALSE(small.IsCurrent());
    ASSERT_TRUE(small.Pack());
    EXPECT_EQ(read("StreamingAssets/version.txt"), all); // or the start-up update would fetch the rest
    // The normal pack had put this bundle there, so the small pack must have removed it.
    EXPECT_FALSE(File::Exists(content.Path("out/StreamingAssets/All_language_en.bundle")));
    // The small list names what the package really contains: the bundle marked "later" is gone,
    // while the full list above still has it.
    EXPECT_THAT(ItemsOf(content.Path("out/Resources/ServerList/smallpackageversion.txt")),
                testing::MatchesRegex("BundleInfo.bytes:[^\n]*\n" + film));
    EXPECT_EQ(read("StreamingAssets/smallpackageversion.txt"), read("Resources/ServerList/smallpackageversion.txt"));
    EXPECT_THAT(read("Resources/Package/PackageInfo.txt"), testing::EndsWith("PackageType:SMALL_PACKAGE\n"));
}

// Publishes a series of versions into one tree. A file is stored under the version that brought
// it, and later lists point back to that version instead of storing it again.
TEST(Packer, PublishesOnlyWhatAVersionChanges)
{
    const Content content;
    // Makes one version: writes the content, packs it, publishes it into the shared tree and
    // returns the items of the list that clients get. The order matters, since Publish works from
    // the packed output.
    const auto publish = [&](int version, const std::string& changing)
    {
        content.Write("in/StreamingAssets/changes.txt", changing);
        // Written with the same text each time, so its item must keep pointing to version 1.
        content.Write("in/StreamingAssets/stays/hello.txt", "hello");
        EXPECT_TRUE(Packer(content.Path("in"), content.Path("out"), {.resourceVersion = version}).Pack());
        Publish(content.Path("out"), content.Path("tree"));
        return ItemsOf(content.Path("tree/_default/version.txt"));
    };
    // The version at the end of each item is left open, because it is what the checks below tell
    // apart.
    const std::string stays = "stays/hello.txt:5:5d41402abc4b2a76b9719d911017c592:COMMON:";
    const std::string world = "changes.txt:5:7d793037a0760186574b0282f2f435e7:COMMON:";

    // In the first version everything is new, hence -1.
    EXPECT_THAT(publish(1, "first"), testing::EndsWith(stays + "-1\n"));
    // Uses up number 2 with wrong content, so that the next call has to replace a version that is
    // already out.
    publish(2, "a mistake");
    {
        Console::Recording console;
        // Version 2 again with other content: the changed file still counts as new and gets -1,
        // the other one points to version 1. This is allowed but warned of, because a client that
        // already has version 2 sees no higher number and does not fetch the file again.
        EXPECT_THAT(publish(2, "world"), testing::EndsWith(world + "-1\n" + stays + "1\n"));
        EXPECT_EQ(console.Count("players who have it keep its old files"), 1);
        // Publishing the same content under the same number replaces nothing, so the count stays
        // at the one warning from before.
        publish(2, "world");
        EXPECT_EQ(console.Lines().size(), 1u);
    }
    // Numbers may leave gaps. Nothing differs from version 2, so the changed file now points to 2
    // and the other still to 1.
    EXPECT_THAT(publish(5, "world"), testing::EndsWith(world + "2\n" + stays + "1\n"));
    // The correction overwrote the mistaken text in the folder of version 2, which is where the
    // list of version 5 sends clients.
    EXPECT_EQ(File::ReadAll(content.Path("tree/2/changes.txt")), "world");
    // Neither text file is stored again for version 5; the clients take them from the folders 2
    // and 1.
    EXPECT_EQ(Folders::Files(content.Path("tree/5"), "*", true), std::vector{content.Path("tree/5/BundleInfo.bytes")});
    // The tree is already at 5, and a list must not go back to a lower number.
    EXPECT_THROW(publish(4, "older"), std::runtime_error);
}

// Walks one tree from unsigned to signed, then tries to publish without a key and with a signature
// that does not match.
TEST(Packer, SignsWhatItPublishesAndASignedTreeStaysSigned)
{
    const Content content;
    content.Write("in/StreamingAssets/a.txt", "a");
    // An empty optional means publishing without a signature. The call may throw, which the checks
    // below use.
    const auto publish = [&](int version, const std::optional<std::string>& key)
    {
        EXPECT_TRUE(Packer(content.Path("in"), content.Path("out"), {.resourceVersion = version}).Pack());
        Publish(content.Path("out"), content.Path("tree"), key);
    };
    const std::string list = content.Path("tree/_default/version.txt");
    publish(1, {});
    EXPECT_FALSE(File::Exists(list + ".sig"));
    EXPECT_THROW(publish(2, ""), std::runtime_error);
    // An unsigned tree may become signed at any later version.
    publish(2, SIGNING_KEY);
    const std::string text = File::ReadAll(list), signature = File::ReadAll(list + ".sig");
    // The signature covers the list file byte for byte, so it has to be checked against the text
    // as read, before any parsing or change of line breaks. The list in turn holds the sums of the
    // files.
    EXPECT_TRUE(engine::VerifyEd25519(PUBLIC_KEY, engine::AsBytes(text), engine::AsBytes(signature)));
    // Once a signature is there, leaving out the key is an error; clients that expect a signature
    // would otherwise get a list without one.
    EXPECT_THROW(publish(3, {}), std::runtime_error);
    // The refusal comes before anything is written: the list is still that of version 2, to which
    // the signature belongs.
    EXPECT_EQ(File::ReadAll(list), text);

    // Puts a signature there that this key did not make. Publishing then goes on and signs anew,
    // but warns.
    File::Replace(list + ".sig", "another key's");
    Console::Recording console;
    publish(3, SIGNING_KEY);
    EXPECT_EQ(console.Count("was not signed with this key"), 1);
}

TEST(Packer, RefusesNamesThatNoClientCanAskFor)
{
    // These names change their meaning in a web address: ":" can end a scheme, "?" starts a query,
    // and "%20" is read as a space, so that "a%20b" would ask for "a b".
    for (const std::string name : {"a:b", "a?b", "a%20b"})
    {
        const Content content;
        // With "{file}" the asset's name becomes the name of the bundle, which brings the bad
        // character into a file that clients download.
        content.Write("in/bundles.json", R"([{"take": "**", "bundle": "{file}.bundle"}])");
        content.Write("in/Assets/Resources/a/" + name + ".txt", "x");
        EXPECT_FALSE(Packer(content.Path("in"), content.Path("out")).Pack()) << name;
        // Takes the refused asset away, so that the next packs judge the names in StreamingAssets
        // alone.
        std::filesystem::remove_all(content.Path("in/Assets"));
        // The counterexample: a "%" without two hexadecimal digits behind it, a "#" and a space
        // are accepted. The check must not simply refuse every special character.
        content.Write("in/StreamingAssets/100%/c#d e.txt", "x");
        EXPECT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
        // The same bad name once more, now for a file that is copied as it is and not bundled.
        content.Write("in/StreamingAssets/" + name, "x");
        EXPECT_FALSE(Packer(content.Path("in"), content.Path("out")).Pack()) << name;
    }
}

// A table in Config is packed twice: as text into Config.bundle, and as a database into DB.bundle.
TEST(Packer, StoresTablesAsTextAndAsDatabase)
{
    const Content content;
    content.Write("in/bundles.json", RULES);
    // Combines what a table may contain: a byte order mark, a comment, ids out of order, an id
    // given twice, and both kinds of quotes, which would break an SQL statement put together
    // without escaping.
    content.Write("in/Assets/Resources/Config/a/t.txt", "\xEF\xBB\xBF// a table\n2=two\n1=one\n1=it's \"first\"\n");
    ASSERT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());

    const Ref<Bundle> texts = Bundle::Open(content.Path("out/StreamingAssets/Config.bundle"));
    const Ref<TextAsset> table = Cast<TextAsset>(texts->Load("Assets/Resources/Config/a/t.txt"));
    // The text starts with the comment, so the byte order mark was removed, while the comment
    // itself is kept.
    EXPECT_TRUE(table && table->Text().starts_with("// a table"));
    const Ref<Bundle> databases = Bundle::Open(content.Path("out/StreamingAssets/DB.bundle"));
    const Ref<TextAsset> asset = Cast<TextAsset>(databases->Load("Assets/Resources/Config_DB/a/t.db.bytes"));
    ASSERT_TRUE(asset);
    // Database opens a file, so the bytes from the bundle are written to one first; Write returns
    // its path.
    Database database(content.Write("t.db", std::string(asset->Text())), Database::Mode::Read);
    Statement select(database, "SELECT content FROM Sheet1 WHERE id = '1'");
    ASSERT_TRUE(select.Next());
    // Id 1 is first "one" and then this text: the later line wins.
    EXPECT_EQ(select.Text(0), "it's \"first\"");
}

// With "builtInAsWell" the assets go into the bundle and are also available through Resources,
// without the test opening the bundle. The loaded objects are then compared with what the sources
// say.
TEST(Packer, BuildsInWhatIsAlsoBundledAndItLoadsAsWritten)
{
    const Content content;
    const auto write = [&](const std::string& name, const std::string& text)
    { content.Write("in/Assets/Resources/" + name, text); };
    content.Write(
        "in/bundles.json",
        R"([{"take": "**", "bundle": "All.bundle", "state": "CAN_UNLOAD_SHADER_PACKAGE", "builtInAsWell": true}])");
    // The property _Shared stands in the included file alone, so finding it on the shader later
    // proves that the include was resolved.
    write("x.shader", "name Own/Name\n#include \"shared.glsl\"\n");
    write("shared.glsl", "float _Shared 2\n");
    write("target.rendertexture", R"({"width": 640, "height": 480})");
    // The rotation is a quaternion in the order x, y, z, w: half a turn about the y axis. The size
    // curve rises from 0 to 4 within 2 seconds and then starts again.
    write("spark.prefab", R"({"rotation": [0, 1, 0, 0], "components": [{"type": "MeshFilter"}, {"type": "MeshRenderer"},
        {"type": "ParticleSystem", "sizeOverLife": {"keys": [[0, 0], [2, 4]], "repeats": true}}]})");
    ASSERT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    EXPECT_TRUE(File::Exists(content.Path("out/StreamingAssets/All.bundle")));

    Application::SetFolders(content.Path("out"), content.Path("data"));
    const Ref<Shader> shader = Resources::Load<Shader>("x");
    ASSERT_TRUE(shader);
    // Find goes by the name inside the shader source, Load by the file name. Both have to give the
    // same object, not two copies.
    EXPECT_EQ(Shader::Find("Own/Name"), shader.Get());
    EXPECT_TRUE(shader->Property("_Shared"));
    // Reads the height from a copy, so the size has to survive cloning as well as packing.
    EXPECT_EQ(Clone(Resources::Load<RenderTexture>("target"))->Height(), 480);

    // This is the loaded template itself and not a copy. The plain pointer does not keep it alive,
    // so it must not be used after UnloadUnused below.
    Node* spark = Resources::Load<Node>("spark");
    // Half a turn about y sends the forward direction from +z to -z.
    EXPECT_TRUE(Near(spark->GetTransform().Forward(), {0, 0, -1}));
    // The curve repeats every 2, so 2.5 is read at 0.5, a quarter of the way from 0 to 4, which
    // gives 1.
    EXPECT_EQ(spark->Get<ParticleSystem>()->sizeOverLife.At(2.5f), 1);
    // The result does not matter. The call is made because working out the bounds could leave a
    // reference to the template behind, which the count below would show.
    spark->Get<MeshRenderer>()->Bounds();
    Assets::UnloadUnused();
    // The count is taken after a full frame, so that objects given up by UnloadUnused are gone by
    // then.
    Frame::Run();
    EXPECT_EQ(Object::CountLiving<ParticleSystem>(), 0) << "asking a template for its bounds does not keep it";
}

TEST(Packer, TakesTextsThatOnlyLookLikePathsAndIndentedComments)
{
    Console::Recording console;
    const Content content;
    // A single bundle takes everything here, including the database made from the table, so it
    // carries the state that RULES gives to DB.bundle.
    content.Write("in/bundles.json", R"([{"take": "**", "bundle": "A.bundle", "state": "CAN_UNLOAD_DB_PACKAGE"}])");
    // Paths in tables are written with "&" for "/", so these values resemble them: several parts
    // joined by "&", something like an ending, even "Assets&" at the start. Taking one for a path
    // would refuse the pack over a missing asset. The comment is indented, and a line without "="
    // is otherwise an error.
    content.Write(
        "in/Assets/Resources/Config/x.txt",
        "  // a comment\nshop=Tom&Jerry&Co.Ltd\nfaq=Q&A\nbalance=Assets&Liabilities\nlink=http://a.b/?c=1&d=e.html\n");
    EXPECT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
}

TEST(Packer, WarnsOfALookWithoutAHead)
{
    Console::Recording console;
    const Content content;
    const auto write = [&](const std::string& name, const std::string& figure)
    { content.Write("in/Assets/Resources/a/" + name, figure); };
    content.Write("in/bundles.json", RULES);
    // Names its head itself, so the usual bone name is not needed.
    write("Named.prefab", R"({"components": [{"type": "LookAnimator", "head": {"node": "Skull"}}],
                              "children": [{"name": "Skull"}]})");
    // Gives no head, but has a bone with the name that is looked for by default.
    write("Usual.prefab", R"({"components": [{"type": "LookAnimator"}], "children": [{"name": "Bip001 Head"}]})");
    // Neither names a head nor has the usual bone, so this is the one file to be warned of. The
    // message lists the nodes it does have.
    write("Wolf.prefab", R"({"components": [{"type": "LookAnimator"}], "children": [{"name": "Skull"}]})");
    EXPECT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    EXPECT_EQ(console.Count("a/Wolf.prefab: LookAnimator: head: there is no bone \"Bip001 Head\"; known are Skull"), 1);
    EXPECT_EQ(console.Lines().size(), 1u);
}

// These mistakes might be put right by a script at run time, so packing succeeds and each gives a
// warning. Correct or undecided neighbours stand beside the wrong ones, and the total at the end
// proves that those stay silent.
TEST(Packer, OnlyWarnsOfWhatAScriptMayStillChange)
{
    Console::Recording console;
    const Content content;
    const auto write = [&](const std::string& name, const std::string& text)
    { content.Write("in/Assets/Resources/a/" + name, text); };
    content.Write("in/bundles.json", RULES);
    write("atlas.prefab", R"({"components": [{"type": "UIAtlas", "sprites": [{"name": "star"}]}]})");
    // Four uses of the atlas: A names an existing sprite, B misspells it, C names none, and D has
    // the same wrong name but no atlas to check it against. Only B can be judged wrong.
    write("dialog.prefab", R"({"children": [
        {"name": "A", "components": [{"type": "UISprite", "spriteName": "star",
                                      "atlas": {"asset": "Assets/Resources/a/atlas.prefab"}}]},
        {"name": "B", "components": [{"type": "UISprite", "spriteName": "sta",
                                      "atlas": {"asset": "Assets/Resources/a/atlas.prefab"}}]},
        {"name": "C", "components": [{"type": "UISprite", "atlas": {"asset": "Assets/Resources/a/atlas.prefab"}}]},
        {"name": "D", "components": [{"type": "UISprite", "spriteName": "sta"}]}]})");
    write("run.anim", "{}");
    // The clip is fine by itself; whether its tracks find their targets depends on the figure that
    // plays it. The first track needs a node "Arm", the second a field colour.a on the UISprite of
    // "Hat".
    write("wave.anim", R"({"tracks": [{"node": "Arm", "times": [0], "values": [0, 0, 0]},
        {"node": "Hat", "channel": "Field", "component": "UISprite", "field": "colour.a", "times": [0], "values": [0]}]})");
    // Earns three warnings: it has no "Arm", its "Hat" has a UISprite but not that field, and
    // "wvae" is none of its clips.
    write("figure.prefab", R"({"components": [{"type": "Armature", "animationName": "wvae"},
        {"type": "ClipPlayer", "clips": [{"clip": {"asset": "Assets/Resources/a/wave.anim"}}]}],
        "children": [{"name": "Hat", "components": [{"type": "UISprite"}]}]})");
    // Earns two warnings: the DynamicBone sits on a node without children, and its collider is a
    // box.
    write("cat.prefab", R"({"children": [{"name": "Leg", "components": [{"type": "BoxCollider"}]},
        {"name": "Tail", "components": [{"type": "DynamicBone", "colliders": [{"node": "Leg"}]}]}]})");
    // Has vertices but no texture coordinates, which matters once a material with a normal map is
    // put on it.
    write("rock.mesh", R"({"vertices": [[0, 0, 0]], "indices": [0, 0, 0]})");
    write("rock.png", Png());
    write("rock.mat", R"({"shaderName": "Diffuse", "_Normal": {"asset": "Assets/Resources/a/rock.png"}})");
    // Mesh and material are each valid. The mismatch shows where a renderer brings them together,
    // so the warning names the scene and the node, not the assets.
    content.Write("in/Assets/Resources/b/hill.varne", R"({"roots": [{"name": "Hill", "children": [
        {"name": "Rock", "components": [{"type": "MeshFilter", "mesh": {"asset": "Assets/Resources/a/rock.mesh"}},
            {"type": "MeshRenderer", "materials": [{"asset": "Assets/Resources/a/rock.mat"}]}]}]}]})");
    // The first element plays a listed animation, the second misspells it, and the third names
    // none, which is no reason to warn. The action also lacks its mLayer, which gives a second
    // warning for this file.
    write("x.mod.json", R"({"Skeleton": {"Name": "Assets&Resources&a&dialog.prefab"},
        "Animations": [{"AnimName": "Assets&Resources&a&run.anim"}],
        "Actions": [{"ActName": "go", "Elements": [{"ActionType": "AnimationQueue", "Animation": "run"},
                                                   {"ActionType": "AnimationQueue", "Animation": "rnu"},
                                                   {"ActionType": "AnimationQueue"}]}]})");
    EXPECT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    EXPECT_EQ(console.Count("a/figure.prefab: clips: wave: there is no node \"Arm\""), 1);
    EXPECT_EQ(console.Count("a/figure.prefab: clips: wave: there is no UISprite with colour.a on \"Hat\""), 1);
    EXPECT_EQ(console.Count("a/figure.prefab: animationName: there is no clip \"wvae\"; known are wave"), 1);
    EXPECT_EQ(console.Count("a/cat.prefab: Tail: DynamicBone: it has no bone below it"), 1);
    EXPECT_EQ(console.Count("a/cat.prefab: Tail: colliders: that of Leg is neither a sphere nor a capsule"), 1);
    EXPECT_EQ(console.Count("b/hill.varne: Rock: materials: a mesh without texture coordinates shows no normal map"),
              1);
    EXPECT_EQ(console.Count("a/dialog.prefab: B: spriteName: there is no sprite \"sta\"; known are star"), 1);
    EXPECT_EQ(console.Count("in/Assets/Resources/a/x.mod.json: Actions/0/Elements/1/Animation: there is no animation "
                            "\"rnu\"; known are run"),
              1);
    EXPECT_EQ(console.Count("x.mod.json: Actions/0/mLayer: without one the action never plays"), 1);
    // Three for the figure, two for the cat, one each for the hill and the dialog, and two for
    // x.mod.json.
    EXPECT_EQ(console.Lines().size(), 9u);
}

// One mistake must give one message. Other files or entries that depend on the broken one would
// otherwise be reported as well and hide the cause.
TEST(Packer, BlamesOnlyTheFileThatIsWrong)
{
    // In the first set the atlas is wrong and a/y.prefab refers to the prefab that would come from
    // it; y must not be blamed for a missing asset. In the second an AnimName is written with "/"
    // instead of "&"; the action that plays "run" must not be reported in addition.
    const Content::Files CASES[] = {
        {{"a/x.atlas", R"({"pictures": "none"})"}, {"a/y.prefab", Naming("a/x.prefab")}},
        {{"a/x.mod.json", R"({"Skeleton": {"Name": "Assets&Resources&a&y.prefab"},
            "Animations": [{"AnimName": "Assets/Resources/a/run.anim"}],
            "Actions": [{"ActName": "go", "mLayer": "MOVE_LAYER",
                         "Elements": [{"ActionType": "AnimationQueue", "Animation": "run"}]}]})"},
         {"a/y.prefab", "{}"},
         {"a/run.anim", "{}"}},
    };
    for (const Content::Files& files : CASES)
    {
        Console::Recording console;
        const Content content;
        content.Write("in/bundles.json", RULES);
        for (const auto& [path, text] : files)
            content.Write("in/Assets/Resources/" + path, text);
        EXPECT_FALSE(Packer(content.Path("in"), content.Path("out")).Pack());
        EXPECT_EQ(console.Lines().size(), 1u);
        // Without the ending this matches the source as well as what is made from it, but not
        // a/y.prefab.
        EXPECT_EQ(console.Count("Assets/Resources/a/x."), 1);
    }
}

TEST(Packer, WarnsOfAssetsThatAScriptNamesInVain)
{
    Console::Recording console;
    const Content content;
    content.Write("in/bundles.json", RULES);
    // Makes the second path in the script below one that exists.
    content.Write("in/Assets/Resources/a/y.txt", "");
    content.Write("in/Assets/Resources/a/x.lua", "local FOLDER = 'Assets&Resources&a&'\n"
                                                 "local there = {FOLDER .. 'z.txt', \"Assets&Resources&a&y.txt\"}\n"
                                                 "local tale, missing = 'Tom & Jerry', \"Assets&Resources&a&z.txt\"\n"
                                                 "local step = ('Assets&Resources&a&%d.txt'):format(3) -- once "
                                                 "'Assets&Resources&a&x.txt'");
    EXPECT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    EXPECT_EQ(console.Lines().size(), 1u);
    EXPECT_EQ(console.Count("a/x.lua: line 3: there is no asset Assets&Resources&a&z.txt"), 1);
}

// Such files do no harm, so packing succeeds, but a misspelt name or folder would otherwise go
// unnoticed.
TEST(Packer, WarnsOfFilesThatNothingReads)
{
    Console::Recording console;
    const Content content;
    content.Write("in/bundles.json", RULES);
    // The ending has a capital letter, so the file does not count as a script.
    content.Write("in/Lua/x.Lua", "");
    content.Write("in/Assets/Resources/a/Data/records.json", "{}"); // it belongs into "a/data"
    content.Write("in/Assets/Resources/a/prices.json", "{}");       // a script may read it
    EXPECT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    EXPECT_EQ(console.Count("Lua/x.Lua: only scripts belong here"), 1);
    EXPECT_EQ(console.Count("a/Data/records.json: the game reads no .json of this name in this folder"), 1);
    EXPECT_EQ(console.Count("prices.json"), 0);
}

// Each row holds a set of files with one mistake and a part of the message it must cause. The
// mistakes range from missing or circular references through misspelt fields to paths in the wrong
// notation.
TEST(Packer, RefusesWhatTheGameCouldNotUse)
{
    // Two nodes and two animations, so that messages can list the known names. A .gltf is turned
    // into further assets: a prefab takes its place and each animation becomes a .anim file, which
    // is why rows speak of a/y.prefab and run.anim.
    constexpr char GLTF[] = R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0, 1]}],
        "nodes": [{"name": "Coat"}, {"name": "Hat"}], "animations": [{"name": "run"}, {"name": "walk"}]})";
    const std::string png = Png();
    const struct
    {
        // Paths are relative to Assets/Resources/ and RULES applies, so the first letter of a path
        // also chooses the bundle.
        Content::Files files;
        // Searched for within the messages. Many rows stop after "known are " or before the
        // wording of a parser, so that a new field or another parser text does not break them.
        // Numbers in such paths count from 0: "solids/1" is the second solid.
        std::string reason;
    } CASES[] = {
        {{{"a/x.prefab", Naming("b/y.prefab")}, {"b/y.prefab", Naming("a/x.prefab")}}, "it needs itself"},
        {{{"a/x.prefab", Naming("b/y.prefab")}}, "there is no asset Assets/Resources/b/y.prefab"},
        {{{"a/x.prefab", Naming("a/y.gltf")}, {"a/y.gltf", GLTF}, {"a/y.gltf.json", "{}"}},
         "there is no asset Assets/Resources/a/y.gltf, but Assets/Resources/a/y.prefab"},
        {{{"d/x.txt", ""}}, "d/x.txt: no rule in bundles.json takes it"},
        {{{"d/x.gltf", GLTF}}, "Assets/Resources/d/x.gltf: run.anim: no rule in bundles.json takes it"},
        {{{"a/x.wav", ""}}, "a/x.wav: the game has no files with this ending"},
        {{{"a/x.GLTF", GLTF}}, "a/x.GLTF: write the end of its name in small letters"},
        {{{"a/x.varne", "{}"}, {"c/x.varne", "{}"}}, "a scene needs a bundle to itself"},
        {{{"b/x.shadervariants", "{}"}}, "shaders need the state"},
        {{{"a/x.varne", R"({"roots": [{"name": "Floor", "components": [{"type": "MeshRenderer", "lightMap": 1}]}],
                            "lightMaps": [null]})"}},
         "a/x.varne: /Floor: lightMap: the scene's \"lightMaps\" have no number 1"},
        {{{"a/x.varne", R"({"roots": [{"name": "Floor", "components": [{"type": "MeshRenderer", "lightMap": 0},
                            {"type": "MeshFilter", "mesh": {"asset": "Assets/Resources/b/x.mesh"}}]}],
                            "lightMaps": [null]})"},
          {"b/x.mesh", R"({"vertices": [[0, 0, 0]], "indices": [0, 0, 0]})"}},
         "a/x.varne: /Floor: lightMap: the mesh lacks the second coordinates"},
        {{{"a/x.prefab", R"({"components": [{"type": "Test.Pointer",
                                             "other": {"asset": "Assets/Resources/c/z.txt"}}]})"},
          {"c/z.txt", ""}},
         "components/Test.Pointer/other: Assets/Resources/c/z.txt is no Test.Pointer"},
        {{{"a/x.prefab", "{"}}, "Assets/Resources/a/x.prefab could not be loaded: "},
        {{{"a/x.prefab", R"({"children": [{"name": 5}]})"}}, "children/0/name: a text is expected"},
        {{{"a/x.png", "no picture"}}, "a/x.png is no picture"},
        {{{"a/x.png", png}, {"a/x.png.json", R"({"filtre": "Point"})"}}, "a/x.png.json: unknown field \"filtre\""},
        {{{"a/x.png", png}, {"a/x.png.json", R"({"filter": "Pont"})"}},
         "x.png.json: filter: there is no member \"Pont\""},
        {{{"a/x.png", png}, {"a/x.png.json", "{,}"}}, "a/x.png.json: "},
        {{{"Update/x.prefab", Naming("c/z.txt")}, {"c/z.txt", ""}}, "it is built in, unlike Assets/Resources/c/z.txt"},
        {{{"a/x.mat", R"({"shaderName": "Difuse"})"}}, "shaderName: there is no shader Difuse"},
        {{{"a/x.mat", R"({"shader": {"asset": "Assets/Resources/a/y.shader"}, "_Color": [1, 1, 1, 1]})"}},
         "a/x.mat: there is no asset Assets/Resources/a/y.shader"},
        {{{"a/x.mesh", R"({"vertices": [[0, 0, 0]], "indices": [0, 0, 1]})"}}, "indices: there is no vertex 1"},
        {{{"a/x.mesh", R"({"vertices": [[0, 0, 0], [1, 0, 0]], "normals": [[0, 1, 0]]})"}}, "normals: one for each"},
        {{{"a/x.prefab",
           R"({"components": [{"type": "Test.Pointer", "other": {"node": "a"}}], "children": [{"name": "a"}]})"}},
         "other: the node \"a\" has no Test.Pointer"},
        {{{"a/x.prefab", R"({"components": [{"type": "Test.Pointer", "other": {"node": "a"}}],
                             "children": [{"name": "a"}, {"name": "a"}]})"}},
         "other: there is more than one node \"a\""},
        {{{"a/x.prefab", R"({"components": [{"type": "ParticleSystem", "sizeOverLife": [[1, 0], [0, 1]]}]})"}},
         "not in the order of their times"},
        {{{"Update/x.shader", "name X\n#include \"none.glsl\"\n"}}, "there is no file none.glsl"},
        {{{"a/x.lua", "local a\nfunction ("}}, "a/x.lua: line:2: "},
        {{{"a/x.xml", "<a><b>"}}, "a/x.xml: "},
        {{{"a/x.atlas", R"({"pictures": "p", "border": {}})"}, {"a/p/y.png", png}}, "unknown field \"border\""},
        {{{"a/x.atlas", R"({"pictures": "p", "borders": {"y": [1, 0, 1, 0]}})"}, {"a/p/y.png", png}},
         "those of y do not fit"},
        {{{"a/x.atlas", R"({"pictures": "p", "borders": {"z": [0, 0, 0, 0]}})"}, {"a/p/y.png", png}},
         "a/x.atlas: borders: there is no picture \"z\"; known are y"},
        {{{"a/x.png.json", "{}"}}, "a/x.png.json: these are settings, but there is no file Assets/Resources/a/x.png"},
        {{{"Config/x.txt", "a=1\n\n// b\nc 2\n"}}, "Config/x.txt: the line \"c 2\" has no \"=\""},
        {{{"a/x.anim", R"({"wrapMode": "Lop"})"}}, "wrapMode: there is no member \"Lop\"; known are Once, Loop"},
        {{{"a/x.gltf", GLTF}, {"a/x.gltf.json", R"({"clips": {"stand": {}}})"}},
         "a/x.gltf: settings: clips: there is no animation \"stand\"; known are run, walk"},
        {{{"a/x.gltf", GLTF}, {"a/x.gltf.json", R"({"prefabs": {"Body": {"meshes": ["Skin"]}}})"}},
         "a/x.gltf: settings: prefabs/Body: there is no node \"Skin\"; known are Coat, Hat"},
        {{{"a/x.gltf", GLTF},
          {"a/x.gltf.json", R"({"prefabs": {"Body": {"components": {"Hat": [{"type": "Test.Pointer", "a": 1}]}}}})"}},
         "x/Body.prefab could not be loaded: Assets/Resources/a/x.gltf.json: "
         "children/Hat/components/Test.Pointer: unknown field \"a\""},
        {{{"a/x.gltf", GLTF}, {"a/x.prefab", "{}"}},
         "Assets/Resources/a/x.gltf and Assets/Resources/a/x.prefab both become Assets/Resources/a/x.prefab"},
        {{{"a/x.prefab", R"({"components": [{"type": "Test.Pointer", "other": {"node": "b"}}],
                             "children": [{"name": "a", "components": [{"type": "Test.Pointer"}]}, {"name": "c"}]})"}},
         "other: there is no node \"b\"; known are a"},
        {{{"a/x.prefab", R"({"components": [{"type": "Test.Pointr"}]})"}},
         "x.prefab could not be loaded: there is no component class"},
        {{{"a/x.mat", R"({"shadr": null, "_Color": [1, 1, 1, 1]})"}}, "unknown field \"_Color\", \"shadr\"; known are"},
        {{{"a/x.att.json", R"({"Components": [{"AtackType": "HitEffect"}]})"}},
         "Components/0/AttackType: a component needs one of "},
        {{{"a/x.att.json", R"({"Components": [{"AttackType": "FlyEffect", "FlyType": "enumLine"}]})"}},
         "Components/0/FlyType: there is no member \"enumLine\"; known are "},
        {{{"a/data/ground.json", R"({"cellSize": 1, "blockSize": 1, "heightStep": 1, "heights": ["00", "00"],
                                     "solids": [{"id": 2}, {"id": 2, "raduis": 1, "height": 1}]})"}},
         "a/data/ground.json: solids/1: unknown field \"raduis\"; known are "},
        {{{"a/data/ground.json", R"({"cellSize": 1, "blockSize": 1, "heightStep": 1, "heights": ["00", "00"],
                                     "solids": [{}, {"size": [1, 2]}]})"}},
         "a/data/ground.json: solids/1: size: 3 numbers [...] are expected"},
        {{{"a/x.mod.json", R"({"Skeleton": {"Name": "b"}, "Collider": {"Solids": [{"radius": 1}]}})"}},
         "a/x.mod.json: Collider/Solids/0: height: "},
        {{{"a/x.mod.json", R"({"Skeleton": {"Name": "b"}, "Skins": [{"SkinType": "Bdy"}]})"}},
         "a/x.mod.json: Skins/0/SkinType: there is no member \"Bdy\"; known are "},
        {{{"a/x.mod.json", R"({"Skeleton": {"Name": "b"}, "Animations": [{"AnimName": "Assets&a&run"}]})"}},
         "a/x.mod.json: Animations: an AnimName ends with .anim, unlike \"Assets&a&run\""},
        // Paths as scripts write them.
        {{{"a/x.mod.json", R"({"Skeleton": {"Name": "Assets/Resources/a/y.prefab"}})"}, {"a/y.prefab", "{}"}},
         "a/x.mod.json: Skeleton/Name: write Assets&Resources&a&y.prefab, with & for /"},
        {{{"a/x.mod.json", R"({"Skeleton": {"Name": "y.prefab"}})"}, {"a/y.prefab", "{}"}},
         "a/x.mod.json: Skeleton/Name: there is no asset y.prefab; write it like Assets&"},
        {{{"a/x.mod.json", R"({"Skeleton": {"Name": "Assets&Resources&A&Y.prefab"}})"}, {"a/y.prefab", "{}"}},
         "there is no asset Assets&Resources&A&Y.prefab, but Assets&Resources&a&y.prefab"},
        {{{"Config/x.txt", "MODEL = Assets&Resources&a&x.mod.json"},
          {"a/x.mod.json", R"({"Skeleton": {"Name": "Assets&Resources&a&y.prefab"}})"},
          {"a/y.prefab", "{}"}},
         "there is no asset Assets&Resources&a&x.mod.json, but Assets&Resources&a&x.mod.bytes"},
        {{{"a/x.prefab",
           R"({"components": [{"type": "Test.Pointer", "asset": {"asset": "Assets&Resources&a&y.txt"}}]})"},
          {"a/y.txt", ""}},
         "a/x.prefab: write Assets/Resources/a/y.txt, with / for &"},
        {{{"a/x.prefab", R"({"components": [{"type": "Test.Pointer", "asset": "Assets/Resources/a/y.txt"}]})"},
          {"a/y.txt", ""}},
         "/asset: {\"asset\": path}, {\"node\": path} or null is expected"},
        {{{"a/x.mod.json", R"({"Skeleton": {"Name": "Assets&Resources&a&y.prefab"}})"}},
         "a/x.mod.json: Skeleton/Name: there is no asset Assets&Resources&a&y.prefab"},
        {{{"a/x.att.json",
           R"({"Components": [{"AttackType": "HitEffect", "EffectName": "Asets&Resources&a&y.prefab"}]})"}},
         "a/x.att.json: Components/0/EffectName: there is no asset Asets&Resources&a&y.prefab"},
        {{{"a/data/records.json", R"({"SDT_AREA": [{"RegionType": "TYPE_AUDIO",
                                                  "CurEvent": {"AudioPath": "Assets&Resources&a&y.ogg"}}]})"}},
         "a/data/records.json: SDT_AREA/0/CurEvent/AudioPath: there is no asset Assets&Resources&a&y.ogg"},
        {{{"Config/Flocks.json", R"({"flocks": [{"modelPath": "Assets&Resources&a&y.mod.bytes"}]})"}},
         "Config/Flocks.json: flocks/0/modelPath: there is no asset Assets&Resources&a&y.mod.bytes"},
        {{{"Config/x.txt", "CLICK = Assets&Resources&a&y.ogg"}}, "Config/x.txt: CLICK: there is no asset"},
    };
    for (const auto& [files, reason] : CASES)
    {
        // Messages and folders are new for each row, so neither a file nor a message of one row
        // can satisfy the next.
        Console::Recording console;
        const Content content;
        content.Write("in/bundles.json", RULES);
        for (const auto& [path, text] : files)
            content.Write("in/Assets/Resources/" + path, text);
        EXPECT_FALSE(Packer(content.Path("in"), content.Path("out")).Pack()) << reason;
        // At least one, because a mistake may be reported for more than one asset. The reason is
        // printed on failure, as it is what identifies the row.
        EXPECT_GE(console.Count(reason), 1) << reason;
        EXPECT_EQ(console.Count("which nothing open has"), 0) << reason;
        // A refused pack must not leave the file packed.txt behind.
        EXPECT_FALSE(File::Exists(content.Path("out/packed.txt")));
    }
}

// When nothing has changed there is no need to pack again, but the warnings of the last pack must
// not be lost for that reason.
TEST(Packer, WarnsAgainAsLongAsTheContentStays)
{
    const Content content;
    content.Write("in/bundles.json", RULES);
    content.Write("in/Lua/x.lua", "return 'Assets&Resources&a&y.ogg'");
    const Console::Recording console;
    ASSERT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    ASSERT_EQ(console.Count("there is no asset Assets&Resources&a&y.ogg"), 1);

    // This Packer never packs, so whatever it repeats has to come from what the first one left in
    // the output. The warning does not make the output out of date.
    const Packer next(content.Path("in"), content.Path("out"));
    EXPECT_TRUE(next.IsCurrent());
    // Captures from here on, so that the output of the first pack is not included.
    testing::internal::CaptureStderr();
    next.RepeatWarnings();
    // Compares everything that was written: the one recorded text, once, with its prefix and a
    // line break.
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning: " + console.Lines().front().text + "\n");
}

} // namespace
