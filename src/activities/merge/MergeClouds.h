#pragma once
// The clouds over what is still closed of a merging board: one bank, round at its corners, which melts into the puffs
// along its border. The region that opens next is white, and lies before the later ones.
//
//   Clouds->Show({{{0, 3}, 2}, {{0, 4}, 2}}, {-420, 420});
#include <map>
#include <vector>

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
  void Drift(float time, float wind);              // 0: the bank stands still
  engine::Color TintOf(const Cell& cell) const;
  void FillMesh(engine::GraphicMesh& mesh) override;

 private:
  enum class Bank { All, Next };  // the later regions are seen of the first, which goes on below the next one
  struct Puff {
    engine::Vec2 middle;
    float size;
    int look;
  };
  engine::Vec2 MiddleOf(const Cell& cell) const {
    return m_first + engine::Vec2{float(cell.column), -float(cell.line)} * kPitch;
  }
  engine::Vec2 Drifted(engine::Vec2 at, float phase = 0) const;
  bool IsIn(Bank bank, const Cell& cell) const;
  bool StandsOut(Bank bank, const Cell& cell) const;  // with one neighbour or none: a small cloud
  std::vector<Puff> PuffsAround(Bank bank, const std::vector<Cell>& cells) const;
  void AddInside(engine::GraphicMesh& mesh, Bank bank, const std::vector<Cell>& cells,
                 const engine::Sprite& inside, engine::Color tint) const;
  void Add(engine::GraphicMesh& mesh, Bank bank) const;

  Regions m_regions;
  engine::Vec2 m_first;
  float m_time = 0, m_wind = 0;
  int m_next = 0;  // the first region of all
};

}  // namespace activities
