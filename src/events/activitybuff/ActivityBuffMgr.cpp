/*
 * Runs doubled collecting on top of TimedBuffManager. Opening a run copies the poster's settings
 * into stored data, and the level targets, buff length and report values are then worked out from
 * that copy. When the buff ends, or the event becomes ready with its buff already over, the player
 * is offered another one for coins or the event ends. The flags in ActivityBuffData carry that
 * decision between the popup, the purchase and the reward window.
 */
#include "events/activitybuff/ActivityBuffMgr.h"

#include "activities/buffs/BuffPosters.h"
#include "activities/buffs/LevelPace.h"
#include "activities/EventPrize.h"
#include "events/activitybuff/ActivityBuffWindows.h"
#include "player/User.h"

namespace events {

using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

ActivityBuffData& Data() { return ActivityBuffData::Instance(); }
ActivityBuffDifficultyConfig& Difficulty() { return *Data().difficultyConf; }

LevelPace Pace() {
  return {Difficulty().average_passed_level_num.List(), Difficulty().activity_open_num.List()};
}

}  // namespace

ActivityBuffMgr::ActivityBuffMgr()
    : TimedBuffManager({.ActivityID = Poster_ActivityBuff::kActivityBuff,
                        .ActivityName = "activity_buff",
                        .HotfixGroups = {"activitybuff"},
                        .Page = PageOf<UICtrlActivityBuffMain>(ACTIVITY_BUFF_MAIN),
                        .LevelOrder = 70}) {}

std::string ActivityBuffMgr::GetEventTimeIds() const {
  return Poster_ActivityBuff::Instance().GetEventTimeIds();
}

void ActivityBuffMgr::OnOpen() {
  // The base opens last, so anything it asks of the getters below is answered with this run's
  // settings, not those of the run before.
  const BuffDifficulty topic = Poster_ActivityBuff::Instance().GetDifficulty();
  Difficulty().fixed_switch = topic.fixed_switch;
  Difficulty().target_levels = topic.target_levels;
  Fill(Difficulty().average_passed_level_num, topic.average_passed_level_num);
  Fill(Difficulty().activity_open_num, topic.activity_open_num);
  Difficulty().buff_time = topic.buff_time;
  Difficulty().activation_levels = topic.activation_levels;
  Fill(Difficulty().level_needed_again, topic.level_needed_again);
  TimedBuffManager::OnOpen();
}

void ActivityBuffMgr::OnReady() {
  TimedBuffManager::OnReady();
  // The data may be loaded with the buff over but the offer not settled; OnBuffEnds has passed by
  // then, so it is taken up here.
  if (IsBuffOver()) OfferAgainOrEnd();
}

void ActivityBuffMgr::OnClose() {
  // The flag is stored, so left set it would make the next run end without an offer.
  Data().isBuyViewPoped = false;
  TimedBuffManager::OnClose();
}

// ---------------------------------------------------------------- levels to be passed

int ActivityBuffMgr::GetTargetLevelNum() const {
  // Fixed targets win over everything. Otherwise the list for a repeated activation is used, but
  // only if the preceding activity was activated today and that list has entries; an empty one
  // falls back to the usual pace.
  if (Difficulty().fixed_switch) return Difficulty().target_levels;
  const bool isAgain = IsPrecedingActivityActivatedToday() && !Difficulty().level_needed_again.IsEmpty();
  return isAgain ? LevelsForPace(Difficulty().average_passed_level_num.List(),
                                 Difficulty().level_needed_again.List())
                 : Pace().Levels();
}

int ActivityBuffMgr::GetActivationLevelNum() const {
  return IsPrecedingActivityActivatedToday() ? 0 : Difficulty().activation_levels.Get();
}

double ActivityBuffMgr::GetBuffTime() const { return Difficulty().buff_time * 60.0; }

// ---------------------------------------------------------------- the buff, and once more

void ActivityBuffMgr::OnBuffStarts() {
  Report("TurboCharge_Activate",
         {"event_loop", "personal_event_loop", "event_level", "event_number", "level_number", "event_state"});
}

void ActivityBuffMgr::OnBuffEnds() {
  Report("TurboCharge_Finish", {"event_loop", "personal_event_loop", "event_level", "event_number",
                                "level_number", "user_level_number", "event_state"});
  OfferAgainOrEnd();
}

bool ActivityBuffMgr::IsBuffOver() const {
  // A reward still to be sent counts as not over. That keeps a bought buff from being ended before
  // it begins.
  return Data().finishTime > 0 && !Data().isBuffActivated && !Data().isNeedSendReward;
}

// At home. It may be too late by then, or the next run have begun.
void ActivityBuffMgr::OfferAgainOrEnd() {
  // Asked twice: now, and again when the popup's turn comes, as time, run and flags may have
  // changed. With 1799 seconds of the event left TimeToBuy is -1 and there is no offer; with 1800
  // it is 0 and there is.
  const auto canOffer = [this] {
    return IsBuffOver() && Data().eventLoop == LoopNum() && !Data().isBuyViewPoped && TimeToBuy() >= 0;
  };
  if (!canOffer()) return End();
  ui::AutoPopConfig pop = AutoPopUIManager::CreateConfig<UICtrlActivityBuffBuy>(ACTIVITY_BUFF_BUY);
  pop.Condition = canOffer;
  pop.OpenCallback = [] { Data().isBuyViewPoped = true; };
  // A popup that is skipped never closes, so the run is ended from here instead.
  pop.SkippedCallback = [this] { OnBuyPopupClose(); };
  AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

bool ActivityBuffMgr::TryBuy() {
  if (!player::User::Instance().SpendGems(BUY_PRICE, "activity_buff_buy")) {
    Report("TurboCharge_Buy_Fail", {"event_level", "error_reason"});
    return false;
  }
  // Set before the popup goes: OnBuyPopupClose then finds IsBuffOver false and leaves the run
  // alone.
  Data().isNeedSendReward = true;
  Report("TurboCharge_Buy_Success", {"event_level", "level_number"});
  ShowSendRewardView();
  return true;
}

void ActivityBuffMgr::OnBuyPopupClose() {
  if (IsBuffOver()) End();
}

// ---------------------------------------------------------------- windows

void ActivityBuffMgr::ShowSendRewardView() {
  AutoPopUIManager::Instance().OpenUI<UICtrlActivityBuffReward>(ACTIVITY_BUFF_REWARD);
}

// ---------------------------------------------------------------- reports

void ActivityBuffMgr::ESACtivityMainViewShow() const {
  Report("TurboCharge_Show", {"event_loop", "personal_event_loop", "event_level", "event_number",
                              "level_number", "user_level_number", "event_state"});
}

// The bracket is that of the usual pace, even when GetTargetLevelNum takes its number from the
// list for a repeated activation.
int ActivityBuffMgr::GetEventLevel() const { return Difficulty().fixed_switch ? 0 : Pace().Bracket(); }

std::string ActivityBuffMgr::GetEventState() const {
  return GetActivationLevelNum() > 0 ? "delayed" : "immediate";
}

std::string ActivityBuffMgr::ReportValue(std::string_view parameter) const {
  return parameter == "error_reason" ? "not_enough_coins" : LevelBuffManager::ReportValue(parameter);
}

}  // namespace events
