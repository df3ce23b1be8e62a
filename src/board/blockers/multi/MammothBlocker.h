#pragma once
// A mammoth frozen in a block of ice, on a stove that wants fuel. Once it burns, five hits set the mammoth
// free.
#include "board/blockers/core/CubeCollectorBlocker.h"

namespace board {

class MammothBlocker final : public CubeCollectorBlocker {
 public:
  explicit MammothBlocker(int id) : CubeCollectorBlocker(id) {}

 protected:
  void SetFlight(CollectData& flight) const override;
  void OnCollected(int missing) override;
  int CubeId() const override { return BlockerID::mammoth_cube_id; }
  int StageIcons() const override { return 31330; }
  float OpensAfter() const override { return 0.9f; }
  void OnFull() override;
  void OnOpened() override;
  void OnHit() override;
  void OnBroken() override;
};

}  // namespace board
