#pragma once
// At home after a won level: its coins fly to the counter that they raise.
//
//   UICtrlGameCompleteFly::ShowFlyWindow(*coinCounter, [] { ... });      // and then, or at once: what
//   follows
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewGameCompleteFly : ui::UIViewBase {
  ui::Part<engine::Node> CoinOriPos_trans{this, "CoinOriPos_trans"};  // where they come from
  ui::Part<engine::Node> Coin{this, "Coin"};                          // copied for each of them
};

class UICtrlGameCompleteFly : public ui::UICtrlBase<UIViewGameCompleteFly> {
 public:
  // The counter holds the number that the player has now.
  static void ShowFlyWindow(engine::Node& counter, std::function<void()> then);
  void InitCtrl() override;
  void DestroyImmediately() override;

 private:
  void CheckStartFly(engine::Node& counter);
  void SendCoin(int index);
  void OnCoinArrived(int index);
  void ShowCount(int count);
  engine::Ref<engine::Node> m_counter;
  int m_coins = 0, m_total = 0;  // that fly; that the player has in the end
};

}  // namespace level
