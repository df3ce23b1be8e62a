#pragma once
// The cross-line booster: one rocket sweeps the row of the chosen cell from the left, another its column from
// below. Obstacles that fire the same way derive from it.
#include "board/effects/specials/EffectLineBase.h"

namespace board {

class EffectCrossLineCrush : public EffectLineBase {
 public:
  explicit EffectCrossLineCrush(EffectType type) : EffectLineBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void OnStart() override { InitTableData(13); }
  void Play() override;
  bool ExecuteFinishCondition() override { return !m_timer && IsTriggerFallEnd(); }
  virtual std::string GetPlayAniName() const;

 private:
  bool Sweep();  // one step; false once it is over
  void Crush(Tiled* tiled, Direction way);
  void CrushOriginBlocker();
  void Place(const char* name, engine::Vec3 at, float angle);

  float m_playTime = 0;
  int m_horCol = 0, m_verRow = 0;  // the next cells to crush
  bool m_isOriginBlockerCrushed = false;
  BlockerRefs m_removeList, m_destroyList;
  Delay m_timer;
  EffectView m_view;
};

}  // namespace board
