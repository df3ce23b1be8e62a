/*
 * Hands what belongs to teams to the program's registries: the icon table, windows, chat kinds,
 * report values and cloud records. Each registration is a constant whose function fills the list
 * it is given. The functions passed in for reports and records read the singletons only when they
 * are called, so they give the state of that moment and not of the start.
 */
#include "analytics/reports/EventFacts.h"
#include "config/TableFormat.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerBackpack.pb.h"
#include "records/ServerSeason.pb.h"
#include "social/teams/chat/ChatItems.h"
#include "social/teams/chat/UICtrlTeamChatTabMenu.h"
#include "social/teams/info/UICtrlFreeLives.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/info/UICtrlTeamPopGrayDialog.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/UICtrlCreateTeam.h"
#include "social/teams/page/UICtrlTeam.h"
#include "social/teams/page/UICtrlTeamChange.h"
#include "social/teams/page/UICtrlTeamChooseName.h"
#include "social/teams/page/UICtrlTeamSearchTeamTabMenu.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamMilestones.h"
#include "social/teams/UICtrlTeamNote.h"
#include "ui/core/WindowList.h"

namespace social {

using player::User;
using storage::UserDataType;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("TeamIconTable", GameTable::TeamIconTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlTeam>();
  windows.Add<UICtrlTeamUnlock>();
  windows.AddItem<OfferedTeam>();
  windows.Add<UICtrlTeamSearchTeamTabMenu>();
  windows.Add<UICtrlTeamListCell>();
  windows.Add<UICtrlCreateTeam>();
  windows.Add<UICtrlTeamEdit>();
  windows.Add<UICtrlTeamBadge>();
  windows.Add<UICtrlTeamChange>();
  windows.Add<UICtrlTeamChooseName>();
  windows.Add<UICtrlLeaderboardTeamInfo>();
  windows.Add<UICtrlTeamMemberListCell>();
  windows.Add<UICtrlTeamPopGrayDialog>();
  windows.Add<UICtrlTeamNote>();
  windows.Add<UICtrlFreeLives>();
  windows.Add<UICtrlTeamChatTabMenu>();
  windows.Add<UICtrlTeamChatDialog>();
  windows.Add<UICtrlTeamChatSystemDialog>();
  windows.Add<UICtrlTeamDialogRequireLives>();
  windows.Add<UICtrlTeamDialogShare>();
  windows.Add<UICtrlTeamDialogMilestone>();
});

// These five are in the window list above as well. ChatKinds is what NewChatMessageCount asks
// whether a message is shown, so this list has a say in the number of unread messages.
const core::Registration<ChatKinds> s_chat([](ChatKinds& kinds) {
  kinds.Add<UICtrlTeamChatDialog>();
  kinds.Add<UICtrlTeamChatSystemDialog>();
  kinds.Add<UICtrlTeamDialogRequireLives>();
  kinds.Add<UICtrlTeamDialogShare>();
  kinds.Add<UICtrlTeamDialogMilestone>();
});

const core::Registration<analytics::EventFacts> s_facts([](analytics::EventFacts& facts) {
  facts.Add("teams_id", [] {
    const M3UnionInfo& info = M3UnionInfo::Instance();
    // Without a team the id is an empty string; the report gets "0" in its place.
    return engine::Json(info.HasUnion() ? info.GetSelfUnionID() : "0");
  });
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  // This doesn't ask HasUnion: after QuitUnion the record is a default one, and its member count
  // is what is reported.
  rows.Add("team_member_counts", [] { return std::to_string(M3UnionInfo::Instance().team->members); });
  rows.Add("team_user_rank", [] { return std::to_string(TeamMembers::Instance().GetSelfTeamRank()); });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  // The first function fills the record from this phone, the second takes a record in.
  records.Add<Game::Proto::ConfServerTeamInfo>(
      UserDataType::team,
      [](Game::Proto::ConfServerTeamInfo& record) { record.set_guidestep(User::Instance().TeamIsGuide); },
      [](const Game::Proto::ConfServerTeamInfo& record) {
        // A step of 0 is taken over as well, but leaves the guide marks below as they are; any
        // other value sets them.
        User::Instance().TeamIsGuide = record.guidestep();
        if (record.guidestep() == 0) return;
        // He knows teams from another phone.
        TeamMilestones::Instance().CountGuideAsSeen();
        M3UnChatInfo::Instance().chat_only_guide_join_shown = true;
      });
  // TeamHelp converts these itself, so both ways go straight to it.
  records.Add<Game::Proto::ConfServerFreeTeamLiveList>(
      UserDataType::teamfreelives,
      [](Game::Proto::ConfServerFreeTeamLiveList& record) { TeamHelp::Instance().Fill(record); },
      [](const Game::Proto::ConfServerFreeTeamLiveList& record) { TeamHelp::Instance().Take(record); });
});

}  // namespace social
