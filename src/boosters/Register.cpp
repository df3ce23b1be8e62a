/*
 * Enters the boosters' tables, components, windows, event panel, report rows and cloud record in
 * the lists that other parts of the program own. Each entry is a constant that wraps a function,
 * and the function receives the list to fill. The constants are local to this file, so no other
 * code can refer to them by name. A new table, component or window of this kind needs its line
 * here.
 */
#include "core/Register.h"

#include "boosters/BoosterReports.h"
#include "boosters/BoostProductTable.h"
#include "boosters/buffs/BuffManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/UICtrlDoubleBoost.h"
#include "boosters/cards/UICtrlBoostItemPre.h"
#include "boosters/cards/UICtrlBoostItemPurchase.h"
#include "boosters/cards/UICtrlFreeBooster.h"
#include "boosters/hints/BoosterPromptBlock.h"
#include "boosters/obstacles/UICtrlBlockUpgradeGuide.h"
#include "boosters/obstacles/UICtrlObstacleInfo.h"
#include "boosters/use/BoostAnimations.h"
#include "boosters/use/UICtrlBoostItem.h"
#include "boosters/use/UICtrlUseBoostInGame.h"
#include "config/TableFormat.h"
#include "level/windows/ReportRows.h"
#include "level/windows/WindowPanel.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerSeason.pb.h"
#include "ui/core/WindowList.h"

namespace boosters {

using Game::Proto::ConfServerRepayBuffData;

// The shared table objects themselves are handed over: BuffManager looks up its rows in this same
// BuffTableAsset.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("BoostProductTable", config::GameTable::BoostProductTableAsset);
  tables.Add("BuffTable", config::GameTable::BuffTableAsset);
  tables.Add("ObstacleInfoTable", config::GameTable::ObstacleInfoTableAsset);
});

// The text is given apart from the type, so renaming a class doesn't change the name it is
// registered under.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<BoostHammerAnimation>("BoostHammerAnimation");
  components.Add<BoostHammerMalletAnimation>("BoostHammerMalletAnimation");
  components.Add<BoostTNTAnimation>("BoostTNTAnimation");
  components.Add<BoostWinnowerAnimation>("BoostWinnowerAnimation");
  components.Add<BoosterPromptBlock>("BoosterPromptBlock");
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBlockUpgradeGuide>();
  windows.Add<UICtrlBoostItem>();
  windows.Add<UICtrlBoostItemPre>();
  windows.Add<UICtrlBoostItemPurchase>();
  windows.Add<UICtrlDoubleBoost>();
  windows.Add<UICtrlDoubleBoostBuffIcon>();
  windows.Add<UICtrlDoubleBoostInstruction>();
  windows.Add<UICtrlFreeBooster>();
  windows.Add<UICtrlObstacleInfo>();
  windows.Add<UICtrlUseBoostInGame>();
  windows.AddItem<UIItemObstacleInfo>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::DoubleBoostIcon, [](level::PopPositionType, engine::Node& place) {
    // Whether the icon is due is asked on each call, not at registration; null means there is no
    // panel to show.
    return UICtrlDoubleBoostBuffIcon::IsDue() ? level::WindowPanel<UICtrlDoubleBoostBuffIcon>::Open(place)
                                              : nullptr;
  });
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("double_state", [] { return BuffSystemManager::Instance().GetBuffStateES(); });
  // Unlike the fixed name above, this function is given the parameter and works out itself whether
  // it is one of its own, answering with an empty string if not.
  rows.AddFamily(&ReportValue);
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::CsDataPriority;
  // The two functions are opposites: the first fills the record from the player, the second fills
  // the player from the record. A field added to one needs its counterpart in the other, or its
  // value gets lost on the way.
  records.Add<ConfServerRepayBuffData>(
      {storage::UserDataType::repay_buff, CsDataPriority::Third, CsDataPriority::Third, 3},
      [](ConfServerRepayBuffData& record) {
        record.set_endtime(player::User::Instance().DoubleRepayBuffEndTime);
      },
      [](const ConfServerRepayBuffData& record) {
        // Overwrites without comparing, so an earlier end time in the record also replaces a later
        // one here.
        player::User::Instance().DoubleRepayBuffEndTime = record.endtime();
      });
});

}  // namespace boosters
