/*
 * Leads a run of the event from its opening to its payment. OnOpen resets the stored data and
 * fills the energy; won levels and time then add to it, and pop-ups invite the player to the land.
 * At the end OnSettle shows the last page or pays at once, while SettleLeaveAndClose pays and ends
 * the run by itself. Both pay through SendAllClaimableCoinRewards, and OnClose reports the reason
 * noted before. Flags and counts in Data() are stored, but s_wasReady begins anew with each start
 * of the game.
 */
#include "exploration/FogExplorationActivityManager.h"

#include "activities/EventPrize.h"
#include "app/LoadingManager.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "exploration/windows/FogExplorationWindows.h"
#include "home/GameEntryManager.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace exploration {

using core::EventDispatcher;
using core::CommonSourceAlias::FogExploration;
using engine::On;
using player::User;
using rewards::RewardManager;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kFirstLand = 1;
constexpr int kWinsForStartPage = 8;  // in a day on which the player hasn't been there
constexpr int kOverText = 20190;
constexpr auto kSettleCoinsPop = ui::UIPopDefinitionEnum::FOG_EXPLORATION_SETTLE_COINS;
constexpr int kRedDotEnergy[] = {50, 100};  // the dot comes once more at so much, then no more

}  // namespace

FogExplorationActivityManager::FogExplorationActivityManager()
    : CollectingEvent({.ActivityID = 55,
                       .ActivityName = "FogExploration",
                       .IconType = home::enIconType::enFogExploration,
                       .HotfixGroups = {"hotfixfogexplorationmapcommon", "hotfixfogexplorationmap1"}}) {
  using Self = FogExplorationActivityManager;
  // Two events lead to one handler. It only sets counters and flags to fixed values, so hearing
  // both in a row changes nothing more.
  EventDispatcher::AddListener(player::event::OnNewDay, On<&Self::OnNewDay>(this));
  EventDispatcher::AddListener(player::event::OnNewDayIngame, On<&Self::OnNewDay>(this));
}

// ---------------------------------------------------------------- its run

void FogExplorationActivityManager::OnOpen() {
  FogExplorationActivityData& data = Data();
  data.BeginLand(kFirstLand);
  data.FogExplorationVxData->TakeSettings();
  // What was kept between runs goes on top of the cap: cap 50 and 20 kept give 70. The kept part
  // is set to 0 at once, so the next run can't count it again.
  data.EnergyCount = GetEnergyNaturalCap() + data.EnergyBetweenRuns;
  data.EnergyBetweenRuns = 0;
  data.LastServerTime = Now();
  data.PopupData->ResetCycleData();
  data.AnalysisData->DurationLevelNum = data.AnalysisData->AllConsumeEnergy =
      data.AnalysisData->AllEarnEnergy = 0;
  ++data.AnalysisData->PersonalLoopNum;
  m_lastCompletedTask = 0;
  m_finishReason.clear();
  data.IsStartDue = true;
  UpdateTasks();
}

// Who has done all, and been told that the end of it waits for him alone, needn't go there again.
void FogExplorationActivityManager::OnReady() {
  static bool s_wasReady = false;  // since the game began
  const bool isLeft = Data().PopupData->HasShownTaskCompleteRetention && IsAllMapTasksCompleted();
  // exchange stands first so that it runs on each call that gets here: only the first OnReady
  // since the game began can leave this way. Who finishes later in the same sitting isn't thrown
  // out by the next OnReady.
  if (!std::exchange(s_wasReady, true) && isLeft) return SettleLeaveAndClose();
  FogExplorationPopupData& pops = Data().PopupData;
  // The icon guide takes the place of the start page, so it marks the invitation as done too. The
  // other branch leaves the flags alone: OnStartPageShown sets them once the page is there.
  if (!pops.HasShownFirstUnlockPopup && NeedsIconGuide()) {
    pops.HasShownFirstUnlockPopup = true;
    Data().IsStartDue = false;
  } else if (!pops.HasShownFirstUnlockPopup || (Data().IsStartDue && !pops.HasJoinedCurRouActivity)) {
    TryShowStartPopup();
  }
}

void FogExplorationActivityManager::TryShowStartPopup() {
  if (IsOpen() && !Land().IsEmpty())
    AutoPopUIManager::Instance().OpenUI<UICtrlFogExplorationStart>(FOG_EXPLORATION_ACTIVITY_START);
}

void FogExplorationActivityManager::OnStartPageShown() {
  FogExplorationPopupData& pops = Data().PopupData;
  pops.HasShownFirstUnlockPopup = true;
  Data().IsStartDue = false;
  // Shown at 3 wins, the page leaves the daily flag unset, so the eighth win can still bring it;
  // shown at 8 or more, it uses up the day's turn.
  if (pops.DailyCompletedLevelCount >= kWinsForStartPage) pops.HasShownDailyForcePopup = true;
}

// The page at the end lets the player go there once more. Who has seen it, and ended the game before it closed, is
// paid at once.
bool FogExplorationActivityManager::OnSettle() {
  if (m_finishReason.empty()) m_finishReason = "timeout";
  ChangeEnergyCount(0);  // on his other phone nothing grows any more
  EventDispatcher::Notify(event::OnFogExplorationActivitySettled);
  // A page that is already waiting must not be queued again, nor the coins paid before it has been
  // seen.
  if (AutoPopUIManager::Instance().HasPop(FOG_EXPLORATION_ACTIVITY_SETTLE)) return false;
  if (Data().PopupData->HasShownEndPopup || IsAllWon() || Land().IsEmpty())
    return SendAllClaimableCoinRewards(), true;
  ShowEndPage(false);
  return false;
}

void FogExplorationActivityManager::ShowEndPage(bool isAskedFor) {
  ui::AutoPopConfig page =
      AutoPopUIManager::CreateConfig<UICtrlFogExplorationFinish>(FOG_EXPLORATION_ACTIVITY_SETTLE);
  // Who has asked for it finds it once more, should the game end while he is there.
  if (!isAskedFor) page.OpenCallback = [] { Data().PopupData->HasShownEndPopup = true; };
  page.IsClickPoped = isAskedFor;
  OpenAtEnd(std::move(page));
}

bool FogExplorationActivityManager::TryShowEndFirst() {
  if (!IsSettling() || Data().PopupData->HasShownEndPopup) return false;
  ShowEndPage(true);
  return true;
}

void FogExplorationActivityManager::SettleLeaveAndClose() {
  if (State() == ActivityState::None || State() == ActivityState::OFF) return;
  // Chosen before End, while State still tells the two cases apart: ON means the player finished
  // early, otherwise the time was up. OnClose reports nothing without a reason.
  if (m_finishReason.empty()) m_finishReason = State() == ActivityState::ON ? "early_complete" : "timeout";
  SendAllClaimableCoinRewards();
  End();
}

// Paid and marked in one step: whoever asks again finds nothing there.
void FogExplorationActivityManager::SendAllClaimableCoinRewards() {
  int coins = 0;
  for (const FogExplorationItemData& item : Land().Items()) {
    if (!IsClaimable(item)) continue;
    coins += item.CoinCount();
    Data().CurMapUnlockItemId.Add(item.ItemId);
  }
  if (coins < 1) return;
  const rewards::RewardList given =
      RewardManager::Instance().SendRewardByNum(CoinItemId, coins, FogExploration, {.delay = true});
  AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(kSettleCoinsPop,
                                                                   {.RewardDataList = given});
}

void FogExplorationActivityManager::OnClose() {
  // exchange below empties the reason as it is read, so a second OnClose ends here and the run is
  // reported once.
  if (m_finishReason.empty()) return;
  Report("FogExploration_Finish",
         {{"event_state", std::exchange(m_finishReason, {})},
          {"build_id", std::to_string(GetMaxCompletedTaskId())}},
         Common::Core);
}

// ---------------------------------------------------------------- what it hears

void FogExplorationActivityManager::Tick() { GrowEnergy(); }

void FogExplorationActivityManager::OnLevelEnds(LevelEnd end) {
  if (end != LevelEnd::Won || !IsUnderWay()) return;
  FogExplorationPopupData& pops = Data().PopupData;
  ++pops.DailyCompletedLevelCount;
  ++Data().AnalysisData->DurationLevelNum;
  // At least 8 wins, not exactly 8: if the page didn't come at the eighth, the ninth tries again.
  // OnStartPageShown ends this by setting the flag, and HasClickedIconManually holds the page back
  // until the daily reset.
  const bool isDue = pops.DailyCompletedLevelCount >= kWinsForStartPage && !pops.HasShownDailyForcePopup;
  if (isDue && !pops.HasClickedIconManually) TryShowStartPopup();
}

int FogExplorationActivityManager::CollectedInLevel() {
  return State() == activities::ActivityState::ON ? WithBuffs(GetPassLevelBaseEnergy()) : 0;
}
int FogExplorationActivityManager::EnergyOfNextWin() const {
  return boosters::BuffSystemManager::GetCollectCountOfNextLevel(*this, GetPassLevelBaseEnergy()).count;
}
void FogExplorationActivityManager::OnCollected(int energy) {
  // A 0 is dropped here, though OnSettle passes 0 to ChangeEnergyCount on purpose.
  if (energy > 0) ChangeEnergyCount(energy);
}

void FogExplorationActivityManager::OnNewDay() {
  Data().PopupData->ResetDailyData();
  Data().CoinBuyEnergyData->ResetDailyData();
}

// ---------------------------------------------------------------- there and back

void FogExplorationActivityManager::GoOnFogExploration() {
  EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  // It is a part of this visit, as a small game is: home doesn't greet him again after it.
  home::GameEntryManager::Instance().EnterGame(config::LevelGroupType::enMiniGames);
  if (!Data().PopupData->HasJoinedCurRouActivity) Data().PopupData->HasJoinedCurRouActivity = true;
  app::LoadingManager::Instance().Start(app::SceneType::FogExploration, app::ENState::enFogExploration);
}

void FogExplorationActivityManager::GoOutFogExploration(std::function<void()> atHome) {
  EventDispatcher::Notify(ui::event::AutoPopFogExplorationClear);
  if (atHome) {
    // The callback travels as a pop without a window: CreateUI runs it and returns nullptr.
    AutoPopUIManager::Instance().OpenUI(
        ui::AutoPopConfig{.CreateUI = [atHome = std::move(atHome)] { return atHome(), nullptr; }});
  }
  app::LoadingManager::Instance().Start(app::SceneType::FogExploration);
}

// What was done at the end of the last visit, and not seen.
void FogExplorationActivityManager::OnLandEntered() {
  if (UpdateTasks()) EventDispatcher::Notify(event::OnRefreshFogExplorationTaskRegion);
  if (ChapterToShow() > 0) ShowChapterCompleteTaskPanel();
}

// ---------------------------------------------------------------- its icon

std::string FogExplorationActivityManager::RemainTimeString() const {
  return State() == ActivityState::SETTLE ? config::GameTable::GetStr(kOverText) : RemainTimeUIString();
}

bool FogExplorationActivityManager::NeedShowRedDot() const {
  // The count of clicks is the index of the next threshold. With 120 energy and no click, 120 >=
  // 50 shows the dot; one click moves on to 100 and it still shows; the second reaches the end of
  // the list. The size is compared first, so the index stays in range.
  const size_t clicks = size_t(m_redDotClickCount);
  return clicks < std::size(kRedDotEnergy) && GetCurEnergyCount() >= kRedDotEnergy[clicks];
}
void FogExplorationActivityManager::MarkRedDotClicked() {
  if (!NeedShowRedDot()) return;
  ++m_redDotClickCount;
  EventDispatcher::Notify(event::OnFogExplorationIconRedDotChanged);
}

bool FogExplorationActivityManager::NeedsIconGuide() const {
  // OnOpen counts PersonalLoopNum up, so 1 means the first run. GuideStep has to be below
  // GuideIcon, and OnIconGuideEnds makes them equal, which turns this false.
  return State() == ActivityState::ON && !Data().IsAlreadyInMap &&
         Data().AnalysisData->PersonalLoopNum == 1 &&
         Data().GuideData->GuideStep < int(FogExplorationGuideStep::GuideIcon);
}
void FogExplorationActivityManager::OnIconGuideEnds() {
  Data().GuideData->GuideStep = int(FogExplorationGuideStep::GuideIcon);
}

}  // namespace exploration
