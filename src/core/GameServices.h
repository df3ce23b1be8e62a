#pragma once
// What core's helpers ask of the game above them: who plays, where the board lies, which text belongs to an
// id. The application answers all of it (app/Answers.cpp), a tool or a test of core as much as it needs.
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/time/DateTime.h"
#include "engine/base/Math.h"

namespace engine {
class Camera;
class Node;
class Sprite;
}  // namespace engine

namespace core {

class GameServices {
 public:
  static GameServices& Current();
  static void SetCurrent(GameServices* services);  // not owned; null: nobody plays
  virtual ~GameServices() = default;

  // --- the player and the level, for logs ---
  virtual std::string PseudoID() = 0;
  virtual std::string AdID() = 0;
  virtual int Level() = 0;               // on the board; 0 when none is
  virtual std::string LevelState() = 0;  // the name of its play state
  virtual int MaxLevel() = 0;            // the one that the player has reached

  // --- time and language ---
  virtual DateTime AppTime() = 0;            // in UTC, corrected by the game server
  virtual std::string Text(int id) = 0;      // in the player's language
  virtual std::string DeviceLanguage() = 0;  // "en"

  // --- connections ---
  virtual bool IsNetworkState() = 0;
  virtual bool IsGameServerState() = 0;

  // --- the screen ---
  virtual engine::Vec2 DesignSize() = 0;    // for which the interface is drawn
  virtual engine::Rect GameViewport() = 0;  // pixels
  virtual engine::Camera* Camera2D() = 0;   // null when there is none
  virtual engine::Vec3 BoardOrigin() = 0;   // the middle of cell (0, 0), in the world

  // --- things by name ---
  // In the variant of this player's tests.
  virtual std::shared_ptr<const engine::Sprite> LoadSprite(std::string_view name) = 0;
  // A scene object to be used for a while; null when there is none.
  virtual engine::Node* PopObject(std::string_view name) = 0;
  virtual void PushObject(std::string_view name, engine::Node& node) = 0;

  // --- tables ---
  virtual std::optional<int> ActivityOpenLevel(int activityId) = 0;  // none: there is no such event
};

// The engine alone, without a game and its player.
class WithoutGame : public GameServices {
 public:
  std::string PseudoID() override { return {}; }
  std::string AdID() override { return {}; }
  int Level() override { return 0; }
  std::string LevelState() override { return {}; }
  int MaxLevel() override { return 0; }
  DateTime AppTime() override { return DateTime::UtcNow(); }
  std::string Text(int) override { return {}; }
  std::string DeviceLanguage() override { return "en"; }
  bool IsNetworkState() override { return false; }
  bool IsGameServerState() override { return false; }
  engine::Vec2 DesignSize() override { return {1080, 1920}; }
  engine::Rect GameViewport() override;  // the whole window
  engine::Camera* Camera2D() override;   // the first one
  engine::Vec3 BoardOrigin() override { return {}; }
  std::shared_ptr<const engine::Sprite> LoadSprite(std::string_view name) override;
  // These two make one and destroy it; the game has a pool.
  engine::Node* PopObject(std::string_view name) override;
  void PushObject(std::string_view name, engine::Node& node) override;
  std::optional<int> ActivityOpenLevel(int) override { return {}; }
};

}  // namespace core
