/*
 * Makes the gem quest known to the lists that other systems work from, such as tables, windows,
 * banners, cloud records and reports. Each constant hands a callback to core::Registration, and
 * that callback adds the quest's entries to the list it receives. The entries hold no state of
 * their own: those that depend on how the quest stands ask AbyssalGemQuestManager and the player's
 * data at the moment they are called.
 */
#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/gemquest/AbyssalGemQuestWindows.h"
#include "events/gemquest/UICtrlAbyssalGemQuestMain.h"
#include "level/AfterLevel.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/EventPanels.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/AbyssalGemQuest.pb.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfAbyssalGemQuestData;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("AbyssalGemQuestTable", config::GameTable::AbyssalGemQuestTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"AbyssalGemQuestTable"}, &FindGemQuestMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAbyssalGemQuestComplete>();
  windows.Add<UICtrlAbyssalGemQuestInstruction>();
  windows.Add<UICtrlAbyssalGemQuestMain>();
  windows.Add<UICtrlAbyssalGemQuestOpen>();
  windows.Add<UICtrlAbyssalGemQuestTarget>();
  windows.Add<UICtrlAbyssalGemQuestWait>();
  windows.Add<UICtrlBuffBannerAbyssal>();
  windows.Add<UICtrlIconAbyssalGemQuest>();
  // The two below are pieces that lie inside a page, so they go in with AddItem and not with Add.
  windows.AddItem<AbyssalGemQuestGameBG>();
  windows.AddItem<UIItemAbyssalHead>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerAbyssal>(
      {.Type = home::ActBannerType::AbyssalGemQuest, .IsShown = [](level::PopPositionType) {
         // All three must hold: with the icon active the banner would show the same wait twice,
         // and outside the wait it would have nothing to count down.
         AbyssalGemQuestManager& quest = AbyssalGemQuestManager::Instance();
         return quest.IsOpen() && quest.IsWaiting() && !quest.CheckIconActive();
       }});
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::AbyssalQuest, []() -> std::optional<level::LevelStake> {
    const AbyssalGemQuestManager& quest = AbyssalGemQuestManager::Instance();
    const AbyssalGemQuestTableData* rules = quest.TableData();
    // Without a running try or a table row there is no stake, and the empty optional says so.
    // Otherwise three levels passed of a LevelRound of seven gives count 3 and of 7.
    if (!quest.IsPlaying() || !rules) return {};
    return level::LevelStake{.count = player::User::Instance().AbyssalGemQuest_PassLevelCount,
                             .of = rules->LevelRound};
  });
});

const core::Registration<level::AfterLevelList> s_afterLevel([](level::AfterLevelList& shown) {
  shown.push_back([](bool isWon, const std::function<void()>& then) {
    // The result goes back unchanged, so ShowAfterLevel decides whether something is shown and is
    // the one that holds the continuation.
    return AbyssalGemQuestManager::Instance().ShowAfterLevel(isWon, then);
  });
});

const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  steps.AddGame("AbyssalGemQuest", [](const config::LevelScriptable& level) {
    return AbyssalGemQuestManager::Instance().GetOverrideLevel(level.data.difficulty);
  });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  // Both directions are needed: Fill is handed over as the function for the record, and Take
  // receives one that has arrived.
  records.Add<ConfAbyssalGemQuestData>(
      storage::UserDataType::abyssalgemquest, &AbyssalGemQuestManager::Fill,
      [](const ConfAbyssalGemQuestData& record) { AbyssalGemQuestManager::Instance().Take(record); });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<AbyssalGemQuestManager, UICtrlIconAbyssalGemQuest>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("daily_event_show", [] {
    const AbyssalGemQuestManager& quest = AbyssalGemQuestManager::Instance();
    // A failed try and one that is being settled still count as the event here; in other states
    // the row is empty.
    return std::string(quest.IsPlaying() || quest.HasFailed() || quest.IsSettle() ? "AbyssalGemQuest" : "");
  });
});

}  // namespace events
