#include "activities/merge/tower/Merge4ActivityWindows.h"

#include "activities/merge/MergeFrameReward.h"
#include "engine/base/Format.h"

namespace activities {

constexpr engine::Color kNight = engine::Color::Hex(0x5B3FB5);
constexpr int kCrystalText = 916404, kHappyFrom = 7;

std::string UICtrlMerge4ActivityMain::FigureIcon(int progress) const {
  const char* mood = progress < kHappyFrom ? "busy" : progress < Game().GetMaxProgress() ? "happy" : "final";
  return engine::Format("ui_merge4activity_{}_mage_{}", Game().GetThemeId(), mood);
}

int UICtrlMerge4ActivityMain::GuideText(int text) const {
  constexpr int kFirst = 23115, kOwn = 916410;
  return text - kFirst + kOwn;
}

void UICtrlMerge4ActivityMain::ShowRules() { UICtrlMerge4ActivityInstruction::OpenUI(); }

void UICtrlMerge4ActivityMain::ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) {
  ShowFrameAndPrize(std::move(prize), kCrystalText, kNight, std::move(then));
}

}  // namespace activities
