#pragma once
// Ivy that grows out of its pot along a path of cells. A hit strips a piece of one layer: its lanterns,
// leaves, vine and stem. Where the stem breaks all that grew beyond it goes too, piece by piece. The pot
// counts.
#include "board/blockers/core/Blocker.h"

namespace board {

class IvyBlocker final : public Blocker {
 public:
  explicit IvyBlocker(int id) : Blocker(id) {}
  void OnBoardBuilt() override;
  bool IsDecrTargetCountOnDestroy() const override { return IsIvyBottom(); }
  bool IsRemindable() const override { return IsIvyBottom(); }
  bool IsIvyBottom() const;   // the pot; ivy that no pot reaches is one of its own
  int DistanceCount() const;  // pieces of the stem from here down to the pot

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;

 private:
  IvyBlocker* At(int guid) const;
  IvyBlocker* Previous() const;
  IvyBlocker* Next() const;
  void ShowShape();
  void StripLayer();
  void BreakOff();

  Timer m_nextIvyDestroyAllTimer{*this};
};

}  // namespace board
