/*
 * Offers energy for coins and shows how long waiting would take. OnShow fills in the next price
 * tier and lifts the counters of the land's screen over this window, and OnEnd lowers them again.
 * Closing, playing and a successful purchase hand their next step to Answer, while a lack of coins
 * leads to the coin offer, whose return callback opens this window anew.
 */
#include "exploration/windows/UICtrlFogExplorationBuyEnergy.h"

#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "exploration/FogExplorationEnergyGiftBag.h"
#include "exploration/windows/FogExplorationFlight.h"
#include "exploration/windows/UICtrlFogExploration.h"
#include "home/HomepageManager.h"
#include "shop/OfferCoins.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace exploration {

using config::GameTable::GetStr;

namespace {

constexpr int kFullInText = 23737;  // "Full in {0}"
constexpr int kNoMoreTodayText = 919226, kOnlyNowText = 919217;

}  // namespace

// The running timer covers the next unit, and each further one takes a full interval. With a cap
// of 30, 27 in hand, 40 s on the timer and an interval of 300 s, that is 40 + 300 * 2 = 640. At or
// above the cap it is 0.
int UICtrlFogExplorationBuyEnergy::SecondsUntilFull() {
  const int missing = Event().GetEnergyNaturalCap() - Event().GetCurEnergyCount();
  return missing < 1 ? 0 : Event().EnergyRegenTimer() + Event().GetEnergyRegenIntervalSec() * (missing - 1);
}

void UICtrlFogExplorationBuyEnergy::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn, [this] { OnPlay(); });
  AddUIClickEvent(uiview->BuyEnergyBtn, [this] { OnBuy(); });
}

void UICtrlFogExplorationBuyEnergy::OnShow() {
  // Without a next tier the two texts are left alone, and OnBuy answers with a toast.
  if (const auto* tier = Event().GetNextCoinBuyEnergyTier()) {
    uiview->CoinCostText->SetString(core::Utility::Number2Thousand(tier->coin));
    uiview->GetEnergyCountTxt->SetString(engine::Format("+{}", tier->energy.Get()));
  }
  uiview->LevelEnergyText->SetString(engine::Format("+{}", Event().EnergyOfNextWin()));
  Tick();
  if (auto* land = UICtrlFogExploration::UICtrl()) land->LiftCounters();
  Event().LogBuyEnergyShowEvent();
}

void UICtrlFogExplorationBuyEnergy::OnEnd() {
  if (auto* land = UICtrlFogExploration::UICtrl()) land->PutBackCounters();
}

// After the event's end, what isn't spent on this visit is lost.
void UICtrlFogExplorationBuyEnergy::Tick() {
  const int seconds = SecondsUntilFull();
  const bool isLastVisit = Event().State() != ActivityState::ON;
  uiview->PlayBtn.SetActive(!isLastVisit);  // levels bring none any more
  // During the event the board disappears once energy is full; afterwards it stays, as it then
  // carries the warning instead of the countdown.
  uiview->EnergyRecoverBoard.SetActive(isLastVisit || seconds > 0);
  uiview->EnergyRecoverText->SetString(
      isLastVisit ? GetStr(kOnlyNowText)
                  : engine::FormatText(GetStr(kFullInText), core::TimeUtils::GetFormatCountDownStr(seconds)));
}

void UICtrlFogExplorationBuyEnergy::OnClickClose() {
  Answer([] { FogExplorationEnergyGiftBagManager::Instance().TryAutoPop(); });
}

void UICtrlFogExplorationBuyEnergy::OnPlay() {
  // The level button is pressed from the callback of going out, not directly from here.
  Answer([] { Event().GoOutFogExploration([] { home::HomepageManager::Instance().ClickLevelBtn(); }); });
}

void UICtrlFogExplorationBuyEnergy::OnBuy() {
  const auto* tier = Event().GetNextCoinBuyEnergyTier();
  if (!tier) return void(ui::UICtrlCommonToast::OpenUI(GetStr(kNoMoreTodayText)));
  // Copied before the purchase, so that the flight shows the amount offered without relying on the
  // tier afterwards.
  const int energy = tier->energy;
  if (Event().TryCoinBuyEnergy()) {
    // Read while the view is at hand and captured by value, so the flight needs nothing from this
    // window. Without a start point it begins at the default position.
    const engine::Vec3 from = uiview->FlyStartPoint ? uiview->FlyStartPoint->Position() : engine::Vec3();
    return Answer([=] { FlyToCounter({.isCoin = false, .count = energy}, from); });
  }
  const auto back = [](const std::string&) { OpenUI(); };
  // The window goes only if the coin offer was accepted for showing; otherwise it stays open.
  if (shop::OfferCoins(shop::PurchaseFrom::FogExplorationBuyEnergy, back)) Destroy();
}

}  // namespace exploration
