/*
 * Maps the calls that a small game receives onto the life of a StoryMiniGameContext. PreGame
 * creates it, StartGame sets its coroutine going, and OnQuit destroys it. While there is none, the
 * calls passed on to it do nothing.
 */
#include "minigames/house/StoryMiniGameController.h"

#include "minigames/MiniGamesManager.h"

namespace minigames {

StoryMiniGameContext* StoryMiniGameController::CurrentContext() {
  return static_cast<StoryMiniGameController*>(MiniGameKinds::Find(MiniGameType::enStoryMiniGame))
      ->m_context.get();
}

void StoryMiniGameController::PreGame() {
  // Undoes the sum made in StoryMiniGameManager::EnterMiniGame: level 3007 is the house of scene
  // 7.
  if (const auto* level = MiniGamesManager::Instance().CurrentLevelData())
    m_context = std::make_unique<StoryMiniGameContext>(level->LevelID - kFirstLevel);
}

void StoryMiniGameController::StartGame() {
  if (m_context) m_context->Start();
}

void StoryMiniGameController::OnFixedUpdate() {
  if (m_context) m_context->OnFixedUpdate();
}

void StoryMiniGameController::PlayByItself(int moves) {
  if (m_context) m_context->PlayByItself(moves);
}

int StoryMiniGameController::GetBGM(int) const {
  constexpr int STORY_MINIGAME_MUSIC_ID = 834;
  return STORY_MINIGAME_MUSIC_ID;
}

}  // namespace minigames
