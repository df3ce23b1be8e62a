/*
 * Runs a timed race between the player and one made-up opponent, over up to three courts or as a
 * single duel. OnNewRun opens the event, Begin picks the opponent and plans his first gain, and
 * each Gain adds what was planned and plans the next. The player's points gather in a score for
 * the level in play, which AddOwnScore moves into the duel when a level is won. Decide then books
 * the result and either opens another duel or ends the run. The state is kept in the user's saved
 * fields, and the two sides are written back there by Store.
 */
#include "events/tennisduel/TennisDuelManager.h"

#include "activities/achievements/AchievementManager.h"
#include "activities/missions/MissionType.h"
#include "analytics/campaign/AppsFlyerBridge.h"
#include "analytics/Report.h"
#include "app/LevelRecord.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/blockers/core/BlockerManager.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "config/GameTable.h"
#include "config/level/LevelScriptableData.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "events/tennisduel/TennisDuelWindows.h"
#include "home/GameEntryManager.h"
#include "level/RecordLevelData.h"
#include "level/statistics/LevelPassedData.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace events {

using core::Utils::RandomRange;
using player::User;
using enum ui::UIPopDefinitionEnum;

namespace {

// The class has a State() of its own that returns an ActivityState, so its methods must write
// events::State() to reach this one.
TennisDuelState State() { return TennisDuelState(User::Instance().TennisDuel_DuelState.Get()); }
void SetState(TennisDuelState state) { User::Instance().TennisDuel_DuelState = int(state); }

// Each move left is worth more in a level whose lollipops are super.
int ScoreOfMove() {
  return board::BlockerManager::Instance().LollipopId() == board::BlockerID::super_samecolor_id ? 10 : 5;
}

int SecondsOfDuel() { return TennisDuelManager::Instance().PlayingOldVersion() ? 3600 : 1800; }

// The constructor passes this function and not a finished page, so the choice between the two
// windows follows the settings at the time of the call.
ui::AutoPopConfig StartPage(ui::UIPopDefinitionEnum place) {
  const bool isAlone = TennisDuelManager::Instance().PlayingOldVersion();
  return (isAlone ? PageOf<UICtrlTennisDuelStart>(place) : PageOf<UICtrlTennisDuelStartWithRank>(place))
      .Create(place);
}

}  // namespace

int TennisDuelRobotBaseInfo::GetNameStyleId() const {
  constexpr int kUsual = 30011;
  return social::SocialPlayer{.is_season_vip = IsVip, .name_style_id = NameStyleId}.GetNameStyleId(kUsual);
}

TennisDuelManager::TennisDuelManager()
    : RaceEvent({.ActivityID = 29,
                 .ActivityName = "tennisduel",
                 .IconType = home::enIconType::enTennisDuel,
                 .HotfixGroups = {"tennisduel", "bareheads"},
                 .Page = {TENNISDUEL_OPEN, &StartPage}},
                {.Table = PageOf<UICtrlTennisDuelMain>(TENNISDUEL_PLAY),
                 .ResultPop = TENNISDUEL_COMPLETE,
                 .FromWay = core::CommonSourceAlias::TennisDuel,
                 .TitleText = 21413,
                 .GiftText = 916610}) {
  using core::EventDispatcher;
  using Self = TennisDuelManager;
  // The first three belong together: a lollipop begins, reaches cells and ends. m_lollipopsAtWork
  // counts those between begin and end, and the shared sum closes when it falls below one.
  EventDispatcher::AddListener(board::event::LollipopBegins, engine::On<&Self::OnLollipopBegins>(this));
  EventDispatcher::AddListener(board::event::LollipopReaches, engine::On<&Self::OnLollipopReaches>(this));
  EventDispatcher::AddListener(board::event::LollipopEnds, engine::On<&Self::OnLollipopEnds>(this));
  EventDispatcher::AddListener(board::event::SpecialMadeByMoveLeft,
                               engine::On<&Self::OnSpecialMadeByMoveLeft>(this));
  EventDispatcher::AddListener(analytics::event::ResponseAbsoluteURL, engine::On<&Self::OnLink>(this));
}

TennisDuelSelfData& TennisDuelManager::SelfData() const {
  return m_self.Read(User::Instance().TennisDuel_SelfBaseInfo);
}
TennisDuelRobotBaseInfo& TennisDuelManager::Robot() const {
  return m_robot.Read(User::Instance().TennisDuel_RobotBaseInfo);
}
// SelfData and Robot give out references for editing, and this writes both sides to the user's
// fields. Each path that edits them ends here, directly or through PlanNextGain, so a new one has
// to do the same.
void TennisDuelManager::Store() {
  m_self.Write(User::Instance().TennisDuel_SelfBaseInfo);
  m_robot.Write(User::Instance().TennisDuel_RobotBaseInfo);
}

// ---------------------------------------------------------------- its times

void TennisDuelManager::OnNewRun() {
  User& user = User::Instance();
  // The settings come first, because SecondsOfDuel below depends on PlayingOldVersion, which reads
  // them.
  Data().TakeSettings();
  ++user.TennisDuel_PersonalEventLoop;
  user.TennisDuel_EventLoop = Schedule().GetLoopNumByTime(user.AppTime);
  user.TennisDuel_ActivityVersion = 1;
  user.TennisDuel_ActivityStage = 0;
  user.TennisDuel_DailyRetriedTimes = 0;
  user.TennisDuel_CurreltLevelScore = 0;
  // The stage won in the last run is saved before the next line clears it. InitDifficulty reads it
  // at the first duel of the new run.
  user.TennisDuel_LastWinStage = user.TennisDuel_CurrentLoopPassedStage.Get();
  user.TennisDuel_CurrentLoopPassedStage = 0;
  // This lets InitDifficulty adapt the levels once more.
  user.TennisDuel_CurRoundDifficultyAlreadySet = false;
  user.TennisDuel_CurRoundTotalTime = SecondsOfDuel();
  Data().isDailyPopped = false;
  Data().passedLevels = Data().invitedToday = 0;
  SetState(TennisDuelState::Open);
}

bool TennisDuelManager::IsAllWon() const {
  // Decide leaves Finish after the last win, and also after a loss that can't be tried again.
  // While the step is still Decided this stays false.
  return events::State() == TennisDuelState::Finish && Step() != RaceStep::Decided;
}

bool TennisDuelManager::HasNextDuel() const {
  // Decide has already moved the state when this is asked: Open means a next court or another try,
  // Finish means neither.
  return State() == ActivityState::ON && events::State() != TennisDuelState::Finish;
}

void TennisDuelManager::OnNewDay() {
  RaceEvent::OnNewDay();
  Data().invitedToday = 0;
  User::Instance().TennisDuelTodayWinTimes = 0;
}

// Who can't try again may fail with the first one.
int TennisDuelManager::LeftToDo() const {
  const TennisDuelRestartStrategy& retry = Data().restart_strategy_config;
  if (PlayingOldVersion() || !retry.allow_retry_on_failure) return 0;
  return StagesLeft(MaxStage, User::Instance().TennisDuel_ActivityStage);
}

int TennisDuelManager::Gift() const {
  using config::GlobalTableID;
  return config::GameTable::GlobalConfigAsset.Param(
      PlayingOldVersion() ? GlobalTableID::TennisDuelJoinReward : GlobalTableID::TennisDuelWithRankJoinReward,
      0);
}

bool TennisDuelManager::IsInviteDue() {
  const TennisDuelPopupConfig& config = Data().popup_config;
  return config.enable_force_popup && Data().invitedToday < config.daily_popup_limit &&
         Data().passedLevels >= config.levels_passed_threshold;
}

void TennisDuelManager::OnPageShown() {
  RaceEvent::OnPageShown();
  constexpr int kNever = -1'000'000;  // today
  const TennisDuelPopupConfig& config = Data().popup_config;
  Data().invitedToday += 1;
  // The count is set back so that just the interval is missing. With a threshold of 5 and an
  // interval of 3 it becomes 2, and 3 more levels make the invitation due again. An interval below
  // 1 puts it out of reach.
  Data().passedLevels =
      config.interval_levels < 1 ? kNever : config.levels_passed_threshold - config.interval_levels;
}

void TennisDuelManager::OnLink(const std::string& link) {
  if (IsOpen() && link.find("tennisduel") != std::string::npos) Open("AppStorePop");
}

// A popup is named by whether a result is shown. An origin that isn't known here is reported as it
// came.
static std::string WordFor(std::string_view pageFrom, bool isResult) {
  if (pageFrom == "popup") return isResult ? "EndPop" : "PopUp";
  if (pageFrom == "banner_click" || pageFrom == "game_start") return "BannerClick";
  return pageFrom == "icon" ? "IconClick" : pageFrom == "guide" ? "Guide" : std::string(pageFrom);
}

// pageFrom must not be null, since WordFor makes a string_view of it.
void TennisDuelManager::ReportPage(const char* pageFrom) {
  Report(Step() == RaceStep::Waiting ? "Tennis_Open_Show" : "Tennis_Show",
         {{"page_from", WordFor(pageFrom, Step() == RaceStep::Decided)}});
}

void TennisDuelManager::Report(const char* name,
                               std::vector<std::pair<std::string, std::string>> values) const {
  const User& user = User::Instance();
  values.emplace_back("tennis_level", std::to_string(user.TennisDuel_CurrentLevel));
  values.emplace_back("event_loop", std::to_string(user.TennisDuel_EventLoop));
  values.emplace_back("personal_event_loop", std::to_string(user.TennisDuel_PersonalEventLoop));
  // A duel alone reports 0 here, although Stage() gives the last court for it.
  values.emplace_back("rewards_level", std::to_string(PlayingOldVersion() ? 0 : Stage()));
  analytics::Report(name, {values.begin(), values.end()});
}

// ---------------------------------------------------------------- prizes

// A duel alone is played on the last court, for its gift.
int TennisDuelManager::Stage() const {
  if (PlayingOldVersion()) return MaxStage;
  // The saved stage counts from 0 and the court from 1: 0 gives court 1, 2 gives court 3. The
  // clamp keeps a saved value outside that range on a real court.
  return std::clamp(User::Instance().TennisDuel_ActivityStage + 1, 1, MaxStage);
}

// The stage counts from 0 and must not be negative, as it becomes an index. An empty table gives
// 1213 for each stage. A duel alone takes the table's prize only if there is exactly one.
// Otherwise a stage past the end gets a default: with two prizes in the table, stage 2 gives 1309
// + 2 = 1311.
int TennisDuelManager::GetRewardConfigByActivityStage(int activityStage) const {
  const std::vector<int>& prizes = Data().reward_config->reward_table_id.List();
  if (prizes.empty()) return OLD_VERSION_REWARD;
  if (PlayingOldVersion()) return prizes.size() > 1 ? OLD_VERSION_REWARD : prizes.front();
  return activityStage < int(prizes.size()) ? prizes[size_t(activityStage)]
                                            : STAGE_1_DEFAULT_REWARD + activityStage;
}

std::vector<int> TennisDuelManager::Prizes() const {
  // The gift stands in the third place because Stage() puts a duel alone on the third court.
  if (PlayingOldVersion()) return {0, 0, GetRewardConfigByActivityStage(0)};
  return {GetRewardConfigByActivityStage(0), GetRewardConfigByActivityStage(1),
          GetRewardConfigByActivityStage(2)};
}

// ---------------------------------------------------------------- the duel

void TennisDuelManager::Begin(int64_t now) {
  User& user = User::Instance();
  // This has to come first. InitDifficulty compares the current loop with the last one played,
  // which the next line overwrites, and PlanNextGain below needs the ranges, the lead limit and
  // the ratios that are set here.
  InitLeadingValue();
  user.TennisDuel_LastPlayEventLoop = user.TennisDuel_EventLoop.Get();
  user.TennisDuel_StartTime = int(now);
  user.TennisDuel_CurreltLevelScore = user.TennisDuel_SelfScore_LastShow = 0;
  user.TennisDuel_RobotScore_LastShow = 0;
  // The old points must be gone before PlanNextGain measures the lead, or the opponent would seem
  // to be far behind at the start.
  SelfData().Clear();
  SelfData().Score = 0;

  const auto face = social::RobotUtils::GenerateRandomPlayerInfo();
  const player::PlayerBasicInfo& looks = face->BasicInfo();
  TennisDuelRobotBaseInfo& robot = Robot();
  robot.Name = looks.userName;
  robot.IsVip = looks.isSeasonVip;
  robot.HeadId = looks.headIconId;
  robot.FrameId = looks.headFrameId;
  robot.BadgeId = looks.badgeId;
  robot.NameStyleId = looks.nameStyleId;
  robot.Score = 0;
  // It rises by one with each gain, and from level 51 on it brings a factor into his score.
  robot.CurrentLevel = RandomRange(1, user.MaxLevel);
  robot.LastUpdateTime = int(now);
  // This also stores both sides, so nothing that was set above needs a Store of its own.
  PlanNextGain(now);
  SetState(TennisDuelState::Playing);
  Report("Tennis_Start", {{"start_from", WordFor(StartFrom(), false)}});
}

RaceRound TennisDuelManager::Round() const {
  const User& user = User::Instance();
  if (events::State() != TennisDuelState::Playing) return {};
  const int seconds = user.TennisDuel_CurRoundTotalTime;  // it may have begun on another phone
  // Take leaves the length at 0, and then the settings decide. A duel with ranks that began at
  // 10000 ends at 11800.
  return {user.TennisDuel_StartTime, user.TennisDuel_StartTime + (seconds > 0 ? seconds : SecondsOfDuel())};
}

std::vector<Racer> TennisDuelManager::Field() const {
  // Without a start time no duel has begun, and there is nobody to show.
  if (User::Instance().TennisDuel_StartTime == 0) return {};
  const TennisDuelSelfData& self = SelfData();
  const TennisDuelRobotBaseInfo& robot = Robot();
  // The player must stay first, as Decide takes the front place for his.
  return {{self.Score, self.LastUpdateTime}, {robot.Score, robot.LastUpdateTime, robot.NextStageTime}};
}

social::PlayerLeaderboardCellData TennisDuelManager::LooksOf(int /*racer*/) const {
  const TennisDuelRobotBaseInfo& robot = Robot();
  social::PlayerLeaderboardCellData looks;
  looks.user_id = "TennisDuelRobot";
  looks.user_name = robot.Name;
  looks.is_season_vip = robot.IsVip;
  looks.avatar = robot.HeadId;
  looks.avatar_frame_id = robot.FrameId;
  looks.avatar_badge_id = robot.BadgeId;
  looks.name_style_id = robot.GetNameStyleId();
  return looks;
}

bool TennisDuelManager::Gain(int /*racer*/, int64_t at) {
  TennisDuelRobotBaseInfo& robot = Robot();
  // The planned score is added before PlanNextGain writes the next one over it. The plan starts
  // from the time of this gain and not from now, so that gains made up late keep their distances.
  robot.Score += robot.NextStageScore;
  robot.LastUpdateTime = int(at);
  ++robot.CurrentLevel;
  PlanNextGain(at);
  return true;
}

// He follows the player, faster while he is behind, and slower once he leads by much.
void TennisDuelManager::PlanNextGain(int64_t at) {
  constexpr int kAway = 15, kHardLevelsFrom = 51;
  constexpr RivalPace kUsualPace{.score = {60, 120}, .seconds = {120, 600}, .ratio = {0.8f, 1}};
  const User& user = User::Instance();
  TennisDuelRobotBaseInfo& robot = Robot();
  const RivalPace pace{Bounds<int>::Of(robot.RobotRefreshScoreRange, kUsualPace.score),
                       Bounds<int>::Of(robot.RobotRefreshTimeRange, kUsualPace.seconds),
                       Bounds<float>::Of(robot.RobotRefreshScoreScale, kUsualPace.ratio)};
  const int limit = user.TennisDuel_LeadingValue, lead = robot.Score - SelfData().Score;
  // The fast ratio holds until the lead reaches the limit, not only while he is behind. With a
  // limit of 100, a lead of 50 is fast and one of 100 is slow. A negative limit means that no
  // settings were found for the level, and the share is 1.
  const float share = limit < 0      ? 1
                      : lead < limit ? user.TennisDuel_FastRatio.Get()
                                     : user.TennisDuel_SlowRatio.Get();
  // He keeps his own pace while the player has no median time to follow, and also for a gain that
  // is made up more than 15 seconds late.
  const bool isOwnWay = SelfData().MedianTime() == 0 || Now() - at > kAway;
  RivalGain next = pace.NextGain(SelfData(), share, isOwnWay);
  if (!isOwnWay) {
    // A score out of range lands near the bound, not on it, so that it doesn't repeat. With the
    // usual 60 to 120, a 300 becomes 120 give or take 50, and a 20 becomes 60 give or take 30.
    if (next.score > pace.score.highest) next.score = pace.score.highest + RandomRange(-50, 50);
    if (next.score < pace.score.lowest) next.score = pace.score.lowest + RandomRange(-30, 30);
    // The factor comes after the bounds, so the result may well pass the highest score.
    if (robot.CurrentLevel >= kHardLevelsFrom) next.score *= CollectFactorOfLevel(robot.CurrentLevel);
  }
  robot.CurStageTime = int(at);
  robot.NextStageTime = int(at) + next.seconds;
  // A low bound less the random part can fall below zero. At least 1 keeps each gain a step
  // forward.
  robot.NextStageScore = std::max(next.score, 1);
  Store();
}

// The next court, another try and the end of it all follow at once; the player hears of it when he looks.
void TennisDuelManager::Decide(const std::vector<int>& places) {
  User& user = User::Instance();
  const bool isWon = places.front() == 0;
  // The stage is kept from before any change, since the prize and the branches below are about the
  // duel just played.
  const int stage = user.TennisDuel_ActivityStage;
  // This is sent before the stage moves on, because Report adds the court from Stage().
  Report("Tennis_Finish", {{"tennis_rank", isWon ? "1" : "2"},
                           {"tennis_number", std::to_string(SelfData().Score)},
                           {"level_number", std::to_string(SelfData().PassLevelCount)},
                           {"robot_number", std::to_string(Robot().Score)}});
  SetResult(isWon ? 1 : 2, isWon ? GetRewardConfigByActivityStage(stage) : 0);
  user.TennisDuel_WinCount = isWon ? user.TennisDuel_WinCount + 1 : 0;
  user.TennisDuel_LoseCount = isWon ? 0 : user.TennisDuel_LoseCount + 1;
  user.TennisDuel_IsLastLoopWin = isWon && (PlayingOldVersion() || stage == MaxStage - 1);
  // Finish is set first, and only the paths that allow another duel put it back to Open. An early
  // return therefore ends the run.
  SetState(TennisDuelState::Finish);
  if (isWon) {
    // Stages count from 0 here, so a win on the first court alone is stored as 0, the same as no
    // win. InitDifficulty relies on that scale.
    user.TennisDuel_LastWinStage = user.TennisDuel_CurrentLoopPassedStage = stage;
    ++user.TennisDuelTodayWinTimes;
    MissionType::AddValue(MissionType::TennisDuel, 1);
    AchievementManager::Instance().TryAddProgress(AchievementType::TennisDuel);
    if (PlayingOldVersion() || stage >= MaxStage - 1) return;
    // A win at stage 0 opens stage 1. A win at stage 2 has already returned above.
    user.TennisDuel_ActivityStage = stage + 1;
    return SetState(TennisDuelState::Open);
  }
  const TennisDuelRestartStrategy& retry = Data().restart_strategy_config;
  if (PlayingOldVersion() || !retry.allow_retry_on_failure ||
      user.TennisDuel_DailyRetriedTimes >= retry.daily_retry_limit)
    return;
  // With a limit of 2, the first two losses open the duel again and the third leaves it finished.
  ++user.TennisDuel_DailyRetriedTimes;
  if (!retry.retry_from_failed_stage) user.TennisDuel_ActivityStage = 0;
  SetState(TennisDuelState::Open);
}

// ---------------------------------------------------------------- the player's points

// A move that is made again, since the game was killed in it, counts once.
void TennisDuelManager::OnLevelBegins() {
  // These two are cleared even when no duel is on, so that nothing is carried over from the level
  // before.
  m_lollipopsAtWork = 0;  // of a level that was left they don't end
  m_bombPoints.End();
  if (!IsRacing()) return;
  auto& score = User::Instance().TennisDuel_CurreltLevelScore;
  // The new try clears the score first, and the record of an interrupted level may then put its
  // own back. The other way round those points would be lost.
  if (home::GameEntryManager::Instance().IsNewTry()) score = 0;
  const auto* record = app::LevelRecord::Current().Interrupted();
  if (record) score = record->TennisDuelCurrentLevelScore;
  SelfData().OnLevelBegins(Now());
  Store();
}

// A lollipop that is left clears a colour in the bonus, a super one two.
static std::vector<TennisDuelManager::LollipopLeft> LollipopsLeft() {
  std::vector<TennisDuelManager::LollipopLeft> left;
  board::TiledMap& map = board::Level().Map();
  for (const board::Tiled* cell : map.GetAllBlockByType(board::BlockType::SpecialBlock)) {
    if (board::IsSameColor(cell->CanMoveBlocker->Id())) left.push_back({cell->CanMoveBlocker});
  }
  if (left.empty()) return left;
  const int plain = int(map.GetAllBlockByType(board::BlockType::BaseBlock).size());
  // With 60 plain pieces and 5 colours, a lollipop is worth 12 and a super one 24. The division
  // drops the remainder, and the floor of 1 prevents a division by zero.
  const int ofColor = plain / std::max(1, board::Level().CurrentLevelScriptableData->ColorCount());
  for (auto& [piece, score] : left) score = ofColor * (board::IsSuperSameColor(piece->Id()) ? 2 : 1);
  return left;
}

static int WithMovesLeft(int score) {
  for (const auto& lollipop : LollipopsLeft()) score += lollipop.score;
  // A score of 30 with one lollipop worth 12 and 4 moves at 5 makes 62. A limit below zero counts
  // as no moves.
  return score + std::max(0, board::Level().CurrentLevelLimit()) * ScoreOfMove();
}

// What a level is worth in a duel is reported of all players, whether or not one is on.
static int ScoreForReports(LevelEnd end) {
  // The duel's own score grows only while racing, so the reports take the count from
  // LevelPassedData. The factor and what is left on the board are added only for a won level.
  const int score = level::LevelPassedData::Instance().curLevelSameColorScore;
  if (end != LevelEnd::Won) return score;
  return WithMovesLeft(score) *
         std::max(1, boosters::BuffSystemManager::GetCollectMagnificationByDifficulty());
}

void TennisDuelManager::OnLevelEnds(LevelEnd end) {
  User::Instance().TennisDuel_EsCurrentLevelScore = ScoreForReports(end);
  // A level that was not lost leaves here with its score kept, since AddOwnScore is what clears
  // it.
  if (!IsLost(end) || !IsRacing()) return;
  User::Instance().TennisDuel_CurreltLevelScore = 0;
  SelfData().OnLevelLeft(Now());
  Store();
}

void TennisDuelManager::OnLollipopBegins(int /*effectType*/, const board::Tiled* orign) {
  constexpr const char* kItem = "TennisDuelCollectItem";
  // Each lollipop is counted before any return, as OnLollipopEnds lowers the number for each one
  // too.
  ++m_lollipopsAtWork;
  // A lollipop that begins while another is at work adds to the same sum instead of starting a new
  // one.
  if (m_bombPoints.AreCounted() || !IsRacing()) return;
  if (DoMovesScore()) return m_bombPoints.Begin(kItem, orign->Guid());
  const board::BlockerRef piece = orign->CanMoveBlocker;
  // ScoreOfLevel has already counted these, so their points are only shown. A piece that isn't in
  // its list shows nothing.
  const auto left = std::ranges::find(m_lollipopsLeft, piece, &LollipopLeft::piece);
  if (left != m_lollipopsLeft.end()) ShowRacePoints(kItem, orign->Guid(), left->score);
}
void TennisDuelManager::OnLollipopReaches(int /*effectType*/, int cells, int /*hits*/) {
  // Cells count only if the sum was begun by OnLollipopBegins, which asks for a race. Each cell is
  // one point.
  if (!m_bombPoints.AreCounted() || cells < 1) return;
  m_bombPoints.Add(cells);
  User::Instance().TennisDuel_CurreltLevelScore += cells;
}

void TennisDuelManager::OnSpecialMadeByMoveLeft(const board::Tiled* tiled) {
  if (IsRacing()) ShowRacePoints("TennisDuelMoveItem", tiled->Guid(), ScoreOfMove());
}

bool TennisDuelManager::CheckIsShowSaveDialog() const {
  return IsRacing() && User::Instance().TennisDuel_CurreltLevelScore > 0;
}

int TennisDuelManager::ScoreOfLevel() {
  // The list is kept for OnLollipopBegins to show later. This must run while the lollipops and
  // moves are still left, or they would be missing from the score.
  m_lollipopsLeft = LollipopsLeft();
  return WithMovesLeft(User::Instance().TennisDuel_CurreltLevelScore);
}

void TennisDuelManager::AddOwnScore(int score, int64_t now) {
  const int factor = std::max(1, boosters::BuffSystemManager::GetCollectMagnificationByDifficulty());
  SelfData().Score += score;
  SelfData().LastUpdateTime = int(now);
  // The duel gets the whole score, but the history gets it without the factor: 120 at factor 2
  // adds 120 to the duel and 60 to the history. The opponent's pace is planned from this side.
  SelfData().OnLevelWon(score / factor, now);
  // Cleared once it is added, so that the same points are not at stake again.
  User::Instance().TennisDuel_CurreltLevelScore = 0;
  Store();
}

}  // namespace events
