/*
 * Fills a shop tile from its ware and takes the tap that buys it. OnShow sets the prices, corner
 * marks, board and contents; the prices alone are set again when RefreshStorePrices comes. Whether
 * a coupon applies is asked afresh in DiscountOf and RefreshContents, so discount, original price
 * and contents follow the same answer. A layout may leave out parts of the view, hence the many
 * tests before a part is used.
 */
#include "shop/page/UICtrlWares.h"

#include <algorithm>
#include <cmath>

#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ItemNumbers.h"
#include "rewards/ui/RewardPlaces.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/purchase/windows/PurchaseProgressWindows.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"
#include "ui/widgets/text/TextHelpers.h"
#include "ui/widgets/UIDimGroup.h"

namespace shop {

using core::Utils::SetSprite;
using engine::On;

void UICtrlWaresBase::RegisterEvent() {
  AddUIClickEvent(Parts().PurchaseBtn, [this] { OnClickPurchaseBtn(); });
  AddEvent(event::RefreshStorePrices, On<&UICtrlWaresBase::OnRefreshStorePrices>(this));
}

void UICtrlWaresBase::OnShow() {
  const StoreWaresInfo& ware = *m_data.info;
  const UIViewWares& view = Parts();
  OnRefreshStorePrices();
  RefreshCornerMark();
  RefreshDiscount();
  if (view.Content_img) view.Content_img->sprite = config::GameTable::IconTableAsset.GetIcon(ware.IconIndex);
  view.BoardName_txt_simple.SetActive(ware.UINameTxtID > 0);
  if (view.BoardName_txt_simple && ware.UINameTxtID > 0)
    view.BoardName_txt_simple->SetString(ware.UINameTxtID);
  if (view.Board_img) {
    constexpr int kSteps = 6;
    // Ranks outside the six boards take the nearest one: 0 gets board 1, 9 gets board 6.
    SetSprite(view.Board_img, "ui_store_board_" + std::to_string(std::clamp(ware.GoodsRank, 1, kSteps)));
  }
  RefreshContents();
}

engine::Vec2 UICtrlWaresBase::BoardSize() const {
  const auto& board = Parts().Board_rect;
  return board ? board->Size() : engine::Vec2();
}

// Reckoned from what is given: a coupon doubles it.
static float DiscountOf(const StoreWaresInfo& ware) {
  // Twice the goods for the same price: at 20 percent off, 80 is paid for what costs 100, then for
  // what costs 200. That is 60 percent off, and (100 + 20) / 2 gives 60. A ware without a discount
  // stays at 0, even with a coupon.
  const bool isDoubled = ware.Discount > 0 && ShopCouponManager::Instance().ShouldApplyCouponBonus(ware);
  return isDoubled ? std::round((100 + ware.Discount) / 2) : ware.Discount;
}

void UICtrlWaresBase::OnRefreshStorePrices() {
  if (const auto& price = Parts().Btn_txt_simple)
    price->SetString(ShopManager::GetGoodsCurPriceStr(*m_data.info));
  // A copy, because the ware is shared and const. Only the original price is reckoned from the
  // changed discount.
  StoreWaresInfo given = *m_data.info;
  given.Discount = DiscountOf(given);
  if (const auto& price = Parts().OriginPrice_txt)
    price->SetString(ShopManager::GetGoodsOriginalPriceStr(given));
}

void UICtrlWaresBase::RefreshCornerMark() {
  const UIViewWares& view = Parts();
  const int text = m_data.info->UICornerTxtID;
  const bool isPopular = text == POPULAR_TXT, isBestValue = text == BEST_VALUE_TXT;
  view.LeftCorner_img.SetActive(isPopular || isBestValue);
  view.LeftCornerRed_txt_simple.SetActive(isPopular);
  view.LeftCornerPurple_txt_simple.SetActive(isBestValue);
  if (!view.LeftCorner_img || !(isPopular || isBestValue)) return;
  SetSprite(view.LeftCorner_img, isPopular ? "ui_store_signal_popular" : "ui_store_signal_bestvalue");
  const auto& label = isPopular ? view.LeftCornerRed_txt_simple : view.LeftCornerPurple_txt_simple;
  if (label) label->SetString(text);
}

void UICtrlWaresBase::RefreshDiscount() {
  const UIViewWares& view = Parts();
  const float discount = DiscountOf(*m_data.info);
  view.RightCorner_obj.SetActive(discount > 0);
  if (view.RightCorner_txt_simple) view.RightCorner_txt_simple->SetString(engine::Format("{0}%", discount));
  view.OriginPrice_txt.SetActive(discount > 0);
}

// More than a few stand three in a row, with their numbers beside them: so these stay large.
static rewards::RewardPlaces PlaceBeside(size_t count, engine::Vec2 area) {
  constexpr size_t kInRow = 3;
  constexpr engine::Vec2 kRoom{370, 212};  // of an item
  const size_t rows = (count + kInRow - 1) / kInRow;
  const engine::Vec2 cell{area.x / float(kInRow), area.y / float(rows)};
  rewards::RewardPlaces places{.positions = {}, .scale = std::min(cell.x / kRoom.x, cell.y / kRoom.y)};
  for (size_t i = 0; i < count; ++i) {
    const size_t row = i / kInRow, inRow = std::min(kInRow, count - row * kInRow);
    // Centred around zero, a short last row too. With 5 goods in an area of 1110 by 212 there are
    // 2 rows, a cell is 370 by 106 and the scale 0.5; the first item stands at (-370, 53), the
    // last two at (-185, -53) and (185, -53).
    places.positions.push_back(
        {(float(i % kInRow) - float(inRow - 1) / 2) * cell.x, (float(rows - 1) / 2 - float(row)) * cell.y});
  }
  return places;
}

static void ShowContents(const UIViewWares& view, const rewards::RewardList& goods) {
  if (!view.RewardRoots) return;
  constexpr size_t kInOneRow = 4, kInTwoRows = 6;
  constexpr float kRowHeight = 110;
  engine::RectTransform &area = *view.RewardRoots, &board = *view.Board_rect;
  area.GetNode().SetActive(!goods.empty());
  // Seven goods need a third row. The board grows before the places are reckoned, so that
  // area.Size() can already follow it.
  if (goods.size() > kInTwoRows) board.SetHeight(board.Size().y + kRowHeight);
  const bool isBeside = goods.size() > kInOneRow;
  const rewards::RewardPlaces places =
      isBeside ? PlaceBeside(goods.size(), area.Size()) : rewards::PlaceRewards(goods.size(), area.Size());
  for (size_t i = 0; i < goods.size(); ++i) {
    auto* item = rewards::CreateItem(isBeside ? "GUIItemNumInTray" : "GUIItemNum", &area.GetNode(), goods[i]);
    // An item that can't be made leaves its place empty; the others don't move up.
    if (!item) continue;
    item->GetNode().SetLocalPosition(places.positions[i]);
    item->GetNode().SetLocalScale(places.scale);
    rewards::KeepReadable(*item, places.scale);
  }
}

// What will be given: with a coupon twice as much.
void UICtrlWaresBase::RefreshContents() {
  const StoreWaresInfo& ware = *m_data.info;
  const bool isDoubled = ShopCouponManager::Instance().ShouldApplyCouponBonus(ware);
  rewards::RewardList goods =
      isDoubled ? rewards::RewardManager::BuildBoostedContents(ware.Contents) : ware.Contents;
  const auto& coins = Parts().CoinContent_txt_simple;
  bool hasCoins = false;
  // Coins and GemDashGem go into the large label and leave the list, as does whatever has no boost
  // data; ShowContents gets the rest. hasCoins is set even when the layout has no such label.
  std::erase_if(goods, [&](const rewards::RewardData& reward) {
    const bool isCurrency = reward.IsCoin() || reward.GetItemType() == boosters::ItemType::GemDashGem;
    if (isCurrency && coins) coins->SetString(core::Utility::Number2Thousand(reward.rewardNum));
    hasCoins |= isCurrency;
    return isCurrency || !reward.GetBoostData();
  });
  // One thing alone stands as large as coins do.
  if (coins && !hasCoins && goods.size() == 1 && !goods.front().IsCardPack()) {
    coins->SetString(rewards::CountText(goods.front()));
    // With the list empty, ShowContents hides its area; otherwise the same thing would be seen
    // twice.
    goods.clear();
  }
  ShowContents(Parts(), goods);
  // After ShowContents, so that the items it has just created are skinned too.
  ApplyCouponSkin(isDoubled);
}

void UICtrlWaresBase::ApplyCouponSkin(bool isDoubled) {
  constexpr int kPlain = 1, kCoupon = 2;
  const engine::Node& node = Parts().GetNode();
  for (auto* group : node.AllInChildren<ui::UIGrayGroup>(true)) group->SetGray(isDoubled);
  for (auto* color : node.AllInChildren<ui::UITextColor>(true))
    color->ApplyStyle(isDoubled ? kCoupon : kPlain);
  Parts().CouponTag.SetActive(isDoubled);
}

// It keeps its place: another price would come under the finger.
void UICtrlWaresBase::ShowSold() {
  constexpr int kBoughtText = 918505;
  if (Parts().PurchaseBtn) Parts().PurchaseBtn->interactable = false;
  if (Parts().Btn_txt_simple) Parts().Btn_txt_simple->SetString(kBoughtText);
}

void UICtrlWaresBase::ShowWhetherBought(bool isBought) {
  UIViewWares& parts = Parts();
  parts.PurchaseBtn.SetActive(!isBought);
  parts.Bought_obj.SetActive(isBought);
  if (parts.Goods) parts.Goods->SetDim(isBought);
  // These two are hidden here but not shown again: for a ware not yet bought, RefreshDiscount
  // decides. So this has to run after OnShow, which could bring them back.
  if (isBought) parts.RightCorner_obj.SetActive(false);
  if (isBought) parts.OriginPrice_txt.SetActive(false);
}

void UICtrlWaresBase::OnClickPurchaseBtn() {
  // A tap that one of these three checks stops is neither passed to clickCall nor sent to the
  // store.
  if (UICtrlPurchaseSuccess::HasJustLeft()) return;
  IAPManager& store = IAPManager::Instance();
  if (!store.IsInitalizedAndDoSomething(true)) return;
  if (m_data.isOnSale && !m_data.isOnSale(*m_data.info)) return;
  if (m_data.clickCall) m_data.clickCall(*m_data.info);
  const PurchaseKind* kind = PurchaseKinds::Find(m_data.info->Type);
  // What this kind of ware does at a tap comes before BuyIAPItem; a type without a kind, or a kind
  // without Tapped, goes straight to the store.
  if (kind && kind->Tapped) kind->Tapped(*m_data.info, m_data.from);
  store.BuyIAPItem(m_data.info, m_data.from);
}

}  // namespace shop
