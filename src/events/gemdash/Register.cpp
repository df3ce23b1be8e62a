/*
 * Makes the gem dash known to the rest of the program. Registration objects at namespace scope are
 * built during static initialisation, and each is given a function that fills one list with
 * tables, checks, windows, the activity, its banner or its kind of purchase. What the banner asks
 * of the manager is read when its functions are called, not when they are registered.
 */
#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "engine/base/Format.h"
#include "events/gemdash/GemDashWindows.h"
#include "ui/core/WindowList.h"

namespace events {

using namespace config::GameTable;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("GemDashConfigTable", GemDashConfigTableAsset);
  tables.Add("GemDashBotPresetTable", GemDashBotPresetTableAsset);
  tables.Add("GemDashExchangeTable", GemDashExchangeTableAsset);
});

// Nobody gets a part of a level's rubies: what is left over could never be won.
const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"GemDashConfigTable"}, [] {
    std::vector<std::string> mistakes;
    for (const GemDashConfigTableData& row : GemDashConfigTableAsset.Rows()) {
      // The test for more than 0 has to come first, since a remainder by zero is undefined; a
      // round without levels passes. 100 rubies in levels of 20 pass, while levels of 30 would
      // leave 10 and are reported.
      if (row.TokensPerLevel > 0 && row.PoolTokens % row.TokensPerLevel != 0)
        mistakes.push_back(engine::Format("round {} has {} rubies, and levels of {} leave some of them",
                                          row.Id, row.PoolTokens, row.TokensPerLevel));
    }
    return mistakes;
  });
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerGemDash>();
  windows.Add<UICtrlGemDashInstruction>();
  windows.Add<UICtrlGemDashMain>();
  windows.Add<UICtrlGemDashOffer>();
  windows.Add<UICtrlGemDashResult>();
  windows.Add<UICtrlGemDashStore>();
  windows.Add<UICtrlIconGemDash>();
  // Classes built on UIItemBase go in through AddItem, controllers through Add.
  windows.AddItem<UIItemGemDashBalance>();
  windows.AddItem<UIItemGemDashPipe>();
  windows.AddItem<UIItemGemDashStore>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<GemDashManager, UICtrlIconGemDash>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerGemDash>(
      {.Type = home::ActBannerType::GemDash,
       .IsShown =
           [](level::PopPositionType position) {
             // Both must hold: the main position, and an event that is running.
             return position == level::PopPositionType::Main && GemDashManager::Instance().IsRunning();
           },
       .NeedsAttention =
           [] { return GemDashManager::Instance().GetCurrentRoundState() == GemDashRoundState::Playing; }});
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::GemDashPack, shop::OfferKind<GemDashManager>());
});

}  // namespace events
