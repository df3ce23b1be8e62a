/*
 * Runs a knockout race of the player against stored robots, round after round, on top of
 * RaceEvent. The match lies in Data(): a new run resets it, Begin starts a match, AddOwnScore adds
 * a won level, and Decide settles a round. In Field the player is racer 0 and racer n is entry n -
 * 1 of robotInfoList; LooksOf, Decide and the rankings count on that order. Stage and Round derive
 * the current round and its span from what is stored.
 */
#include "events/braverush/BraveRushManager.h"

#include "analytics/Report.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/braverush/BraveRushWindows.h"
#include "events/braverush/UICtrlBraveRushMain.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using player::User;
using enum ui::UIPopDefinitionEnum;

BraveRushManager::BraveRushManager()
    : RaceEvent({.ActivityID = 66,
                 .ActivityName = "brave_rush",
                 .IconType = home::enIconType::enBraveRush,
                 .HotfixGroups = {"braverush", "bareheads"},
                 .Page = PageOf<UICtrlBraveRushStart>(BRAVE_RUSH_START)},
                {.Table = PageOf<UICtrlBraveRushMain>(BRAVE_RUSH_MAIN),
                 .ResultPop = BRAVE_RUSH_MAIN,
                 .FromWay = core::CommonSourceAlias::BraveRush,
                 .TitleText = 916700,
                 .AreRoundsInARow = true}) {}

// ---------------------------------------------------------------- its times

void BraveRushManager::OnNewRun() {
  ++Data().personalEventLoop;
  Data().ResetMatchData();
  Data().robotConfig = Poster_BraveRush::Instance().GetRobotConfig();  // it holds until it opens anew
  Data().questState = int(BraveRushQuestState::WaitForStart);
}

bool BraveRushManager::IsAllWon() const {
  // Decide stores Completed at once, so the step is asked too: a last round that is decided but
  // not yet dealt with doesn't count as won here.
  return Data().questState == int(BraveRushQuestState::Completed) && Step() != RaceStep::Decided;
}

// Won on another phone, with a release that let the prize wait there.
void BraveRushManager::OnReady() {
  // Once the state is Completed this can't run again, so the result is set a single time, and
  // before the base class gets ready.
  if (Data().questState == int(BraveRushQuestState::WaitForClaim) && Step() != RaceStep::Decided) {
    Data().questState = int(BraveRushQuestState::Completed);
    SetResult(1, GRAND_REWARD_ID);
  }
  RaceEvent::OnReady();
}

// ---------------------------------------------------------------- reports

void BraveRushManager::ReportPage(const char* pageFrom) {
  const std::string_view from = pageFrom;
  const bool isBefore = Step() == RaceStep::Waiting, isByItself = from == "popup" || from == "guide";
  // Then the next round is reported, once this one was seen.
  const bool hasNextRound = Step() == RaceStep::Decided && HasSurvived() && Result().stage < MAX_ROUND;
  // A page that opened by itself is skipped here; one opened by a tap is still reported.
  if (isByItself && hasNextRound) return;
  Report(isBefore ? "BraveRush_Start_Show" : "BraveRush_Stage_Show",
         {{"page_from", isByItself ? "popup" : "icon"}}, isBefore ? analytics::Parameters{} : Standing());
}

void BraveRushManager::Report(const char* name, analytics::Parameters first,
                              const analytics::Parameters& last) const {
  first.emplace_back("event_loop", std::to_string(Record().OpenLoop()));
  first.emplace_back("personal_event_loop", std::to_string(Data().personalEventLoop));
  first.insert(first.end(), last.begin(), last.end());
  analytics::Report(name, first);
}

analytics::Parameters BraveRushManager::Standing() const {
  constexpr size_t kRobotsTold = 4;
  std::vector<int> scores;
  for (const RankEntry& entry : GetSortedRankings()) {
    if (!entry.isPlayer) scores.push_back(entry.score);
  }
  // Robots stand in the order of their places. The list is cut or filled with zeros to four, as
  // the format below reads four: 9, 7 and 5 give 9|7|5|0.
  scores.resize(kRobotsTold);
  // The rank has to stay last, since Decide inserts the retry count just before it.
  return {{"stage_id", std::to_string(Stage())},
          {"player_score", std::to_string(Data().playerScore)},
          {"robots_scores", engine::Format("{}|{}|{}|{}", scores[0], scores[1], scores[2], scores[3])},
          {"rank", std::to_string(PlaceOf(0))}};
}

// ---------------------------------------------------------------- the match

void BraveRushManager::Begin(int64_t now) {
  Report("BraveRush_Start");
  ++Data().retryCount;
  Data().playerScore = Data().totalPassedLevel = 0;
  Data().playerScoreTimestamp = Data().matchStartTime = Data().lastOnlineTime = now;
  Data().currentRound = Data().playerBoostMultiplier = 1;
  Data().smallRewardClaimed = false;
  Data().finishTime = now + ROUND_DURATION;
  InitRobots(now);
  // From here on Round() gives a span, so the finish time and the robots are set before it.
  Data().questState = int(BraveRushQuestState::InProgress);
  PendingMatchEntryFromStart = true;
}

// Whoever fell in begins anew.
int BraveRushManager::Stage() const {
  // Decide leaves currentRound at the round of the fall, and that number is given until the step
  // is Waiting again. Begin then stores 1.
  const bool hasFallen =
      Data().questState == int(BraveRushQuestState::WaitForRetry) && Step() == RaceStep::Waiting;
  return hasFallen ? 1 : std::clamp(Data().currentRound.Get(), 1, MAX_ROUND);
}

RaceRound BraveRushManager::Round() const {
  const bool isRunning = Data().questState == int(BraveRushQuestState::InProgress);
  // The start isn't stored for each round but counted back from its end; outside a running match
  // the span is empty.
  return isRunning ? RaceRound{Data().finishTime - ROUND_DURATION, Data().finishTime} : RaceRound{};
}

std::vector<Racer> BraveRushManager::Field() const {
  // Without robots there is no match, and then the player isn't in the field either.
  if (Data().robotInfoList.IsEmpty()) return {};
  std::vector<Racer> field{{.score = Data().playerScore}};  // who has as many points stands behind him
  for (int i = 0; i < Data().robotInfoList.Count(); ++i) {
    const BraveRushRobotInfo& robot = Data().robotInfoList[i];
    const bool isOut = robot.isEliminated;
    field.push_back({robot.score, robot.lastScoreTime, isOut ? 0 : NextScoreTime(i), isOut});
  }
  return field;
}

social::PlayerLeaderboardCellData BraveRushManager::LooksOf(int racer) const {
  // The racer must be 1 or higher, as 0 is the player, who has no entry in this list.
  const BraveRushRobotInfo& robot = Data().robotInfoList[racer - 1];
  social::PlayerLeaderboardCellData looks;
  looks.user_id = "BraveRushRobot", looks.user_name = robot.name;
  looks.avatar = robot.headIconId;
  looks.avatar_frame_id = robot.headFrameId;
  looks.name_style_id = robot.nameStyleId;
  return looks;
}

// Who falls, what the player gets, and whether he goes on, all at once; he sees it when he looks.
void BraveRushManager::Decide(const std::vector<int>& places) {
  const int round = Stage(), place = PlaceOf(0);
  // Half of those in the field go on, 4 of 8, but in the last round just the winner. HasSurvived
  // has to come to the same number.
  const size_t staying = round == MAX_ROUND ? 1 : places.size() / 2;
  // The standing is taken before anyone is marked as eliminated and before the round and its level
  // count change, so the report shows the round as it ended.
  analytics::Parameters standing = Standing();
  standing.insert(standing.end() - 1, {"retry_count", std::to_string(Data().retryCount)});
  standing.emplace_back("level_number", std::to_string(Data().totalPassedLevel));
  Report("BraveRush_Stage_Finish", {}, standing);

  for (size_t i = staying; i < places.size(); ++i) {
    // The player has no robot entry; his fall is kept in questState below.
    if (places[i] == 0) continue;
    BraveRushRobotInfo& robot = Data().robotInfoList[places[i] - 1];
    robot.isEliminated = true;
    robot.roundOfFall = round;
  }
  const bool hasSurvived = place <= int(staying);
  // Prizes are listed by round from index 0, so round 1 takes the first; whoever falls gets 0, no
  // prize.
  SetResult(place, hasSurvived ? Prizes()[size_t(round) - 1] : 0);
  if (!hasSurvived) {
    Data().questState = int(BraveRushQuestState::WaitForRetry);
  } else if (round == MAX_ROUND) {
    Data().questState = int(BraveRushQuestState::Completed);
  } else {
    Data().smallRewardClaimed = round == MAX_ROUND - 1;
    Data().currentRound = round + 1;
    // Levels are counted anew for each round, while playerScore is left alone and carries over.
    Data().totalPassedLevel = 0;
    // Rounds follow each other on a fixed grid from the match's start, however late this one is
    // decided: after round 1 the end is the start plus two durations, so round 2 began one
    // duration after the start.
    Data().finishTime = Data().matchStartTime + ROUND_DURATION * (round + 1);
  }
}

ui::IUICtrlBase* BraveRushManager::ShowPrize(int prize, std::function<void()> then) {
  constexpr int kSmallReward = 24491;
  rewards::UICommonRewardData shown{.RewardDataList = Won(), .RewardId = prize};
  if (prize == GRAND_REWARD_ID) return UICtrlBraveRushReward::OpenUI(std::move(shown), std::move(then));
  shown.TitleStrId = kSmallReward;
  return rewards::UICtrlCommonReward::OpenUI(std::move(shown), std::move(then));
}

void BraveRushManager::AddOwnScore(int score, int64_t now) {
  constexpr int kMostBoosts = 4;
  // At least 1, because the score is divided by it below.
  const int factor = std::max(1, boosters::BuffSystemManager::GetCollectMagnificationByDifficulty());
  Data().playerScore += score;
  Data().playerScoreTimestamp = Data().lastOnlineTime = now;
  ++Data().totalPassedLevel;
  // Takes the magnification out again to find the boost that the level was won with: 6 points at a
  // factor of 3 give 2, 20 points give 6 and are held at 4, and 0 points still count as 1.
  OnPlayerClearLevel(std::clamp(score / factor, 1, kMostBoosts));
}

// ---------------------------------------------------------------- for its pages

bool BraveRushManager::OnStartUIShown() {
  const bool isFirst = !Data().areRulesKnown;
  // Noted on the first call, so later calls return false; ResetMatchData doesn't clear it, so a
  // new run doesn't either.
  if (isFirst) Data().areRulesKnown = true;
  return isFirst;
}

std::vector<BraveRushManager::RankEntry> BraveRushManager::GetSortedRankings() const {
  std::vector<RankEntry> rankings;
  const std::vector<Racer> field = Field();
  // The second value is the index in robotInfoList, which is -1 for the player.
  for (int racer : Places()) rankings.push_back({racer == 0, racer - 1, field[size_t(racer)].score});
  return rankings;
}

std::vector<BraveRushManager::RankEntry> BraveRushManager::RankingsOfResult() const {
  std::vector<RankEntry> rankings = GetSortedRankings();
  for (int i = 0; i < Data().robotInfoList.Count(); ++i) {
    const BraveRushRobotInfo& robot = Data().robotInfoList[i];
    // Adds the robots that Decide eliminated in the round of this result; those that fell in
    // earlier rounds stay out.
    if (robot.isEliminated && robot.roundOfFall == Result().stage)
      rankings.push_back({false, i, robot.score});
  }
  // Stable, so on equal points whoever was already in the ranking stays ahead of the robots added
  // above.
  std::ranges::stable_sort(rankings, std::greater(), &RankEntry::score);
  return rankings;
}

bool BraveRushManager::HasSurvived() const {
  // The field halves with each stage: of 8 racers, places up to 4, 2 and 1 go on after stages 1, 2
  // and 3. It rests on the stored result, so it holds after Decide has moved currentRound on.
  return Result().place <= (TOTAL_ROBOT_COUNT + 1) >> Result().stage;
}

// With 8 alive the danger begins at rank 5, with 2 or 3 at rank 2; first place is never in it.
bool BraveRushManager::IsInDangerZone(int rank) const { return rank > std::max(1, GetAliveCount() / 2); }

}  // namespace events
