/*
 * Turns levels won in a row into piñata prizes. Two stored numbers carry the state, the streak and
 * the chest_level claimed last; the next stage, the due prize, the stake and the progress are
 * worked out anew from them and the table. A win raises the streak until it reaches the next
 * stage's streak_level. From then on the prize is due and a lost level leaves the count alone,
 * until the claim moves the stage on and sets the streak to 0. Wins, resets and claims send
 * OnPinataStageChanged, which the icon listens to.
 */
#include "events/pinata/PinataManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "engine/base/Format.h"
#include "events/pinata/PinataWindows.h"

namespace events {

using core::EventDispatcher;
using enum ui::UIPopDefinitionEnum;

namespace {

std::vector<PinataTableData> GetAllStages() {  // that with the fewest wins first
  // The sort works on a copy, so the table keeps its own order.
  std::vector<PinataTableData> stages = config::GameTable::PinataTableAsset.Rows();
  std::ranges::stable_sort(stages, {}, &PinataTableData::streak_level);
  return stages;
}

// None once all prizes are claimed.
std::optional<PinataTableData> GetNextStage() {
  for (const PinataTableData& stage : GetAllStages()) {
    // chest_level has to rise along with streak_level: if 3 came before 2 in this order, claiming
    // 3 would skip 2 for good.
    if (stage.chest_level > PinataData::Instance().stage) return stage;
  }
  return {};
}

}  // namespace

PinataManager::PinataManager()
    : TimeActivityOf({.ActivityID = 58,
                      .ActivityName = "Pinata",
                      .IconType = home::enIconType::enPinata,
                      .HotfixGroups = {"hotfix_pinata"},
                      .Page = PageOf<UICtrlPinataMain>(PINATA_MAIN_POP),
                      .LevelOrder = 90}) {}

bool PinataManager::IsAllWon() const { return !GetNextStage(); }

// With stage back at 0 the next run starts from the first piñata again.
void PinataManager::OnClose() {
  Data().streakCount = 0;
  Data().stage = 0;
}

// ---------------------------------------------------------------- levels

void PinataManager::OnLevelEnds(LevelEnd end) {
  if (end == LevelEnd::Won) CountWin();
  if (IsLost(end)) BeginAnew();
}

void PinataManager::CountWin() {
  if (!IsUnderWay()) return;
  ++Data().streakCount;
  // The win is stored before this, since DuePrize compares the stored streak.
  OfferPrize();
  EventDispatcher::Notify(event::OnPinataStageChanged);
}

// A prize that was won already stays won.
std::optional<level::LevelStake> PinataManager::AtStake() {
  if (!IsOpen() || Data().streakCount == 0 || DuePrize()) return {};
  return level::LevelStake{.count = Data().streakCount,
                           .icon = engine::Format("ui_pinata_dog{}", Progress().figure)};
}

void PinataManager::BeginAnew() {
  // A streak that has earned its prize outlives a loss: with 5 of 5 won it stays 5 until onGiven
  // runs.
  if (Data().streakCount == 0 || DuePrize()) return;
  Data().streakCount = 0;
  EventDispatcher::Notify(event::OnPinataStageChanged);
}

// ---------------------------------------------------------------- prizes

std::optional<EventPrize> PinataManager::DuePrize() {
  const auto stage = GetNextStage();
  if (!stage || Data().streakCount < stage->streak_level) return {};
  // The number is copied, as stage is a local that may be gone when this runs.
  const auto onGiven = [chestLevel = stage->chest_level] {
    Data().stage = chestLevel;
    // Wins beyond the needed number aren't carried over to the next piñata.
    Data().streakCount = 0;
    analytics::Report("Pinata_Reward_Claim", {{"stage_id", std::to_string(chestLevel)}});
    EventDispatcher::Notify(event::OnPinataStageChanged);
  };
  return PrizeOf<UICtrlPinataReward>({.popId = PINATA_REWARD_POP,
                                      .rewardId = stage->reward_id,
                                      .chestLevel = stage->chest_level,
                                      .clickCount = stage->click_count,
                                      .onGiven = onGiven});
}

int PinataManager::NextPrizes() const {
  const auto next = GetNextStage();
  return next ? next->reward_id : 0;
}

EventProgress PinataManager::Progress() const {
  const auto next = GetNextStage();
  EventProgress progress{.remainTime = RemainTime()};
  for (const PinataTableData& stage : GetAllStages()) {
    // With no next stage both tests are false, and all stages count as completed.
    const bool isAhead = next && stage.chest_level > next->chest_level;
    const bool isNext = next && stage.chest_level == next->chest_level;
    progress.stages.push_back(isAhead  ? EventStageState::Locked
                              : isNext ? EventStageState::Running
                                       : EventStageState::Completed);
  }
  if (!next) return progress;
  progress.figure = next->chest_level;
  progress.total = next->streak_level;
  // The streak can outgrow its goal while a prize waits: 7 wins of 5 are shown as 5 of 5.
  progress.cur = std::clamp(Data().streakCount.Get(), 0, next->streak_level);
  return progress;
}

}  // namespace events
