/*
 * Runs the nest event from its opening to its last payout. Won levels come in through
 * OnCollected() as tokens, Spin() turns tokens into points on a boss, ClaimStage() pays a boss's
 * stages, and TakeNewStages() moves the island on to the number of stages paid. After the run,
 * OnSettle() and ShowWhatIsLeft() wait a while for real partners and then offer what DuePrize()
 * finds unpaid. Progress lives in the stored record behind Data(), so it outlasts a restart; only
 * the last-page flag and the waiting counter are plain members.
 */
#include "events/nest/DragonNestMgr.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "app/AppEvents.h"
#include "config/GameTable.h"
#include "core/EventDispatcher.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "events/nest/DragonNestWindows.h"
#include "events/nest/M3DragonMgr.h"
#include "events/nest/UICtrlDragonNestMain.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using config::GameTable::DragonNestBoxRewardTableAsset;
using core::EventDispatcher;
using rewards::RewardList;
using rewards::RewardManager;
using enum ui::UIPopDefinitionEnum;

static constexpr auto kSource = core::CommonSourceAlias::DragonNestReward;

DragonNestMgr::DragonNestMgr()
    : CollectingEvent({.ActivityID = 51,
                       .ActivityName = "DragonNest",
                       .IconType = home::enIconType::enDragonNest,
                       .HotfixGroups = {"dragonnest"},
                       .Page = PageOf<UICtrlDragonNestMain>(DRAGON_NEST_MAIN),
                       .LastPagePop = DRAGON_NEST_SETTLE_MAIN}) {
  core::EventDispatcher::AddListener(app::event::OnApplicationFocus,
                                     engine::On<&DragonNestMgr::OnFocus>(this));
}

// ---------------------------------------------------------------- the run

int DragonNestMgr::LoopNum() const { return Record().OpenLoop(); }

// The run number picks a row by remainder of six: run 1 takes the second row {1, 3, 5}, run 6 the
// first {1, 2, 4}, run 7 the second again. Before any run the list is empty, and
// GetBossIDBySlotID() then answers 0.
std::vector<int> DragonNestMgr::GetBossIDsByRow() const {
  static const std::vector<std::vector<int>> kRuns{{1, 2, 4}, {1, 3, 5}, {2, 3, 4},
                                                   {1, 2, 5}, {1, 3, 4}, {2, 3, 5}};
  const int run = LoopNum();
  return run < 1 ? std::vector<int>{} : kRuns[size_t(run) % kRuns.size()];
}

int DragonNestMgr::GetBossIDBySlotID(int slotID) const {
  const std::vector<int> bosses = GetBossIDsByRow();
  return slotID < 1 || slotID > int(bosses.size()) ? 0 : bosses[size_t(slotID) - 1];
}

// Bosses of taken places come first, in stored order, and the run's other bosses fill up to three.
// In run 1 with only boss 3 taken, the answer is 3, 1, 5.
std::vector<int> DragonNestMgr::GetShownBosses() const {
  std::vector<int> shown;
  for (const DragonSlotInfo& slot : Data().SlotInfos) shown.push_back(slot.BossID);
  for (const int boss : GetBossIDsByRow()) {
    const bool isThere = std::ranges::find(shown, boss) != shown.end();
    if (!isThere && shown.size() < DragonNestData::MAX_SLOT_COUNT) shown.push_back(boss);
  }
  return shown;
}

void DragonNestMgr::OnOpen() {
  // The reset has to come first, or it could wipe what the lines below store for the new run.
  Data().ResetData();
  ++Data().PersonalEventLoop;
  Data().IsNewRobotLogic = true;
  Data().SetDefaultCoinNum();
  Data().WheelConfig = Poster_DragonNest::Instance().GetWheelConfig();
  Data().RobotConfig = Poster_DragonNest::Instance().GetRobotConfigStr();
  m_hasShownLastPage = false;
  M3DragonMgr::Instance().OnNewRun();
  m_robots.OnNewRun();
}

void DragonNestMgr::OnClose() { ReportFinish(); }

void DragonNestMgr::Tick() {
  // At the end only the leftovers are handled here; the bots were brought up to date once, in
  // OnSettle().
  if (IsSettling()) return IsOpen() ? ShowWhatIsLeft() : void();
  if (!IsRunning()) return;
  m_robots.Tick();
  M3DragonMgr::Instance().Tick();
}

// ---------------------------------------------------------------- the player is told of it

// As it opens for who has just come to its level, later for who plays on without going there, and once more near its end.
void DragonNestMgr::OnReady() {
  constexpr double kNearEnd = 3 * 86400;
  const DragonNestNewUserInfo& told = *Data().NewUserInfo;
  CollectingEvent::OnReady();
  if (!IsRunning()) return;
  // Only a player whose highest level is exactly the opening level is invited at once; others are
  // left to OnLevelEnds().
  if (!told.IsAlertStartPop && player::User::Instance().MaxLevel == OpenLevel()) {
    const auto onKnown = [this] {
      Data().NewUserInfo->IsAlertStartPop = true;
      Data().NewUserInfo->RemainTimeByOpen = RemainTime();
    };
    // The flag is set when the page opens, not when it is asked for, so an invitation that never
    // appeared is tried again at the next OnReady().
    told.IsEnterMainPanel ? onKnown() : OpenStart(onKnown);  // he may have found it himself
  } else if (!told.IsAlertStartPopAgain && told.RemainTimeByOpen >= kNearEnd && RemainTime() < kNearEnd) {
    // This needs the first notice to have come with three days or more to go: first told with five
    // days left, the player is reminded once fewer than three remain.
    OpenStart([] { Data().NewUserInfo->IsAlertStartPopAgain = true; });
  }
}

void DragonNestMgr::OnLevelEnds(LevelEnd) {
  constexpr int kPatience = 5;
  DragonNestNewUserInfo& told = *Data().NewUserInfo;
  if (!IsRunning() || !told.CanStartPop || told.IsEnterMainPanel) return;
  // The sixth level end without a visit asks for the page, and so does each later one until the
  // page opens and clears CanStartPop.
  if (++told.PassLv; told.PassLv > kPatience) OpenStart();
}

// As he leaves the game, what was only counted is kept: before the cloud gets what has changed.
void DragonNestMgr::OnFocus(bool isFocused) {
  if (!isFocused && IsRunning()) m_robots.Advance();
}

void DragonNestMgr::OpenStart(std::function<void()> onShown) {
  auto start = ui::AutoPopUIManager::CreateConfig<UICtrlDragonNestStart>(DRAGON_NEST_START);
  start.Condition = [this] { return IsRunning(); };
  start.OpenCallback = [onShown = std::move(onShown)] {
    Data().NewUserInfo->CanStartPop = false;
    if (onShown) onShown();
  };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(start));
}

void DragonNestMgr::OnCollected(int count) {
  // A win without tokens stops here, so TotalPassLevel counts only wins that brought some.
  if (count < 1) return;
  Data().AddCoinNum(count);
  ++Data().NewUserInfo->TotalPassLevel;
  m_robots.OnLevelPassed();
  M3DragonMgr::Instance().GetAllGroupsRequest();
}

// ---------------------------------------------------------------- the wheel

DragonNestWheelBtnType DragonNestMgr::SpinType() const {
  // A strike goes before free spins, which stay in store until it is done.
  if (Data().CurSpinIsStrike) return DragonNestWheelBtnType::Strike;
  return Data().RemainFreeCount > 0 ? DragonNestWheelBtnType::Free : DragonNestWheelBtnType::Normal;
}

bool DragonNestMgr::CanSpin(int slotID, int multiplier) const {
  const bool isPaid = SpinType() != DragonNestWheelBtnType::Normal || Data().CoinNum >= multiplier;
  return State() == ActivityState::ON && isPaid && Data().GetSlotInfo(slotID) &&
         !Data().IsCompleteCurrentBoss(slotID);
}

// Expects CanSpin() to hold, as it takes tokens without checking the balance. Everything is stored
// before the caller gets the result to show.
DragonNestSpin DragonNestMgr::Spin(int slotID, int multiplier) {
  constexpr int kFreeSpins = 3;
  using enum DragonNestWheelBtnType;
  DragonNestData& data = Data();
  DragonNestSpin spin{.type = SpinType(), .multiplier = multiplier};
  if (spin.type != Normal) {
    // A bonus spin ignores the multiplier passed in. One won at 5 plays at 5, and so do those
    // after it, since the same value is stored again below. The lower bound covers a stored 0.
    spin.multiplier = multiplier = std::max(1, data.LastSpinMultiNum.Get());  // of the spin that has won it
  } else {
    data.CoinNum -= multiplier;
    m_robots.OnPlayerConsumedCoins(multiplier);
  }
  ++data.SpinCount;
  const bool isFirstRun = data.PersonalEventLoop == 1;  // it begins well
  // SpinCount is already raised here, so a player's very first spin gives 30 and the second 100,
  // without drawing from the pools.
  if (isFirstRun && data.SpinCount <= 2) {
    spin.result = data.SpinCount == 1 ? 30 : 100;
  } else if (spin.type == Strike) {
    spin.result = DragonNestWheel::GetStrikeResult();
  } else {
    spin.result = DragonNestWheel::GetSpinResult(PoolsOf(data), multiplier, spin.type == Free);
  }
  // A strike's result is points, not a wheel slot, so it must not be compared with the slot types
  // in the other branch.
  if (spin.type == Strike) {
    data.CurSpinIsStrike = false;
  } else {
    if (spin.type == Free) --data.RemainFreeCount;
    // Set after the decrement, and not added: landing on Free with two free spins left goes to 1
    // and then to 3, not 4.
    if (spin.result == int(DragonNestWheelSlotType::Free)) data.RemainFreeCount = kFreeSpins;
    if (spin.result == int(DragonNestWheelSlotType::Strike)) data.CurSpinIsStrike = true;
  }
  data.LastSpinResult = spin.result;
  data.LastSpinMultiNum = multiplier;
  spin.score =
      data.AddMyScore(slotID, DragonNestWheel::GetSpinScore(spin.result, multiplier, spin.type == Strike));
  // The server hears the player's new total for this boss, not the points of the spin, and only if
  // something was added.
  if (const DragonSlotInfo* slot = data.GetSlotInfo(slotID); slot && spin.score.AddScore > 0)
    M3DragonMgr::Instance().ReportProgressRequest(slot->user_id, slot->Score);
  EventDispatcher::Notify(event::OnDragonNestScoreChange);
  return spin;
}

// The stage counts from 0 and must be one of GetCanClaimStages(); at() throws on a stage that the
// boss lacks. It is marked before it is paid, so it no longer counts as claimable when the reward
// goes out.
RewardList DragonNestMgr::ClaimStage(DragonSlotInfo& slot, int stage) {
  slot.GetStageRewards.Add(stage);
  ReportStage(slot, stage);
  return RewardManager::Instance().SendReward(slot.Boss()->StageReward.at(size_t(stage)), kSource);
}

// ---------------------------------------------------------------- the island

int DragonNestMgr::BoxReward(int box) {
  const DragonNestBoxRewardTableData* row = DragonNestBoxRewardTableAsset.Lookup(box);
  return row ? row->Reward : 0;
}

// With stage 2 shown and four stages paid, it returns 3 and 4, and stage 3 opens box 1. A second
// call returns nothing until more stages are paid. ReportBox() runs before CurStageNum moves, so
// its event_level is still the old one.
std::vector<DragonNestStage> DragonNestMgr::TakeNewStages() {
  std::vector<DragonNestStage> stages;
  const int claimed = std::min(Data().GetClaimedStageCount(), MAX_STAGE_COUNT);
  for (int number = Data().CurStageNum + 1; number <= claimed; ++number) {
    DragonNestStage stage{number};
    if (number % STAGES_PER_BOX == 0) {
      stage.box = RewardManager::Instance().SendReward(BoxReward(number / STAGES_PER_BOX), kSource);
      ReportBox(number);
    }
    stages.push_back(std::move(stage));
  }
  if (!stages.empty()) Data().CurStageNum = claimed;
  return stages;
}

RewardList DragonNestMgr::TakeFinalReward() {
  // The island must have shown all nine stages, so TakeNewStages() has to come before.
  if (Data().CurStageNum < MAX_STAGE_COUNT || !IsOpen()) return {};
  RewardList prize = RewardManager::Instance().SendReward(BoxReward(FINAL_BOX), kSource);
  EndOnPage();
  return prize;
}

// ---------------------------------------------------------------- its end

bool DragonNestMgr::OnSettle() {
  // The bots' scores count towards the stages, so they are settled before DuePrize() looks. The
  // result is true only if no partner is awaited and nothing is due.
  m_robots.RefreshAllRobotsScoreForSettle();
  m_secondsAtEnd = 0;
  M3DragonMgr::Instance().HearOfPartners();
  return !IsWaitingForPartners() && !DuePrize();
}

// They may have brought a boss down after the player's last visit. The next run waits for them no longer than a day.
bool DragonNestMgr::IsWaitingForPartners() const {
  constexpr int64_t kDay = 86400;
  const auto isReal = [](const auto& slot) { return !slot->IsRobot(); };
  const int64_t asked = Data().PartnersAskedAt;
  return net::GameServer::IsThere() && std::ranges::any_of(Data().SlotInfos.List(), isReal) &&
         !M3DragonMgr::Instance().AreGroupsHeard() &&
         (asked == 0 || core::TimeUtils::GetTotalSecondsFromAppTime() - asked < kDay);
}

// The island comes once more, and then all that was reached and not taken: what the player has reached himself also
// while his partners are still to be heard.
void DragonNestMgr::ShowWhatIsLeft() {
  constexpr int kPatience = 16;
  const bool isWaiting = IsWaitingForPartners();
  if (isWaiting) {
    M3DragonMgr::Instance().Tick();
    // The day is counted from a valid clock only; a wrong start would cut the wait short or
    // stretch it.
    if (Data().PartnersAskedAt == 0 && player::User::Instance().AppTimeIsValid)
      Data().PartnersAskedAt = core::TimeUtils::GetTotalSecondsFromAppTime();
    // The first 15 calls only wait. From the 16th on, what is due already is offered although
    // partners are still missing.
    if (++m_secondsAtEnd < kPatience) return;
  }
  if (ui::AutoPopUIManager::Instance().HasPop(DRAGON_NEST_SETTLE_MAIN)) return;
  std::optional<EventPrize> prize = DuePrize();
  if (!prize) return isWaiting ? void() : End();
  // The first pass opens the island and a later one offers the prize. The flag is not stored, so
  // after a restart the island comes first again.
  if (std::exchange(m_hasShownLastPage, true)) {
    activities::Offer(*std::move(prize), [this] { return DuePrize(); });
    return;
  }
  OpenAtEnd(ui::AutoPopUIManager::CreateConfig<UICtrlDragonNestMain>(DRAGON_NEST_SETTLE_MAIN));
}

// Only lists what is due; nothing is paid or marked before onGiven runs. With stage 2 shown, two
// paid and two more claimable, reached is 4, so both stage gifts and box 1 are listed. With all
// nine shown but the big prize not taken, the list is just the final box.
std::optional<EventPrize> DragonNestMgr::DuePrize() {
  if (!IsSettling()) return {};
  RewardList all;
  const auto add = [&all](int bundle) {
    for (const auto& reward : RewardManager::Instance().GetRewardBundle(bundle)) all.push_back(reward);
  };
  int reached = Data().GetClaimedStageCount();
  for (const DragonSlotInfo& slot : Data().SlotInfos) {
    for (const int stage : slot.GetCanClaimStages()) {
      add(slot.Boss()->StageReward.at(size_t(stage)));
      ++reached;
    }
  }
  for (int number = Data().CurStageNum + 1; number <= std::min(reached, MAX_STAGE_COUNT); ++number) {
    if (number % STAGES_PER_BOX == 0) add(BoxReward(number / STAGES_PER_BOX));
  }
  const bool isGrand = reached >= MAX_STAGE_COUNT;
  if (isGrand) add(BoxReward(FINAL_BOX));
  if (all.empty()) return {};
  const auto onGiven = [this, reached, isGrand] {
    for (DragonSlotInfo& slot : Data().SlotInfos) {
      for (const int stage : slot.GetCanClaimStages()) slot.GetStageRewards.Add(stage);
    }
    Data().CurStageNum = std::min(reached, MAX_STAGE_COUNT);
    // While partners may still report, a smaller prize leaves the event open, so that stages they
    // bring later can be paid too.
    if (isGrand || !IsWaitingForPartners()) End();
  };
  EventPrize prize{
      .popId = DRAGON_NEST_SETTLE_MAIN, .rewards = std::move(all), .fromWay = kSource, .onGiven = onGiven};
  return isGrand ? PrizeOf<rewards::UICtrlCommonBoxReward>(std::move(prize))
                 : PrizeOf<rewards::UICtrlCommonRewardNew>(std::move(prize));
}

// ---------------------------------------------------------------- partners

// What a partner has done never becomes less, nor more than his boss can take.
void DragonNestMgr::OnGetAllGroupsInfo(const std::vector<std::shared_ptr<DragonNestGroupsData>>& groups) {
  for (const auto& group : groups) {
    DragonNestGroupsData* known = Data().GetGroup(group->invite_user_id);
    const int before = known ? known->progress.Get() : 0;
    const DragonSlotInfo* slot = Data().AddSlot(group);
    if (!slot || !slot->Boss()) continue;
    if (slot->IsRobot()) m_robots.Replace(slot->user_id);
    // With 500 known, a report of 300 stays 500; a report of 900 against a boss of 800 becomes
    // 800.
    group->progress = std::max(before, std::min(group->progress.Get(), slot->Boss()->Hp));
    if (known) Data().GroupsDatas.Set(Data().GroupsDatas.IndexOf(*known), group);
  }
  EventDispatcher::Notify(event::OnDragonNestSlotsUpdate);
}

}  // namespace events
