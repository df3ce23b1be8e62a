// The player's own move: allowed or not, swapped, checked, counted.
#include "board/moves/FSStates.h"

#include "board/cells/BaseOperate.h"
#include "board/falling/FallingManager.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/moves/PossibleMoves.h"
#include "board/progress/ProgressSteering.h"

namespace board {
namespace {

using D = Direction;

constexpr int kSoundSwap = 242, kSoundWrongMatch = 37, kVibrateSwapBack = 11;

bool IsLine(const Blocker& piece) { return IsLineBlocker(piece.Id()); }
bool IsArea(const Blocker& piece) { return IsAreaBlocker(piece.Id()); }
bool IsSquare(const Blocker& piece) { return IsSquareBlocker(piece.Id()); }
bool IsLollipop(const Blocker& piece) { return IsSameColor(piece.Id()); }
bool IsSuperLollipop(const Blocker& piece) { return IsSuperSameColor(piece.Id()); }
// IsLollipop holds for super ones too, so the rows below need a test that keeps the two apart.
bool IsPlainLollipop(const Blocker& piece) { return IsLollipop(piece) && !IsSuperLollipop(piece); }

// What two special pieces do together.
constexpr struct {
  bool (*one)(const Blocker&);
  bool (*other)(const Blocker&);
  EffectType effect;
} kPairs[] = {
    {IsSuperLollipop, IsLine, EffectType::SuperSameColorLine},
    {IsSuperLollipop, IsArea, EffectType::SuperSameColorAreaOnceBomb},
    {IsSuperLollipop, IsSquare, EffectType::SuperSameColorSquare},
    {IsSuperLollipop, IsSuperLollipop, EffectType::SuperSameColor},
    {IsPlainLollipop, IsLine, EffectType::SameColorLine},
    {IsPlainLollipop, IsArea, EffectType::SameColorAreaOnceBomb},
    {IsPlainLollipop, IsSquare, EffectType::SameColorSquare},
    {IsPlainLollipop, IsPlainLollipop, EffectType::SameColor},
    {IsArea, IsLine, EffectType::AreaLine},
    {IsArea, IsSquare, EffectType::SquareAreaCompose},
    {IsArea, IsArea, EffectType::AreaAndArea},
    {IsSquare, IsLine, EffectType::SquareLineCompose},
    {IsSquare, IsSquare, EffectType::SquareAndSquare},
    {IsLine, IsLine, EffectType::LineLine},
};

EffectType EffectOfPair(const Blocker& a, const Blocker& b) {
  // Each row is tried both ways round. With a line as a and an area as b, IsArea fails on a but
  // holds for b, and IsLine holds for a, so the row gives AreaLine. The first row that fits wins.
  for (const auto& pair : kPairs) {
    if ((pair.one(a) && pair.other(b)) || (pair.one(b) && pair.other(a))) return pair.effect;
  }
  return EffectType::None;
}

// The steering looks at the move before its effects begin. One that joins a booster is a move for the obstacles, too.
void TakeMoveOff(Tiled& dest, Tiled* origin, EffectType type) {
  LevelContext& level = Level();
  level.UseBoostInGame = false;
  ProgressSteering* steering = Steered();
  // Asked once: the answer may change with the move, and OnMoveCounted must be called either
  // before or after the limit drops, not both.
  const bool tellsFirst = steering && steering->UseLastCompletionSwitch();
  if (tellsFirst) steering->OnMoveCounted(dest, origin, type);
  level.SetCurrentLevelLimit(level.CurrentLevelLimit() - 1);
  if (steering && !tellsFirst) steering->OnMoveCounted(dest, origin, type);
}

}  // namespace

// --- FSPrepare ---

void FSPrepare::Reset() {
  startType = StartType::enNormal;
  tiled = neighbor = nullptr;
  direction = D::None;
}

// Report isn't used, because the FSM has to learn which of its chains has ended. The state is
// recycled last, so a run opened meanwhile gets another head.
void FSPrepare::OnFinish() {
  m_isStop = true;
  m_preState = nullptr;
  FSM::Instance().OnChainFinished(*this);
  StateFactory::Recycle(this);
}

// The finish steps that the other starts of the run are owed follow once the board rests again.
void FSPrepare::BackMove() {
  // OnFinish of the falling comes back to OnFinish above, so the chain then counts as finished.
  if (FSM::Instance().HasPlayed()) return StateFactory::Create<FSFalling>().Start(this);
  m_isStop = true;
  m_preState = nullptr;
  FSM::Instance().OnChainBack(*this);
  StateFactory::Recycle(this);
}

void FSPrepare::OnStart() {
  switch (startType) {
    case StartType::enNormal:
      return StartSwipe();
    case StartType::enDoubleClick:
      return StartTap();
    case StartType::enBoost: {
      auto& check = StateFactory::Create<FSBoostCheck>();
      check.boostData = boostData;
      return check.Start(this);
    }
    case StartType::enDuckCollectionStabilization:
    case StartType::enDuckScrollStabilization:
      return StartStabilization();
    default:
      StateFactory::Create<FSInitFalling>().Start(this);
  }
}

void FSPrepare::StartStabilization() {
  for (const auto& cell : Level().Map().TiledArray()) {
    if (cell->CanGoIn()) FallingManager::Instance().TriggerFalling(cell.get());
  }
  // Nothing is shuffled: the state is started and told at once that the shuffle is over, with true
  // to ask for a check of matches. FSM::m_shuffle stays null.
  auto& settle = StateFactory::Create<FSShuffle>();
  settle.Start(this);
  settle.OnShuffleEnd(true);
}

void FSPrepare::StartSwipe() {
  if (!tiled || !tiled->CanMoveBlocker || !tiled->CanMoveBlocker->IsCanSwitch()) return BackMove();
  // A swipe may name only its direction. Without a cell there neighbor stays null, and
  // IsSwapAllowed refuses.
  if (!neighbor && direction >= D::Down && direction <= D::Right) neighbor = tiled->Neighbor(direction);
  // The animation comes first, as IsSwapAllowed refuses without a sign. Either way the chain goes
  // back before a cell is reserved or a move counted.
  if (PlayCanNotSwitchAnimationIfNeeded() || !IsSwapAllowed()) return BackMove();
  auto& swap = StateFactory::Create<FSSwitch>();
  swap.src = tiled;
  swap.dest = neighbor;
  swap.startType = startType;
  swap.Start(this);
}

// A wall or a piece that can't be moved is in the way: the piece shakes its head.
bool FSPrepare::PlayCanNotSwitchAnimationIfNeeded() const {
  if (!neighbor) return false;
  D back = Opposite(direction);
  if (tiled->CanSwitchInDirection(direction) && neighbor->CanSwitchInDirection(back)) return false;
  // The swiped piece shakes unless the neighbour passes IsCanSwitchNoMatchBlocker, or could switch
  // but for a border on its own side.
  if (tiled->CanMoveBlocker && !neighbor->IsCanSwitchNoMatchBlocker() &&
      !(neighbor->CanSwitch() && neighbor->SwitchDirectionHaveBorderBlocker(back))) {
    tiled->CanMoveBlocker->PlayForbidSwitchAnim(direction);
    return true;
  }
  // In those cases the neighbour shakes, towards the swiped piece, unless it has nothing to match
  // or a border on the swiped piece's side is in the way. True is returned even if the neighbour
  // has no movable piece to shake.
  const Blocker* first = neighbor->MatchBlocker();
  if (!first || first->SubType() == BlockSubType::HideMiddle || tiled->IsCanSwitchNoMatchBlocker())
    return false;
  if (tiled->CanSwitch() && tiled->SwitchDirectionHaveBorderBlocker(direction)) return false;
  if (neighbor->CanMoveBlocker) neighbor->CanMoveBlocker->PlayForbidSwitchAnim(back);
  return true;
}

bool FSPrepare::IsSwapAllowed() const {
  if (!tiled->CanMove() || !tiled->CanSwitchInDirection(direction)) return false;
  if (!neighbor || !neighbor->IsValidTiled()) return false;
  if (neighbor->IsCanSwitchNoMatchBlocker()) return !neighbor->Marked();  // else something is to land there
  const Blocker* other = neighbor->CanMoveBlocker;
  return other && neighbor->CanMove() && other->IsCanSwitch() && !other->ForbidSwitch();
}

void FSPrepare::StartTap() {
  LevelContext& level = Level();
  const Blocker* piece = tiled ? tiled->CanMoveBlocker : nullptr;
  // Only a piece without colour goes off by a tap, and a lollipop needs something on the board
  // that it can destroy. Refusal comes before the move is counted.
  if (!piece || !piece->IsCanSwitch() || tiled->IsLocked() || !tiled->CanMove() || !piece->IsNoColor() ||
      (IsLollipop(*piece) && !level.Map().IsHaveSameColorCanDestroyBlocker())) {
    return BackMove();
  }
  level.IsDecrLevelLimitByEffect = true;
  // Paid here because DeductLimit in FSCheck skips any start but enNormal.
  TakeMoveOff(*tiled, nullptr, EffectType::None);
  core::EventDispatcher::Notify(event::OneStepHasDone);
  level.Log().AddDoubleClick(*tiled);
  auto& check = StateFactory::Create<FSCheck>();
  check.src = tiled;
  // dest stays null, so FSCheck passes over the swap rules and sets off the piece in src.
  check.isMain = check.isTriggerEffect = true;
  check.startType = startType;
  check.Start(this);
}

// --- FSSwitch ---

void FSSwitch::Exchange(bool isBackMove, std::function<void()> done) {
  // The cells trade pieces before the animation, so calling this a second time puts both back. One
  // of them may be null when the swipe led into an empty cell.
  src->SwitchCanMoveBlocker(*dest, false);
  if (!isBackMove) Juice().OnSwapped(*src, *dest);
  for (Tiled* cell : {src, dest}) {
    if (!cell->CanMoveBlocker) continue;
    cell->CanMoveBlocker->SetMarkMatch(true);
    cell->CanMoveBlocker->SetSwitching(true);
  }
  m_operate->ExchangeBlockers(*src, *dest, isBackMove, std::move(done));
}

void FSSwitch::OnStart() {
  LevelContext& level = Level();
  for (Tiled* cell : {src, dest}) level.Reserve(*cell);  // until the swap stands or is taken back
  // No further swipe joins the run until DeductLimit or OnSwitchedBack sets this to true.
  level.SetMovingCanMatch(false);
  level.Stage().PlayLimitSound(kSoundSwap);
  level.Log().AddSwap(*src, *dest);
  Exchange(false, [this] {
    for (Tiled* cell : {src, dest}) {
      if (!cell->CanMoveBlocker) continue;
      cell->CanMoveBlocker->SetMarkMatch(false);
      cell->CanMoveBlocker->SetSwitching(false);
    }
    auto& check = StateFactory::Create<FSCheck>();
    check.src = src;
    check.dest = dest;
    // isMain and the start type let DeductLimit count this swap, once a match or an effect is
    // certain.
    check.isMain = true;
    check.startType = startType;
    check.Start(this);
  });
}

void FSSwitch::BackMove() {
  Level().Stage().Vibrate(kVibrateSwapBack);
  // The predecessor hears of it only in OnSwitchedBack, when the pieces are home again.
  Exchange(true, [this] { OnSwitchedBack(); });
}

void FSSwitch::OnSwitchedBack() {
  LevelContext& level = Level();
  for (Tiled* cell : {src, dest}) level.Release(*cell);
  level.SetMovingCanMatch(true);
  level.Log().TakeBackSwap();
  core::EventDispatcher::Notify(event::SwapTakenBack);
  for (Tiled* cell : {src, dest}) {
    Blocker* piece = cell->CanMoveBlocker;
    if (piece && piece->IsDestroy()) continue;  // something else has hit it on its way
    if (piece) {
      piece->SetMarkMatch(false);
      piece->SetSwitching(false);
      piece->Falling = false;
      piece->DelayCheck(0.2f);
    }
    cell->CheckTriggerFall(!piece);
  }
  // The base version, which reports; the one above would swap the pieces again.
  FSBase::BackMove();
}

void FSSwitch::Reset() {
  // The factory calls Reset before a state's first use, so m_operate exists by OnStart. OnQuit
  // gets here too, perhaps in the middle of an exchange.
  if (!m_operate) m_operate = std::make_unique<BaseOperate>();
  m_operate->Stop();
}

FSSwitch::FSSwitch() : FSBase(Type) {}
FSSwitch::~FSSwitch() = default;

// --- FSCheck ---

void FSCheck::Reset() {
  src = dest = nullptr;
  isMain = isTriggerEffect = m_isDeductLimited = m_isMainBaseCrush = false;
  startType = StartType::enNormal;
  // Also drops CheckDeductLimited, so an old callback can't count a move in a later check.
  m_effData = {};
}

EffectController& FSCheck::PopController() {
  // The outcome isn't handed over but read from m_effData.isSucced, which the effects share.
  return EffectControllerFactory::PopController([this] { OnEffectCtrlCallback(); });
}

void FSCheck::OnStart() {
  if (isMain) Level().SetCombCount(0);
  if (src && dest) {
    m_effData.SwitchMatch = true;
    if (CheckSwitchMatch()) return;
  }
  if (isTriggerEffect) {
    Blocker* piece = src->CanMoveBlocker;
    if (!piece || piece->CrushState) return BackMove();
    if (IsArea(*piece)) piece->DisableSameColorCrushAnim();
    EffectController& controller = PopController();
    controller.CreateEffect(EffectOfPiece(piece->Id()), src, m_effData, {.other = dest, .id = piece->Id()});
    return controller.Execute();
  }
  // StartCheck leads here with dest null. A swap gets here only when neither cell can match, so
  // its controller runs without an effect.
  EffectController& controller = PopController();
  for (Tiled* cell : {src, dest}) {
    if (cell && cell->CanMoveBlocker && cell->CanMoveBlocker->CanMatch()) {
      controller.CreateEffect(EffectType::BaseCrush, cell, m_effData);
    }
  }
  controller.Execute();
}

// What two swapped pieces do together. False: nothing special, and no plain match could be.
bool FSCheck::CheckSwitchMatch() {
  // The pieces have changed places by now: b in dest is the one that was swiped, a the one that
  // gave way.
  Blocker* a = src->CanMoveBlocker;
  Blocker* b = dest->CanMoveBlocker;
  if (!b) return MatchPlainPieces();  // it has gone on its way
  if (!a) {                           // swiped into an empty cell: a special piece goes off alone
    // A lollipop is left out, as it takes its target from the piece beside it.
    if (b->IsNoColor() && !IsLollipop(*b)) return SetOff(EffectOfPiece(b->Id()), *dest, {.id = b->Id()});
    return MatchPlainPieces();
  }
  const EffectType pairEffect = EffectOfPair(*a, *b);
  const bool areBothSpecial = a->SubType() != BlockSubType::none && b->SubType() != BlockSubType::none;
  // Tested before the other special pieces, for a lollipop has no colour either and would end up
  // in SetOffBesidePlain.
  if (IsLollipop(*a) || IsLollipop(*b)) {
    if (!areBothSpecial) return SetOffLollipop(*a, *b);
    if (pairEffect != EffectType::None) return SetOffPair(pairEffect, {.other = src, .piece = a});
    BackMove();
    return true;
  }
  if (a->IsNoColor() && b->IsNoColor() && pairEffect != EffectType::None)
    return SetOffPair(pairEffect, {.other = src});
  // One special piece and one plain: a line in src and a plain piece in dest give
  // SetOffBesidePlain(line, plain).
  if (!areBothSpecial && (a->IsNoColor() || b->IsNoColor()))
    return a->IsNoColor() ? SetOffBesidePlain(*a, *b) : SetOffBesidePlain(*b, *a);
  return MatchPlainPieces();
}

bool FSCheck::SetOff(EffectType type, Tiled& orign, EffectArgs args) {
  // Before Execute, so the cells are released and the move is counted by the time the effect
  // begins.
  DeductLimit(type, false);
  EffectController& controller = PopController();
  controller.CreateEffect(type, &orign, m_effData, std::move(args));
  controller.Execute();
  return true;
}

bool FSCheck::SetOffPair(EffectType type, EffectArgs args) {
  core::EventDispatcher::Notify(event::SpecialPairSetOff, int(type));
  return SetOff(type, *dest, std::move(args));
}

bool FSCheck::SetOffLollipop(Blocker& a, Blocker& b) {
  Blocker& lollipop = IsLollipop(a) ? a : b;
  Blocker& plain = &lollipop == &a ? b : a;
  // All tests come before SetOff, since a move that was counted isn't given back.
  if (!a.CanMatch() || !b.CanMatch() || !CanSwapWithLollipop(plain)) {
    BackMove();
    return true;
  }
  const EffectType type =
      IsSuperLollipop(lollipop) ? EffectType::SuperSameColorBase : EffectType::SameColorBase;
  return SetOff(type, *lollipop.SelfTiled, {.other = plain.SelfTiled, .piece = &plain});
}

// The special piece goes off where it now stands, and the plain one may match as well.
bool FSCheck::SetOffBesidePlain(Blocker& special, Blocker& plain) {
  const EffectType type = EffectOfPiece(special.Id());
  DeductLimit(type, false);
  EffectController& controller = PopController();
  if (plain.CanMatch()) controller.CreateEffect(EffectType::BaseCrush, plain.SelfTiled, m_effData);
  if (IsSquare(special)) plain.Marked = false;
  controller.CreateEffect(type, special.SelfTiled, m_effData,
                          {.other = IsSquare(special) ? nullptr : plain.SelfTiled, .id = special.Id()});
  controller.Execute();
  return true;
}

// The left one comes first, whichever way the swipe went.
bool FSCheck::MatchPlainPieces() {
  Tiled* first = src;
  Tiled* second = dest;
  // A swipe from column 5 to column 4 makes column 4 first; one up or down keeps src first.
  if (src->Row() == dest->Row() && dest->Col() < src->Col()) std::swap(first, second);
  auto canMatch = [](const Tiled* cell) { return cell->CanMoveBlocker && cell->CanMoveBlocker->CanMatch(); };
  if (!canMatch(first) && !canMatch(second)) return false;
  // Whether a match forms shows only while the effect runs, so the effect calls back to count the
  // move. A swap without a match costs nothing.
  m_effData.CheckDeductLimited = [this](EffectType type, bool isBaseCrush) {
    DeductLimit(type, isBaseCrush);
  };
  EffectController& controller = PopController();
  for (Tiled* cell : {first, second}) {
    if (canMatch(cell)) controller.CreateEffect(EffectType::BaseCrush, cell, m_effData);
  }
  controller.Execute();
  return true;
}

// The move counts, once.
void FSCheck::DeductLimit(EffectType effectType, bool isBaseCrush) {
  // Taps have paid in StartTap. Checks started by FSAdpater keep the enNormal of Reset, so isMain
  // is what stops them from costing moves.
  if (startType != StartType::enNormal || m_isDeductLimited || !isMain) return;
  LevelContext& level = Level();
  for (Tiled* cell : {src, dest}) level.Release(*cell);
  m_isMainBaseCrush = isBaseCrush;
  // Set before TakeMoveOff; both cells of a plain swap may match, and the second call must return.
  m_isDeductLimited = true;
  TakeMoveOff(*dest, src, effectType);
  level.SetMovingCanMatch(true);
  if (!isBaseCrush) level.IsDecrLevelLimitByEffect = true;
  src->RecyleIngredients();
  dest->RecyleIngredients();
}

void FSCheck::OnEffectCtrlCallback() {
  const bool succeeded = std::exchange(m_effData.isSucced, false);
  if (!succeeded) {
    if (src && dest) Level().Stage().PlayOneShot(kSoundWrongMatch);
    // For a swap this reaches FSSwitch::BackMove, which returns the pieces.
    return BackMove();
  }
  if (src && dest) {
    if (m_isMainBaseCrush && !Level().IsDecrLevelLimitByEffect) {
      // Lets the obstacles act and jam spread, through OnCheckSquareSelectEnd.
      core::EventDispatcher::Notify(event::OnCheckDecrLevelLimitBlocker);
    }
    for (Tiled* cell : {src, dest}) {
      if (cell->CanMoveBlocker && cell->CanMoveBlocker->IsDestroy()) continue;
      if (cell->CanMoveBlocker && cell->GetSpecialID() < 1) cell->CanMoveBlocker->Marked = false;
      cell->CheckTriggerFall(true);
    }
  }
  // A check for FSAdpater ends here; the player's move first waits until the board has settled.
  if (!isMain) return OnFinish();
  StateFactory::Create<FSFalling>().Start(this);
}

// --- FSExecuteEffect, FSBoostCheck ---

void FSExecuteEffect::OnStart() {
  m_effData = {};
  EffectController& controller = EffectControllerFactory::PopController([this] {
    if (m_effData.isSucced) {
      OnFinish();
    } else {
      BackMove();
    }
  });
  controller.CreateEffect(effectType, src, m_effData);
  controller.Execute();
}

void FSBoostCheck::OnStart() {
  // Keeps obstacles from acting on a booster: OnCheckSquareSelectEnd returns early until
  // TakeMoveOff or OnEndState clears this.
  Level().UseBoostInGame = true;
  m_effData = {};
  if (!boostData.CurTiled) return BackMove();  // the shuffle: the finish steps do the work
  EffectType type =
      boostData.crushType == FSBoostData::BoostCrushType::enCrossLine      ? EffectType::BoostCrossLine
      : boostData.crushType == FSBoostData::BoostCrushType::enHammerMallet ? EffectType::HammerMallet
                                                                           : EffectType::BoostTNT;
  // Success isn't asked for: falling follows whether or not the booster hit something.
  EffectController& controller =
      EffectControllerFactory::PopController([this] { StateFactory::Create<FSFalling>().Start(this); });
  controller.CreateEffect(type, boostData.CurTiled, m_effData);
  controller.Execute();
}

// --- FSAdpater ---

void FSAdpater::Reset() {
  tiled = nullptr;
  isTriggerEffect = false;
  effectType = EffectType::None;
  done = nullptr;
}

void FSAdpater::OnStart() {
  // Registered before the chain starts, because the effect may end at once and End takes it off.
  FallingManager::Instance().AddAdapter(this);
  // A given effect goes off as it is; otherwise FSCheck looks for a match or, with
  // isTriggerEffect, sets off the piece.
  if (effectType != EffectType::None) {
    auto& effect = StateFactory::Create<FSExecuteEffect>();
    effect.src = tiled;
    effect.effectType = effectType;
    return effect.Start(this);
  }
  auto& check = StateFactory::Create<FSCheck>();
  check.src = tiled;
  check.isTriggerEffect = isTriggerEffect;
  check.Start(this);
}

void FSAdpater::End(bool finished) {
  FallingManager::Instance().RemoveAdapter(this);
  // Called on success and failure alike, and moved out first so that it can't run twice.
  if (auto callback = std::move(done)) callback();
  Tiled* below = tiled->GetNextTiled();
  if (below && !below->CanMoveBlocker && below->CheckCanArriveFromLineTiled(tiled, true)) {
    FallingManager::Instance().TriggerFalling(below);
  }
  // Last, for it puts this state back into the pool, where the next Create resets tiled.
  Report(finished);
}

void StartCheck(Tiled& tiled) {
  auto& adapter = StateFactory::Create<FSAdpater>();
  adapter.tiled = &tiled;
  // No predecessor: the FSM isn't told, and Report only recycles the adapter.
  adapter.Start(nullptr);
}

void StartTriggerEffect(Tiled& tiled, std::function<void()> done) {
  auto& adapter = StateFactory::Create<FSAdpater>();
  adapter.tiled = &tiled;
  adapter.isTriggerEffect = true;
  adapter.done = std::move(done);
  adapter.Start(nullptr);
}

}  // namespace board
