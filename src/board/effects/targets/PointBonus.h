#pragma once
// What a hit on a single cell achieves beyond its own layers, asked by planes before they look at these. Sums
// of all that holds; none falls below 0.
//
//   on the way out    of a penguin or a bat nest that the level wants: the nearer to the exit, the more
//   lamps             the last one that burns takes its whole string along
//   pieces            of a colour that an obstacle still collects
//   above a hat       a piece that falls into a magic hat
//   ribbons, ivy      where one more hit sets off, or brings down, what hangs together
//   water mirrors     the rim, most of all where it is about to break
#include <map>
#include <vector>

namespace board {

class Blocker;
class Tiled;

class PointBonus {
 public:
  // The cells that may be chosen, and the targets of the level that are still open.
  PointBonus(const std::vector<Tiled*>& candidates, const std::vector<int>& targets);
  int Of(const Tiled& tiled) const;
  bool IsCollected(const Tiled& tiled) const;  // it holds a piece that an obstacle wants

 private:
  void Add(const Tiled& tiled, int score);
  void CalculatePenguinAdditionalScore(bool isBat);
  void ProcessPenguinPath(const Tiled& exit, bool isBat);
  void SetPenguinAdditionalScoreToTiled(const std::vector<const Tiled*>& path, const Tiled& tiled, int score,
                                        bool isUpperPenguin);
  void CheckAddFinalPenguinPathScore(const Tiled& tiled, Blocker& first);
  void CalculateLampAdditionalScore(const std::vector<Tiled*>& candidates);
  void CalculateCollectBaseBlkAdditionalScore();
  void CalculateMagicHatAdditionalScore();
  void CalculateAllRibbonsScore();
  void CalculateAllIvyScore();
  void CalculateAllWaterMirrorScore();

  std::map<const Tiled*, int> m_score;
  std::vector<const Tiled*> m_collected;
};

bool HasRequiredPenguinTarget(const std::vector<int>& targets);

// When nothing else is worth much: what it is worth to set off a special piece where it stands. 0: no more than
// the block table says.
int SecondCheckSpecialScore(const Tiled& tiled, const Blocker& special, const std::vector<int>& targets);

}  // namespace board
