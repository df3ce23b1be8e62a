#pragma once
// Numbered switches that a player's store keeps as a few whole numbers: bit n lies in word n / 32.
#include <cstdint>
#include <vector>

namespace core {

class BitsArray {
 public:
  explicit BitsArray(uint32_t def = 0, int size = 1) : m_array(size_t(size), def) {}  // words; each is def
  explicit BitsArray(std::vector<uint32_t> words) : m_array(std::move(words)) {}

  // Bits beyond the last word are off and stay off.
  bool get(int bits) const { return HasBit(bits) && (m_array[size_t(bits) / 32] >> (bits % 32) & 1); }
  void Set(bool flag, int bits) {
    if (!HasBit(bits)) return;
    uint32_t mask = 1u << (bits % 32);
    uint32_t& word = m_array[size_t(bits) / 32];
    word = flag ? word | mask : word & ~mask;
  }
  void Reset() { m_array.assign(m_array.size(), 0); }
  void Copy(int val) {  // the first word
    if (!m_array.empty()) m_array[0] = uint32_t(val);
  }

  const std::vector<uint32_t>& Words() const { return m_array; }
  bool operator==(const BitsArray&) const = default;

 private:
  bool HasBit(int bits) const { return bits >= 0 && size_t(bits) / 32 < m_array.size(); }
  std::vector<uint32_t> m_array;
};

}  // namespace core
