#pragma once
// On the card before a level: the rank that an event has given the player for levels won in a row, one of
// three, and the way to the page that explains it. One event at a time has this place:
//
//   panels.Add(EventPanelKind::BuffProgress, [](PopPositionType, engine::Node& place) {
//     return IsOpen() ? level::WindowPanel<UICtrlBuffProgress>::Open(place, {.Rank = &Rank, ...}) : nullptr;
//   });
#include "activities/ranks/StreakBox.h"
#include "level/windows/EventPanels.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

struct BuffAct {
  int (*Rank)() = [] { return 0; };  // to 3
  std::string (*Icon)() = nullptr;   // a sprite; without one, the streak's box
  void (*OpenInfo)() = [] {};        // its page; the card comes back after event::OnActivityInfoPageReturn
  bool (*IsGuideSeen)() = [] { return true; };  // it explains itself the first time
  void (*OnGuideSeen)() = [] {};
  int TitleId = 0, GuideTextId = 0;
};

struct UIViewBuffProgress : ui::UIViewBase {
  BUTTONS(BuffImg_btn, BuffInfo_btn);
  TEXTS(BuffActName_txt, BuffProgress_txt);
  PARTS(ui::ProgressBar, Progress);
  PARTS(StreakBox, CurrentBox);
  IMAGES(Icon);
  NODES(LevelStreakItem);
};

class UICtrlBuffProgress : public ui::UICtrlBase<UICtrlBuffProgress, UIViewBuffProgress, ui::Shows<BuffAct>> {
 public:
  void OnWindowOpened();
  static bool IsGuiding();

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnBuffInfoShow();
  bool m_isCanClick = false;
  level::EventPanelPtr m_badge;
};

}  // namespace activities
