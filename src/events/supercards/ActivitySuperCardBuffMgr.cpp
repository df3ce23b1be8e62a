/*
 * Runs the super cards: wins are counted until a target is reached, then the cards become active
 * and further wins unlock up to three of them in a fixed order. A loss takes them away but leaves
 * the event active, so the next wins bring them back. All lasting state is in
 * ActivitySuperCardBuff; event_state, finishTime and dailyPassedLevelWithBuff together decide what
 * a level gets. Depending on until_end_of_day, the end is the schedule's or a clock of three hours
 * that BeginHours starts and Tick stops. OnLevelBegins puts the unlocked cards into LevelManager,
 * and OnLevelEnds counts the win or the loss.
 */
#include "events/supercards/ActivitySuperCardBuffMgr.h"

#include <algorithm>

#include "activities/buffs/LevelBuffManager.h"
#include "activities/buffs/LevelPace.h"
#include "activities/TimeActivityControllerManager.h"
#include "analytics/Report.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "events/supercards/SuperCardWindows.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace events {
namespace {

using enum SuperCardBuffType;

constexpr int BUFF_DURATION_SECONDS = 3 * 3600, UNTIL_END_OF_DAY_MIN_REMAIN_SECONDS = 1800;
// The order is that of the tiers: tier 0 is GhostPlane and the last is SuperBomb. OnLevelBegins
// relies on it too.
constexpr SuperCardBuffType TIER_FIXED_BUFF_IDS[] = {GhostPlane, SuperRocket, SuperBomb};
constexpr int TIER_PASS_GATES_BASE[] = {1, 3, 5};
constexpr const char *EVENT_STATE_ACTIVE = "active", *EVENT_STATE_INACTIVE = "inactive";

ActivitySuperCardBuff& Kept() { return ActivitySuperCardBuff::Instance(); }
ActivitySuperCardBuffConfig& Rules() { return Kept().difficultyConf; }
bool IsActive() { return Kept().event_state == EVENT_STATE_ACTIVE; }

int64_t Now() { return int64_t(core::TimeUtils::GetTotalSecondsSince1970(player::User::Instance().AppTime)); }
// Gives 0 both when no hours have begun and when they are over, so callers that need the
// difference look at finishTime itself.
int64_t GetDurationRemainTime() { return std::max<int64_t>(Kept().finishTime - Now(), 0); }

// The very first time each card comes a level earlier.
int HeadStart() { return Kept().isFirstBuffActivated ? 0 : 1; }

// The tier must be 0 to 2. Where the list of the rules is too short, the built-in gate steps in.
// Gates 1, 3 and 5 become 0, 2 and 4 with the head start, so the first card is there without a
// win.
int GetTierGate(int tier) {
  const auto& gates = Rules().activation_levels;
  return (tier < gates.Count() ? gates[tier] : TIER_PASS_GATES_BASE[tier]) - HeadStart();
}

// The gate of the last card without the head start; GetProgress adds the head start to the wins
// instead.
int GetActivationLevelNum() {
  const auto& gates = Rules().activation_levels;
  return gates.IsEmpty() ? TIER_PASS_GATES_BASE[2] : gates[gates.Count() - 1];
}

int GetTargetLevelNum() {
  const ActivitySuperCardBuffConfig& rules = Rules();
  if (rules.fixedSwitch) return rules.target_levels;
  return LevelPace(rules.average_passed_level_num.List(), rules.activity_open_num.List()).Levels();
}

// The cards that the levels passed so far have brought.
int CalcUnlockedTierCount() {
  // Stops at the first gate that isn't reached, so cards come strictly in order. With gates 1, 3
  // and 5, three wins give two cards.
  int count = 0;
  while (count < ActivitySuperCardBuffMgr::TIER_COUNT &&
         Kept().dailyPassedLevelWithBuff >= GetTierGate(count))
    ++count;
  return count;
}

// Null if there is no such manager or it is of another kind, which is why the callers test it
// before use.
activities::LevelBuffManager* SuperKites() {
  constexpr int kSuperKites = 54;
  return dynamic_cast<activities::LevelBuffManager*>(
      activities::TimeActivityControllerManager::Instance().GetActivityManager(kSuperKites));
}
bool AreSuperKitesOver() { return SuperKites() && SuperKites()->IsBuffFinished(); }

// The server may let them begin only after so many levels won since the super kites ended; then they are there at once.
int GetUnlockLevel() { return Poster_ActivitySuperCardBuff::Instance().GetUnlockLevel(); }
// An unlock level of -1 switches this whole condition off.
bool IsUnlockAfterPropellerActive() {
  return GetUnlockLevel() != -1 && SuperKites() && SuperKites()->IsActivityOpenByTime();
}
bool IsUnlockAfterPropellerReached() {
  return AreSuperKitesOver() && Kept().passedLevelAfterPropeller >= GetUnlockLevel();
}
void AccumulatePassedLevelAfterPropeller() {
  if (GetUnlockLevel() == -1) return;
  // As long as the super kites aren't over the count goes back to 0, so only wins after their end
  // add up.
  Kept().passedLevelAfterPropeller = AreSuperKitesOver() ? Kept().passedLevelAfterPropeller + 1 : 0;
}

// Leaves isFirstBuffActivated and the guide bits alone: a new run brings neither the head start
// nor the explanations back.
void Reset() {
  ActivitySuperCardBuff& data = Kept();
  data.dailyPassedLevel = data.dailyPassedLevelWithBuff = data.passedLevelAfterPropeller = 0;
  data.total_freeze_count = 0;
  data.finishTime = 0;
  data.isBuffActive = false;
  data.event_state = EVENT_STATE_INACTIVE;
  data.activate_type = "";
}

// The type also serves as a mark: while it is empty, the cards are lost and CountWin waits to
// bring them back.
void ActivateAs(const char* type) {
  Kept().activate_type = type;
  analytics::Report("SuperCard_Activate", {{"state", type}});
}

}  // namespace

ActivitySuperCardBuffMgr::ActivitySuperCardBuffMgr()
    : TimeActivityOf({.ActivityID = 65,
                      .ActivityName = "activity_super_card_buff",
                      .IconType = home::enIconType::enSuperCards,
                      .HotfixGroups = {"supercardbuffactivity"},
                      .CheckStateOrder = 10,
                      .LevelOrder = 73}) {}

// ---------------------------------------------------------------- whether it is there

// A buff of yesterday ends first, and the last half hour of a day is too short for one.
bool ActivitySuperCardBuffMgr::ExtraOpenCondition() {
  const bool isTooLate = Rules().until_end_of_day && RemainTime() < UNTIL_END_OF_DAY_MIN_REMAIN_SECONDS;
  const bool isHeldBack = IsUnlockAfterPropellerActive() && !IsUnlockAfterPropellerReached();
  return !isTooLate && !isHeldBack && GetDurationRemainTime() == 0;
}

// Their hours go by, and don't wait for new pictures.
bool ActivitySuperCardBuffMgr::IsOpen() {
  // The first part keeps active cards alive when the base class no longer counts the event as
  // open.
  return (IsActive() && GetRemainTime() > 0 && IsUnderWay() && HasPictures()) || TimeActivityOf::IsOpen();
}

// Players in the comparison group have the event running, but see no icon.
bool ActivitySuperCardBuffMgr::CheckIconActive() { return IsOpen() && !Rules().compare_Switch; }

// By a date that may be wrong they only count as over.
bool ActivitySuperCardBuffMgr::IsOver() const {
  // Without active cards only the mark that Tick sets tells that the hours have run out.
  if (!IsActive()) return Data().finishTime == activities::LevelBuffData::kIsOver;
  // Active cards whose hours haven't begun have no time left by the clock, and yet they aren't
  // over.
  const bool isToBegin = Data().finishTime == 0 && !Rules().until_end_of_day;  // with their pictures
  return !isToBegin && GetRemainTime() <= 0;
}

bool ActivitySuperCardBuffMgr::IsActiveBuff() { return IsActive() && !IsOver() && IsOpen(); }

SuperCardBuffType ActivitySuperCardBuffMgr::GetTierBuffId(int tier) { return TIER_FIXED_BUFF_IDS[tier]; }

const SuperCardBuffTableData* ActivitySuperCardBuffMgr::GetTierCard(int tier) {
  return config::GameTable::SuperCardBuffTableAsset.Lookup(int(GetTierBuffId(tier)));
}

int ActivitySuperCardBuffMgr::GetUnlockedTierCount() { return IsActiveBuff() ? CalcUnlockedTierCount() : 0; }

// Before the cards are active, the wins missing to the target are added. With target 8, five wins
// and gate 3, it is 3 + 3 = 6. Once they are active, one win at gate 3 leaves 2.
int ActivitySuperCardBuffMgr::GetWinsTo(int tier) {
  const int won = IsActiveBuff() ? Data().dailyPassedLevelWithBuff.Get() : 0;
  const int before = IsActiveBuff() ? 0 : std::max(0, GetTargetLevelNum() - Data().dailyPassedLevel);
  return std::max(0, before + GetTierGate(tier) - won);
}

int ActivitySuperCardBuffMgr::GetProgress() {
  // The head start is added back so that the bar ends at the same number each time: with a last
  // gate of 5, four wins of the first time show as 5.
  return IsActiveBuff() ? std::min(Data().dailyPassedLevelWithBuff + HeadStart(), GetActivationLevelNum())
                        : 0;
}

double ActivitySuperCardBuffMgr::GetRemainTime() const {
  return Rules().until_end_of_day ? RemainTime() : double(GetDurationRemainTime());
}

std::string ActivitySuperCardBuffMgr::GetSuperCardState() {
  // Three times -1 means that no cards are active, unlike "0|0|0", where they are active but none
  // is unlocked. Two cards give "1|1|0".
  if (!IsActiveBuff()) return "-1|-1|-1";
  const int count = CalcUnlockedTierCount();
  return engine::Format("{}|{}|{}", int(count > 0), int(count > 1), int(count > 2));
}

// ---------------------------------------------------------------- its days

void ActivitySuperCardBuffMgr::OnOpen() {
  // The rules come first, as the steps below read them.
  Poster_ActivitySuperCardBuff::Instance().InitDifficultyConfig();
  ++Data().personalEventLoop;
  Data().eventLoop = Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
  Reset();
  LastShowProgress = 0;
  // ExtraOpenCondition has already asked for the wins after the super kites, so no further target
  // is set. It must come after Reset, which would make the cards inactive again.
  if (IsUnlockAfterPropellerActive()) OnReachActivationTarget();
}

void ActivitySuperCardBuffMgr::OnReady() {
  MigrateUnlockGuideShownMask();
  // The pictures may have come since the cards were activated, and then the hours start here.
  BeginHours();
  LastShowProgress = GetProgress();
}

// One that runs for hours does so past the end of the day.
bool ActivitySuperCardBuffMgr::OnSettle() {
  // A last chance to start the hours: with finishTime still 0 the event would count as settled.
  // While finishTime is above 0 the answer stays false, until Tick marks the end.
  BeginHours();
  if (!Rules().until_end_of_day) return Data().finishTime <= 0;
  EndBuff();
  return true;
}

void ActivitySuperCardBuffMgr::Tick() {
  if (Rules().until_end_of_day || Data().finishTime < 1) return;
  // With a clock that isn't valid nothing is written. IsOver may already say yes, but that can
  // still change when the time is corrected.
  if (GetDurationRemainTime() > 0 || !player::User::Instance().AppTimeIsValid) return;
  // Must be set as well as the inactive state: once EndBuff has run, IsOver looks at this mark
  // alone.
  Data().finishTime = activities::LevelBuffData::kIsOver;
  EndBuff();
  End();
}

void ActivitySuperCardBuffMgr::EndBuff() {
  // Asked before the state changes below. Only cards that were really active use up the head
  // start.
  if (IsActive()) Data().isFirstBuffActivated = true;
  Data().event_state = EVENT_STATE_INACTIVE;
  analytics::Report("SuperCard_Finish", {{"personal_event_loop", std::to_string(Data().personalEventLoop)}});
}

// ---------------------------------------------------------------- levels

void ActivitySuperCardBuffMgr::OnLevelBegins() {
  // Remembered for the end of the level: LoseCards takes cards away only if this level began with
  // them active.
  m_isLevelWithBuff = IsActiveBuff();
  const int count = m_isLevelWithBuff ? CalcUnlockedTierCount() : 0;
  const auto has = [count](SuperCardBuffType card) {
    // The place in the array is the tier. With a count of 2, GhostPlane and SuperRocket are on and
    // SuperBomb is off; with 0 all are off, which also clears what an earlier level had.
    return std::ranges::find(TIER_FIXED_BUFF_IDS, card) - TIER_FIXED_BUFF_IDS < count;
  };
  auto& onBoard = level::LevelManager::Instance().SuperCardBuff;
  onBoard.SuperBomb = has(SuperBomb);
  onBoard.SuperRocket = has(SuperRocket);
  onBoard.GhostPlane = has(GhostPlane);
}

void ActivitySuperCardBuffMgr::OnLevelEnds(LevelEnd end) {
  if (end == LevelEnd::Won) CountWin();
  if (IsLost(end)) LoseCards();
}

void ActivitySuperCardBuffMgr::CountWin() {
  // Outside a run, wins count only towards the opening after the super kites.
  if (!IsUnderWay()) return AccumulatePassedLevelAfterPropeller();
  const bool isTooLate = Rules().until_end_of_day && RemainTime() < UNTIL_END_OF_DAY_MIN_REMAIN_SECONDS;
  // In the last half hour of a day no new cards are earned, but those already active go on
  // counting.
  if (IsOver() || (isTooLate && !IsActive())) return;
  ++Data().dailyPassedLevel;
  if (IsActive()) {
    // The first win after a loss. It is counted below as well, so with a first gate of 1 it brings
    // a card at once.
    if (Data().activate_type->empty()) ActivateAs("unfreeze");
    // OnReachActivationTarget sets isBuffActive even in the comparison group, whose event_state
    // stays inactive. Without that test it would send its report again with each further win.
    ++Data().dailyPassedLevelWithBuff;
  } else if (!Data().isBuffActive && Data().dailyPassedLevel >= GetTargetLevelNum()) {
    OnReachActivationTarget();
  }
}

void ActivitySuperCardBuffMgr::OnReachActivationTarget() {
  Data().isBuffActive = true;
  if (Rules().compare_Switch) return analytics::Report("SuperCard_Should_Activate");
  // The state has to be active before BeginHours, which does nothing otherwise.
  Data().event_state = EVENT_STATE_ACTIVE;
  Data().dailyPassedLevelWithBuff = 0;
  BeginHours();
  ActivateAs("first");
}

// Once their pictures are there: no level has them before.
void ActivitySuperCardBuffMgr::BeginHours() {
  // A finishTime other than 0 means that the hours run or are over, so repeated calls from several
  // places neither restart nor lengthen them.
  if (!IsActive() || Rules().until_end_of_day || Data().finishTime != 0 || !IsOpen()) return;
  Data().finishTime = Now() + BUFF_DURATION_SECONDS;
}

// They come back with the next levels, unless their day has ended meanwhile.
void ActivitySuperCardBuffMgr::LoseCards() {
  // The exchange clears the flag, so a level can cost the cards only once even if its end is told
  // twice.
  if (!std::exchange(m_isLevelWithBuff, false) || !IsActive() || IsOver()) return;
  ++Data().total_freeze_count;
  // The target counts as reached, so the way back needs only the gates of the cards, counted from
  // 0 again.
  Data().dailyPassedLevel = GetTargetLevelNum();
  Data().dailyPassedLevelWithBuff = 0;
  Data().activate_type = "";
  // A loss ends the head start too: a first gate that was 0 is now 1, and the next win is needed
  // even for the first card.
  Data().isFirstBuffActivated = true;
}

// ---------------------------------------------------------------- explained

// Earlier versions kept a list in place of the bits.
void ActivitySuperCardBuffMgr::MigrateUnlockGuideShownMask() {
  // Bits that are already there take precedence, and the old list is never read again.
  if (Data().unlockGuideShownMask != 0) return;
  int mask = 0;
  // Entry i becomes bit i: a list of 1, 0, 1 gives 1 + 4 = 5. Entries beyond the three tiers are
  // left out.
  for (int i = 0; i < std::min(Data().last_tier_selections.Count(), TIER_COUNT); ++i)
    mask |= (Data().last_tier_selections[i] >= 1) << i;
  if (mask != 0) Data().unlockGuideShownMask = mask;
}

int ActivitySuperCardBuffMgr::GetGuideTier() {
  // Only the newest card is explained. If two were unlocked since the last look, tier 1 is
  // returned, and marking it covers tier 0 as well.
  const int newest = GetUnlockedTierCount() - 1;
  return newest >= 0 && !(Data().unlockGuideShownMask >> newest & 1) ? newest : -1;
}

void ActivitySuperCardBuffMgr::MarkTierUnlockGuideShown(int tier) {
  if (tier < 0 || tier >= TIER_COUNT) return;
  // For tier 1, (2 << 1) - 1 is 3, which sets bits 0 and 1.
  const int mask = Data().unlockGuideShownMask | ((2 << tier) - 1);  // and those before it
  // Writes to the stored field only when a bit is new.
  if (mask != Data().unlockGuideShownMask) Data().unlockGuideShownMask = mask;
}

// True means that the page has been opened in place of the level, which follows after it; on false
// nothing was done and play can go on.
bool ActivitySuperCardBuffMgr::TryInterceptBeforeMenuPlay() {
  if (GetGuideTier() < 0 || ui::BetweenLevels::IsOverfull()) return false;
  ui::AutoPopConfig page = ui::AutoPopUIManager::CreateConfig<UICtrlSuperCardMain>(
      ui::UIPopDefinitionEnum::MAIN_ACTIVITY_SUPER_CARD_BUFF);
  page.CreateUI = &UICtrlSuperCardMain::OpenBeforeLevel;
  page.MayWait = false;  // the level opens after it
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
  return true;
}

}  // namespace events
