#pragma once
// The way to a merging event from home. The first time a hand points at it.
//
//   class UICtrlIconMerge3Activity : public UICtrlMergeIcon<UICtrlIconMerge3Activity, Merge3ActivityManager> {
//     MergeIconGuide Guide() const override { return {ui::EnGuideType::enMerge3ActivityIcon, GUIDE_MERGE3_ICON}; }
//   };
#include "activities/IconGuide.h"
#include "activities/merge/MergeGame.h"
#include "activities/merge/MergeLook.h"
#include "activities/UICtrlActivityIcon.h"

namespace activities {

struct MergeIconGuide {
  ui::EnGuideType type{};
  ui::UIPopDefinitionEnum popId{};
};

template <class TIcon, class TManager>
class UICtrlMergeIcon : public UICtrlCollectingIcon<TIcon, TManager> {
 public:
  void OnInit() override {
    MergeLook::Show(this->IconView().GetNode(), TManager::Instance().GetThemeId());
    this->AddEvent(event::OnMergeResourceItemChanged, ui::On<&UICtrlMergeIcon::Refresh>(this));
    TManager::Instance().OnIconShown();
    PointAtIcon(this->IconView().GetNode(),
                {.event = &TManager::Instance(),
                 .type = Guide().type,
                 .popId = Guide().popId,
                 .isDue = [] { return TManager::Instance().NeedGuide(MergeGame::kIconGuide); },
                 .onEnd = [] { TManager::Instance().OnFinishGuide(MergeGame::kIconGuide); }});
  }

 protected:
  virtual MergeIconGuide Guide() const = 0;

 private:
  void Refresh() override { this->ShowRedPoint(TManager::Instance().RedPointCount()); }
};

}  // namespace activities
