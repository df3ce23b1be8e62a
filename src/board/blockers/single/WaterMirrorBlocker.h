#pragma once
// A pond of glass over several cells: what lies under it is seen and can't be moved. Only its rim can be hit;
// where that breaks first, the whole of it bursts, and counts once.
#include "board/blockers/core/ITouchable.h"
#include "board/blockers/core/PicturedSheetBlocker.h"

namespace board {

class WaterMirrorBlocker final : public PicturedSheetBlocker, public ITouchable {
 public:
  explicit WaterMirrorBlocker(int id) : PicturedSheetBlocker(id, {"sheet_water_mirror", 1100}) {}
  void Reborn(int id, int parent) override;
  void OnBoardBuilt() override;
  void DecrHP() override;
  void OnTouched() override;  // a ripple
  bool PassiveMatch() const override { return CanBeHit() && PicturedSheetBlocker::PassiveMatch(); }
  bool NearMatch() const override { return CanBeHit() && PicturedSheetBlocker::NearMatch(); }
  bool TakesBoosters() const override { return CanBeHit() && PicturedSheetBlocker::TakesBoosters(); }
  bool CheckSquareTarget() const override { return CanBeHit(); }
  int GetCollectTargetId() const override;

 protected:
  int GroupId() const override;
  int PictureIcon() const override;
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
