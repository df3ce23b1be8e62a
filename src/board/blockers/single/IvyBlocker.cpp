/*
 * Treats ivy as a chain of cells linked by the level's path data, with the layers of a piece
 * encoded in its id. Neighbours are looked up afresh through At(), so a destroyed piece counts as
 * missing. DestroyStage strips one layer; when the stem itself goes, it starts the timer of the
 * next piece and redraws the one before, so a break travels away from the pot.
 */
#include "board/blockers/single/IvyBlocker.h"

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr float kNextBreaks = 0.16f;  // seconds
constexpr int kSoundPot = 323;

// Of the layer that goes, by the id before the hit: stem, vine, leaves, lanterns.
constexpr int kLayerSounds[] = {322, 321, 320, 319};
constexpr const char* kLayerBursts[] = {"IvyStemDestroy", "IvyVineDestroy", "IvyLeavesDestroy",
                                        "IvyLampDestroy"};

}  // namespace

// Returns null for a cell that doesn't exist, one without ivy in its middle, and ivy that is
// already destroyed.
IvyBlocker* IvyBlocker::At(int guid) const {
  const Tiled* tiled = Level().Map().GetTiledByGUID(guid);
  auto* ivy = tiled ? dynamic_cast<IvyBlocker*>(tiled->MiddleBlocker()) : nullptr;
  return ivy && !ivy->IsDestroy() ? ivy : nullptr;
}
IvyBlocker* IvyBlocker::Previous() const {
  return SelfTiled ? At(PreviousOf(SelfTiled->TiledTableData().ivyPathData)) : nullptr;
}
IvyBlocker* IvyBlocker::Next() const {
  return SelfTiled ? At(NextOf(SelfTiled->TiledTableData().ivyPathData)) : nullptr;
}

// Asks the path data and not Previous(): a piece whose predecessor has been destroyed doesn't
// become a pot, which matters because the pot is what counts towards the target.
bool IvyBlocker::IsIvyBottom() const {
  return !SelfTiled || PreviousOf(SelfTiled->TiledTableData().ivyPathData) < 0;
}

// The pot gives 0 and the piece after it 1. The test against this ends the walk on a closed path:
// a ring of 4 gives 3.
int IvyBlocker::DistanceCount() const {
  int pieces = 0;
  for (const IvyBlocker* before = Previous(); before && before != this; before = before->Previous()) ++pieces;
  return pieces;
}

void IvyBlocker::OnBoardBuilt() {
  if (Mono()) ShowShape();
}

void IvyBlocker::OnShown() { ShowShape(); }

// The stem leads from one neighbour to the other; the layers over it are the same everywhere.
void IvyBlocker::ShowShape() {
  const IvyBlocker *before = Previous(), *next = Next();
  const PathPiece piece = PieceBetween(before ? WayTo(*SelfTiled, *before->SelfTiled) : Direction::None,
                                       next ? WayTo(*SelfTiled, *next->SelfTiled) : Direction::None);
  Mono()->ShowIcon(StageIcon(30000 + BlockerID::ivy_a_id, piece.shape));
  Mono()->TurnPart("Stem", piece.angle);
  // 0 is the bare stem and 3 the full set. At 2 the vine and leaves show, but no lanterns.
  const int layers = Id() - BlockerID::ivy_a_id;
  Mono()->ShowPart("Vine", layers > 0);
  Mono()->ShowPart("Leaves", layers > 1);
  Mono()->ShowPart("Lanterns", layers > 2);
  Mono()->ShowPart("Pot", IsIvyBottom());
}

void IvyBlocker::StripLayer() {
  // Reads the id, so it has to run before StepDown() changes it. Layer 3 plays 319 with the lamp
  // burst, layer 0 plays 322 with the stem burst.
  const int layer = Id() - BlockerID::ivy_a_id;
  Level().Stage().PlayLimitSound(kLayerSounds[layer]);
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect(kLayerBursts[layer], LocalPosition());
}

Blocker* IvyBlocker::DestroyStage(Tiled* tiled) {
  if (IvyBlocker* before = Previous()) before->PlayCommonAnimation("ivy_rustles");
  StripLayer();
  if (ParentId() > 0) {
    StepDown();
    PlayCommonAnimation("ivy_rustles");
    SetMarkMatch(false);  // the same move may hit it again
    return this;
  }
  if (IvyBlocker* next = Next()) next->BreakOff();
  if (IsIvyBottom()) Level().Stage().PlayLimitSound(kSoundPot);
  // Previous() needs SelfTiled, so the piece before is fetched while this one still stands in its
  // cell.
  IvyBlocker* before = Previous();
  IsTabDestroy = true;
  if (tiled) tiled->RemoveBlocker(this, true);
  Blocker* left = RealDestroy(tiled);
  // Comes after the removal, so that the piece before is drawn without this one as its next.
  if (before && before->Mono()) before->ShowShape();
  return left;
}

Blocker* IvyBlocker::DestroyAll(Tiled* tiled) {
  // Each layer gets its own sound and burst. DestroyStage then finds no parent left and takes the
  // stem.
  while (ParentId() > 0) {
    StripLayer();
    StepDown();
  }
  return DestroyStage(tiled);
}

// The board waits until the last piece has gone.
void IvyBlocker::BreakOff() {
  // A timer that is already running is left alone, so a second break doesn't put off the first.
  if (m_nextIvyDestroyAllTimer) return;
  m_nextIvyDestroyAllTimer.StartHolding(kNextBreaks, [this] { OnRealDestroy(SelfTiled); });
}

}  // namespace board
