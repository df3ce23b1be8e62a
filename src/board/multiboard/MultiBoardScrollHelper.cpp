#include "board/multiboard/MultiBoardScrollHelper.h"

#include "board/BoardRecord.h"
#include "board/FSM.h"
#include "board/LevelContext.h"
#include "board/multiboard/BoardHandover.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"

namespace board {
namespace {

constexpr float PreloadLeadDelaySeconds = 0.5f, kScroll = 0.7f;

}  // namespace

bool MultiBoardScrollHelper::IsScrolled() const {
  const auto& next = m_level.CurrentLevelScriptableData->NextLevelData;
  return next && MultiBoardLevelDataUtility::GetTopRetainedRows(*next) > 0;
}

void MultiBoardScrollHelper::OnBoardCreated() {
  m_wall.Destroy();
  if (m_level.HasNextMap() && !IsScrolled()) m_wall.Build(m_level.Map());
}

bool MultiBoardScrollHelper::IsBoardCleared() const {
  return m_level.HasNextMap() && m_level.State == CurLevelState::None && m_level.Map().IsAllCollected();
}

bool MultiBoardScrollHelper::LeaveBoard() {
  if (m_level.InMapChanging || !IsBoardCleared()) return false;
  m_level.InMapChanging = true;
  if (IsScrolled()) {
    m_timer.Start(PreloadLeadDelaySeconds, [this] { ScrollOn(); });
  } else {
    m_wall.Explode([this] { FallOn(); });
  }
  return true;
}

void MultiBoardScrollHelper::ScrollOn() {
  OpenNextBoard();
  m_timer.Start(kScroll, [this] { Settle(); });
}

void MultiBoardScrollHelper::FallOn() {
  OpenNextBoard();
  m_timer.Start(kScroll, [this] { Settle(); });
}

// One that can't be built ends the level here: the player has cleared all that there is.
void MultiBoardScrollHelper::OpenNextBoard() {
  TiledMap& map = m_level.Map();
  const int index = m_level.UnlockMapIndex;
  const BoardRecord before = RecordBoard(map);
  BoardHandover handover(map, *m_level.CurrentLevelScriptableData->NextLevelData);
  try {
    m_level.OpenBoard(index + 1, [&] { map.CreateFrom(handover); });
  } catch (const std::exception& e) {
    core::DebugView::Assert(
        engine::Format("board {} of level {} can't be played: {}", index + 2, m_level.OpenLevel, e.what()));
    m_level.BoardCount = index + 1;
    m_level.OpenBoard(index, [&] { map.Create(&before); });
  }
}

void MultiBoardScrollHelper::Settle() {
  m_level.InMapChanging = false;
  FSM::Instance().StartDuckScrollStabilization();
}

void MultiBoardScrollHelper::OnQuit() {
  m_timer.Stop();
  m_wall.Destroy();
  m_level.InMapChanging = false;
}

}  // namespace board
