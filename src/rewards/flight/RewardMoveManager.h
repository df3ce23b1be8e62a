#pragma once
// Flies rewards to where the player's stock of them is shown. Coins and diamonds spin there one by one and
// the counter climbs with each; others draw back a little and shoot into their place.
//
//   RewardMoveManager& flights = RewardMoveManager::Instance();
//   flights.StartMove({.ItemId = BoostProductId::Coin, .ItemNum = 250, .OriPos = slot->Position(),
//                      .parked = given});                    // which the player has when it has landed
//   co_await flights.StartMoveOneByOne(std::move(several));  // the last one first, until all are there
//
// What can't fly, because its picture or its item is missing, has landed at once. Main thread only.
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/base/Math.h"
#include "engine/loop/Task.h"
#include "rewards/RewardData.h"

namespace engine {
class Node;
}

namespace rewards {

enum class RewardMoveType {
  None,    // as its kind of item does
  Normal,  // back a little, and then straight ahead
  Rotate,  // spinning, several at once
  BezierBase,
  CustomBezier  // along handles that the caller gives
};

struct OneRewardMoveData {
  int ItemId = 0;
  int ItemNum = 0;                     // written on it
  engine::Vec3 OriPos;                 // in the world, like all positions here
  std::optional<engine::Vec3> TarPos;  // unless it says so, the RewardTarget for this item
  std::string IconSprite;              // in place of the catalogue's picture
  float ItemScale = 1;
  RewardMoveType MoveType = RewardMoveType::None;
  int FlyItemCount = 0;                 // pictures of it; 0: as many as usual
  bool IsShowAnimation = false;         // pops in before it leaves; nobody sets it yet
  float Delay = 0;                      // seconds before it does anything
  engine::Vec3 OriHandler, TarHandler;  // nobody sets these and the next yet
  float CustomBezierTime = 0.3f;
  RewardList parked = {};                              // what it stands for, as it was given
  std::function<void(int index)> SingleItemEndAction;  // one of the pictures has landed
  std::function<void()> EndAction;                     // all have
};

class RewardFlight;

class RewardMoveManager : public core::SingletonBase<RewardMoveManager> {
 public:
  RewardMoveManager();
  ~RewardMoveManager();
  void StartMove(OneRewardMoveData flight);
  using Started = std::function<void(size_t index)>;  // its slot can be cleared
  engine::Task<> StartMoveOneByOne(std::vector<OneRewardMoveData> flights, Started started = {});
  void OnStopAllMove();               // everything has landed now
  static engine::Node* MoveCanvas();  // over all windows
  bool IsMoving() const { return !m_flights.empty(); }
  int LandedOf(ItemType type) const;  // before the player has it: the counters show it already

 private:
  friend class RewardFlight;
  void OnFlightEnd(const RewardFlight* flight);
  std::vector<std::shared_ptr<RewardFlight>> m_flights;
};

namespace event {
using core::Event;
inline constexpr Event<ItemType> OnRewardItemStartMove{"OnRewardItemStartMove"};
inline constexpr Event<ItemType> OnOneRewardArriveHaveTrail{"OnOneRewardArriveHaveTrail"};
// What the counters show while coins and diamonds land: the player has them once all have.
inline constexpr Event<int> OnRefreshCoinCount{"OnRefreshCoinCount"};
inline constexpr Event<int> OnRefreshMiniBuildCount{"OnRefreshMiniBuildCount"};
inline constexpr Event<> AllRewardArrive{"AllRewardArrive"};  // nothing flies any more
}  // namespace event

}  // namespace rewards
