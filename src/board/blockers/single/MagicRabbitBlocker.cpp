/*
 * Sends a rabbit after a move to the cell where it can lay the most cards, and replaces it there
 * by a newly created one. OnMoveCounted picks the target and calls Leave, whose timers end in
 * Respawn; the newborn's Arrive then thickens old cards, lays new ones and later settles. The
 * rabbits share one SpreadSession with the card budget and the cells already taken, so every
 * OnMoveBegins has to run before the first OnMoveCounted. From Leave to Settle, apart from the
 * handover in Respawn, the target cell is marked as an obstruction and reserved.
 */
#include "board/blockers/single/MagicRabbitBlocker.h"

#include <algorithm>
#include <cstdlib>

#include "board/blockers/single/MagicRabbitGroundBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundAppears = 20043, kSoundVanishes = 20044, kSoundCards = 20048;
constexpr float kLeavesCell = 0.25f, kVanishes = 0.5f, kAppears = 0.6f;  // seconds
constexpr int kCardsInMove = 24, kReach = 2;

// Of one move, for all rabbits together.
struct SpreadSession {
  int Remain = kCardsInMove;  // cards that may still be laid
  int PendingCount = 0;       // rabbits that are on their way
  std::set<int> Reserved;     // cells that get none any more

  // Rounded up, so that nothing is left over: 10 cards for three rabbits give 4, then 3 of the 6
  // that remain, then 3. PendingCount still includes the asking rabbit, as Respawn lowers it after
  // Arrive.
  int TakeShare() const { return PendingCount < 2 ? Remain : (Remain + PendingCount - 1) / PendingCount; }
};
SpreadSession& Session() { return Level().Shared<SpreadSession>(); }

MagicRabbitGroundBlocker* CardOn(const Tiled& tiled) {
  auto* card = dynamic_cast<MagicRabbitGroundBlocker*>(tiled.BottomBlocker());
  return card && !card->IsGone() ? card : nullptr;
}

// Ring by ring around the origin; those that get a new card, at most so many.
std::vector<Tiled*> CellsForCards(const Tiled& origin, int quota) {
  std::vector<Tiled*> cells;
  for (int ring = 0; ring <= kReach; ++ring) {
    for (int row = -ring; row <= ring; ++row) {
      for (int col = -ring; col <= ring; ++col) {
        // Skips the inner cells, which smaller rings have already covered; the quota is thus
        // filled from the nearest cells outwards.
        if (std::max(std::abs(row), std::abs(col)) != ring || int(cells.size()) >= quota) continue;
        Tiled* tiled = Level().Map().GetTiled(origin.Row() + row, origin.Col() + col);
        if (!tiled || !tiled->IsValidTiled() || CardOn(*tiled) || !tiled->IsValidToPopBottomBlocker())
          continue;
        // The origin is let through because Leave has reserved it as the rabbit's own target.
        if (ring == 0 || !Session().Reserved.contains(tiled->Guid())) cells.push_back(tiled);
      }
    }
  }
  return cells;
}

void ThickenCards(const Tiled& origin) {
  for (int row = -kReach; row <= kReach; ++row) {
    for (int col = -kReach; col <= kReach; ++col) {
      const Tiled* tiled = Level().Map().GetTiled(origin.Row() + row, origin.Col() + col);
      if (MagicRabbitGroundBlocker* card = tiled ? CardOn(*tiled) : nullptr) card->UpgradeToTwoLayers();
    }
  }
}

// How long the last of them flies.
float LayCards(const Tiled& origin, const std::vector<Tiled*>& cells) {
  float seconds = 0;
  for (Tiled* tiled : cells) {
    Session().Reserved.insert(tiled->Guid());
    tiled->UpdateToSpecial(BlockerID::magic_rabbit_ground_b_id, {.playRebound = false, .needTarget = false});
    MagicRabbitGroundBlocker* card = CardOn(*tiled);
    if (!card) continue;
    // Each new card is one more to collect, so the target grows with it.
    Level().Map().ChangeTargetCount(BlockerID::magic_rabbit_ground_a_id, 1);
    seconds = std::max(seconds, card->FlyFromOrigin(origin));
  }
  if (!cells.empty()) Level().Stage().PlayLimitSound(kSoundCards);
  return seconds;
}

bool CanStandOn(const Tiled& tiled) {
  if (!tiled.IsValidTiled() || !CardOn(tiled) || Level().IsSelected(tiled) ||
      !tiled.IsValidToPopBottomBlocker() || tiled.MiddleBlocker()) {
    return false;
  }
  return !tiled.CanMoveBlocker || TiledMap::CheckTiledCanMoveByType(&tiled, BlockType::BaseBlock);
}

}  // namespace

void MagicRabbitBlocker::Reborn(int id, int parent) {
  ObstacleBlocker::Reborn(id, parent);
  m_isStepValid = m_isMoving = m_holdObstruction = false;
  m_markedTiled = nullptr;
}

void MagicRabbitBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  Mono()->ChangeSortLayerOrder(900 + SelfTiled->Guid());
  Mono()->PlayLoop("magicrabbit_idle");
}

// --- the move ---

void MagicRabbitBlocker::OnMoveBegins() {
  // A rabbit born later in the move has false here from Reborn, so it doesn't jump again in the
  // same move.
  m_isStepValid = !m_isMoving && !SelfTiled->TopBlocker() && !SelfTiled->TopTopBlocker();
  Session().Remain = kCardsInMove;
  Session().Reserved.clear();
}

void MagicRabbitBlocker::OnMoveCounted(bool) {
  const bool isFree = m_isStepValid && !IsGone() && !SelfTiled->TopBlocker() && !SelfTiled->TopTopBlocker();
  if (!isFree || !Level().Map().CheekLevelHaveTarget(BlockerID::magic_rabbit_ground_a_id)) return;
  if (Tiled* target = ChooseTarget()) Leave(*target);
}

// Where it can lay most; without another cell it comes back to its own.
Tiled* MagicRabbitBlocker::ChooseTarget() const {
  std::vector<Tiled*> best;
  size_t most = 0;
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (tiled.get() == SelfTiled || Session().Reserved.contains(tiled->Guid()) || !CanStandOn(*tiled))
      continue;
    const size_t count = CellsForCards(*tiled, kCardsInMove).size();
    // Only a strictly better count drops the earlier cells: counts of 5, 8 and 8 leave the two
    // eights to be drawn from.
    if (best.empty() || count > most) best.clear();
    most = std::max(most, count);
    if (count == most) best.push_back(tiled.get());
  }
  if (!best.empty()) return best[size_t(Level().RandomRange(0, int(best.size())))];
  return CardOn(*SelfTiled) && !Level().IsSelected(*SelfTiled) ? SelfTiled : nullptr;
}

void MagicRabbitBlocker::Leave(Tiled& target) {
  m_isStepValid = false;  // once in a move
  m_isMoving = true;
  m_hold = FallingHold::Take();
  ++Session().PendingCount;
  // No other rabbit may choose either cell, or lay a card there, in this move.
  Session().Reserved.insert({target.Guid(), SelfTiled->Guid()});
  MarkTiled(target);
  Level().Stage().PlayLimitSound(kSoundVanishes);
  PlayCommonAnimation("magicrabbit_vanishes");
  Later(kLeavesCell, [this] { SelfTiled->RemoveBlocker(this, true); });
  Later(kVanishes, [this] { Respawn(); });
}

// Another rabbit comes out there, and this one is gone for good.
void MagicRabbitBlocker::Respawn() {
  Tiled &old = *SelfTiled, &target = *m_markedTiled;
  // Lifts the mark before the new rabbit is put in; its Arrive marks the cell again and must find
  // the flag as it was before.
  UnmarkTiled();
  Blocker* born =
      target.UpdateToSpecial(Id(), {.playRebound = false, .needTarget = false, .needFalling = false});
  if (auto* rabbit = dynamic_cast<MagicRabbitBlocker*>(born)) rabbit->Arrive();
  --Session().PendingCount;
  m_isMoving = false;
  ImediateDestroyWithoutOther(false);
  old.CheckTriggerFall(true);
  for (Direction way : {Direction::Left, Direction::Right}) {
    if (Tiled* beside = target.Neighbor(way)) beside->CheckTriggerFall(true);
  }
}

void MagicRabbitBlocker::Arrive() {
  m_isMoving = true;
  m_hold = FallingHold::Take();
  MarkTiled(*SelfTiled);
  Level().Stage().PlayLimitSound(kSoundAppears);
  PlayCommonAnimation("magicrabbit_appears");
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowEffect("MagicRabbitBlock_appear", LocalPosition());
  ThickenCards(*SelfTiled);
  const std::vector<Tiled*> cells = CellsForCards(*SelfTiled, Session().TakeShare());
  Session().Remain -= int(cells.size());
  // Cards fly at most two cells, 0.32 s, so the 0.6 s of the appearance decide how long it stays
  // busy.
  Later(std::max(LayCards(*SelfTiled, cells), kAppears), [this] { Settle(); });
}

void MagicRabbitBlocker::Settle() {
  m_isMoving = false;
  UnmarkTiled();
  m_hold.Release();
  if (Mono()) Mono()->PlayLoop("magicrabbit_idle");
}

// --- the cell that it keeps from others meanwhile ---

void MagicRabbitBlocker::MarkTiled(Tiled& tiled) {
  m_markedTiled = &tiled;
  // Remembers whether the flag was set here, so that UnmarkTiled leaves an obstruction that was
  // there before in place.
  m_holdObstruction = !tiled.IsObstructionBlock;
  tiled.IsObstructionBlock = true;
  Level().Reserve(tiled);
}

void MagicRabbitBlocker::UnmarkTiled() {
  // Emptying the pointer first makes a second call do nothing, as when OnDestroyObj follows
  // Respawn or Settle.
  Tiled* tiled = std::exchange(m_markedTiled, nullptr);
  if (!tiled) return;
  if (m_holdObstruction) tiled->IsObstructionBlock = false;
  Level().Release(*tiled);
}

void MagicRabbitBlocker::OnDestroyObj(bool isQuit) {
  // A rabbit destroyed on its way would otherwise leave the cell blocked.
  UnmarkTiled();
  ObstacleBlocker::OnDestroyObj(isQuit);
}

}  // namespace board
