/*
 * Counts the wins of a run's events and turns them into cups. A win enters through
 * TryAddProgress(): it waits in a list until the server's counts have been taken over, then it is
 * added, reported and shown in popups. Cup levels aren't stored but worked out by GetCup() from
 * the total wins, so other steps in the settings change the cups at once. WarningList holds the
 * kinds with a new level that the player hasn't looked at, PopEndList those of them already
 * celebrated. OnOpen() empties all this for a new run, and OnSettle() leads through the closing
 * windows to End().
 */
#include "activities/achievements/AchievementManager.h"

#include <algorithm>

#include "activities/achievements/AchievementWindows.h"
#include "activities/Activities.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "level/windows/LevelWindowEvents.h"
#include "net/GameServerManager.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

using config::GameTable::AchievementTableAsset;
using core::EventDispatcher;
using player::User;
using ui::AutoPopUIManager;
using enum AchievementType;
using enum ui::UIPopDefinitionEnum;

constexpr int kFrames = 12;  // one for each run of a year

// ConfigLoopIndex folds the number of the run into 0 to 11: run 12 gets index 0 again, run 13
// index 1.
AchievementManager::AchievementManager()
    : TimeActivityOf({.ActivityID = 42,
                      .ActivityName = "AchievementSystem",
                      .HotfixGroups = {"achievementactivity"},
                      .NeedsReward = true,
                      .ConfigLoopIndex = [](int loop) { return loop % kFrames; }}) {
  EventDispatcher::AddListener(net::event::OnConnectedGameServer,
                               engine::On<&AchievementManager::OnConnectedGameServer>(this));
  // On a new phone no run is on before.
  EventDispatcher::AddListener(level::event::OnApplyDataEnd,
                               engine::On<&AchievementManager::OnConnectedGameServer>(this));
}

// The settings are read on demand, while the list of steps is empty. OnOpen() clears that list, so
// a new run reads them afresh. As long as it stays empty, ActivityIsOpen() is false as well.
bool AchievementManager::HaveDifficultyConfig() {
  if (Data().progressList.IsEmpty()) Poster_AchievementSystem::Instance().ReadInto(Data());
  return !Data().progressList.IsEmpty();
}

// ---------------------------------------------------------------- its run

// The frame is that of the run, however late its last points are paid for.
void AchievementManager::OnOpen() {
  Won().ClearAll();
  Data().ClearAll();
  // Set after the clearing, which would wipe it. With 1 here TryDoUpgradeLogic() has nothing to do
  // in a run that began with points.
  Data().PointData->ActivityVersion = 1;
  TakeFrame();
  ++Data().analysisData->personalLoopNum;
  // Until the server's counts for this run have come, wins go to the waiting list again.
  m_selfDataInit = false;
  HaveDifficultyConfig();
  OnConnectedGameServer();
}

void AchievementManager::TakeFrame() {
  Data().CurRewardID = GetRewardId();
  Data().CurHeadIcon = FrameOf(Data().CurRewardID);
}

// What comes down from the cloud may have been written before the run began there.
void AchievementManager::Tick() {
  // A reward id of 0 means that no frame was taken yet. The check of the run keeps the frame of a
  // new month out of the data of the old one.
  if (Data().CurRewardID == 0 && IsOfThisRun()) TakeFrame();
}

void AchievementManager::OnReady() {
  if (!ActivityIsOpen()) return;
  TryDoUpgradeLogic();
  // Cups count from the first event on that gives one. What they are good for is told once those are known, and with the
  // next run where this one is nearly over.
  constexpr int kToldFrom = 25, kDays = 7;
  const bool isLate = RemainTime() < kDays * core::TimeUtils::Day2Second;
  if (Data().IsUnlockPop || !IsOfThisRun() || User::Instance().MaxLevel < kToldFrom || isLate) return;
  ui::AutoPopConfig news = AutoPopUIManager::CreateConfig<UICtrlAchievementOpen>(ACHIEVEMENT_OPEN);
  // The mark is set as the window opens, not as it is queued: news that didn't get its turn is
  // offered again by the next OnReady().
  news.OpenCallback = [] { Data().IsUnlockPop = true; };
  AutoPopUIManager::Instance().OpenUI(std::move(news));
}

// The server isn't asked any more: what is known here counts.
bool AchievementManager::OnSettle() {
  if (!HaveDifficultyConfig()) return true;
  // Taking an empty answer ends the waiting: wins still in the list are added now. This has to
  // come before the cups are counted, as one of them may have brought the first cup.
  if (!SelfDataInit()) Take({});
  if (GetAchievementCountByLevel(1) == 0) return true;
  ui::AutoPopConfig news =
      AutoPopUIManager::CreateConfig<UICtrlAchievementOpen>(ACHIEVEMENT_CLOSE, {.isEnd = true});
  news.MayWait = false;  // until it is over, what he wins counts for the old month
  // With false returned below, the run goes on until the player has closed both windows: this one
  // leads to OnEndSeen(), and that one's callback to End().
  news.CompleteCallback = [this] { OnEndSeen(); };
  OpenAtEnd(std::move(news));
  return false;
}

// His cups, and the points that the last ones still bring.
void AchievementManager::OnEndSeen() {
  ui::AutoPopConfig wall = AutoPopUIManager::CreateConfig<UICtrlAchievementInfo>(
      ACHIEVEMENT_BASE_INFO, {.from = "achievement_close"});
  wall.MayWait = false;
  wall.CompleteCallback = [this] { End(); };
  OpenAtEnd(std::move(wall));
}

// Until the timetable has begun the next one, what is kept is of the run before.
bool AchievementManager::IsOfThisRun() const {
  // Two times belong to the same run if the timetable gives them the same loop number, so the
  // opening time needn't match the planned start.
  const auto loopAt = [this](const core::DateTime& time) { return Schedule().GetLoopNumByTime(time); };
  return State() == ActivityState::ON && loopAt(Record().OpenTime()) == loopAt(User::Instance().AppTime);
}

// ---------------------------------------------------------------- wins

void AchievementManager::TryAddProgress(AchievementType type) {
  if (!GetAchievementCfg(type)) return;
  // A win added too early could get lost, since Take() keeps the higher of two counts. With 5 on
  // the server and 0 here, an early win makes 1, and 5 replaces it; from the list it is added
  // afterwards and makes 6.
  if (!SelfDataInit()) return Won().WaitingAddDataList.Add(int(type));
  AddProgress(type);
  TellServer();
  ShowWhatIsNew();
}

void AchievementManager::AddProgress(AchievementType type) {
  // The old level must be read before the new count is stored, because GetCup() works from the
  // stored count.
  const int before = GetCup(type).level, wins = GetTotalProgress(type) + 1;
  Won().achievements.Set(int(type), wins);
  const int level = GetCup(type).level;
  if (level == before) return;
  // A kind is listed once, even after two new levels: ShowWhatIsNew() compares the lengths of the
  // two lists, and a duplicate would upset that.
  if (!IsNew(type)) Won().WarningList.Add(int(type));
  // A further level deserves its own celebration, even if the one before it was celebrated and not
  // yet looked at on the wall.
  Won().PopEndList.Remove(int(type));
  analytics::Report("Achievement_Gain", {{"countactivity_show", GetAchievementEsString(type, wins)},
                                         {"event_number", std::to_string(GetPointByIndex(type, level))}});
  TryGrantFinalStageReward();
}

void AchievementManager::ShowWhatIsNew() {
  if (!ActivityIsOpen()) return;
  ui::AutoPopConfig cup =
      AutoPopUIManager::CreateConfig<UICtrlAchievementUpgradePop>(ACHIEVEMENT_UPGRADE_TIPS);
  // PopEndList holds nothing that isn't in WarningList, so being shorter means that some new cup
  // is still to be celebrated. TakeNewCup() makes both equal.
  cup.Condition = [] { return Won().PopEndList.Count() < Won().WarningList.Count(); };
  if (cup.Condition()) AutoPopUIManager::Instance().OpenUI(std::move(cup));
  TryShowAchievementFrameCompletePop();
  TryPopPointFlyPage();
}

// ---------------------------------------------------------------- cups

const std::vector<AchievementType>& AchievementManager::AchievementShowList() {
  // Points, reports to the server and the count of cups all go through this list. A kind that is
  // left out, such as OceanTreasure, gets none of them.
  static const std::vector<AchievementType> order{AbyssalGemQuest, OneShot,        TennisDuel,
                                                  TouchdownBattle, PropellerChase, WaterRace,
                                                  ChampionsClash,  ChampionsLeague};
  return order;
}

const AchievementTableData* AchievementManager::GetAchievementCfg(AchievementType type) {
  return AchievementTableAsset.Lookup(int(type));
}

int AchievementManager::GetTotalProgress(AchievementType type) const {
  return Won().achievements.Get(int(type));
}

// Steps are the wins for each single level, not running totals. With steps 2, 3, 5 and 6 wins, 2
// and 3 are taken off: level 2, progress 1, needed 5. In a full cup progress holds the surplus
// wins and needed is 0. Without any steps the cup is full at level 0.
AchievementCup AchievementManager::GetCup(AchievementType type, int wins) const {
  const AchievementTableData* kind = GetAchievementCfg(type);
  const auto* own = kind ? Data().ActivityProgressDic.Find(kind->Name) : nullptr;
  const std::vector<int>& steps = own ? own->progressList.List() : Data().progressList.List();
  AchievementCup cup{.levels = int(steps.size())};
  while (!cup.IsFull() && wins >= steps[size_t(cup.level)]) wins -= steps[size_t(cup.level++)];
  cup.progress = wins;
  cup.needed = cup.IsFull() ? 0 : steps[size_t(cup.level)];
  return cup;
}

int AchievementManager::GetAchievementCountByLevel(int level) const {
  return int(std::ranges::count_if(AchievementShowList(),
                                   [&](AchievementType type) { return GetCup(type).level >= level; }));
}

// An event that comes but twice a run has fewer levels; its last one is as fine as any.
int AchievementManager::MetalOf(AchievementType type, int level) const {
  constexpr int kMetals = 4;
  const int levels = GetCup(type, 0).levels;
  // Rounds level * 4 / levels up, so the last level gives metal 4 and level 0 gives 0. With two
  // levels, level 1 gives (4 + 1) / 2 = 2 and level 2 gives (8 + 1) / 2 = 4. Levels beyond the
  // last count as the last, which lets callers ask for level + 1 of a full cup.
  return levels > 0 ? (std::min(level, levels) * kMetals + levels - 1) / levels : 0;
}

std::string AchievementManager::GetCupSprite(AchievementType type, int level) const {
  // The number of the enum is part of the sprite's name, as it is the key of the saved counts:
  // reordering AchievementType would mix up both.
  return engine::Format("ui_achievement_cup_{}_{}", int(type), MetalOf(type, level));
}

std::string AchievementManager::GetTrophyName(AchievementType type, int level) const {
  constexpr int kFirst = 21947;
  // Metals 1 to 4 have the texts 21947 to 21950; metal 0, no cup yet, shares the first.
  return config::GameTable::GetStr(kFirst + std::max(MetalOf(type, level) - 1, 0));
}

std::string AchievementManager::GetEventName(AchievementType type) {
  const AchievementTableData* kind = GetAchievementCfg(type);
  return kind ? config::GameTable::GetStr(kind->NameId) : "";
}

std::string AchievementManager::GetAchievementEsString(AchievementType type, int wins) {
  const AchievementTableData* kind = GetAchievementCfg(type);
  return kind ? engine::Format("{}_{}", kind->ReportName, wins) : "";
}

// ---------------------------------------------------------------- their events

ActivityManagerBase* AchievementManager::EventOf(AchievementType type) {
  const AchievementTableData* kind = GetAchievementCfg(type);
  const auto& events = ActivityList::All().Everything();
  const auto event = std::ranges::find_if(events, [kind](const ActivityManagerBase* each) {
    // A kind without a row or with ActivityID 0 matches no event, so the result is null for it.
    return kind && kind->ActivityID > 0 && each->Def.ActivityID == kind->ActivityID;
  });
  return event == events.end() ? nullptr : *event;
}

int AchievementManager::GetActivityOpenLv(AchievementType type) {
  const ActivityManagerBase* event = EventOf(type);
  return event ? event->OpenLevel() : 0;
}

// The champions league has no times: it is there for whoever has won all levels.
bool AchievementManager::IsLock(AchievementType type) {
  const User& user = User::Instance();
  if (type == ChampionsLeague) return user.InfiniteLevelTotalRound < 1;
  // A missing event is asked for first: its opening level would come back as 0, which any player
  // has reached.
  return !EventOf(type) || user.MaxLevel < GetActivityOpenLv(type);
}

// ---------------------------------------------------------------- the player's look at them

bool AchievementManager::HaveWarning() {
  // IsFirstWarning turns true with the first look at the wall. Until then there is a warning even
  // without a new cup.
  return ActivityIsOpen() && (!Won().IsFirstWarning || !Won().WarningList.IsEmpty());
}

void AchievementManager::ClearWarning() {
  Won().IsFirstWarning = true;
  Won().WarningList.Clear();
  Won().PopEndList.Clear();
  // Keeps the totals as they are at this look, so that GetSeenProgress() can later tell what has
  // been added since.
  for (AchievementType type : AchievementShowList()) Won().RecordDic.Set(int(type), GetTotalProgress(type));
  // Comes last, so that listeners who ask HaveWarning() find the lists already empty.
  EventDispatcher::Notify(event::RefreshAchievementWarning);
}

AchievementType AchievementManager::TakeNewCup() {
  AchievementType finest = Undefined;
  for (int each : Won().WarningList) {
    const AchievementType type = AchievementType(each);
    const bool isCelebrated = Won().PopEndList.Contains(each);
    // The finest is the one with the most wins in total, not the highest level: 9 wins in
    // WaterRace go before 4 in OneShot. On a tie the kind listed earlier stays. Undefined comes
    // back if all were celebrated.
    if (!isCelebrated && (finest == Undefined || GetTotalProgress(type) > GetTotalProgress(finest)))
      finest = type;
  }
  // All new kinds count as celebrated now, not just the one returned, so one popup does for
  // several cups.
  Won().PopEndList.Clear();
  for (int each : Won().WarningList) Won().PopEndList.Add(each);
  return finest;
}

}  // namespace activities
