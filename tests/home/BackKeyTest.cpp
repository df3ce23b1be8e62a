// The back key leads home from each page there, and from home out of the game.
#include "app/device/Phone.h"
#include "home/UICtrlTab.h"
#include "support/OverHome.h"
#include "support/WholeGame.h"

namespace {

using home::EnTabTag;
using home::UICtrlTab;
using tests::Windows;

// Takes the place of the current phone while it lives and counts how often the game wants to leave
// for the home screen.
struct PhoneWithHome : app::Desktop {
  int shown = 0;
  PhoneWithHome() { SetCurrent(this); }
  ~PhoneWithHome() override { SetCurrent(nullptr); }
  void ShowHomeScreen() override { ++shown; }
};

struct BackKeyTest : tests::WholeGame {
  BackKeyTest() : WholeGame(true, 30) {}
  // As a member it is made after the whole game has been built and goes before that is torn down.
  PhoneWithHome phone;
};

TEST_F(BackKeyTest, LeadsHomeAndThenOut) {
  tests::LeaveAllWindows();
  UICtrlTab::UICtrl()->Jump2PageDirectly(EnTabTag::enLeaderBoard);
  Windows::Wait(1);
  Windows::PressBack();
  Windows::Wait(1);
  EXPECT_TRUE(UICtrlTab::IsTabPage(EnTabTag::enHome));
  EXPECT_EQ(phone.shown, 0);
  // With no window left on the home page, the key has nothing to close there and must lead out.
  tests::LeaveAllWindows();
  Windows::PressBack();
  EXPECT_EQ(phone.shown, 1);
}

}  // namespace
