#pragma once
// Follows the ducks of a level over all its boards. Together they are one target, and a board is cleared when
// the last of its own is home.
#include "board/map/LevelContext.h"
#include "config/level/LevelScriptableData.h"

namespace board {

class DuckMultiBoardProgressController final : public DuckProgress {
 public:
  // Over all boards of the level; rows that a board shares with the one before it count once.
  static int ComputeConfiguredDuckCount(const config::LevelScriptableData& root);
  static bool IsConfigured(const config::LevelScriptableData& root);  // several boards, and ducks on some
  static int CountRuntimeDucks(const TiledMap& map);

  void OnDuckCollectionStarted() override { ++m_collectionInFlight; }
  void OnDuckCollectionCompleted() override { --m_collectionInFlight; }
  void OnBoardCreated() { m_collectionInFlight = 0; }
  bool IsCollecting() const { return m_collectionInFlight > 0; }

 private:
  int m_collectionInFlight = 0;
};

}  // namespace board
