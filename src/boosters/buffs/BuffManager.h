#pragma once
// Buffs run for a while, whatever levels are played meanwhile: of one obstacle each that goes counts for
// several. The player's store holds those that run, by their ids.
#include "config/Table.h"
#include "core/SingletonBase.h"

namespace boosters {

enum class BuffType { enAddCollect = 1, enRepayAllDouble = 2 };  // the second is BuffSystemManager's

struct BuffTableData {
  int BuffId = 0, Type = 0;
  int BlockerId = 0, Multiple = 0;  // the target, and for how many each counts
  int OverlapTimes = 0;             // nobody reads it
  float LifeTime = 0;               // seconds that one grants
  FIELDS(BuffId, Type, BlockerId, Multiple, OverlapTimes, LifeTime)
};

class BuffManager : public core::SingletonBase<BuffManager> {
 public:
  void AddBuff(int buffId, int buffCount = 1);  // one that runs already lasts longer
  int GetAddCollectByBuff(int blockerId, int count) const;
  // At home, and when a level is lost: what is over goes. In a level all of them last.
  void CheckBuffState();
};

}  // namespace boosters

namespace config::GameTable {
inline Table<boosters::BuffTableData, &boosters::BuffTableData::BuffId> BuffTableAsset;
}
