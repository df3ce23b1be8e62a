#include "board/progress/KindWork.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/multi/CandiesBlocker.h"
#include "board/blockers/single/CreamMachineBlocker.h"
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/falling/ISpoutBlocker.h"
#include "board/map/TiledMap.h"
#include "board/progress/CompletionCosts.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

using Work = BoardWork;

// ---------------------------------------------------------------- which kinds count together

constexpr struct {
  int first, last, group;
} kGroups[] = {{297, 297, 12},  {21, 21, 20},    {32, 34, 35},    {138, 138, 137}, {139, 141, 142},
               {306, 306, 142}, {172, 175, 173}, {177, 177, 178}, {183, 184, 182}, {197, 197, 191},
               {193, 194, 195}, {255, 263, 264}, {267, 267, 266}, {276, 289, 275}, {316, 316, 317},
               {325, 328, 324}, {330, 330, 329}, {332, 335, 336}, {341, 345, 340}, {350, 350, 349},
               {388, 388, 387}, {389, 391, 390}, {397, 397, 398}};

// Their rows name no target, and yet they stand in the way.
constexpr int kNeverTargets[] = {29,  14,  166, 159, 160, 161, 162, 163, 164, 374,
                                 206, 152, 153, 154, 155, 156, 157, 158, 297};

bool IsWork(int group) {
  const BlockScriptableData* row = GetBlockData(group);
  if (row && row->data.TargetId != 0) return !IsBaseBlock(group) || group == BlockerID::basepurpleid;
  return std::find(std::begin(kNeverTargets), std::end(kNeverTargets), group) != std::end(kNeverTargets);
}

// ---------------------------------------------------------------- what they take

template <int... Ids>
constexpr bool Only(int id) {
  return OneOf(id, Ids...);
}
template <int First, int Last>
constexpr bool Between(int id) {
  return In(id, First, Last);
}

int StepsBelow(const Tiled& from) {  // for what falls there
  int steps = 0;
  for (const Tiled* next = from.GetNextTiled(); next && next->IsValidTiled() && steps < 99;
       next = next->GetNextTiled())
    ++steps;
  return steps;
}

// What collectors still want, those on the board once and those to come twice.
float WorkOfPurple(const Work& work) {
  int wanted = 0;
  for (const Blocker* blocker : work.All()) {
    const auto* collector = dynamic_cast<const CollectorBlocker*>(blocker);
    if (!collector || !collector->CollectsPieces()) continue;
    for (const auto& [color, count] : collector->MissingByColor())
      wanted += color == BlockerID::basepurpleid ? std::max(0, count) : 0;
  }
  return float(2 * wanted - std::min(wanted, work.Count(BlockerID::basepurpleid)));
}

float WorkOfSpouts(const Work& work, Work::Kind kind, float eachHit, float eachThrown) {
  float cost = 0;
  for (const Blocker* blocker : work.All()) {
    if (!kind(blocker->Id())) continue;
    const auto* spout = dynamic_cast<const ISpoutBlocker*>(blocker);
    cost += float(std::max(0, blocker->CurHP)) * eachHit +
            (spout ? float(spout->NormalPopCount()) : 0) * eachThrown;
  }
  return cost;
}

float WorkOfPopcorn(const Work& work) {
  float cost = work.Hits(IsPopcorn) + work.Hits(IsPopcornBucket);
  for (const Blocker* blocker : work.All()) {
    const auto* bucket =
        IsPopcornBucket(blocker->Id()) ? dynamic_cast<const ISpoutBlocker*>(blocker) : nullptr;
    if (bucket) cost += float(bucket->NormalPopCount() * std::max(0, blocker->CurHP));
  }
  return cost;
}

float WorkOfCandy(const Work& work) {
  return work.Hits(Between<58, 62>) + work.Hits(Only<63>) + 7 * float(work.Count(200) + work.Drops(200)) +
         8 * float(work.Count(205) + work.Drops(205));
}

float WorkOfFrozenBears(const Work& work) {
  float hits = 0;
  for (const auto& tiled : work.Map().TiledArray()) {
    const Blocker* bear = tiled->BelowBottomBlocker();
    const Blocker* ice = tiled->BottomBlocker();
    if (bear && In(bear->Id(), 91, 96) && ice && IsBearIce(ice->Id())) hits += float(std::max(0, ice->CurHP));
  }
  return hits / 2;
}

float WorkOfCream(const Work& work) {
  float cost = 12 * float(work.Drops(306)) + float(work.Count(IsCream)) + work.Hits(IsCreamMachine);
  for (const Blocker* blocker : work.All()) {
    if (IsCreamMachineNew(blocker->Id())) cost += 9;
    const auto* machine = dynamic_cast<const CreamMachineBlocker*>(blocker);
    if (!machine || machine->CreamIdx() < 0) continue;
    for (const auto& tiled : work.Map().TiledArray())
      cost += tiled->IsValidTiled() && tiled->TiledTableData().CreamIdx == machine->CreamIdx();
  }
  return cost;
}

float WorkOfGrapeJuice(const Work& work) {
  int empty = 0, candies = 0;
  for (const auto& tiled : work.Map().TiledArray()) {
    const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(tiled->BottomBlocker());
    if (tiled->IsValidTiled() && juice && !juice->HasJuice()) ++empty;
    const Blocker* middle = tiled->MiddleBlocker();
    if (middle && IsCandiesBlocker(middle->Id())) ++candies;
  }
  return float(empty) * (Obstacles().IsHaveGrapeJuiceMachine ? 0.3f : 0.4f) +
         float(candies - work.Count(IsCandiesBlocker)) + work.Costs(Between<356, 357>);
}

// Grass grows under them, as wide as the tank is thick.
float WorkOfPlantTanks(const Work& work) {
  float cost = 0;
  for (const Blocker* blocker : work.All()) {
    if (IsPlantTank(blocker->Id())) cost += 8 * float((blocker->Id() - 234) % 3 + 1) + float(blocker->CurHP);
  }
  return cost;
}

float WorkOfDragons(const Work& work) {
  float cost = work.Hits(Between<382, 384>) + 2 * float(work.Count(Between<382, 384>)) +
               5 * float(work.Drops(BlockerID::dragon_egg_id_3));
  for (const Blocker* blocker : work.All()) {
    if (IsDragon(blocker->Id()) && blocker->SelfTiled) cost += 0.2f * float(StepsBelow(*blocker->SelfTiled));
  }
  return cost;
}

// By the group's id.
using Rule = float (*)(const Work& work);
const std::map<int, Rule> kRules = {
    {12, WorkOfPurple},
    {14, [](const Work& w) { return 2 * w.Hits(IsLock); }},
    {20, [](const Work& w) { return w.Hits(IsJelly) + float(w.Drops(21) + 2 * w.Drops(20)); }},
    {22, [](const Work& w) { return float(w.Count(IsChameleon)); }},
    {29, [](const Work& w) { return w.Costs(IsJackBlocker); }},
    {35, WorkOfPopcorn},
    {38, [](const Work& w) { return 2 * w.Hits(IsDogStatue); }},
    {63, WorkOfCandy},
    {64, [](const Work& w) { return w.Costs(IsRibbons); }},
    {76, [](const Work& w) { return 2 * float(w.Count(IsMagicHat)); }},
    {83, [](const Work& w) { return float(std::max(0, w.Count(IsIceCreamPath) - w.Count(IsIceCreamBall))); }},
    {91, WorkOfFrozenBears},
    {142, WorkOfCream},
    {173, [](const Work& w) { return w.Hits(IsCandyJarBear) + WorkOfSpouts(w, IsCandyJar, 2, 2); }},
    {179,
     [](const Work& w) {
       return 2 * (w.Hits(IsWalnut) + float(w.Drops(179) + 2 * w.Drops(180) + 3 * w.Drops(181)));
     }},
    {188,
     [](const Work& w) {
       return w.Hits(IsCatCookies) + float(w.Drops(188) + 2 * w.Drops(189) + 3 * w.Drops(190));
     }},
    {187, [](const Work& w) { return 3 * w.Hits(IsJuice); }},
    {191, [](const Work& w) { return 3 * float(w.Count(IsLight) + w.Drops(191)); }},
    {192, [](const Work& w) { return w.Costs(IsLamp); }},
    {195,
     [](const Work& w) {
       return w.Hits(Between<193, 195>) + float(8 * w.Count(IsBreadMachine) + 2 * w.Count(IsWrappedBread));
     }},
    {199, WorkOfGrapeJuice},
    {207,
     [](const Work& w) {
       return float(w.Count(207) + 2 * w.Count(208) + 4 * (w.Count(209) + w.Drops(209)));
     }},
    {210, [](const Work& w) { return 2 * w.Hits(IsSafe); }},
    {217, [](const Work& w) { return w.Costs(IsIvy); }},
    {226, [](const Work& w) { return w.Costs(IsPitchingMachine); }},
    {265, [](const Work& w) { return 2 * float(w.Count(IsTile)); }},
    {266, [](const Work& w) { return w.Hits(Only<266>) + 8 * float(w.Count(266)) + 2 * w.Hits(Only<267>); }},
    {268, [](const Work& w) { return float(w.Count(IsSugarStick)); }},
    {275, [](const Work& w) { return 1.5f * w.Hits(IsColorBox); }},
    {290, [](const Work& w) { return w.Hits(IsEnergyBall) + 5 * float(w.Drops(294)); }},
    {313, [](const Work& w) { return w.Hits(IsMapJar) + 2 * float(w.Drops(315)); }},
    {317, [](const Work& w) { return float(2 * w.Count(IsHermitCrabSand) + w.Count(316)); }},
    {336, [](const Work& w) { return w.Costs(IsWaterMirror); }},
    {349, [](const Work& w) { return w.Hits(Between<349, 351>); }},
    {364, [](const Work& w) { return w.Hits(Between<365, 366>) + 2 * float(w.Drops(366)); }},
    {375, [](const Work& w) { return w.Hits(Between<375, 378>) + 4 * float(w.Drops(378)); }},
    {385, WorkOfDragons},
    {390, [](const Work& w) { return 3 * w.Hits(Only<389>) + w.Hits(Between<390, 391>); }},
    {403, [](const Work& w) { return 0.5f * w.Hits(IsMagicRabbitGround); }},
};

constexpr int kByHits[] = {2, 4, 123, 182, 295, 386, 387, 10005};
constexpr struct {
  int first, last;
} kByCost[] = {{152, 158}, {159, 164}, {198, 198}, {206, 206}, {215, 216}, {253, 253},
               {324, 324}, {329, 329}, {340, 340}, {359, 359}, {373, 374}};

// ---------------------------------------------------------------- targets that come out of something

struct Pieces {
  int count = 0;
  float hits = 0;
  Pieces(const Work& work, Work::Kind kind) : count(work.Count(kind)), hits(work.Hits(kind)) {}
  int StillToCome(int needed) const { return std::max(0, needed - count); }
  // What each one that isn't there yet takes more.
  float With(int needed, float eachToCome) const { return hits + eachToCome * float(StillToCome(needed)); }
};

float WorkOfPenguins(const Work& work, int target, int needed) {
  int there = 0, steps = 0;
  for (const Blocker* blocker : work.All()) {
    if (!IsPenguin(blocker->Id()) || blocker->GetCollectTargetId() != target || !blocker->SelfTiled) continue;
    ++there;
    steps += StepsBelow(*blocker->SelfTiled);
  }
  const float toCome = float(std::max(0, needed - there));
  const float houses = target == BlockerID::penguin ? work.Hits(IsPenguinSnowHouse) : 0;
  const bool fromHouses = target == BlockerID::penguin && Obstacles().IsHavePenguinSnowHouse;
  return houses + (fromHouses ? 0.2f * float(steps) + 2 * toCome : 0.5f * float(steps) + 5 * toCome);
}

float WorkOfBats(const Work& work, int needed) {
  int below = 0;
  for (const Blocker* blocker : work.All()) {
    if (!IsMovableBatNest(blocker->Id()) || !blocker->SelfTiled) continue;
    for (const Tiled* next = blocker->SelfTiled->GetNeighborBottom(); next && next->IsValidTiled();
         next = next->GetNeighborBottom())
      ++below;
  }
  return 0.5f * float(below) + Pieces(work, IsBat).With(needed, 3);
}

// Penguins that walk over the snow clear it, on their way down.
float WorkOfSnow(const Work& work) {
  float steps = 0;
  const int toCome = work.Drops(BlockerID::penguin_snow_id);
  int there = 0, entries = 0, entrySteps = 0;
  for (const Blocker* blocker : work.All()) {
    if (blocker->Id() != BlockerID::penguin_snow_id || blocker->IsDestroy() || !blocker->SelfTiled) continue;
    ++there;
    steps += float(StepsBelow(*blocker->SelfTiled));
  }
  for (const config::LevelDropData& drop : Level().CurrentLevelScriptableData->dropDataList) {
    for (int guid : drop.id == BlockerID::penguin_snow_id ? drop.enterlst : std::vector<int>()) {
      const Tiled* entry = work.Map().GetTiledByGUID(guid);
      if (!entry || !entry->IsValidTiled()) continue;
      ++entries;
      entrySteps += StepsBelow(*entry) + 1;
    }
  }
  if (entries > 0) steps += float(toCome) * float(entrySteps) / float(entries);
  return 0.5f * (work.Hits(IsSnowGround) + steps) + 11 * float(toCome + there);
}

float WorkOfTarget(const Work& work, int target, int needed) {
  switch (target) {
    case 6:
    case 399:
      return WorkOfPenguins(work, target, needed);
    case 12: {  // those out of a pot take a hit on it, too
      const int there = std::min(needed, work.Count(BlockerID::basepurpleid));
      return float(there + (needed - there) * (work.Count(IsJellyPot) > 0 ? 2 : 1));
    }
    case 15:
      if (Obstacles().MysteriousPopGrassCount != 0) return Pieces(work, IsGrass).With(needed, 3);
      return 0.5f * work.Hits(IsGrass) + WorkOfPlantTanks(work);
    case 185:
      return 0.5f * float(needed) + work.Hits(IsChocolateJar) + 2 * float(work.Drops(186));
    case 225:
      return 2 * float(needed);
    case 250:
      return Pieces(work, IsEasterEgg).With(needed, 3);
    case 298:
      return WorkOfBats(work, needed);
    case 353:
      return Pieces(work, Between<353, 354>).With(needed, 3);
    case 369:
      return Pieces(work, Between<369, 371>).With(needed, 4);
    case 380: {
      const Pieces ribbons(work, Between<380, 381>);
      return work.Hits(Only<379>) + 0.5f * ribbons.hits + float(ribbons.StillToCome(needed));
    }
    case 400:
      return WorkOfSnow(work);
    default:
      return -1;
  }
}

// Nothing where no rule says what they take.
std::optional<float> WorkByRule(const Work& work, int group) {
  if (const auto rule = kRules.find(group); rule != kRules.end()) return rule->second(work);
  const bool isByCost = std::any_of(std::begin(kByCost), std::end(kByCost),
                                    [&](const auto& kinds) { return In(group, kinds.first, kinds.last); });
  if (!isByCost && std::find(std::begin(kByHits), std::end(kByHits), group) == std::end(kByHits)) return {};
  float cost = 0;
  for (const Blocker* blocker : work.All()) {
    if (WorkGroup(blocker->Id()) == group)
      cost += isByCost ? GetEntityCost(*blocker) : float(std::max(0, blocker->CurHP));
  }
  return cost;
}

float HitsOfGroup(const Work& work, int group) {
  float hits = 0;
  for (const Blocker* blocker : work.All())
    hits += WorkGroup(blocker->Id()) == group ? float(std::max(0, blocker->CurHP)) : 0;
  return hits;
}

}  // namespace

int WorkGroup(int id) {
  const int root = RootBlockId(id);
  for (const auto& kinds : kGroups) {
    if (In(root, kinds.first, kinds.last)) return kinds.group;
  }
  return root;
}

BoardWork::BoardWork(TiledMap& map) : m_map(map), m_all(map.AllBlockers()) {}

float BoardWork::Hits(Kind kind) const {
  float hits = 0;
  for (const Blocker* blocker : m_all) hits += kind(blocker->Id()) ? float(std::max(0, blocker->CurHP)) : 0;
  return hits;
}
int BoardWork::Count(Kind kind) const {
  return int(std::count_if(m_all.begin(), m_all.end(), [&](const Blocker* b) { return kind(b->Id()); }));
}
int BoardWork::Count(int id) const {
  return int(std::count_if(m_all.begin(), m_all.end(), [&](const Blocker* b) { return b->Id() == id; }));
}
int BoardWork::Drops(int id) const { return std::max(0, m_map.Spawner().GetNeedDropCount(id)); }

float BoardWork::Costs(Kind kind) const {
  float cost = 0;
  DuckWaterChaseSharedCosts groups;
  for (Blocker* blocker : m_all) {
    if (!kind(blocker->Id())) continue;
    if (const auto group = GetGroupCost(*blocker)) {
      if (groups.insert(*group).second) cost += group->second;
    } else {
      cost += GetEntityCost(*blocker);
    }
  }
  return cost;
}

float BoardWork::LeftOf(const config::TargetData& target) const {
  const int type = target.lvldata->type, needed = target.needCollect;
  if (needed < 1) return 0;
  const float own = WorkOfTarget(*this, type, needed);
  const float cost = own >= 0 ? own : WorkByRule(*this, type).value_or(float(needed));
  return OneOf(type, 2, 4, 22) ? cost + float(Drops(type)) : cost;
}

float BoardWork::Left(const std::vector<config::TargetData>& targets) const {
  float left = 0;
  std::set<int> wanted, others;
  for (const config::TargetData& target : targets) {
    wanted.insert(target.lvldata->type);
    left += LeftOf(target);
  }
  for (const Blocker* blocker : m_all) others.insert(WorkGroup(blocker->Id()));
  for (int group : others) {
    if (wanted.contains(group) || OneOf(group, 6, 399) || !IsWork(group)) continue;
    const std::optional<float> cost = WorkByRule(*this, group);
    left += cost ? *cost : HitsOfGroup(*this, group);
  }
  return left;
}

}  // namespace board
