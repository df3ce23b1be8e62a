#include "activities/EventWindow.h"

#include <algorithm>

#include "activities/LeavesWithItsEvent.h"
#include "activities/NoneLeft.h"
#include "config/GameTable.h"
#include "player/UserEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace activities {

// Not from under another window: the player may be paying there.
static engine::Task<> LeaveOnceInFront(engine::Ref<ui::IUICtrlBase> page, std::function<bool()> hasMoreToDo) {
  const auto isInFront = [page, hasMoreToDo] {
    if (!page || !page->IsActive()) return true;
    const ui::UIViewBase* view = page->View();
    if (ui::CommonGuideHelper::IsOn(*view)) {  // what it teaches ends with the event
      if (hasMoreToDo && hasMoreToDo()) return false;
      ui::CommonGuideHelper::OnTargetIsGone();
    }
    return page->TakesTaps() && ui::IsInFront(*view);
  };
  co_await engine::Until(isInFront);
  if (!page || !page->IsActive() || (hasMoreToDo && hasMoreToDo())) co_return;
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kIsOverText));
  page->OnClickClose();
}

std::function<void()> LeavesWithItsEvent(ui::IUICtrlBase& page, std::function<bool()> hasMoreToDo) {
  if (page.IsChildUI) return {};
  return [page = engine::Ref(&page), hasMoreToDo = std::move(hasMoreToDo)] {
    LeaveOnceInFront(page, hasMoreToDo).Start();
  };
}

// Each page is shown more than once.
void EventWindow::ShowClock(double seconds) {
  if (Event()) m_run = ActivityRecord(Event()->Def.ActivityID).OpenLoop();
  const auto onRunChanged = ui::On<&EventWindow::OnRunChanged>(this);
  for (const auto& changed : {event::OnActivityClosed, event::OnActivityOpened}) {
    RemoveEvent(changed, onRunChanged);
    AddEvent(changed, onRunChanged);
  }
  auto& place = static_cast<UIViewEventWindow&>(*View()).ClockRootTransform;
  if (seconds < 0 || !place) return;
  const auto stays = [this] { return Event() && (Event()->IsPageKept() || Event()->TokensLeft().count > 0); };
  ReleaseCommonClock();  // its end belongs to this showing
  const auto onEnd = [page = engine::Ref(this),
                      leave = seconds > 0 ? LeavesWithItsEvent(*this, stays) : nullptr] {
    const EventTokens tokens = page && page->Event() ? page->Event()->TokensLeft() : EventTokens();
    if (tokens.count > 0 && tokens.leaveText > 0) TellToUseTheRest();
    if (leave) leave();
  };
  InitCommonClock(place.Get(), seconds, "CommonActivityClock", onEnd);
  const auto onTimeKnown = ui::On<&EventWindow::OnTimeKnown>(this);
  RemoveEvent(player::event::OnAppTimeUpdateSuccess, onTimeKnown);
  AddEvent(player::event::OnAppTimeUpdateSuccess, onTimeKnown);
}

// The game was away, perhaps for hours in which the clock stood still; or he was in the store, and has bought what this
// page sells: then it stays.
void EventWindow::OnTimeKnown() {
  constexpr double kAtOnce = 0.01;
  const double left = TimeOnClock();
  const bool isKept = Event() ? Event()->IsPageKept() : left <= 0;
  if (!isKept) RefreshCommonClock(std::max(left, kAtOnce));
}

double EventWindow::TimeOnClock() const { return Event() ? Event()->RemainTime() : -1; }

// What it shows belongs to the run that is over, unless it came by itself as this one began. One that has ended before its
// time has shown its end, and one that ended on this page is about to.
void EventWindow::OnRunChanged(int activityId) {
  if (!Event() || Event()->Def.ActivityID != activityId || IsChildUI) return;
  const bool isOn = Event()->State() == ActivityState::ON;
  const auto leave = LeavesWithItsEvent(*this);
  const bool isOver = Event()->RemainTime() <= 0 && !Event()->IsPageKept();
  if (isOn ? m_run != ActivityRecord(Event()->Def.ActivityID).OpenLoop() : isOver) leave();
}

// A step of the guide that lies over the page is done first.
void EventWindow::LeaveFor(std::function<void()> next) {
  if (ui::CommonGuideHelper::IsOn(*View())) return;
  const auto leave = [page = engine::Ref(this), next = std::move(next)] {
    if (!page) return;
    ActivityManagerBase* event = page->Event();
    next ? page->Answer(next) : page->Destroy();
    if (event) event->GiveUpTokens();
  };
  const bool isLast = Event() && Event()->IsSettling();
  const EventTokens tokens = isLast ? Event()->TokensLeft() : EventTokens();
  if (tokens.count < 1 || tokens.leaveText < 1) return leave();
  ui::UICtrlCommonQuit::OpenUI({.DescStrId = tokens.leaveText,
                                .CostImgStr = tokens.sprite,
                                .RemainNum = std::to_string(tokens.count),
                                .YesAction = leave});
}

}  // namespace activities
