#pragma once
// The five pages of home, side by side. A page is a window that lies in the shell (UICtrlTab) for good:
//
//   class UICtrlTeam : public ui::UICtrlBase<UICtrlTeam, UIViewTeam, home::TabPage> {
//     void OnJump2Page() override { ... }   // what else it hears stands below; a page may leave out all
//   };
//
// with a row of PopType -1 and DestroyType 1 in UICtrlConfig, and a line in home/Pages.cpp. Until then its
// button is grey, and swiping stops before it. Its room is what lies between the top of the screen and the
// bar of tabs. From elsewhere:
//
//   EventDispatcher::Notify(home::event::OnTabPageChange, EnTabTag::enTeam);   // goes there at once
#include "core/EventDispatcher.h"
#include "ui/core/IUICtrlBase.h"

namespace home {

enum class EnTabTag { enAreas, enLeaderBoard, enHome, enTeam, enCollection, MaxCount };

inline constexpr int kPageCount = int(EnTabTag::MaxCount);

struct PageRoom {
  float topDistance = 0;  // what a cut-out takes
};

class TabPage : public ui::IUICtrlBase {
 public:
  virtual void PureShow() { Show(); }             // it comes into view, perhaps only half
  virtual void PureHide() { Close(); }            // nothing of it is seen any more
  virtual void OnComesIntoView() {}               // after a tap on its tab
  virtual void OnJump2Page() {}                   // the player has come to it
  virtual void OnLeavePage() {}                   // and goes
  virtual void ScreenAdapter(const PageRoom&) {}  // at first, and when the screen has changed
};

namespace event {
inline constexpr core::Event<EnTabTag> OnTabPageChange{"OnTabPageChange"};  // asks for that page
inline constexpr core::Event<EnTabTag, EnTabTag> OnTabPageStartChange{
    "OnTabPageStartChange"};                                                      // from, to; nobody listens
inline constexpr core::Event<EnTabTag> OnTabPageEndChange{"OnTabPageEndChange"};  // the strip rests again
inline constexpr core::Event<> TabPageToHomeShow{"TabPageToHomeShow"};  // the page home comes into view
inline constexpr core::Event<> TabPageToHomeHide{"TabPageToHomeHide"};
}  // namespace event

}  // namespace home
