#pragma once
// Lies over home while the icons gather what the last level has brought; a tap ends that at once.
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewCollectAnimMask : ui::UIViewBase {
  BUTTONS(Mask_obj);
};

class UICtrlCollectAnimMask : public ui::UICtrlBase<UICtrlCollectAnimMask, UIViewCollectAnimMask> {
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override;
  bool TakesTaps() const override { return true; }
};

namespace event {
inline constexpr core::Event<> OnCollectIconAnimStart{"OnCollectIconAnimStart"};
inline constexpr core::Event<> OnClickCollectAniMaskBtn{"OnClickCollectAniMaskBtn"};  // it is to end at once
inline constexpr core::Event<> OnCollectIconOver{"OnCollectIconOver"};
}  // namespace event

}  // namespace home
