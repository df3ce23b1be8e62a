#include "events/pinata/PinataManager.h"

#include <algorithm>

#include "activities/track/TrackPrize.h"
#include "events/pinata/PinataWindows.h"
#include "player/PlayerServices.h"

namespace events {

using app::EventDispatcher;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

std::vector<PinataTableData> GetAllStages() {  // that with the fewest wins first
  std::vector<PinataTableData> stages = config::GameTable::PinataTableAsset.Rows();
  std::ranges::stable_sort(stages, {}, &PinataTableData::streak_level);
  return stages;
}

// None once all prizes are claimed.
std::optional<PinataTableData> GetNextStage() {
  for (const PinataTableData& stage : GetAllStages()) {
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
                      .LevelOrder = 90}) {}

bool PinataManager::IsOpen() { return BaseTimeActivityManager::IsOpen() && GetNextStage(); }

void PinataManager::OnReady() {
  if (!TryClaimPinataReward() && Data().mainPagePopped != 1) {
    Data().mainPagePopped = 1;
    AutoPopUIManager::Instance().OpenUI<UICtrlPinataMain>(PINATA_MAIN_POP);
  }
}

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
  if (!IsOpen()) return;
  ++Data().streakCount;
  TryClaimPinataReward();
  EventDispatcher::Notify(event::OnPinataStageChanged);
}

// A prize that was won already stays won.
void PinataManager::BeginAnew() {
  if (Data().streakCount == 0 || IsRewardDue()) return;
  Data().streakCount = 0;
  EventDispatcher::Notify(event::OnPinataStageChanged);
}

// ---------------------------------------------------------------- prizes

bool PinataManager::IsRewardDue() const {
  const auto stage = GetNextStage();
  return stage && Data().streakCount >= stage->streak_level;
}

bool PinataManager::TryClaimPinataReward() {
  if (!IsOpen() || !IsRewardDue()) return false;
  const PinataTableData stage = *GetNextStage();
  const auto onGiven = [chestLevel = stage.chest_level] {
    Data().stage = chestLevel;
    Data().streakCount = 0;
    player::PlayerServices::Current().Report("Pinata_Reward_Claim",
                                             {{"stage_id", std::to_string(chestLevel)}});
    EventDispatcher::Notify(event::OnPinataStageChanged);
  };
  return OfferPrize<UICtrlPinataReward>({.popId = PINATA_REWARD_POP,
                                         .rewardId = stage.reward_id,
                                         .chestLevel = stage.chest_level,
                                         .clickCount = stage.click_count,
                                         .fromWay = "Pinata",
                                         .onGiven = onGiven,
                                         .onTaken = [this] { OnClaimRewardComplete(); }});
}

// One that is being broken as the time runs out is broken first.
bool PinataManager::OnSettle() {
  return !TryClaimPinataReward() && !AutoPopUIManager::Instance().HasPop(PINATA_REWARD_POP);
}

void PinataManager::OnClaimRewardComplete() {
  if (State() == ActivityState::SETTLE || !GetNextStage()) return End();
  if (IsOpen()) AutoPopUIManager::Instance().OpenUI<UICtrlPinataMain>(PINATA_MAIN_POP);
}

TrackState PinataManager::Track() const {
  const auto next = GetNextStage();
  TrackState track{.remainTime = RemainTime()};
  for (const PinataTableData& stage : GetAllStages()) {
    const bool isAhead = next && stage.chest_level > next->chest_level;
    const bool isNext = next && stage.chest_level == next->chest_level;
    track.stages.push_back(isAhead  ? TrackStageState::Locked
                           : isNext ? TrackStageState::Running
                                    : TrackStageState::Completed);
  }
  if (!next) return track;
  track.chestLevel = next->chest_level;
  track.total = next->streak_level;
  track.cur = std::clamp(Data().streakCount.Get(), 0, next->streak_level);
  return track;
}

}  // namespace events
