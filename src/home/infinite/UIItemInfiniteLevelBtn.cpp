#include "home/infinite/UIItemInfiniteLevelBtn.h"

#include "app/device/VibrateManager.h"
#include "assets/ResourcePool.h"
#include "home/UICtrlTab.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/CommonAnimationManager.h"

namespace home {

using engine::On;
using level::InfiniteLevelsManager;
using ui::CommonGuideHelper;

// They have brought the new place.
static bool AreCupsToLand() {
  return ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_CUPS_FLY);
}

void UIItemInfiniteLevelBtn::OnCreated() {
  using Self = UIItemInfiniteLevelBtn;
  UIItemBase::OnCreated();
  AddUIClickEvent(InfiniteLevelBtn, [this] { OnClickInfiniteLevelContestBtn(); });
  AddEvent(level::event::OnInfiniteLevelRankChange, On<&Self::OnRankChange>(this));
  AddEvent(level::event::OnInfiniteLevelBtnGuide, On<&Self::PrepareInfiniteLevelBtnGuide>(this));
  AddEvent(level::event::OnInfiniteLevelRewardCountChange, On<&Self::RefreshInfiniteLevelRewardCount>(this));
  AddEvent(level::event::OnInfiniteBtnCollectOne, On<&Self::OnCollectOne>(this));
  AddEvent(level::event::OnInfiniteLevelCollectAnimEnd, On<&Self::OnCollectAnimEnd>(this));
}

void UIItemInfiniteLevelBtn::Render() {
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  InfiniteLevelClock->InitTime(levels.GetInfiniteLevelRemainTime());
  if (AreCupsToLand()) {
    InfiniteLevelRank_txt_simple->SetString(std::to_string(levels.TakeFormerRank()));
  } else {
    ShowRank();
  }
  RefreshInfiniteLevelRewardCount();
  PrepareInfiniteLevelBtnGuide();
}

void UIItemInfiniteLevelBtn::RefreshInfiniteLevelRewardCount() {
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  const int count = levels.GetCanClaimProgressRewardCount();
  InfiniteLevelHtc->SetTheme(levels.GetOldStage());
  InfiniteLevelRewardCountRoot.SetActive(count > 0);
  InfiniteLevelRewardCount_txt->SetString(std::to_string(count));
}

// At the end of a level home is hidden, and its cups are still to come.
void UIItemInfiniteLevelBtn::OnRankChange() {
  const UICtrlTab* shell = UICtrlTab::UICtrl();
  const bool isHidden = shell && !shell->IsActive();
  if (InfiniteLevelsManager::Instance().IsOpen() && !isHidden && !AreCupsToLand()) ShowRank();
}

void UIItemInfiniteLevelBtn::ShowRank() {
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  InfiniteLevelRank_txt_simple->SetString(std::to_string(levels.Self().rank));
  levels.TakeFormerRank();
}

// ---------------------------------------------------------------- what a level has brought

void UIItemInfiniteLevelBtn::OnCollectOne() {
  ui::CommonAnimationManager::Instance().AnimationCollect(&InfiniteLevelBtn->GetNode());
}

void UIItemInfiniteLevelBtn::OnCollectAnimEnd() {
  constexpr const char* kEffect = "Eff_IconCollect_FinalEffect";
  constexpr float kEffectTime = 2;
  auto& pool = assets::ResourceUIPool::Instance();
  if (auto* effect = pool.Pop(kEffect, &InfiniteLevelBtnEffAttachPoint_rect->GetNode())) {
    pool.Push(kEffect, effect, kEffectTime);
  }
  ShowRank();
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FlyItemArrive);
  RefreshInfiniteLevelRewardCount();
}

// ---------------------------------------------------------------- taps

void UIItemInfiniteLevelBtn::OnClickInfiniteLevelContestBtn() {
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  if (levels.IsOpen()) levels.OnButtonTapped();
  if (CommonGuideHelper::IsType(ui::EnGuideType::enInfiniteLevelBtnClick)) {
    CommonGuideHelper::TryCloseGuideAndGroupNext();
  }
}

void UIItemInfiniteLevelBtn::PrepareInfiniteLevelBtnGuide() {
  constexpr auto kType = ui::EnGuideType::enInfiniteLevelBtnClick;
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  if (!levels.IsOpen() || !levels.NeedsBtnGuide() || CommonGuideHelper::IsType(kType)) return;
  CommonGuideHelper::StartGuide({.Type = kType,
                                 .ResponseArea = engine::RectTransform::Of(InfiniteLevelBtn->GetNode()),
                                 .IsDue = [] { return InfiniteLevelsManager::Instance().NeedsBtnGuide(); },
                                 .EndAct = [] { InfiniteLevelsManager::Instance().SetBtnGuideSeen(); }},
                                ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_GUIDE);
}

}  // namespace home
