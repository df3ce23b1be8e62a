/*
 * Fits a collecting basket to the rectangle in its level record and plays its opening once it is
 * full. The record gives both the area and the number of pieces wanted. OnCollected answers each
 * arrival; OnFull starts a chain of timers that ends in Open. Drawing and timing both depend on
 * m_area, so it has to be set first.
 */
#include "board/blockers/multi/PicnicBasketBlocker.h"

#include "board/blockers/core/AnchorRecord.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundBasketCollects = 237, kSoundUnlocks = 238, kSoundBasketOpens = 239;
constexpr int kVibrateBasketCollect = 55, kVibrateOpen = 54;
constexpr float kChainBursts = 0.4f, kUnlocks = 0.71f, kEachRow = 0.06f, kOpens = 0.416f;  // seconds

const config::PicnicBasketTiledBlockData* BasketRecord(const Tiled* anchor) {
  return FindRecord(Level().CurrentLevelScriptableData->PicnicBasketBlockDataList, anchor);
}

}  // namespace

void PicnicBasketBlocker::OnCreated(const config::LevelBlockData* saved) {
  // The size is stored before the base class sets itself up; without a record m_area keeps its
  // former value.
  if (const auto* record = BasketRecord(SelfTiled)) m_area = {record->Row, record->Col};
  CoveringCollector::OnCreated(saved);
}

int PicnicBasketBlocker::CountInLevel() const {
  const auto* record = BasketRecord(SelfTiled);
  return record ? record->Num : 0;
}

// Two lids side by side under a cloth, as large as the cells they cover.
void PicnicBasketBlocker::OnShown() {
  CoveringCollector::OnShown();
  PlayCommonAnimation("ele_anim_picnicbasket_reset");
  // Each lid is half as wide as the basket, centred a quarter of the width off the middle: over
  // four columns, two cells wide and one cell off.
  const float width = float(m_area.cols) * Tiled::WIDTH, height = float(m_area.rows) * Tiled::HEIGHT;
  for (auto [lid, side] : {std::pair("LeftLid", -1.0f), std::pair("RightLid", 1.0f)}) {
    Mono()->MovePart(std::string(lid) + "Place", {side * width / 4, 0});
    Mono()->StretchPart(lid, {width / 2, height});
  }
  Mono()->MovePart("ClothPlace", {0, height / 2 - 0.37f});
  Mono()->StretchPart("Cloth", {width + 0.1f, Tiled::HEIGHT});
}

void PicnicBasketBlocker::OnCollected(int missing) {
  CoveringCollector::OnCollected(missing);
  PlayCommonAnimation("ele_anim_picnicbasket_collect");
  Level().Stage().PlayLimitSound(kSoundBasketCollects);
  Level().Stage().Vibrate(kVibrateBasketCollect);
}

void PicnicBasketBlocker::OnFull() {
  PlayCommonAnimation("ele_anim_picnicbasket_chain_destroy");
  Level().Stage().PlayLimitSound(kSoundUnlocks);
  Level().Stage().Vibrate(kVibrateOpen);
  // The opening waits longer the more rows there are: three rows burst at 0.40, 0.46 and 0.52 s,
  // and the cloth goes at 0.71 + 0.18 = 0.89 s.
  for (int row = 0; row < m_area.rows; ++row)
    Later(kChainBursts + kEachRow * float(row), [this, row] { BurstBetweenLids(row); });
  Later(kUnlocks + kEachRow * float(m_area.rows), [this] {
    PlayCommonAnimation("ele_anim_picnicbasket_curtain_destroy");
    PlayCrushParticle(false);
    Level().Stage().PlayLimitSound(kSoundBasketOpens);
    Open(kOpens);
  });
}

// From the cloth down to the lower edge.
void PicnicBasketBlocker::BurstBetweenLids(int row) {
  // Offsets count from the middle: of three rows, row 0 gives -1 cell, and subtracting that puts
  // the burst one cell above the centre.
  const float down = (float(row) - float(m_area.rows - 1) / 2) * Tiled::HEIGHT;
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect("PicnicBasketChainDestroy", LocalPosition() - engine::Vec3(0, down));
}

}  // namespace board
