#pragma once
// Base of the effects that clear whole rows, columns and diagonals. Rockets fly along a line and crush each
// cell once, whatever stands there. Until they are through, nothing falls into the line: its cells are held,
// and given back a moment after both ends have been reached.
//
//   FireLine(*m_orign, Direction::Left);     // in Play: its row, to both sides
#include <deque>

#include "board/effects/EffectBase.h"
#include "board/effects/specials/LineCrushMoveEffect.h"

namespace board {

enum class EnChangeColorState : int;

class EffectLineBase : public EffectBase {
 public:
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  static constexpr int kSoundLine = 42;

  explicit EffectLineBase(EffectType type) : EffectBase(type) {}
  bool ExecuteFinishCondition() override { return !IsFlying() && IsTriggerFallEnd(); }
  void Finish() override;

  // The view is that of the effect's row. `way` is the first rocket's; the second flies the other way.
  void FireLine(Tiled& from, Direction way);
  // Holds the line; for effects that sweep it themselves.
  void InitEndPoint(const Tiled& from, Direction way);
  bool CheckMatchAction(Direction way, Tiled& tiled, BlockerRefs& blockers);  // false: it was here before
  bool IsFlying() const;
  bool IsTriggerFallEnd() const;  // all held cells have been given back

  // Which neighbouring chameleons take the colour of a piece crushed on this cell.
  virtual EnChangeColorState ChangeColorStateAt(const Tiled& tiled, bool isRow) const;
  // A line also breaks the borders that lie across it: of a row those on the left edges of its cells.
  virtual bool BreaksBorder(const Tiled& tiled, bool isRow, bool isLeftBorder) const;

 private:
  // All rows of this run, all columns, or all diagonals.
  struct Sweep {
    std::vector<Tiled*> held, reached;
    std::vector<Tiled*> ends;  // not yet reached
    Delay release;
  };
  Sweep& SweepOf(Direction way);
  static void GiveBack(Sweep& sweep);

  Sweep m_horizontal, m_vertical, m_diagonal;
  std::deque<LineCrushMoveEffect> m_rockets;
};

}  // namespace board
