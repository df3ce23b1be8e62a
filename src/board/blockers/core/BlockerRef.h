#pragma once
// A piece or obstacle that is kept over a step. Their objects are used again and again: a plain pointer that is kept
// for too long holds something else. This one reads as empty once its piece is gone, and throws on use.
//
//   BlockerRef m_aim = tiled.CanMoveBlocker;
//   After(1, [this] { if (m_aim) m_aim->DecrHP(); });
//
//   BlockerRefs m_hits;                                        // many, as effects keep them
//   for (Blocker* blocker : StillThere(m_hits)) blocker->DecrHP();
#include <stdexcept>
#include <vector>

#include "board/blockers/core/Blocker.h"

namespace board {

template <class Kind>
class BlockerRefTo {
 public:
  BlockerRefTo() = default;
  BlockerRefTo(Kind* blocker) : m_blocker(blocker), m_guid(blocker ? blocker->Guid() : 0) {}

  Kind* Get() const { return m_guid != 0 && m_blocker->Guid() == m_guid ? m_blocker : nullptr; }
  Kind* operator->() const {
    if (Kind* blocker = Get()) return blocker;
    throw std::logic_error("a piece was used after it had gone");
  }
  Kind& operator*() const { return *operator->(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const BlockerRefTo&) const = default;

 private:
  Kind* m_blocker = nullptr;
  int m_guid = 0;  // of the life that is meant; 0: none
};

using BlockerRef = BlockerRefTo<Blocker>;
using BlockerRefs = std::vector<BlockerRef>;

inline std::vector<Blocker*> StillThere(const BlockerRefs& kept) {
  std::vector<Blocker*> there;
  there.reserve(kept.size());
  for (const BlockerRef& each : kept) {
    if (Blocker* blocker = each.Get()) there.push_back(blocker);
  }
  return there;
}

}  // namespace board
