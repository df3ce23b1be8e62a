/*
 * Computes MD5, SHA-256 and HMAC-SHA256 with OpenSSL and returns them as hexadecimal text. The
 * plain digests share Digest, and the keyed one calls HMAC itself; both ways end in ToHex.
 */
#include "core/utils/Digests.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

#include "core/Encoding.h"

namespace core::Utility {
namespace {

// The size goes along because the raw digest may contain zero bytes.
std::string ToHex(const unsigned char* bytes, unsigned size) {
  return HexEncode({reinterpret_cast<const char*>(bytes), size});
}

std::string Digest(std::string_view bytes, const EVP_MD* kind) {
  // Big enough for every digest OpenSSL has; size then tells how much was filled, 16 bytes for MD5
  // and 32 for SHA-256.
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr)) {
    throw std::runtime_error("a digest is not available");
  }
  return ToHex(digest, size);
}

}  // namespace

std::string GenerateMD5(std::string_view txt) { return Digest(txt, EVP_md5()); }
std::string GenerateSHA256(std::string_view bytes) { return Digest(bytes, EVP_sha256()); }

std::string SHA256(std::string_view str, std::string_view key) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  auto* text = reinterpret_cast<const unsigned char*>(str.data());
  // The key comes before the text here, the other way round than in this function's own
  // parameters.
  if (!HMAC(EVP_sha256(), key.data(), int(key.size()), text, str.size(), digest, &size)) {
    throw std::runtime_error("HMAC-SHA256 is not available");
  }
  return ToHex(digest, size);
}

}  // namespace core::Utility
