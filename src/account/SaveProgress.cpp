/*
 * Decides when the player is offered a sign-in and carries out what he picks. RegisterPops enters
 * the offer for home; ShowGuideWindow then opens it, and OfferSignIn waits for the answer. Ask
 * does the same for the settings page. Both end in ThirdPartyLoginManager, which does the actual
 * signing in, and both concern the one service in kService.
 */
#include "account/SaveProgress.h"

#include <algorithm>

#include "account/LoginReports.h"
#include "account/ThirdPartyLoginManager.h"
#include "account/windows/AccountWindows.h"
#include "analytics/Report.h"
#include "app/device/Platform.h"
#include "core/names/CommonSourceAlias.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace account {
namespace {

using player::User;
using ui::UIPopDefinitionEnum;

constexpr auto kService = LoginChannelType::facebook;

ThirdPartyLoginManager& Logins() { return ThirdPartyLoginManager::Instance(); }

bool CheckGuidePopCondition() {
  // OfferSignIn raises the count, so below 1 means that the offer is made once. The same check
  // guards the registration and the window's own configuration.
  return player::UserPrefs::Instance().LoginGuideCount < 1 && SaveProgress::IsPossible() &&
         app::Platform::Instance().NetworkState() && !LinkedAccountsData::Instance().IsChannelLinked(kService);
}

engine::Task<> OfferSignIn() {
  constexpr int kGift = 54;
  auto& count = player::UserPrefs::Instance().LoginGuideCount;
  // Counted before the question is awaited, so closing the game while it is open doesn't bring it
  // back.
  count = count + 1;
  analytics::Report("Login_GuidePage_Show", {{"login_guide_count", std::to_string(count)}});
  const rewards::RewardList gift = rewards::RewardManager::Instance().GetRewardBundle(kGift);
  // front() needs a list that isn't empty, which isDue checks first. If the gift was given before,
  // the window offers 0 coins.
  const bool isDue =
      !gift.empty() && !rewards::ServerGifts::Instance().HasAny(core::CommonSourceAlias::FacebookLogin);
  const LoginGuideData offer{.coins = isDue ? gift.front().rewardNum : 0};
  const bool isWelcome = co_await UICtrlLoginGuide::Ask(offer);
  if (isWelcome) co_await Logins().SignIn(kService, LoginClickPage::GuidePage);
}

void ShowGuideWindow() {
  ui::AutoPopConfig guide =
      ui::AutoPopUIManager::CreateConfig<UICtrlLoginGuide>(UIPopDefinitionEnum::MAIN_FACEBOOK_LOGIN);
  guide.Condition = &CheckGuidePopCondition;
  // The order matters: the started task opens the window, and UICtrl() can hand it over only
  // afterwards.
  guide.CreateUI = []() -> ui::IUICtrlBase* { return OfferSignIn().Start(), UICtrlLoginGuide::UICtrl(); };
  guide.OpenCallback = [] { User::Instance().LoginGuideUILastOpenDate = core::DateTime::Now(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(guide));
}

}  // namespace

bool SaveProgress::IsPossible() {
  return net::QNRequestHelper::HasServer() && app::SignInChannel::Current().IsInitialized(kService);
}

// Most phones are signed in to their games service by themselves, and that is linked without a question.
bool SaveProgress::MayHavePlayedElsewhere() {
  constexpr int kFirstLevels = 10;
  const auto hasSignedIn = [](const auto& account) {
    return account->channel_type != int(LoginChannelType::google_play_games);
  };
  // Level 10 still counts as having just begun, 11 doesn't. An empty list passes, and so does one
  // with nothing but the games service.
  return User::Instance().MaxLevel <= kFirstLevels && IsPossible() &&
         std::ranges::none_of(LinkedAccountsData::Instance().accounts.List(), hasSignedIn);
}

engine::Task<> SaveProgress::Ask(bool isBack) {
  // Read before the page opens, so the page keeps showing this state while it is up.
  const SaveProgressData state{.isSignedIn = Logins().IsFacebookLoggedIn(),
                               .isSafe = LinkedAccountsData::Instance().IsLinkedBeside(kService),
                               .isBack = isBack};
  const SaveProgressChoice choice = co_await UICtrlSavePorgress::Ask(state);
  // The choice is acted on after the page has answered; one that is none of the three ends here
  // without any change.
  if (choice == SaveProgressChoice::SignIn) {
    TrackLoginClick(kService, "save_progress");
    co_await Logins().SignIn(kService, LoginClickPage::SettingPage);
  } else if (choice == SaveProgressChoice::SignOut) {
    co_await Logins().SignOut(kService);
  } else if (choice == SaveProgressChoice::RestoreProgress) {
    TrackRestoreProgressClick();
    co_await Logins().RestoreProgress(kService);
  }
}

void SaveProgress::RegisterPops() {
  ui::AutoPopManager::Instance().Register({.ID = UIPopDefinitionEnum::MAIN_FACEBOOK_LOGIN,
                                           .OpenMethod = &ShowGuideWindow,
                                           .ExtraCondition = &CheckGuidePopCondition});
}

}  // namespace account
