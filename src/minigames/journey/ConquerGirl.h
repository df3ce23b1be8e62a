#pragma once
// The girl of the journeys. She is a template, "ConquerGirl": drawn in drawings/journey_girl.svg, with her movements in
// motion/journey_girl.json. An event "Face" in these changes her face: one of the skins of her Skeleton.
//
//   girl->Play(SpineAniState::enHappy_Blink);       // she cheers, and then waits
#include "engine/motion/Skeleton.h"

namespace minigames {

enum class SpineAniState {
  enFail_Sad = 5,
  enWalk,
  enWalkDown,
  enWalkDown3_1,
  enFear,
  enAmazed,
  enFail_Cry,
  enThink,
  enInterested,
  enInterested_Idle,
  enSwimMove,
  enSwimIdle,
  enWalkUp,
  enWalkUp3_3,
  enInterested_Walk,
  enHappy_WalkHappy,
  enWalkHappy,
  enFly11_1,
  enJump10_2,
  enInterested_Blink,
  enBlink,
  enHappy_Blink,
  enGlacier_Torch,
  enGlacier_Sliding,
  enGlacier_Hoehead,
  enGlacier_Pickup,
  enGlacier_PickupIdle,
  enGlacier_PickupWalk,
  enGlacier_PickDown,
};

class ConquerGirl : public engine::Component {
 public:
  engine::Ref<engine::Skeleton> GirlSpineAnim;
  FIELDS(GirlSpineAnim)

  float Play(SpineAniState state);  // the length of what she does first

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void OnStateEvent(engine::SkeletonEvent event);
};

}  // namespace minigames
