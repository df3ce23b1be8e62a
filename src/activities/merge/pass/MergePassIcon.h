#pragma once
// On the page of a merging event: it leads to the pass, and tells how many prizes wait there.
#include <functional>

#include "ui/core/UIItemBase.h"

namespace activities {

class MergePassIcon : public ui::UIItemBase {
 public:
  BUTTONS(btn);
  NODES(greenNoticeObj);
  TEXTS(greenNoticeText);
  std::function<void()> OnTap;  // before the pass opens
  void OnCreated() override;
  void Show() override;
};

}  // namespace activities
