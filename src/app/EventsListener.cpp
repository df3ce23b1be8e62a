#include "app/EventsListener.h"

#include "account/gamecenter/OrvixGameCenter.h"
#include "account/returning/UserProtectManager.h"
#include "activities/missions/MissionType.h"
#include "activities/TimeActivityControllerManager.h"
#include "analytics/play/FPSAnalyzer.h"
#include "app/AppEvents.h"
#include "app/AppFacade.h"
#include "app/LevelRecord.h"
#include "board/map/BoardEvents.h"
#include "boosters/buffs/BuffManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "config/GameSettings.h"
#include "core/Call.h"
#include "home/GameEntryManager.h"
#include "home/icons/HomePageIconManager.h"
#include "level/AfterLevel.h"
#include "level/difficulty/EarlySegmentPredictManager.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/difficulty/LevelSegmentManager.h"
#include "level/difficulty/PredictCapabilityManager.h"
#include "level/difficulty/predictor/CogvaneAggregator.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/RecordLevelData.h"
#include "level/statistics/LevelPassedData.h"
#include "level/windows/end/GameCompleteManager.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "level/windows/end/UICtrlGameRestart.h"
#include "level/windows/LevelWindowEvents.h"
#include "minigames/MiniGamesManager.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/Gifts.h"
#include "rewards/lives/LifeManager.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "social/boards/LeaderBoardManager.h"

namespace app {
namespace {

using activities::LevelEnd;
using activities::TimeActivityControllerManager;
using config::LevelDifficulty;
using core::Call;
using engine::On;
using home::EnLastGameState;
using home::GameEntryManager;
using level::LevelManager;
using player::User;

void RestartLevelClock() {
  User& user = User::Instance();
  const level::RecordLevelData* record = LevelRecord::Current().Interrupted();
  user.CurLevelGetExtraStepCount = record ? record->AddFiveTimes : 0;
  if (record) user.GameStartExtraMovesType = record->GameStartExtraMovesType;
  user.LevelTimesUse = 0;
  user.IsAddLevelTimesUse = true;
}
void StopLevelClock() { User::Instance().IsAddLevelTimesUse = false; }

void ReportFirstOfferOfMoves() {
  User& user = User::Instance();
  if (user.Add5stepsFirstShow != 1) return;
  user.Add5stepsFirstShow = 2;
  player::PlayerServices::Current().Report("Add5steps_First_Show_Retain");
}

void CountTry() {
  User& user = User::Instance();
  ++user.FlyDogCurRankStartTimes;
  ++user.LevelAttemptTime;
}

void CountPass() {
  User& user = User::Instance();
  switch (LevelManager::Instance().Difficulty()) {
    case LevelDifficulty::Hard:
      ++user.HardLevelWeightPassLevel, ++user.HardLevelContinuousPassLevel;
      break;
    case LevelDifficulty::SuperHard:
      ++user.SuperHardLevelWeightPassLevel, ++user.SuperHardLevelContinuousPassLevel;
      break;
    default:
      ++user.NormalLevelWeightPassLevel, ++user.NormalLevelContinuousPassLevel;
  }
}

void CountWin() {
  User& user = User::Instance();
  user.OnPassLevel();
  user.AddLastLevelPassState(true);
  user.AddRealLastLevelPassState(user.CurLevelGetExtraStepCount == 0);
  user.MaxLevelFailCount() = 0;
  user.MaxLevelAdd5stepsCoinNum() = 0;
  user.CurLevelGameStuckTimes = 0;
  user.FailedTimes = 0;
  user.DailyFailedTimes = 0;
  ++user.ContinueWinLevel;
}

void SetUIPraiseDate() {
  User& user = User::Instance();
  if (!user.IsNeedPraise()) return;
  ++user.PraisePopAppearIntervalLevel;
  ++user.PraisePopWinningStreakCount;
  ++user.PraisePopWinCountOneDay;
}
void ClearUIPraiseDate() {
  User& user = User::Instance();
  if (user.IsNeedPraise()) user.PraisePopWinningStreakCount = 0;
}

void CountLoss(bool isTargetMissed) {
  User& user = User::Instance();
  user.AddLastLevelPassState(false);
  user.AddRealLastLevelPassState(false);
  ++user.MaxLevelFailCount();
  user.PredictFailNum += 1;
  user.ContinueWinLevel = 0;
  user.StreakNumAfterSpecifiedLevel = 0;
  if (!isTargetMissed) return;
  ++user.FailedTimes;
  ++user.DailyFailedTimes;
  ++user.TotalFailCount;
}

void CountStuckBoard() {
  User& user = User::Instance();
  ++user.TotalGameStuckTimes;
  ++user.CurLevelGameStuckTimes;
}

}  // namespace

EventsListener::EventsListener() {
  EventDispatcher::AddListener(event::EntryLevel, On<&EventsListener::OnEnterGame>(this));
  EventDispatcher::AddListener(board::event::LevelPassBeforeBonus,
                               On<&EventsListener::OnLevelPassBeforeBonus>(this));
  EventDispatcher::AddListener(board::event::OnLevelCompleteSendReward,
                               On<&EventsListener::SendPassLevelReward>(this));
  EventDispatcher::AddListener(level::event::GameComplete, On<&EventsListener::OnGameComplete>(this));
  EventDispatcher::AddListener(board::event::GameFailed, On<&EventsListener::OnGameFailed>(this));
  EventDispatcher::AddListener(board::event::GameStuck, On<&EventsListener::OnGameStuck>(this));
}

EventsListener::~EventsListener() {
  EventDispatcher::RemoveListener(event::EntryLevel, On<&EventsListener::OnEnterGame>(this));
  EventDispatcher::RemoveListener(board::event::LevelPassBeforeBonus,
                                  On<&EventsListener::OnLevelPassBeforeBonus>(this));
  EventDispatcher::RemoveListener(board::event::OnLevelCompleteSendReward,
                                  On<&EventsListener::SendPassLevelReward>(this));
  EventDispatcher::RemoveListener(level::event::GameComplete, On<&EventsListener::OnGameComplete>(this));
  EventDispatcher::RemoveListener(board::event::GameFailed, On<&EventsListener::OnGameFailed>(this));
  EventDispatcher::RemoveListener(board::event::GameStuck, On<&EventsListener::OnGameStuck>(this));
}

// The orders in which the game hears of a level. Events do so by OnLevelEnds (activities/IActivity.h); whoever
// else arrives adds a line at its place.

void EventsListener::OnEnterGame() {
  // After a board that was stuck the same try goes on, and so does a level that was cut off.
  const bool isNewTry = GameEntryManager::Instance().LastGameState != EnLastGameState::Stuck &&
                        !LevelRecord::Current().Interrupted();
  Call<&RestartLevelClock>();
  if (isNewTry) Call<&EventsListener::AddGameStartEvent>();
  Call<&analytics::FPSAnalyzer::StartRecording>();
  Call<&ReportFirstOfferOfMoves>();
  if (isNewTry) Call<&CountTry>();
  if (isNewTry) Call<&level::LevelPassedData::OnLevelEntered>();
  if (isNewTry) Call<&activities::MissionType::OnGameStart>();
  Call<&boosters::BuffSystemManager::OnEntryLevel>();
  if (isNewTry) Call<&shop::ShopCouponManager::OnEnterLevel>();
}

// --- won ---

// The next level is open from this moment on, whatever becomes of the bonus; so what is won is given here, too.
void EventsListener::OnLevelPassBeforeBonus() {
  GameEntryManager::Instance().LastGameState = EnLastGameState::Success;
  Call<&LevelRecord::DeleteRecordData>();
  Call<&StopLevelClock>();
  Call<&rewards::BackpackManager::SettlementSelectedBoosts>();
  Call<&rewards::BackpackManager::UpdateUseInGameBackpackItem>();
  Call<&boosters::ObstacleInfoGuideManager::OnGameSuccess>();
  Call<&CountPass>();
  Call<&level::LevelDifficultyTopicManager::OnGameComplete>();
  Call<&shop::GoodsPurchaseInfoManager::OnGameFinish>(true);
  Call<&User::UpdateLevelData>(LevelManager::Instance().OpenLevel);
  Call<&level::PredictCapabilityManager::OnGameComplete>();
  Call<&level::EarlySegmentPredictManager::OnGameComplete>();
  Call<&level::LevelSegmentManager::OnGameComplete>();
  Call<&CountWin>();
  Call<&account::OrvixGameCenter::OnLevelWon>();
  Call<&social::LeaderBoardManager::OnGameSuccess>();
  Call<&level::LevelPassedData::OnLevelPassed>();
  Call<&account::UserProtectManager::OnLevelPassed>();
  Call<&home::HomePageIconManager::OnGameSuccess>();
  Call<&TimeActivityControllerManager::OnLevelEnds>(LevelEnd::Won);
  Call<&activities::MissionType::OnGameCompleted>();
  Call<&rewards::LifeManager::AddLiveForGameComplete>();
  Call<&SetUIPraiseDate>();
  Call<&rewards::GiveFreeBooster>();
  Call<&rewards::TryPopRewardThousand>();
  Call<&level::GameCompleteManager::OnWin>();
  Call<&minigames::MiniGamesManager::TryInitCurrentMiniGameInfo>();
  Call<&level::CogvaneAggregator::OnLevelPassed>(LevelManager::Instance().OpenLevel);
  User::Instance().LastLevelIsFinish = true;
}

void EventsListener::SendPassLevelReward() { level::GameCompleteManager::Instance().OnBonusCounted(); }

void EventsListener::OnGameComplete() {
  EventDispatcher::Notify(level::event::OnHideLevelPassPanel);
  EventDispatcher::Notify(level::event::OnHideGameTopPanel);
  Call<&EventsListener::ReportGameComplete>();
  Call<&level::OneHitWinManager::OnGameComplete>();
  Call<&EventsListener::AddGameEndEvent>("complete");
  Call<&analytics::FPSAnalyzer::StopRecording>();
  Call<&LevelRecord::DeleteRecordData>();
  EndLevel(true, m_life.Token()).Start();
}

// --- lost ---

// `reason` is "target_uncomplete", or "exit" when the player gave up.
void EventsListener::OnGameFailed(std::string reason) {
  const bool isGivenUp = reason == "exit", isTargetMissed = reason == "target_uncomplete";
  GameEntryManager::Instance().LastGameState = isGivenUp ? EnLastGameState::Quit : EnLastGameState::Failed;
  Call<&StopLevelClock>();
  Call<&rewards::BackpackManager::SettlementSelectedBoosts>();
  Call<&rewards::BackpackManager::UpdateUseInGameBackpackItem>();
  rewards::BackpackManager::Instance().FreeItemType = rewards::ItemType::none;
  Call<&boosters::ObstacleInfoGuideManager::OnGameFailed>();
  Call<&CountLoss>(isTargetMissed);
  Call<&account::OrvixGameCenter::ResetWinStreak>();
  Call<&level::LevelDifficultyTopicManager::OnGameFailed>();
  Call<&shop::GoodsPurchaseInfoManager::OnGameFinish>(false);
  Call<&level::PredictCapabilityManager::AddPredictMoves>();
  Call<&level::OneHitWinManager::OnGameFailed>();
  Call<&boosters::BuffManager::CheckBuffState>();
  Call<&TimeActivityControllerManager::OnLevelEnds>(isGivenUp ? LevelEnd::GivenUp : LevelEnd::Failed);
  Call<&ClearUIPraiseDate>();
  Call<&EventsListener::AddGameEndEvent>(reason);
  Call<&analytics::FPSAnalyzer::StopRecording>();
  if (isGivenUp) Call<&EventsListener::AddGameQuitEvent>();
  if (isTargetMissed) Call<&EventsListener::AddGameFailedEvent>();
  User::Instance().LastLevelIsFinish = true;
  Call<&LevelRecord::DeleteRecordData>();
  EndLevel(false, m_life.Token()).Start();
}

void EventsListener::OnGameStuck() {
  GameEntryManager::Instance().LastGameState = EnLastGameState::Stuck;
  Call<&LevelRecord::DeleteRecordData>();
  Call<&EventsListener::AddGameStuckEvent>();
  Call<&CountStuckBoard>();
  Call<&TimeActivityControllerManager::OnLevelEnds>(LevelEnd::Stuck);
  level::UICtrlGameRestart::OpenUI();
}

void EventsListener::OnLevelQuit() {
  User& user = User::Instance();
  if (user.LastLevelIsFinish) return;
  ++user.MaxLevelFailCount();
  user.StreakNumAfterSpecifiedLevel = 0;
  Call<&TimeActivityControllerManager::OnLevelEnds>(LevelEnd::GameClosed);
  Call<&boosters::ObstacleInfoGuideManager::OnGameFailed>();
  user.LastLevelIsFinish = true;
}

// The board is in the middle of a step when it tells its end, and can only be taken down after it.
engine::Task<> EventsListener::EndLevel(bool isWon, engine::CancelToken) {
  co_await engine::NextFrame();
  Call<&LevelManager::OnQuit>(isWon);
  if (engine::Camera* camera = AppFacade::Instance().Camera2D()) {
    camera->orthographicSize = config::GameSettings::Get().BaseCameraSize;
  }
  if (!isWon) {
    level::ShowAfterLevel(false, [] { level::UICtrlGameFailed::OpenUI(); });
  } else if (config::IsDefaultLevelType(GameEntryManager::Instance().LastGameType)) {
    EventDispatcher::Notify(event::OnAfterGameSuccess);
  }
}

}  // namespace app
