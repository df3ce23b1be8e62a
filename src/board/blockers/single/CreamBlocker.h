#pragma once
// Cream over a cell. The machine that pours it stands beside it in this folder.
#include "board/blockers/core/Blocker.h"

namespace board {

class CreamBlocker final : public Blocker {
 public:
  explicit CreamBlocker(int id) : Blocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;
};

}  // namespace board
