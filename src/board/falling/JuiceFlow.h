#pragma once
// Juice on the floor flows on with what happens over it. A swap that touches a juicy cell makes both its
// cells carry juice; what begins on such a cell takes it along to all that it hits.
//
//   a swap       Juice().OnSwapped(src, dest)
//   an effect    m_carriesJuice = Juice().Take(origin) as it begins
//                Juice().Pour(origin, hits) before it deals them
//   a match      Juice().PourMatch(origin, hits, carries): its floors pass the juice on among themselves
//
// Levels without a floor that holds juice pay nothing for it.
#include <map>
#include <vector>

#include "board/cells/Direction.h"

namespace board {

class Blocker;
class Tiled;

// A blocker of the lowest layer that can hold juice.
class IJuiceFloor {
 public:
  virtual ~IJuiceFloor() = default;
  virtual bool HasJuice() const = 0;  // full, or filling
  // Juice comes from that cell, in that direction; the hit that follows lets it in. The first source counts.
  virtual void ExpectJuice(int fromGuid, Direction way) = 0;
  virtual void JoinMatch() = 0;                // among the floors of a match over which juice flows
  virtual void BeginMatch(Direction way) = 0;  // the one of them where it starts
};

class JuiceFlow {
 public:
  void OnSwapped(const Tiled& src, const Tiled& dest);
  void OnBurst(const Tiled& tiled);  // what stood there takes its juice along
  bool Take(const Tiled& origin);    // whether it carries juice; from now on only once
  void Pour(const Tiled& origin, const std::vector<Blocker*>& hits) const;
  void PourMatch(const Tiled& origin, const std::vector<Blocker*>& hits, bool carries) const;

 private:
  int SourceOf(const Tiled& origin) const;
  std::map<int, int> m_carrying;  // guid of a cell → where its juice came from
  std::map<int, int> m_sources;   // the same, once taken
};

JuiceFlow& Juice();

}  // namespace board
