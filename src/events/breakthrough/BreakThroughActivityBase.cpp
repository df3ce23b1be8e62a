/*
 * Turns won levels into pieces, pieces into stages and stages into prizes, for two events that
 * share all the code and differ in two constant rows of data reached through Kind. BuildLadder
 * makes ranges of the saved count from a table; a win goes through OnLevelEnds to Add, which moves
 * the count, sends the prizes and gathers them in m_gain. Home then takes the gain with TakeGain
 * and gives it back with OnGainShown, which ends the event if it is settling or the ladder is
 * done. Wherever nobody will see a gain, DropGain lands its prizes instead.
 */
#include "events/breakthrough/BreakThroughActivityBase.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/map/TiledMap.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/breakthrough/BreakThroughWindows.h"
#include "level/LevelManager.h"
#include "level/statistics/CollectBlockHandler.h"
#include "level/statistics/LevelPassedData.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "ui/popups/PopOrder.h"

namespace events {

using config::GameTable::CakeAdventureRewardDoubleBoostTableAsset;
using config::GameTable::CakeAdventureRewardTableAsset;
using config::GameTable::MissileRaceRewardDoubleBoostTableAsset;
using config::GameTable::MissileRaceRewardTableAsset;
using level::LevelManager;
using player::User;
using rewards::RewardManager;
using enum ui::UIPopDefinitionEnum;
namespace Way = core::CommonSourceAlias;

namespace {

constexpr auto kPagePop = ui::UIPopDefinitionEnum::BREAKTHROUGH_MAIN;

// Each move that is left sets off a piece, and what lies around it.
int RedsOfMovesLeft() {
  // What counts is the smaller of moves and reds, times five: 8 moves with 3 reds on the board
  // give 15, 2 moves with 30 reds give 10.
  constexpr int kReach = 5;
  const int moves = LevelManager::Instance().CurrentLevelLimit();
  // Without moves the answer is known, and the map needn't be walked.
  if (moves < 1) return 0;
  const auto& cells = LevelManager::Instance().Map().TiledArray();
  const auto reds = std::ranges::count_if(cells, [](const auto& cell) {
    // A cell may hold no such blocker, so the pointer is tested before its Id is read.
    return cell->CanMoveBlocker && cell->CanMoveBlocker->Id() == board::BlockerID::baseredid;
  });
  return std::min(int(reds), moves) * kReach;
}

// The counts are pointers to members of User, so the same code can read and write either event's
// own fields. The lambdas reach for their singletons when they are called, not while this constant
// is being built.
const BreakThroughKind kCakeAdventure{
    .type = BreakThroughActivityType::CakeAdventure,
    .name = "cakeadventure",
    .way = Way::CakeAdventure,
    .limitedWay = Way::CakeAdventureLimited,
    .logType = "CakeAdventure",
    .reports = {"CakeAdventure_up", "cakestage_id", "CakeAdventure_IconClick", "cakeAdventure_click_from"},
    .count = &User::CakeAdventureAccumulateCount,
    .openTimes = &User::CakeAdventureOpenTimes,
    .picture = "breakthrough_cake",
    .sprite = "ui_elementoutgameicon_red",
    .title = 20320,
    .goalText = 20787,
    .mission = activities::MissionType::BreakThroughBook,
    .piecesOfLevel = [] { return level::CollectBlockHandler::Instance().PureRedCount(); },
    .piecesOfMovesLeft = &RedsOfMovesLeft,
    .ladder = &CakeAdventureRewardTableAsset,
    .boostLadder = &CakeAdventureRewardDoubleBoostTableAsset,
    .hasTasks = [] { return Poster_CakeTime::Instance().GetTimedMissionSwitch(); },
    .taskPop = CAKEADVENTURE_LIMITED_REWARD_OPEN};

// Here each move left is worth one piece, whatever lies on the board: 6 moves bring 6.
const BreakThroughKind kMissileRace{
    .type = BreakThroughActivityType::MissileRace,
    .name = "missilerace",
    .way = Way::MissileRace,
    .limitedWay = Way::MissileRaceLimited,
    .logType = "MissileRace",
    .reports = {"MissileRace_Up", "missilestage_id", "MissileRace_IconClick", "missilestage_click_from"},
    .count = &User::MissileRaceAccumulateCount,
    .openTimes = &User::MissileRaceOpenTimes,
    .picture = "breakthrough_rocket",
    .sprite = "ui_breakthrough_rocket",
    .title = 20366,
    .goalText = 20788,
    .mission = activities::MissionType::BreakThroughPlane,
    .piecesOfLevel = [] { return level::CollectBlockHandler::Instance().KiteCount(); },
    .piecesOfMovesLeft = [] { return LevelManager::Instance().CurrentLevelLimit(); },
    .ladder = &MissileRaceRewardTableAsset,
    .boostLadder = &MissileRaceRewardDoubleBoostTableAsset,
    .hasTasks = [] { return Poster_MissileRace::Instance().GetTimedMissionSwitch(); },
    .taskPop = MISSILERACE_LIMITED_REWARD_OPEN};

}  // namespace

// The number is the ActivityID, under which the flag of the page already shown is kept too. The
// task holds its saved record by reference, so each event passes its own.
CakeAdventureActivityManager::CakeAdventureActivityManager()
    : BreakThroughActivityBase(7, kCakeAdventure, CakeLimitedReward::Instance()) {}
MissileRaceActivityManager::MissileRaceActivityManager()
    : BreakThroughActivityBase(8, kMissileRace, MissileLimitedReward::Instance()) {}

// The cake is asked first and would win if both were open. Callers must be ready for null. The
// cast gives the choice a common type, as pointers to the two classes don't convert to each other.
BreakThroughActivityBase* BreakThroughActivityManager::CurActivity() {
  auto& cake = CakeAdventureActivityManager::Instance();
  auto& missile = MissileRaceActivityManager::Instance();
  return cake.IsOpen()      ? static_cast<BreakThroughActivityBase*>(&cake)
         : missile.IsOpen() ? &missile
                            : nullptr;
}

// The base class is built before Kind, so its definition reads the parameter. The task gets *this
// while the object is still unfinished; that works because its constructor only stores the
// reference.
BreakThroughActivityBase::BreakThroughActivityBase(int id, const BreakThroughKind& kind,
                                                   LimitedRewardData& task)
    : BaseTimeActivityManager({.ActivityID = id,
                               .ActivityName = kind.name,
                               .HotfixGroups = {"breakthrough"},
                               .Page = PageOf<UICtrlCakeAndMissileReward>(kPagePop)}),
      Kind(kind),
      m_task(*this, task) {
  boosters::BuffSystemManager::Instance().Register(*this);
}

// ---------------------------------------------------------------- its run

void BreakThroughActivityBase::OnOpen() {
  // A new run begins at zero pieces. The number of openings goes up instead, and tells the runs
  // apart in the reports.
  User& user = User::Instance();
  user.*Kind.count = 0;
  user.*Kind.openTimes += 1;
  // Both events use this one field, so it must be cleared for whichever opens.
  user.CakeOrMisslePassedLevel = 0;
  // A gain left from an earlier run starts at a count that no longer holds. Dropping it still
  // lands its prizes.
  DropGain();
  m_task.OnActivityOpen();
}

void BreakThroughActivityBase::OnReady() {
  // The stages are built first, so that the base's part and the strip that is notified last
  // already find them.
  BuildLadder();
  BaseTimeActivityManager::OnReady();
  core::EventDispatcher::Notify(event::OnCheckBreakThroughBannerState);
}

// The first time, to any player.
bool BreakThroughActivityBase::IsPageDue() {
  // An empty ladder holds the page back without using up its one showing, since the flag is set
  // only in OnPageShown.
  return !m_stages.empty() && !User::Instance().PeriodicActivityPopSwitch.get(Def.ActivityID);
}
void BreakThroughActivityBase::OnPageShown() {
  User::Instance().PeriodicActivityPopSwitch.Set(true, Def.ActivityID);
}

// All that was won is the player's already; it is only seen first.
bool BreakThroughActivityBase::OnSettle() {
  // The running task is ended first, whether or not a gain still has to be seen.
  m_task.OnActivitySettle();
  if (m_gain) ShowGainAtHome();
  // False while a gain waits or is on screen. OnGainShown then calls End() itself once the showing
  // is over.
  return !m_gain && !m_isShown;
}

void BreakThroughActivityBase::OnClose() {
  // The gain goes before the strip is told, because ShownCount stays at the gain's start for as
  // long as there is one.
  DropGain();
  core::EventDispatcher::Notify(event::OnCheckBreakThroughBannerState);
}

void BreakThroughActivityBase::Tick() { m_task.Tick(); }

// ---------------------------------------------------------------- the ladder

void BreakThroughActivityBase::BuildLadder() {
  // The boosted ladder needs both its feature and rows of its own; otherwise the plain one serves.
  const bool hasBoosts =
      boosters::DoubleBoostManager::Instance().IsFeatureEnabled() && !Kind.boostLadder->Rows().empty();
  const auto& table = hasBoosts ? *Kind.boostLadder : *Kind.ladder;
  // A negative reward id falls back to the first group, and can't turn into a huge index.
  const size_t group = size_t(std::max(0, GetRewardId()));
  m_stages.clear();
  int count = 0;
  for (const BreakThroughTableData& row : table.Rows()) {
    if (group >= row.RewardGroups.size()) continue;
    const BreakThroughRewardGroup& stage = row.RewardGroups[group];
    // One negative number among the four is enough to leave the row out. The running count doesn't
    // move then, so the stages around it still join without a gap.
    if (std::min({stage.IsGiftBox, stage.GiftBoxIndex, stage.AccumulateCount, stage.RewardId}) < 0) continue;
    // Stages that take 10, 20 and 30 pieces become 0 to 10, 10 to 30 and 30 to 60, where the end
    // already belongs to the next one. A box with index 0 is raised to 1, since 0 is kept for a
    // prize without a box.
    m_stages.push_back({.ID = row.ID,
                        .StartAccumulateCount = count,
                        .EndAccumulateCount = count + stage.AccumulateCount,
                        .RewardId = stage.RewardId,
                        .GiftBoxIndex = stage.IsGiftBox == 1 ? std::max(1, stage.GiftBoxIndex) : 0});
    count += stage.AccumulateCount;
  }
}

int BreakThroughActivityBase::GetAccumulateCount() const { return User::Instance().*Kind.count; }

const BreakThroughStageData* BreakThroughActivityBase::StageAt(int count) const {
  // With ends at 10, 30 and 60, a count of 9 is in the first stage and 10 in the second. The
  // pointer leads into m_stages, so it must not be kept across BuildLadder.
  const auto stage = std::ranges::find_if(
      m_stages, [count](const BreakThroughStageData& one) { return count < one.EndAccumulateCount; });
  return stage != m_stages.end() ? &*stage : m_stages.empty() ? nullptr : &m_stages.back();
}

bool BreakThroughActivityBase::IsBreakThroughStageComplete() const {
  // An empty ladder is never complete; otherwise an event without its tables would look as if it
  // were won.
  return !m_stages.empty() && GetAccumulateCount() >= m_stages.back().EndAccumulateCount;
}

bool BreakThroughActivityBase::IsLastStage() const {
  // This stays true when the ladder is finished, because StageAt then keeps giving the last stage.
  // IsNearWin rules that case out separately.
  return !m_stages.empty() && GetCurStageData() == &m_stages.back();
}

int BreakThroughActivityBase::LeftToDo() const {
  const int count = GetAccumulateCount();
  // With ends at 10, 30 and 60 and a count of 30, one stage is left.
  return int(std::ranges::count_if(
      m_stages, [count](const BreakThroughStageData& stage) { return count < stage.EndAccumulateCount; }));
}

// ---------------------------------------------------------------- levels

// Super propellers double what each level brings once more.
int BreakThroughActivityBase::WithBuffs(int pieces) const {
  // The buffs are reckoned first and their result is doubled: 5 pieces that the buffs raise to 8
  // become 16.
  const int count = boosters::BuffSystemManager::GetFinalCollectCount(*this, pieces).count;
  return board::Level().SuperCardBuff.SuperPropeller ? 2 * count : count;
}

int BreakThroughActivityBase::GetCurCollectTargetBlockCount() const {
  // This reads the level as it stands. Pieces from the moves left aren't in it; OnLevelEnds adds
  // those.
  return WithBuffs(Kind.piecesOfLevel());
}

void BreakThroughActivityBase::OnLevelEnds(LevelEnd end) {
  if (m_stages.empty()) BuildLadder();  // its pictures are still to come, and OnReady
  // A finished ladder takes no more pieces, so the count stops moving after the win that completes
  // it.
  if (end != LevelEnd::Won || !IsUnderWay() || m_stages.empty() || IsBreakThroughStageComplete()) return;
  const bool canBeShown = IsOpen();  // afterwards it may be over
  const int pieces = Kind.piecesOfLevel() + Kind.piecesOfMovesLeft();
  // This must go up before Add, which reports it with every stage that is reached.
  User::Instance().CakeOrMisslePassedLevel += 1;
  Add(WithBuffs(pieces));
  // If the event was no longer open, no pop is queued and the prizes land at once.
  canBeShown ? ShowGainAtHome() : DropGain();
}

// Pieces, prizes and where the player stands reach the disk together.
void BreakThroughActivityBase::Add(int pieces) {
  User& user = User::Instance();
  const int before = GetAccumulateCount();
  // Several wins may come before home shows them. The first one fixes the start and the rest only
  // add: from 8, wins of 5 and 7 are shown as one way from 8 to 20.
  if (!m_gain) m_gain = BreakThroughGain{.from = before};
  m_gain->pieces += pieces;
  // The new count is written before the current stage is asked for below, while the old one stays
  // in before for the loop.
  user.*Kind.count = before + pieces;
  int stages = 0;
  for (const BreakThroughStageData& stage : m_stages) {
    // A stage is paid when its end lies above the old count and not above the new one, so each is
    // paid once. With ends at 10, 30 and 60, going from 8 to 33 pays two stages; landing exactly
    // on 30 pays that one now and not with the next win.
    if (stage.EndAccumulateCount <= before || stage.EndAccumulateCount > before + pieces) continue;
    ++stages;
    const rewards::RewardList prizes =
        RewardManager::Instance().SendReward(stage.RewardId, Kind.way, {.delay = true});
    // The gain keeps the list because these prizes were sent with a delay, and Settle must name
    // them to land them.
    m_gain->prizes.insert(m_gain->prizes.end(), prizes.begin(), prizes.end());
    analytics::Report(Kind.reports.stage, {{Kind.reports.stageId, std::to_string(stage.ID)},
                                           {"personal_event_loop", std::to_string(user.*Kind.openTimes)},
                                           {"level_number", std::to_string(user.CakeOrMisslePassedLevel)}});
  }
  activities::MissionType::AddValue(Kind.mission, stages);
  // With the whole ladder the player stands above its last stage.
  const int reached = IsBreakThroughStageComplete() ? m_stages.back().ID + 1 : GetCurStageData()->ID;
  // The task is told of every win that gets here, even if no stage was passed, because it counts
  // wins too. The ID above the last stage lets it pay for that last stage as well.
  const rewards::RewardList more = m_task.OnStageReached(reached);
  m_gain->taskPrizes.insert(m_gain->taskPrizes.end(), more.begin(), more.end());
}

// A box says more than its pieces.
std::optional<level::LevelStake> BreakThroughActivityBase::AtStake(bool isOfBox) const {
  const BreakThroughStageData* stage = GetCurStageData();
  // Without stages the count is 0 and the next line returns, so stage is never null where it is
  // read below.
  const int count = stage ? GetCurCollectTargetBlockCount() : 0;
  if (count < 1 || IsAllWon()) return {};
  const bool isReached = GetAccumulateCount() + count >= stage->EndAccumulateCount;
  // For a box, the win has to fill the present stage, and that stage must have one. At 24 pieces
  // of 30, a level with 6 qualifies and one with 5 doesn't.
  if (isOfBox && !(isReached && stage->GiftBoxIndex > 0)) return {};
  return level::LevelStake{.count = count};
}

// ---------------------------------------------------------------- home

void BreakThroughActivityBase::ShowGainAtHome() const {
  ui::AutoPopConfig pop =
      ui::AutoPopUIManager::CreateConfig<UICtrlBreakThroughCollectAnimMask>(BREAKTHROUGH_BANNER_COLLECT);
  // The gain is asked for again here, since TakeGain or DropGain may have emptied it after the pop
  // was queued.
  pop.Condition = [this] { return HasGain(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

BreakThroughGain BreakThroughActivityBase::TakeGain() {
  // From here the gain is out of m_gain, and this flag alone keeps IsAllWon and OnSettle waiting.
  // Each call therefore needs its OnGainShown. Without a gain the caller gets an empty one that
  // starts at the present count.
  m_isShown = true;
  return std::exchange(m_gain, {}).value_or(BreakThroughGain{.from = GetAccumulateCount()});
}

// Nobody will see these prizes land.
void BreakThroughActivityBase::Settle(const BreakThroughGain& unseen) const {
  rewards::DelayRewardManager::Instance().Land(unseen.prizes);
  rewards::DelayRewardManager::Instance().Land(unseen.taskPrizes);
}

void BreakThroughActivityBase::DropGain() {
  // The prizes must land before the reset, as the gain holds the only list of them.
  if (m_gain) Settle(*m_gain);
  m_gain.reset();
}

void BreakThroughActivityBase::OnGainShown(BreakThroughGain unseen) {
  Settle(unseen);
  // The flag falls before End(), so that IsAllWon no longer waits for the showing.
  m_isShown = false;
  if (State() == ActivityState::SETTLE || IsBreakThroughStageComplete()) return End();
  // Asking also clears the news, so one task is announced once.
  if (!m_task.TakeNews()) return;
  auto news = ui::AutoPopUIManager::CreateConfig<UICtrlBreakThroughLimitedRewardOpen>(Kind.taskPop);
  news.MayWait = true;  // a tap may have ended the flight
  // The task can run out while its pop waits, and then there is nothing left to announce.
  news.Condition = [this] { return m_task.IsActive(); };
  ui::PutByEnd(news, m_task.GetRemainingSeconds());
  ui::AutoPopUIManager::Instance().OpenUI(std::move(news));
}

void BreakThroughActivityBase::AddUIOpenES(const char* from) const {
  const User& user = User::Instance();
  analytics::Report(Kind.reports.click, {{Kind.reports.clickFrom, from},
                                         {"personal_event_loop", std::to_string(user.*Kind.openTimes)}});
}

// ---------------------------------------------------------------- the cloud

void BreakThroughActivityBase::ApplyCount(int count) {
  // A count below zero becomes 0. Stages that the new count jumps over give no prize here; only
  // Add sends them. The gain is dropped because its start belonged to the old count.
  User::Instance().*Kind.count = std::max(0, count);
  DropGain();
  core::EventDispatcher::Notify(event::OnCheckBreakThroughBannerState);
}

// ---------------------------------------------------------------- content

std::vector<std::string> FindBreakThroughMistakes() {
  std::vector<std::string> mistakes;
  for (const BreakThroughKind* kind : {&kCakeAdventure, &kMissileRace}) {
    for (const auto* ladder : {kind->ladder, kind->boostLadder}) {
      // IDs have to run 1, 2, 3 without a gap, because Add and the timed task reckon onward from
      // an ID by adding to it. After a gap each later row is named too: 1, 2, 4, 5 reports both 4
      // and 5.
      int next = 1;
      for (const BreakThroughTableData& row : ladder->Rows()) {
        // A stage that takes nothing would begin and end at the same count, so no count could ever
        // lie inside it. A negative RewardId marks a group that BuildLadder leaves out, and its
        // zero does no harm.
        const bool isEmpty = std::ranges::any_of(row.RewardGroups, [](const auto& stage) {
          return stage.RewardId >= 0 && stage.AccumulateCount == 0;
        });
        if (row.ID != next++ || row.RewardGroups.empty() || isEmpty)
          mistakes.push_back(
              engine::Format("{}, stage {}: it has a gap, or takes nothing", kind->name, row.ID));
      }
    }
  }
  return mistakes;
}

}  // namespace events
