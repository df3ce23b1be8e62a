/*
 * Turns bytes into Base64 or hexadecimal text, and Base64 back into bytes. OpenSSL's block
 * functions write through raw pointers, so each target string gets its full size first and is cut
 * to the real length afterwards. Decoding checks the padding itself, because the decoder's count
 * includes it.
 */
#include "core/Encoding.h"

#include <openssl/evp.h>

#include <algorithm>
#include <stdexcept>

namespace core {
namespace {

const unsigned char* Raw(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Raw(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

}  // namespace

std::string Base64Encode(std::string_view bytes) {
  // Every started group of three bytes takes four letters: 4 bytes need (4 + 2) / 3 * 4 = 8.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // and the zero that is written behind it
  text.resize(size_t(EVP_EncodeBlock(Raw(text), Raw(bytes), int(bytes.size()))));
  return text;
}

std::string Base64Decode(std::string_view text) {
  std::string letters(text);
  std::erase_if(letters, [](char c) { return c == '\n' || c == '\r' || c == ' ' || c == '\t'; });
  std::string bytes(letters.size() / 4 * 3, '\0');
  // Counts from the first '=' to the end, 0 without one; the last test below then refuses letters
  // behind a '='.
  size_t padding = letters.size() - std::min(letters.find('='), letters.size());
  bool valid = letters.size() % 4 == 0 && padding <= 2 &&
               letters.find_last_not_of('=') + 1 == letters.size() - padding;
  // A trailing '-' ends the text for the decoder, which then gives fewer bytes.
  if (!valid || EVP_DecodeBlock(Raw(bytes), Raw(letters), int(letters.size())) != int(bytes.size())) {
    throw std::invalid_argument("the text is no valid Base64");
  }
  // Each '=' was decoded as a zero byte: "YWI=" gives 3 bytes, and dropping 1 leaves "ab".
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string HexEncode(std::string_view bytes) {
  constexpr char digits[] = "0123456789abcdef";
  std::string text;
  // Unsigned, so that a byte above 127 can't become a negative index.
  for (unsigned char byte : bytes) text.append({digits[byte >> 4], digits[byte & 15]});
  return text;
}

}  // namespace core
