#include "activities/Activities.h"
#include "events/tennisduel/TennisDuelWindows.h"
#include "player/User.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerTennisDuel>();
  windows.Add<UICtrlIconTennisDuel>();
  windows.Add<UICtrlTennisDuelInstructionWithRank>();
  windows.Add<UICtrlTennisDuelItem>();
  windows.Add<UICtrlTennisDuelMain>();
  windows.Add<UICtrlTennisDuelStartWithRank>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerTennisDuel>(
      {.Type = home::ActBannerType::TennisDuel,
       .IsShown = [](level::PopPositionType) { return TennisDuelManager::Instance().IsOpen(); }});
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::TennisDuel, []() -> std::optional<level::LevelStake> {
    if (!TennisDuelManager::Instance().CheckIsShowSaveDialog()) return {};
    return level::LevelStake{.count = player::User::Instance().TennisDuel_CurreltLevelScore};
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<TennisDuelManager, UICtrlIconTennisDuel>();
});

}  // namespace events
