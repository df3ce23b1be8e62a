/*
 * Turns a blocker into a level record and back by running Remember over a BlockerMemory, whose
 * flag decides whether Transfer copies into the record or out of it.
 */
#include "board/blockers/core/BlockerMemory.h"

#include "board/blockers/core/Blocker.h"

namespace board {

config::LevelBlockData BlockerMemory::Write(Blocker& blocker) {
  // Id and CurHp are written here directly; Read hands back only what Remember names.
  config::LevelBlockData data{.id = blocker.Id(), .CurHp = blocker.CurHP};
  BlockerMemory memory(data, false);
  blocker.Remember(memory);
  return data;
}

void BlockerMemory::Read(Blocker& blocker, const config::LevelBlockData& saved) {
  // Copied because BlockerMemory holds a reference it could write through.
  config::LevelBlockData data = saved;
  BlockerMemory memory(data, true);
  blocker.Remember(memory);
}

void BlockerMemory::Transfer(std::string_view name, int& value) {
  if (name == "color") {
    if (!m_isReading) {
      m_data.color = value;
    } else if (m_data.color >= 0) {
      value = m_data.color;
    }
  } else if (!m_isReading) {
    m_data.more[std::string(name)] = value;
  } else if (auto at = m_data.more.find(std::string(name)); at != m_data.more.end()) {
    value = at->second;
  }
}

}  // namespace board
