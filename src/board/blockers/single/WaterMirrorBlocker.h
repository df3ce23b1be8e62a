#pragma once
// A pond of glass over several cells: what lies under it is seen and can't be moved. Only its rim can be hit;
// where that breaks first, the whole of it bursts, and counts once.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class WaterMirrorBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit WaterMirrorBlocker(int id) : JoinedBackgroundBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnBoardBuilt() override;
  void DecrHP() override;
  bool PassiveMatch() const override { return CanBeHit() && JoinedBackgroundBlocker::PassiveMatch(); }
  bool NearMatch() const override { return CanBeHit() && JoinedBackgroundBlocker::NearMatch(); }
  bool CheckSquareTarget() const override { return CanBeHit(); }
  int GetCollectTargetId() const override;

 protected:
  std::string PrefabName() const override { return "PicturedSheet"; }
  std::string_view SheetSprite() const override { return "sheet_water_mirror"; }
  DrawnAt GetDrawnAt() const override { return {"Block", 1100}; }
  int GroupId() const override;
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  bool CanBeHit() const { return m_isEdge && !m_inPredestroy; }
  void BreakGroup();

  bool m_isEdge = true;                  // on the rim
  bool m_inPredestroy = false;           // its group bursts
  bool m_isfirstDestroyInGroup = false;  // and this is where it began
};

}  // namespace board
