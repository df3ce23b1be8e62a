/*
 * Takes a blocker through its life on a cell, from a pooled object and back to the pool. Reborn
 * clears what the last life left, and Build then gives it hits, a place and a view. Hits lower
 * CurHP and raise BufCount, and a blocker with a parent id can step down to that stage instead of
 * going. RealDestroy begins the end, which runs through DelayDestroyObj and OnDelayDestroyBody to
 * OnDestroyObj. m_isDestroy is set before anyone is told, so that the end happens once.
 */
#include "board/blockers/core/Blocker.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/BlockerRef.h"
#include "board/blockers/core/KindTraits.h"
#include "board/falling/FallingManager.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSStates.h"
#include "board/progress/ProgressSteering.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

constexpr int kVibrateCrushed = 121;

// What is hit doesn't fall, and a gap that opens below it meanwhile is forgotten.
Blocker* LetFallOn(Blocker* left) {
  // Null, for a blocker that is gone, passes straight through. Otherwise only the piece of its own
  // cell is asked to fall, and only when no hit is still marked on it.
  const Blocker* piece = left ? &left->Entity() : nullptr;
  Tiled* tiled = piece ? piece->SelfTiled : nullptr;
  if (tiled && tiled->CanMoveBlocker == piece && !piece->IsMarked() && !piece->IsGone())
    tiled->CheckTriggerFall(false);
  return left;
}

}  // namespace

Blocker::Blocker(int id) : m_id(id) {}
Blocker::~Blocker() = default;

// The object may have lived before, so every state field set here counts: one left out would carry
// over from the last life. CurHP is 1 only until Build sets the real value.
void Blocker::Reborn(int id, int parent) {
  EndLife();
  m_guid = BlockerManager::Instance().GetBlockerGuid();
  m_curParent = parent;
  SelfTiled = ShuffledBeforeTiled = nullptr;
  CurHP = 1;
  BufCount = MatchGuid = 0;
  Marked = CrushState = IsTabDestroy = IsMarkLocked = IsCompose = IsAround = IsAlreadyCheckMatch = Falling =
      false;
  IsPlayCollect = IsPlayAroundEffect = true;
  ChangeColorState = EnChangeColorState::Normal;
  BornEffectType = BornEffect::none;
  m_isDestroy = m_markMatch = m_isTriggerEffect = m_isSwitching = false;
  m_matchEffectType = EffectType::None;
  m_squareTargetStatus = 0;
  m_toDir = Direction::None;
  SetTabledata(id);
}

// Timers and the hold go with the life they belong to, so none of them acts on the next one. Both
// Reborn and OnDestroyObj call this.
void Blocker::EndLife() {
  for (Delay* timer : m_timers) timer->Stop();
  m_hold.Release();
  m_guid = 0;
}

void Blocker::Later(float seconds, std::function<void()> then) {
  // The reference is asked again when the time is up, and the callback is dropped if it no longer
  // holds.
  After(seconds, [self = BlockerRef(this), then = std::move(then)] {
    if (self) then();
  });
}

// The id must have a row in the block table, as the parent id is read from it at once. A base
// colour is its own colour; the others take the Color of the row.
void Blocker::SetTabledata(int id) {
  m_id = id;
  m_tabledata = GetBlockData(id);
  m_color = IsBaseColor(id) ? id : m_tabledata->data.Color;
  m_parentId = m_tabledata->data.ParentId;
}

// False means that there is no further stage and nothing was changed. A step counts as one
// destroyed block, but isn't collected as CountCollected does it.
bool Blocker::StepDown() {
  if (m_parentId < 1) return false;
  ++Level().BlockDestroyCount;
  Become(m_parentId);
  return true;
}

void Blocker::Become(int id) {
  SetTabledata(id);
  CrushState = false;
  // BufCount holds the hits taken but not yet played out. After two hits it is 2: the first step
  // leaves 1 and the mark stays, the second leaves 0 and clears it.
  if (--BufCount < 1) {
    BufCount = 0;
    SetMarkMatch(false);
  }
  ShowAnew();
}

// SelfTiled must be set before this, as the position comes from it. A saved CurHp of 0 or less
// falls back to the HP of the row.
void Blocker::Build(const config::LevelBlockData* saved) {
  CurHP = saved && saved->CurHp > 0 ? saved->CurHp : m_tabledata->data.HP;
  if (saved) BlockerMemory::Read(*this, *saved);
  m_position = SelfTiled->LocalPosition();
  TakeView();
  OnCreated(saved);
}

config::LevelBlockData Blocker::GetRecordBlockerData() { return BlockerMemory::Write(*this); }

// --- a hit ---

bool Blocker::TakesBoosters() const { return !HasTrait(m_id, KindTrait::NoBooster); }

void Blocker::DecrHP() {
  if (!CanReceiveGameplayDamage()) return;
  // CurHP stops at 0 while BufCount goes on: two hits on a blocker with CurHP 1 leave 0 and 2.
  CurHP = std::max(0, CurHP - 1);
  ++BufCount;
  MarkHit();
}

void Blocker::MarkHit() {
  SetMarkMatch(true);
  // Base and special pieces are no obstacles, so a hit on them isn't reported.
  if (GetBlockType() != BlockType::BaseBlock && GetBlockType() != BlockType::SpecialBlock)
    Level().OnObstacleReached();
}

// Takes back one hit of DecrHP, but not the report to the level.
void Blocker::ResetMarkMatch() {
  ++CurHP;
  --BufCount;
  SetMarkMatch(false);
}

// Null tells the caller that the blocker is destroyed, any other result is what is left. A
// repeated call on one that is gone doesn't start a second end.
Blocker* Blocker::Destroy(Tiled* tiled) {
  if (IsGone()) return m_isDestroy ? nullptr : this;
  return LetFallOn(DestroyStage(tiled));
}

Blocker* Blocker::OnRealDestroy(Tiled* tiled) {
  if (IsGone()) return m_isDestroy ? nullptr : this;
  return LetFallOn(DestroyAll(tiled));
}

Blocker* Blocker::End() {
  IsTabDestroy = true;
  if (SelfTiled) SelfTiled->RemoveBlocker(this, true);
  return RealDestroy(SelfTiled);
}

// Returns this when it can't be damaged and null in the other cases, also when the end had begun
// before.
Blocker* Blocker::RealDestroy(Tiled* tiled) {
  if (!CanReceiveGameplayDamage()) return this;
  if (m_isDestroy) return nullptr;
  m_isDestroy = true;
  if (tiled) tiled->NotifyBlockerLogicalDestroyed();
  int vibration = m_tabledata->data.DestroyVibrateId;
  Level().Stage().Vibrate(vibration > 0 ? vibration : kVibrateCrushed);
  BufCount = CurHP = 0;
  // Square pieces aimed at this blocker are told while SelfTiled is still set.
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  // When a cover over a penguin goes, the cell gets its chance to collect the penguin at once.
  if (Layer() == BlockLayer::Top && SelfTiled && SelfTiled->CanMoveBlocker &&
      IsPenguin(SelfTiled->CanMoveBlocker->Id())) {
    SelfTiled->RecyleIngredients();
  }
  // A plain crush lights the cell only when pieces are being composed; a rolling crush never does.
  EffectType effect = MatchEffectType();
  bool flashes = effect != EffectType::None && effect != EffectType::RollingCrush &&
                 (effect != EffectType::BaseCrush || IsCompose) &&
                 !IsHasAttribute(BlockerAttribute::noPlayTiledLight);
  if (tiled && flashes) tiled->PlayLightAnimation();
  // One that is hidden has burst already. But pieces that fly off into a special one burst where they lay.
  const bool isSeen = m_mono && (IsCompose || m_mono->GetNode().IsActive());
  if (isSeen && !Level().Map().IsCollectTarget(m_id) && IsDestroyPlayCrushParticle()) PlayCrushParticle(true);
  DelayDestroyObj();
  return nullptr;
}

void Blocker::DelayDestroyObj() {
  FallingHold hold = FallingHold::Take();
  // Only a counted target is hidden here.
  if (IsDecrTargetCountOnDestroy() && DecrNeedTargetCount())
    SetActive(false);  // its flight shows it from now on
  CountCollected();
  float crushTime = m_tabledata->data.CrushTime;
  EffectType effect = MatchEffectType();
  bool playsCrush =
      effect != EffectType::BoxingGlove && !(IsBaseBlocker() && effect == EffectType::RollingCrush);
  // Without a crush time, or with an effect that plays no crush, the blocker leaves its cell at
  // once. Otherwise it keeps the cell until the timer ends, hidden if the row names no animation.
  if (crushTime <= 0 || !playsCrush) return OnDelayDestroyBody();
  if (m_tabledata->data.CrushAnima.empty()) SetActive(false);
  m_delayDestroyTimer.StartHolding(crushTime, [this] { OnDelayDestroyBody(); });
}

void Blocker::OnDelayDestroyBody() {
  Tiled* tiled = SelfTiled;
  if (tiled) {
    // The cell must lose its piece before it is asked to fall, or it would still look occupied.
    // The local pointer outlives SelfTiled, which is cleared below.
    UnlinkCanMoveBlocker();
    LetFallWhenGone(*tiled);
    tiled->BeTriggerTiled = nullptr;
    SelfTiled = nullptr;
  }
  OnDestroyObj(false);
}

// A cover or a floor isn't the cell's piece, so it leaves the pointer alone.
void Blocker::UnlinkCanMoveBlocker() {
  if (SelfTiled && SelfTiled->CanMoveBlocker == this) SelfTiled->CanMoveBlocker = nullptr;
}

void Blocker::LetFallWhenGone(Tiled& tiled) { tiled.CheckTriggerFall(true); }

void Blocker::OnDestroyObj(bool isQuit) {
  // When the level is being quit, the steering isn't told of the loss.
  if (ProgressSteering* steering = isQuit ? nullptr : Steered()) steering->OnBlockerGone();
  EndLife();
  ReturnView();
  SelfTiled = nullptr;
  // This comes last, as from here on the object may be handed out again through Reborn.
  BlockerManager::Instance().PushBlocker(this);
}

// Goes at once, without crush particles, without word to the square pieces and without starting a
// fall.
void Blocker::ImediateDestroyWithoutOther(bool needTarget) {
  if (!CanReceiveGameplayDamage() || m_isDestroy) return;
  m_isDestroy = true;
  if (SelfTiled) SelfTiled->NotifyBlockerLogicalDestroyed();
  BufCount = CurHP = 0;
  if (needTarget) DecrNeedTargetCount();
  CountCollected();
  UnlinkCanMoveBlocker();
  OnDestroyObj(false);
}

void Blocker::ImediateDestroyWithoutTriggerFalling(bool needTarget, bool isShowDes, bool needFalling) {
  if (!CanReceiveGameplayDamage() || m_isDestroy) return;
  m_isDestroy = true;
  Tiled* tiled = SelfTiled;
  if (tiled) tiled->NotifyBlockerLogicalDestroyed();
  BufCount = CurHP = 0;
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  if (isShowDes && m_mono && IsDestroyPlayCrushParticle()) PlayCrushParticle(true);
  if (needTarget) DecrNeedTargetCount();
  CountCollected();
  UnlinkCanMoveBlocker();
  LevelPlayState state = Level().GameState();
  // The piece is unlinked by now, so the cell can be refilled. In other states of the level
  // nothing is set falling.
  if (tiled && needFalling && (state == LevelPlayState::enInitFalling || state == LevelPlayState::enPlay)) {
    tiled->CheckTriggerFall(true);
  }
  OnDestroyObj(false);
}

void Blocker::DelayCheck(float delayTime) {
  m_delayCheckTimer.StartHolding(delayTime, [this] {
    // The cell is looked up when the time is up, as the blocker may have moved or lost it by then.
    if (SelfTiled && SelfTiled->CanMoveBlocker) StartCheck(*SelfTiled);
  });
}

void Blocker::CountCollected() {
  ++Level().BlockDestroyCount;
  Level().CollectBaseBlock(m_id);
}

// --- what it allows ---

bool Blocker::IsCanCrushBottomBlocker() const {
  return GetBlockType() == BlockType::BaseBlock || GetBlockType() == BlockType::SpecialBlock ||
         HasTrait(m_id, KindTrait::CrushesFloor) || (IsMagician(m_id) && ActiveMatch());
}

bool Blocker::CanBeBaseBlockerMultipleTimesDestroy() const {
  // Either it has hits to spare or its kind may take several in one step.
  return CurHP > 1 || HasTrait(m_id, KindTrait::SeveralHitsInAStep);
}

// --- effects ---

bool Blocker::OnTriggerEffect() {
  // False means that no effect was started; OnLineCrushTrigger then destroys the blocker in the
  // ordinary way.
  if (!IsEffectOfTrigger() || CrushState) return false;
  if (SelfTiled) StartTriggerEffect(*SelfTiled);
  return true;
}

void Blocker::OnLineCrushTrigger() {
  if (OnTriggerEffect()) return;
  OnAreaCrushTrigger();
  Level().Map().DestroyBlocker(this, true);
}

void Blocker::OnAreaCrushTrigger() {
  // A blast that meets a cover locks the mark of the piece under it.
  if (Layer() == BlockLayer::Top && SelfTiled && SelfTiled->CanMoveBlocker)
    SelfTiled->CanMoveBlocker->IsMarkLocked = true;
}

void Blocker::SpecialTriggerAroundDestroy(bool isSameColor, int /*guid*/, int color) {
  if (color != Color() || !SelfTiled) return;
  // The cell is kept in a local, since the hit and the destruction may clear SelfTiled before
  // AddDestroyedTiled needs it.
  Tiled* tiled = SelfTiled;
  DecrHP();
  Destroy(tiled);
  if (!isSameColor) Level().Map().AddDestroyedTiled(*tiled);
}

// --- square pieces ---

void Blocker::SetSwitching(bool switching) {
  m_isSwitching = switching;
  if (switching) CheckBlockSquareStateChange(SquareBlockStateChangeType::Switching);
}

void Blocker::SetSquareTarget(bool target) {
  // A count, as several square pieces may aim at once; a release too many leaves it at 0.
  m_squareTargetStatus = std::max(0, m_squareTargetStatus + (target ? 1 : -1));
}

void Blocker::CheckBlockSquareStateChange(SquareBlockStateChangeType type) {
  // Without a square piece aimed at it, no one is notified.
  if (SquareTargetStatus() > 0) Level().Map().SquareTargetChanged().Notify("square target", this, type);
}

// --- targets ---

// A stage that isn't the last counts for the last one, where that is a target.
int Blocker::GetCollectTargetId() const {
  // With no parent, or for a claw machine, the id counts for itself. Otherwise the last stage
  // counts, and -1 says that the level doesn't want it.
  if (m_parentId < 1 || IsClawMachine(m_id)) return CountedTargetId(m_id);
  const int root = RootBlockId(m_id);
  return Level().Map().CheekLevelHaveTarget(root) ? root : -1;
}

bool Blocker::DecrNeedTargetCount() { return Level().Map().CheckCollect(*this, {}); }

// --- where it is ---

engine::Vec3 Blocker::Position() const { return Level().Map().Position() + m_position; }

void Blocker::StartFalling() {
  Falling = true;
  if (m_mono) m_mono->EndPushes();
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Falling);
}

void Blocker::StopFalling(Direction toDir) {
  Falling = false;
  m_toDir = toDir;
  PlayDropEndAnimation(Direction::None);
}

void Blocker::PlayDropEndAnimation(Direction dir) {
  if (m_mono) OnPlayDropEndAnimation(dir);
  // Counted even without a view, so the tally doesn't depend on what is shown.
  ++Level().OneStepChangedTileNum;
}

}  // namespace board
