#pragma once
// The pop-ups that introduce events: from which level on one is open, or when its next round begins.
//
//   class UICtrlMerge2Preview : public EventPreviewOf<UICtrlMerge2Preview> {
//    public:
//     UICtrlMerge2Preview() : UICtrlBase(kMergeRush, kOpensAtLevelText) {}
//   };
//
// with a template that uses "EventPreview".
#include "ui/core/UICtrlBaseClock.h"
#include "ui/widgets/HotfixController.h"

namespace home {

struct EventPreviewCard : ui::PartGroup {
  BUTTONS(bgBtn, closeBtn, okBtn);
  TEXTS(descText);
  PARTS(engine::RectTransform, clockRoot);
};

class EventPreview : public ui::UICtrlBaseClock {
 public:
  EventPreview(int activity, int unlockText) : m_activity(activity), m_unlockText(unlockText) {}

 protected:
  // Where its parts lie, in the look of the event's next round.
  virtual engine::Node& MakeCard(const std::string& theme);

 private:
  void InitCtrl() override;
  void OnShow() override;
  bool AndroidBackPressed() override;
  void OnRemainTimeEnd();

  const int m_activity, m_unlockText;
  EventPreviewCard m_card;
};

template <class TCtrl, class TView = ui::UIViewBase>
using EventPreviewOf = ui::UICtrlBase<TCtrl, TView, EventPreview>;

class UICtrlMerge2Preview : public EventPreviewOf<UICtrlMerge2Preview> {
 public:
  UICtrlMerge2Preview() : UICtrlBase(40, 23985) {}
};
class UICtrlMerge3Preview : public EventPreviewOf<UICtrlMerge3Preview> {
 public:
  UICtrlMerge3Preview() : UICtrlBase(50, 23986) {}
};
class UICtrlMerge5Preview : public EventPreviewOf<UICtrlMerge5Preview> {
 public:
  UICtrlMerge5Preview() : UICtrlBase(63, 24468) {}
};

// Has a card of its own for each look.
struct UIViewMerge4Preview : ui::UIViewBase {
  PARTS(engine::RectTransform, previewRootTrans);
};
class UICtrlMerge4Preview : public EventPreviewOf<UICtrlMerge4Preview, UIViewMerge4Preview> {
 public:
  UICtrlMerge4Preview() : UICtrlBase(61, 23985) {}

 private:
  engine::Node& MakeCard(const std::string& theme) override;
  void OnEnd() override { m_frame.Release(); }
  assets::EntityObject m_frame;
};

}  // namespace home
