/*
 * Follows one pointer at a time from its press to its release and hands what it does to the
 * camera. Events only begin and end the hold; while it lasts, OnFrame reads the finger positions
 * itself and sends either moves or a pinch. A second finger therefore never becomes a pointer of
 * its own here.
 */
#include "exploration/land/MapInputProvider.h"

#include "engine/input/GameInput.h"
#include "engine/scene/Node.h"
#include "exploration/land/MapCameraController.h"

namespace exploration {
namespace {

engine::Ref<MapInputProvider> s_input;

}  // namespace

MapInputProvider* MapInputProvider::Instance() { return s_input.Get(); }
void MapInputProvider::OnEnabled() { s_input = this; }
void MapInputProvider::OnDisabled() {
  if (s_input.Get() == this) s_input = nullptr;
  if (auto* camera = MapCameraController::Instance()) camera->HandlePointerCancel();
  m_pointer = kNone;
}

void MapInputProvider::Begin(const engine::PointerEvent& event) {
  auto* camera = MapCameraController::Instance();
  // A press and the drag that grows out of it both come here, and the second finds the pointer
  // taken.
  if (!camera || m_pointer != kNone || event.button != 0) return;
  m_pointer = event.pointer;
  camera->HandlePointerDown(event.pressPosition);
}

void MapInputProvider::End(const engine::PointerEvent& event) {
  if (event.pointer != m_pointer) return;
  // Let go even when there is no camera, or later presses would be refused. It also makes the
  // second of release and drag end fall through above.
  m_pointer = kNone;
  m_isPinching = false;
  auto* camera = MapCameraController::Instance();
  if (!camera) return;
  if (event.isCancelled)
    camera->HandlePointerCancel();
  else
    camera->HandlePointerUp(event.position);
}

void MapInputProvider::OnPointerDown(engine::PointerEvent& event) { Begin(event); }
void MapInputProvider::OnPointerUp(engine::PointerEvent& event) { End(event); }
void MapInputProvider::OnBeginDrag(engine::PointerEvent& event) { Begin(event); }
void MapInputProvider::OnEndDrag(engine::PointerEvent& event) { End(event); }

void MapInputProvider::OnScroll(engine::PointerEvent& event) {
  if (auto* camera = MapCameraController::Instance()) camera->HandleScrollZoom(event.scroll.y);
}

void MapInputProvider::OnFrame() {
  auto* camera = MapCameraController::Instance();
  if (!camera || m_pointer == kNone) return;
  const engine::PointerFrame& fingers = engine::GameInput::Frame();
  if (!fingers.HasSecondaryTouch) {
    m_isPinching = false;
    return camera->HandlePointerMove(fingers.Position);
  }
  // The camera hears of the second finger once for each pinch, before the first zoom.
  if (!std::exchange(m_isPinching, true)) camera->HandleSecondTouchBegan();
  if (fingers.PinchDelta != 0) camera->HandlePinchZoom(fingers.PinchDelta);
}

}  // namespace exploration
