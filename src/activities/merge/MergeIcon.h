#pragma once
// The way to a merging event from home. The first time a hand points at it.
//
//   class UICtrlIconMerge3Activity : public UICtrlMergeIcon<UICtrlIconMerge3Activity, Merge3ActivityManager> {
//     MergeIconGuide Guide() const override { return {ui::EnGuideType::enMerge3ActivityIcon, GUIDE_MERGE3_ICON}; }
//   };
#include "activities/merge/MergeGame.h"
#include "activities/UICtrlActivityIcon.h"
#include "ui/guides/CommonGuideHelper.h"

namespace activities {

struct MergeIconGuide {
  ui::EnGuideType type{};
  ui::UIPopDefinitionEnum popId{};
};

template <class TIcon, class TManager>
class UICtrlMergeIcon : public UICtrlCollectingIcon<TIcon, TManager> {
 public:
  void OnInit() override {
    this->AddEvent(event::OnMergeResourceItemChanged, ui::On<&UICtrlMergeIcon::Refresh>(this));
    TManager::Instance().OnIconShown();
    if (!TManager::Instance().NeedGuide(MergeGame::kIconGuide)) return;
    ui::CommonGuideHelper::StartGuide(
        {.Type = Guide().type,
         .ResponseArea = engine::RectTransform::Of(this->IconView().GetNode()),
         .IsShowSkip = true,
         .FullScreenSkip = true,
         .IsDue = [] { return TManager::Instance().NeedGuide(MergeGame::kIconGuide); },
         .EndAct = [] { TManager::Instance().OnFinishGuide(MergeGame::kIconGuide); }},
        Guide().popId);
  }

 protected:
  virtual MergeIconGuide Guide() const = 0;

 private:
  void Refresh() override { this->ShowRedPoint(TManager::Instance().RedPointCount()); }
};

}  // namespace activities
