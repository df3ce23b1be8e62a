/*
 * Hits the cells around a square piece, sends planes to chosen targets, and ends when both are
 * over. OnStart gathers the neighbours before it chooses targets, since gathering takes their
 * cells off the level's target list. From there two paths run side by side: Finish breaks the
 * gathered blockers, and each landing comes back through OnArrived. Both call CheckStepEnd, which
 * ends the run once. Subclasses alter the size of the blast, what a plane does on landing and what
 * else must be awaited.
 */
#include "board/effects/specials/EffectSquareBase.h"

#include <algorithm>
#include <cmath>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/effects/EffectTable.h"
#include "board/effects/targets/BestMatchFacade.h"
#include "board/effects/targets/WithEffectBestMatchFilter.h"
#include "board/effects/views/ComposeViews.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundLanding = 54, kVibrateTrigger = 19, kVibrateStrike = 20;
constexpr float kTakeOffTrail = 1, kLandingTrail = 1.5f;  // seconds

// Where each plane of a formation takes off to.
engine::Vec3 GetAirplaneDirection(int index, int total) {
  constexpr float kFive[][2] = {{0, 1}, {-1, 0}, {1, 0}, {-0.50702f, -0.86193f}, {0.50702f, -0.86193f}};
  if (total == 2) return {index == 0 ? -1.0f : 1.0f, 0};
  if (total == 5) return {kFive[index][0], kFive[index][1]};
  // Other totals are spread evenly round a circle, starting straight down. With three, the angles
  // are -90, 30 and 150 degrees: down, upper right, upper left. The max keeps a total of 0 from
  // dividing by zero.
  const float angle = (360.0f / float(std::max(total, 1)) * float(index) - 90) * 3.14159265f / 180;
  return {std::cos(angle), std::sin(angle)};
}

}  // namespace

// --- life ---

void EffectSquareBase::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                             EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  MarkPiece(m_orign->CanMoveBlocker);
  m_NeighborTiledList.clear();
  m_squareTargetTiledList.clear();
  m_flying = 0;
  m_IsFinished = m_isSameColorBornSquare = m_isEnded = false;
  m_orign->SetSquareTarget(true);
}

void EffectSquareBase::OnRecovery() {
  EffectBase::OnRecovery();
  for (SquareCrushBehaviour& plane : m_planes) plane.Stop();
  m_SquareFly.Recycle();
  m_BangEffect.Recycle();
}

void EffectSquareBase::MarkPartner(Tiled& tiled) {
  MarkPiece(tiled.CanMoveBlocker);
  tiled.SetSquareTarget(true);
}

void EffectSquareBase::HideBoth() {
  for (Tiled* tiled : {m_orign, m_args.other}) {
    if (tiled && tiled->CanMoveBlocker) tiled->CanMoveBlocker->SetActive(false);
  }
}

// The planes take off at once; its own blast follows in Finish.
void EffectSquareBase::OnStart() {
  const Blocker* piece = m_orign->CanMoveBlocker;
  m_isSameColorBornSquare = piece && piece->IsBornOfLollipop();
  // A square born of a lollipop hits no neighbours; its own piece still breaks in Finish, and its
  // planes still fly.
  if (!m_isSameColorBornSquare) GetNeighborAround();
  std::vector<SquareTarget> targets = ChooseTargets(GetRockCount());
  core::EventDispatcher::Notify(event::OneStepHasDone);

  const engine::Vec3 at = m_orign->LocalPosition();
  if (m_row) {
    m_SquareFly.Show(m_row->StartAniName, at);
    m_SquareFly.StartExpl(at, StillThere(m_NeighborTiledList), {.force = m_row->AroundForce});
  }
  if (IsBigBang()) m_BangEffect.Show("SquareBigBang", at);
  Level().Stage().Vibrate(kVibrateTrigger);
  // Only SuperPropeller makes the planes one formation. Otherwise each is launched with a count of
  // 1, even when a pair sends three, and the targets keep the order they were chosen in.
  const int formation = Level().SuperCardBuff.SuperPropeller ? int(targets.size()) : 1;
  if (formation > 1) ReorderTargetsForCrossing(targets);
  for (size_t i = 0; i < targets.size(); ++i) Launch(*m_orign, targets[i], int(i), formation, false);
}

void EffectSquareBase::Play() {
  BlockerManager::Instance().AddDestroyBorders();
  m_matchSuccess = true;
  if (m_row) WaitTime = m_row->PlayWaitTime;
}

void EffectSquareBase::Finish() {
  m_data->isSucced = true;
  CollectCombination(m_args.other);
  OnDestoryNeighborAround();
  m_SquareFly.Recycle(kTakeOffTrail);
  m_BangEffect.Recycle(kLandingTrail);
  // Set before the check: if the planes have landed already, no later landing will come to end the
  // run.
  m_IsFinished = true;
  CheckStepEnd();
}

void EffectSquareBase::CheckStepEnd() {
  // The exchange stands last, so m_isEnded is set only when the other conditions hold, and a later
  // call returns. With two planes and the blast over, the first landing leaves m_flying at 1 and
  // returns; the second brings it to 0 and ends the run.
  if (!m_IsFinished || m_flying > 0 || !IsEverythingOver() || std::exchange(m_isEnded, true)) return;
  End();
}

// --- its own blast ---

void EffectSquareBase::GetNeighborAround() {
  using D = Direction;
  for (D way : {D::Up, D::Left, D::Down, D::Right}) CheckValidMatch(m_orign->Neighbor(way));
  if (IsBigBang()) {
    for (D way : {D::LeftUp, D::LeftDown, D::RightUp, D::RightDown}) CheckValidMatch(m_orign->Neighbor(way));
  }
  BlockerManager::Instance().AddValidDestroyBlockers(m_orign);
}

// The planes look elsewhere, but for what the blast leaves standing.
void EffectSquareBase::CheckValidMatch(Tiled* tiled) {
  if (!tiled || !CheckValidBlockers(tiled, m_NeighborTiledList, {}).IsAddedBlocker) return;
  tiled->SetSquareTarget(true);
  m_squareTargetTiledList.push_back(tiled);
  std::erase(Level().Map().SquareTargetTiledLst, tiled->Guid());
  CheckIsNeedSetSquareEffect(*tiled);
}

// Notes on the cell the Guid of a blocker that still has hit points, or -1 if it has none or is
// filled by juice. A blocker over several cells shares the hit points of its Entity, so each cell
// it covers gets the Guid of the part standing there, not just the cell that was hit.
void EffectSquareBase::CheckIsNeedSetSquareEffect(Tiled& tiled) {
  Blocker* first = tiled.MatchBlocker();
  if (!first || !first->IsCanSquareSelect()) return;
  if (!first->IsMultiTiledCom()) {
    tiled.SquareEffectTiledBlkGUID =
        first->CurHP > 0 && !HasTrait(first->Id(), KindTrait::FilledByJuice) ? first->Guid() : -1;
    return;
  }
  const Blocker* whole = &first->Entity();
  if (whole->CurHP < 1) return;
  for (const auto& other : Level().Map().TiledArray()) {
    Blocker* part = other->MatchBlocker();
    if (part && &part->Entity() == whole) other->SquareEffectTiledBlkGUID = part->Guid();
  }
}

void EffectSquareBase::OnDestoryNeighborAround() {
  for (Tiled* tiled : m_squareTargetTiledList) {
    tiled->SetSquareTarget(false);
    tiled->SquareEffectTiledBlkGUID = -1;
  }
  std::vector<Blocker*> specials;
  // Specials are held back from the destroy list: they go off by OnTriggerEffect after the rest is
  // destroyed. References that have gone empty or lost their cell since OnStart are dropped.
  std::erase_if(m_NeighborTiledList, [&](const BlockerRef& blocker) {
    if (!blocker || !blocker->SelfTiled) return true;
    if (blocker->IsNoColor()) specials.push_back(blocker.Get());
    return blocker->IsNoColor();
  });
  for (Tiled* tiled : {m_orign, m_args.other}) {
    if (!tiled) continue;
    tiled->SetSquareTarget(false);
    Blocker* piece = tiled->CanMoveBlocker;
    if (!piece) continue;
    piece->CrushState = false;
    CheckBottomMatch(*piece, m_NeighborTiledList);
    m_NeighborTiledList.push_back(piece);
    for (int id : {BlockerID::left_candy, BlockerID::top_candy}) {
      if (Blocker* wall = tiled->GetEliminableBorder(id)) AddHit(*wall, m_NeighborTiledList);
    }
  }
  DestroyHits(m_NeighborTiledList, EffectType::None);
  for (Blocker* special : specials) special->OnTriggerEffect();
}

// --- planes ---

int EffectSquareBase::GetRockCount() const {
  const bool isSuper = Level().SuperCardBuff.SuperPropeller;
  return IsBigBang() ? (isSuper ? 5 : 3) : (isSuper ? 2 : 1);
}

// Of a recorded move; nothing while the player plays.
std::vector<SquareTarget> EffectSquareBase::RecordedTargets(int count) {
  std::vector<SquareTarget> targets;
  for (Tiled* tiled : SpoutTargets::Prescribed(count))
    targets.push_back(SquareTarget::Reserve(*tiled, tiled->MatchBlocker()));
  return targets;
}

std::vector<SquareTarget> EffectSquareBase::ChooseTargets(int count) {
  LevelContext& level = Level();
  std::vector<SquareTarget> targets = RecordedTargets(count);
  if (!targets.empty()) return targets;
  if (TargetSpType() == 0) {
    targets = BestMatchFacade::GetBestTileds(count, m_carriesJuice);
    for (const SquareTarget& target : targets) level.SamecolorSquareChaseData.OnChosen(*target.tiled);
  } else {
    for (int i = 0; i < count; ++i) {
      // Asked one at a time, with empty answers left out, so fewer targets than count may come
      // back, even none.
      if (const SquareTarget target = BestMatchFacade::GetBestTiledByCompose(TargetSpType(), m_carriesJuice))
        targets.push_back(target);
    }
  }
  for (const SquareTarget& target : targets) level.Log().AddTargetTiled(target.tiled->Guid());
  return targets;
}

// Each plane gets the target that lies most against the way it takes off: their paths cross.
void EffectSquareBase::ReorderTargetsForCrossing(std::vector<SquareTarget>& targets) const {
  const int count = int(targets.size());
  std::vector<SquareTarget> ordered(targets.size());
  std::vector<bool> isTaken(targets.size());
  for (int pass = 0; pass < count; ++pass) {
    // The score is a negated dot product of two unit vectors, from -1 to 1, so starting at -2 lets
    // the first free pair count. Each pass fixes the best pair left over. With two planes, plane 0
    // leaves to the left: a target on the right scores 1 for it and one on the left -1, so it
    // takes the right one and plane 1 the left.
    float most = -2;
    int plane = -1, target = -1;
    for (int j = 0; j < count; ++j) {
      for (int k = 0; k < count; ++k) {
        // A filled place in ordered marks the plane as served, so the targets passed in must not
        // be empty ones.
        if (ordered[size_t(j)] || isTaken[size_t(k)]) continue;
        const engine::Vec3 out = GetAirplaneDirection(j, count);
        const engine::Vec3 way =
            (targets[size_t(k)].tiled->LocalPosition() - m_orign->LocalPosition()).Normalized();
        const float against = -(out.x * way.x + out.y * way.y);
        if (against > most) most = against, plane = j, target = k;
      }
    }
    ordered[size_t(plane)] = targets[size_t(target)];
    isTaken[size_t(target)] = true;
  }
  targets = std::move(ordered);
}

void EffectSquareBase::Launch(Tiled& from, const SquareTarget& target, int index, int count,
                              bool isGhostPlane) {
  // Landed planes are used again. New ones go into a deque, where emplace_back leaves the others
  // in place, so references to planes in flight stay valid.
  auto idle =
      std::find_if(m_planes.begin(), m_planes.end(), [](const auto& plane) { return !plane.IsFlying(); });
  SquareCrushBehaviour& plane = idle == m_planes.end() ? m_planes.emplace_back() : *idle;
  ++m_flying;
  plane.Start({&from, target, index, count, isGhostPlane, TargetSpType() != 0,
               [this](SquareCrushBehaviour& landed) { OnArrived(landed); },
               [this] {
                 const std::vector<SquareTarget> other = ChooseTargets(1);
                 return other.empty() ? SquareTarget() : other.front();
               }});
  ShowPlane(plane.View(), from, TargetSpType(), isGhostPlane);
}

void EffectSquareBase::OnArrived(SquareCrushBehaviour& plane) {
  SquareTarget target = plane.Target();
  if (target) {
    if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("SquareArriveBang", plane.Position());
    Level().Stage().PlayLimitSound(kSoundLanding);
    OnArrivedTargetTiled(target);
    // Done before the count goes down: a ghost raises m_flying from 1 to 2, this landing takes it
    // back to 1, and the run goes on until the ghost lands. Launched after CheckStepEnd, it would
    // leave from a run that may be over.
    if (!plane.IsGhostPlane() && TargetSpType() == 0) TrySpawnGhostPlane(*target.tiled);
    target.Release();
  }
  // Counts down for a plane without a target too, or the run would not end.
  --m_flying;
  CheckStepEnd();
}

void EffectSquareBase::OnArrivedTargetTiled(SquareTarget& target) {
  BlockerRefs hit;
  CheckValidBlockers(target.tiled, hit, {.isAddVBs = false});
  Level().Stage().Vibrate(kVibrateStrike);
  Level().Map().DestroyBlockers(StillThere(hit), m_effType);
  ResetBlockTriggerEffect(hit);
}

void EffectSquareBase::TrySpawnGhostPlane(Tiled& from) {
  if (!Level().SuperCardBuff.GhostPlane || m_isSameColorBornSquare) return;
  for (const SquareTarget& target : ChooseTargets(1)) Launch(from, target, 0, 1, true);
}

// --- EffectSquareCrush, EffectSquareAndSquare ---

void EffectSquareCrush::OnStart() {
  InitTableData(3);
  EffectSquareBase::OnStart();
  HideBoth();
}

void EffectSquareAndSquare::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                  EffectArgs args) {
  EffectSquareBase::Reset(orign, std::move(callback), data, std::move(args));
  // This kind needs a partner cell in args.other; HideBoth and the blast in Finish then take in
  // both.
  MarkPartner(*m_args.other);
}

void EffectSquareAndSquare::OnStart() {
  InitTableData(4);
  EffectSquareBase::OnStart();
  HideBoth();
}

}  // namespace board
