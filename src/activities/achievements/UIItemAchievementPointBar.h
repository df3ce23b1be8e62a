#pragma once
// The points of a run, on their way to the next large gift, which stands at the end. Smaller ones lie on the track.
//
//   uiview->PointBar->Refresh(points);
//   uiview->PointBar->AddGain(15);        // counts up, and hands over whatever it passes
#include <vector>

#include "activities/achievements/AchievementTables.h"
#include "engine/loop/Cancel.h"
#include "engine/motion/Tween.h"
#include "engine/ui/ScrollRect.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

struct UIItemAchievementPointRewardCell : ui::PartGroup {
  PARTS(rewards::PrizeBox, Gift);
  TEXTS(NeedPoint_txt);
};

class UIItemAchievementPointBar : public ui::UIItemBase {
 public:
  void Refresh(int points);
  void AddGain(int points);
  engine::Vec3 FlyTarget() const { return Point_txt->GetNode().Position(); }

  TEXTS(Point_txt);
  PARTS(engine::ScrollRect, Track);
  PARTS(ui::ProgressBar, PointProgressBar);
  LIST_OF(UIItemAchievementPointRewardCell, Stages);
  PARTS(UIItemAchievementPointRewardCell, FinalCell);

 private:
  struct Stage {
    const AchievementPointRewardTableData* row;
    UIItemAchievementPointRewardCell* cell;
    float place;  // on the track, in widths of a cell
  };
  void Show(float points);

  std::vector<Stage> m_stages;  // with the large gift as the last
  float m_shown = 0;
  int m_target = 0;
  engine::Tween m_count;
  engine::CancelSource m_gifts;
};

}  // namespace activities
