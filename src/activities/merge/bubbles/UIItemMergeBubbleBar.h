#pragma once
// Below the board while the player looks at a bubble: what is in it, what it costs, what he has, and a bin.
//
//   uiview->BubbleBar->Begin(bakery, *uiview->Board);             // as the page opens
#include "activities/merge/bubbles/MergeBubbles.h"
#include "activities/merge/UIItemMergeBoard.h"

namespace activities {

class UIItemMergeBubbleBar : public ui::UIItemBase {
 public:
  void Begin(MergeGame& game, UIItemMergeBoard& board);
  void Tick() override;
  bool Leave();                             // the bubble that is looked at; false: there is none
  void Offer(int cell);                     // opens by itself, where the player may be tapping something else
  std::function<void(bool isOpen)> OnOpen;  // what stands there makes room

  NODES(BubbleRootObj, BubblePriceCoin);
  IMAGES(BubbleIconImg);
  TEXTS(BubblePriceText);
  BUTTONS(BuyBubbleBtn, DeleteBubbleBtn, CloseBubbleRootBtn);

 private:
  void OnCreated() override;
  void Choose(int cell);  // -1: none
  bool IsMeant();         // a tap: the player has seen what he taps
  void ChooseNew();       // the first one shows itself
  void ShowTimes() const;
  MergeGame* m_game = nullptr;
  engine::Ref<UIItemMergeBoard> m_board;
  int m_chosen = -1;
  float m_passed = 0;
  double m_seenFrom = 0;
  bool m_isNew = false;  // he hasn't asked for it
};

}  // namespace activities
