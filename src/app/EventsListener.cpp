/*
 * Runs what has to happen when a level is entered, and passes failed obstacles on to analytics.
 * Both come from the event dispatcher, to handlers that stay bound for as long as the listener
 * lives. OnEnterGame keeps a fixed order because some steps read what others write: buffs come
 * before the start report, and that report comes before the count of tries. An entry that is no
 * new try skips the steps that count or announce one.
 */
#include "app/EventsListener.h"

#include "activities/missions/MissionType.h"
#include "analytics/play/FPSAnalyzer.h"
#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/LevelRecord.h"
#include "board/map/BoardEvents.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "core/Call.h"
#include "home/GameEntryManager.h"
#include "level/RecordLevelData.h"
#include "level/statistics/LevelPassedData.h"
#include "level/statistics/WayMilestones.h"
#include "player/User.h"
#include "shop/coupons/ShopCouponManager.h"

namespace app {
namespace {

using core::Call;
using engine::On;
using home::GameEntryManager;
using player::User;

void RestartLevelClock() {
  User& user = User::Instance();
  const level::RecordLevelData* record = LevelRecord::Current().Interrupted();
  // An interrupted level goes on with the added moves it had. Without a record the count starts at
  // 0, while GameStartExtraMovesType stays as it was.
  user.CurLevelGetExtraStepCount = record ? record->AddFiveTimes : 0;
  if (record) user.GameStartExtraMovesType = record->GameStartExtraMovesType;
  user.LevelTimesUse = 0;
  user.IsAddLevelTimesUse = true;
}

void ReportFirstOfferOfMoves() {
  User& user = User::Instance();
  // Goes from 1 to 2 before it reports, so the next entry finds 2 and reports nothing.
  if (user.Add5stepsFirstShow != 1) return;
  user.Add5stepsFirstShow = 2;
  analytics::Report("Add5steps_First_Show_Retain");
}

void CountTry() {
  User& user = User::Instance();
  ++user.FlyDogCurRankStartTimes;
  ++user.LevelAttemptTime;
}

}  // namespace

EventsListener::EventsListener() {
  core::EventDispatcher::AddListener(event::EntryLevel, On<&EventsListener::OnEnterGame>(this));
  core::EventDispatcher::AddListener(board::event::ObstacleTriggerFail,
                                     On<&EventsListener::ReportObstacle>(this));
}
EventsListener::~EventsListener() {
  // The handlers hold this, so they have to be taken off before the object goes.
  core::EventDispatcher::RemoveListener(event::EntryLevel, On<&EventsListener::OnEnterGame>(this));
  core::EventDispatcher::RemoveListener(board::event::ObstacleTriggerFail,
                                        On<&EventsListener::ReportObstacle>(this));
}

// Events hear of it by OnLevelBegins (activities/IActivity.h), before the board stands; whoever else arrives adds
// a line at its place.
void EventsListener::OnEnterGame() {
  // Asked once, so that the steps below all go by the same answer.
  const bool isNewTry = GameEntryManager::Instance().IsNewTry();
  Call<&RestartLevelClock>();
  Call<&boosters::BuffSystemManager::OnEntryLevel>();  // the report tells what it brings
  if (isNewTry) Call<&EventsListener::AddGameStartEvent>();  // tells how many tries there were before
  Call<&analytics::FPSAnalyzer::StartRecording>();
  Call<&ReportFirstOfferOfMoves>();
  if (isNewTry) Call<&CountTry>();
  if (isNewTry) Call<&level::LevelPassedData::OnLevelEntered>();
  if (isNewTry) Call<&level::WayMilestones::OnLevelEntered>();
  if (isNewTry) Call<&activities::MissionType::OnGameStart>();
  if (isNewTry) Call<&shop::ShopCouponManager::OnEnterLevel>();
}

}  // namespace app
