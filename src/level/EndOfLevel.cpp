#include "level/EndOfLevel.h"

#include "account/gamecenter/OrvixGameCenter.h"
#include "account/gamecenter/PGSSaveManager.h"
#include "account/returning/UserProtectManager.h"
#include "activities/missions/MissionType.h"
#include "activities/TimeActivityControllerManager.h"
#include "analytics/play/FPSAnalyzer.h"
#include "app/AppFacade.h"
#include "app/EventsListener.h"
#include "app/LevelEntry.h"
#include "app/LevelRecord.h"
#include "app/StoredLevelRecord.h"
#include "boosters/buffs/BuffManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "boosters/cards/PlayersPreBoosters.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "config/GameSettings.h"
#include "core/Call.h"
#include "engine/draw/Camera.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "home/GameEntryManager.h"
#include "home/icons/HomePageIconManager.h"
#include "level/AfterLevel.h"
#include "level/difficulty/EarlySegmentPredictManager.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/difficulty/LevelSegmentManager.h"
#include "level/difficulty/PredictCapabilityManager.h"
#include "level/difficulty/predictor/CogvaneAggregator.h"
#include "level/GameCompleteManager.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/statistics/LevelPassedData.h"
#include "level/windows/before/UICtrlExtraMove.h"
#include "level/windows/end/EndPageAdvert.h"
#include "level/windows/end/UICtrlGameComplete.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "level/windows/end/UICtrlGameRestart.h"
#include "level/windows/end/UICtrlLevelPass.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/UICtrlGame.h"
#include "minigames/MiniGamesManager.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/Gifts.h"
#include "rewards/lives/LifeManager.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "social/boards/LeaderBoardManager.h"
#include "ui/popups/BetweenLevels.h"

namespace level {
namespace {

using activities::LevelEnd;
using activities::TimeActivityControllerManager;
using app::EventsListener;
using app::LevelRecord;
using board::CurLevelState;
using core::Call;
using home::EnLastGameState;
using home::GameEntryManager;
using player::User;
using ui::BetweenLevels;

using Then = std::function<void()>;

// Goes on once what `show` brings has gone; at once when there is nothing to see.
engine::Task<> Seen(void (*show)(Then then), engine::CancelToken inLevel) {
  engine::Completion<bool> seen;
  show([seen]() mutable { seen.Set(true); });
  co_await seen.Get(inLevel);
}

void AdvertBeforeWinPage(Then then) { ShowAdvertBefore(EndPage::Succeed, std::move(then)); }
void AdvertAfterWinPage(Then then) { ShowAdvertAfter(EndPage::Succeed, std::move(then)); }
void WhatEventsShowAfterWin(Then then) { ShowAfterLevel(true, then); }
void WhatEventsShowAfterLoss(Then then) { ShowAfterLevel(false, then); }

void StreakPage(Then then) {
  auto& streak = events::LevelStreakManager::Instance();
  if (!streak.HasSettlementPageType()) return then();
  BetweenLevels::OnShown(BetweenLevels::InLevel);
  streak.OnOpenLevelStreakPage(std::move(then));
}

void TakeBoardDown(bool isWon) {
  Call<&LevelManager::OnQuit>(isWon);
  if (engine::Camera* camera = app::AppFacade::Instance().Camera2D())
    camera->orthographicSize = config::GameSettings::Get().BaseCameraSize;
}

// The board and all around it go once a page lies over them: else the bare place would flash up before that.
engine::Task<> ClearScreen(engine::CancelToken inLevel) {
  constexpr float kPageComes = 0.2f;
  co_await engine::Seconds(kPageComes, inLevel);
  TakeBoardDown(true);
  UICtrlGame::CloseUI();
}

// What the win has brought, with an advert before or after it.
engine::Task<> ShowWin(engine::CancelToken inLevel) {
  if (UICtrlLevelPass* cheer = UICtrlLevelPass::UICtrl()) cheer->Destroy();
  ClearScreen(inLevel).Start();
  co_await Seen(&AdvertBeforeWinPage, inLevel);
  co_await Seen(&StreakPage, inLevel);
  engine::Completion<bool> left;
  if (!UICtrlGameComplete::OpenUI(left)) left.Set(false);
  const bool hasSeenAdvert = co_await left.Get(inLevel);
  TakeBoardDown(true);  // whoever taps at once comes before that
  if (!hasSeenAdvert) co_await Seen(&AdvertAfterWinPage, inLevel);
  UICtrlGameComplete::CloseUI();
}

}  // namespace

// Each is settled in the step that decides it, without a wait in between, so that no kill can part what belongs
// together. Who declines more moves, or gives up, has seen an advert already: the level is lost only after it.
engine::Task<> EndOfLevel(engine::CancelToken inLevel) {
  LevelManager& level = LevelManager::Instance();
  co_await engine::Until([&level] { return level.State != CurLevelState::None; });
  if (level.IsStuck) {
    SettleStuckBoard();
    UICtrlGameRestart::OpenUI();  // leads into the same level
    co_return;
  }
  const bool isWon = level.State == CurLevelState::Win;
  if (isWon) {
    SettleWin();
    co_await engine::Until([&level] { return level.IsOver(); });  // the moves that are left have gone off
    SettleBonus();
  } else {
    SettleLoss(level.State == CurLevelState::GiveUp);
  }
  if (isWon) {
    co_await ShowWin(inLevel);
    co_await Seen(&WhatEventsShowAfterWin, inLevel);
    app::LeaveToHome();
  } else {
    TakeBoardDown(false);
    co_await Seen(&WhatEventsShowAfterLoss, inLevel);
    UICtrlGameFailed::OpenUI();  // leads into the same level, or home
  }
}

// ---------------------------------------------------------------- what is counted for the player

namespace {

void StopLevelClock() { User::Instance().IsAddLevelTimesUse = false; }

void CountPass() {
  User& user = User::Instance();
  switch (LevelManager::Instance().Difficulty()) {
    case config::LevelDifficulty::Hard:
      ++user.HardLevelWeightPassLevel, ++user.HardLevelContinuousPassLevel;
      break;
    case config::LevelDifficulty::SuperHard:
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
  ++user.DailySuccessTimes;
  ++user.ContinueWinLevel;
}

void ReportBoughtWin() {
  if (User::Instance().CurLevelGetExtraStepCount < 1) return;
  ReportLevel("add5steps_success_completelevel",
              {"game_current_level", "level_difficulty", "game_attempt_time", "game_remain_step",
               "add_moves_times", "level_color"});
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

void CountLoss(bool isGivenUp) {
  User& user = User::Instance();
  user.AddLastLevelPassState(false);
  user.AddRealLastLevelPassState(false);
  ++user.MaxLevelFailCount();
  user.PredictFailNum += 1;
  user.ContinueWinLevel = 0;
  user.StreakNumAfterSpecifiedLevel = 0;
  if (isGivenUp) return;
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

// ---------------------------------------------------------------- won

// The next level is open from this moment on, whatever becomes of the bonus; so what is won is given here, too.
void SettleWin() {
  BetweenLevels::OnLevelOver();
  LevelManager::Instance().KeepRemainSteps();
  const int number = LevelManager::Instance().OpenLevel;
  GameEntryManager::Instance().LastGameState = EnLastGameState::Success;
  User::Instance().LastLevelIsFinish = true;
  Call<&LevelRecord::DeleteRecordData>();
  Call<&StopLevelClock>();
  Call<&rewards::BackpackManager::SettlementSelectedBoosts>();
  Call<&rewards::BackpackManager::UpdateUseInGameBackpackItem>();
  Call<&boosters::ObstacleInfoGuideManager::OnGameSuccess>();
  Call<&CountPass>();
  Call<&shop::GoodsPurchaseInfoManager::OnGameFinish>(true);
  Call<&account::UserProtectManager::OnLevelPassed>();

  Call<&LevelDifficultyTopicManager::OnGameComplete>();  // keeps the failures that CountWin clears
  Call<&User::UpdateLevelData>(number);                  // most of those below ask for the new MaxLevel
  Call<&PredictCapabilityManager::OnGameComplete>();     // counts the moves by which the next one judges
  Call<&EarlySegmentPredictManager::OnGameComplete>();
  Call<&LevelSegmentManager::OnGameComplete>();
  Call<&ReportBoughtWin>();
  Call<&CountWin>();  // counts the wins of the day, for which events ask
  Call<&account::OrvixGameCenter::OnLevelWon>();
  Call<&social::LeaderBoardManager::OnGameSuccess>();
  Call<&LevelPassedData::OnLevelPassed>();  // the rivals of a race are as fast as it finds the player
  Call<&home::HomePageIconManager::OnGameSuccess>();
  Call<&TimeActivityControllerManager::OnLevelEnds>(LevelEnd::Won);
  Call<&activities::MissionType::OnGameCompleted>();
  Call<&minigames::MiniGamesManager::TryInitCurrentMiniGameInfo>();
  Call<&CogvaneAggregator::OnLevelPassed>(number);  // guesses by what was reported above

  Call<&boosters::DoubleBoostManager::ResetLevelConsumeState>();
  Call<&rewards::LifeManager::AddLiveForGameComplete>();
  Call<&SetUIPraiseDate>();
  Call<&rewards::GiveFreeBooster>();
  Call<&rewards::TryPopRewardThousand>();
  Call<&GameCompleteManager::OnWin>();
}

void SettleBonus() {
  Call<&GameCompleteManager::OnBonusCounted>();
  core::EventDispatcher::Notify(event::GameComplete);
  Call<&EventsListener::ReportGameComplete>();
  Call<&OneHitWinManager::OnGameComplete>();
  Call<&EventsListener::AddGameEndEvent>("complete");  // tells the offset, too
  User::Instance().IngameBaseStepOffset = 0;

  Call<&analytics::FPSAnalyzer::StopRecording>();
  Call<&LevelRecord::DeleteRecordData>();
  Call<&account::PGSSaveManager::OnLevelEnd>();  // with all that the level has brought
}

// ---------------------------------------------------------------- lost

void SettleLoss(bool isGivenUp) {
  BetweenLevels::OnLevelOver();
  GameEntryManager::Instance().LastGameState = isGivenUp ? EnLastGameState::Quit : EnLastGameState::Failed;
  Call<&StopLevelClock>();
  Call<&rewards::BackpackManager::SettlementSelectedBoosts>();
  Call<&rewards::BackpackManager::UpdateUseInGameBackpackItem>();
  rewards::BackpackManager::Instance().FreeItemType = rewards::ItemType::none;
  Call<&boosters::ObstacleInfoGuideManager::OnGameFailed>();
  Call<&CountLoss>(isGivenUp);
  Call<&account::OrvixGameCenter::ResetWinStreak>();
  Call<&LevelDifficultyTopicManager::OnGameFailed>();
  Call<&shop::GoodsPurchaseInfoManager::OnGameFinish>(false);
  Call<&PredictCapabilityManager::AddPredictMoves>();
  Call<&OneHitWinManager::OnGameFailed>();
  Call<&boosters::BuffManager::CheckBuffState>();
  Call<&boosters::DoubleBoostManager::ResetLevelConsumeState>();
  Call<&TimeActivityControllerManager::OnLevelEnds>(isGivenUp ? LevelEnd::GivenUp : LevelEnd::Failed);
  Call<&ClearUIPraiseDate>();
  // Told once all is counted.
  Call<&EventsListener::AddGameEndEvent>(isGivenUp ? "exit" : "target_uncomplete");
  if (isGivenUp) User::Instance().LevelTimesUse = -1;  // it says nothing of a level that was played

  isGivenUp ? Call<&EventsListener::AddGameQuitEvent>() : Call<&EventsListener::AddGameFailedEvent>();
  Call<&OneHitWinManager::OnStartLevel>();  // the next try brings no more than others
  Call<&analytics::FPSAnalyzer::StopRecording>();
  User::Instance().LastLevelIsFinish = true;
  Call<&LevelRecord::DeleteRecordData>();
}

void SettleStuckBoard() {
  GameEntryManager::Instance().LastGameState = EnLastGameState::Stuck;
  // Whoever closes the game now has his life back, as before the first move.
  Call<&LevelRecord::DeleteRecordData>();
  Call<&UICtrlExtraMove::OnBoardStuck>();
  Call<&EventsListener::AddGameStuckEvent>();  // tells how often it was stuck before
  Call<&CountStuckBoard>();
  Call<&TimeActivityControllerManager::OnLevelEnds>(LevelEnd::Stuck);
}

void SettleClosedGame() {
  User& user = User::Instance();
  if (user.LastLevelIsFinish) return;
  ++user.MaxLevelFailCount();
  user.StreakNumAfterSpecifiedLevel = 0;
  app::LevelRecordData::Instance().freeBoosters.Clear();
  Call<&TimeActivityControllerManager::OnLevelEnds>(LevelEnd::GameClosed);
  Call<&boosters::ObstacleInfoGuideManager::OnGameFailed>();
  Call<&boosters::DoubleBoostManager::ResetLevelConsumeState>();
  Call<&ClearUIPraiseDate>();
  user.LastLevelIsFinish = true;
  Call<&LevelRecord::DeleteRecordData>();
}

void SettleVoidLevel() {
  User& user = User::Instance();
  if (!user.LastLevelIsFinish) Call<&rewards::LifeManager::AddLiveForGameComplete>();
  user.LastLevelIsFinish = true;
  if (const RecordLevelData* record = LevelRecord::Current().Interrupted())
    app::LevelRecordData::Instance().movesFromStuckBoard += record->AwardMoves + record->PendingPreGameSteps;
  Call<&boosters::PlayersPreBoosters::PutBack>();  // another phone may have used them up
  Call<&LevelRecord::DeleteRecordData>();
}

}  // namespace level
