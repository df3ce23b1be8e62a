#pragma once
// An old gate with hollows in the shape of the animals that lie in its chamber. The full gate sinks into the ground.
#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"
#include "events/digging/TempleDiggingActivityBoardData.h"
#include "ui/core/UIItemBase.h"

namespace events {

struct UIItemTempleDiggingTreasurePos : ui::PartGroup {
  IMAGES(Hollow, GateTreasure_img);  // the shape, and the animal in it
  NODES(HitEffectObj);               // as it arrives
};

// The hollows of a chamber: a template for each, named in TempleDiggingMapTable.
class UIItemTempleDiggingTopSlot : public ui::UIItemBase {
 public:
  LIST_OF(UIItemTempleDiggingTreasurePos, AllTreasurePos);
};

class UIItemTempleDiggingTopPart : public ui::UIItemBase {
 public:
  void AttachSlot(const TempleDiggingMapTableData& stage);  // filled as far as they are
  void Clear();
  void Recycle(float delay = 0) override;
  // The first free hollow for it, which is taken from now on; null when there is none.
  UIItemTempleDiggingTreasurePos* GetAvailableSlotByConfigID(int treasureId);
  static void Fill(const UIItemTempleDiggingTreasurePos& place);
  float OpenDoor();  // how long it takes

  NODES(StageSlotRoot_rect);
  PARTS(engine::Animation, Door);

 private:
  struct Slot {
    int treasureId = 0;
    bool isTaken = false;
  };
  engine::Ref<UIItemTempleDiggingTopSlot> m_places;
  std::vector<Slot> m_slots;
};

}  // namespace events
