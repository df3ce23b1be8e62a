#pragma once
// Which layers of a space meet each other: at first, all do.
#include <array>
#include <cstddef>
#include <cstdint>

namespace engine {

class MeetingLayers {
 public:
  MeetingLayers() { m_meet.fill(~0u); }
  bool Meet(int layer, int other) const { return m_meet[size_t(layer)] >> other & 1; }
  void SetMeet(int layer, int other, bool meet) {
    const auto set = [&](int of, int bit) {
      m_meet[size_t(of)] = (m_meet[size_t(of)] & ~(1u << bit)) | uint32_t(meet) << bit;
    };
    set(layer, other);
    set(other, layer);
  }

 private:
  std::array<uint32_t, 32> m_meet;  // a bit for each other one
};

}  // namespace engine
