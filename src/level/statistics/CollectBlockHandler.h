#pragma once
// What happens in the level in play, counted for its reports. It listens from the level's start to its end.
//
//   CollectBlockHandler::Instance().Value("rocket_count")      // as reports name it; empty: it counts no such
#include <map>
#include <string>

#include "level/LevelManager.h"

namespace level {

class CollectBlockHandler {
 public:
  static CollectBlockHandler& Instance() { return LevelManager::Instance().OfLevel<CollectBlockHandler>(); }
  CollectBlockHandler();
  ~CollectBlockHandler();

  void CollectBaseBlock(int blockId);                        // one has left the board
  void OnObstacleReached() { m_isInvalidForbidden = true; }  // such a move is never in vain
  std::string Value(std::string_view parameter) const;
  // Kept while the level waits; the others begin anew.
  int PureRedCount() const;
  void SetPureRedCount(int count);
  int KiteCount() const { return m_kites; }  // all that came onto the board before the targets were reached
  void SetKiteCount(int count) { m_kites = count; }

 private:
  void OnSpecialPieceMade(int blockId, int guid, bool isBySwap);
  void OnKiteArrived(int /*cell*/) { ++m_kites; }
  void OnSpecialPairSetOff(int effectType);
  void OnLollipopReaches(int effectType, int cells, int hits);
  void OnNextBoardStands();
  void OnSwapTakenBack() { ++m_counts["invalid_movement_count"]; }
  void OnOneStepHasStabled();

  std::map<std::string, int, std::less<>> m_counts;
  int m_kites = 0;
  int m_needed = 0;                   // of all targets, after the last move
  bool m_isComposeSpecial = false;    // the player's swap has made one
  bool m_isInvalidForbidden = false;  // for this move
};

}  // namespace level
