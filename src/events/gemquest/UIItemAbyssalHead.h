#pragma once
// A player of the gem quest's field, who can jump from pillar to pillar. All heads of a page lie in one layer above
// the pillars; where they stand is a spot beside a point of a pillar, and as large as that.
//
//   auto* head = UIItemAbyssalHead::OpenHead(uiview->HeadRoot.Get());
//   head->SetHead(slot);
//   head->StandAt(*pillar.PlayerHeadPoint);
//   head->JumpToTargetPoint(*next.PlayerHeadPoint);
#include "engine/motion/Tween.h"
#include "home/profile/UIItemCommonHead.h"

namespace events {

class UIItemAbyssalHead : public home::UIItemCommonHead {
 public:
  static constexpr float kJump = 0.42f;  // seconds
  static UIItemAbyssalHead* OpenHead(engine::Node* parent);
  void SetHead(int slot);  // of the field; the last one is the player's
  void StandAt(const engine::Node& point, engine::Vec2 spot = {});
  engine::Tween JumpToTargetPoint(const engine::Node& point, engine::Vec2 spot = {});
  void Float(const engine::Node& point);  // comes up from the water there, in a ring
  void Recycle(float delay = 0) override;
  NODES(Ring);

 private:
  float ScaleAt(const engine::Node& point) const;
};

}  // namespace events
