/*
 * Lets the pieces of the old board fall onto the new one while the view follows them down. The
 * constructor takes the old floor and the sprites of its pieces before the map is rebuilt; Begin
 * then gives each falling piece a start, an end and a delay in the new board's coordinates. Pieces
 * that found no cell fall as mere pictures. Step moves them all from the time passed, so no
 * position depends on the one before.
 */
#include "board/multiboard/VisualFallSimulator.h"

#include <algorithm>
#include <cmath>

#include "board/map/LevelContext.h"
#include "board/multiboard/BoardPicture.h"
#include "board/view/TiledMapMono.h"
#include "engine/draw/SpriteRenderer.h"

namespace board {
namespace {

using engine::Vec3;

// Seconds.
constexpr float Duration = 1.3f, CameraDuration = 1.5f;
constexpr float ColumnStagger = 0.1f, InColumnStagger = 0.12f, FixedStartDelay = 0.2f;
constexpr float CameraEaseInPower = 3;
constexpr float kBeside = 2, kBelow = 12, kAbove = 0.8f;  // of the old board is to be seen as well
constexpr int kSoundFall = 911501, kSoundLand = 693;
constexpr int LiftFixedOffsetRows = 24;  // so far above the new board lies the old one
constexpr float kLift = LiftFixedOffsetRows * Tiled::HEIGHT;

// From the middle outwards, left before right.
int RankOf(int col, const TiledMap& map) {
  // Doubled to stay whole if the middle lies between two columns. With columns 0 to 8, column 4
  // has rank 0, column 3 rank 1, column 5 rank 2 and column 2 rank 3.
  const int fromMiddle = 2 * col - map.BoardLeftCol() - map.BoardRightCol();
  return fromMiddle < 0 ? -fromMiddle - 1 : fromMiddle;
}

}  // namespace

VisualFallSimulator::VisualFallSimulator(TiledMap& map, const config::LevelScriptableData& /*next*/)
    : m_map(map), m_oldPosition(map.Position()) {
  if (!map.Mono()) return;
  // What goes up fades away over the old board, before it gets to the panel there.
  const engine::Rect area = AreaOf(map);
  m_view = {area.x - kBeside, area.y - kBelow, area.width + 2 * kBeside, area.height + kBelow + kAbove};
  m_oldFloor = map.Mono()->TakeFloor();
  // Kept by Guid; AddPicture finds them again by row and column.
  m_pictures.resize(size_t(map.TiledCount()));
  for (const auto& tiled : map.TiledArray()) {
    const Blocker* piece = tiled->CanMoveBlocker;
    if (piece && piece->Mono()) m_pictures[size_t(tiled->Guid())] = piece->Mono()->Picture();
  }
}

VisualFallSimulator::~VisualFallSimulator() {
  m_clip.reset();
  if (m_oldFloor) m_oldFloor->Destroy();
  // Only the pictures are destroyed here. The pieces are those of the new board and stay in play.
  for (Item& item : m_items) {
    if (item.picture) item.picture->Destroy();
  }
}

void VisualFallSimulator::Begin(const MovableCarryPlan& plan) {
  if (m_oldFloor) {
    // Makes up for the different places of the two boards and adds the lift. MoveView lowers the
    // map by the same lift at the start, so the old floor first appears where it stood.
    const Vec3 up = m_oldPosition - m_map.Position() + Vec3(0, kLift);
    m_oldFloor->SetLocalPosition(up);
    m_map.Mono()->MoveEffects(up);  // the wall still smokes
    m_clip = std::make_unique<BoardScrollViewportClip>(m_map.Mono()->GetNode(), m_view);
    m_clip->SetEdges(1);
  }
  Level().Stage().PlayOneShot(kSoundFall);
  for (int col = 0; col < TiledMap::MAX_COL; ++col) AddColumn(plan.Columns()[size_t(col)], col);
  // Sets the starting places at once, or the pieces would be seen in their new cells until the
  // first Step.
  for (Item& item : m_items) Move(item);
  MoveView();
}

void VisualFallSimulator::AddColumn(const MovableCarryPlan::Column& pieces, int col) {
  // A column of rank 2 starts at 0.4 s, its second piece at 0.52 s. The lowest piece goes first,
  // so those above don't run into it.
  float delay = FixedStartDelay + ColumnStagger * float(RankOf(col, m_map));
  const Vec3 shift = m_oldPosition - m_map.Position() + Vec3(0, kLift);
  auto add = [&](Tiled& tiled, int sourceRow) {
    const Vec3 from(float(col) * Tiled::WIDTH, -float(sourceRow) * Tiled::HEIGHT);
    m_items.push_back(
        {tiled.CanMoveBlocker, nullptr, from + shift, tiled.LocalPosition(), delay, sourceRow < 0});
    delay += InColumnStagger;
  };
  std::vector<int> taken;
  for (const auto& piece : pieces) {
    // These have no cell on the new board; the last loop gives them a picture instead.
    if (piece.row < 0) continue;
    add(*m_map.GetTiled(piece.row, col), piece.sourceRow);
    taken.push_back(piece.row);
  }
  // New ones come last, from above the old board.
  for (int row = m_map.MaxRow() - 1, above = 1; row >= 0; --row) {
    Tiled& tiled = *m_map.GetTiled(row, col);
    if (!tiled.CanMoveBlocker || std::find(taken.begin(), taken.end(), row) != taken.end()) continue;
    // The count rises only for pieces that are added, so they queue up without gaps at rows -1, -2
    // and so on. The negative row also marks them as new. A piece that can't move is left in its
    // cell.
    if (tiled.CanMove()) add(tiled, -above++);
  }
  for (const auto& piece : pieces) {
    if (piece.row < 0) AddPicture(piece, col, delay += InColumnStagger);
  }
}

// It stays behind with the old board.
void VisualFallSimulator::AddPicture(const MovableCarryPlan::Piece& piece, int col, float delay) {
  if (!m_oldFloor) return;
  engine::Node* node = engine::Node::Create("Left over", m_oldFloor.Get());
  auto* picture = node->Add<engine::SpriteRenderer>();
  // Relies on Guid being row * MAX_COL + column. The sprite was kept by the constructor, as the
  // old piece is no longer in the map.
  picture->sprite = m_pictures[size_t(piece.sourceRow * TiledMap::MAX_COL + col)];
  picture->sortingLayer = "Block";
  const Vec3 from(float(col) * Tiled::WIDTH, -float(piece.sourceRow) * Tiled::HEIGHT);
  m_items.push_back({nullptr, node, from, from - Vec3(0, float(m_map.MaxRow() - 3) * Tiled::HEIGHT), delay});
}

bool VisualFallSimulator::Step(float seconds) {
  m_time += seconds;
  for (Item& item : m_items) Move(item);
  MoveView();
  const auto isUnderWay = [](const Item& item) { return item.piece && !item.hasLanded; };
  // Waits for the view and for each real piece to land; the pictures of leftovers don't hold up
  // the end.
  return m_time < CameraDuration || std::any_of(m_items.begin(), m_items.end(), isUnderWay);
}

void VisualFallSimulator::Move(Item& item) {
  const float share = std::clamp((m_time - item.delay) / Duration, 0.0f, 1.0f);
  // The square makes it fall faster and faster: half the time covers a quarter of the way.
  const Vec3 at = item.from + (item.to - item.from) * (share * share);
  if (item.picture) item.picture->SetLocalPosition(at);
  // A landed piece is left alone, so its position is no longer set over the drop animation and
  // landing isn't played twice.
  if (!item.piece || item.hasLanded) return;
  item.piece->SetLocalPosition(at);
  // New pieces stay hidden until their turn, or they would hang in a row above the old board.
  if (item.isNew) item.piece->SetActive(m_time >= item.delay);
  if (share < 1) return;
  item.hasLanded = true;
  item.piece->PlayDropEndAnimation(Direction::Down);
  Level().Stage().PlayLimitSound(kSoundLand);
}

void VisualFallSimulator::MoveView() {
  if (!m_map.Mono()) return;
  // The view starts slowly and catches up late: at half time it has gone an eighth of the way, 3
  // of 24 rows.
  const float share = std::pow(std::min(m_time / CameraDuration, 1.0f), CameraEaseInPower);
  m_map.Mono()->SetPosition(m_map.Position() - Vec3(0, kLift * (1 - share)));
  // Step goes on calling this while pieces still fall; the exchange lets the board shake only on
  // the first arrival.
  if (share == 1 && !std::exchange(m_hasArrived, true)) m_map.PlayShake(false);
}

}  // namespace board
