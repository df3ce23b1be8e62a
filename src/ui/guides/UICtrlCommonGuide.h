#pragma once
// The window of a guide's step: the screen darkens around the target, a hand or an arrow points at it, and a
// bubble says what it is good for. Opened by CommonGuideHelper.
#include "ui/core/UICtrlBase.h"
#include "ui/guides/CommonGuideData.h"
#include "ui/guides/GuideBackdrop.h"
#include "ui/guides/GuideHand.h"

namespace ui {

struct UIViewCommonGuide : UIViewBase {
  PARTS(GuideBackdrop, BlackBg, SkipGround);
  PARTS(GuideHand, MonsterClickHand_Obj);
  PARTS(engine::RectTransform, Arrow, DialogGroupRect);
  BUTTONS(AlternativeBtn, SkipBtn, FullScreenSkipBtn);
  TEXTS(ContentText);
  PARTS(engine::CanvasGroup, Continue_obj);
  NODES(Corner_obj);
};

class UICtrlCommonGuide : public UICtrlBase<UICtrlCommonGuide, UIViewCommonGuide,
                                            Shows<std::shared_ptr<OneStepCommonGuideData>>> {
 public:
  const Data& Step() const { return m_data; }
  // Seen, so that the page below waits for it. Before that he still looks around, and may go.
  static bool IsShowing(const Data& step);
  static bool IsShowing(EnGuideType type);
  bool IsOnText(engine::Vec2 screen) const;  // or on the friend who says it
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnNewScreen() override;
  void OnEnd() override;
  bool AndroidBackPressed() override;  // skips, where there is a way to

 private:
  void OnSkip();
  void OnTargetPressed();
  void OnDownBeside(engine::PointerEvent event) { m_besideAt = event.position; }
  void OnTapBeside();
  GUIButton* ButtonBelow(engine::Vec2 screen) const;
  void ListenToTarget();
  void EndWhenCovered();
  void Place(const engine::Rect& target);
  void Arrange(const engine::Rect& target, const std::vector<engine::Rect>& holes);
  void ChooseHandSide(const engine::Rect& target);
  void PlaceSkip(const engine::Rect& target);
  void PlaceDialog(const engine::Rect& lit);
  void PlaceArrow(const engine::Rect& target);
  void MoveHand(const engine::Rect& target);
  engine::Rect m_target;                      // where it was seen last
  std::optional<engine::Vec2> m_arrangedFor;  // its middle then
  engine::Vec2 m_tip;                         // of the hand that taps
  float m_handAngle = 0;
  double m_freeAt = 0;              // when nothing lay over the target
  engine::Ref<GUIButton> m_button;  // that a tap on the target presses
  int m_tapsBeside = 0;
  engine::Vec2 m_besideAt;  // the last of them
};

}  // namespace ui
