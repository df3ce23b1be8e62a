/*
 * Runs the weekly contest of the player against friends and robots, from joining to the prize.
 * Tick drives it: Join gets the round and the friends, BeginRound fills the free places with
 * robots, and from then on robots play, friends are refreshed and wins are reported. Whatever
 * changes a score has to call RefreshRankList afterwards, as the list, the news and the prize go
 * by the stored ranks. Tasks wait for the server while the week may change, so they compare the
 * round or the state again before they write. At the end OnSettle leads to the podium, and OnClose
 * reports before it settles the data.
 */
#include "events/weeklycontest/WeeklyContestActivityManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <span>

#include "activities/EventPrize.h"
#include "activities/race/RaceHost.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "events/weeklycontest/WeeklyContestRobots.h"
#include "events/weeklycontest/WeeklyContestWindows.h"
#include "home/tabs/TabNews.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "rewards/ui/RewardWindows.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"
#include "social/OwnUserId.h"

namespace events {

using engine::Json;
using net::GameServer;
using net::M3NetCode;
using player::User;

namespace {

// Everybody on the list but the player himself; friends and robots together have to make up this
// number before IsOpen agrees.
constexpr int kRivals = WeeklyContestActivityManager::MAX_RANK_NUM - 1;
constexpr int kDay = 86400;

std::string Joined(std::span<const int> scores) {
  std::string text;
  for (const int score : scores) text += (text.empty() ? "" : "|") + std::to_string(score);
  return text;
}

// A day that has begun counts as a whole one: 86401 seconds are 2 days.
int Days(double seconds) { return int(std::ceil(seconds / kDay)); }

// Before their first win players stand in the midst of the others, and for each of them in the same order.
int64_t TimeOf(int score, int64_t scoredAt, const std::string& id, int round) {
  // Made of the id and the round alone, so it comes out the same on each device. For id "12" in
  // round 3 the sum is 49 + 50 + 3 = 102, the remainder 2 and the result 6.
  return score > 0 ? scoredAt : 4 + std::accumulate(id.begin(), id.end(), round) % 4;
}

}  // namespace

WeeklyContestActivityManager::WeeklyContestActivityManager()
    : TimeActivityOf({.ActivityID = 47,
                      .ActivityName = "weekly_contest_activity",
                      .HotfixGroups = {"hotfixweeklycontest", "podium"}}) {}

int64_t WeeklyContestActivityManager::Now() { return User::Instance().LongAppTimeSeconds(); }
int64_t WeeklyContestActivityManager::RoundEnd() const {
  const double length = Schedule().GetTotalTimeInSeconds();
  // A schedule without a length counts as seven days, or the round would end as it starts.
  return Data().analysisData->durationStartTime + int64_t(length < 1 ? 7 * kDay : length);
}

bool WeeklyContestActivityManager::IsOpen() {
  return TimeActivityOf::IsOpen() && Data().serverPlayerRequested && !Data().isDataCollecting &&
         Data().robotsRankData.Count() + Data().playersRankData.Count() == kRivals;
}

// ---------------------------------------------------------------- a round begins

void WeeklyContestActivityManager::OnOpen() {
  const auto& player = *Data().analysisData;
  // A newcomer who comes late only has his wins counted in his first week. In a week of 7 days he
  // still plays with 6.5 days left, which round up to 7, but not with 5.5, which make 6. It
  // happens once, as lifeCollectedData is set below, after it was read here.
  Data().isDataCollecting = player.totalJoinNum == 0 && !player.lifeCollectedData &&
                            Days(RemainTime()) < Days(Schedule().GetTotalTimeInSeconds());
  // Counted back from Now(), as RoundEnd() is compared with that same clock. A negative time
  // passed would put the start in the future.
  Data().analysisData->durationStartTime =
      Now() - int64_t(std::max(0.0, Schedule().GetPassedTimeInSeconds()));
  if (Data().isDataCollecting) Data().analysisData->lifeCollectedData = true;
  // 0 lets Tick ask at once, and -1 differs from any number of levels, so the first Refresh
  // reports even if nothing has been won.
  m_askedAt = 0;
  m_reported = -1;
}

// The server names the round and the others. Until it does, there is no contest.
engine::Task<> WeeklyContestActivityManager::Join() {
  m_isJoining = true;
  const int64_t begin = Data().analysisData->durationStartTime;
  // Without a server the schedule's own number will do. With one, its answer replaces this, and an
  // empty one leaves the round unbegun.
  std::optional<int> round = std::max(1, Schedule().GetLoopNumByTime(User::Instance().AppTime));
  if (GameServer::IsThere()) round = co_await AskForRound();
  m_isJoining = false;
  // Set after a failure, too: Tick then waits for kAgain seconds before it tries again.
  m_askedAt = engine::Time::Real();
  const bool isOver = begin != Data().analysisData->durationStartTime;  // the week of which it has told
  if (round && !isOver && State() == ActivityState::ON) BeginRound(*round);
}

engine::Task<int> WeeklyContestActivityManager::AskForNumber() {
  const Json asked = Json::Object{{"system_name", "weekly_rank"}};
  const auto config = co_await GameServer::AskWhileConnected(M3NetCode::Union_ActivityConfig, asked);
  // The highest number of all entries of that name counts; 0 means that there was none, and both
  // callers take it as a failure.
  int round = 0;
  for (const Json& system : config.data["config"].Items()) {
    if (system["system_name"].AsString() == "weekly_rank")
      round = std::max(round, int(system["round"].AsInt()));
  }
  co_return round;
}

// Of a week that only counts the server is told under its number, too.
engine::Task<> WeeklyContestActivityManager::LearnNumber() {
  m_isJoining = true;
  const int round = co_await AskForNumber();
  m_isJoining = false;
  m_askedAt = engine::Time::Real();
  // The week may have ended during the wait, and its data must not get a number then.
  if (round == 0 || !Data().isDataCollecting || State() != ActivityState::ON) co_return;
  Data().round = round;
  // Keeps Tick from asking for the number again.
  Data().serverLoopRequested = true;
}

engine::Task<std::optional<int>> WeeklyContestActivityManager::AskForRound() {
  const int round = co_await AskForNumber();
  if (round == 0) co_return std::nullopt;
  const Json of = Json::Object{{"round", round}};
  const auto players =
      co_await GameServer::AskWhileConnected(M3NetCode::Weekly_Contest_Pull_Player_Rank_Info, of);
  if (!players.IsOk()) co_return std::nullopt;
  // Cleared only once the answer is good, and before the rows are read, so that nobody from the
  // last round takes up a place.
  Data().playersRankData.Clear();
  ReadPlayers(round, players.data["ranking_list"]);
  co_return round;
}

// At most as many as there is room for. Those who are there already only get their new score. Of the player himself the
// server's time counts, if it tells one: with as many wins as a friend, both see the same one ahead.
void WeeklyContestActivityManager::ReadPlayers(int round, const Json& rows) {
  auto& players = Data().playersRankData;
  for (const Json& row : rows.Items()) {
    social::SocialPlayer told;
    told.Read(row);
    if (told.user_id.empty()) continue;
    const int score = int(row["score"].AsInt());
    const int64_t scoredAt = TimeOf(score, row["update_time"].AsInt(), told.user_id, round);
    if (told.user_id == social::OwnUserId()) {
      WeeklyContestRankData& own = *Data().selfRankData->rankData;
      // With different scores the server's time belongs to another win than the last one here, so
      // the own time stays.
      if (own.score == score) own.lastUpdateTime = scoredAt;
      continue;
    }
    const auto known =
        std::ranges::find_if(players.List(), [&](const auto& each) { return each->id == told.user_id; });
    const bool isNew = known == players.List().end();
    // Newcomers are let in only before the round has begun. After that robots have the remaining
    // places, and one more would break the number that IsOpen asks for.
    if (isNew && (players.Count() >= kRivals || Data().serverPlayerRequested)) continue;
    WeeklyContestPlayerRankData& player = isNew ? players.Add() : **known;
    player.Looks() = social::LooksOf(told);
    player.socialProfile = told.social_profile;
    player.activeLevel = int(row["activity_tier"].AsInt());
    player.rankData->score = score;
    player.rankData->lastUpdateTime = scoredAt;
  }
}

void WeeklyContestActivityManager::BeginRound(int round) {
  WeeklyContestData& data = Data();
  data.round = round;
  data.analysisData->durationClickStartTime = Now();
  data.analysisData->durationRobotGroupId = Poster_WeeklyContest::Instance().GetRobotGroupId();
  // The first contest starts at gear 1; later ones keep the gear that the data holds. It has to be
  // set before AddRobots, which plans by it.
  if (++data.analysisData->totalJoinNum == 1) data.gear = 1;
  data.selfRankData->rankData->Reset();
  // Wins from CountAhead count only in the week they were meant for. They are added after Reset,
  // which would wipe them out, and the counter goes back to 0 so that they aren't added twice.
  const bool hasWonAhead = data.nextRoundData->level > 0 && data.nextRoundData->round == Week();
  if (hasWonAhead) {
    data.selfRankData->rankData->AddScore(data.nextRoundData->level, Now());
    data.analysisData->durationLevelNum += data.nextRoundData->level;
    data.nextRoundData->level = 0;
  }
  // Friends come first, and robots take what is left: with 3 friends there is room for kRivals -
  // 3.
  AddRobots(kRivals - data.playersRankData.Count());
  data.serverLoopRequested = true;
  data.serverPlayerRequested = true;
  auto& own = data.selfRankData->rankData;
  // A player without wins gets his time from his id, as the others see it. It has to happen before
  // the ranks are made, since the time decides between equal scores.
  own->lastUpdateTime = TimeOf(own->score, own->lastUpdateTime, social::OwnUserId(), round);
  RefreshRankList();
  Report("WeelyContest_Start");
  if (hasWonAhead) ReportLevels().Start();
}

// One of each of the best four kinds, and the rest are of the fifth.
void WeeklyContestActivityManager::AddRobots(int count) {
  constexpr std::string_view kTypes[] = {"A", "B", "C", "D", "E"};
  WeeklyContestData& data = Data();
  data.robotsRankData.Clear();
  // The clamp keeps the bound between 1 and 3: 6 robots give 2, 9 give 3, and fewer than 5 still
  // give 1.
  const int vips = core::Utils::RandomRange(1, std::clamp(count - 4, 1, 3) + 1);
  const auto faces = social::RobotUtils::GenerateRandomPlayerInfoList(count, vips);
  for (int i = 0; i < count && i < int(faces.size()); ++i) {
    auto robot = std::make_shared<WeeklyContestRobotRankData>();
    // Indexes 0 to 3 take types A to D, and all from 4 on take E. A robot that can't be planned is
    // left out, and its number isn't given to another.
    if (!WeeklyContestRobots::Plan(
            *robot, kTypes[std::min(i, 4)], data.gear, data.analysisData->durationRobotGroupId,
            data.analysisData->lastDurationLevelNum, data.analysisData->durationStartTime))
      continue;
    robot->Looks() = social::LooksOf(faces[size_t(i)]->BasicInfo());
    // Set after the looks, so that this id stands whatever they bring. OnClose knows a robot by
    // its beginning.
    robot->id = "robot" + std::to_string(i);
    // A small number as in TimeOf, so that robots and players without a win are mixed instead of
    // standing in two blocks.
    robot->rankData->lastUpdateTime = core::Utils::RandomRange(1, MAX_RANK_NUM);
    data.robotsRankData.Add(std::move(robot));
  }
}

// ---------------------------------------------------------------- while it runs

void WeeklyContestActivityManager::Tick() {
  constexpr double kRefresh = 300;
  constexpr double kAgain = 5;
  if (!IsActivityOpenByTime() || State() != ActivityState::ON) return;
  // One request at a time: m_isJoining covers the wait for an answer, and kAgain the pause after
  // it.
  const bool mayAsk = !m_isJoining && (m_askedAt == 0 || engine::Time::Real() >= m_askedAt + kAgain);
  // Such a week has no rivals, so only its number is asked for, and nothing below applies.
  if (Data().isDataCollecting) {
    if (mayAsk && !Data().serverLoopRequested && GameServer::IsThere()) LearnNumber().Start();
    return;
  }
  if (!Data().serverPlayerRequested) {
    if (mayAsk) Join().Start();
    return;
  }
  // Robots wait for a valid time, since their scores are worked out from it.
  if (User::Instance().AppTimeIsValid) PlayRobots(Now());
  if (!GameServer::IsConnected()) m_askedAt = 0;  // as soon as it is
  const bool isDue = m_askedAt == 0 || engine::Time::Real() >= m_askedAt + kRefresh;
  if (Data().playersRankData.IsEmpty() || !isDue || !GameServer::IsConnected()) return;
  // Set before the task starts, or the next Tick would start another one while this one waits.
  m_askedAt = engine::Time::Real();
  Refresh().Start();
}

void WeeklyContestActivityManager::PlayRobots(int64_t now) {
  bool hasChanged = false;
  for (const auto& robot : Data().robotsRankData.List())
    hasChanged |= WeeklyContestRobots::Play(*robot, now, RoundEnd(), Data().analysisData->durationLevelNum);
  if (hasChanged) RefreshRankList();
}

Json WeeklyContestActivityManager::OfRound() const { return Json::Object{{"round", Data().round.Get()}}; }

// The others hear of wins without a connection, too.
engine::Task<> WeeklyContestActivityManager::Refresh() {
  const int round = Data().round;
  // Wins that the server hasn't confirmed go first: m_reported holds the last number it accepted.
  if (m_reported != Data().analysisData->durationLevelNum) co_await ReportLevels();
  const Json of = OfRound();
  const auto answer = co_await GameServer::Ask(M3NetCode::Weekly_Contest_Pull_Player_Rank_Info, of);
  // An answer that comes after the round has changed would put old scores into the new one.
  if (!answer.IsOk() || round != Data().round || !Data().serverPlayerRequested) co_return;
  ReadPlayers(round, answer.data["ranking_list"]);
  RefreshRankList();
}

// The last hour of Sunday belongs to the next one.
int WeeklyContestActivityManager::Week() const {
  constexpr double kHour = 3600;
  // A win at 23:30 on Sunday is looked up as 00:30 on Monday, and so gets the number of the new
  // week.
  return Schedule().GetLoopNumByTime(User::Instance().AppTime.Get().AddSeconds(kHour));
}

// What is won before this week's round has begun, as the last one waits for its end.
void WeeklyContestActivityManager::CountAhead() {
  WeeklyContestNextRoundData& next = *Data().nextRoundData;
  // Wins kept for another week are dropped before this one is counted, so the first of a new week
  // makes 1.
  if (next.round != Week()) next.level = 0;
  next.round = Week();
  ++next.level;
}

void WeeklyContestActivityManager::OnLevelEnds(LevelEnd end) {
  if (end != LevelEnd::Won || User::Instance().MaxLevel <= OpenLevel()) return;
  // A week that only counts has a round in this sense: its wins go into the totals, not into those
  // kept for the next one.
  const bool hasRound = Data().serverPlayerRequested || Data().isDataCollecting;
  if (State() != ActivityState::ON || !hasRound || Now() >= RoundEnd()) return CountAhead();
  ++Data().analysisData->totalLevelNum;
  ++Data().analysisData->durationLevelNum;
  if (!Data().isDataCollecting) {
    // Taken before the score changes, as RefreshRankList writes the new ranks into the same data;
    // FindOvertaken needs both orders.
    const std::vector<WeeklyContestPlayerRankInfo> before = GetRankList();
    Data().selfRankData->rankData->AddScore(1, Now());
    RefreshRankList();
    m_overtaken = FindOvertaken(before);
  }
  ReportLevels().Start();
}

engine::Task<> WeeklyContestActivityManager::ReportLevels() {
  if (!GameServer::IsConnected()) co_return;  // the next one tells of all
  // Kept from before the wait. If another level is won meanwhile, m_reported stays behind the
  // count, and Refresh reports again. The total is sent, not the difference, so a lost report
  // costs nothing.
  const int levels = Data().analysisData->durationLevelNum;
  const Json body = Json::Object{{"round", Data().round.Get()},
                                 {"level", levels},
                                 {"score", Data().selfRankData->rankData->score.Get()}};
  const auto answer =
      co_await GameServer::Ask(M3NetCode::Weekly_Contest_Report_Player_Weekly_Level_Num, body);
  if (answer.IsOk()) m_reported = levels;
}

// ---------------------------------------------------------------- the list

std::vector<WeeklyContestPlayerRankInfo> WeeklyContestActivityManager::GetRankList() const {
  std::vector<WeeklyContestPlayerRankInfo> list;
  const auto add = [&](social::PlayerLeaderboardCellData who, const WeeklyContestRankData& at, bool isSelf) {
    who.rank = at.rank;
    list.push_back({std::move(who), isSelf, at.score});
  };
  add(LooksOfPlayer(), *Data().selfRankData->rankData, true);
  for (const auto& player : Data().playersRankData.List()) {
    social::PlayerLeaderboardCellData who;
    social::LooksOf(who) = player->Looks();
    who.social_profile = player->socialProfile;
    add(std::move(who), *player->rankData, false);
  }
  for (const auto& robot : Data().robotsRankData.List()) {
    social::PlayerLeaderboardCellData who;
    social::LooksOf(who) = robot->Looks();
    add(std::move(who), *robot->rankData, false);
  }
  // Sorts by the ranks stored last, so a score that was changed without RefreshRankList still
  // shows its old place.
  std::ranges::sort(list, {}, &WeeklyContestPlayerRankInfo::rank);
  return list;
}

void WeeklyContestActivityManager::RefreshRankList() {
  struct Entry {
    WeeklyContestRankData* at;
    std::string id;
    // More wins first, then the earlier time, then the id: 5 wins at 100 stand before 5 at 200,
    // and both before 4 at 50. The id settles what is left, so the order doesn't depend on how the
    // entries were gathered.
    auto Order() const { return std::tuple(-at->score, at->lastUpdateTime.Get(), std::string_view(id)); }
  };
  std::vector<Entry> all{{&*Data().selfRankData->rankData, social::OwnUserId()}};
  for (const auto& player : Data().playersRankData.List()) all.push_back({&*player->rankData, player->id});
  for (const auto& robot : Data().robotsRankData.List()) all.push_back({&*robot->rankData, robot->id});
  std::ranges::sort(all, {}, &Entry::Order);
  for (size_t i = 0; i < all.size(); ++i) all[i].at->SetRank(int(i) + 1, State() != ActivityState::ON);
  // The list has something to show: a climb, or how it ended for him who gets no prize's window.
  constexpr int kFirstWithoutPrize = 4;
  // While it runs, a smaller rank than the last one seen is news. Afterwards it is rank 4 or
  // worse, where GetRankRewardId gives nothing.
  const bool isNews = State() == ActivityState::ON
                          ? GetSelfRank() < GetLastSelfRank()
                          : m_record.IsRunning() && GetSelfRank() >= kFirstWithoutPrize;
  // Told once; the flag stays until OnListSeen clears it, so further climbs don't notify the tabs
  // again.
  if (isNews && !Data().showRedTip) {
    Data().showRedTip = true;
    core::EventDispatcher::Notify(home::event::OnTabNews);
  }
  core::EventDispatcher::Notify(event::OnWeeklyContestRankRefreshed);
}

int WeeklyContestActivityManager::GetBestRank() const {
  int best = 0;
  for (const WeeklyContestRankHistory& week : Data().selfRankData->rankHistory) {
    // Rank 0 is no result and is skipped: 0, 5, 2 and 7 give 2. Without any result the answer is
    // 0.
    if (week.rank > 0 && (best == 0 || week.rank < best)) best = week.rank;
  }
  return best;
}

void WeeklyContestActivityManager::OnListSeen() {
  // What is on the list now becomes the mark that later climbs are measured from.
  const auto markSeen = [](auto& rank) { rank->lastRank = rank->rank; };
  markSeen(Data().selfRankData->rankData);
  for (const auto& player : Data().playersRankData.List()) markSeen(player->rankData);
  for (const auto& robot : Data().robotsRankData.List()) markSeen(robot->rankData);
  Data().isListRefreshed = true;
  Data().showRedTip = false;
  core::EventDispatcher::Notify(home::event::OnTabNews);
}

// The best of those who stood before him, and don't any more.
std::string WeeklyContestActivityManager::FindOvertaken(
    const std::vector<WeeklyContestPlayerRankInfo>& before) const {
  const auto self = std::ranges::find_if(before, &WeeklyContestPlayerRankInfo::isSelf);
  for (const WeeklyContestPlayerRankInfo& other : GetRankList()) {
    if (other.rank <= GetSelfRank()) continue;
    // The list from before is in order of rank, so those ahead of him lie between its begin and
    // self. From A, B, self to A, self, B the search gives B; from there to self, A, B it would
    // give A, the better one.
    const auto stood = std::ranges::find(before.begin(), self, other.user_id, &RankedPlayer::user_id);
    if (stood != self) return other.user_name;
  }
  return "";
}

// ---------------------------------------------------------------- its end

int WeeklyContestActivityManager::GetRankRewardId(int rank) {
  // Ranks 1 to 3 give 1501 to 1503, and any other gives 0, which DuePrize takes as no prize.
  return rank >= 1 && rank <= 3 ? 1500 + rank : 0;
}

bool WeeklyContestActivityManager::OnSettle() {
  // Without a round there is neither a podium nor a prize to wait for.
  if (Data().isDataCollecting || !Data().serverPlayerRequested) return true;
  // The exchange lets only the first call start the task, however often this is asked while it
  // waits.
  if (!std::exchange(m_isSettling, true)) ShowPodium().Start();
  return false;
}

// At home, and then the prize. Two friends stand on it in the same order: what the others have won last is heard first.
engine::Task<> WeeklyContestActivityManager::ShowPodium() {
  if (GameServer::IsThere() && !Data().playersRankData.IsEmpty()) {
    const int round = Data().round;
    const Json of = OfRound();
    const auto ranks = co_await GameServer::AskUntilAnswered(M3NetCode::Weekly_Contest_Pull_Player_Rank_Info,
                                                             of, {}, GetSecondsToNextOpen());
    // A failed answer leaves the friends' last known scores, and the podium is shown all the same.
    if (ranks.IsOk() && round == Data().round) ReadPlayers(round, ranks.data["ranking_list"]);
  }
  // Cleared before the state is checked again, so that OnSettle can start a new try if this one
  // stops here.
  m_isSettling = false;
  if (!IsSettling()) co_return;
  // Played up to the end of the round, not up to now, so the result doesn't depend on when the
  // player comes back. The ranks have to be made after it, as the podium and the prize go by them.
  PlayRobots(RoundEnd());
  RefreshRankList();
  constexpr auto kPlace = ui::UIPopDefinitionEnum::WEEKLY_CONTEST_PODIUM;
  // One podium in the queue is enough; a second would offer the prize twice over.
  if (ui::AutoPopUIManager::Instance().HasPop(kPlace)) co_return;
  auto podium = ui::AutoPopUIManager::CreateConfig<UICtrlWeeklyContestPodium>(kPlace);
  // Runs when the podium is done: the activity ends here only if there is no prize to offer.
  podium.CompleteCallback = [this] {
    if (!OfferPrize()) End();
  };
  OpenAtEnd(std::move(podium));
}

std::optional<EventPrize> WeeklyContestActivityManager::DuePrize() {
  const int prize = GetRankRewardId(GetSelfRank());
  // Noted as taken only in onGiven, so a prize that was offered but not given is still due.
  if (!IsSettling() || prize == 0 || Data().isPrizeTaken) return {};
  return activities::PrizeOf<rewards::UICtrlCommonReward>(
      {.popId = ui::UIPopDefinitionEnum::WEEKLY_CONTEST_PODIUM,
       .rewardId = prize,
       .fromWay = core::CommonSourceAlias::WeeklyContest,
       .onGiven = [] { Data().isPrizeTaken = true; }});
}

void WeeklyContestActivityManager::OnClose() {
  if (!Data().isDataCollecting && Data().serverPlayerRequested) {
    const std::vector<WeeklyContestPlayerRankInfo> list = GetRankList();
    const bool isRobot = !list.empty() && list.front().user_id.starts_with("robot");
    // "1" is the player himself, "2" a robot, "3" a friend and "0" an empty list.
    const char* first = list.empty() ? "0" : list.front().isSelf ? "1" : isRobot ? "2" : "3";
    Report("WeelyContest_Finish", {{"level_number", std::to_string(Data().analysisData->durationLevelNum)},
                                   {"robot_scores", RobotScores()},
                                   {"friend_scores", FriendScores()},
                                   {"first_rank", first}});
  }
  // Comes last, as the report above still reads the scores and ranks of the round.
  Data().Settle();
}

void WeeklyContestActivityManager::ReportPage(const char* from) const {
  int tiers[3] = {};
  for (const auto& player : Data().playersRankData.List()) {
    const int tier = player->activeLevel;
    if (tier >= 0 && tier < 3) ++tiers[tier];
  }
  // The order is that of FriendScores, tier 2, then 0, then 1: two, one and four players of these
  // make "2|1|4". Other tiers aren't counted.
  Report("WeelyContest_Show", {{"page_from", from},
                               {"friends_from", engine::Format("{}|{}|{}", tiers[2], tiers[0], tiers[1])},
                               {"robot_count", std::to_string(Data().robotsRankData.Count())}});
}

// A place for each, and "-1" where there is nobody: one of each of the best four kinds, and five of the last.
std::string WeeklyContestActivityManager::RobotScores() const {
  constexpr size_t kLastKind = 4;
  std::array<int, kRivals> scores;
  scores.fill(-1);
  size_t last = kLastKind;
  for (const auto& robot : Data().robotsRankData.List()) {
    const auto* row = config::GameTable::WeeklyContestRobotTableAsset.Lookup(robot->rid);
    // The letter gives the place, A is 0 and E is 4. A robot whose row is gone gets kRivals, which
    // fits neither case below, and is left out.
    const size_t kind = row && !row->type.empty() ? size_t(row->type.front() - 'A') : kRivals;
    if (kind < kLastKind) scores[kind] = robot->rankData->score;
    // Those of the last kind fill up from place 4. With A at 12, C at 7 and one E at 3 the text
    // starts with "12|-1|7|-1|3", and -1 follows to the end.
    if (kind == kLastKind && last < scores.size()) scores[last++] = robot->rankData->score;
  }
  return Joined(scores);
}

// The same of two of the most active players, one of those between, and two of the others.
std::string WeeklyContestActivityManager::FriendScores() const {
  std::array<int, 5> scores;
  scores.fill(-1);
  // Tier 2 fills places 0 and 1, tier 0 place 2, tier 1 places 3 and 4. Scores of 8 and 5 in tier
  // 2 and 4 in tier 1 make "8|5|-1|4|-1". They come in the order of the data, not by rank.
  size_t active = 0, others = 3;
  for (const auto& player : Data().playersRankData.List()) {
    const int score = player->rankData->score;
    if (player->activeLevel == 2 && active < 2) scores[active++] = score;
    if (player->activeLevel == 0) scores[2] = score;
    if (player->activeLevel == 1 && others < scores.size()) scores[others++] = score;
  }
  return Joined(scores);
}

void WeeklyContestActivityManager::Report(const char* event,
                                          std::vector<std::pair<std::string, std::string>> values) const {
  // These follow the caller's own values in each report. The rank is the stored one, which is why
  // BeginRound refreshes the list before it reports.
  const auto add = [&](const char* name, int value) { values.emplace_back(name, std::to_string(value)); };
  add("event_loop", Data().round);
  add("personal_event_loop", Data().analysisData->totalJoinNum);
  add("event_grade", Data().gear);
  add("player_rank", GetSelfRank());
  analytics::Report(event, values);
}

}  // namespace events
