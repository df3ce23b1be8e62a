/*
 * Hands over, in namespace-scope constants, the lambdas that add two rank windows to the window
 * list and the streak's box to the component list.
 */
#include "core/Register.h"
#include "activities/ranks/RankBanner.h"
#include "activities/ranks/UICtrlBuffProgress.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffProgress>();
  windows.Add<UICtrlRankBannerRow>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<StreakBox>("StreakBox");
});

}  // namespace activities
