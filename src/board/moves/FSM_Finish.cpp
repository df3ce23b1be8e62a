// What a settled move means for the level: won, lost, more moves on offer, shuffled, or simply over. And the
// end of a won level: moves that are left become special pieces, and those go off. What follows from it for the
// player stands in level/EndOfLevel.cpp.
#include "board/falling/FallingManager.h"
#include "board/flights/CollectFlights.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/moves/MatchTipsManager.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/progress/TargetsLeft.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/StoryLevels.h"

namespace board {
namespace {

constexpr int kSoundRemainStep = 44, kVibrateSubstitute = 53;
// Seconds.
constexpr float kBeforeBonus = 0.5f, kCompleteWord = 2.2f, kOutOfMoves = 1.5f, kBeforeComplete = 0.42f;
constexpr float kBetweenStars = 0.12f, kStarFlight = 0.5f, kAfterStars = 0.5f;

bool IsSkipping() { return Level().GameState() == LevelPlayState::enSkipComplete; }

// A plain piece that nothing covers for good, and to which no star flies yet.
bool CanBecomeSpecial(const Tiled& tiled) {
  const Blocker* piece = tiled.CanMoveBlocker;
  return tiled.IsValidTiled() && !Level().IsSelected(tiled) && piece &&
         piece->GetBlockType() == BlockType::BaseBlock && !tiled.TopTopBlocker() &&
         !(tiled.TopBlocker() && tiled.TopBlocker()->BlocksBonusStar());
}

// Of this colour; 0: of any.
std::vector<Tiled*> StarTargets(int color) {
  std::vector<Tiled*> tileds;
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (CanBecomeSpecial(*tiled) && (color < 1 || tiled->CanMoveBlocker->Id() == color))
      tileds.push_back(tiled.get());
  }
  return tileds;
}

// What was collected last, while it is still on its way: a penguin walks for longer than the board takes to rest.
struct LastArrival {
  float waited = 0;  // seconds
};

// They wait until those of the first colour are used up.
struct OtherStars {
  bool areLeft = false;
};

// The answer of a window, unless the level was left meanwhile.
template <class F>
auto InThisLevel(F answer) {
  return [answer, session = FallingManager::Instance().Session()](auto... args) {
    if (session == FallingManager::Instance().Session()) answer(args...);
  };
}

}  // namespace

bool FSM::IsMovesRanOut() const { return Level().CurrentLevelLimit() < 1; }

bool FSM::CheckWin() {
  if (m_isGameWin) return true;
  const LevelContext& level = Level();
  if (level.LevelType() == config::MainLevelType::CoinLevel) {
    m_isGameWin = IsMovesRanOut() && level.PendingPreGameSteps < 1;
  } else {
    m_isGameWin = level.UnlockMapIndex + 1 >= level.BoardCount && level.Map().IsAllCollected();
  }
  return m_isGameWin;
}

void FSM::OnCheckState() {
  LevelContext& level = Level();
  m_lastState = m_finishState;
  LowerTargetsToWhatIsLeft();
  if (config::IsStoryLevelNumber(level.OpenLevel) && (CheckWin() || IsMovesRanOut())) {
    level.State = CheckWin() ? CurLevelState::Win : CurLevelState::Lose;
    m_finishState = FinishState::enEnd;
    return OnSwitchFinishState();
  }
  if (CheckWin()) {
    level.State = CurLevelState::Win;
    core::EventDispatcher::Notify(event::LevelPassBeforeBonus);
    level.OnTargetCompleted();
    m_finishState = FinishState::enBonus;
    return m_timer.Start(kBeforeBonus, [this] { OnSwitchFinishState(); });
  }
  LevelStage& stage = level.Stage();
  if (level.MultiBoardScroll().IsBoardCleared()) {
    // Without moves, more are offered on the next board: it is worth them.
    m_finishState = FinishState::enEnd;
  } else if (IsMovesRanOut()) {
    level.Map().TellBlockers(&Blocker::OnBoardSettled);  // he sees what is missing before he pays for more
    if (level.PendingPreGameSteps > 0 &&
        stage.ConsumePendingPreGameSteps(InThisLevel([this] { SwitchTo(FinishState::enCheck); }))) {
      return;
    }
    if (stage.CanAddMoves()) {
      core::EventDispatcher::Notify(event::UIGameFailed);
      m_finishState = FinishState::enAddFive;
    } else {
      GameFailed();
      m_finishState = FinishState::enEnd;
    }
  } else {
    const bool isShuffled = level.Map().FindPossibleSwitchesOtherwiseRegen(false);
    m_finishState = isShuffled ? FinishState::enShuffle : FinishState::enEnd;
  }
  OnSwitchFinishState();
}

void FSM::GameFailed() {
  Level().State = CurLevelState::Lose;
  core::EventDispatcher::Notify(event::GameFailed, "target_uncomplete");
}

// --- more moves on offer ---

void FSM::OfferMovesAgain() {
  m_isStop = false;
  m_startType = StartType::enInit;
  ResetData();
  SwitchTo(FinishState::enCheck);
}

void FSM::OnAddFiveState() {
  Level().SaveLevelData();
  core::EventDispatcher::Notify(event::OnShowAddFive);
  m_timer.Start(kOutOfMoves, [this] {
    Level().Stage().OfferMoves(InThisLevel([this](bool taken) { OnAddFiveCallback(taken); }));
  });
}

void FSM::OnAddFiveCallback(bool taken) {
  if (!taken) GameFailed();
  SwitchTo(taken ? FinishState::enCheck : FinishState::enEnd);
}

// --- shuffle ---

void FSM::OnShuffleState() {
  const bool isBoost = std::exchange(m_isNeedShuffleEndCheck, false);
  AdvanceTo(isBoost ? FinishState::enDuckWaterSpread : FinishState::enEnd);
  m_shuffle = &StateFactory::Create<FSShuffle>();
  m_shuffle->Start(this);
  if (isBoost) Level().Map().Regen(true);
}

void FSM::OnShuffleEnd(bool isNeedCheckMatch) {
  if (FSShuffle* shuffle = std::exchange(m_shuffle, nullptr)) {
    shuffle->OnShuffleEnd(isNeedCheckMatch);
  } else if (m_isStop && !(isNeedCheckMatch && StartDuckCollectionStabilization())) {
    Level().Map().Tips().Start();  // shuffled after a move that came to nothing
  }
}

// --- the end of a won level ---

void FSM::OnBonusTimeState() {
  constexpr float kLongest = 3, kLook = 0.1f;
  LevelContext& level = Level();
  float& waited = level.Shared<LastArrival>().waited;
  if (waited < kLongest && IsAnythingFlying()) {
    waited += kLook;
    return m_timer.Start(kLook, [this] { OnSwitchFinishState(); });
  }
  level.OnBonusTimeState();
  AdvanceTo(FinishState::enPopupStar);
  core::EventDispatcher::Notify(event::CompleteWord);
  level.Stage().ShowCompleteWord();
  m_isCompleteWord = true;
  m_timer.Start(kCompleteWord, [this] {
    m_isCompleteWord = false;
    OnSwitchFinishState();
  });
}

void FSM::OnTapSkipComplete() {
  if (!std::exchange(m_isCompleteWord, false)) return;
  m_timer.Stop();
  OnSwitchFinishState();
}

void FSM::OnPopupStarState() {
  AdvanceTo(FinishState::enEndPreMatch);
  if (IsMovesRanOut() || IsSkipping()) return OnSwitchFinishState();
  const int color = Level().Features().FirstStarColor();
  Level().Shared<OtherStars>().areLeft = color > 0;
  m_starTargets = StarTargets(color);
  PopStar();
}

// One move becomes one special piece; the change from the first colour to the others takes one for nothing.
void FSM::PopStar() {
  LevelContext& level = Level();
  const bool isOver = IsMovesRanOut() || IsSkipping();
  if (!isOver) level.SetCurrentLevelLimit(level.CurrentLevelLimit() - 1);
  if (!isOver && m_starTargets.empty() && std::exchange(Level().Shared<OtherStars>().areLeft, false)) {
    m_starTargets = StarTargets(0);
    return PopStar();
  }
  if (isOver || m_starTargets.empty()) {
    return m_timer.Start(kAfterStars, [this] { OnSwitchFinishState(); });
  }
  auto chosen = m_starTargets.begin() + level.RandomRange(0, int(m_starTargets.size()));
  Tiled& tiled = **chosen;
  m_starTargets.erase(chosen);
  GameOverStarPop(tiled);
  m_timer.Start(kBetweenStars, [this] { PopStar(); });
}

void FSM::GameOverStarPop(Tiled& tiled) {
  Level().Stage().PlayOneShot(kSoundRemainStep);
  Level().Map().ShowStepStar(tiled);
  Level().SelectTiled(tiled);
  After(kStarFlight, [&tiled] {
    LevelContext& level = Level();
    level.DeselectTiled(tiled);
    tiled.UpdateToSpecial(level.DrawConvertBooster(),
                          {.bornEffect = BornEffect::bonestime, .playRebound = false});
    level.Stage().Vibrate(kVibrateSubstitute);
    core::EventDispatcher::Notify(event::SpecialMadeByMoveLeft, &tiled);
  });
}

// One that can't go off, under a cover for instance, is tried once.
Tiled* FSM::NextSpecialToFire() const {
  return IsSkipping() ? nullptr : Level().Map().GetCanMatchSpecialBlocker(m_fired);
}

void FSM::OnSuccessState() {
  if (NextSpecialToFire()) return SwitchTo(FinishState::enEndPreMatch);
  m_timer.Start(kBeforeComplete, [this] { OnGameComplete(); });
}

void FSM::OnGameComplete() {
  if (!IsSkipping()) Level().Stage().HideSkip();
  SwitchTo(FinishState::enEnd);
}

}  // namespace board
