#pragma once
// Rewards that pop up where they were won, one after the other, tell how many they are, and are gone: for
// what needs no window. Several groups may be under way.
//
//   SimpleRewardManager::Instance().PlayRewardEff({.items = {{given.front(), chest->Position()}}});
#include <functional>
#include <memory>
#include <vector>

#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "rewards/ui/GUIItemNum.h"

namespace rewards {

struct SimpleReward {
  RewardData reward;
  engine::Vec3 position;  // in the world
  float scale = 1;
};

struct SimpleRewardGroup {
  std::vector<SimpleReward> items;
  // Nobody sets these two yet.
  bool playAudio = true;
  float appendInterval = 0;  // seconds more before each but the first

  std::function<void()> ended;  // the last has gone
};

class SimpleRewardManager : public core::SingletonBase<SimpleRewardManager> {
 public:
  void PlayRewardEff(SimpleRewardGroup group);

  // --- the game doesn't call these yet ---
  void StopRewardEff();  // all are gone now, and the player has them

 private:
  struct Playing : SimpleRewardGroup {
    std::vector<engine::Ref<GUIItemNum>> widgets;
    bool hasEnded = false;
  };
  static engine::Task<> Play(std::shared_ptr<Playing> group);
  static void ShowItem(Playing& group, const SimpleReward& item);
  void End(const std::shared_ptr<Playing>& group);
  std::vector<std::shared_ptr<Playing>> m_groups;
};

}  // namespace rewards
