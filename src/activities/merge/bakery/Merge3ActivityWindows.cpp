/*
 * Fills in what the event's main window has of its own: where its rules open, and the text and
 * colours that go with the final prize. The callback is passed on, not called here.
 */
#include "activities/merge/bakery/Merge3ActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"

namespace activities {

constexpr engine::Color kIcing = engine::Color::Hex(0xE8638F), kBroth = engine::Color::Hex(0xC8573A);
constexpr int kCakeText = 916504;

void UICtrlMerge3ActivityMain::ShowRules() { UICtrlMerge3ActivityInstruction::OpenUI(); }

void UICtrlMerge3ActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(Game(), std::move(prize), kCakeText, {kIcing, kIcing, kBroth}, std::move(then));
}

}  // namespace activities
