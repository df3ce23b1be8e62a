/*
 * Runs a piece that lies under ice and leaves once all its ice is gone. Each covered cell gets a
 * part; a hit on the part removes it and passes one hit on to the whole. The last hit leads to
 * DestroySelf, which plays a clip or sets off a blast and then ends the piece.
 */
#include "board/blockers/multi/GummyBearBlocker.h"

#include <cmath>

#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundBearJumps = 124;
constexpr float UP_CLIP_TIME = 1.1f, UP_ROTATE_CLIP_TIME = 1.25f;  // seconds
constexpr int kUnderIce = -30;
constexpr float kDrawnCells = 2;  // along each side of the pictures of things

}  // namespace

void GummyBearBlocker::OnCreated(const config::LevelBlockData* saved) {
  // GenerateMultiTiledComBlocker reads this flag, so it is set before the base class takes over.
  m_isRestored = saved != nullptr;
  m_effData = {};
  MultiTiledBlocker::OnCreated(saved);
}

// 9 hits make a square of 3 by 3. Rounding keeps a root that comes out slightly low from losing a
// row.
int GummyBearBlocker::GetPitySquareSize() const { return int(std::lround(std::sqrt(TableData().data.HP))); }

MultiTiledBlocker::Area GummyBearBlocker::GetArea() const {
  if (IsPitySquare()) return {GetPitySquareSize(), GetPitySquareSize()};
  constexpr Area kUpright[] = {{2, 1}, {4, 2}, {6, 3}};
  // Rows come first. Ids go in pairs of one size: offsets 0 and 1 give 2 by 1, 4 and 5 give 6 by
  // 3. Lying ones swap the two numbers.
  const Area area = kUpright[(Id() - BlockerID::gummy_bear_a_id) / 2];
  return IsLying() ? Area{area.cols, area.rows} : area;
}

// Where the ice is gone already, that part of the bear is too.
void GummyBearBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  const Blocker* floor = tiled.BottomBlocker();
  if (m_isRestored && !(floor && IsBearIce(floor->Id()))) return;
  AddCom<GummyBearComBlocker>(tiled);
  const int ice = IsPitySquare() ? BlockerID::bear_top_ice_a_id : BlockerID::bear_top_ice_b_id;
  // New ice is laid only on a cell without a floor; a restored cell that gets this far has its ice
  // already.
  if (!floor) tiled.AddBlocker(BlockerManager::Instance().Build(ice, &tiled));
}

void GummyBearBlocker::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  if (IsPitySquare()) Mono()->SetIconScale(float(GetPitySquareSize()) / kDrawnCells);
  Mono()->ChangeSortLayer("BlockBottom");
  Mono()->ChangeSortLayerOrder(kUnderIce);
}

void GummyBearBlocker::DecrHP() {
  Blocker::DecrHP();
  BufCount = 0;
  // Cleared so that another piece of ice broken in the same move still counts.
  SetMarkMatch(false);
  if (CurHP < 1) DestroySelf();
}

void GummyBearBlocker::DestroySelf() {
  if (IsGone() || !Level().IsTriggerImmediateEffect()) return;
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  ChangeSortLayer("Effect");
  PlayCommonAnimation("ele_anim_gummybear");
  Level().Stage().PlayLimitSound(kSoundBearJumps);
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("GummybearEffect", LocalPosition());
  // Ordinary pieces end with their clip. Special ones end when the blast reports back, and the
  // reference is checked because the bear may be gone by then.
  if (!IsSpecial()) return Later(IsLying() ? UP_ROTATE_CLIP_TIME : UP_CLIP_TIME, [this] { End(); });
  EffectController& blast = EffectControllerFactory::PopController([self = BlockerRefTo(this)] {
    if (self) self->End();
  });
  blast.CreateEffect(EffectType::GummyBear, SelfTiled, m_effData, {.piece = this});
  blast.Execute();
}

// As large as it lay there, then it shrinks into the panel.
void GummyBearBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  if (!IsPitySquare()) return;
  // A square of 3 cells starts at 3 / 2 = 1.5, swells to 1.8 and ends at 0.5.
  flight.OrginScaleX = flight.OrginScaleY = float(GetPitySquareSize()) / kDrawnCells;
  flight.MaxScale = flight.OrginScaleX * 1.2f;
  flight.FinalScale = 1 / kDrawnCells;
}

void GummyBearComBlocker::DecrHP() {
  // The owner is fetched before the part is removed, as it still has to take the hit afterwards.
  MultiTiledBlocker* bear = Owner();
  if (!bear || !SelfTiled) return;
  RemoveCom(false);
  bear->DecrHP();
}

}  // namespace board
