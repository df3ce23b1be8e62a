/*
 * Shows the dial page, the reward's text and the popup that sells the buff once more. Times, price
 * and the purchase itself come from ActivityBuffMgr; the windows only display them and pass on the
 * player's choice.
 */
#include "events/activitybuff/ActivityBuffWindows.h"

#include "activities/LeavesWithItsEvent.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "shop/OfferCoins.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;
using ui::CommonGuideHelper;

constexpr int kEarnedText = 913122, kMinutesText = 913123, kGuideText = 913129;

// ---------------------------------------------------------------- the page

void UICtrlActivityBuffMain::RegisterEvent() {
  EventPage::RegisterEvent();
  AddUIClickEvent(uiview->InfoBtn, [] {
    // The guide points at this very button, so it is closed before the rules open over it.
    CommonGuideHelper::TryCloseGuideAndGroupNext();
    UICtrlActivityBuffInstruction::OpenUI();
  });
}

void UICtrlActivityBuffMain::OnOpenAnimationEnd() {
  EventPage::OnOpenAnimationEnd();
  ExplainOnce(ActivityBuffData::Instance().isGuideShowed, ui::EnGuideType::enActivityBuffInfo, kGuideText,
              uiview->InfoBtn->GetNode());
}

void UICtrlActivityBuffMain::OnBarMoves() {
  // Turns the bar's 0 to 1 into half a circle: 0 gives 90 degrees, 0.5 gives 0, 1 gives -90.
  uiview->PointRect->GetNode().SetLocalAngle(90 - 180 * uiview->ProgressBar->NormalizedValue());
}

std::string UICtrlActivityBuffReward::Text() const {
  return FormatText(GetStr(kEarnedText), int(ActivityBuffMgr::Instance().GetBuffTime() / 60));
}

// ---------------------------------------------------------------- once more

void UICtrlActivityBuffBuy::RegisterEvent() {
  AddUIClickEvent(uiview->BuyBtn, [this] { Buy(); });
}

void UICtrlActivityBuffBuy::OnShow() {
  const ActivityBuffMgr& buff = ActivityBuffMgr::Instance();
  // Counts down to the last moment of buying, not to the event's end: with 2400 seconds left of
  // the event it starts at 600.
  InitCommonClock(uiview->ClockRootTransform.Get(), buff.TimeToBuy(), "Clock_New_Red",
                  LeavesWithItsEvent(*this));
  uiview->PriceText->SetString(core::Utility::Number2Thousand(ActivityBuffMgr::BUY_PRICE));
  uiview->TimeText->SetString(FormatText(GetStr(kMinutesText), int(buff.GetBuffTime() / 60)));
  analytics::Report("TurboCharge_Buy_Show", {{"page_from", "pop"}});
}

void UICtrlActivityBuffBuy::Buy() {
  analytics::Report("TurboCharge_Buy_Click");
  // Only a purchase closes the popup here; without the coins it stays, and the shop's offer is
  // opened.
  if (ActivityBuffMgr::Instance().TryBuy()) return Destroy();
  shop::OfferCoins(shop::PurchaseFrom::ActivityBuffPurchase);
}

}  // namespace events
