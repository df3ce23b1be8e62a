/*
 * Runs the boat race event on top of BoatRaceEvent, with its lasting state in User and the boats
 * packed into one text there. Yachts() unpacks that text, and code that changes the boats has to
 * call Store() afterwards. Begin() chooses the rank and draws the robots, Gain() and AddOwnScore()
 * move the boats, and Decide() turns the final places into a result, a prize and perhaps an island
 * box. In lists of racers the player is number 0, and robot i is number i + 1.
 */
#include "events/waterrace/WaterRaceActivityManager.h"

#include <algorithm>

#include "activities/achievements/AchievementManager.h"
#include "activities/families/ActivityOpenManager.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "config/ConvertorTool.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/waterrace/WaterRaceWindows.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardReplaceData.h"

namespace events {

using config::GameTable::GetStr;
using config::GameTable::PosterWaterRaceTableAsset;
using config::GameTable::WaterRaceRankTableAsset;
using player::User;
using rewards::RewardManager;
using rewards::RewardReplaceData;
using enum ui::UIPopDefinitionEnum;

namespace {

// The same number ends a race in Gain() and limits the winning places in Decide().
constexpr int kPrizes = 3;  // places that win one
// OnPlayerWin() holds packs back under this name and TakeJump() frees them by it, so both have to
// use the same one.
constexpr char kIslandBox[] = "WaterRaceBox";
constexpr int kTitle = 23837;

}  // namespace

void Poster_WaterRace::RemoteValueGet() {
  PosterBaseForTimeSyntaxActivity::RemoteValueGet();
  ActivityOpenManager::Announce(std::to_string(GetEventTimeId()));
}

WaterRaceActivityManager::WaterRaceActivityManager()
    : BoatRaceEvent({.ActivityID = 11,
                     .ActivityName = "waterrace",
                     .IconType = home::enIconType::enWaterRace,
                     .HotfixGroups = {"waterraceactivity", "raceboats", "bareheads"},
                     .Page = PageOf<UICtrlWaterRaceBoxReward>(MAIN_WATERRACE_MEDUIM_START)},
                    {.Table = PageOf<UICtrlWaterRaceProgress>(MAIN_WATERRACE_REWARD),
                     .ResultPop = MAIN_WATERRACE_PROGRESS_SETTLE,
                     .FromWay = core::CommonSourceAlias::WaterRace,
                     .TitleText = 915210}) {}

// ---------------------------------------------------------------- its times

void WaterRaceActivityManager::OnNewRun() {
  User& user = User::Instance();
  const int row = Poster_WaterRace::Instance().GetEventId();
  // Taken over if the table has the row; otherwise the run goes by the next index stored before.
  if (PosterWaterRaceTableAsset.Lookup(row)) user.WaterRacePosterNextIndex = row;
  user.WaterRacePosterIndex = user.WaterRacePosterNextIndex;
  // SelectRank() reads this count: while it is 1 or less, the rank stays 0.
  ++user.WaterRaceOpenTimes;
  user.WaterRaceFirstPop = false;
  user.WaterRaceRoundCount = 0;
  Data().isDailyPopped = false;
  Data().passedLevels = 0;
  RewardReplaceData::Instance().WaterRaceRewardCount = 0;
  RewardReplaceData::Instance().WaterRaceDragonNestCoinCount = 0;
  BeginWay();
}

void WaterRaceActivityManager::BeginWay() {
  User& user = User::Instance();
  user.WaterRaceActivityType = 1;
  user.WaterRaceIsOpenCurRound = false;
  user.WaterRaceWinCount = 0;
  // A copy of the remote list is kept for the run, and RoundLevels() reads that copy. A list
  // changed remotely thus leaves the regattas of this run as they were.
  user.WaterRaceRoundLevelsConfig = Poster_WaterRace::Instance().GetRoundLevelsConfig();
  user.WaterRaceBoxRewardStates.Clear();
  Data().isJumpDue = false;
  Data().dueBox = 0;
}

void WaterRaceActivityManager::OnReady() {
  if (User::Instance().WaterRaceActivityType == 0) BeginWay();  // of a version with another way
  // A win not yet shown on the islands goes first, and the base class's own steps are skipped this
  // time.
  if (Step() == RaceStep::Waiting && IsJumpDue()) return ShowJump();
  BoatRaceEvent::OnReady();
}

// It is a part of his prize, and comes among those.
void WaterRaceActivityManager::ShowJump() {
  ui::AutoPopConfig page =
      ui::AutoPopUIManager::CreateConfig<UICtrlWaterRaceBoxReward>(MAIN_WATERRACE_BOX_REWARD);
  // Asked when the page's turn comes, since TakeJump() may have cleared the jump by then.
  page.Condition = [this] { return IsPageWanted() && IsJumpDue(); };
  page.OpenCallback = [this] {
    OnPageShown();
    ui::AutoPopUIManager::Instance().CancelUI(Def.Page.PopId);  // the same page once more
  };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

bool WaterRaceActivityManager::IsAllWon() const {
  // The step matters: after the last win the count is full while its result still waits to be
  // shown, and the event isn't finished before that.
  return User::Instance().WaterRaceWinCount >= WaterRaceMaxRoundCount() && Step() == RaceStep::Waiting;
}

void WaterRaceActivityManager::OnNewDay() {
  BoatRaceEvent::OnNewDay();
  User::Instance().WaterRaceTodayWinTimes = 0;
}

bool WaterRaceActivityManager::IsShowBanner(level::PopPositionType position) {
  // With a race on or a result to show, the position makes no difference. Before a race the banner
  // stays away from the win window.
  if (Step() != RaceStep::Waiting) return IsOpen();
  return IsRunning() && position != level::PopPositionType::Win;
}

void WaterRaceActivityManager::ReportTap() const {
  if (Step() != RaceStep::Waiting) analytics::Report("WaterRace_IconClick");
}

void WaterRaceActivityManager::ReportPage(const char* /*pageFrom*/) {
  User& user = User::Instance();
  user.WaterRaceFirstPop = true;
  // Loading the cloud record compares this day with the present one to tell whether the page has
  // popped up today. It is noted at whatever step, unlike the report below.
  user.WaterRaceDailyPopTime = user.AppTime.Get().ToString();
  if (Step() != RaceStep::Waiting) return;
  Report("WaterRace_OpenPageShow", {{"waterrace_page_from", State() == ActivityState::ON ? "0" : "1"}});
}

void WaterRaceActivityManager::Report(const char* name,
                                      std::vector<std::pair<std::string, std::string>> values) const {
  const User& user = User::Instance();
  // Read at the time of the call: Begin() reports after raising the round count, and Decide()
  // before a win raises the wins, so both describe the regatta in question.
  values.emplace_back("game_round", std::to_string(user.WaterRaceRoundCount));
  values.emplace_back("join_times", std::to_string(user.WaterRaceOpenTimes));
  values.emplace_back("event_loop", std::to_string(ActivityRecord(Def.ActivityID).OpenLoop()));
  values.emplace_back("event_grade", std::to_string(user.WaterRaceRank));
  values.emplace_back("win_times", std::to_string(user.WaterRaceWinCount));
  analytics::Report(name, {values.begin(), values.end()});
}

// ---------------------------------------------------------------- its regattas

std::vector<int> WaterRaceActivityManager::RoundLevels() const {
  std::vector<int> levels;
  for (const std::string& piece : SplitText(User::Instance().WaterRaceRoundLevelsConfig.Get(), ',')) {
    // Pieces that aren't a positive number drop out and the rest move up: "5,x,8" gives two
    // regattas, of 5 and 8 levels.
    if (const int count = RacerText(piece).IntOr0(); count > 0) levels.push_back(count);
  }
  return levels;
}

int WaterRaceActivityManager::WaterRaceMaxRoundCount() const {
  const int count = int(RoundLevels().size());
  return count > 0 ? count : TOTAL_ROUND_COUNT;
}

int WaterRaceActivityManager::Stage() const {
  // The regatta after the wins so far, held at the last one: of 9 regattas, 0 wins give 1, and 9
  // wins still give 9.
  return std::min(User::Instance().WaterRaceWinCount + 1, WaterRaceMaxRoundCount());
}

// Of the regatta that runs, or is still to be shown.
int WaterRaceActivityManager::Goal() const {
  const std::vector<int> levels = RoundLevels();
  // Once a race is decided, a win has already raised the count behind Stage(), so the stage comes
  // from the result.
  const int stage = Step() == RaceStep::Decided ? Result().stage.Get() : Stage();
  // Stages count from 1 and the list from 0: with "5,8,10", stage 2 needs 8 levels. A stage past
  // the end stays on the last entry.
  if (!levels.empty()) return levels[size_t(std::clamp(stage, 1, int(levels.size()))) - 1];
  return std::max(Pace().RoundLevel, 1);
}

std::string WaterRaceActivityManager::GetStageName() const {
  return engine::FormatText(GetStr(kTitle), Step() == RaceStep::Decided ? Result().stage.Get() : Stage());
}

const PosterWaterRaceTableData* WaterRaceActivityManager::PosterCfg() const {
  // An index of 0 is read as 1. If the row is missing, the assert trips and row 1 stands in; that
  // can be null too, so callers check.
  const int index = std::max(User::Instance().WaterRacePosterIndex.Get(), 1);
  if (const auto* row = PosterWaterRaceTableAsset.Lookup(index)) return row;
  core::DebugView::Assert(engine::Format("PosterCfg is null index = {}", index));
  return PosterWaterRaceTableAsset.Lookup(1);
}

std::vector<int> WaterRaceActivityManager::PrizesOfPlaces() const {
  const PosterWaterRaceTableData* config = PosterCfg();
  if (!config || config->LimitModeReward.empty()) return {};
  const int stage = Step() == RaceStep::Decided ? Result().stage.Get() : Stage();
  // With an interval of 3, stages 1 to 3 use row 0 and 4 to 6 use row 1. Stages past the table
  // stay on its last row.
  const size_t row = size_t(stage - 1) / BOX_REWARD_INTERVAL;
  return config->LimitModeReward[std::min(row, config->LimitModeReward.size() - 1)];
}

// Golden for the first, then silver and bronze.
PlacePrize WaterRaceActivityManager::PrizeOf(int place) const {
  const std::vector<int> prizes = PrizesOfPlaces();
  if (place < 1 || place > std::min(kPrizes, int(prizes.size()))) return {};
  // The names run against the places: 1 gives race_box_3, and 3 gives race_box_1.
  return {prizes[size_t(place) - 1], engine::Format("race_box_{}", kPrizes + 1 - place)};
}

std::vector<WaterRaceBox> WaterRaceActivityManager::Boxes() const {
  std::vector<WaterRaceBox> boxes;
  const PosterWaterRaceTableData* config = PosterCfg();
  const std::vector<int>& states = User::Instance().WaterRaceBoxRewardStates;
  // Only whole intervals have a box: 10 regattas at an interval of 3 make 3 boxes.
  for (int i = 0; config && i < WaterRaceMaxRoundCount() / BOX_REWARD_INTERVAL; ++i) {
    const size_t at = size_t(i);
    // A list that is too short still yields the box, with prize 0 or as not yet won.
    boxes.push_back(
        {at < config->BoxReward.size() ? config->BoxReward[at] : 0, at < states.size() && states[at] == 1});
  }
  return boxes;
}

int WaterRaceActivityManager::TakeJump() {
  // Read before it is cleared. Boxes count from 1, and 0 means that this jump brings none.
  const int box = Data().dueBox;
  Data().isJumpDue = false;
  Data().dueBox = 0;
  FreeRacePacks(kIslandBox);
  return box;
}

// Still on its way to him, or what it was if the game has ended since.
rewards::RewardList WaterRaceActivityManager::PrizeOfBox(size_t box) const {
  // Boxes count from 1 here too; a box of 0 or past the last one makes at() throw.
  const int prize = Boxes().at(box - 1).prize;
  return rewards::DelayRewardManager::Instance().WaitingOf(prize, core::CommonSourceAlias::WaterRace,
                                                           RewardManager::Instance().GetRewardBundle(prize));
}

// ---------------------------------------------------------------- the race

WaterRaceRound& WaterRaceActivityManager::Yachts() const {
  return m_round.Read(User::Instance().WaterRaceAIsConvertStr);
}
void WaterRaceActivityManager::Store() { m_round.Write(User::Instance().WaterRaceAIsConvertStr); }

const WaterRaceRankTableData& WaterRaceActivityManager::Pace() const {
  static const WaterRaceRankTableData kUsual;
  const User& user = User::Instance();
  const auto* pace =
      WaterRaceRankTableAsset.Find(std::max(user.WaterRacePosterIndex.Get(), 1), user.WaterRaceRank);
  // The default row is static, so the reference stays valid after the call.
  return pace ? *pace : kUsual;
}

// The first event is an easy one.
void WaterRaceActivityManager::SelectRank() {
  constexpr int kLast = 4;
  User& user = User::Instance();
  // From rank 2, a first place leads to 3 if the table goes that far, and a fourth or later one to
  // 1. Second and third leave the rank alone.
  const int rank = user.WaterRaceRank, place = user.WaterRaceLastRoundRank;
  if (user.WaterRaceOpenTimes <= 1) {
    user.WaterRaceRank = 0;
  } else if (place == 1 && rank < WaterRaceRankTableAsset.MaxRank(user.WaterRacePosterIndex)) {
    user.WaterRaceRank = rank + 1;
  } else if (place >= kLast && rank >= 1) {
    user.WaterRaceRank = rank - 1;
  }
}

void WaterRaceActivityManager::Begin(int64_t now) {
  User& user = User::Instance();
  TakeJump();  // he goes on without having seen it
  // Comes before the boats are set up, as Pace() looks its row up by the new rank.
  SelectRank();
  ++user.WaterRaceRoundCount;
  user.WaterRaceProgressLastFormatStr = std::string();
  Yachts().Begin(Course(), RacerFace::Draw(ROBOTS_NUM), now);
  Store();
  user.WaterRaceIsOpenCurRound = true;
  Report("WaterRace_Start", {{"start_from", StartFrom()}});
}

RaceRound WaterRaceActivityManager::Round() const {
  // The flag alone isn't enough: a record without robots counts as no race.
  return UntilEventEnds(User::Instance().WaterRaceIsOpenCurRound && !Yachts().Robots.empty());
}

std::vector<Racer> WaterRaceActivityManager::Field() const {
  const WaterRaceRound& round = Yachts();
  const WaterRaceCourse course = Course();
  // 0 stands for not yet arrived. At the line, the time of the player's last stage is his arrival.
  const int64_t arrival = round.CurrentStage >= course.MaxStage ? round.CurStageTime : 0;
  std::vector<Racer> field{{round.CurrentStage, round.CurStageTime, arrival}};
  for (size_t i = 0; i < round.Robots.size(); ++i) {
    const WaterRaceRobot& robot = round.Robots[i];
    field.push_back({robot.CurrentStage, robot.CurStageTime, round.DueOf(i, course)});
  }
  return field;
}

social::PlayerLeaderboardCellData WaterRaceActivityManager::LooksOf(int racer) const {
  return Yachts().Robots[size_t(racer) - 1].Face.Looks();
}

// It is over as the player arrives, or three others have.
bool WaterRaceActivityManager::Gain(int racer, int64_t at) {
  // The result tells whether the race goes on: false for the player, and for a robot once three
  // boats are at the line.
  if (racer == 0) return false;
  const WaterRaceCourse course = Course();
  Yachts().GoOn(size_t(racer) - 1, course, at);
  Store();
  return Yachts().CountAtLine(course.MaxStage) < kPrizes;
}

rewards::RemovedRewards WaterRaceActivityManager::GivenOften() const {
  const RewardReplaceData& given = RewardReplaceData::Instance();
  return {.collectPacks = RewardReplaceData::IsUsedUp(given.WaterRaceRewardCount),
          .dragonNestCoins = RewardReplaceData::IsUsedUp(given.WaterRaceDragonNestCoinCount)};
}

void WaterRaceActivityManager::Decide(const std::vector<int>& places) {
  User& user = User::Instance();
  // Places of {2, 0, 1} make the player second.
  const int place = int(std::ranges::find(places, 0) - places.begin()) + 1;
  // It takes both: third place doesn't win with his boat short of the goal, nor does reaching the
  // goal in fourth place.
  const bool isWon = Yachts().CurrentStage >= Goal() && place <= kPrizes;
  std::string owners;
  for (int racer : places) {
    // Indexed by the number of PlayerType, so the order here has to follow that enum.
    constexpr const char* kNames[] = {"ARobot", "BRobot", "CRobot", "DRobot"};
    if (!owners.empty()) owners += "|";
    owners += racer == 0 ? "Player" : kNames[int(Yachts().Robots[size_t(racer) - 1].PlayerType)];
  }
  Report("WaterRace_GameOver", {{"player_rank", std::to_string(place)},
                                {"level_number", std::to_string(Yachts().CurrentStage)},
                                {"rank_owner", owners}});

  // Looked up before OnPlayerWin() raises the wins. With an interval of 3, a win at stage 3 would
  // otherwise be paid from the row of stages 4 to 6.
  const std::vector<int> prizes = PrizesOfPlaces();
  const int prize = isWon && place <= int(prizes.size()) ? prizes[size_t(place) - 1] : 0;
  SetResult(place, prize, GivenOften());
  user.WaterRaceLastRoundRank = place;
  user.WaterRaceIsOpenCurRound = false;
  // Wins of the day are first places; second and third still count toward the islands below.
  if (isWon && place == 1) {
    ++user.WaterRaceTodayWinTimes;
    MissionType::AddValue(MissionType::WaterRace, 1);
  }
  if (isWon) OnPlayerWin();
}

// With each third one comes a box, which opens as his figure reaches its island.
void WaterRaceActivityManager::OnPlayerWin() {
  User& user = User::Instance();
  const int wins = user.WaterRaceWinCount = std::min(user.WaterRaceWinCount + 1, WaterRaceMaxRoundCount());
  // Due after each win, with or without a box.
  Data().isJumpDue = true;
  const size_t box = size_t(wins / BOX_REWARD_INTERVAL);
  const std::vector<WaterRaceBox> boxes = Boxes();
  // With an interval of 3, win 6 opens box 2, while win 4 leaves a remainder and stops here. The
  // remainder is tested first, so box is at least 1 when box - 1 serves as an index. The isWon
  // test keeps a further win at the cap from paying the last box again.
  if (wins % BOX_REWARD_INTERVAL > 0 || box > boxes.size() || boxes[box - 1].isWon) return;
  const auto mark = [&] {
    std::vector<int> states = user.WaterRaceBoxRewardStates;
    // Grows the list as far as this box without shortening it; entries added on the way are 0, not
    // won.
    states.resize(std::max(states.size(), box));
    states[box - 1] = 1;
    user.WaterRaceBoxRewardStates = states;
    Data().dueBox = int(box);
  };
  const int prize = boxes[box - 1].prize;
  const char* way = core::CommonSourceAlias::WaterRace;
  // The mark goes along with the reward instead of being set here. If nothing is sent, no packs
  // are held and the achievement doesn't move.
  if (RewardManager::Instance().SendReward(prize, way, {.delay = true, .mark = mark}).empty()) return;
  HoldRacePacks(way, kIslandBox);
  if (wins == WaterRaceMaxRoundCount())
    AchievementManager::Instance().TryAddProgress(AchievementType::WaterRace);
}

// What comes last leads to the islands once more, and then the event is over.
ui::IUICtrlBase* WaterRaceActivityManager::ShowPrize(int prize, std::function<void()> then) {
  return BoatRaceEvent::ShowPrize(prize, [this, then = std::move(then)] {
    // Asked inside the callback, not before, because IsAllWon() holds in the Waiting step alone.
    const bool isLast = State() != ActivityState::ON || IsAllWon();
    isLast&& IsJumpDue() ? OpenPageOnTap("popup", then) : then();
  });
}

// ---------------------------------------------------------------- the player

void WaterRaceActivityManager::OnLevelBegins() {
  if (!IsRacing()) return;
  Yachts().Levels.OnLevelBegins(Now());
  Store();
}

void WaterRaceActivityManager::OnLevelEnds(LevelEnd end) {
  if (!IsLost(end) || !IsRacing()) return;
  Yachts().Levels.OnLevelLeft(Now());
  Store();
}

void WaterRaceActivityManager::AddOwnScore(int /*score*/, int64_t now) {
  // The score isn't used: a call moves the boat by its stage, however large the score.
  Yachts().AddOwnStage(Course(), now);
  Store();
  Tick();
}

// ---------------------------------------------------------------- what the player has seen of it

std::vector<BoatWay> WaterRaceActivityManager::Ways() const {
  // The seen stages are matched to racers by position, so they rely on Field() giving the same
  // order as when OnWaysSeen() wrote them.
  const std::vector<std::string> seen = SplitText(User::Instance().WaterRaceProgressLastFormatStr.Get(), '/');
  std::vector<BoatWay> ways;
  for (const Racer& racer : Field()) {
    const size_t at = ways.size();
    const int from = at < seen.size() ? RacerText(seen[at]).IntOr0() : 0;
    // A racer last seen at 3 and now at 5 goes from 3 to 5. A start beyond the present score is
    // cut to it, so that no boat goes backwards.
    ways.push_back({std::clamp(from, 0, racer.score), racer.score});
  }
  return ways;
}

void WaterRaceActivityManager::OnWaysSeen() {
  std::vector<int> stages;
  for (const Racer& racer : Field()) stages.push_back(racer.score);
  User::Instance().WaterRaceProgressLastFormatStr = config::ConvertorTool::ListToString(stages, '/');
}

std::string WaterRaceActivityManager::SaysOfRace() const {
  constexpr int kGoal = 20479, kPlaces = 21731, kLost = 915200, kTimeIsUp = 915201;
  if (Step() != RaceStep::Decided) return engine::FormatText(GetStr(kGoal), Goal());
  // The texts of the places follow one another: first place uses 21731, third 21733.
  if (HasPrize()) return GetStr(kPlaces + Result().place - 1);
  return GetStr(State() == ActivityState::ON ? kLost : kTimeIsUp);
}

bool WaterRaceActivityManager::TakeFirstLook() {
  User& user = User::Instance();
  // Read before it is set, so the first call gives true and later ones false while the flag is
  // kept.
  const bool isFirst = !user.WaterRaceFirstOpenGuideCompleted;
  user.WaterRaceFirstOpenGuideCompleted = true;
  return isFirst;
}

}  // namespace events
