#pragma once
// A race of the player against simulated rivals, decided once. Rivals live by due times on the player's clock, so
// that a field can be brought up to any moment, in the game and after a night away:
//
//   race.CatchUp(now);    // each second, at the start, before the player scores
//   race.Places();        // who stands where
//
// RaceEvent.h makes a timed event of it.
#include <cstdint>
#include <limits>
#include <vector>

namespace activities {

// One in the field; the player is the first of them. Each event keeps its own records, this is what they have in
// common. Times are seconds of the player's clock.
struct Racer {
  int score = 0;
  int64_t reachedAt = 0;  // that score
  int64_t due = 0;        // when it gains next; 0: never, as the player
  bool isOut = false;
};

struct RaceRound {
  int64_t start = 0, end = 0;  // 0: none runs; kNever: a race to a line
};

class Race {
 public:
  static constexpr int64_t kNever = std::numeric_limits<int64_t>::max();
  virtual ~Race() = default;

  // Whatever has happened until now, in the order in which it did. It stops at a result, which is shown before
  // the next round is settled. False: nothing has.
  bool CatchUp(int64_t now);
  // Of those still in: more points, then who had them earlier, then the player.
  std::vector<int> Places() const;
  int PlaceOf(int racer) const;  // from 1 on; 0: it is out
  bool IsRacing() const { return Round().end > 0 && !HasResult(); }

 protected:
  virtual std::vector<Racer> Field() const = 0;  // of the race that runs, or of the last one
  virtual RaceRound Round() const = 0;
  // A rival gains at this moment, and its next gain is set, later than this. False: it has reached the line.
  virtual bool Gain(int racer, int64_t at) = 0;
  // The round is over. In one go, without a wait: prize, who is out, next round or stage, and the result.
  virtual void Decide(const std::vector<int>& places) = 0;
  virtual bool HasResult() const = 0;  // decided, and not shown yet
};

}  // namespace activities
