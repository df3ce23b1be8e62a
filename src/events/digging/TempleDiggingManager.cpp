/*
 * Runs the event around the board: it opens a run, counts pickaxes in and out, fills the gate's
 * slots and gives the prizes of each box. OnOpen resets the stored progress and lays out stage 1;
 * won levels then bring pickaxes through OnCollected. During a dig the board calls back
 * CostHammer, then OnTreasureCollected when an animal is free, then TryMoveToNextStage when all
 * are. Stage rows are chosen by currentLoopEventConfigID, which is set when the run opens.
 */
#include "events/digging/TempleDiggingManager.h"

#include "activities/EventPrize.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "events/digging/UICtrlTempleDigging.h"
#include "player/User.h"
#include "rewards/RewardManager.h"

namespace events {

using config::GameTable::TempleDiggingMapTableAsset;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kFirstPickaxes = 2;                   // that the guide digs with
constexpr int kWinsForPage = 2, kManyPickaxes = 9;  // then the page comes by itself
constexpr int kPickaxesForDot = 8;
constexpr int kLeaveText = 22865;

}  // namespace

TempleDiggingManager::TempleDiggingManager()
    : CollectingEvent({.ActivityID = 45,
                       .ActivityName = "temple_digging",
                       .IconType = home::enIconType::enTempleDigging,
                       .HotfixGroups = {"templedigging"},
                       .Page = PageOf<UICtrlTempleDigging>(TEMPLE_DIGGING_MAIN),
                       .LastPagePop = TEMPLE_DIGGING_SETTLE_MAIN}) {}

// ---------------------------------------------------------------- its run

void TempleDiggingManager::OnOpen() {
  // Stored first, because GetMaxStage below finds its rows by it. As a copy, it keeps the run on
  // the same chambers if the poster's value changes meanwhile.
  Data().currentLoopEventConfigID = Poster_TempleDigging::Instance().GetTempleDiggingEventConfigID();
  ++Data().personalLoopNum;
  Data().currentMissCount = 0;
  Data().currentStage = 1;
  Data().treasureBoxCollected.Clear();
  for (int i = 0; i < GetMaxStage(); ++i) Data().treasureBoxCollected.Add(false);
  const bool isFirst = Data().personalLoopNum == 1;
  Data().pickaxeNum = isFirst ? kFirstPickaxes : 0;
  // The guide belongs to the first run; if it was left unfinished, it counts as done from the
  // second on.
  if (!isFirst && Data().guideStep < HighlightTop) Data().guideStep = HighlightTop;
  Data().analysisData->passLevelCount = 0;
  Data().analysisData->pickaxeConsumedCount = 0;
  Data().currentRoundPopped = false;
  // Comes last, since GenerateMap reads the stage and the run number set above.
  LayOut();
}

bool TempleDiggingManager::LayOut() {
  // Ends the event and returns false. Past this line the stage is known to have a row, so the loop
  // below can dereference it.
  if (!TempleDiggingActivityBoardData::Instance().GenerateMap()) return End(), false;
  Data().gateSlots.Clear();
  for (int treasure : GetMapCfgByStage(Data().currentStage)->TreasureList) {
    auto& slot = Data().gateSlots.Add();
    slot.treasureConfigID = treasure;
    slot.treasureIndex = Data().gateSlots.Count() - 1;
  }
  return true;
}

bool TempleDiggingManager::IsDataValid() const {
  return Data().currentStage >= 1 && Data().currentStage <= GetMaxStage() && Data().pickaxeNum >= 0;
}

bool TempleDiggingManager::IsPageDue() {
  // The level has to equal the opening level; a player beyond it doesn't get the page this way.
  return IsDataValid() && player::User::Instance().MaxLevel == OpenLevel() &&
         (!Data().currentRoundPopped || Data().guideStep < HighlightTop);
}

// What flies to the icon counts once it has landed.
int TempleDiggingManager::RedPointCount() {
  // With 10 pickaxes of which 3 still fly, 7 count. If 8 are enough and the page was seen, there
  // is no dot yet.
  const int pickaxes = std::max(0, Data().pickaxeNum - CurrentCollectNum());
  const int enough = config::GameTable::GlobalConfigAsset.Param(
      config::GlobalTableID::TempleDiggingRedDotPickaxeNum, kPickaxesForDot);
  const bool hasNews = !Data().currentRoundPopped || pickaxes >= enough;
  // kOnlyNew stands in when there is news but no pickaxe to count.
  return !hasNews ? 0 : pickaxes > 0 ? pickaxes : kOnlyNew;
}

// ---------------------------------------------------------------- pickaxes

void TempleDiggingManager::OnCollected(int pickaxes) {
  ++Data().analysisData->passLevelCount;
  Data().pickaxeNum += pickaxes;
  const bool hasMany = Data().pickaxeNum >= kManyPickaxes;
  // Showing the page sets currentRoundPopped, so it stops coming by itself for the rest of the
  // run.
  if (hasMany && !Data().currentRoundPopped && player::User::Instance().DailySuccessTimes >= kWinsForPage)
    OpenPage();
}

bool TempleDiggingManager::CostHammer() {
  // Refuses before it changes anything, so the number can't fall below zero here.
  if (Data().pickaxeNum < 1) return false;
  --Data().pickaxeNum;
  ++Data().analysisData->pickaxeConsumedCount;
  return true;
}

EventTokens TempleDiggingManager::TokensLeft() const {
  return {
      .count = IsDataValid() ? Data().pickaxeNum.Get() : 0, .sprite = BuffIcon(), .leaveText = kLeaveText};
}

// ---------------------------------------------------------------- chambers

int TempleDiggingManager::GetMaxStage() const {
  // The number of rows serves as the last stage, so the stages of a set have to be numbered from 1
  // without gaps.
  const size_t stages = GetTreasureCfgLst().size();
  return stages > 0 ? int(stages) : MAX_STAGE;
}
const TempleDiggingMapTableData* TempleDiggingManager::GetMapCfgByStage(int stage) const {
  return TempleDiggingMapTableAsset.GetTempleDiggingMapCfgByStage(stage, Data().currentLoopEventConfigID);
}
std::vector<const TempleDiggingMapTableData*> TempleDiggingManager::GetTreasureCfgLst() const {
  return TempleDiggingMapTableAsset.GetTreasureCfgLst(Data().currentLoopEventConfigID);
}

bool TempleDiggingManager::GetBoxClaimedStateByBoxIndex(int index) const {
  return index >= Data().treasureBoxCollected.Count() || Data().treasureBoxCollected[index];
}

void TempleDiggingManager::OnTreasureCollected(int treasureId) {
  MissionType::AddValue(MissionType::MineTreasureNew, 1);
  for (const auto& slot : Data().gateSlots.List()) {
    // The same animal may be listed twice; an occupied slot is skipped, so the second one fills
    // the next slot with its id.
    if (slot->isOccupied || slot->treasureConfigID != treasureId) continue;
    slot->isOccupied = true;
    return;
  }
}

StageEnd TempleDiggingManager::TryMoveToNextStage() {
  using enum TempleDiggingFinishAnimationType;
  // Copied, because currentStage moves on below while the prizes and the page need the stage that
  // is done.
  const int stage = Data().currentStage;
  // Starts as Finished, and becomes Upgrade only once the next stage is laid out. If that fails,
  // LayOut has ended the event and the page shows the ending.
  StageEnd end{.type = Finished, .stage = stage, .given = SendReward(stage)};
  if (stage < GetMaxStage()) {
    ++Data().currentStage;
    if (LayOut()) end.type = Upgrade;
  } else {
    EndOnPage();
  }
  return end;
}

// Its box shows them; the player has them already.
rewards::RewardList TempleDiggingManager::SendReward(int stage) {
  const auto* row = GetMapCfgByStage(stage);
  if (!row || GetBoxClaimedStateByBoxIndex(stage - 1)) return {};
  // Boxes count from 0 and stages from 1, so stage 1 has box 0. It is marked before the prizes are
  // given, and a second call for the stage gives nothing.
  Data().treasureBoxCollected.Set(stage - 1, true);
  Report("templedigging_reward_claim", stage);
  return rewards::RewardManager::Instance().SendReward(row->RewardID,
                                                       core::CommonSourceAlias::TempleDiggingBox);
}

// ---------------------------------------------------------------- reports

void TempleDiggingManager::ReportShowEvent(const char* from) const {
  // Reports one more than the current stage, as OnClose does, while SendReward reports the stage
  // itself.
  Report("templedigging_show", Data().currentStage + 1, {{"page_from", from}});
}

void TempleDiggingManager::Report(const char* event, int stage,
                                  std::vector<std::pair<std::string, std::string>> values) const {
  const auto add = [&](const char* name, int value) { values.emplace_back(name, std::to_string(value)); };
  add("pickaxe_number", Data().pickaxeNum);
  add("consume_pickaxe", Data().analysisData->pickaxeConsumedCount);
  add("reward_level", stage);
  add("level_number", Data().analysisData->passLevelCount);
  add("event_loop", Record().OpenLoop());
  add("personal_event_loop", Data().personalLoopNum);
  // Whole days since the start: 90000 seconds give 1, and the first day is 0. A negative time
  // counts as 0.
  add("event_day", int(std::max(0.0, Schedule().GetPassedTimeInSeconds()) / 86400));
  analytics::Report(event, std::move(values));
}

}  // namespace events
