#pragma once
// How far the main chain has come: some of its things beside each other over a bar, and what waits at its
// end.
#include "activities/merge/MergeGame.h"
#include "engine/ui/Image.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

struct MergeProgressPlace : ui::PartGroup {
  IMAGES(Icon);
  NODES(Done, Key, Lock);  // it was made; it opens something; it lies behind that
};

class UIItemMergeProgress : public ui::UIItemBase {
 public:
  void ShowProgress(const MergeGame& game, int progress, bool isMoving);
  engine::Node* PlaceOfStep(int step) const;  // null when it isn't in sight

  LIST_OF(MergeProgressPlace, Places);
  PARTS(ui::ProgressBar, Bar);
  TEXTS(ProgressText);
  NODES(Claimed);  // the last prize was won

 private:
  int m_first = 1;  // step in sight
};

}  // namespace activities
