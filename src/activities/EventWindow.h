#pragma once
// What the pages of all events have in common: how much time is left, and a question before the player leaves
// what is worth nothing afterwards. A page with a game of its own:
//
//   struct UIViewTempleDigging : UIViewEventWindow { PARTS(UIItemTempleDiggingChamber, Chamber1); };
//   class UICtrlTempleDigging
//       : public EventWindowOf<UICtrlTempleDigging, TempleDiggingManager, UIViewTempleDigging> {
//     void OnShow() override { ShowClock(TempleDiggingManager::Instance().RemainTime()); ... }
//   };
//
// What it spends, the event tells by TokensLeft(): then the page comes once more when the time is over. It may be
// closed at any time, also while something moves: what was won belongs to the player before it is seen.
//
// The rules behind its "?" are a line, and a template that uses "EventRules": pictures with a line each.
//
//   class UICtrlTempleDiggingInstruction : public EventRulesOf<UICtrlTempleDiggingInstruction> {};
#include "activities/ActivityManagerBase.h"
#include "ui/core/UICtrlBaseClock.h"

namespace activities {

struct UIViewEventWindow : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn);
  NODES(ClockRootTransform);
};

class EventWindow : public ui::UICtrlBaseClock {
 public:
  void OnClickClose() override { LeaveFor({}); }

 protected:
  void LeaveFor(std::function<void()> next);                      // what its buttons lead to
  virtual ActivityManagerBase* Event() const { return nullptr; }  // null: it has no times
  void ShowClock(double seconds);                                 // none below 0
  virtual double TimeOnClock() const;                             // by now: its event's, unless it shows another

 private:
  void OnTimeKnown();
  void OnRunChanged(int activityId);
  int m_run = 0;  // of its event, that it shows
};

template <class TCtrl, class TManager, class TView, class TBase = EventWindow>
class EventWindowOf : public ui::UICtrlBase<TCtrl, TView, TBase> {
 protected:
  ActivityManagerBase* Event() const final {
    if constexpr (std::is_base_of_v<ActivityManagerBase, TManager>) return &TManager::Instance();
    return nullptr;
  }
};

struct UIViewEventRules : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBgBtn);
};
template <class TCtrl>
using EventRulesOf = ui::UICtrlBase<TCtrl, UIViewEventRules>;

}  // namespace activities
