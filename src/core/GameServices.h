#pragma once
// What core's helpers ask of the game above them: who plays, where the board lies, which text belongs to an
// id. The application hands in its own at start-up; until then the answers are the ones given here.
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/ServiceBase.h"
#include "core/time/DateTime.h"
#include "engine/base/Math.h"

namespace engine {
class Camera;
class Node;
class Sprite;
}  // namespace engine

namespace core {

// A booster that can be used without limit for a while.
struct UnlimitedBooster {
  int itemType = 0;  // ItemType
  int minutes = 0;
};

class GameServices : public ServiceBase<GameServices> {
 public:
  // --- the player and the level, for logs ---
  virtual std::string PseudoID() { return {}; }
  virtual std::string AdID() { return {}; }
  virtual int Level() { return 0; }                // on the board; 0 when none is
  virtual std::string LevelState() { return {}; }  // the name of its play state
  virtual int MaxLevel() { return 0; }             // the one that the player has reached

  // --- time and language ---
  virtual DateTime AppTime() { return DateTime::UtcNow(); }  // in UTC, corrected by the game server
  virtual std::string Text(int /*id*/) { return {}; }        // in the player's language
  virtual std::string DeviceLanguage() { return "en"; }

  // --- connections ---
  virtual bool IsNetworkState() { return false; }
  virtual bool IsGameServerState() { return false; }

  // --- the screen ---
  virtual engine::Vec2 DesignSize() { return {1080, 1920}; }  // for which the interface is drawn
  virtual engine::Rect GameViewport();                        // pixels; the whole window
  virtual engine::Camera* Camera2D();                         // the first camera; null when there is none
  virtual engine::Vec3 BoardOrigin() { return {}; }           // the middle of cell (0, 0), in the world

  // --- things by name ---
  // In the variant of this player's tests.
  virtual std::shared_ptr<const engine::Sprite> LoadSprite(std::string_view name);
  // A scene object to be used for a while. These two make one and destroy it; a pool does better.
  virtual engine::Node* PopObject(std::string_view name);  // null when there is none
  virtual void PushObject(std::string_view name, engine::Node& node);

  // --- tables ---
  virtual std::optional<int> ActivityOpenLevel(int /*TimeSyntaxActivityEnum*/) { return {}; }
  virtual std::optional<UnlimitedBooster> FindUnlimitedBooster(int /*rewardId*/) { return {}; }
};

}  // namespace core
