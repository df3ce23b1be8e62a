#pragma once
// Keeps the board from coming to rest while something that belongs to the move still runs: a crush, a flight,
// a spawner. Pieces go on falling meanwhile. Held by whoever runs it, and given back at the latest with it.
#include <utility>

namespace board {

class FallingHold {
 public:
  FallingHold() = default;  // holds nothing
  static FallingHold Take();
  FallingHold(FallingHold&& other) noexcept : m_level(std::exchange(other.m_level, 0)) {}
  FallingHold& operator=(FallingHold&& other) noexcept {
    Release();
    m_level = std::exchange(other.m_level, 0);
    return *this;
  }
  ~FallingHold() { Release(); }
  void Release();
  explicit operator bool() const { return m_level != 0; }

 private:
  int m_level = 0;  // of which level; one that outlives its level gives nothing back
};

}  // namespace board
