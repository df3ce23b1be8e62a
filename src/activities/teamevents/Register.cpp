/*
 * Adds the cells for players, teams and notices, which the scorer list opens, to the window list.
 */
#include "activities/teamevents/ScorerList.h"
#include "core/Registration.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlTeamGroupCell>();
  windows.Add<UICtrlTeamScorerCell>();
  windows.Add<UICtrlTeamScorerNotice>();
});

}  // namespace activities
