#pragma once
// What becomes of the progress of somebody who installs the game again, and what eases the way back. A row for each
// group of players; 0 is for those without one of their own.
//
//   { "ReinstallPopSwitch": 1, "ReinstallMinLevel": 2, "ReinstallMinDay": 7, "ReinstallMaxDay": 3650,
//     "ProtectLevelCount": 3, "ProtectExtraMoves": "3,2,1" }
#include "config/Table.h"

namespace account {

struct ReinstallABConfigData {
  int Blank = 0;               // the group
  int ReinstallPopSwitch = 0;  // kNobodyIsAsked: all go on with the new game
  int ReinstallMinLevel = 0;   // of the old one, that somebody is asked about it after a long time
  // Away: up to the first is short, from the second on too long.
  int ReinstallMinDay = 0, ReinstallMaxDay = 0;
  int ProtectLevelCount = 0;
  std::string ProtectExtraMoves;     // one for each of these levels
  int RestoreEntryMinLevel = 20;     // above it, an old game that was turned down waits at home,
  int RestoreEntryExpireLevel = 51;  // until the new one has come so far
  FIELDS(Blank, ReinstallPopSwitch, ReinstallMinLevel, ReinstallMinDay, ReinstallMaxDay, ProtectLevelCount,
         ProtectExtraMoves, RestoreEntryMinLevel, RestoreEntryExpireLevel)

  static constexpr int kNobodyIsAsked = 2;

  std::vector<int> GetExtraMovesArray() const;  // none when they can't be read
  void Load(config::BinaryHelper& in);          // older files end before the last two
};

class ReinstallABConfigTable : public config::Table<ReinstallABConfigData, &ReinstallABConfigData::Blank> {
 public:
  const ReinstallABConfigData* GetCurrentUserConfig() const;  // of the player's group; null: there is none
};

std::vector<std::string> FindReinstallMistakes();

}  // namespace account

namespace config::GameTable {
inline account::ReinstallABConfigTable ReinstallABConfigTableAsset;
}
