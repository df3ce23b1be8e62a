#pragma once
// Chooses for the player: where a square piece flies, which line or area the special piece clears that it
// carries, where an obstacle jumps. Cells are valued by what the level still needs; among equals the level's
// generator decides.
//
//   for (SquareTarget& target : BestMatchFacade::GetBestTileds(3)) ...      // reserved, until Release
#include <vector>

#include "board/effects/targets/SquareTarget.h"

namespace board {

enum class BestMatchType : int { None = 0, Point = 1, WithLine = 2, WithArea = 3, JellyFish = 4 };

class BestMatchFacade {
 public:
  // The best single cells, perhaps fewer. Those that the level names come first, and are struck off. What
  // carries juice looks for floors that are dry.
  static std::vector<SquareTarget> GetBestTileds(int num, bool carriesJuice = false);

  // The cell from which this special piece reaches most. Where none reaches anything: the best single cell.
  static SquareTarget GetBestTiledByCompose(int composeBlk, bool carriesJuice = false);
  static BestMatchType TypeOf(int composeBlk);  // Point for a piece that reaches nothing beyond its cell

  // The same cells, for a look ahead: nothing stays reserved, and nothing is drawn.
  static std::vector<Tiled*> GetBestTiledsByComposeReadOnly(int composeBlk, int num);

  // Among these cells; nothing is reserved. Where none is of any use, the best of the whole board, for which it draws from
  // the level's generator.
  static Tiled* GetBestLaunchPosForBoostInTargetTiled(int composeBlk, const std::vector<Tiled*>& tileds);

  // For something that pops on several cells: never on these again, nor twice on one obstacle.
  static std::vector<Tiled*> GetBestTiledForJellyFish(int num, const std::vector<Tiled*>& popped,
                                                      bool carriesJuice);

  // Where an obstacle of so many cells jumps or fires. `isMortar`: at three by three cells, else onto two by
  // two. The cell stays reserved: whoever strikes it releases it by SetSquareTarget.
  static Tiled* GetBestToJack(Tiled& origin, bool isMortar, int rows, int cols);
};

}  // namespace board
