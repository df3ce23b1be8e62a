#pragma once
// The page of the album at home: what it gives once it is full, its books, and the stars that doubles bring.
#include "cards/CollectCardsMgr.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollRect.h"
#include "home/HomePages.h"
#include "rewards/ui/GUIItemNum.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/CommonActivityClock.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace cards {

// A book. A tap opens it.
class UICtrlCollectCardsMainScrollCell : public ui::UIItemBase {
 public:
  void InitData(const CollectCardBookTableData& book);
  void Recycle(float delay = 0) override;
  int BookId() const { return m_bookId; }

  BUTTONS(Btn);
  IMAGES(Ground, IconImg);
  TEXTS(Nametxt, Progresstxt, RedPointTxt);
  PARTS(ui::ProgressBar, Progress);
  NODES(CompleteGo, RedPointRoot, RewardItemRoot);

 private:
  void OnCreated() override;
  int m_bookId = 0;
  engine::Ref<rewards::GUIItemNum> m_reward;
};

struct UIViewCollectCardsMain : ui::UIViewBase {
  IMAGES(TopMainTexture);
  NODES(ActiveObj, UnActiveObj, ClosedLock, ScrollContent, StarBoxRedGo, CompleteObj);
  PARTS(engine::RectTransform, MainAdapter);
  PARTS(engine::ScrollRect, Scroller);
  TEXTS(DesText, TitleTxt, Progress_txt, StarNum_txt);
  PARTS(ui::ProgressBar, Progress);
  PARTS(ui::CommonActivityClock, Clock, BigHourClock);
  BUTTONS(BigHourBtn);  // in its place while packs are bigger; a tap tells what that is
  PARTS(rewards::PrizeBox, Box);
  PARTS(rewards::GUIRewardsDisplay, BestOfPrize);  // the box tells the rest
  BUTTONS(InfoBtn, StarBoxBtn, BadgeBtn);
  IMAGES(BadgeImg);
};

class UICtrlCollectCardsMain
    : public ui::UICtrlBase<UICtrlCollectCardsMain, UIViewCollectCardsMain, home::TabPage> {
 public:
  void RegisterEvent() override;
  void PureShow() override;
  void Tick() override;
  void OnJump2Page() override;
  void OnLeavePage() override;
  void ScreenAdapter(const home::PageRoom& room) override;
  bool TakesTaps() const override { return true; }

 private:
  void RefreshUI();
  void ShowDots();
  void ShowBestOfPrize();
  void RefreshBooks();
  void ShowWhyOff();
  void StartGuides();
  engine::Task<> ShowDiamondBook(engine::CancelToken shown);
  std::vector<engine::Ref<UICtrlCollectCardsMainScrollCell>> m_cells;
  bool m_isBigHour = false;
};

}  // namespace cards
