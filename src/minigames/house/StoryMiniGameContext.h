#pragma once
// A visit to a house, told in a task: the next step is offered, its level is played where the house stands, and what it
// brings is built. After the last one the house is finished and paid, also when the game was closed just before that.
#include <memory>
#include <optional>

#include "minigames/house/StoryMiniGameSpinePresenter.h"

namespace minigames {

class StoryMiniGameContext {
 public:
  enum class LevelEnd { Won, Lost, Again, Left };

  explicit StoryMiniGameContext(int sceneID);
  ~StoryMiniGameContext();
  void Start();
  void OnFixedUpdate();  // each step: the level, while there is one

  int SceneID() const { return m_sceneID; }
  const StoryMiniGameStepTableData* CurrentStep() const {
    return m_CurrentStep;
  }  // whose level is played; else null
  const StoryMiniGameSpinePresenter& House() const { return m_house; }

  void PlayByItself(int steps) {
    m_stepsByItself = steps;
  }  // so many are built without the player, and without a level
  void OnNodeClicked() { m_isNodeClicked = true; }
  void OnTargetNumDisplayCompleted() { m_isTargetDisplayCompleted = true; }  // all has reached the counter
  void EndLevel(LevelEnd end);                                               // the first end counts

 private:
  engine::Task<> Run(engine::CancelToken alive);
  engine::Task<bool> PlayLevel(engine::CancelToken alive);
  bool StartLevel();  // false: there is none
  void QuitLevel();
  void OnScreenChanged();

  const int m_sceneID;
  const int m_levelBefore;  // what he does at home is reported with its number
  StoryMiniGameSpinePresenter m_house;
  void ReportLevel(const char* event) const;

  const StoryMiniGameStepTableData* m_CurrentStep = nullptr;
  bool m_isNodeClicked = false, m_isTargetDisplayCompleted = false;
  std::optional<LevelEnd> m_end;
  int m_stepsByItself = 0;
  engine::CancelSource m_life;
};

}  // namespace minigames
