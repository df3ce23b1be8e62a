#include "activities/Activities.h"
#include "activities/merge/boost/MergeBoostManager.h"
#include "activities/merge/boost/UICtrlMergeBoostActivate.h"
#include "core/Answers.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlMergeBoostActivate>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<MergeBoostManager>();
});

namespace {

struct ForMergeEvents : MergeBoostServices {
  void OnHostCollectOver(IMergePassActivity&, int count) override {
    MergeBoostManager::Instance().OnHostCollectOver(count);
  }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<ForMergeEvents>();
});

}  // namespace activities
