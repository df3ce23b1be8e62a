#pragma once
// The page of a merging event with a basket: it shows what comes out next.
#include "activities/merge/MergeWindow.h"

namespace activities {

struct UIViewMergeBasketWindow : UIViewMergeWindow {
  IMAGES(NextIcon);
};

class MergeBasketWindow : public MergeWindow {
 protected:
  void Refresh() override;
};

}  // namespace activities
