/*
 * Cracks on a hit that leaves hit points, and otherwise spills chocolate over the three by three
 * cells around it. The cells are laid at once, their growth starts 0.1 s later, and the jar ends
 * itself only after that.
 */
#include "board/blockers/single/ChocolateJarBlocker.h"

#include "board/blockers/core/BlockerRef.h"
#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/single/ChocolateBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundHit = 189, kSoundSpills = 190;
constexpr float kGrows = 0.1f;  // seconds after it has spilt
constexpr int kCellsSpiltOn = 9;

// A cell with a bottom or topmost blocker is left out, and so is one whose middle blocker can
// never be destroyed.
bool CanHoldChocolate(const Tiled* tiled) {
  if (!tiled || !tiled->IsValidTiled() || tiled->BottomBlocker() || tiled->TopTopBlocker()) return false;
  const Blocker* middle = tiled->MiddleBlocker();
  return !middle || !HasTrait(middle->Id(), KindTrait::NeverDestroyed);
}

}  // namespace

Blocker* ChocolateJarBlocker::DestroyStage(Tiled* /*tiled*/) {
  if (CurHP > 0) return Crack(kSoundHit, "chocolatejar_anim");
  PlayCrushParticle(true);
  Spill();
  return this;
}

void ChocolateJarBlocker::Spill() {
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  Level().Stage().PlayLimitSound(kSoundSpills);
  SetActive(false);
  // Held as references that are tested again later, since chocolate may be gone before it starts
  // to grow.
  std::vector<BlockerRefTo<ChocolateBlocker>> spilt;
  for (int i = 0; i < kCellsSpiltOn; ++i) {
    // i = 0 is the cell up and to the left in row and column, i = 4 the jar's own, i = 8 the
    // opposite corner.
    Tiled* cell = Level().Map().GetTiled(SelfTiled->Row() + i / 3 - 1, SelfTiled->Col() + i % 3 - 1);
    if (!CanHoldChocolate(cell)) continue;
    Blocker* laid =
        cell->UpdateToSpecial(BlockerID::chocolate_id, {.playRebound = false, .needTarget = false});
    if (auto* chocolate = dynamic_cast<ChocolateBlocker*>(laid)) spilt.push_back(chocolate);
  }
  Later(kGrows, [this, spilt = std::move(spilt)] {
    for (const auto& chocolate : spilt) {
      const Tiled* cell = chocolate ? chocolate->SelfTiled : nullptr;
      if (cell)
        chocolate->PlayExpandAnim(WayOf(cell->Row() - SelfTiled->Row(), cell->Col() - SelfTiled->Col()));
    }
    // Comes last because the loop still measures each way from the jar's cell.
    End();
  });
}

}  // namespace board
