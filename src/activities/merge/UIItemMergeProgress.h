#pragma once
// How far the main chain has come: all of its things beside each other, in a strip that can be pushed, over a bar; and
// what waits at its end.
#include "activities/merge/MergeGame.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollRect.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

struct MergeProgressPlace : ui::PartGroup {
  BUTTONS(Touch);
  IMAGES(Icon, Key);  // what it brings
  NODES(Done, Lock);  // it was made; it lies behind a door
};

class UIItemMergeProgress : public ui::UIItemBase {
 public:
  void OnCreated() override;
  void ShowProgress(const MergeGame& game, int progress, bool isMoving);
  engine::Node* PlaceOfStep(int step) const;                 // null when there is none
  std::function<void(int step, engine::Node& place)> OnTap;  // one that is still to come

  PARTS(engine::ScrollRect, Track);
  LIST_OF(MergeProgressPlace, Places);
  PARTS(ui::ProgressBar, Bar);
  TEXTS(ProgressText);
  NODES(Claimed);  // the last prize was won

 private:
  void ScrollTo(float step, float last, bool isMoving);
  int m_progress = 0;
};

}  // namespace activities
