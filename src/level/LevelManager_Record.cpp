// A level that is put away in its midst and goes on later.
#include <array>
#include <bit>

#include "activities/missions/MissionCounts.h"
#include "board/blockers/core/BlockerManager.h"
#include "board/map/TiledMap.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "boosters/BoostUseManager.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/ultimate/UltimateInLevel.h"
#include "level/LevelManager.h"
#include "level/praise/InLevelEmotionHintManager.h"
#include "level/RecordLevelData.h"
#include "level/replay/OperateDataManager.h"
#include "level/statistics/CollectBlockHandler.h"
#include "level/windows/LevelReport.h"
#include "player/User.h"

namespace level {
namespace {

using RandomState = std::array<int, sizeof(core::LevelRandom) / sizeof(int)>;

// Copies the generator's bytes into plain ints, so that the record can hold its exact position in
// the sequence. bit_cast compiles only while LevelRandom is trivially copyable and its size is a
// whole number of ints.
std::vector<int> StateOf(const core::LevelRandom& random) {
  const auto state = std::bit_cast<RandomState>(random);
  return {state.begin(), state.end()};
}

// The way back from StateOf. The length is checked first, because a longer list would write past
// the array and a shorter one would leave part of the generator unset; either throws, and so does
// an empty list.
core::LevelRandom WithState(const std::vector<int>& numbers) {
  RandomState state;
  if (numbers.size() != state.size()) throw std::invalid_argument("the record has no draws");
  std::copy(numbers.begin(), numbers.end(), state.begin());
  return std::bit_cast<core::LevelRandom>(state);
}

}  // namespace

// Gathers the level's own counters, those of the managers around it and the board into one value,
// and changes no rule of play by it. GoOnFrom takes most of them back field by field, so a counter
// added here has to be restored there too.
RecordLevelData LevelManager::Record() const {
  RecordLevelData record;
  record.LevelId = OpenLevel;
  record.LevelWriteTimes = m_level.data.WriteTimes;
  record.LevelByteCount = m_level.data.ByteCount;
  record.HasBegun = m_isStabled;
  record.ExtraMoveShouldShow = ExtraMoveShouldShow;
  record.UnlockMapIndex = UnlockMapIndex;
  record.CurrentLevelLimit = CurrentLevelLimit();
  record.AwardMoves = AwardMoves;
  record.ProtectExtraSteps = ProtectExtraSteps;
  record.PendingPreGameSteps = PendingPreGameSteps;
  // The order matters: GoOnFrom pairs these entries with the level's targets by position. With 30
  // wanted and 12 collected, an entry holds 18 still to collect beside the 30 of the level.
  for (const config::TargetData& target : *TargetDataList) {
    record.TargetDataList.push_back({target.lvldata->type, target.needCollect, target.lvldata->count});
  }
  record.TotalTargetCount = board::TargetCount().TotalTargetCount();
  record.GameCompletionRate = float(CompletionRate());
  record.CollectCoin = CollectCoin;
  record.CurLevelShuffleTime = CurLevelShuffleTime;
  record.SelectBoostIsSend = m_isBoosterPlaced;
  record.Boosters = boosters::BoostUseManager::RecordChosen();
  // OfLevel creates its entry on first use and therefore isn't const; going through Instance()
  // lets this const method call it.
  record.BoosterUses = Instance().OfLevel<boosters::BoosterUses>().counts;
  record.Buffs = boosters::BuffSystemManager::Instance().OfLevel();
  record.SuperCards = SuperCardBuff;
  record.HasSuperLollipop = board::BlockerManager::Instance().HasSuperLollipop();
  record.EmotionHintCounts = InLevelEmotionHintManager::Instance().EmotionCounts;
  record.BreakPureCollectCount = CollectBlockHandler::Instance().PureRedCount();
  record.MissionCounts = activities::MissionCounts::OfThisLevel();
  record.LevelShowRocketCount = CollectBlockHandler::Instance().KiteCount();
  record.TennisDuelCurrentLevelScore = player::User::Instance().TennisDuel_CurreltLevelScore;
  record.ChampionsClash = events::Clash().Scores().OfLevel();
  record.UltimateEnergyCount = events::UltimateInLevel::Instance().Energy().Count();
  record.SeedTargetBlockColorListIndex = OperateDataManager::TargetBlockColorListIndex();
  // Plan and Steering stay at their defaults when the board is steered by something other than a
  // LevelSteering.
  if (const auto* steering = dynamic_cast<const LevelSteering*>(&Steering())) {
    record.Plan = {steering->Plan()};
    record.Steering = steering->Memory();
  }
  record.Board = RecordBoard(Map());
  // The seed tells where the sequence began, the state how far it has been drawn. Both are kept,
  // since the seed alone would repeat the first draws.
  record.RandomSeed = m_seed;
  record.RandomState = StateOf(Random);
  return record;
}

// The board stands already, and events have taken their points as the level began.
void LevelManager::GoOnFrom(const RecordLevelData& record) {
  AwardMoves = record.AwardMoves;
  ProtectExtraSteps = record.ProtectExtraSteps;
  PendingPreGameSteps = record.PendingPreGameSteps;
  SetCurrentLevelLimit(record.CurrentLevelLimit);
  // Targets are matched by position, not by type, so a different number of them can't be paired
  // and ends in an exception. The move counts above are already set by then.
  if (record.TargetDataList.size() != TargetDataList->size()) {
    throw std::invalid_argument("the record has other targets");
  }
  for (size_t i = 0; i < TargetDataList->size(); ++i) {
    (*TargetDataList)[i].needCollect = record.TargetDataList[i].count;
  }
  board::TargetCount().GoOnWith(record.TotalTargetCount);
  CollectCoin = record.CollectCoin;
  CurLevelShuffleTime = record.CurLevelShuffleTime;
  m_isBoosterPlaced = record.SelectBoostIsSend;
  boosters::BoostUseManager::GoOnWith(record.Boosters);
  OfLevel<boosters::BoosterUses>().counts = record.BoosterUses;
  std::vector<int>& hints = InLevelEmotionHintManager::Instance().EmotionCounts;
  // A record whose list has another length is passed over, and the manager keeps the counts it
  // has.
  if (record.EmotionHintCounts.size() == hints.size()) hints = record.EmotionHintCounts;
  CollectBlockHandler::Instance().SetPureRedCount(record.BreakPureCollectCount);
  activities::MissionCounts::OfThisLevel() = record.MissionCounts;
  CollectBlockHandler::Instance().SetKiteCount(record.LevelShowRocketCount);
  OperateDataManager::SetTargetBlockColorListIndex(record.SeedTargetBlockColorListIndex);
  // Without moves it has begun, whatever is written: older versions forgot it with the second offer of moves.
  m_isUnlockShown = m_isGoingOn = record.HasBegun || record.CurrentLevelLimit < 1;
  events::UltimateInLevel::Instance().GoOnWith(record.UltimateEnergyCount);
  // The same condition as in Record: the memory goes back only into a LevelSteering.
  if (auto* steering = dynamic_cast<LevelSteering*>(&Steering())) steering->GoOnWith(record.Steering);
  // Comes last, so that a draw made by any step above doesn't shift the sequence; the next draw is
  // the one that would have followed the record.
  Random = WithState(record.RandomState);
}

}  // namespace level
