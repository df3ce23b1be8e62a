#pragma once
// What windows ask of parts of the game that come later. The application hands in its own at start-up; until
// then the answers are the ones given here.
#include <string>
#include <string_view>

#include "core/ServiceBase.h"

namespace engine {
class Node;
}

namespace ui {

class UIServices : public core::ServiceBase<UIServices> {
 public:
  virtual void PlaySound(int audioId);  // of AudiosTable
  virtual void VibrateForClick();
  virtual std::string StateName() { return {}; }          // of the application, for logs
  virtual std::string LoadingScreenName() { return {}; }  // of one that lies over all windows
  virtual bool IsBannerShown() { return false; }
  virtual bool IsOnlineLogOn() { return false; }  // for players whose windows are to be followed from afar
  void OnlineLog(std::string_view content);       // then only
  virtual void TryCloseGuideAndGroupNext() {}  // a guide that points at something makes way for its next step
  // An embedded browser over everything but the uppermost pixels. Phones have one; elsewhere nothing shows.
  virtual void ShowWebPage(const std::string& /*url*/, int /*topMargin*/) {}
  virtual void HideWebPage() {}
  // Where the texts of the home page's icons lie above all: 0 for the left column. Null while there are none.
  virtual engine::Node* IconTextParent(int /*posSymbol*/) { return nullptr; }
};

}  // namespace ui
