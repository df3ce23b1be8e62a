/*
 * Enters the windows, the level tag and the manager in the lists of the program. The registrations
 * are objects with static lifetime, so they are made without a call from elsewhere in this
 * feature.
 */
#include "activities/Activities.h"
#include "events/activitybuff/ActivityBuffWindows.h"
#include "events/activitybuff/UIItemActivityBuffTag.h"
#include "level/windows/ItemPanel.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlActivityBuffBuy>();
  windows.Add<UICtrlActivityBuffInstruction>();
  windows.Add<UICtrlActivityBuffMain>();
  windows.Add<UICtrlActivityBuffReward>();
  windows.AddItem<UIItemActivityBuffTag>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::ActivityBuffTag,
             [](level::PopPositionType, engine::Node& place) -> level::EventPanelPtr {
               // Null stands for no tag; the buff is checked whenever the panel is asked for, not
               // at registration.
               if (!UIItemActivityBuffTag::IsDue()) return nullptr;
               return level::ItemPanel<UIItemActivityBuffTag>::Open(place);
             });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<ActivityBuffMgr>();
});

}  // namespace events
