#include "support/vary/Path.h"

#include <algorithm>
#include <cstdio>

namespace tests {
namespace {

constexpr double kLeastUnlike = 0.3, kTwin = 0.2;  // shares of the cells

bool Share(const std::vector<std::string>& a, const std::vector<std::string>& b) {
  return std::find_first_of(a.begin(), a.end(), b.begin(), b.end()) != a.end();
}

}  // namespace

// As those are that were drawn: every fifth is hard, every fifteenth very hard; in between they become harder.
Place::Place(int number) : number(number), wins(84 - 2 * (number % 5)), difficulty("") {
  if (number % 15 == 0) {
    wins = 30, difficulty = "superhard";
  } else if (number % 5 == 0) {
    wins = 50, difficulty = "hard";
  }
}

Path::Path(const std::vector<DrawnLevel>& levels) : m_lessons(levels) {
  for (const DrawnLevel& level : levels) {
    int source = 0;
    std::sscanf(level.drawing.idea.c_str(), "From %d:", &source);
    Add(level.number, source, level.drawing, level.look);
  }
}

Path::Stop Path::Make(int source, const LevelDrawing& drawing, const Look& look) {
  Stop stop{.source = source, .look = look};
  for (const BoardDrawing& board : drawing.boards) {
    for (const std::string& rule : board.rules) {
      const std::vector<std::string> words = WordsOf(rule);
      if (words[0] == "target") stop.goals.push_back(words[1]);
    }
    for (size_t role = 0; role < Roles().size(); ++role) {
      for (const Kind& kind : Roles()[role]) {
        if (CountKind(board, kind) > 0) (role == 0 ? stop.floors : stop.kinds).emplace_back(kind.name);
      }
    }
  }
  return stop;
}

void Path::Add(int number, int source, const LevelDrawing& drawing, const Look& look) {
  m_stops.insert_or_assign(number, Make(source, drawing, look));
}

bool Path::IsNew(const LevelDrawing& level, int last) const {
  const std::optional<int> taught = m_lessons.FirstPlaceFor(level);
  const Look look(level);
  return taught && *taught < last && std::all_of(m_stops.begin(), m_stops.end(), [&](const auto& stop) {
           return look.From(stop.second.look).what >= kLeastUnlike;
         });
}

bool Path::IsTooNear(const Stop& mine, const Stop& other, int distance) const {
  if (mine.source == other.source && distance < kBetweenTwins) return true;
  if (distance <= 2 && (mine.goals[0] == other.goals[0] || Share(mine.floors, other.floors))) return true;
  if (distance == 1 && Share(mine.kinds, other.kinds) && mine.look.HasOutlineOf(other.look)) return true;
  if (distance >= kBetweenTwins && other.source == 0) return false;  // it is unlike all drawn ones anyway
  const Look::Difference difference = mine.look.From(other.look);
  return difference.what < kLeastUnlike || (distance < kBetweenTwins && difference.where < kTwin);
}

bool Path::Fits(const Candidate& candidate, int number) const {
  const std::optional<int> taught = m_lessons.FirstPlaceFor(candidate.drawing);
  if (!taught || *taught >= number || number - candidate.source < kBetweenTwins) return false;
  const Stop mine = Make(candidate.source, candidate.drawing, candidate.look);
  return std::none_of(m_stops.begin(), m_stops.end(), [&](const auto& stop) {
    return IsTooNear(mine, stop.second, std::abs(stop.first - number));
  });
}

}  // namespace tests
