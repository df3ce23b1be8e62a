/*
 * Connects the ascent to the game through static registrations: its table and windows, the
 * activity, a tab among the event boards, a home banner and the stake shown for a level. The
 * callbacks ask the manager afresh on each call and keep no state of their own, so what they show
 * follows the manager's phase and score.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/ascent/SorvaneAscentWindows.h"
#include "level/windows/EventPanels.h"
#include "social/boards/EventBoard.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("SorvaneAscentTable", config::GameTable::SorvaneAscentTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerSorvaneAscent>();
  windows.Add<UICtrlSorvaneAscentDownLine>();
  windows.Add<UICtrlSorvaneAscentInstruction>();
  windows.Add<UICtrlSorvaneAscentPlayerCell>();
  windows.Add<UICtrlSorvaneAscentSettle>();
  windows.Add<UICtrlSorvaneAscentSettleSwitch>();
  windows.Add<UICtrlSorvaneAscentSettleTierChange>();
  windows.Add<UICtrlSorvaneAscentUpLine>();
  windows.Add<UICtrlTabLeaderBoard_SorvaneAscent>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<SorvaneAscentActivityManager>();
});

const core::Registration<social::EventBoards> s_boards([](social::EventBoards& boards) {
  // TakeRankChange is more than a question: an answer other than 0 uses up one of the day's three
  // notices and makes the present rank the one he has heard of. Calling it without showing the
  // result loses that notice.
  boards[social::EventTab::SorvaneAscent] = {
      .IsOpen = [] { return Ascent().IsOpen(); },
      .HasNews = [] { return Ascent().NeedShowRedPoint(); },
      .HasGift = [] { return Ascent().NeedShowHighLightTip(); },
      .TakeRankChange = [] { return Ascent().TakeRankChange(); },
      .NeedsGuide = [] { return Ascent().NeedNewGuide(); },
      .Hint = []() -> storage::ILesson* { return &SorvaneAscentData::Instance().isHintSeen; },
      .Open = &social::OpenBoard<UICtrlTabLeaderBoard_SorvaneAscent>};
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerSorvaneAscent>({.Type = home::ActBannerType::SorvaneAscent,
                                              .IsShown = &UICtrlBuffBannerSorvaneAscent::IsShown,
                                              .NeedsAttention = &UICtrlBuffBannerSorvaneAscent::IsToClaim});
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::SorvaneAscent, []() -> std::optional<level::LevelStake> {
    // An empty result means there is no stake. The check also passes between two runs, when a win
    // is saved for the next one, so the points are shown then too.
    if (!Ascent().IsValidForBuff()) return {};
    return level::LevelStake{.count = Ascent().PointsOfLevel(), .icon = Ascent().BuffIcon()};
  });
});

}  // namespace events
