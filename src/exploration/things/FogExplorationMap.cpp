/*
 * Makes the things of the land, passes the manager's events on to them and shows what comes next:
 * prices along a task's path, goals of long paths and a dotted trail. An opened thing goes through
 * OnUnlocked; one that performs calls OnOpeningDone itself at its end, for the others the map does
 * so at once. A trail runs from ShowTaskPath through LookAtGoal to LayTrail, with one cancel token
 * for the whole way. RemoveTrail cancels it and clears the dots, so it comes before any new trail.
 */
#include "exploration/things/FogExplorationMap.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandWays.h"
#include "exploration/land/RoleManager.h"
#include "exploration/things/QuietLand.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr int kItemsInFrame = 12;
constexpr float kFarFromItem = 4;  // units; then the explorer comes by herself
constexpr float kDotSpacing = 0.7f, kDotTime = 0.12f, kTrailTime = 10;  // units, seconds
constexpr const char* kDot = "FogExplorationTaskPathMiddlePoint";

// Where a dot of a nearly straight trail lies beside it: a gentle arc, which never goes upwards.
Vec2 ArcAt(float share, Vec2 line, float length) {
  constexpr float kDeepest = 0.3f, kStraight = 0.9f;
  const float direct = line.Length();
  // A way that is more than a tenth longer or so than the direct line bends by itself and gets no
  // arc. The first test also keeps the division below from a zero length.
  if (direct <= 0 || direct < kStraight * length) return {};
  // A unit vector square to the line, with its sign chosen so that y isn't positive: for a line to
  // the right, (1, 0), it is (0, -1).
  const Vec2 side = Vec2{-line.y, line.x} * ((line.x > 0 ? -1 : 1) / direct);
  const float fromMiddle = 2 * share - 1;
  // A parabola that is 0 at both ends: a share of 0.5 lies 0.3 deep, one of 0.25 lies 0.225.
  return side * (kDeepest * (1 - fromMiddle * fromMiddle));
}

FogExplorationMap* s_shown = nullptr;

}  // namespace

FogExplorationMap* FogExplorationMap::Instance() { return s_shown; }

void FogExplorationMap::OnEnabled() {
  s_shown = this;
  Listen(true);
}
void FogExplorationMap::OnDisabled() {
  Listen(false);
  RemoveTrail();
  // The list is emptied before the goals are given back, so no recycled one stays in m_goals.
  for (const auto& goal : std::exchange(m_goals, {})) {
    if (goal) goal->Recycle();
  }
  // If another map has been enabled meanwhile, it stays the shown one.
  if (s_shown == this) s_shown = nullptr;
}

void FogExplorationMap::Listen(bool on) {
  const auto listen = [on](auto event, auto handler) {
    on ? EventDispatcher::AddListener(event, handler) : EventDispatcher::RemoveListener(event, handler);
  };
  using Self = FogExplorationMap;
  listen(event::OnUnlockFogExplorationMapItem, On<&Self::OnUnlocked>(this));
  listen(event::OnFogExplorationItemStage, On<&Self::OnStage>(this));
  listen(event::OnShowUnlockCloudArea, On<&Self::OnCloudsGo>(this));
  listen(event::OnRefreshFogExplorationTaskRegion, On<&Self::OnRegion>(this));
  listen(event::TriggerTimeLineTaskPathShow, On<&Self::ShowTaskPath>(this));
  listen(event::OnSetItemPopWindowClose, On<&Self::OnWalk>(this));
}

// ---------------------------------------------------------------- its things

engine::Task<> FogExplorationMap::InitItems() {
  const engine::CancelToken alive = Alive();
  int made = 0;
  for (const FogExplorationItemData& data : Event().Land().Items()) {
    // What was made before is left alone, so a second call just adds what is lacking.
    if (m_items.contains(data.ItemId)) continue;
    if (Event().IsItemUnlock(data.ItemId) && data.AfterUnlockAssetName.empty()) continue;
    engine::Node* node = assets::AssetManager::InstAsset("FogExplorationItem", &GetNode());
    auto* item = node ? node->Get<FogExplorationItem>() : nullptr;
    if (!item) co_return;
    m_items[data.ItemId] = item;
    item->InitItem(data);
    // Twelve things, then a pause of a frame: 30 things are spread over three frames.
    if (++made % kItemsInFrame == 0) co_await engine::NextFrame(alive);
  }
  // Comes after the loop, because the path order is written into the things themselves.
  OnRegion();
}

FogExplorationItem* FogExplorationMap::GetMapItem(int itemId) const {
  const auto found = m_items.find(itemId);
  // A thing that has destroyed itself keeps its entry here, with an empty reference, and null goes
  // back for it.
  return found == m_items.end() ? nullptr : found->second.Get();
}

template <class Action>
void FogExplorationMap::ForAll(Action action) {
  for (auto& [id, item] : m_items) {
    if (item) action(*item);
  }
}

void FogExplorationMap::OnUnlocked(int itemId) {
  // The trail led to what barred the way; with that open it shows nothing any more.
  if (itemId == m_trailEnd) RemoveTrail();
  FogExplorationItem* item = GetMapItem(itemId);
  if (item) item->OnUnlocked();
  if (!item || !item->IsOpening()) OnOpeningDone();
}
// Hands and gates whose turn has come show it; and a chapter that is done, its box.
void FogExplorationMap::OnOpeningDone() {
  ForAll([](FogExplorationItem& each) { each.RefreshItem(); });
  ShowGoals();
  // The box waits for the last opening and for films. Perform calls this after each full opening,
  // so the check is made again then.
  const bool isBusy =
      std::ranges::any_of(m_items, [](const auto& each) { return each.second && each.second->IsOpening(); });
  if (!isBusy && !FogStorySessionManager::IsOneBusy() && Event().ChapterToShow() > 0) {
    Event().ShowChapterCompleteTaskPanel();
  }
}
void FogExplorationMap::PutPricesAway(bool isAway) {
  ForAll([isAway](FogExplorationItem& each) { each.PutPriceAway(isAway); });
  for (const auto& goal : m_goals) {
    if (goal) goal->SetActive(!isAway);
  }
}
void FogExplorationMap::OnStage(int itemId, int) {
  if (FogExplorationItem* item = GetMapItem(itemId)) item->OnStage();
}
void FogExplorationMap::OnCloudsGo(int) {
  // Both the distance under the clouds and whether a gift lies free are worked out in RefreshItem.
  ForAll([](FogExplorationItem& each) { each.RefreshItem(); });
}
void FogExplorationMap::OnWalk() {
  ForAll([](FogExplorationItem& each) { each.ClosePopWindow(true); });
}

// Of several things under a finger, the one that comes first on its task's path is meant.
void FogExplorationMap::OnRegion() {
  ForAll([](FogExplorationItem& each) {
    const TaskRow* task = Event().TaskWithPathOver(each.Item().ItemId);
    const auto at =
        task ? std::ranges::find(task->PathItemIds, each.Item().ItemId) : std::vector<int>::const_iterator();
    // On the path {4, 9, 6}, thing 9 gets 1 and gives way to 4 where they overlap. Things on no
    // task's path get 0.
    each.Area->pathIndex = task ? int(at - task->PathItemIds.begin()) : 0;
  });
  ShowGoals();
}

void FogExplorationMap::Highlight(FogExplorationItem* item) {
  if (m_highlighted) m_highlighted->ShowHighlight(false);
  m_highlighted = item;
  if (item) item->ShowHighlight(true);
}

// ---------------------------------------------------------------- what comes next

void FogExplorationMap::OnItemClicked(FogExplorationItem& item) {
  // A thing whose predecessors are still closed shows its price, but isn't lit up.
  if (Event().IsItemUnlock(item.Item().PreUnlockItemIds)) Highlight(&item);
  if (const TaskRow* task = Event().TaskWithPathOver(item.Item().ItemId)) {
    // The tapped thing is left out, since its own price is up already.
    ShowPathPrices(*task, item.Item().ItemId, false);
  }
}

void FogExplorationMap::ShowNextPrices(int itemId) {
  const TaskRow* task = Event().TaskWithPathOver(itemId);
  if (!task) return;
  const std::vector<int>& path = task->PathItemIds;
  const auto at = std::ranges::find(path, itemId);
  if (at == path.end()) return;
  // At most two further on: when 4 opens on the path {4, 9, 6, 2}, 9 and 6 show their prices, and
  // 9 is lit up.
  for (auto next = at + 1; next != path.end() && next <= at + 2; ++next) {
    FogExplorationItem* item = GetMapItem(*next);
    if (!item) continue;
    if (next == at + 1) Highlight(item);
    item->ShowPopWindow();
  }
}

void FogExplorationMap::ShowPathPrices(const TaskRow& task, int withoutId, bool isFromGoal) {
  const std::vector<int>& path = task.PathItemIds;
  // If the first locked thing isn't on the path this is the end, and neither prices nor the walk
  // below follow.
  const auto first = std::ranges::find(path, Event().FirstLockedOf(task));
  for (auto at = first; at != path.end() && at < first + SHOW_TASK_PATH_POP_COUNT; ++at) {
    // The one left out still uses up its place in the count.
    FogExplorationItem* item = *at == withoutId ? nullptr : GetMapItem(*at);
    if (!item) continue;
    if (at == first) Highlight(item);
    item->ShowPopWindow();
  }
  // The explorer is fetched only when a goal's trail led here and nothing on the path is open yet;
  // later she stays where she is.
  if (!isFromGoal || first != path.begin() || first == path.end()) return;
  const FogExplorationItemData* data = Event().Land().Find(*first);
  const RoleManager* roles = RoleManager::Instance();
  const IRoleBase* role = roles && data ? roles->GetRole(data->RoleId) : nullptr;
  // At 4 units or less she is near enough and isn't moved.
  if (!role || engine::Distance(role->GetFeetPosition(), data->Position) <= kFarFromItem) return;
  EventDispatcher::Notify(event::StraightMovePlayerToTargetPos, data->RoleId, data->Position + data->RolePos,
                          data->Position);
}

// ---------------------------------------------------------------- the way to a task's goal

// While at least three things bar the way there.
void FogExplorationMap::ShowGoals() {
  constexpr int kLongWay = 3;
  const auto isFar = [](const TaskRow& task) {
    const auto& path = task.PathItemIds;
    // On a path of five with the third thing locked first, 5 - 2 = 3 and the goal stands; with the
    // fourth it is 2, and it goes. A path without a locked thing gives 0.
    return path.end() - std::ranges::find(path, Event().FirstLockedOf(task)) >= kLongWay;
  };
  std::map<int, const TaskRow*> wanted;  // by the goal, which several tasks may share
  for (const TaskRow* task : Event().CurMapRegionTaskDatas()) {
    if (!Event().IsTaskCompleted(task->TaskId) && isFar(*task))
      wanted.emplace(task->PathItemIds.back(), task);
  }
  std::erase_if(m_goals, [&](const auto& goal) {
    const auto same = std::ranges::find_if(
        wanted, [&](const auto& each) { return goal && each.second->TaskId == goal->TaskId(); });
    // Goals that are still wanted stay as they are and are struck from the list, so what remains
    // in wanted afterwards is what has to be built.
    if (same != wanted.end()) return wanted.erase(same), false;
    if (goal) goal->Recycle();
    return true;
  });
  for (const auto& [goal, task] : wanted) {
    if (const auto* item = Event().Land().Find(goal))
      m_goals.push_back(FogExplorationTaskPathEndPoint::StandAt(item->Position, *task));
  }
}

void FogExplorationMap::OnClickEndPoint(int taskId) {
  // A second tap on the same goal doesn't start its trail over.
  if (taskId != m_trailTask) EventDispatcher::Notify(event::TriggerTimeLineTaskPathShow, taskId);
}

void FogExplorationMap::ShowTaskPath(int taskId) {
  // Comes first: it sets m_trailTask to 0 and cancels the trail before, and would undo the two
  // lines below it.
  RemoveTrail();
  m_trailTask = taskId;
  LookAtGoal(taskId, m_trailIsLaid.Token()).Start();
}

// What still opens may have a film, which is watched first.
engine::Task<> FogExplorationMap::LookAtGoal(int taskId, engine::CancelToken laid) {
  co_await engine::Until([] { return !FogStorySessionManager::IsOneBusy(); });
  const auto* task = config::GameTable::FogExplorationTaskConfigTableAsset.Lookup(taskId);
  const auto* first = task ? Event().Land().Find(Event().FirstLockedOf(*task)) : nullptr;
  const auto* goal = first ? Event().Land().Find(task->PathItemIds.back()) : nullptr;
  // An unknown task or an open path has no trail. RemoveTrail also clears m_trailTask, so the goal
  // can be tapped again.
  if (!goal) co_return RemoveTrail();
  m_trailEnd = first->ItemId;
  EventDispatcher::Notify(event::SetCameraMoveToTargetPos, goal->Position, [=] {
    // The camera takes its time. By then another trail may have been asked for or the map be gone,
    // hence the token and s_shown.
    if (!laid.IsCancelled() && s_shown) {
      s_shown->LayTrail(goal->Position.XY(), first->Position.XY(), *task, laid).Start();
    }
  });
}

// From the goal back to what bars the way to it now.
engine::Task<> FogExplorationMap::LayTrail(Vec2 from, Vec2 to, const TaskRow& task,
                                           engine::CancelToken laid) {
  std::vector<Vec2> way =
      LandWays::Instance() ? LandWays::Instance()->FindTrail(from, to) : std::vector<Vec2>();
  // Where no way is found, the dots go straight from the goal to the thing.
  if (way.empty()) way = {to};
  way.insert(way.begin(), from);
  EventDispatcher::Notify(event::SetCameraMoveToTargetPos, Vec3(to), {});
  {
    // The braces end the quiet with the last dot; the prices and the long wait below come without
    // it.
    const QuietLand quiet;
    auto& pool = assets::ResourcePool::Instance();
    float length = 0, walked = 0, next = kDotSpacing;  // the next dot, from here on along the way
    // The whole length is needed before the first dot, since the arc asks for each dot's share of
    // it.
    for (size_t i = 1; i < way.size(); ++i) length += (way[i] - way[i - 1]).Length();
    for (size_t i = 1; i < way.size(); ++i) {
      const Vec2 step = way[i] - way[i - 1];
      const float stepLength = step.Length();
      for (; next < stepLength; next += kDotSpacing) {
        engine::Node* dot = pool.Pop(kDot, &GetNode());
        if (!dot) co_return;
        // Noted before the wait, so that RemoveTrail finds it even if the laying is cancelled
        // halfway.
        m_trail.push_back(dot);
        dot->SetLocalPosition(way[i - 1] + step * (next / stepLength) +
                              ArcAt((walked + next) / length, to - from, length));
        dot->SetActive(true);
        app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Fogexploration_PinPop", 1);
        app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FogExplorationWaypointShow);
        co_await engine::Seconds(kDotTime, laid);
      }
      // The rest is carried round the corner: after a step of 1 with a dot at 0.7, the next one is
      // due at 1.4, which is 0.4 into the following step.
      next -= stepLength;
      walked += stepLength;
    }
  }
  // 0 leaves no thing out, and true allows the explorer to be fetched.
  ShowPathPrices(task, 0, true);
  co_await engine::Seconds(kTrailTime, laid);
  RemoveTrail();
}

void FogExplorationMap::RemoveTrail() {
  m_trailTask = m_trailEnd = 0;
  // Cancelled before the dots are given back, so that a trail still being laid adds no more.
  m_trailIsLaid.Cancel();
  for (const auto& dot : std::exchange(m_trail, {})) {
    if (dot) assets::ResourcePool::Instance().Push(kDot, dot.Get());
  }
}

}  // namespace exploration
