#pragma once
// The cipher of the configuration that comes with the game. Its key lies in a picture beside it: in the last
// decimal digits of the colours, which nobody sees. That keeps out nobody who has both, so no secret goes in
// there.
//
//   const AesTool tool = AesTool::FromPicture(picture);       // or AesTool("0123456789abcdef", "CBC_PKCS7")
//   tool.DecryptToBytes(tool.EncryptToBytes("text"));
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

namespace experiments {

class AesTool {
 public:
  // A key of 16, 24 or 32 bytes. The mode names how blocks hang together (ECB, CFB, CBC, OFB, CTS) and how
  // the last one is filled up (NOPADDING, PKCS7, ZEROS, ANSIX923, ISO10126). Without a vector it is zeros.
  // Throws std::invalid_argument for what it doesn't know.
  AesTool(std::string key, std::string_view mode, std::string_view iv = {});
  static AesTool FromPicture(const engine::Picture& picture);
  static void HideIn(engine::Picture& picture, std::string_view key, std::string_view mode,
                     std::string_view iv);

  std::string EncryptToBytes(std::string_view data) const;
  // Throws std::invalid_argument for what this key has not made: half a text is never taken for the whole.
  std::string DecryptToBytes(std::string_view data) const;

 private:
  enum class Padding { None, Pkcs7, Zeros, AnsiX923, Iso10126 };
  std::string Run(std::string_view data, bool encrypts) const;

  std::string m_key, m_iv, m_cipher;  // "AES-128-CBC"
  Padding m_padding;
};

}  // namespace experiments
