#pragma once
// A machine full of balls. The first hit opens its shutter, each further one throws a ball, which counts for
// the target. The id with which a level places it says how many it holds; it begins closed.
#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class PitchingMachineBlocker final : public FilledBoxBlocker {
 public:
  explicit PitchingMachineBlocker(int id) : FilledBoxBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  bool IsClosed() const { return Id() == BlockerID::pitching_machine_g_id; }
  int BallCount() const;

 protected:
  void OnShown() override;

 private:
  void Open();
  void ThrowBall();
  void GoTo(int id);

  int m_randomSecondID = 0;  // what it is once it is open
};

}  // namespace board
