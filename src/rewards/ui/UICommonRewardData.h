#pragma once
// What a window with rewards shows, and as what they were parked when they were given.
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"
#include "rewards/DelayRenderSettleDataBundle.h"
#include "rewards/RewardCheckManager.h"

namespace rewards {

struct UICommonRewardData {
  // --- the rewards: a list, or else those of a bundle ---
  RewardList RewardDataList;
  int RewardId = 0, RewardGroup = 1;
  RemovedRewards removed;
  bool IgnoreReplaceReward = false;

  // --- how they were given; a bundle is found by its id ---
  player::GainFrom GainFrom = player::GainFrom::Reward;
  std::string DelayRenderFromWayStr;
  bool NeedSyncReward = true;  // they were parked

  // --- texts; 0: what the template says ---
  int TitleStrId = 0, ContentStrId = 0;
  std::string ContentValue;  // for "{0}" in the latter

  // --- how they come and go ---
  std::optional<engine::Vec3> BoxPos;    // in the world: where the box was tapped
  int BoxLevel = 1, BoxTaps = 1;         // which look it has, and how often it is hit until it breaks
  std::optional<engine::Color> BgColor;  // of the event, behind everything
  std::string ShowRewardShownEff;        // behind each item
  float EffectRootScale = 1;
  bool IsPlayRewardMoveEffect = true;  // they fly to where the player's stock is shown

  // --- twice as much for an advert ---
  std::string RewardVideoFromStr;                     // where it is offered; nowhere when empty
  std::string DelayRenderDoubleFromWayStr;            // as what its half is given
  std::function<void()> DoubleRewardSucceedCallBack;  // gives it, parked

  std::function<void()> ClickClaimBtnCallBack;
};

}  // namespace rewards
