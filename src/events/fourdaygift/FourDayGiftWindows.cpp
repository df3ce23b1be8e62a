/*
 * Draws the page of the four daily parcels and passes its clicks on to the manager. Nearly
 * everything runs through Select, which remembers the day and redraws the tabs, the prizes, the
 * price and the button or countdown from what the manager answers. Opening the page, a click on a
 * tab, a sale and the arrival of a new day lead there. The page keeps just two numbers, the chosen
 * day and the last open day at the latest redraw, so a change in the manager shows once Select
 * runs again.
 */
#include "events/fourdaygift/FourDayGiftWindows.h"

#include "config/GameTable.h"
#include "config/tables/IconTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "rewards/BackpackManager.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/CommonAnimationManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace events {

using config::GameTable::GetStr;

static FourDayGiftManager& Gift() { return FourDayGiftManager::Instance(); }

void UIItemFourDayGiftTab::Refresh(int day, bool isSelected) {
  constexpr int kDayText = 20553;
  const bool isBought = Gift().IsDayPurchased(day);
  DayTxt->SetString(engine::FormatText(GetStr(kDayText), day));
  core::Utils::SetSprite(Parcel, engine::Format("offer_parcel_{}", day));
  TabSelected_obj.SetActive(isSelected);
  Check_obj.SetActive(isBought);
  // If day 2 is the last that is there, tabs 3 and 4 show the lock.
  LockRoot_obj.SetActive(day > Gift().GetUnlockableDay());
}

void UICtrlFourDayGift::RegisterEvent() {
  OfferPage::RegisterEvent();
  AddUIClickEvent(uiview->PurchaseBtn, [this] { Gift().TryPurchase(m_selectedDay, BoughtFrom()); });
  AddUIClickEvent(uiview->InfoBtn, [this] {
    constexpr int kRules = 914988;
    ui::UICtrlCommonTips::ShowDescriptionTips(kRules,
                                              uiview->InfoBtn->GetNode().Get<engine::RectTransform>());
  });
}

void UICtrlFourDayGift::OnShow() {
  OfferPage::OnShow();
  ShowGrandPrize();
  uiview->TabGroups->CreateCells(FourDayGiftManager::MaxDayCount, [this](int i, engine::Node& cell) {
    // Cells count from 0 and days from 1: cell 0 selects day 1.
    AddUIClickEvent(cell.Get<UIItemFourDayGiftTab>()->TabBtn, [this, i] { Select(i + 1); });
  });
  // Select and PresentNewDays both reach into the cells, so these must have been created first.
  Select(Gift().GetDefaultSelectDay());
  PresentNewDays();
}

void UICtrlFourDayGift::ShowGrandPrize() {
  const bool hasCard = FourDayGiftManager::HasWildCardGrandPrize();
  uiview->WildCardGroup_obj.SetActive(hasCard);
  uiview->GoldGroup_obj.SetActive(!hasCard);
  for (const rewards::RewardData& reward : FourDayGiftManager::GetGrandPrizeRewards()) {
    if (reward.IsCoin()) uiview->GoldTxt->SetString(core::Utility::Number2Thousand(reward.rewardNum));
    const auto* card = rewards::BackpackManager::GetBoostProduct(reward.rewardId);
    // Without a known product there is no icon to look up, and the image stays as it was.
    if (reward.GetItemType() == rewards::ItemType::WildCard && card)
      uiview->WildCardImg->sprite = config::GameTable::IconTableAsset.GetIcon(card->IconId);
  }
}

void UICtrlFourDayGift::PresentNewDays() {
  for (const int day : Gift().TakeDaysToPresent())
    ui::CommonAnimationManager::Instance().AnimationCollect(uiview->TabGroups->GetItem(day - 1));
}

void UICtrlFourDayGift::Select(int day) {
  constexpr int kProgressText = 24426;
  constexpr float kOfTwo = 0.66f;
  m_selectedDay = day;
  // Tick compares this with the day that is open now, so one redraw is enough for each change.
  m_lastOpen = Gift().GetUnlockableDay();
  for (int i = 0; i < FourDayGiftManager::MaxDayCount; ++i)
    uiview->TabGroups->GetComponent<UIItemFourDayGiftTab>(i)->Refresh(i + 1, i + 1 == day);
  uiview->ProTxt->SetString(engine::FormatText(GetStr(kProgressText), Gift().GetPurchasedProgress()));
  for (int slot = 1; slot <= FourDayGiftManager::kSlots; ++slot) {
    const auto& place = uiview->RewardItemAnchors[slot - 1];
    const rewards::RewardList parts = Gift().GetSlotRewardsForDay(day, slot);
    // A single prize lies open at full size; two or more shrink to 0.66 and may get a box.
    const int box = parts.size() > 1 ? Gift().GetBoxIconIdForSlot(day, slot) : 0;
    place->Rewards->Config({.ItemAdjustScale = parts.size() > 1 ? kOfTwo : 1, .ShowPlusTag = false});
    place->Set({.rewards = parts, .look = rewards::PrizeBox::LookOf(box)});
  }
  const shop::Ware ware = Gift().GetShopInfoForDay(day);
  // Bought shows the check, buyable the button; a day that is neither shows its price and the
  // countdown.
  const bool isBought = Gift().IsDayPurchased(day), canBuy = Gift().CanPurchaseDay(day);
  uiview->PurchaseBtn.SetActive(canBuy);
  // Without a ware the price stays empty; OnPricesKnown runs Select again.
  const std::string price = ware ? shop::ShopManager::GetGoodsCurPriceStr(*ware) : "";
  uiview->PriceTxt->SetString(price);
  uiview->LaterPriceTxt->SetString(price);
  uiview->PurchaseCheck_obj.SetActive(isBought);
  uiview->LaterPriceTxt.SetActive(!canBuy && !isBought);
  uiview->UnlockTxt.SetActive(!canBuy && !isBought);
  ShowWhenItOpens();
}

void UICtrlFourDayGift::ShowWhenItOpens() {
  constexpr int kOpensInText = 914993;
  const double seconds = Gift().GetUnlockCountdown(m_selectedDay);
  uiview->UnlockTxt->SetStringFormat(kOpensInText, core::TimeUtils::GetFormatCountDownStr(seconds));
}

void UICtrlFourDayGift::Tick() {
  OfferPage::Tick();
  // Select renews the countdown as well, so nothing is left to do in this tick.
  if (m_lastOpen != Gift().GetUnlockableDay()) return Select(m_selectedDay);
  if (uiview->UnlockTxt->GetNode().IsActive()) ShowWhenItOpens();
}

void UICtrlFourDayGift::OnSold() {
  // With the fourth parcel there is nothing more to select, so the page goes instead of redrawing.
  if (Gift().GetPurchasedProgress() >= FourDayGiftManager::MaxDayCount) return Destroy();
  Select(Gift().GetDefaultSelectDay());
}

}  // namespace events
