#pragma once
// The record of the level in play, kept with all else of the player: coins that bought moves and the moves
// themselves reach the disk together, and a level that was won is never there to be won again.
#include <optional>

#include "app/LevelRecord.h"
#include "level/RecordLevelData.h"
#include "storage/StorageModule.h"

namespace app {

struct LevelRecordData : storage::StorageModule<LevelRecordData> {
  static constexpr auto ModuleKey = "RecordLevelData";
  storage::StorageField<std::string> record{this, "record", 0};       // its checksum, and JSON; empty: none
  storage::StorageList<int> spentSince{this, "spentSince", 0};        // boosters whose hit it doesn't show
  storage::StorageField<bool> isTurnedDown{this, "isTurnedDown", 0};  // and its loss isn't counted yet
  // Bought for a try whose board no move was left on, or that can't go on: the next one has them.
  storage::StorageField<int> movesFromStuckBoard{this, "movesFromStuckBoard", 0};
  // By catalogue id: adverts have brought them for the next try, with which they go.
  storage::StorageList<int> freeBoosters{this, "freeBoosters", 0};
};

class StoredLevelRecord final : public LevelRecord {
 public:
  static std::string Seal(const level::RecordLevelData& record);  // as it is kept
  const level::RecordLevelData* Interrupted() override { return m_interrupted ? &*m_interrupted : nullptr; }

 private:
  void Read() override;
  void Save(int movesToCome) override;
  void Delete() override;
  bool AddMovesToKept(int count) override;
  void AddSpent(int productId) override { LevelRecordData::Instance().spentSince.Add(productId); }
  std::optional<level::RecordLevelData> m_interrupted;
};

}  // namespace app
