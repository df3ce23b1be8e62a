#pragma once
// A square piece swapped with a line or an area piece: its planes carry the other piece to where it clears
// most, and set it off there.
#include "board/effects/specials/EffectAreaBase.h"
#include "board/effects/specials/EffectLineBase.h"
#include "board/effects/specials/EffectSquareBase.h"

namespace board {

class EffectSquareCompose final : public EffectSquareBase {
 public:
  explicit EffectSquareCompose(EffectType type) : EffectSquareBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override;
  int TargetSpType() const override { return m_TargetSpType; }
  void OnArrivedTargetTiled(SquareTarget& target) override;
  bool IsEverythingOver() const override { return m_carried == 0; }

 private:
  void OnSquareComposeEffectFinished();

  int m_TargetSpType = 0;
  int m_carried = 0;  // effects set off where planes have landed
  EffectData m_carriedData;
};

// The line that a plane has brought.
class EffectSquareLineCrush final : public EffectLineBase {
 public:
  explicit EffectSquareLineCrush(EffectType type) : EffectLineBase(type) {}

 protected:
  void OnStart() override { InitTableData(1); }
  void Play() override;
};

// The bomb that a plane has brought.
class EffectSquareAreaCrush final : public EffectAreaBase {
 public:
  explicit EffectSquareAreaCrush(EffectType type) : EffectAreaBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override;
  void Play() override;
  void Finish() override;

 private:
  bool m_isBackCrushState = false;  // the special piece there goes off already
};

}  // namespace board
