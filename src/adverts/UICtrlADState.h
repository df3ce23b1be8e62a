#pragma once
// "One moment": covers the screen while a film is on its way. When none comes in time it says so, and goes.
//
//   UICtrlADState::OpenUI({.IsOverTime = [] { return true; }, .OnGone = [] { ... }});
#include "ui/core/UICtrlBase.h"

namespace adverts {

enum class AdLoadingState { Loading, NoAd };

struct UIADStateData {
  AdLoadingState ADState = AdLoadingState::Loading;
  std::function<bool()> IsOverTime;  // asked after each wait; false: one is about to appear
  std::function<void()> OnGone;      // whatever ended it
};

struct UIViewADState : ui::UIViewBase {
  PARTS(engine::Animation, ChangeStateAni);
  NODES(Ring);
};

class UICtrlADState : public ui::UICtrlBase<UICtrlADState, UIViewADState, ui::Shows<UIADStateData>> {
 public:
  void OnShow() override { OnChangeState(m_data.ADState); }
  void Tick() override;
  void OnEnd() override;
  bool AndroidBackPressed() override { return true; }  // there is nothing to do but wait
  std::string_view OpenClip() const override { return {}; }
  void OnChangeState(AdLoadingState state);

 private:
  enum class StateProGress { CountDown, ChangeState, NoADCountDown };
  void ChangeMainProgress(StateProGress progress);
  StateProGress m_mainProgress = StateProGress::CountDown;
  float m_mainTimer = 0, m_changeADClipLength = 0;
};

}  // namespace adverts
