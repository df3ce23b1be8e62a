#pragma once
// The train on its way round the hill, and the marks on its jar of lollies.
#include "events/gifttrain/EverlastingTreasureManager.h"
#include "rewards/ui/PrizeBox.h"
#include "shop/offers/PriceToRead.h"
#include "ui/core/UIList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

class UICtrlEverlastingTreasureCard : public ui::UIItemBase {  // a wagon
 public:
  void RefreshUI(const EverlastingTreasureTableData& wagon, bool isFirst);
  void PlayRewardEff();  // what was in it
  void PlayLocked();

  PARTS(rewards::GUIRewardsDisplay, Rewards);
  BUTTONS(PriceBtn_obj, NormalBG_obj);  // of the first one, and of those that wait
  TEXTS(Btn_txt_simple, Wait_txt_simple);
  NODES(Lock_obj, Corner_obj);
  TEXTS(Corner_txt);  // its lollies

 private:
  int m_rewardId = 0;
};

struct UIViewEverlastingTreasure : shop::UIViewOfferPage {
  PARTS(ui::HotfixController, HotfixController);
  NODES(Engine);
  LIST_OF(UICtrlEverlastingTreasureCard, Cards);  // on its way; the last one is in the tunnel
  BUTTONS(ProgressBtn);
  PARTS(ui::ProgressBar, ProgressBar);
  TEXTS(ProgressText);
  PARTS(rewards::PrizeBox, Mark);  // the next one
};
class UICtrlEverlastingTreasureNew
    : public shop::OfferPageOf<UICtrlEverlastingTreasureNew, EverlastingTreasureManager,
                               UIViewEverlastingTreasure> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override { EverlastingTreasureManager::Instance().OnPageLeft(); }

 private:
  void OnTap(int place);
  void OnSold() override;  // or taken
  void OnPricesKnown() override;
  engine::Task<> PullUp(engine::CancelToken owner);
  engine::Task<> FillJar(int lollies, engine::CancelToken owner);  // of a wagon
  void ShowWagons();
  void ShowProgress(int lollies);

  std::vector<engine::Vec2> m_places;  // of the wagons
  int m_shownStage = 0;                // the first wagon, as it is shown
  int m_shownLollies = 0;
  double m_shownAt = 0;
  shop::PriceToRead m_price;
  bool m_isPullingUp = false;
};

class UICtrlEverlastingRewardItem : public ui::UIItemBase {  // a mark
 public:
  void ShowContent(int index, int now);
  PARTS(rewards::PrizeBox, Gift);
  TEXTS(LevelTxt_simple, ScoreTxt);
  NODES(EffectObj, GetMarkObj);  // the next one; reached
};

struct UIViewEverlastingTreasureReward : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, Bg_Button);
  PARTS(ui::UIList, Marks);  // the last one on top
};
class UICtrlEverlastingTreasureReward
    : public ui::UICtrlBase<UICtrlEverlastingTreasureReward, UIViewEverlastingTreasureReward> {
  void OnShow() override;
};

class UICtrlIconEverlastingTreasure
    : public shop::OfferIconOf<UICtrlIconEverlastingTreasure, EverlastingTreasureManager> {
  void Refresh() override;
  std::string m_skin;
};

}  // namespace events
