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

}  // namespace activities
