/*
 * Runs the player's side of a league from joining to the count of points. OnOpen() clears the old
 * run, and Tick() then drives the rest: it joins, keeps the board up to date, and moves on to
 * settling when time is up. Won levels add to localData's score, which is copied to the player's
 * entry on the board before the list is ranked again. A league on the phone and one from the
 * server share the same board data; a positive groupId marks the former. Points won between two
 * runs wait in nextRunData.
 */
#include "events/ascent/SorvaneAscentActivityManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/DebugView.h"
#include "core/utils/Random.h"
#include "engine/loop/Time.h"
#include "events/ascent/SorvaneAscentLeague.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "player/UserPrefs.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace events {

using config::GlobalTableID;
using config::GameTable::SorvaneAscentTableAsset;
using engine::On;
using player::User;

namespace {

constexpr int kUp = 10, kDown = 5;  // of a league on the phone
constexpr int kDay = 86400, kMinute = 60;

}  // namespace

SorvaneAscentActivityManager::SorvaneAscentActivityManager()
    : TimeActivityOf({.ActivityID = 69,
                      .ActivityName = "sorvane_ascent_activity",
                      .HotfixGroups = {"hotfixsorvaneascent", "podium"}}) {
  boosters::BuffSystemManager::Instance().Register(*this);
  // Either event clears the count behind TakeRankChange(), which allows three notices a day.
  for (const auto& day : {player::event::OnNewDay, player::event::OnNewDayIngame})
    core::EventDispatcher::AddListener(day, On<&SorvaneAscentActivityManager::OnNewDay>(this));
}

int64_t SorvaneAscentActivityManager::Now() { return User::Instance().LongAppTimeSeconds(); }

int SorvaneAscentActivityManager::SecondsOf(GlobalTableID minutes) {
  return kMinute * config::GameTable::GlobalConfigAsset.Param(minutes, 0);
}

// ---------------------------------------------------------------- when it is there

bool SorvaneAscentActivityManager::HasActiveCurrentBoard() const {
  const SorvaneAscentRankData& board = *Data().curRankData;
  // BeginOnPhone() sets the round to at least 1 because a round of 0 counts as no board here.
  return GetSettlePhase() != Phase::Finished && board.config->round > 0 && !board.players.IsEmpty();
}

// Points stop counting some minutes before the event closes. With 90 minutes left and a setting of
// 60, this gives 1800 seconds; in the last hour it is negative.
double SorvaneAscentActivityManager::LogicRemainTime() const {
  return RemainTime() - SecondsOf(GlobalTableID::SorvaneAscentComingSoonRemainMinutes);
}

SorvaneAscentPhase SorvaneAscentActivityManager::GetPhase() const {
  // Unless the event is ON the time left is taken as 0, which isInLast refuses, so the phase is
  // then Running.
  const double left = State() == ActivityState::ON ? RemainTime() : 0;
  const auto isInLast = [left](GlobalTableID minutes) { return left > 0 && left <= SecondsOf(minutes); };
  // This has to be tested before PoolGap: a finished run has no active board either, so the second
  // test could claim it.
  if (GetSettlePhase() == Phase::Finished && isInLast(GlobalTableID::SorvaneAscentComingSoonRemainMinutes))
    return SorvaneAscentPhase::ComingSoon;
  if (!HasActiveCurrentBoard() && isInLast(GlobalTableID::SorvaneAscentPoolGapRemainMinutes))
    return SorvaneAscentPhase::PoolGap;
  return SorvaneAscentPhase::Running;
}

bool SorvaneAscentActivityManager::IsOpen() {
  if (!TimeActivityOf::IsOpen()) return false;
  switch (GetPhase()) {
    case SorvaneAscentPhase::ComingSoon:
      return true;
    case SorvaneAscentPhase::PoolGap:
      // Joining late is pointless, but the page may still open if there is no server at all or the
      // connection to it stands.
      return !net::GameServer::IsThere() || net::GameServer::IsConnected();
    default:
      return HasActiveCurrentBoard();
  }
}

bool SorvaneAscentActivityManager::ExtraOpenCondition() {
  if (!SorvaneAscentTableAsset.Rows().empty()) return true;
  static bool s_isLogged = false;
  // The condition can be asked again and again; the exchange lets the message through once.
  if (!std::exchange(s_isLogged, true)) core::DebugView::e("The ascent can't open: it has no tiers");
  return false;
}

// ---------------------------------------------------------------- the tiers

int SorvaneAscentActivityManager::GetDisplayTierCount() const {
  const int rows = int(SorvaneAscentTableAsset.Rows().size()), most = Data().curRankData->config->maxTier;
  // A maxTier below 1 sets no limit. With 10 rows, a maxTier of 7 gives 7 tiers and 0 gives 10.
  return most >= 1 ? std::min(rows, most) : rows;
}
int SorvaneAscentActivityManager::ClampTier(int tier) const {
  // The lower bound is applied last, so an empty table still gives tier 1. std::clamp wouldn't do,
  // as it needs a lower bound that isn't above the upper one.
  return std::max(MIN_TIER, std::min(tier, GetDisplayTierCount()));
}

std::string SorvaneAscentActivityManager::GetTierName(int tier) {
  const SorvaneAscentTableData* row = SorvaneAscentTableAsset.Lookup(tier);
  return row && row->NameId > 0 ? config::GameTable::GetStr(row->NameId) : std::to_string(tier);
}

int SorvaneAscentActivityManager::GetRankRewardId(int rank) const {
  const SorvaneAscentTableData* row = SorvaneAscentTableAsset.Lookup(GetTier());
  // Gifts belong to the ranks that go up; other ranks get 0 even if the row names a gift for them.
  return row && IsPromotionRank(rank) ? row->GetRewardId(rank) : 0;
}

int SorvaneAscentActivityManager::PoolSize() const {
  const int told = Data().curRankData->config->poolSize;
  return told >= 1 ? told : POOL_SIZE;
}
bool SorvaneAscentActivityManager::IsPromotionRank(int rank) const {
  return rank > 0 && rank <= Data().curRankData->config->tierRule->upNumber;
}
bool SorvaneAscentActivityManager::IsDemotionRank(int rank) const {
  const int down = Data().curRankData->config->tierRule->downNumber;
  // With 50 players and 5 going down, these are ranks 46 to 50. A downNumber of 0 means that
  // nobody does.
  return rank > 0 && down >= 1 && rank > PoolSize() - down;
}

// ---------------------------------------------------------------- a run begins

// Who comes too late for it still sees the last one.
void SorvaneAscentActivityManager::OnOpen() {
  // Zero lets Tick() ask at once instead of waiting out the pause.
  m_askedAt = 0;
  m_toldRank = 0;
  m_isRefused = false;
  m_hasToldLast = false;
  if (GetPhase() == SorvaneAscentPhase::PoolGap) return;
  // What follows writes into the new run's data, so the reset has to come first; nextRunData must
  // outlast it, as TakeWonAhead() reads it afterwards.
  Data().Reset();
  Data().localData->vxConfigId = Poster_SorvaneAscent::Instance().GetConfigId();
  Data().localData->vxShowRankAnim = Poster_SorvaneAscent::Instance().IsShowRankAnim();
  TakeWonAhead();
}

void SorvaneAscentActivityManager::TakeWonAhead() {
  SorvaneAscentNextRunData& ahead = *Data().nextRunData;
  // Points saved for any other run are dropped. Clearing the round afterwards keeps them from
  // being taken twice.
  if (ahead.round == RunOfCalendar()) {
    Data().localData->score = ahead.score;
    Data().analysisData->durationLevelNum = ahead.levels;
  }
  ahead.round = 0;
}

void SorvaneAscentActivityManager::BeginOnPhone() {
  constexpr int kOthers = POOL_SIZE - 1, kVips = 8;
  const int64_t start = Now() - int64_t(std::max(0.0, Schedule().GetPassedTimeInSeconds()));
  SorvaneAscentRankData& board = *Data().curRankData;
  // The start in whole minutes serves as the group's id, and PlayOthers() turns it back into
  // seconds. A start of 1000030 gives 16667, and from that 1000020, so up to 59 seconds are lost.
  board.config->groupId = int(start / kMinute);
  board.config->round = std::max(1, Schedule().GetLoopNumByTime(User::Instance().AppTime));
  board.config->poolSize = POOL_SIZE;
  board.config->maxTier = int(SorvaneAscentTableAsset.Rows().size());
  board.config->tierRule->upNumber = kUp;
  board.config->tierRule->downNumber = GetTier() > 1 ? kDown : 0;  // below the first there is nothing
  Data().localData->tier = GetTier();
  Data().localData->round = board.config->round;
  board.players.Clear();
  SorvaneAscentPlayerRankInfo& self = board.players.Add();
  // The score may be above 0 already, from levels won before this run was joined.
  self.score = Data().localData->score;
  self.scoreUpdateTime = Now();
  const auto faces = social::RobotUtils::GenerateRandomPlayerInfoList(kOthers, kVips);
  for (int i = 0; i < int(faces.size()); ++i) {
    SorvaneAscentPlayerRankInfo& other = board.players.Add();
    other.Looks() = social::LooksOf(faces[size_t(i)]->BasicInfo());
    other.playerId = "robot" + std::to_string(i);
    // Until they have points, the order is drawn.
    other.scoreUpdateTime = start + core::Utils::RandomRange(0, kDay);
  }
  // Whoever joins late finds the others with the points they would have by now.
  PlayOthers(Now());
}

void SorvaneAscentActivityManager::OnJoined() {
  ++Data().analysisData->totalJoinNum;
  Data().localData->SetTipMaskBit(SorvaneAscentTipMask::Red, true);
  // The ranking comes before the report, which sends the player's rank.
  RefreshRankList();
  Report("SorvaneAscent_Start", {{"player_score", std::to_string(Data().localData->score)},
                                 {"player_tier", std::to_string(GetTier())},
                                 {"player_rank", std::to_string(GetSelfRank())}});
}

// ---------------------------------------------------------------- while it runs

// A clock that is ahead ends nothing: as long as the event runs on by itself, the server has to confirm the time.
bool SorvaneAscentActivityManager::IsOver() const {
  return LogicRemainTime() <= 0 && (State() != ActivityState::ON || User::Instance().AppTimeIsValid);
}

void SorvaneAscentActivityManager::Tick() {
  constexpr double kOthersPlay = 10;
  const double now = engine::Time::Real();
  const auto isPast = [now](double since, double pause) { return since == 0 || now >= since + pause; };
  // This stands before the check of the time, so points still owed to the server can be sent after
  // the event's window has closed.
  if (IsReportDue() && isPast(m_reportedAt, Between.again)) RequestReport().Start();
  if (!IsActivityOpenByTime()) return;
  if (!HasActiveCurrentBoard()) {
    // Settling must not have begun and the phase must be Running, or a player who is finished or
    // too late would join again.
    const bool mayJoin = State() == ActivityState::ON && GetSettlePhase() == Phase::None &&
                         GetPhase() == SorvaneAscentPhase::Running && !m_isRefused;
    if (mayJoin && !m_isAsking && isPast(m_askedAt, Between.again)) Join().Start();
    return;
  }
  // The phase is read anew in each of the checks below, so a change made by EnterSettleStart()
  // counts within this same tick.
  if (GetSettlePhase() == Phase::None && IsOver()) EnterSettleStart();
  if (GetSettlePhase() == Phase::Start && !m_isAsking && isPast(m_askedAt, Between.again))
    RequestSettle().Start();
  if (GetSettlePhase() != Phase::None) return;
  // Without a server m_askedAt only times the others' moves, one round of them every ten seconds.
  if (IsOnPhone()) {
    if (!isPast(m_askedAt, kOthersPlay)) return;
    m_askedAt = now;
    return PlayOthers(Now());
  }
  // A board that is not yet fresh is asked for again after 5 seconds, a fresh one after 300.
  if (!m_isAsking && isPast(m_askedAt, m_isBoardFresh ? Between.refresh : Between.again))
    RequestRefresh().Start();
}

void SorvaneAscentActivityManager::PlayOthers(int64_t now) {
  const SorvaneAscentRankData& board = *Data().curRankData;
  const int64_t start = int64_t(board.config->groupId) * kMinute;
  const double length = Schedule().GetTotalTimeInSeconds();
  // The others stop scoring when the player's points stop counting. An unknown length is taken as
  // four days: 345600 seconds, less 3600 if the setting is 60 minutes.
  const int64_t end = start + int64_t(length < 1 ? 4 * kDay : length) -
                      SecondsOf(GlobalTableID::SorvaneAscentComingSoonRemainMinutes);
  const SorvaneAscentLeague::Run run{board.config->groupId, GetTier(), start, end};
  // The rank from before the changes is kept, as TryRankChangeAutoPop() compares it with the new
  // one.
  const int rank = GetSelfRank();
  bool hasChanged = false;
  int index = 0;
  for (const auto& other : board.players.List()) {
    if (other->IsSelf()) continue;
    // The index tells the others apart, so their order in the list must not change during a run.
    // RefreshRankList() respects this: it sorts pointers and writes ranks, and leaves the list
    // alone. The index also advances for those whose score stays the same.
    const SorvaneAscentLeague::Standing standing = SorvaneAscentLeague::Play(run, index++, now);
    // Scores only rise, and the time is left alone without a gain, since it decides between equal
    // scores.
    if (standing.score <= other->score) continue;
    other->score = standing.score;
    other->scoreUpdateTime = standing.since;
    hasChanged = true;
  }
  if (!hasChanged) return;
  RefreshRankList();
  TryRankChangeAutoPop(rank);
}

bool SorvaneAscentActivityManager::CanAddCollection() const {
  return State() == ActivityState::ON && IsActivityOpenByTime() && HasActiveCurrentBoard() &&
         GetSettlePhase() == Phase::None && LogicRemainTime() > 0;
}

int SorvaneAscentActivityManager::RunOfCalendar() const {
  return Schedule().GetLoopNumByTime(User::Instance().AppTime);
}

bool SorvaneAscentActivityManager::IsNextRunOn() const {
  // The recorded run is no longer ON but not yet closed, while the calendar is already in another
  // one. That one must also have time left in which points count.
  return Record().IsRunning() && State() != ActivityState::ON && RunOfCalendar() != Record().OpenLoop() &&
         Schedule().GetRemainTimeInSeconds() > SecondsOf(GlobalTableID::SorvaneAscentComingSoonRemainMinutes);
}

int SorvaneAscentActivityManager::GetExtraMagnification(bool isBegun) {
  const bool isFirst = isBegun ? player::UserPrefs::IsFirstWin() : player::UserPrefs::IsFirstTry();
  return isFirst ? FIRST_TRY_EXTRA_MAGNIFICATION : 1;
}

int SorvaneAscentActivityManager::PointsOfLevel() const {
  return boosters::BuffSystemManager::GetFinalCollectCount(*this, GetExtraMagnification(true)).count;
}

void SorvaneAscentActivityManager::OnLevelEnds(LevelEnd end) {
  if (end != LevelEnd::Won || !IsValidForBuff()) return;
  ++Data().analysisData->totalLevelNum;
  // The level is valid but can't count for this run, so IsNextRunOn() was true and the points are
  // saved for the next.
  if (!CanAddCollection()) return WinAhead(PointsOfLevel());
  SorvaneAscentLocalData& own = *Data().localData;
  // The player's own score is the one that counts; the entry on the board is a copy and may be
  // missing.
  own.score += PointsOfLevel();
  ++Data().analysisData->durationLevelNum;
  if (SorvaneAscentPlayerRankInfo* entry = Data().GetSelfRankInfo()) {
    entry->score = own.score;
    entry->scoreUpdateTime = Now();
    RefreshRankList();
  }
  // A report already under way isn't doubled; Tick() sends another when IsReportDue() asks for it.
  if (!IsOnPhone() && !m_isReporting) RequestReport().Start();
}

void SorvaneAscentActivityManager::WinAhead(int points) {
  SorvaneAscentNextRunData& ahead = *Data().nextRunData;
  // The first win for a new run clears what was saved for an older one. Wins of 3 and 1 points
  // then leave a score of 4 and 2 levels.
  if (ahead.round != RunOfCalendar()) {
    ahead.round = RunOfCalendar();
    ahead.score = ahead.levels = 0;
  }
  ahead.score += points;
  ++ahead.levels;
}

// ---------------------------------------------------------------- reports

std::string SorvaneAscentActivityManager::ConsumeShowPageFrom() {
  // The exchange clears the source, so it labels one showing of the page; the next falls back to
  // guide or icon.
  if (const char* from = std::exchange(m_pageFrom, nullptr)) return from;
  return NeedNewGuide() ? "guide" : "icon";
}

void SorvaneAscentActivityManager::Report(const char* event,
                                          std::vector<std::pair<std::string, std::string>> values) const {
  const SorvaneAscentServerConfig& league = *Data().curRankData->config;
  // The league's values go after the caller's own, so events needn't pass them.
  values.emplace_back("group", league.rankGroupId);
  values.emplace_back("event_loop", std::to_string(league.round));
  values.emplace_back("personal_event_loop", std::to_string(Data().analysisData->totalJoinNum));
  analytics::Report(event, values);
}

}  // namespace events
