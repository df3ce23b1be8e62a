#pragma once
// A circus cannon at the head of a carpet on which cows queue up. Every hit lets them walk on by a cell; the
// first climbs in and is shot onto the board, where she is a piece to be freed. After the last one the cannon
// falls apart.
#include "board/blockers/core/ShrinkingBlocker.h"
#include "board/blockers/core/Spout.h"
#include "board/view/ExtraViews.h"

namespace board {

class CowMachineBlocker final : public ShrinkingBlocker, public Spout {
 public:
  explicit CowMachineBlocker(int id) : ShrinkingBlocker(id), Spout(static_cast<Blocker&>(*this)) {}
  void Reborn(int id, int parent) override;
  void LayOver(Tiled& anchor) override;
  bool IsSpecialMatchTarget(int targetId) const override { return targetId == BlockerID::cow_a_id; }
  void OnDestroyObj(bool isQuit) override;

 protected:
  Area GetArea() const override { return {1, 1}; }
  std::vector<Tiled*> Cells() const override;
  Pace GetPace() const override { return {0.56f, 0.448f}; }
  std::string StepEffect() const override { return ""; }
  void ShowStep() override;
  void OnStep(int stepsLeft) override;
  void OnStepped() override;
  void OnFinished() override;

  const Style& GetStyle() const override;
  void OnPlayPopSuccessEffect() override;
  engine::Node* FigureFor(const Tiled& to) override;
  void OnPopLanded() override {}  // more may be in the air
  void OnPopFailEnd() override;

 private:
  void ShowCarpet();

  ExtraViews m_carpet, m_cows;  // for each cell behind the cannon
};

}  // namespace board
