/*
 * Shows the later boards of a level as pictures below the first and moves the view back up over
 * them. The constructor builds them one after another in the level's own map, so it has to run
 * before the first board is built there. Begin needs that first board standing, since it measures
 * from its rows; Step then brings the map back to its place.
 */
#include "board/multiboard/IntroBoardPreviewPresentation.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/BoardPicture.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

using engine::Vec3;

constexpr int PreviewRandomSalt = 0x2B0A7D;
constexpr float PreloadSettleDuration = 0.1f, kPerRow = 0.06f, kShortest = 0.5f, kLongest = 3.5f;  // seconds

// The level's own go on as if nothing had been built.
struct OwnDraws {
  // The state is copied before the body reseeds, and the destructor also puts it back when
  // building a board throws.
  explicit OwnDraws(core::LevelRandom& random) : random(random), kept(random) {
    random.Seed(PreviewRandomSalt);
  }
  ~OwnDraws() { random = kept; }
  core::LevelRandom& random;
  const core::LevelRandom kept;
};

// Runs from 0 to 1. Its slope 5t - 4.5t² is 0 at the start and 0.5 at the end, so the view still
// moves when it arrives.
float EaseInOutWithHalfEndSpeed(float t) { return t * t * (2.5f - 1.5f * t); }

}  // namespace

IntroBoardPreviewPresentation::IntroBoardPreviewPresentation(LevelContext& level) : m_level(level) {
  const OwnDraws draws(level.Random);
  bool goesOn = true;
  for (int i = 1; i < level.BoardCount && goesOn; ++i) {
    TakePicture(i);
    goesOn = !MultiBoardScrollHelper::HasWall(*level.CurrentLevelScriptableData);
  }
}

IntroBoardPreviewPresentation::~IntroBoardPreviewPresentation() {
  m_clip.reset();
  // Puts the map in place even if the travel is cut short.
  if (m_level.Map().Mono()) m_level.Map().Mono()->SetPosition(m_level.Map().Position());
  for (auto& board : m_boards) {
    if (board) board->Destroy();
  }
}

void IntroBoardPreviewPresentation::TakePicture(int board) {
  TiledMap& map = m_level.Map();
  m_level.OpenBoard(board, [&] { map.Create(); });
  const int retained = MultiBoardLevelDataUtility::GetTopRetainedRows(*m_level.CurrentLevelScriptableData);
  // The retained rows are left out, as the board before already shows them.
  m_boards.emplace_back(TakeBoardPicture(map, retained, map.BoardBottomRow()));
}

void IntroBoardPreviewPresentation::Begin() {
  TiledMap& map = m_level.Map();
  // Each lies below the one before, from the rows on that both share.
  const auto* data = m_level.CurrentLevelScriptableData;
  const int rows = MultiBoardLevelDataUtility::GetEffectiveRowCount(*data);
  for (auto& board : m_boards) {
    data = data->NextLevelData.get();
    m_scrollRows += MultiBoardLevelDataUtility::GetScrollDistanceRows(*data);
    // The first row of this board, counted from the top of the first one. After 9 rows, a board of
    // 10 that retains 3 scrolls by 7 and starts at 9 + 7 - 10 = 6.
    const int first = rows + m_scrollRows - MultiBoardLevelDataUtility::GetEffectiveRowCount(*data);
    board->SetLocalPosition({0, -float(first) * Tiled::HEIGHT});
  }
  m_clip = std::make_unique<BoardScrollViewportClip>(map.Mono()->GetNode(), AreaOf(map));
  Step(0);
}

bool IntroBoardPreviewPresentation::Step(float seconds) {
  m_time += seconds;
  // 7 rows would take 0.42 s and are held to 0.5; 20 rows take 1.2 s.
  const float duration = std::clamp(float(m_scrollRows) * kPerRow, kShortest, kLongest);
  const float share = std::clamp((m_time - PreloadSettleDuration) / duration, 0.0f, 1.0f);
  const Vec3 up(0, float(m_scrollRows) * Tiled::HEIGHT * (1 - EaseInOutWithHalfEndSpeed(share)));
  m_level.Map().Mono()->SetPosition(m_level.Map().Position() + up);
  m_clip->SetEdges(std::min((1 - share) * 4, 1.0f));
  return share < 1;
}

}  // namespace board
