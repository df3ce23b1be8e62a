#pragma once
// The belts of the level. After each move of the player every belt carries what lies on its cells one cell
// on; what leaves its last cell comes in at the first, through a door unless the two lie side by side. The
// cells have their new content at once, and their pictures follow.
//
// Covers over a cover and walls stay where they are. So does a large obstacle: belts lead past it. One that falls
// rides along where both its cells are carried the same way.
#include <vector>

#include "board/blockers/core/BlockerRef.h"
#include "board/falling/Delay.h"
#include "core/SingletonBase.h"
#include "engine/base/Math.h"
#include "engine/scene/Object.h"

namespace engine {
class Node;
}

namespace board {

class ConveyorBlockerMono;
class FSBase;
class Tiled;

class ConveyerManager : public core::SingletonBase<ConveyerManager> {
 public:
  void InitLevelConveyerList();  // the board stands
  bool IsHasConveyer() const { return !m_conveyerList.empty(); }

  // The state is finished when all belts stand still again; at once when they don't move now: in a booster's
  // move, or while they move already.
  void StartConveyerAnimation(FSBase& state);
  void StartMatchCrush();  // what was carried may match, and pieces fall into what is empty

 private:
  struct Cell {
    Tiled* tiled;
    engine::Vec3 way;  // in which it carries things on
    engine::Ref<ConveyorBlockerMono> view;
  };
  using Belt = std::vector<Cell>;  // from its first cell to its last
  struct Hop {
    const Cell *from, *to;
  };
  struct Load {
    Blocker* piece = nullptr;
    std::vector<Blocker*> others;
  };
  struct Ride {
    BlockerRef blocker;
    engine::Vec3 from, to;
    bool isThroughDoor;
  };
  Belt FollowBelt(int guid);
  void ShowBelt(Belt& belt);
  std::vector<Hop> PlanHops() const;
  static bool CanLeave(Tiled& tiled, const std::vector<Hop>& hops);
  void OnChangeTiledData();
  static Load TakeLoad(Tiled& tiled);
  void PutLoad(const Load& load, const Cell& from, const Cell& to);
  bool MoveBlockers();  // one step; false once they have arrived
  void OnArrived();
  void RedrawSheets() const;

  std::vector<Belt> m_conveyerList;
  std::vector<Ride> m_rides;
  std::vector<engine::Ref<engine::Node>> m_cloneBlockers;  // pictures of what leaves through a door
  float m_time = 0;                                        // since the belts started
  FSBase* m_lastState = nullptr;
  Delay m_timer;  // while they move; a level that is left forgets it
};

}  // namespace board
