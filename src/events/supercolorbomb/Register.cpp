/*
 * Connects the super color bomb with the windows, level panels, activities, step rules, reports
 * and cloud records. Panels, steps and reports get their answers from the manager at the time of
 * the call. The cloud record is a pair of functions, one copying the player's fields out and one
 * copying them back in, after which the manager is initialised again.
 */
#include "activities/Activities.h"
#include "events/supercolorbomb/SuperColorWindows.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/ReportRows.h"
#include "level/windows/WindowPanel.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerSeason.pb.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfServerSuperColorBombData;

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlMenuPlaySuperColorBomb>();
  windows.Add<UICtrlSuperColorBomb>();
  windows.Add<UICtrlSuperColorBombInstruction>();
  windows.Add<UICtrlSuperColorReward>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  using State = SuperColorActivityManager::ActivityIconState;
  using level::PopPositionType;
  panels.Add(level::EventPanelKind::SuperColorBombIcon, [](PopPositionType position, engine::Node& place) {
    const State state = SuperColorActivityManager::Instance().GetIconState();
    // While locked, the icon is shown only in the main position; once the activity is open, it is
    // shown in each position. A null panel means that there is nothing to show.
    const bool isShown =
        state == State::Show || (state == State::Locked && position == PopPositionType::Main);
    return isShown ? level::WindowPanel<UICtrlMenuPlaySuperColorBomb>::Open(place, position) : nullptr;
  });
  panels.AddStake(level::SaveDialogTypeEnum::SuperColorAccumulate, [] {
    // Only an active bomb can be lost. Wins on the way to it are no stake, since CountLoss leaves
    // them alone.
    const bool isAtStake = SuperColorActivityManager::Instance().IsBombActive();
    return isAtStake ? std::optional<level::LevelStake>(level::LevelStake()) : std::nullopt;
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<SuperColorActivityManager>();
});

const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  // Of the level, only its difficulty is passed on. The player's wins are known to the manager.
  steps.Add(3, "Super_ColorBomb", [](const config::LevelScriptable& level) {
    return SuperColorActivityManager::Instance().TakeStep(level.data.difficulty);
  });
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("super_colorbomb_state", [] { return SuperColorActivityManager::Instance().ES_Level(); });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::CsDataPriority;
  records.Add<ConfServerSuperColorBombData>(
      {storage::UserDataType::super_color_bomb, CsDataPriority::Third, CsDataPriority::Third, 3},
      [](ConfServerSuperColorBombData& record) {
        // Each field written here has its counterpart in the reading function below. A field added
        // to one must be added to the other, or it would be lost on the way.
        const player::User& user = player::User::Instance();
        record.set_flags(user.SuperColorFlags);
        record.set_curwinlevel(user.SuperColorWinLevel);
        record.set_menuplayiconupgradeguide(user.SuperColorMenuPlayUpgradeGuideFinished);
        record.set_menuplayiconprewarmguide(user.SuperColorMenuPlayPrewarmGuideFinished);
        record.set_menuplayiconunlockguide(user.SuperColorMenuPlayUnlockGuideFinished);
      },
      [](const ConfServerSuperColorBombData& record) {
        player::User& user = player::User::Instance();
        user.SuperColorFlags = record.flags();
        user.SuperColorWinLevel = record.curwinlevel();
        user.SuperColorMenuPlayUpgradeGuideFinished = record.menuplayiconupgradeguide();
        user.SuperColorMenuPlayPrewarmGuideFinished = record.menuplayiconprewarmguide();
        user.SuperColorMenuPlayUnlockGuideFinished = record.menuplayiconunlockguide();
        // Init has to come last, because it works on the values just restored: it caps the win
        // count, brings the reward flag into line with it and takes the count over as the one last
        // seen at a level's start.
        SuperColorActivityManager::Instance().Init();
      });
});

}  // namespace events
