#pragma once
// Chooses where to set off a line or a bomb: every row, column or block is valued by how much it holds of
// what the level still needs; among equals the one with the most urgent obstacle, rather without a colour
// bomb in it.
#include "board/effects/targets/BaseBestMatchFilter.h"
#include "board/effects/targets/SquareTarget.h"

namespace board {

class Blocker;

class WithEffectBestMatchFilter : public BaseBestMatchFilter {
 protected:
  WithEffectBestMatchFilter(bool isSimulated, bool carriesJuice)
      : BaseBestMatchFilter(isSimulated), m_isExpandGrapeJuice(carriesJuice) {}
  struct Shape {
    Tiled* key = nullptr;  // its centre, or the first cell of a line
    float value = 0;
    int priority = 0;  // the most urgent cell's
    std::vector<Tiled*> mostUrgent;
    bool holdsLollipop = false;
    int dryFloors = 0;        // that want juice,
    bool holdsJuice = false;  // and there is some to flow there
  };
  Shape Value(Tiled& key, const std::vector<Tiled*>& tileds) const;
  static std::vector<Shape> KeepBest(std::vector<Shape> shapes);  // empty when none is worth anything
  SquareTarget Reserve(Tiled& tiled, int composeBlk) const;  // with all that this piece clears from there

  const bool m_isExpandGrapeJuice;

 private:
  float GetTiledTargetValue(const Tiled& tiled, std::vector<int>& counted) const;
  float ValueOfTarget(const Tiled& tiled, int target) const;
  bool LooksAtJuice(const Tiled& tiled, Shape& shape) const;  // whether there is some to start from
};

class LineBestMatchFilter final : public WithEffectBestMatchFilter {
 public:
  explicit LineBestMatchFilter(int composeBlk, bool isSimulated = false, bool carriesJuice = false)
      : WithEffectBestMatchFilter(isSimulated, carriesJuice), m_composeBlk(composeBlk) {}
  SquareTarget GetBestTiledByCompose();
  Tiled* GetBestLaunchPosForBoost(const std::vector<Tiled*>& tileds) const;

 private:
  std::vector<Shape> ValueLines(bool avoidsReserved) const;
  const int m_composeBlk;
};

class AreaBestMatchFilter final : public WithEffectBestMatchFilter {
 public:
  enum class AreaBestMatchCheckType { Normal, Jack, Mortar };  // a bomb's area; two by two; three by three
  explicit AreaBestMatchFilter(AreaBestMatchCheckType type = AreaBestMatchCheckType::Normal,
                               bool isSimulated = false, bool carriesJuice = false)
      : WithEffectBestMatchFilter(isSimulated, carriesJuice), m_type(type) {}
  SquareTarget GetBestTiledByCompose();
  Tiled* GetBestLaunchPosForBoost(const std::vector<Tiled*>& tileds) const;
  // Not on the cells that the obstacle covers itself, unless a jack has no others.
  Tiled* GetFilteredBestMatch(const Tiled& origin, int rows, int cols) const;

 private:
  std::vector<Tiled*> CollectCentres(bool avoidsGloves, bool avoidsReserved) const;
  Tiled* ChooseAmong(const std::vector<Tiled*>& centres, bool avoidsReserved) const;
  const AreaBestMatchCheckType m_type;
};

// What a special piece clears that goes off here. Those of squares on their way are left to them; whoever
// lets it go off there gives it free again.
std::vector<Tiled*> TiledsReachedBy(const Tiled& from, int composeBlk);
void AddSuperSquareForbidSelect(const Tiled& from, int composeBlk);
void RemoveSuperSquareForbidSelect(const Tiled& from, int composeBlk);

}  // namespace board
