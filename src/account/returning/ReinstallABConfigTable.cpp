/*
 * Reads the rows that say how a returning player is treated, picks the one for the player's group
 * and looks for mistakes in them.
 */
#include "account/returning/ReinstallABConfigTable.h"

#include "config/ConvertorTool.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/Format.h"
#include "player/User.h"

namespace account {

using config::GameTable::ReinstallABConfigTableAsset;

std::vector<int> ReinstallABConfigData::GetExtraMovesArray() const {
  try {
    return config::ConvertorTool::StringToArray_Int(ProtectExtraMoves, ',');
  } catch (const config::DataError&) {
    // A list that can't be read counts as empty, which FindReinstallMistakes then reports for a
    // row with protected levels.
    return {};
  }
}

void ReinstallABConfigData::Load(config::BinaryHelper& in) {
  // This is the order of the numbers in the file; changing it would put values into the wrong
  // fields.
  for (int* each : {&Blank, &ReinstallPopSwitch, &ReinstallMinLevel, &ReinstallMinDay, &ReinstallMaxDay,
                    &ProtectLevelCount}) {
    *each = in.ReadInt();
  }
  ProtectExtraMoves = in.ReadString();
  // An older file ends here, and the last two keep their defaults, 20 and 51.
  if (in.Left() == 0) return;
  RestoreEntryMinLevel = in.ReadInt();
  RestoreEntryExpireLevel = in.ReadInt();
}

const ReinstallABConfigData* ReinstallABConfigTable::GetCurrentUserConfig() const {
  constexpr int kSegments = 10000;
  const auto* groups =
      config::GameTable::GlobalConfigAsset.Lookup(int(config::GlobalTableID::ReinstallGroups));
  const bool hasGroups = groups && groups->Param >= 2;
  // The + 1 keeps the group below the number of groups: with 3, segment 9999 gives 9999 / 3334 =
  // 2, where 3333 would give 3. Fewer than two groups put everybody into 0.
  const int group = hasGroups ? player::User::Instance().UserSegment / (kSegments / groups->Param + 1) : 0;
  const ReinstallABConfigData* own = Lookup(group);
  return own ? own : Lookup(0);
}

// Such a row would take the old progress from everybody, unasked.
std::vector<std::string> FindReinstallMistakes() {
  std::vector<std::string> mistakes;
  for (const ReinstallABConfigData& row : ReinstallABConfigTableAsset.Rows()) {
    const auto say = [&](std::string_view what) {
      mistakes.push_back(engine::Format("group {}: {}", row.Blank, what));
    };
    if (row.ReinstallMaxDay <= row.ReinstallMinDay) say("nobody is ever asked about the old progress");
    // "3,2" for three protected levels is reported; more numbers than levels are accepted.
    if (int(row.GetExtraMovesArray().size()) < row.ProtectLevelCount) say("some levels have no extra moves");
  }
  return mistakes;
}

}  // namespace account
