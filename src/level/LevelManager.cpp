/*
 * Runs a level from its loading until its board is taken down. SetLevel takes the data,
 * PrepareGame builds the board from a seed or a record, and PlayGame starts a chain of play states
 * in which each step hands Then(next) on as its callback, up to EnterPlay. From then on
 * OnFixedUpdate drives it: touches queue moves, StartMoves hands them to the FSM, and the stage
 * hears of the end once the FSM has finished. Quit may be called at any time, and again.
 */
#include "level/LevelManager.h"

#include <algorithm>
#include <limits>

#include "account/returning/UserProtectManager.h"
#include "activities/TimeActivityControllerManager.h"
#include "app/LevelRecord.h"
#include "board/blockers/core/BlockerManager.h"
#include "board/falling/DropColors.h"
#include "board/falling/FallingManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/moves/MatchHelper.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/progress/BoardTotals.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "board/view/TiledMapMono.h"
#include "boosters/BoostUseManager.h"
#include "config/level/StoryLevels.h"
#include "config/RemoteConfig.h"
#include "core/DebugView.h"
#include "core/TimerManager.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "engine/draw/Camera.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "events/breakthrough/BreakThroughActivityBase.h"
#include "level/difficulty/LevelSteering.h"
#include "level/FeaturesInLevel.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelCamera.h"
#include "level/LevelLoader.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/praise/InLevelEmotionHintManager.h"
#include "level/RecordLevelData.h"
#include "level/replay/OperateDataManager.h"
#include "level/replay/ReplayWriter.h"
#include "level/statistics/CollectBlockHandler.h"
#include "level/TiledMapTouchHandler.h"
#include "minigames/house/StoryMiniGameManager.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "records/RemoteConfig.pb.h"

namespace level {

using namespace board;
using PlayState = LevelPlayState;

LevelManager::LevelManager() : m_touch(std::make_unique<TiledMapTouchHandler>(*this)) {
  SetLog(std::make_unique<OperateDataManager>());
  SetFeatures(std::make_unique<FeaturesInLevel>());
}
LevelManager::~LevelManager() = default;

// --- start ---

bool LevelManager::StartLevel(int openLevel, std::optional<int> seed) {
  // Loaded on the side, so that a level that can't be read leaves the current one as it is.
  config::LevelScriptable level;
  if (!LoadLevel(openLevel, level)) return false;
  SetLevel(std::move(level));
  if (!PrepareGame(seed)) return false;
  PlayGame();
  return true;
}

void LevelManager::SetLevel(config::LevelScriptable level) {
  // The old board goes first, as CurrentLevelScriptableData points into the m_level that is
  // replaced below.
  Quit();
  m_level = std::move(level);
  CurrentLevelScriptableData = &m_level.data;  // its first board; those of the last level are gone
  TargetDataList = m_level.GetCurMapTargetDataList(0);
  OpenLevel = m_level.OpenLevel;  // from its card on
  // Its card and its plan ask for the tries, which a story's levels leave alone.
  if (!config::IsStoryLevelNumber(OpenLevel)) player::User::Instance().CheckLastPlayingLevel();
  m_coins.ReadConfig();
  OneHitWinManager::Instance().OnStartLevel();
}

bool LevelManager::PrepareGame(std::optional<int> seed) {
  // A seed from the caller goes before the level's own, and a level with 0 there gets a random
  // one.
  const int fixed = m_level.data.randomSeed;
  return Build(seed    ? *seed
               : fixed ? fixed
                       : core::Utils::RandomRange(566, std::numeric_limits<int>::max()),
               nullptr);
}

bool LevelManager::PrepareGame(const RecordLevelData& record) { return Build(record.RandomSeed, &record); }

// Builds a new game when record is null, or else the one that was saved. False means that the
// level's data can't be played; the map is then taken down again and the loop's level steps stay
// off.
bool LevelManager::Build(int seed, const RecordLevelData* record) {
  Quit();
  ResetLevel();
  m_ofLevel.clear();
  m_remainSteps = {};
  CollectBlockHandler::Instance();  // they listen from here on
  InLevelEmotionHintManager::Instance();
  ReplayWriter::Instance();
  NewbieGuideManager::Instance().Forget();
  m_isGoingOn = false;
  m_isOver = m_isPassLevelSuccess = m_isBoosterPlaced = m_isUnlockShown = m_isStabled = false;
  ExtraMoveShouldShow = false;
  LevelContext::OnSwitchPlayState(PlayState::enPrepare);

  board::RecalculateBoardTotals(m_level.data);
  // AgainGame builds from the same m_level, so the targets have to be counted anew for each try.
  ResetTargets(m_level);
  BoardCount = int(m_level.TargetDataList.size());
  OpenLevel = m_level.OpenLevel;
  m_seed = seed;
  std::optional<LevelPlan> plan;
  const bool isStory = config::IsStoryLevelNumber(OpenLevel);
  // A new game gets a fresh plan and a saved one keeps its own, so that it goes on under the same
  // terms. A story level that is begun anew has none.
  if (!record && !isStory) {
    plan = LevelPlans::Current().Make(m_level);
  } else if (record && !record->Plan.empty()) {
    plan = record->Plan.front();
  }
  if (plan) {
    SetSteering(std::make_unique<LevelSteering>(*plan));
  } else if (board::Steered()) {
    SetSteering(nullptr);  // of the level before
  }
  const int welcome = record || isStory ? 0 : account::UserProtectManager::Instance().GetExtraSteps();
  if (welcome > 0) account::UserProtectManager::Instance().ReportProtectEvent(welcome);
  // These come on top of the level's limit when its board is created: 25 moves, 2 more by the plan
  // and 3 as a welcome make 30.
  ProtectExtraSteps = (plan ? plan->MovesMore : 0) + welcome;
  // Has to come before the colours and the board are set up, so that whatever they draw from
  // Random comes out the same for the same seed.
  Random.Seed(seed);
  Colors.Init(m_level.data);
  m_coins.Start();
  if (!isStory) activities::TimeActivityControllerManager::OnLevelBegins();
  // Comes after OnLevelBegins, so that the record has the last word on these two.
  if (record) {  // what a lost level takes from him still goes by what runs now
    SuperCardBuff = record->SuperCards;
    board::BlockerManager::Instance().SetSuperLollipop(record->HasSuperLollipop);
  }
  const auto* remote = config::RemoteConfig::Instance().Data();
  if (remote && remote->has_boosttargetsremindswitch()) {
    // The remote time is in milliseconds: 5000 becomes 5 seconds. Without the switch in the
    // configuration the map keeps the values it has.
    Map().TargetsRemind = {remote->boosttargetsremindswitch(),
                           remote->boosttargetsremindmaxremainingtargets(),
                           float(remote->boosttargetsremindnomatchtime()) / 1000};
  }
  const bool isLong = BoardCount > 1 && !MultiBoardScrollHelper::HasWall(m_level.data);
  try {
    // Who tries it again knows the way.
    if (isLong && !record && !m_isRestart && player::UserPrefs::IsFirstTry())
      MultiBoardScroll().PreparePreview();
    // A saved game opens at the board that it was left on, a new one at the first.
    OpenBoard(record ? record->UnlockMapIndex : 0, [&] {
      SetCurrentLevelLimit(m_level.data.limit + ProtectExtraSteps);
      Map().Create(record ? &record->Board : nullptr);
      if (record) GoOnFrom(*record);
    });
    MultiBoardScroll().ShowPreview();
  } catch (const std::invalid_argument& e) {
    // Only faulty level data ends up here, such as a missing board; other exceptions go on to the
    // caller.
    core::DebugView::Assert(engine::Format("level {} can't be played: {}", OpenLevel, e.what()));
    Map().OnQuit();
    return false;
  }
  // Reached only with a board that was built as a whole; Quit switches it off again.
  engine::Loop::SetLevelRuns(true);
  return true;
}

// Puts board number index in the place of the present one. What fills the map comes as a function
// because it has to run in the middle: after the old board is down and the new data and targets
// are chosen, but before the targets elsewhere, the scrolling and the camera go by the new map.
void LevelManager::OpenBoard(int index, const std::function<void()>& create) {
  QuitBoard();
  ResetBoard();
  UnlockMapIndex = index;
  CurrentLevelScriptableData = MultiBoardLevelDataUtility::GetBoardData(m_level.data, index);
  // Build catches this and reports the level as one that can't be played.
  if (!CurrentLevelScriptableData) throw std::invalid_argument("the level has no such board");
  TargetDataList = m_level.GetCurMapTargetDataList(index);
  create();
  TargetCount().ComputeTargetOnOtherMap(m_level);
  MultiBoardScroll().OnBoardCreated();
  FitBoard();
  FSM::Instance().Reset();
  SetMovingCanMatch(true);
}

void LevelManager::PlayGame() {
  // The steering isn't always a LevelSteering, and a plan from a record may bring its curve along;
  // only an empty one is filled in.
  auto* steering = dynamic_cast<LevelSteering*>(&Steering());
  if (steering && steering->Plan().Completness.empty())
    steering->SetCurve(LevelPlans::Current().Curve(steering->Plan(), m_level.RealLevelId));
  OnSwitchPlayState(PlayState::enFlyAnim);
}

bool LevelManager::AgainGame() {
  // Set only while the level is built, where it keeps the preview of a long level from being shown
  // again.
  m_isRestart = true;
  const bool isReady = PrepareGame();
  m_isRestart = false;
  if (!isReady) return false;
  PlayGame();
  return true;
}

// --- the way to the first move, and past every settled one ---

// Goes on there, unless the level was left meanwhile.
std::function<void()> LevelManager::Then(PlayState next) {
  // The session is noted when the callback is made. One that returns under another number does
  // nothing, so that a late animation can't push the next level on.
  return [this, next, session = FallingManager::Instance().Session()] {
    if (session == FallingManager::Instance().Session()) OnSwitchPlayState(next);
  };
}

void LevelManager::OnSwitchPlayState(PlayState state) {
  // The base class comes first because a case below may switch to the next state before it
  // returns.
  LevelContext::OnSwitchPlayState(state);
  switch (state) {
    case PlayState::enFlyAnim:
      return Stage().ShowTargets(Then(PlayState::enBoostTips));
    case PlayState::enBoostTips:
      return MultiBoardScroll().PlayPreview(
          Then(HasInitFalling() ? PlayState::enInitFalling : PlayState::enBoostBorn));
    case PlayState::enInitFalling:
      return FSM::Instance().StartInitFalling();
    case PlayState::enBoostBorn:
      // The first pass goes round by enBoostUnlock, whose callback comes back here; every later
      // pass goes straight on to the boosters.
      if (std::exchange(m_isUnlockShown, true)) return InitBoost();
      return OnSwitchPlayState(PlayState::enBoostUnlock);
    case PlayState::enBoostUnlock:
      return Stage().ShowBoostUnlock(Then(PlayState::enBoostBorn));
    case PlayState::enBoostStreakShow:
      return Stage().ShowStreakReward(Then(PlayState::enPlay));
    case PlayState::enPlay:
      return EnterPlay();
    case PlayState::enSkipComplete:
      core::EventDispatcher::Notify(board::event::BonusSkipped);
      m_coins.OnSkip(*this);
      FSM::Instance().OnTapSkipComplete();
      return core::EventDispatcher::Notify(board::event::OnTapSkipComplete);
    case PlayState::enQuit:
      return Quit();
    default:
      return;
  }
}

// The board begins with cells into which pieces fall.
bool LevelManager::HasInitFalling() const {
  // A level that goes on from a record had its first fall before it was saved.
  if (m_isGoingOn) return false;
  const auto& cells = Map().TiledArray();
  return CurrentLevelScriptableData->checkFalling ||
         std::any_of(cells.begin(), cells.end(), [](const auto& tiled) { return tiled->CanGoIn(); });
}

// Boosters chosen before the level come in once its move for them has been made, one after the other.
void LevelManager::InitBoost() {
  // With a boostEffectiveStep of 2, the passes after 0 and 1 used moves go straight to play and
  // the one after 2 brings the boosters in. m_isBoosterPlaced sees to it that this happens once.
  if (config::IsStoryLevelNumber(OpenLevel) || m_isBoosterPlaced ||
      CurUseStep() < CurrentLevelScriptableData->boostEffectiveStep) {
    return OnSwitchPlayState(PlayState::enPlay);
  }
  m_isBoosterPlaced = true;
  const float seconds = boosters::BoostUseManager::InitChoseBoostBeforeGame();
  if (seconds <= 0) return OnSwitchPlayState(PlayState::enBoostStreakShow);
  // The streak reward waits until the boosters have come in; Quit stops this timer.
  m_boosterTimer.Start(seconds, Then(PlayState::enBoostStreakShow));
}

void LevelManager::EnterPlay() {
  // A game that was saved with no moves left goes back to the offer of more instead of to play.
  // The flag is used up here, so later passes take the usual way.
  if (std::exchange(m_isGoingOn, false) && CurrentLevelLimit() < 1) {
    m_isStabled = true;  // long ago; the offer is recorded again
    return FSM::Instance().OfferMovesAgain();
  }
  // When the scrolling takes over, nothing below is done for the board that is being left.
  if (MultiBoardScroll().LeaveBoard()) return;
  if (!config::IsStoryLevelNumber(OpenLevel))
    boosters::BoostUseManager::SendStreakRewards();  // those that no screen has shown
  Map().FindPossibleSwitchesOtherwiseRegen();
  // Saving and telling the listeners below happen once for each build. The flag has to be set
  // before SaveLevelData, which does nothing without it.
  if (std::exchange(m_isStabled, true)) return;
  SaveLevelData();
  core::EventDispatcher::Notify(board::event::OnTiledStabled);
}

// --- every step ---

void LevelManager::OnFixedUpdate() {
  LevelManager& level = Instance();
  if (level.Map().IsDestroyed()) return;
  const float seconds = engine::Time::StepLength();
  level.Step(seconds);
  // Falling has its turn after Step, so it already sees what the moves started in this step have
  // changed.
  FallingManager::Instance().OnFixedUpdate(seconds);
}

void LevelManager::Step(float seconds) {
  // Comes before StartMoves, so that a move queued here starts in the same step.
  IsReady() ? m_touch->Update() : m_touch->ClearChooseEffect();
  StartMoves();
  // Asked again, as a move that has just started may have made the board busy.
  if (IsReady()) Map().Tick(seconds);
  FixedUpdateMono(seconds);
  // State can be settled while pieces still move, so the end waits for the FSM. m_isOver lets the
  // stage hear of it once.
  const bool isDecided = State != CurLevelState::None && FSM::Instance().IsFinished();
  if (isDecided && !std::exchange(m_isOver, true)) Stage().OnLevelEnd(State == CurLevelState::Win);
}

void LevelManager::StartMoves() {
  // The queue is emptied before the first move starts, so moves queued meanwhile wait for the next
  // step. Those that find the board busy are dropped, not kept: of two drags in one step the
  // second is lost if the first is still running.
  for (const Move& move : std::exchange(m_moves, {})) {
    if (!IsReady()) continue;
    if (move.direction == Direction::None) {
      FSM::Instance().DoubleClickStart(move.row, move.col);
    } else {
      FSM::Instance().Start(move.row, move.col, move.neighbor, move.direction);
    }
  }
}

void LevelManager::OnBeginDrag(int row, int col, Direction direction, Tiled* neighbor) {
  m_moves.push_back({row, col, direction, neighbor});
}
void LevelManager::OnDoubleClick(int row, int col) {
  // Direction::None is how StartMoves tells a double click from a drag; there is no neighbour
  // then.
  m_moves.push_back({row, col, Direction::None, nullptr});
}

// A level that has run out of them is asked for more just now: there they are poured in once the page has gone.
void LevelManager::AddPaidMoves(int count) {
  // Without a board, or once the level is won or lost, the moves are not added.
  if (Map().IsDestroyed() || State != CurLevelState::None) return;
  if (CurrentLevelLimit() < 1) {
    // The limit stays below 1 for now, and the log and AwardMoves aren't touched here either.
    PendingPreGameSteps += count;
    return;
  }
  Log().AddMoves(count);
  AwardMoves += count;
  SetCurrentLevelLimit(CurrentLevelLimit() + count);
}

// --- the end ---

void LevelManager::OnTargetCompleted() {
  IsTargetCompleted = true;
  if (auto* steering = dynamic_cast<LevelSteering*>(&Steering())) steering->OnTargetAllCollectOver();
  Colors.AllowAll();
  Colors.ClearDropSameColorInfo();
  m_coins.OnWin(*this);
}

int LevelManager::CoinsOfWinNow() const {
  // Counts the win on a copy, so that asking doesn't change m_coins and OnTargetCompleted can
  // still count it there.
  WinCoins coins = m_coins;
  coins.OnWin(*this);
  return coins.Total() + CollectCoin;
}

// Not before the boosters stand that were chosen for it: a level that goes on has none to come.
void LevelManager::SaveLevelData() {
  if (m_isStabled && !config::IsStoryLevelNumber(OpenLevel)) app::LevelRecord::SaveRecordData();
}

void LevelManager::CollectBaseBlock(int blockId) {
  CollectBlockHandler::Instance().CollectBaseBlock(blockId);
}
void LevelManager::OnKiteArrived(const Tiled& cell) {
  core::EventDispatcher::Notify(board::event::KiteArrived, cell.Guid());
}
void LevelManager::OnObstacleReached() { CollectBlockHandler::Instance().OnObstacleReached(); }

void LevelManager::OnBonusTimeState() {
  core::EventDispatcher::Notify(board::event::OnBonusTimeState, -m_coins.Base());
}

int LevelManager::DrawConvertBooster() {
  // While this event is open the answer is fixed. After it come the ids that the coins'
  // configuration lists, and the base class's own draw only if that list is empty.
  if (events::MissileRaceActivityManager::Instance().IsOpen()) return BlockerID::squareid;
  const std::vector<int>& ids = m_coins.ConvertBoosters();
  if (ids.empty()) return LevelContext::DrawConvertBooster();
  const int id = ids[size_t(RandomRange(0, int(ids.size())))];
  // In the list horizontal stands for both directions, and about half of its draws turn vertical:
  // of the two ids horizontal and squareid, each direction comes about one time in four.
  return id == BlockerID::horizontal && RandomRange(0.0f, 1.0f) > 0.5f ? int(BlockerID::vertical) : id;
}

void LevelManager::OnQuit(bool levelSuccess) {
  // A second call changes nothing, so the first answer about success stands. It is stored before
  // the switch, which takes the board down.
  if (GameState() == PlayState::enQuit) return;
  m_isPassLevelSuccess = levelSuccess;
  OnSwitchPlayState(PlayState::enQuit);
}

// Whatever still ran for the level is forgotten.
void LevelManager::Quit() {
  // Comes before the check, so the scrolling is stopped even when no board is left. SetLevel and
  // Build both call Quit, and the second call ends at the check.
  MultiBoardScroll().OnQuit();
  if (Map().IsDestroyed()) return;
  m_boosterTimer.Stop();
  QuitBoard();
  engine::Loop::SetLevelRuns(false);
}

// Takes the board down.
void LevelManager::QuitBoard() {
  // OpenBoard calls this between two boards of a level as well, so what belongs to the whole
  // level, such as the booster timer and the loop's level steps, is ended in Quit instead.
  if (Map().IsDestroyed()) return;
  m_touch->OnQuit();
  boosters::BoostUseManager::Instance().OnQuit();
  // Queued drags hold pointers to cells, so they have to go before the map does.
  m_moves.clear();
  FSM::Instance().Reset();
  StateFactory::OnQuit();
  EffectControllerFactory::OnQuit();
  Map().OnQuit();
  BlockerManager::Instance().OnQuit();
  MatchHelper::OnQuit();
  FallingManager::Instance().OnQuit();
  core::TimerManager::Instance().OnQuit();
}

// --- to be seen ---

void LevelManager::ShowIn(engine::Node* scene, engine::Camera* camera) {
  m_camera = camera;
  m_touch->SetCamera(camera);
  // The old view is destroyed at once, so that two never show the same map. Without a scene no new
  // one is made.
  if (TiledMapMono* old = Map().Mono()) old->GetNode().DestroyNow();
  if (scene) TiledMapMono::Create(scene);
}

void LevelManager::OnScreenResolutionChanged() { FitBoard(); }

void LevelManager::FitBoard() {
  if (!m_camera || Map().IsDestroyed()) return;
  int mostRows = 0;
  // For a single board mostRows stays 0, by which FitCamera knows that it may show a small board
  // larger. Otherwise the tallest board sets the size for all of them.
  for (int i = 0; i < BoardCount && BoardCount > 1; ++i) {
    const auto* board = MultiBoardLevelDataUtility::GetBoardData(m_level.data, i);
    const int rows = MultiBoardLevelDataUtility::GetEffectiveRowCount(*board);
    // A wall counts as one more row: 9 rows with a wall need room for 10.
    mostRows = std::max(mostRows, rows + MultiBoardScrollHelper::HasWall(*board));
  }
  FitCamera(*m_camera, Map(), Stage().RoomForBoard(), mostRows, MultiBoardScroll().Wall().IsBuilt(),
            config::IsStoryLevelNumber(OpenLevel) ? minigames::StoryMiniGameManager::EnlargeFactor : 1);
}

}  // namespace level
