#pragma once
// A puzzle of golden pins. They hold back water, coins, coal and ice, which fall as the player pulls them; the right order
// fills what stands below. A level is a template, made from a drawing (tools/pack/PullPinsLevelSource.h), of
//
//   pins        DefaultPin.h
//   generators  that fill the places above them with things (EntityGenerator.h)
//   triggers    that notice what arrives where, and tell counters (PullPinsTriggers.h, PullPinsCounters.h)
//
// and this, which knows which full counter means a win and which a loss. Another try makes it anew.
#include "engine/base/Handler.h"
#include "engine/physics/Space2D.h"
#include "minigames/BaseMiniGamesController.h"
#include "minigames/pins/PullPinsCounters.h"

namespace minigames {

class BaseEntity;

enum class MiniGameState { Ongoing, Succeed, Failed };
constexpr auto EnumNames(MiniGameState) { return std::array{"Ongoing", "Succeed", "Failed"}; }

struct GameStateModel {
  engine::Ref<BaseCounter> boolResultProvider;
  MiniGameState gameState = MiniGameState::Ongoing;  // once it is full
  FIELDS(boolResultProvider, gameState)
};

class PullPinsGame : public engine::Component {
 public:
  static constexpr float VIEWTIME = 2;          // seconds from the end to its report
  std::vector<GameStateModel> gameStateModels;  // the first that holds decides
  std::string order;                            // in which its pins can be pulled to win
  EntityType wanted = EntityType::Default;      // to arrive, or to change
  FIELDS(gameStateModels, order, wanted)
  engine::HandlerList<MiniGameState> GameStateChanged;

  MiniGameState GameState() const { return m_state; }
  void SetGameState(MiniGameState state);
  bool DoThingsMeet() const;      // coins and coals change each other; not long after a win
  void LetSettle();               // behind the curtain, so that what is loose lies still when it opens
  MiniGameLesson Lesson() const;  // by what has become of most that didn't count
  void ShowPins();                // that they can be pulled; also when the player hesitates
  void Add(BaseEntity& thing) { m_things.push_back(&thing); }
  // Also those that have fallen into a hole or melted, whose nodes are switched off.
  const std::vector<BaseEntity*>& Things() const { return m_things; }

  void OnCreated() override;
  void OnFixed() override;

 private:
  bool IsPinLeft() const;
  bool IsAnythingMoving() const;

  engine::Ref<engine::Space2D> m_space;
  std::vector<BaseEntity*> m_things;  // which end with the level
  MiniGameState m_state = MiniGameState::Ongoing;
  float m_ResultTime = 0;  // since it ended
  float m_stillTime = 0;   // that nothing has moved
  float m_overTime = 0;    // that nothing can happen any more
  bool m_isReported = false;
};

}  // namespace minigames
