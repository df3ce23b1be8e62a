#pragma once
// The page of a track of prizes: a figure that waits to be broken, a mark for each stage, and how far it is
// to the next prize. An event says where the player stands:
//
//   class UICtrlPinataMain : public ui::UICtrlBase<UICtrlPinataMain, UIViewTrackPage, TrackPage> {
//     TrackState Track() const override { return PinataManager::Instance().Track(); }
//   };
#include "activities/ForEvents.h"
#include "engine/motion/Skeleton.h"
#include "ui/core/UICtrlBaseClock.h"
#include "ui/widgets/progress/ProgressBar.h"
#include "ui/widgets/UIStateHandle.h"

namespace activities {

enum class TrackStageState { Locked, Running, Completed };

struct TrackState {
  std::vector<TrackStageState> stages;  // in their order
  int chestLevel = 0;                   // which figure comes next; 0: all are broken
  int cur = 0, total = 0;               // on the way to it
  double remainTime = -1;               // seconds; below 0: there is no end to be shown
};

// "TrackStageStateHandle" in templates.
class TrackStageStateHandle : public ui::UIStateHandle<TrackStageState> {};

struct TrackStageMark : ui::PartGroup {
  TEXTS(stageText_green, stageText_yellow);  // the same words for two looks
  PARTS(TrackStageStateHandle, stateHandler);
};

struct UIViewTrackPage : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, closeBtn);
  BUTTONS(playBtn);  // on to the next level
  LIST_OF(TrackStageMark, stageList, 3);
  TEXTS(progressDescText, progressText);
  PARTS(ui::ProgressBar, progressBar);
  PARTS(engine::Skeleton, dogSpine);
  NODES(ClockRootTransform);
  NUMBER(progressDescTextId, 23978);  // "{0} more …"
};

class TrackPage : public ui::UICtrlBaseClock {
 public:
  virtual TrackState Track() const = 0;
  void RegisterEvent() override;
  void OnShow() override;

 private:
  UIViewTrackPage& Parts() const { return static_cast<UIViewTrackPage&>(*View()); }
};

}  // namespace activities
