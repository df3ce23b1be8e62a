#pragma once
// The base of small bubbles that point at something: they stand beside it, keep inside the screen, grow out
// of their arrow and go with the next touch elsewhere.
//
//   struct UIViewTeamTips : UIViewTips { TEXTS(Hint); };
//   class UICtrlTeamTips
//       : public UICtrlBase<UICtrlTeamTips, UIViewTeamTips, Shows<TeamTipsData, UITipsBase>> {
//     void OnShow() override { uiview->Hint->SetString(m_data.hint), PlaceAt(m_data); }
//   };
//
// The template's "Card" is the tip of the arrow: it is moved to the target, and the bubble lies beside it.
#include "ui/core/IUICtrlBase.h"
#include "ui/core/UIViewBase.h"

namespace ui {

enum class EArrowDirection { Up = 0, Down = 1 };  // it points up: the bubble lies below its target

struct UITipsBaseData {
  engine::Ref<engine::RectTransform> AttachRect;  // the target
  engine::Ref<engine::RectTransform> LimitRect;   // that the bubble stays inside; the screen without one
  EArrowDirection ArrowDirection = EArrowDirection::Up;  // where there is room
  float ArrowLength = 50;                                // between the target and the bubble
};

struct UIViewTips : UIViewBase {
  PARTS(engine::RectTransform, Card, ViewRect, ArrowUp, ArrowDown);
};

class UITipsBase : public IUICtrlBase {
 public:
  void Tick() override;
  bool AndroidBackPressed() override;
  std::string_view OpenClip() const override { return "ui_anim_UITipsViewExample_open"; }
  // A touch of the target has just closed its bubble: the same touch must not open it again.
  static bool WasClosedBy(const UITipsBaseData& data);

 protected:
  void PlaceAt(const UITipsBaseData& data);  // in the middle without a target

 private:
  void Place();
  UIViewTips& Tips() const { return static_cast<UIViewTips&>(*View()); }
  UITipsBaseData m_place;
  engine::Vec2 m_size;  // of the bubble as it was placed
  bool m_hasTarget = false;
  bool m_isTapOver = false;  // the one that opened it: steps may see it later than its button
};

}  // namespace ui
