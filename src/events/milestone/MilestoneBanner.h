#pragma once
// How far it is to the next prize of the milestone track, below the card of a level.
#include "home/banners/UICtrlBuffBanner.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct UIViewBuffBannerMilestone : ui::UIViewBase {
  IMAGES(gift);
  TEXTS(progressDescText, progressText);
  PARTS(ui::ProgressBar, progressBar);
};

class UICtrlBuffBannerMilestone : public ui::UICtrlBase<UICtrlBuffBannerMilestone, UIViewBuffBannerMilestone,
                                                        home::UICtrlBuffBannerActivityBase> {
  void OnShow() override;
  void ShowCount(int levels, int total);
};

}  // namespace events
