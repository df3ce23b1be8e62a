#pragma once
// Juice on the floor flows on with what happens over it. Whatever begins on a juicy cell carries juice, and
// pours it on each empty floor that it hits; a special piece that it sets off carries on from there. So do both
// cells of a swap when one of them is juicy, and what a juicy obstacle or plane lets off elsewhere.
//
//   an effect      m_carriesJuice = Juice().Take(type, origin) as it begins; its hits pour (EffectBase::AddHit)
//   an obstacle    Juice().Bring(from, to) before it lets something off there
//   a match        Juice().PourMatch(origin, hits, carries): its floors pass the juice on among themselves
//
// Levels without a floor that holds juice pay nothing for it.
#include <map>
#include <vector>

#include "board/cells/Direction.h"

namespace board {

class Blocker;
class Tiled;
enum class EffectType : int;

// A blocker of the lowest layer that can hold juice.
class IJuiceFloor {
 public:
  virtual ~IJuiceFloor() = default;
  virtual bool HasJuice() const = 0;  // full, or filling
  // Juice comes from that cell, in that direction; the hit that follows lets it in. The first source counts.
  virtual void ExpectJuice(int fromGuid, Direction way) = 0;
  virtual void JoinMatch() = 0;          // among the floors of a match over which juice flows
  virtual void Fill(Direction way) = 0;  // now; a full one passes it on to those of its match
};

class JuiceFlow {
 public:
  static bool IsOn(const Tiled& tiled);
  static bool IsAmong(const std::vector<Blocker*>& hits);  // a juicy floor
  static void Fill(const Tiled& tiled);                    // without a hit, where one could reach the floor

  void OnSwapped(const Tiled& src, const Tiled& dest);
  void Bring(const Tiled& from, const Tiled& to);      // what goes off there carries juice
  bool Take(EffectType type, const Tiled& origin);     // whether this effect does
  void Pour(const Tiled& origin, const Blocker& hit);  // of what carries juice
  void PourMatch(const Tiled& origin, const std::vector<Blocker*>& hits, bool carries) const;

 private:
  int SourceOf(const Tiled& origin) const;
  std::map<int, int> m_carrying;  // guid of a cell → where its juice came from
  std::map<int, int> m_sources;   // the same, once taken
};

JuiceFlow& Juice();

}  // namespace board
