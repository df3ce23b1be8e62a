#pragma once
// What is new in the team, in a flat bubble over its tab: it fits below home's play button.
#include "ui/core/UICtrlBase.h"
#include "ui/popups/UITipsBase.h"

namespace social {

struct TeamNote : ui::UITipsBaseData {
  std::string text, icon;
};

struct UIViewTeamNote : ui::UIViewTips {
  IMAGES(Icon);
  TEXTS(NoteText);
};

class UICtrlTeamNote
    : public ui::UICtrlBase<UICtrlTeamNote, UIViewTeamNote, ui::Shows<TeamNote, ui::UITipsBase>> {
 public:
  static constexpr float kArrow = 38;  // reaches down into the bar of tabs

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnHomeCovered(bool isCovered);
};

}  // namespace social
