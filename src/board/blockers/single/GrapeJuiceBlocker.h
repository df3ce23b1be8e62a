#pragma once
// Grape juice on the floor. In a level that wants it, it lies under every cell, unseen at first; moves and
// effects that begin on full cells let it flow on (JuiceFlow.h). A cell that fills counts, and stays full.
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/falling/JuiceFlow.h"

namespace board {

struct RecordTiledData;

class GrapeJuiceBlocker final : public JoinedBackgroundBlocker, public IJuiceFloor {
 public:
  enum class DisplayStateEnum { Disable, PlayAnim, Enable };  // empty, filling, full

  explicit GrapeJuiceBlocker(int id) : JoinedBackgroundBlocker(id) {}
  void Reborn(int id, int parent) override;
  void Remember(BlockerMemory& memory) override;
  void DecrHP() override {}  // it never breaks
  bool IsRemindable() const override { return !HasJuice(); }
  bool IsSpecialMatchTarget(int targetId) const override { return targetId == Id() && !HasJuice(); }
  DisplayStateEnum DisplayState() const { return m_displayState; }
  void ShowFull();  // from the start of the level

  bool HasJuice() const override { return m_displayState != DisplayStateEnum::Disable; }
  void ExpectJuice(int fromGuid, Direction way) override;
  void JoinMatch() override { m_isInMatch = true; }
  void Fill(Direction way) override;

 protected:
  std::string_view SheetSprite() const override { return "sheet_grape_juice"; }
  int SheetCount() const override { return HasJuice() ? 1 : 0; }
  bool IsJoined(const Tiled& neighbour, int sheet) const override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override { return DestroyStage(tiled); }

 private:
  void OnFilled();
  void FindNextGrapeJuiceBlocker();
  Direction WayFromFullNeighbour() const;
  void ForgetFlow();

  DisplayStateEnum m_displayState = DisplayStateEnum::Disable;
  int m_specialExpandIndex = -1;  // guid of the cell from which juice is to come
  Direction m_grapeJuiceMoveDirection = Direction::None;
  bool m_isInMatch = false;  // one of the floors under the match that is being dealt
  Timer m_checkNextTimer{*this};
};

// A level begins that wants juice, or something in it pours some: then it lies everywhere. Cells that are kept from the
// board before are as full as they were.
void LayGrapeJuice(const std::vector<RecordTiledData>& kept);

}  // namespace board
