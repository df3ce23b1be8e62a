#include "activities/EventWindow.h"

#include "ui/popups/UICtrlCommonQuit.h"

namespace activities {

void EventWindow::ShowClock(double seconds) {
  auto& place = static_cast<UIViewEventWindow&>(*View()).ClockRootTransform;
  if (seconds >= 0 && place) InitCommonClock(place.Get(), seconds, "CommonActivityClock");
}

void EventWindow::OnClickClose() {
  const bool isLast = Event() && Event()->IsSettling();
  const EventTokens tokens = isLast ? Event()->TokensLeft() : EventTokens();
  if (tokens.count < 1) return Leave();
  const auto leave = [page = engine::Ref(this)] {
    if (page) page->Leave();
  };
  ui::UICtrlCommonQuit::OpenUI({.DescStrId = tokens.leaveText,
                                .CostImgStr = tokens.sprite,
                                .RemainNum = std::to_string(tokens.count),
                                .YesAction = leave});
}

void EventWindow::Leave() {
  if (Event()) Event()->GiveUpTokens();
  Destroy();
}

}  // namespace activities
