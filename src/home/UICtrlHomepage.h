#pragma once
// The middle page of home: the place that the player builds up, the play button before it, the counters above
// and the events at both sides.
#include "home/buffs/UIItemHomeBuffs.h"
#include "home/HomePages.h"
#include "home/infinite/UIItemInfiniteLevelBtn.h"
#include "level/windows/before/LevelKindTag.h"
#include "rewards/RewardData.h"
#include "ui/core/UICtrlBase.h"

namespace home {

class UICtrlHomePageIconGroup;
class UICtrlUserProperty;

struct UIViewHomepage : ui::UIViewBase {
  NODES(Ground);  // while there is no place to build up
  PARTS(engine::RectTransform, RootTrans);
  PARTS(engine::RectTransform, NormalBtnGroup_rect);
  BUTTONS(gameLevel_Button);
  PARTS(engine::Animation, PlayMotion);
  IMAGES(LevelBtnImg_L, LevelBtnLip);
  TEXTS(PlayLabel);
  IMAGES(LevelBtnImg_Special);  // a racket, while levels count in a tennis duel
  PARTS(level::LevelKindTag, LevelKindTag);
  TEXTS(gameLevel_Text_simple);
  NODES(MiniGamePrize);  // a small game is on offer in place of the next level
  TEXTS(MiniGamePrizeText);
  BUTTONS(BuildIconNormal);
  NODES(BuildTaskTips_objNormal);
  TEXTS(BuildTaskTipsNormal);  // how many tasks can be paid for
  NODES(NetWordTag_obj);       // the next place has to be fetched, and the phone is offline
  NODES(UnlockText);           // another place is open
  PARTS(engine::RectTransform, MergeIconBtnRoot_rect);  // where the merge events have their icons
  PARTS(UIItemHomeBuffs, Buffs);
  PARTS(UIItemInfiniteLevelBtn, InfiniteLevelBtn_Obj);  // in place of the build button
};

class UICtrlHomepage : public ui::UICtrlBase<UICtrlHomepage, UIViewHomepage, TabPage> {
 public:
  engine::Node* GetPlayButtonTransform() const { return &uiview->gameLevel_Button->GetNode(); }
  engine::Node* MiniBuildButton() const { return &uiview->BuildIconNormal->GetNode(); }
  engine::Node* InfiniteLevelButton() const { return &uiview->InfiniteLevelBtn_Obj->GetNode(); }
  engine::Node* MergeIconRoot() const { return &uiview->MergeIconBtnRoot_rect->GetNode(); }
  UICtrlHomePageIconGroup* IconCtrl() const;
  UICtrlUserProperty* UserProperty() const;  // the counters above it

 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void PureHide() override;
  void ScreenAdapter(const PageRoom& room) override;
  bool TakesTaps() const override { return true; }

  void OnClickGameLevelButton();
  void OnOneRewardArrive(rewards::ItemType type);
  void RenderUI();
  void RefreshLevelBtnColor(level::LevelKind kind);
  void RefreshBuildBtn();
  void RefreshMiniGame();
  void RefreshDuel();
  static std::string TextWithoutLevel();

  engine::Ref<UICtrlHomePageIconGroup> m_iconCtrl;
  engine::Ref<UICtrlUserProperty> m_userProperty;
  engine::CancelSource m_idle;
};

namespace event {
inline constexpr core::Event<> OnRefreshHomepageUI{"OnRefreshHomepageUI"};  // shows all anew
}

}  // namespace home
