/*
 * Makes the tables, windows and components of rewards known to the rest of the game. Three
 * constants each hold a callback that fills the list it is handed, so none of them depends on
 * another. The window callback also gives the save dialog its way to draw a reward.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "rewards/lives/FreeLiveManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "rewards/lives/UIItemLives.h"
#include "rewards/RewardTables.h"
#include "rewards/ui/CurrencyText.h"
#include "rewards/ui/ItemNumbers.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/RareRewardWindows.h"
#include "rewards/ui/RewardTarget.h"
#include "rewards/ui/RewardWindows.h"
#include "rewards/ui/SeasonPrizes.h"
#include "rewards/ui/UIItemJokerCard.h"
#include "rewards/ui/UIItemPack.h"
#include "ui/core/WindowList.h"
#include "ui/popups/UICtrlCommonSaveDialog.h"

namespace rewards {

// At namespace scope, so it is built during start-up, in no fixed order relative to such objects
// in other source files. The callback shouldn't count on theirs.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  // The name is plain text beside the asset: renaming the variable leaves the registered name as
  // it is.
  tables.Add("FreeLiveTable", FreeLiveTableAsset);
  tables.Add("RandomRewardTable", RandomRewardTableAsset);
  tables.Add("RewardReplaceTable", RewardReplaceTableAsset);
  tables.Add("RewardTable", RewardTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlCommonBoxReward>();
  windows.Add<UICtrlCommonGiftBoxReward>();
  windows.Add<UICtrlCommonHarvestNew>();
  windows.Add<UICtrlCommonReward>();
  windows.Add<UICtrlCommonRewardNew>();
  windows.Add<UICtrlCompensationReward>();
  windows.Add<UICtrlLife>();
  windows.Add<UICtrlRewardThousand>();
  windows.Add<UICtrlSingleFinalReward>();
  windows.Add<UICtrlUpgradeCommonReward>();
  windows.Add<UICtrlUpgradeNotice>();
  windows.AddItem<GUIItemNum>();
  windows.AddItem<GUIRewardsDisplay>();
  windows.AddItem<ItemNumbers>();
  windows.AddItem<PrizeBox>();
  windows.AddItem<UIItemJokerCard>();
  windows.AddItem<UIItemLives>();
  windows.AddItem<UIItemPack>();
  // A hook that is set along with the windows, not a registration of its own. The dialog brings an
  // id and a count, and gets back a GUIItemNum under the node that it names as parent.
  ui::UICtrlCommonSaveDialog::MakeRewardItem = [](const ui::SaveDialogReward& reward,
                                                  engine::Node& parent) -> ui::UIItemBase* {
    return GUIItemNum::Create(&parent, {reward.RewardId, reward.Count});
  };
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<CurrencyText>("CurrencyText");
  components.Add<RewardTarget>("RewardTarget");
  components.Add<SeasonPrizes>("SeasonPrizes");
});

}  // namespace rewards
