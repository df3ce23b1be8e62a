#pragma once
// The page of an event: how far it is to what comes next, how long there is time for it, and a button that
// leads on. The event's manager says where the player stands:
//
//   EventProgress PinataManager::Progress() const {
//     return {.cur = wins, .total = needed, .remainTime = RemainTime()};
//   }
//   class UICtrlPinataMain : public EventPageOf<UICtrlPinataMain, PinataManager> {};
//
// with a template of that name: "BuffCard" is the card alone, the event's picture goes over it. A page that has a
// game of its own is an EventWindow.
#include "activities/EventProgress.h"
#include "activities/EventWindow.h"
#include "engine/motion/Skeleton.h"
#include "storage/StorageModule.h"
#include "ui/guides/EnGuideType.h"
#include "ui/widgets/progress/ProgressBar.h"
#include "ui/widgets/UIStateHandle.h"

namespace activities {

// "EventStageStateHandle" in templates.
class EventStageStateHandle : public ui::UIStateHandle<EventStageState> {};

struct EventStageMark : ui::PartGroup {
  TEXTS(stageText_green, stageText_yellow);  // the same words for two looks
  PARTS(EventStageStateHandle, stateHandler);
};

struct UIViewEventPage : UIViewEventWindow {
  CLOSE_BUTTONS(BackBgBtn);
  BUTTONS(ContinueBtn);  // plays
  TEXTS(DescText, ProgressText);
  PARTS(ui::ProgressBar, ProgressBar);
  NUMBER(DescTextId, 23978);     // "{0} more …"
  NUMBER(ReachedDescTextId, 0);  // in place of that once it is reached
  NUMBER(ReachedTextId, 0);      // and of "3/3" on the bar
};

// With a figure that holds the next prize, and a mark for each stage: a template that uses "TrackPage".
struct UIViewTrackPage : UIViewEventPage {
  PARTS(engine::Skeleton, Figure);
  LIST_OF(EventStageMark, stageList);
};

class EventPage : public EventWindow {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;

 protected:
  virtual EventProgress Progress() const = 0;
  virtual void OnProgressSeen() {}
  virtual std::string Text(const EventProgress& progress) const;  // what is still to do
  virtual void OnBarMoves() {}
  // Points at the button that tells more, the first time that there is something to be done.
  void ExplainOnce(storage::StorageField<bool>& isExplained, ui::EnGuideType type, int text,
                   engine::Node& button) const;

 private:
  UIViewEventPage& Parts() const { return static_cast<UIViewEventPage&>(*View()); }
  double TimeOnClock() const override { return Progress().remainTime; }  // of a buff that was earned, too
  bool IsOver(const EventProgress& progress) const;
  void OnTimeIsCertain();
  void OnCount(float value);
  bool m_isOver = false;  // as it says
};

template <class TCtrl, class TManager, class TView = UIViewEventPage>
class EventPageOf : public EventWindowOf<TCtrl, TManager, TView, EventPage> {
 protected:
  EventProgress Progress() const final { return TManager::Instance().Progress(); }
  void OnProgressSeen() final {
    if constexpr (requires { TManager::Instance().OnProgressSeen(); }) TManager::Instance().OnProgressSeen();
  }
};

}  // namespace activities
