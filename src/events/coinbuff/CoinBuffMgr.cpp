/*
 * Decides how many levels bring the coin buff, by how much it raises coins, and what is reported
 * of it. OnOpen copies the poster's numbers into CoinBuffData, and the methods for levels, rate
 * and time read that copy, so a run keeps the terms it began with. Where the lists by pace are
 * missing, fixed numbers stand in. The extra coins are set to 0 as a buff starts, added up while
 * coins come in, and reported as it ends.
 */
#include "events/coinbuff/CoinBuffMgr.h"

#include <algorithm>

#include "activities/buffs/BuffPosters.h"
#include "activities/buffs/LevelPace.h"
#include "activities/EventPrize.h"
#include "events/coinbuff/CoinBuffWindows.h"

namespace events {

using enum ui::UIPopDefinitionEnum;

namespace {

CoinBuffData& Data() { return CoinBuffData::Instance(); }

// No levels are known for any pace: then the same is asked of all.
bool IsValidDifficultyConf() {
  return !Data().average_passed_level_num.IsEmpty() && !Data().activity_open_num.IsEmpty();
}

int LevelsOf(const storage::StorageList<int>& levels) {
  return LevelsForPace(Data().average_passed_level_num.List(), levels.List());
}

}  // namespace

CoinBuffMgr::CoinBuffMgr()
    : TimedBuffManager({.ActivityID = Poster_ActivityBuff::kCoinBuff,
                        .ActivityName = "coin_buff",
                        .HotfixGroups = {"coinbuff"},
                        .Page = PageOf<UICtrlCoinBuffMain>(COIN_BUFF_MAIN),
                        .LevelOrder = 71}) {}

std::string CoinBuffMgr::GetEventTimeIds() const {
  return Poster_ActivityBuff::Instance().GetCoinBuffEventTimeIds();
}

void CoinBuffMgr::OnOpen() {
  const Poster_ActivityBuff& poster = Poster_ActivityBuff::Instance();
  const BuffDifficulty difficulty = poster.GetDifficulty();
  Fill(Data().average_passed_level_num, difficulty.average_passed_level_num);
  Fill(Data().activity_open_num, difficulty.activity_open_num);
  Fill(Data().level_needed_again, difficulty.level_needed_again);
  Data().activation_levels = difficulty.activation_levels;
  const auto [minutes, percent] = poster.ParseCoinsBuffEffect();
  Data().buffTime = minutes;
  Data().percentageCoinsRate = percent;
  // The base opens last, so that whatever it asks finds the numbers of this run and not those of
  // the one before.
  TimedBuffManager::OnOpen();
}

// ---------------------------------------------------------------- levels to be passed

int CoinBuffMgr::GetTargetLevelNum() const {
  constexpr int kForAll = 5;
  if (!IsValidDifficultyConf()) return kForAll;
  // The list for a further buff on the same day counts only if it is filled; otherwise the usual
  // list holds for that one too.
  const bool isAgain = IsPrecedingActivityActivatedToday() && !Data().level_needed_again.IsEmpty();
  return LevelsOf(isAgain ? Data().level_needed_again : Data().activity_open_num);
}

int CoinBuffMgr::GetActivationLevelNum() const {
  constexpr int kForAll = 10;
  if (!IsValidDifficultyConf()) return kForAll;
  // Once the preceding one was activated today, no levels are asked here; otherwise the stored
  // number holds.
  return IsPrecedingActivityActivatedToday() ? 0 : Data().activation_levels.Get();
}

// One buff at a time.
bool CoinBuffMgr::IsHeldBack() const { return IsBuffOfEventActive(Poster_ActivityBuff::kActivityBuff); }

// ---------------------------------------------------------------- the buff

double CoinBuffMgr::GetBuffTime() const { return Data().buffTime * 60.0; }

int CoinBuffMgr::GetPercentageCoinsRate() const {
  constexpr int kUsual = 150;
  // A stored rate below 1 counts as not set. The rate is the whole and not the addition: 150 turns
  // 100 coins into 150.
  return Data().percentageCoinsRate < 1 ? kUsual : Data().percentageCoinsRate.Get();
}

int CoinBuffMgr::GetCoinFeverCount(int coins) const {
  // Rounds up: 33 coins at 150 give 4950, with 99 added 5049, and so 50 coins instead of 49. The
  // product is taken in 64 bits, since it can exceed an int where the result still fits.
  return int((int64_t(coins) * GetPercentageCoinsRate() + 99) / 100);
}

void CoinBuffMgr::AccumulateExtraCoins(int extra) {
  // Zero and negative amounts are passed over, so the sum can't shrink during a buff.
  if (extra > 0) Data().extraCoinsEarned += extra;
}

void CoinBuffMgr::OnBuffStarts() {
  // Cleared at the start and not at the end, so the sum of a finished buff can be read until the
  // next one begins.
  Data().extraCoinsEarned = 0;
  Report("CoinFever_Activate",
         {"event_number", "event_level", "event_state", "level_number", "event_loop", "personal_event_loop"});
}

void CoinBuffMgr::OnBuffEnds() {
  // Reported before the base ends the buff, so the values are read while its state still stands.
  Report("CoinFever_Finish",
         {"event_level", "event_state", "user_level_number", "coins", "event_loop", "personal_event_loop"});
  TimedBuffManager::OnBuffEnds();
}

// ---------------------------------------------------------------- windows

void CoinBuffMgr::ShowSendRewardView() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlCoinBuffReward>(COIN_BUFF_REWARD);
}

// ---------------------------------------------------------------- reports

void CoinBuffMgr::ESCoinBuffPopShow() const {
  Report("CoinFever_Pop_Show",
         {"event_number", "event_level", "event_state", "event_loop", "personal_event_loop"});
}

int CoinBuffMgr::GetEventLevel() const {
  // Without the lists there is no pace to compare, and the level is reported as 1.
  return IsValidDifficultyConf()
             ? LevelPace(Data().average_passed_level_num.List(), Data().activity_open_num.List()).Bracket()
             : 1;
}

std::string CoinBuffMgr::GetEventState() const {
  constexpr int kSingleRuns[] = {6008, 6009, 6010};
  // The count serves as yes or no: 6009 gives "single", 6011 gives "fixed".
  return std::ranges::count(kSingleRuns, Schedule().GetTimeCtrlId()) ? "single" : "fixed";
}

std::string CoinBuffMgr::ReportValue(std::string_view parameter) const {
  // Only the sum of extra coins is known here; other names go on to LevelBuffManager.
  return parameter == "coins" ? std::to_string(Data().extraCoinsEarned)
                              : LevelBuffManager::ReportValue(parameter);
}

}  // namespace events
