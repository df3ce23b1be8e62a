#include "config/TableFormat.h"
#include "core/Answers.h"
#include "home/tabs/TabNews.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerBackpack.pb.h"
#include "records/ServerSeason.pb.h"
#include "rewards/RewardServices.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamMilestones.h"
#include "social/teams/TeamShares.h"

namespace social {
namespace {

using player::User;
using storage::UserDataType;

struct ForLives : rewards::TeamLives {
  int TeamFreeLives() override { return int(TeamHelp::Instance().FreeLives().size()); }
  void TakeTeamFreeLives(int count) override { TeamHelp::Instance().TakeFreeLives(count); }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForLives>(); });

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<Game::Proto::ConfServerTeamInfo>(
      UserDataType::team,
      [](Game::Proto::ConfServerTeamInfo& record) { record.set_guidestep(User::Instance().TeamIsGuide); },
      [](const Game::Proto::ConfServerTeamInfo& record) {
        User::Instance().TeamIsGuide = record.guidestep();
      });
  records.Add<Game::Proto::ConfServerFreeTeamLiveList>(
      UserDataType::teamfreelives,
      [](Game::Proto::ConfServerFreeTeamLiveList& record) {
        for (const FreeTeamLive& live : TeamHelp::Instance().FreeLives()) {
          auto* each = record.add_list();
          each->set_livefrom(live.liveFrom);
          each->set_replyid(live.replyId);
        }
      },
      [](const Game::Proto::ConfServerFreeTeamLiveList& record) {
        std::vector<FreeTeamLive> lives;
        for (const auto& live : record.list()) lives.push_back({live.livefrom(), live.replyid()});
        TeamHelp::Instance().Keep(lives);
      });
});

}  // namespace social
