/*
 * Decodes values one after another from a string of bytes. All readers move the same position, so
 * calls must follow the order of the layout.
 */
#include "records/ConfBinaryHelper.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "config/BinaryHelper.h"

uint64_t ConfBinaryHelper::Read(size_t size) {
  uint64_t value = 0;
  for (size_t i = 0; i < size && m_at < m_bytes.size(); ++i) {
    // The lowest byte comes first: 34 12 gives 0x1234. The cast to uint8_t keeps a negative char
    // from filling the higher bits.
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
  // Counts on four bytes for each element, so 10 bytes left allow 2.
  return std::clamp(count, 0, int((m_bytes.size() - m_at) / 4));
}

std::string ConfBinaryHelper::ReadString() {
  int size = ReadInt();
  if (size < 0 || size % 2 != 0) throw std::runtime_error("a text of " + std::to_string(size) + " bytes");
  // A text that is cut off keeps its whole UTF-16 units: with 7 bytes left, 6 are used.
  size = int(std::min(size_t(size), m_bytes.size() - m_at) / 2 * 2);
  // BinaryHelper expects the length in front, so the shortened one is put there again.
  std::string field(reinterpret_cast<const char*>(&size), sizeof size);
  field.append(m_bytes, m_at, size_t(size));
  m_at += size_t(size);
  return config::BinaryHelper(field).ReadString();
}
