#pragma once
// The badge of levels won in a row. Without any it hides itself.
//
//   PARTS(UIItemLevelStreak, LevelStreakItem);
//   uiview->LevelStreakItem->Setup(UIItemLevelStreak::SourceType::Victory);
#include "engine/ui/Image.h"
#include "ui/core/UIItemBase.h"

namespace events {

class UIItemLevelStreak : public ui::UIItemBase {
 public:
  enum class SourceType { MenuPlay, Homepage, Victory, Milestone };
  IMAGES(Badge);
  TEXTS(StreakText);
  BUTTONS(ClickBtn);
  NODES(BestRoot, StageRoot);

  void OnCreated() override;
  void Setup(SourceType source);

  // --- on the card of a won level ---
  static bool IsDue();
  void Show() override;

 private:
  void OnClick();
};

}  // namespace events
