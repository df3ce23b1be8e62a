/*
 * Leads a new player through the first moves of certain levels, step by step from a table.
 * OnLevelShown decides whether a guide is due and waits; once the board is stable ShowNext shows
 * the first step. The player's move closes the step, and when the board rests the next one
 * follows, until there is none or the board doesn't allow it, and End tidies up. m_state and
 * m_shown carry this: Showing with no step shown means that the board is still settling. MayMove
 * holds the player to the step shown, and ShowAMove borrows the same path for a single hint.
 */
#include "level/guides/NewbieGuideManager.h"

#include <algorithm>

#include "board/flights/CollectFlights.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/MatchTipsManager.h"
#include "level/guides/UICtrlNewGuide.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/UICtrlGame.h"
#include "player/User.h"

namespace level {
namespace {

using board::Tiled;
using core::EventDispatcher;
using engine::On;
using player::User;

// The row goes into x and the column into y, which is also how IsAt reads the table's positions.
engine::Vec2 CellOf(const Tiled& tiled) { return {float(tiled.Row()), float(tiled.Col())}; }

bool IsAt(const Tiled& tiled, engine::Vec2 cell) {
  return tiled.Row() == int(cell.x) && tiled.Col() == int(cell.y);
}

}  // namespace

NewbieGuideManager::NewbieGuideManager() {
  using namespace board::event;
  EventDispatcher::AddListener(OnTiledStabled, On<&NewbieGuideManager::OnBoardReady>(this));
  EventDispatcher::AddListener(OnOperationElement, On<&NewbieGuideManager::OnMoveBegins>(this));
  EventDispatcher::AddListener(OneStepHasStabled, On<&NewbieGuideManager::OnBoardRests>(this));
}

// Steps are counted from 1, so a level has a guide exactly when the table has its first step.
bool NewbieGuideManager::GetIsGuideLevel(int level) {
  return config::GameTable::NewbieGuideTableAsset.Lookup(NewbieGuideTable::Key(level, 1));
}

void NewbieGuideManager::Forget() {
  m_state = NewGuideState::Disable;
  m_shown = nullptr;
  m_move.reset();
  m_step = 0;
}

// May be called again for a new level: everything from the last one is dropped before the question
// is asked. Whether the guide was seen is kept by RealLevel, as End writes it, while the steps are
// looked up by GuideLevel.
void NewbieGuideManager::OnLevelShown() {
  Forget();
  User& user = User::Instance();
  const bool isSeen =
      std::find(user.NewGuid.begin(), user.NewGuid.end(), user.RealLevel()) != user.NewGuid.end();
  const bool isDue =
      !isSeen && user.CurPlayMode != player::PlayMode::Replay && GetIsGuideLevel(user.GuideLevel()) &&
      LevelManager::Instance().CurUseStep() < 1;  // else its board isn't the one that the guide knows
  // Set directly and without an event, so the first step's KeepBottomFree(true) finds nothing to
  // change, while End still announces that the panel is back.
  m_isBottomFree = isDue;
  if (!isDue) return;
  m_state = NewGuideState::Wait;
  user.LastGuideLevel = user.MaxLevel;  // the next ones are calm
}

// Picks a move from the board itself instead of the table and shows it as a step. Nothing happens
// when no move with exactly three shape pieces exists.
void NewbieGuideManager::ShowAMove() {
  constexpr int kSwipeHere = 910301, kThree = 3;
  auto moves = board::FindPossibleMoves(LevelManager::Instance().Map());
  std::erase_if(moves, [](const board::MatchTipsData& move) { return move.ShapeTileds.size() != kThree; });
  if (moves.empty()) return;
  const board::MatchTipsData& move = moves.front();
  const Tiled* target = move.Orign->Neighbor(move.TargetDirection);
  if (!target) return;
  std::vector<const Tiled*> light(move.ShapeTileds.begin(), move.ShapeTileds.end());
  light.push_back(move.Orign);
  // The step has to live in the member, because m_shown and the waiting task keep a pointer to it.
  // Its presence also tells Next that no step follows and End that no level was learnt.
  m_move = {.HandOriPos = CellOf(*move.Orign),
            .HandTarPos = CellOf(*target),
            .responseType = ResponseType::ResponseArea,
            .TextContentId = kSwipeHere};
  for (const Tiled* tiled : light) m_move->HandleBoxPosLst.push_back(CellOf(*tiled));
  m_state = NewGuideState::Showing;
  Show(*m_move);
}

// ---------------------------------------------------------------- step by step

void NewbieGuideManager::OnBoardReady() {
  // The board becomes stable many times in a level; just the first time after OnLevelShown starts
  // the guide.
  if (m_state == NewGuideState::Wait) ShowNext();
}

// What was to be done is done, or the machine plays.
void NewbieGuideManager::OnMoveBegins() {
  // Clearing m_shown while the state stays Showing is what lets OnBoardRests go on to the next
  // step. Further moves find null and don't finish the window twice.
  if (std::exchange(m_shown, nullptr)) UICtrlNewGuide::Finish();
}

void NewbieGuideManager::OnBoardRests() {
  if (m_state == NewGuideState::Showing && !m_shown) ShowNext();
}

const NewbieGuideData* NewbieGuideManager::Next() const {
  if (m_move) return nullptr;
  const int key = NewbieGuideTable::Key(User::Instance().GuideLevel(), m_step + 1);
  return config::GameTable::NewbieGuideTableAsset.Lookup(key);
}

// Next looks one step ahead of m_step, so it has to be asked before the count goes up: at 0 it
// finds step 1, and m_step then becomes 1. A step that the board doesn't allow ends the whole
// guide, since later ones build on it.
void NewbieGuideManager::ShowNext() {
  m_state = NewGuideState::Showing;
  const NewbieGuideData* next = Next();
  ++m_step;
  if (!next || !CanBeDone(*next)) return End();
  Show(*next);
}

// m_shown is set before the window opens, so MayMove already holds the player to this step while
// collected pieces are still flying.
void NewbieGuideManager::Show(const NewbieGuideData& step) {
  m_shown = &step;
  board::IsAnythingFlying() ? OpenOnceCollected(&step).Start() : Open(step);
}

// What the last move has collected flies over the very pieces that the step shows.
engine::Task<> NewbieGuideManager::OpenOnceCollected(const NewbieGuideData* step) {
  constexpr float kLongest = 2;
  // The time limit keeps a flight that doesn't end from holding the guide up for good.
  co_await engine::Until([] { return !board::IsAnythingFlying(); }, kLongest);
  if (m_shown == step && UICtrlGame::UICtrl()) Open(*step);  // else it is done already, or the level left
}

void NewbieGuideManager::Open(const NewbieGuideData& step) {
  // If the window can't open, the guide ends; otherwise MayMove would go on blocking moves with
  // nothing on the screen to explain it.
  if (!UICtrlNewGuide::OpenUI(step)) return End();
  KeepBottomFree(true);
}

// The text stands there.
void NewbieGuideManager::KeepBottomFree(bool isFree) {
  // The event goes out on a change alone, so steps that follow one another don't hide the panel
  // again and again.
  if (std::exchange(m_isBottomFree, isFree) == isFree) return;
  core::EventDispatcher::Notify(isFree ? event::OnHideGameBottomPanel : event::OnShowGameBottomPanel);
}

// Checks a step against the moves that the board really offers, as a player who may make no other
// move would be stuck on an impossible one. Steps that ask for neither a swap nor a double click
// need no such move.
bool NewbieGuideManager::CanBeDone(const NewbieGuideData& step) {
  const bool isSwap = step.responseType == ResponseType::ResponseArea;
  if (!isSwap && step.responseType != ResponseType::DoubleClick) return true;
  const auto moves = board::FindPossibleMoves(LevelManager::Instance().Map());
  return std::any_of(moves.begin(), moves.end(), [&](const board::MatchTipsData& move) {
    // A possible move without a direction is a piece that works where it stands, which is what a
    // double click needs.
    if (!isSwap) return move.TargetDirection == board::Direction::None && IsAt(*move.Orign, step.HandOriPos);
    const Tiled* target = move.Orign->Neighbor(move.TargetDirection);
    return target && ((IsAt(*move.Orign, step.HandOriPos) && IsAt(*target, step.HandTarPos)) ||
                      (IsAt(*move.Orign, step.HandTarPos) && IsAt(*target, step.HandOriPos)));
  });
}

// For a step that ends without a move on the board: there is nothing to wait for, so the next one
// comes at once.
void NewbieGuideManager::OnStepDone() {
  m_shown = nullptr;
  UICtrlNewGuide::Finish();
  ShowNext();
}

void NewbieGuideManager::OnSkip() { End(); }

void NewbieGuideManager::End() {
  m_state = NewGuideState::Disable;
  m_shown = nullptr;
  UICtrlNewGuide::CloseUI();
  KeepBottomFree(false);
  LevelManager::Instance().Map().Tips().Start();
  // A single hint from ShowAMove ends here, and its move is cleared by the same call. It mustn't
  // mark the level's own guide as seen.
  if (std::exchange(m_move, {})) return;
  User& user = User::Instance();
  const int level = user.RealLevel();
  // A skipped or broken-off guide is also noted as seen. The search keeps a level from being
  // listed twice.
  if (std::find(user.NewGuid.begin(), user.NewGuid.end(), level) == user.NewGuid.end())
    user.NewGuid.Add(level);
}

// Tells whether a piece is part of the guide that is still to come, looking through its steps from
// the first. The search ends at the first number that the table lacks, so steps have to be
// numbered without gaps.
bool NewbieGuideManager::IsAboutToShow(const Tiled& tiled) const {
  if (m_state != NewGuideState::Wait) return false;
  const auto isHere = [&](engine::Vec2 cell) { return IsAt(tiled, cell); };
  const int level = User::Instance().GuideLevel();
  for (int step = 1;; ++step) {
    const auto* shown = config::GameTable::NewbieGuideTableAsset.Lookup(NewbieGuideTable::Key(level, step));
    if (!shown) return false;
    if (std::ranges::any_of(shown->HandleBoxPosLst, isHere)) return true;
  }
}

// ---------------------------------------------------------------- what the player may do

bool NewbieGuideManager::MayMove(const Tiled& from, const Tiled* to) const {
  if (m_state != NewGuideState::Showing) return true;
  if (!m_shown) return !Next() || !UICtrlGame::UICtrl();  // it needs the board as the last one leaves it
  // No target means a double click, which is allowed on the shown piece alone.
  if (!to) return m_shown->responseType == ResponseType::DoubleClick && IsAt(from, m_shown->HandOriPos);
  if (m_shown->responseType != ResponseType::ResponseArea) return false;
  // A swap is the same from either side: if the hand goes from (4,3) to (4,4), pulling (4,4) to
  // (4,3) counts too.
  return (IsAt(from, m_shown->HandOriPos) && IsAt(*to, m_shown->HandTarPos)) ||
         (IsAt(from, m_shown->HandTarPos) && IsAt(*to, m_shown->HandOriPos));
}

}  // namespace level
