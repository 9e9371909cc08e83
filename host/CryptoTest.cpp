#include "host/Crypto.h"

#include <gmock/gmock.h>

#include "host/Files.h"
#include "host/testing/TestFolders.h"

namespace host {

constexpr char privateKey[] =
    "-----BEGIN PRIVATE KEY-----\n"
    "MC4CAQAwBQYDK2VwBCIEIIusM7d2Z7S2mDJrLpiPCszGPETPb3P5roYdjvAGhuU/\n"
    "-----END PRIVATE KEY-----\n";
constexpr char publicKey[] =
    "-----BEGIN PUBLIC KEY-----\n"
    "MCowBQYDK2VwAyEA+/D8L+Q1WwYP55R2FF8S7dPObMmf+tPgavWi3WpVjKw=\n"
    "-----END PUBLIC KEY-----\n";

TEST(Crypto, Md5OfTextsAndFiles) {
    TestFolders folders(".");
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    const std::string large(200'000, 'x');
    ASSERT_TRUE(writeFile("pack.zip", large));
    EXPECT_EQ(md5OfFile("pack.zip"), md5(large));
    EXPECT_EQ(md5OfFile("missing.zip"), "");
}

TEST(Crypto, OnlyTheSignedTextOfThePublisherVerifies) {
    const std::string signature = sign("verlua:1.0.0.2", privateKey);
    EXPECT_TRUE(isSigned("verlua:1.0.0.2", signature, publicKey));
    EXPECT_FALSE(isSigned("verlua:1.0.0.3", signature, publicKey));
    EXPECT_FALSE(isSigned("verlua:1.0.0.2", "", publicKey));
    EXPECT_FALSE(isSigned("verlua:1.0.0.2", signature, "no key"));
}

TEST(Crypto, SecretsComeBackOnThisDeviceAlone) {
    std::string kept;
    {
        TestFolders folders(".");
        kept = seal("pässword");
        EXPECT_NE(kept, seal("pässword"));
        EXPECT_EQ(unseal(kept), "pässword");
        EXPECT_EQ(unseal(seal("")), "");
        std::string changed = kept;
        changed.back() ^= 1;
        for (const std::string& wrong :
             {changed, std::string(), std::string("pässword"), kept.substr(0, 20)}) {
            EXPECT_EQ(unseal(wrong), std::nullopt) << wrong;
        }
    }
    TestFolders anotherDevice(".");
    EXPECT_EQ(unseal(kept), std::nullopt);
}

}  // namespace host
