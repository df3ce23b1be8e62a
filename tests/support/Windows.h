#pragma once
// The game's windows as a player has them, unseen:
//
//   struct ShopTest : tests::Windows {};
//   TEST_F(ShopTest, BuysAPack) {
//     UICtrlShop::OpenUI();
//     Wait(0.5f);                       // until it has come in
//     Click("BuyBtn");                  // with a finger: what is covered can't be clicked
//     EXPECT_EQ(TextOf("CoinText"), "900");
//   }
#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "engine/scene/Node.h"

namespace tests {

struct Windows : testing::Test {
  Windows();
  ~Windows() override;

  static void Step(int count = 1);
  static void Wait(float seconds);
  static void PressBack();
  static void Click(std::string_view nodeName);
  static void TapAt(engine::Vec2 screen);  // whatever lies there
  static std::string TextOf(std::string_view nodeName);  // of the label on or below it
  static bool IsShown(std::string_view nodeName);
  // In the topmost window that shows one of this name; null when none does.
  static engine::Node* Find(std::string_view nodeName);
};

// Templates, texts, clips and the windows' table, as they are in content/. No pictures are needed.
void LoadWindowContent();

}  // namespace tests
