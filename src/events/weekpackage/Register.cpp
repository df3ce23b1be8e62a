/*
 * Enters the week package into four lists of the game: config tables, windows, activities and
 * kinds of purchase. Constants at namespace scope do this with a lambda each, so no function here
 * is called by name.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/weekpackage/WeekPackageManager.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("WeekPackageConfigTable", config::GameTable::WeekPackageConfigTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconWeekPackage>();
  windows.Add<UICtrlWeekPackage>();
});

// The icon is named here as well as among the windows above.
const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<WeekPackageManager, UICtrlIconWeekPackage>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::WeekPackage, shop::OfferKind<WeekPackageManager>());
});

}  // namespace events
