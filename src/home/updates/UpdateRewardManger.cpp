/*
 * Offers a one-time gift through the auto-pop queue and opens two tips about updating. The stored
 * UserUpdateRewardCode decides on the gift: it is raised once the gift is given, or as soon as the
 * popup's condition finds that the player isn't due it. The tips at the end share no state with
 * the gift.
 */
#include "home/updates/UpdateRewardManger.h"

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "app/device/Phone.h"
#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "config/GlobalConfig.h"
#include "home/HomepageManager.h"
#include "player/User.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace home {

using player::User;
using ui::UIPopDefinitionEnum;

void UpdateRewardManger::RegisterPops() {
  ui::AutoPopManager::Instance().Register({.ID = UIPopDefinitionEnum::MAIN_UPDATE_REWARD,
                                           .OpenMethod = [this] { PopUpdateWindow(); },
                                           .ExtraCondition = [this] { return CheckPopUpdateWindow(); }});
}

void UpdateRewardManger::SetUpdateRewardCode() {
  User::Instance().UserUpdateRewardCode = USER_UPDATE_REWARD_CODE;
}

// Who was invited gets the other gift.
bool UpdateRewardManger::CheckPopUpdateWindow() {
  const User& user = User::Instance();
  if (user.UserUpdateRewardCode >= USER_UPDATE_REWARD_CODE) return false;
  // Asking has an effect: a first login or a followed invitation raises the code here.
  // IsFirstLogin may be false at a later start, but by then the check above already ends it.
  if (!user.IsFirstLogin && !user.IsGotoUpdateInvitation) return true;
  SetUpdateRewardCode();
  return false;
}

void UpdateRewardManger::PopUpdateWindow() {
  constexpr int kReward = 559;
  // The code is raised in onGiven and not on opening, so a window that has given nothing leaves
  // the offer open.
  activities::Offer(
      activities::PrizeOf<rewards::UICtrlCommonReward>({.popId = UIPopDefinitionEnum::MAIN_UPDATE_REWARD,
                                                        .rewardId = kReward,
                                                        .fromWay = kFromWay,
                                                        .onGiven = [this] { SetUpdateRewardCode(); }}));
}

// ---------------------------------------------------------------- he has done all

bool UpdateRewardManger::HasNewVersionLevels() {
  const User& user = User::Instance();
  // Both must be past the end. With 500 levels, MaxLevel 501 and OpenMaxLevel 500 give false: he
  // is through, but no further level is open.
  return user.MaxLevel > app::LevelCount() && user.OpenMaxLevel > app::LevelCount();
}

void UpdateRewardManger::ShowNewVersionView() {
  constexpr int kTitle = 21726, kContent = 21727, kUpdate = 21728;
  analytics::Report("Prompt_Updateversion_Popup_Show");
  const auto update = [] {
    analytics::Report("Prompt_Updateversion_Popup_Click");
    const std::string store = config::GlobalConfig::Instance().AppStoreURL;
    // With no store address set, the rating page takes its place, and the return keeps OpenPage
    // from getting an empty one.
    if (store.empty()) return app::Platform::Instance().OpenRateUrl();
    app::Phone::Current().OpenPage(store);
  };
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = kTitle,
       .Content = kContent,
       .YesStrId = kUpdate,
       .IsHideNoBtn = true,
       .IsShowLightBg = true,
       .YesAction = update,
       .CloseActiion = [](const std::string&) { analytics::Report("Prompt_Updateversion_Popup_Close"); }});
}

// Only tells: there is no YesAction, and nothing is reported.
void UpdateRewardManger::ShowMaxBuildTips() {
  constexpr int kTitle = 10020, kContent = 20446, kOk = 10065;
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = kTitle, .Content = kContent, .YesStrId = kOk, .IsHideNoBtn = true});
}

}  // namespace home
