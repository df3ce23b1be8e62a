#pragma once
// The clouds over what is still closed of a merging board: a heap of round puffs for each cell, which are one bank
// together. The region that opens next is white, and lies before the later ones.
//
//   Clouds->Show({{{0, 3}, 2}, {{0, 4}, 2}}, {-420, 420});
#include <map>
#include <string_view>

#include "engine/ui/Image.h"

namespace activities {

class MergeClouds : public engine::Image {
 public:
  static constexpr float kPitch = 140;  // of a cell
  struct Cell {
    int line = 0, column = 0;  // downwards, to the right
    auto operator<=>(const Cell&) const = default;
  };
  using Regions = std::map<Cell, int>;

  void Show(Regions regions, engine::Vec2 first);  // where the middle of the cell 0, 0 is, or would be
  void Drift(float time, float wind);              // 0: the heaps stand still
  void FillMesh(engine::GraphicMesh& mesh) override;

 private:
  bool HasShadow(const Cell& cell) const;  // neither its region nor an earlier one hides it all
  void Add(engine::GraphicMesh& mesh, std::string_view piece, const Cell& cell,
           engine::Vec2 moved = {}) const;
  void AddHeap(engine::GraphicMesh& mesh, const Cell& cell) const;

  Regions m_regions;
  engine::Vec2 m_first;
  float m_time = 0, m_wind = 0;
  int m_next = 0;  // the first region of all
};

}  // namespace activities
