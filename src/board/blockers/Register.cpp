// Every class of blocker, sorted by name: by its class type in the block table, or by ids where the table
// gives them none of their own. What isn't here is a plain piece.
#include "board/blockers/Register.h"

#include "board/blockers/core/BaseBlocker.h"
#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/EliminableBorder.h"
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/blockers/core/SpecialBlockers.h"
#include "board/blockers/multi/BoxingGloveBlocker.h"
#include "board/blockers/multi/FlamethrowerBlocker.h"
#include "board/blockers/multi/MammothBlocker.h"
#include "board/blockers/multi/MovableSuitBoxBlocker.h"
#include "board/blockers/multi/PicnicBasketBlocker.h"
#include "board/blockers/multi/RomanColumnBlocker.h"
#include "board/blockers/multi/SafeBlocker.h"
#include "board/blockers/multi/SuitcaseBlocker.h"
#include "board/blockers/multi/TntMonsterBlocker.h"
#include "board/blockers/multi/VacuumBlocker.h"
#include "board/blockers/single/BearTopIceBlocker.h"
#include "board/blockers/single/BubbleBlocker.h"
#include "board/blockers/single/BubbleMachineBlocker.h"
#include "board/blockers/single/ChocolateBlocker.h"
#include "board/blockers/single/ChocolateJarBlocker.h"
#include "board/blockers/single/ColorBoxBlocker.h"
#include "board/blockers/single/CreamBlocker.h"
#include "board/blockers/single/CreamMachineBlocker.h"
#include "board/blockers/single/EasterBasketBlocker.h"
#include "board/blockers/single/FlamthrowerCubeBlocker.h"
#include "board/blockers/single/GiftBoxBlocker.h"
#include "board/blockers/single/GiftBoxNewBlocker.h"
#include "board/blockers/single/HermitCrabSandBlocker.h"
#include "board/blockers/single/IceMachineBlocker.h"
#include "board/blockers/single/JamBlocker.h"
#include "board/blockers/single/JellyBlocker.h"
#include "board/blockers/single/JellyMonsterBlocker.h"
#include "board/blockers/single/MammothCubeBlocker.h"
#include "board/blockers/single/MysteriousCaveBlocker.h"
#include "board/blockers/single/PenguinBlocker.h"
#include "board/blockers/single/PopcornBucketBlocker.h"
#include "board/blockers/single/VacuumBoxBlocker.h"
#include "board/blockers/single/WalnutBlocker.h"

namespace board {

// The key is what BlockScriptableData::blockerType() reads from the BlockerType column, and the
// value is the maker for the class, handed over uncalled. The class is settled when a blocker is
// made: Blocker::Become later changes the id and the row but not the C++ object. So all the ids
// along one parent chain have to suit the same class.
void RegisterBlockers(BlockerManager& b) {
  // AreaBlocker, LineBlocker, SquareBlocker, SameColorBlocker, SuperSameColorBlocker and
  // MultiLayerBlocker have no header of their own name among the includes, so a search for the
  // class finds them sooner than a search for the file.
  b.Register(BlockerClassType::Area, MakeBlocker<AreaBlocker>);
  // This class serves simple blocks as well as plain pieces. IsBaseBlocker() therefore asks for
  // the BlockType of the row, and being made here doesn't turn a block into a base piece.
  b.Register(BlockerClassType::Base, MakeBlocker<BaseBlocker>);
  b.Register(BlockerClassType::BearTopIce, MakeBlocker<BearTopIceBlocker>);
  b.Register(BlockerClassType::BoxingGlove, MakeBlocker<BoxingGloveBlocker>);
  b.Register(BlockerClassType::Bubble, MakeBlocker<BubbleBlocker>);
  b.Register(BlockerClassType::BubbleMachine, MakeBlocker<BubbleMachineBlocker>);
  b.Register(BlockerClassType::Chocolate, MakeBlocker<ChocolateBlocker>);
  b.Register(BlockerClassType::ChocolateJar, MakeBlocker<ChocolateJarBlocker>);
  b.Register(BlockerClassType::ColorBox, MakeBlocker<ColorBoxBlocker>);
  // Cow, Ice, MultiLayer and SpringGuardRibbons share one class. The class alone can't tell them
  // apart; IsBlockerType with the id can, as it compares the type in the row.
  b.Register(BlockerClassType::Cow, MakeBlocker<MultiLayerBlocker>);
  b.Register(BlockerClassType::Cream, MakeBlocker<CreamBlocker>);
  b.Register(BlockerClassType::CreamMachine, MakeBlocker<CreamMachineBlocker>);
  b.Register(BlockerClassType::EasterBasket, MakeBlocker<EasterBasketBlocker>);
  // The one class here whose name doesn't end in Blocker; it is registered through MakeBlocker
  // like the others.
  b.Register(BlockerClassType::EliminableBorder, MakeBlocker<EliminableBorder>);
  // The flamethrower and its cube are two types with two classes, one header under multi and one
  // under single. Mammoth and MammothCube, and Vacuum and VacuumBox, are split in the same way, so
  // a change to one of a pair doesn't reach the other by itself.
  b.Register(BlockerClassType::Flamethrower, MakeBlocker<FlamethrowerBlocker>);
  b.Register(BlockerClassType::FlamthrowerCube, MakeBlocker<FlamthrowerCubeBlocker>);
  b.Register(BlockerClassType::GiftBox, MakeBlocker<GiftBoxBlocker>);
  // A type apart from GiftBox, with its own class. Which of the two a row gets depends on its
  // BlockerType alone.
  b.Register(BlockerClassType::GiftBoxNew, MakeBlocker<GiftBoxNewBlocker>);
  b.Register(BlockerClassType::HermitCrabSand, MakeBlocker<HermitCrabSandBlocker>);
  b.Register(BlockerClassType::Ice, MakeBlocker<MultiLayerBlocker>);
  b.Register(BlockerClassType::IceMachine, MakeBlocker<IceMachineBlocker>);
  b.Register(BlockerClassType::Jam, MakeBlocker<JamBlocker>);
  b.Register(BlockerClassType::Jelly, MakeBlocker<JellyBlocker>);
  b.Register(BlockerClassType::JellyMonster, MakeBlocker<JellyMonsterBlocker>);
  b.Register(BlockerClassType::Line, MakeBlocker<LineBlocker>);
  b.Register(BlockerClassType::Mammoth, MakeBlocker<MammothBlocker>);
  b.Register(BlockerClassType::MammothCube, MakeBlocker<MammothCubeBlocker>);
  b.Register(BlockerClassType::MovableSuitBox, MakeBlocker<MovableSuitBoxBlocker>);
  b.Register(BlockerClassType::MultiLayer, MakeBlocker<MultiLayerBlocker>);
  // The type and the class are spelled differently here, so a search for one name misses the
  // other.
  b.Register(BlockerClassType::MysteryCave, MakeBlocker<MysteriousCaveBlocker>);
  b.Register(BlockerClassType::Penguin, MakeBlocker<PenguinBlocker>);
  b.Register(BlockerClassType::PicnicBasket, MakeBlocker<PicnicBasketBlocker>);
  b.Register(BlockerClassType::PopcornBucket, MakeBlocker<PopcornBucketBlocker>);
  b.Register(BlockerClassType::RomanColumn, MakeBlocker<RomanColumnBlocker>);
  b.Register(BlockerClassType::Safe, MakeBlocker<SafeBlocker>);
  // The key has a small c in Samecolor, the class a capital one.
  b.Register(BlockerClassType::Samecolor, MakeBlocker<SameColorBlocker>);
  b.Register(BlockerClassType::SpringGuardRibbons, MakeBlocker<MultiLayerBlocker>);
  b.Register(BlockerClassType::Square, MakeBlocker<SquareBlocker>);
  b.Register(BlockerClassType::Suitcase, MakeBlocker<SuitcaseBlocker>);
  // The key speaks of a color bomb, the class of the same color; the line is the link between the
  // two names.
  b.Register(BlockerClassType::SuperColorBomb, MakeBlocker<SuperSameColorBlocker>);
  b.Register(BlockerClassType::TntMonster, MakeBlocker<TntMonsterBlocker>);
  b.Register(BlockerClassType::Vacuum, MakeBlocker<VacuumBlocker>);
  b.Register(BlockerClassType::VacuumBox, MakeBlocker<VacuumBoxBlocker>);
  b.Register(BlockerClassType::Walnut, MakeBlocker<WalnutBlocker>);
}

}  // namespace board
