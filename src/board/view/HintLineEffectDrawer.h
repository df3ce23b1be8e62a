#pragma once
// A line around a group of cells: the shape of a hint, or what is still to be collected.
#include <vector>

#include "engine/scene/Node.h"

namespace board {

class Tiled;

class HintLineEffectDrawer {
 public:
  ~HintLineEffectDrawer() { Hide(); }
  void Show(const std::vector<Tiled*>& tileds);
  void Hide();

 private:
  std::vector<engine::Ref<engine::Node>> m_cells;
};

}  // namespace board
