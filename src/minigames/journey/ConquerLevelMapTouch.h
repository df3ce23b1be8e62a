#pragma once
// The player's finger on a journey's board: a swipe moves a piece, a tap chooses it and a tap beside it swaps the two.
#include "engine/scene/Node.h"

namespace minigames {

class ConquerLevelMap;

class ConquerLevelMapTouch {
 public:
  explicit ConquerLevelMapTouch(ConquerLevelMap& map) : m_map(map) {}
  void ProcessPointerInput();  // each step while the board takes touches
  void OnQuit();               // whatever has begun ends

 private:
  void CheckClickedTiled(engine::Vec2 at);
  void CheckTiledDrag(engine::Vec2 at);
  void Choose(int guid);
  void ClearChoice();

  ConquerLevelMap& m_map;
  engine::Ref<engine::Node> m_mark;
  engine::Vec2 m_MouseDown_Position;
  int m_ClickedTiled = -1, m_ChooseGuid = -1, m_pointerCancelVersion = 0;
};

}  // namespace minigames
