#pragma once

#include <string>
#include <string_view>

namespace korvalt::server {

// 32 random hexadecimal digits, which nobody can guess.
std::string newSecret();

// What the server keeps instead of a secret, so that nobody can log in with what stands in its files.
std::string digestOf(std::string_view secret);

// The same for passwords, which are easier to guess. So this hash takes long to compute, and the same
// password never has the same hash twice.
std::string hashPassword(std::string_view password);
bool isPassword(std::string_view password, const std::string& hash);

}  // namespace korvalt::server
