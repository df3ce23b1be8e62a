#pragma once
// A collector that lies over a whole rectangle and hides what is in it. Once it has all it wants, it opens:
// the pieces are seen again, and when its picture is gone they may be played.
#include "board/blockers/core/CollectorBlocker.h"

namespace board {

class CoveringCollector : public CollectorBlocker {
 public:
  void Reborn(int id, int parent) override;
  bool HidesCell() const override { return !m_isOpen; }

 protected:
  explicit CoveringCollector(int id) : CollectorBlocker(id) {}
  Area GetArea() const override { return m_area; }
  void OnShown() override;
  void OnCollected(int missing) override;
  void Open(float seconds);  // until it is gone

  Area m_area;

 private:
  bool m_isOpen = false;
};

}  // namespace board
