#include "level/guides/GameAccelerationManager.h"

#include "app/LevelRecord.h"
#include "config/GameTable.h"
#include "engine/loop/Task.h"
#include "level/GameAcceleration.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "level/windows/screen/UICtrlGame.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/BetweenLevels.h"

namespace level {

// One thing is learnt in a level: not beside a lesson, nor where a booster opens or a hard level is to be won, nor after
// much else, nor as a level goes on after a kill. Who has a higher speed knows it.
bool GameAccelerationManager::NeedShowAccelerationInGameGuide() {
  constexpr int kFirstSteps = 5;
  const player::User& user = player::User::Instance();
  const int reached = user.MaxLevel;
  if (GameAccelerationData::Instance().inGameGuideFinished || user.GameTimeScaleLevel > 1 ||
      reached <= kFirstSteps || NewbieGuideManager::GetIsGuideLevel(reached) ||
      ui::CommonGuideHelper::IsGuiding() || ui::BetweenLevels::IsFull() ||
      app::LevelRecord::Current().Interrupted()) {
    return false;
  }
  const LevelManager& level = LevelManager::Instance();
  const rewards::BackpackManager& backpack = rewards::BackpackManager::Instance();
  using enum boosters::ActionSpace;
  return level.Difficulty() == config::LevelDifficulty::Default &&
         !backpack.GetBoostProductByUnlockLevel(level.OpenLevel, enGameBefore) &&
         !backpack.CheckUnlockBoost(level.OpenLevel, enGameIn);
}

// The guide may end in many ways: by its buttons, by taps beside it, or as its target is covered.
static engine::Task<> GoOnAfterGuide(engine::Ref<UICtrlGame> screen, std::function<void()> then) {
  const auto isSeen = [screen] {
    const UICtrlSettings* settings = UICtrlSettings::UICtrl();
    return !screen ||
           (!ui::CommonGuideHelper::IsType(ui::EnGuideType::enGameAccelerationInGameSettingIconGuide) &&
            !(settings && settings->IsActive()));
  };
  co_await engine::Until(isSeen);
  if (screen) then();
}

void GameAccelerationManager::ShowFirstStepGuide(std::function<void()> then) {
  constexpr int kText = 23549;
  GameAccelerationData& told = GameAccelerationData::Instance();
  told.inGameGuideFinished = true;
  UICtrlGame* screen = UICtrlGame::UICtrl();
  if (!screen) return then();
  told.inGameTipsGuideFinished = false;  // the settings point at the switch
  ui::CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enGameAccelerationInGameSettingIconGuide,
       .ResponseArea = &engine::RectTransform::Ensure(screen->View()->SettingBtn_obj->GetNode()),
       .ContentTxt = config::GameTable::GetStr(kText),
       .GuideStyle = ui::EnGuideStyle::Arrow,
       .ComesAtOnce = true,
       .UseGuideBtn = true,
       .AlternativeBtnClickAct = [] { UICtrlSettings::OpenUI(SettingGuideState::Speed); },
       .IsShowSkip = true});
  GoOnAfterGuide(screen, std::move(then)).Start();
}

}  // namespace level
