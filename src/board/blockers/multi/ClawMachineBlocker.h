#pragma once
// A machine with nine dolls. It opens and shuts with every move; while it is open each hit lets a doll jump
// out, which counts for the target. For the last move it is open in any case.
#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class ClawMachineBlocker final : public FilledBoxBlocker {
 public:
  explicit ClawMachineBlocker(int id) : FilledBoxBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  void OnMoveCounted(bool isLastMove) override;
  void DecrHP() override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  bool IsDecrTargetCountOnDestroy() const override { return false; }
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  Area GetArea() const override { return {3, 2}; }
  void GenerateMultiTiledComBlocker(Tiled& tiled) override {
    AddCom<CommonDestroyableMultiComBlocker>(tiled);
  }
  void OnShown() override;

 private:
  bool IsClosed() const { return IsClawMachineClose(Id()); }
  int OpenId() const { return BlockerID::claw_machine_open_1_id + 1 - m_totalUsefulComp; }
  void ChangeState(int id);
  void LetDollOut();
  void CollectDoll(int doll);

  int m_totalUsefulComp = 0;  // dolls that are left; the last one leaves first
  int m_leaving = 0;          // that jump just now
  int m_collected = -1;       // the doll that flies
};

}  // namespace board
