#include "records/ConfBinaryHelper.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace {

void AppendUtf8(std::string& out, uint32_t c) {
  if (c < 0x80) {
    out += char(c);
  } else if (c < 0x800) {
    out.append({char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))});
  } else if (c < 0x10000) {
    out.append({char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))});
  } else {
    out.append({char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
                char(0x80 | (c & 0x3F))});
  }
}

}  // namespace

uint64_t ConfBinaryHelper::Read(size_t size) {
  uint64_t value = 0;
  for (size_t i = 0; i < size && m_at < m_bytes.size(); ++i) {
    value |= uint64_t(uint8_t(m_bytes[m_at++])) << (8 * i);
  }
  return value;
}

float ConfBinaryHelper::ReadFloat() {
  auto bits = uint32_t(Read(4));
  float value;
  std::memcpy(&value, &bits, sizeof value);
  return value;
}

double ConfBinaryHelper::ReadDouble() {
  uint64_t bits = Read(8);
  double value;
  std::memcpy(&value, &bits, sizeof value);
  return value;
}

int ConfBinaryHelper::ReadCount() {
  int count = ReadInt();
  return std::clamp(count, 0, int((m_bytes.size() - m_at) / 4));
}

std::string ConfBinaryHelper::ReadString() {
  int size = ReadInt();
  if (size < 0 || size % 2 != 0) throw std::runtime_error("a text of " + std::to_string(size) + " bytes");
  size = int(std::min(size_t(size), m_bytes.size() - m_at));
  std::string text;
  for (int left = size / 2; left > 0; --left) {
    auto c = uint32_t(Read(2));
    if (c >= 0xD800 && c < 0xDC00 && left > 1) {  // the first half of a pair
      uint32_t second = uint32_t(Read(2));
      --left;
      c = second >= 0xDC00 && second < 0xE000 ? 0x10000 + ((c - 0xD800) << 10) + (second - 0xDC00) : 0xFFFD;
    } else if (c >= 0xD800 && c < 0xE000) {
      c = 0xFFFD;
    }
    AppendUtf8(text, c);
  }
  return text;
}
