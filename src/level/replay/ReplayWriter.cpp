/*
 * Collects a record of one level and reports it once. The constructor decides whether there is a
 * record at all; where m_record is null, the methods that add to it do nothing. Begin writes the
 * starting state of player and level, moves and items add operations, and each step that comes to
 * rest adds its gain and what the board then offers. Send adds how the level stands, takes the
 * record away and passes it on as text. m_needed carries what is still to be collected from one
 * step to the next.
 */
#include "level/replay/ReplayWriter.h"

#include <algorithm>
#include <cmath>

#include "analytics/reports/BuryingPointMgr.h"
#include "app/AppFacade.h"
#include "app/device/Platform.h"
#include "app/LevelRecord.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/PossibleMoves.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "config/level/StoryLevels.h"
#include "core/Encoding.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Screen.h"
#include "engine/base/JsonFields.h"
#include "engine/draw/Camera.h"
#include "events/ultimate/UltimateInLevel.h"
#include "home/GameEntryManager.h"
#include "level/difficulty/DifficultyPosters.h"
#include "level/difficulty/LevelSteering.h"
#include "level/RecordLevelData.h"
#include "level/windows/end/AddMovesPosters.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "records/OperationsRecord.pb.h"
#include "rewards/BackpackManager.h"
#include "ui/core/GUIManager.h"

namespace level {
namespace {

using core::EventDispatcher;
using engine::On;
using player::User;

// The constructor asks whether this event is to be reported, and Send reports under the same name.
constexpr const char* kReport = "Replay_Upload_New";

// What is told beside the record.
// clang-format off
const std::vector<std::string_view> kParameters{
    "raw_data", "game_current_level", "level_color", "game_completionrate", "lv_progress_curve", "game_attempt_time",
    "level_adjust", "lv_script_strategy", "expected_step", "leading_adjust_step", "lagging_adjust_step",
    "invalid_elimination_num", "booster_use", "booster_hammer_mallet_use", "booster_tnt_use",
    "booster_crossfirecracker_use", "booster_winnower_use", "times_use", "initiative_colorbomb_num",
    "initiative_bomb_num", "initiative_rocket_num", "initiative_firecracker_num", "automatic_colorbomb_num",
    "automatic_bomb_num", "automatic_rocket_num", "automatic_firecracker_num", "colorbombothers_combination_count",
    "bomb_firecracker_combination_count", "firecrackerself_combination_count", "rocketothers_combination_count",
    "prepositive_effect", "activity_show", "activity_rank", "skill_takeeffect", "super_colorbomb_state",
    "add_moves_times", "result_step", "result_expected_step_adj", "real_expected_step", "enrichment_strategy",
    "actual_target_step", "fail_reason"};
// clang-format on

enum class Operation {
  // The numbers go into the records as they are, so changing one changes what a record means.
  // Swaps and double taps are written bare; the others go through WithItem.
  UsePreProp = 1,
  DoubleClick = 2,
  RightMove = 3,
  UseProp = 4,
  AddFive = 5,
  DownMove = 6,
  LeftMove = 9,
  UpMove = 12,
  ActivitySendProp = 13,
  CoinCountChange = 14,
  BoostCountChange = 15
};
// UseProp with item 7 gives 40007. An item must stay below 10000, or it would run into the
// operation's digits.
constexpr int WithItem(Operation operation, int item = 0) { return int(operation) * 10000 + item; }

// By the item that brings such a piece alone.
int ItemOf(int blockerId) {
  using rewards::ItemType;
  // The tests run in this order, and a piece that passes none of them counts as SingleRocket.
  return int(board::IsSameColor(blockerId)     ? ItemType::SameColor
             : board::IsAreaBlocker(blockerId) ? ItemType::SingleBomb
             : board::IsLineBlocker(blockerId) ? ItemType::SingleLineCrush
                                               : ItemType::SingleRocket);
}
// Tells line pieces apart by their id, since ItemOf gives them all one item.
int WhichLine(int blockerId) { return board::IsLineBlocker(blockerId) ? blockerId : -1; }

Operation Between(const board::Tiled& from, const board::Tiled& to) {
  // The row is looked at first and grows downwards: (4, 4) to (5, 4) is DownMove, (4, 4) to (4, 3)
  // is LeftMove.
  if (to.Row() != from.Row()) return to.Row() > from.Row() ? Operation::DownMove : Operation::UpMove;
  return to.Col() > from.Col() ? Operation::RightMove : Operation::LeftMove;
}

float Share(int part, int all, float digits) {
  return all > 0 ? std::round(float(part) / float(all) * digits) / digits : 0;
}

// With all set it sums what the level asks for, otherwise what is still missing. A target that is
// passed counts as 0, so 5 and -2 make 5, not 3.
int Needed(bool all) {
  int count = 0;
  for (const config::TargetData& target : *LevelManager::Instance().TargetDataList) {
    count += all ? target.lvldata->count : std::max(0, target.needCollect);
  }
  return count;
}

int Now() { return core::TimeUtils::GetTotalSecondsFromAppTime(); }

}  // namespace

ReplayWriter::ReplayWriter() {
  // Interrupted levels, story levels and players whose event is not to be reported get no record
  // and no listeners, and the object stays idle.
  if (app::LevelRecord::Current().Interrupted() ||
      config::IsStoryLevelNumber(LevelManager::Instance().OpenLevel) ||
      !analytics::BuryingPointMgr::ShouldReportEvent(kReport)) {
    return;
  }
  // Made here and not in Begin, so that what comes before the board first rests, such as the seed
  // step, has a place to go.
  m_record = std::make_unique<Game::Proto::OperationsRecord>();
  EventDispatcher::AddListener(board::event::OnTiledStabled, On<&ReplayWriter::Begin>(this));
  EventDispatcher::AddListener(board::event::OneStepHasStabled, On<&ReplayWriter::OnOneStepHasStabled>(this));
  EventDispatcher::AddListener(board::event::OnNextBoardStands, On<&ReplayWriter::OnNextBoardStands>(this));
  EventDispatcher::AddListener(event::GameComplete, On<&ReplayWriter::OnGameComplete>(this));
  EventDispatcher::AddListener(board::event::GameFailed, On<&ReplayWriter::OnGameFailed>(this));
  EventDispatcher::AddListener(board::event::GameStuck, On<&ReplayWriter::OnGameStuck>(this));
}

// Runs also where the constructor returned early and added no listeners.
ReplayWriter::~ReplayWriter() {
  EventDispatcher::RemoveListener(board::event::OnTiledStabled, On<&ReplayWriter::Begin>(this));
  EventDispatcher::RemoveListener(board::event::OneStepHasStabled,
                                  On<&ReplayWriter::OnOneStepHasStabled>(this));
  EventDispatcher::RemoveListener(board::event::OnNextBoardStands,
                                  On<&ReplayWriter::OnNextBoardStands>(this));
  EventDispatcher::RemoveListener(event::GameComplete, On<&ReplayWriter::OnGameComplete>(this));
  EventDispatcher::RemoveListener(board::event::GameFailed, On<&ReplayWriter::OnGameFailed>(this));
  EventDispatcher::RemoveListener(board::event::GameStuck, On<&ReplayWriter::OnGameStuck>(this));
}

void ReplayWriter::Begin() {
  if (!m_record) return;
  using namespace rewards::BoostProductId;
  User& user = User::Instance();
  const auto countOf = [](int id) { return rewards::BackpackManager::Instance().GetBackpackItemCount(id); };
  m_record->set_reason("NotDefined");
  // OperateDataManager may have written -1 before this, for a course not yet repeated; the test
  // keeps that value.
  if (!m_record->has_seed_effective_step()) m_record->set_seed_effective_step(-2);  // no course
  const std::string account = user.QNServer_UserID;
  m_record->set_user_id(account.empty() ? "test_user_id" : account);
  const app::Platform& phone = app::Platform::Instance();
  player::UserPrefs& prefs = player::UserPrefs::Instance();
  m_record->set_app_version(phone.VersionName);
  m_record->set_user_name(prefs.CurUserName);
  m_record->set_country(phone.CurrentCountry);
  m_record->set_app_install_version_name(prefs.UserFirstLaunchVersionName(phone.VersionName));
  m_record->set_app_install_version_code(prefs.UserFirstLaunchVersionCode(phone.VersionCode));
  m_record->set_random_seed(LevelManager::Instance().Record().RandomSeed);
  m_record->set_timestamp(core::DateTime::Now().ToString("yyyy-MM-ddTHH:mm:ss"));
  // Send takes the duration from this: begun at 100 and sent at 340 gives 240 seconds.
  m_record->set_playtime(Now());
  m_record->set_level_config_version(user.LevelConfigVersion.Get());
  m_record->set_psesudo_id(user.PseudoID());
  m_record->set_level_group_type(int(home::GameEntryManager::Instance().LastGameType));
  m_record->set_super_same_color_open(user.SuperColorBombIsGetReward);
  m_record->set_start_coin_count(user.Gems);
  // What the player owns at the start; AddBoosterUse and AddBoost tell what changes later.
  m_record->set_start_hammer_mallet_count(countOf(HammerMallet));
  m_record->set_start_tnt_count(countOf(TNT));
  m_record->set_start_cross_firecracker_count(countOf(CrossFirecracker));
  m_record->set_start_winnower_count(countOf(Winnower));
  if (const auto& race = events::UltimateInLevel::Instance(); race.IsOn()) {
    m_record->set_ultimate_activity_open(true);
    m_record->set_ultimate_required_num(race.Energy().MaxCount());
    m_record->set_ultimate_current_level(user.CurrentUltimateLevel);
  }
  TellDifficulty();
  // The first step's gain is measured from this sum.
  m_needed = Needed(false);
  AddBoard();
}

// Where the level is steered: towards which curve, and by which rules.
void ReplayWriter::TellDifficulty() {
  // Another kind of steering has no plan to tell, and the fields below stay unset.
  const auto* steering = dynamic_cast<const LevelSteering*>(&LevelManager::Instance().Steering());
  if (!steering) return;
  const LevelPlan& plan = steering->Plan();
  // Assign replaces the list, so running Begin again would not double it.
  m_record->mutable_exceptstepcoms()->Assign(plan.Completness.begin(), plan.Completness.end());
  m_record->set_internalstaticfuuudatastr(
      engine::ToJson(Poster_LevelStaticInvisibleDifficulty::Instance().GetInternalStaticFuuu()).Dump());
  m_record->set_addstepsadjustowrdatastr(Poster_LevelAddStepsControl::Instance().GetddstepsAdjustOWR());
  m_record->set_first_move_check(LevelManager::Instance().Steering().IsCheckRegenCompPos());
  m_record->set_level_difficulty_config_name(plan.ControlMethod);
}

// Those that carry an item hold it in their lower digits.
void ReplayWriter::Add(const board::Tiled* at, int operation, int args) {
  // Operations of all kinds are added here, so this one test covers their callers too.
  if (!m_record) return;
  auto& item = *m_record->add_user_operation();
  // Without a cell, as for coins or added moves, row and column are written as 0.
  item.set_r(at ? at->Row() : 0);
  item.set_c(at ? at->Col() : 0);
  item.set_operation(operation);
  item.set_opargs(args);
  item.set_frame(User::Instance().Frame);
}

void ReplayWriter::AddOperation(const board::Tiled& from, const board::Tiled* to) {
  Add(&from, int(to ? Between(from, *to) : Operation::DoubleClick), -1);
}
// Five added moves are written as operation 50000 with 5 as the argument.
void ReplayWriter::AddMoves(int count) { Add(nullptr, WithItem(Operation::AddFive), count); }
void ReplayWriter::AddPreBooster(const board::Tiled& at, int blockerId) {
  // The lower digits name the item; the argument tells which line piece it is, or is -1 for other
  // pieces.
  Add(&at, WithItem(Operation::UsePreProp, ItemOf(blockerId)), WhichLine(blockerId));
}
void ReplayWriter::AddSentPiece(const board::Tiled& at, int blockerId) {
  Add(&at, WithItem(Operation::ActivitySendProp, ItemOf(blockerId)), WhichLine(blockerId));
}
void ReplayWriter::AddBoosterUse(const board::Tiled* at, int productId) {
  Add(at, WithItem(Operation::UseProp, productId), -1);
}
void ReplayWriter::AddCoin(int change) { Add(nullptr, WithItem(Operation::CoinCountChange), change); }
void ReplayWriter::CountFreeBooster() {
  if (m_record) m_record->set_adcount_free_boost(m_record->adcount_free_boost() + 1);
}
void ReplayWriter::CountADShow(std::string_view from) {
  using Record = Game::Proto::OperationsRecord;
  // Ties each name to the getter and the setter of one counter, so a new kind needs just a row
  // here.
  constexpr struct {
    std::string_view from;
    int32_t (Record::*count)() const;
    void (Record::*set)(int32_t);
  } kCounts[] = {
      {"AddSteps", &Record::adcount_add_step, &Record::set_adcount_add_step},
      {"InGameProps", &Record::adcount_ingame_props, &Record::set_adcount_ingame_props},
      {"DoubleReward_LevelCoin", &Record::adcount_double_coin, &Record::set_adcount_double_coin},
      {"DoubleReward_Diamond", &Record::adcount_double_diamond, &Record::set_adcount_double_diamond},
      {"level_prompt", &Record::adcount_level_prompt, &Record::set_adcount_level_prompt},
      {"ReplayCountInterstitialAD", &Record::adcount_interstitial, &Record::set_adcount_interstitial},
      {"ExtraMoves", &Record::adcount_extramoves, &Record::set_adcount_extramoves}};
  for (const auto& each : kCounts) {
    // unique_ptr has no ->* of its own, hence get(). A name that is not in the table raises no
    // counter.
    if (m_record && each.from == from) (m_record.get()->*each.set)((m_record.get()->*each.count)() + 1);
  }
}

void ReplayWriter::AddBoost(int itemType, int change) {
  Add(nullptr, WithItem(Operation::BoostCountChange, itemType), change);
}

// -1 stands for a course not yet followed, and a number from 1 up for the last step repeated.
void ReplayWriter::SetSeedEffectiveStep(int step) {
  if (m_record) m_record->set_seed_effective_step(step);
}
// Kept outside the record, as it belongs to the step in progress; OnOneStepHasStabled writes and
// clears it.
void ReplayWriter::SetFindMatchState(bool hasFewMoves) { m_findMatchState = hasFewMoves; }

// What the board offers now.
void ReplayWriter::AddBoard() {
  board::TiledMap& map = LevelManager::Instance().Map();
  // Begin calls this as well, so both lists hold an entry for the opening board besides those of
  // the steps.
  m_record->add_can_match_count(int(board::FindPossibleMoves(map).size()));
  m_record->add_average_connect_count(map.TiledMapAverageConnectivity());
}

// A new board may need another amount; counted anew, the difference is not taken for the next
// step's gain.
void ReplayWriter::OnNextBoardStands() { m_needed = Needed(false); }

void ReplayWriter::OnOneStepHasStabled() {
  if (!m_record) return;
  LevelManager& level = LevelManager::Instance();
  // m_needed takes the new sum while before keeps the old one. From 20 down to 14, with 40 asked
  // for in all, 6 / 40 gives 0.15.
  const int before = std::exchange(m_needed, Needed(false));
  m_record->add_target_collect_scale(Share(before - m_needed, Needed(true), 10000));
  // Read and reset in one go, so that a step reports its own count; the hint state and the changed
  // tiles below work the same way.
  m_record->add_block_destroy_count(std::exchange(level.BlockDestroyCount, 0));
  m_record->add_find_match_state(std::exchange(m_findMatchState, false));
  const int changed = std::exchange(level.OneStepChangedTileNum, 0);
  // Cells that are no part of the board are left out, or the share would come out too small.
  const auto isOfBoard = [](const auto& cell) { return cell->IsValidTiled(); };
  m_record->add_tiled_destroy_scale(
      Share(changed, int(std::ranges::count_if(level.Map().TiledArray(), isOfBoard)), 100));
  AddBoard();
}

void ReplayWriter::Send() {
  if (!m_record) return;
  LevelManager& level = LevelManager::Instance();
  User& user = User::Instance();
  m_record->set_level(level.CurrentLevelScriptable().RealLevelId);
  m_record->set_levelcomplete(int(level.State));
  m_record->set_targetremain(level.Map().GetTargetDataStr());
  m_record->set_stepsremain(level.RemainSteps());
  m_record->set_duration(Now() - m_record->playtime());
  m_record->set_step_number(level.CurrentLevelScriptable().data.limit + user.IngameBaseStepOffset);
  m_record->set_level_difficulty(int(level.Difficulty()));
  m_record->set_is_purchase_good(user.IsPurchaseGood);
  m_record->set_hotfix_success_level(user.HotfixSuccessLevel);
  m_record->set_game_play_count(player::UserPrefs::LevelPlayCount());
  m_record->set_screen_width(int(core::Utils::ScreenAdapter.ScreenRealWidth));
  m_record->set_screen_height(int(core::Utils::ScreenAdapter.ScreenRealHeight));
  m_record->set_tiledmap_yoffset(level.Map().Position().y);
  if (const engine::Camera* camera = app::AppFacade::Instance().Camera2D())
    m_record->set_camera_orthographicsize(camera->orthographicSize);
  m_record->set_ui_topsafe_distance(ui::GUIManager::Instance().UITopSafeDistance());
  // Taken out before the report, so a second Send or a late operation finds no record and does
  // nothing.
  const auto record = std::exchange(m_record, nullptr);
  // The serialized record is binary, and Base64 makes it text that fits a parameter.
  ReportLevel(kReport, kParameters, {{"raw_data", core::Base64Encode(record->SerializeAsString())}});
}

}  // namespace level
