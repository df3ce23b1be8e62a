/*
 * Switches one window between its three looks and plays the matching animations. ShowState keeps
 * the stored state and the picture together, and IsDark answers from that state.
 */
#include "events/bingo/UIItemBingoTiled.h"

#include "app/device/VibrateManager.h"

namespace events {

using enum BingoMapState;

void UIItemBingoTiled::ShowState(BingoMapState state) {
  m_state = state;
  Back_img.SetActive(state == None);
  Front_img.SetActive(state == Normal);
  Line_img.SetActive(state == Bingo);
}

void UIItemBingoTiled::Init(BingoMapState state) {
  Select_Effect.SetActive(false);
  RootAnimation->Play("ui_anim_bingotiled_reset");
  ShowState(state);
}

void UIItemBingoTiled::ShowSelectEffect() {
  Select_Effect.SetActive(true);
  Select_Effect->Play("bingo_light_passes");
}

void UIItemBingoTiled::FlipToFront() {
  // The state changes before the animation plays, so IsDark is already false while the window is
  // still turning.
  ShowState(Normal);
  ShowSelectEffect();
  RootAnimation->Play("ui_anim_bingotiled");
}

void UIItemBingoTiled::ShowBingoLineEffect() {
  ShowState(Bingo);
  ShowSelectEffect();
  RootAnimation->Play("ui_anim_bingotiled_bingo");
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::BingoLineMatch);
}

}  // namespace events
