/*
 * Chooses what the player gets when he taps the build button or has won a level, leads a newcomer
 * to that button, and hands out diamonds still due to him. MiniBuildGuideStep ties these together:
 * at 0 a dialog is offered, at 1 the button is pointed at, at 2 he is on his way, and below zero
 * the page may open by itself. Step 1 becomes 2 when the guide starts or he taps the button, not
 * when the guide is merely asked for.
 */
#include <algorithm>

#include "analytics/Report.h"
#include "areas/AreaContent.h"
#include "areas/MiniBuildManager.h"
#include "areas/Posters.h"
#include "areas/UICtrlMiniBuildDialog.h"
#include "areas/UICtrlMiniBuildNew.h"
#include "areas/UICtrlMiniBuildUnlock.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "home/updates/UpdateRewardManger.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace areas {

namespace Source = core::CommonSourceAlias;
using config::GameTable::GetStr;
using player::User;
using rewards::BoostProductId::Diamond;
using ui::AutoPopUIManager;
using ui::UIPopDefinitionEnum;

namespace {

constexpr int kNotHereText = 20755, kGuideText = 20627, kReplenishText = 20984;
constexpr int kDiamondsOfLevel = 10;

}  // namespace

// ---------------------------------------------------------------- the build button

void MiniBuildManager::OnHomepageClickBuild() {
  // Moved before any branch below, so the tap counts even if he only gets the toast; a guide still
  // waiting then finds its IsDue false.
  if (User::Instance().MiniBuildGuideStep == 1) User::Instance().MiniBuildGuideStep = 2;  // he has found it
  if (IsShowNetWorkTag() || !AreaContent::IsCurrentHere()) {
    ui::UICtrlCommonToast::OpenUI(GetStr(kNotHereText));
    CheckAllAreas();
  } else if (User::Instance().MiniBuildGuideStep == 0) {
    return CheckMiniBuildOpenGuide();  // first things first
  } else if (CheckIsCanUnlockAreas()) {
    OfferNextArea();
  } else {
    OpenMiniBuild(true);
  }
  if (IsCommonGuide) ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
}

void MiniBuildManager::OfferNextArea() {
  if (!CheckIsCanUnlockAreas()) return;
  core::EventDispatcher::Notify(home::event::OnRefreshHomepageUI);  // the hammer waits for him, too
  ui::AutoPopConfig unlock =
      AutoPopUIManager::CreateConfig<UICtrlMiniBuildUnlock>(UIPopDefinitionEnum::UNDEFINED);
  // Handed over as well, so that the answer can be asked for again when the window's turn comes.
  unlock.Condition = [this] { return CheckIsCanUnlockAreas(); };
  AutoPopUIManager::Instance().OpenUI(std::move(unlock));
}

void MiniBuildManager::OpenMiniBuild(bool isClick) {
  // The last building still waiting to be seen counts as unfinished here, so the build page opens
  // for it once more.
  if (IsAllBuildTaskFinish()) {
    home::UpdateRewardManger& updates = home::UpdateRewardManger::Instance();
    updates.HasNewVersionLevels() ? updates.ShowNewVersionView() : updates.ShowMaxBuildTips();
  } else {
    // A tap is answered at once; what comes by itself waits for its turn.
    AutoPopUIManager::Instance().OpenUI<UICtrlMiniBuildNew>(isClick ? UIPopDefinitionEnum::UNDEFINED
                                                                    : UIPopDefinitionEnum::MAIN_MINIBUILDNEW);
  }
}

void MiniBuildManager::OpenMiniBuildForBuild() {
  User& user = User::Instance();
  const int limit = Poster_MiniBuild::Instance().GetTotalTaskN();
  // One limit caps two things: with 5, the page stops opening by itself after five such openings,
  // or once five tasks are paid in all areas together. CanBuildCount() above zero also means that
  // a task is left, so OpenMiniBuild goes to the build page and not to the updates.
  const bool isDue = user.MiniBuildPopNumber < limit && FinishTaskCount() < limit && CanBuildCount() > 0;
  const bool isLedThere = user.MiniBuildGuideStep < 0;  // -2 once the play button was pointed at, too
  if (!m_isInitSuccess || !isDue || !isLedThere || !AreaContent::IsCurrentHere()) return;
  ++user.MiniBuildPopNumber;
  OpenMiniBuild(false);
}

// ---------------------------------------------------------------- a new player is led there

void MiniBuildManager::CheckMiniBuildOpenGuide() {
  User& user = User::Instance();
  if (!m_isInitSuccess || user.IsReloadUser) return;
  const bool isShown = ui::CommonGuideHelper::IsType(ui::EnGuideType::enMiniBuildBtnClick);
  // Spending tells a player who was interrupted from one who has already built: only the first is
  // set back to step 1 and shown the button again.
  const bool wasCutOff = user.MiniBuildGuideStep == 2 && !isShown && SpentCurrency() == 0;
  if (wasCutOff) user.MiniBuildGuideStep = 1;  // he has left, or the game has ended, while he was shown the way
  if (user.MiniBuildGuideStep == 1) {
    TryOpenGuide();
  } else if (user.MiniBuildGuideStep == 0 && user.MaxLevel >= 2) {
    AutoPopUIManager::Instance().OpenUI<UICtrlMiniBuildDialog>(UIPopDefinitionEnum::MAIN_MINIBUILDDIALOG);
  }
}

void MiniBuildManager::TryOpenGuide() {
  if (User::Instance().MiniBuildGuideStep != 1) return;
  const home::UICtrlHomepage* page = home::UICtrlTab::HomePageCtrl();
  // Without a homepage the step stays at 1, so a later call can try again.
  if (!page) return;
  const auto start = [this] {
    User::Instance().MiniBuildGuideStep = 2;
    IsCommonGuide = true;
  };
  ui::CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enMiniBuildBtnClick,
                                     .ResponseArea = engine::RectTransform::Of(*page->MiniBuildButton()),
                                     .ContentTxt = GetStr(kGuideText),
                                     .HasCorner = true,
                                     .IsDue = [] { return User::Instance().MiniBuildGuideStep == 1; },
                                     .StartAct = start,
                                     .EndAct = [this] { IsCommonGuide = false; }},
                                    UIPopDefinitionEnum::GUIDE_MINIBUILD_ICON);
}

void MiniBuildManager::SendMiniBuildGuideCurrency() {
  const TaskList tasks = CurrentTasks();
  // Among tasks of the lowest tier the one with the smallest BuildId wins, as min_element keeps
  // the first and the list is sorted by BuildId.
  const auto first = std::min_element(tasks.begin(), tasks.end(), [](const auto& a, const auto& b) {
    return a.Cfg->PriorityNew < b.Cfg->PriorityNew;
  });
  // He gets the whole price, not the difference: with 10 in hand and a price of 15, 15 are sent.
  if (first == tasks.end() || GetCurrencyCount() >= first->BuildPrice) return;
  rewards::RewardManager::Instance().SendRewardByNum(Diamond, first->BuildPrice, "");
}

// ---------------------------------------------------------------- diamonds for levels won long ago

// Who won levels before they brought diamonds gets what is missing, once.
void MiniBuildManager::TryReplenishDiamond() {
  User& user = User::Instance();
  const int version =
      config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::MiniBuild_ReplenishDiamondVersion, 1);
  // Once for each version: a higher number in the table lets the sum be worked out again.
  if (user.MiniBuildReplenishDiamondVersion >= version) return;
  // With MaxLevel 21, 20 levels are worth 200; if 120 are spent and 50 in hand, 30 are due.
  const int due = (user.MaxLevel - 1) * kDiamondsOfLevel - SpentCurrency() - GetCurrencyCount();
  if (due < 1) {
    user.MiniBuildReplenishDiamondVersion = version;
    return;
  }
  ui::AutoPopConfig gift;
  gift = AutoPopUIManager::CreateConfig<rewards::UICtrlCommonReward>(
      UIPopDefinitionEnum::MAIN_MINIBUILD_REPLENISH);
  // The diamonds are sent and the version is noted only when the window is made. If it never comes
  // up, nothing is marked as done and a later call starts afresh.
  gift.CreateUI = [due, version]() -> ui::IUICtrlBase* {
    const rewards::RewardList diamonds = rewards::RewardManager::Instance().SendRewardByNum(
        Diamond, due, Source::MiniBuildReplenishDiamond, {.delay = true});
    User::Instance().MiniBuildReplenishDiamondVersion = version;
    analytics::Report("Replacement_Diamonds", {{"diamonds_count", std::to_string(due)}});
    return rewards::UICtrlCommonReward::OpenUI({.RewardDataList = diamonds, .ContentStrId = kReplenishText});
  };
  AutoPopUIManager::Instance().OpenUI(std::move(gift));
}

}  // namespace areas
