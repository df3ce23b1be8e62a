/*
 * Decides which special piece, if any, comes in through an entry. Init builds the drops from the
 * level's records, Spawner names a piece for an entry, and UpdateData counts one that has come;
 * naming a piece doesn't count it. The counts per entry lie in m_limits under entry guid and block
 * id, so drops of the same id share them. Record and Restore carry the running counts over,
 * matched by position. DropBaseColor works apart from all this, on its own records.
 */
#include "board/falling/DropSpawner.h"

#include <algorithm>

#include "board/blockers/core/ObstacleCounters.h"
#include "board/cells/Contains.h"
#include "board/map/BoardRecord.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {

void DropSpawner::Init(const std::vector<config::LevelDropData>& drops,
                       const std::vector<config::LevelDropColorData>& colors) {
  Clear();
  for (const auto& record : drops) {
    if (record.id < 1 || record.onceCount < 1 || record.spawn < 1) continue;
    Drop drop{record};
    // The entries together can't let in more than their limits: with a genMax of 20, a limit of 3
    // and four entries, it becomes 12. A genMax of 0 stays 0, which means no maximum.
    if (drop.limit >= 1) drop.genMax = std::min(drop.genMax, drop.limit * int(drop.enterlst.size()));
    for (int guid : drop.enterlst) {
      // Every pair gets its count now, as Record and OpenExits read it with at(), which throws for
      // a missing key.
      m_limits[{guid, drop.id}] = 0;
      Tiled* entry = m_map.GetTiledByGUID(guid);
      if (entry && entry->IsTeleportOut() && drop.id != BlockerID::coinid && !IsFinished(drop)) {
        entry->DropIDList.push_back(drop.id);
      }
    }
    m_drops.push_back(std::move(drop));
  }
  for (const auto& record : colors) {
    // Records without colours are left out, so that DropBaseColor has something to draw from.
    if (!record.colorlst.empty() && !record.enterlst.empty()) m_colors.push_back(record);
  }
}

void DropSpawner::Clear() {
  m_drops.clear();
  m_colors.clear();
  m_limits.clear();
}

std::vector<LevelRecordDropData> DropSpawner::Record() const {
  std::vector<LevelRecordDropData> record;
  for (const Drop& drop : m_drops) {
    record.push_back({drop.id, drop.genedCount, drop.dropCount, drop.steps, drop.ended, {}});
    // One count for each entry, in the order of enterlst, which Restore relies on.
    for (int guid : drop.enterlst) record.back().CountByEntry.push_back(m_limits.at({guid, drop.id}));
  }
  return record;
}

// Init must have built the same drops before. A record whose id doesn't fit the drop at its
// position is skipped, and surplus ones are ignored.
void DropSpawner::Restore(const std::vector<LevelRecordDropData>& saved) {
  for (size_t i = 0; i < std::min(saved.size(), m_drops.size()); ++i) {
    Drop& drop = m_drops[i];
    const LevelRecordDropData& kept = saved[i];
    if (kept.Id != drop.id) continue;
    drop.genedCount = kept.GenedCount;
    drop.dropCount = kept.WaitingCount;
    drop.steps = kept.LastWave;
    drop.ended = kept.HasEnded;
    for (size_t entry = 0; entry < std::min(kept.CountByEntry.size(), drop.enterlst.size()); ++entry) {
      m_limits[{drop.enterlst[entry], drop.id}] = kept.CountByEntry[entry];
    }
    // Init has put the ids back on the exits; those that were already full or finished lose them
    // again.
    OpenExits(drop);
  }
}

bool DropSpawner::IsFinished(const Drop& drop) {
  // Limits that contradict each other, such as an allowMax of 2 with an allowMin of 3, count as
  // finished, so the drop gives nothing.
  const bool isInvalid =
      drop.genMax < 0 || drop.onceCount < 0 || (drop.allowMax >= 1 && drop.allowMax < drop.allowMin);
  return isInvalid || (drop.genMax >= 1 && drop.genedCount >= drop.genMax);
}

std::optional<int> DropSpawner::Spawner(int feedGuid) {
  LevelContext& level = Level();
  if (level.IsTargetCompleted) return {};
  const int movesMade = level.CurUseStep();
  std::vector<int> candidates;
  for (Drop& drop : m_drops) {
    if (!Contains(drop.enterlst, feedGuid) || !CheckDrop(drop, feedGuid, movesMade)) continue;
    const int existing = GetExisted(drop.id);
    if (!CheckSpawer(drop, movesMade, existing)) continue;
    // A piece that is short of its minimum goes before all others and needs no draw. The drops
    // after it aren't asked in this call, so their waves aren't counted until a later one.
    if (existing < drop.allowMin) return drop.id;
    candidates.push_back(drop.id);
  }
  if (candidates.empty()) return {};
  return candidates[size_t(level.RandomRange(0, int(candidates.size())))];
}

// Whether it drops at all by now, and still through this entry.
bool DropSpawner::CheckDrop(Drop& drop, int feedGuid, int movesMade) {
  if (drop.ended || movesMade < drop.start) return false;
  // Ended is remembered: if the level's limit rises above drop.end again, the drop doesn't resume.
  if (drop.end > 0 && Level().CurrentLevelLimit() <= drop.end) {
    drop.ended = true;
    return false;
  }
  return drop.limit < 1 || m_limits[{feedGuid, drop.id}] < drop.limit;
}

// Every so many moves a wave adds to those that wait. A full board lets them wait on.
bool DropSpawner::CheckSpawer(Drop& drop, int movesMade, int existing) {
  if (IsFinished(drop)) return false;
  // With a spawn of 5 and a onceCount of 2, move 5 adds two and the next wave is due at move 10.
  // If it is first asked at move 7, one wave is added and the next is due at 12.
  const bool isWave = movesMade - drop.steps >= drop.spawn;
  if (isWave) {
    drop.steps = movesMade;
    drop.dropCount += drop.onceCount;
  }
  // Stands after the wave, so that pieces add up while the board has its most.
  if (drop.allowMax >= 1 && existing >= drop.allowMax) return false;
  // Below the minimum one may come even when none is waiting.
  return drop.dropCount > 0 || (!isWave && existing < drop.allowMin);
}

int DropSpawner::GetExisted(int blockId) const {
  // Dragons in DragonFlyingCount are added to those found on cells, so that they count against the
  // limits too.
  int count = IsDragon(blockId) ? Obstacles().DragonFlyingCount : 0;
  for (const auto& tiled : m_map.TiledArray()) {
    if (tiled->CanMoveBlocker && tiled->CanMoveBlocker->CountsAsDrop(blockId)) ++count;
  }
  return count;
}

int DropSpawner::DropBaseColor(int feedGuid) {
  if (Level().IsTargetCompleted) return -1;
  for (const auto& record : m_colors) {
    // The first record that names the entry decides. A colour listed twice there has twice the
    // chance.
    if (!Contains(record.enterlst, feedGuid)) continue;
    return record.colorlst[size_t(Level().RandomRange(0, int(record.colorlst.size())))];
  }
  return -1;
}

DropSpawner::Drop* DropSpawner::FindLast(int blockId) {
  // Searched from the back: where several drops share an id, the last one is used.
  auto at =
      std::find_if(m_drops.rbegin(), m_drops.rend(), [&](const Drop& drop) { return drop.id == blockId; });
  return at == m_drops.rend() ? nullptr : &*at;
}

void DropSpawner::UpdateData(int blockId, int feedGuid) {
  Drop* drop = FindLast(blockId);
  if (!drop) return;
  ++drop->genedCount;
  // A piece that came to fill the minimum may have had none waiting, so this must not go below 0.
  if (drop->dropCount > 0) --drop->dropCount;
  auto counted = m_limits.find({feedGuid, blockId});
  if (counted != m_limits.end()) ++counted->second;
  OpenExits(*drop);
}

// A teleport exit that has let its drops in teleports again.
void DropSpawner::OpenExits(const Drop& drop) {
  for (int guid : drop.enterlst) {
    // The limit closes one entry by itself, while a finished drop is taken off all its exits.
    const bool isFull = drop.limit >= 1 && m_limits.at({guid, drop.id}) >= drop.limit;
    Tiled* entry = m_map.GetTiledByGUID(guid);
    if (entry && (isFull || IsFinished(drop))) std::erase(entry->DropIDList, drop.id);
  }
}

int DropSpawner::GetNeedDropCount(int blockId) {
  const Drop* drop = FindLast(blockId);
  return !drop || IsFinished(*drop) ? 0 : drop->genMax - drop->genedCount;
}

int DropSpawner::MostToCome(int blockId) const {
  constexpr int kForEver = 10'000;
  int count = 0;
  for (const Drop& drop : m_drops) {
    if (drop.id != blockId || drop.ended || IsFinished(drop)) continue;
    // A drop without a maximum counts as 10,000. Together with one that has let in 5 of 12, the
    // sum is 10,007.
    count += drop.genMax < 1 ? kForEver : drop.genMax - drop.genedCount;
  }
  return count;
}

}  // namespace board
