#include "config/TableFormat.h"
#include "core/Answers.h"
#include "home/tabs/TabNews.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerBackpack.pb.h"
#include "records/ServerSeason.pb.h"
#include "rewards/RewardServices.h"
#include "social/boards/EventBoard.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/friends/FriendMgr.h"
#include "social/teams/chat/ChatItems.h"
#include "social/teams/chat/UICtrlTeamChatTabMenu.h"
#include "social/teams/info/UICtrlFreeLives.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/info/UICtrlTeamPopGrayDialog.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/UICtrlCreateTeam.h"
#include "social/teams/page/UICtrlTeam.h"
#include "social/teams/page/UICtrlTeamChange.h"
#include "social/teams/page/UICtrlTeamChooseName.h"
#include "social/teams/page/UICtrlTeamSearchTeamTabMenu.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamMilestones.h"
#include "social/teams/TeamShares.h"
#include "ui/core/WindowList.h"

namespace social {
namespace {

using player::User;
using storage::UserDataType;

struct ForLives : rewards::TeamLives {
  int TeamFreeLives() override { return int(TeamHelp::Instance().FreeLives().size()); }
  void TakeTeamFreeLives(int count) override { TeamHelp::Instance().TakeFreeLives(count); }
  bool HasPage() override { return IsTeamUnlocked(); }
  void OpenPage() override { UICtrlFreeLives::OpenUI(); }
};

struct ForTabs : home::TabNews {
  int TakeRankChange() override {
    const int climbed = LeaderBoardManager::Instance().TakeRankChange();
    return climbed != 0 ? climbed : EventBoards::All().TakeRankChange();
  }
  Ranks GetRanks() override {
    return {.NeedShowRedPoint = FriendMgr::Instance().HasNewAddRequest() || EventBoards::All().HasNews(),
            .NeedShowHighLightTip = EventBoards::All().HasGift()};
  }
  Team GetTeam() override {
    Team team;
    team.IsOpen = IsTeamUnlocked() && IsTeamConnected();
    team.IsMember = M3UnionInfo::Instance().HasUnion();
    if (!team.IsOpen || !team.IsMember) return team;
    const TeamHelp& help = TeamHelp::Instance();
    team.RequestRemainTime = double(help.RequestRemainTime());
    team.FreeLifeCount = int(help.FreeLives().size());
    team.SeasonShareRewardCount = TeamShares::Instance().SeasonShareRewardCount();
    team.HelpLiveCount = help.HelpLiveCount();
    team.NewChatMessageCount = TeamChat::Instance().NewChatMessageCount();
    return team;
  }
  bool NeedsGuide(ui::EnGuideType type) override {
    if (type == kMilestones) return TeamMilestones::Instance().NeedsGuide();
    return EventBoards::All().NeedsGuide(type);
  }
  void OnGuideStart(ui::EnGuideType type) override {
    if (type == kMilestones) TeamMilestones::Instance().OnGuideStart();
  }
  void OnGuideEnd(ui::EnGuideType type) override {
    if (type == kMilestones) TeamMilestones::Instance().OnGuideEnd();
  }

 private:
  static constexpr auto kMilestones = ui::EnGuideType::enTeamMilestoneGuide;
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<ForLives>();
  answers.Add<ForTabs>();
});

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("TeamIconTable", GameTable::TeamIconTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlTeam>();
  windows.Add<UICtrlTeamUnlock>();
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
  windows.Add<UICtrlFreeLives>();
  windows.Add<UICtrlTeamChatTabMenu>();
  windows.Add<UICtrlTeamChatDialog>();
  windows.Add<UICtrlTeamChatSystemDialog>();
  windows.Add<UICtrlTeamDialogRequireLives>();
  windows.Add<UICtrlTeamDialogShare>();
  windows.Add<UICtrlTeamDialogMilestone>();
});

const core::Registration<ChatKinds> s_chat([](ChatKinds& kinds) {
  kinds.Add<UICtrlTeamChatDialog>();
  kinds.Add<UICtrlTeamChatSystemDialog>();
  kinds.Add<UICtrlTeamDialogRequireLives>();
  kinds.Add<UICtrlTeamDialogShare>();
  kinds.Add<UICtrlTeamDialogMilestone>();
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<Game::Proto::ConfServerTeamInfo>(
      UserDataType::team,
      [](Game::Proto::ConfServerTeamInfo& record) { record.set_guidestep(User::Instance().TeamIsGuide); },
      [](const Game::Proto::ConfServerTeamInfo& record) {
        User::Instance().TeamIsGuide = record.guidestep();
      });
  records.Add<Game::Proto::ConfServerFreeTeamLiveList>(
      UserDataType::teamfreelives,
      [](Game::Proto::ConfServerFreeTeamLiveList& record) { TeamHelp::Instance().Fill(record); },
      [](const Game::Proto::ConfServerFreeTeamLiveList& record) { TeamHelp::Instance().Take(record); });
});

}  // namespace social
