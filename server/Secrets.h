#pragma once

#include <string>
#include <string_view>

namespace korvalt::server {

// Nobody can guess it; 32 hexadecimal digits.
std::string newSecret();

// What the server keeps of a secret, so that its files open no account.
std::string digestOf(std::string_view secret);

// The same for what people can remember: slow to try out, and never twice the same.
std::string hashPassword(std::string_view password);
bool isPassword(std::string_view password, const std::string& hash);

}  // namespace korvalt::server
