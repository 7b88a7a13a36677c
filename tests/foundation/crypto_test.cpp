/*
 * Checks the encryption helpers: unwrapping Lua scripts, AES with a key from the build settings,
 * and RSA signing, verifying and encrypting. The RSA tests share a fixture that makes a key pair
 * and signs a text file in the folder of the log, so each test starts from a signed file. They
 * also watch the log, because some failures only return false while others write a line too.
 */
#include "engine/core/file.h"
#include "engine/services/digest.h"
#include "engine/services/text.h"
#include "foundation/ciphers/zoaesutil.h"
#include "foundation/ciphers/zoluaencryptutil.h"
#include "foundation/ciphers/zorsa.h"
#include "foundation/ciphers/zosignature.h"
#include "foundation/temporaryfolder.h"
#include "platform/buildsettings.h"
#include "recordedlog.h"

#include <sys/stat.h>

using engine::AsBytes;
using engine::AsText;
using engine::Bytes;
using engine::File;

namespace
{

TEST(LuaEncryptUtil, UnwrapsScripts)
{
    EXPECT_EQ(ZoLuaEncryptUtil::Decrypt("AQIDBAVwAHIA\r\naQBuAHQAKAAxACkA"), "print(1)");
    const Bytes wrapped = ZoLuaEncryptUtil::Encrypt(engine::Encode("print(1)", engine::Encoding::UTF16LE));
    EXPECT_EQ(ZoLuaEncryptUtil::Decrypt(engine::ToBase64(wrapped)), "print(1)");
    // Input of five or two bytes gives an empty text, while text that is not base64, here because
    // of its parentheses, throws.
    EXPECT_EQ(ZoLuaEncryptUtil::Decrypt("AQIDBAU="), "");
    EXPECT_EQ(ZoLuaEncryptUtil::Decrypt("AQI="), "");
    EXPECT_ANY_THROW(ZoLuaEncryptUtil::Decrypt("print(1)"));
}

TEST(AESUtil, NeedsAKeyOfValidLength)
{
    const Bytes plain(16, std::byte{7});
    // The key comes from the static build settings, so this check has to run before they are
    // loaded below.
    EXPECT_ANY_THROW(ZoAESUtil::AESEncrypt(plain));
    const TemporaryFolder folder;
    File::Replace(folder / "settings", "AesKey:0123456789abcdef\n");
    BuildSettings::Load(folder / "settings");
    Bytes cipher = ZoAESUtil::AESEncrypt(plain);
    EXPECT_EQ(cipher.size(), 32u);
    // Decrypting gives back whole blocks and not the original length: the 16 bytes return followed
    // by 16 zero bytes.
    Bytes expected = plain;
    expected.resize(32);
    EXPECT_EQ(ZoAESUtil::AESDecrypt(cipher), expected);
    // 20 bytes are not a multiple of the AES block of 16.
    cipher.resize(20);
    EXPECT_ANY_THROW(ZoAESUtil::AESDecrypt(cipher));
}

/// A key pair and a text file in the working directory of the test.
class Signature : public testing::Test
{
protected:
    void SetUp() override
    {
        std::filesystem::current_path(log.Folder());
        ASSERT_TRUE(ZoRSA::CreateAndSaveKeyToFile(1024));
        File::Replace("text", "server one\nserver two\n");
        ASSERT_TRUE(ZoRSA::Sign("text", "primary.txt"));
    }
    // Runs before the members are destroyed, so the process has left the folder of the log by
    // then.
    void TearDown() override { std::filesystem::current_path(start); }

    // Read when the fixture is constructed, before SetUp changes the directory.
    std::filesystem::path start = std::filesystem::current_path();
    RecordedLog log;
};

TEST_F(Signature, HoldsForTheSignedContentOnly)
{
    const std::string signedText = File::ReadAll("text");
    EXPECT_TRUE(signedText.starts_with("\xEF\xBB\xBFserver one\nserver two\n-----BEGIN SIGNED TEXT BLOCK-----\n"));
    EXPECT_TRUE(ZoRSA::Verify("text", "public.txt"));
    // Signing a signed file replaces its block instead of adding a second one.
    ASSERT_TRUE(ZoRSA::Sign("text", "primary.txt"));
    EXPECT_EQ(File::ReadAll("text"), signedText);

    File::Replace("text", signedText.substr(0, signedText.size() - 20) + "\r\n " +
                              signedText.substr(signedText.size() - 20) + "\n");
    EXPECT_TRUE(ZoRSA::Verify("text", "public.txt"));
    File::Replace("text", engine::Replace(signedText, "two", "2wo"));
    EXPECT_FALSE(ZoRSA::Verify("text", "public.txt"));
    File::Replace("text", "no signature");
    EXPECT_FALSE(ZoRSA::Verify("text", "public.txt"));
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(Signature, FailsWithALineForABadKeyOrFile)
{
    EXPECT_FALSE(ZoSignature::VerifyFile("text"));
    EXPECT_EQ(log.Lines().size(), 0u);
    EXPECT_FALSE(ZoRSA::VerifyByText("text", "<RSAKeyValue/>"));
    EXPECT_FALSE(ZoRSA::VerifyByText("text", "</BitStrength><RSAKeyValue/>"));
    EXPECT_FALSE(ZoRSA::VerifyByText("missing", "x"));
    EXPECT_EQ(log.Count("Exception: "), 3);
    EXPECT_FALSE(ZoSignature().VerifyInThread("missing"));
    EXPECT_EQ(log.Count("no public.txt in Resources/ServerList?"), 1);
}

TEST_F(Signature, KeepsThePrivateKeyToItsOwner)
{
    struct stat status;
    // An assertion, since status stays uninitialised when stat fails.
    ASSERT_EQ(::stat("primary.txt", &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    // In the XML form of an RSA key, D is the private exponent.
    EXPECT_EQ(File::ReadAll("public.txt").find("<D>"), std::string::npos);

    const std::optional<std::string> cipher = ZoRSA::Encrypt("秘密", "public.txt");
    ASSERT_TRUE(cipher);
    EXPECT_EQ(ZoRSA::Decrypt(*cipher, "primary.txt"), "秘密");
    EXPECT_FALSE(ZoRSA::Decrypt(*cipher, "public.txt"));
    EXPECT_FALSE(ZoRSA::Encrypt("x", "missing"));
}

} // namespace
