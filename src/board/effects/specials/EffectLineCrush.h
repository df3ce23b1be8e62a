#pragma once
// Line pieces: one that goes off clears its row or column; two swapped together clear both.
#include "board/effects/specials/EffectLineBase.h"

namespace board {

class EffectLineCrush final : public EffectLineBase {
 public:
  explicit EffectLineCrush(EffectType type) : EffectLineBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override { InitTableData(1); }
  void Play() override;

 private:
  int m_spType = 0;  // the piece's own id: it says which way
};

class EffectLineAndLine final : public EffectLineBase {
 public:
  explicit EffectLineAndLine(EffectType type) : EffectLineBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override;
  void Play() override;
  void Finish() override;
};

}  // namespace board
