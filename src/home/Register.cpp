/*
 * Makes the tables, windows, components and report facts of home known to the lists that ask for
 * them, through static objects whose functions fill the list they are given. Nothing else has to
 * call this code, and a new window or component of home gets its line here.
 */
#include "core/Register.h"
#include "analytics/reports/EventFacts.h"
#include "config/TableFormat.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "home/buffs/UIItemHomeBuffs.h"
#include "home/GUITabScrollRect.h"
#include "home/icons/HomePageIconManager.h"
#include "home/icons/HomePageIconTable.h"
#include "home/icons/UICtrlCollectAnimMask.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "home/icons/UIIconCollectGroup.h"
#include "home/infinite/UIItemInfiniteLevelBtn.h"
#include "home/SlidesAway.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "home/UICtrlUserProperty.h"
#include "ui/core/WindowList.h"

namespace home {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("BuffBannerTable", config::GameTable::BuffBannerTableAsset);
  tables.Add("HomePageIconTable", config::GameTable::HomePageIconTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBanner>();
  windows.Add<UICtrlCollectAnimMask>();
  windows.Add<UICtrlHomePageIconGroup>();
  windows.Add<UICtrlHomepage>();
  windows.Add<UICtrlTab>();
  windows.Add<UICtrlUserProperty>();
  windows.AddItem<UIIconCollectGroup>();
  windows.AddItem<UIItemHomeBuffs>();
  windows.AddItem<UIItemInfiniteLevelBtn>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::Banners, [](level::PopPositionType position, engine::Node& place) {
    return UICtrlBuffBanner::Open(place, position);
  });
});

// The text is the key under which content names the component, as in the SlidesAway example in its
// header, so it must change together with the content.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<GUITabScrollRect>("GUITabScrollRect");
  components.Add<SlidesAway>("SlidesAway");
});

namespace {

// Joins the names of the icons now shown on one side with a bar between them: A and B give "A|B",
// a single one stands alone, and no icon gives an empty text.
engine::Json IconsAt(bool isLeft) {
  std::string names;
  for (const HomepageIconInfo& info : HomePageIconManager::Instance().IconInfos()) {
    // These two kinds are left out of the report even while their icons are shown.
    const bool isTold =
        info.Type != enIconType::enMerge3Activity && info.Type != enIconType::enMergeRushActivity;
    if (info.IsLeft() != isLeft || !isTold || !HomePageIconManager::IconShouldShow(info)) continue;
    names += (names.empty() ? "" : "|") + core::NameOf(info.Type);
  }
  return names;
}

}  // namespace

const core::Registration<analytics::EventFacts> s_facts([](analytics::EventFacts& facts) {
  // The icons are gathered when the fact is asked for, not when it is added, so
  // HomePageIconManager is not needed while static objects are still being set up.
  facts.Add("left_icon_activities", [] { return IconsAt(true); });
  facts.Add("right_icon_activities", [] { return IconsAt(false); });
});

}  // namespace home
