/*
 * Takes a level from a cleared board to the next in a chain of timer callbacks. LeaveBoard starts
 * it, with rounds of clearing where ducks were wanted; GoOn then explodes the wall or waits for
 * ducks on their way. Change takes a picture of the old board, opens the next in the same map and
 * steps the picture until Settle gives the board back to play. The preview before the first move
 * runs on the same timer, and InMapChanging marks both.
 */
#include "board/multiboard/MultiBoardScrollHelper.h"

#include <algorithm>

#include "board/blockers/core/water/DuckWaterSpreadManager.h"
#include "board/map/BoardRecord.h"
#include "board/map/LevelContext.h"
#include "board/moves/FSM.h"
#include "board/multiboard/BoardHandover.h"
#include "board/multiboard/DuckMultiBoardProgressController.h"
#include "board/multiboard/IntroBoardPreviewPresentation.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "board/multiboard/RetainedBoardScrollPresentation.h"
#include "board/multiboard/VisualFallSimulator.h"
#include "config/level/TargetData.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

using config::LevelScriptableData;

constexpr float PreScrollDamageTickIntervalSeconds = 0.3f, PreloadLeadDelaySeconds = 0.5f;
// After that many rounds LeaveBoard moves on with whatever still stands, so such an obstacle can't
// hold up the level.
constexpr int kMostClearings = 30;  // some obstacles come back again and again

bool WantsDucks(const LevelScriptableData& board) {
  return std::any_of(board.targetList.begin(), board.targetList.end(),
                     [](const auto& target) { return IsDuck(target.type); });
}

// The water for the next board comes with the rows that stay. Sand may keep it from them, though all ducks are home.
bool IsWaterShutOut(const LevelContext& level) {
  // Needs a next board. With last row 8 and 2 rows kept, water that reaches row 6 at the deepest
  // is shut out, while row 7 is among those that stay. Without any water deepest remains -1 and
  // the answer is no.
  int lastRow = 0, deepest = -1;
  for (const auto& tiled : level.Map().TiledArray()) {
    if (tiled->IsValidTiled()) lastRow = std::max(lastRow, tiled->Row());
    const Blocker* floor = tiled->BottomBlocker();
    if (floor && IsDuckWater(floor->Id())) deepest = std::max(deepest, tiled->Row());
  }
  const int kept =
      MultiBoardLevelDataUtility::GetTopRetainedRows(*level.CurrentLevelScriptableData->NextLevelData);
  return deepest >= 0 && deepest <= lastRow - kept;
}

bool ClearSand(const TiledMap& map) {
  bool isCleared = false;
  for (const auto& tiled : map.TiledArray()) {
    // Goes over a copy, since blockers are erased from the list itself on the way.
    for (Blocker* blocker : std::vector(tiled->BlockerList)) {
      if (!IsDuckSand(blocker->Id()) || blocker->IsGone()) continue;
      if (!blocker->OnRealDestroy(tiled.get())) std::erase(tiled->BlockerList, blocker);
      isCleared = true;
    }
  }
  return isCleared;
}

}  // namespace

MultiBoardScrollHelper::MultiBoardScrollHelper(LevelContext& level) : m_level(level) {}
MultiBoardScrollHelper::~MultiBoardScrollHelper() = default;

bool MultiBoardScrollHelper::HasWall(const LevelScriptableData& board) {
  const LevelScriptableData* next = MultiBoardLevelDataUtility::GetBoardData(board, 1);
  // Index 1 counts from the given board, so this works anywhere in the chain. Ducks wanted here or
  // a shared row call for the scroll instead.
  return next && !WantsDucks(board) && MultiBoardLevelDataUtility::GetTopRetainedRows(*next) == 0;
}

void MultiBoardScrollHelper::OnBoardCreated() {
  auto ducks = std::make_unique<DuckMultiBoardProgressController>();
  // The level takes ownership; m_ducks only points to the same object and is set anew for each
  // board.
  m_ducks = ducks.get();
  m_level.SetDucks(std::move(ducks));
  m_clearings = 0;
  m_wall.Destroy();
  if (m_level.HasNextMap() && HasWall(*m_level.CurrentLevelScriptableData)) m_wall.Build(m_level.Map());
}

// One without ducks, between others that have some, is cleared from the start.
bool MultiBoardScrollHelper::IsBoardCleared() const {
  // Where ducks are wanted they alone decide, whatever other targets the board has.
  if (!m_level.HasNextMap() || m_level.State != CurLevelState::None) return false;
  const TiledMap& map = m_level.Map();
  return WantsDucks(*m_level.CurrentLevelScriptableData)
             ? DuckMultiBoardProgressController::CountRuntimeDucks(map) == 0
             : map.IsAllCollected();
}

bool MultiBoardScrollHelper::LeaveBoard() {
  m_level.InMapChanging = IsBoardCleared();
  if (!m_level.InMapChanging) return false;
  const bool isToBeCleared = WantsDucks(*m_level.CurrentLevelScriptableData) &&
                             m_clearings < kMostClearings &&
                             (m_level.Map().HasPreScrollCleanupTargets() || IsWaterShutOut(m_level));
  if (isToBeCleared) {
    m_timer.Start(PreScrollDamageTickIntervalSeconds, [this] { ClearAway(); });
  } else {
    GoOn();
  }
  return true;
}

// Once the board rests again, LeaveBoard is asked anew.
void MultiBoardScrollHelper::ClearAway() {
  ++m_clearings;
  TiledMap& map = m_level.Map();
  // Sand goes only in a round in which the damage hit nothing and the water is still shut out.
  const bool isCleared = map.TryApplyFullBoardDamage() || (IsWaterShutOut(m_level) && ClearSand(map));
  // If nothing was cleared, or the board doesn't start to settle, the change goes on from here
  // instead of waiting for another LeaveBoard.
  if (!isCleared || !FSM::Instance().StartDuckCollectionStabilization()) GoOn();
}

void MultiBoardScrollHelper::GoOn() {
  if (m_wall.IsBuilt()) return m_wall.Explode([this] { Change<VisualFallSimulator>(); });
  // The scroll rebuilds the map, so collections in flight are let finish first.
  m_timer.StartWhen([this] { return !m_ducks->IsCollecting(); },
                    [this] {
                      m_timer.Start(PreloadLeadDelaySeconds,
                                    [this] { Change<RetainedBoardScrollPresentation>(); });
                    });
}

// Whatever goes wrong with the picture, the next board comes.
template <class Picture>
void MultiBoardScrollHelper::Change() {
  const LevelScriptableData& next = *m_level.CurrentLevelScriptableData->NextLevelData;
  // The picture has to be made before OpenNextBoard, which replaces what stands in the map. If it
  // fails, m_change stays null, the first StepChange answers false and Settle follows.
  engine::Guarded("change of the board", [&] { m_change = std::make_unique<Picture>(m_level.Map(), next); });
  const MovableCarryPlan pieces = OpenNextBoard();
  engine::Guarded("change of the board", [&] {
    if (m_change) m_change->Begin(pieces);
  });
  m_timer.StartWhen([this] { return !StepChange(); }, [this] { Settle(); });
}

bool MultiBoardScrollHelper::StepChange() {
  // Stays false when Step throws, which ends the change instead of repeating the failure.
  bool goesOn = false;
  engine::Guarded("change of the board",
                  [&] { goesOn = m_change && m_change->Step(engine::Time::StepLength()); });
  return goesOn;
}

// One that can't be built ends the level here: the player has cleared all that there is.
MovableCarryPlan MultiBoardScrollHelper::OpenNextBoard() {
  TiledMap& map = m_level.Map();
  const int index = m_level.UnlockMapIndex;
  // This record, the duck count and the handover are all taken while the old board stands; the
  // record lets the catch below build it again.
  const BoardRecord before = RecordBoard(map);
  const config::TargetData* ducks = map.GetFistTargetDataById(BlockerID::duck_id);
  // The duck target runs through the whole level: with 3 still to come home, the next board starts
  // at 3, whatever its own data says.
  const int ducksLeft = ducks ? ducks->needCollect : 0;
  BoardHandover handover(map, *m_level.CurrentLevelScriptableData->NextLevelData);
  try {
    m_level.OpenBoard(index + 1, [&] {
      map.CreateFrom(handover);
      if (config::TargetData* here = map.GetFistTargetDataById(BlockerID::duck_id))
        here->needCollect = ducksLeft;
    });
  } catch (const std::exception& e) {
    core::DebugView::Assert(
        engine::Format("board {} of level {} can't be played: {}", index + 2, m_level.OpenLevel, e.what()));
    // Cuts the chain at the present board: if index is 0, board 2 has failed and one board
    // remains. The empty plan returned below carries no pieces.
    m_level.BoardCount = index + 1;
    m_level.OpenBoard(index, [&] { map.Create(&before); });
    return {};
  }
  core::EventDispatcher::Notify(event::OnNextBoardStands);
  return std::move(handover.Pieces);
}

void MultiBoardScrollHelper::Settle() {
  // First, because the picture's destructor puts the map at its final position; only then may play
  // go on.
  m_change.reset();
  m_level.InMapChanging = false;
  DuckWaterSpreadManager::Instance().RequestFullBoardCheck();
  FSM::Instance().StartDuckScrollStabilization();
}

void MultiBoardScrollHelper::OnQuit() {
  // Stopped before the rest, since its callbacks use m_change and m_preview.
  m_timer.Stop();
  m_change.reset();
  m_preview.reset();
  m_wall.Destroy();
  m_level.InMapChanging = false;
}

void MultiBoardScrollHelper::PreparePreview() {
  // Without a view, or if building fails, m_preview stays null: ShowPreview then does nothing and
  // PlayPreview calls its callback at once.
  if (!m_level.Map().Mono()) return;
  engine::Guarded("the preview of a level's boards",
                  [this] { m_preview = std::make_unique<IntroBoardPreviewPresentation>(m_level); });
}

void MultiBoardScrollHelper::ShowPreview() {
  if (!m_preview) return;
  m_level.InMapChanging = true;
  m_preview->Begin();
}

void MultiBoardScrollHelper::PlayPreview(std::function<void()> then) {
  if (!m_preview) return then();
  m_timer.StartWhen([this] { return !m_preview->Step(engine::Time::StepLength()); },
                    [this, then = std::move(then)] {
                      // Its destructor sets the map in place before the callback runs.
                      m_preview.reset();
                      m_level.InMapChanging = false;
                      then();
                    });
}

}  // namespace board
