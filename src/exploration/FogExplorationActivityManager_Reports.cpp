/*
 * Turns what happens in the event into named reports, each a list of keys and values. The Log
 * methods bring their own values and choose how much of the common ones Report adds, from the
 * record as it is at that moment. So the place of a call matters: a report sent after a change
 * already carries the new sums.
 */
#include "analytics/Report.h"
#include "engine/base/Format.h"
#include "exploration/FogExplorationActivityManager.h"

namespace exploration {

// What goes with most of them: all of it, or all but the energy there is and whether the event still runs.
void FogExplorationActivityManager::Report(const char* name, Values values, Common common) const {
  // Values comes by value, so the common entries are added to a copy of its own, behind those of
  // the caller.
  const FogExplorationAnalysisData& sums = Data().AnalysisData;
  const auto add = [&](const char* key, int value) { values.emplace_back(key, std::to_string(value)); };
  if (common != Common::None) {
    add("event_loop", Record().OpenLoop());
    add("personal_event_loop", sums.PersonalLoopNum);
    // Run leaves out the task, while the loops and the map go with every kind but None. The level
    // is the first unfinished task, and 0 when all are completed.
    if (common != Common::Run) add("event_level", GetMinUnfinishedTaskId());
    add("event_number", Data().CurMapId);
  }
  // Relies on the order of the enum: Core, CoreAndState and Full must stay behind Run, or these
  // sums go with the wrong reports.
  if (common >= Common::Core) {
    add("level_number", sums.DurationLevelNum);
    add("use_number", sums.AllConsumeEnergy);
    add("tools_number", sums.AllEarnEnergy);
  }
  // In spite of its key, player_number is the energy he has now.
  if (common == Common::Full) add("player_number", GetCurEnergyCount());
  // Anything but ON is called expired, so a run that waits to be settled is too.
  if (common == Common::Full || common == Common::CoreAndState)
    values.emplace_back("event_state", State() == ActivityState::ON ? "normal" : "expired");
  analytics::Report(name, values);
}

void FogExplorationActivityManager::LogShowEvent() const {
  Report("FogExploration_Show", {{"page_from", PageFrom}}, Common::Full);
}
void FogExplorationActivityManager::LogStartPopupShowEvent() const {
  Report("FogExploration_StartPopup_Show", {}, Common::Run);
}
void FogExplorationActivityManager::LogRuleShowEvent() const {
  Report("FogExploration_Rule_Show", {}, Common::Run);
}
void FogExplorationActivityManager::LogBuyEnergyShowEvent() const {
  Report("FogExploration_BuyEnergy_Show", {{"page_from", BuyEnergyPageFrom}});
}
void FogExplorationActivityManager::LogStorySkip(const std::string& film) const {
  Report("FogExploration_Story_Skip", {{"member_identity", film}}, Common::CoreAndState);
}
// The number is the coins in open areas that aren't picked up, not the count of heaps.
void FogExplorationActivityManager::LogRetentionShowEvent() const {
  Report("FogExploration_Retention_Show", {{"unclaimed_num", std::to_string(GetTotalClaimableCoinAmount())}},
         Common::Core);
}

// Of what is picked up: "coin2" is a heap of middle size.
void FogExplorationActivityManager::LogClickItemEvent(const FogExplorationItemData& item) const {
  // Other kinds of things pass silently, so TryUnlockItem can call this for all of them. The
  // second parameter has to be there, as it is read below.
  if (item.ItemUnlockType != FogExplorationItemUnlockType::SendRewardItem || item.IntParams.size() < 2)
    return;
  Report("FogExploration_Obstacle_Clear",
         {{"member_identity",
           engine::Format("{}{}", item.IntParams[0] == 1 ? "coin" : "energy", item.IntParams[1])},
          {"rewards_number", "0"},
          {"build_id", std::to_string(item.ItemId)},
          {"consume_currency", "0"}},
         Common::Full);
}

}  // namespace exploration
