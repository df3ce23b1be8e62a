/*
 * Joins a picture of the old board's upper rows to the new board and moves both as one strip. The
 * constructor must run while the old board stands in the map, and Begin after the new one has
 * replaced it, because each measures the map as it finds it. Step moves the strip to the new
 * board's place, and the destructor sets that place in any case.
 */
#include "board/multiboard/RetainedBoardScrollPresentation.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/BoardPicture.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "board/view/TiledMapMono.h"
#include "engine/motion/Easing.h"

namespace board {
namespace {

using engine::Vec3;

constexpr int kSoundScroll = 911500;

}  // namespace

// With bottom row 8 and 3 retained rows m_firstRetainedRow is 6: the picture takes rows 0 to 5,
// and the new board itself shows the rest.
RetainedBoardScrollPresentation::RetainedBoardScrollPresentation(TiledMap& map,
                                                                 const config::LevelScriptableData& next)
    : m_map(map),
      m_oldPosition(map.Position()),
      m_firstRetainedRow(map.BoardBottomRow() - MultiBoardLevelDataUtility::GetTopRetainedRows(next) + 1) {
  if (!map.Mono()) return;
  m_oldArea = AreaOf(map);
  m_oldBoard = TakeBoardPicture(map, 0, m_firstRetainedRow - 1);
}

RetainedBoardScrollPresentation::~RetainedBoardScrollPresentation() {
  m_clip.reset();
  if (m_map.Mono()) m_map.Mono()->SetPosition(m_map.Position());
  if (m_oldBoard) m_oldBoard->Destroy();
}

void RetainedBoardScrollPresentation::Begin(const MovableCarryPlan& /*pieces*/) {
  if (!m_oldBoard) return;
  Level().Stage().PlayOneShot(kSoundScroll);
  // The new board starts with its top row where the first retained row lay, and the picture is
  // raised by as much, so nothing seems to jump.
  const Vec3 down(0, -float(m_firstRetainedRow) * Tiled::HEIGHT);
  m_shift = m_oldPosition + down - m_map.Position();
  m_oldBoard->SetLocalPosition(down * -1.0f);
  const engine::Rect now = AreaOf(m_map);
  // The window spans both areas, so neither board is cut at the sides if their sizes differ.
  const float left = std::min(now.x, m_oldArea.x), bottom = std::min(now.y, m_oldArea.y);
  const float right = std::max(now.x + now.width, m_oldArea.x + m_oldArea.width);
  const float top = std::max(now.y + now.height, m_oldArea.y + m_oldArea.height);
  m_clip = std::make_unique<BoardScrollViewportClip>(m_map.Mono()->GetNode(),
                                                     engine::Rect{left, bottom, right - left, top - bottom});
  Step(0);
}

bool RetainedBoardScrollPresentation::Step(float seconds) {
  constexpr float PreloadSettleDuration = 0.2f, Duration = 0.5f;  // seconds
  m_time += seconds;
  // For 0.2 s the board rests while its edges turn soft, then it moves for 0.5 s. Without a clip
  // the time still runs, but nothing moves.
  const float share = std::clamp((m_time - PreloadSettleDuration) / Duration, 0.0f, 1.0f);
  if (m_clip) {
    m_map.Mono()->SetPosition(m_map.Position() +
                              m_shift * (1 - engine::Eased(engine::Ease::InOutQuad, share)));
    // Its edges are soft only while something passes them.
    m_clip->SetEdges(std::min({m_time / PreloadSettleDuration, (1 - share) * 4, 1.0f}));
  }
  return share < 1;
}

}  // namespace board
