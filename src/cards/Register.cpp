/*
 * Enters the cards module in the shared lists of tables, windows, chat items, table checks and
 * activities. Each list has a constant at namespace scope, which is given a function that fills
 * the list it is handed. Nothing here calls these functions by hand, so a new table or window of
 * the module needs its line in the right one.
 */
#include "activities/Activities.h"
#include "cards/CollectCardsMgr.h"
#include "cards/M3CardMgr.h"
#include "cards/ui/CardGifts.h"
#include "cards/ui/CardInstructions.h"
#include "cards/ui/CardWindows.h"
#include "cards/ui/TeamCards.h"
#include "cards/ui/UICtrlCollectCardsCardBook.h"
#include "cards/ui/UICtrlCollectCardsMain.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "cards/ui/UICtrlCollectCardsStarExchange.h"
#include "cards/ui/UICtrlCollectCardsWildCardSelection.h"
#include "cards/WildCards.h"
#include "config/GameTable.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "social/teams/chat/ChatItem.h"
#include "ui/core/WindowList.h"

namespace cards {

// Each line ties a table's name to the object that holds its rows. Six of these names appear again
// in s_checks, so a renamed table has to be changed in both places.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("CollectCardBookTable", CollectCardBookTableAsset);
  tables.Add("CollectCardBadgeRewardTable", CollectCardBadgeRewardTableAsset);
  tables.Add("CollectCardContentTable", CollectCardContentTableAsset);
  tables.Add("CollectCardGuaranteedTable", CollectCardGuaranteedTableAsset);
  tables.Add("CollectCardPackTable", CollectCardPackTableAsset);
  tables.Add("CollectCardStarBoxTable", CollectCardStarBoxTableAsset);
  tables.Add("CollectCardStarWeightTable", CollectCardStarWeightTableAsset);
  tables.Add("CollectCardTable", CollectCardTableAsset);
  tables.Add("CollectCardDiamondRuleTable", CollectCardDiamondRuleTableAsset);
  tables.Add("CollectCardWildCardRuleTable", CollectCardWildCardRuleTableAsset);
  tables.Add("CollectCardActiveLayerTable", CollectCardActiveLayerTable);
  tables.Add("CollectCardStarWeightPlusTable", CollectCardStarWeightPlusTable);
  tables.Add("CollectCardXLRandomTable", CollectCardXLRandomTable);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlCollectCardsBadgePop>();
  windows.Add<UICtrlCollectCardsBadgeReward>();
  windows.Add<UICtrlCollectCardsBookComplete>();
  windows.Add<UICtrlCollectCardsCardBook>();
  windows.Add<UICtrlCollectCardsCardTips>();
  windows.Add<UICtrlCollectCardsGiftBoxReward>();
  windows.Add<UICtrlCollectCardsInstruction>();
  windows.Add<UICtrlCollectCardsMain>();
  windows.Add<UICtrlCollectCardsOpenBag>();
  windows.Add<UICtrlCollectCardsPackInstruction>();
  windows.Add<UICtrlCollectCardsRequestCard>();
  windows.Add<UICollectCardsRequestCardItem>();
  windows.Add<UICtrlCollectCardsSendCard>();
  windows.Add<UICtrlCollectCardsSendCardConfirm>();
  windows.Add<UICollectCardsSendCardItem>();
  windows.Add<UICtrlCollectCardsStarExchange>();
  windows.Add<UICtrlCollectCardsStart>();
  windows.Add<UICtrlCollectCardsWildCardInstruction>();
  windows.Add<UICtrlCollectCardsWildCardSelection>();
  windows.Add<UICtrlTeamDialogRequireCard>();
  windows.Add<UICtrlXLCardPop>();
  // The class name doesn't tell which call is used: UICollectCardsRequestCardItem and
  // UICollectCardsSendCardItem go through Add above, while these four go through AddItem.
  windows.AddItem<UICtrlCollectCardsCardItem>();
  windows.AddItem<UICtrlCollectCardsMainScrollCell>();
  windows.AddItem<UIItemPackSizes>();
  windows.AddItem<UIItemStarExchangeBox>();
});

// The same class is in the window list as well; this entry puts it among the kinds of chat items.
const core::Registration<social::ChatKinds> s_chat([](social::ChatKinds& kinds) {
  kinds.Add<UICtrlTeamDialogRequireCard>();
});

// One check over seven tables together, as FindMistakes is entered once for the whole group.
// GlobalConfigTable is the one among them that s_tables doesn't add.
const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add(
      {"CollectCardTable", "CollectCardBookTable", "CollectCardPackTable", "CollectCardDiamondRuleTable",
       "CollectCardWildCardRuleTable", "CollectCardStarWeightTable", "GlobalConfigTable"},
      &CollectCardConfigValidator::FindMistakes);
});

// Of the managers here, only CollectCardsMgr is an activity; M3CardMgr asks it for the activity
// switch.
const core::Registration<activities::ActivityList> s_activities([](activities::ActivityList& activities) {
  activities.Add<CollectCardsMgr>();
});

}  // namespace cards
