#pragma once
// What a page's clock does at its end. What the page offers can't be had any more: it says so, and leaves, once nothing lies
// over it. It stays while there is more to do, to spend what was won for example.
//
//   InitCommonClock(uiview->ClockRoot.Get(), Race().RemainTime(), "CommonActivityClock", LeavesWithItsEvent(*this));
#include <functional>

namespace ui {
class IUICtrlBase;
}

namespace activities {

inline constexpr int kIsOverText = 914721;

std::function<void()> LeavesWithItsEvent(ui::IUICtrlBase& page, std::function<bool()> hasMoreToDo = {});

}  // namespace activities
