#pragma once
// How the album works, on three pages that turn by themselves: what it gives, its packs, its cards. Once the last one was
// read, the back key closes it as well. And what packs are, for whoever asks at one among prizes.
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace home {
class UIItemCommonHead;
}

namespace cards {

// The packs with the number of cards in each.
class UIItemPackSizes : public ui::UIItemBase {
 public:
  void ShowSizes(bool areBigger);
  LIST_OF(ui::SimpleTextMeshPro, CardCounts);  // the smallest pack first
  NODES(NormalTimeRoot, XLTimeRoot);
};

struct UIViewCollectCardsInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(BackBtn, CloseBtn, ContinueBtn);
  PARTS(ui::PageView, Pages);
  LIST_OF(ui::ProgressBar, Bars);  // one for each page
  BUTTONS(ProgressGroupRoot);      // "Tap to continue" stands there
  NODES(ContinueBtnGroupRoot);     // in its place, once the last page was read
  TEXTS(TitleTxt, DescText);
  PARTS(rewards::PrizeBox, Box);
  NODES(SelfInfo);  // the player's head with the badge that he may win
  PARTS(UIItemPackSizes, PackSizes);
};
class UICtrlCollectCardsInstruction
    : public ui::UICtrlBase<UICtrlCollectCardsInstruction, UIViewCollectCardsInstruction> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  bool AndroidBackPressed() override;
  void ShowPrize();
  void OnPage(int page);
  void OnTap();
  void ShowBars();
  int LastPage() const { return int(uiview->Bars.size()) - 1; }

  int m_page = 0;
  float m_read = 0;  // share of the page
  bool m_canClose = false;
  engine::Ref<home::UIItemCommonHead> m_head;
};

// Those that the season gives are never bigger.
struct PackAskedFor {
  bool isOfSeason = false;
};
struct UIViewCollectCardsPackInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(BackBtn, CloseBtn);
  PARTS(UIItemPackSizes, PackSizes);
};
class UICtrlCollectCardsPackInstruction
    : public ui::UICtrlBase<UICtrlCollectCardsPackInstruction, UIViewCollectCardsPackInstruction,
                            ui::Shows<PackAskedFor>> {
  void OnShow() override;
};

}  // namespace cards
