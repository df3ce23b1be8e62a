/*
 * Fills in what the tower's main page leaves to it: opening the rules, and showing the final prize
 * in its frame with the tower's own text and colours.
 */
#include "activities/merge/tower/Merge4ActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"

namespace activities {

constexpr engine::Color kNight = engine::Color::Hex(0x5B3FB5), kSea = engine::Color::Hex(0x2C5E9E);
constexpr int kCrystalText = 916404;

void UICtrlMerge4ActivityMain::ShowRules() { UICtrlMerge4ActivityInstruction::OpenUI(); }

void UICtrlMerge4ActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  // The prize and the callback are moved on, so neither can be used after this call.
  ShowFrameAndPrize(Game(), std::move(prize), kCrystalText, {kNight, kNight, kSea}, std::move(then));
}

}  // namespace activities
