#pragma once
// The path of levels, and where on it a new one can stand without boring anybody.
#include <string>
#include <vector>

#include "support/vary/Fairness.h"
#include "support/vary/Varier.h"

namespace tests {

// What the path wants of its next level.
struct Place {
  explicit Place(int number);
  int number, wins;
  const char* difficulty;  // empty for an ordinary one
};

// A level as others on the path see it.
struct Stop {
  explicit Stop(const LevelDrawing& drawing);
  // How many levels away from the other one it isn't felt to be the same; nothing: nowhere.
  std::optional<int> DistanceFrom(const Stop& other) const;
  bool IsTooNear(const Stop& other, int distance) const;  // so many levels away
  std::vector<int> sources;                               // drawn levels that it was made of
  std::vector<std::string> goals, kinds, floors;
  bool isFlawed = false;  // in a way that neither pictures nor machine players show
  Look look;
};

// Where a level can stand: once all that lies there has been taught, and far from what is like it.
struct Room {
  int first = 1;
  std::vector<std::pair<int, int>> closed;  // between these two places, without them
  void StayAway(int number, int distance) { closed.emplace_back(number - distance, number + distance); }
  bool Holds(int number) const;
};

struct Candidate {
  LevelDrawing drawing;
  Stop stop;
  Room room;
  std::optional<Figures> figures = {};  // those that stand on the path have their moves
  int number = 0;                       // where it stood; it goes only where levels are as hard
};

class Path {
 public:
  explicit Path(const std::vector<DrawnLevel>& levels);
  static constexpr int kBetweenKin = 200;    // made of the same drawn one
  static constexpr int kBetweenTwins = 150;  // where something lies in the same places

  std::optional<Room> RoomFor(const LevelDrawing& drawing, const Stop& stop) const;  // nothing: never
  bool Fits(const Candidate& candidate, int number) const;
  void Add(int number, const Stop& stop) { m_stops.insert_or_assign(number, stop); }

 private:
  std::map<int, Stop> m_stops;
  Lessons m_lessons;
};

}  // namespace tests
