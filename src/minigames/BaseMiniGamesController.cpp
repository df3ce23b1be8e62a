/*
 * Builds the template of the current level for a game kind, replays a level by taking it down
 * first, and looks kinds up by type.
 */
#include "minigames/BaseMiniGamesController.h"

#include "minigames/MiniGamesManager.h"

namespace minigames {

void BaseMiniGamesController::CreateGameMap() {
  m_MapGameObject.Release();
  if (const MiniGamesLevelsTableData* level = MiniGamesManager::Instance().CurrentLevelData())
    m_MapGameObject = assets::AssetManager::Instantiate(level->PrefabName);
}

void BaseMiniGamesController::RetryGame() {
  OnQuit();
  PreGame();
  StartGame();
}

BaseMiniGamesController* MiniGameKinds::Find(MiniGameType type) {
  // Built on the first call and never freed, so the pointers handed out last.
  static MiniGameKinds& all = *new MiniGameKinds([] {
    MiniGameKinds kinds;
    core::Registration<MiniGameKinds>::FillAll(kinds);
    return kinds;
  }());
  const auto kind = all.m_kinds.find(type);
  return kind == all.m_kinds.end() ? nullptr : kind->second.get();
}

}  // namespace minigames
