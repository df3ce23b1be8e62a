/*
 * Keeps a text open in memory and encrypted in the preferences. The constructor reads and decrypts
 * what is stored, and each assignment encrypts and stores the new value through Save. Both use a
 * key that is read from a file once, or made and written when there is none of the right length. A
 * value equal to the start value isn't encrypted: an empty entry stands for it.
 */
#include "player/Secret.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <unistd.h>

#include <memory>
#include <optional>
#include <stdexcept>

#include "core/Encoding.h"
#include "engine/base/Guard.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

namespace player {
namespace {

// "secret:" and the Base64 of nonce, AES-256-GCM text and tag.
constexpr std::string_view kMark = "secret:";
constexpr size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(Bytes(bytes), int(count)) != 1) throw std::runtime_error("no random numbers");
  return bytes;
}

// The key is remembered together with its path, so another folder brings another key. A file of
// the wrong length is replaced, and what was encrypted with an earlier key can't be read from then
// on.
const std::string& DeviceKey() {
  static std::string key, keyPath;
  std::string path = engine::Files::PersistentFolder() + "/device.key";
  if (path == keyPath) return key;
  key = engine::Files::Read(path).value_or("");
  if (key.size() != kKeySize) {
    key = RandomBytes(kKeySize);
    int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    // The key must be on the disk before anything is encrypted with it, or a power cut could leave
    // secrets that nothing opens.
    bool isWritten =
        file >= 0 && ::write(file, key.data(), key.size()) == ssize_t(key.size()) && ::fsync(file) == 0;
    if (file >= 0) ::close(file);
    if (!isWritten) throw std::runtime_error("the device's key can't be written");
  }
  // Set only after success: when writing fails, the next call starts over instead of using a key
  // that no file holds.
  keyPath = path;
  return key;
}

struct Cipher {
  Cipher() : context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free) {}
  operator EVP_CIPHER_CTX*() const { return context.get(); }
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context;
};

std::string Encrypt(std::string text) {
  // GCM must not see the same nonce twice under one key, so each call draws a new one. The output
  // is as long as the text.
  std::string nonce = RandomBytes(kNonceSize), out(text.size(), '\0'), tag(kTagSize, '\0'), key = DeviceKey();
  Cipher cipher;
  int size = 0;
  if (EVP_EncryptInit_ex(cipher, EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) != 1 ||
      EVP_EncryptUpdate(cipher, Bytes(out), &size, Bytes(text), int(text.size())) != 1 ||
      EVP_EncryptFinal_ex(cipher, Bytes(out) + size, &size) != 1 ||
      EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_GET_TAG, int(kTagSize), tag.data()) != 1) {
    throw std::runtime_error("a secret can't be encrypted");
  }
  // Five bytes of text become 12 + 5 + 16 = 33 bytes, which are 44 characters of Base64 after the
  // mark.
  return std::string(kMark) + core::Base64Encode(nonce + out + tag);
}

// The stored text must begin with the mark, which is cut off unchecked. Nothing comes back for
// bytes too few to hold nonce and tag, or for a tag that doesn't match.
std::optional<std::string> Decrypt(std::string_view stored) {
  std::string bytes = core::Base64Decode(stored.substr(kMark.size())), key = DeviceKey();
  if (bytes.size() < kNonceSize + kTagSize) return std::nullopt;
  std::string text(bytes.size() - kNonceSize - kTagSize, '\0');
  Cipher cipher;
  int size = 0;
  // The tag has to be set before the final call, which compares it. Until then the decrypted text
  // is unproven and must not be used.
  bool isWhole =
      EVP_DecryptInit_ex(cipher, EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(bytes)) == 1 &&
      EVP_DecryptUpdate(cipher, Bytes(text), &size, Bytes(bytes) + kNonceSize, int(text.size())) == 1 &&
      EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_SET_TAG, int(kTagSize),
                          bytes.data() + bytes.size() - kTagSize) == 1 &&
      EVP_DecryptFinal_ex(cipher, Bytes(text) + size, &size) == 1;
  return isWhole ? std::optional(text) : std::nullopt;
}

}  // namespace

Secret::Secret(db::PrefsDB* store, const char* key, std::string start)
    : PrefsDataBase(store, key), m_start(start), m_value(std::move(start)) {
  std::string stored = engine::Preferences::GetString(key);
  if (stored.empty()) return;
  if (!stored.starts_with(kMark)) {
    *this = stored;  // an earlier version left it open
    return;
  }
  // When this fails, the start value stays in m_value and the stored text is left alone.
  engine::Guarded("reading a secret", [&] {
    if (auto text = Decrypt(stored)) m_value = *text;
  });
}

Secret& Secret::operator=(std::string value) {
  m_value = std::move(value);
  Save();
  return *this;
}

void Secret::Save() {
  engine::Guarded("keeping a secret", [&] {
    // Encrypt may throw, and then neither the preference nor IsSave changes, though m_value
    // already holds the new text.
    engine::Preferences::SetString(Key, m_value == m_start ? "" : Encrypt(m_value));
    IsSave = true;
  });
}

}  // namespace player
