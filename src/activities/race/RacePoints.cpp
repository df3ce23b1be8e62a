#include "activities/race/RacePoints.h"

#include "assets/ResourcePool.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/StoryLevels.h"
#include "level/windows/screen/BoardPlaces.h"
#include "rewards/flight/RewardMoveManager.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace activities {

// A house's level costs no life, and can be played again and again.
bool DoMovesScore() {
  const board::LevelContext& level = board::Level();
  return level.State != board::CurLevelState::Win && !config::IsStoryLevelNumber(level.OpenLevel);
}

void ShowRacePoints(std::string_view name, int guid, int points) {
  constexpr float kShown = 1.5f;
  const board::Tiled* cell = board::Level().Map().GetTiledByGUID(guid);
  engine::Node* canvas = rewards::RewardMoveManager::MoveCanvas();
  auto& pool = assets::ResourceUIPool::Instance();
  engine::Node* item = cell && canvas ? pool.Pop(name, canvas) : nullptr;
  if (!item) return;
  item->SetPosition(level::PageBefore(*canvas, cell->Position()));
  item->SetActive(true);
  if (auto* text = item->GetInChildren<ui::SimpleTextMeshPro>())
    text->SetString("+" + std::to_string(points));
  pool.Push(name, item, kShown);
}

}  // namespace activities
