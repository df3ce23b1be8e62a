/*
 * Decides whether the level about to be played is a one-hit-win level. Home and level start both
 * lead to Choose, which checks the day's wins, earlier tries and the kind of level before the
 * cadence moves on by one. The outcome is stored with the level's number, so asking again before a
 * try gives the same answer. Finished games feed back into it: wins count towards the daily
 * threshold, and a win or a loss counts as a try.
 */
#include "level/onehit/OneHitWinManager.h"

#include "config/level/StoryLevels.h"
#include "core/utils/Random.h"
#include "home/HomepageManager.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinData.h"
#include "player/User.h"

namespace level {
namespace {

using player::User;

constexpr int PLAN_TABLE_MAX_LEVEL = 7000, GUIDE_AFTER_BLOCK_COUNT = 4, DEFAULT_UNLOCK_LEVEL = 351;

OneHitWinData& Data() { return OneHitWinData::Instance(); }

// With false it closes the window instead. A target of 0 makes the next window draw a fresh one.
void BeginWindow(bool isIn) {
  Data().inWindow = isIn;
  Data().windowCount = Data().windowTarget = 0;
}

void RefreshDataForToday() {
  OneHitWinData& data = Data();
  if (data.dailyPassDay == User::Instance().Day_n) return;
  data.dailyPassDay = User::Instance().Day_n.Get();
  // Clearing inited lets the day's first counted level open a window at once, without an interval
  // before it.
  data.inited = data.isTriggerLevel = false;
  BeginWindow(false);
  data.intervalCount = data.dailyDefaultPass = data.levelAttemptTime = data.levelAttemptLevel = 0;
}

// On the path alone: endless levels have prizes of their own.
bool IsActivityUnlocked(int openLevel) {
  if (!Poster_OneHitWin::Instance().GetSwitch() || User::Instance().MaxLevel < DEFAULT_UNLOCK_LEVEL ||
      IsInfiniteLevelNumber(openLevel)) {
    return false;
  }
  // Has to come before callers read or raise the counters, or a win after the day changed would be
  // added to the old day's.
  RefreshDataForToday();
  return true;
}

bool IsWhitelistLevel(const config::LevelScriptable& level) {
  const int number = level.OpenLevel, lastDigit = number % 10;
  // With a last guide level of 400, levels 401 to 404 are left out.
  const int afterGuide = number - User::Instance().LastGuideLevel;
  if (level.data.LevelType == config::MainLevelType::CoinLevel ||
      NewbieGuideManager::GetIsGuideLevel(number) ||
      (afterGuide > 0 && afterGuide <= GUIDE_AFTER_BLOCK_COUNT) ||
      level.data.difficulty == config::LevelDifficulty::Hard ||
      level.data.difficulty == config::LevelDifficulty::SuperHard) {
    return false;
  }
  // Goes before the table, so a row for 6995 would not help. Above 7000 no table is asked: 7001
  // passes, 7005, 7006 and 7010 don't.
  if (lastDigit == 5 || lastDigit == 9) return false;
  if (number > PLAN_TABLE_MAX_LEVEL) return lastDigit != 0 && lastDigit != 6;
  return config::GameTable::OneHitWinLevelTableAsset.Lookup(number) != nullptr;
}

// One more new level: whether it is the one.
bool AdvanceCadence() {
  const Poster_OneHitWin& poster = Poster_OneHitWin::Instance();
  OneHitWinData& data = Data();
  if (!data.inited) {
    data.inited = true;
    data.intervalCount = 0;
    BeginWindow(true);
  }
  if (!data.inWindow) {
    data.intervalCount += 1;
    // With an interval of 5, five levels are passed over; the fifth opens the window but isn't
    // part of it.
    if (data.intervalCount >= poster.GetIntervalCount()) BeginWindow(true);
    return false;
  }
  // Drawn once per window and kept, so a restart can't draw again. The inner max keeps the range
  // from being empty when the configured size is 0 or less.
  if (data.windowTarget < 1)
    data.windowTarget = core::Utils::RandomRange(1, std::max(1, poster.GetWindowSize()) + 1);
  data.windowCount += 1;
  if (data.windowCount < data.windowTarget) return false;
  data.intervalCount = 0;
  BeginWindow(false);
  return true;
}

void CountTry() {
  const int level = User::Instance().OpenLevel();
  if (level != Data().levelAttemptLevel) Data().levelAttemptTime = 0;
  Data().levelAttemptTime += 1;
}

}  // namespace

bool OneHitWinManager::IsOneHitWinLevel(int openLevel) {
  // Doesn't refresh the day itself, so it compares the day to keep an old trigger from counting.
  return Poster_OneHitWin::Instance().GetSwitch() && Data().dailyPassDay == User::Instance().Day_n &&
         Data().isTriggerLevel && Data().levelAttemptLevel == openLevel;
}

void OneHitWinManager::OnHome() {
  const int number = home::HomepageManager::NextLevel();
  if (number <= 0) return;
  if (!IsActivityUnlocked(number)) {  // so nobody has to read the level
    m_isOneHitWinLevel = false;
    return;
  }
  config::LevelScriptable next;
  if (LoadLevel(number, next)) Choose(next);
}

void OneHitWinManager::OnStartLevel() { Choose(LevelManager::Instance().CurrentLevelScriptable()); }

void OneHitWinManager::Choose(const config::LevelScriptable& level) {
  m_isOneHitWinLevel = false;
  if (!IsActivityUnlocked(level.OpenLevel) || config::IsStoryLevelNumber(level.OpenLevel)) return;
  OneHitWinData& data = Data();
  const bool isNew = level.OpenLevel != data.levelAttemptLevel;
  if (isNew) data.levelAttemptTime = 0;
  const bool isActive = data.dailyDefaultPass >= Poster_OneHitWin::Instance().GetOpenLevelDaily();
  // Levels turned away here leave levelAttemptLevel and the cadence alone, so they use up no place
  // in a window or interval.
  if (!isActive || data.levelAttemptTime > 0 || !IsWhitelistLevel(level)) {
    data.isTriggerLevel = false;
    return;
  }
  // Only a level not counted before moves the cadence; otherwise home and level start would count
  // it twice.
  if (isNew) {
    data.levelAttemptLevel = level.OpenLevel;
    data.isTriggerLevel = AdvanceCadence();
  }
  m_isOneHitWinLevel = data.isTriggerLevel;
}

void OneHitWinManager::OnGameComplete() {
  if (!IsActivityUnlocked(LevelManager::Instance().CurrentLevelScriptable().OpenLevel) ||
      User::Instance().MaxLevel == DEFAULT_UNLOCK_LEVEL)
    return;
  Data().dailyDefaultPass += 1;
  CountTry();
}

void OneHitWinManager::OnGameFailed() {
  if (IsActivityUnlocked(LevelManager::Instance().CurrentLevelScriptable().OpenLevel)) CountTry();
}

}  // namespace level
