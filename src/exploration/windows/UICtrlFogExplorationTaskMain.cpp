/*
 * Lists the region's open tasks and plays what has changed since the last look. OnShow picks the
 * chapter, fills boxes and rows in their earlier state, then starts Run, which ticks off the
 * completed task, brings in the remaining ones and moves the bar. For a finished chapter the way
 * out goes through ShowPrize, both from Run and from closing. Rows and m_tasks share their index,
 * and the task just completed must be at 0.
 */
#include "exploration/windows/UICtrlFogExplorationTaskMain.h"

#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "exploration/things/TaskPicture.h"
#include "exploration/windows/FogExplorationWindows.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"

namespace exploration {

using config::GameTable::GetStr;
using rewards::PrizeBox;
using rewards::PrizeBoxState;

namespace {

constexpr int kChapterText = 23660;  // "Chapter {0}"
constexpr const char *kTickClip = "ui_anim_fogexploration_taskitem_complete",
                     *kComeClip = "ui_anim_fogexploration_taskitem_open";

// Outlives the window, so that the next opening can start the bar where this one left it.
ChapterProgress s_seen;  // the bar goes on from there

}  // namespace

void UICtrlFogExplorationTaskMain::RegisterEvent() {
  for (size_t i = 0; i < uiview->Tasks.size(); ++i) {
    // Captures the row's index and not a task, because ShowTasks fills the same rows with other
    // tasks later.
    AddUIClickEvent(uiview->Tasks[i]->Btn, [this, i] { OnClickTask(i); });
  }
}

void UICtrlFogExplorationTaskMain::OnShow() {
  m_isChapterDone = Event().ChapterToShow() > 0;
  // While a finished chapter waits to be shown, the whole sheet is about that one, not the current
  // chapter.
  m_progress =
      Event().GetChapterProgress(m_isChapterDone ? Event().ChapterToShow() : Event().GetCurrentChapter());
  uiview->ChapterText->SetString(engine::FormatText(GetStr(kChapterText), m_progress.chapter));
  uiview->TaskProgressText->SetString(engine::Format("{}/{}", m_progress.done, m_progress.total));
  // If the last look was at another chapter, the bar starts from 0; Run moves it on from here.
  uiview->TaskProgressBar->SetValue(s_seen.chapter == m_progress.chapter ? s_seen.Share() : 0, false);
  if (uiview->ClockRootRect)
    InitCommonClock(uiview->ClockRootRect.Get(), Event().RemainTime(), "CommonActivityClock");
  ShowBoxes();

  std::vector<const TaskRow*> tasks;
  // Goes in first because Run plays the tick on row 0. The loop below skips completed tasks, so it
  // isn't listed twice.
  if (const TaskRow* done = Event().LastCompletedTask()) tasks.push_back(done);
  if (!m_isChapterDone) {
    for (const TaskRow* task : Event().CurMapRegionTaskDatas()) {
      if (!Event().IsTaskCompleted(task->TaskId)) tasks.push_back(task);
    }
  }
  constexpr float kAroundTasks = 710, kTaskHeight = 176;
  // Three tasks give 710 + 176 * 3 = 1238; an empty list keeps the height of one row. Measured
  // before the list is moved into ShowTasks.
  uiview->Card->SetHeight(kAroundTasks + kTaskHeight * float(std::max<size_t>(tasks.size(), 1)));
  ShowTasks(std::move(tasks));
  Run(Alive()).Start();
}

void UICtrlFogExplorationTaskMain::ShowBoxes() {
  for (size_t i = 0; i < uiview->BoxGroups.size(); ++i) {
    // Boxes are counted from 0, chapters from 1. With chapter 3 on show, boxes 1 and 2 are open
    // and the others shut, including the present one, whose prize ShowPrize brings. A chapter
    // without a reward has its box hidden.
    const int chapter = int(i) + 1, reward = Event().GetChapterRewardId(chapter);
    const FogExplorationChapterBox& box = *uiview->BoxGroups[i];
    const bool isPresent = chapter == m_progress.chapter;
    box.Root()->SetActive(reward > 0);
    box.Chosen.SetActive(isPresent);
    box.ChapterName->SetString(engine::FormatText(GetStr(kChapterText), chapter));
    box.Box->GetNode().SetLocalScale(isPresent ? 1 : 0.8f);
    box.Box->Set({.bundleId = reward,
                  .look = PrizeBox::LookOfStage(chapter),
                  .state = chapter < m_progress.chapter ? PrizeBoxState::Open : PrizeBoxState::Shut});
  }
}

void UICtrlFogExplorationTaskMain::ShowTasks(std::vector<const TaskRow*> tasks) {
  m_tasks = std::move(tasks);
  for (size_t i = 0; i < uiview->Tasks.size(); ++i) {
    FogExplorationTaskItem& item = *uiview->Tasks[i];
    const bool isThere = i < m_tasks.size();
    item.Root()->SetActive(isThere);
    if (!isThere) continue;
    const TaskRow& task = *m_tasks[i];
    const bool isDone = Event().IsTaskCompleted(task.TaskId);
    ShowTaskPicture(*item.TaskIcon, task);
    item.TaskDesText->SetString(GetStr(task.TaskDescId));
    item.CountText.SetActive(!isDone);
    // Shows what has been collected: of 5 with 2 remaining, "3/5".
    item.CountText->SetString(
        engine::Format("{}/{}", task.CollectCount - Event().RemainingOf(task), task.CollectCount));
    item.CheckMarkObj.SetActive(isDone);
  }
}

// Ticks off what was just done, then moves the bar.
engine::Task<> UICtrlFogExplorationTaskMain::Run(engine::CancelToken shown) {
  if (Event().LastCompletedTask()) {
    // Consumed before the first wait, so a sheet closed during the animation doesn't tick the same
    // task off again next time.
    Event().ConsumeLastCompletedTask();
    if (!uiview->Tasks.empty() && uiview->Tasks[0]->Motion) {
      co_await engine::Seconds(uiview->Tasks[0]->Motion->Play(kTickClip), shown);
    }
    if (!m_isChapterDone) {
      // Drops the completed task at the front; the braces build a new list, so m_tasks can be
      // replaced while it is the source.
      ShowTasks({m_tasks.begin() + 1, m_tasks.end()});
      for (size_t i = 0; i < m_tasks.size() && i < uiview->Tasks.size(); ++i) {
        if (uiview->Tasks[i]->Motion) uiview->Tasks[i]->Motion->Play(kComeClip);
      }
    }
  }
  // Stored before the bar moves: if the sheet closes midway, the next one starts from the value
  // already reached.
  s_seen = m_progress;
  co_await uiview->TaskProgressBar->SetValueByTweenAsync(m_progress.Share(), true);
  // The tween takes no token, so the sheet may be gone by the time it ends; hence the check.
  if (m_isChapterDone && !shown.IsCancelled()) ShowPrize();
}

void UICtrlFogExplorationTaskMain::OnClickClose() { m_isChapterDone ? ShowPrize() : Destroy(); }

void UICtrlFogExplorationTaskMain::ShowPrize() {
  // The chapter is captured by value, so the step doesn't depend on the sheet. OnChapterShown is
  // reached on both paths: at once for an empty bundle, otherwise as the callback of the gift box
  // window.
  Answer([chapter = m_progress.chapter] {
    const auto then = [] { Event().OnChapterShown(); };
    const int bundle = Event().GetChapterRewardId(chapter);
    if (rewards::RewardManager::Instance().GetRewardBundle(bundle).empty()) return then();
    const auto& parked = rewards::DelayRewardManager::Instance();
    UICtrlFogExplorationGiftBoxReward::OpenUI(
        {.RewardDataList = parked.WaitingOf(bundle, core::CommonSourceAlias::FogExploration, {}),
         .RewardId = bundle,
         .BoxLook = PrizeBox::PicturesOf(PrizeBox::LookOfStage(chapter)),
         .BoxLevel = chapter},
        then);
  });
}

void UICtrlFogExplorationTaskMain::OnClickTask(size_t index) {
  // Ignores rows without a task and the completed one that is still being ticked off.
  if (index >= m_tasks.size() || Event().IsTaskCompleted(m_tasks[index]->TaskId)) return;
  Answer([task = m_tasks[index]->TaskId] {
    core::EventDispatcher::Notify(event::TriggerTimeLineTaskPathShow, task);
  });
}

}  // namespace exploration
