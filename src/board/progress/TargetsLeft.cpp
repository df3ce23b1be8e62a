/*
 * Lowers the targets for laid obstacles that ask for more than the board can still give.
 * LowerTargetsToWhatIsLeft goes through kLaid, which pairs a target's id with the function that
 * counts it: the pieces lying there, plus what their sources on the board or still to drop in may
 * lay.
 */
#include "board/progress/TargetsLeft.h"

#include <algorithm>

#include "board/blockers/core/BlockerKinds.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/single/CreamMachineBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/KindWork.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

using namespace BlockerID;
using Work = BoardWork;

// On the board and still to drop in.
int WithDrops(const Work& work, int id) { return work.Count(id) + work.Map().Spawner().MostToCome(id); }

int Candies(const Work& work) {
  // A jar of either kind stands for five: 3 candies, one jar on the board and one to come make 3 +
  // 5 * 2 = 13.
  return work.Count(candy_id) +
         5 * (WithDrops(work, orange_jam_jar_a_id) + WithDrops(work, orange_jam_jar_b_id));
}

int Chocolate(const Work& work) { return work.Count(chocolate_id) + 9 * WithDrops(work, chocolate_jar_id); }

int Grass(const Work& work) {
  const bool hasCave = work.Count(IsMysteryCave) > 0;
  // The stock is read only when there is a cave, and is added once however many caves there are.
  // One below zero adds nothing.
  return work.Count(IsGrass) + 16 * work.Count(IsPlantTank) +
         (hasCave ? std::max(0, *StockOf(mystery_cave_id)) : 0);
}

int Cream(const Work& work) {
  int cream = work.Count(IsCream) + 9 * WithDrops(work, cream_machine_new_id);
  for (const Blocker* blocker : work.All()) {
    const auto* machine = dynamic_cast<const CreamMachineBlocker*>(blocker);
    // A machine with a negative index has no cells of its own to count. For the others each valid
    // cell that carries the same index adds one.
    if (!machine || machine->CreamIdx() < 0) continue;
    for (const auto& tiled : work.Map().TiledArray())
      cream += tiled->IsValidTiled() && tiled->TiledTableData().CreamIdx == machine->CreamIdx();
  }
  return cream;
}

// Snow that falls onto snow makes it deeper, and all the same it counts once.
int Snow(const Work& work) {
  constexpr int kHighestColumn = 11;
  return work.Count(IsSnowGround) + kHighestColumn * WithDrops(work, penguin_snow_id);
}

constexpr struct {
  int target;
  int (*left)(const Work& work);
} kLaid[] = {{candy_id, Candies},
             {chocolate_id, Chocolate},
             {bottom_a_id, Grass},
             {cream_id, Cream},
             {snow_ground_a_id, Snow}};

}  // namespace

void LowerTargetsToWhatIsLeft() {
  TiledMap& map = Level().Map();
  for (const auto& [id, left] : kLaid) {
    const config::TargetData* target = map.GetFistTargetDataById(id);
    if (!target || target->needCollect < 1) continue;
    const int most = left(BoardWork(map));
    // The change is handed over as a difference: 20 wanted and 13 possible gives -7. A target that
    // can be met is left as it is, so this never raises one.
    if (target->needCollect > most) map.ChangeTargetCount(id, most - target->needCollect);
  }
}

}  // namespace board
