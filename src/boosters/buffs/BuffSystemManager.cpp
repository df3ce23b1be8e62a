/*
 * Works out how many times over a level's gains count, and keeps the clock of timed doubling.
 * OnEntryLevel freezes the running buffs in m_ofLevel, or takes them back from an interrupted
 * record, and GetFinalCollectCount reads that snapshot rather than the clock. Home asks through
 * OfNextLevel, which reads the live state and spends nothing. Both ways end in CountBy, so they
 * share one formula. The end of timed doubling is stored as text with the user; CheckBuffState
 * polls it and tells home when it has passed.
 */
#include "boosters/buffs/BuffSystemManager.h"

#include <algorithm>

#include "activities/merge/boost/MergeBoostManager.h"
#include "app/LevelRecord.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/time/TimeUtils.h"
#include "events/activitybuff/ActivityBuffMgr.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "home/buffs/HomeBuffs.h"
#include "home/HomepageManager.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/RecordLevelData.h"
#include "player/User.h"

namespace boosters {
namespace {

using activities::MergeBoostManager;
using config::GlobalTableID;
using core::DateTime;
using core::TimeUtils::GetTotalSecondsFromAppTime;
using events::ActivityBuffMgr;
using player::User;

// What the table says, unless that is too little.
int Magnification(GlobalTableID id, int least, int otherwise) {
  const int value = config::GameTable::GlobalConfigAsset.Param(id, 0);
  return value < least ? otherwise : value;
}

// In seconds since 1970. Text that does not parse gives 0, which GetRepayBuffRemainSeconds turns
// into nothing left.
double EndTime() {
  DateTime end;
  const bool isSet = DateTime::TryParse(User::Instance().DoubleRepayBuffEndTime.Get(), end);
  return isSet ? core::TimeUtils::GetTotalSecondsSince1970(end) : 0;
}

// For a hard level a table value of 0 becomes 3 while 1 is kept; for a plain one whatever is below
// 2 becomes 1.
int MagnificationOf(config::LevelDifficulty difficulty) {
  switch (difficulty) {
    case config::LevelDifficulty::Hard:
      return Magnification(GlobalTableID::HardLevelCollectMagnification, 1, 3);
    case config::LevelDifficulty::SuperHard:
      return Magnification(GlobalTableID::SuperHardLevelCollectMagnification, 1, 5);
    default:
      return Magnification(GlobalTableID::NormalLevelCollectMagnification, 2, 1);
  }
}

// The factors multiply: 3 collected on a hard level that counts 3 times, with doubling at 2 and no
// other buff, give 18 and a magnification of 6.
CollectCount CountBy(config::LevelDifficulty difficulty, const BuffsOfLevel& buffs,
                     const IBuffSystemActivity& activity, int count) {
  using level::OneHitWinManager;
  if (!activity.IsValidForBuff()) return {0, 0};
  int magnification = 1;
  // A first-try win replaces the factor of the difficulty instead of multiplying it, and it also
  // holds for events that leave hard levels out.
  if (OneHitWinManager::Instance().IsOneHitWinLevel()) {
    magnification = OneHitWinManager::GetOneHitWinMagnification();
  } else if (activity.IsValidForHardLevel()) {
    magnification = MagnificationOf(difficulty);
  }
  if (buffs.doubled != DoubleStateKind::None)
    magnification *= Magnification(GlobalTableID::CollectBuffMagnification, 1, 2);
  if (buffs.activity) magnification *= ActivityBuffMgr::ACTIVITY_BUFF_COLLECT_MAGNIFICATION;
  // The cast gives null for an event of another kind, which then goes without the merge factor.
  if (dynamic_cast<const activities::IMergePassActivity*>(&activity)) magnification *= buffs.merging;
  return {count * magnification, magnification};
}

config::LevelDifficulty DifficultyOfLevel() {  // its card, too
  return level::LevelManager::Instance().CurrentLevelScriptable().data.difficulty;
}

void TellHome() { core::EventDispatcher::Notify(home::event::OnCheckHomepageBuffState); }

}  // namespace

// ---------------------------------------------------------------- what events get

bool BuffSystemManager::IsBuffToastValid() const {
  // The list holds bare pointers, so a registered event must still be alive when it is asked here.
  // An empty list gives false.
  return std::any_of(m_activityList.begin(), m_activityList.end(),
                     [](const IBuffSystemActivity* activity) { return activity->IsValidForBuff(); });
}

int BuffSystemManager::GetCollectMagnificationByDifficulty() { return MagnificationOf(DifficultyOfLevel()); }

int BuffSystemManager::MagnificationOfLevel() {
  return level::OneHitWinManager::Instance().IsOneHitWinLevel()
             ? level::OneHitWinManager::GetOneHitWinMagnification()
             : GetCollectMagnificationByDifficulty();
}

CollectCount BuffSystemManager::GetFinalCollectCount(const IBuffSystemActivity& activity, int count) {
  return CountBy(DifficultyOfLevel(), Instance().m_ofLevel, activity, count);
}

CollectCount BuffSystemManager::GetCollectCountOfNextLevel(const IBuffSystemActivity& activity, int count) {
  config::LevelScriptable next;  // a plain one where none is left
  if (const int number = home::HomepageManager::NextLevel()) level::LoadLevel(number, next);
  return CountBy(next.data.difficulty, Instance().OfNextLevel(), activity, count);
}

// ---------------------------------------------------------------- the level

DoubleStateKind BuffSystemManager::GetDoubleStateNow() const {
  // While tokens are enabled, seconds left of timed doubling are ignored, so the two kinds do not
  // add up.
  const DoubleBoostManager& boosts = DoubleBoostManager::Instance();
  if (boosts.IsFeatureEnabled())
    return boosts.RemainingCount() > 0 ? DoubleStateKind::CountBased : DoubleStateKind::None;
  return GetRepayBuffRemainSeconds() > 0 ? DoubleStateKind::TimeBased : DoubleStateKind::None;
}

BuffsOfLevel BuffSystemManager::OfNextLevel() const {
  return {.doubled = GetDoubleStateNow(),
          .coins = events::CoinBuffMgr::Instance().IsBuffActive(),
          .activity = ActivityBuffMgr::Instance().IsBuffActive(),
          .merging = MergeBoostManager::Instance().ForNextLevel()};
}

// One that was cut off goes on with what it had, and has paid already.
void BuffSystemManager::OnEntryLevel() {
  if (const auto* record = app::LevelRecord::Current().Interrupted()) return void(m_ofLevel = record->Buffs);
  DoubleBoostManager& boosts = DoubleBoostManager::Instance();
  // Taken before ConsumeCount: with one token left, asking afterwards would give None and the
  // level would lose what it paid for.
  m_ofLevel = OfNextLevel();
  // This level's token is spent already, and it may have been the last, so the count can't tell
  // any more. The flag brings the doubling back without taking a second token.
  if (boosts.ConsumedForCurLevel()) {
    m_ofLevel.doubled = DoubleStateKind::CountBased;
  } else if (m_ofLevel.doubled == DoubleStateKind::CountBased) {
    boosts.ConsumeCount();
  }
}

bool BuffSystemManager::HasValidBuff() const {
  return GetRepayBuffRemainSeconds() > 0 || ActivityBuffMgr::Instance().IsBuffActive();
}

double BuffSystemManager::GetBuffRemainTime() const {
  const double repay = GetRepayBuffRemainSeconds(),
               activity = ActivityBuffMgr::Instance().GetBuffRemainTime();
  // minmax returns references, hence the named values above. 120 and 500 give 120, 0 and 500 give
  // 500, and two zeros give 0.
  const auto [sooner, later] = std::minmax(repay, activity);
  return sooner > 0 ? sooner : later;
}

// 1: double for some time, 2: the activity buff, 3: the coin buff, which hides that one, 4: double by a token.
std::string BuffSystemManager::GetBuffStateES() const {
  // The digits join up: timed doubling with the coin buff gives "13", a token with the activity
  // buff "24". The doubling is the level's own, the other two are asked now.
  std::string state = m_ofLevel.doubled == DoubleStateKind::TimeBased ? "1" : "";
  if (events::CoinBuffMgr::Instance().IsBuffActive()) {
    state += "3";
  } else if (ActivityBuffMgr::Instance().IsBuffActive()) {
    state += "2";
  }
  if (m_ofLevel.doubled == DoubleStateKind::CountBased) state += "4";
  return state.empty() ? "0" : state;
}

// ---------------------------------------------------------------- for some time

double BuffSystemManager::GetRepayBuffRemainSeconds() const {
  return std::max(0.0, EndTime() - GetTotalSecondsFromAppTime());
}

void BuffSystemManager::SetEndTime(double secondsSince1970) {
  const DateTime end = DateTime(1970, 1, 1).AddSeconds(secondsSince1970);
  // EndTime parses this text again, so it must keep a form that TryParse reads.
  User::Instance().DoubleRepayBuffEndTime = end.ToString();
  m_isWatching = true;
  TellHome();
}

void BuffSystemManager::AddRepayBuff(double seconds) {
  // With 600 seconds left, 1800 more end 2400 seconds from now. Once it is over the remainder is
  // 0, so the new time starts now.
  if (seconds > 0) SetEndTime(GetTotalSecondsFromAppTime() + GetRepayBuffRemainSeconds() + seconds);
}

void BuffSystemManager::ClearRepayBuff() { SetEndTime(GetTotalSecondsFromAppTime()); }

void BuffSystemManager::CheckBuffState() {
  constexpr int kStepsBetween = 60;  // about a second
  if (++m_steps < kStepsBetween) return;
  m_steps = 0;
  const bool isOn = GetRepayBuffRemainSeconds() > 0;  // his other phone may have begun it
  // The exchange stands first so that the flag is updated at each check, and home is told only
  // when it falls from true to false. As the flag starts true, a buff that ended while the game
  // was closed is told of at the first check.
  if (std::exchange(m_isWatching, isOn) && !isOn) TellHome();
}

}  // namespace boosters
