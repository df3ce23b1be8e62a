#include "events/ascent/SorvaneAscentActivityManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "activities/race/RaceHost.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "db/UserPrefs.h"
#include "engine/loop/Time.h"
#include "events/ascent/SorvaneAscentLeague.h"
#include "events/ascent/SorvaneAscentWindows.h"
#include "home/tabs/TabNews.h"
#include "player/PlayerServices.h"
#include "player/User.h"
#include "rewards/ui/RewardWindows.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace events {

using config::GlobalTableID;
using config::GameTable::SorvaneAscentTableAsset;
using player::User;

namespace {

constexpr int kUp = 10, kDown = 5;  // of a league on the phone
constexpr int kDay = 86400, kMinute = 60;
constexpr auto kResult = ui::UIPopDefinitionEnum::SORVANE_ASCENT_SWITCH_POP;

int Seconds(GlobalTableID id) { return kMinute * config::GameTable::GlobalConfigAsset.Param(id, 0); }

}  // namespace

SorvaneAscentActivityManager::SorvaneAscentActivityManager()
    : TimeActivityOf({.ActivityID = 69,
                      .ActivityName = "sorvane_ascent_activity",
                      .HotfixGroups = {"hotfixsorvaneascent"}}) {
  boosters::BuffSystemManager::Instance().Register(*this);
}

int64_t SorvaneAscentActivityManager::Now() { return User::Instance().LongAppTimeSeconds(); }

bool SorvaneAscentActivityManager::HasActiveCurrentBoard() const {
  const SorvaneAscentRankData& board = *Data().curRankData;
  return GetSettlePhase() != Phase::Finished && board.config->round > 0 && !board.players.IsEmpty();
}
bool SorvaneAscentActivityManager::IsOpen() { return TimeActivityOf::IsOpen() && HasActiveCurrentBoard(); }

bool SorvaneAscentActivityManager::ExtraOpenCondition() {
  if (!SorvaneAscentTableAsset.Rows().empty()) return true;
  static bool s_isLogged = false;
  if (!std::exchange(s_isLogged, true)) core::DebugView::e("The ascent can't open: it has no tiers");
  return false;
}

double SorvaneAscentActivityManager::LogicRemainTime() const {
  return RemainTime() - Seconds(GlobalTableID::SorvaneAscentComingSoonRemainMinutes);
}

// ---------------------------------------------------------------- the tiers

int SorvaneAscentActivityManager::GetDisplayTierCount() const {
  const int rows = int(SorvaneAscentTableAsset.Rows().size()), most = Data().curRankData->config->maxTier;
  return most >= 1 ? std::min(rows, most) : rows;
}
int SorvaneAscentActivityManager::ClampTier(int tier) const {
  return std::max(MIN_TIER, std::min(tier, GetDisplayTierCount()));
}

std::string SorvaneAscentActivityManager::GetTierName(int tier) {
  const SorvaneAscentTableData* row = SorvaneAscentTableAsset.Lookup(tier);
  return row && row->NameId > 0 ? config::GameTable::GetStr(row->NameId) : std::to_string(tier);
}

int SorvaneAscentActivityManager::GetRankRewardId(int rank) const {
  const SorvaneAscentTableData* row = SorvaneAscentTableAsset.Lookup(GetTier());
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
  return rank > 0 && down >= 1 && rank > PoolSize() - down;
}

// ---------------------------------------------------------------- a run begins

void SorvaneAscentActivityManager::OnOpen() {
  Data().Reset();
  Data().localData->vxConfigId = Poster_SorvaneAscent::Instance().GetConfigId();
  Data().localData->vxShowRankAnim = Poster_SorvaneAscent::Instance().IsShowRankAnim();
  m_askedAt = 0;
  m_isResultQueued = false;
}

void SorvaneAscentActivityManager::BeginOnPhone() {
  constexpr int kOthers = POOL_SIZE - 1, kVips = 8;
  const int64_t start = Now() - int64_t(std::max(0.0, Schedule().GetPassedTimeInSeconds()));
  SorvaneAscentRankData& board = *Data().curRankData;
  board.config->groupId = int(start / kMinute);
  board.config->round = std::max(1, Schedule().GetLoopNumByTime(User::Instance().AppTime));
  board.config->poolSize = POOL_SIZE;
  board.config->maxTier = int(SorvaneAscentTableAsset.Rows().size());
  board.config->tierRule->upNumber = kUp;
  board.config->tierRule->downNumber = kDown;
  Data().localData->tier = GetTier();
  Data().localData->round = board.config->round;
  board.players.Clear();
  board.players.Add().scoreUpdateTime = Now();
  const auto faces = social::RobotUtils::GenerateRandomPlayerInfoList(kOthers, kVips);
  for (int i = 0; i < int(faces.size()); ++i) {
    const player::PlayerBasicInfo& face = faces[size_t(i)]->BasicInfo();
    SorvaneAscentPlayerRankInfo& other = board.players.Add();
    other.playerId = "robot" + std::to_string(i);
    other.name = face.userName;
    other.vip = face.isSeasonVip;
    other.headIconId = face.headIconId;
    other.headFrameId = face.headFrameId;
    other.nameStyleId = face.nameStyleId;
    other.badgeId = face.badgeId;
    other.scoreUpdateTime =
        start + core::Utils::RandomRange(0, kDay);  // until they have points, the order is drawn
  }
  PlayOthers(Now());
}

void SorvaneAscentActivityManager::OnJoined() {
  ++Data().analysisData->totalJoinNum;
  Data().localData->tipMask = int(SorvaneAscentTipMask::Red);
  RefreshRankList();
  Report("SorvaneAscent_Start", {{"player_score", std::to_string(Data().localData->score)},
                                 {"player_tier", std::to_string(GetTier())},
                                 {"player_rank", std::to_string(GetSelfRank())}});
}

// ---------------------------------------------------------------- while it runs

void SorvaneAscentActivityManager::Tick() {
  constexpr double kAgain = 5, kRefresh = 300, kOthersPlay = 10;
  const double now = engine::Time::Real();
  const auto isPast = [now](double since, double pause) { return since == 0 || now >= since + pause; };
  if (IsSettling()) {
    if (GetSettlePhase() == Phase::Start && !m_isAsking && isPast(m_askedAt, kAgain)) RequestSettle().Start();
    // A podium that couldn't be shown has been seen.
    if (m_isResultQueued && !ui::AutoPopUIManager::Instance().HasPop(kResult)) Claim();
    return;
  }
  if (State() != ActivityState::ON || !IsActivityOpenByTime() || GetSettlePhase() != Phase::None) return;
  if (!HasActiveCurrentBoard()) {
    const bool isTooLate = LogicRemainTime() <= Seconds(GlobalTableID::SorvaneAscentPoolGapRemainMinutes);
    if (!isTooLate && !m_isAsking && isPast(m_askedAt, kAgain)) Join().Start();
    return;
  }
  if (IsOnPhone()) {
    if (!isPast(m_askedAt, kOthersPlay)) return;
    m_askedAt = now;
    return PlayOthers(Now());
  }
  if (Data().localData->score != Data().localData->syncedScore && !m_isReporting &&
      isPast(m_reportedAt, kAgain))
    RequestReport().Start();
  if (!m_isAsking && isPast(m_askedAt, kRefresh)) RequestRefresh().Start();
}

void SorvaneAscentActivityManager::PlayOthers(int64_t now) {
  const SorvaneAscentRankData& board = *Data().curRankData;
  const int64_t start = int64_t(board.config->groupId) * kMinute;
  const double length = Schedule().GetTotalTimeInSeconds();
  const int64_t end = start + int64_t(length < 1 ? 4 * kDay : length) -
                      Seconds(GlobalTableID::SorvaneAscentComingSoonRemainMinutes);
  const SorvaneAscentLeague::Run run{board.config->groupId, GetTier(), start, end};
  bool hasChanged = false;
  int index = 0;
  for (const auto& other : board.players.List()) {
    if (other->IsSelf()) continue;
    const SorvaneAscentLeague::Standing standing = SorvaneAscentLeague::Play(run, index++, now);
    if (standing.score <= other->score) continue;
    other->score = standing.score;
    other->scoreUpdateTime = standing.since;
    hasChanged = true;
  }
  if (hasChanged) RefreshRankList();
}

bool SorvaneAscentActivityManager::CanAddCollection() const {
  return State() == ActivityState::ON && IsActivityOpenByTime() && HasActiveCurrentBoard() &&
         GetSettlePhase() == Phase::None && LogicRemainTime() > 0;
}

void SorvaneAscentActivityManager::OnLevelEnds(LevelEnd end) {
  if (end != LevelEnd::Won || !CanAddCollection()) return;
  const int base = db::UserPrefs::IsFirstWin() ? FIRST_TRY_EXTRA_MAGNIFICATION : 1;
  SorvaneAscentLocalData& own = *Data().localData;
  own.score += boosters::BuffSystemManager::GetFinalCollectCount(*this, base).count;
  ++Data().analysisData->durationLevelNum;
  ++Data().analysisData->totalLevelNum;
  if (SorvaneAscentPlayerRankInfo* entry = Data().GetSelfRankInfo()) {
    entry->score = own.score;
    entry->scoreUpdateTime = Now();
    RefreshRankList();
  }
  if (!IsOnPhone() && !m_isReporting) RequestReport().Start();
}

// ---------------------------------------------------------------- the list

// Who came to his points first is before the others; of those without any, who came last.
void SorvaneAscentActivityManager::RefreshRankList() {
  std::vector<SorvaneAscentPlayerRankInfo*> all;
  for (const auto& player : Data().curRankData->players.List()) all.push_back(&*player);
  std::ranges::stable_sort(all, [](const auto* a, const auto* b) {
    if (a->score != b->score) return a->score > b->score;
    return a->score == 0 ? a->scoreUpdateTime > b->scoreUpdateTime : a->scoreUpdateTime < b->scoreUpdateTime;
  });
  for (size_t i = 0; i < all.size(); ++i) {
    if (all[i]->rank != int(i) + 1) all[i]->rank = int(i) + 1;
  }
  app::EventDispatcher::Notify(home::event::OnTabNews);
  app::EventDispatcher::Notify(event::OnSorvaneAscentRankRefreshed);
}

RankedPlayers SorvaneAscentActivityManager::GetRankList() const {
  RankedPlayers list;
  for (const auto& player : Data().curRankData->players.List()) {
    RankedPlayer row;
    row.isSelf = player->IsSelf();
    if (row.isSelf) {
      static_cast<social::PlayerLeaderboardCellData&>(row) = LooksOfPlayer();
    } else {
      row.user_id = player->playerId;
      row.user_name = player->name;
      row.is_season_vip = player->vip;
      row.avatar = player->headIconId;
      row.avatar_frame_id = player->headFrameId;
      row.avatar_badge_id = player->badgeId;
      row.name_style_id = player->nameStyleId;
      for (const auto& account : player->socialProfile.List())
        row.social_profile.push_back({account->platform, account->user_name, account->avatar});
    }
    row.rank = player->rank;
    row.score = player->score;
    list.push_back(std::move(row));
  }
  std::ranges::sort(list, {}, &RankedPlayer::rank);
  return list;
}

std::vector<SorvaneAscentRankInfo> SorvaneAscentActivityManager::BuildDisplayRankList() const {
  using enum SorvaneAscentRankCellType;
  std::vector<SorvaneAscentRankInfo> lines;
  RankedPlayers players = GetRankList();
  for (size_t i = 0; i < players.size(); ++i) {
    const int rank = int(i) + 1;
    if (IsDemotionRank(rank) && !IsDemotionRank(rank - 1)) lines.push_back({DownLine});
    lines.push_back({RankCell, std::move(players[i])});
    if (IsPromotionRank(rank) && (i + 1 == players.size() || !IsPromotionRank(rank + 1)))
      lines.push_back({UpLine});
  }
  return lines;
}

int SorvaneAscentActivityManager::GetSelfRank() const {
  const SorvaneAscentPlayerRankInfo* self = Data().GetSelfRankInfo();
  return self ? self->rank : 0;
}

int SorvaneAscentActivityManager::TakeLastShowRank() {
  SorvaneAscentLocalData& own = *Data().localData;
  const int before = own.lastShowRank;
  own.lastShowRank = GetSelfRank();
  own.isGuideFinished = true;
  own.tipMask = 0;
  app::EventDispatcher::Notify(home::event::OnTabNews);
  return before;
}

// Also when he has climbed far, or fallen, since he looked.
bool SorvaneAscentActivityManager::NeedShowRedPoint() {
  constexpr int kFar = 10;
  const int before = Data().localData->lastShowRank;
  const bool hasMoved = before > 0 && std::abs(GetSelfRank() - before) >= kFar;
  return (hasMoved || Data().localData->tipMask != 0) && IsRunning();
}

// ---------------------------------------------------------------- its end

// The last places are fetched first. Then come the podium, the gift and the tiers.
bool SorvaneAscentActivityManager::OnSettle() {
  if (!HasActiveCurrentBoard()) return true;
  if (GetSettlePhase() == Phase::None) SetSettlePhase(Phase::Start);
  if (GetSettlePhase() != Phase::Start) {
    ShowResult();
  } else if (!m_isAsking) {
    m_finalRequests = 0;
    RequestSettle().Start();
  }
  return false;
}

void SorvaneAscentActivityManager::ShowResult() {
  ui::AutoPopUIManager& queue = ui::AutoPopUIManager::Instance();
  if (m_isResultQueued || queue.HasPop(kResult)) return;
  SetSettlePhase(Phase::WaitSettle);
  if (!Data().localData->vxShowRankAnim) return Claim();
  auto podium = ui::AutoPopUIManager::CreateConfig<UICtrlSorvaneAscentSettle>(kResult);
  podium.CompleteCallback = [this] { Claim(); };
  m_isResultQueued = true;
  queue.OpenUI(std::move(podium));
}

void SorvaneAscentActivityManager::Claim() {
  m_isResultQueued = false;
  if (!IsSettling() || GetSettlePhase() != Phase::WaitSettle) return;
  SetSettlePhase(Phase::WaitClaim);
  if (OfferPrize()) return;
  UpdateTier();
  ShowTierChange();
  End();
}

std::optional<EventPrize> SorvaneAscentActivityManager::DuePrize() {
  const int prize = GetRankRewardId(GetSelfRank());
  if (!IsSettling() || GetSettlePhase() != Phase::WaitClaim || prize == 0) return {};
  return activities::PrizeOf<rewards::UICtrlCommonReward>({.popId = kResult,
                                                           .rewardId = prize,
                                                           .fromWay = core::CommonSourceAlias::SorvaneAscent,
                                                           .onGiven = [this] { UpdateTier(); },
                                                           .onTaken = [this] { ShowTierChange(); }});
}

// In one step with the gift.
void SorvaneAscentActivityManager::UpdateTier() {
  const int tier = GetTier(), rank = GetSelfRank();
  const int change = IsPromotionRank(rank) ? 1 : IsDemotionRank(rank) ? -1 : 0;
  m_result = {tier, ClampTier(tier + change), rank};
  Data().localData->tier = m_result.newTier;
  SetSettlePhase(Phase::Finished);
  Report("SorvaneAscent_Finish", {{"player_tier", std::to_string(tier)},
                                  {"player_rank", std::to_string(rank)},
                                  {"player_score", std::to_string(Data().localData->score)},
                                  {"level_number", std::to_string(Data().analysisData->durationLevelNum)},
                                  {"result", m_result.newTier > tier   ? "up"
                                             : m_result.newTier < tier ? "down"
                                                                       : "stay"}});
}

// At once: home's next pop-up waits for it.
void SorvaneAscentActivityManager::ShowTierChange() const {
  UICtrlSorvaneAscentSettleTierChange::OpenUI(m_result);
}

void SorvaneAscentActivityManager::Report(const char* event,
                                          std::vector<std::pair<std::string, std::string>> values) const {
  const SorvaneAscentServerConfig& league = *Data().curRankData->config;
  values.emplace_back("group", league.rankGroupId);
  values.emplace_back("event_loop", std::to_string(league.round));
  values.emplace_back("personal_event_loop", std::to_string(Data().analysisData->totalJoinNum));
  player::PlayerServices::Current().Report(event, values);
}

}  // namespace events
