#pragma once
// Presents the frame or the name style that an event has as its last prize, on the player's own head or name.
// Then it flies to its place in the event's window.
//
//   UICtrlSpecialHeadFramePreview::OpenUI({.previewResId = 10011, .previewTarget = slot}, [this] {
//   NextStep(); });
#include "engine/ui/CanvasGroup.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UICtrlBase.h"

namespace home {

class UIItemCommonHead;

enum class PreviewType { HeadFrame, NameStyle };

struct SpecialHeadFramePreviewData {
  PreviewType previewType = PreviewType::HeadFrame;
  int previewResId = 0;  // of the frame or the name style
  engine::Ref<engine::Node> previewTarget;
  int previewTitleId = 0, previewSubTitleId = 0, previewDescriptionId = 0;  // texts
  float previewEndScale = 1;
  bool needFlyOnClose = true;
};

struct UIViewSpecialHeadFramePreview : ui::UIViewBase {
  PARTS(engine::CanvasGroup, RootCanvasGroup);
  NODES(DynamicRoot);  // of what flies, outside the rest
  NODES(EffectRoot, HeadFrameRoot);
  PARTS(UIItemName, ItemName);
  TEXTS(TitleText, SubTitleText, DescriptionText);
  BUTTONS(ContinueButton);
  NUMBER(HeadFrameFlyTime, 0.6f);
};

class UICtrlSpecialHeadFramePreview
    : public ui::UICtrlBase<UICtrlSpecialHeadFramePreview, UIViewSpecialHeadFramePreview,
                            ui::Shows<SpecialHeadFramePreviewData>> {
 public:
  static bool IsTweening();  // what it shows is on its way

  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override;
  void OnEnd() override;
  bool AndroidBackPressed() override;

 private:
  void ShowDecoration();
  void Fly();
  void EndFlight();
  engine::Node* Decoration() const;
  bool m_isTweening = false;
  engine::Ref<UIItemCommonHead> m_head;
};

namespace event {
// The boards of merging games point nothing out meanwhile.
inline constexpr core::Event<bool> SetCanMerge3Tips{"SetCanMerge3Tips"};  // nobody listens
inline constexpr core::Event<bool, int> SetCanMerge4Tips{
    "SetCanMerge4Tips"};  // and how many more or fewer wait; nobody listens
inline constexpr core::Event<bool> SetCanMergeRushTips{"SetCanMergeRushTips"};              // nobody listens
inline constexpr core::Event<> OnForceCloseCommonRewardPop{"OnForceCloseCommonRewardPop"};  // nobody listens
}  // namespace event

}  // namespace home
