/*
 * Enters the coin buff's windows, its activity and its icon within level windows into the
 * program's lists.
 */
#include "activities/Activities.h"
#include "events/coinbuff/CoinBuffWindows.h"
#include "level/windows/ItemPanel.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlCoinBuffMain>();
  windows.Add<UICtrlCoinBuffReward>();
  windows.AddItem<UIItemCoinBuffIIcon>();
});

// The page of a won level asks only when its coins were raised.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::CoinBuffIcon,
             [](level::PopPositionType position, engine::Node& place) -> level::EventPanelPtr {
               // The buff is not asked about on the win page: it may have run out since the coins
               // were raised, and the icon would then be missing beside them. Elsewhere it must be
               // active at this moment.
               const bool isRaised =
                   position == level::PopPositionType::Win || CoinBuffMgr::Instance().IsBuffActive();
               return isRaised ? level::ItemPanel<UIItemCoinBuffIIcon>::Open(place) : nullptr;
             });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<CoinBuffMgr>();
});

}  // namespace events
