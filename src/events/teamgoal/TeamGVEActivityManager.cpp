/*
 * Runs the rounds of the team's goal, counts what the player adds and pays out the chests.
 * AskForRound leads to AskForConfig, which calls Refresh once the round is taken. A claim is
 * stored first, then sent, and paid when the server's status says claimed; isPaid keeps it from
 * being paid again. At the end TakeResult claims what is left and puts it among the prizes of the
 * result. The player's own share lies in User, the team's progress and the claims in Data().
 */
#include "events/teamgoal/TeamGVEActivityManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/LooseFields.h"
#include "events/teamgoal/TeamGoalWindows.h"
#include "experiments/VXEventMgr.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ShowAtHome.h"
#include "social/teams/M3UnionInfo.h"

namespace events {

using engine::Json;
using engine::ReadLoosely;
using net::GameServer;
using net::M3NetCode;
using player::User;

namespace {

// Goes out with the requests and is also matched against system_name in the answer, so it has to
// be spelled as the server has it.
constexpr const char* ACTIVITY_NAME = "gve_treasure";

}  // namespace

TeamGVEActivityManager::TeamGVEActivityManager()
    : TeamEvent({.ActivityID = 19,
                 .ActivityName = "team_goal",
                 .IconType = home::enIconType::enTeamGve,
                 .HotfixGroups = {"teamgveactivity"},
                 .Page = PageOf<UICtrlTeamGVEInfo>(ui::UIPopDefinitionEnum::TEAM_GVE_MAIN)},
                {.Report = M3NetCode::Union_GVE_ReportProgress,
                 .Source = core::CommonSourceAlias::Team_gve,
                 .StartPage = PageOf<UICtrlTeamGVEPoints>(ui::UIPopDefinitionEnum::TEAM_GVE_START),
                 .LastPage = PageOf<UICtrlTeamGVESettle>(ui::UIPopDefinitionEnum::TEAM_GVE_SETTLE)}) {}

// ---------------------------------------------------------------- the round

void TeamGVEActivityManager::OnOpen() {
  TeamEvent::OnOpen();
  // Counts the rounds this player has opened. The server's number of the round is kept apart, in
  // UnionGVEServerLoop.
  ++User::Instance().UnionGVESelfLoop;
}

void TeamGVEActivityManager::AskForRound() {
  m_talk.Ask(
      M3NetCode::Union_ActivityConfig,
      [] {
        return Json::Object{{"system_name", ACTIVITY_NAME}};
      },
      [this](const Json& data) {
        // Of several entries with this name the highest round counts. If there is none, the round
        // stays 0 and no config is asked for.
        int round = 0;
        for (const Json& system : data["config"].Items()) {
          if (system["system_name"].AsString() == ACTIVITY_NAME)
            round = std::max(round, ReadLoosely<int>(system["round"]));
        }
        if (round > 0) AskForConfig(round);
      });
}

void TeamGVEActivityManager::AskForConfig(int round) {
  m_talk.Ask(
      M3NetCode::Union_GVE_Config,
      [] {
        return Json::Object{{"activity_name", ACTIVITY_NAME}};
      },
      [this, round](const Json& data) {
        if (data.IsNull()) return;
        const Json& config = data["config"];
        // Starts from an empty config, because the marks are appended below and would else pile up
        // behind the old ones with each answer.
        auto& known = Data().gveConfig;
        *known = {.config_id = ReadLoosely<int>(data["config_id"])};
        ReadLoosely(config["clan_stage"], known->clan_stage);
        player::User::Instance().TeamGVEStage = known->clan_stage;  // the duel's gifts begin there
        std::string mark;
        // The added comma closes the last mark as well: 100,300 is read as 100,300, and gives two
        // marks. A part that can't be read becomes -1 instead of being dropped, so the marks after
        // it keep their goal numbers.
        for (char c : ReadLoosely<std::string>(config["clan_goal"]) + ",") {
          if (c != ',') {
            mark += c;
          } else {
            int64_t number = -1;
            if (!ReadLoosely(Json(std::exchange(mark, "")), number)) number = -1;
            known->clan_goal.push_back(int(number));
          }
        }
        known.Save();
        experiments::VXEventMgr::Instance().Set("gve_config", known->config_id);
        experiments::VXEventMgr::Instance().Set("gve_robot_boost", ReadLoosely<bool>(config["allow_boost"]));
        const auto start = ReadLoosely<int64_t>(data["start_time"]),
                   end = ReadLoosely<int64_t>(data["end_time"]);
        // The config has been saved by now, so it is kept even if the event is switched off or the
        // round isn't taken.
        if (!ReadLoosely<bool>(data["switch"])) return TurnOff();
        if (!TakeRound(round, start, end)) return;
        User::Instance().UnionGVEServerLoop = round;
        // Comes after TakeRound, since the request carries Round().number.
        Refresh();
        OnReady();
      });
}

void TeamGVEActivityManager::Refresh() {
  if (!IsJoined()) return;
  m_talk.Ask(
      M3NetCode::Union_GVE_AllProgress,
      [this] {
        return Json::Object{{"round", Round().number}};
      },
      [this](const Json& data) {
        if (data.IsNull()) return;
        TakeProgress(data);
        // The new statuses have to be in place before paying, because TakeClaimed goes by them.
        // What is still unclaimed after that is asked for again below.
        PayClaimed();
        // Walks over a copy, because Claim calls KeepClaim, which erases from and may add to the
        // stored list.
        for (const GoalClaim& claim : std::vector(*Data().claims)) {
          if (claim.round == Round().number) Claim(claim.goal);  // the server hasn't heard of it
        }
        TellChange();
      });
}

// The server may know of more: from another phone, or from before he left this team for a while.
void TeamGVEActivityManager::TakeProgress(const Json& data) {
  auto& progress = Data().gveProgress;
  const int chestsBefore = RedPointCount();
  progress->Read(data);
  progress.Save();
  User& user = User::Instance();
  const auto own = std::ranges::find_if(progress->clan_users_score, &TeamScorer::IsSelf);
  // Without an own entry, or with a forbidden one, the player's counts stay as they are and no
  // unlock is reported.
  if (own == progress->clan_users_score.end() || own->IsForbidden()) return;
  // The server may lag behind levels that were just won, so the higher count stays: 40 here and 30
  // there leaves 40.
  user.UnionGVESelfProgress = std::max(user.UnionGVESelfProgress.Get(), own->score);
  user.UnionGVESelfPassLevel = std::max(user.UnionGVESelfPassLevel.Get(), own->level);
  if (RedPointCount() > chestsBefore) Report("TeamTreasure_Chest_Unlock");
}

// ---------------------------------------------------------------- the player's share

int TeamGVEActivityManager::Total() const { return User::Instance().UnionGVESelfProgress; }

void TeamGVEActivityManager::OnWonLevel(int count) {
  // The progress grows by count, but the number of levels by one a call, whatever count is.
  User::Instance().UnionGVESelfProgress += count;
  ++User::Instance().UnionGVESelfPassLevel;
  MissionType::AddValue(MissionType::GVE, count);
}

Json TeamGVEActivityManager::ReportBody() const {
  return Json::Object{{"activity_name", ACTIVITY_NAME},
                      {"round", Round().number},
                      {"progress", Total()},
                      {"level", User::Instance().UnionGVESelfPassLevel.Get()}};
}

void TeamGVEActivityManager::OnReported(const Json&) { Refresh(); }  // a mark may have been reached

void TeamGVEActivityManager::Forget() {
  User& user = User::Instance();
  user.UnionGVESelfProgress = 0;
  user.UnionGVESelfPassLevel = 0;
  // The claims are left alone here; KeepClaim drops those of earlier rounds when the next one is
  // stored. The seen score and place go back to 0, so the page starts from nothing again.
  M3UnionGVEInfo& data = Data();
  *data.gveProgress = {};
  data.gveProgress.Save();
  data.seenScore = 0;
  data.seenPlace = 0;
  m_claiming.clear();
}

// ---------------------------------------------------------------- chests

int TeamGVEActivityManager::ChestOf(int goal) const {
  const auto& table = config::GameTable::TeamGVERewardTableAsset;
  // A rank without a row of its own falls back to row 1. Goals count from 1, so goal 3 is
  // Rewards[2], and a goal outside the row gives 0.
  const auto* row = table.Lookup(Rank());
  if (!row) row = table.Lookup(1);
  return row && goal > 0 && goal <= int(row->Rewards.size()) ? row->Rewards[size_t(goal) - 1] : 0;
}

GoalStatus TeamGVEActivityManager::StatusOf(int goal) const {
  const auto found = std::ranges::find(Progress().goal_info, goal, &M3UnionGVEGoalInfo::goal);
  // A goal that the server hasn't listed yet is locked.
  return found == Progress().goal_info.end() ? GoalStatus::Locked : found->Status();
}

int TeamGVEActivityManager::RedPointCount() {
  int count = 0;
  // Adds 1 for an unclaimed chest, but only if the player has a share of his own; GoalTrack draws
  // a chest as ready by the same rule.
  for (int goal = 1; goal <= kGoals; ++goal) count += Total() > 0 && StatusOf(goal) == GoalStatus::Unclaimed;
  return count;
}

void TeamGVEActivityManager::KeepClaim(int goal) {
  auto& claims = Data().claims;
  const auto isKnown = [&](const GoalClaim& claim) {
    return claim.round == Round().number && claim.goal == goal;
  };
  // Claims of earlier rounds go, paid or not.
  std::erase_if(*claims, [&](const GoalClaim& claim) { return claim.round < Round().number; });
  // A claim already known is not added again, so its isPaid mark survives. The reward is fixed
  // here, and a later change of rank doesn't alter it.
  if (std::ranges::none_of(*claims, isKnown)) claims->push_back({Round().number, goal, ChestOf(goal)});
  claims.Save();
}

void TeamGVEActivityManager::Claim(int goal) {
  if (StatusOf(goal) != GoalStatus::Unclaimed) return;
  // Stored before the request leaves: should the answer never come, the next Refresh finds the
  // claim and sends it again.
  KeepClaim(goal);
  m_claiming.insert(goal);
  m_talk.Ask(
      M3NetCode::Union_GVE_Claim,
      [this] {
        Json::Array goals;
        // All claims of this round go along, paid ones too, so a single answer can settle several
        // of them.
        for (const GoalClaim& claim : *Data().claims) {
          if (claim.round == Round().number) goals.push_back(claim.goal);
        }
        return Json::Object{{"round", Round().number}, {"claim_checkpoint", std::move(goals)}};
      },
      [this](const Json& data) {
        m_claiming.clear();
        // The statuses must be set before PayClaimed, which pays only what StatusOf calls claimed.
        for (const Json& goal : data["claimed"].Items())
          Data().gveProgress->SetStatus(ReadLoosely<int>(goal), "claimed");
        Data().gveProgress.Save();
        PayClaimed();
        TellChange();
      });
}

std::vector<GoalClaim> TeamGVEActivityManager::TakeClaimed() {
  std::vector<GoalClaim> claimed;
  auto& claims = Data().claims;
  for (GoalClaim& claim : *claims) {
    const bool isClaimed = claim.round == Round().number && StatusOf(claim.goal) == GoalStatus::Claimed;
    // The exchange is reached only for a claimed chest, so others keep their mark. The mark is set
    // and saved before the caller hands anything out, and a second call no longer returns the
    // claim.
    if (isClaimed && !std::exchange(claim.isPaid, true)) claimed.push_back(claim);
  }
  if (!claimed.empty()) claims.Save();
  return claimed;
}

// He may have left the chest before the server's answer.
void TeamGVEActivityManager::PayClaimed() {
  for (const GoalClaim& claim : TakeClaimed()) {
    const rewards::RewardList given =
        rewards::RewardManager::Instance().SendReward(claim.reward, Team.Source);
    // With no track on the screen there is no chest to throw the prizes out, so they are shown at
    // home. The event below goes out either way.
    if (!GoalTrack::IsInSight()) rewards::ShowAtHome({.RewardDataList = given});
    core::EventDispatcher::Notify(event::OnCliamRewardSuccess, claim.goal, given);
  }
}

// ---------------------------------------------------------------- the end

// All chests that are still shut are opened now.
engine::Task<TeamResult> TeamGVEActivityManager::TakeResult(engine::CancelToken running) {
  constexpr int kMostTries = 5;  // of a server that doesn't give what it promises
  // Kept in a local, so that all requests name the same round across the waits.
  const int round = Round().number;
  // One try reads the progress and claims what is still open. The claim's own answer isn't looked
  // at: the next try's progress shows whether it worked. It ends when nothing is open, when the
  // progress can't be had, or after five tries.
  for (int i = 0; i < kMostTries; ++i) {
    const Json asked = Json::Object{{"round", round}};
    const auto answer = co_await AskAtEnd(M3NetCode::Union_GVE_AllProgress, asked, running);
    if (!answer.IsOk()) break;
    TakeProgress(answer.data);
    Json::Array open;
    for (int goal = 1; goal <= kGoals; ++goal) {
      if (StatusOf(goal) != GoalStatus::Unclaimed) continue;
      KeepClaim(goal);
      open.push_back(goal);
    }
    if (open.empty()) break;
    const Json claim = Json::Object{{"round", round}, {"claim_checkpoint", std::move(open)}};
    co_await AskAtEnd(M3NetCode::Union_GVE_Claim, claim, running);
  }
  for (int goal = 1; goal <= kGoals; ++goal) {  // also what a phone has claimed that never heard the answer
    if (StatusOf(goal) == GoalStatus::Claimed) KeepClaim(goal);
  }
  TeamResult result{.place = PlaceOfPlayer(Progress().clan_users_score)};
  const auto own = std::ranges::find_if(Progress().clan_users_score, &TeamScorer::IsSelf);
  // A place among the prizes isn't enough; the player must take part and have scored himself.
  const bool hasScored = own != Progress().clan_users_score.end() && own->TakesPart() && own->score > 0;
  if (hasScored && result.place <= int(RANK_REWARD_IDS.size()))
    result.prizes.push_back(RANK_REWARD_IDS[size_t(result.place) - 1]);
  // These chests go into the result instead of through PayClaimed, but TakeClaimed marks them as
  // paid all the same.
  for (const GoalClaim& claim : TakeClaimed()) result.prizes.push_back(claim.reward);
  Report("TeamTreasure_LevelMax");
  co_return result;
}

// ---------------------------------------------------------------- what is shown

std::vector<ScorerRow> TeamGVEActivityManager::Rows() const {
  return ScorerList::RowsOf(Progress().clan_users_score, RANK_REWARD_IDS);
}

TeamGVEActivityManager::Standing TeamGVEActivityManager::TakeSeen() {
  // Has to be read before the two fields are overwritten: the caller gets the old standing to
  // start from, while the present one already counts as seen.
  const Standing seen = Seen();
  Data().seenScore = Progress().clan_score;
  Data().seenPlace = PlaceOfPlayer(Progress().clan_users_score);
  return seen;
}

void TeamGVEActivityManager::OnStartShown() {
  // Only the mark that fits the player's state is set. Who was invited without a team can
  // therefore still see the start once he has one, as IsStartDue asks for the other mark then.
  if (!social::M3UnionInfo::Instance().HasUnion()) {
    Data().isInvited = true;
  } else if (!User::Instance().UnionGVERankGuidePopped) {
    User::Instance().UnionGVERankGuidePopped = true;
  }
}

// The first time ever with a team, and once to invite who has none.
bool TeamGVEActivityManager::IsStartDue() {
  const bool hasTeam = social::M3UnionInfo::Instance().HasUnion();
  return IsRunning() &&
         (hasTeam ? IsJoined() && !User::Instance().UnionGVERankGuidePopped : !Data().isInvited);
}

void TeamGVEActivityManager::Report(const char* name, analytics::Parameters first) const {
  const M3UnionGVEProgress& progress = Progress();
  // Counts among the goals the server has listed. For chest_unlock the locked ones are taken off
  // the whole, so claimed and lost chests count as unlocked too.
  const auto count = [&](GoalStatus status) {
    return int(std::ranges::count(progress.goal_info, status, &M3UnionGVEGoalInfo::Status));
  };
  std::string boosts;
  for (int boost : progress.boost_list) boosts += std::to_string(boost) + "|";
  if (progress.boost_list.size() > 1) boosts.pop_back();
  const analytics::Parameters all{
      {"event_loop", std::to_string(User::Instance().UnionGVEServerLoop)},
      {"personal_event_loop", std::to_string(User::Instance().UnionGVESelfLoop)},
      {"user_rank", std::to_string(PlaceOfPlayer(progress.clan_users_score))},
      {"tools_number", std::to_string(Total())},
      {"teamtools_number", std::to_string(progress.clan_score)},
      {"teamtreasure_levelrank", std::to_string(Rank())},
      {"active_population",
       std::to_string(std::ranges::count_if(progress.clan_users_score, &TeamScorer::TakesPart))},
      {"team_level_number", std::to_string(progress.clan_level)},
      {"user_level_number", std::to_string(User::Instance().UnionGVESelfPassLevel)},
      {"chest_unlock", std::to_string(int(progress.goal_info.size()) - count(GoalStatus::Locked))},
      {"chest_cliam", std::to_string(count(GoalStatus::Claimed))},
      {"team_label", progress.boost_tag},
      {"event_adjust", progress.is_boost ? "True" : "False"},
      {"robot_tools", boosts}};
  // The caller's own parameters stay in front, and the common ones follow.
  first.insert(first.end(), all.begin(), all.end());
  analytics::Report(name, first);
}

}  // namespace events
