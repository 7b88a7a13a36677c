/*
 * Checks how ZoAttackActionData reads binary attack files and how ConvertAttackFile makes them
 * from JSON. FromHex and PackedAttack supply the bytes and ReadInto hands them to the reader. The
 * tests change the leading version number or single bytes and look at what is then read or
 * refused.
 */
#include "attack/data/chainrecords.h"
#include "attack/data/zoattackactiondata.h"
#include "attack/data/zoattackhitdata.h"
#include "recordedlog.h"
#include "tools/pack/attackfile.h"

namespace
{

std::string FromHex(std::string hex)
{
    // Blanks only part the fields for the eye. They go first because the loop takes two digits a
    // byte: "0f 00" becomes 0f00, then the bytes 15 and 0.
    std::erase(hex, ' ');
    std::string bytes;
    for (std::size_t i = 0; i < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}

// Version 15, one component, kind 2, each a little-endian word, then 100 bytes of record. A text
// is its length in bytes, then UTF-16: 0e000000 announces the 14 bytes of "default".
const std::string PLAIN_HIT = FromHex(
    "0f000000 01000000 02000000 00000000 00 0000803f 0000803f 01 ffffffff 000080bf 00000000 0e000000 "
    "640065006600610075006c007400 08000000 530065006c006600 00000000 0000803f 00000000 00 cdcc4c3e 00000000 00000000 "
    "00 01 00 08000000 4e004f004e004500 00000000");

bool ReadInto(ZoAttackActionData& data, const std::string& bytes)
{
    return data.LoadData(std::as_bytes(std::span(bytes)));
}

std::string PackedAttack(const std::string& components)
{
    return ConvertAttackFile({"a.att.json", R"({"Components": [)" + components + "]}"}).front().text;
}

} // namespace

TEST(AttackFile, HasItsBytesAndRefusesDamage)
{
    EXPECT_EQ(PackedAttack(R"({"AttackType": "HitEffect"})"), PLAIN_HIT);
    const auto data = engine::Make<ZoAttackActionData>();
    ASSERT_TRUE(ReadInto(*data, PLAIN_HIT));
    EXPECT_EQ(data->GetComponent<ZoAttackHitData>().size(), 1u);

    std::vector<std::string> damaged;
    // Prefixes of 1 to 111 of the 112 bytes; each must be refused, not read in part.
    for (std::size_t length = 1; length < PLAIN_HIT.size(); ++length)
        damaged.push_back(PLAIN_HIT.substr(0, length));
    damaged.emplace_back(PLAIN_HIT)[8] = 6;                     // the kind
    damaged.emplace_back(PLAIN_HIT)[PLAIN_HIT.find('S')] = 's'; // "self"
    for (const std::string& bytes : damaged)
    {
        EXPECT_FALSE(ReadInto(*data, bytes)) << bytes.size();
        // Not even the component from the good read above may stay.
        EXPECT_EQ(data->GetComponentCount(), 0);
    }

    const RecordedLog log;
    EXPECT_FALSE(ReadInto(*data, "\x10" + PLAIN_HIT.substr(1)));
    EXPECT_EQ(data->Version(), 16u);
    EXPECT_EQ(log.Count("version is bigger than define"), 1);
}

TEST(AttackFile, OlderFlightsAreShorter)
{
    // Empty texts and zeros: what counts is the length from which the file can be read.
    const auto lengthOf = [](char version, char kind)
    {
        const auto data = engine::Make<ZoAttackActionData>();
        std::string bytes{version, 0, 0, 0, 1, 0, 0, 0, kind, 0, 0, 0};
        // Zeros are added until the file is first accepted, which gives its shortest length.
        // Version 15 with kind 1 needs 130 bytes: 130 - 12 - 22 + 102 = 198. The bound of 500 ends
        // the loop if no length is accepted, and the result then fits no row.
        while (!ReadInto(*data, bytes) && bytes.size() < 500)
            bytes += '\0';
        return static_cast<int>(bytes.size()) - 12 - (version < 7 ? 14 : 22) + 102; // with the usual texts
    };
    for (const auto& [version, fly, back] : {std::tuple{5, 158, 162},
                                             {6, 162, 162},
                                             {8, 166, 166},
                                             {11, 182, 182},
                                             {13, 194, 182},
                                             {14, 194, 194},
                                             {15, 198, 198}})
    {
        EXPECT_EQ(lengthOf(static_cast<char>(version), 1), fly) << version;
        EXPECT_EQ(lengthOf(static_cast<char>(version), 3), back) << version;
    }
}

TEST(AttackFile, AHitOfVersionNineSkipsAWordAndHashesItsAction)
{
    std::string bytes = PackedAttack(R"({"AttackType": "HitEffect", "ActionName": "受击_01"},
        {"AttackType": "HitEffect", "MaxHitTime": 3})");
    bytes[0] = 9;
    // The second record is 4 bytes of kind and 100 of data, so 105 from the end is the last byte
    // before it.
    bytes[bytes.size() - 105] ^= 1; // in the first record's last word
    const auto data = engine::Make<ZoAttackActionData>();
    ASSERT_TRUE(ReadInto(*data, bytes));
    EXPECT_EQ(data->GetComponent<ZoAttackHitData>().at(0)->ActionNameHashCode(), 1784126571u);
    EXPECT_EQ(data->GetComponent<ZoAttackHitData>().at(1)->MaxHitTime, 3);
    bytes[0] = 15;
    ASSERT_TRUE(ReadInto(*data, bytes));
    // Version 15 takes the stored word, flipped bit and all, where version 9 hashed the name
    // itself.
    EXPECT_NE(data->GetComponent<ZoAttackHitData>().at(0)->ActionNameHashCode(), 1784126571u);
}

TEST(AttackFile, AnOldChainHasAWholeStepAndKeepsItsWidth)
{
    const auto data = engine::Make<ZoAttackActionData>();
    ASSERT_TRUE(ReadInto(*data, FromHex("02000000 01000000 05000000") + std::string(14 + 16, 0) + FromHex("03000000") +
                                    std::string(16, 0)));
    const ZoAttackIronChainData& chain = *data->GetComponent<ZoAttackIronChainData>().at(0);
    // Stored as a whole number; read as a float, the same bytes would be about 4e-45.
    EXPECT_EQ(chain.IronSetpLength(), 3);
    // Only zeros follow the step in the file, so the 0.2 is not read from it.
    EXPECT_EQ(chain.IronStartWidth(), 0.2f);
}

TEST(AttackFile, ThePackerRefusesWhatTheGameCouldNotUse)
{
    for (const char* wrong :
         {R"({})", R"({"AttackType": "FlyEffect", "FlyType": "enumLinear"})",
          R"({"AttackType": "HitEffect", "FlySpeed": 1})", R"({"AttackType": "IronChainEffect", "IronEndWidth": 0})",
          R"({"AttackType": "LightningChainEffect", "Sound": {"SoundPath": "a.ogg"}})"})
        EXPECT_ANY_THROW(PackedAttack(wrong)) << wrong;
}
