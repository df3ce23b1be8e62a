#include "activities/EventWindow.h"

#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace activities {

void EventWindow::ShowClock(double seconds) {
  auto& place = static_cast<UIViewEventWindow&>(*View()).ClockRootTransform;
  if (seconds >= 0 && place) InitCommonClock(place.Get(), seconds, "CommonActivityClock");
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
