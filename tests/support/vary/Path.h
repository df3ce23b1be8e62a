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

struct Candidate {
  LevelDrawing drawing;
  Stop stop;
  int firstPlace;  // from where on all that lies there has been taught, and what is like it is forgotten
  Figures figures;
};

class Path {
 public:
  explicit Path(const std::vector<DrawnLevel>& levels);
  static constexpr int kBetweenTwins = 150;  // where something lies in the same places

  std::optional<int> FirstPlaceFor(const LevelDrawing& drawing, const Stop& stop) const;  // nothing: never
  bool Fits(const Candidate& candidate, int number) const;
  void Add(int number, const Stop& stop) { m_stops.insert_or_assign(number, stop); }

 private:
  std::map<int, Stop> m_stops;
  Lessons m_lessons;
};

}  // namespace tests
