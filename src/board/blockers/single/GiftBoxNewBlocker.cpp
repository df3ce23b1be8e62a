/*
 * Swells for 0.8 seconds when hit, then puts a special piece in its own cell and ends; a box with
 * a ParentId above 0 goes through the ordinary obstacle stage instead.
 */
#include "board/blockers/single/GiftBoxNewBlocker.h"

#include <algorithm>

#include "board/blockers/core/AnchorRecord.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr float kGiftOpens = 0.8f;  // seconds
constexpr int kAnyButLollipop = 6;

// Out of 100, the lollipop gets 10 and the two lines, the square and the area bomb 22.5 each. A
// value of 32.5 gives 2, as each bound belongs to the next range.
int GetRandomIndexByRandomValue(float value) {
  return value < 10 ? 3 : value < 32.5f ? 1 : value < 55 ? 2 : value < 77.5f ? 4 : 5;
}

}  // namespace

int GiftBoxNewBlocker::GetPopBlockId(int index) {
  if (index < 0 || index == kAnyButLollipop) {
    // For 6 the draw starts at 10, which rules out index 3, the lollipop.
    index = GetRandomIndexByRandomValue(Level().RandomRange(index == kAnyButLollipop ? 10.0f : 0.0f, 100.0f));
  }
  switch (index) {
    case 0:
      return Level().RandomRange(0, 2) == 0 ? BlockerID::horizontal : BlockerID::vertical;
    case 1:
      return BlockerID::horizontal;
    case 2:
      return BlockerID::vertical;
    case 3:
      return BlockerID::multicolor;
    case 4:
      return BlockerID::squareid;
    default:
      return BlockerID::package;
  }
}

Blocker* GiftBoxNewBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() > 0) return ObstacleBlocker::DestroyStage(tiled);
  IsTabDestroy = true;
  Level().Stage().PlayLimitSound(TableData().data.SoundId);
  PlayCommonAnimation("gift_box_swells");
  m_openTimer.StartHolding(kGiftOpens, [this] { Open(); });
  return this;
}

void GiftBoxNewBlocker::Open() {
  Tiled& tiled = *SelfTiled;
  // A cell without a record counts as 0, a line by lot.
  const auto* record = FindRecord(Level().CurrentLevelScriptableData->GenericObstacleDataList, &tiled);
  PlayCrushParticle(false);
  SetActive(false);
  Blocker* prize = tiled.UpdateToSpecial(
      GetPopBlockId(record ? record->StartRandomIndex : 0),
      {.bornEffect = BornEffect::commonBorn, .playRebound = false, .needTarget = false});
  if (prize) prize->PlayCommonAnimation("giftbox_block_popup");
  End();
}

}  // namespace board
