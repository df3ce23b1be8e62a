#include "activities/EventWindow.h"

#include <algorithm>

#include "player/UserEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace activities {

void EventWindow::ShowClock(double seconds) {
  auto& place = static_cast<UIViewEventWindow&>(*View()).ClockRootTransform;
  if (seconds < 0 || !place) return;
  InitCommonClock(place.Get(), seconds, "CommonActivityClock");
  const auto onTimeKnown = ui::On<&EventWindow::OnTimeKnown>(this);
  RemoveEvent(player::event::OnAppTimeUpdateSuccess, onTimeKnown);  // each page is shown more than once
  AddEvent(player::event::OnAppTimeUpdateSuccess, onTimeKnown);
}

// The game was away, perhaps for hours in which the clock stood still.
void EventWindow::OnTimeKnown() {
  constexpr double kAtOnce = 0.01;
  if (Event()) RefreshCommonClock(std::max(Event()->RemainTime(), kAtOnce));
}

// A step of the guide that lies over the page is done first.
void EventWindow::LeaveFor(std::function<void()> next) {
  if (ui::CommonGuideHelper::IsOn(*View())) return;
  const auto leave = [page = engine::Ref(this), next = std::move(next)] {
    if (!page) return;
    if (page->Event()) page->Event()->GiveUpTokens();
    next ? page->Answer(next) : page->Destroy();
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
