#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/ascent/SorvaneAscentWindows.h"
#include "social/boards/EventBoard.h"
#include "ui/core/WindowList.h"

namespace events {

static SorvaneAscentActivityManager& Ascent() { return SorvaneAscentActivityManager::Instance(); }

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("SorvaneAscentTable", config::GameTable::SorvaneAscentTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerSorvaneAscent>();
  windows.Add<UICtrlSorvaneAscentDownLine>();
  windows.Add<UICtrlSorvaneAscentInstruction>();
  windows.Add<UICtrlSorvaneAscentPlayerCell>();
  windows.Add<UICtrlSorvaneAscentSettle>();
  windows.Add<UICtrlSorvaneAscentSettleTierChange>();
  windows.Add<UICtrlSorvaneAscentUpLine>();
  windows.Add<UICtrlTabLeaderBoard_SorvaneAscent>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<SorvaneAscentActivityManager>();
});

const core::Registration<social::EventBoards> s_boards([](social::EventBoards& boards) {
  boards[social::EventTab::SorvaneAscent] = {
      .IsOpen = [] { return Ascent().IsRunning(); },
      .HasNews = [] { return Ascent().NeedShowRedPoint(); },
      .guide = ui::EnGuideType::enSorvaneAscent,
      .NeedsGuide = [] { return Ascent().NeedNewGuide(); },
      .Show =
          [](engine::Node* root) {
            if (auto* list = UICtrlTabLeaderBoard_SorvaneAscent::UICtrl()) return list->Show();
            UICtrlTabLeaderBoard_SorvaneAscent::OpenChildUI(root);
          }};
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerSorvaneAscent>(
      {.Type = home::ActBannerType::SorvaneAscent, .IsShown = [](level::PopPositionType position) {
         return position == level::PopPositionType::Win && Ascent().IsRunning();
       }});
});

}  // namespace events
