/*
 * Wraps a text in a fixed frame and takes it out again. Both functions follow one sequence:
 * header, string record with the root id, length, text, end byte. The reader compares every fixed
 * value, so the two must change together.
 */
#include "config/SerializedText.h"

#include "config/BinaryHelper.h"

namespace config {
namespace {

constexpr uint8_t kHeaderRecord = 0, kStringRecord = 6, kEndRecord = 11;
constexpr int32_t kRootId = 1, kHeaderId = -1, kMajorVersion = 1, kMinorVersion = 0;
constexpr int kBitsPerByte = 7, kMostBits = 28;  // of a length

[[noreturn]] void FailNoText() { throw DataError("this is not one serialized text"); }

}  // namespace

std::string ReadSerializedText(std::string_view bytes) {
  BinaryHelper in(bytes);
  bool isText = in.ReadByte() == kHeaderRecord && in.ReadInt() == kRootId && in.ReadInt() == kHeaderId &&
                in.ReadInt() == kMajorVersion && in.ReadInt() == kMinorVersion &&
                in.ReadByte() == kStringRecord && in.ReadInt() == kRootId;
  if (!isText) FailNoText();
  size_t size = 0;
  // Seven bits a byte, lowest first; the top bit says that more follow: AC 02 is 0x2C + (2 << 7) =
  // 300. A fifth byte must be the last.
  for (int shift = 0;; shift += kBitsPerByte) {
    uint8_t part = in.ReadByte();
    size |= size_t(part & 0x7F) << shift;
    if (!(part & 0x80)) break;
    if (shift >= kMostBits) FailNoText();
  }
  // Just the text and the end byte may be left, which also keeps substr within bytes.
  if (in.Left() != size + 1 || uint8_t(bytes.back()) != kEndRecord) FailNoText();
  return std::string(bytes.substr(in.Position(), size));
}

std::string WriteSerializedText(std::string_view text) {
  BinaryHelper out;
  out.Write(kHeaderRecord);
  for (int32_t value : {kRootId, kHeaderId, kMajorVersion, kMinorVersion}) out.Write(value);
  out.Write(kStringRecord);
  out.Write(kRootId);
  for (size_t size = text.size();;) {
    bool isLast = size < 0x80;
    // The cast keeps the low eight bits: 300 gives AC, then 300 >> 7 = 2 is the last.
    out.Write(uint8_t(isLast ? size : size | 0x80));
    if (isLast) break;
    size >>= kBitsPerByte;
  }
  std::string bytes = out.GetBytes();
  bytes += text;
  bytes += char(kEndRecord);
  return bytes;
}

}  // namespace config
