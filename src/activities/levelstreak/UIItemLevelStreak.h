#pragma once
// The badge of levels won in a row. Without any it hides itself.
//
//   PARTS(UIItemLevelStreak, LevelStreakItem);
//   uiview->LevelStreakItem->Setup(UIItemLevelStreak::SourceType::Victory);
#include "engine/ui/Image.h"
#include "level/windows/LevelEvents.h"
#include "ui/core/UIItemBase.h"

namespace activities {

class UIItemLevelStreak : public ui::UIItemBase {
 public:
  enum class SourceType { MenuPlay, Homepage, Victory, Milestone };
  IMAGES(Badge);
  TEXTS(StreakText);
  BUTTONS(ClickBtn);
  NODES(BestRoot, StageRoot);

  // On the card of a won level; null without a streak.
  static level::EventPanelPtr Attach(engine::Node& place);

  void OnCreated() override;
  void Setup(SourceType source);  // the player's own, as it is now
  void Setup(SourceType source, int streakNum);

 private:
  void OnClick();
};

}  // namespace activities
