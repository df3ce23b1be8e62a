/*
 * Carries a run from joining to its end: it keeps the clock, settles stages whose time is up, and
 * shows the outcome. Tick drives it through CheckRun, which hands over to OnRunLost, OnStageWon or
 * OnRunWon and otherwise lets the robots play on. Results of a stage pass through
 * ShowWithPictures, which may keep them in m_awaitsPictures for a later Tick. m_unseenWin holds a
 * won stage until its window is done, while the stage, its end time and the finished mark stand in
 * Data().
 */
#include "events/championsclash/ChampionsClashActivityManager.h"

#include "activities/achievements/AchievementManager.h"
#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "board/map/BoardEvents.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/championsclash/ChampionsClashWindows.h"
#include "events/championsclash/UICtrlChampionsClashMain.h"
#include "player/User.h"
#include "rewards/RewardManager.h"

namespace events {

using core::EventDispatcher;
using core::CommonSourceAlias::ChampionsClash;
using engine::On;
using player::User;
using rewards::RewardManager;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kFirstStageName = 23806;
constexpr int kAwaySeconds = 15;  // without a tick: the game was closed, or slept

bool IsAtHome() { return app::AppStateManager::Instance().IsMainState(); }

}  // namespace

ChampionsClashActivityManager::ChampionsClashActivityManager()
    : CollectingEvent({.ActivityID = 53,
                       .ActivityName = "champions_clash",
                       .IconType = home::enIconType::enChampionsClash,
                       .HotfixGroups = {"hotfixchampionsclash"}}) {
  EventDispatcher::AddListener(player::event::OnNewDay, On<&ChampionsClashActivityManager::OnNewDay>(this));
  EventDispatcher::AddListener(board::event::OnOperationElement,
                               On<&ChampionsClashActivityManager::OnFirstMove>(this));
}

// ---------------------------------------------------------------- its times

void ChampionsClashActivityManager::OnOpen() {
  // Raised before Report, which sends it along.
  ++Data().loop;
  // With freeLiveSend cleared, the first JoinActivity of this opening tries to give the gift
  // again.
  Data().isFinished = Data().freeLiveSend = false;
  Data().updateVersion = 1;
  Report("SorvaneShowdown_Start");
}

// Whoever comes to its level while it runs is shown it at once.
void ChampionsClashActivityManager::OnReady() {
  // Only a player exactly at the opening level is shown it here. OnStartWindowShown sets
  // firstPoped, which stops a repeat.
  if (!Data().firstPoped && User::Instance().MaxLevel == OpenLevel()) OpenChampionsClashStart("guide");
}

// Who is in a run may end it.
bool ChampionsClashActivityManager::OnSettle() {
  // After a loss the player is no longer in a run, but the result may still wait for its pictures,
  // so that holds the event open too.
  if (IsJoined() || m_awaitsPictures) return false;
  UICtrlChampionsClashStart::CloseUI();
  return true;
}

void ChampionsClashActivityManager::OnClose() {
  if (!IsJoined()) return;
  // This is the highest step, so NeedGuide then says no to every one of them.
  if (Data().clickedIcon) Data().guideStep = int(ChampionsClashGuideStep::GuideGameBanner);
  Data().isFinished = true;
  Data().Reset();
}

// ---------------------------------------------------------------- the run

bool ChampionsClashActivityManager::IsActivityRunning() const {
  return IsActivityOpenByTime() && IsJoined() && !Data().curStageSettled;
}

ChampionsClashState ChampionsClashActivityManager::GetCurState() const {
  if (!IsJoined()) return ChampionsClashState::Idle;
  // Asked before the clock: the final is won when its time is over, which would otherwise read as
  // StageFinished.
  if (GetSelfPlayer().IsWin(FinalStage)) return ChampionsClashState::WinActivity;
  return CurTime() < RoundEndTime() ? ChampionsClashState::Joined : ChampionsClashState::StageFinished;
}

double ChampionsClashActivityManager::LogicChampionRemainTime() const {
  // CheckRun keeps moving the end while the clock is held, so the full duration is shown standing
  // still.
  if (IsClockHeld()) return ChampionsClashRobotConfig::GetGlobalConfig().activity_duration_sec;
  return double(std::max<int64_t>(0, RoundEndTime() - CurTime()));
}

bool ChampionsClashActivityManager::JoinActivity(int& rewardId) {
  rewardId = 0;
  if (!IsActivityOpenByTime() || IsJoined()) return false;
  if (!Data().freeLiveSend) {
    // Marked before sending, so a second run in the same opening brings no gift, whatever came of
    // this one. rewardId stays 0 unless something was really given.
    Data().freeLiveSend = true;
    const int gift =
        config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::ChampionsClashJoinReward, 0);
    const bool isGiven = !RewardManager::Instance().SendReward(gift, ChampionsClash, {.delay = true}).empty();
    if (isGiven) rewardId = gift;
  }
  // Comes before the reports, which read the tier, the attempt and the stage from it.
  CreateChampionData();
  m_joinTime = CurTime();
  const ChampionsClashAnalysisData& analysis = Data().analysisData;
  Report("SorvaneShowdown_Signup", {{"player_tier", std::to_string(analysis.tier)},
                                    {"attempt_number", std::to_string(analysis.durationJoinedTimes)}});
  ReportRoundStart();
  EventDispatcher::Notify(event::OnChampionsClashStateChanged);
  return true;
}

void ChampionsClashActivityManager::Tick() {
  CheckRun();
  // The slot is emptied before the call, so the result runs once, and one that it stores in turn
  // isn't wiped out.
  if (m_awaitsPictures && HasPictures()) std::exchange(m_awaitsPictures, nullptr)();
}

// Gifts and lessons are read first, in so many seconds at the most.
bool ChampionsClashActivityManager::IsClockHeld() const {
  constexpr int64_t kLongest = 180;
  // Joined at second 1000 without a move on the board, the clock is held through 1179 and runs
  // from 1180. OnFirstMove clears m_joinTime and releases it sooner.
  return m_joinTime && CurTime() - *m_joinTime < kLongest;
}

// Stages that have ended while the player was away are settled one after the other.
void ChampionsClashActivityManager::CheckRun() {
  if (!User::Instance().AppTimeIsValid || !IsActivityOpenByTime() || !IsJoined() || !Data().IsValid()) return;
  // m_lastTick begins at 0, so the first pass that gets here after a start counts as an absence.
  // Later a gap of 16 seconds does, and one of 15 doesn't.
  const bool wasAway = CurTime() - std::exchange(m_lastTick, CurTime()) > kAwaySeconds;
  if (!wasAway && IsClockHeld()) {
    // Pushed on with each pass, so the stage still has its whole time when the clock is released.
    Data().curStageEndTime = CurTime() + ChampionsClashRobotConfig::GetGlobalConfig().activity_duration_sec;
    return;
  }
  bool hasWon = false;
  while (IsActivityRunning() && CurTime() >= RoundEndTime()) {
    // The robots must have played up to the end of this stage before it is settled, or their
    // scores would lack the time away.
    if (wasAway) CatchUp(RoundEndTime());
    const int stage = CurStage();
    // Read before SettleStage, which may put CurStage on to the next one.
    const ChampionsClashPair pair = GetSelfAndOtherPlayer(stage);
    if (!SettleStage()) return OnRunLost({stage, pair.self, pair.other, {}});
    // When two stages were won in one absence, the second replaces the first, and only that one is
    // shown. The next opponent is looked up after settling, when CurStage is the new stage.
    m_unseenWin = {stage, pair.self, pair.other, GetSelfAndOtherPlayer(CurStage()).other};
    hasWon = true;
  }
  // A won final leaves here, before OnStageWon could announce it as an ordinary stage.
  if (GetCurState() == ChampionsClashState::WinActivity) return OnRunWon();
  if (hasWon) OnStageWon();
  // What is left of the absence belongs to the stage that runs now.
  if (wasAway) CatchUp(CurTime());
  ExecuteRobots();
}

// ---------------------------------------------------------------- its ends

void ChampionsClashActivityManager::ShowWithPictures(std::function<void()> result) {
  if (HasPictures()) return result();
  // There is one slot, and a later result takes the place of one that waits; OnRunLost therefore
  // joins a win and a loss in a single function.
  m_awaitsPictures = std::move(result);
}

void ChampionsClashActivityManager::OnStageWon() {
  EventDispatcher::Notify(event::OnChampionsClashStateChanged);
  if (!IsAtHome()) EventDispatcher::Notify(event::OnChampionsClashStageWinInGame);
  ShowWithPictures([this] {
    OpenChampionsClashStageSettle(*m_unseenWin, [this] {
      // Cleared when the window is done rather than when it opens, so that a loss in between still
      // finds the win in OnRunLost.
      m_unseenWin.reset();
      OpenChampionsClashMain(true);
    });
  });
}

// Whoever won one and lost the next before he heard of it sees both.
void ChampionsClashActivityManager::OnRunLost(ChampionsClashStageResult lost) {
  UpdateWinRate(false);
  Data().Reset();
  m_robots.clear();
  EventDispatcher::Notify(event::OnChampionsClashStateChanged);
  if (!IsAtHome()) EventDispatcher::Notify(event::OnChampionsClashStageLoseInGame);
  auto showLost = [this, lost = std::move(lost)] {
    OpenChampionsClashStageSettle(lost, [this] {
      // OnSettle refuses while a run is on, so an event whose time ran out meanwhile is ended
      // here, after the player has seen the result. If it is still open, a new run is offered
      // instead.
      if (State() == ActivityState::SETTLE) return End();
      if (IsOpen() && !IsJoined()) OpenChampionsClashStart("popup");
    });
  };
  if (!m_unseenWin) return ShowWithPictures(std::move(showLost));
  ShowWithPictures([won = *std::exchange(m_unseenWin, std::nullopt), showLost = std::move(showLost)] {
    OpenChampionsClashStageSettle(won, showLost);
  });
}

// Until the reward is claimed, it waits there at every start. Who has the page open hears of it there, once.
void ChampionsClashActivityManager::OnRunWon() {
  const AutoPopUIManager& pops = AutoPopUIManager::Instance();
  const bool isOnItsWay =
      pops.HasPop(CHAMPIONS_CLASH_MAIN_SETTLE) || pops.HasPop(CHAMPIONS_CLASH_WIN_ACTIVITY);
  // CheckRun comes by on every pass while the final stands as won, so this has to turn true once
  // the news is out. With the page open winRateUpdated tells; without it, a pop that is already
  // queued does.
  const bool isTold = UICtrlChampionsClashMain::UICtrl() ? Data().analysisData->winRateUpdated : isOnItsWay;
  if (!IsOpen() || isTold) return;
  UpdateWinRate(true);
  EventDispatcher::Notify(event::OnChampionsClashStateChanged);
  EventDispatcher::Notify(event::OnChampionsClashFinalWinInGame);
  // Nothing about an earlier stage may turn up after the final, so the queued pop, the unseen win
  // and the waiting result are all dropped.
  AutoPopUIManager::Instance().CancelUI(CHAMPIONS_CLASH_STAGE_FINISHED);
  m_unseenWin.reset();
  m_awaitsPictures = nullptr;
  OpenChampionsClashMain(true);
}

// For the player the event is over with it, until it opens anew. Whoever was interrupted as he saw it has it already, and sees
// it once more.
void ChampionsClashActivityManager::ClaimFinalReward() {
  const auto end = [this] { End(); };
  // The reward has been given, so the window is only shown, without Offer, and the event ends when
  // it closes.
  if (Data().isFinished) {
    ui::AutoPopConfig cup = AutoPopUIManager::CreateConfig<UICtrlChampionsClashFinalReward>(
        CHAMPIONS_CLASH_WIN_ACTIVITY, rewards::UICommonRewardData{.RewardId = FinalRewardId});
    cup.MayWait = false;
    cup.CompleteCallback = end;
    return AutoPopUIManager::Instance().OpenUI(std::move(cup));
  }
  // isFinished is set on giving, but the event ends only on taking. An interruption between the
  // two leads to the branch above at the next call.
  const auto onGiven = [this] {
    AchievementManager::Instance().TryAddProgress(AchievementType::ChampionsClash);
    Data().isFinished = true;
  };
  Offer(PrizeOf<UICtrlChampionsClashFinalReward>({.popId = CHAMPIONS_CLASH_WIN_ACTIVITY,
                                                  .rewardId = FinalRewardId,
                                                  .fromWay = ChampionsClash,
                                                  .onGiven = onGiven,
                                                  .onTaken = end}));
}

// ---------------------------------------------------------------- levels

void ChampionsClashActivityManager::OnLevelEnds(LevelEnd end) {
  if (!IsLost(end)) return;
  // The pair is empty for a player who isn't in a run, and then there is nobody to stall.
  if (ChampionsClashPlayer self = GetSelfAndOtherPlayer(CurStage()).self) self.SetStall(true);
}

void ChampionsClashActivityManager::OnCollected(int score) {
  if (!IsJoined()) return TryPopDailyUI();
  // The stall ends even when the score is 0, while only a level that scored is added to the
  // analysis below.
  if (ChampionsClashPlayer self = GetSelfAndOtherPlayer(CurStage()).self) self.SetStall(false);
  if (score > 0) Data().analysisData->AddLevel(m_scores.BaseScore(), int(User::Instance().LevelTimesUse));
}

void ChampionsClashActivityManager::TryPopDailyUI() {
  const bool hasTime = State() == ActivityState::ON && RemainTime() >= 1;
  // OnStartWindowShown raises the count and OnNewDay clears it, so the window doesn't pop up here
  // if it was shown earlier that day for whatever reason.
  if (hasTime && Data().analysisData->dailyPopCount == 0) OpenChampionsClashStart("popup");
}

// ---------------------------------------------------------------- what its windows ask and tell

bool ChampionsClashActivityManager::NeedGuide(ChampionsClashGuideStep step) const {
  // Steps are done in rising order: with 2 stored, GuideFinalStage is over and GuideGameBanner,
  // which is 3, is still due.
  return State() == ActivityState::ON && Data().guideStep < int(step);
}

std::string ChampionsClashActivityManager::GetStageName(int stage) {
  // The names have consecutive text ids: stage 1 reads 23806 and stage 3 reads 23808. Any other
  // stage gives an empty name.
  return stage < 1 || stage > FinalStage ? "" : config::GameTable::GetStr(kFirstStageName + stage - 1);
}

void ChampionsClashActivityManager::OnStartWindowShown(const char* pageFrom) {
  // clickedIcon also takes the red point off the icon, though the window may have opened by
  // itself.
  Data().firstPoped = Data().clickedIcon = true;
  ++Data().analysisData->dailyPopCount;
  Report("SorvaneShowdown_Entry_Show", {{"page_from", pageFrom}});
}

void ChampionsClashActivityManager::OnMainWindowShown() { ReportRound("SorvaneShowdown_Round_Show"); }

void ChampionsClashActivityManager::Report(const char* name,
                                           std::vector<std::pair<std::string, std::string>> values) const {
  values.emplace_back("event_loop", std::to_string(Record().OpenLoop()));
  values.emplace_back("personal_event_loop", std::to_string(Data().loop));
  analytics::Report(name, {values.begin(), values.end()});
}

void ChampionsClashActivityManager::ReportRoundStart() const {
  Report("SorvaneShowdown_Round_Start",
         {{"event_round", std::to_string(CurStage())},
          {"win_rate_coeff", engine::Format("{0:.2f}", Data().analysisData->winRate.Get())}});
}

// Whoever is out of it by now has nothing to tell.
void ChampionsClashActivityManager::ReportRound(const char* name) const {
  const int stage = CurStage();
  const ChampionsClashPair pair = GetSelfAndOtherPlayer(stage);
  if (!pair.self) return;
  Report(name, {{"event_round", std::to_string(stage)},
                {"level_number", std::to_string(Data().analysisData->durationStageCompletedLevels)},
                {"player_score", std::to_string(pair.self.GetScore(stage))},
                {"friend_score", std::to_string(pair.other.GetScore(stage))}});
}

}  // namespace events
