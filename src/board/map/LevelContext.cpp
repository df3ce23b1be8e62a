/*
 * Holds the state of the level being played and makes it reachable through Level(). A new context
 * takes the place of the one before and gives it back when it ends. Counters and shared data are
 * cleared per level or per board, and changes to the moves left are announced. Stage, steering and
 * similar parts are replaceable objects, and registered scripts are stepped from FixedUpdateMono.
 */
#include "board/map/LevelContext.h"

#include <algorithm>
#include <utility>

#include "board/blockers/core/BlockerManager.h"
#include "board/falling/DropColors.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/PossibleMoves.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kComboSounds[] = {0, 28, 29, 30, 31, 32};
constexpr int kNervousMoves = 3;

LevelContext* s_level = nullptr;

}  // namespace

// Needs a living LevelContext; before the first one the pointer is null.
LevelContext& Level() { return *s_level; }

std::optional<MatchTipsData> LevelFeatures::LastMove() { return {}; }

LevelContext::LevelContext()
    : Colors(*new DropColors),
      m_map(std::make_unique<TiledMap>()),
      m_multiBoardScroll(std::make_unique<MultiBoardScrollHelper>(*this)),
      m_stage(std::make_unique<LevelStage>()),
      m_steering(std::make_unique<DropSteering>()),
      m_log(std::make_unique<MoveLog>()),
      m_ducks(std::make_unique<DuckProgress>()),
      m_features(std::make_unique<LevelFeatures>()),
      m_colors(&Colors),
      m_previous(std::exchange(s_level, this)) {}

LevelContext::~LevelContext() {
  // The map is closed and destroyed while Level() still gives this level, so calls made on its way
  // out find the right one. Contexts must end in the reverse order of their making, or s_level
  // would point to a dead one.
  m_map->OnQuit();
  m_map.reset();
  s_level = m_previous;
}

// Also of none, before the first level.
config::MainLevelType LevelContext::LevelType() const {
  return CurrentLevelScriptableData ? CurrentLevelScriptableData->LevelType : config::MainLevelType::Normal;
}
config::LevelDifficulty LevelContext::Difficulty() const {
  return CurrentLevelScriptableData ? CurrentLevelScriptableData->difficulty
                                    : config::LevelDifficulty::Default;
}

void LevelContext::ResetLevel() {
  static_cast<LevelCounters&>(*this) = {};
  m_shared.clear();
  BlockerManager::Instance().SetSuperLollipop(false);  // who has earned it says so as the level begins
  State = CurLevelState::None;
  IsStuck = false;
  AwardMoves = ProtectExtraSteps = PendingPreGameSteps = 0;
  SuperCardBuff = {};
  m_levellimit = m_combCount = 0;
  m_movingCanMatch = true;
  m_updateMono.clear();
}

void LevelContext::ResetBoard() {
  // The copy saves the three totals that run on from board to board; the other counters start
  // afresh.
  const LevelCounters level = *this;
  static_cast<LevelCounters&>(*this) = {};
  BlockDestroyCount = level.BlockDestroyCount;
  CurLevelShuffleTime = level.CurLevelShuffleTime;
  CollectCoin = level.CollectCoin;
  m_shared.clear();
}

void LevelContext::OpenBoard(int index, const std::function<void()>& create) {
  // Set first, so that create already sees the new index.
  UnlockMapIndex = index;
  create();
}

int LevelContext::TotalMoves() const {
  const int given = CurrentLevelScriptableData ? CurrentLevelScriptableData->limit : 0;
  // A limit of 25 with AwardMoves 5 and ProtectExtraSteps 3 gives 33; PendingPreGameSteps isn't
  // counted.
  return given + AwardMoves + ProtectExtraSteps;
}

void LevelContext::SetCurrentLevelLimit(int moves) {
  const int before = std::exchange(m_levellimit, std::max(moves, 0));
  m_map->OnGameLimitChanged();
  core::EventDispatcher::Notify(event::GameLimitChanged);
  // Only a fall to exactly three announces it: going from 4 to 3 does, going from 0 up to 3
  // doesn't.
  if (m_levellimit == kNervousMoves && before > kNervousMoves)
    core::EventDispatcher::Notify(event::OnLevelStepInRoleNervous);
}

void LevelContext::SetCombCount(int count) {
  m_combCount = count;
  // A count of 1 plays 28, and 5 or more stay at 32; entry 0 is never reached.
  if (count > 0) m_stage->PlayOneShot(kComboSounds[std::min(count, 5)]);
}

void LevelContext::SetMovingCanMatch(bool can) { m_movingCanMatch = can && !m_map->HasConveyor(); }

int LevelContext::DrawConvertBooster() {
  constexpr int kStriped[] = {BlockerID::horizontal, BlockerID::vertical};
  return kStriped[RandomRange(0, 2)];
}

void LevelContext::AddEffectOriginTiled(const Tiled& tiled) {
  if (IsDecrLevelLimitByEffect) EffectOriginTiledGuidList.push_back(tiled.Guid());
}

void LevelContext::RemoveEffectOriginTiled(const Tiled& tiled) {
  auto& list = EffectOriginTiledGuidList;
  // Takes out one entry, so a cell listed twice must be removed twice. Once the list is empty the
  // flag is cleared, which lets the event go out a single time and stops further adding.
  if (auto at = std::find(list.begin(), list.end(), tiled.Guid()); at != list.end()) list.erase(at);
  if (!list.empty() || !std::exchange(IsDecrLevelLimitByEffect, false)) return;
  core::EventDispatcher::Notify(event::OnCheckDecrLevelLimitBlocker);
}

void LevelContext::DeselectTiled(const Tiled& tiled) {
  auto at = std::find(SelectTiledList.begin(), SelectTiledList.end(), &tiled);
  if (at != SelectTiledList.end()) SelectTiledList.erase(at);
}

void LevelContext::Reserve(Tiled& tiled) {
  tiled.SetMarked(true);
  SelectTiled(tiled);
}
void LevelContext::Release(Tiled& tiled) {
  tiled.SetMarked(false);
  DeselectTiled(tiled);
}

bool LevelContext::IsSelected(const Tiled& tiled) const {
  return std::find(SelectTiledList.begin(), SelectTiledList.end(), &tiled) != SelectTiledList.end();
}

void LevelContext::AddUpdateMono(IUpdateMono* script) {
  if (std::find(m_updateMono.begin(), m_updateMono.end(), script) == m_updateMono.end())
    m_updateMono.push_back(script);
}

void LevelContext::RemoveUpdateMono(IUpdateMono* script) {
  if (m_isUpdating) {
    // Erasing here would shift the scripts behind it and one would miss its step, so a null holds
    // the place until the loop is over.
    std::replace(m_updateMono.begin(), m_updateMono.end(), script, static_cast<IUpdateMono*>(nullptr));
  } else {
    std::erase(m_updateMono, script);
  }
}

// What joins now takes its first step with the next.
void LevelContext::FixedUpdateMono(float seconds) {
  m_isUpdating = true;
  // Goes by index, since a script may add others and make the vector move its storage. The second
  // bound ends the loop if ResetLevel empties the list meanwhile.
  for (size_t i = 0, count = m_updateMono.size(); i < count && i < m_updateMono.size(); ++i) {
    if (m_updateMono[i]) m_updateMono[i]->OnFixedUpdateCustom(seconds);
  }
  m_isUpdating = false;
  std::erase(m_updateMono, nullptr);
}

// Null brings back the default object, so the part can be used without a check, as SetCombCount
// does with m_stage.
template <class T>
static void Replace(std::unique_ptr<T>& own, std::unique_ptr<T> other) {
  own = other ? std::move(other) : std::make_unique<T>();
}
void LevelContext::SetStage(std::unique_ptr<LevelStage> stage) { Replace(m_stage, std::move(stage)); }
void LevelContext::SetSteering(std::unique_ptr<DropSteering> steering) {
  Replace(m_steering, std::move(steering));
}
void LevelContext::SetLog(std::unique_ptr<MoveLog> log) { Replace(m_log, std::move(log)); }
void LevelContext::SetDucks(std::unique_ptr<DuckProgress> ducks) { Replace(m_ducks, std::move(ducks)); }
void LevelContext::SetFeatures(std::unique_ptr<LevelFeatures> features) {
  Replace(m_features, std::move(features));
}

}  // namespace board
