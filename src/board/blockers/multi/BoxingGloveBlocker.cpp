/*
 * Collects pieces of one colour and, once full, punches along its row or column to the last cell
 * of the board. OnFull starts a chain on m_waitTimer: Punch fixes and marks the path, HitNext
 * clears it cell by cell in step with the moving fist, and Arrive clears the floor under the
 * glove, ends it and lets pieces fall. From the building of the board until it goes, the glove
 * also keeps its path in a list of the level, so that planes aim elsewhere.
 */
#include "board/blockers/multi/BoxingGloveBlocker.h"

#include <algorithm>

#include "board/blockers/core/AnchorRecord.h"
#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/KindTraits.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundGloveCollects = 324, kSoundPunches = 325, kVibrateGloveCollect = 57, kVibratePunch = 56;
constexpr float kGloveAims = 0.16f, kDrawsBack = 0.2f, kPunchesCell = 0.035f;  // seconds
constexpr int kPieceIcons = 30000, kFistIcons = 31198;                         // and the colour

const config::BoxingGloveBlockData* GloveRecord(const Tiled* anchor) {
  return FindRecord(Level().CurrentLevelScriptableData->BoxingGloveBlockerDataList, anchor);
}

}  // namespace

void BoxingGloveBlocker::OnCreated(const config::LevelBlockData* saved) {
  const auto* record = GloveRecord(SelfTiled);
  // Without a record, or with 0 in it, the glove punches up and wants red. The direction must be
  // known before the base class goes on, as GetArea depends on it.
  m_direction = record && record->Direction > 0 ? Direction(record->Direction) : Direction::Up;
  m_color = record && record->ColorId > 0 ? record->ColorId : int(BlockerID::baseredid);
  m_path.clear();
  m_next = 0;
  m_juicy = nullptr;
  CollectorBlocker::OnCreated(saved);
}

int BoxingGloveBlocker::CountInLevel() const {
  const auto* record = GloveRecord(SelfTiled);
  return record ? record->Num : 0;
}

MultiTiledBlocker::Area BoxingGloveBlocker::GetArea() const {
  const bool isUpright = m_direction == Direction::Up || m_direction == Direction::Down;
  return isUpright ? Area{2, 1} : Area{1, 2};
}

// Drawn as it punches to the right; what is read on it stays upright.
void BoxingGloveBlocker::OnShown() {
  const float angle = AngleOf(m_direction);
  CollectorBlocker::OnShown();
  Mono()->TurnPart("Turned", angle);
  Mono()->TurnPart("Upright", -angle);
  // Punch hides or moves these parts, so each is put back to its place at rest.
  Mono()->ShowPart("Upright", true);
  Mono()->MovePart("Arm", {});
  Mono()->StretchPart("Spring", {0.4f, 0.62f});
  Mono()->MovePart("Fist", {0.4f, 0});
  Mono()->SetPartIcon("Wants", kPieceIcons + Color());
  Mono()->SetPartIcon("Fist", kFistIcons + Color());
  Mono()->SetPartText("Count", std::to_string(NeedCollectCount()));
}

void BoxingGloveBlocker::OnCollected(int missing) {
  if (Mono()) Mono()->SetPartText("Count", std::to_string(missing));
  PlayCommonAnimation("ele_anim_boxingglove_base");
  Level().Stage().PlayLimitSound(kSoundGloveCollects);
  Level().Stage().Vibrate(kVibrateGloveCollect);
}

std::vector<Tiled*> BoxingGloveBlocker::Path() const {
  const bool isFistFirst = m_direction == Direction::Up || m_direction == Direction::Left;
  Tiled* fist = isFistFirst ? SelfTiled : SelfTiled->Neighbor(m_direction);
  if (!fist) fist = SelfTiled;  // it sticks out over the edge of the board
  std::vector<Tiled*> path;
  // Gaps inside the path stay, those after the last valid cell go: valid, gap, valid, gap, gap
  // gives a length of 3. It starts at 1 so that the path is never empty, which HitNext and Arrive
  // rely on.
  size_t length = 1;
  for (Tiled* tiled = fist; tiled; tiled = tiled->Neighbor(m_direction)) {
    path.push_back(tiled);
    if (tiled->IsValidTiled()) length = path.size();
  }
  path.resize(std::min(path.size(), length));
  return path;
}

// Planes look for something that it won't clear anyway; likewise with all cells of an obstacle in its way.
void BoxingGloveBlocker::OnBoardBuilt() {
  CollectorBlocker::OnBoardBuilt();
  auto avoid = [this](Tiled* tiled) {
    // Each glove lists a cell once, but the level's list gets one entry per glove. Where two paths
    // cross, the cell stands there twice and stays avoided until both gloves are gone.
    auto& mine = m_forbidSquareTiledList;
    if (!tiled || std::find(mine.begin(), mine.end(), tiled) != mine.end()) return;
    mine.push_back(tiled);
    Level().BoxGlovesPathTiledList.push_back(tiled);
  };
  for (Tiled* tiled : Path()) {
    Blocker* middle = tiled->MiddleBlocker();
    const auto* large = middle ? dynamic_cast<const MultiTiledBlocker*>(&middle->Entity()) : nullptr;
    // The punch may hit any part of a large obstacle and so the whole of it; one with
    // OneRowOrColumn adds only the cells on the path itself.
    if (large && !HasTrait(middle->Id(), KindTrait::OneRowOrColumn)) {
      for (const MultiTiledComBlocker* part : large->SelfComList()) avoid(part->SelfTiled);
    }
    avoid(tiled);
  }
}

void BoxingGloveBlocker::OnDestroyObj(bool isQuit) {
  for (const Tiled* tiled : std::exchange(m_forbidSquareTiledList, {})) {
    auto& all = Level().BoxGlovesPathTiledList;
    auto at = std::find(all.begin(), all.end(), tiled);
    // Takes out a single entry, as another glove may have entered the same cell.
    if (at != all.end()) all.erase(at);
  }
  CollectorBlocker::OnDestroyObj(isQuit);
}

void BoxingGloveBlocker::OnFull() {
  m_waitTimer.Start(kGloveAims, [this] { Punch(); });
}

void BoxingGloveBlocker::Punch() {
  TellLargeEffect(*SelfTiled, EffectType::BoxingGlove, m_direction);
  // Kept until Arrive, so that exactly the cells marked here are unmarked there.
  m_path = Path();
  for (Tiled* tiled : m_path) tiled->SetMarked(true);
  Level().Stage().PlayLimitSound(kSoundPunches);
  Level().Stage().Vibrate(kVibratePunch);
  PlayCommonAnimation("ele_anim_boxingglove_draws_back");
  m_waitTimer.Start(kDrawsBack, [this] {
    // The fist starts on the first cell, so 5 cells are 4 widths of way. It takes 5 * 0.035 =
    // 0.175 seconds, just as long as the five steps of HitNext before Arrive.
    const float way = float(m_path.size() - 1) * Tiled::WIDTH, seconds = kPunchesCell * float(m_path.size());
    if (Mono()) {
      Mono()->ChangeSortLayer("Effect");
      Mono()->ShowPart("Upright", false);
      Mono()->MovePart("Fist", {0.4f + way, 0}, seconds);
      Mono()->MovePart("Arm", {way / 2, 0}, seconds);
      Mono()->StretchPart("Spring", {0.4f + way, 0.62f}, seconds);
    }
    HitNext();
  });
}

void BoxingGloveBlocker::HitNext() {
  Tiled& tiled = *m_path[m_next];
  // Juice is poured before the cell is cleared, while its floor and piece are still there to take
  // it.
  for (const Blocker* hit : {tiled.BottomBlocker(), tiled.CanMoveBlocker}) {
    if (m_juicy && hit) Juice().Pour(*m_juicy, *hit);
  }
  // The first cell with juice becomes the source for all cells after it. Set after the pouring, it
  // doesn't pour on itself.
  if (!m_juicy && JuiceFlow::IsOn(tiled)) m_juicy = &tiled;
  // A gap isn't hit but still takes its step, which keeps the hits level with the fist.
  if (tiled.IsValidTiled()) tiled.DestroyAllBlockers(EffectType::BoxingGlove, false);
  if (++m_next == m_path.size()) return m_waitTimer.Start(kPunchesCell, [this] { Arrive(); });
  m_waitTimer.Start(kPunchesCell, [this] { HitNext(); });
}

void BoxingGloveBlocker::Arrive() {
  TiledMap& map = Level().Map();
  map.PlayShake(true);
  if (TiledMapMono* view = map.Mono())
    view->ShowEffect("BoxingGloveDestroy01", m_path.back()->LocalPosition());
  ClearFloor();
  for (Tiled* tiled : m_path) tiled->SetMarked(false);
  // Moved into a local, so that nothing of the glove is touched after End. The cells are asked to
  // fall only then, when the glove no longer stands in the way.
  std::vector<Tiled*> path = std::exchange(m_path, {});
  End();
  for (Tiled* tiled : path) tiled->CheckTriggerFall(true);
}

// What lies under its own two cells goes too.
void BoxingGloveBlocker::ClearFloor() {
  for (const MultiTiledComBlocker* part : SelfComList()) {
    Blocker* floor = part->SelfTiled ? part->SelfTiled->BottomBlocker() : nullptr;
    // A floor that juice fills is left alone, and so is one that can't take damage now.
    if (!floor || HasTrait(floor->Id(), KindTrait::FilledByJuice) || !floor->CanReceiveGameplayDamage())
      continue;
    floor->SetMatchEffectType(EffectType::BoxingGlove);
    // Where OnRealDestroy returns false, the floor is taken out of the cell here.
    if (!floor->OnRealDestroy(part->SelfTiled)) part->SelfTiled->RemoveBlocker(floor, false);
  }
}

}  // namespace board
