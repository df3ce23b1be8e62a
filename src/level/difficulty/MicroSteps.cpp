/*
 * Works out the one step by which a level is made harder or easier. Calculate first settles which
 * coin row and near-win settings hold, then asks a row of rules for a step each and reduces the
 * answers to the strongest one. The first-try rule comes after them, since it acts only if they
 * have nothing to say; otherwise the rules for losses and wins in a row are asked instead.
 * Counters, flags and the remembered rates live in User and in the session, and several rules
 * write to them while they answer, so asking twice isn't the same as asking once.
 */
#include "level/difficulty/MicroSteps.h"

#include <cmath>
#include <numeric>

#include "analytics/Report.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Random.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "level/difficulty/EventSteps.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/statistics/UserDailyActiveEsManager.h"
#include "player/User.h"

namespace level {
namespace {

using player::User;

constexpr int kNewSessionMinutes = 30, kSessionsFromLevel = 21;
// Compared with the label that a running buff brings along, so the two have to be spelled alike.
constexpr std::string_view kSuperColor = "Super_ColorBomb";

// Kept in User::LevelDifficultyAdjustFlags until the level is won.
enum AdjustFlags {
  // Two bits for each roll: the first says that it has been made, the second how it ended. Without
  // the first, a roll that was lost would look like one still to come and be repeated at the next
  // try.
  CoinInventorySingleMicroFuuuStepNormalChecked = 1,
  CoinInventorySingleMicroFuuuStepNormalOn = 2,
  ActivityNearWinLevelDifficultyConfigChecked = 4,
  ActivityNearWinLevelDifficultyConfigOn = 8
};

float Draw() { return core::Utils::RandomRange(0.0f, 1.0f); }
// A step of 0 counts as no step, so a rule can't hold a level at its plain difficulty against the
// others by answering 0.
bool IsAbsent(int step) { return step == 0 || step == NULL_VALUE; }
// Turns the settings' own mark for no adjustment into the one that IsAbsent knows; unconverted it
// would compete as a real step.
int OrNone(int step) { return step == NO_ADJUST_VALUE ? NULL_VALUE : step; }

// The last one holds for all that follow.
int AtOrLast(const std::vector<int>& steps, int index) {
  // With the steps 2, 0, -1 an index of 1 gives 0, and 7 gives -1. The empty list is caught first,
  // since clamp needs an upper bound that isn't below the lower one.
  return steps.empty() ? 0 : steps[size_t(std::clamp(index, 0, int(steps.size()) - 1))];
}

// {slope, base}, for each hundred levels.
std::optional<int> Threshold(const std::vector<float>& line, int level) {
  // The division is one of whole numbers and the result is cut off: a slope of 0.5 and a base of 3
  // give 4 at level 250 (3 + 0.5 * 2), and still 4 at level 399 (4.5). Other than two numbers mean
  // no threshold, and the caller picks its own.
  if (line.size() != 2) return {};
  return int(line[1] + line[0] * float(level / 100));
}

// The first row that fits wins if ranges overlap. The pointer leads into the caller's rows, which
// must outlive it.
template <class Row>
const Row* FindRow(const std::vector<Row>& rows, Range Row::*range, int number) {
  const auto row =
      std::find_if(rows.begin(), rows.end(), [&](const Row& each) { return Holds(each.*range, number); });
  return row == rows.end() ? nullptr : &*row;
}

}  // namespace

// After half an hour away a new session begins. Levels that were won before the clock was known count, too.
void DifficultySession::CheckCurSessionIsValid() {
  User& user = User::Instance();
  // An index of 0 reopens the count even if the session was recognized before.
  const bool isCounted = IsRecognizeSessionIndex && user.DailySessionIndex > 0;  // not if a new day has begun
  // Without a valid clock nothing is marked as recognized, so the next call tries again.
  if (isCounted || !user.AppTimeIsValid) return;
  IsRecognizeSessionIndex = true;
  const int minutes = core::TimeUtils::GetTotalSecondsFromAppTime() / 60;
  if (minutes - LastLeaveAppMinutes >= kNewSessionMinutes || user.DailySessionIndex == 0) {
    ++user.DailySessionIndex;
    // Must come before the sum below, or the earlier wins would be wiped out with those of the old
    // session.
    user.DailySessionStepIndex = 0;
  }
  // The exchange empties WinsBefore, so these wins are added once only.
  user.DailySessionStepIndex = user.DailySessionStepIndex + std::exchange(WinsBefore, 0);
}

// Any negative step beats the positive ones, and among steps of one sign the one further from zero
// wins: 2 and 5 give 5, 5 and -1 give -1, -1 and -3 give -3. The outcome therefore doesn't depend
// on the order in which rules are compared. Two absent steps give 0, never NULL_VALUE.
int CalculateMaxMicroFUUUStep(int a, int b) {
  if (IsAbsent(a)) return IsAbsent(b) ? 0 : b;
  if (IsAbsent(b)) return a;
  return a < 0 || b < 0 ? std::min(a, b) : std::max(a, b);
}

void MicroSteps::AddLabel(std::string_view label) {
  if (label.empty()) return;
  if (!m_labels.empty()) m_labels += '|';
  m_labels += label;
}

int MicroSteps::Calculate() {
  // Both choices come before the rules, as the wanted fail rate and the steps by failures read
  // them.
  ChooseCoinInventoryRow();
  ChooseNearWinSteps();
  struct Rule {
    int step;
    std::string label;
    LevelStatusEnum status = LevelStatusEnum::Normal;
  };
  std::vector<Rule> rules;
  rules.push_back({GetDailySessionStep(), "Daily_Session"});
  rules.push_back({GetReturnUserStep(), "Return_User"});
  rules.push_back({GetPurchaseUserProtectStep(), "Purchase_Protect"});
  Rule superBlock{NULL_VALUE, "", LevelStatusEnum::StreakSuperColor};
  superBlock.step = GetSuperBlockStep(superBlock.label);
  // The label is already filled in here, and the status depends on it: the super colour keeps
  // StreakSuperColor, another buff gets SuperBoostActive if the reward flag is set, and without a
  // positive step the status is Normal.
  if (superBlock.step < 1) {
    superBlock.status = LevelStatusEnum::Normal;
  } else if (superBlock.label != kSuperColor && User::Instance().SuperColorBombIsGetReward) {
    superBlock.status = LevelStatusEnum::SuperBoostActive;
  }
  rules.push_back(superBlock);
  rules.push_back({GetOneHitWinStep(), "OneHitWin", LevelStatusEnum::StreakSuperColor});
  rules.push_back({GetCoinsDoubleBuffStep(), "Coins_Double_Buff"});
  for (const EventSteps::Game& game : EventSteps::All().Games())
    rules.push_back({game.step(m_level), std::string(game.label)});
  // Looks at the rules as they stand when it is called: first without the first-try rule and those
  // on losses, later with all that were added.
  const auto strongest = [&] {
    return std::accumulate(rules.begin(), rules.end(), 0, [](int step, const Rule& rule) {
      return CalculateMaxMicroFUUUStep(step, rule.step);
    });
  };
  Rule firstTry{NULL_VALUE, ""};
  // True means that the first-try rule is in charge, even if it leaves its step empty. The rules
  // on losses and wins in a row are then not asked at all, and their counters stay as they are.
  if (GetFirstTryAdjustmentStep(strongest(), firstTry.step, firstTry.label)) {
    rules.push_back(firstTry);
  } else {
    Rule losses{0, "", LevelStatusEnum::FailProtect}, tries{0, ""};
    losses.step = GetAccumulatedFailStep(losses.label);
    tries.step = GetContinuousFailMicroFUUUStep(tries.label);
    if (tries.step < 0) tries.status = LevelStatusEnum::FailProtect;
    rules.push_back(losses);
    rules.push_back({GetSuccessInterruptStep(), "Successive_Success", LevelStatusEnum::StreakSuperColor});
    rules.push_back(tries);
  }
  const int step = strongest();
  // Rules that tie all leave their label: if two both answer -2, the report shows both, joined by
  // a bar. A result of 0 leaves none.
  for (const Rule& rule : rules) {
    if (step == 0 || rule.step != step) continue;
    AddLabel(rule.label);
    SetLevelStatus(rule.status);
  }
  return step;
}

// ---------------------------------------------------------------- who comes back, or has bought

int MicroSteps::GetReturnUserStep() {
  const auto sessions = Poster_WhenLvDifficulty::Instance().GetLevelDailySessionStrategy();
  if (sessions.Switch && User::Instance().MaxLevel >= kSessionsFromLevel) {
    // Once the session strategy holds, a player without a group gets no step; the general rule
    // below isn't a fallback for that.
    const LevelDailySessionGroupData* group = sessions.GroupOf(UserDailyActiveEsManager::GetLikePlay());
    return group ? StepOfReturn(group->Return.Leave_Days, group->Return.Step_Owr) : NULL_VALUE;
  }
  const auto rules = Poster_WhenLvDifficulty::Instance().GetReturnUserProtect();
  const bool applies = rules.Switch && User::Instance().MaxLevel >= rules.Effective_Level;
  return applies ? StepOfReturn(rules.Leave_Days, rules.Return_Step_Owr) : NULL_VALUE;
}

// For the first levels that are won after that.
int MicroSteps::StepOfReturn(int leaveDays, const std::vector<int>& steps) {
  User& user = User::Instance();
  // Resetting DayOfExit makes one long absence start the count once; otherwise each later call
  // would set the index back to the first step.
  if (m_session.DayOfExit >= leaveDays) {
    m_session.DayOfExit = -1;
    user.ReturnUserProtectStartLevelsIndex = 0;
  }
  const int index = user.ReturnUserProtectStartLevelsIndex;
  // A negative index means that the protection is over or was never started. The index isn't moved
  // on here, so further tries at the same level get the same step.
  if (index < 0 || steps.empty()) return NULL_VALUE;
  m_isRuleReturn = index < int(steps.size());
  if (m_isRuleReturn) return steps[size_t(index)];
  // With three steps the indices 0 to 2 give one each, and 3 ends the protection until the next
  // long absence.
  user.ReturnUserProtectStartLevelsIndex = -1;
  return NULL_VALUE;
}

int MicroSteps::GetPurchaseUserProtectStep() const {
  const auto rules = Poster_WhenLvDifficulty::Instance().GetPurchaseUserProtect();
  // The steps are read from the end: with three of them, 3 levels left pick index 0 and 1 level
  // left picks index 2. More levels left than steps make the index negative, which gives no step.
  const int left = User::Instance().PurchaseUserStartLevel,
            index = int(rules.Purchase_Step_Overwrite.size()) - left;
  // With this limit the number of purchases isn't looked at, so even players without one are
  // included.
  constexpr int kAnyCount = 999;
  const int bought = int(User::Instance().Purchases().size()), most = rules.LT_Purchase_Protect_Time;
  const bool isOfThem = most == kAnyCount || (bought > 0 && bought <= most);
  if (!rules.Switch || !isOfThem || left < 1 || index < 0) return NULL_VALUE;
  return rules.Purchase_Step_Overwrite[size_t(index)];
}

int MicroSteps::GetDailySessionStep() {
  // Has to run before the indices are read, as it may open a new session and set the wins in it
  // back to 0.
  m_session.CheckCurSessionIsValid();
  const auto rules = Poster_WhenLvDifficulty::Instance().GetLevelDailySessionStrategy();
  const LevelDailySessionGroupData* group = rules.GroupOf(UserDailyActiveEsManager::GetLikePlay());
  if (!m_session.IsRecognizeSessionIndex || !rules.Switch || !group) return NULL_VALUE;
  // Sessions count from 1, wins from 0. A session index of 0 would wrap round to a huge number and
  // fail the range check below instead of reading a wrong row.
  const size_t session = size_t(User::Instance().DailySessionIndex - 1),
               win = size_t(User::Instance().DailySessionStepIndex);
  const bool has = session < group->Session.size() && win < group->Session[session].size();
  return has ? group->Session[session][win] : NULL_VALUE;
}

// ---------------------------------------------------------------- what runs

int MicroSteps::GetSuperBlockStep(std::string& label) {
  // The first buff that has an answer ends the search, even if its answer is 0; later ones aren't
  // asked.
  for (const auto& [order, buff] : EventSteps::All().Buffs()) {
    const std::optional<int> step = buff.step(m_level);
    if (!step) continue;
    label = buff.label;
    return *step;
  }
  return NULL_VALUE;
}

int MicroSteps::GetOneHitWinStep() const {
  const auto rules = Poster_WhenLvDifficulty::Instance().GetOneHitWin();
  return rules.Switch && OneHitWinManager::Instance().IsOneHitWinLevel() ? rules.OneHitWin_Step_Overwrite
                                                                         : NULL_VALUE;
}

int MicroSteps::GetCoinsDoubleBuffStep() const {
  const auto rules = Poster_WhenLvDifficulty::Instance().GetCoinsDoubleBuff();
  if (!rules.Switch || !events::CoinBuffMgr::Instance().IsBuffActive()) return NULL_VALUE;
  // A probability of 0 or less means no draw at all, so the step then applies each time. Above 0
  // it is drawn anew on every call and, unlike the near-win roll, not remembered.
  if (rules.Coins_Double_Levels_OWR_Prob > 0 && Draw() > rules.Coins_Double_Levels_OWR_Prob)
    return NULL_VALUE;
  // Indexed by the difficulty's number, so the order must follow that of the enum.
  const int steps[] = {rules.Coins_Double_Levels_OWR_normal, rules.Coins_Double_Levels_OWR_hard,
                       rules.Coins_Double_Levels_OWR_superhard};
  return OrNone(steps[size_t(m_level.data.difficulty)]);
}

// ---------------------------------------------------------------- the first try

// The share of first tries that shall be lost; it rises slowly.
float MicroSteps::WantedFailRate(const FirstTryLevelRangeDifficultyData& row) const {
  const float last = User::Instance().FirstTryLastFailRate;
  // A line over the level itself, not over hundreds, rounded to tenths: a slope of 0.001 and a
  // base of 0.1 give 0.33 at level 230, hence 0.3.
  float rate = row.BaseFailRate[0] * float(m_level.OpenLevel) + row.BaseFailRate[1];
  rate = std::clamp(std::nearbyint(rate * 10) / 10, 0.0f, 1.0f);
  // A rise is limited to 0.1 at a time: from 0.2 towards 0.5 the rate becomes 0.3. A fall is taken
  // at once, and so is any rate if the last one is -1 or about zero. The small margin keeps float
  // noise from counting as a rise.
  if (last != -1 && std::abs(last) > 0.01f && rate - last > 0.01f) {
    rate = last + 0.1f;
    analytics::Report("Level_First_Try_Difficulty_Adjust", {{"basic_fail_rate", std::to_string(rate)}});
  }
  // Only one offset is added; near win goes before the coin row.
  if (m_nearWin) return rate + m_nearWin->First_Try_Adj;
  return m_coinInventory ? rate + m_coinInventory->First_Try_Adj : rate;
}

// What the wins of the day add to it.
static std::optional<float> FailRateOfDay() {
  const Poster_WhenLvDifficulty& settings = Poster_WhenLvDifficulty::Instance();
  const auto daily = settings.GetDailyStrategyData();
  // The session strategy replaces this offset, so the day isn't counted in two ways.
  if (!daily.Switch || settings.GetLevelDailySessionStrategy().Switch) return {};
  // The level about to be played is looked up as the next win: with none yet today, that is number
  // 1.
  const auto* row = FindRow(daily.Daily_Difficulty, &DailyStrategyLevelRangeData::Level_Range,
                            User::Instance().DailySuccessTimes + 1);
  return row ? std::optional<float>(row->Difficulty_Offset) : std::nullopt;
}

// Compares the share of lost first tries with the wanted one and steers against the difference.
// Returns whether this rule is in charge, not whether it found a step: without a row or with too
// short a history, step and label stay as the caller set them. The real rates are noted even if
// another rule is in charge, provided that the history is long enough.
bool MicroSteps::GetFirstTryAdjustmentStep(int others, int& step, std::string& label) {
  User& user = User::Instance();
  const FirstTryData rules = Poster_InterLvDifficulty::Instance().GetFirstTryData();
  const bool isInCharge = rules.Switch && user.LevelAttemptTime < 1 && IsAbsent(others);
  const auto* row =
      FindRow(rules.LevelRangeDifficulty, &FirstTryLevelRangeDifficultyData::LevelRange, m_level.OpenLevel);
  if (!row || row->LevelNum < 1) return isInCharge;
  const int lastTries = user.LevelAttemptTime > 0;  // at this level, which isn't judged
  // Drops the entry of the present level, if it has been tried, and keeps the newest LevelNum of
  // the rest: of seven entries with one dropped and LevelNum 5, the second to the sixth remain.
  const auto before = [&](std::vector<int> history) {
    history.resize(history.size() - std::min(size_t(lastTries), history.size()));
    history.erase(history.begin(), history.end() - std::min(row->LevelNum, int(history.size())));
    return history;
  };
  // Every state but 1 counts as lost: three ones among five tries give 0.4.
  const auto shareLost = [&](const std::vector<int>& tries) {
    return float(tries.size() - size_t(std::count(tries.begin(), tries.end(), 1))) / float(row->LevelNum);
  };
  const std::vector<int> passed = before(user.LastFirstTryLevelPassState.Get()),
                         passedAlone = before(user.LastRealFirstTryLevelPassState.Get()),
                         &tries = rules.Add5FailSwitch ? passedAlone : passed;
  if (int(tries.size()) + lastTries < row->LevelNum) return isInCharge;
  m_rates.real = shareLost(passed);
  m_rates.add5 = shareLost(passedAlone);
  if (!isInCharge) return false;

  // Counts back from the newest try to the first with the other result: lost, won, won gives 2
  // wins and 0 fails.
  const auto inARow = [&](bool isWon) {
    return int(std::find_if(tries.rbegin(), tries.rend(), [&](int state) { return (state == 1) != isWon; }) -
               tries.rbegin());
  };
  user.FirstTryLastFailRate = m_rates.base = WantedFailRate(*row);
  const std::optional<float> ofDay = FailRateOfDay();
  // Above zero, more was lost than wanted: 0.6 against 0.3 gives 0.3 and an easier level, 0.2
  // against 0.4 gives -0.2 and a harder one. Up to 0.1 either way is left alone.
  const float tooOften = shareLost(tries) - (m_rates.base + ofDay.value_or(0));

  const auto adjust = [&](bool isHarder) {
    step = GetOffsetStepAndUpdateState(rules, isHarder);
    SetLevelStatus(isHarder ? LevelStatusEnum::StreakSuperColor : LevelStatusEnum::FailProtect);
    label = isHarder ? "FirstTry_Hard" : "FirstTry_Easy";
    if (ofDay) label += "|Daily_Adjust";
    if (m_nearWin || m_coinInventory) label += m_nearWin ? "|Near_Win" : "|Coin_Inventory";
  };
  const int wins = inARow(true), fails = inARow(false);
  // A row of wins is looked at before the share of losses, so it makes the level harder even if
  // too much was lost overall. At least one win is required, or a limit of 0 would always be
  // reached.
  if ((wins >= 1 && wins >= row->MaxConsecutiveWin) || tooOften < -0.1f) {
    adjust(true);
  } else if ((fails >= 1 && fails >= row->MaxConsecutiveFail) || tooOften > 0.1f) {
    adjust(false);
  } else {
    // State 0 matches neither direction, so the next adjustment starts again at its first step.
    user.FirstTryStepAdjustmentState = user.FirstTryStepAdjustmentIndex = 0;
  }
  return true;
}

// One further, as long as the last one hasn't reached its aim.
int MicroSteps::GetOffsetStepAndUpdateState(const FirstTryData& rules, bool isHarder) {
  User& user = User::Instance();
  const int wanted = isHarder ? 2 : 1;
  const auto& steps =
      isHarder ? rules.AdjustmentStrategy.HardOffsetStep : rules.AdjustmentStrategy.EasyOffsetStep;
  int index = user.FirstTryStepAdjustmentIndex;
  // A change of direction starts at the first step. In the same direction a success keeps the
  // index, and otherwise it rises by one: from 1 to 2, and with three steps it then stays at 2.
  if (user.FirstTryStepAdjustmentState != wanted) {
    index = 0;
  } else if (!user.IsFirstTryStepAdjustmentLevelSuccess) {
    ++index;
  }
  user.FirstTryStepAdjustmentState = wanted;
  user.FirstTryStepAdjustmentIndex = std::clamp(index, 0, int(steps.size()) - 1);
  user.SetFirstTryStepAdjustmentFlag();
  return AtOrLast(steps, user.FirstTryStepAdjustmentIndex);
}

// ---------------------------------------------------------------- losses and wins

int MicroSteps::GetAccumulatedFailStep(std::string& label) const {
  const auto rules =
      Poster_InterLvDifficulty::Instance().GetContinuousSuccessAndAccumulatedFailData().Accumulated_Fail;
  if (!rules.Switch) return NULL_VALUE;
  User& user = User::Instance();
  const auto stepFor = [&](const std::vector<float>& line, int most, auto countOf) {
    int sum = 0;
    // Sums up the count over the last Passed_N_Level entries, starting at 1.
    for (int i = 1; i <= rules.Passed_N_Level; ++i) sum += countOf(i);
    // The threshold may rise with the level, but never above the given maximum, which also stands
    // in if the line is malformed.
    const int least = std::min(Threshold(line, m_level.OpenLevel).value_or(most), most);
    return sum < least ? 0 : AtOrLast(rules.Accumulated_Fail_Step_Overwrite, user.MaxLevelFailCount());
  };
  const int byFails = stepFor(rules.Accumulated_Fail_Times, rules.Accumulated_Fail_Max_Times,
                              [&](int i) { return user.GetMaxLevelFailAccCount(i); });
  const int byCoins = stepFor(rules.Accumulated_Consume_Coins, rules.Accumulated_Consume_Max_Coins,
                              [&](int i) { return user.GetMaxLevelAdd5AccCoin(i); });
  if (byFails == 0 && byCoins == 0) return NULL_VALUE;
  // Both read the same list at the same index, so they differ only if one threshold wasn't
  // reached. With a step of -2, fails alone give -2 against 0 and name the fails; if both are
  // reached, the coins are named.
  label = byFails < byCoins ? "Accumulate_Fail" : "Accumulated_Consume";
  return std::min(byFails, byCoins);
}

int MicroSteps::GetSuccessInterruptStep() {
  constexpr int kHarderLevels = 5;  // then the count begins anew
  const auto rules =
      Poster_InterLvDifficulty::Instance().GetContinuousSuccessAndAccumulatedFailData().Continuous_Success;
  if (!rules.Switch || User::Instance().MaxLevel < rules.Effective_Level) return NULL_VALUE;
  const int least = std::max(Threshold(rules.Continuous_Success_Times, m_level.OpenLevel).value_or(0),
                             rules.Continuous_Success_Min_Times);
  // A reference, so the reset below lasts beyond this call. With a least of 3, the wins 3 to 7
  // give the indices 0 to 4, and 8 sets the count to 0.
  int& wins = m_session.MaxLevelSuccessInterruptCount;
  if (wins - least >= kHarderLevels) wins = 0;
  // The check for more than 0 matters if least is 0: right after a reset the level would otherwise
  // be adjusted without a win.
  return wins >= least && wins > 0 ? AtOrLast(rules.Continuous_Success_Step_Overwrite, wins - least)
                                   : NULL_VALUE;
}

void MicroSteps::ChooseCoinInventoryRow() {
  const auto rules = Poster_WhenLvDifficulty::Instance().GetCoinInventoryControlData();
  const User& user = User::Instance();
  const db::UserPurchaseGroupTag tag = user.UserPurchaseGroupTag;
  const auto rows = rules.Coin_Inventory_Control_Config.find(core::NameOf(tag));
  if (!rules.Switch || rows == rules.Coin_Inventory_Control_Config.end()) return;
  for (const CoinInventoryControlStepArray& row : rows->second) {
    // Only the lower bound is compared and the first fit is kept, so the rows must run from high
    // to low: with bounds of 1000, 500 and 0, a player with 700 gets the second.
    if (!m_coinInventory && !row.Coin_Range.empty() && row.Coin_Range[0] <= user.Gems) m_coinInventory = row;
  }
}

// Rolled once for a level, and kept for all tries at it.
void MicroSteps::ChooseNearWinSteps() {
  const auto rules = Poster_WhenLvDifficulty::Instance().GetActivityNearWinConfig();
  if (!rules.Level_Difficulty_Config.Switch) return;
  User& user = User::Instance();
  if (!user.GetLevelDifficultyAdjustFlags(ActivityNearWinLevelDifficultyConfigChecked)) {
    // Asked only when the roll is made. Events that start or end later don't change the outcome
    // for this level, though the switch above still can.
    const float chance = EventSteps::All().NearWinChance(rules);
    user.SetLevelDifficultyAdjustFlags(ActivityNearWinLevelDifficultyConfigChecked, true);
    user.SetLevelDifficultyAdjustFlags(ActivityNearWinLevelDifficultyConfigOn, chance > 0 && chance > Draw());
  }
  if (user.GetLevelDifficultyAdjustFlags(ActivityNearWinLevelDifficultyConfigOn))
    m_nearWin = rules.Level_Difficulty_Config;
}

// Rolled once for a level: in plain ones the coins don't always count.
bool MicroSteps::RollCoinInventory() const {
  User& user = User::Instance();
  if (!user.GetLevelDifficultyAdjustFlags(CoinInventorySingleMicroFuuuStepNormalChecked)) {
    user.SetLevelDifficultyAdjustFlags(CoinInventorySingleMicroFuuuStepNormalChecked, true);
    user.SetLevelDifficultyAdjustFlags(CoinInventorySingleMicroFuuuStepNormalOn,
                                       Draw() < m_coinInventory->Single_Micro_Fuuu_Step_Normal_Pro);
  }
  return user.GetLevelDifficultyAdjustFlags(CoinInventorySingleMicroFuuuStepNormalOn);
}

int MicroSteps::GetContinuousFailMicroFUUUStep(std::string& label) {
  const auto rows = Poster_SingleLvMicroStrategy::Instance().GetMicroFuuuStep();
  if (rows.empty()) return NULL_VALUE;
  const auto* found = FindRow(rows, &LevelMicroFUUUStepData::Level_Range, m_level.OpenLevel);
  // A level outside all ranges uses the first row.
  const LevelMicroFUUUStepData& row = found ? *found : rows.front();
  const auto listOf = [&](const auto& normal, const auto& hard, const auto& superHard) {
    return m_level.data.difficulty == config::LevelDifficulty::Hard        ? hard
           : m_level.data.difficulty == config::LevelDifficulty::SuperHard ? superHard
                                                                           : normal;
  };
  std::vector<int> steps;
  const char* from = "";
  if (m_nearWin) {
    steps = listOf(m_nearWin->Single_Micro_Fuuu_Step_Normal_Owr, m_nearWin->Single_Micro_Fuuu_Step_Hard_Owr,
                   m_nearWin->Single_Micro_Fuuu_Step_Superhard_Owr);
    from = "|Near_Win";
  }
  if (steps.empty() && m_coinInventory) {
    steps = listOf(m_coinInventory->Single_Micro_Fuuu_Step_Normal_Owr,
                   m_coinInventory->Single_Micro_Fuuu_Step_Hard_Owr,
                   m_coinInventory->Single_Micro_Fuuu_Step_Superhard_Owr);
    const bool isPlain = m_level.data.difficulty == config::LevelDifficulty::Default;
    // The roll comes last in the condition, so it is spent only on a plain level whose coin row
    // has steps.
    if (isPlain && !steps.empty() && !RollCoinInventory()) steps.clear();
    from = "|Coin_Inventory";
  }
  if (steps.empty()) {
    steps = listOf(row.Micro_Fuuu_Step_Normal, row.Micro_Fuuu_Step_Hard, row.Micro_Fuuu_Step_Superhard);
    // Needed because the coin branch has set its suffix even if its steps were empty or cleared.
    from = "";
  }
  // The first try reads index 0 and each loss moves one on: with 2, 0, -1 the level starts with
  // Micro_Step, has no label after one loss, and gets Single_Fail from the second on.
  const int step = AtOrLast(steps, User::Instance().MaxLevelFailCount());
  if (step != 0) label = std::string(step > 0 ? "Micro_Step" : "Single_Fail") + from;
  return step;
}

}  // namespace level
