// The bracket: who meets whom, who goes on, and how strong the others are.
#include "core/utils/Random.h"
#include "core/utils/UniqueId.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "player/User.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace events {

using namespace ChampionsClashRobotConfig;
using core::Utils::RandomRange;
using player::User;

namespace {

// He who scored nothing loses, and of two equal ones he who came there later.
bool IsFirstWinner(const ChampionsClashPlayer& first, const ChampionsClashPlayer& second, int stage) {
  // The higher score wins outright; the lines below decide only between equal scores.
  const int a = first.GetScore(stage), b = second.GetScore(stage);
  if (a != b) return a > b;
  // At 0 to 0 the robot beats the player on either side: with the player first this returns false,
  // with the player second it returns true.
  if (a == 0 && (first.IsSelf() || second.IsSelf())) return second.IsSelf();
  // The comparison is strict, so with equal times the second one wins.
  return first.GetUpdateTime() < second.GetUpdateTime();
}

void FillRobot(ChampionsClashRobotData& robot, const player::PlayerBasicInfo& face) {
  constexpr int kVipFrame = 10014, kPlainFrame = 1;
  robot.id = core::NewUniqueId();
  robot.name = face.userName;
  robot.headIconId = face.headIconId;
  robot.headFrameId = face.headFrameId == kVipFrame ? kPlainFrame : face.headFrameId.Get();
  robot.nameStyleId = face.nameStyleId;
  robot.badgeId = face.badgeId;
}

}  // namespace

// Both ends are included, and an odd position meets the even one after it: 1 and 2, 9 and 10, 13
// and 14. Any stage other than 1 or 2 gets 13 and 14.
std::pair<int, int> ChampionsClashActivityManager::GetStagePositions(int stage) {
  return stage == 1 ? std::pair(1, 8) : stage == 2 ? std::pair(9, 12) : std::pair(13, 14);
}

int ChampionsClashActivityManager::DrawTargetLevel() {
  const auto ability = GetAbilityConfig();
  return RandomRange(ability.target_levels_lo, ability.target_levels_hi + 1);
}

void ChampionsClashActivityManager::CreateChampionData() {
  ChampionsClashData& data = Data();
  const User& user = User::Instance();
  data.robots.Clear();
  data.championDatas.Clear();
  data.TakeSettings();

  ChampionsClashAnalysisData& analysis = data.analysisData;
  // Both averages must be taken before the two lists are cleared below, as the tiers rest on the
  // levels played up to now.
  analysis.tier = DetermineTier(analysis.GetDurationLevelScoreAverage(), user.MaxLevel);
  analysis.timeTier = DetermineTimeTier(analysis.GetDurationLevelTimeAverage());
  // A lastResult of 0 means that UpdateWinRate has not rated a run yet. Later runs keep the rate
  // that the previous one left.
  if (analysis.lastResult == 0) analysis.winRate = GetGlobalConfig().win_rate_coeff_init;
  analysis.winRateUpdated = false;
  analysis.durationStageCompletedLevels = 0;
  ++analysis.durationJoinedTimes;
  analysis.durationLevelScores.Clear();
  analysis.durationLevelTimes.Clear();

  const std::string& account = user.QNServer_UserID;
  // The player must be added before the robots, because GetPlayer takes the first entry for the
  // player.
  data.championDatas.Add().ownerId = account.empty() ? User::Instance().UserUUID() : account;
  for (const auto& face : social::RobotUtils::GenerateRandomPlayerInfoList(data.MaxPlayerCount - 1, 0)) {
    ChampionsClashRobotData& robot = data.robots.Add();
    FillRobot(robot, face->BasicInfo());
    data.championDatas.Add().ownerId = robot.id;
  }
  // Runs only when all entries exist, as each one needs the id of its partner. Flipping the lowest
  // bit of the index pairs 0 with 1 and 2 with 3, which are positions 1 and 2, 3 and 4.
  for (int i = 0; i < data.MaxPlayerCount; ++i) {
    const std::string& partner = data.championDatas[i ^ 1].ownerId;
    GetPlayer(data.championDatas[i].ownerId).EnterStage(1, partner, i + 1, DrawTargetLevel());
  }
  data.curStage = 1;
  data.curStageEndTime = CurTime() + GetGlobalConfig().activity_duration_sec;
  data.curStageSettled = false;
  m_lastTick = CurTime();
}

// ---------------------------------------------------------------- its players

ChampionsClashPlayer ChampionsClashActivityManager::GetPlayer(const std::string& id) const {
  const ChampionsClashData& data = Data();
  for (const auto& champion : data.championDatas.List()) {
    if (champion->ownerId != id) continue;
    // Only the first entry comes back without a robot, and that is what makes IsSelf true. Any
    // other entry needs a robot with the same id, or the result is nobody.
    if (champion == data.championDatas.List().front()) return {champion, nullptr};
    for (const auto& robot : data.robots.List()) {
      if (robot->id == id) return {champion, robot};
    }
  }
  return {};
}

ChampionsClashPlayer ChampionsClashActivityManager::GetPlayerAt(int position) const {
  for (const ChampionsClashChampionData& champion : Data().championDatas) {
    ChampionsClashPlayer player = GetPlayer(champion.ownerId);
    // Whoever never reached that stage has position 0 there and doesn't match.
    if (player.GetPosition(GetStage(position)) == position) return player;
  }
  return {};
}

// The player stands first in every stage.
ChampionsClashPair ChampionsClashActivityManager::GetSelfAndOtherPlayer(int stage) const {
  // SettleStage collects the winners in order of position, so the player moves from 1 to 9 to 13
  // and meets 2, 10 and 14.
  const int first = GetStagePositions(stage).first;
  const ChampionsClashPlayer self = GetPlayerAt(first);
  // The test for nobody has to come first: an empty view has no robot either, so IsSelf is true
  // for it as well.
  if (!self || !self.IsSelf()) return {};
  return {self, GetPlayerAt(first + 1)};
}

bool ChampionsClashActivityManager::IsSelfStall() const {
  return IsJoined() && GetSelfAndOtherPlayer(CurStage()).self.IsStall();
}

// ---------------------------------------------------------------- the end of a stage

bool ChampionsClashActivityManager::SettleStage() {
  const int stage = CurStage();
  const auto [first, last] = GetStagePositions(stage);
  std::vector<ChampionsClashPlayer> winners;
  for (int position = first; position < last; position += 2) {
    ChampionsClashPlayer a = GetPlayerAt(position), b = GetPlayerAt(position + 1);
    // Both must exist, since a tie is decided by GetUpdateTime, which reads the champion without a
    // check.
    if (!a || !b) return false;
    const bool isFirst = IsFirstWinner(a, b, stage);
    a.Settle(stage, isFirst);
    b.Settle(stage, !isFirst);
    winners.push_back(isFirst ? a : b);
  }
  // The first winner comes from the player's own pair, so it tells whether the player goes on.
  const bool isSelfWin = winners.front().IsSelf();
  Data().curStageSettled = true;
  if (isSelfWin) Data().winStage = stage;
  ReportRound("SorvaneShowdown_Round_Finish");
  // Positions 13 and 14 leave one winner, who has no partner for EnterNextStage to look up. After
  // a lost stage curStage stays where it is, marked as settled.
  if (isSelfWin && stage < FinalStage) EnterNextStage(winners);
  return isSelfWin;
}

// It follows at once, however late the last one was settled.
void ChampionsClashActivityManager::EnterNextStage(const std::vector<ChampionsClashPlayer>& winners) {
  const int stage = ++Data().curStage;
  // Counts from the old end and not from now. With a duration of 3600, a stage that ended at 10000
  // and is settled at 12000 is followed by one that ends at 13600, with 1600 seconds left.
  Data().curStageEndTime += GetGlobalConfig().activity_duration_sec;
  Data().curStageSettled = false;
  Data().analysisData->durationStageCompletedLevels = 0;
  const int first = GetStagePositions(stage).first;
  for (size_t i = 0; i < winners.size(); ++i) {
    ChampionsClashPlayer winner = winners[i];
    // Winners of neighbouring pairs meet: those from positions 1 to 4 come to 9 and 10, those from
    // 5 to 8 to 11 and 12.
    winner.EnterStage(stage, winners[i ^ 1].PlayerId(), first + int(i), DrawTargetLevel());
  }
  ReportRoundStart();
}

// The next opponents are stronger after a won run, and weaker after a lost one.
void ChampionsClashActivityManager::UpdateWinRate(bool isWin) {
  ChampionsClashAnalysisData& analysis = Data().analysisData;
  // The rate changes once in a run, however often this is called; CreateChampionData opens it
  // again.
  if (analysis.winRateUpdated) return;
  const auto global = GetGlobalConfig();
  const float factor = isWin ? RandomRange(global.win_rate_coeff_win_lo, global.win_rate_coeff_win_hi)
                             : RandomRange(global.win_rate_coeff_lose_lo, global.win_rate_coeff_lose_hi);
  analysis.winRateUpdated = true;
  analysis.lastResult = isWin ? 1 : -1;
  // The factor works on the rate of earlier runs, so results add up: 1.0 with a factor of 1.2
  // becomes 1.2, and with 1.2 again 1.44. The clamp bounds a long series.
  analysis.winRate =
      std::clamp(analysis.winRate * factor, global.win_rate_coeff_clamp_lo, global.win_rate_coeff_clamp_hi);
  // EnterNextStage sets this count to 0, so it holds the levels of the last stage reached, not of
  // the whole run.
  Report("SorvaneShowdown_Finish", {{"game_round", std::to_string(analysis.durationStageCompletedLevels)},
                                    {"win_times", isWin ? "1" : "0"},
                                    {"reward_id", std::to_string(FinalRewardId)}});
}

}  // namespace events
