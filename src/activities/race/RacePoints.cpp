/*
 * Shows the points of a move over a cell of the board, either once for a fixed time or as a sum
 * that grows in place. Both ways pop an item from the shared pool by its template's name and push
 * it back under that name. A growing sum goes through Begin, Add for each gain, then End, and
 * Begin first ends a sum that is still open.
 */
#include "activities/race/RacePoints.h"

#include "assets/ResourcePool.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/StoryLevels.h"
#include "engine/motion/Animation.h"
#include "level/windows/screen/BoardPlaces.h"
#include "rewards/flight/RewardMoveManager.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace activities {

// A house's level costs no life, and can be played again and again.
bool DoMovesScore() {
  const board::LevelContext& level = board::Level();
  return level.State != board::CurLevelState::Win && !config::IsStoryLevelNumber(level.OpenLevel);
}

// Null when there is no such cell or template, or nothing is drawn.
static engine::Node* TakeItem(std::string_view name, int guid) {
  const board::Tiled* cell = board::Level().Map().GetTiledByGUID(guid);
  engine::Node* canvas = rewards::RewardMoveManager::MoveCanvas();
  engine::Node* item = cell && canvas ? assets::ResourceUIPool::Instance().Pop(name, canvas) : nullptr;
  if (!item) return nullptr;
  item->SetPosition(level::PageBefore(*canvas, cell->Position()));
  item->SetActive(true);
  return item;
}

static void ShowNumber(engine::Node& item, int points) {
  if (auto* text = item.GetInChildren<ui::SimpleTextMeshPro>()) text->SetString("+" + std::to_string(points));
}

void ShowRacePoints(std::string_view name, int guid, int points) {
  constexpr float kShown = 1.5f;
  engine::Node* item = TakeItem(name, guid);
  if (!item) return;
  ShowNumber(*item, points);
  assets::ResourceUIPool::Instance().Push(name, item, kShown);
}

void GrowingPoints::Begin(std::string_view name, int guid) {
  End();
  m_name = name;
  m_cell = guid;
  m_sum = 0;
}

void GrowingPoints::Add(int points) {
  m_sum += points;
  // Taken with the first points rather than in Begin, so a sum without points shows nothing. If no
  // item can be had, the sum still grows and the next call tries again: after 1 and 1 it would
  // show "+2".
  if (!m_item) m_item = TakeItem(m_name, m_cell);
  if (m_item) ShowNumber(*m_item, m_sum);
}

void GrowingPoints::End() {
  // Comes before the early return, so that AreCounted() turns false even when no item was shown.
  m_cell = -1;
  if (!m_item) return;
  auto* motion = m_item->GetInChildren<engine::Animation>();
  const float seconds = motion ? motion->Play("ui_anim_tennisduelcollect_end") : 0;
  assets::ResourceUIPool::Instance().Push(m_name, m_item.Get(), seconds);
  m_item = nullptr;
}

}  // namespace activities
