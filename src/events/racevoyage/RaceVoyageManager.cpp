/*
 * Runs a race in which the player must win a set number of levels in a row before a rival arrives.
 * Begin() draws the rivals and their ways, AddOwnScore() and DriftBack() move the player, Gain()
 * moves a rival by one step, and Decide() books the result and moves the stage on after a win. The
 * race is kept as text in User: Ships() reads it, and whoever changes a ship calls Store() to
 * write it back. Racer 0 is the player. Ways() and OnWaysSeen() compare the race with what he last
 * saw of it.
 */
#include "events/racevoyage/RaceVoyageManager.h"

#include <algorithm>
#include <numeric>

#include "activities/families/ActivityOpenManager.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/racevoyage/RaceVoyageWindows.h"
#include "home/GameEntryManager.h"
#include "level/difficulty/DifficultyPosters.h"
#include "level/LevelManager.h"
#include "rewards/RewardReplaceData.h"

namespace events {

using config::GameTable::GetStr;
using config::GameTable::RaceVoyageTableAsset;
using player::User;
using rewards::RewardReplaceData;
using enum ui::UIPopDefinitionEnum;

void Poster_RaceVoyage::RemoteValueGet() {
  PosterBaseForTimeSyntaxActivity::RemoteValueGet();
  ActivityOpenManager::Announce(std::to_string(GetRaceVoyageEventTimeId()));
}

RaceVoyageManager::RaceVoyageManager()
    : BoatRaceEvent({.ActivityID = 24,
                     .ActivityName = "racevoyage",
                     .IconType = home::enIconType::enRaceVoyage,
                     .HotfixGroups = {"racevoyageactivity", "raceboats", "bareheads"},
                     .Page = PageOf<UICtrlRaceVoyageOpen>(RACE_VOYAGE_START_OPEN)},
                    {.Table = PageOf<UICtrlRaceVoyageStage>(RACE_VOYAGE_REWARD),
                     .ResultPop = RACE_VOYAGE_STAGE_OPEN,
                     .FromWay = core::CommonSourceAlias::RaceVoyage,
                     .TitleText = 915220}) {}

// ---------------------------------------------------------------- its times

void RaceVoyageManager::OnNewRun() {
  User& user = User::Instance();
  // The configuration is taken from the remote settings once for a run, so a change of them
  // meanwhile doesn't move the goal of a race under way.
  user.RaceVoyage_EventConfigId = Poster_RaceVoyage::Instance().GetRaceVoyageEventId();
  user.RaceVoyageIsStart = user.RaceVoyageIsCanGetReward = user.RaceVoyageIsUnlockPop = false;
  user.RaceVoyageStageNum = 1;
  user.RaceVoyageWinID = -1;
  user.RaceVoyageLevelSum = user.RaceVoyageStartCount = 0;
  user.RaceVoyageEventDown = user.RaceVoyageSamestageDown = user.RaceVoyageSameMatchDown = 0;
  user.RaceVoyageStageRoundList.Clear();
  user.RaceVoyageLastOpenList.Clear();
  ++user.RaceVoyageUserLoop;
  Data().isDailyPopped = Data().hasDriftedBack = false;
  Data().passedLevels = 0;
  RewardReplaceData::Instance().RaceVoyageList.Clear();
  RewardReplaceData::Instance().RaceVoyageDragonNestCoinList.Clear();
}

bool RaceVoyageManager::IsShowBanner(level::PopPositionType position) {
  // Before a race starts IsRunning() decides, afterwards IsOpen(). After a won level there is no
  // banner, and after a lost one none if the race has been decided.
  const bool isThere = Step() == RaceStep::Waiting ? IsRunning() : IsOpen();
  return isThere && position != level::PopPositionType::Win &&
         (position != level::PopPositionType::Fail || Step() != RaceStep::Decided);
}

void RaceVoyageManager::ReportTap() const {
  Report("RaceVoyage_Icon_Click", {{"user_rank", std::to_string(PlaceOf(0))}});
}

void RaceVoyageManager::ReportPage(const char* pageFrom) {
  User& user = User::Instance();
  // Both values are set at each step of the race, while the report below is for the waiting step
  // only. The time is kept as text; TakeRecord() tells from it whether the page has popped up
  // today.
  user.RaceVoyageIsUnlockPop = true;
  user.RaceVoyageDailyPopTime = user.AppTime.Get().ToString();
  if (Step() != RaceStep::Waiting) return;
  Report("RaceVoyage_OpenPageShow",
         {{"event_page_from", pageFrom}, {"group_stage", std::to_string(Stage())}});
}

void RaceVoyageManager::ReportRules() const {
  analytics::Report("RaceVoyage_Help_Click");
  analytics::Report("RaceVoyage_Help_PageShow");
}

void RaceVoyageManager::Report(const char* name,
                               std::vector<std::pair<std::string, std::string>> values) const {
  // event_loop comes from the activity's record, while personal_event_loop counts the runs that
  // OnNewRun() has begun for this player.
  values.emplace_back("event_loop", std::to_string(ActivityRecord(Def.ActivityID).OpenLoop()));
  values.emplace_back("personal_event_loop", std::to_string(User::Instance().RaceVoyageUserLoop));
  analytics::Report(name, {values.begin(), values.end()});
}

void RaceVoyageManager::ReportRace(const char* name,
                                   std::vector<std::pair<std::string, std::string>> values) const {
  const User& user = User::Instance();
  // The list holds the races begun in each stage: with 2 and 3 in it and stage 2, event_round is 5
  // and samestage_round 3. A stage that has no entry yet counts 0.
  const std::vector<int>& rounds = user.RaceVoyageStageRoundList;
  const size_t stage = size_t(Stage()) - 1;
  values.emplace_back("group_stage", std::to_string(Stage()));
  values.emplace_back("event_round", std::to_string(std::accumulate(rounds.begin(), rounds.end(), 0)));
  values.emplace_back("samestage_round", std::to_string(stage < rounds.size() ? rounds[stage] : 0));
  values.emplace_back("aimlevels", std::to_string(Goal()));
  values.emplace_back("event_down", std::to_string(user.RaceVoyageEventDown));
  values.emplace_back("samestage_down", std::to_string(user.RaceVoyageSamestageDown));
  values.emplace_back("samematch_down", std::to_string(user.RaceVoyageSameMatchDown));
  Report(name, std::move(values));
}

// ---------------------------------------------------------------- its stages

int RaceVoyageManager::Stage() const {
  // A stored 0 becomes 1 and a 7 becomes 3, so that stage - 1 is a valid index into Prizes().
  return std::clamp(User::Instance().RaceVoyageStageNum.Get(), 1, MAX_STAGE);
}

const RaceVoyageConfigData& RaceVoyageManager::Config() const {
  static const RaceVoyageConfigData kUsual;
  // A decided race is still shown by its own stage, as Decide() may have moved the player's on. A
  // missing row falls back to that of stage 1; without configurations the defaults of the struct
  // hold.
  const auto* row = RaceVoyageTableAsset.Lookup(ShownStage());
  if (!row) row = RaceVoyageTableAsset.Lookup(1);
  if (!row || row->ConfigList.empty()) return kUsual;
  const int chosen = User::Instance().RaceVoyage_EventConfigId;
  // Ids count from 1: of two configurations, 0 or 1 picks the first and 2 or 5 the second.
  return row->ConfigList[size_t(std::clamp(chosen, 1, int(row->ConfigList.size()))) - 1];
}

std::vector<int> RaceVoyageManager::Prizes() const {
  std::vector<int> prizes;
  for (int stage = 1; stage <= MAX_STAGE; ++stage) {
    const auto* row = RaceVoyageTableAsset.Lookup(stage);
    // A stage without a row gets prize 0 instead of being left out, which keeps stage - 1 the
    // right index for PrizesOfPlaces().
    prizes.push_back(row ? row->RewardId : 0);
  }
  return prizes;
}

// One entry, as only the first place has a prize.
std::vector<int> RaceVoyageManager::PrizesOfPlaces() const { return {Prizes()[size_t(ShownStage()) - 1]}; }

std::string RaceVoyageManager::GetStageName() const {
  constexpr int kName = 21318;
  return engine::FormatText(GetStr(kName), ShownStage());
}

// ---------------------------------------------------------------- the race

RaceVoyageRound& RaceVoyageManager::Ships() const { return m_round.Read(User::Instance().RaceVoyageRobots); }

void RaceVoyageManager::Store() {
  const std::vector<int> places = Places();
  // Places() lists the racers by rank, and this turns it round: for 2, 0, 1 ship 2 gets rank 0,
  // the player rank 1 and ship 1 rank 2.
  for (size_t i = 0; i < places.size(); ++i) Ships().Robots[size_t(places[i])].RankNum = int(i);
  m_round.Write(User::Instance().RaceVoyageRobots);
}

void RaceVoyageManager::Begin(int64_t now) {
  User& user = User::Instance();
  // Stage 1 has 3 + 2 - 1 = 4 rivals, stage 2 has 3 and stage 3 has 2.
  Ships().Begin(Config(), RacerFace::Draw(GetNeedRobotCount(Stage())), now);
  Store();
  user.RaceVoyageIsStart = true;
  user.RaceVoyageWinID = -1;
  user.RaceVoyageLevelSum = user.RaceVoyageSameMatchDown = 0;
  // Must be read before the count goes up. TakeFirstLook() hands it out once.
  m_isFirstRace = user.RaceVoyageStartCount == 0;
  ++user.RaceVoyageStartCount;
  // A count of the races begun in this stage, not a time; GetRaceVoyageStep() goes by it.
  ++user.RaceVoyageCurStageStartTime;
  std::vector<int> rounds = user.RaceVoyageStageRoundList;
  // Grows the list up to the stage but never shrinks it: an empty list in stage 2 becomes 0, 0 and
  // then 0, 1.
  rounds.resize(std::max(rounds.size(), size_t(Stage())));
  ++rounds[size_t(Stage()) - 1];
  user.RaceVoyageStageRoundList = rounds;
  Data().hasDriftedBack = false;
  // The first look at the race starts from here: the player at level 0, the rivals at index -1,
  // before their first step.
  OnWaysSeen();
  // Comes after the counts, so that the report includes this race.
  ReportRace("RaceVoyage_Start", {{"start_from", StartFrom()}});
}

// One whose racers don't fit its stage is dropped.
RaceRound RaceVoyageManager::Round() const {
  const bool isRunning = User::Instance().RaceVoyageIsStart;
  // The player is the one more: stage 1 needs 5 racers. A size that fits also means that Own() has
  // a ship to return.
  return UntilEventEnds(isRunning && int(Ships().Robots.size()) == GetNeedRobotCount(Stage()) + 1);
}

// Whoever wins his level in time isn't beaten by a rival that arrived meanwhile: the player comes first.
std::vector<Racer> RaceVoyageManager::Field() const {
  // The player's arrival is put at second 1 of the epoch, far earlier than a rival that set off at
  // the present time can arrive.
  constexpr int64_t kAtOnce = 1;
  std::vector<Racer> field;
  for (const RaceVoyageRobotInfo& ship : Ships().Robots) {
    if (field.empty()) {
      field.push_back({ship.CurrentProLevel, ship.BiginTime, ship.CurrentProLevel >= Goal() ? kAtOnce : 0});
    } else {
      // With 0 seconds for a step, all steps would fall due at BiginTime. A rival that began at
      // 1000 with 300 seconds a step and is at index 1 got there at 1600 and has its next step at
      // 1900.
      const bool isSailing = !ship.TheLevelPros.empty() && ship.OneLevelTime > 0;
      field.push_back(
          {ship.CurrentProLevel, ship.TimeOfStep(ship.CurrentProIdx), isSailing ? ship.NextStepTime() : 0});
    }
  }
  return field;
}

social::PlayerLeaderboardCellData RaceVoyageManager::LooksOf(int racer) const {
  return Ships().Robots[size_t(racer)].Face.Looks();
}

bool RaceVoyageManager::Gain(int racer, int64_t /*at*/) {
  RaceVoyageRobotInfo& ship = Ships().Robots[size_t(racer)];
  // The player moves by his own levels only, and for a ship that is there GoOn() would read past
  // the end of its way. The result says whether the ship still has steps to come.
  if (racer == 0 || ship.IsThere()) return false;
  ship.GoOn();
  Store();
  return !ship.IsThere();
}

rewards::RemovedRewards RaceVoyageManager::GivenOften() const {
  // The list holds stages won earlier in this run. Decide() asks before it adds the stage, so a
  // first win doesn't count as repeated.
  const bool isRepeated = RewardReplaceData::Instance().RaceVoyageList.Contains(Stage());
  return {.collectPacks = isRepeated, .dragonNestCoins = isRepeated};
}

void RaceVoyageManager::Decide(const std::vector<int>& places) {
  User& user = User::Instance();
  // The order counts from 0, the place from 1: for 2, 0, 1 the player is second. Whether he has
  // won goes by his levels, not by this place.
  const int place = int(std::ranges::find(places, 0) - places.begin()) + 1;
  const bool isWon = Own().CurrentProLevel >= Goal();
  // Reported while the stage and the counts are still those of this race.
  ReportRace("RaceVoyage_Finish", {{"user_rank", std::to_string(place)},
                                   {"user_continuouslevels", std::to_string(Own().CurrentProLevel)},
                                   {"event_sumlevels", std::to_string(user.RaceVoyageLevelSum)}});
  const int stage = Stage();
  SetResult(place, isWon ? PrizesOfPlaces().front() : 0, GivenOften());
  user.RaceVoyageIsStart = false;
  user.RaceVoyageWinID = -1;
  user.RaceVoyageSameMatchDown = 0;
  // A lost race leaves the stage and its count of races as they are, so the next Begin() sails the
  // same stage again.
  if (!isWon) return;
  RewardReplaceData::AddStage(RewardReplaceData::Instance().RaceVoyageList, stage);
  RewardReplaceData::AddStage(RewardReplaceData::Instance().RaceVoyageDragonNestCoinList, stage);
  MissionType::AddValue(MissionType::RaceVoyage, 1);
  user.RaceVoyageSamestageDown = 0;
  // In the last stage the count goes on over its wins, so that GetRaceVoyageStep() can tell who
  // repeats it.
  if (stage < MAX_STAGE) user.RaceVoyageCurStageStartTime = 0;
  user.RaceVoyageStageNum = std::min(stage + 1, MAX_STAGE);
}

// The same list holds for a whole stage; who repeats the last one has a list of his own.
int RaceVoyageManager::GetRaceVoyageStep(int defaultStep) {
  if (!IsUnderWay() || !IsRacing()) return defaultStep;
  const level::RaceVoyageData rules = level::Poster_WhenLvDifficulty::Instance().GetRaceVoyage();
  const auto& lists = rules.RaceVoyage_Step_Overwrite;
  // The levels won in a row pick the step: with 2 won, it is the third of the stage's list.
  const size_t stage = size_t(Stage()) - 1, won = size_t(Own().CurrentProLevel);
  // The number of lists is checked before lists[stage] is touched. A probability of 1 lets each
  // draw through, as none is above it.
  if (!rules.Switch || lists.size() < size_t(MAX_STAGE) || won >= lists[stage].Steps.size() ||
      level::LevelManager::Instance().RandomRange(0.0f, 1.0f) > rules.RaceVoyage_Step_Owr_Prob)
    return defaultStep;
  // The list for repeated sailings is an optional fourth one, at index 3. It may be shorter than
  // the third, hence the second check of won below.
  const bool isRepeated = Stage() == MAX_STAGE && lists.size() > size_t(MAX_STAGE) &&
                          User::Instance().RaceVoyageCurStageStartTime >= rules.RaceVoyage_Step_MaxStageTimes;
  const std::vector<int>& steps = lists[isRepeated ? size_t(MAX_STAGE) : stage].Steps;
  return won < steps.size() ? steps[won] : defaultStep;
}

// ---------------------------------------------------------------- the player

// While a level is played the others stand still.
void RaceVoyageManager::Tick() {
  if (app::AppStateManager::Instance().IsMainState()) BoatRaceEvent::Tick();
}

void RaceVoyageManager::OnLevelBegins() {
  // Counts levels begun, lost ones too; Decide() reports the sum as event_sumlevels.
  if (IsRacing()) ++User::Instance().RaceVoyageLevelSum;
}

void RaceVoyageManager::AddOwnScore(int /*score*/, int64_t now) {
  if (Own().CurrentProLevel >= Goal()) return;  // offline: he has won already
  ++Own().CurrentProLevel;
  Own().BiginTime = now;
  Store();
  // The win is stored in either case, but CatchUp() is called only with a valid time and a
  // network.
  if (User::Instance().AppTimeIsValid && core::Utils::IsNetworkState()) CatchUp(now);
}

std::optional<level::LevelStake> RaceVoyageManager::AtStake() {
  if (!home::GameEntryManager::Instance().IsOnWay() || !IsRacing()) return {};
  // At 0 there is nothing to lose, and at the goal a lost level takes nothing away any more. In
  // between, with 3 won, the stake is 3.
  if (Own().CurrentProLevel == 0 || Own().CurrentProLevel >= Goal()) return {};
  return level::LevelStake{.count = Own().CurrentProLevel, .icon = BuffIcon()};
}

void RaceVoyageManager::OnLevelEnds(LevelEnd end) {
  if (!home::GameEntryManager::Instance().IsOnWay() || !IsLost(end) || !IsRacing()) return;
  // A level lost at the pier changes neither his time there nor the counts of losses.
  if (AtStake()) DriftBack();
  // Calls the base directly, as the Tick() of this class does nothing outside the main state.
  BoatRaceEvent::Tick();  // the page of the lost level shows who is where
}

// Back to the pier, and behind all others there unless none of them has left it.
void RaceVoyageManager::DriftBack() {
  User& user = User::Instance();
  Own().CurrentProLevel = 0;
  Own().BiginTime = Now();
  // Lets Ways() show the fall even if he has climbed again: seen at 3, then lost, then at 3 once
  // more would otherwise look like no move.
  Data().hasDriftedBack = true;
  Store();
  // Counted before the report, which carries all three. A new run clears the first, a won stage
  // the second as well, and each new race the third.
  for (auto* lost : {&user.RaceVoyageEventDown, &user.RaceVoyageSamestageDown, &user.RaceVoyageSameMatchDown})
    ++*lost;
  ReportRace("RaceVoyage_Down");
  core::EventDispatcher::Notify(event::OnRaceChanged);
}

// ---------------------------------------------------------------- what the player has seen of it

std::vector<BoatWay> RaceVoyageManager::Ways() const {
  const std::vector<int>& seen = User::Instance().RaceVoyageLastOpenList;
  const std::vector<RaceVoyageRobotInfo>& ships = Ships().Robots;
  std::vector<BoatWay> ways;
  for (const RaceVoyageRobotInfo& ship : ships) {
    const size_t at = ways.size();
    // The seen value is a level for the player but an index into the way for a rival. A list of
    // another length doesn't fit these ships, and 0 is used instead.
    const int last = seen.size() == ships.size() ? seen[at] : 0;
    BoatWay way{.to = ship.CurrentProLevel};
    if (at == 0) {
      way.from = std::clamp(last, 0, Goal());
      way.isByStart = Data().hasDriftedBack && way.from > 0;
    } else if (last >= 0 && last <= ship.CurrentProIdx &&
               ship.CurrentProIdx < int(ship.TheLevelPros.size())) {
      const auto begin = ship.TheLevelPros.begin();
      way.from = begin[last];
      // A 0 between the seen step and the present one means that the ship was back at the pier. On
      // the way 0 1 2 0 1 2 3 4 5, indices 2 and 5 both have level 2, yet index 3 is a 0.
      way.isByStart = way.from > 0 && std::find(begin + last, begin + ship.CurrentProIdx + 1, 0) <=
                                          begin + ship.CurrentProIdx;
    }
    // A level can fall only by way of the pier.
    way.isByStart |= way.to < way.from;
    ways.push_back(way);
  }
  return ways;
}

void RaceVoyageManager::OnWaysSeen() {
  std::vector<int> seen;
  // The first ship is the player's. He has no way to index, so his level is kept instead.
  for (const RaceVoyageRobotInfo& ship : Ships().Robots)
    seen.push_back(seen.empty() ? ship.CurrentProLevel : ship.CurrentProIdx);
  User::Instance().RaceVoyageLastOpenList = seen;
  Data().hasDriftedBack = false;
}

std::string RaceVoyageManager::SaysOfRace() const {
  constexpr int kGoal = 21319, kWon = 21320, kLost = 21321, kTimeIsUp = 915221;
  // Until the race is decided only the goal is told. Without a prize, the time left tells a lost
  // race from one that ran out.
  if (Step() != RaceStep::Decided) return engine::FormatText(GetStr(kGoal), Goal());
  return GetStr(HasPrize() ? kWon : RemainTime() > 0 ? kLost : kTimeIsUp);
}

}  // namespace events
