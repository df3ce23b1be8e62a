/*
 * Places, moves and resets one head in the layer that all heads of a page share. Targets are given
 * as a node and a spot in that node's own coordinates, and are converted into the layer's, with a
 * scale that matches the node's size. The tweens take the head's node as their target, and Recycle
 * relies on that to stop them before the head is given back.
 */
#include "events/gemquest/UIItemAbyssalHead.h"

#include <cmath>
#include <numbers>

#include "engine/ui/RectTransform.h"
#include "events/gemquest/AbyssalGemQuestManager.h"
#include "player/User.h"
#include "ui/core/GUIManager.h"

namespace events {

using engine::RectTransform;
using engine::Vec2;

UIItemAbyssalHead* UIItemAbyssalHead::OpenHead(engine::Node* parent) {
  auto* head = ui::GUIManager::Instance().AddUIItem<UIItemAbyssalHead>(parent);
  if (head) head->Open();
  return head;
}

void UIItemAbyssalHead::SetHead(int slot) {
  // The last slot is the player himself, and the lists of random icons are not read for him.
  if (SetIsSelf(slot == AbyssalGemQuestManager::kHeads - 1)) return;
  const player::User& user = player::User::Instance();
  const auto at = [slot](const std::vector<int>& ids) {
    // A slot outside its list gives id 0, so lists that are short or still empty do no harm.
    return slot >= 0 && size_t(slot) < ids.size() ? ids[size_t(slot)] : 0;
  };
  SetHeadIcon(at(user.AbyssalGemQuest_RandomHeadIDList));
  SetFrameIcon(at(user.AbyssalGemQuest_RandomFrameIDList), false);
  SetAvatarBadgeIcon(at(user.AbyssalGemQuest_RandomBadgeIDList));
}

float UIItemAbyssalHead::ScaleAt(const engine::Node& point) const {
  // Gives the head the size in the world that the point has: a point at 0.6 under a layer at 1.5
  // needs a local scale of 0.4. Only x is read, so scales are taken to be uniform.
  return point.WorldScale().x / GetNode().Parent()->WorldScale().x;
}

void UIItemAbyssalHead::StandAt(const engine::Node& point, Vec2 spot) {
  const engine::Vec3 place = GetNode().Parent()->ToLocal(point.ToWorld(spot));
  RectTransform::Ensure(GetNode()).SetAnchoredPosition({place.x, place.y});
  GetNode().SetLocalScale(ScaleAt(point));
}

// In an arch, however near it is; stretched in the air, and squashed as it lands.
engine::Tween UIItemAbyssalHead::JumpToTargetPoint(const engine::Node& point, Vec2 spot) {
  constexpr float kArch = 150, kStretch = 0.22f;
  engine::Node& node = GetNode();
  RectTransform& place = RectTransform::Ensure(node);
  const engine::Vec3 end = node.Parent()->ToLocal(point.ToWorld(spot));
  const Vec2 from = place.GetAnchoredPosition(), to{end.x, end.y};
  // Both control points of the curve lie at this height, which the head itself doesn't reach:
  // between two spots at height 0 it peaks at 112.5, three quarters of 150.
  const float top = std::max(from.y, to.y) + kArch, scale = node.LocalScale().x, endScale = ScaleAt(point);
  const auto fly = [&node, &place, from, to, top, scale, endScale](float t) {
    const float s = 1 - t, size = scale * s + endScale * t;
    // At a quarter of the way the head is 1.22 times as tall, at three quarters 0.78 times. The
    // sine is zero at the end, so it lands at exactly endScale.
    const float stretch = kStretch * std::sin(t * 2 * std::numbers::pi_v<float>);  // up, then down
    place.SetAnchoredPosition(s * s * s * from + 3 * s * s * t * Vec2{from.x, top} +
                              3 * s * t * t * Vec2{to.x, top} + t * t * t * to);
    node.SetLocalScale({size * (1 - stretch * 0.6f), size * (1 + stretch), 1});
  };
  return engine::TweenFloat(0, 1, kJump, fly).SetEase(engine::Ease::Linear).SetTarget(&node);
}

void UIItemAbyssalHead::Float(const engine::Node& point) {
  constexpr float kComesUp = 0.35f, kWave = 1.1f, kHeight = 12, kTilt = 7, kSize = 0.62f;
  engine::Node& node = GetNode();
  // Used for the position; the scale it sets is overwritten just below, and the head grows to
  // kSize instead.
  StandAt(point);
  const Vec2 place = RectTransform::Ensure(node).GetAnchoredPosition();
  Ring.SetActive(true);
  node.SetLocalScale(0);
  node.SetLocalAngle(-kTilt);
  engine::TweenScale(&node, kSize, kComesUp).SetEase(engine::Ease::OutBack).SetTarget(&node);
  engine::TweenAnchored(&node, place + Vec2{0, kHeight}, kWave)
      .SetEase(engine::Ease::InOutSine)
      .SetLoops(-1, engine::LoopType::Yoyo)
      .SetTarget(&node);
  // A tilt takes 1.65 seconds against 1.1 for a rise, so the two drift apart and the bobbing looks
  // less regular. Both loop without end until Recycle kills them.
  engine::TweenTurn(&node, kTilt, kWave * 1.5f)
      .SetEase(engine::Ease::InOutSine)
      .SetLoops(-1, engine::LoopType::Yoyo)
      .SetTarget(&node);
}

void UIItemAbyssalHead::Recycle(float delay) {
  Ring.SetActive(false);
  // Killed before the resets, or a running tween would write its own angle and scale over them.
  // The resets happen at once, even with a delay.
  engine::KillTweens(&GetNode());
  GetNode().SetLocalAngle(0);
  GetNode().SetLocalScale(1);
  UIItemCommonHead::Recycle(delay);
}

}  // namespace events
