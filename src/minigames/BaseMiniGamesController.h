#pragma once
// Lets the levels of one kind of small game be played. MiniGamesManager calls it:
//
//   PreGame       behind the curtain: the level's template stands
//   StartGame     the player sees it; from now on tasks and motion run in the fixed step
//   OnFixedUpdate each step while it is played; touches are read there, while IsCanTouchClick
//   OnQuit        it is taken down
//
// The game itself ends by telling event::OnMiniGameComplicated, once, whether the player has won. A kind hands itself in,
// in the Register.cpp of its folder:
//
//   const core::Registration<MiniGameKinds> s_kinds([](MiniGameKinds& kinds) { kinds.Add<PullPinsController>(); });
#include <array>
#include <map>
#include <memory>
#include <string>

#include "assets/AssetManager.h"
#include "core/EventDispatcher.h"
#include "core/Registration.h"

namespace minigames {

enum class MiniGameType { enNone = -1, enPullPins = 0, enConquerLevels = 1, enStoryMiniGame = 2 };

namespace event {
inline constexpr core::Event<bool> OnMiniGameComplicated{"OnMiniGameComplicated"};  // by the game: won
// Before it, by a game that shows for a while how it ended.
inline constexpr core::Event<bool> OnMiniGameDecided{"OnMiniGameDecided"};
}  // namespace event

// What somebody who has lost should know before he tries again.
struct MiniGameLesson {
  int text = 939006;
  std::array<std::string, 3> touch = {};  // pictures: the first touches the second, and becomes the third
};

class BaseMiniGamesController {
 public:
  explicit BaseMiniGamesController(MiniGameType type) : Type(type) {}
  virtual ~BaseMiniGamesController() = default;
  const MiniGameType Type;

  virtual void PreGame() { CreateGameMap(); }
  virtual void StartGame() {}
  virtual void RetryGame();  // the same level from its start
  virtual void OnFixedUpdate() {}
  virtual void OnNewScreen() {}                // it has been folded, or turned
  virtual void PlayByItself(int /*moves*/) {}  // so many right ones, for those who want to see it
  virtual void OnQuit() { m_MapGameObject.Release(); }
  virtual bool IsCanTouchCick() const { return MapGameObject(); }  // it takes touches now
  virtual MiniGameLesson Lesson() const { return {}; }
  virtual int GetBGM(int level) const = 0;              // the id of its music
  virtual const char* GetESParamLevelType() const = 0;  // as reports call it

  engine::Node* MapGameObject() const {
    return m_MapGameObject.entity.Get();
  }  // null: there is no such level

 protected:
  void CreateGameMap();  // makes the template of the level that is played

 private:
  assets::EntityObject m_MapGameObject;
};

class MiniGameKinds {
 public:
  static BaseMiniGamesController* Find(MiniGameType type);  // null when there is no such game
  template <class Controller>
  void Add() {
    auto kind = std::make_unique<Controller>();
    m_kinds[kind->Type] = std::move(kind);
  }

 private:
  std::map<MiniGameType, std::unique_ptr<BaseMiniGamesController>> m_kinds;
};

}  // namespace minigames
