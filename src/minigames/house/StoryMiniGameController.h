#pragma once
// Lets a house be entered the way small games are.
#include <memory>

#include "minigames/BaseMiniGamesController.h"
#include "minigames/house/StoryMiniGameContext.h"

namespace minigames {

class StoryMiniGameController : public BaseMiniGamesController {
 public:
  static constexpr int kFirstLevel = 3000;  // and its scene: as a house is called among small games
  StoryMiniGameController() : BaseMiniGamesController(MiniGameType::enStoryMiniGame) {}
  static StoryMiniGameContext* CurrentContext();  // null while no house is entered

  void PreGame() override;
  void StartGame() override;
  void OnFixedUpdate() override;
  void PlayByItself(int moves) override;
  void OnQuit() override { m_context.reset(); }
  int GetBGM(int level) const override;
  const char* GetESParamLevelType() const override { return ""; }

 private:
  std::unique_ptr<StoryMiniGameContext> m_context;
};

}  // namespace minigames
