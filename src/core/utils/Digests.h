#pragma once
// Digests as lower-case hexadecimal texts.
#include <string>
#include <string_view>

namespace core::Utility {

std::string GenerateMD5(std::string_view txt);                   // 32 digits
std::string GenerateSHA256(std::string_view bytes);              // 64 digits
std::string SHA256(std::string_view str, std::string_view key);  // 64 digits; the HMAC with that key

}  // namespace core::Utility
