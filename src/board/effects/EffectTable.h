#pragma once
// How effects look and how long they take, by the id that each effect class names.
#include <string>

#include "config/Table.h"

namespace board {

struct EffectTableData {
  int ID = 0;
  std::string Name;
  std::string StartAniName;   // view shown when the effect starts
  float ComposeTime = 0;      // nobody reads it
  float StartWaitTime = 0;    // seconds from there to its play
  std::string PlayAniName;    // view shown when it plays
  float PlayWaitTime = 0;     // seconds from there to its finish
  std::string FinishAniName;  // nobody reads it
  float FinishWaitTime = 0;
  float AroundForce = 0;     // with which pieces around it are pushed
  float AroundDuration = 0;  // seconds
  FIELDS(ID, Name, StartAniName, ComposeTime, StartWaitTime, PlayAniName, PlayWaitTime, FinishAniName,
         FinishWaitTime, AroundForce, AroundDuration)
};

}  // namespace board

namespace config::GameTable {
inline Table<board::EffectTableData> EffectTableAsset;
}
