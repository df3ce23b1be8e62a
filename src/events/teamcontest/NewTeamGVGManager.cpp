/*
 * Runs a contest between teams in which the points of won levels become footballs, boxes and
 * badges. AskForRound learns of the round from the server, OnOpen fixes the steps for it, and
 * Refresh brings the rankings of teams and members into Data().ranks. OnWonLevel adds points here,
 * ReportBody tells the server footballs, and TakeMembers turns those back into points when the
 * server knows of more. Data().last_score marks how far boxes are dealt with: TakeWay pays those
 * up to the score, and TakeResult lists what is left at the end. The remaining methods make list
 * rows and analytics parameters from the same data.
 */
#include "events/teamcontest/NewTeamGVGManager.h"

#include <algorithm>
#include <cctype>
#include <set>

#include "activities/achievements/AchievementManager.h"
#include "activities/EventPrize.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "engine/base/LooseFields.h"
#include "events/teamcontest/TeamContestWindows.h"
#include "experiments/VXEventMgr.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamReports.h"

namespace events {

using engine::Json;
using engine::ReadLoosely;
using net::GameServer;
using net::M3NetCode;
using player::User;
using rewards::RewardManager;
using enum ui::UIPopDefinitionEnum;

// The setting is a bare list, so brackets are put around it before it is read: "1,2" becomes
// "[1,2]". An empty or unreadable text gives the usual rewards, and whatever was read before a
// failure is dropped.
std::vector<int> Poster_TeamGVG::GetRewardConfig() const {
  const std::string text = GetStringValue("reward_config", "");
  std::vector<int> rewards;
  const auto read = [&](const Json& list) { engine::FromJson(list, rewards); };
  const bool isRead = !text.empty() && engine::Guarded("reward_config", [&] {
    ReadText("[" + text + "]", "reward_config", read);
  });
  return isRead ? rewards : UsualRewards();
}

NewTeamGVGManager::NewTeamGVGManager()
    : TeamEvent({.ActivityID = 35,
                 .ActivityName = "TouchdownBattle_New",
                 .IconType = home::enIconType::enTeamGvgNew,
                 .HotfixGroups = {"teamgvgnew"},
                 .Page = PageOf<UICtrlNewTeamGVGMain>(MAIN_TEAM_GVG_MAIN)},
                {.Report = M3NetCode::Union_GVG_Report,
                 .Source = core::CommonSourceAlias::Team_gvg,
                 .StartPage = PageOf<UICtrlNewTeamGVGPoints>(MAIN_TEAM_GVG_POINT),
                 .LastPage = PageOf<UICtrlNewTeamGVGSettle>(GVG_SETTLE_MAIN),
                 .LeavingEndsIt = true}) {
  // The message is listened for from the start, but the server is asked to send it only in
  // Refresh.
  GameServer::Listen(M3NetCode::Union_GVG_Push_RankChange,
                     engine::On<&NewTeamGVGManager::OnRankChange>(this));
}

// In the last hours it isn't worth looking for a team any more.
bool NewTeamGVGManager::CheckIconActive() {
  // Without a team the icon still shows at 7200 and no longer at 7199; with a team this limit
  // doesn't count.
  constexpr double kLastHours = 7200;
  return TeamEvent::CheckIconActive() &&
         (social::M3UnionInfo::Instance().HasUnion() || RemainTime() >= kLastHours);
}

// The rank follows the ranking while there is nothing to collect. After that it holds still, so
// the icon doesn't give away a new place before the player looks; a rank below 1 isn't known yet
// and is taken anew in any case.
int NewTeamGVGManager::RankOnIcon() {
  if (CurrentCollectNum() < 1 || m_rankOnIcon < 1) m_rankOnIcon = Ranks().clan_rank;
  return m_rankOnIcon;
}

// ---------------------------------------------------------------- the round

// Its steps stay as they are, whatever the remote settings say meanwhile.
void NewTeamGVGManager::OnOpen() {
  TeamEvent::OnOpen();
  Data().last_score = 0, Data().last_group = "";  // not before: he may come back to his team
  const Poster_TeamGVG::Follow follow = Poster_TeamGVG::Instance().GetConfigFollow();
  std::vector<TeamGvgNewConfigItem> items;
  // If building fails, items stays empty and the constructor of GvgSteps puts the usual steps in
  // its place, so a round has steps whatever the settings hold.
  engine::Guarded("the contest's steps", [&] {
    items = GvgSteps::Build(follow.Score, follow.FootBallNum, Poster_TeamGVG::Instance().GetRewardConfig());
  });
  *Data().ConfigList = GvgSteps(std::move(items)).Items();
  Data().ConfigList.Save();
  Data().GroupID = follow.config_id;
  ++Data().self_round_number;
  // Who has met the contest before and is in a team below the minimum counts as introduced, so
  // IsStartDue won't bring up the start page for him in this round.
  Data().isIntroduced = Data().UnlockAlert && IsTeamSmall();
}

void NewTeamGVGManager::AskForRound() {
  m_talk.Ask(
      M3NetCode::Union_GVG_Config, [] { return Json::Object(); },
      [this](const Json& data) {
        const int round = ReadLoosely<int>(data["round"]);
        const auto start = ReadLoosely<int64_t>(data["start_time"]),
                   end = ReadLoosely<int64_t>(data["end_time"]);
        // No data leaves the round, the settings and the rankings as they were.
        if (data.IsNull()) return;
        const int config = ReadLoosely<int>(data["config_id"]);
        experiments::VXEventMgr::Instance().Set("gvg_config", config);
        const analytics::Parameters settings{
            {"gvg_config", std::to_string(config)},
            {"gvg_switch", ReadLoosely<bool>(data["switch"]) ? "1" : "0"},
            {"blank_num", std::to_string(Poster_TeamGVG::Instance().Blank())}};
        // Told once for each change of the settings, not with each answer. It stands before the
        // switch is looked at, so that a contest turned off is reported too.
        if (std::exchange(m_toldSettings, settings) != settings)
          analytics::Report("TeamBattle_Config_To_VX", settings);
        if (!ReadLoosely<bool>(data["switch"]) || ReadLoosely<int>(data["gvg_type"]) == 0) return TurnOff();
        // Only a round that is accepted goes on to fetch rankings and to get ready.
        if (!TakeRound(round, start, end)) return;
        Refresh();
        OnReady();
      });
}

Json NewTeamGVGManager::OfGroup() const { return Json::Object{{"group_name", Round().group}}; }

// Asks for teams and members separately, and each answer tells of the change by itself, so
// listeners may see new teams beside old members for a moment.
void NewTeamGVGManager::Refresh() {
  if (!IsJoined()) return;
  const auto ofGroup = [this] {
    Json body = OfGroup();
    body.Set("show_detail", true);
    return body;
  };
  m_talk.Ask(M3NetCode::Union_GVG_GroupRank, ofGroup, [this](const Json& data) {
    TakeTeams(data);
    TellChange();
  });
  m_talk.Ask(
      M3NetCode::Union_GVG_ClanRank, [this] { return OfGroup(); },
      [this](const Json& data) {
        TakeMembers(data);
        TellChange();
      });
  // From now on the server tells when the team's place has changed.
  m_talk.Ask(
      M3NetCode::Union_GVG_Push_RankChange, [] { return Json::Object(); }, [](const Json&) {});
}

// The message itself isn't read: it only says that something moved, and both rankings are fetched
// afresh.
void NewTeamGVGManager::OnRankChange(const Json&) {
  if (IsRunning()) Refresh();
}

// An empty answer keeps the ranking known so far. The group name set here is what TakeMembers
// waits for before it compares scores, so the teams have to be known first.
void NewTeamGVGManager::TakeTeams(const Json& data) {
  if (data.IsNull()) return;
  auto& ranks = Data().ranks;
  ReadLoosely(data["group_name"], ranks->group_name);
  KnowGroup(ranks->group_name);
  ReadLoosely(data["clan_rank"], ranks->clan_rank);
  ReadLoosely(data["clan_level"], ranks->clan_level);
  ReadLoosely(data["group_clans"], ranks->group_clans);
  ranks.Save();
}

// Who comes back, or has a new phone, has what the server knows of him. Which boxes he has opened is kept for his group;
// where it isn't, all up to there count as opened.
void NewTeamGVGManager::TakeMembers(const Json& data) {
  if (data.IsNull()) return;
  auto& ranks = Data().ranks;
  ranks->user_list = TeamScorer::List(data["user_list"]);
  ranks.Save();
  if (IsBarred() || ranks->group_name.empty()) return;  // it comes with the next answer
  // Kept before it is overwritten, since the comparison below needs the group of the last time.
  const std::string group = Data().last_group;
  Data().last_group = ranks->group_name;
  // The server holds footballs, not points, so this is only the least that brings them. With steps
  // of 10 points for 20 footballs and 15 for 30, a player with 18 points is known there by 20
  // footballs, which gives 10; his 18 must stay, hence the score is only ever raised here.
  const int known = Steps().PointsOf(ReadLoosely<int>(data["score"]));
  if (known > Data().score) {
    Data().score = known;
    // In another group, or with none remembered, nothing tells which boxes were opened, so the
    // mark moves up to the score and none of them is paid a second time. In the same group the
    // mark stays, and boxes between it and the score are still to come.
    if (group.empty() || group != ranks->group_name) Data().last_score = Data().score.Get();
    Data().level = std::max(Data().level.Get(), ReadLoosely<int>(data["level"]));
  }
  const auto own = std::ranges::find_if(ranks->user_list, &TeamScorer::IsSelf);
  const TeamGVGBadgeType badge = Steps().BadgeOf(Total());
  // Only a lower medal is corrected; a Badge_MVP the server already has stays, being above what
  // points can give.
  if (own != ranks->user_list.end() && own->medal < int(badge)) WearBadge(badge);  // it hasn't heard of it
}

void NewTeamGVGManager::Forget() {
  TeamGvgNewData& data = Data();
  *data.ranks = {};
  data.ranks.Save();
  data.isIntroduced = false;
  // last_score and last_group aren't among these: a player who returns to the same group is
  // recognised by them in TakeMembers. OnOpen clears them for a new round.
  for (auto* value : {&data.score, &data.level, &data.last_rank, &data.last_clan_rank}) *value = 0;
}

// ---------------------------------------------------------------- the player's share

void NewTeamGVGManager::OnWonLevel(int count) {
  // Read before the score grows, or the comparison below would find no new badge.
  const TeamGVGBadgeType before = Steps().BadgeOf(Total());
  Data().score += count;
  ++Data().level;
  MissionType::AddValue(MissionType::GVG, count);
  const TeamGVGBadgeType badge = Steps().BadgeOf(Total());
  if (badge != before) WearBadge(badge);
  constexpr int kManyBoxes = 10;
  // The page opens by itself for a new badge, or when ten or more things wait on the icon;
  // otherwise the player goes on undisturbed.
  if (badge != before || RedPointCount() >= kManyBoxes) OpenPage("pop");
}

// The score goes out as footballs by this player's own steps; TakeMembers has to turn it back with
// PointsOf.
Json NewTeamGVGManager::ReportBody() const {
  Json body = OfGroup();
  body.Set("score", Steps().FootballsOf(Total()));
  body.Set("level", Data().level.Get());
  body.Set("gvg_type", 1);
  return body;
}

void NewTeamGVGManager::WearBadge(TeamGVGBadgeType badge) {
  m_talk.Ask(
      M3NetCode::Union_GVG_Medal_Report,
      [badge] {
        return Json::Object{{"medal", int(badge)}, {"expire_type", "next_gvg_start"}, {"expire_time", 0}};
      },
      [](const Json&) {});
}

// Joins what TakeWay was given for each box into one list, in the order of the steps.
rewards::RewardList GvgWay::Unseen() const {
  rewards::RewardList unseen;
  for (const Box& box : boxes) unseen.insert(unseen.end(), box.given.begin(), box.given.end());
  return unseen;
}

// The start is left out and the end counts: a box at 50 is on the way from 30 to 50, but not from
// 50 to 80, so two ways that follow each other never both have it. The last step is in the list
// once, so when it comes again it brings footballs but no further box.
static bool HasBoxOnWay(const TeamGvgNewConfigItem& step, int from, int to) {
  return !step.IsBadge() && step.TotalScore > from && step.TotalScore <= to;
}

// The same test by which TakeWay pays, but up to the points on the icon, and without changing
// anything.
bool NewTeamGVGManager::HasPrizeToTake() {
  const GvgSteps steps = Steps();
  return std::ranges::any_of(
      steps.Items(), [&](const auto& step) { return HasBoxOnWay(step, SeenPoints(), PointsOnIcon()); });
}

// Marked and paid in one step; what follows only shows it.
GvgWay NewTeamGVGManager::TakeWay() {
  TeamGvgNewData& data = Data();
  const GvgSteps steps = Steps();
  // The old score and places are copied before they are overwritten below; the page needs both
  // ends to show the way.
  GvgWay way{.fromPoints = SeenPoints(),
             .toPoints = data.score,
             .fromRank = data.last_rank,
             .fromClanRank = data.last_clan_rank};
  // The mark moves before a box is paid and never goes back, even if the score is lower than it
  // was.
  data.last_score = std::max(data.last_score.Get(), way.toPoints);
  data.last_rank = PlaceOfPlayer(Ranks().user_list);
  data.last_clan_rank = Ranks().clan_rank;
  for (const TeamGvgNewConfigItem& item : steps.Items()) {
    if (!HasBoxOnWay(item, way.fromPoints, way.toPoints)) continue;
    // Each box keeps what it really gave, so that the page can show it and Unseen can gather it.
    way.boxes.push_back({item.TotalScore, RewardManager::Instance().SendReward(item.Reward, Team.Source)});
    ReportBox(item);
  }
  return way;
}

// ---------------------------------------------------------------- the end

// Both rankings, one of each. What lay in boxes that the player hasn't looked at comes with them.
engine::Task<TeamResult> NewTeamGVGManager::TakeResult(engine::CancelToken running) {
  Json asked = OfGroup();
  asked.Set("show_detail", true);
  const auto teams = co_await AskAtEnd(M3NetCode::Union_GVG_GroupRank, asked, running);
  const Json ofGroup = OfGroup();
  const auto members = co_await AskAtEnd(M3NetCode::Union_GVG_ClanRank, ofGroup, running);
  // Teams go first, as TakeMembers stops early without a group name. Where an answer failed, the
  // result is made from the ranking known last.
  if (teams.IsOk()) TakeTeams(teams.data);
  if (members.IsOk()) TakeMembers(members.data);

  TeamResult result{.place = Ranks().clan_rank, .isShown = true};
  const auto own = std::ranges::find_if(Ranks().user_list, &TeamScorer::IsSelf);
  // Prizes for places, the cup and the MVP badge need a row of one's own that takes part and has a
  // score. Boxes left over don't depend on it.
  const bool hasScored = own != Ranks().user_list.end() && own->TakesPart() && own->score > 0;
  // Places start at 1 and the list at 0: with the usual group rewards, place 2 gives 681, and
  // place 6 is past the end and gives nothing. Place 0 is an unknown one.
  const auto add = [&](const std::vector<int>& rewards, int place) {
    if (hasScored && place > 0 && place <= int(rewards.size()))
      result.prizes.push_back(rewards[size_t(place) - 1]);
  };
  const int rank = PlaceOfPlayer(Ranks().user_list);
  const GvgSteps steps = Steps();
  add(GroupRewardList(), result.place);
  add(ClanRewardList, rank);
  // Here the rewards are only added to the result, not paid as in TakeWay. The loop has to run
  // before last_score is raised, or no box would be left on the way.
  for (const TeamGvgNewConfigItem& item : steps.Items()) {
    if (!HasBoxOnWay(item, Data().last_score, Total())) continue;
    result.prizes.push_back(item.Reward);
    ReportBox(item);
  }
  // A page that opens now doesn't pay them again.
  Data().last_score = std::max(Data().last_score.Get(), Total());
  constexpr int kPlacesWithCup = 3;
  if (hasScored && result.place > 0 && result.place <= kPlacesWithCup)
    result.cup = AchievementType::TouchdownBattle;
  // Awarded only now, since the first place in the team can change until the end.
  if (hasScored && IsBestOfTeam()) WearBadge(TeamGVGBadgeType::Badge_MVP);
  Report("TeamBattleNew_LevelMax");
  co_return result;
}

// ---------------------------------------------------------------- what is shown

std::vector<int> NewTeamGVGManager::GroupRewardList() {
  // The order of the rows is the order of the places, so the first row of type 1 is for the
  // winning team. A table without such rows gives five usual ones.
  std::vector<int> rewards;
  for (const auto& row : config::GameTable::TeamGVGRewardTableAsset.Rows()) {
    if (row.RewardType == 1) rewards.push_back(row.RewardId);
  }
  return rewards.empty() ? std::vector{680, 681, 682, 683, 684} : rewards;
}

// The number in the name is the value of the enum, so reordering TeamGVGBadgeType would mix up the
// pictures.
std::string NewTeamGVGManager::GetTeamGVGBadgeIcon(TeamGVGBadgeType badge) {
  return badge == TeamGVGBadgeType::None ? "" : "ui_teamgvg_new_icon_badge" + std::to_string(int(badge));
}

namespace {

// Others may have played by other steps.
int ShownFootballs(int footballs) {
  // Brings a count to a multiple of five: 43 becomes 40, 45 stays, and 47 becomes 50.
  constexpr int kTen = 10;
  const int rest = footballs % kTen;
  return rest <= kTen / 2 ? footballs - rest % (kTen / 2) : footballs + kTen - rest;
}

// A medal without any score counts as none, and an MVP stands among the All-Stars.
int HeaderOf(const TeamScorer& member) {
  constexpr int kPlayers = 918313, kKeyPlayers = 918314, kAllStars = 918315;
  const auto badge = member.score > 0 ? TeamGVGBadgeType(member.medal) : TeamGVGBadgeType::None;
  if (badge == TeamGVGBadgeType::None) return kPlayers;
  return badge == TeamGVGBadgeType::Badge_CorePlayer ? kKeyPlayers : kAllStars;
}

// Each badge has a line over those who wear it.
std::vector<ScorerRow> WithHeaders(const std::vector<ScorerRow>& rows) {
  std::vector<ScorerRow> parted;
  // 0 is in the set from the start, so a row without a place gets no line over it; each other
  // header goes in the first time it is met.
  std::set<int> headers{0};
  for (const ScorerRow& row : rows) {
    const int header = row.place > 0 ? HeaderOf(row.player) : 0;
    if (headers.insert(header).second) parted.push_back({.notice = header});
    parted.push_back(row);
  }
  return parted;
}

}  // namespace

// The player's own footballs are known here before the server has them.
std::vector<ScorerRow> NewTeamGVGManager::MemberRows(int ownFootballs) const {
  constexpr int kFewestForBadge = 10;
  std::vector<TeamScorer> members = Ranks().user_list;
  for (TeamScorer& member : members) {
    if (member.IsSelf() && IsBarred()) member.status = "forbidden";
    // Other members stay as the server has them, and a barred player keeps no newer score of his
    // own.
    if (!member.IsSelf() || member.IsForbidden()) continue;
    member.score = ownFootballs;
    member.medal = int(Steps().BadgeOf(Total()));
    // The server may still list him as not taking part, though he has just scored.
    if (ownFootballs > 0) member.status = "normal";
  }
  // Sorted by the true scores, before they are rounded for show, so that rounding can't decide a
  // place. Members with equal scores keep the server's order.
  std::ranges::stable_sort(members,
                           [](const TeamScorer& a, const TeamScorer& b) { return a.score > b.score; });
  for (TeamScorer& member : members) member.score = ShownFootballs(member.score);
  std::vector<ScorerRow> rows = ScorerList::RowsOf(members, ClanRewardList);
  for (ScorerRow& row : rows) {
    // This looks at the rounded score: 6 is shown as 10 and gets its badge, 4 is shown as 0 and
    // doesn't.
    if (row.player.score >= kFewestForBadge)
      row.badge = GetTeamGVGBadgeIcon(TeamGVGBadgeType(row.player.medal));
  }
  rows = WithHeaders(rows);
  constexpr int kToShareText = 918316;
  // Points still needed for the first footballs: if they come at 20 and the player has 5, the line
  // on top says 15. A barred player has nothing to reach, so the line is left out.
  const int missing = IsBarred() ? 0 : Steps().PointsToFirst() - Total();
  if (missing > 0 && !rows.empty())
    rows.insert(rows.begin(), {.notice = kToShareText, .noticeValue = missing});
  return rows;
}

// The teams keep the order in which the server sent them; only the shown score is rounded.
std::vector<ScorerRow> NewTeamGVGManager::TeamRows() const {
  std::vector<social::TeamsLeaderboardCellData> teams;
  for (const GVGNewGroupRankClanInfo& team : Ranks().group_clans) {
    auto& row = teams.emplace_back();
    row.clan_id = team.clan_id, row.clan_name = team.clan_name, row.icon = team.icon;
    row.score = ShownFootballs(team.score);
  }
  return ScorerList::RowsOf(teams, GroupRewardList());
}

// Being first isn't enough: the player must also have reached the second badge by his own steps.
bool NewTeamGVGManager::IsBestOfTeam() const {
  return PlaceOfPlayer(Ranks().user_list) == 1 && Steps().BadgeOf(Total()) == TeamGVGBadgeType::Badge_AllStar;
}

bool NewTeamGVGManager::IsTeamSmall() {
  return social::M3UnionInfo::Instance().team->members < MIN_JOIN_TEAM_MEMBER_COUNT;
}

// The invitation is remembered for good, as neither Forget nor OnOpen resets isInvited, while
// isIntroduced is decided anew for each round.
void NewTeamGVGManager::OnStartShown() {
  if (!social::M3UnionInfo::Instance().HasUnion()) {
    Data().isInvited = true;
  } else {
    Data().UnlockAlert = Data().isIntroduced = true;
  }
}

// In each round to a team that can win it, and to whoever joins one; and once ever to invite who has none.
bool NewTeamGVGManager::IsStartDue() {
  const bool hasTeam = social::M3UnionInfo::Instance().HasUnion();
  return IsRunning() && (hasTeam ? IsJoined() && !IsBarred() && !Data().isIntroduced : !Data().isInvited);
}

namespace {

// "Leader|All-Star"
std::string IdentityOf(const TeamScorer* own) {
  constexpr const char* kBadges[] = {"|Player", "|Co-Player", "|All-Star", "|MVP"};
  // The medal comes from outside and is used as an index, so it is checked against both ends.
  // Without a row or a score only the role in the team is told.
  const bool hasBadge = own && own->score > 0 && own->medal >= 0 && own->medal < int(std::size(kBadges));
  return social::TeamRoleName() + (hasBadge ? kBadges[own->medal] : "");
}

// "T120|F80|R40"
std::string StateOf(const std::vector<GVGNewGroupRankClanInfo>& teams) {
  std::string state;
  for (const GVGNewGroupRankClanInfo& team : teams) {
    state += state.empty() ? "" : "|";
    if (!team.clan_type.empty()) state += char(std::toupper(team.clan_type[0]));
    state += std::to_string(team.score);
  }
  return state;
}

// Only members with a score are counted, each by adding true as 1. A medal of 3 goes to the
// All-Stars, and a negative one to the plain players.
std::string BadgesOf(const std::vector<TeamScorer>& members) {
  int counts[3] = {};
  for (const TeamScorer& member : members) counts[std::clamp(member.medal, 0, 2)] += member.score > 0;
  return engine::Format("All-Star_{}|Coreplayer_{}|Player_{}", counts[2], counts[1], counts[0]);
}

}  // namespace

void NewTeamGVGManager::ReportBox(const TeamGvgNewConfigItem& box) const {
  Report("TeamBattleNew_StageReward_Get", {{"reward_id", std::to_string(box.Reward)}});
}

// 0 when the own team isn't in the ranking, as before the first answer.
int NewTeamGVGManager::TeamFootballs() const {
  const auto& teams = Ranks().group_clans;
  const auto own = std::ranges::find(teams, Round().team, &GVGNewGroupRankClanInfo::clan_id);
  return own == teams.end() ? 0 : own->score;
}

void NewTeamGVGManager::Report(const char* name, analytics::Parameters first) const {
  const GVGNewRanks& ranks = Ranks();
  const auto own = std::ranges::find_if(ranks.user_list, &TeamScorer::IsSelf);
  const auto active =
      std::ranges::count_if(ranks.user_list, [](const auto& member) { return member.score > 0; });
  // Whatever isn't marked "true" is counted as a robot team below, a team with no type included.
  const auto real = std::ranges::count(ranks.group_clans, "true", &GVGNewGroupRankClanInfo::clan_type);
  const analytics::Parameters all{
      {"event_loop", std::to_string(Round().number)},
      {"personal_event_loop", std::to_string(Data().self_round_number)},
      {"event_level", std::to_string(Data().GroupID)},
      {"group_number", Ranks().group_name},
      {"team_rank", std::to_string(Ranks().clan_rank)},
      {"user_rank", std::to_string(PlaceOfPlayer(Ranks().user_list))},
      {"user_football_number", std::to_string(Steps().FootballsOf(Total()))},
      {"user_level_number", std::to_string(Data().level)},
      {"team_football_number", std::to_string(TeamFootballs())},
      {"team_level_number", std::to_string(ranks.clan_level)},
      {"true_team_count", std::to_string(real)},
      {"robot_team_count", std::to_string(ranks.group_clans.size() - size_t(real))},
      {"member_identity", IdentityOf(own == ranks.user_list.end() ? nullptr : &*own)},
      {"active_population", std::to_string(active)},
      {"group_state_score", StateOf(ranks.group_clans)},
      {"countactivity_show", BadgesOf(ranks.user_list)}};
  // The caller's own parameters stay in front, and the common ones follow in a fixed order.
  first.insert(first.end(), all.begin(), all.end());
  analytics::Report(name, first);
}

}  // namespace events
