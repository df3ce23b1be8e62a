#include "board/blockers/single/MintSugarBagBlocker.h"

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr float kMatches = 0.1f;  // seconds after it has landed

}  // namespace

const Spout::Style& MintSugarBagBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0,
                               .PopEnd_Time = 0.16f,
                               .PopFail_Time = 0.16f,
                               .Min_Fly_Time = 0.52f,
                               .IconId = 301389,  // they show their colour as they land
                               .NormalPopCount = 1,
                               .ThrowSound = 152,
                               .LandSound = 489};
  return style;
}

MintSugarBagBlocker* MintSugarBagBlocker::Beside(bool isBefore) const {
  const auto* path =
      SelfTiled && SelfTiled->TiledTableData().mintData ? &*SelfTiled->TiledTableData().mintData : nullptr;
  const Tiled* tiled =
      path ? Level().Map().GetTiledByGUID(isBefore ? path->prevGuid : path->nextGuid) : nullptr;
  return tiled ? dynamic_cast<MintSugarBagBlocker*>(tiled->MiddleBlocker()) : nullptr;
}
MintSugarBagBlocker* MintSugarBagBlocker::Neighbour(bool isBefore) const {
  MintSugarBagBlocker* bag = Beside(isBefore);
  return bag && !bag->IsGone() ? bag : nullptr;
}

// While it pops it is still the end. A roll that closes on itself pops where it is hit.
MintSugarBagBlocker& MintSugarBagBlocker::Head() {
  MintSugarBagBlocker* head = this;
  while (MintSugarBagBlocker* before = head->Beside(true)) {
    if (before == this) return *this;
    head = before;
  }
  return *head;
}

int MintSugarBagBlocker::GetMintCount() const {
  int count = 1;
  for (bool isBefore : {true, false}) {
    for (const auto* bag = Neighbour(isBefore); bag && bag != this; bag = bag->Neighbour(isBefore)) ++count;
  }
  return count;
}

void MintSugarBagBlocker::OnBoardBuilt() {
  if (Mono()) ShowShape();
}

void MintSugarBagBlocker::OnShown() { ShowShape(); }

// The icons are those of a straight piece, the wrapped end, a corner and the open end.
void MintSugarBagBlocker::ShowShape() {
  const MintSugarBagBlocker *before = Neighbour(true), *next = Neighbour(false);
  const PathPiece piece = PieceBetween(before ? WayTo(*SelfTiled, *before->SelfTiled) : Direction::None,
                                       next ? WayTo(*SelfTiled, *next->SelfTiled) : Direction::None);
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, before ? int(piece.shape) : 3));
  Mono()->GetNode().SetLocalAngle(piece.angle);
}

Blocker* MintSugarBagBlocker::DestroyStage(Tiled* /*tiled*/) {
  ResetMarkMatch();
  Head().CheckPop();
  return this;
}

void MintSugarBagBlocker::CheckPop() {
  if (IsTabDestroy || !Level().IsTriggerImmediateEffect()) return;
  IsTabDestroy = true;
  PopOnto(SpoutTargets(CantAsBlockerTargetType::MintSugarBag)
              .Choose(PopCountOf(Id(), GetStyle().NormalPopCount)));
}

void MintSugarBagBlocker::OnPlayPopSuccessEffect() {
  PlayCrushParticle(true);
  SetActive(false);
  MintSugarBagBlocker* next = Neighbour(false);
  if (next && next->Mono()) next->ShowShape();
}

// A mint has a colour: it may complete a line where it lands.
void MintSugarBagBlocker::OnPopSucCallBack(Tiled& tiled, int childId) {
  SpoutBaseBlocker::OnPopSucCallBack(tiled, childId);
  if (tiled.CanMoveBlocker) tiled.CanMoveBlocker->DelayCheck(kMatches);
}

}  // namespace board
