#pragma once
// What there is to do in this region of the land, and how far its chapter is. A task that was just done is ticked off
// first; a chapter that is done fills the bar, and its box follows. A tap on a task leads to its goal.
//
// The box comes, too, when the player closes the sheet meanwhile, and after a new start of the game.
#include "exploration/FogExplorationActivityManager.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UICtrlBaseClock.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace exploration {

struct FogExplorationTaskItem : ui::PartGroup {
  BUTTONS(Btn);
  IMAGES(TaskIcon);
  TEXTS(TaskDesText, CountText);
  NODES(CheckMarkObj);
  PARTS(engine::Animation, Motion);
};

struct FogExplorationChapterBox : ui::PartGroup {
  PARTS(rewards::PrizeBox, Box);
  TEXTS(ChapterName);
  NODES(Chosen);  // the present one
};

struct UIViewFogExplorationTaskMain : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBack_btn);
  PARTS(ui::ProgressBar, TaskProgressBar);
  TEXTS(TaskProgressText, ChapterText);
  LIST_OF(FogExplorationChapterBox, BoxGroups);
  LIST_OF(FogExplorationTaskItem, Tasks);
  NODES(ClockRootRect);
  PARTS(engine::RectTransform, Card);
};

class UICtrlFogExplorationTaskMain
    : public ui::UICtrlBase<UICtrlFogExplorationTaskMain, UIViewFogExplorationTaskMain, ui::UICtrlBaseClock> {
 public:
  void OnClickClose() override;

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void ShowBoxes();
  void ShowTasks(std::vector<const TaskRow*> tasks);
  engine::Task<> Run(engine::CancelToken shown);
  void OnClickTask(size_t index);
  void ShowPrize();

  std::vector<const TaskRow*> m_tasks;  // as they are listed
  ChapterProgress m_progress;
  bool m_isChapterDone = false;
};

}  // namespace exploration
