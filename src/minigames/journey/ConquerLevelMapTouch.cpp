/*
 * Makes swaps out of presses and drags. A press chooses a piece, and then either a press on a
 * neighbour or a drag from the chosen piece asks the map for the swap. m_ClickedTiled is the cell
 * of the press that is going on, while m_ChooseGuid is the marked piece and outlasts the release,
 * so that a second press can follow.
 */
#include "minigames/journey/ConquerLevelMapTouch.h"

#include <cmath>

#include "app/device/GameViewport.h"
#include "assets/ResourcePool.h"
#include "core/GameServices.h"
#include "engine/input/GameInput.h"
#include "minigames/journey/ConquerLevelMap.h"

namespace minigames {
namespace {

constexpr float kSwipeAcross = 25, kSwipeUpright = 30;  // pixels
constexpr const char* kChoose = "BlockChoose";

}  // namespace

void ConquerLevelMapTouch::ProcessPointerInput() {
  const int version = engine::GameInput::CancelVersion();
  // The new version is stored at once, so each cancellation drops the press and the choice a
  // single time.
  if (std::exchange(m_pointerCancelVersion, version) != version) OnQuit();
  const engine::PointerFrame& pointer = engine::GameInput::Frame();
  // Without touches, as with a mouse, holding is enough; CheckTiledDrag measures the distance
  // itself.
  const bool hasMoved = pointer.TouchCount > 0 ? pointer.TouchMoved : pointer.IsHeld;
  if (pointer.Down) {
    m_ClickedTiled = -1;
    if (!pointer.PressCapturedByUI && !m_map.IsSwitchState()) CheckClickedTiled(pointer.Position);
  } else if (hasMoved && m_ClickedTiled >= 0) {
    CheckTiledDrag(pointer.Position);
  }
  if (pointer.Up) m_ClickedTiled = -1;
}

void ConquerLevelMapTouch::OnQuit() {
  m_ClickedTiled = -1;
  ClearChoice();
}

void ConquerLevelMapTouch::CheckClickedTiled(engine::Vec2 at) {
  engine::Camera* camera = core::GameServices::Current().Camera2D();
  if (!camera || !app::GameViewport::PixelRect().Contains(at)) return;
  const int guid = m_map.GuidAt(camera->ScreenToWorldPoint(engine::Vec3(at)));
  if (guid < 0) return;
  m_ClickedTiled = guid;
  m_MouseDown_Position = at;
  // Kept aside, because ClearChoice sets the field back to -1.
  const int chosen = m_ChooseGuid;
  ClearChoice();
  if (chosen >= 0 && m_map.Tileds().AreNeighbors(chosen, guid)) {
    // The finger is still down; without this, its next movement could count as a drag as well.
    m_ClickedTiled = -1;
    m_map.SwitchBlocker(chosen, guid);
  } else if (m_map.Tileds()[guid].CanMove()) {
    Choose(guid);
  }
}

// The swap is decided here and now, so nothing waits for a finger that has gone.
void ConquerLevelMapTouch::CheckTiledDrag(engine::Vec2 at) {
  const float x = at.x - m_MouseDown_Position.x, y = at.y - m_MouseDown_Position.y;
  // A press on an empty cell chooses nothing, so no drag starts from it.
  if (m_ChooseGuid < 0 || (std::abs(x) <= kSwipeAcross && std::abs(y) <= kSwipeUpright)) return;
  const int row = m_ClickedTiled / ConquerLevelTileds::COLS, col = m_ClickedTiled % ConquerLevelTileds::COLS;
  // The longer way decides: x -40 and y 10 mean one column to the left. A positive y is upwards,
  // to the row with the lower number.
  const int dest = std::abs(x) > std::abs(y) ? m_map.Tileds().GuidAt(row, col + (x > 0 ? 1 : -1))
                                             : m_map.Tileds().GuidAt(row + (y > 0 ? -1 : 1), col);
  // Forgotten before the swap, so that one press gives one swap at most, however far the finger
  // goes on.
  const int src = std::exchange(m_ClickedTiled, -1);
  ClearChoice();
  if (dest >= 0) m_map.SwitchBlocker(src, dest);
}

void ConquerLevelMapTouch::Choose(int guid) {
  m_ChooseGuid = guid;
  m_mark = assets::ResourcePool::Instance().Pop(kChoose, m_map.blockersRoot.Get());
  // The choice holds even without a mark to show it.
  if (!m_mark) return;
  m_mark->SetLocalPosition(m_map.LocalPositionOf(guid));
  m_mark->SetActive(true);
}

void ConquerLevelMapTouch::ClearChoice() {
  m_ChooseGuid = -1;
  if (m_mark) assets::ResourcePool::Instance().Push(kChoose, m_mark.Get());
  // The mark belongs to the pool again, and must not be given back twice.
  m_mark = nullptr;
}

}  // namespace minigames
