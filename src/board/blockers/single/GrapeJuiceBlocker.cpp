/*
 * Spreads juice from floor to floor, one short timer after another. Once JoinMatch has marked the
 * floors of a match, a Fill takes one from Disable through PlayAnim to Enable, and
 * FindNextGrapeJuiceBlocker passes the juice to marked neighbours on all eight sides. Outside a
 * match, ExpectJuice notes a source and a way, and a later hit in DestroyStage turns that note
 * into a Fill. HasJuice is true from PlayAnim on, so drawing and hits treat a filling floor like a
 * full one.
 */
#include "board/blockers/single/GrapeJuiceBlocker.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/KindTraits.h"
#include "board/map/BoardRecord.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr float kGlassFills = 0.117f;  // seconds
constexpr int kSoundFlows = 301;

GrapeJuiceBlocker* JuiceOn(const Tiled* tiled) {
  return tiled ? dynamic_cast<GrapeJuiceBlocker*>(tiled->BottomBlocker()) : nullptr;
}

bool WantsJuice() {
  if (Level().Map().CheekLevelHaveTarget(BlockerID::grape_juice_id)) return true;
  const std::vector<Blocker*> all = Level().Map().AllBlockers();
  return std::any_of(all.begin(), all.end(), [](const Blocker* blocker) {
    return IsGrapeJuice(blocker->Id()) || IsCandiesBlocker(blocker->Id()) ||
           IsBlockerType(BlockerClassType::GrapeCascade, blocker->Id());
  });
}

bool CanHoldJuice(const Tiled& tiled) {
  const Blocker* middle = tiled.MiddleBlocker();
  return tiled.IsValidTiled() && !tiled.BottomBlocker() &&
         (!middle || !HasTrait(middle->Id(), KindTrait::NeverDestroyed));
}

}  // namespace

// The kept cells are looked up by guid, and a guid past the end counts as not kept, so with an
// empty list each juice floor already placed shows full at once. Floors added here begin empty.
void LayGrapeJuice(const std::vector<RecordTiledData>& kept) {
  if (!WantsJuice()) return;
  for (const auto& tiled : Level().Map().TiledArray()) {
    const size_t guid = size_t(tiled->Guid());
    const bool isKept = guid < kept.size() && kept[guid].TiledType != config::TiledType::None;
    if (GrapeJuiceBlocker* juice = JuiceOn(tiled.get())) {
      if (!isKept) juice->ShowFull();
    } else if (CanHoldJuice(*tiled)) {
      tiled->AddBlocker(BlockerManager::Instance().Build(BlockerID::grape_juice_id, tiled.get()));
    }
  }
}

void GrapeJuiceBlocker::Reborn(int id, int parent) {
  JoinedBackgroundBlocker::Reborn(id, parent);
  m_displayState = DisplayStateEnum::Disable;
  m_isInMatch = false;
  ForgetFlow();
}

void GrapeJuiceBlocker::Remember(BlockerMemory& memory) { memory("DisplayState", m_displayState); }

void GrapeJuiceBlocker::ForgetFlow() {
  m_specialExpandIndex = -1;
  m_grapeJuiceMoveDirection = Direction::None;
}

bool GrapeJuiceBlocker::IsJoined(const Tiled& neighbour, int /*sheet*/) const {
  const GrapeJuiceBlocker* other = JuiceOn(&neighbour);
  return other && other->HasJuice();
}

void GrapeJuiceBlocker::ShowFull() {
  m_displayState = DisplayStateEnum::Enable;
  RefreshBg();
}

// --- it flows ---

void GrapeJuiceBlocker::ExpectJuice(int fromGuid, Direction way) {
  // The first source and the first real way win; later calls change neither until ForgetFlow.
  if (m_specialExpandIndex < 0) m_specialExpandIndex = fromGuid;
  if (m_grapeJuiceMoveDirection == Direction::None) m_grapeJuiceMoveDirection = way;
}

// A hit lets in what was to come. Within a match the juice goes its own way.
Blocker* GrapeJuiceBlocker::DestroyStage(Tiled* /*tiled*/) {
  SetMarkMatch(false);
  if (m_isInMatch) return this;
  if (HasJuice() || m_specialExpandIndex < 0) {
    ForgetFlow();
  } else {
    Fill(m_grapeJuiceMoveDirection == Direction::None ? WayFromFullNeighbour() : m_grapeJuiceMoveDirection);
  }
  return this;
}

Direction GrapeJuiceBlocker::WayFromFullNeighbour() const {
  using D = Direction;
  // The way points off the full neighbour: juice above gives Down. Up is asked first, then Down,
  // Left and Right.
  for (auto [side, way] :
       {std::pair(D::Up, D::Down), {D::Down, D::Up}, {D::Left, D::Right}, {D::Right, D::Left}}) {
    const GrapeJuiceBlocker* other = JuiceOn(SelfTiled->Neighbor(side));
    if (other && other->HasJuice()) return way;
  }
  return D::None;
}

// A full floor passes the juice on with no wait, and one that is still filling ignores the call,
// so a second Fill can't count the same floor twice.
void GrapeJuiceBlocker::Fill(Direction way) {
  if (m_displayState == DisplayStateEnum::Enable) return FindNextGrapeJuiceBlocker();
  if (m_displayState == DisplayStateEnum::PlayAnim) return;
  m_displayState = DisplayStateEnum::PlayAnim;
  m_grapeJuiceMoveDirection = way;
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  Level().Stage().PlayLimitSound(kSoundFlows);
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowEffect("GrapeJuiceFlows", LocalPosition());
  // PlayAnim has to be set before these refreshes: SheetCount and the neighbours' IsJoined read it
  // through HasJuice.
  RefreshBg();
  RefreshNearBg();
  PlayCommonAnimation("grape_juice_fills");
  m_checkNextTimer.StartHolding(kGlassFills, [this] { OnFilled(); });
}

void GrapeJuiceBlocker::OnFilled() {
  m_displayState = DisplayStateEnum::Enable;
  DecrNeedTargetCount();
  FindNextGrapeJuiceBlocker();
  ForgetFlow();
}

// To the floors beside it that belong to the same match.
void GrapeJuiceBlocker::FindNextGrapeJuiceBlocker() {
  // Clearing the mark first keeps two full neighbours from calling each other without end. In a
  // marked row of three with the first full, the second is full after 0.117 seconds and the third
  // after 0.234.
  if (!std::exchange(m_isInMatch, false)) return;
  using D = Direction;
  std::vector<std::pair<GrapeJuiceBlocker*, D>> next;
  for (D way : {D::Up, D::LeftUp, D::RightUp, D::Down, D::LeftDown, D::RightDown, D::Left, D::Right}) {
    GrapeJuiceBlocker* other = JuiceOn(SelfTiled->Neighbor(way));
    if (other && other->m_isInMatch && other->m_displayState != DisplayStateEnum::PlayAnim)
      next.emplace_back(other, way);
  }
  for (auto [other, way] : next) other->Fill(way);
}

}  // namespace board
