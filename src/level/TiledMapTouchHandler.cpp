/*
 * Turns the pointer into one wished move at a time and hands it to the level once the board can
 * take it. Update sorts the pointer into press, drag and release; these share the pressed cell,
 * the chosen cell and the way between them, and end in Want, which stores the wish. MakeWanted
 * comes last in Update, with or without a touch, and passes the wish on, lets it wait or drops it.
 * Drag and release rely on what the press has noted.
 */
#include "level/TiledMapTouchHandler.h"

#include <cmath>
#include <utility>

#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "board/blockers/core/ITouchable.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/view/TiledMapMono.h"
#include "boosters/BoostUseManager.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelCamera.h"
#include "level/LevelManager.h"

namespace level {

using namespace board;
using D = Direction;
using engine::GameInput;
using engine::Vec2;

namespace {

constexpr float kSwipeAcross = 25, kSwipeUpright = 30;  // pixels
constexpr double kPatience = 0.4;                       // seconds
constexpr const char* kChoose = "BlockChoose";

// Whatever lies on top there.
void Stir(const Tiled& tiled) {
  if (auto* touched = dynamic_cast<ITouchable*>(tiled.MatchBlocker())) touched->OnTouched();
}

bool CanChoose(const Tiled& tiled) {
  return tiled.CanMoveBlocker && tiled.CanMoveBlocker->IsCanSwitch() && tiled.CanMove();
}

// It falls there, or changes places with another one.
bool IsOnItsWay(const Blocker* piece) { return piece && (piece->Falling || piece->IsSwitching()); }

// The special piece that is seen there: one that falls belongs to the cell that it comes to.
Blocker* SpecialSeenIn(const TiledMap& map, const Tiled& seen) {
  // A falling piece is already entered in the cell it will reach, so all cells are searched and
  // the position decides: nearer than half a cell's height to the one seen.
  for (const auto& tiled : map.TiledArray()) {
    Blocker* piece = tiled->CanMoveBlocker;
    if (piece && piece->IsNoColor() && (CanChoose(*tiled) || IsOnItsWay(piece)) &&
        engine::Distance(piece->LocalPosition(), seen.LocalPosition()) < Tiled::HEIGHT / 2)
      return piece;
  }
  return nullptr;
}

}  // namespace

void TiledMapTouchHandler::Update() {
  if (!m_camera) return;
  if (int version = GameInput::CancelVersion(); version != m_cancelVersion) {
    m_cancelVersion = version;
    OnQuit();
  }
  const engine::PointerFrame& pointer = GameInput::Frame();
  const bool isFree = !m_level.Stage().IsPointerTaken();
  const bool isAiming = boosters::BoostUseManager::Instance().IsUseBoost();
  const bool hasMoved = pointer.TouchCount > 0 ? pointer.TouchMoved : pointer.IsHeld && !pointer.Down;
  if (pointer.Down) {
    m_isGesture = isFree && !pointer.PressCapturedByUI && !pointer.DownOnUI;
    if (m_isGesture) OnPress(pointer.Position);
  } else if (hasMoved && !pointer.Up) {
    if (m_isGesture && !isAiming) OnDrag(pointer.Position);
  }
  if (pointer.Up) {
    // A quick swipe may end within one step, and over the goals.
    if (m_isGesture && !isAiming) OnDrag(pointer.Position);
    // After a swipe this sets nothing off: OnDrag has cleared the way, the special piece and the
    // choice.
    if (m_isGesture && isFree) OnRelease(pointer.Position);
    m_isGesture = false;
  }
  if (!isFree && !m_isGesture) ClearChooseEffect();  // a booster may take the chosen piece away
  if (isAiming) m_wanted = {};
  MakeWanted();
}

void TiledMapTouchHandler::OnQuit() {
  m_isGesture = false;
  m_clickedTiled = nullptr;
  m_exchangeWay = D::None;
  m_wanted = {};
  ClearChooseEffect();
}

Tiled* TiledMapTouchHandler::TiledAt(Vec2 screen) const {
  // The qualifier is needed: the bare name would find this member itself.
  return level::TiledAt(*m_camera, m_level.Map(), screen);
}

void TiledMapTouchHandler::OnPress(Vec2 at) {
  Tiled* tiled = TiledAt(at);
  m_clickedTiled = tiled;
  m_pressedAt = at;
  m_exchangeWay = D::None;
  m_clickedSpecial = tiled ? SpecialSeenIn(m_level.Map(), *tiled) : nullptr;
  if (!tiled) return ClearChooseEffect();
  // A second press on the chosen piece keeps it chosen and doesn't stir it again.
  if (tiled->Guid() == m_chooseGuid) return;
  Stir(*tiled);
  // Has to be asked before the choice is cleared, which sets m_chooseGuid to -1.
  m_exchangeWay = WayToChosen(*tiled);
  ClearChooseEffect();
  if (CanChoose(*tiled)) Choose(*tiled);
}

D TiledMapTouchHandler::WayToChosen(const Tiled& pressed) const {
  for (D way : {D::Up, D::Down, D::Left, D::Right}) {
    const Tiled* chosen = m_chooseGuid < 0 ? nullptr : pressed.Neighbor(way);
    if (chosen && chosen->Guid() == m_chooseGuid) return way;
  }
  return D::None;
}

// Special pieces shine anyway: only plain ones get a mark.
void TiledMapTouchHandler::Choose(Tiled& tiled) {
  // Set before the returns below, so that a piece without a mark is chosen all the same.
  m_chooseGuid = tiled.Guid();
  TiledMapMono* view = m_level.Map().Mono();
  if (!view || tiled.CanMoveBlocker->IsNoColor() || !assets::AssetManager::IsValidAsset(kChoose)) return;
  m_choseEffect = assets::ResourcePool::Instance().Pop(kChoose, &view->GetNode());
  if (!m_choseEffect) return;
  m_choseEffect->SetLocalPosition(tiled.LocalPosition());
  m_choseEffect->SetActive(true);
}

void TiledMapTouchHandler::ClearChooseEffect() {
  m_chooseGuid = -1;
  if (m_choseEffect) assets::ResourcePool::Instance().Push(kChoose, m_choseEffect.Get());
  m_choseEffect = nullptr;
}

void TiledMapTouchHandler::OnDrag(Vec2 at) {
  if (!m_clickedTiled) return;
  const float x = at.x - m_pressedAt.x, y = at.y - m_pressedAt.y;
  if (std::abs(x) <= kSwipeAcross && std::abs(y) <= kSwipeUpright) return;
  m_exchangeWay = D::None;
  // Taken away, so that one press gives one swipe at most, however far the finger goes on.
  const Tiled& tiled = *std::exchange(m_clickedTiled, nullptr);
  m_clickedSpecial = {};
  // Its piece may have come there since the finger went down, or be about to.
  if (m_chooseGuid < 0 && !CanChoose(tiled) && !IsOnItsWay(tiled.CanMoveBlocker)) return;
  // The longer way wins, and y grows upwards: 26 across and 29 up is a swipe, as 26 > 25, and goes
  // up. Equal lengths go down.
  const D way = std::abs(x) > std::abs(y)            ? (x > 0 ? D::Right : D::Left)
                : std::abs(x) < std::abs(y) && y > 0 ? D::Up
                                                     : D::Down;
  ClearChooseEffect();
  Swap(tiled, way);
}

// A guide lets only what it shows through.
void TiledMapTouchHandler::Swap(const Tiled& tiled, D way) {
  const Tiled* target = tiled.Neighbor(way);
  if (!target || NewbieGuideManager::Instance().MayMove(tiled, target)) Want(tiled, way);
}

void TiledMapTouchHandler::OnRelease(Vec2 at) {
  Tiled* tiled = TiledAt(at);
  if (!tiled) return ClearChooseEffect();
  if (const D way = std::exchange(m_exchangeWay, D::None); way != D::None) {
    ClearChooseEffect();
    // The chosen piece moves towards the pressed one: if it lies to the left, way is Left and it
    // is swapped to the right. The pressed cell can't be null here, as OnDrag clears the way
    // whenever it takes the cell.
    return Swap(*m_clickedTiled->Neighbor(way), Opposite(way));
  }
  // The piece that was touched may have fallen on meanwhile.
  const Blocker* special = m_clickedSpecial.Get();
  if (!special && m_chooseGuid >= 0) special = SpecialSeenIn(m_level.Map(), *tiled);
  if (!special || !special->SelfTiled) return;
  ClearChooseEffect();
  if (NewbieGuideManager::Instance().MayMove(*special->SelfTiled, nullptr))
    Want(*special->SelfTiled, D::None);
}

// --- the move ---

void TiledMapTouchHandler::Want(const Tiled& tiled, D way) {
  // Replaces a wish that still waits: the last one counts.
  m_wanted = {&tiled, way, PiecesOf(tiled, way), engine::Time::Scaled() + kPatience};
}

// The board takes none while two pieces change places, while its obstacles act, and of pieces that fall. A tap is meant
// for its piece, wherever that falls.
void TiledMapTouchHandler::MakeWanted() {
  const Blocker* tapped = m_wanted.way == D::None ? m_wanted.pieces.first.Get() : nullptr;
  // The time starts anew while it falls, so a long fall doesn't use it up.
  if (tapped && tapped->Falling) {
    m_wanted.tiled = tapped->SelfTiled;
    m_wanted.until = engine::Time::Scaled() + kPatience;
  }
  const Tiled* tiled = m_wanted.tiled;
  if (!tiled) return;
  // Wished at 10.0, it may wait until 10.4. If either cell holds another piece by then, the player
  // didn't mean that one and the wish lapses.
  const bool isStillMeant =
      engine::Time::Scaled() <= m_wanted.until && PiecesOf(*tiled, m_wanted.way) == m_wanted.pieces;
  const auto& [piece, other] = m_wanted.pieces;
  const bool isBusy =
      !FSM::Instance().IsContinueMatch() || IsOnItsWay(piece.Get()) || IsOnItsWay(other.Get());
  if (isStillMeant && isBusy) return;
  // Emptied before the level is called, so that a wish is carried out once. From here on piece and
  // other are empty too, as they refer into it.
  const D way = std::exchange(m_wanted, {}).way;
  if (!isStillMeant) return;
  if (way == D::None) {
    m_level.OnDoubleClick(tiled->Row(), tiled->Col());
  } else {
    m_level.OnBeginDrag(tiled->Row(), tiled->Col(), way);
  }
}

TiledMapTouchHandler::Pieces TiledMapTouchHandler::PiecesOf(const Tiled& tiled, D way) {
  const Tiled* other = way == D::None ? nullptr : tiled.Neighbor(way);
  return {tiled.CanMoveBlocker, other ? other->CanMoveBlocker : nullptr};
}

}  // namespace level
