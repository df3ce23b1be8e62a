/*
 * Writes and reads fields as a head of tag and type, followed by a number or by a length and its
 * bytes. The Put functions append to a string, while WireReader takes bytes off the front of its
 * view, so what is left is also its position. Next reads a field with its head; NextNumber reads
 * the bare numbers of a packed list. Malformed input ends in a WireError.
 */
#include "storage/Wire.h"

namespace storage {
namespace {

// Seven bits a byte, lowest first, with the top bit set while more follow: 300 becomes 0xAC 0x02,
// and 0 still takes one byte.
void PutRaw(std::string& out, uint64_t number) {
  for (; number >= 0x80; number >>= 7) out += char(number | 0x80);
  out += char(number);
}

// Tag 5 with type Bytes gives 5 * 8 + 2 = 42, a single byte; from tag 16 on the head takes two or
// more.
void PutHead(std::string& out, int tag, WireType type) { PutRaw(out, uint64_t(tag) << 3 | uint64_t(type)); }

template <class T>
void PutLittleEndian(std::string& out, T number) {
  for (size_t i = 0; i < sizeof number; ++i) out += char(number >> (8 * i));
}

}  // namespace

void PutVarint(std::string& out, int tag, uint64_t number) {
  PutHead(out, tag, WireType::Varint);
  PutRaw(out, number);
}
void PutFixed32(std::string& out, int tag, uint32_t number) {
  PutHead(out, tag, WireType::Fixed32);
  PutLittleEndian(out, number);
}
void PutFixed64(std::string& out, int tag, uint64_t number) {
  PutHead(out, tag, WireType::Fixed64);
  PutLittleEndian(out, number);
}
void PutBytes(std::string& out, int tag, std::string_view bytes) {
  PutHead(out, tag, WireType::Bytes);
  PutRaw(out, bytes.size());
  out += bytes;
}

uint64_t WireReader::Varint() {
  uint64_t number = 0;
  // Ten bytes of seven bits are enough for 64 bits, so an eleventh is refused.
  for (int shift = 0; shift < 70; shift += 7) {
    if (m_rest.empty()) throw WireError("a number is cut short");
    auto byte = uint8_t(m_rest.front());
    m_rest.remove_prefix(1);
    number |= uint64_t(byte & 0x7f) << (shift & 63);
    if (byte < 0x80) return number;
  }
  throw WireError("a number is too long");
}

uint64_t WireReader::Fixed(size_t size) {
  if (m_rest.size() < size) throw WireError("a number is cut short");
  uint64_t number = 0;
  // Without the cast to uint8_t a byte from 0x80 up could be negative and fill the higher bits
  // with ones.
  for (size_t i = 0; i < size; ++i) number |= uint64_t(uint8_t(m_rest[i])) << (8 * i);
  m_rest.remove_prefix(size);
  return number;
}

bool WireReader::Next(WireField& field) {
  if (m_rest.empty()) return false;
  const std::string_view before = m_rest;
  uint64_t head = Varint();
  // A head below 2^32 leaves at most 29 bits for the tag, so it fits an int.
  if (head >> 3 == 0 || head >> 32) throw WireError("a field has no valid number");
  field = {.tag = int(head >> 3), .type = WireType(head & 7)};
  switch (field.type) {
    case WireType::Varint:
      field.number = Varint();
      break;
    case WireType::Fixed64:
      field.number = Fixed(8);
      break;
    case WireType::Fixed32:
      field.number = Fixed(4);
      break;
    case WireType::Bytes: {
      uint64_t size = Varint();
      // Checked first because remove_prefix past the end is undefined.
      if (size > m_rest.size()) throw WireError("a field is cut short");
      field.bytes = m_rest.substr(0, size);
      m_rest.remove_prefix(size);
      break;
    }
    default:
      throw WireError("a field is of an unknown kind");
  }
  // Head and value together: what was there before, less what is left now.
  field.whole = before.substr(0, before.size() - m_rest.size());
  return true;
}

bool WireReader::NextNumber(WireField& field) {
  if (m_rest.empty()) return false;
  // The caller sets the type beforehand; whatever is neither Varint nor Fixed32 is read as eight
  // bytes.
  field.number = field.type == WireType::Varint ? Varint() : Fixed(field.type == WireType::Fixed32 ? 4 : 8);
  return true;
}

uint64_t ToInteger(const WireField& field) {
  if (field.type != WireType::Varint) throw WireError("a whole number was expected");
  return field.number;
}

double ToReal(const WireField& field) {
  if (field.type == WireType::Fixed32) {
    auto bits = uint32_t(field.number);
    float value;
    // The bits are copied, not converted: 0x3F800000 becomes 1.0.
    std::memcpy(&value, &bits, sizeof value);
    return value;
  }
  if (field.type != WireType::Fixed64) throw WireError("a real number was expected");
  double value;
  std::memcpy(&value, &field.number, sizeof value);
  return value;
}

std::string_view ToText(const WireField& field) {
  if (field.type != WireType::Bytes) throw WireError("a text was expected");
  return field.bytes;
}

}  // namespace storage
