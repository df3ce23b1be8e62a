/*
 * Encrypts and decrypts byte strings with AES through OpenSSL, and mixes bytes with a repeating
 * code by XOR. The AES functions pad the text to whole blocks themselves and share RunCipher,
 * which works with OpenSSL's own padding switched off. AESEncrypt and Encrypt128 pad in different
 * ways, so AESDecrypt undoes the first and not the second. The XOR functions all end in the ranged
 * GetSelfXorBytes, which checks the range for them.
 */
#include "core/utils/Ciphers.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

#include "core/FrameworkException.h"

namespace core::Utility {
namespace {

constexpr size_t kBlock = 16;
constexpr unsigned char _key1[kBlock] = {};  // the initialisation vector

// The length of the key alone picks the variant. OpenSSL gets the key as a bare pointer, so this
// is also what keeps it from reading past the end.
const EVP_CIPHER* CipherFor(std::string_view key) {
  switch (key.size()) {
    case 16:
      return EVP_aes_128_cbc();
    case 24:
      return EVP_aes_192_cbc();
    case 32:
      return EVP_aes_256_cbc();
    default:
      throw std::invalid_argument("an AES key has 16, 24 or 32 bytes");
  }
}

// Whole blocks in, as many out.
std::string RunCipher(std::string_view in, std::string_view key, bool encrypt, const EVP_CIPHER* cipher) {
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                     EVP_CIPHER_CTX_free);
  // One block more than the input, as EVP_CipherUpdate may write up to that much; it is cut off
  // again below.
  std::string out(in.size() + kBlock, '\0');
  auto* to = reinterpret_cast<unsigned char*>(out.data());
  int size = 0;
  bool done = EVP_CipherInit_ex(context.get(), cipher, nullptr,
                                reinterpret_cast<const unsigned char*>(key.data()), _key1, encrypt) &&
              EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
              EVP_CipherUpdate(context.get(), to, &size, reinterpret_cast<const unsigned char*>(in.data()),
                               int(in.size()));
  // With padding off and whole blocks in, Update hands out everything, so no final call is needed.
  // Another size means the input was not made of whole blocks.
  if (!done || size_t(size) != in.size()) throw std::runtime_error("AES failed");
  out.resize(in.size());
  return out;
}

}  // namespace

// The last byte says how many zero bytes stand before it.
std::string AESEncrypt(std::string_view plain, std::string_view strKey) {
  // The count byte takes a place of its own, hence the + 1. 10 bytes get 5 zeros and the count 5,
  // which makes 16; 15 bytes get the count 0 alone; 16 bytes get 15 zeros and the count 15, which
  // makes 32.
  size_t padding = (kBlock - (plain.size() + 1) % kBlock) % kBlock;
  std::string padded(plain);
  padded.append(padding, '\0').push_back(char(padding));
  return RunCipher(padded, strKey, true, CipherFor(strKey));
}

std::string AESDecrypt(std::string_view cipher, std::string_view strKey) {
  const EVP_CIPHER* mode = CipherFor(strKey);
  // An empty text is refused too: even an empty plain text gives one block, and plain.back() below
  // needs a byte.
  if (cipher.empty() || cipher.size() % kBlock != 0) {
    throw std::invalid_argument("the cipher text is not made of whole blocks");
  }
  std::string plain = RunCipher(cipher, strKey, false, mode);
  size_t padding = static_cast<unsigned char>(plain.back());
  // The last byte that isn't zero, leaving out the count, must lie before the padding. With 16
  // bytes and a count of 5, the text may reach up to 10 bytes. When all are zero, npos + 1 wraps
  // to 0 and passes. Zeros at the end of the text itself survive, since the count decides where to
  // cut.
  bool isPadding =
      padding < kBlock && plain.find_last_not_of('\0', plain.size() - 2) + 1 <= plain.size() - 1 - padding;
  if (!isPadding) throw std::invalid_argument("the cipher text was made with another key");
  plain.resize(plain.size() - 1 - padding);
  return plain;
}

// Each byte that was added says how many there are.
std::string Encrypt128(std::string_view plain, std::string_view strKey) {
  if (strKey.size() != kBlock) throw std::invalid_argument("this AES key has 16 bytes");
  // Between 1 and 16, never 0: 10 bytes get six bytes of value 6, and 16 bytes get a whole block
  // of sixteens. So the last byte can always be read as a count.
  const size_t padding = kBlock - plain.size() % kBlock;
  return RunCipher(std::string(plain).append(padding, char(padding)), strKey, true, EVP_aes_128_ecb());
}

namespace Encryption {

// Changes the bytes in place. An empty code is refused, as the modulo below would divide by zero;
// a length of 0 is fine, even with startIndex right at the end.
void GetSelfXorBytes(std::string& bytes, int startIndex, int length, std::string_view code) {
  if (code.empty()) throw FrameworkException("Code length is invalid.");
  if (startIndex < 0 || length < 0 || size_t(startIndex) + size_t(length) > bytes.size()) {
    throw FrameworkException("Start index or length is invalid.");
  }
  // The code is indexed by the place in the whole string, not in the range: with a code of 3
  // bytes, byte 4 meets code[1]. A part can thus be restored with the same startIndex in the whole
  // string, but not when cut out and begun at 0.
  for (size_t i = size_t(startIndex); i < size_t(startIndex) + size_t(length); ++i)
    bytes[i] ^= code[i % code.size()];
}

void GetSelfXorBytes(std::string& bytes, std::string_view code) {
  GetSelfXorBytes(bytes, 0, int(bytes.size()), code);
}
// The length is fixed, so fewer than QuickEncryptLength bytes throw FrameworkException and stay
// unchanged.
void GetQuickSelfXorBytes(std::string& bytes, std::string_view code) {
  GetSelfXorBytes(bytes, 0, QuickEncryptLength, code);
}

// Takes the bytes by value and changes that copy, so the caller's string keeps its content.
std::string GetXorBytes(std::string bytes, int startIndex, int length, std::string_view code) {
  GetSelfXorBytes(bytes, startIndex, length, code);
  return bytes;
}
std::string GetXorBytes(std::string bytes, std::string_view code) {
  GetSelfXorBytes(bytes, code);
  return bytes;
}
std::string GetQuickXorBytes(std::string bytes, std::string_view code) {
  GetQuickSelfXorBytes(bytes, code);
  return bytes;
}

}  // namespace Encryption
}  // namespace core::Utility
