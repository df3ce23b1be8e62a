/*
 * Turns open things into finished tasks, regions and chapters. UpdateTasks is called after things
 * have opened: it ticks off the tasks of the current region, moves on while regions are done,
 * gives a chapter's box when its last task is ticked off, and then marks what the films show.
 * ChapterToShow trails behind CurChapter until the player has seen each finished chapter. The rest
 * answers questions from the same record and the task table.
 */
#include <algorithm>

#include "core/names/CommonSourceAlias.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/windows/UICtrlFogExplorationTaskMain.h"
#include "rewards/RewardManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace exploration {

using enum ui::UIPopDefinitionEnum;

// A record that hasn't been through UpdateRegions may still hold 0, which is read as the first
// region.
std::vector<const TaskRow*> FogExplorationActivityManager::CurMapRegionTaskDatas() const {
  return TasksOf(Data().CurMapId, {.region = std::max(1, Data().CurMapRegionId.Get())});
}

int FogExplorationActivityManager::RemainingOf(const TaskRow& task) const {
  // A task that is ticked off stays done, even if its count in the table grows later.
  if (IsTaskCompleted(task.TaskId)) return 0;
  const auto counts = [&](const FogExplorationItemData& item) {
    return item.TaskId == task.TaskId && IsItemUnlock(item.ItemId);
  };
  // With 3 to collect and 2 open, 1 remains; with 4 open it is 0, not -1.
  return std::max(0, task.CollectCount - int(std::ranges::count_if(Land().Items(), counts)));
}

// ---------------------------------------------------------------- regions and chapters

bool FogExplorationActivityManager::UpdateTasks() {
  // The regions go first: they may begin a chapter, whose opening film then counts when things are
  // revealed.
  const bool isNext = UpdateRegions();
  RevealWhatFilmsShow();
  return isNext;
}

// Several regions may be done at once, by things that were opened before their turn.
bool FogExplorationActivityManager::UpdateRegions() {
  FogExplorationActivityData& data = Data();
  if (data.CurMapRegionId < 1) data.CurMapRegionId = 1;
  if (data.CurChapter < 1) data.CurChapter = 1;
  if (Land().IsEmpty()) return false;
  // False on the first pass and true on later ones, so the result says whether at least one region
  // was left. If the player is in region 2 and the tasks of 3 are done already, it passes both and
  // stops at 4.
  for (bool isNext = false;; isNext = true) {
    const std::vector<const TaskRow*> tasks = CurMapRegionTaskDatas();
    for (const TaskRow* task : tasks) CompleteIfDone(*task);
    // On every pass, so that the record matches the region where the loop stops.
    KeepRemaining(tasks);
    const bool isDone =
        std::ranges::all_of(tasks, [this](auto* task) { return IsTaskCompleted(task->TaskId); });
    // Past the last region there are no tasks, and all_of is true for an empty list: without the
    // first test the loop wouldn't end.
    if (tasks.empty() || !isDone) return isNext;
    // Counts ticked-off tasks, so it has to follow CompleteIfDone. A chapter without tasks never
    // counts as complete.
    const ChapterProgress chapter = GetChapterProgress(GetCurrentChapter());
    if (chapter.total > 0 && chapter.done == chapter.total) CompleteChapter();
    ++data.CurMapRegionId;
  }
}

void FogExplorationActivityManager::CompleteIfDone(const TaskRow& task) {
  if (IsTaskCompleted(task.TaskId) || RemainingOf(task) > 0) return;
  Data().CompletedTaskIds.Add(task.TaskId);
  // When several are done in one go, the last one stays. It isn't in the record, so it is gone
  // after a restart.
  m_lastCompletedTask = task.TaskId;
  // Sent before CompleteChapter raises the chapter, so area_id is the chapter that the task was
  // reached in.
  Report("FogExploration_Progress_Unlock",
         {{"build_id", std::to_string(task.TaskId)}, {"area_id", std::to_string(GetCurrentChapter())}},
         Common::Full);
}

// For the cloud, and for older versions: they count down themselves.
void FogExplorationActivityManager::KeepRemaining(const std::vector<const TaskRow*>& tasks) {
  auto& kept = Data().CurRegionRemainTasksData;
  // Compares length, ids and order. Another region, or a changed table, has the list built anew.
  const bool isSameRegion = std::ranges::equal(
      kept.List(), tasks, [](const auto& record, auto* task) { return record->TaskId == task->TaskId; });
  if (!isSameRegion) {
    kept.Clear();
    for (const TaskRow* task : tasks) kept.Add().TaskId = task->TaskId;
  }
  for (size_t i = 0; i < tasks.size(); ++i) {
    auto& record = kept[int(i)];
    const int remaining = RemainingOf(*tasks[i]);
    // Writes only what differs, so an update that changes nothing leaves the record untouched.
    if (record.TaskCurrentCollectCount != remaining) record.TaskCurrentCollectCount = remaining;
  }
}

// The box is the player's at once. What shows it comes when there is a quiet moment, at the next visit at the latest.
void FogExplorationActivityManager::CompleteChapter() {
  const int chapter = GetCurrentChapter();
  rewards::RewardManager::Instance().SendReward(GetChapterRewardId(chapter),
                                                core::CommonSourceAlias::FogExploration, {.delay = true});
  // A chapter that still waits to be seen keeps its place; OnChapterShown gets to the later ones
  // in turn.
  if (Data().ChapterToShow < 1) Data().ChapterToShow = chapter;
  Data().CurChapter = chapter + 1;
}

void FogExplorationActivityManager::ShowChapterCompleteTaskPanel() {
  auto& queue = ui::AutoPopUIManager::Instance();
  // One panel in the queue is enough, as OnChapterShown asks for the next one itself.
  if (queue.HasPop(FOG_EXPLORATION_INGAME_TASK_PANEL_CHAPTER_END)) return;
  auto panel = ui::AutoPopUIManager::CreateConfig<UICtrlFogExplorationTaskMain>(
      FOG_EXPLORATION_INGAME_TASK_PANEL_CHAPTER_END);
  panel.Condition = [this] { return ChapterToShow() > 0; };  // he may have opened it himself
  queue.OpenUI(std::move(panel));
}

void FogExplorationActivityManager::OnChapterShown() {
  const int next = Data().ChapterToShow + 1;
  // Say chapters 2 and 3 were finished before either was seen: ChapterToShow is 2 and CurChapter
  // 4. The first call moves it to 3 and queues the panel again; the second finds 4, which isn't
  // finished, and sets 0.
  Data().ChapterToShow = next < Data().CurChapter ? next : 0;
  if (ChapterToShow() > 0) return ShowChapterCompleteTaskPanel();
  // Only once no finished chapter waits, so the new chapter begins after the last box is seen.
  core::EventDispatcher::Notify(event::OnRefreshFogExplorationTaskRegion);
  core::EventDispatcher::Notify(event::OnFogExplorationChapterBegins, GetCurrentChapter());
}

int FogExplorationActivityManager::GetCurrentChapter() const { return std::max(1, Data().CurChapter.Get()); }

ChapterProgress FogExplorationActivityManager::GetChapterProgress(int chapter) const {
  const auto tasks = TasksOf(Data().CurMapId, {.chapter = chapter});
  const auto isDone = [this](auto* task) { return IsTaskCompleted(task->TaskId); };
  return {.chapter = chapter, .done = int(std::ranges::count_if(tasks, isDone)), .total = int(tasks.size())};
}

// 0 when the map has no such chapter.
int FogExplorationActivityManager::GetChapterRewardId(int chapter) const {
  const auto* row = ChapterOf(Data().CurMapId, chapter);
  return row ? row->ChapterRewardID : 0;
}

// ---------------------------------------------------------------- all of the land

bool FogExplorationActivityManager::IsAllMapTasksCompleted() const {
  // GetMinUnfinishedTaskId is also 0 when there are no tasks at all, so a land without tasks has
  // to be ruled out first, or it could be closed at once.
  return !TasksOf(Data().CurMapId).empty() && GetMinUnfinishedTaskId() == 0;
}
// The first in the order of TasksOf that isn't ticked off; ids aren't compared. 0 means none is
// left.
int FogExplorationActivityManager::GetMinUnfinishedTaskId() const {
  for (const TaskRow* task : TasksOf(Data().CurMapId)) {
    if (!IsTaskCompleted(task->TaskId)) return task->TaskId;
  }
  return 0;
}
int FogExplorationActivityManager::GetMaxCompletedTaskId() const {
  const std::vector<int>& tasks = Data().CompletedTaskIds.List();
  return tasks.empty() ? 0 : std::ranges::max(tasks);
}
const TaskRow* FogExplorationActivityManager::LastCompletedTask() const {
  return config::GameTable::FogExplorationTaskConfigTableAsset.Lookup(m_lastCompletedTask);
}

// ---------------------------------------------------------------- a task's path

const TaskRow* FogExplorationActivityManager::TaskWithPathOver(int itemId) const {
  const TaskRow* found = nullptr;
  for (const TaskRow* task : CurMapRegionTaskDatas()) {
    const std::vector<int>& path = task->PathItemIds;
    // A path that ends at the thing wins at once, even over an earlier task that merely passes it.
    // Otherwise the first task with the thing on its path is taken.
    if (!path.empty() && path.back() == itemId) return task;
    if (!found && std::ranges::count(path, itemId) > 0) found = task;
  }
  return found;
}
// Goes in the order of the path, so it gives the next obstacle on the way. An empty path gives 0
// too.
int FogExplorationActivityManager::FirstLockedOf(const TaskRow& task) const {
  const auto locked =
      std::ranges::find_if(task.PathItemIds, [this](int itemId) { return !IsItemUnlock(itemId); });
  return locked == task.PathItemIds.end() ? 0 : *locked;
}

}  // namespace exploration
