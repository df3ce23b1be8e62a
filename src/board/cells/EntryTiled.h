#pragma once
// The unseen cell beyond an entry point, from which new pieces fall into the board. It decides what they are.
#include "board/cells/Tiled.h"

namespace board {

class EntryTiled final : public Tiled {
 public:
  EntryTiled(TiledMap& map, Tiled& feed);
  void Refresh(const config::LevelTiledData& record) override;

  bool RandomBlocker();  // makes the next piece; false while the last one is still here
  int CurDropCount = 0;  // since the moves last changed

  bool CanMove() const override { return true; }
  bool CanGoIn() const override { return true; }
  bool IsEnterPoint() const override { return true; }
  bool IsTeleportIn() const override { return false; }
  bool IsTeleportOut() const override { return false; }

 private:
  Blocker* MakePreSpawned();
  Blocker* MakeRecorded();
  Blocker* MakeSpecialDrop();
  int ChooseColor();
  int ComposeColor(const Tiled* landing) const;
  int ChooseByProbability(Tiled* landing);
  Tiled* GetTargetArriveTiled() const;
  void ForbidBeside(const Tiled* landing);
  void ForbidFirst();

  Tiled& m_feed;
  size_t m_specialDropIndex = 0;
};

}  // namespace board
