#pragma once
// Bytes as text: Base64 and hexadecimal.
#include <string>
#include <string_view>

namespace core {

std::string Base64Encode(std::string_view bytes);  // standard letters, padded, on one line
std::string Base64Decode(std::string_view text);   // throws std::invalid_argument
std::string HexEncode(std::string_view bytes);     // lower case

}  // namespace core
