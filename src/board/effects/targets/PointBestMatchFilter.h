#pragma once
// Chooses single cells by score: first those that the level names, then the best of all, one after the other.
#include <vector>

#include "board/effects/targets/BaseBestMatchFilter.h"
#include "board/effects/targets/SquareTarget.h"

namespace board {

class Blocker;

class PointBestMatchFilter final : public BaseBestMatchFilter {
 public:
  explicit PointBestMatchFilter(bool carriesJuice)
      : BaseBestMatchFilter(false), m_isExpandGrapeJuice(carriesJuice) {}
  std::vector<SquareTarget> GetBestTileds(int num);
  // Never these cells; of an obstacle over several cells only one.
  std::vector<Tiled*> GetBestTiledForJellyFish(int num, std::vector<Tiled*> popped);

 private:
  struct Candidate {
    Tiled* tiled;
    int score, underTop;
  };
  std::vector<Tiled*> CheckFirstSquareTarget() const;
  SquareTarget Pick();
  std::vector<Candidate> Score(bool isSecondCheck);
  bool CheckIsValidTiled(const Tiled& tiled, bool isSecondCheck) const;
  bool CheckEnableMultiSelect() const;
  Tiled* GetMostScoreTiled(std::vector<Candidate> best) const;
  void CalculateSameColorSquareChaseLimit(const std::vector<Candidate>& candidates) const;

  const bool m_isExpandGrapeJuice;
  std::vector<Tiled*> m_excluded;
  bool m_isForJellyfish = false;
  bool m_isEnableMultiSelect = false;
};

}  // namespace board
