#pragma once
// Times that repeat: zones inside a loop of some days, counted from an anchor on. Before the anchor there are
// none; a loop without length runs once.
#include <vector>

#include "core/time/DateTime.h"

namespace activities {

struct LoopZone {
  int LoopNum = -1;           // -1: no zone
  double Start = 0, End = 0;  // seconds from the start of the loop; both belong to it
  bool IsNull() const { return LoopNum == -1; }
  bool IsInZone(double time) const { return Start <= time && time <= End; }
  bool IsEqualWith(const LoopZone& other) const;  // the same zone of the same loop
};

struct ZoneLoop {
  core::DateTime Anchor;
  double LoopSeconds = 0;
  std::vector<LoopZone> Zones;  // of overlapping ones the first counts

  struct Place {
    int LoopNum = 0;
    double Time = 0;  // seconds from the start of that loop
  };
  Place Find(const core::DateTime& time) const;
  LoopZone GetZone(const core::DateTime& time) const;             // none for the moment "never"
  double GetSecondsToNextOpen(const core::DateTime& time) const;  // 0 inside a zone; -1: never again
};

}  // namespace activities
