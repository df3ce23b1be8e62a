/*
 * Puts the cursor on the top layer and, late in each frame, copies the pointer's state to it:
 * visibility first, then place and sprite.
 */
#include "app/device/GamepadCursorView.h"

#include "app/device/GameViewport.h"
#include "engine/content/Template.h"
#include "engine/input/GamepadPointer.h"
#include "engine/ui/Canvas.h"
#include "ui/core/GUIManager.h"

namespace app {

void GamepadCursorView::Create() {
  // Handed over as a function, not as a rectangle, so the band can be asked for again after the
  // window changes.
  engine::GamepadPointerService::Viewport = &GameViewport::PixelRect;
  engine::Instantiate("GamepadCursorView", ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Top));
}

void GamepadCursorView::OnLate() {
  const engine::GamepadPointerState& state = engine::GamepadPointerService::State();
  if (!image) return;
  image->GetNode().SetActive(state.CursorVisible);
  if (!state.CursorVisible) return;
  const auto* canvas = GetNode().GetInParent<engine::Canvas>();
  if (canvas) GetNode().SetPosition(engine::Vec3(canvas->ScreenToWorld(state.Position)));
  image->sprite = state.IsHeld ? heldSprite : idleSprite;
}

}  // namespace app
