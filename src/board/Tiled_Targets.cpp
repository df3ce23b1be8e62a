// What on a cell counts for a target of the level, and the square pieces that fly here for it.
#include <algorithm>
#include <tuple>

#include "board/LevelContext.h"
#include "board/Tiled.h"
#include "board/TiledMap.h"

namespace board {
namespace {

using namespace BlockerID;

// A target is counted under one id, but several kinds bring it.
struct TargetKind {
  // The id the level counts under. One id may stand in both tables, as jelly_02 does, each time
  // with a test of its own.
  int target;
  // A plain function pointer, so the lambdas in the tables can't capture. What depends on the
  // level, such as JellyPotPopCount, is read through Level() at each call.
  bool (*is)(int id);
};

// In the place of the piece.
constexpr TargetKind kPieces[] = {
    {jelly_02, IsJelly},
    {sodaWaterOne_Up, IsSodaWaterBlocker},
    {candy_id, IsOrangeJamJar},
    {cream_id, IsCreamMachineNew},
    {breakfast_open_id, IsBreakfastMachine},
    {walnut_a_id, IsWalnut},
    {chocolate_id, IsChocolateJar},
    {catcookies_a_id, IsCatCookies},
    {light_id, IsLight},
    {raw_stone_a, IsRawStone},
    {energy_ball_a_id, IsEnergyBall},
    {bat_id, IsBat},
    {map_id, [](int id) { return id == map_jar_a_id || id == map_jar_b_id; }},
};

// In any other layer.
constexpr TargetKind kLayers[] = {
    {cookies_a_id, IsCookie},
    {penguin, IsPenguinSnowHouse},
    {baseredid, [](int id) { return id == jellymonster_a_id; }},
    {basegreenid, [](int id) { return id == jellymonster_b_id; }},
    {baseblueid, [](int id) { return id == jellymonster_c_id; }},
    {baseyellowid, [](int id) { return id == jellymonster_d_id; }},
    {basepurpleid,
     [](int id) { return id == jellymonster_e_id || (IsJellyPot(id) && Level().JellyPotPopCount > 0); }},
    {toplockid, IsLock},
    {bottom_a_id, IsGrass},
    {jelly_02, IsJelly},
    {popcorn_id, [](int id) { return IsPopcorn(id) || IsPopcornBucket(id); }},
    {dogstatue_a_id, IsDogStatue},
    {bubble_id, [](int id) { return IsBubble(id) || IsBubbleMachine(id); }},
    {ribbons_a_id, IsRibbons},
    {magichat_a_id, IsMagicHat},
    {ice_cream_bucket, IsIceCreamBall},
    {gummy_bear_a_id, IsGummyBear},
    {macaronBox, IsMacaronBoxBlocker},
    {mentos_sugar, IsMentosSugarBag},
    {cream_id, [](int id) { return IsCream(id) || IsCreamMachine(id); }},
    {green_cream_id, [](int id) { return IsCream(id) || IsCreamMachine(id); }},
    {candy_jar_bear_id, [](int id) { return IsCandyJar(id) || IsCandyJarBear(id); }},
    {butter_cookies_a_id, IsButterCookies},
    {bread_id, [](int id) { return IsBreadMachine(id) || IsWrappedBread(id) || IsBread(id); }},
    {raw_stone_a, IsRawStone},
    {safe_a_id, IsSafe},
    {ivy_a_id, IsIvy},
    {pitching_machine_a_id, IsPitchingMachine},
    {easter_egg_id,
     [](int id) { return IsEasterEgg(id) || (IsEastBasket(id) && Level().EasterBasketPopCount > 0); }},
    {claw_machine_open_1_id, IsClawMachine},
    {nut_cracker_a_id, IsNutCracker},
    {color_box_red_a_id, IsColorBox},
    {ufo_id, IsUFO},
    {bat_id, [](int id) { return IsMovableBatNest(id) || IsBat(id); }},
    {gem_pillar_red_id, IsGemPillar},
    {mammoth_close_id, [](int id) { return IsMammothOpen(id) || IsMammothCube(id); }},
    {sacred_stone_a_id, IsSacredStoneCoin},
    {flamethrower_close_id, [](int id) { return IsFlamthrowerOpen(id) || IsFlamthrowerCube(id); }},
    {snow_ground_a_id, IsSnowGround},
    {penguin_ice_id, IsPenguinIce},
    {pink_bear_id, IsPinkBear},
    {box_bear_id, IsBoxBear},
};

// The array comes by reference so that its length N is deduced. A kind is tested only on rows
// whose target fits, and one fitting row is enough.
template <size_t N>
bool Counts(const TargetKind (&kinds)[N], int target, int id) {
  return std::any_of(std::begin(kinds), std::end(kinds),
                     [&](const TargetKind& k) { return k.target == target && k.is(id); });
}

}  // namespace

// Gives the id of the blocker that counts for targetId, not targetId itself: a bubble machine
// under the target bubble_id gives the id of the machine. The order is the blockers that bring the
// floor, then the piece, then the other layers; -1 means that nothing here counts.
int Tiled::TryGetTargetID(int targetId) const {
  const Blocker* first = MatchBlocker();
  const int id = first ? first->Id() : -1;
  // The floor comes out of these.
  if (targetId == bottom_a_id &&
      (IsPlantTank(id) || (IsMysteryCave(id) && Level().MysteriousPopGrassCount > 0)))
    return id;
  // The piece counts in four ways: by the table, by its own id, by its special match or by its
  // colour. A base colour's id is also its colour (see Blocker::SetTabledata), so another piece
  // whose row names that id as Color counts too.
  if (const Blocker* piece = CanMoveBlocker) {
    if (Counts(kPieces, targetId, piece->Id()) || piece->Id() == targetId ||
        piece->IsSpecialMatchTarget(targetId) || piece->Color() == targetId) {
      return piece->Id();
    }
  }
  // Here neither an equal id nor an equal colour is enough; it takes a row in kLayers or a special
  // match. The first blocker in list order that fits decides.
  for (const Blocker* blocker : BlockerList) {
    if (Counts(kLayers, targetId, blocker->Id())) return blocker->Id();
    if (!blocker->IsSpecialMatchTarget(targetId)) continue;
    // A special match ends the search either way. While the blocker is closed the answer is -1,
    // and the blockers after it in the list aren't looked at.
    const bool isClosed =
        IsMammothClose(blocker->Id()) || IsSacredStone(blocker->Id()) || IsFlamthrowerClose(blocker->Id());
    return isClosed ? -1 : blocker->Id();
  }
  return -1;
}

// A count and not a flag, as a cell may be chosen more than once, and each choice needs its own
// release. Two calls with true and three with false take the count 1, 2, 1, 0, 0, and the last one
// does nothing.
void Tiled::SetSquareTarget(bool target) {
  if (target) {
    ++m_addSelectTiledCount;
    Level().SelectTiled(*this);
  } else if (m_addSelectTiledCount > 0) {
    --m_addSelectTiledCount;
    Level().DeselectTiled(*this);
  }
}

// From above: whatever can't be chosen and doesn't break shields all that lies under it.
Blocker* Tiled::SquareMatchBlocker() const {
  // A movable piece over several cells is left out, so it is neither chosen here nor shields what
  // lies under it.
  Blocker* piece = CanMoveBlocker && !CanMoveBlocker->IsMovableMultiTiledBlk() ? CanMoveBlocker : nullptr;
  Blocker* bottom = BottomBlocker();
  for (Blocker* blocker : {TopTopBlocker(), TopBlocker(), piece, MiddleBlocker(), bottom}) {
    if (!blocker) continue;
    const Blocker::Selectable selectable = blocker->IsCanSelectTiled();
    // A floor with one hit left on a cell that is already a square target has no hit to spare for
    // another piece. With CurHP 2 it can still be chosen. Grape juice is exempt from this.
    const bool isTaken =
        blocker == bottom && blocker->CurHP == 1 && IsSquareTarget() && !IsGrapeJuice(blocker->Id());
    if (selectable.canSelect && !isTaken) return blocker;
    // A blocker that can't be chosen but can be destroyed lets the search go on to the layer
    // below.
    if (!selectable.canSelect && !selectable.isDestroyable) return nullptr;
  }
  return nullptr;
}

bool Tiled::CheckCanUseBoost() const {
  if (!m_valid) return false;
  const Blocker* first = MatchBlocker();
  if (!first || !first->CanReceiveGameplayDamage()) return false;
  const Blocker* cover = TopTopBlocker();
  // Of the covers in the TopTop layer only these three kinds let a booster through; under another
  // one the cell is refused, whatever the match blocker is.
  if (cover && !IsBlinds(cover->Id()) && !IsSugarStick(cover->Id()) && !IsWaterMirror(cover->Id()))
    return false;
  const int id = first->Id();
  const LevelContext& level = Level();
  // These four kinds give no use for a booster once the level's count for them is at zero. They
  // are tested apart from the kinds below, which are refused whatever the counts say.
  const bool isEmptySpawner = (IsJellyPot(id) && level.JellyPotPopCount == 0) ||
                              (IsEastBasket(id) && level.EasterBasketPopCount == 0) ||
                              (IsMysteryCave(id) && level.MysteriousPopGrassCount <= 0) ||
                              (id == cat_bag_id && level.CatBagBlockerTotalCollectCount <= 0);
  return !isEmptySpawner && !IsTntMonster(id) && !IsPenguin(id) && !IsIceCreamBucket(id) &&
         !IsIceCreamPath(id) && !IsBoxingGlove(id) && !IsClawMachineClose(id) && !IsChickenClose(id) &&
         !IsMovableBatNest(id) && !IsMammothClose(id) && !IsFlamthrowerClose(id) && !IsSacredStone(id) &&
         id != vacuum_id;
}

bool Tiled::IsValidToPopBottomBlocker() const {
  if (!m_valid) return false;
  // This comes before the look at the covers, so such a cell passes even when something lies on
  // top.
  if (IsCanSwitchNoMatchBlocker()) return true;
  const Blocker* first = MatchBlocker();
  if (!first) return true;
  // What counts is the layer of the match blocker: TopTop covers the floor in each case, Top does
  // unless it is a sacred stone coin. A piece in the middle covers nothing, but one that is never
  // destroyed still keeps the floor from popping.
  const bool isCovered = first->Layer() == BlockLayer::TopTop ||
                         (first->Layer() == BlockLayer::Top && !IsSacredStoneCoin(first->Id()));
  return !isCovered && !IsNeverDestroyBlocker(first->Id());
}

// Counts the shapes that pieces around this cell could form with it, whatever their colours: lines
// of three and squares of two by two. With all cells around it open the sum is 2 + 4 + 4 = 10; in
// a corner of an open board it is 0 + 2 + 1 = 3. An invalid cell gives -1, and one that can't
// connect itself gives 0.
int Tiled::CountConnectivity() const {
  using D = Direction;
  // Takes null for a neighbour beyond the edge, which then doesn't connect. A cover in Top or
  // TopTop cuts the cell off even if a fitting piece lies under it.
  auto connects = [](const Tiled* tiled) {
    const Blocker* piece =
        tiled && !tiled->TopBlocker() && !tiled->TopTopBlocker() ? tiled->CanMoveBlocker : nullptr;
    return piece && (piece->GetBlockType() == BlockType::BaseBlock ||
                     piece->GetBlockType() == BlockType::SpecialBlock);
  };
  if (!m_valid) return -1;
  if (!connects(this)) return 0;
  auto has = [&](D way) { return connects(Neighbor(way)); };
  // Lines with this cell in the middle, at most two.
  int count = (has(D::Up) && has(D::Down)) + (has(D::Left) && has(D::Right));
  // Lines with this cell at the end. The near neighbour is tested first, so the step to the one
  // behind it never starts from null.
  for (D way : {D::Up, D::Down, D::Left, D::Right})
    count += has(way) && connects(Neighbor(way)->Neighbor(way));
  for (auto [row, col, corner] : {std::tuple{D::Up, D::Left, D::LeftUp},
                                  {D::Up, D::Right, D::RightUp},
                                  {D::Down, D::Left, D::LeftDown},
                                  {D::Down, D::Right, D::RightDown}}) {
    // A square needs both sides and the corner between them.
    count += has(row) && has(col) && has(corner);
  }
  return count;
}

}  // namespace board
