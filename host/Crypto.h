#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace host {

// Turns bytes into hexadecimal digits and back. fromHex() returns nothing when the text holds anything else.
std::string toHex(std::string_view bytes);
std::optional<std::string> fromHex(std::string_view digits);

// Digests are texts of lower-case hexadecimal digits. That of a file is "" when it can't be read; a relative
// path lies in the writable folder.
std::string md5(std::string_view text);
std::string md5OfFile(const std::string& path);

// Ed25519 signatures, as 64 raw bytes. The keys are PEM texts.
std::string sign(std::string_view text, const std::string& privateKey);
bool isSigned(std::string_view text, std::string_view signature, const std::string& publicKey);

std::string randomBytes(std::size_t count);

// Encrypts a secret of the player, such as a password, so that only this device can read it. The sealed form
// is printable. unseal() returns nothing when the text was changed or comes from another device.
std::string seal(std::string_view secret);
std::optional<std::string> unseal(std::string_view sealed);

}  // namespace host
