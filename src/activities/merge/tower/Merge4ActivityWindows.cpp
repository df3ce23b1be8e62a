#include "activities/merge/tower/Merge4ActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"
#include "engine/base/Format.h"

namespace activities {

constexpr engine::Color kNight = engine::Color::Hex(0x5B3FB5);
constexpr int kCrystalText = 916404;

MergeFigure UICtrlMerge4ActivityMain::Figure() const {
  return {engine::Format("ui_merge4activity_{}_mage_", Game().GetThemeId()), 7};
}

void UICtrlMerge4ActivityMain::ShowRules() { UICtrlMerge4ActivityInstruction::OpenUI(); }

void UICtrlMerge4ActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(std::move(prize), kCrystalText, kNight, std::move(then));
}

}  // namespace activities
