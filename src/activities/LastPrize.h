#pragma once
// The last prize of an event, in a large box that opens by itself over the event's page. The player has it already.
//
//   ShowLastPrize(std::move(given), kAllFreeText, engine::Color::Hex(0x3A4699), "gold");   // a PrizeBox's look
#include <functional>
#include <string>

#include "engine/base/Math.h"
#include "rewards/RewardCheckManager.h"

namespace activities {

void ShowLastPrize(rewards::RewardList given, int title, engine::Color night, const std::string& look = {},
                   std::function<void()> onClosed = {});

// Beside what a page still has to show, of prizes that the player has already: if the page goes first, home shows the rest.
// Not if it goes with the whole game, as another phone's takes its place: nobody there has won them.
//
//   const ShownAtHome rest([&given] { return given; }, kAllFreeText);
//   co_await engine::Seconds(kFireworksTime);  // he may leave
//   ShowLastPrize(std::move(given), ...);      // nothing is left now
class ShownAtHome {
 public:
  ShownAtHome(std::function<rewards::RewardList()> unseen, int title);
  ~ShownAtHome();
  ShownAtHome(const ShownAtHome&) = delete;
  ShownAtHome& operator=(const ShownAtHome&) = delete;

 private:
  const std::function<rewards::RewardList()> m_unseen;
  const int m_title, m_game;
};

}  // namespace activities
