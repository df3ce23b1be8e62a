#pragma once
// Two saucers that hold a line of lightning between them, along a path of cells. A hit on one of them pushes
// it on by a cell, towards the other. When no line is left they bump into each other and burst.
#include <array>

#include "board/blockers/core/HitQueue.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/view/ExtraViews.h"

namespace board {

class UFOBlocker final : public MultiTiledBlocker {
 public:
  explicit UFOBlocker(int id) : MultiTiledBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void LayOver(Tiled& anchor) override;
  void DecrHP() override { MarkHit(); }  // its hit points are the cells of the line
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override { return DestroyCom(part); }
  void OnDestroyObj(bool isQuit) override;

 protected:
  Area GetArea() const override { return {1, 1}; }
  int HitGroupOf(const MultiTiledComBlocker& part) const override;  // its saucer
  void OnShown() override;

 private:
  struct Saucer {
    explicit Saucer(UFOBlocker& ufo) : steps(ufo) {}
    size_t at = 0;  // on the path
    HitQueue steps;
  };
  std::vector<Tiled*> Cells() const;
  void ShowLine();
  void ShowEnd(const Saucer& saucer);
  float BeginStep(size_t number);
  void EndStep(size_t number);
  void Bump(size_t number);

  std::array<Saucer, 2> m_saucers{{Saucer(*this), Saucer(*this)}};  // its own cell is that of the first
  std::vector<MultiTiledComBlocker*> m_path;
  ExtraViews m_line, m_figures;  // for each cell of the path; for each saucer
};

}  // namespace board
