/*
 * Keeps the level in play as one sealed string, a checksum followed by JSON, in the player's
 * stored data. Save writes it and flushes at once; Read opens it again, checks it against the
 * level and the restore policy, and holds it for Interrupted(). Between two saves, spentSince
 * lists the boosters that the kept record doesn't show yet, so that restoring can return them.
 */
#include "app/StoredLevelRecord.h"

#include "app/RestoreBoardPolicy.h"
#include "engine/base/Checksum.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"
#include "level/EndOfLevel.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "storage/StorageManager.h"

namespace app {
namespace {

using level::RecordLevelData;

// Padded with zeros to eight digits, because Open cuts off exactly that many: a checksum of 0x1f
// gives "0000001f" before the JSON.
std::string WithChecksum(const std::string& json) {
  return engine::Format("{:08x}", engine::Checksum(json)) + json;
}

RecordLevelData Open(std::string_view sealed) {
  constexpr size_t kSeal = 8;
  // The min keeps substr from throwing on a string shorter than the seal; such a string then fails
  // the comparison below.
  const std::string json(sealed.substr(std::min(kSeal, sealed.size())));
  if (WithChecksum(json) != sealed) throw std::runtime_error("it is damaged");
  RecordLevelData record;
  engine::FromJson(engine::Json::Parse(json), record);
  return record;
}

void CheckLevelOf(const RecordLevelData& record) {
  config::LevelScriptable level;
  if (!level::LoadLevel(record.LevelId, level) || level.data.WriteTimes != record.LevelWriteTimes ||
      level.data.ByteCount != record.LevelByteCount) {
    throw std::runtime_error("the level is another one now");
  }
}

}  // namespace

std::string StoredLevelRecord::Seal(const RecordLevelData& record) {
  return WithChecksum(engine::ToJson(record).Dump());
}

static void GiveBackSpent() {
  auto& spent = LevelRecordData::Instance().spentSince;
  // For each listed product the count goes up by one; a product that the backpack doesn't know is
  // skipped.
  for (int productId : std::vector<int>(spent.List())) {
    const auto* found = rewards::BackpackManager::Instance().GetDBBackpackItemById(productId);
    if (!found) continue;
    rewards::BackpackItem item = *found;
    ++item.count;
    player::User::Instance().SetItem(item);
  }
  // Emptied so that reading the same record again doesn't give them back twice.
  spent.Clear();
}

void StoredLevelRecord::Read() {
  m_interrupted.reset();
  const std::string& sealed = LevelRecordData::Instance().record;
  if (sealed.empty() && LevelRecordData::Instance().isTurnedDown) return;  // its loss is counted at home
  if (sealed.empty()) return level::SettleVoidLevel();  // closed before its first move, or there is none
  try {
    m_interrupted = Open(sealed);
    CheckLevelOf(*m_interrupted);
    if (!ShouldRestoreRecordData(*m_interrupted)) {
      LevelRecordData::Instance().isTurnedDown = true;
      return DeleteRecordData();
    }
    GiveBackSpent();
  } catch (const std::exception& e) {
    engine::LogWarning(engine::Format("the level that was cut off can't go on: {}", e.what()));
    level::SettleVoidLevel();
  }
}

// At once: a move that the player has seen settle is not to be made again.
void StoredLevelRecord::Save(int movesToCome) {
  m_interrupted.reset();
  RecordLevelData record = level::LevelManager::Instance().Record();
  // Moves still to come count in both the limit and the awarded moves: with a limit of 20 and 5 to
  // come, 25 is kept.
  record.CurrentLevelLimit += movesToCome;
  record.AwardMoves += movesToCome;
  record.AddFiveTimes = player::User::Instance().CurLevelGetExtraStepCount;
  record.GameStartExtraMovesType = player::User::Instance().GameStartExtraMovesType;
  LevelRecordData::Instance().record = Seal(record);
  // The new record already shows what these boosters did, so they must not be returned with it.
  LevelRecordData::Instance().spentSince.Clear();
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

void StoredLevelRecord::Delete() {
  m_interrupted.reset();
  if (!LevelRecordData::Instance().record->empty()) LevelRecordData::Instance().record = "";
  LevelRecordData::Instance().spentSince.Clear();
  // Until the last level is finished the flag outlives the record, and Read relies on it to tell a
  // turned-down level from none.
  if (player::User::Instance().LastLevelIsFinish) LevelRecordData::Instance().isTurnedDown = false;
}

bool StoredLevelRecord::AddMovesToKept(int count) {
  auto& kept = LevelRecordData::Instance().record;
  if (kept->empty()) return false;
  RecordLevelData record = Open(kept.Get());
  record.PendingPreGameSteps += count;
  kept = Seal(record);
  // A record already read for restoring gets the same moves, so it agrees with the kept one.
  if (m_interrupted) m_interrupted = std::move(record);
  return true;
}

}  // namespace app
