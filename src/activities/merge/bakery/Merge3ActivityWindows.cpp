#include "activities/merge/bakery/Merge3ActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"
#include "engine/base/Format.h"

namespace activities {

constexpr engine::Color kIcing = engine::Color::Hex(0xE8638F);
constexpr int kCakeText = 916504;

// He grumbles as long as there is only small stuff in his shop.
MergeFigure UICtrlMerge3ActivityMain::Figure() const {
  return {engine::Format("ui_merge3activity_{}_baker_", Game().GetThemeId()), 9, "angry"};
}

void UICtrlMerge3ActivityMain::ShowRules() { UICtrlMerge3ActivityInstruction::OpenUI(); }

void UICtrlMerge3ActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(std::move(prize), kCakeText, kIcing, std::move(then));
}

}  // namespace activities
