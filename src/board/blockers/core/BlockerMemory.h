#pragma once
// What a blocker keeps of itself between two starts of the game: each member once, by its name. The same call
// writes and reads (Blocker::Remember). A member that was at its start value, or that an older game didn't
// know, is left as it is.
#include <string_view>
#include <type_traits>

#include "config/level/LevelTiledData.h"

namespace board {

class Blocker;

class BlockerMemory {
 public:
  static config::LevelBlockData Write(Blocker& blocker);
  static void Read(Blocker& blocker, const config::LevelBlockData& saved);

  template <class Number>  // numbers, switches and enumerations
  void operator()(std::string_view name, Number& member) {
    int value = int(member);
    Transfer(name, value);
    if (m_isReading) member = Number(value);
  }

 private:
  BlockerMemory(config::LevelBlockData& data, bool isReading) : m_data(data), m_isReading(isReading) {}
  void Transfer(std::string_view name, int& value);

  config::LevelBlockData& m_data;
  const bool m_isReading;
};

}  // namespace board
