#pragma once
// Makes another level of a drawn one: mirrored, with a row more, in another outline, with other obstacles of the same
// role. What remains is its idea.
#include <map>
#include <optional>

#include "core/LevelRandom.h"
#include "support/vary/Likeness.h"
#include "support/vary/Roles.h"

namespace tests {

struct DrawnLevel {
  int number;
  LevelDrawing drawing;
  Look look;
  int partner = 0;  // the level that was joined with it
};

bool IsLesson(const DrawnLevel& level);
bool IsSource(const DrawnLevel& level);  // drawn by hand, and no lesson

using Notes = std::vector<std::string>;  // what became of it

class Varier {
 public:
  explicit Varier(const std::vector<DrawnLevel>& drawn);
  // The same each time for the same luck. Nothing when little came of it, or it became lopsided.
  std::optional<LevelDrawing> Vary(const DrawnLevel& level, int luck) const;
  // With what lies on another one, where that leaves two equal halves.
  std::optional<DrawnLevel> JoinWithAnother(const DrawnLevel& level, int luck) const;

 private:
  using Outline = std::vector<std::vector<bool>>;  // where a board has cells
  bool CutOut(BoardDrawing& board, core::LevelRandom& luck) const;
  bool Reshape(LevelDrawing& level, const Look& look, core::LevelRandom& luck, Notes& notes) const;
  std::vector<Outline> m_outlines;
  std::vector<const DrawnLevel*> m_partners;
};

// When what lies on a level has been taught.
class Lessons {
 public:
  explicit Lessons(const std::vector<DrawnLevel>& drawn);
  std::optional<int> FirstPlaceFor(const LevelDrawing& level) const;  // nothing when something never is

 private:
  std::map<std::string, int> m_firstOf;  // level, by kind
};

void SetRule(LevelDrawing& level, const std::string& name, const std::string& value);  // "moves", "21"

}  // namespace tests
