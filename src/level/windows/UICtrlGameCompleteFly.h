#pragma once
// At home after a won level: its coins and diamonds fly to the counters that they raise. A tap brings them
// there at once.
//
//   UICtrlGameCompleteFly::ShowFlyWindow({coinCounter, diamondCounter}, [] { ... });     // and then
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/TextHelpers.h"

namespace level {

struct UIViewGameCompleteFly : ui::UIViewBase {
  CLOSE_BUTTONS(SkipBtn);
  NODES(CoinOriPos_trans);  // where they come from
  NODES(DiamondOriPos_trans);
  PARTS(ui::UITextColor, CoinAddContent);  // how many coins
  NODES(Coin, Diamond);                    // copied for each of them
};

// Each holds the number that the player has of it.
struct GameCompleteCounters {
  engine::Ref<engine::Node> coins, diamonds;
};

class UICtrlGameCompleteFly
    : public ui::UICtrlBase<UICtrlGameCompleteFly, UIViewGameCompleteFly, ui::Shows<GameCompleteCounters>> {
 public:
  static constexpr float DIAMOND_FLY_DELAY = 1.2f;  // seconds after the coins
  static void ShowFlyWindow(GameCompleteCounters counters, std::function<void()> then);

 private:
  void OnShow() override;
  void OnEnd() override;
  struct Flight {
    engine::Ref<engine::Node> counter, picture, start;
    int count = 0, total = 0;  // that fly; that the player has in the end
    int arrived = 0;           // pictures
    float delay = 0;
  };
  void ShowCoinAdd(int coins, bool isBuffed);
  void StartFlight(Flight flight);
  void Send(size_t flight, int index);
  void OnArrived(size_t flight);
  std::vector<Flight> m_flights;
};

}  // namespace level
