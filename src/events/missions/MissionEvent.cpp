/*
 * Runs a loop of missions from its opening to its last report. OnOpen fixes the settings and draws
 * the missions; from then on OnMissionValueAdd raises their progress, shows a toast when a target
 * is reached and may open the page. Claims come in through ClaimMissionStage, which marks the
 * stage as claimed before the derived event pays in OnClaimed. What can be claimed is worked out
 * afresh from progress and the claimed bits, so no separate state has to be kept in step. Progress
 * runs on through all stages and does not start again with each.
 */
#include "events/missions/MissionEvent.h"

#include <algorithm>
#include <cmath>

#include "activities/missions/MissionPool.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "player/User.h"

namespace events {

using player::User;

namespace {

constexpr int kMostStages = 5;  // that there are prizes for

// Handed to the toasts along with the message about a reached target.
bool CountsWhenALevelIsWon(int type) {
  using enum MissionType::Type;
  return type == FirstPassLevel || type == PassSuperDifficultLevel || type == LeftMoveSteps ||
         type == ColorBombs;
}

}  // namespace

// ---------------------------------------------------------------- a mission

const MissionConfigTableData* MissionData::Row() const {
  return config::GameTable::MissionConfigTableAsset.Lookup(id);
}
int MissionData::Type() const { return Row() ? Row()->Type : 0; }
int MissionData::GetStageTarget(int stage) const { return Row() ? Row()->GetTarget(stage) : 0; }
// Without the check of the row, a mission whose row is gone would have a target of 0 and be
// finished at every stage.
bool MissionData::IsFinish(int stage) const { return Row() && progress >= GetStageTarget(stage); }

// ---------------------------------------------------------------- its run

// What missions ask for has opened by then.
static ActivityDef AfterAllOthers(ActivityDef def) {
  def.CheckStateOrder = std::numeric_limits<int>::max();
  return def;
}

MissionEvent::MissionEvent(ActivityDef def, MissionEventDef missions)
    : BaseTimeActivityManager(AfterAllOthers(std::move(def))),
      m_missions(missions),
      m_toasts(missions.ShowToast) {
  MissionSystem::RegisterMissionSystem(*this);
  core::EventDispatcher::AddListener(event::OnMissionValueAdd,
                                     engine::On<&MissionEvent::OnMissionValueAdd>(this));
  core::EventDispatcher::AddListener(event::MistrelPoster_RemoteValueGetRefreshTimeId,
                                     engine::On<&MissionEvent::OnSettings>(this));
}

// It may have been switched on.
void MissionEvent::OnSettings(int activity) {
  if (activity == Poster_MissionSystem::Instance().Activity) TryShowIcon();
}

// One that the cloud has brought back goes on.
void MissionEvent::OnOpen() {
  MissionLoopData& loop = Loop();
  const int number = Schedule().GetLoopNumByTime(User::Instance().AppTime);
  // A number below 1 never counts as a loop already begun, so with 0 on both sides the setup still
  // runs.
  if (loop.loopNum >= 1 && loop.loopNum == number) return;
  loop.loopNum = number;
  loop.isClickedIcon = false;
  ++loop.analysisData->totalJoinNum;
  loop.analysisData->durationLevelNum = 0;
  // Kept as it is now: the player's level moves on during the loop, while the page and the reports
  // go on asking how it began.
  loop.analysisData->isRealFirstLoopJoin = IsJustCurLevelOpen();
  ResetLoop();

  const engine::Json usual = engine::Json::Parse(m_missions.Settings);
  const engine::Json settings = Poster_MissionSystem::Instance().GetJsonValue(m_missions.SettingsKey, usual);
  MissionEventConfig& config = *loop.config;
  const auto read = [&] { config.FromJson(settings); };
  // Settings that are no object, or that fail while being read, give way to the built-in ones, so
  // that the missions are not drawn from a half-read config.
  if (!settings.IsObject() || !engine::Guarded("reading the settings of missions", read))
    config.FromJson(usual);
  // Stage count and mission number are taken from this stored copy from here on, so settings that
  // change midway reach only a later loop.
  loop.config.ForceSave();
  const MissionAssignment& count = *config.mission_assignment;
  // Has to come after the config is filled, as MaxStage, the group and the gear are read from it.
  SetMissions(GenerateMissions(
      {.Group = config.mission_group,
       .A = count.A,
       .B = count.B,
       .C = count.C,
       .MaxStage = MaxStage(),
       .Gear = Poster_MissionSystem::GetMissionGear(config.mission_group, config.mission_gear.List())}));
}

bool MissionEvent::IsJustCurLevelOpen() const { return User::Instance().MaxLevel == OpenLevel(); }

// With fewer missions than there should be, no stage would be worth what it is meant to be.
bool MissionEvent::IsActivityNeedShow() const {
  const int count = Loop().config->mission_number;
  // A count of 0 hides the event too, though an empty list would match it.
  return Poster_MissionSystem::Instance().GetSwitch() && count >= 1 && int(Missions().size()) == count;
}

void MissionEvent::OnLevelEnds(LevelEnd end) {
  if (end == LevelEnd::Won && IsActivityOpenByTime() && IsActivityNeedShow())
    ++Loop().analysisData->durationLevelNum;
}

void MissionEvent::OnClose() {
  // One report for each mission and stage, with progress cut to the target: 7 against targets of
  // 3, 5 and 10 is reported as 3, 5 and 7. A mission without a row reports 0 for target, progress
  // and gear.
  for (const MissionData* mission : Missions()) {
    for (int stage = 1; stage <= MaxStage(); ++stage) {
      const int target = mission->GetStageTarget(stage);
      Report("missionsystem_mission_finish",
             {{"mission_level", std::to_string(mission->id)},
              {"mission_stage", std::to_string(stage)},
              {"mission_target", std::to_string(target)},
              {"mission_progress", std::to_string(std::min(mission->progress.Get(), target))},
              {"mission_gear", std::to_string(mission->Row() ? mission->Row()->GearID : 0)}});
    }
  }
  ReportGroup("missionsystem_finish", CurStage());
}

// ---------------------------------------------------------------- progress

void MissionEvent::OnMissionValueAdd(int type, int value) {
  const std::vector<MissionData*> missions = Missions();
  // The first mission in the list with this type takes the value.
  const auto counted = std::ranges::find(missions, type, &MissionData::Type);
  if (counted == missions.end() || !IsActivityOpenByTime() || !IsActivityNeedShow()) return;
  MissionData& mission = **counted;
  const int last = MaxStage(), before = mission.progress;
  if (mission.IsFinish(last)) return;
  // The stage is chosen by the progress before the value is added. Say the targets are 3, 5 and 10
  // and progress 2 belongs to stage 1: adding 4 stores 6, which passes the second target as well,
  // yet one toast is shown, for stage 1.
  const int stage = mission.Row()->GetStage(before, last), target = mission.GetStageTarget(stage);
  mission.lastProgress = before;
  // What goes beyond an earlier target counts towards the next one; in the last stage there is
  // nothing left to count towards.
  mission.progress = stage == last ? std::min(before + value, target) : before + value;
  if (mission.progress < target) return;
  if (IsOpen()) {
    m_toasts.Add({.icon = MissionType::GetIconPath(type),
                  .title = engine::FormatText(config::GameTable::GetStr(mission.Row()->TitleID),
                                              core::Utils::GetNumberString(target)),
                  .prizeIcon = PrizeIcon(stage),
                  .score = GetMissionStageScore(int(counted - missions.begin()), stage),
                  .progress = before,
                  .target = target},
                 CountsWhenALevelIsWon(type));
  }
  OfferPage();
}

// When a whole stage can be claimed, and for the first mission that is done at all.
void MissionEvent::OfferPage() {
  const std::vector<MissionData*> missions = Missions();
  const auto isDone = [](const MissionData* mission) { return mission->IsFinish(1); };
  // A loop that opened just as the player came to its level brings its page through IsPageDue
  // instead.
  const bool isFirst =
      !Loop().analysisData->isRealFirstLoopJoin && std::ranges::count_if(missions, isDone) == 1;
  if (IsOpen() && !IsPageShown && (isFirst || IsStageNeedAutoReward(CurStage()))) OpenPage();
}

// Its time was over before.
void MissionEvent::OnPageLeft() {
  if (IsSettling()) End();
}

// ---------------------------------------------------------------- stages

int MissionEvent::MaxStage() const { return std::min(Loop().config->mission_stage.Get(), kMostStages); }

int MissionEvent::GetStageClaimedMissionCount(int stage) const {
  return int(
      std::ranges::count_if(Missions(), [=](const auto* mission) { return mission->IsClaimed(stage); }));
}
// An empty list counts as claimed, since 0 equals 0.
bool MissionEvent::IsStageAllMissionClaimed(int stage) const {
  return GetStageClaimedMissionCount(stage) == int(Missions().size());
}

int MissionEvent::CurStage() const {
  // Stops at the last stage even when that is claimed too. With three stages, the first claimed
  // and the second in part, it gives 2; with all claimed, 3.
  int stage = 1;
  while (stage < MaxStage() && IsStageAllMissionClaimed(stage)) ++stage;
  return stage;
}

MissionState MissionEvent::StateOf(const MissionData& mission, int stage) const {
  // Comes before the look at progress: a mission may be past the target of stage 2 while stage 1
  // still has claims open, and then stage 2 stays locked.
  if (stage < 1 || stage > MaxStage() || stage > CurStage()) return MissionState::Locked;
  if (!mission.IsFinish(stage)) return MissionState::Normal;
  return mission.IsClaimed(stage) ? MissionState::Claimed : MissionState::WaitClaim;
}

bool MissionEvent::IsStageNeedAutoReward(int stage) const {
  const auto isReached = [=, this](const MissionData* mission) {
    // Rests on the order of MissionState, where Claimed follows WaitClaim.
    return StateOf(*mission, stage) >= MissionState::WaitClaim;
  };
  return std::ranges::all_of(Missions(), isReached) && !IsStageAllMissionClaimed(stage);
}

int MissionEvent::RedPointCount() {
  int waiting = 0;
  for (const MissionData* mission : Missions()) {
    for (int stage = 1; stage <= CurStage(); ++stage)
      waiting += StateOf(*mission, stage) == MissionState::WaitClaim;
  }
  // With nothing to claim, the mark for something new stays until the page has been seen in this
  // loop.
  return waiting > 0 || Loop().isClickedIcon ? waiting : kOnlyNew;
}

std::optional<MissionClaim> MissionEvent::ClaimMissionStage(int index, int stage) {
  const std::vector<MissionData*> missions = Missions();
  if (index < 0 || index >= int(missions.size())) return {};
  MissionData& mission = *missions[size_t(index)];
  // Also turns away a second claim of the same stage, so it is paid once.
  if (StateOf(mission, stage) != MissionState::WaitClaim) return {};
  // Counted before the bit is set. With four missions and three claimed, place is 3 and 3 + 1 == 4
  // makes the stage done.
  const int before = GetStageClaimedMissionCount(stage);
  // Stage 2 sets bit 2: with stage 1 claimed before, 2 becomes 6. The bit is set before OnClaimed,
  // so whatever that asks about stages includes this claim.
  mission.finishedStages = mission.finishedStages | 1 << stage;
  MissionClaim claim{
      .mission = index, .stage = stage, .place = before, .isStageDone = before + 1 == int(missions.size())};
  OnClaimed(claim);
  return claim;
}

// ---------------------------------------------------------------- reports

void MissionEvent::ReportShown(bool isTapped) const {
  // A tap is reported as "pop" even in the first loop; settling goes before both.
  const bool isFirst = !isTapped && Loop().analysisData->isRealFirstLoopJoin && !IsExplained();
  Report("missionsystem_show", {{"page_from", IsSettling() ? "finish" : isFirst ? "guide" : "pop"}});
}

void MissionEvent::ReportGroup(const char* event, int stage) const {
  std::string group, targets, progress;
  for (const MissionData* mission : Missions()) {
    // Each mission adds an id, so group is empty for the first one alone and can decide the
    // separator for all three lists.
    const char* between = group.empty() ? "" : "|";
    const int target = mission->GetStageTarget(stage);
    group += between + std::to_string(mission->id);
    targets += between + std::to_string(target);
    progress += between + std::to_string(std::min(mission->progress.Get(), target));
  }
  Report(event, {{"mission_group", group},
                 {"mission_stage", std::to_string(stage)},
                 {"mission_group_target", targets},
                 {"mission_group_progress", progress}});
}

void MissionEvent::Report(const char* event, std::vector<std::pair<std::string, std::string>> values) const {
  constexpr double kDay = 86400;
  const MissionAnalysisData& counts = *Loop().analysisData;
  const double passed = std::max(0.0, Schedule().GetPassedTimeInSeconds());
  values.emplace_back("event_loop", std::to_string(Record().OpenLoop()));
  values.emplace_back("personal_event_loop", std::to_string(counts.totalJoinNum));
  values.emplace_back("mission_system", m_missions.Number);
  values.emplace_back("level_number", std::to_string(counts.durationLevelNum));
  // Days count from 1 once time has passed: 86400 seconds are day 1, 86401 are day 2. At the very
  // start, or before it, the day is 0.
  values.emplace_back("event_day", std::to_string(int(std::ceil(passed / kDay))));
  analytics::Report(event, std::move(values));
}

}  // namespace events
