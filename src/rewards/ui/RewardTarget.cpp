#include "rewards/ui/RewardTarget.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "rewards/flight/RewardMoveManager.h"

namespace rewards {

static std::vector<RewardTarget*>& Shown() {
  static std::vector<RewardTarget*> all;
  return all;
}

const RewardTarget* RewardTarget::Find(ItemType type) {
  const RewardTarget* forOthers = nullptr;
  for (auto at = Shown().rbegin(); at != Shown().rend(); ++at) {
    const auto& types = (*at)->ItemTypes;
    if (std::find(types.begin(), types.end(), type) != types.end()) return *at;
    if (types.empty() && !forOthers) forOthers = *at;
  }
  return forOthers;
}

void RewardTarget::OnCreated() { m_scale = GetNode().LocalScale(); }

void RewardTarget::OnEnabled() {
  Shown().push_back(this);
  core::EventDispatcher::AddListener(event::OnOneRewardArriveHaveTrail,
                                     engine::On<&RewardTarget::OnRewardArrive>(this));
}

void RewardTarget::OnDisabled() {
  std::erase(Shown(), this);
  core::EventDispatcher::RemoveListener(event::OnOneRewardArriveHaveTrail,
                                        engine::On<&RewardTarget::OnRewardArrive>(this));
}

void RewardTarget::OnRewardArrive(ItemType type) {
  if (Find(type) != this) return;
  GetNode().SetLocalScale(m_scale * 1.16f);
  engine::TweenScale(&GetNode(), m_scale, 0.2f).SetEase(engine::Ease::OutBack);
}

}  // namespace rewards
