#pragma once
// At home after a won level: its coins and diamonds fly to the counters that they raise. A tap brings them
// there at once.
//
//   UICtrlGameCompleteFly::ShowFlyWindow({coinCounter, diamondCounter}, [] { ... });     // and then
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/TextHelpers.h"

namespace level {

struct UIViewGameCompleteFly : ui::UIViewBase {
  ui::Part<ui::GUIButton> SkipBtn{this, "SkipBtn"};
  ui::Part<engine::Node> CoinOriPos_trans{this, "CoinOriPos_trans"};  // where they come from
  ui::Part<engine::Node> DiamondOriPos_trans{this, "DiamondOriPos_trans"};
  ui::Part<ui::UITextColor> CoinAddContent{this, "CoinAddContent"};     // how many coins
  ui::Part<engine::Node> Coin{this, "Coin"}, Diamond{this, "Diamond"};  // copied for each of them
};

class UICtrlGameCompleteFly : public ui::UICtrlBase<UIViewGameCompleteFly> {
 public:
  static constexpr float DIAMOND_FLY_DELAY = 1.2f;  // seconds after the coins

  // Each holds the number that the player has of it.
  struct Counters {
    engine::Node* coins = nullptr;
    engine::Node* diamonds = nullptr;
  };
  static void ShowFlyWindow(Counters counters, std::function<void()> then);
  void InitCtrl() override;
  void RegisterEvent() override;
  void DestroyImmediately() override;

 private:
  struct Flight {
    engine::Ref<engine::Node> counter, picture, start;
    int count = 0, total = 0;  // that fly; that the player has in the end
    int arrived = 0;           // pictures
    float delay = 0;
  };
  void CheckStartFly(Counters counters);
  void ShowCoinAdd(int coins, bool isBuffed);
  void StartFlight(Flight flight);
  void Send(size_t flight, int index);
  void OnArrived(size_t flight);
  std::vector<Flight> m_flights;
};

}  // namespace level
