#pragma once
// On a button for a film that may bring one of several boosters: shows them in turn, each fading in and out.
#include "engine/motion/Curve.h"
#include "engine/ui/Image.h"

namespace adverts {

class CommonADRewardChange final : public engine::Component {
 public:
  engine::Curve ChangeRewardCure;  // opacity by time
  // Seconds: of one picture, and when the next one takes its place.
  float CurveTime = 2, ChangeImageTime = 1.95f;
  engine::Ref<engine::Image> RewardImg, RewardShadowImg;
  FIELDS(ChangeRewardCure, CurveTime, ChangeImageTime, RewardImg, RewardShadowImg)
  void OnEnabled() override;
  void OnFixed() override;

 private:
  void ShowPicture();
  size_t m_Index = 0;
  float m_Timer = 0;
};

}  // namespace adverts
