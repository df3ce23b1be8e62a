/*
 * Draws the ladder of coins and turns taps into claims. The page itself keeps only whether this is
 * its last showing; which rungs are reached, taken or bought is asked of the manager and the User
 * at each refresh. OnShow writes the totals and then builds the cells, while a purchase or
 * CoinBonanzaIconRefresh builds the cells alone. A tap on a rung ends either in OnGet, which
 * claims first and lets the coins fly afterwards, or in Explain, which tells why nothing can be
 * taken.
 */
#include "events/coinbonanza/CoinBonanzaWindows.h"

#include <algorithm>

#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using config::GameTable::GetStr;
using core::Utility::Number2Thousand;
using player::User;

static CoinBonanzaActivityManager& Ladder() { return CoinBonanzaActivityManager::Instance(); }
// Each state other than ON counts as over, not just the one in which the ladder is settled.
static bool IsOver() { return Ladder().State() != activities::ActivityState::ON; }

void UICoinBonanzaItem::Refresh(const CoinBonanzaItemData& data, bool isNext) {
  constexpr int kLevels = 914934;
  const bool isReached = Ladder().IsReached(data), isTaken = Ladder().IsAreadyGetReward(data.index);
  const bool isLocked = !isTaken && !User::Instance().IsPurchaseCoinBonanza;
  // Wins beyond this rung don't count for it: with 12 levels passed and 10 needed, the text gets
  // 10 and 10.
  const int passed = std::min(User::Instance().CoinBonanzaPassedLevel.Get(), data.needLevel);
  core::Utils::SetSprite(CoinIcon, data.GetCoinName());
  CoinNum_simple->SetString(Number2Thousand(data.coinNum));
  // A rung that needs 0 levels would give the bar a range without length, so its upper end is at
  // least 1.
  Progress->SetValueRange({0, float(std::max(1, data.needLevel))});
  Progress->SetValue(float(passed), false);
  Progress.SetActive(isNext);
  ProgressNum_simple->SetString(engine::FormatText(GetStr(kLevels), passed, data.needLevel));
  Normal.SetActive(!isReached);
  Next.SetActive(isNext);
  BtnGet.SetActive(Ladder().IsCanSendReward(data));
  LockObj.SetActive(isLocked);
  Reached.SetActive(isReached && isLocked);
  Geted.SetActive(isTaken);
}

// Tells the first reason that fits: taken, too late, not bought, not reached. Too late is only for
// rungs that weren't reached, as the reached ones are still sold at the end. A rung neither bought
// nor reached speaks of the purchase.
void UICoinBonanzaItem::Explain(const CoinBonanzaItemData& data) {
  constexpr int kRung = 21791, kNotBought = 21792, kNotReached = 21793, kTaken = 21794, kTooLate = 914721;
  if (Ladder().IsAreadyGetReward(data.index)) return void(ui::UICtrlCommonToast::OpenUI(GetStr(kTaken)));
  if (IsOver() && !Ladder().IsReached(data)) return void(ui::UICtrlCommonToast::OpenUI(GetStr(kTooLate)));
  const bool isBought = User::Instance().IsPurchaseCoinBonanza;
  if (!isBought) engine::TweenPunchScale(&GetNode(), {0.04f, 0.04f, 0}, 0.3f, 3);
  const std::string rung = engine::FormatText(GetStr(kRung), data.needLevel);
  ui::UICtrlCommonTips::ShowDescriptionTips(rung + "\n" + GetStr(isBought ? kNotReached : kNotBought),
                                            CoinIcon->GetNode().Get<engine::RectTransform>(),
                                            ui::EArrowDirection::Down);
}

// A tap goes before the end, and the end before the manager's own reason.
std::string UICtrlCoinBonanza::OpenedBy() const {
  return IsOpenedByTap() ? "iconClick" : m_isLast ? "finish" : Ladder().WhyItComes();
}

// The coins for which he has climbed go with the last one.
void UICtrlCoinBonanza::OnClickClose() {
  constexpr int kLeaveText = 914980;
  if (!m_isLast || User::Instance().IsPurchaseCoinBonanza) return OfferPage::OnClickClose();
  // The amount is the text that ShowWhatIsSold put on the page, so the question and the page name
  // the same sum.
  ui::UICtrlCommonQuit::OpenUI({.DescStrId = kLeaveText,
                                .CostImgStr = "ui_common_coin",
                                .RemainNum = uiview->TotalCoinNumText_simple->text,
                                .YesAction = [page = engine::Ref(this)] {
                                  // The answer may come when the page is already gone, hence the
                                  // test.
                                  if (page) page->Destroy();
                                }});
}

void UICtrlCoinBonanza::RegisterEvent() {
  OfferPage::RegisterEvent();
  AddEvent(event::CoinBonanzaIconRefresh, engine::On<&UICtrlCoinBonanza::Refresh>(this));
}

void UICtrlCoinBonanza::OnShow() {
  // Set before the base's OnShow, so that OpenedBy answers for this showing if it is asked from
  // there.
  m_isLast = Ladder().IsSettling();
  OfferPage::OnShow();
  ShowWhatIsSold();
  Refresh();
}

// At its end the rungs that he has reached, and no more: the ladder's discount doesn't hold for them.
void UICtrlCoinBonanza::ShowWhatIsSold() {
  const bool isOver = IsOver();
  int coins = 0;
  // With rungs of 100, 200 and 300 coins, two of them reached, the total is 600 while the ladder
  // runs and 300 once it is over.
  for (const CoinBonanzaItemData& rung : Ladder().GetItemListData())
    if (!isOver || Ladder().IsReached(rung)) coins += rung.coinNum;
  uiview->TotalCoinNumText_simple->SetString(Number2Thousand(coins));
  uiview->DiscountText_simple->SetString(engine::Format("{}%", Ladder().GetDiscount()));
  uiview->Discount.SetActive(!isOver);
  uiview->Says.SetActive(!isOver);
  uiview->SaysAtEnd.SetActive(isOver);
  engine::Node* worth = uiview->NeedBuyObj->FindDeep("OriginPrice_txt");
  if (isOver && worth) worth->SetActive(false);
}

void UICtrlCoinBonanza::Refresh() {
  const bool isBought = User::Instance().IsPurchaseCoinBonanza;
  uiview->NeedBuyObj.SetActive(!isBought);
  uiview->AlreadyBuyObj.SetActive(isBought);
  const std::vector<CoinBonanzaItemData> items = Ladder().GetItemListData();
  // The first rung not reached yet, or none once the time is over; so at most one cell shows its
  // progress.
  const auto next = std::ranges::find_if(
      items, [isOver = IsOver()](const auto& item) { return !isOver && !Ladder().IsReached(item); });
  uiview->Rungs->CreateCells(int(items.size()), [&](int i, engine::Node& cell) {
    auto* rung = cell.Get<UICoinBonanzaItem>();
    rung->Refresh(items[i], next != items.end() && i == int(next - items.begin()));
    // The handlers outlive the list of items, so each holds its own copy of the item. The rung is
    // held by pointer and must live as long as its buttons.
    AddUIClickEvent(rung->BtnGet, [this, item = items[i], rung] { OnGet(item, *rung); });
    AddUIClickEvent(rung->InfoBtn, [this, item = items[i], rung] {
      // Asked at the tap and not when the cell was built, so the answer fits the state of that
      // moment.
      Ladder().IsCanSendReward(item) ? OnGet(item, *rung) : rung->Explain(item);
    });
  });
}

void UICtrlCoinBonanza::OnGet(const CoinBonanzaItemData& item, UICoinBonanzaItem& rung) {
  const engine::Vec3 from = rung.CoinIcon->GetNode().Position();
  // Claim has already marked the rung and parked its coins, so the flight decides nothing about
  // who gets them. An empty list starts no flight.
  for (const rewards::RewardData& coins : Ladder().Claim(item)) {
    rewards::RewardMoveManager::Instance().StartMove(
        {.ItemId = coins.rewardId, .ItemNum = coins.rewardNum, .OriPos = from, .parked = {coins}});
  }
}

}  // namespace events
