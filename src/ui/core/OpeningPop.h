#pragma once
// How the next window is opened: as which of home's pop-ups, and what reports call the way there. The queue says it
// (AutoPopConfig::PageFrom); who opens a window beside it says so himself:
//
//   const ui::OpeningPop opening("popup_team");
//   UICtrlTeamPack::OpenUI();
//
// A window without a word was opened by a tap on its icon.
#include <utility>

#include "ui/core/IUICtrlBase.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace ui {

class OpeningPop {
 public:
  explicit OpeningPop(UIPopDefinitionEnum id, const char* pageFrom = nullptr) { s_next = {id, pageFrom}; }
  explicit OpeningPop(const char* pageFrom) : OpeningPop({}, pageFrom) {}
  ~OpeningPop() { s_next = {}; }
  OpeningPop(const OpeningPop&) = delete;
  OpeningPop& operator=(const OpeningPop&) = delete;
  static void TellTo(IUICtrlBase& window) {
    const auto [id, pageFrom] = std::exchange(s_next, {});
    window.SetWayThere(id, pageFrom);
  }

 private:
  static inline std::pair<UIPopDefinitionEnum, const char*> s_next{};
};

}  // namespace ui
