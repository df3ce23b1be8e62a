#pragma once
// The prize of a track: a figure that is tapped until it breaks. Each hit tears it further and lets one of
// its prizes be seen; then they all fly out, and a tap takes them. A window is a line and a template:
//
//   class UICtrlPinataReward
//       : public rewards::RewardWindowOf<UICtrlPinataReward, UIViewTrackReward, TrackReward> {};
#include "activities/ForEvents.h"
#include "engine/motion/Skeleton.h"
#include "rewards/ui/RewardWindow.h"

namespace activities {

struct UIViewTrackReward : rewards::UIViewReward {
  BUTTONS(tapBtn);                                              // the whole page
  NODES(clickEffectBackRoot, clickEffectFrontRoot, breakRoot);  // what bursts with a hit, and at the end
  NODES(clickRewardRoot);                                       // where a hit lets a prize be seen
  PARTS(engine::Skeleton, dogSpine);
  LIST_OF(engine::Node, Tears);  // one more after each hit
  NUMBER(StartAudio, 0);
  NUMBER(HitAudio, 0);
  NUMBER(BreakAudio, 0);
};

class TrackReward : public rewards::RewardWindow {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return OnTap(), true; }

 private:
  engine::Task<> OpenBox(engine::CancelToken shown) override;
  UIViewTrackReward& Figure() const { return static_cast<UIViewTrackReward&>(*View()); }
  void OnTap();
  void Hit();
  void ShowOnePrize();

  int m_taps = 0;
  double m_lastTap = 0;
  std::vector<rewards::RewardData> m_toShow;  // each once before any comes again
};

}  // namespace activities
