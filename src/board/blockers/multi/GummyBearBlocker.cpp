#include "board/blockers/multi/GummyBearBlocker.h"

#include "board/LevelContext.h"
#include "board/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundJumps = 124;
constexpr float UP_CLIP_TIME = 1.1f, UP_ROTATE_CLIP_TIME = 1.25f;  // seconds
constexpr int kUnderIce = -30;

}  // namespace

void GummyBearBlocker::OnCreated(const config::LevelBlockData* saved) {
  m_isRestored = saved != nullptr;
  m_effData = {};
  MultiTiledBlocker::OnCreated(saved);
}

MultiTiledBlocker::Area GummyBearBlocker::GetArea() const {
  constexpr Area kUpright[] = {{2, 1}, {4, 2}, {6, 3}};
  const Area area = kUpright[(Id() - BlockerID::gummy_bear_a_id) / 2];
  return IsLying() ? Area{area.cols, area.rows} : area;
}

// Where the ice is gone already, that part of the bear is too.
void GummyBearBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  const Blocker* floor = tiled.BottomBlocker();
  if (m_isRestored && !(floor && IsBearIce(floor->Id()))) return;
  AddCom<GummyBearComBlocker>(tiled);
  if (!floor) tiled.AddBlocker(BlockerManager::Instance().Build(BlockerID::bear_top_ice_b_id, &tiled));
}

void GummyBearBlocker::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  Mono()->ChangeSortLayer("BlockBottom");
  Mono()->ChangeSortLayerOrder(kUnderIce);
}

void GummyBearBlocker::DecrHP() {
  Blocker::DecrHP();
  BufCount = 0;
  SetMarkMatch(false);
  if (CurHP < 1) DestroySelf();
}

void GummyBearBlocker::DestroySelf() {
  if (IsGone() || !Level().IsTriggerImmediateEffect()) return;
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  ChangeSortLayer("Effect");
  PlayCommonAnimation("ele_anim_gummybear");
  Level().Stage().PlaySound(kSoundJumps, true);
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("GummybearEffect", LocalPosition());
  if (!IsSpecial()) return Later(IsLying() ? UP_ROTATE_CLIP_TIME : UP_CLIP_TIME, [this] { End(); });
  EffectController& blast = EffectControllerFactory::PopController([this] { End(); });
  blast.CreateEffect(EffectType::GummyBear, SelfTiled, m_effData, {.piece = this});
  blast.Execute();
}

void GummyBearComBlocker::DecrHP() {
  MultiTiledBlocker* bear = Owner();
  if (!bear || !SelfTiled) return;
  RemoveCom(false);
  bear->DecrHP();
}

}  // namespace board
