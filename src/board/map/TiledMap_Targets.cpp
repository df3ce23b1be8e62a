// What the level asks the player to collect.
#include <algorithm>

#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"
#include "engine/base/Format.h"

namespace board {
namespace {

constexpr int kSoundCoin = 123;

bool IsCoinLevel() { return Level().LevelType() == config::MainLevelType::CoinLevel; }

}  // namespace

// The pointer leads into the level's own list, so writing through it changes the target itself.
// Null means no list or no such id.
config::TargetData* TiledMap::GetFistTargetDataById(int id) const {
  std::vector<config::TargetData>* targets = Level().TargetDataList;
  if (!targets) return nullptr;
  auto at = std::find_if(targets->begin(), targets->end(),
                         [&](const config::TargetData& t) { return t.lvldata->type == id; });
  return at == targets->end() ? nullptr : &*at;
}

// A missing list is not collected, but an empty one is, as all_of is true for no elements.
bool TiledMap::IsAllCollected() const {
  const std::vector<config::TargetData>* targets = Level().TargetDataList;
  return targets && std::all_of(targets->begin(), targets->end(),
                                [](const config::TargetData& t) { return t.needCollect < 1; });
}

bool TiledMap::IsTargetNeeded(int id) const {
  const config::TargetData* target = GetFistTargetDataById(id);
  return target && target->needCollect > 0;
}

float TiledMap::GetGameCompletionrate() const {
  // Turns percent into a fraction and a negative rate into 0: 45 gives 0.45.
  return std::max(0.0f, TargetCount().GameCompletionrate()) / 100;
}

// Goes through the targets from last to first, and the result keeps that order. The level must
// have a target list.
std::vector<int> TiledMap::GetAllContainTarget(const Tiled& tiled) const {
  std::vector<int> held;
  const std::vector<config::TargetData>& targets = *Level().TargetDataList;
  for (auto target = targets.rbegin(); target != targets.rend(); ++target) {
    if (target->needCollect > 0 && tiled.ContainTarget(target->lvldata->type))
      held.push_back(target->lvldata->type);
  }
  return held;
}

bool TiledMap::IsCollectTarget(int id) const {
  const config::TargetData* target = GetFistTargetDataById(id);
  if (!target || target->needCollect < 1) return false;
  const BlockScriptableData* row = GetBlockData(id);
  return row && (row->type() == BlockType::BaseBlock || row->HasAction(FirstActionType::Sticky));
}

// Positive counts add to what is still wanted. A target that is already done is not opened again.
void TiledMap::ChangeTargetCount(int id, int count) {
  const int root = RootBlockId(id);
  config::TargetData* target = GetFistTargetDataById(root);
  if (count == 0 || !target || target->needCollect < 1) return;
  target->needCollect += count;
  Level().MultiBoardScroll().Wall().ChangeCount(count);
  // The panel is sent what to take off, hence the minus: 3 more to collect go out as -3.
  core::EventDispatcher::Notify(event::TargetCountChange, root, -count, false);
}

// The result tells whether a level target took the blocker. Collecting obstacles are fed first and
// may take it even when this returns false.
bool TiledMap::CheckCollect(Blocker& blocker, engine::Vec3 pos) {
  const int id = blocker.GetCollectTargetId();
  if (id < 0) return false;
  if (Level().State != CurLevelState::Win && Level().GameState() != LevelPlayState::enQuit)
    FeedCollectors(blocker);
  config::TargetData* target = GetFistTargetDataById(id);
  // In a coin level needCollect counts up from the coins gathered, so a value below 1 doesn't mean
  // done there.
  if (!target || (!IsCoinLevel() && target->needCollect < 1)) return false;
  CollectLevelTarget(id, blocker, *target, pos);
  return true;
}

void TiledMap::AddCollector(Blocker& collector, int rank) {
  // Keeps the ranks ascending and puts a newcomer behind its equals: a second 1 added to ranks 1
  // and 3 lands between them.
  auto behind = std::find_if(m_collectors.begin(), m_collectors.end(),
                             [&](const Collector& c) { return c.rank > rank; });
  m_collectors.insert(behind, {&collector, rank});
}

void TiledMap::FeedCollectors(Blocker& blocker) {
  // Destroyed collectors are swept out before the loop calls them.
  std::erase_if(m_collectors, [](const Collector& c) { return !c.blocker || c.blocker->IsDestroy(); });
  for (const Collector& collector : m_collectors) {
    // The first collector to accept ends the round, so one blocker feeds one collector and lower
    // ranks go first.
    if (collector.blocker->TryCollect(blocker)) return Level().OnObstacleReached();
  }
}

// In a coin level the coins count up; elsewhere a target counts down to 0.
void TiledMap::CollectLevelTarget(int id, Blocker& blocker, config::TargetData& target, engine::Vec3 pos) {
  LevelContext& level = Level();
  // Counted before the coin level branch, which copies the new total into the target.
  if (blocker.Id() == BlockerID::coinid) ++level.CollectCoin;
  if (IsCoinLevel()) {
    target.needCollect = level.CollectCoin;
    return PlayCollectFly(id, blocker, -1, pos);
  }
  // Capped at what is left, so needCollect stops at 0: a worth of 3 with 2 wanted counts as 2.
  const int count = std::min(level.Features().CountsFor(id), target.needCollect);
  level.MultiBoardScroll().Wall().Collect(blocker, count);
  target.needCollect -= count;
  PlayCollectFly(id, blocker, count, pos);  // before those are told that end with the last one
  if (target.needCollect == 0) TellBlockers(&Blocker::OnTargetCollectComplete, id);
}

// The panel counts when the piece has arrived there, or at once when nothing flies, as to a wall of TNT, which gets a
// spark instead. Whatever goes wrong with its picture, it is collected.
void TiledMap::PlayCollectFly(int id, Blocker& blocker, int count, engine::Vec3 startPos) {
  // May be the end of the map; it is dereferenced only once flies has ruled that out.
  auto end = m_collectIDPosMap.find(id);
  const bool flies = m_mono && blocker.IsPlayCollect && blocker.IsHasAttribute(BlockerAttribute::flyTarget) &&
                     end != m_collectIDPosMap.end() && id != BlockerID::macaronBox &&
                     !Level().MultiBoardScroll().Wall().IsBuilt();
  if (!flies) {
    blocker.IsPlayCollect = true;  // the next one does
    return core::EventDispatcher::Notify(event::TargetCountChange, id, count, false);
  }
  const bool waits = !IsSequentialFullScreenEffect(blocker.MatchEffectType());
  // Spreads the departures: a value of 2 from the level gives a wait of 0.07. Sequential
  // full-screen effects don't wait here.
  const float wait = waits ? float(Level().TakeCollectWaitFlyTime()) * 0.03f + 0.01f : 0;
  const int board = Level().UnlockMapIndex;  // the panel may count for the next one by then
  // Captures by value, since the flight may land after this method has returned.
  auto arrived = [=] {
    if (Level().UnlockMapIndex == board)
      core::EventDispatcher::Notify(event::TargetCountChange, id, count, true);
  };
  const bool hasLeft = engine::Guarded("a flight to the panel", [&] {
    m_mono->ShowCollectFlight(blocker, id, startPos, end->second, wait, arrived);
  });
  // If the flight couldn't be started, the count is reported now, or the panel would miss it.
  if (!hasLeft) arrived();
}

void TiledMap::CollectConvertCoins(Blocker& /*blocker*/, int count, engine::Vec3 startPos) {
  if (count < 1) return;
  // The coins are credited in full at once; the flights merely move the shown number, by one for
  // each arrival.
  Level().AddConvertCoins(count);
  const bool isCoinLevel = IsCoinLevel();
  auto arrived = [isCoinLevel] {
    if (isCoinLevel) {
      core::EventDispatcher::Notify(event::TargetCountChange, int(BlockerID::coinid), -1, true);
    } else {
      core::EventDispatcher::Notify(event::ConvertCoinCountChange, -1);
    }
    Level().Stage().PlayLimitSound(kSoundCoin);
  };
  for (int i = 0; i < count; ++i) {
    if (m_mono) {
      m_mono->ShowCoinFlight(startPos, isCoinLevel ? m_collectIDPosMap[BlockerID::coinid] : m_convertCoinPos,
                             0.04f * float(i), arrived);
    } else {
      arrived();
    }
  }
}

void TiledMap::OnGetTargetPos(const std::vector<config::TargetData>& panel, engine::Vec3 coinCounter) {
  m_convertCoinPos = coinCounter;
  m_collectIDPosMap.clear();  // the panel may lie elsewhere now
  // For a repeated type emplace keeps the first position, just as GetFistTargetDataById finds the
  // first target.
  for (const config::TargetData& target : panel) m_collectIDPosMap.emplace(target.lvldata->type, target.pos);
}

std::string TiledMap::GetTargetDataStr() const {
  std::string text;
  if (!Level().TargetDataList) return text;
  for (const config::TargetData& target : *Level().TargetDataList) {
    if (!GetBlockData(target.lvldata->type)) continue;
    // Writes id:left/total and a space, as in "7:3/20 ". Ids without block data were passed over
    // above.
    text += engine::Format("{}:{}/{} ", target.lvldata->type, target.needCollect, target.lvldata->count);
  }
  return text;
}

}  // namespace board
