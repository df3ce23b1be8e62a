/*
 * Counts crushed pieces into an obstacle and flies their pictures there. TryCollect books a piece
 * as soon as it accepts it: the obstacle's own count and the level's count for the colour change
 * at once, while the picture is still on its way. m_flying bridges that gap, so the number shown
 * and the end of the collecting follow the landings instead. One hold on falling is taken with the
 * first flight and given back when the last one lands, unless that landing fills the obstacle and
 * OnFull takes over.
 */
#include "board/blockers/core/CollectorBlocker.h"

#include <algorithm>

#include "board/blockers/core/AnchorRecord.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/single/JellyMonsterBlocker.h"
#include "board/flights/FlightCurve.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr float kSpeed = 14, kLeastTime = 0.85f;  // of a piece on its way: units a second, seconds
constexpr int kPieceIcons = 30000;                // and the id of the piece

}  // namespace

void CollectorBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledBlocker::OnCreated(saved);
  m_isRestored = saved;
  // A restored obstacle keeps the count that goes through Remember. Flights aren't remembered, so
  // m_flying starts at 0 either way.
  if (!saved) m_alreadyCollectCount = 0;
  m_flying = 0;
  const int count = CountInLevel();
  m_collectCount = count > 0 ? count : UsualCount();
  ShowAnew();
  Level().Map().AddCollector(*this, int(Rank()));
}

// Others is 4, so a record with Index 2 gives rank 6. Without a record the rank is Others itself,
// the same as with Index 0.
CollectorRank CollectorBlocker::RankInLevel() const {
  const auto* record = FindRecord(Level().CurrentLevelScriptableData->GenericObstacleDataList, SelfTiled);
  return CollectorRank(int(CollectorRank::Others) + (record ? record->Index : 0));
}

int CollectorBlocker::CountInLevel() const { return PopCountOf(Id(), 0); }

void CollectorBlocker::ShowWants(int count) {
  if (!Mono()) return;
  Mono()->SetPartText("Count", std::to_string(count));
  Mono()->SetPartIcon("Wants", kPieceIcons + Color());
}

// By now it has its colour.
void CollectorBlocker::LayOver(Tiled& anchor) {
  MultiTiledBlocker::LayOver(anchor);
  Want(NeedCollectCount());
}

void CollectorBlocker::Want(int count) {
  Level().CollectColorCount[Color()] += count;
  if (ProgressSteering* steering = Steered()) steering->OnColorWanted();
}

// Spawners that give its colour have more to give.
void CollectorBlocker::OnBoardBuilt() {
  if (!m_isRestored) AddToStocks(Color(), NeedCollectCount());  // a restored stock counts it already
}

// For a kind's OnFull: the landing that calls it returns without giving the hold back, so it is
// released here, once the new want is booked.
void CollectorBlocker::CollectAgain(int count) {
  m_alreadyCollectCount = 0;
  m_collectCount = count;
  Want(count);
  m_hold.Release();
}

void CollectorBlocker::Remember(BlockerMemory& memory) { memory("CollectCount", m_alreadyCollectCount); }

bool CollectorBlocker::Takes(const Blocker& piece) const {
  return (piece.IsBaseBlocker() || IsChameleon(piece.Id())) && piece.Color() == Color();
}

// Whatever lies over it keeps it from eating.
bool CollectorBlocker::TryCollect(Blocker& piece) {
  // The need already leaves out pieces in the air: with 3 wanted and 3 flying, a fourth is refused
  // although the number shown isn't 0 yet.
  if (IsGone() || NeedCollectCount() < 1 || !SelfTiled || !Takes(piece)) return false;
  Blocker* first = SelfTiled->MatchBlocker();
  if (!first || &first->Entity() != this) return false;

  ++m_alreadyCollectCount;
  --Level().CollectColorCount[Color()];
  // Without immediate effects the piece is only counted: no hold, no flight, and no OnCollected or
  // OnFull from here.
  if (!Level().IsTriggerImmediateEffect()) return true;
  if (!m_hold) m_hold = FallingHold::Take();
  ++m_flying;
  // Usual time: 28 units at 14 a second take 2 seconds; 7 units would take 0.5 and are raised to
  // 0.85.
  CollectData flight{
      .StartPos = piece.Position(),
      .EndPos = Position(),
      .CBTime = std::max(engine::Distance(piece.LocalPosition(), LocalPosition()) / kSpeed, kLeastTime),
      .MaxScale = 0,
      .FinalScale = 0.7f,
      .SortLayer = 1,
      .CurveType = CollectCurveType::enObstacleCollectElement};
  // Has to come before the timer below, which reads the wait, the time and the end that a kind may
  // change here.
  SetFlight(flight);
  Later(flight.WaitTime + FlightCurve(flight, flight.CBTime).Seconds(), [this, lands = flight.EndPos] {
    if (TiledMapMono* board = Level().Map().Mono())
      board->ShowEffect("CollectedItemLands", lands - Level().Map().Position());
    // Pieces in the air still count as missing: with a need of 0 and three flying, this landing
    // reports 0 + 2.
    OnCollected(NeedCollectCount() + --m_flying);
    if (m_flying > 0) return;
    if (NeedCollectCount() < 1) return OnFull();
    m_hold.Release();
  });
  TiledMapMono* view = Level().Map().Mono();
  if (view && piece.Mono()) view->Fly(piece.Mono()->Picture(), std::move(flight));
  return true;
}

void CollectorBlocker::FlyOneByOne(CollectData& flight) {
  constexpr float kNear = 2, kFromNear = 0.2f, kFromAfar = 0.4f;
  flight.CBTime = engine::Distance(flight.StartPos, flight.EndPos) < kNear ? kFromNear : kFromAfar;
  // A turn of 2 waits 0.01 + 0.03 * 2 = 0.07 seconds.
  flight.WaitTime = 0.01f + 0.03f * float(Level().TakeCollectWaitFlyTime());
  flight.CurveType = CollectCurveType::enPicnicBasket;
  flight.MaxScale = flight.FinalScale = 1;
}

std::vector<Tiled*> CollectorBlocker::PiecesToCollect() const {
  std::vector<Tiled*> tileds = Level().Map().GetTiledsByBaseID(Color(), false);
  // Cells that are a target already are left out, so that two planes don't go for one piece.
  std::erase_if(tileds, [](const Tiled* tiled) { return tiled->IsSquareTarget(); });
  return tileds;
}

// With too few pieces on the board, one that spits more of them helps most.
std::vector<Tiled*> CollectorBlocker::SquareTargets() const {
  std::vector<Tiled*> pieces = PiecesToCollect();
  // With 8 wanted and 5 pieces free, monsters of the colour come first; the 5 are given only if no
  // monster fits.
  if (int(pieces.size()) >= NeedCollectCount()) return pieces;
  std::vector<Tiled*> monsters;
  for (const auto& tiled : Level().Map().TiledArray()) {
    const auto* monster = dynamic_cast<const JellyMonsterBlocker*>(tiled->MiddleBlocker());
    if (monster && monster->GetJellyMonsterColor() == Color() && monster->PopTiledList.empty() &&
        !tiled->IsSquareTarget()) {
      monsters.push_back(tiled.get());
    }
  }
  return monsters.empty() ? pieces : monsters;
}

}  // namespace board
