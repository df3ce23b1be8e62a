/*
 * Fills a marker with its task's price and picture, sets it over its place in the scene and hands
 * taps to the callback that came with its data. The pin follows the player's currency through
 * events. The marker itself pays nothing, and it stays until HandClickedAnimationAction sends it
 * off.
 */
#include "areas/UICtrlMiniBuildNewHand.h"

#include <algorithm>

#include "app/device/VibrateManager.h"
#include "areas/AreaEvents.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "assets/AssetManager.h"
#include "config/tables/IconTable.h"
#include "engine/motion/Tween.h"
#include "player/UserEvents.h"

namespace areas {

void UICtrlMiniBuildNewHand::RegisterEvent() {
  AddUIClickEvent(uiview->BuildBtn, [this] {
    if (m_data.OnBuildClicked) m_data.OnBuildClicked();
  });
  for (const auto& changed : {player::event::MiniBuildCurrencyChange, event::MiniBuildTaskFinish})
    AddEvent(changed, ui::On<&UICtrlMiniBuildNewHand::ShowIfPayable>(this));
}

void UICtrlMiniBuildNewHand::OnShow() {
  // Without Cfg there is neither a picture nor a build point to read.
  if (!m_data.task.Cfg) return;
  uiview->BuildCost->SetString(std::to_string(m_data.task.BuildPrice));
  uiview->BuildIcon->sprite = config::GameTable::IconTableAsset.GetIcon(m_data.task.Cfg->BuildIconId);
  ShowIfPayable();
  PlaceInScene();
  PlayRootAnimation("ui_anim_minibuild_point", [this] { PlayRootAnimation("ui_anim_minibulid_point_idle"); });
}

// A paid one keeps its green until it goes.
void UICtrlMiniBuildNewHand::ShowIfPayable() {
  // A price equal to the count is payable: 30 out of 30 gives the ready pin.
  const bool isPayable = m_data.task.IsFinished() || m_data.task.BuildPrice <= Build().GetCurrencyCount();
  uiview->Pin->sprite = assets::AssetManager::LoadSprite(isPayable ? "area_marker_ready" : "area_marker");
}

// Long screens cut off the sides of a place, and the sheet covers its foot, but no marker.
void UICtrlMiniBuildNewHand::PlaceInScene() {
  constexpr float kHalfWidth = 110, kHeight = 220;
  engine::Node& node = uiview->GetNode();
  node.SetPosition(AreaScene::Instance().ToWorld(m_data.task.Cfg->BuildPoint));
  const engine::Rect room = engine::RectTransform::Of(*node.Parent())->LocalRect();
  engine::Vec3 place = node.LocalPosition();
  // In a room from -540 to 540, x stays between -430 and 430. In one narrower than 220 the max
  // lifts the upper bound to the lower one, as std::clamp needs its bounds in order.
  place.x =
      std::clamp(place.x, room.x + kHalfWidth, std::max(room.Right(), room.x + 2 * kHalfWidth) - kHalfWidth);
  // The height is kept free at the top alone, as the marker rises from its point.
  place.y = std::clamp(place.y, room.y, room.Top() - kHeight);
  node.SetLocalPosition(place);
}

void UICtrlMiniBuildNewHand::Collect() {
  constexpr float kSwells = 0.12f, kTime = 0.2f;
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::MiniBuildConsumeDiamond);
  engine::TweenPunchScale(&uiview->BuildBtn->GetNode(), {kSwells, kSwells, 0}, kTime, 1);
}

void UICtrlMiniBuildNewHand::HandClickedAnimationAction(std::function<void()> finished) {
  PlayRootAnimation("ui_anim_minibuild_point_quit", [this, finished = std::move(finished)] {
    // Destroy comes last, as nothing of the marker may be touched after it.
    finished();
    Destroy();
  });
}

}  // namespace areas
