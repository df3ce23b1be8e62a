#pragma once
// How is the game? Five stars light up once, as a stroke over them would do, until the player strokes. Whoever gives
// all five is led on to the phone's review sheet.
#include "ui/core/UICtrlBase.h"

namespace home {

struct PraiseData {
  std::string ShowTiming;  // what the player has reached, for reports
};

struct PraiseStar : ui::PartGroup {
  NODES(Full);
};

struct UIViewPraise : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBackBtn, CloseBtn);
  BUTTONS(SubmitBtn);
  NODES(DisableSubmitBtnObj);                   // in its place, until there is something to submit
  PARTS(engine::RectTransform, InductionArea);  // hears the stroke
  LIST_OF(PraiseStar, stars);                   // each is lit by what is to the right of its position
  PARTS(engine::RectTransform, finger);
  NUMBER(speed, 5);
  NUMBER(fingerSlideCount, 3);
};

class UICtrlPraise : public ui::UICtrlBase<UICtrlPraise, UIViewPraise, ui::Shows<PraiseData>> {
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;

  void MoveFinger();
  void EndDemonstration();
  void OnEnterStars(engine::PointerEvent pointer);
  void OnStroke(engine::PointerEvent pointer) { LightTo(pointer.position); }
  void StopFollowing(engine::PointerEvent) { m_onlyMove = false; }
  void LightTo(engine::Vec2 screen);
  void Light(float x);
  void OnSubmit();

  bool m_ifShowMove = true;  // the finger shows how
  bool m_onlyMove = false;   // a pointer is over the stars, and no drag tells of it
  int m_slideCount = 0, m_starCount = 0;
  engine::Vec2 m_curPos;
};

}  // namespace home
