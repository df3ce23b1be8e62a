#include "activities/merge/bakery/Merge3ActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"
#include "engine/base/Format.h"

namespace activities {

constexpr engine::Color kIcing = engine::Color::Hex(0xE8638F);
constexpr int kCakeText = 916504, kHappyFrom = 9;

// He grumbles as long as there is only small stuff in his shop.
std::string UICtrlMerge3ActivityMain::FigureIcon(int progress) const {
  const char* mood = progress < kHappyFrom ? "angry" : progress < Game().GetMaxProgress() ? "happy" : "final";
  return engine::Format("ui_merge3activity_{}_baker_{}", Game().GetThemeId(), mood);
}

void UICtrlMerge3ActivityMain::ShowRules() { UICtrlMerge3ActivityInstruction::OpenUI(); }

void UICtrlMerge3ActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(std::move(prize), kCakeText, kIcing, std::move(then));
}

}  // namespace activities
