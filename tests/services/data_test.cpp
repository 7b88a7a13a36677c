/*
 * Checks the compression, JSON, database and XML services on small inputs, above all where a
 * buffer is too short, an input is damaged or a name is awkward. The tests share no state: they
 * build their inputs in memory, and the database lies in a temporary folder. What a service
 * refuses is expected as an exception.
 */
#include "engine/services/database.h"
#include "engine/services/deflate.h"
#include "engine/services/encoding.h"
#include "engine/services/json.h"
#include "engine/services/xml.h"
#include "foundation/temporaryfolder.h"

#include <random>

using engine::AsText;
using engine::Bytes;
using engine::Database;
using engine::Statement;
using engine::XmlDocument;
using engine::XmlError;

namespace
{

Bytes FromNumbers(std::initializer_list<int> numbers)
{
    Bytes bytes;
    for (const int number : numbers)
        bytes.push_back(static_cast<std::byte>(number));
    return bytes;
}

TEST(Deflate, FillsABlockAndNoMore)
{
    const Bytes packed = FromNumbers(
        {0x78, 0x9C, 0x33, 0x30, 0x34, 0x32, 0x36, 0x31, 0x35, 0x33, 0xB7, 0xB0, 0x04, 0x00, 0x0A, 0xFF, 0x02, 0x0E});
    // The text has ten characters, so the six dashes left behind it show that nothing is written
    // past its end.
    Bytes block(16, std::byte{'-'});
    EXPECT_EQ(engine::Inflate(packed, block).size, 10u);
    EXPECT_EQ(AsText(block), "0123456789------");
    EXPECT_TRUE(engine::Inflate(packed, std::span(block).first(10)).whole);
    EXPECT_THROW(engine::Inflate(packed, std::span(block).first(8)), std::length_error);
    EXPECT_THROW(engine::Inflate(packed, std::span(block).first(0)), std::length_error);
    // With 14 of the 18 bytes all the text comes out, but the end of the stream is missing. So the
    // size is 10 and yet it is not whole.
    const engine::Inflated cut = engine::Inflate(std::span(packed).first(14), block);
    EXPECT_EQ(cut.size, 10u);
    EXPECT_FALSE(cut.whole);
    EXPECT_EQ(engine::Inflate({}, block).size, 0u);
    // Packing nothing still gives a stream, which must unpack as whole into no space at all.
    const std::size_t nothing = engine::Deflate({}, block);
    EXPECT_TRUE(engine::Inflate(std::span(block).first(nothing), {}).whole);
    // A damaged stream gives another exception than a block that is too small.
    EXPECT_THROW(engine::Inflate(std::span(packed).subspan(3), block), std::runtime_error);

    Bytes repacked(100), back(1000);
    const Bytes source(1000, std::byte{7});
    const std::size_t size = engine::Deflate(source, repacked, 9);
    EXPECT_EQ(engine::Inflate(std::span(repacked).first(size), back).size, 1000u);
    EXPECT_EQ(back, source);
    EXPECT_THROW(engine::Deflate(source, std::span(repacked).first(5)), std::length_error);
}

TEST(Json, RefusesWhatWouldKeepTheGameWaiting)
{
    // Leaves out the opening brace, so that the caller can put fields in front: object(1) gives
    // "0":0,"last":0} as text.
    const auto object = [](int members)
    {
        std::string text;
        for (int i = 0; i < members; ++i)
            text += '"' + std::to_string(i) + "\":0,";
        return text + "\"last\":0}";
    };
    std::string many = "{\"list\":[";
    // Some 25,000 members spread over many objects must pass, while 300,001 in a single one are
    // refused.
    for (int i = 0; i < 20; ++i)
        many += '{' + object(1000) + ',';
    EXPECT_EQ(engine::ReadJson(many + "0]," + object(5000))["list"].size(), 21u);
    EXPECT_THROW(engine::ReadJson('{' + object(300000)), engine::JsonError);
    EXPECT_THROW(engine::ReadJson("{\"a\":" + std::string(100000, '[')), engine::JsonError);
}

TEST(Database, BindsValuesAndQuotesNames)
{
    const TemporaryFolder folder;
    const std::string path = folder / "a.db", table = Database::Quoted("x\"; DROP TABLE y; --");
    // Opening for reading makes no file, so this has to come before the database is created.
    EXPECT_THROW(Database(path, Database::Mode::Read), engine::DatabaseError);
    Database database(path, Database::Mode::Create);
    database.Run("CREATE TABLE " + table + " (id TEXT)");
    Statement insert(database, "INSERT INTO " + table + " VALUES (?)");
    for (const char* value : {"it's", ""})
    {
        insert.Bind(1, value);
        insert.Next();
        insert.Reset();
    }
    {
        // Nothing commits the transaction, so the end of the block takes the deletion back and the
        // reader still finds both rows.
        engine::Transaction dropped(database);
        database.Run("DELETE FROM " + table);
    }
    Database reader(path, Database::Mode::Read);
    Statement select(reader, "SELECT id FROM " + table + " ORDER BY rowid");
    ASSERT_TRUE(select.Next());
    EXPECT_EQ(select.Text(0), "it's");
    ASSERT_TRUE(select.Next());
    EXPECT_EQ(select.Text(0), "");
    EXPECT_FALSE(select.Next());
    EXPECT_THROW(reader.Run("DELETE FROM " + table), engine::DatabaseError);
}

TEST(Xml, ReadsElementsAttributesAndText)
{
    const XmlDocument document("<?xml version=\"1.0\"?><!DOCTYPE a [<!ENTITY e \"long\">]><!-- c --><a x=\"\">"
                               "<b>1&lt;<i>2</i>&e;</b><!-- c --><c y=\"&#65;\"/><b>last</b></a>");
    const engine::XmlElement root = document.Root();
    EXPECT_EQ(root.Name(), "a");
    EXPECT_EQ(root.Attribute("x"), "");
    EXPECT_EQ(root.Attribute("y"), std::nullopt);
    // The text of inner elements is included. The built-in &lt; is resolved, but the entity that
    // the document declares itself stays as written.
    EXPECT_EQ(root.Child("b").InnerText(), "1<2&e;");
    EXPECT_EQ(root.Find("i").InnerText(), "2");
    // Next passes over the comment between the two elements, and &#65; is read as "A".
    EXPECT_EQ(root.Child().Next().Attribute("y"), "A");
    EXPECT_EQ(root.Child().Next().Next().InnerText(), "last");
    // A missing child gives an empty element, which can be asked for children in turn.
    EXPECT_FALSE(root.Child("none").Child());

    for (const char* damaged : {"", "text", "<a>", "<a/><b/>", "<a/>text", "<a></b>", "<a x=1/>"})
        EXPECT_THROW(XmlDocument{damaged}, XmlError) << damaged;

    XmlDocument written = XmlDocument::WithRoot("r");
    written.Root().Add("k", "<v>").Attribute("n", "\"1\"");
    // Reading the written text again shows that the brackets were escaped.
    EXPECT_EQ(XmlDocument(written.Text()).Root().Child("k").InnerText(), "<v>");
}

} // namespace
