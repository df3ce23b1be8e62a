#pragma once
// One thing on the land: where it stands, how it looks, what opening it asks for and what that changes. The
// packer writes them from the drawing of the land; FogExplorationLand reads them.
//
//   const std::vector<FogExplorationItemData> items = ItemsFromBytes(bytes);
//   std::string bytes = ItemsToBytes(items);
//
// Positions are units of the land: x goes to the right, y up.
#include <optional>

#include "exploration/FogStoryParams.h"

namespace exploration {

enum class FogExplorationItemUnlockType {
  CollectEnergyItem = 1,  // costs energy. IntParams: the price
  SendRewardItem,         // lies there to be picked up. IntParams: 1 coins, else energy; its size, 1 to 3
  CollectItemToUnlock,    // opens once tasks are done. IntParams: 1 to 5 of them, then a text (0: none)
  ClickHandToUnlockItem,  // a tap is enough. StringParams: a sprite in place of the hand
  ChangeRendererItem,     // changes with another one that names it in UnlockItemIds
  MultiProgressItem,      // is paid in stages. IntParams: their prices; StringParams: their sprites
  EnergyUnlockSendRewardItem,  // costs energy, and holds something. IntParams: the price; 1 coins, else energy; how much
};

// What else happens once it is open.
enum class FogItemUnlockPerformType { None, Dialog, PlayTimeline, CameraMove };

struct FogItemUnlockPerform : FogStoryParams {
  FogItemUnlockPerformType PerformType = FogItemUnlockPerformType::None;
  bool operator==(const FogItemUnlockPerform&) const = default;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.PerformType), visit(2, self.Params);
  }
};

struct LandGift {
  bool isCoin = false;  // else energy
  int count = 0;
};

struct FogExplorationItemData {
  int ItemId = 0;  // unique on its land
  engine::Vec3 Position, Scale, Rotation;
  engine::Vec3 RolePos, RoleRotation;  // beside it, where the explorer stands as she opens it
  FogExplorationItemUnlockType ItemUnlockType{};
  std::vector<int> IntParams;
  std::vector<std::string> StringParams;
  std::string SpriteName;
  std::string AudiosName, ParticleName;  // as it opens
  std::string RolePlayAniName;           // what the explorer does then; empty: she stays where she is
  std::vector<int> PreUnlockItemIds;     // have to be open before it
  std::optional<FogItemUnlockPerform> UnlockPerform;
  int TaskId = 0;          // opening it counts for this task
  std::string ParentPath;  // nobody reads it
  int UnlockCloudId = 0;   // the clouds over this area go as it opens
  int RoleId = 0, SpriteOrder = 0;
  std::string GenerateTimeLinePrefabName;  // the scene that is played then
  std::vector<int> UnlockItemIds;          // open with it, in this order
  std::string BeforeUnlockAssetName;       // nobody reads it
  std::string AfterUnlockAssetName;        // a template in place of the sprite
  int BelongCloudAreaId = 0;               // under whose clouds it stands
  bool IsBornHide = false;                 // until a scene shows it
  std::string AddIdleAniName;              // what the explorer does from then on, when idle
  int TriggerGuideId = 0;
  bool IsShieldCloudAreaUnlockCheck = false;               // it shows however far the clouds are open
  bool IsDisableCollider = false;                          // nobody reads it
  float PopWindowPosOffsetY = 0, PopWindowPosOffsetX = 0;  // of its price
  float AutoPopWindowDelayTime = 0;                        // nobody reads it
  bool operator==(const FogExplorationItemData&) const = default;

  bool IsPaidWithEnergy() const;
  LandGift Gift() const;  // what opening it brings
  int CoinCount() const;  // of coins that lie there to be picked up; else 0
  bool IsBottle() const;  // of energy, that is picked up
  bool IsBankKey() const;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    const auto place = [&](int tag, auto& at) {
      visit(tag, at.x), visit(tag + 1, at.y), visit(tag + 2, at.z);
    };
    visit(1, self.ItemId);
    place(2, self.Position), place(5, self.Scale), place(8, self.Rotation);
    place(11, self.RolePos), place(14, self.RoleRotation);
    visit(17, self.ItemUnlockType), visit(18, self.IntParams), visit(19, self.StringParams);
    visit(20, self.SpriteName), visit(21, self.AudiosName), visit(22, self.ParticleName);
    visit(23, self.RolePlayAniName), visit(24, self.PreUnlockItemIds), visit(26, self.TaskId);
    visit(27, self.ParentPath), visit(28, self.UnlockCloudId), visit(29, self.RoleId);
    visit(30, self.SpriteOrder), visit(31, self.UnlockPerform), visit(32, self.GenerateTimeLinePrefabName);
    visit(33, self.UnlockItemIds), visit(34, self.BeforeUnlockAssetName);
    visit(35, self.AfterUnlockAssetName), visit(36, self.BelongCloudAreaId), visit(37, self.IsBornHide);
    visit(38, self.AddIdleAniName), visit(39, self.TriggerGuideId);
    visit(40, self.IsShieldCloudAreaUnlockCheck), visit(41, self.IsDisableCollider);
    visit(42, self.PopWindowPosOffsetY), visit(43, self.AutoPopWindowDelayTime);
    visit(44, self.PopWindowPosOffsetX);
  }
};

// The file of a land.
std::string ItemsToBytes(const std::vector<FogExplorationItemData>& items);
std::vector<FogExplorationItemData> ItemsFromBytes(std::string_view bytes);  // throws storage::WireError

// What the packer and the game both ask. The game answers from what is stored, the packer from what it has opened.
class LandRecords {
 public:
  virtual ~LandRecords() = default;
  virtual bool IsItemUnlock(int itemId) const = 0;
  virtual bool IsCloudAreaUnlocked(int areaId) const = 0;
  virtual bool IsTaskDone(int taskId) const = 0;  // all of its things are open, before its turn, too
  virtual bool IsShown(int itemId) const = 0;     // one that begins hidden, by the films so far
};
bool MayUnlock(const FogExplorationItemData& item, const LandRecords& records);  // energy is another question

}  // namespace exploration
