/*
 * Makes random secrets and the one-way hashes that are kept of secrets and passwords, where a
 * password's hash carries its own salt in front so that isPassword() can repeat the computation.
 */
#include "server/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "host/Crypto.h"

namespace korvalt::server {

namespace {

// This number isn't part of the hash, so changing it makes the hashes that are already kept fail.
constexpr int rounds = 100'000;
// Must be the length of newSecret(), whose digits serve as the salt just as they are.
constexpr std::size_t saltSize = 32;

std::string hashWith(const std::string& salt, std::string_view password) {
    std::string hash(32, '\0');
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                      rounds, EVP_sha256(), static_cast<int>(hash.size()),
                      reinterpret_cast<unsigned char*>(hash.data()));
    return salt + host::toHex(hash);
}

}  // namespace

std::string newSecret() { return host::toHex(host::randomBytes(16)); }

std::string digestOf(std::string_view secret) {
    std::string digest(32, '\0');
    EVP_Digest(secret.data(), secret.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr,
               EVP_sha256(), nullptr);
    return host::toHex(digest);
}

std::string hashPassword(std::string_view password) { return hashWith(newSecret(), password); }

bool isPassword(std::string_view password, const std::string& hash) {
    if (hash.size() <= saltSize) return false;
    const std::string tried = hashWith(hash.substr(0, saltSize), password);
    // The sizes come first because the comparison reads hash.size() bytes of both.
    return tried.size() == hash.size() && CRYPTO_memcmp(tried.data(), hash.data(), hash.size()) == 0;
}

}  // namespace korvalt::server
