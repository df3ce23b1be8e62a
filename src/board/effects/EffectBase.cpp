/*
 * Carries an effect through its two timed waits and holds the rules for what a hit on one cell
 * takes. CheckValidBlockers collects targets cell by cell, working from the covers and borders
 * down to the piece and the floor. AddHit lowers hit points while targets are still being
 * collected, so later checks of the same run already see the new values; DestroyHits does the
 * destroying afterwards. AgainTryMatch turns special pieces among the hits into child effects of
 * m_ctrl and has to come before End, which gives that controller up.
 */
#include "board/effects/EffectBase.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/KindTraits.h"
#include "board/effects/EffectTable.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelRecords.h"
#include "config/level/TargetData.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

// Raised before each use and not set back between levels, so runs get different numbers: the first
// 100000001, the next 100000002.
int s_effectInstanceGuid = 100000000;

// A blocker at 0 hit points may still stand on the board until it is destroyed; it takes no
// further hit.
bool CanTakeHit(const Blocker* blocker) {
  return blocker && blocker->CanReceiveGameplayDamage() && blocker->CurHP > 0;
}

}  // namespace

EffectBase::~EffectBase() = default;

void EffectBase::Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) {
  m_timer.Stop();
  m_orign = orign;
  m_callback = std::move(callback);
  m_data = &data;
  m_args = std::move(args);
  m_row = nullptr;
  m_matchSuccess = false;
  m_carriesJuice = orign && Juice().Take(m_effType, *orign);
  WaitTime = 0;
  m_matchItems.clear();
  m_markBlocks.clear();
  m_triggerEffectGuid = ++s_effectInstanceGuid;
  const Blocker* piece = orign ? orign->CanMoveBlocker : nullptr;
  m_isOfOwnPiece = piece && IsSpecialPiece(piece->Id()) && !piece->IsBornOfLollipop();
  m_ctrl = &EffectControllerFactory::PopController([this] {
    // Undoes what Run has entered. A plain match is entered in neither place.
    if (m_effType != EffectType::BaseCrush) Level().RemoveEffectOriginTiled(*m_orign);
    // Moved out before the call: reporting can send this effect back to its pool, where OnRecovery
    // clears m_callback, and a function must not be destroyed while it runs.
    auto report = std::move(m_callback);
    if (report) report();
  });
}

// Has to bear being called on an effect that is idle already, as leaving a level recovers all of
// them. The controller is only let go here, since the factory owns it.
void EffectBase::OnRecovery() {
  m_timer.Stop();
  m_callback = nullptr;
  m_ctrl = nullptr;
}

void EffectBase::Run() {
  if (m_effType != EffectType::BaseCrush) Level().AddEffectOriginTiled(*m_orign);
  OnStart();
  m_timer.StartWhen([this] { return ExecutePlayCondition(); },
                    [this] {
                      // Drops what the first wait has left, so a Play that sets no time meets
                      // CountDown at its first check.
                      WaitTime = 0;
                      Play();
                      // Both waits use the same timer, so a single Stop ends the run in either of
                      // them.
                      m_timer.StartWhen([this] { return ExecuteFinishCondition(); }, [this] { Finish(); });
                    });
}

bool EffectBase::CountDown() {
  WaitTime -= engine::Time::StepLength();
  // The margin takes up float rounding: 0.1 seconds in steps of 0.02 end on the fifth step even if
  // a tiny positive rest remains.
  return WaitTime <= 1e-6f;
}

// m_ctrl is emptied before Execute, because Execute may report at once and this effect may then be
// reset with a new controller, which a later clearing would wipe out. A second End in the same run
// would find null.
void EffectBase::End() { std::exchange(m_ctrl, nullptr)->Execute(); }

void EffectBase::InitTableData(int effectTableId) {
  m_row = config::GameTable::EffectTableAsset.Lookup(effectTableId);
}

void EffectBase::MarkPiece(Blocker* piece) {
  if (!piece) return;
  piece->SetMarkMatch(true);
  piece->CrushState = true;
  piece->SetMatchEffectType(m_effType);
}

void EffectBase::CollectCombination(const Tiled* other) {
  Level().CollectCombinationEffect(m_effType, *m_orign, other);
  core::EventDispatcher::Notify(event::CombinationEffect, int(m_effType), m_orign->Guid(),
                                other ? other->Guid() : -1);
  if (m_isOfOwnPiece) core::EventDispatcher::Notify(event::SpecialWentOff, int(m_effType), m_orign);
}

void EffectBase::DestroyHits(BlockerRefs& blockers, EffectType type) {
  SortByTiled(blockers);
  // WaitTimes is shared by the whole level: zeroed here so that this batch starts from nothing,
  // and again below so that the next one does.
  Level().WaitTimes = 0;
  Level().Map().DestroyBlockers(StillThere(blockers), type);
  Level().WaitTimes = 0;
  ResetBlockTriggerEffect(blockers);
}

// Does not look for duplicates, so callers check hit points or state first. With flag false the
// blocker is hit without being marked as triggered.
void EffectBase::AddHit(Blocker& blocker, BlockerRefs& blockers, bool flag) {
  blocker.DecrHP();
  blocker.SetMatchEffectType(m_effType);
  if (flag) blocker.SetTriggerEffect(true);
  if (m_carriesJuice) Juice().Pour(*m_orign, blocker);
  blockers.push_back(&blocker);
}

bool EffectBase::HitBorders(Tiled& tiled, BlockerRefs& blockers) {
  bool isHit = false;
  BlockerManager::Instance().AddValidDestroyBlockers(&tiled);
  for (int id : {BlockerID::left_candy, BlockerID::top_candy}) {
    Blocker* border = tiled.GetEliminableBorder(id);
    if (!border) continue;
    AddHit(*border, blockers);
    isHit = true;
  }
  return isHit;
}

bool EffectBase::HitBottom(const Tiled& tiled, BlockerRefs& blockers, const HitRule& rule) {
  Blocker* bottom = tiled.BottomBlocker();
  if (rule.isSkipBottom || !CanTakeHit(bottom)) return false;
  AddHit(*bottom, blockers);
  return true;
}

// The piece is gone already.
bool EffectBase::HitWhatItCovered(const Blocker& gone, Tiled& tiled, BlockerRefs& blockers,
                                  const HitRule& rule) {
  constexpr BlockerAttribute kTakesAll = BlockerAttribute::totalDestroyCanBottom;
  if (gone.Layer() == BlockLayer::Middle || gone.IsSticky()) {
    if (!gone.IsHasAttribute(kTakesAll)) HitBottom(tiled, blockers, rule);
    return false;
  }
  if (gone.Layer() != BlockLayer::Top) return false;
  // The hit goes to the movable piece, or else to the middle blocker. If neither is there, or the
  // one found is used up, it goes on to the floor: over a piece at 0 and a floor at 1, the floor
  // is hit. A used-up piece with totalDestroyCanBottom stops it instead, failing the CurHP test
  // below.
  Blocker* under = tiled.CanMoveBlocker ? tiled.CanMoveBlocker : tiled.MiddleBlocker();
  const bool isThrough = !under || (!under->IsHasAttribute(kTakesAll) && under->CurHP <= 0);
  if (!rule.isSkipBottom && isThrough) under = tiled.BottomBlocker();
  if (!under || under == &gone || under->CurHP < 1 || !under->CanMatch() || under->CrushState ||
      under->Falling)
    return false;
  AddHit(*under, blockers);
  return true;
}

EffectBase::Hit EffectBase::CheckValidBlockers(Tiled* tiled, BlockerRefs& blockers, const HitRule& rule) {
  Hit hit;
  if (!tiled) return hit;
  const Blocker* cover = tiled->TopTopBlocker();
  // Such a cover shields the whole cell, borders included, so this test stands before HitBorders.
  if (cover && !HasTrait(cover->Id(), KindTrait::LetsEffectsThrough)) return hit;
  if (rule.isAddVBs) hit.IsAddedBlocker = HitBorders(*tiled, blockers);

  Blocker* first = tiled->MatchBlocker();
  // Stops the effect without losing a hit point.
  if (first && IsChickenClose(first->Id())) return {true, hit.IsAddedBlocker};
  // BeTriggerTiled is the cell whose effect set this one off. If a piece at A sets off one at B,
  // the blast from B that comes back over A takes only the floor while a movable piece is there.
  if (tiled == m_orign->BeTriggerTiled) {
    // The piece that set this one off has been dealt with; what lies under it has not.
    if (tiled->CanMoveBlocker) {
      HitBottom(*tiled, blockers, rule);
    } else if (CanTakeHit(first) && !first->IsMultiTiledCom()) {
      AddHit(*first, blockers);
    }
    return hit;
  }
  if (!first || !first->CanReceiveGameplayDamage() || HasTrait(first->Id(), KindTrait::LeavesByExit))
    return hit;

  if (first->CanBlock() && first->CurHP > 0) {
    AddHit(*first, blockers);
    return {true, true};
  }
  // On its own cell the effect tries the floor first. If that takes no hit, the cell goes through
  // the ordinary checks below.
  if (!rule.skipOriginOnlyBottom && tiled == m_orign && tiled->IsCanCrushBottomBlocker() &&
      HitBottom(*tiled, blockers, rule))
    return {false, true};
  if (rule.isAddMagicHat && !first->IsMultiTiledCom() && first->IsCatcher()) {
    AddHit(*first, blockers, false);
    return {false, true};
  }
  // HitFirst fills in hit even when it returns false, so what it added is not lost by returning
  // here.
  if (!HitFirst(*first, *tiled, blockers, rule, hit)) return hit;
  if (first->Layer() == BlockLayer::Top && tiled->CanMoveBlocker)
    m_markBlocks.push_back(tiled->CanMoveBlocker);
  // The right side of |= is evaluated even when the flag is already set, so the floor is still
  // tried; a short-circuit || would skip it.
  if (!(tiled == m_orign && rule.skipOriginOnlyBottom) && !rule.isSkipBottom)
    hit.IsAddedBlocker |= CheckBottomMatch(*first, blockers) != nullptr;
  hit.IsResist = first->CanBlock();
  return hit;
}

bool EffectBase::HitFirst(Blocker& first, Tiled& tiled, BlockerRefs& blockers, const HitRule& rule,
                          Hit& hit) {
  bool isHit = false;
  if (first.IsMultiTiledCom()) {
    // An obstacle over four cells comes up four times if the effect covers it all, but the run's
    // number lets it be hit once. JellyfishCrush is exempt and can hit it on each cell.
    const bool isFresh =
        first.CheckCanAddDestroy(m_triggerEffectGuid) || m_effType == EffectType::JellyfishCrush;
    isHit = first.CanMatch() && isFresh;
  } else if (HasTrait(first.Id(), KindTrait::OnlyBoosters)) {
    isHit = m_effType == EffectType::BoostCrossLine || m_effType == EffectType::HammerMallet ||
            m_effType == EffectType::BoostTNT;
  } else if (first.CanMatch()) {
    if (first.IsSwitching()) {
      hit.IsAddedBlocker |= CheckBottomMatch(first, blockers) != nullptr;
      return false;
    }
    // An earlier hit or match has used this piece up, so the hit passes on to what it covered.
    if (first.MarkMatch() && first.CurHP <= 0) {
      hit.IsAddedBlocker |= HitWhatItCovered(first, tiled, blockers, rule);
      return false;
    }
    if (first.CrushState || first.Falling) {
      if (!rule.isSkipBottom) hit.IsAddedBlocker |= CheckBottomMatch(first, blockers) != nullptr;
      return false;
    }
    isHit = true;
  }
  if (isHit) AddHit(first, blockers);
  hit.IsAddedBlocker |= isHit;
  // True even without a hit, so that the caller still goes on to the covered piece and the floor.
  return true;
}

// The floor shares a hit only beneath the cell's own movable piece. A sticky piece, or a cover on
// either upper layer, keeps it from being hit.
Blocker* EffectBase::CheckBottomMatch(Blocker& blocker, BlockerRefs& blockers) {
  Tiled* tiled = blocker.SelfTiled;
  if (!tiled || !tiled->CanMoveBlocker || tiled->CanMoveBlocker->Id() != blocker.Id() || blocker.IsSticky())
    return nullptr;
  if (tiled->BlockerList.empty() || tiled->TopBlocker() || tiled->TopTopBlocker() ||
      !tiled->IsCanCrushBottomBlocker()) {
    return nullptr;
  }
  Blocker* bottom = tiled->BottomBlocker();
  if (!CanTakeHit(bottom)) return nullptr;
  AddHit(*bottom, blockers);
  return bottom;
}

void EffectBase::AgainTryMatch() {
  if (Level().GameState() == LevelPlayState::enSkipComplete) return;
  // The predicate creates effects, which is sound because erase_if calls it once for each item.
  // Items that set nothing off stay and are destroyed like the rest.
  std::erase_if(m_matchItems, [this](const BlockerRef& item) { return item && SetsOff(*item); });
}

bool EffectBase::SetsOff(Blocker& check) {
  Tiled* tiled = check.SelfTiled;
  const bool isOnItsCell = tiled == m_orign;
  if (!tiled || (isOnItsCell && !SetsOffOnItsCell()) || check.CrushState) return false;
  int id = check.Id();
  if (!IsSpecialPiece(id) || (IsAreaBlocker(id) && check.IsBornOfLollipop())) return false;
  if (IsLineBlocker(id) && !tiled->CanMoveBlocker) return false;
  if (IsAreaBlocker(id)) check.DisableSameColorCrushAnim();
  // Lets the new effect recognize this cell in CheckValidBlockers when it reaches back.
  if (!isOnItsCell) tiled->BeTriggerTiled = m_orign;
  // Null when no class is registered for the effect; the piece then stays among the ordinary hits.
  return m_ctrl->CreateEffect(EffectOfPiece(id), tiled, *m_data, {.id = id}) != nullptr;
}

void EffectBase::SortByTiled(BlockerRefs& blockers) {
  const auto cellOf = [](const BlockerRef& each) {
    return each && each->SelfTiled ? each->SelfTiled->Guid() : -1;
  };
  // Stable, so blockers of one cell keep the order in which they were hit: cells 7, 3, 7 become 3,
  // 7, 7 with the two of cell 7 as before. Blockers that are gone or have no cell share the key
  // -1.
  std::stable_sort(blockers.begin(), blockers.end(),
                   [&](const BlockerRef& a, const BlockerRef& b) { return cellOf(a) < cellOf(b); });
}

void EffectBase::ResetBlockTriggerEffect(const BlockerRefs& blockers) {
  for (Blocker* blocker : StillThere(blockers)) {
    blocker->SetTriggerEffect(false);
    blocker->ForgetTriggerEffect(m_triggerEffectGuid);
  }
}

void EffectBase::ReleaseMarkBlocks() {
  for (Blocker* piece : StillThere(m_markBlocks)) piece->OnEffectFinished();
}

EffectType EffectOfPiece(int blockId) {
  switch (blockId) {
    case BlockerID::squareid:
      return EffectType::SquareCrush;
    case BlockerID::horizontal:
    // Both line pieces give the same effect; the id that SetsOff passes along tells them apart.
    case BlockerID::vertical:
      return EffectType::LineCrush;
    case BlockerID::package:
      return EffectType::AreaCrush;
    case BlockerID::multicolor:
      return EffectType::SameColorBase;
    case BlockerID::super_samecolor_id:
      return EffectType::SuperSameColorBase;
    default:
      return EffectType::None;
  }
}

}  // namespace board
