#pragma once
// Introduces the boosters of the cards before and after a level on their level, and gives one for an advert.
#include <functional>
#include <vector>

namespace engine {
class Node;
}

namespace boosters {

class PlayersPreBoosters {
 public:
  // Whether they are to be explained to the player now, who gets them by it.
  enum class Unlock { None, ByLevel, ByPurchase };
  static Unlock UnlockDue();
  // Points at one of the group. Answers by level::event::OnPreBoosterGuideShown.
  static void OpenGuide(engine::Node& group, engine::Node& booster, Unlock unlock);
  static std::vector<int> UnlockAll();  // and how many of each the player has then
  // One that was won with an advert: picks it, shows it, and calls back.
  static void ShowFreeBooster(std::function<void()> then);
  // Those that the player has chosen. One that an advert has brought waits for the next try.
  static void PutBack();
};

}  // namespace boosters
