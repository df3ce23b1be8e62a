/*
 * Shows the four stages of the chest and sets up its flight. The tables are indexed by the hits
 * that are left after a hit, so CurHP has to be lowered before DestroyCom runs. RealDestroyCom
 * brings it down to zero itself and then takes the same way out.
 */
#include "board/blockers/multi/TridentVaultBlocker.h"

#include <algorithm>

#include "board/blockers/core/StageIcon.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kStages = 4;

// By the hits that are left.
constexpr int kSounds[] = {20019, 20018, 20017, 20016};
constexpr const char* kUpright[] = {"TridentVaultVertical3to4", "TridentVaultVertical2to3",
                                    "TridentVaultVertical1to2", "TridentVaultVertical0to1"};
constexpr const char* kLying[] = {"TridentVaultTraverse3to4", "TridentVaultTraverse2to3",
                                  "TridentVaultTraverse1to2", "TridentVaultTraverse0to1"};

}  // namespace

void TridentVaultBlocker::OnShown() {
  MultiTiledBlocker::OnShown();
  // Four hits left give stage 0 and one gives stage 3; the clamp keeps the last picture at zero.
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, kStages - std::clamp(CurHP, 1, kStages)));
}

void TridentVaultBlocker::PlayDestroyParticle() const {
  TiledMapMono* board = Level().Map().Mono();
  // After the first hit CurHP is 3, which picks the 0to1 effect; at 0 it is 3to4.
  const int stage = std::clamp(CurHP, 0, kStages - 1);
  if (board) board->ShowEffect((IsVertical() ? kUpright : kLying)[stage], LocalPosition());
}

Blocker* TridentVaultBlocker::DestroyCom(MultiTiledComBlocker& part) {
  ShowAnew();
  PlayCommonAnimation("ele_anim_TridentVault_shake");
  Level().Stage().PlayLimitSound(kSounds[std::clamp(CurHP, 0, kStages - 1)]);
  PlayDestroyParticle();
  return EndOrTakeMore(part, CurHP < 1);
}

Blocker* TridentVaultBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  // Shows the stages that are skipped: with 2 hits left, those of 1 and 0. DestroyCom then finds
  // CurHP below 1 and ends the chest.
  while (CurHP > 0) {
    --CurHP;
    PlayDestroyParticle();
  }
  return DestroyCom(part);
}

// A lying one turns upright on its way.
void TridentVaultBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  constexpr float kUnitsEachSecond = 13;
  flight.CurveType = CollectCurveType::enTridentVaultCollect;
  // A way of 10 units takes about 0.77 seconds; below 7.15 units it is 0.55, and above 13 it is 1.
  flight.CBTime = std::clamp((flight.EndPos - flight.StartPos).Length() / kUnitsEachSecond, 0.55f, 1.0f);
  flight.StartDir = {0, 0, IsVertical() ? 0.0f : 90.0f};
  flight.ShadowColor = {0, 0, 0, 0.298f};
}

}  // namespace board
