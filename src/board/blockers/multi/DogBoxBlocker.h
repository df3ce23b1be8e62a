#pragma once
// A kennel with four dogs. Each hit lays one down, and it counts for the target; after every move without a
// hit one gets up again. With the last one the kennel is gone.
#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class DogBoxBlocker final : public FilledBoxBlocker {
 public:
  explicit DogBoxBlocker(int id) : FilledBoxBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  void OnBoardSettled() override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;

 protected:
  void OnShown() override;

 private:
  int DogCount() const { return TableData().data.HP; }
  void LayDown(int dog);
  void GetUp(int dog);
  void Leave();

  int m_standing = 0;  // dogs that can be seen: CurHP is ahead while one blow hits it several times
  int m_lastStep = 0;  // of the last hit or look
};

}  // namespace board
