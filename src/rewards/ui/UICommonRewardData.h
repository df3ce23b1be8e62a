#pragma once
// What a window with rewards shows.
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"
#include "rewards/RewardCheckManager.h"

namespace rewards {

struct UICommonRewardData {
  // --- the rewards: as they were given, or else those of a bundle that the player has ---
  RewardList RewardDataList;
  int RewardId = 0, RewardGroup = 1;
  RemovedRewards removed;

  // --- texts; 0: what the template says ---
  int TitleStrId = 0, ContentStrId = 0;
  std::string ContentValue;  // for "{0}" in the latter

  // --- how they come and go ---
  std::optional<engine::Vec3> BoxPos;  // in the world: where the box was tapped
  std::string BoxLook;                 // the box that was promised: sprites BoxLook_body and _lid
  int BoxLevel = 1;                    // which look it has
  int BoxTaps = 1;  // 0: it opens at once; only that of a track is hit so often until it breaks
  std::optional<engine::Color> BgColor;  // of the event, behind everything
  std::string ShowRewardShownEff;        // behind each item
  float EffectRootScale = 1;
  bool IsPlayRewardMoveEffect = true;  // they fly to where the player's stock is shown

  // --- twice as much for an advert ---
  std::string RewardVideoFromStr;                           // where it is offered; nowhere when empty
  std::function<RewardList()> DoubleRewardSucceedCallBack;  // gives its half

  std::function<void()> ClickClaimBtnCallBack;
};

}  // namespace rewards
