/*
 * Runs the offer that comes when the moves are used up, from the first look to the one answer that
 * ends it. InitCtrl shows the window and lets Init ask AddMovesManager for the deal; ShowOffer
 * then draws it and can be called again whenever the way to pay or the coins change. The three
 * click handlers lead to PlayCloseAni, which hands out what was taken or announces giving up, then
 * destroys the window. They share m_ifPayClick and IsClosing, so that an answer under way shuts
 * out the others.
 */
#include "level/windows/UICtrlAddFive.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelServices.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/RemoteSettings.h"
#include "level/windows/SaveDialogManager.h"
#include "player/User.h"
#include "ui/core/UIServices.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace level {
namespace {

using app::EventDispatcher;
using engine::On;
using player::User;
using Place = LevelServices::Place;
using Looks = WindowLooks<UICtrlAddFive, UICtrlAddFiveNormal, UICtrlAddFiveHardLevel,
                          UICtrlAddFiveSuperHardLevel, UICtrlAddFiveOneHitWinLevel>;

constexpr int kOfferText = 21500, kTooFewCoinsText = 40031;
constexpr int kOfferAudio = 294;
constexpr float kReadFirst = 0.5f;  // seconds for which the list of losses can't be passed over

// The number of moves is part of the picture's name: 5 moves load "ui_add_step_5". Boosters have
// one picture each, whatever their number, and an id that isn't listed gives an empty name.
std::string IconOf(const AddFiveRewardData& reward) {
  switch (reward.rewardId) {
    case 0:
      return "ui_itemnumicon_samecolor";
    case AddMovesManager::kMovesReward:
      return "ui_add_step_" + std::to_string(reward.rewardNum);
    case 11:
      return "ui_itemnumicon_line";
    case 12:
      return "ui_itemnumicon_area";
    case 13:
      return "ui_itemnumicon_rocket";
    default:
      return {};
  }
}

}  // namespace

// Moves read "+5" and keep their label even for one; other rewards read "x2", and a single one
// hides its label.
void AddFiveRewardItem::Init(const AddFiveRewardData& reward) {
  const bool isMoves = reward.rewardId == AddMovesManager::kMovesReward;
  Reward_img->sprite = assets::AssetManager::LoadSprite(IconOf(reward));
  Count_txt_simple.SetActive(isMoves || reward.rewardNum > 1);
  Count_txt_simple->SetString((isMoves ? "+" : "x") + std::to_string(reward.rewardNum));
}

// ---------------------------------------------------------------- opened

UICtrlAddFive* UICtrlAddFive::OpenUI() { return Looks::Open(); }

void UICtrlAddFive::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
  Init();
}

// Both buttons of each group are wired once, seen or not. ShowOffer only switches their
// visibility, so a change from two ways to one needs no new registration.
void UICtrlAddFive::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  for (const auto& group : uiview->Btns) {
    AddUIClickEvent(group->NormalBtn, On<&UICtrlAddFive::OnClickCoins>(this));
    AddUIClickEvent(group->ADBtn, On<&UICtrlAddFive::OnClickAdvert>(this));
  }
  AddUIClickEvent(uiview->CloseBtn, On<&UICtrlAddFive::OnClickClose>(this));
}

void UICtrlAddFive::Show() {
  UICtrlBase::Show();
  ui::UIServices::Current().PlaySound(kOfferAudio);
  PlayOpenAnim();
}

void UICtrlAddFive::Init() {
  m_ifPayClick = IsClosing = false;
  User& user = User::Instance();
  // The count goes up before it is used, so the first offer of a level whose count stood at 0 asks
  // for number 1.
  m_curAddMovesData = AddMovesManager::Instance().GetOffer(++user.CurLevelGetExtraStepCount);
  // Counted as soon as the offer appears, whether or not coins are clicked. Having exactly the
  // price is enough: 900 coins for a price of 900 don't count as a shortage.
  if (user.Gems < m_curAddMovesData.Coin_Count) {
    ++user.HitBottomAddStepsTotalCount;
    ++user.HitBottomAddStepsOneDayCount;
  }
  ShowTargets();
  // The deal and the advert service must both agree. Without an advert the offer falls back to
  // coins, even if Coin_Switch is off, so there is always a way to pay.
  const bool hasAdvert =
      m_curAddMovesData.AD_Switch && LevelServices::Current().IsAdvertOffered(Place::AddSteps);
  ShowOffer(!hasAdvert                      ? AddFiveType::Coins
            : m_curAddMovesData.Coin_Switch ? AddFiveType::Multi
                                            : AddFiveType::Ads);
  SaveDialogManager::Instance().CheckSaveDialogWindow(uiview->SaveDialog_rect.Get());
}

void UICtrlAddFive::ShowOffer(AddFiveType type) {
  m_addFiveShowType = type;
  // The order of the groups differs from that of the enum: Multi is 2 there but group 1 here, and
  // Ads is 1 but group 2. Casting the type to an index would swap them.
  const size_t shown = type == AddFiveType::Coins ? 0 : type == AddFiveType::Multi ? 1 : 2;
  for (size_t i = 0; i < uiview->Btns.size(); ++i) {
    uiview->Btns[i]->Show(i == shown && type != AddFiveType::Ads, i == shown && type != AddFiveType::Coins);
  }
  const std::string price = std::to_string(m_curAddMovesData.Coin_Count);
  if (uiview->SingleBtnPrice_txt_simple) uiview->SingleBtnPrice_txt_simple->SetString(price);
  if (uiview->DoubleBtnPrice_txt_simple) uiview->DoubleBtnPrice_txt_simple->SetString(price);
  // Read anew at each call, which is how coins bought in the shop show up after the return.
  uiview->CoinText->SetString(std::to_string(User::Instance().Gems.Get()));
  ShowRewards();
  ShowGiveUp(false);
}

void UICtrlAddFive::ShowTargets() {
  UICtrlTarget::PushUICtrlTarget(m_targets);
  const auto* targets = LevelManager::Instance().TargetDataList;
  if (!targets) return;
  // Each target is a copy, so the flag changed below doesn't reach the level's own list.
  for (board::TargetData target : *targets) {
    target.insteadCollectNumToImage = false;  // how little is missing is the best reason to go on
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather_rect.Get(), target);
    if (!slot) continue;
    slot->SetStatus(target, -1);
    m_targets.push_back(slot);
  }
  // Fitted to the slots that were really made, as a target without one is skipped above.
  UICtrlTarget::FitRow(*uiview->TargetFather_rect, m_targets.size());
}

// Whether coins and an advert give different things, each with its own number of moves.
bool UICtrlAddFive::HasTwoDeals() const {
  return m_addFiveShowType == AddFiveType::Multi && m_curAddMovesData.AD_Deal != m_curAddMovesData.Coin_Deal;
}

std::vector<AddFiveRewardData> UICtrlAddFive::ShownRewards() const {
  const AddMovesManager& moves = AddMovesManager::Instance();
  const AddMovesOffer& offer = m_curAddMovesData;
  std::vector<AddFiveRewardData> shown;
  if (HasTwoDeals()) {
    const int left = offer.Coin_IsOnLeft ? offer.Coin_Deal : offer.AD_Deal;
    const int right = offer.Coin_IsOnLeft ? offer.AD_Deal : offer.Coin_Deal;
    // With two deals only the first reward of each is shown, in the order of the buttons; an empty
    // deal leaves its side out.
    for (int deal : {left, right}) {
      if (!moves.GetDeal(deal).empty()) shown.push_back(moves.GetDeal(deal).front());
    }
    return shown;
  }
  shown = moves.GetDeal(m_addFiveShowType == AddFiveType::Coins ? offer.Coin_Deal : offer.AD_Deal);
  // The list is a copy as well: the number the player gets now replaces the one in the deal
  // without altering the manager's data.
  for (AddFiveRewardData& reward : shown) {
    if (reward.rewardId == AddMovesManager::kMovesReward) reward.rewardNum = moves.GetCoinAddSteps();
  }
  return shown;
}

void UICtrlAddFive::ShowRewards() {
  // The member is emptied before the old items are recycled, so it never holds an item that has
  // gone back.
  for (const auto& old : std::exchange(m_rewards, {})) {
    if (old) old->Recycle();
  }
  for (const AddFiveRewardData& reward : ShownRewards()) {
    auto* item = ui::GUIManager::Instance().AddUIItem<AddFiveRewardItem>(uiview->RewardRoot_rect.Get());
    if (!item) continue;
    item->Init(reward);
    m_rewards.push_back(item);
  }
  uiview->AddFiveDescriptText_obj->SetString(engine::FormatText(
      config::GameTable::GetStr(kOfferText), AddMovesManager::Instance().GetCoinAddSteps()));
}

void UICtrlAddFive::ShowGiveUp(bool isGivingUp) {
  uiview->OfferRoot.SetActive(!isGivingUp);
  uiview->SaveDialogTargetBoard.SetActive(isGivingUp);
}

// ---------------------------------------------------------------- taken

void UICtrlAddFive::OnClickCoins() {
  if (m_ifPayClick || IsOpening() || IsClosing) return;
  const bool isPaid =
      User::Instance().SpendGems(m_curAddMovesData.Coin_Count, core::CommonSourceAlias::AddSteps);
  // Too few coins leave m_ifPayClick unset, so the player can return from the shop and pay then.
  if (!isPaid) return PlayCloseAni(CloseType::GotoShop);
  m_ifPayClick = true;
  PlayCloseAni(CloseType::PayBtn);
}

void UICtrlAddFive::OnClickAdvert() {
  LevelServices& services = LevelServices::Current();
  if (m_ifPayClick || IsOpening() || IsClosing || !services.IsAdvertReady(Place::AddSteps)) return;
  // Set before the advert starts: an answer that came at once would clear it, and setting it
  // afterwards would leave the buttons dead.
  m_ifPayClick = true;
  services.ShowAdvert(Place::AddSteps, [self = engine::Ref<UICtrlAddFive>(this)](bool rewarded) {
    if (self) self->OnAdvertAnswer(rewarded);
  });
}

// After an advert that came to nothing, coins are all that is left.
void UICtrlAddFive::OnAdvertAnswer(bool rewarded) {
  // The flag stays set here, since the window is about to go; only a failed advert opens the
  // buttons again.
  if (rewarded) return PlayCloseAni(CloseType::AdShown);
  m_ifPayClick = false;
  ShowOffer(AddFiveType::Coins);
}

void UICtrlAddFive::OnClickClose() {
  if (m_ifPayClick || IsOpening() || IsClosing) return;
  // Leaving can take two clicks. While CheckGiveUp says no, the click only swaps the offer for the
  // losses, and IsClosing serves as a lock on all the buttons until the timer lifts it.
  if (SaveDialogManager::Instance().CheckGiveUp()) return PlayCloseAni(CloseType::Close);
  ShowGiveUp(true);
  IsClosing = true;
  RegisterTimer(kReadFirst, [this] { IsClosing = false; });
}

bool UICtrlAddFive::AndroidBackPressed() {
  OnClickClose();
  return true;
}

void UICtrlAddFive::PlayCloseAni(CloseType style) {
  const AddMovesManager& moves = AddMovesManager::Instance();
  // Captures nothing, so it can still run after the window is destroyed, as when an interstitial
  // ends later.
  const auto giveUp = [] { EventDispatcher::Notify(event::OnAddFiveCallback, false); };
  switch (style) {
    case CloseType::GotoShop:
      // The one case that returns early: the window stays open beneath the shop and is drawn again
      // with the same type afterwards.
      if (!LevelServices::Current().OpenShop([self = engine::Ref<UICtrlAddFive>(this)] {
            if (self) self->ShowOffer(self->m_addFiveShowType);
          })) {
        ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTooFewCoinsText));
      }
      return;
    case CloseType::PayBtn:
      TakeMoves(moves.GetCoinAddSteps(), m_curAddMovesData.Coin_Deal);
      break;
    case CloseType::AdShown:
      TakeMoves(moves.GetAdAddSteps(), m_curAddMovesData.AD_Deal);
      break;
    case CloseType::Close:
      if (EndPageAdverts::Get().fail) {
        LevelServices::Current().ShowInterstitial("failedpage", giveUp);
      } else {
        giveUp();
      }
      break;
    default:
      break;
  }
  IsClosing = true;
  Destroy();
}

void UICtrlAddFive::TakeMoves(int count, int deal) {
  const std::vector<AddFiveRewardData>& rewards = AddMovesManager::Instance().GetDeal(deal);
  // Two deals name their own number of moves, which replaces the caller's. After a failed advert
  // the type is Coins, HasTwoDeals is false and the caller's number stands.
  if (HasTwoDeals() && !rewards.empty()) count = rewards.front().rewardNum;
  EventDispatcher::Notify(event::OnGettedAddFiveRevard, count, true);
  for (const AddFiveRewardData& reward : rewards) {
    // Moves were announced above as one sum; placing them here too would count them twice. A
    // booster with a number of 2 is placed twice.
    if (reward.rewardId == AddMovesManager::kMovesReward) continue;
    for (int i = 0; i < reward.rewardNum; ++i) LevelServices::Current().PlaceBooster(reward.rewardId);
  }
}

void UICtrlAddFive::DestroyImmediately() {
  // Done before the base class takes the view down, and only if there is one.
  if (IsViewValid()) SaveDialogManager::Instance().CheckDestroy();
  UICtrlBase::DestroyImmediately();
}

}  // namespace level
