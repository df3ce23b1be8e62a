/*
 * Reads and writes numbers and texts that each begin with a kind byte. Reading walks a position
 * forward over a view that the buffer doesn't own: both readers fetch the kind through TakeNumber,
 * which goes through Take, where the one bounds check lies. Packed text then passes through zlib.
 * Writing keeps no state and appends to the caller's string in the form that the readers expect. A
 * read that throws over a wrong kind has already moved past that byte.
 */
#include "net/socket/MemoryBuffer.h"

#include <zlib.h>

#include <stdexcept>

#include "engine/base/Format.h"

namespace net {
namespace {

enum Kind : uint8_t { Int16 = 240, Int32 = 241, Text8 = 250, Text16 = 251, PackedText = 253 };

// A few bytes can say that they hold gigabytes.
constexpr size_t kLongestText = 4 << 20;

// The whole gzip stream must be there: input that ends early makes inflate return something other
// than Z_OK, which ends the loop and throws.
std::string Unpack(std::string_view packed) {
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = uInt(packed.size());
  // Adding 16 to the window bits makes zlib expect a gzip header and trailer.
  if (inflateInit2(&stream, 16 + MAX_WBITS) != Z_OK) throw std::runtime_error("ReadString: no memory");
  std::string text;
  int result = Z_OK;
  // The length is looked at after each part, so the text outgrows the limit by one part at the
  // most before it is refused.
  while (result == Z_OK && text.size() <= kLongestText) {
    char part[16384];
    stream.next_out = reinterpret_cast<Bytef*>(part);
    stream.avail_out = sizeof part;
    result = inflate(&stream, Z_NO_FLUSH);
    text.append(part, sizeof part - stream.avail_out);
  }
  inflateEnd(&stream);
  if (text.size() > kLongestText) throw std::runtime_error("ReadString: the unpacked text is too long");
  if (result != Z_STREAM_END) throw std::runtime_error("ReadString: the packed text is damaged");
  return text;
}

void WriteNumber(std::string& to, uint32_t value, int bytes) {
  for (int i = 0; i < bytes; ++i) to += char(value >> (8 * i));
}

}  // namespace

std::string_view MemoryBuffer::Take(size_t count) {
  // The position never passes the end, so this subtraction can't wrap, while m_position + count
  // could with a huge count.
  if (count > m_bytes.size() - m_position) {
    throw std::runtime_error(
        engine::Format("MemoryBuffer overflow: {0}+{1} > {2}", m_position, count, m_bytes.size()));
  }
  m_position += count;
  return m_bytes.substr(m_position - count, count);
}

uint32_t MemoryBuffer::TakeNumber(size_t bytes) {
  uint32_t value = 0;
  int shift = 0;
  // The lowest byte comes first: 44 and 1 give 44 + 256 = 300. The cast to uint8_t keeps bytes
  // above 127 from spreading their sign.
  for (char each : Take(bytes)) value |= uint32_t(uint8_t(each)) << shift, shift += 8;
  return value;
}

int MemoryBuffer::ReadInt() {
  const uint32_t first = TakeNumber(1);
  if (first < Int16) return int(first);
  if (first > Int32) throw std::runtime_error("ReadInt: type mismatch");
  return int(TakeNumber(first == Int16 ? 2 : 4));
}

std::string MemoryBuffer::ReadString() {
  const uint32_t kind = TakeNumber(1);
  if (kind != Text8 && kind != Text16 && kind != PackedText) {
    throw std::runtime_error("ReadString: type mismatch");
  }
  const std::string_view text = Take(TakeNumber(kind == Text8 ? 1 : 2));
  if (kind != PackedText) return std::string(text);
  constexpr size_t kSkipped = 4;
  if (text.size() < kSkipped) {
    throw std::runtime_error(
        engine::Format("ReadString: type 253 gzip data too short ({0} < {1})", text.size(), kSkipped));
  }
  return Unpack(text.substr(kSkipped));
}

void MemoryBuffer::WriteInt(std::string& to, uint32_t value) {
  // The number 239 is its own single byte. From 240 on that byte would be read as a kind, so 240
  // is written as 240, 240, 0.
  if (value < Int16) return WriteNumber(to, value, 1);
  const bool isShort = value <= UINT16_MAX;
  to += char(isShort ? Int16 : Int32);
  WriteNumber(to, value, isShort ? 2 : 4);
}

void MemoryBuffer::WriteString(std::string& to, std::string_view text) {
  if (text.size() > UINT16_MAX) {
    throw std::runtime_error(
        engine::Format("WriteString: string byte length exceeds max 65535 ({0})", text.size()));
  }
  const bool isShort = text.size() <= UINT8_MAX;
  to += char(isShort ? Text8 : Text16);
  WriteNumber(to, uint32_t(text.size()), isShort ? 1 : 2);
  to += text;
}

}  // namespace net
