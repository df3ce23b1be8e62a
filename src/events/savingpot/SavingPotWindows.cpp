/*
 * Draws the bank's page, the window for bought coins and the home icon from the manager's state.
 * OnShow settles whether the page explains the bank, then Render fills it in; Render runs again
 * after a sale and once prices are known, so it sets everything anew from the present row and
 * coins. The button either closes an explanation or passes the purchase to the manager.
 */
#include "events/savingpot/SavingPotWindows.h"

#include <algorithm>

#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/ui/Row.h"
#include "player/User.h"
#include "shop/wares/ShopManager.h"
#include "ui/widgets/ImageAdapters.h"

namespace events {

using config::GameTable::GetStr;
using core::Utility::Number2Thousand;
using player::User;

static SavingPotActivityManager& Pot() { return SavingPotActivityManager::Instance(); }

std::string UICtrlSavingPot::OpenedBy() const { return IsOpenedByTap() ? "icon" : Pot().WhyItCame(); }

void UICtrlSavingPot::RegisterEvent() {
  OfferPage::RegisterEvent();
  AddUIClickEvent(uiview->BuyBtn, [this] { OnBuyBtnClick(); });
}

void UICtrlSavingPot::OnShow() {
  OfferPage::OnShow();
  const bool isEmpty = Pot().GatherCoinType() == SavingPotGatherCoinType::Min;
  // Must be read before SetExplained below, and is kept in a member so that a later Render still
  // shows the explanation. A bank that can already be bought skips the explanation but counts as
  // explained.
  m_IsFirstPop = isEmpty && !SavingPotActivityManager::IsExplained();
  SavingPotActivityManager::SetExplained(true);
  Render();
}

void UICtrlSavingPot::Render() {
  constexpr int m_FirstPopDicId = 20391, m_CantBuyDicId = 20393, m_CanBuyDicId = 20394,
                m_GatherFullDicId = 20395;
  constexpr float m_MinXOffset = -400, m_MaxXOffset = 380;
  const SavingPotRankData row = Pot().Row();
  const SavingPotGatherCoinType state = Pot().GatherCoinType();
  const int coins = User::Instance().SavingPotCoinCount;
  const bool canBuy = state != SavingPotGatherCoinType::Min;

  core::Utils::SetSprite(uiview->PigCoinImg, Pot().GetThemeIconString());
  uiview->GatherCoinTxt_simple->SetString(Number2Thousand(coins));
  uiview->CoinTxt0_simple->SetString(Number2Thousand(row.MinCoinCount));
  uiview->CoinTxt1_simple->SetString(Number2Thousand(row.MaxCoinCount));
  uiview->Progress->ShowPercentDirectly(coins, row.MaxCoinCount);
  // The mark's place on the bar: a minimum of 1000 out of 5000 gives 0.2, and so -400 + 0.2 * 780
  // = -244 before Row::Onwards. The lower bound of 1 avoids a division by zero for an empty row.
  const float share = std::clamp(float(row.MinCoinCount) / float(std::max(1, row.MaxCoinCount)), 0.0f, 1.0f);
  uiview->MiddleCoin_obj.SetActive(!canBuy);
  engine::Vec3 mark = uiview->MiddleCoin_obj->GetNode().LocalPosition();
  mark.x = engine::Row::Onwards(std::lerp(m_MinXOffset, m_MaxXOffset, share));
  uiview->MiddleCoin_obj->GetNode().SetLocalPosition(mark);

  // The explanation has to be tested first, as the state is Min then too.
  const int text = m_IsFirstPop                            ? m_FirstPopDicId
                   : state == SavingPotGatherCoinType::Min ? m_CantBuyDicId
                   : state == SavingPotGatherCoinType::Mid ? m_CanBuyDicId
                                                           : m_GatherFullDicId;
  uiview->ContentTxt->SetString(engine::FormatText(GetStr(text), Number2Thousand(row.MinCoinCount)));

  const shop::Ware ware = Pot().SavingPotGiftBagInfo();
  uiview->OKTxtObj.SetActive(m_IsFirstPop);
  uiview->PriceTxt_obj.SetActive(!m_IsFirstPop);
  uiview->PriceTxt_txt_simple->SetString(ware ? shop::ShopManager::GetGoodsCurPriceStr(*ware) : "");
  // The discount is shown for a full bank only. The ware is tested before its discount is read, as
  // there may be none.
  const bool isCheaper = state == SavingPotGatherCoinType::Max && ware && ware->Discount > 0;
  uiview->DiscountObj.SetActive(isCheaper);
  uiview->OriginPrice_txt.SetActive(isCheaper);
  if (isCheaper) {
    uiview->DiscountTxt_simple->SetString(engine::Format("{0}%", ware->Discount));
    uiview->OriginPrice_txt->SetString(shop::ShopManager::GetGoodsOriginalPriceStr(*ware));
  }
  // During an explanation the bank cannot be bought yet, but the button must work to close the
  // page.
  uiview->BuyBtn->interactable = m_IsFirstPop || canBuy;
}

void UICtrlSavingPot::OnBuyBtnClick() {
  if (m_IsFirstPop) return Destroy();
  Pot().Buy(BoughtFrom(), int(GetStandingSeconds()));
}

engine::Task<> UICtrlSavingPotBuyCoinSuccess::OpenBox(engine::CancelToken shown) {
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::SavingPotBreak);
  co_await RewardWindow::OpenBox(shown);
}

// What the last level has brought is still to fly there.
void UICtrlIconSavingPot::Refresh() {
  // With 5000 of 5000 in the bank and 200 still to fly, the icon shows 4800 and not yet the full
  // sign, though the manager already calls it full.
  const int coins = User::Instance().SavingPotCoinCount - Pot().CurrentCollectNum();
  const bool isFull = coins >= Pot().Row().MaxCoinCount;
  core::Utils::SetSprite(uiview->SavingPotPigImg, ui::SmallPictures::NameOf(Pot().GetThemeIconString()));
  uiview->SavingPotFullTxtGroup_obj.SetActive(isFull);
  uiview->SavingPotCoinTxtGroup_obj.SetActive(!isFull);
  uiview->SavingPotCoinCount_txt->SetString(Number2Thousand(coins));
}

}  // namespace events
