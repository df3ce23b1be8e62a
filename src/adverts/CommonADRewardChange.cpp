/*
 * Each fixed step moves a timer along the opacity curve and tints the picture and its shadow,
 * which is at most 0.6 as opaque for opacities up to 1. Near the end of the curve the next picture
 * is put in.
 */
#include "adverts/CommonADRewardChange.h"

#include "core/utils/Objects.h"
#include "engine/loop/Time.h"

namespace adverts {

constexpr const char* kPictures[] = {"ui_itemnumicon_samecolor", "ui_itemnumicon_area",
                                     "ui_itemnumicon_rocketline"};

void CommonADRewardChange::OnEnabled() {
  m_Index = 0;
  m_Timer = 0;
  ShowPicture();
}

void CommonADRewardChange::OnFixed() {
  const float before = m_Timer;
  m_Timer += engine::Time::StepLength();
  if (m_Timer >= CurveTime) {
    m_Timer = 0;
    return;
  }
  const float opacity = ChangeRewardCure.Evaluate(m_Timer);
  if (RewardImg) RewardImg->color = engine::Color(1, 1, 1, opacity);
  if (RewardShadowImg) RewardShadowImg->color = engine::Color(0, 0, 0, 0.6f * opacity);
  // True just on the step that crosses ChangeImageTime, so the picture moves on once per round.
  if (before >= ChangeImageTime || m_Timer < ChangeImageTime) return;
  m_Index = (m_Index + 1) % std::size(kPictures);
  ShowPicture();
}

void CommonADRewardChange::ShowPicture() {
  core::Utils::SetSprite(RewardImg, kPictures[m_Index]);
  core::Utils::SetSprite(RewardShadowImg, kPictures[m_Index]);
}

}  // namespace adverts
