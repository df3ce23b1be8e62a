#pragma once
// A slot machine. Hits take off its cover and stop its reels one by one; a move without a hit sets them
// turning again, for another prize. With the third reel it pays out three special pieces.
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

class SlotBlocker final : public MultiTiledSpoutBlocker {
 public:
  explicit SlotBlocker(int id) : MultiTiledSpoutBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  void OnBoardSettled() override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  int GetPopBlockerId() const;

 protected:
  Area GetArea() const override { return {2, 3}; }
  void ShowStage() override;
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  void SetOff() override;
  int ChildToThrow() const override { return GetPopBlockerId(); }
  int HitSound(int hitsLeft) const override;
  void OnPopSucCallBack(Tiled& tiled, int childId) override;

 private:
  void TurnBack();

  int m_startRandomIndex = -1;  // of its prize
  int m_lastStep = 0;           // moves used when the board last stood still
  bool m_isHit = false;         // since then
  Timer m_payTimer{*this};
};

}  // namespace board
