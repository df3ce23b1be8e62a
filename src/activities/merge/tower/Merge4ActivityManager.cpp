/*
 * Runs the tower event on top of the shared basket game: it sets the event up, picks its board,
 * decides what a made item gives off and which steps bring a prize. It also decides when the page
 * opens by itself, by counting the levels passed since the day's base level. IsPopDueByLevels()
 * starts the day and looks for pages still due, and OnPageShown() marks them as used. Both share
 * the flag bits and the base level in the stored record, which Reset() clears for a new run.
 */
#include "activities/merge/tower/Merge4ActivityManager.h"

#include "activities/merge/tower/Merge4ActivityWindows.h"
#include "activities/missions/MissionType.h"
#include "core/names/CommonSourceAlias.h"
#include "rewards/RewardManager.h"

namespace activities {

using config::GameTable::Merge4ActivityItemTableAsset;
using enum ui::UIPopDefinitionEnum;

Merge4ActivityManager::Merge4ActivityManager()
    : MergeBasketEvent({.ActivityID = 61,
                        .ActivityName = "merge4_activity",
                        .IconType = home::enIconType::enMerge4Activity,
                        .HotfixGroups = {"hotfixmerge4activitycommon", "hotfixmerge3activitycommon"},
                        .Page = PageOf<UICtrlMerge4ActivityMain>(MERGE4_ACTIVITY_MAIN),
                        .LastPagePop = MERGE4_ACTIVITY_SETTLE_MAIN,
                        .NeedsReward = true,
                        .ConfigLoopIndex = &MergeLook::OfRun},
                       {.Sprites = "ui_merge4activity_",
                        .FromWay = core::CommonSourceAlias::Merge4Reward,
                        .ReportName = "ZudedEde",
                        .TestName = "zudedede",
                        .MarkIcon = "ui_common_gift",
                        .Music = {859, 860, 861, 862, 863, 937},
                        .Basket = "ui_merge4activity_1_bottle",
                        .MaxProgress = 12,
                        .HappyFrom = 7,
                        .TopCoin = 31,
                        .TopBoost = 26,
                        .UnlockLevels = {},
                        .MissionType = MissionType::Merge4,
                        .FirstGuides = 3,
                        .OneTimeGuides = 3},
                       MERGE4_ACTIVITY_NAME_STYLE_REWARD) {}

// Gathers the state from two places: counters from the stored analysis record, and popRewardFlag,
// durationOpenLevel and forcePopConfigMax from m_unkept. Two names differ on the way:
// durationUseFreeItemNum goes out as durationUseResourceItemNum, and popFreeItemFlag as
// numPopSwitchs.
MergeState Merge4ActivityManager::Stored() const {
  Merge4ActivityAnalysisData& counted = *Data().analysisData;
  return StoredIn(m_unkept.popRewardFlag, {.totalJoinNum = counted.totalJoinNum,
                                           .durationLevelNum = counted.durationLevelNum,
                                           .durationUseResourceItemNum = counted.durationUseFreeItemNum,
                                           .durationClaimRewardNum = counted.durationClaimRewardNum,
                                           .durationMergeSuccessNum = counted.durationMergeSuccessNum,
                                           .durationOpenLevel = m_unkept.durationOpenLevel,
                                           .forcePopConfigMax = m_unkept.forcePopConfigMax,
                                           .numPopSwitchs = Data().popFreeItemFlag});
}

// The shared reset comes first, then the tower's own fields. With the day cleared as well, the
// next IsPopDueByLevels() takes the player's current level as base; until then the base is 0. The
// number of runs, totalJoinNum, isn't touched here.
void Merge4ActivityManager::Reset() {
  MergeBasketEvent::Reset();
  Data().difficult = Poster_Merge4::Instance().GetMerge4DifficultLevel();
  Data().dailyPopFlag = Data().dailyPopBaseLevel = 0;
  Data().analysisData->durationIconShowNum = 0;
  Data().dailyPopDayStr = std::string();
}

const MergeMap* Merge4ActivityManager::Map() const {
  return MergeMapOf<config::GameTable::Merge4ActivityMapTableAsset>(
      Poster_Merge4::Instance().GetMerge4MapIds(UsualBoard()));
}

// Two drops at once, as a spark, for those who have come to the tenth step.
MergePopDoubleConfig Merge4ActivityManager::PopDoubleConfig() const {
  return {.Switch = true, .Open_x2_num = 2, .Open_X2_level = 10};
}

// Masked outputs travel in the same list as plain ones, told apart by the added base: an id of 5
// goes in as MASK_OUTPUT_ENCODE_BASE + 5. The cast needs items whose type derives from
// MergeBasketItem, as the rows of this event's item table do.
std::vector<int> Merge4ActivityManager::OutputsOf(const MergeItem& made) const {
  std::vector<int> outputs = MergeBasketEvent::OutputsOf(made);
  for (const int output : static_cast<const MergeBasketItem&>(made).OutputsWithMaskOf(GetOutputLevel()))
    outputs.push_back(output + MASK_OUTPUT_ENCODE_BASE);
  return outputs;
}

// What finds no room waits where it came out, not in the bottle.
void Merge4ActivityManager::Release(const MergeItem& made, int cell) {
  // New outputs go behind those already waiting in the cell, and only then does PlaceOutputs()
  // look for room. The cell must be one that Find() knows, as the result is used at once.
  std::ranges::copy(OutputsOf(made), std::back_inserter(Find(cell)->outputs));
  PlaceOutputs();
}

// ---------------------------------------------------------------- prizes on the way

int Merge4ActivityManager::PrizeOf(int step) const {
  // Gives 0 for a step without an item and for those from GetMaxProgress() on; IsMarked() and
  // GivePrizeOf() both take 0 as no prize.
  const MergeItem* item = step < GetMaxProgress() ? MainItemOf(step) : nullptr;
  return item ? item->GetRewardID(GetThemeId()) : 0;
}

rewards::RewardList Merge4ActivityManager::GivePrizeOf(int step) {
  const int bundle = PrizeOf(step);
  if (bundle < 1) return {};
  return rewards::RewardManager::Instance().SendReward(bundle, Merging.FromWay, {.delay = true});
}

// ---------------------------------------------------------------- its page

void Merge4ActivityManager::OnIconShown() {
  // Reset() sets the count back to 0, so this is told once for each run and not at every showing.
  if (++Data().analysisData->durationIconShowNum == 1) TellTests("icon_show");
}

// After four levels of a day, and after twenty. Bits, as in `dailyPopFlag`.
static int PagesDueToday() {
  // With a base level of 100, level 103 gives 0, level 104 gives 1, and level 120 gives 3, as the
  // second bit never comes without the first.
  const int passed = player::User::Instance().MaxLevel - Merge4ActivityData::Instance().dailyPopBaseLevel;
  return (passed >= 4 ? 1 : 0) | (passed >= 20 ? 2 : 0);
}

// As long as the player hasn't found it.
bool Merge4ActivityManager::IsPopDueByLevels() {
  // Once the icon was clicked, the day is no longer rolled over either.
  if (Data().isClickedIcon) return false;
  const player::User& user = player::User::Instance();
  const std::string today = user.AppTime.Get().ToString("yyyy-MM-dd");
  // The day begins with the first call on a new date, not at midnight. As the base is then the
  // present level, that call finds nothing due.
  if (Data().dailyPopDayStr != today) {
    Data().dailyPopDayStr = today;
    Data().dailyPopFlag = 0;
    Data().dailyPopBaseLevel = user.MaxLevel;
  }
  // Takes away what was already shown: after five levels 1 & ~0 is 1 and the page is due; once
  // shown, 1 & ~1 is 0; after twenty levels 3 & ~1 is 2 and it is due again.
  return (PagesDueToday() & ~Data().dailyPopFlag) != 0;
}

void Merge4ActivityManager::OnPageShown() {
  m_unkept.popRewardFlag = Data().isClickedIcon;  // what the last prize is, the first visit tells
  // Marks all that is due, however the page was opened. A player who first sees it after twenty
  // levels uses up both bits and gets no second page that day.
  Data().dailyPopFlag = Data().dailyPopFlag | PagesDueToday();
  MergeBasketEvent::OnPageShown();
}

void Merge4ActivityManager::ShowEnd() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlMerge4ActivityEndPop>(MERGE4_ACTIVITY_END_POP);
}

}  // namespace activities
