#pragma once
// Counts what the player's special pieces score for the champions clash in the level in play, and keeps each
// gain, his and his opponent's, until the banner over the board has shown it. A level that he begins after a
// lost one counts for nothing.
#include <queue>

#include "engine/base/Math.h"
#include "events/championsclash/ChampionsClashLevelScore.h"
#include "events/championsclash/ChampionsClashPlayer.h"

namespace board {
class Tiled;
}

namespace events {

enum class ChampionsClashScoreEntryType {
  SelfSingle,
  OtherSingle,
  AccumulateStart,
  Accumulate,
  AccumulateEnd
};

// The scores of a lollipop come one by one, between a start and an end.
struct ChampionsClashScoreEntry {
  ChampionsClashScoreEntryType entryType = ChampionsClashScoreEntryType::SelfSingle;
  int baseScore = 0, multiplier = 1;
  engine::Vec3 position;  // on the board
  int FinalScore() const { return baseScore * multiplier; }
};

class ChampionsCollectHandler {
 public:
  ChampionsCollectHandler();

  void OnLevelStart();
  ChampionsClashLevelScore OfLevel() const;                    // to go on with after a kill
  bool TryDequeueScoreEntry(ChampionsClashScoreEntry& entry);  // the oldest
  void AddOtherScoreEntry(int score);
  int BaseScore() const { return m_baseScore; }    // of the level
  int TotalScore() const { return m_totalScore; }  // after what doubles it

 private:
  using EntryType = ChampionsClashScoreEntryType;
  bool NeedAddScore() const;
  void GoOnWith(const ChampionsClashLevelScore& score);
  void OnSpecialWentOff(int effectType, const board::Tiled* orign);
  void OnLollipopBegins(int effectType, const board::Tiled* orign);
  void OnLollipopReaches(int effectType, int cells, int hits);
  void OnLollipopEnds();
  void OnBonusSkipped();
  void AddScore(int score);
  void AddEntry(EntryType type, int score, engine::Vec3 position);

  std::queue<ChampionsClashScoreEntry> m_scoreQueue;
  int m_baseScore = 0, m_totalScore = 0;
  bool m_isStall = false;
  int m_lollipopsAtWork = 0;
  bool m_isAccumulating = false;  // until the last of them is done: all that they reach is one gain
  int m_accumulateBaseScore = 0;
  engine::Vec3 m_accumulatePosition;
};

}  // namespace events
