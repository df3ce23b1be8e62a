/*
 * Runs the offer of more moves from its opening to the player's answer. Init raises the count of
 * offers in this level, gets the terms for that number and settles whether coins, an advert or
 * both can pay. What settles the matter goes through PlayCloseAni, which announces the result by
 * events and then destroys the window. For an advert or the shop the window is only closed, and
 * comes back by Show if nothing came of it. The warning about what leaving costs is a second state
 * of the same page, kept in m_isSaveDialogShowing.
 */
#include "level/windows/end/UICtrlAddFive.h"

#include <algorithm>

#include "adverts/Adverts.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "boosters/BoostUseManager.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Guard.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelManager.h"
#include "level/statistics/LevelPassedData.h"
#include "level/windows/before/MoveReserve.h"
#include "level/windows/end/AddMovesPosters.h"
#include "level/windows/end/EndPageAdvert.h"
#include "level/windows/end/SaveDialogManager.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "shop/banners/PurchaseBanners.h"
#include "shop/ShopEvents.h"
#include "ui/core/UIEvents.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/widgets/CardHead.h"

namespace level {
namespace {

using adverts::Adverts;
using boosters::BoostUseManager;
using core::EventDispatcher;
using engine::On;
using player::User;
using shop::PurchaseFrom;
using shop::Shop;

constexpr int kTooFewCoinsText = 40031;
constexpr int kOfferAudio = 294;
constexpr int kAddFiveAdverts = 0;  // among the kinds of adverts that are counted by day

// The experiments are told whether the player goes on.
void ReportDecision(bool goesOn) { analytics::ReportToTests("add5steps_decision", goesOn); }

// A watched advert is recorded as paid too, not only coins.
void RecordCostWill(bool hasPaid) {
  engine::Guarded("RecordCostWillData", [=] {
    LevelPassedData::Instance().OnMovesOffered(CompletionRate(), User::Instance().CurLevelGetExtraStepCount,
                                               hasPaid);
  });
}

}  // namespace

// ---------------------------------------------------------------- opened

void UICtrlAddFive::InitCtrl() {
  CountShown();
  PreloadAdvertFor(EndPage::Failed);
  Init();
}

void UICtrlAddFive::RegisterEvent() {
  const auto add = [this](const AddFiveBtnGroup& group) {
    AddUIClickEvent(group.NormalBtn, [this] { OnClickCoins(); });
    AddUIClickEvent(group.ADBtn, [this] { OnClickAdvert(); });
  };
  // All groups are wired, as nothing here depends on which of them the offer will show.
  for (const auto& group : uiview->Btns) add(*group);
  if (uiview->DoubleCardView) add(*uiview->DoubleCardView);
  AddUIEvent(uiview->CoinPanel, On<&UICtrlAddFive::OnClickCoinPanel>(this));
  AddEvent(shop::event::OnLatePurchase, On<&UICtrlAddFive::OnLatePurchase>(this));
}

void UICtrlAddFive::CountShown() {
  User& user = User::Instance();
  if (!user.Add5stepsFirstShow) {
    user.Add5stepsFirstShow = 1;
    ReportLevel("Add5steps_First_Show",
                {"game_current_level", "level_difficulty", "game_remain_target_uptonow"});
  }
  if (!InfiniteLevelsManager::IsInfiniteLevel()) user.PredictAdd5stepsShowNum += 1;
  ReportShow();
  analytics::ReportToTests("add5steps_show", 1);
  const int level = user.OpenLevel();
  // The ranges overlap: level 20 counts in both, level 40 only in the second, level 51 in neither.
  if (level <= 25) ++user.Add5StepsUIShowTimes25;
  if (level <= 50) ++user.Add5StepsUIShowTimes50;
}

void UICtrlAddFive::Init() {
  User& user = User::Instance();
  m_isSaveDialogShowing = false;
  // Raised before it is used: if the count stood at 0, the terms are those of offer 1.
  m_curAddMovesData = AddMovesManager::Instance().GetOffer(++user.CurLevelGetExtraStepCount);
  m_addFiveShowType = ChooseOffer();
  if (m_addFiveShowType != AddFiveType::Coins) Adverts::Preload();
  // An offer for an advert alone asks for no coins and so can't lack them. Having exactly the
  // price is enough.
  const bool lacksCoins = m_addFiveShowType != AddFiveType::Ads && user.Gems < m_curAddMovesData.Coin_Count;
  Shop::SetHitBottomAddSteps(lacksCoins);
  if (lacksCoins) {
    ++user.HitBottomAddStepsTotalCount;
    ++user.HitBottomAddStepsOneDayCount;
  }
  m_useNewDoubleCardStyle = m_addFiveShowType == AddFiveType::Multi && uiview->DoubleCardView &&
                            Poster_AddstepsOptimization::Instance().IsAdStepsFixed();
  OpenGiftBags();
  // What would be lost is chosen now, at the opening, so that OnClickClose finds the dialog ready.
  SaveDialogManager::Instance().CheckSaveDialogWindow(uiview->SaveDialog_rect.Get());
}

// Coins are the way out whenever adverts are off or not to be had, without a look at Coin_Switch,
// so there is always some way to pay.
UICtrlAddFive::AddFiveType UICtrlAddFive::ChooseOffer() const {
  if (!m_curAddMovesData.AD_Switch || !Adverts::IsOffered(adverts::place::AddSteps)) {
    return AddFiveType::Coins;
  }
  return m_curAddMovesData.Coin_Switch ? AddFiveType::Multi : AddFiveType::Ads;
}

bool UICtrlAddFive::HasTwoDeals() const {
  return m_addFiveShowType == AddFiveType::Multi && m_curAddMovesData.AD_Deal != m_curAddMovesData.Coin_Deal;
}

// What is promised and what is given.
int UICtrlAddFive::MovesFor(AddFiveType way) const {
  // Of two different deals the number comes from the first entry, whose id isn't looked at: the
  // moves have to head each deal. If the deals are the same or the list is empty, the general
  // number for that way counts.
  const AddMovesManager& moves = AddMovesManager::Instance();
  const bool isAdvert = way == AddFiveType::Ads;
  if (HasTwoDeals()) {
    const auto& deal = moves.GetDeal(isAdvert ? m_curAddMovesData.AD_Deal : m_curAddMovesData.Coin_Deal);
    if (!deal.empty()) return deal.front().rewardNum;
  }
  return isAdvert ? moves.GetAdAddSteps() : moves.GetCoinAddSteps();
}

void UICtrlAddFive::OpenGiftBags() {
  m_giftBags = nullptr;
  if (uiview->AddFiveGoods_rect) {
    // The callback may come after the window has gone, so it holds a reference that it tests
    // before use.
    m_giftBags = shop::PurchaseBanners::Attach(
        shop::PurchasePositionType::AddFiveActivity, uiview->AddFiveGoods_rect->GetNode(),
        [self = engine::Ref<UICtrlAddFive>(this)](const std::string& goods) {
          if (self) self->TakePaidMoves(goods);
        });
  }
}

// The card stands in the middle of what the gift bags leave free, and they hang below it.
void UICtrlAddFive::LayOut() {
  if (!uiview->CenterHelper || !uiview->BoardAdapterRect) return;
  engine::Layout::Settle();  // the card is as high as its content
  constexpr float kTop = 150, kOverGoods = 48, kBelowGoods = 30;
  const float goods = m_giftBags ? uiview->AddFiveGoods_rect->Size().y : 0;
  uiview->CenterHelper->SetCenter(kTop, m_giftBags ? goods + kBelowGoods : 0, m_giftBags ? kOverGoods : 0);
  // Has to come before the gift bags are placed, since it can move and shrink the card they hang
  // from.
  PutLeaveWherePlayOnWas();
  if (!m_giftBags) return;
  const engine::RectTransform& card = *uiview->BoardAdapterRect;
  const float half = card.Size().y * card.GetNode().LocalScale().y / 2;
  // With the card at 100, 800 high at scale 1, and goods 300 high, their middle comes to 100 - 400
  // - 48 - 150 = -498.
  const float y = card.GetAnchoredPosition().y - half - kOverGoods - goods / 2;
  uiview->AddFiveGoods_rect->SetAnchoredPosition({uiview->AddFiveGoods_rect->GetAnchoredPosition().x, y});
  // Who leaves a small phone's page isn't shown half a gift bag.
  const float lowerEdge = -engine::RectTransform::Ensure(uiview->GetNode()).Size().y / 2;
  // Those goods reach down to -648. On a page 1334 high the edge is at -667 and they stay; on one
  // 1200 high it is at -600 and they are hidden, though only while the warning shows.
  const bool hasRoom = !m_isSaveDialogShowing || y - goods / 2 > lowerEdge;
  uiview->AddFiveGoods_rect.SetActive(hasRoom);
  if (hasRoom) return;
  uiview->CenterHelper->SetCenter(kTop, 0, 0);  // the card has the whole screen then
  PutLeaveWherePlayOnWas();
}

void UICtrlAddFive::OnNewScreen() {
  // It is measured anew only while the offer shows. Under the warning it stays empty, and the
  // leave button remains where the centred card puts it.
  m_playOnHeight = {};  // it was another one's
  LayOut();
}

// The card's head may have to shrink, and then all of it, or much to lose would push its top off the screen.
static void FitAbove(const ui::UIViewBase& page, engine::RectTransform& card, const ui::GUIButton& button,
                     float height) {
  constexpr float kFromTop = 160;
  // How far the top may lie above the button, counted from the page's middle. A page 1600 high
  // with the button at -300 leaves 800 - 160 + 300 = 940.
  const float room = engine::RectTransform::Ensure(page.GetNode()).Size().y / 2 - kFromTop - height;
  ui::CardHead* head = card.GetNode().GetInChildren<ui::CardHead>();
  const auto reach = [&] {
    const float scale = card.GetNode().LocalScale().y, above = head ? head->Above() * scale : 0;
    return ui::PlaceIn(page, card).Top() + above -
           ui::PlaceIn(page, engine::RectTransform::Ensure(button.GetNode())).Center().y;
  };
  if (head && reach() > room) head->FitInto(card.Size().y + head->Above() - (reach() - room), card);
  // Measured again, as the head may have shrunk just before. A reach of 1175 in a room of 940
  // scales the card by 0.8; the limit of 1 keeps a card that fits from growing.
  const float share = std::min(1.0f, room / reach());
  card.GetNode().SetLocalScale(card.GetNode().LocalScale().y * share);
}

// Who taps there again doesn't pay by mistake.
void UICtrlAddFive::PutLeaveWherePlayOnWas() {
  const auto heightOf = [this](const ui::GUIButton& button) {
    return ui::PlaceIn(*uiview, engine::RectTransform::Ensure(button.GetNode())).Center().y;
  };
  if (!m_isSaveDialogShowing) {
    // Stays empty when no coin button is active, and then the card isn't moved for the warning.
    m_playOnHeight = {};
    for (const auto& group : uiview->Btns) {
      if (group->NormalBtn && group->NormalBtn->GetNode().IsActive())
        m_playOnHeight = heightOf(*group->NormalBtn);
    }
  } else if (m_playOnHeight && uiview->LeaveBtn) {
    engine::RectTransform& card = *uiview->BoardAdapterRect;
    FitAbove(*uiview, card, *uiview->LeaveBtn, *m_playOnHeight);
    const engine::Vec2 place = card.GetAnchoredPosition();
    // The leave button's height is read after FitAbove, because scaling the card shifts it. With
    // the coin button at -300 and the leave button at -380, the card rises by 80.
    card.SetAnchoredPosition({place.x, place.y + *m_playOnHeight - heightOf(*uiview->LeaveBtn)});
  }
}

// Also after the shop, and after an advert that came to nothing.
void UICtrlAddFive::OnShow() {
  ShowTargets();
  app::AudiosManager::Instance().PlayOneShot(kOfferAudio);
  if (m_isRewardFailed) ReportAfterFailedAdvert("AdFail_Coins_Add5moves_Show");
  ShowOffer();
}

void UICtrlAddFive::OnOpenAnimationEnd() {
  if (!m_isSaveDialogShowing) FlyMoreMoves();
}

// ---------------------------------------------------------------- taken

void UICtrlAddFive::OnClickCoins() {
  m_addFiveClickType = AddFiveType::Coins;
  if (m_isRewardFailed) ReportAfterFailedAdvert("AdFail_Coins_Add5moves_Click");
  ReportDecision(true);
  if (SaveDialogManager::Instance().IsStayState()) {
    ReportRetained("Retain_Interface_Add5steps_Click");
    m_IsEsAdd5Show = true;
  }
  User& user = User::Instance();
  const int price = m_curAddMovesData.Coin_Count;
  // Without enough coins nothing below is counted. The shop opens instead, and OnBackFromShop
  // brings the offer back.
  if (!user.SpendGems(price, core::CommonSourceAlias::AddSteps)) return PlayCloseAni(CloseType::GotoShop);
  user.MaxLevelAdd5stepsCoinNum() += price;
  user.PredictAdd5stepsNum += 1;
  ++user.AddFiveByGemOneDayCount;
  RecordCostWill(true);
  ReportSuccess("coin");
  PlayCloseAni(CloseType::PayBtn);
}

void UICtrlAddFive::OnClickAdvert() {
  if (!Adverts::Check()) return;
  m_addFiveClickType = AddFiveType::Ads;
  ReportDecision(true);
  if (SaveDialogManager::Instance().IsStayState()) {
    ReportRetained("Retain_Interface_Add5steps_Click");
    m_IsEsAdd5Show = true;
  }
  Close();  // and waits for the answer
  // Worked out before the advert starts, because the callback needs the number even if the window
  // no longer exists.
  const int moves = MovesFor(AddFiveType::Ads);
  Adverts::Show(adverts::place::AddSteps, [self = engine::Ref<UICtrlAddFive>(this), moves](bool rewarded) {
    if (self) return self->OnAdvertAnswer(rewarded);
    // The reward isn't lost with the window: the moves are announced all the same, but without its
    // counters, reports and boosters.
    if (rewarded) EventDispatcher::Notify(event::OnGettedAddFiveRevard, moves, true);
  });
}

void UICtrlAddFive::OnAdvertAnswer(bool rewarded) {
  if (!rewarded) {
    // A purchase may have come through during the advert. Its moves settle the matter, and no
    // second offer is made.
    if (TakePaidMoves("")) return;
    m_isRewardFailed = true;
    // The page goes back from the warning to a plain offer for coins. The terms are not fetched
    // again, so the price stays the same.
    m_isSaveDialogShowing = m_IsEsAdd5Show = m_useNewDoubleCardStyle = false;
    m_addFiveShowType = AddFiveType::Coins;
    return Show();
  }
  User& user = User::Instance();
  RecordCostWill(true);
  user.AddPurchaseAdRewardDailyTimes(kAddFiveAdverts);
  ReportSuccess("ad");
  if (user.IsForecastUser) ++user.AfterAddFiveCount;
  user.PredictAdd5stepsNum += 1;
  const int level = user.OpenLevel();
  if (level <= 25) ++user.Add5StepsADClickTimes25;
  if (level <= 50) ++user.Add5StepsADClickTimes50;
  // Clears the flag while reading it, so one advert taken in view of the warning is reported once.
  if (std::exchange(m_IsEsAdd5Show, false)) ReportRetained("Retain_Interface_Add5steps_Show");
  PlayCloseAni(CloseType::AdShown);
}

void UICtrlAddFive::OnClickClose() {
  m_IsEsAdd5Show = false;
  // False means that the warning has just come up, and the level isn't given up yet. The next tap
  // finds it active, gets true and leaves.
  if (SaveDialogManager::Instance().CheckGiveUp()) {
    RecordCostWill(false);
    ReportDecision(false);
    User::Instance().IsAddLevelTimesUse = false;
    return PlayCloseAni(CloseType::Close);
  }
  m_isSaveDialogShowing = true;
  ShowOffer();
  // Holds the window as closing for half a second, so that a double tap doesn't run straight
  // through the warning.
  IsClosing = true;
  RegisterTimer(SaveDialogManager::kReadFirst, [this] { IsClosing = false; });
}

// A gift bag holds moves as well: the level has them with the goods.
void UICtrlAddFive::OnGiftBagBought(const std::string& goods) {
  ReportSuccess("", goods);
  PlayCloseAni(CloseType::BuyGiftBagSuccess);
}

// They may come when nobody waits for them any more: nothing is left to ask for then.
bool UICtrlAddFive::TakePaidMoves(const std::string& goods) {
  // Steps still pending on the level are the sign that moves were paid for; below 1 there is
  // nothing to take.
  if (LevelManager::Instance().PendingPreGameSteps < 1) return false;
  OnGiftBagBought(goods);
  return true;
}
void UICtrlAddFive::OnLatePurchase(shop::Ware ware, int) {
  // While the window is hidden this does nothing: OnAdvertAnswer, when unrewarded, and
  // OnBackFromShop look for paid moves themselves.
  if (IsActive()) TakePaidMoves(ware->Name);
}

void UICtrlAddFive::OnClickCoinPanel() {
  if (TakesTaps()) OpenShop(PurchaseFrom::Addsteps_Coins_Plus);
}

bool UICtrlAddFive::OpenShop(PurchaseFrom from) {
  return Shop::Open(from, [self = engine::Ref<UICtrlAddFive>(this)](const std::string& giftBag) {
    if (self) self->OnBackFromShop(giftBag);
  });
}

void UICtrlAddFive::OnBackFromShop(const std::string& giftBag) {
  // A gift bag named by the shop comes first, then moves that arrived without a name. Only if
  // there are neither is the offer shown again.
  if (!giftBag.empty()) return OnGiftBagBought(giftBag);
  if (TakePaidMoves("")) return;
  OpenGiftBags();                     // one may have been bought there
  IsActive() ? ShowOffer() : Show();  // with the coins that were bought
}

// ---------------------------------------------------------------- left

void UICtrlAddFive::PlayCloseAni(CloseType style) {
  // GotoShop is the one case that returns early, because the window must live on to be shown
  // again. If no shop opens, a toast says so and the offer stays as it is.
  switch (style) {
    case CloseType::GotoShop:
      if (OpenShop(PurchaseFrom::AddFive)) return Close();
      ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTooFewCoinsText));
      return;
    case CloseType::PayBtn:
    case CloseType::AdShown:
    case CloseType::BuyGiftBagSuccess:
      TakeMoves(style);
      break;
    case CloseType::Close:
      // The callback holds nothing of this window, which is destroyed below and may be gone before
      // the advert ends.
      ShowAdvertBefore(EndPage::Failed, [] { EventDispatcher::Notify(event::OnAddFiveCallback, false); });
      break;
    default:
      break;
  }
  IsClosing = true;
  IsActive() ? Destroy() : DestroyImmediately();  // it may have been hidden for an advert or the shop
}

void UICtrlAddFive::TakeMoves(CloseType style) {
  if (style == CloseType::BuyGiftBagSuccess) {
    // Over the offer it also gives the boosters that the offer shows.
    const bool isOfferShown = IsActive();
    // For a gift bag no number of moves is sent, only that play goes on. Coins and adverts send
    // theirs with OnGettedAddFiveRevard.
    MoveReserve::Show();
    EventDispatcher::Notify(event::OnAddFiveCallback, true);
    if (!isOfferShown) return;
  } else {
    const bool isAdvert = style == CloseType::AdShown;
    EventDispatcher::Notify(event::OnGettedAddFiveRevard,
                            MovesFor(isAdvert ? AddFiveType::Ads : AddFiveType::Coins), true);
    EventDispatcher::Notify(event::OnSuccessInterrupt, isAdvert ? "ADs" : "Coins");
  }
  SendBoost(style);
}

void UICtrlAddFive::SendBoost(CloseType style) {
  if (config::GameTable::AddMovesTableAsset.IsEmpty()) {
    return core::DebugView::Assert(
        "-------Add Five SendBoost error!!  m_curAddMovesData is null:False      tableisNULL:True");
  }
  const AddMovesManager& moves = AddMovesManager::Instance();
  const bool isAdvert = style == CloseType::AdShown;
  const std::vector<AddFiveRewardData> deal =
      style == CloseType::BuyGiftBagSuccess
          ? ShownRewards()
          : moves.GetDeal(isAdvert ? m_curAddMovesData.AD_Deal : m_curAddMovesData.Coin_Deal);
  // Emptied before the early return too, so that boosters of an earlier offer aren't launched with
  // this one.
  BoostUseManager::ResetAddFiveBoostLaunchList();
  if (isAdvert && m_useNewDoubleCardStyle) return;  // its card shows moves alone
  for (const AddFiveRewardData& reward : deal) {
    // TakeMoves has announced the moves already, and their id is no booster's.
    if (reward.rewardId == AddMovesManager::kMovesReward) continue;
    // A reward of 2 is added as two single boosters.
    for (int i = 0; i < reward.rewardNum; ++i)
      BoostUseManager::AddBoostInGame(boosters::ItemType(reward.rewardId));
  }
  BoostUseManager::RecordAddFiveBoosts();
}

}  // namespace level
