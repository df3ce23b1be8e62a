#pragma once
// A glass tank in which a plant grows with each hit. At last it bursts, and grass grows around and under it.
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class PlantTankBlockr final : public MultiTiledBlocker {
 public:
  explicit PlantTankBlockr(int id) : MultiTiledBlocker(id) {}
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;

 private:
  // One of the cells where grass may grow.
  struct UpdateTiledData {
    Tiled* CurTiled;
    Direction way;  // seen from the tank; None where it stands itself
  };
  std::vector<UpdateTiledData> GetChooseTiled() const;
  void GenerateGrass();
  int Layers() const;
};

}  // namespace board
