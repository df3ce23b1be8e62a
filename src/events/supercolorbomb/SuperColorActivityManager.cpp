/*
 * Counts won levels towards a bomb that then stays until a level is lost, and works out how much
 * harder or easier levels become meanwhile. The progress lives in User; the manager itself keeps
 * only what pages and reports need, such as the count before the last change. OnLevelBegins tells
 * the board whether the bomb is active, and OnLevelEnds counts the result and may grant the bomb.
 * StepOf reads the same counters to choose a step. Everything depends on the player's level and on
 * two downloaded asset groups being ready.
 */
#include "events/supercolorbomb/SuperColorActivityManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "assets/AssetManager.h"
#include "board/blockers/core/BlockerManager.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/utils/Random.h"
#include "events/supercolorbomb/SuperColorWindows.h"
#include "level/difficulty/DifficultyPosters.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {
namespace {

using config::GlobalTableID;
using player::User;

constexpr int PREWARM_LEVEL = 201;
constexpr int kDownloadAhead = 30;  // levels before it can be seen
constexpr const char* m_hotfixGroupName[] = {"supercoloringame", "supercoloroutgame"};

int UnlockLevel() {
  return config::GameTable::GlobalConfigAsset.Param(GlobalTableID::SuperColorBombPreWarmLevel, PREWARM_LEVEL);
}

// With an unlock level of 201 this holds from level 172 on, as 172 > 201 - 30.
bool IsOpenLevelEnough() { return User::Instance().MaxLevel > UnlockLevel() - kDownloadAhead; }

// SuperColorActiveWinLevel is not cleared here, because CountLoss still has to report it.
void ResetActivity() {
  User::Instance().SuperColorBombIsGetReward = false;
  User::Instance().SuperColorWinLevel = 0;
}

}  // namespace

int Poster_SuperColor::StartLevel() const {
  return config::GameTable::GlobalConfigAsset.Param(GlobalTableID::SuperColorBombStartLevel,
                                                    DEFAULT_START_LEVEL);
}

void SuperColorActivityManager::Init() {
  User& user = User::Instance();
  if (IsOpenLevelEnough()) {
    for (const char* group : m_hotfixGroupName) assets::AssetManager::StartDownloadGroup(group);
  }
  const int needed = LEVEL_WIN_REWARD();
  // Count and flag are brought into line both ways. With a goal of 5, a set flag raises a count of
  // 3 to 5, a count of 7 is cut to 5, and a count of 5 sets the flag in the next line.
  if (user.SuperColorBombIsGetReward || user.SuperColorWinLevel > needed) user.SuperColorWinLevel = needed;
  if (user.SuperColorWinLevel >= needed) user.SuperColorBombIsGetReward = true;
  // Wins held by a player below the start level are dropped. Level 1 is left out of this check.
  if (user.MaxLevel > 1 && user.MaxLevel < Poster_SuperColor::Instance().StartLevel() && WinCount() > 0)
    ResetActivity();
  // Read after the possible reset, so that it matches what the player really has.
  m_lastWinLevel = WinCount();
}

// ---------------------------------------------------------------- whether it is there

bool SuperColorActivityManager::IsLoadData() const {
  const auto isThere = [](const char* group) { return assets::AssetManager::IsGroupReady(group, true); };
  // Both groups must be ready; one alone doesn't open the activity.
  return IsOpenLevelEnough() && std::ranges::all_of(m_hotfixGroupName, isThere);
}

bool SuperColorActivityManager::IsActivityOpen() const {
  return User::Instance().MaxLevel >= Poster_SuperColor::Instance().StartLevel() && IsLoadData();
}

bool SuperColorActivityManager::IsBombActive() const {
  // The flag alone is not enough: without the assets the bomb stays earned but is not active.
  return User::Instance().SuperColorBombIsGetReward && IsActivityOpen();
}

SuperColorActivityManager::ActivityIconState SuperColorActivityManager::GetIconState() const {
  // From the unlock level up to the start level the icon is locked, provided the assets are there.
  // Without them it is hidden at any level.
  if (User::Instance().MaxLevel < UnlockLevel() || !IsLoadData()) return ActivityIconState::Hide;
  return IsActivityOpen() ? ActivityIconState::Show : ActivityIconState::Locked;
}

int SuperColorActivityManager::WinCount() { return User::Instance().SuperColorWinLevel; }

// Gives the count from the previous call or the last loss and stores the present one, so a change
// can be shown once.
int SuperColorActivityManager::TakeLastProgress() { return std::exchange(m_lastProgressLevel, WinCount()); }

// ---------------------------------------------------------------- levels

// The board keeps for the whole level what it begins with.
void SuperColorActivityManager::OnLevelBegins() {
  board::BlockerManager::Instance().SetSuperLollipop(IsBombActive());
  // Kept from the start of the level, so that ES_Level can use it after the win count has moved.
  if (IsActivityOpen()) m_lastWinLevel = WinCount();
}

void SuperColorActivityManager::OnLevelEnds(LevelEnd end) {
  // A level that is merely stuck is not over yet and counts neither as won nor as lost.
  if (end == LevelEnd::Stuck || !IsActivityOpen()) return;
  User& user = User::Instance();
  // This has to come before CountLoss, which reports the number of adjusted levels and then sets
  // it to 0. Later, the level just lost would be missing from the report.
  if (m_isLevelAdjusted && user.SuperColorBombIsGetReward)
    user.SetSuperColorLevelAdjustTimes(user.SuperColorLevelAdjustTimes() + 1);
  end == LevelEnd::Won ? CountWin() : CountLoss();
  // Cleared only now, because CountLoss reports it as well.
  m_isLevelAdjusted = false;
  TryActivateSuperColorBomb();
}

void SuperColorActivityManager::CountWin() {
  User& user = User::Instance();
  if (user.SuperColorWinLevel < LEVEL_WIN_REWARD()) ++user.SuperColorWinLevel;
  // The win that reaches the goal counts for both. With a goal of 5, the count goes from 4 to 5
  // and the active wins from 0 to 1; after the next win they are 5 and 2.
  if (user.SuperColorWinLevel >= LEVEL_WIN_REWARD()) ++user.SuperColorActiveWinLevel;
}

// On the way to the bomb a lost level costs nothing.
void SuperColorActivityManager::CountLoss() {
  User& user = User::Instance();
  // Taken before the reset, so the next TakeLastProgress returns what the player had before
  // losing.
  m_lastProgressLevel = WinCount();
  // Marks that a level was lost at this win count. StepOf then gives no collecting step for that
  // count until a lost bomb resets the marks.
  if (!user.SuperColorBombIsGetReward) return user.SuperColorFirstInLevel.Set(true, WinCount());
  ResetActivity();
  user.SuperColorFirstInLevel.Reset();
  // Sent before the two counters below are set to 0.
  analytics::Report("Super_ColorBomb_Fail",
                    {{"event_level", std::to_string(LEVEL_WIN_REWARD())},
                     {"super_colorbomb_level_number", std::to_string(user.SuperColorActiveWinLevel.Get())},
                     {"super_colorbomb_level_adjust", m_isLevelAdjusted ? "True" : "False"},
                     {"super_colorbomb_adjust_times", std::to_string(user.SuperColorLevelAdjustTimes())}});
  user.SuperColorActiveWinLevel = 0;
  user.SetSuperColorLevelAdjustTimes(0);
}

void SuperColorActivityManager::TryActivateSuperColorBomb() {
  User& user = User::Instance();
  // The flag makes sure that the reward window is queued once for each bomb, though this runs
  // after every counted level.
  if (user.SuperColorBombIsGetReward || WinCount() < LEVEL_WIN_REWARD()) return;
  user.SuperColorBombIsGetReward = true;
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlSuperColorReward>(ui::UIPopDefinitionEnum::SUPERCOLOR_REWARD);
}

// ---------------------------------------------------------------- how hard levels are

// The last that stands beside this key.
static int ValueOf(int key, const std::vector<int>& keys, const std::vector<int>& values) {
  int value = level::NO_ADJUST_VALUE;
  // The shorter list sets the limit, so a key without a value is ignored.
  for (size_t i = 0; i < std::min(keys.size(), values.size()); ++i) {
    if (keys[i] == key) value = values[i];
  }
  return value;
}

// Up to the last adjusted level the win count itself is looked up; after it the intervals repeat.
// With levels ending in 6 and intervals ending in 3, 9 wins give since = 3 and key 3, while 10
// wins give since = 4 and key (4 - 1) % 3 + 1 = 1. The last entry of each list is taken as its
// end, so both should be in ascending order.
static int StepByWins(const level::SuperColorBombActivated& rules, int wins) {
  if (rules.Adjusted_Levels.empty()) return level::NO_ADJUST_VALUE;
  const int since = wins - rules.Adjusted_Levels.back();
  if (since <= 0) return ValueOf(wins, rules.Adjusted_Levels, rules.Adjusted_Levels_OWR);
  if (rules.Adjusted_Intervals.empty()) return level::NO_ADJUST_VALUE;
  const int interval = rules.Adjusted_Intervals.back();
  // An interval of 0 or less would break the remainder, so the distance is then looked up without
  // repeating.
  return ValueOf(interval > 0 ? (since - 1) % interval + 1 : since, rules.Adjusted_Intervals,
                 rules.Adjusted_Intervals_OWR);
}

std::optional<int> SuperColorActivityManager::StepOf(config::LevelDifficulty difficulty) const {
  constexpr int kNone = level::NO_ADJUST_VALUE;
  if (!IsActivityOpen()) return {};
  const auto rules = level::Poster_WhenLvDifficulty::Instance().GetSuperColorBomb();
  const auto& active = rules.Super_ColorBomb_Activated;
  const auto& collecting = rules.Super_ColorBomb_Inactivated;
  const float chance = active.Super_ColorBomb_Step_OWR_Prob;
  // Drawn before the two phases part, so it also applies while collecting. A chance of 0.25 lets
  // about a quarter of the calls through; 0 or less means that nothing is drawn.
  if (chance > 0 && core::Utils::RandomRange(0.0f, 1.0f) > chance) return {};
  const auto stepOr = [](int step) { return step == kNone ? std::nullopt : std::optional(step); };
  const User& user = User::Instance();
  if (!user.SuperColorBombIsGetReward) {
    const size_t wins = size_t(std::max(0, WinCount()));
    // The list is indexed by win count, so a count beyond its end gets no step. The switch must be
    // on, and no level may have been lost at this count.
    const bool applies = collecting.Switch && wins < collecting.Super_ColorBomb_Step_OWR.size() &&
                         !user.SuperColorFirstInLevel.get(int(wins));
    return applies ? stepOr(collecting.Super_ColorBomb_Step_OWR[wins]) : std::nullopt;
  }
  if (!active.Switch) return {};
  const int ofKind = difficulty == config::LevelDifficulty::Hard ? active.Super_ColorBomb_Step_OWR_hard
                     : difficulty == config::LevelDifficulty::SuperHard
                         ? active.Super_ColorBomb_Step_OWR_superhard
                         : active.Super_ColorBomb_Step_OWR_normal;
  // Without the priority switch a step for the difficulty settles it. If there is none, the step
  // by wins is still tried.
  if (ofKind != kNone && !active.Super_ColorBomb_Step_OWR_New_Priority) return ofKind;
  const int byWins = StepByWins(active, user.SuperColorActiveWinLevel);
  if (ofKind == kNone || byWins == kNone) return stepOr(ofKind == kNone ? byWins : ofKind);
  // Two steps of unlike sign give the negative one: -3 and 2 give -3. With like signs the next
  // line takes the larger size: 2 and 5 give 5, -4 and -1 give -4.
  if ((ofKind < 0) != (byWins < 0)) return std::min(ofKind, byWins);
  return std::abs(ofKind) > std::abs(byWins) ? ofKind : byWins;
}

// ---------------------------------------------------------------- explained, and reported

SuperColorActivityManager::Guide SuperColorActivityManager::DueGuide() const {
  const User& user = User::Instance();
  if (GetIconState() == ActivityIconState::Hide) return Guide::None;
  // Once unlocked, only the upgrade guide can still be due. Before that, the state of the icon
  // decides.
  if (user.SuperColorBombIsUnLock)
    return user.SuperColorMenuPlayUpgradeGuideFinished ? Guide::None : Guide::Upgrade;
  switch (GetIconState()) {
    case ActivityIconState::Locked:
      return user.SuperColorMenuPlayPrewarmGuideFinished ? Guide::None : Guide::PreWarm;
    case ActivityIconState::Show:
      return user.SuperColorMenuPlayUnlockGuideFinished ? Guide::None : Guide::Unlock;
    default:
      return Guide::None;
  }
}

void SuperColorActivityManager::OnGuideSeen(Guide guide) {
  User& user = User::Instance();
  (guide == Guide::PreWarm ? user.SuperColorMenuPlayPrewarmGuideFinished
                           : user.SuperColorMenuPlayUpgradeGuideFinished) = true;
  // Unlock has already marked the upgrade guide above, as does any value but PreWarm. It also
  // marks the prewarm guide, so neither is shown later.
  if (guide != Guide::Unlock) return;
  user.SuperColorMenuPlayPrewarmGuideFinished = true;
  user.SuperColorMenuPlayUnlockGuideFinished = true;
  user.SuperColorBombIsUnLock = true;
}

std::string SuperColorActivityManager::ES_Level() const {
  // Adds the count from the level's start to the wins with the bomb, so the number goes on past
  // the goal: 5 and 3 give 8. While the activity is closed it is -1.
  return std::to_string(IsActivityOpen() ? m_lastWinLevel + User::Instance().SuperColorActiveWinLevel : -1);
}

}  // namespace events
