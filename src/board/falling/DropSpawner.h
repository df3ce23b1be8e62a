#pragma once
// What a level drops in besides coloured pieces, when, and through which entries. Owned by the board.
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "config/level/LevelRecords.h"

namespace board {

class TiledMap;
struct LevelRecordDropData;

class DropSpawner {
 public:
  explicit DropSpawner(TiledMap& map) : m_map(map) {}
  void Init(const std::vector<config::LevelDropData>& drops,
            const std::vector<config::LevelDropColorData>& colors);
  void Clear();
  std::vector<LevelRecordDropData> Record() const;
  void Restore(const std::vector<LevelRecordDropData>& saved);

  // What comes in at this entry now, if anything but a coloured piece does. Waves are counted even when the
  // answer isn't used.
  std::optional<int> Spawner(int feedGuid);
  int DropBaseColor(int feedGuid);             // one of the colours this entry is limited to; -1: it isn't
  void UpdateData(int blockId, int feedGuid);  // one of these has come in
  int GetNeedDropCount(int blockId);           // still to come
  int MostToCome(int blockId) const;           // likewise; a great many of what drops in for ever

 private:
  struct Drop : config::LevelDropData {
    int dropCount = 0;   // waiting to come in
    int steps = 0;       // move of the last wave
    int genedCount = 0;  // so far
    bool ended = false;
  };
  void OpenExits(const Drop& drop);
  static bool IsFinished(const Drop& drop);
  bool CheckDrop(Drop& drop, int feedGuid, int movesMade);
  bool CheckSpawer(Drop& drop, int movesMade, int existing);
  int GetExisted(int blockId) const;
  Drop* FindLast(int blockId);

  TiledMap& m_map;
  std::vector<Drop> m_drops;
  std::vector<config::LevelDropColorData> m_colors;
  std::map<std::pair<int, int>, int> m_limits;  // (entry, block id) → came in there
};

}  // namespace board
