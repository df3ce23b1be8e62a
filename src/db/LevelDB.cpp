/*
 * Puts the level progress in order after loading: brings MaxLevel into its range, then moves two
 * sets of old counters into rows, each under a mark of its own. The constructors and destructors
 * of InfiniteLevelsDB and PredictCapabilityDB are defined here too.
 */
#include "db/LevelDB.h"

#include "db/InfiniteLevelsDB.h"
#include "db/OldTexts.h"
#include "db/PredictCapabilityDB.h"

namespace db {
namespace {
constexpr int kHighestLevel = 99999, kLevelInsteadOfAHigher = 2256;
}

LevelDB::LevelDB() = default;
LevelDB::~LevelDB() = default;

void LevelDB::OnLoaded() {
  if (MaxLevel < 1) MaxLevel = 1;
  // 99999 stays, 100000 becomes 2256.
  if (MaxLevel > kHighestLevel) MaxLevel = kLevelInsteadOfAHigher;
  // Comes after the corrections, so that both start equal.
  LastMaxLevel = MaxLevel;
  if (m_isFailAccCountMoved == 0) {
    MovePairs("maxlevel_failedacccount", m_failAccCounts, &SqlLevelFailAccCountTableData::FailAccCount);
    MovePairs("infiniteLevelFailAccCount", m_failAccCounts, &SqlLevelFailAccCountTableData::FailAccCount);
    Moved(m_isFailAccCountMoved);
  }
  if (m_isDayPassMoved == 0) {
    MovePairs("DayPassLevel", m_dayPasses, &SqlLevelDayPassTableData::DayPassCount);
    Moved(m_isDayPassMoved);
  }
}

// The marks stay, or the next load would move the old counters again.
void LevelDB::ResetData() { ResetAllBut({&m_isFailAccCountMoved, &m_isDayPassMoved}); }

InfiniteLevelsDB::InfiniteLevelsDB() = default;
InfiniteLevelsDB::~InfiniteLevelsDB() = default;

PredictCapabilityDB::PredictCapabilityDB() = default;
PredictCapabilityDB::~PredictCapabilityDB() = default;

}  // namespace db
