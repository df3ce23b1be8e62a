/*
 * Sells double boosts in a bubble that points at their icon. OnShow fills in the stored price and
 * count and then lays out the page, which places a copy of the icon over the one it was opened
 * from. Buy pays through DoubleBoostManager; on success the goods fly to the icon and the page
 * closes itself, otherwise coins are offered and the page stays.
 */
#include "boosters/buffs/UICtrlDoubleBoost.h"

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Layout.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "shop/OfferCoins.h"
#include "ui/popups/PlaceIn.h"

namespace boosters {
namespace {

using engine::On;
using engine::Vec3;

constexpr int AUDIO_ID_START_FLY = 708, AUDIO_ID_END_FLY = 709;
// Below this the bubble shrinks no further, even if it then reaches into the space kept for the
// coins.
constexpr float MIN_PANEL_SCALE = 0.7f;
constexpr float kUnderCoins = 230;             // that stays free at the top of the page
constexpr float kUnderEdge = 26;               // of the arrow lies under the bubble's
constexpr float kFromCorner = 64;              // of the bubble the arrow stands at least so far
constexpr float kFlight = 0.7f, kStay = 0.6f;  // seconds

}  // namespace

void UICtrlDoubleBoost::RegisterEvent() {
  AddUIClickEvent(uiview->BuyBtn, [this] { Buy(); });
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlDoubleBoostInstruction::OpenUI(); });
  AddEvent(player::event::GemChange, On<&UICtrlDoubleBoost::ShowCoins>(this));
  // A child of IconPlace, so it moves and scales with it in LayOut.
  m_icon = UICtrlDoubleBoostBuffIcon::OpenChildUI(&uiview->IconPlace->GetNode());
}

void UICtrlDoubleBoost::OnShow() {
  const int price = Boosts().PurchasePrice();
  const std::string count = std::to_string(Boosts().PurchaseCount());
  uiview->CostTxt->SetString(core::Utility::Number2Thousand(price));
  uiview->TagCountTxt->SetString("x" + count);
  uiview->StaticEffect_obj.SetActive(true);
  uiview->FlyEffect_obj.SetActive(false);
  ShowCoins();
  LayOut();
  analytics::Report(
      "DoubleBoost_Pop_Show",
      {{"page_from", m_data.page}, {"goods_price", std::to_string(price)}, {"rewards_number", count}});
}

// The bubble stands on its arrow, and the arrow on the icon.
void UICtrlDoubleBoost::LayOut() {
  engine::Layout::Settle();  // it is as high as its content
  if (m_data.icon) {
    const engine::Rect icon = PlaceIn(*uiview, *m_data.icon);
    // The copy covers the real icon: one 96 high over a place 120 high gives a scale of 0.8.
    uiview->IconPlace->GetNode().SetLocalPosition({icon.Center().x, icon.Center().y, 0});
    uiview->IconPlace->GetNode().SetLocalScale(icon.height / uiview->IconPlace->Size().y);
  }
  const engine::Rect page = engine::RectTransform::Of(uiview->GetNode())->LocalRect();
  const engine::Rect icon = PlaceIn(*uiview, *uiview->IconPlace);
  const float arrow = uiview->ArrowRoot->Size().y - kUnderEdge, height = uiview->ScaleRoot->Size().y;
  // With the page's top at 960, the icon's at 100 and 60 of arrow, 570 are left; a bubble 600 high
  // is scaled to 0.95.
  const float room = page.Top() - kUnderCoins - icon.Top() - arrow;
  const float scale = std::clamp(room / height, MIN_PANEL_SCALE, 1.0f);
  uiview->ArrowRoot->GetNode().SetLocalPosition(
      {icon.Center().x, icon.Top() + uiview->ArrowRoot->Size().y / 2, 0});
  uiview->ScaleRoot->GetNode().SetLocalScale(scale);
  const float half = uiview->ScaleRoot->Size().x * scale / 2;
  // Centred on the page unless the arrow would come too near a corner. With half 300 and the icon
  // at 280 the limits are 44 and 516, so x is 44 and the right edge, at 344, is 64 from the arrow.
  // half must be at least kFromCorner, or the limits cross.
  const float x =
      std::clamp(0.0f, icon.Center().x + kFromCorner - half, icon.Center().x - kFromCorner + half);
  uiview->ScaleRoot->GetNode().SetLocalPosition({x, icon.Top() + arrow + height * scale / 2, 0});
}

void UICtrlDoubleBoost::ShowCoins() {
  uiview->Count_txt->SetString(core::Utility::Number2Thousand(player::User::Instance().Gems));
}

void UICtrlDoubleBoost::Buy() {
  analytics::Report("DoubleBoost_Click");
  // Comes before the purchase, because TryPurchase announces the new count before it returns; a
  // failed one is called off below.
  if (m_icon) m_icon->OnCountFlyStart();
  if (Boosts().TryPurchase(m_data.page)) return FlyToIcon();
  if (m_icon) m_icon->OnCountFlyCancelled();
  shop::OfferCoins(shop::PurchaseFrom::DoubleBoostPurchase);
}

void UICtrlDoubleBoost::FlyToIcon() {
  IsClosing = true;
  engine::Node* goods = uiview->FlyEffect_obj.Get();
  // The boosts are booked already, so closing without the flight loses nothing.
  if (!goods || !m_icon) return Destroy();
  uiview->StaticEffect_obj.SetActive(false);
  goods->SetActive(true);
  // Has to come before LocalPosition is read, as the path starts there.
  goods->SetPosition(uiview->StaticEffect_obj->Position());
  app::AudiosManager::Instance().PlayOneShot(AUDIO_ID_START_FLY);
  const Vec3 from = goods->LocalPosition(), to = uiview->IconPlace->GetNode().LocalPosition();
  const Vec3 way = to - from;
  engine::TweenScale(goods, 0.6f, kFlight).SetEase(engine::Ease::InQuad);
  // The middle point lies 0.4 along the way and a quarter of its length to the side: a way of
  // (400, -800) passes (-40, -420) from the start.
  engine::TweenPath(goods, {from + way * 0.4f + Vec3{way.y, -way.x, 0} * 0.25f, to}, kFlight)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([this] {
        uiview->FlyEffect_obj.SetActive(false);
        app::AudiosManager::Instance().PlayOneShot(AUDIO_ID_END_FLY);
        if (m_icon) m_icon->OnCountFlyEnd();
        RegisterTimer(kStay, [this] { Destroy(); });
      });
}

}  // namespace boosters
