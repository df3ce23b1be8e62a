#pragma once
// What events show on the screen of a level, and what the screen tells them of the level.
//
//   m_panels.Show(*uiview);                          // a level begins
//   m_panels.Tell(&EventPanel::OnWindowOpened);
#include <set>
#include <vector>

#include "level/windows/EventPanels.h"

namespace level {

struct UIViewGame;

class ScreenPanels {
 public:
  ~ScreenPanels() { Clear(); }
  void Show(const UIViewGame& view);
  void Clear();
  void Tell(void (EventPanel::*news)()) const;
  void OnUIShowHide(const std::string& uiName, bool isShow);  // some windows keep the player from the level

 private:
  EventPanel* Attach(EventPanelKind kind, engine::Node* place);
  void LendFigure(engine::Node& figure, engine::Node* mount);
  void TakeFigureBack();

  std::vector<EventPanelPtr> m_panels;
  std::set<std::string> m_uiShowSet;  // of those windows
  struct {
    engine::Ref<engine::Node> figure, home;
    engine::Vec3 position, scale;
  } m_lent;
};

}  // namespace level
