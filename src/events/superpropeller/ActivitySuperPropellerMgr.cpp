/*
 * Takes the super kites through one run: wins add up to a target, the hours begin, further wins
 * switch the buff on, a loss freezes it, and the end of the hours finishes it. The run is kept in
 * the stored ActivitySuperPropellerData; the manager itself only remembers whether the level being
 * played began with the buff. OnLevelBegins has to set that before OnLevelEnds, because Freeze
 * goes by it. Tick closes the run when its time is up.
 */
#include "events/superpropeller/ActivitySuperPropellerMgr.h"

#include "activities/buffs/LevelPace.h"
#include "activities/EventPrize.h"
#include "events/superpropeller/SuperPropellerWindows.h"
#include "level/LevelManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int BUFF_DURATION_SECONDS = 3 * 3600;
// Stored as they are and compared again later, so a changed word would no longer match a run
// already under way.
constexpr const char *EVENT_STATE_INACTIVE = "inactive", *EVENT_STATE_ACTIVE = "active",
                     *EVENT_STATE_FROZEN = "frozen";

ActivitySuperPropellerData& Data() { return ActivitySuperPropellerData::Instance(); }
ActivitySuperPropellerDifficultyConfig& Difficulty() { return *Data().difficultyConf; }

// Needed only when fixedSwitch is off: the target and the event level then come from the two
// stored lists.
LevelPace Pace() { return {Difficulty().averagePassedLevelNum.List(), Difficulty().activityOpenNum.List()}; }

struct Rules {
  bool fixedSwitch = false;
  int target_levels = 0, activation_levels = 0;
  std::vector<int> averagePassedLevelNum, activityOpenNum;
  FIELDS(fixedSwitch, target_levels, activation_levels, averagePassedLevelNum, activityOpenNum)
};

}  // namespace

// Copies the rules into the stored data, so that a run keeps those it began with even if the
// poster changes meanwhile. The default asks for 8 wins and then 5 more, 13 in all.
void Poster_ActivitySuperPropeller::InitDifficultyConfig() const {
  const auto rules = GetJsonValue<Rules>("difficulty_config",
                                         {.fixedSwitch = true, .target_levels = 8, .activation_levels = 5});
  Difficulty().fixedSwitch = rules.fixedSwitch;
  Difficulty().target_levels = rules.target_levels;
  Difficulty().activation_levels = rules.activation_levels;
  Fill(Difficulty().averagePassedLevelNum, rules.averagePassedLevelNum);
  Fill(Difficulty().activityOpenNum, rules.activityOpenNum);
}

ActivitySuperPropellerMgr::ActivitySuperPropellerMgr()
    : LevelBuffManager({.ActivityID = 54,
                        .ActivityName = "activity_super_propeller",
                        .HotfixGroups = {"superpropelleractivity"},
                        .Page = PageOf<UICtrlSuperPropellerMain>(MAIN_ACTIVITY_SUPER_PROPELLER),
                        .LevelOrder = 72}) {}

// ---------------------------------------------------------------- its run

void ActivitySuperPropellerMgr::OnOpen() {
  // The rules come first, so that whatever opening does next finds this run's targets and not
  // those of the last.
  Poster_ActivitySuperPropeller::Instance().InitDifficultyConfig();
  LevelBuffManager::OnOpen();
}

void ActivitySuperPropellerMgr::OnReady() {
  LevelBuffManager::OnReady();
  // The target may have been reached while the event wasn't open, for want of pictures; the hours
  // that couldn't begin then begin here.
  BeginHours();
}

bool ActivitySuperPropellerMgr::OnSettle() {
  BeginHours();
  // True if no hours are running. Otherwise they may run out first, and Tick calls End() after
  // them.
  return Data().finishTime < 1;
}

// Once there are enough wins, and the pictures: no level has the kites without them.
void ActivitySuperPropellerMgr::BeginHours() {
  // Called from three places, so it checks everything itself: the target is reached, no finish
  // time has been set, and the event is open. If only the last fails, the data stays unchanged and
  // a later call can still start the hours.
  if (!Data().isNeedSendReward || Data().finishTime != 0 || !IsOpen()) return;
  Data().finishTime = int64_t(Now()) + BUFF_DURATION_SECONDS;
  OpenPage();
}

void ActivitySuperPropellerMgr::OnClose() {
  LevelBuffManager::OnClose();
  Data().event_state = EVENT_STATE_INACTIVE;
  Data().activate_type = "";
  Data().total_freeze_count = 0;
}

void ActivitySuperPropellerMgr::Tick() {
  // Once the finish time is replaced by kIsOver, the hours count as done. End() is called only if
  // the activity was already waiting in SETTLE.
  if (Data().finishTime < 1 || !IsOverForGood()) return;
  Data().event_state = EVENT_STATE_INACTIVE;
  Data().finishTime = ActivitySuperPropellerData::kIsOver;
  Report("Super_Propeller_Finish", {"event_loop", "personal_event_loop", "level_number", "event_level",
                                    "event_state", "event_number", "user_level_number", "fail_times"});
  if (State() == ActivityState::SETTLE) End();
}

// Its hours go by, and don't wait for new pictures.
bool ActivitySuperPropellerMgr::IsOpen() {
  // Without running hours the first part is false and the base alone decides.
  return (GetBuffRemainTime() > 0 && IsUnderWay() && HasPictures()) || LevelBuffManager::IsOpen();
}

// The stored state stays "active" until the next Tick after the hours have run out, so the time is
// checked as well.
bool ActivitySuperPropellerMgr::IsBuffActive() const {
  return Data().event_state == EVENT_STATE_ACTIVE && !IsOver();
}
bool ActivitySuperPropellerMgr::IsActivityIconShow() { return GetBuffRemainTime() > 0 && IsOpen(); }

int ActivitySuperPropellerMgr::GetTargetLevelNum() const {
  return Difficulty().fixedSwitch ? Difficulty().target_levels.Get() : Pace().Levels();
}
int ActivitySuperPropellerMgr::GetActivationLevelNum() const { return Difficulty().activation_levels; }

// ---------------------------------------------------------------- levels

void ActivitySuperPropellerMgr::OnLevelBegins() {
  // Fixed for the whole level: the board and Freeze both go by it, so a buff won with this level
  // first counts in the next one.
  m_isLevelWithBuff = IsActiveBuff();
  level::LevelManager::Instance().SuperCardBuff.SuperPropeller = m_isLevelWithBuff;
}

void ActivitySuperPropellerMgr::OnLevelEnds(LevelEnd end) {
  if (end == LevelEnd::Won) CountWin();
  if (IsLost(end)) Freeze();
}

// With a target of 8 and 5 to activate, win 8 starts the hours, wins 9 to 12 only count, and win
// 13 switches the buff on. Wins after that also raise the count of levels passed with it.
void ActivitySuperPropellerMgr::CountWin() {
  if (!IsUnderWay() || IsOver()) return;
  const int passed = ++Data().dailyPassedLevel, target = GetTargetLevelNum();
  if (IsBuffActive()) {
    ++Data().dailyPassedLevelWithBuff;
  } else if (passed == target && !Data().isNeedSendReward) {
    // Set before BeginHours(), which does nothing without it.
    Data().isNeedSendReward = true;
    BeginHours();
  } else if (passed > target && passed >= target + GetActivationLevelNum()) {
    ActivateBuff();
  }
}

void ActivitySuperPropellerMgr::ActivateBuff() {
  // Read before the state is overwritten, or a thawed buff would be reported as "first".
  Data().activate_type = Data().event_state == EVENT_STATE_FROZEN ? "unfreeze" : "first";
  Data().event_state = EVENT_STATE_ACTIVE;
  auto reward =
      AutoPopUIManager::CreateConfig<UICtrlSuperPropellerReward>(MAIN_ACTIVITY_SUPER_PROPELLER_REWARD);
  // The window may have to wait its turn, and the buff can be over by then.
  reward.Condition = [this] { return IsActiveBuff(); };
  AutoPopUIManager::Instance().OpenUI(std::move(reward));
  Report("Super_Propeller_Activate",
         {"event_loop", "personal_event_loop", "level_number", "event_level", "event_number", "state"});
}

// Once for each level that began with it.
void ActivitySuperPropellerMgr::Freeze() {
  // The mark is cleared even if the buff has run out during the level, so a second call finds
  // nothing to freeze.
  if (!std::exchange(m_isLevelWithBuff, false) || !IsBuffActive()) return;
  Data().event_state = EVENT_STATE_FROZEN;
  ++Data().total_freeze_count;
  // Back to the target, not to 0: from 8 it again takes 5 wins to reach 13. The levels passed with
  // the buff are kept.
  Data().dailyPassedLevel = GetTargetLevelNum();
  Report("Super_Propeller_Freeze",
         {"event_loop", "personal_event_loop", "level_number", "event_level", "event_number"});
}

// ---------------------------------------------------------------- reports

void ActivitySuperPropellerMgr::ESActivityMainViewShow() const {
  Report("Super_Propeller_Show", {"event_number", "event_loop", "personal_event_loop", "event_level",
                                  "level_number", "user_level_number", "event_state"});
}

std::string ActivitySuperPropellerMgr::GetEventState() const { return Data().event_state; }

std::string ActivitySuperPropellerMgr::GetSuperPropellerState() const {
  // "0" means that the buff is on but no level has been passed with it yet, "-1" that it isn't on.
  return IsBuffActive() ? std::to_string(Data().dailyPassedLevelWithBuff) : "-1";
}

int ActivitySuperPropellerMgr::GetEventLevel() const {
  return Difficulty().fixedSwitch ? 0 : Pace().Bracket();
}

std::string ActivitySuperPropellerMgr::ReportValue(std::string_view parameter) const {
  // "state" is the way the buff was activated, not event_state; names not handled here go to the
  // base.
  if (parameter == "state") return Data().activate_type;
  return parameter == "fail_times" ? std::to_string(Data().total_freeze_count)
                                   : LevelBuffManager::ReportValue(parameter);
}

}  // namespace events
