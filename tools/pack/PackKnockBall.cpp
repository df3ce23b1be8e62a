// Knock ball levels: drawings of what stands on each table.
#include "config/GameTable.h"
#include "events/knockball/game/KnockBallLevelSource.h"
#include "events/knockball/KnockBallTables.h"
#include "pack/Roads.h"

namespace pack {

void PackKnockBall(Packing& packing) {
  using namespace events;
  const std::string folder = "knockball", table = "tables/KnockBallItemConfigTable.json";
  const std::vector<std::string> files = packing.FilesIn(folder);
  // Loaded before any level, because the things of each level are looked up in it below. Without
  // levels it isn't needed.
  if (!files.empty()) packing.mistakes.Catch(packing.Shown(table), [&] { LoadTable(table, packing); });
  for (const std::string& file : files) {
    packing.mistakes.Catch(packing.Shown(file), [&] {
      // "knockball/7.txt" gives 7, and a name without a number gives 0.
      const int id = std::atoi(file.c_str() + folder.size() + 1);
      if (!KnockBallLevelCode::IsValid(id))
        throw engine::JsonError(file, 0, "a level is named by its number");
      const KnockBallLevelData level = ParseKnockBallLevel(packing.Read(file), file).level;
      // Looked up while packing, so that a level naming an unknown thing is reported under its own
      // file instead of being packed.
      for (const int item : level.CollectItemIds()) {
        if (!config::GameTable::KnockBallItemConfigTableAsset.Lookup(item))
          throw engine::JsonError(file, 0, "there is no thing " + std::to_string(item));
      }
      packing.Add("tables/" + KnockBallLevelCode::GetLevelName(id), level.ToBytes(), file);
    });
  }
}

}  // namespace pack
