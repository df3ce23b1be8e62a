/*
 * Encrypts and decrypts texts with AES through OpenSSL, and can store key, mode and vector in the
 * pixels of a picture. The constructor turns the words of the mode into an OpenSSL cipher name and
 * a kind of padding. Run only does the cipher, with OpenSSL's padding off; EncryptToBytes and
 * DecryptToBytes fill up and strip the last block themselves. Reading and writing a picture share
 * Walk, so both meet the same pixels in the same order.
 */
#include "experiments/AesTool.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace experiments {
namespace {

constexpr size_t kBlock = 16;

std::string Upper(std::string_view text) {
  std::string upper(text);
  for (char& c : upper) c = c >= 'a' && c <= 'z' ? char(c + 'A' - 'a') : c;
  return upper;
}

// The first name that the text contains.
template <size_t Count>
size_t FindName(const std::string& text, const char* const (&names)[Count]) {
  // The order of the list decides, not that of the text, when a text contains several names.
  const auto at =
      std::ranges::find_if(names, [&](const char* name) { return text.find(name) != std::string::npos; });
  if (at == std::end(names)) throw std::invalid_argument("the cipher mode " + text + " is not known");
  return size_t(at - std::begin(names));
}

// ---------------------------------------------------------------- pictures

// Where the texts lie: the top row, the diagonal, the bottom row. Each ends with two zeros.
struct Place {
  int row, step;
};
constexpr Place kKey{0, 0}, kIv{0, 1}, kMode{-1, 0};

// `use` gets the pixels of a place in turn, but for those that belong to another one.
template <class Picture, class Use>
void Walk(Picture& picture, Place place, Use use) {
  // Only the square at the top left is used: in a picture 100 wide and 300 high, the bottom row is
  // row 99.
  const int side = std::min(picture.Width(), picture.Height());
  for (int x = 0; x < side; ++x) {
    // Row -1 becomes side - 1, so for a side of 100 it is 99.
    const int y = place.step ? x : (place.row + side) % side;
    // The ends of the diagonal lie in the top and bottom rows, which hold the key and the mode.
    if (place.step && (y == 0 || y == side - 1)) continue;
    if (!use(picture.At(x, y))) return;
  }
}

std::string ReadText(const engine::Picture& picture, Place place) {
  std::string text;
  Walk(picture, place, [&](const engine::Picture::Pixel& pixel) {
    // One character per pixel: the colours 121, 36 and 205 end in 1, 6 and 5, which makes 165.
    const int value = pixel.r % 10 * 100 + pixel.g % 10 * 10 + pixel.b % 10;
    if (value > 255) throw std::invalid_argument("parse error");
    text += char(value);
    return !(text.size() >= 4 && text.ends_with(std::string_view("\0\0", 2)));
  });
  // Cuts off the two zeros at the end. The max keeps the subtraction from wrapping round when
  // fewer than two characters were read.
  text.resize(std::max<size_t>(text.size(), 2) - 2);
  return text;
}

void WriteText(engine::Picture& picture, Place place, std::string_view text) {
  size_t at = 0;
  Walk(picture, place, [&](engine::Picture::Pixel& pixel) {
    // Past the text come zeros, which mark its end. The cast keeps bytes above 127 from turning
    // negative.
    const int value = at < text.size() ? static_cast<unsigned char>(text[at]) : 0;
    const auto set = [](uint8_t& colour, int digit) {
      // Changes only the last digit, so 137 with digit 2 becomes 132. The tens stop at 24, because
      // 255 with digit 7 would become 257 and no longer fit; it becomes 247.
      colour = uint8_t(std::min(colour / 10, 24) * 10 + digit);
    };
    set(pixel.r, value / 100), set(pixel.g, value / 10 % 10), set(pixel.b, value % 10);
    return ++at < text.size() + 2;
  });
  // Walk ran out of pixels before both end marks were written. A key of 16 bytes needs 18 pixels.
  if (at < text.size() + 2) throw std::invalid_argument("the picture is too small for its key");
}

}  // namespace

AesTool AesTool::FromPicture(const engine::Picture& picture) {
  return {ReadText(picture, kKey), ReadText(picture, kMode), ReadText(picture, kIv)};
}

void AesTool::HideIn(engine::Picture& picture, std::string_view key, std::string_view mode,
                     std::string_view iv) {
  WriteText(picture, kKey, key);
  WriteText(picture, kIv, iv);
  WriteText(picture, kMode, mode);
}

// ---------------------------------------------------------------- the cipher

AesTool::AesTool(std::string key, std::string_view mode, std::string_view iv)
    : m_key(std::move(key)), m_iv(iv == "null" ? "" : iv) {
  static constexpr const char* kModes[] = {"ECB", "CFB", "CBC", "OFB", "CTS"};
  static constexpr const char* kPaddings[] = {"NOPADDING", "PKCS7", "ZEROS", "ANSIX923", "ISO10126"};
  const std::string words = Upper(mode);
  if (m_key.size() != 16 && m_key.size() != 24 && m_key.size() != 32)
    throw std::invalid_argument("an AES key has 16, 24 or 32 bytes");
  const std::string name = kModes[FindName(words, kModes)];
  // With a key of 16 bytes, "cbc_pkcs7" gives "AES-128-CBC", and CTS gives "AES-128-CBC-CTS".
  m_cipher = "AES-" + std::to_string(m_key.size() * 8) + "-" + (name == "CTS" ? "CBC-CTS" : name);
  // The index is cast, so kPaddings and the enum Padding must keep the same order.
  m_padding = Padding(FindName(words, kPaddings));
  // OpenSSL reads a whole block from this pointer whatever the text's length, so a short vector is
  // filled up and a long one cut.
  m_iv.resize(kBlock, '\0');
}

std::string AesTool::Run(std::string_view data, bool encrypts) const {
  const std::unique_ptr<EVP_CIPHER, void (*)(EVP_CIPHER*)> cipher(
      EVP_CIPHER_fetch(nullptr, m_cipher.c_str(), nullptr), EVP_CIPHER_free);
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
  const auto bytes = [](const std::string_view& text) {
    return reinterpret_cast<const unsigned char*>(text.data());
  };
  std::string out(data.size() + kBlock, '\0');
  int size = 0;
  const bool isDone =
      cipher &&
      EVP_CipherInit_ex2(context.get(), cipher.get(), bytes(m_key), bytes(m_iv), encrypts, nullptr) &&
      EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
      EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char*>(out.data()), &size, bytes(data),
                       int(data.size()));
  // ECB and CBC put out whole blocks only: of 20 bytes, 16 come out and this throws. CFB and OFB
  // give back all 20. With padding on, OpenSSL would hold back the last block when decrypting, and
  // the sizes would differ.
  if (!isDone || size_t(size) != data.size())
    throw std::invalid_argument("the text is not made of whole blocks");
  out.resize(data.size());
  return out;
}

std::string AesTool::EncryptToBytes(std::string_view data) const {
  std::string padded(data);
  // From 1 to 16, never 0: 20 bytes lack 12, and 32 bytes get a whole block more, so that
  // decrypting finds a count at the end. Zeros have no count and need no such block.
  size_t missing = kBlock - data.size() % kBlock;
  if (m_padding == Padding::Zeros) missing %= kBlock;
  if (m_padding != Padding::None && missing > 0) {
    const char count = char(missing);
    padded.append(missing, m_padding == Padding::Pkcs7 ? count : '\0');
    if (m_padding == Padding::Iso10126)
      RAND_bytes(reinterpret_cast<unsigned char*>(padded.data() + data.size()), int(missing));
    // Has to follow RAND_bytes, which overwrites the last byte too.
    if (m_padding != Padding::Zeros) padded.back() = count;
  }
  return Run(padded, true);
}

std::string AesTool::DecryptToBytes(std::string_view data) const {
  std::string plain = Run(data, false);
  if (m_padding == Padding::None) return plain;
  if (m_padding == Padding::Zeros) {
    // For nothing but zeros the search gives npos, and npos + 1 is 0, so the text becomes empty.
    // Zeros that ended the text itself go as well.
    plain.resize(plain.find_last_not_of('\0') + 1);
    return plain;
  }
  const size_t count = plain.empty() ? 0 : static_cast<unsigned char>(plain.back());
  bool isWhole = count >= 1 && count <= kBlock && count <= plain.size();
  if (isWhole && m_padding != Padding::Iso10126) {
    // The filling without its last byte, the count. Random filling can't be checked, so for
    // Iso10126 the count alone decides.
    const std::string_view filled = std::string_view(plain).substr(plain.size() - count, count - 1);
    isWhole =
        filled.find_first_not_of(m_padding == Padding::Pkcs7 ? char(count) : '\0') == std::string_view::npos;
  }
  if (!isWhole) throw std::invalid_argument("the text was made with another key");
  return plain.substr(0, plain.size() - count);
}

}  // namespace experiments
