/*
 * Decides where "Play" leads, and when a new player is shown the button. NextLevel gives the
 * number, and ClickLevelBtn turns it into the level's card, perhaps after a gift, or into a window
 * for those who have won everything. Both ways to start the hint ask IsGuideEnterGame and share
 * the data from WayToPlay, whose StartAct moves MiniBuildGuideStep on, so that the hint is no
 * longer due.
 */
#include "home/HomepageManager.h"

#include "app/LevelEntry.h"
#include "events/hardlevelgift/HardLevelGiftManager.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "home/updates/UpdateRewardManger.h"
#include "level/infinite/InfiniteLevelWindows.h"
#include "level/windows/LevelPopups.h"
#include "player/User.h"
#include "ui/guides/CommonGuideHelper.h"

namespace home {

using level::InfiniteLevelsManager;
using player::User;

bool HomepageManager::UIPopSafeSymbol() const {
  const UICtrlTab* shell = UICtrlTab::UICtrl();
  return shell && shell->IsActive() && shell->UIPopSafeSymbol() && IsHomePage();
}

bool HomepageManager::IsPassAllLevel() {
  // MaxLevel is still to be won, hence the strict comparison: with 100 levels open, 100 is yet to
  // be played and 101 means that all are done.
  return User::Instance().MaxLevel > InfiniteLevelsManager::OpenLevelCount(app::LevelCount());
}

int HomepageManager::NextLevel() {
  const InfiniteLevelsManager& endless = InfiniteLevelsManager::Instance();
  // Endless levels go first, so while they are open a player past the last ordinary level still
  // gets a number.
  if (endless.IsOpen()) return endless.GetCurLevelNumber();
  return IsPassAllLevel() ? 0 : User::Instance().MaxLevel.Get();
}

void HomepageManager::ClickLevelBtn() {
  const int next = NextLevel();
  if (next == 0) {
    if (UpdateRewardManger::HasNewVersionLevels()) return UpdateRewardManger::Instance().ShowNewVersionView();
    return void(level::UICtrlInfiniteLevelSave::OpenUI());
  }
  // The number is copied into play, since a gift may hold on to it and call it later. When no gift
  // comes, play runs at once.
  const auto play = [next] { level::OpenLevelStart(next); };
  using events::HardLevelGiftManager;
  if (!HardLevelGiftManager::Instance().TryPopGift(HardLevelGiftManager::OpenType::ClickLevelBtn, play))
    play();
}

// ---------------------------------------------------------------- the hint for new players

// The same number says how far the player was led through building.
constexpr int kBuildingIsKnown = -1, kPlayIsKnown = -2;

bool HomepageManager::IsGuideEnterGame() {
  constexpr int kLastLevel = 9;
  const User& user = User::Instance();
  // Level 9 still gets the hint, level 10 does not.
  return user.MaxLevel <= kLastLevel && user.Tag <= int(player::UserTag::newUser) &&
         user.MiniBuildGuideStep == kBuildingIsKnown;
}

void HomepageManager::SetGuideEnterGameFinished() { User::Instance().MiniBuildGuideStep = kPlayIsKnown; }

static ui::OneStepCommonGuideData WayToPlay(const UICtrlHomepage& page) {
  return {.Type = ui::EnGuideType::enEnterGame,
          .ResponseArea = engine::RectTransform::Of(*page.GetPlayButtonTransform()),
          .blackBgAlpha = 0,
          .FullScreenSkip = true,
          .IsDue = &HomepageManager::IsGuideEnterGame,
          .StartAct = &HomepageManager::SetGuideEnterGameFinished};
}

engine::Task<> HomepageManager::TryGuideStartGame(float delay) {
  co_await engine::Seconds(delay);
  // The page is fetched and all conditions are tested after the wait, because the player may have
  // moved on meanwhile.
  const UICtrlHomepage* page = UICtrlTab::HomePageCtrl();
  if (!page || !UIPopSafeSymbol() || !IsGuideEnterGame()) co_return;
  ui::CommonGuideHelper::StartGuide(WayToPlay(*page), ui::UIPopDefinitionEnum::GUIDE_LEVEL_BTN);
}

void HomepageManager::GuideStartGame() const {
  const UICtrlHomepage* page = UICtrlTab::HomePageCtrl();
  if (page && IsGuideEnterGame()) ui::CommonGuideHelper::StartGuideWhenFree(WayToPlay(*page));
}

}  // namespace home
