#pragma once
// The game doesn't use this yet: whoever changes prices or order of the areas calls it in LoginState, before
// MiniBuildManager::Init.
// Brings a player who built under an earlier order and earlier prices of the areas to those of today: as many
// finished areas as before, and back in diamonds what these cost less now and what lay in the unfinished one.
//
//   if (AreaDataUpgrade::ShouldUpgrade()) {
//     AreaDataUpgrade upgrade;
//     if (upgrade.PrepareUpgradeData()) upgrade.ApplyUpgradeResult();
//   }
//
// The earlier prices stand in MiniBuildCompatibleTable and MiniBuildAreaConsumeCompatibleTable. Who runs it
// says in MiniBuildUpgradeVersion that it is done.
#include <string>
#include <vector>

#include "areas/MiniBuildTables.h"

namespace areas {

class AreaDataUpgrade {
 public:
  static bool ShouldUpgrade();
  bool PrepareUpgradeData();  // values what was built; false when there is nothing to go by
  void ApplyUpgradeResult();

 private:
  int OldPriceOfFinishedAreas() const;
  int OldPriceOfCurrentArea() const;
  int NewPriceOfFinishedAreas() const;

  std::vector<const MiniBuildAreasData*> m_areas;  // in today's order
  int m_finished = 0;                              // areas
  int m_refund = 0;
};

}  // namespace areas
