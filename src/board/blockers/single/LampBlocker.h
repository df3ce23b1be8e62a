#pragma once
// Lanterns in a row. A hit puts one out; once the whole row is dark it leaves the board.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class LampBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit LampBlocker(int id) : JoinedBackgroundBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  bool CheckSquareTarget() const override { return !m_isOut; }
  bool IsDecrTargetCountOnDestroy() const override { return false; }  // it counts when it goes out

 protected:
  std::string PrefabName() const override { return "PicturedSheet"; }
  std::string_view SheetSprite() const override { return "sheet_lamp"; }
  DrawnAt GetDrawnAt() const override { return {"Block", int(Layer())}; }
  int GroupId() const override;
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  void CheckGroup();

  bool m_isOut = false;
};

}  // namespace board
