/*
 * Fits one merging event into the shared MergeEvent base by giving it settings, tables, pictures
 * and stored state. Stored() hands over the state kept in Merge3ActivityData, ItemOf, MainItemOf
 * and Map answer from the event's tables, and the icon methods turn items, mask layers and board
 * cells into sprite names. Reset copies settings of Poster_Merge3 into the data, and PopRules
 * later answers from that copy, so the rules are those of the last Reset and not what the poster
 * says now.
 */
#include "activities/merge/bakery/Merge3ActivityManager.h"

#include "activities/merge/bakery/Merge3ActivityWindows.h"
#include "activities/missions/MissionType.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"

namespace activities {

using config::GameTable::Merge3ActivityItemTableAsset;
using enum ui::UIPopDefinitionEnum;

// The class adds no fields of its own: what changes during a run lives in Data(), and what is
// fixed goes to the base here.
Merge3ActivityManager::Merge3ActivityManager()
    : MergeEvent({.ActivityID = 50,
                  .ActivityName = "merge_3_activity",
                  .IconType = home::enIconType::enMerge3Activity,
                  .HotfixGroups = {"hotfixmerge3activitycommon"},
                  .Page = PageOf<UICtrlMerge3ActivityMain>(MERGE_3_ACTIVITY_ICON_MAIN),
                  .LastPagePop = MERGE_3_ACTIVITY_MAIN_FINISH,
                  .NeedsReward = true,
                  .ConfigLoopIndex = &MergeLook::OfRun},
                 {.FromWay = core::CommonSourceAlias::Merge3Activity,
                  .ReportName = "MergeFarm",
                  .Music = {753, 754, 755, 942, 943, 945},
                  .HappyFrom = 9,
                  .TopCoin = 23,
                  .TopBoost = 18,
                  .MissionType = MissionType::MergeFarm},
                 MERGE_RUSH_ACTIVITY_NAME_STYLE_REWARD) {}

// ---------------------------------------------------------------- where it keeps things

MergeState Merge3ActivityManager::Stored() const {
  // The run's values are gathered from several fields of the data into one MergeState. A value
  // added to the data stays unknown to users of Stored() until it is passed on here too.
  Merge3ActivityData& data = Data();
  return StateOf(data,
                 {.mapVxId = data.mapVxId,
                  .curUnlockingCloudRegion = data.curUnlockingCloudRegion,
                  .leftResourceItemNum = data.leftResourceItemNum,
                  .resourceZoneLevel = data.resourceZoneLevel},
                 data.popRewardFlag, data.analysisData->Counters());
}

// Changes of the settings hold from the next run on.
void Merge3ActivityManager::Reset() {
  Data().outputConfig = Poster_Merge3::Instance().GetMerge3OutputConfig();
  const MergePopRules rules = Poster_Merge3::Instance().GetMerge3PopConfig();
  // The rules are copied one by one into the stored form, and PopRules() builds them again from
  // it. A new rule has to be added in both places, or it is lost between them.
  Merge3PopConfig& kept = Data().popConfig;
  kept.Switch = rules.Switch;
  kept.First_levels_passed = rules.First_levels_passed;
  kept.Daily_popup_limit = rules.Daily_popup_limit;
  kept.Interval_levels = rules.Interval_levels;
}

MergePopRules Merge3ActivityManager::PopRules() const {
  const Merge3PopConfig& kept = Data().popConfig;
  return {kept.Switch, kept.First_levels_passed, kept.Daily_popup_limit, kept.Interval_levels};
}

// ---------------------------------------------------------------- its tables

const MergeItem* Merge3ActivityManager::ItemOf(int itemId) const {
  return Merge3ActivityItemTableAsset.Lookup(itemId);
}
const MergeItem* Merge3ActivityManager::MainItemOf(int level) const {
  return Merge3ActivityItemTableAsset.GetTypeLevelItem(MergeBlockType::MainItem, level);
}

const MergeMap* Merge3ActivityManager::Map() const {
  // The board follows the map id kept in the data, not the one the poster would give now, so the
  // two may differ during a run.
  return MergeMapOf<config::GameTable::Merge3ActivityMapTableAsset>(Data().mapVxId);
}

// Unlike PopRules(), this asks the poster on each call, so a changed setting shows at once and not
// with the next Reset().
MergePopDoubleConfig Merge3ActivityManager::PopDoubleConfig() const {
  return Poster_Merge3::Instance().GetMerge3PopDoubleConfig();
}

// ---------------------------------------------------------------- how it looks

std::string Merge3ActivityManager::BuffIcon() const { return InLook("ui_merge3activity_1_item_small"); }

// An unknown id gives an empty name. Main items and the upgrade item go through InLook, the
// upgrade without its level; other kinds get a finished name from a short part and the level. A
// main item of level 3 asks InLook for "ui_merge3activity_1_a_3", while a coin item of level 2
// gives "ui_merge3activity_j2".
std::string Merge3ActivityManager::GetItemIcon(int itemId) const {
  const MergeItem* item = ItemOf(itemId);
  if (!item) return {};
  const char* parts = "";
  switch (item->Kind()) {
    case MergeBlockType::MainItem:
      return InLook(engine::Format("ui_merge3activity_1_a_{}", item->Level));
    case MergeBlockType::UpgradeItem:
      return InLook("ui_merge3activity_1_upgrade");
    case MergeBlockType::BoostItem:
      parts = "b";
      break;
    case MergeBlockType::CoinItem:
      parts = "j";
      break;
    case MergeBlockType::RewardBox:
      parts = "r";
      break;
    default:
      parts = "itembox_";
  }
  return engine::Format("ui_merge3activity_{}{}", parts, item->Level);
}

std::string Merge3ActivityManager::GetMaskIcon(int layers) const {
  return InLook(engine::Format("ui_merge3activity_1_s{}", layers));
}
std::string Merge3ActivityManager::GetTiledIcon(bool isOdd) const {
  return InLook(isOdd ? "ui_merge3activity_boardgrid1_1" : "ui_merge3activity_boardgrid2_1");
}
std::string Merge3ActivityManager::GetSourceIcon() const { return InLook("ui_merge3activity_1_item"); }

void Merge3ActivityManager::ShowEnd() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlMerge3ActivityEndPop>(MERGE_3_ACTIVITY_END_POP);
}

}  // namespace activities
