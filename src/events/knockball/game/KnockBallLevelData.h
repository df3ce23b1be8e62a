#pragma once
// A knock ball level: tables with things on them, and what turns in front of them. Also what is kept of one that was
// left in its midst.
//
//   KnockBallLevelData level = KnockBallLevelData::FromBytes(bytes);
//
// Positions are metres; x goes to the right, y up and z away from the player.
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace events {

// A level's number: 100001 is the first of group 1.
struct KnockBallLevelCode {
  static constexpr int GroupFactor = 100000;
  static int GetGroupId(int id) { return id / GroupFactor; }
  static int GetLevelIndex(int id) { return id % GroupFactor; }
  static int Encode(int groupId, int levelIndex) { return levelIndex + groupId * GroupFactor; }
  static bool IsValid(int id) { return id >= GroupFactor && id % GroupFactor != 0; }
  static std::string GetLevelName(int id);  // of its file
};

enum class KnockBallLevelFeatureType { PanelMove = 1, PanelRotate, PanelLift, Obstacle };

struct KnockBallPanelItemData {
  int itemId = 0;  // a row of KnockBallItemConfigTable
  engine::Vec3 position;
  engine::Quat rotation;
  engine::Vec3 scale{1, 1, 1};
  bool physicsActive = false;  // it was moving when the level was left

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.itemId), visit(2, self.position), visit(3, self.rotation), visit(4, self.scale);
    visit(6, self.physicsActive);
  }
};

struct KnockBallPanelData {
  engine::Vec3 position;                    // of its foot
  float yaw = 0;                            // degrees
  float length = 4, width = 4, height = 2;  // of the plate, and how high its lower side is
  float panelThickness = 0.2f;
  std::vector<KnockBallPanelItemData> items;
  float rotateSpeed = 0;                  // degrees a second
  float moveXOffset = 0, moveXSpeed = 0;  // so far to both sides, metres a second
  int moveXDirection = 1;                 // it begins to the left when below 0
  float moveYOffset = 0, moveYSpeed = 0;  // and up and down
  int moveYDirection = 1;
  float moveXPhase = 0, moveYPhase = 0;  // where it was when the level was left

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.position), visit(2, self.yaw), visit(3, self.length), visit(4, self.width);
    visit(5, self.height), visit(6, self.panelThickness), visit(7, self.items), visit(8, self.rotateSpeed);
    visit(9, self.moveXOffset), visit(10, self.moveXSpeed), visit(11, self.moveXDirection);
    visit(12, self.moveYOffset), visit(13, self.moveYSpeed), visit(14, self.moveYDirection);
    visit(15, self.moveXPhase), visit(16, self.moveYPhase);
  }
};

// A post that hangs from above, with a board at its lower end.
struct KnockBallObstacleData {
  engine::Vec3 position;
  float stickLength = 0, boardLength = 0;
  float boardAngle = 0;   // degrees, in the plane that the player sees
  float pivotShift = 0;   // about which point of the board it turns: -0.5 and 0.5 are its ends
  float rotateSpeed = 0;  // degrees a second
  float moveXOffset = 0, moveXSpeed = 0;
  int moveXDirection = 1;
  float moveYOffset = 0, moveYSpeed = 0;
  int moveYDirection = 1;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.position), visit(2, self.stickLength), visit(3, self.boardLength),
        visit(4, self.boardAngle);
    visit(5, self.pivotShift), visit(6, self.rotateSpeed), visit(7, self.moveXOffset),
        visit(8, self.moveXSpeed);
    visit(9, self.moveXDirection), visit(10, self.moveYOffset), visit(11, self.moveYSpeed);
    visit(12, self.moveYDirection);
  }
};

struct KnockBallLevelData {
  int expectedBalls = 10;  // in the cannon, where the player's own don't count
  std::vector<KnockBallPanelData> panels;
  std::vector<KnockBallObstacleData> obstacles;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.expectedBalls), visit(2, self.panels), visit(3, self.obstacles);
  }

  std::string ToBytes() const;
  static KnockBallLevelData FromBytes(std::string_view bytes);  // throws storage::WireError
  int CountItems() const;
  std::vector<int> CollectItemIds() const;  // each once, as they come
  std::vector<KnockBallLevelFeatureType> CollectFeatureTypes() const;
};

}  // namespace events
