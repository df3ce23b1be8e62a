#pragma once
// The super cards over the card of a level, and the levels that they take. What has changed since the player
// saw it last is counted before their eyes; a tap leads to the cards' own page.
#include "events/supercards/UIItemSuperCardLevelBase.h"
#include "level/windows/EventPanels.h"

namespace events {

class UIItemSuperCardMenuPlay : public ui::UIItemBase {
 public:
  LIST_OF(engine::Node, LevelRoots);  // where the cards lie
  BUTTONS(ClickBtn);
  LIST_OF(engine::Animation, ProgressCells);

  static level::EventPanelPtr OpenUI(level::PopPositionType position, engine::Node& place);  // null: not due
  static bool IsDue();
  void Open() override;
  void Show() override;
  void OnWindowOpened();
  void Recycle(float delay = 0) override;

 private:
  void SetProgressImmediate(int count);
  engine::Task<> EmptyCells(int from, int to, engine::CancelToken shown);
  static void OnClickBtn();

  std::vector<engine::Ref<UIItemSuperCardLevelBase>> m_tierCards;
  engine::CancelSource m_progress;
};

}  // namespace events
