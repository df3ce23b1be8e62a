/*
 * Keeps a stone of several cells under a layer of coins and sends it off when its hits run out.
 * The id selects size and signs from kKinds, and a fresh stone takes its sign from the level or at
 * random. LayOver puts the coins on the parts' cells. DecrHP counts down and starts LiftOff, while
 * RealDestroyComSelf works through the coins instead of the stone.
 */
#include "board/blockers/multi/SacredStoneBlocker.h"

#include "board/blockers/core/AnchorRecord.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundStoneFlies = 702, kVibrateLift = 142;
constexpr int kSignIcons = 31342;
constexpr float kLifts = 0.5f;  // seconds

// By the size of the stone: its cells, and which signs are carved into it.
struct Kind {
  int rows, cols, firstSign, lastSign;
};
// Indexed by the distance from sacred_stone_a_id, so the order must match the ids: the fifth id is
// 4 x 2 with sign 5 or 6. An id that is no sacred stone gets the first entry.
constexpr Kind kKinds[] = {{2, 1, 0, 2}, {1, 2, 0, 2}, {3, 1, 3, 4},
                           {1, 3, 3, 4}, {4, 2, 5, 6}, {2, 4, 5, 6}};

const Kind& KindOf(int id) { return kKinds[IsSacredStone(id) ? id - BlockerID::sacred_stone_a_id : 0]; }

}  // namespace

MultiTiledBlocker::Area SacredStoneBlocker::GetArea() const { return {KindOf(Id()).rows, KindOf(Id()).cols}; }

void SacredStoneBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledBlocker::OnCreated(saved);
  // LayOver reads this flag to decide whether to add coins.
  m_isRestored = saved;
  if (saved) return;
  const auto* record = FindRecord(Level().CurrentLevelScriptableData->GenericObstacleDataList, SelfTiled);
  m_startImageIndex = record ? record->StartRandomIndex : -1;
  // A missing record or a negative index means a random sign. The upper bound is exclusive, hence
  // the + 1: a 2 x 1 stone draws from 0 to 2.
  if (m_startImageIndex < 0)
    m_startImageIndex = Level().RandomRange(KindOf(Id()).firstSign, KindOf(Id()).lastSign + 1);
  ShowAnew();
}

void SacredStoneBlocker::Remember(BlockerMemory& memory) { memory("ImageIndex", m_startImageIndex); }

void SacredStoneBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  AddCom<MultiTiledNotDestroyableComBlocker>(tiled);
}

// A restored board has its coins already.
void SacredStoneBlocker::LayOver(Tiled& anchor) {
  MultiTiledBlocker::LayOver(anchor);
  if (m_isRestored) return;
  for (const MultiTiledComBlocker* part : SelfComList()) {
    Tiled* tiled = part->SelfTiled;
    tiled->AddBlocker(BlockerManager::Instance().Build(BlockerID::sacred_stone_coin_id, tiled));
  }
}

void SacredStoneBlocker::OnShown() {
  const Area area = GetArea();
  Mono()->ChangeSortLayerOrder(0);
  Mono()->StretchPart("Stone", {float(area.cols) * Tiled::WIDTH, float(area.rows) * Tiled::HEIGHT});
  Mono()->ShowIcon(kSignIcons + m_startImageIndex);
}

void SacredStoneBlocker::DecrHP() {
  MultiTiledBlocker::DecrHP();
  SetMarkMatch(false);
  // Reaching zero is not enough: the stone lifts off here only if it is not gone and the level
  // lets effects trigger at once.
  if (CurHP < 1 && !IsGone() && Level().IsTriggerImmediateEffect()) LiftOff();
}

void SacredStoneBlocker::RealDestroyComSelf() {
  if (IsGone()) return;
  std::vector<Tiled*> tileds;
  // The cells are copied first, so the loop that destroys coins does not depend on SelfComList
  // staying unchanged meanwhile.
  for (const MultiTiledComBlocker* part : SelfComList()) tileds.push_back(part->SelfTiled);
  for (Tiled* tiled : tileds) {
    Blocker* coin = tiled ? tiled->TopBlocker() : nullptr;
    // Only a coin on top is touched. If OnRealDestroy returns nothing, the coin is taken off the
    // cell here.
    if (coin && IsSacredStoneCoin(coin->Id()) && !coin->OnRealDestroy(tiled))
      tiled->RemoveBlocker(coin, false);
  }
}

void SacredStoneBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  flight.CollectObj = Mono()->CopyToFly("", "");
}

void SacredStoneBlocker::LiftOff() {
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  Level().Stage().Vibrate(kVibrateLift);
  // The sort layer changes before the animation starts, and the stone stays until End, half a
  // second later.
  if (Mono()) Mono()->ChangeSortLayer("Effect");
  PlayCommonAnimation("ele_anim_SacredStone_stone");
  Later(kLifts, [this] {
    Level().Stage().PlayLimitSound(kSoundStoneFlies);
    End();
  });
}

}  // namespace board
