/*
 * Keeps the player's side of a coin duel between two teams. AskForRound takes the round and
 * Refresh then fetches the ranks, which TakeRanks merges with the coins won here; Crew, TeamScore
 * and Standing compute from both on each call. Standing is what holds now, the saved displayed one
 * is what the player saw last, and TakeWay leads from one to the other. TakeWay and TakeResult
 * climb the same ladder from Steps and share openedSteps, so a gift given by one is passed over by
 * the other.
 */
#include "events/teamduel/JackpotManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "boosters/BoostProductTable.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "engine/base/LooseFields.h"
#include "events/teamduel/TeamDuelWindows.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "records/Jackpot.pb.h"
#include "rewards/RewardManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamReports.h"

namespace events {

using boosters::ItemType;
using engine::Json;
using engine::ReadLoosely;
using net::GameServer;
using net::M3NetCode;

JackpotManager::JackpotManager()
    : TeamEvent({.ActivityID = 59,
                 .ActivityName = "Jackpot",
                 .IconType = home::enIconType::enJackpot,
                 .HotfixGroups = {"hotfix_jackpot"},
                 .Page = PageOf<UICtrlJackpotMain>(ui::UIPopDefinitionEnum::JackpotMainPanel)},
                {.Report = M3NetCode::Jackpot_Report,
                 .Source = core::CommonSourceAlias::Jackpot,
                 .StartPage = PageOf<UICtrlJackpotStart>(ui::UIPopDefinitionEnum::JackpotStartPanel),
                 .LastPage = PageOf<UICtrlJackpotSettle>(ui::UIPopDefinitionEnum::JackpotSettleMainPanel),
                 .LeavingEndsIt = true}) {}

// The time row of the schedule decides who gives way: row 5901 displaces activity 35 and row 5902
// displaces 19. With another row, or while this event is off, nothing is displaced.
bool JackpotManager::TakesPlaceOf(int activityId) const {
  constexpr int kContest = 35, kGoal = 19;
  const int time = Schedule().GetTimeCtrlId();
  if (IsOff()) return false;
  return (time == GVG_TIME_ID && activityId == kContest) || (time == GVE_TIME_ID && activityId == kGoal);
}

// ---------------------------------------------------------------- the round

void JackpotManager::OnOpen() {
  TeamEvent::OnOpen();
  JackpotData& data = Data();
  data.openedSteps = 0;
  // Empty means that openedSteps belongs to no match yet. TakeRanks then counts gifts as opened up
  // to the server's score, if that is above the local one.
  data.openedIn = "";
  data.autoPoped = false;
  *data.frenzyTime = {};
  // What is changed through the pointer is followed by Save, unlike the plain fields that are
  // assigned directly. The same goes for displayed and rankDetail.
  data.frenzyTime.Save();
  // Group and base score are copied from the poster, so that Steps and CollectedInLevel work from
  // stored values during the round.
  data.groupId = Poster_Jackpot::Instance().GetGroupId();
  data.baseScore = Poster_Jackpot::Instance().GetBaseScore();
  // A tier below 1 hasn't been set yet and starts at the team's stage, but at least at 1. A later
  // round keeps what OnClose has made of it.
  if (data.tier < 1) data.tier = std::max(1, player::User::Instance().TeamGVEStage.Get());
}

// A team that has opened all gifts gets better ones next time, and one that has opened few gets nearer ones.
void JackpotManager::OnClose() {
  constexpr int kFew = 6, kBest = 5;
  // For another type of group the tier stays, as Steps reads the personal ladder at tier 0 anyway.
  if (JackpotType(Data().groupId.Get()) == JackpotType::Union) {
    const int steps = int(Steps().size()), opened = Data().openedSteps;
    // The full ladder is tested first: with 4 steps and 4 opened the tier rises, although 4 is
    // below kFew. With 10 steps, 10 opened turn tier 3 into 4, 5 opened turn it into 2, and 6 to 9
    // leave it. The test for steps above 0 keeps an empty ladder from counting as completed.
    const int change = steps > 0 && opened >= steps ? 1 : opened < kFew ? -1 : 0;
    Data().tier = std::clamp(Data().tier + change, 1, kBest);
  }
  TeamEvent::OnClose();
}

// Clears what was won, the ranks and what was seen. openedSteps and openedIn are left alone here;
// OnOpen resets those.
void JackpotManager::Forget() {
  JackpotData& data = Data();
  data.score = 0;
  data.level = 0;
  *data.rankDetail = {};
  data.rankDetail.Save();
  *data.displayed = {};
  data.displayed.Save();
}

void JackpotManager::AskForRound() {
  m_talk.Ask(
      M3NetCode::Jackpot_Config, [] { return Json::Object(); },
      [this](const Json& data) {
        // The answer has to name the duel that fits the time row. Another name, or a switch that
        // is off, turns the event off, while an answer without data leaves all as it was.
        const char* name = Schedule().GetTimeCtrlId() == GVE_TIME_ID ? "clan_duel_gve" : "clan_duel_gvg";
        if (data.IsNull()) return;
        if (!ReadLoosely<bool>(data["switch"]) || ReadLoosely<std::string>(data["system_name"]) != name)
          return TurnOff();
        const auto start = ReadLoosely<int64_t>(data["start_time"]),
                   end = ReadLoosely<int64_t>(data["end_time"]);
        // A round that TakeRound refuses neither raises joinedCount nor asks for ranks.
        if (!TakeRound(ReadLoosely<int>(data["round"]), start, end)) return;
        ++Data().joinedCount;
        Refresh();
        OnReady();
      });
}

void JackpotManager::Refresh() {
  if (!IsJoined()) return;
  m_talk.Ask(
      M3NetCode::Jackpot_Rank, [this] { return OfMatch(); },
      [this](const Json& data) {
        // Read before TakeRanks replaces the lists, since Standing computes from them. While no
        // ranks are known it stays 0, so that the first lists to arrive don't pass for a pot that
        // has grown.
        const int before = AreRanksKnown() ? Standing().poolStage : 0;
        TakeRanks(data);
        TellChange();
        if (before > 0) OnPotGrown(before);
      });
}

// Who comes back, or has played on another phone, has what the server knows of him. Which gifts he has opened is kept for
// his match; where it isn't, all up to there count as opened.
void JackpotManager::TakeRanks(const Json& data) {
  // An answer may arrive after the round has changed; one for another round is dropped whole,
  // before anything is stored.
  if (ReadLoosely<int>(data["round"]) != Round().number) return;
  auto& ranks = Data().rankDetail;
  ReadLoosely(data, *ranks);
  ranks->clan_rank = TeamScorer::List(data["clan_rank"]);
  ranks->opponent_clan_rank = TeamScorer::List(data["opponent_clan_rank"]);
  ranks.Save();
  KnowGroup(ranks->match_id);
  // A barred player still gets the new lists, but no score or level from them.
  if (IsBarred()) return;
  // Copied before it is overwritten, because the comparison further down needs the match that
  // openedSteps was counted for.
  const std::string openedIn = Data().openedIn;
  Data().openedIn = ranks->match_id;
  const auto own = std::ranges::find_if(ranks->clan_rank, &TeamScorer::IsSelf);
  // Only a higher score is taken over, so coins that the server hasn't heard of survive: with 120
  // here and 100 there nothing changes, with 100 here and 120 there both score and level come from
  // the server.
  if (own == ranks->clan_rank.end() || own->score <= Total()) return;
  Data().score = own->score;
  Data().level = own->level;
  // In the same match openedSteps holds, and gifts that the higher score has reached still wait to
  // be paid. Otherwise the lines below mark them as seen and opened without paying them.
  if (!openedIn.empty() && openedIn == ranks->match_id) return;
  *Data().displayed = Standing();
  Data().displayed.Save();
  // Seen returns the standing stored just above, so the marks are measured against the new score.
  // The maximum below never takes back a step that is already opened.
  const auto isPassed = [&](const Step& step) { return step.mark <= Seen().progress; };
  Data().openedSteps = std::max(Data().openedSteps.Get(), int(std::ranges::count_if(Steps(), isPassed)));
}

// ---------------------------------------------------------------- the player's share

// What the buffs have made of it, the frenzy multiplies.
int JackpotManager::CollectedInLevel() {
  // A stored base of 0 or less falls back to the poster's, and at least 1 goes into the buffs. If
  // WithBuffs makes 5 of a base of 3, a frenzy of 4 yields 20.
  const int kept = Data().baseScore, base = kept > 0 ? kept : Poster_Jackpot::Instance().GetBaseScore();
  return IsValidForBuff() ? WithBuffs(std::max(1, base)) * FrenzyMultiplier() : 0;
}

void JackpotManager::OnWonLevel(int count) {
  // Taken before the coins are added, since Standing counts them at once and OnPotGrown needs the
  // old stage to compare.
  const int before = Standing().poolStage;
  Data().score += count;
  ++Data().level;
  OnPotGrown(before);
}

// Larger than it looked: that is worth a look.
void JackpotManager::OnPotGrown(int stageBefore) {
  const int stage = Standing().poolStage;
  // Coins that leave the pot within its stage open nothing.
  if (!IsValidForBuff() || stage <= stageBefore) return;
  if (UICtrlJackpotMain::UICtrl()) return;  // it grows before his eyes
  ui::AutoPopConfig page = Def.Page.Create(Def.Page.PopId);
  // Compares with what he has seen, not with stageBefore: if he has looked at the new stage by
  // himself in the meantime, or the event has closed, the condition no longer holds.
  page.Condition = [this] { return IsOpen() && Seen().poolStage < Standing().poolStage; };
  page.OpenCallback = [this] { OnPageShown(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// These are totals, not the gain of one level, and score and coin carry the same number.
Json JackpotManager::ReportBody() const {
  Json body = OfMatch();
  body.Set("score", Total());
  body.Set("level", Data().level.Get());
  body.Set("coin", Total());
  return body;
}

// ---------------------------------------------------------------- who leads

// With what the player has won since the server heard of him.
std::vector<TeamScorer> JackpotManager::Crew() const {
  // A copy, as the stored entries must keep the server's scores: TeamScore takes the difference
  // from them.
  std::vector<TeamScorer> members = Ranks().clan_rank;
  for (TeamScorer& member : members) {
    // Must come before the test below, so that a barred player's own entry is skipped and his
    // local coins aren't added.
    if (member.IsSelf() && IsBarred()) member.status = "forbidden";
    if (!member.IsSelf() || member.IsForbidden()) continue;
    // Either side may be ahead: an entry of 80 with a local total of 100 becomes 100, while one of
    // 120 stays.
    member.score = std::max(member.score, Total());
    if (member.score > 0) member.status = "normal";
  }
  // The raised own score may change his place. Equal scores keep the order in which the server
  // listed them.
  std::ranges::stable_sort(members,
                           [](const TeamScorer& a, const TeamScorer& b) { return a.score > b.score; });
  return members;
}

// The score in the own entry is taken as part of clan_score, so only what goes beyond it is added:
// a clan score of 500, an entry of 80 and a total of 100 give 520. Without an own entry the whole
// total is added, which gives 600. A forbidden entry adds nothing.
int JackpotManager::TeamScore() const {
  const auto own = std::ranges::find_if(Ranks().clan_rank, &TeamScorer::IsSelf);
  if (own == Ranks().clan_rank.end()) return Ranks().clan_score + Total();
  return Ranks().clan_score + (own->IsForbidden() ? 0 : std::max(0, Total() - own->score));
}

// Against the score of the team that is behind.
int JackpotManager::CalculateSceneStage(int selfScore, int enemyScore) {
  constexpr float kNeutral = 0.05f, kStrong = 0.2f;
  const int less = std::min(selfScore, enemyScore), sign = selfScore < enemyScore ? -1 : 1;
  // Two teams without coins are level. If just one has none, its rival gets the full stage, and
  // the division below by the smaller score is avoided.
  if (selfScore <= 0 && enemyScore <= 0) return 0;
  if (less <= 0) return 2 * sign;
  const float lead = float(std::max(selfScore, enemyScore) - less) / float(less);
  // Runs from -2 to 2, above zero when the own team leads. 104 against 100 is a lead of 0.04 and
  // gives 0, 110 against 100 gives 1, and 100 against 130 gives -2.
  return lead < kNeutral ? 0 : lead > kStrong ? 2 * sign : sign;
}

JackpotStanding JackpotManager::Standing() const {
  const int own = TeamScore(), pot = own + EnemyScore();
  const JackpotPoolStageTableData* stages = nullptr;
  for (const auto& row : config::GameTable::JackpotPoolStageTableAsset.Rows()) {
    // The row of the team's own tier wins wherever it stands in the table. Row E only fills in for
    // a tier that has no row, and without either the stage is 1.
    if (row.tier == Ranks().clan_tier || (!stages && row.tier == "E")) stages = &row;
  }
  // Gifts of the team are reached with the coins of all, personal ones with the player's own.
  const int reached = AreGiftsOfTeam() ? own : Total();
  return {.score = Total(),
          .pot = pot,
          .poolStage = stages ? stages->GetStageByScore(pot) : 1,
          .sceneStage = CalculateSceneStage(own, EnemyScore()),
          .progress = IsBarred() ? 0 : reached,  // what this team reaches isn't his
          .place = PlaceOfPlayer(Crew())};
}

// With as many coins on both sides, who had them first.
bool JackpotManager::IsWinning() const {
  const int own = TeamScore(), enemy = EnemyScore();
  if (own != enemy) return own > enemy;
  const int64_t time = Ranks().clan_update_time, enemyTime = Ranks().opponent_clan_update_time;
  // A time of 0 or less is unknown. The own team needs a known one to win a tie; it then wins if
  // the other's is unknown, later or the same.
  return time > 0 && (enemyTime <= 0 || enemyTime >= time);
}

// His own coins plus an even share of the enemy's, among the members who have any. With 100 of his
// own, 250 on the other side and 4 such members he gets 100 + 62 = 162; the remainder is dropped.
// A player without coins gets nothing.
int JackpotManager::GetIfWinSettleResult() const {
  if (Total() < 1) return 0;
  const std::vector<TeamScorer> members = Crew();
  auto count = std::ranges::count_if(members, [](const TeamScorer& member) { return member.score > 0; });
  // The list may not hold him yet, but he has coins, so he is one of those who share.
  if (std::ranges::none_of(members, &TeamScorer::IsSelf)) ++count;
  return Total() + EnemyScore() / int(std::max<int64_t>(1, count));
}

std::vector<ScorerRow> JackpotManager::Rows() const { return ScorerList::RowsOf(Crew(), {}); }

// ---------------------------------------------------------------- gifts on the way

std::vector<JackpotManager::Step> JackpotManager::Steps() const {
  // targetScore is the distance from the step before, not from zero: targets of 5, 10 and 20 give
  // marks of 5, 15 and 35. The steps keep the table's order, and openedSteps counts from the front
  // of this list, so the order must not change during a round.
  const int group = Data().groupId,
            tier = JackpotType(group) == JackpotType::Personal ? 0 : Data().tier.Get();
  std::vector<Step> steps;
  int mark = 0;
  for (const auto& row : config::GameTable::JackpotRewardTableAsset.Rows()) {
    if (row.groupId == group && row.tier == tier) steps.push_back({&row, mark += row.targetScore});
  }
  return steps;
}

// What flies to the icon counts once it has landed.
int JackpotManager::RedPointCount() {
  // With a progress of 40 and 8 coins still flying, 32 have landed: of the marks 5, 15 and 35 two
  // are reached, and with one opened the count is 1. More may be opened than have landed, hence
  // the lower bound of 0.
  const int landed = Standing().progress - CurrentCollectNum();
  const auto isReached = [&](const Step& step) { return step.mark <= landed; };
  return std::max(0, int(std::ranges::count_if(Steps(), isReached)) - Data().openedSteps);
}

void JackpotManager::NoteSeen(JackpotStanding standing) {
  // The old progress is kept, so that the next TakeWay still starts its way from there.
  standing.progress = Seen().progress;
  *Data().displayed = std::move(standing);
  Data().displayed.Save();
}

// Joins the gifts of all steps in their order. The three frenzies are left out because TakeWay has
// already shown them through UICtrlJackpotBuffReward.
rewards::RewardList JackpotWay::Unseen() const {
  using enum rewards::ItemType;
  rewards::RewardList unseen;
  for (const Step& step : steps) {
    std::ranges::copy_if(step.given, std::back_inserter(unseen), [](const rewards::RewardData& each) {
      const rewards::ItemType type = each.GetItemType();
      return type != JackpotFrenzyX2 && type != JackpotFrenzyX4 && type != JackpotFrenzyX8;
    });
  }
  return unseen;
}

// Marked and paid in one step; what follows only shows it. One without a gift is passed, too.
JackpotWay JackpotManager::TakeWay() {
  // Seen must be read here, before displayed is overwritten at the end.
  JackpotWay way{.from = Seen(), .to = Standing()};
  const std::vector<Step> steps = Steps();
  // Goes on at the first step that isn't opened and stops at the first out of reach. With marks 5,
  // 15 and 35, one opened and a progress of 20, just the step at 15 is paid.
  for (size_t i = size_t(Data().openedSteps.Get()); i < steps.size() && steps[i].mark <= way.to.progress;
       ++i) {
    const int reward = steps[i].row->rewardId;
    // Raised before the gift is sent, so SendReward already finds this step opened.
    Data().openedSteps = int(i) + 1;
    way.steps.push_back({steps[i].mark, rewards::RewardManager::Instance().SendReward(reward, Team.Source)});
    for (const rewards::RewardData& given : way.steps.back().given) {
      const auto* product = config::GameTable::BoostProductTableAsset.Lookup(given.rewardId);
      // Other gifts need nothing more, SendReward has dealt with them. A frenzy has to be started
      // here, and its length comes from the product's row.
      if (!product || GetFrenzyMultiplier(given) < 2) continue;
      // ExtParam is in minutes: two of a boost with 5 run for 2 * 5 * 60 = 600 seconds.
      ActivateFrenzy(GetFrenzyMultiplier(given),
                     given.rewardNum * product->ExtParam * int(core::TimeUtils::Minute2Second));
      UICtrlJackpotBuffReward::Tell(GetFrenzyMultiplier(given));
    }
  }
  *Data().displayed = way.to;
  Data().displayed.Save();
  return way;
}

// ---------------------------------------------------------------- its record in the cloud

void JackpotManager::Fill(Game::Proto::ConfJackpotData& record) const {
  const JackpotData& data = Data();
  record.set_joinedcount(data.joinedCount);
  record.set_autopoped(data.autoPoped);
  record.set_groupid(data.groupId);
  record.set_tier(data.tier);
  record.set_basescore(data.baseScore);
  record.mutable_localdata()->set_score(data.score);
  record.mutable_localdata()->set_level(data.level);
  record.mutable_frenzytime()->set_multiplier(data.frenzyTime->multiplier);
  // The end is kept as a point in time, not as seconds left, so a frenzy runs on while the record
  // lies in the cloud.
  record.mutable_frenzytime()->set_expiretimestamp(data.frenzyTime->expireTimestamp);
  // This is the match that the opened gifts belong to, not the id from the stored ranks.
  record.mutable_rankdetail()->set_matchid(data.openedIn);
  const std::vector<Step> steps = Steps();
  uint32_t opened = 0;  // a bit for each gift, by its row
  for (size_t i = 0; i < steps.size() && int(i) < data.openedSteps; ++i)
    opened |= 1u << (steps[i].row->id % 32);
  record.mutable_localdata()->set_claimedmask(int(opened));
}

// Replaces the local values without comparing them. The rank lists and the displayed standing
// aren't in the record and stay as they are.
void JackpotManager::Take(const Game::Proto::ConfJackpotData& record) {
  JackpotData& data = Data();
  data.joinedCount = record.joinedcount();
  data.autoPoped = record.autopoped();
  data.groupId = record.groupid();
  data.tier = record.tier();
  data.baseScore = record.basescore();
  data.score = record.localdata().score();
  data.level = record.localdata().level();
  *data.frenzyTime = {record.frenzytime().multiplier(), record.frenzytime().expiretimestamp()};
  data.frenzyTime.Save();
  data.openedIn = record.rankdetail().matchid();
}

// ---------------------------------------------------------------- frenzy

int JackpotManager::GetFrenzyMultiplier(const rewards::RewardData& reward) {
  // Anything that is no frenzy gives 1, so callers tell one by a value above 1.
  switch (reward.GetItemType()) {
    case ItemType::JackpotFrenzyX2:
      return 2;
    case ItemType::JackpotFrenzyX4:
      return 4;
    case ItemType::JackpotFrenzyX8:
      return 8;
    default:
      return 1;
  }
}

int JackpotManager::FrenzyRemainTime() const {
  return int(std::max<int64_t>(0, Data().frenzyTime->expireTimestamp - social::TeamNow()));
}
int JackpotManager::FrenzyMultiplier() const {
  // The stored multiplier outlives its time, so the time left is asked first.
  return FrenzyRemainTime() > 0 ? std::max(1, Data().frenzyTime->multiplier) : 1;
}

// The same again goes on for longer; any other takes the place of the one that runs.
void JackpotManager::ActivateFrenzy(int multiplier, int seconds) {
  if (State() != ActivityState::ON || multiplier < 2 || seconds < 1) return;
  // With 100 seconds left of a frenzy of 2, another 2 for 300 seconds makes 400. A 4 for 300
  // seconds runs just those 300, and the 100 are lost.
  const int left = FrenzyMultiplier() == multiplier ? FrenzyRemainTime() : 0;
  *Data().frenzyTime = {multiplier, social::TeamNow() + left + seconds};
  Data().frenzyTime.Save();
}

// ---------------------------------------------------------------- the end

// Whoever wins gets a share of the other team's coins. Gifts that the player hasn't looked at come with them, but for
// those that would only start a frenzy.
engine::Task<TeamResult> JackpotManager::TakeResult(engine::CancelToken running) {
  constexpr int kClaimedBefore = 10087;  // and the phone hasn't kept it
  const Json match = OfMatch();
  // The last ranks must be merged before the winner is settled, since IsWinning and both ways of
  // counting the coins read them.
  const auto ranks = co_await AskAtEnd(M3NetCode::Jackpot_Rank, match, running);
  TakeRanks(ranks.data);
  // Built again, because TakeRanks may have passed a new match id to KnowGroup since the first
  // request.
  const Json claimed = OfMatch();
  const auto claim = co_await AskAtEnd(M3NetCode::Jackpot_Reward, claimed, running);
  const bool hasWon = IsWinning();
  TeamResult result{.place = hasWon ? 1 : 2, .isShown = true};
  // The coins are set only after a claim that went through now or earlier; the place is set in any
  // case. A loser keeps his own total.
  if (claim.IsOk() || claim.code == kClaimedBefore) result.coins = hasWon ? GetIfWinSettleResult() : Total();
  const int progress = Standing().progress;
  const std::vector<Step> steps = Steps();
  // The same climb as in TakeWay, but the gifts go into the result by their ids instead of being
  // sent here. A bundle with a frenzy in it is left out whole, yet its step counts as opened.
  for (size_t i = size_t(Data().openedSteps.Get()); i < steps.size() && steps[i].mark <= progress; ++i) {
    const int reward = steps[i].row->rewardId;
    const rewards::RewardList gift = rewards::RewardManager::Instance().GetRewardBundle(reward);
    const auto isFrenzy = [](const rewards::RewardData& each) { return GetFrenzyMultiplier(each) > 1; };
    if (std::ranges::none_of(gift, isFrenzy)) result.prizes.push_back(reward);
    Data().openedSteps = int(i) + 1;
  }
  Report("JackpotBrawl_LevelMax");
  co_return result;
}

// ---------------------------------------------------------------- what is shown

// Once in each round.
bool JackpotManager::IsStartDue() {
  // A player without a team sees the start page as well, one with a team only after he has joined.
  // OnStartShown sets autoPoped and OnOpen clears it for the next round.
  const bool hasTeam = social::M3UnionInfo::Instance().HasUnion();
  return IsRunning() && !Data().autoPoped && (!hasTeam || IsJoined());
}

void JackpotManager::Report(const char* name, analytics::Parameters first) const {
  const JackpotStanding standing = Standing();
  int levels = 0, active = 0;
  std::string shares;
  for (const TeamScorer& member : Crew()) {
    levels += member.level;
    // Levels are summed over the whole crew, but only members with coins count as active and
    // appear in shares, the best first, as in "120|80|".
    if (member.score < 1) continue;
    ++active;
    shares += std::to_string(member.score) + "|";
  }
  const analytics::Parameters all{
      {"event_loop", std::to_string(Round().number)},
      {"personal_event_loop", std::to_string(Data().joinedCount)},
      {"group_number", "tier_" + (Ranks().clan_tier.empty() ? "new" : Ranks().clan_tier)},
      {"team_football_number", std::to_string(TeamScore())},
      {"team_rank", IsWinning() ? "1" : "2"},
      {"user_football_number", std::to_string(Total())},
      {"user_rank", std::to_string(standing.place)},
      {"member_identity", social::TeamRoleName()},
      {"active_population", std::to_string(active)},
      {"team_numbers", std::to_string(social::M3UnionInfo::Instance().team->members)},
      {"team_level_number", std::to_string(levels)},
      {"user_level_number", std::to_string(Data().level)},
      {"event_number", std::to_string(Total())},
      {"countactivity_show", shares},
      {"friend_id", Ranks().opponent_clan_info.clan_id},
      {"group_state_score", std::to_string(TeamScore()) + "|" + std::to_string(EnemyScore())}};
  // What the caller passes stands ahead of the values common to all these reports.
  first.insert(first.end(), all.begin(), all.end());
  analytics::Report(name, first);
}

}  // namespace events
