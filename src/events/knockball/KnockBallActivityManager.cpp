/*
 * Sets up the stored data of each knock ball run, picks its group of levels, records won levels
 * and pays their prizes, and decides what happens when the run's time is over.
 * TryInitActivityData, called on open and from Tick, resets the data once per run. The rest then
 * reads that data: NextLevelId and IsAllLevelsPassed compare the progress with the reward table,
 * and RecordLevelPassed moves it on. OnSettle asks the same questions to see whether the player
 * still has something to spend, and OnClose reports the result and removes the page.
 */
#include "events/knockball/KnockBallActivityManager.h"

#include <charconv>

#include "activities/EventPrize.h"
#include "core/names/CommonSourceAlias.h"
#include "events/knockball/game/KnockBallItemConfig.h"
#include "events/knockball/ui/UICtrlKnockBallActivityMain.h"
#include "player/User.h"
#include "rewards/RewardManager.h"

namespace events {

using core::EventDispatcher;
using enum ui::UIPopDefinitionEnum;

namespace {

// Done is negative, so ResolveGroupIdForNewLoop has to test for it before its "step <= 0" check;
// the other way round, the order of themes would start again.
constexpr int FIRST_LEVEL_GROUP_ID = 1, THEME_SEQ_DONE = -1;
constexpr int kStartingBalls = 5;

const KnockBallLevelRewardTable& RewardTable() { return config::GameTable::KnockBallLevelRewardTableAsset; }

}  // namespace

KnockBallActivityManager::KnockBallActivityManager()
    : CollectingEvent({.ActivityID = 70,
                       .ActivityName = "knock_ball_activity",
                       .IconType = home::enIconType::enKnockBall,
                       .HotfixGroups = {"hotfixknockball"},
                       .Page = PageOf<UICtrlKnockBallActivityMain>(KNOCK_BALL_ACTIVITY_MAIN),
                       .LastPagePop = KNOCK_BALL_ACTIVITY_SETTLE_MAIN,
                       .NeedsTheme = true}) {
  EventDispatcher::AddListener(event::OnKnockBallBallFired,
                               engine::On<&KnockBallActivityManager::OnBallFired>(this));
  // The scale is asked for through this lambda, so it follows the tries and shots counted in
  // Data() at that moment. It holds the manager itself, which must therefore outlive it.
  KnockBallItemConfig::SetBallMomentumScaleProvider([this] { return CurrentBallMomentumScale(); });
}

// ---------------------------------------------------------------- a run begins

void KnockBallActivityManager::TryInitActivityData() {
  const int loop = Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
  if (loop < 1) return;
  // Remembered even if the data is already right: Tick compares against it and sets the run up
  // again when a stored loopNum differs.
  m_initializedLoopNum = loop;
  if (loop == Data().loopNum) return;
  const KnockBallOpenConfigData config = Poster_KnockBall::Instance().GetKnockBallConfig();
  Data().configId = config.config_id;
  Data().openNum = config.open_num;
  // Has to come while currentGroupId is still that of the last run, since ParseGroupId falls back
  // on it if a theme id is no positive number.
  Data().currentGroupId = ResolveGroupIdForNewLoop();
  Data().passedLevelIndex = Data().popBallSwitches = Data().iconClicked = 0;
  ++Data().personal_event_loop;
  Data().tokens_earned = Data().use_number = Data().tokens_used = Data().user_level_number = 0;
  ResetStreakProtection();
  ClearResumeSnapshot();
  // Whoever has never played may open one level at once.
  const bool isNew = config.config_id == 2 && Data().guideStep == int(KnockBallGuideStep::None);
  // Assigned, not added: balls left from an earlier run are lost. With the default config a new
  // player gets 25, anyone else 5.
  Data().ballCount = isNew ? config.open_num : kStartingBalls;
  // This marks the run as set up and is what the early return above tests. Keep it behind the
  // resets: a return placed between them would otherwise leave old progress under a new run
  // number.
  Data().loopNum = loop;
}

// The cloud may bring back what belongs to an earlier run.
void KnockBallActivityManager::Tick() {
  if (m_initializedLoopNum > 0 && IsActivityOpenByTime() && Data().loopNum != m_initializedLoopNum)
    TryInitActivityData();
}

// The first run has the first group of levels; then come those of the event's themes, in their order, and in the end that
// of each run.
int KnockBallActivityManager::ResolveGroupIdForNewLoop() {
  // themeSeqStep is the place to be used by this call, and it is moved on for the next one. With
  // three themes the runs get group 1, themes[0], themes[1], themes[2]; then step 4 is past the
  // list, and from there on the run's own theme decides.
  const int step = Data().themeSeqStep;
  if (step == THEME_SEQ_DONE) return GetFrameworkGroupId();
  if (step <= 0) {
    Data().themeSeqStep = 1;
    return FIRST_LEVEL_GROUP_ID;
  }
  const std::vector<std::string> themes = Schedule().GetThemeIdList();
  // The step is not moved here, so a run that finds no list does not use up a place in the order.
  if (themes.empty()) return ParseGroupId("");
  if (size_t(step) > themes.size()) {
    Data().themeSeqStep = THEME_SEQ_DONE;
    return GetFrameworkGroupId();
  }
  Data().themeSeqStep = step + 1;
  return ParseGroupId(themes[size_t(step) - 1]);
}

int KnockBallActivityManager::GetFrameworkGroupId() const { return ParseGroupId(ThemeId()); }

int KnockBallActivityManager::ParseGroupId(const std::string& themeId) const {
  int group = 0;
  const char* end = themeId.data() + themeId.size();
  const auto [rest, fault] = std::from_chars(themeId.data(), end, group);
  // The whole id must be a number above 0: "12" gives 12, while "12a" or "0" keeps the last run's
  // group, or group 1 if there was none.
  if (fault == std::errc() && rest == end && group > 0) return group;
  return std::max(Data().currentGroupId.Get(), FIRST_LEVEL_GROUP_ID);
}

// ---------------------------------------------------------------- levels

int KnockBallActivityManager::DisplayGroupId() const {
  return std::max(CurrentGroupId(), FIRST_LEVEL_GROUP_ID);
}

std::vector<KnockBallLevelRewardTableData> KnockBallActivityManager::DisplayGroupLevels() const {
  return RewardTable().GetGroupLevels(DisplayGroupId());
}

int KnockBallActivityManager::DisplayNodeLevelCount() const {
  // An empty group would give -1 without the max.
  return std::max(int(DisplayGroupLevels().size()) - 1, 0);
}

int KnockBallActivityManager::NextLevelId() const {
  if (CurrentGroupId() < 1) return KnockBallLevelCode::Encode(FIRST_LEVEL_GROUP_ID, 1);
  const int next = KnockBallLevelCode::Encode(CurrentGroupId(), PassedLevelIndex() + 1);
  const auto levels = DisplayGroupLevels();
  // Held at the group's last level: in a group of five, 3 passed gives the fourth, and 5 passed
  // gives the fifth again instead of a sixth that has no row.
  return levels.empty() ? next : std::min(next, levels.back().Id);
}

bool KnockBallActivityManager::IsAllLevelsPassed() const {
  const auto levels = DisplayGroupLevels();
  // A group without rows does not count as passed, or a missing table would end the run as won.
  return !levels.empty() && PassedLevelIndex() >= int(levels.size());
}

bool KnockBallActivityManager::IsGroupFinalLevel(int levelId) const {
  const auto levels = RewardTable().GetGroupLevels(KnockBallLevelCode::GetGroupId(levelId));
  return !levels.empty() && levels.back().Id == levelId;
}

void KnockBallActivityManager::RecordLevelPassed(int levelId, int loop) {
  if (!KnockBallLevelCode::IsValid(levelId)) return;
  const int group = KnockBallLevelCode::GetGroupId(levelId),
            index = KnockBallLevelCode::GetLevelIndex(levelId);
  // A level begun in an earlier run still pays its prize, but must not touch the progress of the
  // run that has begun since. Within the same run a level at or below the highest passed one pays
  // nothing, so a repeated call cannot pay twice.
  if (loop != LoopNum()) {
    GrantLevelReward(levelId);
  } else if (group != CurrentGroupId() || index > PassedLevelIndex()) {
    Data().currentGroupId = group;
    Data().passedLevelIndex = index;
    GrantLevelReward(levelId);
  }
  Report("VozeRavo_Unlock", levelId,
         {{"retry_count", std::to_string(Data().streakOpenCount)},
          {"tokens_used", std::to_string(Data().tokens_used)}});
  // After the report, which still needs the number of tries that this would clear.
  if (levelId == Data().streakLevelId) ResetStreakProtection();
  EventDispatcher::Notify(event::OnKnockBallLevelPassed, levelId);
}

void KnockBallActivityManager::GrantLevelReward(int levelId) const {
  const KnockBallLevelRewardTableData* row = RewardTable().Lookup(levelId);
  if (row && row->RewardId > 0)
    rewards::RewardManager::Instance().SendReward(row->RewardId, core::CommonSourceAlias::KnockBallActivity,
                                                  {.delay = IsGroupFinalLevel(levelId)});  // out of its chest
}

// ---------------------------------------------------------------- its end

// Who still has balls may spend them; those of the start alone keep nobody who has never come. A level that was begun is
// played to its end, and pays.
bool KnockBallActivityManager::OnSettle() {
  // An open page with a level in play holds the end back. Without a page no ball can be in flight,
  // so shots lost with a closed game are given back first; they may be just what makes
  // HasSpendableBalls true.
  auto* page = UICtrlKnockBallActivityMain::UICtrl();
  if (page && page->GoesOnWithLevel()) return false;
  if (!page) TakeBackLostBalls();
  const bool hasNeverCome = Data().iconClicked == 0 && Data().tokens_earned == 0;
  if (hasNeverCome || !HasSpendableBalls() || IsAllLevelsPassed()) return true;
  OfferLastBalls();
  return false;
}

void KnockBallActivityManager::OnClose() {
  const bool isDone = IsAllLevelsPassed();
  // The level count doubles as the index of the last level, as indexes begin at 1.
  const int last = KnockBallLevelCode::Encode(DisplayGroupId(), int(DisplayGroupLevels().size()));
  Report("VozeRavo_Finish", isDone ? last : NextLevelId(),
         {{"event_state", isDone ? "completed" : "unfinished"},
          {"tokens_used", std::to_string(Data().tokens_used)}});
  if (auto* page = UICtrlKnockBallActivityMain::UICtrl()) page->Destroy();
}

}  // namespace events
