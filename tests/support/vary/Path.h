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

struct Candidate {
  int source;  // the drawn level that it was made of
  LevelDrawing drawing;
  Look look;
  Figures figures;
};

class Path {
 public:
  explicit Path(const std::vector<DrawnLevel>& levels);
  static constexpr int kBetweenTwins = 150;  // where something lies in the same places

  // Unlike all that is there, wherever it would stand; and all that lies on it has been taught by then.
  bool IsNew(const LevelDrawing& level, int last) const;
  bool Fits(const Candidate& candidate, int number) const;
  void Add(int number, int source, const LevelDrawing& drawing, const Look& look);

 private:
  struct Stop {
    int source = 0;  // 0: drawn by hand
    std::vector<std::string> goals, kinds, floors;
    Look look;
  };
  static Stop Make(int source, const LevelDrawing& drawing, const Look& look);
  bool IsTooNear(const Stop& mine, const Stop& other, int distance) const;
  std::map<int, Stop> m_stops;
  Lessons m_lessons;
};

}  // namespace tests
