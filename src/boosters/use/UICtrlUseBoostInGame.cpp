/*
 * Runs the window that lies over a level while a booster waits to be aimed. OnShow fills the card,
 * measures the light places and then asks BoostUseManager to show the booster; if that fails the
 * window destroys itself, otherwise the board's frame, the price and, in guide mode, the guide
 * follow. Taps only go to BoostUseManager: the window fades on OnHideBoostUIMask and is destroyed
 * on OnCloseUseBoostInGame. Without a product or a button it stays unfilled, and the helpers that
 * read these two rely on that check having been made.
 */
#include "boosters/use/UICtrlUseBoostInGame.h"

#include "board/map/TiledMap.h"
#include "board/moves/MatchTipsManager.h"
#include "board/view/TiledMapMono.h"
#include "boosters/BoosterEvents.h"
#include "boosters/BoostUseManager.h"
#include "boosters/guides/BoosterGuideManager.h"
#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Layout.h"
#include "level/LevelManager.h"
#include "level/windows/screen/BoardPlaces.h"
#include "player/User.h"
#include "ui/popups/CommonAnimationManager.h"
#include "ui/popups/PlaceIn.h"

namespace boosters {
namespace {

using engine::On;
using engine::Rect;

constexpr float kAround = 14;     // that stays light around the board and the button
constexpr float kLeaving = 0.2f;  // seconds

Rect Larger(const Rect& place) {
  // The size grows by twice the margin because the corner moves out by one: a place at 20, 20 of
  // 100 by 50 becomes one at 6, 6 of 128 by 78.
  return {place.x - kAround, place.y - kAround, place.width + 2 * kAround, place.height + 2 * kAround};
}

// Types without a picture of their own get the one for a single cell.
std::string_view CellsOf(ItemType type) {
  switch (type) {
    case ItemType::CrossLine:
      return "boost_cells_cross";
    case ItemType::TNT:
      return "boost_cells_area";
    case ItemType::Winnower:
      return "boost_cells_shuffle";
    default:
      return "boost_cells_one";
  }
}

}  // namespace

void UICtrlUseBoostInGame::RegisterEvent() {
  // The shuffle is used with a null cell, since it has no aim.
  AddUIClickEvent(uiview->WinnowerShuffleBtn, [] { BoostUseManager::Instance().UseAt(nullptr); });
  AddUIEvent(&uiview->bg_Image->GetNode(), On<&UICtrlUseBoostInGame::PutAway>(this));
  AddEvent(event::OnHideBoostUIMask, On<&UICtrlUseBoostInGame::OnHideBoostUIMask>(this));
  AddEvent(event::OnCloseUseBoostInGame, On<&UICtrlUseBoostInGame::Destroy>(this));
}

void UICtrlUseBoostInGame::OnShow() {
  if (!m_data.product || !m_data.button) return;  // it is only looked at
  level::LevelManager::Instance().Map().Tips().Start();
  ShowProduct();
  // The texts and the shuffle button have just changed, so the layout is settled before ShowHoles
  // and Guide measure anything.
  engine::Layout::Settle();
  ShowHoles();
  // A refusal ends here, before the frame, the price or the guide has been shown.
  if (!BoostUseManager::Instance().ShowBoostObject(*m_data.product, level::WorldBehind(*m_data.button))) {
    return Destroy();
  }
  ShowFrame(true);
  ShowPaid();
  if (BoosterGuideManager::IfIntheGuideMode()) Guide();
}

// The tap that took the booster up has bought it: the coins are seen to go, beside the thumb.
void UICtrlUseBoostInGame::ShowPaid() {
  constexpr float kCounting = 0.8f, kSeen = 2.2f;  // seconds
  uiview->Paid.SetActive(m_data.paid > 0);
  if (m_data.paid < 1 || !uiview->Paid) return;
  // Gems is already without the price, so the roll starts higher: with 80 left after paying 20 it
  // runs from 100 down to 80.
  const int left = player::User::Instance().Gems;
  uiview->Price->SetString("-" + core::Utility::Number2Thousand(m_data.paid));
  ui::CommonAnimationManager::Instance().AnimateNumberRoll(uiview->Coins.Get(), left + m_data.paid, left,
                                                           kCounting);
  engine::Node* price = &uiview->Price->GetNode();
  engine::TweenMove(price, price->LocalPosition() + engine::Vec3{0, 90, 0}, kCounting)
      .SetEase(engine::Ease::OutCubic);
  // The fade waits 2.2 seconds, well past the 0.8 of the count, so the new sum can be read.
  engine::TweenFade(uiview->Paid.Get(), 0, kLeaving).SetDelay(kSeen);
}

void UICtrlUseBoostInGame::Guide() {
  uiview->bg_Image.SetActive(false);  // the guide darkens the rest
  engine::RectTransform& card = engine::RectTransform::Ensure(uiview->topContent_Obj->GetNode());
  if (m_data.product->ItemType == ItemType::Winnower) {
    return BoosterGuideManager::PointAt(engine::RectTransform::Ensure(uiview->WinnowerShuffleBtn->GetNode()),
                                        card);
  }
  // GuidedCell is an empty place laid over the board's cell, so it must be set before the guide
  // points at it.
  if (PlaceGuidedCell()) BoosterGuideManager::PointAt(*uiview->GuidedCell, card);
}

bool UICtrlUseBoostInGame::PlaceGuidedCell() {
  const board::Tiled* cell = BoosterGuideManager::GuidedCell(*m_data.product);
  if (!cell) return false;
  // The cell's place is worked out in this view's own terms, so it has to be done again for each
  // new screen.
  const Rect place = level::PlaceOf(*cell, *uiview);
  uiview->GuidedCell->SetSize(place.Size());
  uiview->GuidedCell->GetNode().SetLocalPosition({place.Center().x, place.Center().y, 0});
  return true;
}

void UICtrlUseBoostInGame::ShowProduct() {
  const BoostProductTableData& product = *m_data.product;
  core::Utils::SetSprite(uiview->icon_Image, config::GameTable::IconTableAsset.GetIcon(product.IconId));
  core::Utils::SetSprite(uiview->BoostFather, CellsOf(product.ItemType));
  uiview->name_Text->SetString(product.NameId);
  uiview->tips_Text->SetString(product.UsedTipsId);
  uiview->WinnowerShuffleBtn.SetActive(product.ItemType == ItemType::Winnower);
}

void UICtrlUseBoostInGame::ShowHoles() {
  std::vector<Rect> holes{Larger(level::PlaceOfBoard(*uiview))};
  // A button without a RectTransform gets no hole, and the board's hole is then the only one.
  if (const auto* button = engine::RectTransform::Of(*m_data.button)) {
    holes.push_back(Larger(ui::PlaceIn(*uiview, *button)));
  }
  uiview->bg_Image->SetHoles(std::move(holes));
  uiview->bg_Image->areHolesOpen =
      m_data.product->ItemType != ItemType::Winnower;  // which is aimed at no cell
}

// A guide follows the cell at which it points.
void UICtrlUseBoostInGame::OnNewScreen() {
  if (!m_data.product || !m_data.button) return;
  ShowHoles();
  PlaceGuidedCell();
}

void UICtrlUseBoostInGame::ShowFrame(bool isShown) {
  // The board's view may be missing, for instance when OnEnd runs late; then there is no frame to
  // change.
  if (board::TiledMapMono* board = level::LevelManager::Instance().Map().Mono())
    board->Outline().BoosterSelectShow(isShown);
}

void UICtrlUseBoostInGame::PutAway() { BoostUseManager::Instance().PutAway(); }

bool UICtrlUseBoostInGame::AndroidBackPressed() {
  // Nothing is closed here; the window stays until OnCloseUseBoostInGame arrives.
  PutAway();
  return true;
}

void UICtrlUseBoostInGame::OnHideBoostUIMask() {
  ShowFrame(false);
  BoosterGuideManager::OnUsed();
  // Input is cut off before the fades begin, so that no tap lands during the 0.2 seconds in which
  // the window is still visible.
  SetRaycastEnable(false);
  uiview->WinnowerShuffleBtn.SetActive(false);
  engine::TweenFade(&uiview->bg_Image->GetNode(), 0, kLeaving);
  engine::TweenFade(&uiview->topContent_Obj->GetNode(), 0, kLeaving);
}

}  // namespace boosters
