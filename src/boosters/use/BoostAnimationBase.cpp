/*
 * Takes a booster from the tap that picked it up to its end. TakeUp puts it in Waiting, OnFixed
 * turns the next press into UseAt or PutAway, and UseAt hands over to the PlayAni of the kind.
 * From there the kind drives itself with m_timer, hits m_targetTiled through Apply or Start, and
 * ends with Finish. Only TakeUp leads back to Waiting, so a booster plays at most once each time
 * it is taken up.
 */
#include "boosters/use/BoostAnimationBase.h"

#include "app/device/AudiosManager.h"
#include "app/LevelRecord.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/view/TiledMapMono.h"
#include "boosters/BoosterEvents.h"
#include "boosters/BoostUseManager.h"
#include "boosters/guides/BoosterGuideManager.h"
#include "core/GameServices.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "level/LevelCamera.h"
#include "level/LevelManager.h"
#include "level/replay/ReplayWriter.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"

namespace boosters {

using board::Tiled;
using level::LevelManager;

// Sets every field anew and hides all parts, so nothing of an earlier use shows; PlayAni switches
// on the parts it needs.
void BoostAnimationBase::TakeUp(const BoostProductTableData& product, engine::Vec3 from) {
  m_product = &product;
  m_from = from;
  m_targetTiled = nullptr;
  m_state = State::Waiting;
  m_isTapOver = false;
  m_sinceTakenUp = 0;
  for (engine::Node* part : GetNode().Children()) part->SetActive(false);
}

// A press beside the board puts it away; once the finger is up, so that this touch does nothing else. The
// second of a double tap on its button doesn't.
void BoostAnimationBase::OnFixed() {
  constexpr float kBetweenTaps = 0.25f;
  const engine::PointerFrame& pointer = engine::GameInput::Frame();
  m_sinceTakenUp += engine::Time::StepLength();
  if (m_state == State::Leaving && !pointer.IsHeld) return BoostUseManager::Instance().DestroyBoostObject();
  // Presses count only after one step with the finger fully up, or the tap that took the booster
  // up could also choose a cell.
  if (!m_isTapOver) {
    m_isTapOver = !pointer.Down && !pointer.IsHeld;
    return;
  }
  if (m_state != State::Waiting || !pointer.Down || !NeedsCell()) return;
  if (BoosterGuideManager::Takes(pointer)) return;
  const engine::Camera* camera = core::GameServices::Current().Camera2D();
  const bool isOnBoard = camera && !pointer.PressCapturedByUI;
  Tiled* tiled =
      isOnBoard ? level::TiledAt(*camera, LevelManager::Instance().Map(), pointer.Position) : nullptr;
  if (tiled) return UseAt(tiled);
  // A press off the board 0.2 s after taking up is ignored as the second tap; at 0.3 s it puts the
  // booster away.
  if (m_sinceTakenUp > kBetweenTaps) PutAway();
}

void BoostAnimationBase::PutAway() {
  if (m_state == State::Waiting) m_state = State::Leaving;
}

void BoostAnimationBase::UseAt(Tiled* target) {
  if (m_state != State::Waiting) return;
  // A kind that needs no cell skips the check, so its target is not looked at here. A refused cell
  // leaves the state at Waiting, and the player can press another.
  if (NeedsCell() && !target->CheckCanUseBoost()) return RejectAt(*target);
  m_state = State::Playing;
  m_targetTiled = target;
  core::EventDispatcher::Notify(event::OnHideBoostUIMask);
  PlayAni();
}

void BoostAnimationBase::RejectAt(const Tiled& tiled) {
  constexpr char kMark[] = "CantUseBooster";
  constexpr float kMarkSeconds = 1.11f;
  board::TiledMapMono* view = LevelManager::Instance().Map().Mono();
  engine::Node* mark = view ? view->TakeEffect(kMark, tiled.LocalPosition()) : nullptr;
  if (!mark) return;
  engine::TweenPunchTurn(mark, {0, 0, 14}, 0.45f, 9, 1);
  assets::ResourcePool::Instance().Push(kMark, mark, kMarkSeconds);
}

// ---------------------------------------------------------------- the hit

bool BoostAnimationBase::Start(Crush type) {
  return board::FSM::Instance().BoostStart({.crushType = type, .CurTiled = m_targetTiled});
}

bool BoostAnimationBase::Apply(Crush type) {
  const bool isTaken = Start(type);
  if (isTaken) Spend();
  return isTaken;
}

// A free booster takes 0 from the backpack and stays out of the level record, but still counts as
// a use for the level, the replay and the user.
void BoostAnimationBase::Spend() {
  auto& backpack = rewards::BackpackManager::Instance();
  const bool isFree = backpack.FreeItemType == m_product->ItemType;
  ++LevelManager::Instance().OfLevel<BoosterUses>().counts[int(m_product->ItemType)];
  level::ReplayWriter::Instance().AddBoosterUse(m_targetTiled, m_product->ID);
  backpack.SpendDBBackpackItem(m_product->ID, isFree ? 0 : 1);
  if (!isFree) app::LevelRecord::OnBoosterSpent(m_product->ID);
  player::User::Instance().PredictBoosterNum += 1;
  core::EventDispatcher::Notify(event::OnInerBoostUsed, m_product->ID);
}

void BoostAnimationBase::Finish() { BoostUseManager::Instance().DestroyBoostObject(); }

// The timer and the tweens stop before the base takes the object back, as a pending callback holds
// this and would go on playing a booster that is over.
void BoostAnimationBase::Recycle(float delay) {
  m_timer.Stop();
  engine::KillTweens(&GetNode());
  for (engine::Node* part : GetNode().Children()) engine::KillTweens(part);
  AssetBehaviour::Recycle(delay);
}

// ---------------------------------------------------------------- for the kinds

engine::Vec3 BoostAnimationBase::At() const { return m_targetTiled->LocalPosition(); }

// Taking off the map's position turns the world position into board space, the same as At: x 5
// with the map at x 2 gives 3.
engine::Vec3 BoostAnimationBase::From() const { return m_from - LevelManager::Instance().Map().Position(); }

void BoostAnimationBase::Sound(int audioId) { app::AudiosManager::Instance().PlayOneShot(audioId); }

}  // namespace boosters
