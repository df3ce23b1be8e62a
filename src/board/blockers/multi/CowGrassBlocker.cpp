/*
 * Lets an animal work along a line of cells by filling in the hooks of ChainBlocker: which saved
 * records apply, which way the line runs, and what is seen and heard at each step and at rest. The
 * fenced variant puts one more stage in front: its first hit goes to the fence, and only later
 * hits reach the chain. The digging variant keeps the whole flow and changes pace, effect and
 * sounds.
 */
#include "board/blockers/multi/CowGrassBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundEats = 911485, kSoundFenceBreaks = 911486;
constexpr int kSoundDrills = 10024, kSoundDugUp = 10026;

}  // namespace

const std::vector<config::SawmillAndRomanBlockData>& YellowCowGrassBlocker::Records() const {
  return Level().CurrentLevelScriptableData->SawmillList;
}

Direction YellowCowGrassBlocker::WayOf(const config::SawmillAndRomanBlockData& record) const {
  return RightOrDown(Direction(record.Direction));
}

int YellowCowGrassBlocker::StepSound() const { return kSoundEats; }

void YellowCowGrassBlocker::OnShown() {
  ChainBlocker::OnShown();
  // The same stalks in each cell.
  if (Way() != Direction::None) Mono()->Icon->drawMode = engine::SpriteDrawMode::Tiled;
  m_idle.Start({"dog_idle", "dog_idle2"});
}

void YellowCowGrassBlocker::OnStep(int /*stepsLeft*/) {
  // The idle clips pause for the bite; OnRest starts the same two again.
  m_idle.Stop();
  PlayCommonAnimation("bite_start");
  if (Mono()) Mono()->PlayQueued("bite_idle");
  Level().Stage().PlayLimitSound(StepSound());
}

void YellowCowGrassBlocker::OnRest() { m_idle.Start({"dog_idle", "dog_idle2"}); }

void CowGrassBlocker::Reborn(int id, int parent) {
  YellowCowGrassBlocker::Reborn(id, parent);
  // The fence stands again for each new life of the object, whatever the last one left behind.
  m_isUnlocked = false;
}

void CowGrassBlocker::Remember(BlockerMemory& memory) { memory("IsUnlocked", m_isUnlocked); }

void CowGrassBlocker::OnShown() {
  YellowCowGrassBlocker::OnShown();
  if (!m_isUnlocked) Mono()->SetPartIcon("Figure", StageIcon(TableData().data.IconId, 3));
}

Blocker* CowGrassBlocker::DestroyCom(MultiTiledComBlocker& part) {
  // A hit goes on to the chain if the fence is down, the part is a forbidden one or no useful part
  // is left. Otherwise the fence uses it up, and the line gets no shorter.
  if (m_isUnlocked || part.IsForbibCom || TotalUsefulCompTime() < 1)
    return YellowCowGrassBlocker::DestroyCom(part);
  // Set before ShowAnew, since OnShown chooses the fenced figure by this flag.
  m_isUnlocked = true;
  SetMarkMatch(false);
  ShowAnew();
  PlayCommonAnimation("bite_end");
  Level().Stage().PlayLimitSound(kSoundFenceBreaks);
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect("CowFenceDestroy", SelfComList().back()->SelfTiled->LocalPosition());
  return &part;
}

int DiggerSoilBlocker::StepSound() const { return kSoundDrills; }
void DiggerSoilBlocker::OnFinished() { Level().Stage().PlayLimitSound(kSoundDugUp); }

}  // namespace board
