#pragma once
// At home after a won level: its coins and diamonds fly to the counters that they raise. A tap brings them
// there at once.
//
//   UICtrlGameCompleteFly::ShowFlyWindow([] { ... });     // and then
#include "rewards/RewardData.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/text/TextHelpers.h"

namespace level {

struct UIViewGameCompleteFly : ui::UIViewBase {
  BUTTONS(SkipBtn);
  NODES(CoinOriPos_trans, DiamondOriPos_trans);  // where they come from
  PARTS(ui::UITextColor, CoinAddContent);        // how many coins
};

class UICtrlGameCompleteFly : public ui::UICtrlBase<UICtrlGameCompleteFly, UIViewGameCompleteFly> {
 public:
  static constexpr float DIAMOND_FLY_DELAY = 1.2f;  // seconds after the coins
  static void ShowFlyWindow(std::function<void()> then);

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void ShowCoinAdd(int coins, bool isBuffed);
  void Fly(int rewardId, rewards::RewardList given, engine::Ref<engine::Node> start, float delay);
  int m_flying = 0;
};

}  // namespace level
