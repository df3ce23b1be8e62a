#pragma once
// What the player wears from now on, shown on his own head: a frame, a badge, or his name in a new style. It flies to
// his head at home, where that can be seen. Such a page is a line and a template around LookReward:
//
//   class UICtrlMergeFrameReward : public home::LookRewardOf<UICtrlMergeFrameReward> {};
//
//   UICtrlMergeFrameReward::OpenUI({.frameId = frame, .bgColor = kLeaf});
#include "engine/ui/Image.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UICtrlBase.h"

namespace home {

struct LookRewardData {
  int frameId = 0, nameStyleId = 0, badgeId = 0;  // one of them; the badge is worn already
  engine::Color bgColor;
};

struct UIViewLookReward : ui::UIViewBase {
  IMAGES(BgImg);
  NODES(Look);  // holds both, and flies
  NODES(HeadRoot);
  PARTS(UIItemName, ItemName);
  BUTTONS(EquipBtn);
};

class LookReward : public ui::Shows<LookRewardData> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool AndroidBackPressed() override { return true; }  // only by its button
  void Wear();
  UIViewLookReward& Parts() const { return static_cast<UIViewLookReward&>(*View()); }
  bool m_isFlying = false;
};

template <class TCtrl>
class LookRewardOf : public ui::UICtrlBase<TCtrl, UIViewLookReward, LookReward> {};

}  // namespace home
