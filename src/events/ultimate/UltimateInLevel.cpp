/*
 * Runs the ultimate inside a level. Board events turn pieces that go off into energy flights;
 * their arrival fills the bar, and a full bar waits for its charge time and then sends strikes at
 * the best cells. All of it advances in OnFixedUpdateCustom, whose order matters, while the screen
 * is merely told by events. From the moment the collected energy fills the bar until the last
 * strike has landed, the object keeps a hold on the falling of the board.
 */
#include "events/ultimate/UltimateInLevel.h"

#include <algorithm>

#include "board/effects/targets/BestMatchFacade.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/BoardEvents.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/progress/ProgressSteering.h"
#include "config/level/LevelRecords.h"
#include "config/level/StoryLevels.h"
#include "config/level/TargetData.h"
#include "events/ultimate/UltimateManager.h"
#include "events/ultimate/UltimateStrike.h"
#include "level/praise/InLevelEmotionHintManager.h"
#include "player/User.h"

namespace events {

using board::EffectType;
using board::Level;
using board::Tiled;
using core::EventDispatcher;
using engine::On;

namespace {

constexpr float kChargeTime = 1.35f;  // seconds from a full bar to its strikes
constexpr int kSoundLanding = 54, kUltimateStrike = 10;
constexpr float kAboveBoard = 2 * Tiled::HEIGHT;  // there the figure is, for the time that a strike takes

// The types listed give energy for their first cell only. Any other type, including one added
// later, counts as two pieces.
bool IsPair(EffectType type) {
  switch (type) {
    case EffectType::LineCrush:
    case EffectType::AreaCrush:
    case EffectType::SquareCrush:
    case EffectType::SameColorBase:
    case EffectType::SuperSameColorBase:
      return false;
    default:
      return true;
  }
}

// Juice is still wanted, and there is some that a strike can carry on.
bool CheckIsExpandGrapeJuice() {
  const auto& targets = *Level().TargetDataList;
  const auto juice = std::ranges::find_if(
      targets, [](const auto& target) { return board::IsGrapeJuice(target.lvldata->type); });
  // Both conditions are needed: a juice target that still wants some, and at least one cell that
  // has juice on it.
  if (juice == targets.end() || juice->needCollect < 1) return false;
  return std::ranges::any_of(Level().Map().TiledArray(),
                             [](const auto& tiled) { return board::JuiceFlow::IsOn(*tiled); });
}

// This board is done with: a full bar waits for the next one, which comes once this one rests.
bool IsBetweenBoards() { return Level().InMapChanging || Level().MultiBoardScroll().IsBoardCleared(); }

// Only a measure for the time of the strikes. It comes from the cells and not from the screen:
// with the outer cells of the top row at x 0 and 8, the point is at x 4, two cell heights up.
engine::Vec3 AboveBoard() {
  const board::TiledMap& map = Level().Map();
  const engine::Vec3 left = map.GetTiled(map.BoardTopRow(), map.BoardLeftCol())->LocalPosition();
  const engine::Vec3 right = map.GetTiled(map.BoardTopRow(), map.BoardRightCol())->LocalPosition();
  return {(left.x + right.x) / 2, left.y + kAboveBoard};
}

}  // namespace

// Each early return leaves the object without listeners and without steps. The destructor asks
// IsOn again to know whether there is something to undo, so its answer must not change in between.
UltimateInLevel::UltimateInLevel() {
  if (config::IsStoryLevelNumber(Level().OpenLevel)) return;  // of a house: off the race's path
  UltimateManager& race = UltimateManager::Instance();
  const PosterUltimateTableData* row = race.IsRunning() ? race.PosterCfg() : nullptr;
  if (!row || row->Num < 1) return;
  m_energy = UltimateEnergy(row->Num, Poster_Ultimate::Instance().GetAccumulativeChange());
  m_strikeCount = race.GetUltimateCount(player::User::Instance().CurrentUltimateLevel);
  if (!IsOn()) return;
  Level().AddUpdateMono(this);
  EventDispatcher::AddListener(board::event::CombinationEffect,
                               On<&UltimateInLevel::OnCombinationEffect>(this));
  EventDispatcher::AddListener(board::event::SpecialMadeByLollipop,
                               On<&UltimateInLevel::OnSpecialMadeByLollipop>(this));
  EventDispatcher::AddListener(board::event::UltimateSameColorComposeEnd,
                               On<&UltimateInLevel::OnUltimateSameColorComposeEnd>(this));
  EventDispatcher::AddListener(board::event::OneStepHasStabled,
                               On<&UltimateInLevel::OnOneStepHasStabled>(this));
}

// Mirrors the constructor: a listener added there needs its removal here, or an event would reach
// an object that is gone.
UltimateInLevel::~UltimateInLevel() {
  if (!IsOn()) return;
  Level().RemoveUpdateMono(this);
  EventDispatcher::RemoveListener(board::event::CombinationEffect,
                                  On<&UltimateInLevel::OnCombinationEffect>(this));
  EventDispatcher::RemoveListener(board::event::SpecialMadeByLollipop,
                                  On<&UltimateInLevel::OnSpecialMadeByLollipop>(this));
  EventDispatcher::RemoveListener(board::event::UltimateSameColorComposeEnd,
                                  On<&UltimateInLevel::OnUltimateSameColorComposeEnd>(this));
  EventDispatcher::RemoveListener(board::event::OneStepHasStabled,
                                  On<&UltimateInLevel::OnOneStepHasStabled>(this));
}

// ---------------------------------------------------------------- energy

// What goes off as the bonus of a won level brings nothing.
bool UltimateInLevel::EnableCollectEnergy() {
  const board::FinishState last = board::FSM::Instance().LastState();
  return last != board::FinishState::enPopupStar && last != board::FinishState::enEndPreMatch;
}

void UltimateInLevel::OnCombinationEffect(int effectType, int guid, int otherGuid) {
  const auto type = EffectType(effectType);
  if (type == EffectType::MagicWand || !EnableCollectEnergy()) return;
  OnCollectEnergy(guid);
  // A negative guid means that there is no second cell.
  if (IsPair(type) && otherGuid >= 0) OnCollectEnergy(otherGuid);
}

// The amount is fixed now and travels with the flight, so a later change of the rate doesn't touch
// it. The guid must belong to a cell of the current map. The board is held at once, since this
// piece may have filled the bar while its energy is still on its way.
void UltimateInLevel::OnCollectEnergy(int guid) {
  const float amount = m_energy.Collect(guid);
  m_collecting.emplace_back(Level().Map().GetTiledByGUID(guid)->LocalPosition(), EnergyPoint, amount);
  HoldBoard();
}

// The bomb's own cell counts twice: its partner goes off there as well.
void UltimateInLevel::OnUltimateSameColorComposeEnd(int guid, int otherGuid) {
  for (int cell : {guid, guid, otherGuid}) {
    if (cell >= 0) m_energy.AddRecordTileds(cell);
  }
  // Comes after the cells are recorded, because it divides what is missing by their number.
  m_energy.OnUltimateSameColorComposeEnd();
}

// ---------------------------------------------------------------- every step

void UltimateInLevel::OnFixedUpdateCustom(float seconds) {
  // Landed energy and strikes come first, so that the checks below see this step's state. The
  // check for a full bar follows the release: with a bar of 5 and 11 arrived, the first charge
  // leaves 6, and the second begins in the very step in which the first is released. The hold is
  // settled last, from the result of it all.
  std::erase_if(m_collecting, [&](UltimateCollectFlyBehaviour& flight) {
    if (!flight.StartMove(seconds)) return false;
    EventDispatcher::Notify(event::OnUltimateProgress);
    m_energy.Arrive(flight.amount);
    return true;
  });
  std::erase_if(m_striking, [&](UltimateCrushFlyBehaviour& strike) {
    if (!strike.StartMove(seconds)) return false;
    Strike(strike);
    return true;
  });
  GameUltimateCheckCurrentSCR(seconds);
  // The timer grows only while a bar waits, but it does so between boards too. If the charge time
  // has passed by then, the strikes start as soon as the next board is ready.
  if (m_energy.IsWaiting && (m_attackTimer += seconds) > kChargeTime && !IsBetweenBoards())
    StartPlayCrushAnimation();
  CheckOnExecuteUltimateMatch();
  HoldBoard();
}

// Asks for the collected energy, not the arrived one, so it is true before the last flight lands.
// Between boards a full bar doesn't count, because holding this board would keep it from coming to
// rest.
bool UltimateInLevel::IsUltimateExecuting() const {
  return !m_striking.empty() || ((m_energy.IsWaiting || m_energy.IsFull()) && !IsBetweenBoards());
}

void UltimateInLevel::HoldBoard() {
  if (!IsUltimateExecuting()) {
    m_hold.Release();
  } else if (!m_hold) {
    // Taken once and kept over the following steps until nothing is executing.
    m_hold = board::FallingHold::Take();
  }
}

// ---------------------------------------------------------------- strikes

void UltimateInLevel::CheckOnExecuteUltimateMatch() {
  // The board is asked first, because TryFire empties the bar as soon as it succeeds.
  if (IsBetweenBoards() || !m_energy.TryFire()) return;
  // The level is already won: the energy is dropped and no charge begins.
  if (board::FSM::Instance().CheckWin()) return m_energy.SetCount(0);
  m_energy.IsWaiting = true;
  m_attackTimer = 0;
  ++m_fired;
  level::InLevelEmotionHintManager::Instance().OnUltimateCharged();
  EventDispatcher::Notify(event::OnUltimateCharged);
}

void UltimateInLevel::StartPlayCrushAnimation() {
  // Cleared before the event goes out, because the screen ignores progress while this is set and
  // could not show the energy left over.
  m_energy.IsWaiting = false;
  level::InLevelEmotionHintManager::Instance().OnUltimateReleased();
  EventDispatcher::Notify(event::OnUltimateReleased);
  // Asked again, since the level may have been won during the charge. The event above has gone out
  // already, so the glow on the screen ends in this case too.
  if (board::FSM::Instance().CheckWin()) return m_energy.SetCount(0);
  // Decided once for the whole volley. It influences the choice of cells here, and Strike reads it
  // again at each landing.
  m_isExpandGrapeJuice = CheckIsExpandGrapeJuice();
  const engine::Vec3 from = AboveBoard();
  for (const board::SquareTarget& target :
       board::BestMatchFacade::GetBestTileds(m_strikeCount, m_isExpandGrapeJuice)) {
    // The strike is seen to start at LaunchPoint, but its time is measured from the point above
    // the board, so the layout of the screen doesn't alter the game.
    m_striking.emplace_back(LaunchPoint, target, (target.tiled->LocalPosition() - from).Length());
  }
}

void UltimateInLevel::Strike(UltimateCrushFlyBehaviour& strike) {
  Tiled& tiled = *strike.Target().tiled;
  std::vector<board::Blocker*> hit = OnCheckMatchBlockers(tiled);
  // The juice is poured before the blockers are destroyed, while the pointers in the list can
  // still be read.
  for (const board::Blocker* blocker : hit) {
    if (m_isExpandGrapeJuice) board::Juice().Pour(tiled, *blocker);
  }
  Level().Map().DestroyBlockers(hit, EffectType::SquareCrush);
  strike.ShowBang();
  // Follows ShowBang, which still needs the target.
  strike.Target().Release();
  Level().Stage().PlayLimitSound(kSoundLanding);
  Level().Stage().Vibrate(kUltimateStrike);
  // Each landing overwrites the last one and restarts the wait in GameUltimateCheckCurrentSCR.
  m_lastStruck = tiled.Guid();
  m_sinceStruck = 0;
}

// Waits until no strike is in the air and 0.15 seconds have been counted since the last landing.
// The order of the conditions matters: the time is added only once the first two let it through.
void UltimateInLevel::GameUltimateCheckCurrentSCR(float seconds) {
  constexpr float kWait = 0.15f;
  if (m_lastStruck < 0 || !m_striking.empty() || (m_sinceStruck += seconds) < kWait) return;
  // Set back to -1 at once, so that a volley is handled a single time, even if the steering isn't
  // called below. The cell is looked up by its guid and may be missing by now, hence the check of
  // the pointer.
  Tiled* last = Level().Map().GetTiledByGUID(std::exchange(m_lastStruck, -1));
  board::ProgressSteering* steering = board::Steered();
  if (steering && last && Level().State == board::CurLevelState::None) steering->OnStruck(*last);
}

}  // namespace events
