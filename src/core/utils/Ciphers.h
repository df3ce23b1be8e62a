#pragma once
// Bytes that shall not be read by everybody.
#include <string>
#include <string_view>

namespace core::Utility {

// AES in CBC mode, with a key of 16, 24 or 32 bytes. Decrypting throws std::invalid_argument for bytes that
// this key has not made.
std::string AESEncrypt(std::string_view plain, std::string_view strKey);
std::string AESDecrypt(std::string_view cipher, std::string_view strKey);

// AES in ECB mode, with a key of 16 bytes, as the collector of reports reads it.
std::string Encrypt128(std::string_view plain, std::string_view strKey);

}  // namespace core::Utility

// Each byte mixed with the key's, by their place in the whole; a second time restores them. No protection,
// only a veil.
namespace core::Utility::Encryption {

inline constexpr int QuickEncryptLength = 666;

// --- the game doesn't call these yet ---
void GetSelfXorBytes(std::string& bytes, int startIndex, int length, std::string_view code);
void GetSelfXorBytes(std::string& bytes, std::string_view code);
void GetQuickSelfXorBytes(std::string& bytes, std::string_view code);  // the first 666
std::string GetXorBytes(std::string bytes, int startIndex, int length, std::string_view code);
std::string GetXorBytes(std::string bytes, std::string_view code);
std::string GetQuickXorBytes(std::string bytes, std::string_view code);

}  // namespace core::Utility::Encryption
