/*
 * Runs the checks and offers that follow a return home, in an order that matters, and remembers
 * the level they depend on. EnterGame notes a level's kind, and for proper levels its difficulty,
 * before play. On the way back, BackToMain and BackToMainAfterHomepageLoad read that kind together
 * with LastGameState, which is only read here: it has to be set by the time BackToMain runs. The
 * two login functions look at neither. CountLessonAhead goes before the offers in both first
 * halves, so that what the next level brings is already counted.
 */
#include "home/GameEntryManager.h"

#include <algorithm>

#include "app/LevelRecord.h"
#include "areas/MiniBuildManager.h"
#include "board/effects/ObstacleEffectTable.h"
#include "core/Call.h"
#include "events/fourdaygift/FourDayGiftManager.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "events/oneplusn/OnePlusNGiftManger.h"
#include "events/supercards/ActivitySuperCardBuffMgr.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "events/welcomeback/RewardBackManager.h"
#include "home/help/UICtrlUserSurvey.h"
#include "home/icons/HomePageIconManager.h"
#include "home/permissions/ATTAndNotificationGuideManager.h"
#include "home/profile/HeadTables.h"
#include "home/whatsnew/UpgradeVersionRewardManager.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "shop/strategy/PurchasePopManager.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/TeamManager.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace home {
namespace {

using core::Call;
using player::User;
using ui::PopScene;

void Offer(PopScene scene) { ui::AutoPopManager::Instance().CheckAutoPopCondition(scene); }

// What comes with the next level leaves less room for home's windows, unless he has seen it and only tries again.
void CountLessonAhead() {
  using ui::BetweenLevels;
  using enum boosters::ActionSpace;
  BetweenLevels::OnWayHome();
  // MaxLevel is the level to be played next, not the last one won, so nothing is added to it: at
  // 12, boosts and guides are looked up for level 12.
  const int next = User::Instance().MaxLevel;
  const auto& seen = User::Instance().NewGuid;
  const rewards::BackpackManager& backpack = rewards::BackpackManager::Instance();
  // A boost goes before a guide: if the level unlocks one, the guide is not looked at, and the two
  // never count twice.
  if (backpack.CheckUnlockBoost(next, enGameIn) || backpack.CheckUnlockBoost(next, enGameBefore)) {
    BetweenLevels::OnShown(BetweenLevels::Ahead, BetweenLevels::New);
  } else if (level::NewbieGuideManager::GetIsGuideLevel(next) &&
             std::find(seen.begin(), seen.end(), next) == seen.end()) {
    // A guide counts only while its level is missing from NewGuid, and it is reported without New,
    // unlike an unlocked boost.
    BetweenLevels::OnShown(BetweenLevels::Ahead);
  }
  // Before the level, or on its card.
  using Bomb = events::SuperColorActivityManager;
  // Tier 0 is a real answer, so only a negative one means that no card guide is due. This test
  // stands apart from the one above, and can report in addition to it.
  if (events::Cards().GetGuideTier() >= 0 || Bomb::Instance().DueGuide() != Bomb::Guide::None)
    BetweenLevels::OnShown(BetweenLevels::Ahead, BetweenLevels::New);
}

}  // namespace

bool GameEntryManager::IsOfLevels(config::LevelGroupType type) {
  // Endless levels are not a default type, yet they count as proper levels, so they are named
  // here.
  return config::IsDefaultLevelType(type) || type == config::LevelGroupType::enInfiniteLevel;
}

bool GameEntryManager::IsOnWay() const {
  return LastGameType == config::LevelGroupType::enNone || IsOfLevels(LastGameType);
}

bool GameEntryManager::IsNewTry() const {
  // Either reason is enough to say no: the last board was stuck, or the current record was
  // interrupted.
  return LastGameState != EnLastGameState::Stuck && !app::LevelRecord::Current().Interrupted();
}

// Until it ends, the level counts as broken off: so does one that the game was closed in.
void GameEntryManager::EnterGame(config::LevelGroupType type) {
  LastGameType = type;
  // A small game replaces LastGameType but goes no further, so the difficulty and the finished
  // mark of the last proper level survive it.
  if (!IsOfLevels(type)) return;
  // This reads whatever level LevelManager holds now, so the level must be chosen there before
  // EnterGame is called.
  LastLevelDifficulty = level::LevelManager::Instance().CurrentLevelScriptable().data.difficulty;
  User::Instance().LastLevelIsFinish = false;
}

// ---------------------------------------------------------------- the orders; whoever arrives adds a line

void GameEntryManager::LoginToMain() {
  Call<&board::RefreshEffectAbTestType>();
  Call<&ui::AutoPopUIManager::BeginVisit>();  // before anything is offered
  Call<&social::LeaderBoardManager::OnBackToMain>();
  Call<&events::LevelStreakManager::TrySilentClaimPendingReward>();
  Call<&level::InfiniteLevelsManager::Refresh>();
  Call<&CountLessonAhead>();
  Call<&Offer>(PopScene::Always);
  Call<&Offer>(PopScene::AfterLogin);
  Call<&UICtrlUserSurvey::ShowDueSurvey>();
  Call<&UpgradeVersionRewardManager::TryShowUpgradeNotice>();
  Call<&User::SendVersionUpgradeReward>();
}

void GameEntryManager::LoginToMainAfterHomepageLoad() {
  Call<&events::RewardBackManager::CheckPopWelcomeBack>();
  Call<&events::OnePlusNGiftManger::CheckGetReward>();
  Call<&events::FourDayGiftManager::TryShowPopup>();
  Call<&HomePageIconManager::OnLoginBatchCompensation>();
  Call<&HomePageIconManager::OnLogin2Main>();
  Call<&areas::MiniBuildManager::CheckMiniBuildOpenGuide>();
  Call<&shop::PurchasePopManager::CheckLoginCondition>();
  Call<&User::CheckPopPraiseWindow>();
  Call<&social::TeamManager::SyncOnMainEnter>();
  Call<&BringHeads>();
  Call<&ATTAndNotificationGuideManager::OnBackToMainAfterHomepageLoad>();
}

void GameEntryManager::BackToMain() {
  Call<&board::RefreshEffectAbTestType>();
  // After a small game the visit that was under way goes on: it is not begun anew and the lesson
  // is not counted again, though the offers below are still made.
  if (IsOnWay()) {                              // a small game is only a part of the way to the next level
    Call<&ui::AutoPopUIManager::BeginVisit>();  // before anything is offered
    Call<&CountLessonAhead>();
  }
  Call<&social::LeaderBoardManager::OnBackToMain>();
  Call<&level::InfiniteLevelsManager::Refresh>();
  Call<&Offer>(PopScene::Always);
  Call<&Offer>(PopScene::AfterLevel);
  // What follows depends on how a proper level ended. LastGameState must not be asked after a
  // small game, as it may still tell of an earlier level.
  if (!IsOfLevels(LastGameType)) return;
  if (LastGameState == EnLastGameState::Failed) Call<&Offer>(PopScene::AfterLevelFailed);
  // A failed level has had its own offer by now and leaves here, as do Quit, Stuck and Null. A won
  // level is therefore offered Always, AfterLevel and AfterLevelSuccess, in that order.
  if (LastGameState != EnLastGameState::Success) return;
  Call<&User::CheckPopPraiseWindow>();
  Call<&UICtrlUserSurvey::TryShowSurvey>();
  Call<&Offer>(PopScene::AfterLevelSuccess);
  Call<&areas::MiniBuildManager::OpenMiniBuildForBuild>();
}

void GameEntryManager::BackToMainAfterHomepageLoad() {
  Call<&events::FourDayGiftManager::TryShowPopup>();
  // Quit, Stuck and Null arrive as false for both won and failed, so the two flags are not
  // opposites. The first argument tells whether they belong to a proper level at all.
  Call<&shop::PurchasePopManager::CheckBackToMainCondition>(IsOfLevels(LastGameType),
                                                            LastGameState == EnLastGameState::Success,
                                                            LastGameState == EnLastGameState::Failed);
  Call<&social::TeamManager::SyncOnMainEnter>();
  Call<&BringHeads>();
  Call<&HomePageIconManager::OnBack2Main>(LastGameType, LastGameState);
  Call<&areas::MiniBuildManager::CheckMiniBuildOpenGuide>();
  Call<&ATTAndNotificationGuideManager::OnBackToMainAfterHomepageLoad>();
}

}  // namespace home
