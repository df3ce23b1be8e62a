#pragma once
// The buttons at the foot of a pop-up: alone, or beside one that is paid with an advert. "Btns" in templates
// holds both groups.
#include "ui/core/Parts.h"
#include "ui/widgets/GUIButton.h"

namespace level {

struct BtnGroup : ui::PartGroup {
  BUTTONS(NormalBtn, ADBtn);
  void HideAll() const { Show(false, false); }
  void ShowAll() const { Show(true, true); }
  void Show(bool normal, bool advert) const {
    NormalBtn.SetActive(normal);
    ADBtn.SetActive(advert);
  }
};
using BtnGroups = ui::Parts<BtnGroup>;

// The single button, or the pair.
inline void ShowButtons(const BtnGroups& groups, bool hasAdvert) {
  for (const auto& group : groups) group->HideAll();
  if (hasAdvert && groups.size() > 1) {
    groups[1]->ShowAll();
  } else if (!groups.empty()) {
    groups[0]->Show(true, false);
  }
}

}  // namespace level
