/*
 * Moves two saucers towards each other along m_path, whose indices also number the views in
 * m_line. CurHP is the number of line cells left between them. DestroyCom lowers it at once and
 * only queues the step, so the count can be at zero while steps still wait to be played. BeginStep
 * moves the index, the cells and the picture of one saucer, and EndStep lets the last one to
 * finish call Bump, which ends the blocker.
 */
#include "board/blockers/multi/UFOBlocker.h"

#include <algorithm>

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/PathComBlocker.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

// Seconds: for a step, and the last one; until its new cell is the saucer's, and the old one is free; until
// the two have had enough of each other, and are gone.
constexpr float kStep = 0.2f, kLastStep = 0.16f, kArrives = 0.05f, kFrees = 0.18f, kDizzy = 0.7f,
                kBursts = 0.2f;
constexpr int kSoundMoves = 601, kSoundBursts = 602, kVibrateBursts = 131;
// The line's icon is 1 plus its shape, so shapes have to stay below 3 to keep clear of the
// saucers, which take 4 and 5.
constexpr int kLineIcon = 1, kSaucerIcon = 4;  // behind that of the row
constexpr int kLineOrder = 3, kSaucerOrder = 900;
constexpr const char* kIdle[] = {"ele_anim_ufo_idle", "ele_anim_ufo_idle1"};

}  // namespace

std::vector<Tiled*> UFOBlocker::Cells() const {
  return FollowPath(*SelfTiled, [](const auto& cell) { return NextOf(cell.ufoPathData); });
}

void UFOBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledBlocker::OnCreated(saved);
  // The two end cells are no hit points: a path of six cells gives 4. A path of a single cell
  // would give -1, hence the lower bound.
  const int between = std::max(int(Cells().size()) - 2, 0);
  CurHP = saved ? std::min(saved->CurHp, between) : between;
}

// Only the ends can be hit.
void UFOBlocker::LayOver(Tiled& /*anchor*/) {
  std::vector<Tiled*> cells = Cells();
  // A saved game may have less line left than the level's path. With CurHP 2 on six cells the
  // first four are kept, so the saucers again have two cells between them.
  cells.resize(std::min(cells.size(), size_t(CurHP + 2)));
  m_path.clear();
  for (Tiled* tiled : cells) m_path.push_back(&AddCom<PathComBlocker>(*tiled));
  for (size_t i = 1; i + 1 < m_path.size(); ++i) m_path[i]->IsForbibCom = true;
  m_saucers[0].at = 0;
  m_saucers[1].at = m_path.size() - 1;
  if (Mono()) ShowLine();
}

int UFOBlocker::HitGroupOf(const MultiTiledComBlocker& part) const {
  const auto index = std::find(m_path.begin(), m_path.end(), &part) - m_path.begin();
  // Cells up to the first saucer belong to it, and all others to the second. A part that isn't on
  // the path gets the index past the end, and so 1.
  return size_t(index) <= m_saucers[0].at ? 0 : 1;
}

// --- a hit ---

Blocker* UFOBlocker::DestroyCom(MultiTiledComBlocker& part) {
  SetMarkMatch(false);  // the same move may hit it again
  const size_t number = size_t(HitGroupOf(part));
  if (CurHP < 1) {
    Bump(number);  // there never was a line between them
    return &part;
  }
  SetHP(CurHP - 1);
  if (CurHP == 1) {
    SetTabledata(BlockerID::ufo_b_id);
    for (MultiTiledComBlocker* other : SelfComList()) other->RefreshSelfTableData(Id());
  }
  if (CurHP == 0) {
    // After the last hit every cell is closed. Another hit would find CurHP at 0 and start Bump
    // while the steps are still being played.
    for (MultiTiledComBlocker* other : SelfComList()) other->IsForbibCom = true;
  }
  m_saucers[number].steps.Add([this, number] { return BeginStep(number); },
                              [this, number] { EndStep(number); });
  return &part;
}

float UFOBlocker::BeginStep(size_t number) {
  Saucer& saucer = m_saucers[number];
  MultiTiledComBlocker& left = *m_path[saucer.at];
  // Adding size_t(-1) wraps around and so steps back by one: 5 becomes 4.
  saucer.at += number == 0 ? 1 : size_t(-1);
  MultiTiledComBlocker& reached = *m_path[saucer.at];
  // Cells() follows the path from SelfTiled, so a path built again later starts at the first
  // saucer's new place.
  if (number == 0) SelfTiled = reached.SelfTiled;
  // The old cell closes and the new one opens together. CurHP is read when this runs, not when the
  // step begins, so a last hit in between keeps the new cell closed.
  Later(kArrives, [this, &left, &reached] {
    left.IsForbibCom = true;
    left.CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
    reached.IsForbibCom = CurHP < 1;
  });
  Later(kFrees, [this, &left] { FreeCells({&left}); });

  // The shorter time is for the step that closes the gap: no line left, the last step in this
  // queue, and at most one in the other.
  const bool isLast = CurHP < 1 && saucer.steps.Left() == 1 && m_saucers[1 - number].steps.Left() < 2;
  const float seconds = isLast ? kLastStep : kStep;
  Level().Stage().PlayLimitSound(kSoundMoves);
  // Without a view LayOver skips ShowLine and there are no figures; the cells above change all the
  // same.
  if (m_figures.Count() > number) {
    engine::TweenMove(&m_figures[number].GetNode(), reached.SelfTiled->LocalPosition(), seconds)
        .SetEase(engine::Ease::InOutQuad);
    m_figures[number].Play(number == 0 ? "ufo_leans_on" : "ufo_leans_back");
    // The line piece of the cell just left: one behind the first saucer, one ahead of the second
    // in the path's order.
    m_line[saucer.at + (number == 0 ? size_t(-1) : 1)].SetActive(false);
    ShowEnd(saucer);
  }
  return seconds;
}

void UFOBlocker::EndStep(size_t number) {
  SetMarkMatch(false);  // a blow that was meant for the cell it has left never reaches it
  const bool isMoving =
      std::any_of(m_saucers.begin(), m_saucers.end(), [](const Saucer& s) { return s.steps.Left() > 0; });
  // A saucer that is done early has to wait for the other, so Bump needs CurHP at zero and both
  // queues empty.
  if (CurHP < 1 && !isMoving) return Bump(number);
  if (m_saucers[number].steps.Left() == 0 && m_figures.Count() > number)
    m_figures[number].PlayLoop(kIdle[number]);
}

// Plays the end in two waits: the figures vanish after 0.7 seconds, and End follows 0.2 seconds
// later.
void UFOBlocker::Bump(size_t number) {
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  Level().Stage().PlayOneShot(kSoundBursts);
  Level().Stage().Vibrate(kVibrateBursts);
  if (m_figures.Count() > 1) {
    m_line.Clear();
    m_figures[number].Play("ele_anim_ufo_bump1");
    m_figures[1 - number].Play("ele_anim_ufo_bump2");
  }
  // Taken now and carried by value, so the burst appears where this saucer stood. That may be the
  // second one, whose cell isn't SelfTiled.
  const engine::Vec3 at = m_path[m_saucers[number].at]->SelfTiled->LocalPosition();
  Later(kDizzy, [this, at] {
    m_figures.Clear();
    SetLocalPosition(at);
    if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("UFODestroy", at);
    Later(kBursts, [this] { End(); });
  });
}

// All that is seen of it has views of its own.
void UFOBlocker::OnShown() { Mono()->SetActive(false); }

// The line and the saucers aren't parts of Mono(), so they have to be cleared here.
void UFOBlocker::OnDestroyObj(bool isQuit) {
  m_line.Clear();
  m_figures.Clear();
  MultiTiledBlocker::OnDestroyObj(isQuit);
}

// --- looks ---

void UFOBlocker::ShowLine() {
  // The ends get a line view too, or the indices of m_line would no longer match those of m_path.
  for (const MultiTiledComBlocker* part : m_path)
    m_line.Add(part->SelfTiled->LocalPosition(), kLineOrder)->PlayLoop("lightning_flickers");
  for (size_t i = 1; i + 1 < m_path.size(); ++i) {
    const Tiled& tiled = *m_path[i]->SelfTiled;
    const PathPiece piece =
        PieceBetween(WayTo(tiled, *m_path[i - 1]->SelfTiled), WayTo(tiled, *m_path[i + 1]->SelfTiled));
    m_line[i].ShowIcon(StageIcon(TableData().data.IconId, kLineIcon + piece.shape));
    m_line[i].GetNode().SetLocalAngle(piece.angle);
  }
  for (size_t i = 0; i < m_saucers.size(); ++i) {
    ShowEnd(m_saucers[i]);
    BlockerMono& figure = *m_figures.Add(m_path[m_saucers[i].at]->SelfTiled->LocalPosition(), kSaucerOrder);
    figure.ShowIcon(StageIcon(TableData().data.IconId, kSaucerIcon + int(i)));
    figure.PlayLoop(kIdle[i]);
  }
}

// Where the saucer is the line only leads on to the other one.
void UFOBlocker::ShowEnd(const Saucer& saucer) {
  // For the second saucer at index 0 this wraps to the largest size_t, which the next check turns
  // away just like an index past the end.
  const size_t next = saucer.at + (&saucer == &m_saucers[0] ? 1 : size_t(-1));
  if (next >= m_path.size()) return;
  const PathPiece piece =
      PieceBetween(WayTo(*m_path[saucer.at]->SelfTiled, *m_path[next]->SelfTiled), Direction::None);
  m_line[saucer.at].ShowIcon(StageIcon(TableData().data.IconId, kLineIcon + piece.shape));
  m_line[saucer.at].GetNode().SetLocalAngle(piece.angle);
}

}  // namespace board
