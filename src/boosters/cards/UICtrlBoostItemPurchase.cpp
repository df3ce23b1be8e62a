/*
 * Fills the page with one product and sends word when it is left. There are three ways out, all
 * through Leave: a purchase here, a booster that turns up in the backpack, which Tick notices, and
 * the close button. The first two count as success.
 */
#include "boosters/cards/UICtrlBoostItemPurchase.h"

#include "boosters/BoosterPurchase.h"
#include "boosters/cards/UICtrlBoostItemPre.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "level/windows/LevelWindowEvents.h"
#include "rewards/BackpackManager.h"
#include "shop/Shop.h"
#include "ui/popups/PlaceIn.h"

namespace boosters {

void UICtrlBoostItemPurchase::RegisterEvent() {
  AddUIClickEvent(uiview->PurchaseBtn, [this] { OnClickPurchaseBtn(); });
  AddUIClickEvent(uiview->Coins, [] { shop::Shop::Open(shop::PurchaseFrom::BoostItemPurchase); });
}

void UICtrlBoostItemPurchase::OnShow() {
  if (!m_data.data) return;  // it is only looked at
  const BoostProductTableData& product = *m_data.data;
  // GetESShopFrom reads this flag, and a new showing has to begin without a click.
  m_isClickPurchaseBtn = false;
  ReportPurchase("Booster_Purchase_Show", product);
  core::EventDispatcher::Notify(level::event::OnBoostItemPurchaseUIOpen);
  core::Utils::SetSprite(uiview->Icon, IconOnCard(product));
  uiview->BoostName->SetString(product.NameId);
  uiview->BoostDesc->SetString(product.UsedTipsId);
  uiview->BoostPrice->SetString(core::Utility::Number2Thousand(product.PreisGemPrice));
  uiview->BoostCount->SetString("x" + std::to_string(product.PreisCount));
}

// There was none. What he has bought in the shop may have brought one.
void UICtrlBoostItemPurchase::Tick() {
  // Waits while something else covers the page, such as the shop. The test for closing keeps Leave
  // from being called again in later ticks.
  if (IsClosing || !m_data.data || !ui::IsInFront(*View())) return;
  if (rewards::BackpackManager::Instance().GetBackpackItemCount(m_data.data->ID) > 0) Leave(true);
}

std::string UICtrlBoostItemPurchase::GetESShopFrom() const {
  if (!m_data.data) return {};
  // The name is taken in the default language, so a report reads the same whatever language the
  // player uses. A product named Hammer there gives Hammer_click.
  if (m_isClickPurchaseBtn) return config::GameTable::GetDefaultLanguageStr(m_data.data->NameId) + "_click";
  return m_data.data->ActionSpace == ActionSpace::enGameBefore ? "front_booster_coin" : "ingame_booster_coin";
}

void UICtrlBoostItemPurchase::OnClickPurchaseBtn() {
  // Set before the purchase is tried, so that a shop opened in the course of it is already
  // reported as coming from the click.
  m_isClickPurchaseBtn = true;
  if (m_data.data && BuyBooster(*m_data.data)) Leave(true);
}

void UICtrlBoostItemPurchase::OnClickClose() {
  if (m_data.data) ReportPurchase("Booster_Purchase_Show_Close", *m_data.data);
  Leave(false);
}

void UICtrlBoostItemPurchase::Leave(bool isPurchaseSuccess) {
  const BoostProductTableData* product = m_data.data;
  // The product and the outcome are captured by value, so the callback doesn't read the page's
  // data when it runs.
  Answer([=] {
    if (!product) return;
    core::EventDispatcher::Notify(level::event::OnBoostItemPurchasePanelClose, isPurchaseSuccess,
                                  int(product->ItemType), int(product->ActionSpace));
  });
}

}  // namespace boosters
