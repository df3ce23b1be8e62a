#pragma once
// The player's finger on the board: a swipe moves a piece, a tap chooses it and a tap beside it swaps the two, a tap
// on a special piece sets it off. What comes while the board is busy waits a moment for it. Owned by the
// LevelManager; reads the pointer of each fixed step.
#include "board/blockers/core/BlockerRef.h"
#include "board/cells/Direction.h"
#include "engine/draw/Camera.h"

namespace board {
class Tiled;
}

namespace level {

class LevelManager;

class TiledMapTouchHandler {
 public:
  explicit TiledMapTouchHandler(LevelManager& level) : m_level(level) {}
  void SetCamera(engine::Camera* camera) { m_camera = camera; }
  void Update();
  void OnQuit();
  void ClearChooseEffect();  // the chosen piece is forgotten

 private:
  board::Tiled* TiledAt(engine::Vec2 screen) const;
  void OnPress(engine::Vec2 at);
  void OnDrag(engine::Vec2 at);
  void OnRelease(engine::Vec2 at);
  void Swap(const board::Tiled& tiled, board::Direction way);
  board::Direction WayToChosen(const board::Tiled& pressed) const;  // None: it lies elsewhere
  void Choose(board::Tiled& tiled);

  using Pieces = std::pair<board::BlockerRef, board::BlockerRef>;
  struct Move {
    const board::Tiled* tiled = nullptr;            // null: none
    board::Direction way = board::Direction::None;  // None: a tap
    Pieces pieces;                                  // that the player has seen there
    double until = 0;                               // seconds since the start
  };
  void Want(const board::Tiled& tiled, board::Direction way);
  void MakeWanted();
  static Pieces PiecesOf(const board::Tiled& tiled, board::Direction way);

  LevelManager& m_level;
  engine::Ref<engine::Camera> m_camera;
  engine::Ref<engine::Node> m_choseEffect;
  engine::Vec2 m_pressedAt;
  board::Tiled* m_clickedTiled = nullptr;
  board::BlockerRef m_clickedSpecial;  // that lay there, or fell by
  int m_chooseGuid = -1, m_cancelVersion = 0;
  // A second tap swaps; a swipe goes where it points.
  board::Direction m_exchangeWay = board::Direction::None;
  bool m_isGesture = false;  // began on the board and still goes on
  Move m_wanted;
};

}  // namespace level
