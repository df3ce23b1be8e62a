#pragma once
// By how much levels bring more, on the icon of the merging event that they bring it to. It comes there as the news of
// it lands.
#include "ui/core/UICtrlBase.h"

namespace activities {

struct UIViewMergeBoostBadge : ui::UIViewBase {
  IMAGES(MergeBoostBadge_img);
};

class UICtrlMergeBoostBadge : public ui::UICtrlBase<UICtrlMergeBoostBadge, UIViewMergeBoostBadge> {
  void RegisterEvent() override;
  void OnShow() override { RefreshBoostBadge(); }
  void Tick() override;
  bool AndroidBackPressed() override { return false; }
  bool TakesTaps() const override { return true; }

  void OnMergeBoostStateChanged(bool) { RefreshBoostBadge(); }
  void RefreshBoostBadge();
  void PlayBoostArriveEffect();
  engine::Node* Host() const;        // the icon; null while it isn't there
  engine::Ref<engine::Node> m_icon;  // that it is seen on
  float m_untilLook = 0;             // seconds until it asks again which one that is
  bool m_isPending = false;          // the news is still to be seen
};

}  // namespace activities
