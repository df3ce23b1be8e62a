#pragma once
// One target of the level while it is played. The loaded level owns them, a list for each board.
#include "engine/base/Math.h"

namespace config {

struct LevelTargetData;

struct TargetData {
  const LevelTargetData* lvldata = nullptr;  // what to collect, and how many
  int needCollect = 0;                       // still
  engine::Vec3 pos;                          // on the target panel: where collected pieces fly
  bool insteadCollectNumToImage = false;     // the panel shows a picture in place of the number
  void Reset() { *this = {}; }
};

}  // namespace config
