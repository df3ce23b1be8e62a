/*
 * Runs a timed race between the player and four robots. Begin lays down the racers with the player
 * at index 0, and Field, Gain, LooksOf and Decide rely on that order. Two robots gain in planned
 * steps: PlanNextGain stores when and how much, Gain pays it out and plans the next. The other two
 * have their score calculated from the time that has passed. The player's propellers gather in
 * CurLevelScore and reach the race only through AddOwnScore. Decide stores the final scores and
 * the prize, and moves the stage on after a win.
 */
#include "events/propellerchase/PropellerChaseMgr.h"

#include "activities/achievements/AchievementManager.h"
#include "activities/missions/MissionType.h"
#include "activities/race/RacePoints.h"
#include "analytics/Report.h"
#include "app/LevelRecord.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "events/propellerchase/PropellerChaseWindows.h"
#include "home/GameEntryManager.h"
#include "level/RecordLevelData.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"
#include "social/OwnUserId.h"

namespace events {

using core::Utils::RandomRange;
using player::User;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kRobots = 4, kSteadyRobots = 2;  // the last ones climb steadily
constexpr int kGiftText = 22767;

// For what the settings leave out.
constexpr RivalPace kUsualPace{.score = {10, 300}, .seconds = {120, 600}, .ratio = {0.8f, 1}};

// Grows evenly from 1 to the target and then stays there. With a target of 101 in 1200 seconds it
// is 51 after 600 and 101 from 1200 on. The lower bound of 1 keeps a target time of 0 from
// dividing by zero.
int SteadyScore(const PropellerChaseRobotInfo& robot, int64_t seconds) {
  const double part = double(seconds) / std::max(1, robot.slowRobotTargetTime.Get());
  return 1 + int((robot.slowRobotTargetScore - 1) * std::clamp(part, 0.0, 1.0));
}

// The factor holds for propellers and for moves left alike, so a score counted with it must not be
// doubled again.
int ScoreOfPropeller() { return board::Level().SuperCardBuff.SuperPropeller ? 2 : 1; }

}  // namespace

PropellerChaseMgr::PropellerChaseMgr()
    : RaceEvent({.ActivityID = 41,
                 .ActivityName = "propeller_chase",
                 .IconType = home::enIconType::enPropellerChase,
                 .HotfixGroups = {"propellerchase"},
                 .Page = PageOf<UICtrlPropellerChaseStart>(PROPELLER_CHASE_START)},
                {.Table = PageOf<UICtrlPropellerChaseMain>(PROPELLER_CHASE_IN_PROGRESS),
                 .ResultPop = PROPELLER_CHASE_COMPLETE,
                 .FromWay = core::CommonSourceAlias::PropellerChase,
                 .TitleText = 22753,
                 .GiftText = kGiftText}) {
  core::EventDispatcher::AddListener(board::event::KiteArrived,
                                     engine::On<&PropellerChaseMgr::OnKiteArrived>(this));
}

// ---------------------------------------------------------------- its times

// Whoever has won all stages meets stronger rivals the next time, whoever has won none weaker ones.
void PropellerChaseMgr::OnNewRun() {
  constexpr int kStrongest = 3;
  // Both are read before curStageId is set back to 1 below, as that value tells how the last run
  // went: 4 raises the level, 1 lowers it, 2 and 3 leave it as it is.
  const int stage = Data().curStageId, level = Data().activityLevel;
  if (stage > MaxStage) Data().activityLevel = std::min(level + 1, kStrongest);
  if (stage == 1) Data().activityLevel = std::max(level - 1, 0);
  ++Data().personalEventLoop;
  Data().questState = int(PropellerChaseQuestState::WaitForStart);
  Data().curStageId = 1;
  Data().lastStageId = Data().retryCount = Data().totalPassedLevel = Data().dailyPassedLevel = 0;
  Data().isDailyPopped = false;
  Data().selfData->Clear();
  // Taken once for each run, so a change of the settings in the middle of it doesn't touch prizes
  // or rivals.
  Data().TakeSettings();
}

void PropellerChaseMgr::OnNewDay() {
  RaceEvent::OnNewDay();
  // This counter belongs to the user and not to the event's data, so OnNewRun doesn't reset it.
  User::Instance().PropellerChaseTodayWinTimes = 0;
}

void PropellerChaseMgr::ReportPage(const char* pageFrom) {
  // Only a race that is still to be started counts as an entry shown.
  if (Step() == RaceStep::Waiting) Report("PropellerChase_Entry_Show", {{"page_from", pageFrom}});
}

void PropellerChaseMgr::ReportRules() const { analytics::Report("PropellerChase_Rule_Show"); }

void PropellerChaseMgr::Report(const char* name,
                               std::vector<std::pair<std::string, std::string>> values) const {
  values.emplace_back("event_loop", std::to_string(Record().OpenLoop()));
  values.emplace_back("personal_event_loop", std::to_string(Data().personalEventLoop));
  values.emplace_back("stage_id", std::to_string(Stage()));
  analytics::Report(name, {values.begin(), values.end()});
}

// ---------------------------------------------------------------- the race

// The last prize stands for those that are missing.
std::vector<int> PropellerChaseMgr::Prizes() const {
  std::vector<int> prizes = Data().rewardLst.List();
  // Two prizes {7, 8} become {7, 8, 8}, and a longer list is cut to three. An empty list stays
  // empty, for back() needs an element; Decide then records prize 0.
  if (!prizes.empty()) prizes.resize(MaxStage, prizes.back());
  return prizes;
}

void PropellerChaseMgr::Begin(int64_t now) {
  Report("PropellerChase_Start");
  // Must come before lastStageId is overwritten. A second race on stage 2 gives 1, a third gives
  // 2, and a new stage 0. After OnNewRun lastStageId is 0, which no stage equals, so the first
  // race isn't a retry.
  Data().retryCount = Data().lastStageId == Stage() ? Data().retryCount + 1 : 0;
  Data().lastStageId = Stage();
  Data().totalPassedLevel = 0;
  Data().selfData->Clear();
  // Only the end is stored; Round and Field get the start by taking HalfAnHour off, so both must
  // use the same length.
  Data().finishTime = now + HalfAnHour;

  auto& racers = Data().propellerChaseInfoLst;
  racers.Clear();
  // The player has to be added before the robots, since index 0 stands for him everywhere else.
  racers.Add().playerInfo->UserId = social::OwnUserId();
  const auto faces = social::RobotUtils::GenerateRandomPlayerInfoList(kRobots, 1);
  for (int i = 0; i < kRobots; ++i) AddRobot(i, faces[size_t(i)]->BasicInfo(), now);
  Data().questState = int(PropellerChaseQuestState::InProgress);
}

// The first one keeps up with the player, the second with a part of his points, and the others climb steadily.
void PropellerChaseMgr::AddRobot(int number, player::PlayerBasicInfo& face, int64_t now) {
  constexpr int kHighest[] = {200, 400, 600};  // of a steady one, by the stage
  PropellerChaseInfo& robot = Data().propellerChaseInfoLst.Add();
  PropellerChasePlayerInfo& info = robot.playerInfo;
  info.Looks() = social::LooksOf(face);
  info.UserId = engine::Format("PropellerChaseRobot_{}", number);

  PropellerChaseRobotInfo& state = robot.robotInfo;
  state.CurLevel = RandomRange(1, User::Instance().MaxLevel);
  // With four robots and two steady ones, numbers 2 and 3 are steady.
  state.isSlowRobot = number >= kRobots - kSteadyRobots;
  if (state.isSlowRobot) {
    // Drawn twice: most of them are within the player's reach.
    state.slowRobotTargetScore = RandomRange(1, RandomRange(2, kHighest[Stage() - 1]));
    // They reach their target between 1200 and 1800 seconds, that is in the last third of the
    // race.
    state.slowRobotTargetTime = RandomRange(HalfAnHour * 2 / 3, HalfAnHour);
  } else {
    // The first robot always takes the full share; 0 lets PlanNextGain draw a new one for each
    // gain of the second.
    state.randomPercent = number == 0 ? 1.0f : 0.0f;
    PlanNextGain(robot, now);
  }
}

RaceRound PropellerChaseMgr::Round() const {
  const bool isRunning = Data().questState == int(PropellerChaseQuestState::InProgress);
  // Outside a running race the round is empty, even though finishTime still holds the last one.
  return isRunning ? RaceRound{Data().finishTime - HalfAnHour, Data().finishTime} : RaceRound{};
}

std::vector<Racer> PropellerChaseMgr::Field() const {
  // The clock stops at the finish, so a race that is looked at an hour later still gives the
  // steady robots their score at the end.
  const int64_t now = std::min(Now(), Data().finishTime.Get()), start = Data().finishTime - HalfAnHour;
  std::vector<Racer> field;
  for (const PropellerChaseInfo& racer : Data().propellerChaseInfoLst) {
    const PropellerChaseRobotInfo& robot = racer.robotInfo;
    // The field is empty only at the first record, which is the player's.
    if (field.empty()) {
      field.push_back({racer.Score, Data().selfData->LastUpdateTime});
    } else if (robot.isSlowRobot) {
      // This score isn't read from the record, where it is only written by Decide.
      field.push_back({SteadyScore(robot, now - start), now});
    } else {
      field.push_back({racer.Score, robot.CurStageTime, robot.NextStageTime});
    }
  }
  return field;
}

social::PlayerLeaderboardCellData PropellerChaseMgr::LooksOf(int racer) const {
  constexpr int kUsualNameStyle = 30008;
  social::PlayerLeaderboardCellData looks;
  social::LooksOf(looks) = Data().propellerChaseInfoLst[racer].playerInfo->Looks();
  looks.name_style_id = looks.GetNameStyleId(kUsualNameStyle);
  return looks;
}

bool PropellerChaseMgr::Gain(int racer, int64_t at) {
  PropellerChaseInfo& robot = Data().propellerChaseInfoLst[racer];
  // The planned gain has to be added before PlanNextGain overwrites it. The next one is planned
  // from the time of this gain and not from now, so gains missed while the game was closed follow
  // each other at their proper times.
  robot.Score += robot.robotInfo->NextStageScore;
  PlanNextGain(robot, at);
  ++robot.robotInfo->CurLevel;
  return true;
}

void PropellerChaseMgr::PlanNextGain(PropellerChaseInfo& robot, int64_t at) const {
  constexpr int kAway = 15;  // seconds: what is older is made up for
  const PropellerChaseRobotConfig* config =
      Data().difficultyConf->difficulty_levels.Find(std::to_string(GetDifficultyLevel()));
  // The key is the activity level plus the stage less one, so it runs from 0 to 5: level 2 in
  // stage 3 reads "4". A key that isn't there falls back to the usual pace.
  const RivalPace pace = config ? RivalPace::Of(*config, kUsualPace) : kUsualPace;
  const PropellerChaseSelfData& self = Data().selfData;
  PropellerChaseRobotInfo& state = robot.robotInfo;
  // The robot goes its own way when the gain is being made up for, or when there is no median time
  // of the player yet and the robot has no points. Planned at 100 seconds ago it does, at 10
  // seconds ago only in the second case.
  const bool isOwnWay = Now() - at > kAway || (self.MedianTime() == 0 && robot.Score == 0);
  const float share = state.randomPercent > 0 ? state.randomPercent.Get() : RandomRange(0.5f, 0.8f);
  const RivalGain next = pace.NextGain(self, share, isOwnWay);
  state.CurStageTime = at;
  state.NextStageTime = at + next.seconds;
  // Only a gain that follows the player is multiplied by the level's factor; one of its own way is
  // taken as it comes.
  state.NextStageScore = isOwnWay ? next.score : next.score * CollectFactorOfLevel(state.CurLevel);
}

void PropellerChaseMgr::Decide(const std::vector<int>& places) {
  const std::vector<Racer> field = Field();
  // places holds racer indexes, the best first: in {2, 0, 1, 3, 4} the player, 0, is second.
  const int place = int(std::ranges::find(places, 0) - places.begin()) + 1;
  std::string others;
  for (int racer : places) {
    if (racer > 0) others += std::to_string(field[size_t(racer)].score) + "|";
    // Stores what Field calculated, which for the steady robots is the first time that their score
    // is kept.
    Data().propellerChaseInfoLst[racer].Score = field[size_t(racer)].score;
  }
  // Has to be read before curStageId goes up below: a win in stage 2 takes the second prize, at
  // index 1. Any other place gets 0.
  const int prize = place == 1 && !Prizes().empty() ? Prizes()[size_t(Stage()) - 1] : 0;
  Report("PropellerChase_Stage_Finish", {{"difficulty_level", std::to_string(GetDifficultyLevel())},
                                         {"player_score", std::to_string(field[0].score)},
                                         {"robots_scores", others},
                                         {"retry_count", std::to_string(Data().retryCount)},
                                         {"rank", std::to_string(place - 1)},
                                         {"reward_id", std::to_string(prize)},
                                         {"level_number", std::to_string(Data().totalPassedLevel)}});
  SetResult(place, prize);
  Data().questState = int(PropellerChaseQuestState::WaitForClaim);
  // Without a win the stage stays, and the next Begin counts as a retry.
  if (place > 1) return;
  // After the third win this is 4, which OnNewRun reads as all stages won, while Stage() still
  // gives 3.
  ++Data().curStageId;
  ++User::Instance().PropellerChaseTodayWinTimes;
  MissionType::AddValue(MissionType::PropellerChase, 1);
  AchievementManager::Instance().TryAddProgress(AchievementType::PropellerChase);
}

// ---------------------------------------------------------------- the player's points

// A move that is made again, since the game was killed in it, counts once.
void PropellerChaseMgr::OnLevelBegins() {
  if (!IsRacing()) return;
  PropellerChaseSelfData& self = Data().selfData;
  self.OnLevelBegins(Now());
  if (home::GameEntryManager::Instance().IsNewTry()) self.CurLevelScore = 0;
  const auto* record = app::LevelRecord::Current().Interrupted();
  // Replaces the count instead of adding to it: 3 propellers in the record give 3, or 6 with the
  // super propeller.
  if (record) self.CurLevelScore = record->LevelShowRocketCount * ScoreOfPropeller();
}

void PropellerChaseMgr::OnLevelEnds(LevelEnd end) {
  // A won level keeps its points here, because AddOwnScore is what clears them then.
  if (!IsLost(end) || !IsRacing()) return;
  Data().selfData->CurLevelScore = 0;
  Data().selfData->OnLevelLeft(Now());
}

void PropellerChaseMgr::OnKiteArrived(int cell) {
  if (!DoMovesScore() || !IsRacing()) return;
  // Counted whether or not the points are shown below.
  Data().selfData->CurLevelScore += ScoreOfPropeller();
  // Those that lie there from the start are counted before the board is seen.
  const bool isSeen =
      board::Level().GameState() > board::LevelPlayState::enPrepare && !board::Level().InMapChanging;
  if (isSeen) ShowRacePoints("PropellerChaseCollectItem", cell, ScoreOfPropeller());
}

// With 5 propellers, 8 moves left and the factor 2 this is 10 + 16 = 26. A limit below 0 counts as
// no moves and takes nothing away.
int PropellerChaseMgr::ScoreOfLevel() {
  return Data().selfData->CurLevelScore +
         std::max(0, board::Level().CurrentLevelLimit()) * ScoreOfPropeller();
}

void PropellerChaseMgr::AddOwnScore(int score, int64_t now) {
  Data().propellerChaseInfoLst[0].Score += score;
  Data().selfData->LastUpdateTime = int(now);
  Data().selfData->OnLevelWon(score, now);
  // Cleared once the points are in the race, so that they can't be counted again with the next
  // level.
  Data().selfData->CurLevelScore = 0;
  ++Data().totalPassedLevel;
}

}  // namespace events
