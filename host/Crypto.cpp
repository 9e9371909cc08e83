#include "host/Crypto.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>

#include <charconv>
#include <fstream>
#include <memory>
#include <stdexcept>
#include <utility>

#include "host/Files.h"
#include "host/Log.h"

namespace host {

namespace {

template <class Type, void (*release)(Type*)>
struct Release {
    void operator()(Type* object) const { release(object); }
};
using Digest = std::unique_ptr<EVP_MD_CTX, Release<EVP_MD_CTX, EVP_MD_CTX_free>>;
using Key = std::unique_ptr<EVP_PKEY, Release<EVP_PKEY, EVP_PKEY_free>>;
using Cipher = std::unique_ptr<EVP_CIPHER_CTX, Release<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free>>;

const unsigned char* bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string md5OfStream(auto&& nextPiece) {
    const Digest digest(EVP_MD_CTX_new());
    EVP_DigestInit_ex(digest.get(), EVP_md5(), nullptr);
    while (true) {
        const std::string_view piece = nextPiece();
        if (piece.empty()) break;
        EVP_DigestUpdate(digest.get(), piece.data(), piece.size());
    }
    std::string result(16, '\0');
    EVP_DigestFinal_ex(digest.get(), bytes(result), nullptr);
    return toHex(result);
}

Key readKey(const std::string& pem, decltype(PEM_read_bio_PUBKEY)* read) {
    const std::unique_ptr<BIO, Release<BIO, BIO_free_all>> source(BIO_new_mem_buf(pem.data(), pem.size()));
    return Key(read(source.get(), nullptr, nullptr, nullptr));
}

// The key of this device, made when first needed, in a file that only its owner may read.
std::string deviceKey() {
    const std::string path = writableFolder() + ".key";
    if (auto key = readFile(path); key && key->size() == 32) return *key;
    const std::string key = randomBytes(32);
    if (!writeFile(path, key)) warn("this device keeps no key, passwords must be typed again next time");
    return key;
}

constexpr std::size_t nonceSize = 12, tagSize = 16;

}  // namespace

std::string toHex(std::string_view data) {
    std::string hex;
    for (const unsigned char byte : data) {
        hex += "0123456789abcdef"[byte >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}

std::optional<std::string> fromHex(std::string_view hex) {
    if (hex.size() % 2 != 0) return std::nullopt;
    std::string data;
    for (const char* at = hex.begin(); at != hex.end(); at += 2) {
        unsigned char byte = 0;
        if (std::from_chars(at, at + 2, byte, 16).ptr != at + 2) return std::nullopt;
        data += static_cast<char>(byte);
    }
    return data;
}

std::string md5(std::string_view text) {
    return md5OfStream([&] { return std::exchange(text, {}); });
}

std::string md5OfFile(const std::string& path) {
    std::ifstream file(path.starts_with('/') ? path : writableFolder() + path, std::ios::binary);
    std::string buffer(1 << 16, '\0');
    const std::string digest = md5OfStream([&] {
        file.read(buffer.data(), buffer.size());
        return std::string_view(buffer).substr(0, file.gcount());
    });
    return file.eof() ? digest : "";
}

std::string sign(std::string_view text, const std::string& privateKey) {
    const Key key = readKey(privateKey, PEM_read_bio_PrivateKey);
    const Digest digest(EVP_MD_CTX_new());
    std::string signature(64, '\0');
    std::size_t size = signature.size();
    if (!key || EVP_DigestSignInit(digest.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
        EVP_DigestSign(digest.get(), bytes(signature), &size, bytes(text), text.size()) != 1) {
        throw std::runtime_error("can't sign with this key");
    }
    return signature;
}

bool isSigned(std::string_view text, std::string_view signature, const std::string& publicKey) {
    const Key key = readKey(publicKey, PEM_read_bio_PUBKEY);
    const Digest digest(EVP_MD_CTX_new());
    return key && EVP_DigestVerifyInit(digest.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(digest.get(), bytes(signature), signature.size(), bytes(text), text.size()) == 1;
}

std::string randomBytes(std::size_t count) {
    std::string result(count, '\0');
    if (RAND_bytes(bytes(result), count) != 1) throw std::runtime_error("the device gives no random numbers");
    return result;
}

std::string seal(std::string_view secret) {
    const std::string key = deviceKey(), nonce = randomBytes(nonceSize);
    std::string hidden(secret.size(), '\0'), tag(tagSize, '\0');
    int size = 0;
    const Cipher cipher(EVP_CIPHER_CTX_new());
    EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(nonce));
    EVP_EncryptUpdate(cipher.get(), bytes(hidden), &size, bytes(secret), secret.size());
    EVP_EncryptFinal_ex(cipher.get(), bytes(hidden) + size, &size);
    EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data());
    return toHex(nonce + tag + hidden);
}

std::optional<std::string> unseal(std::string_view sealed) {
    auto data = fromHex(sealed);
    if (!data || data->size() < nonceSize + tagSize) return std::nullopt;
    const std::string key = deviceKey(), hidden = data->substr(nonceSize + tagSize);
    std::string secret(hidden.size(), '\0');
    int size = 0;
    const Cipher cipher(EVP_CIPHER_CTX_new());
    EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(*data));
    EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tagSize, data->data() + nonceSize);
    EVP_DecryptUpdate(cipher.get(), bytes(secret), &size, bytes(hidden), hidden.size());
    if (EVP_DecryptFinal_ex(cipher.get(), bytes(secret) + size, &size) != 1) return std::nullopt;
    return secret;
}

}  // namespace host
