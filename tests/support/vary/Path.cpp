/*
 * Decides where on the path a level may stand. A Stop gathers what others notice of a level,
 * RoomFor turns its likeness to the stops on the path into closed stretches, and Fits checks a
 * single place against that room and the near neighbours. Stops added later count for both, but
 * the lessons stay those of the levels the path was built from.
 */
#include "support/vary/Path.h"

#include <algorithm>
#include <cstdio>

#include "support/vary/Joining.h"

namespace tests {
namespace {

constexpr double kLeastUnlike = 0.3, kSame = 0.15, kTwin = 0.2;  // shares of the cells
constexpr int kUntilForgotten = 500;                             // levels, two months for most
constexpr int kFewestMoves = 12;  // with less, a hard level is won by luck and not by a plan

// False when either list is empty.
template <class T>
bool Share(const std::vector<T>& a, const std::vector<T>& b) {
  return std::find_first_of(a.begin(), a.end(), b.begin(), b.end()) != a.end();
}

// A single box or cover among larger goals looks forgotten.
bool AsksForOne(const BoardDrawing& board) {
  constexpr size_t kSimpleRoles = 3;  // floors, covers and boxes
  return std::any_of(board.rules.begin(), board.rules.end(), [&](const std::string& rule) {
    const std::vector<std::string> words = WordsOf(rule);
    // The second word is read only after the first has proved to be "target", so a target line
    // needs both.
    return words[0] == "target" &&
           std::any_of(Roles().begin(), Roles().begin() + kSimpleRoles, [&](const Role& role) {
             return std::any_of(role.begin(), role.end(), [&](const Kind& kind) {
               // Kinds that something else on the board can make are let off, as one drawn may
               // then become more.
               return kind.target == words[1] && kind.makers.empty() && CountKind(board, kind) == 1;
             });
           });
  });
}

}  // namespace

// As those are that were drawn: every fifth is hard, every fifteenth very hard; in between they become harder.
Place::Place(int number) : number(number), wins(84 - 2 * (number % 5)), difficulty("") {
  // 15 goes first, since its multiples are also multiples of 5: 30 wants 30 wins, 20 wants 50.
  // From 21 to 24 the wins fall from 82 to 76.
  if (number % 15 == 0) {
    wins = 30, difficulty = "superhard";
  } else if (number % 5 == 0) {
    wins = 50, difficulty = "hard";
  }
}

Stop::Stop(const LevelDrawing& drawing) : look(drawing) {
  int source = 0, partner = 0;
  // "From 12 and 30" gives both sources, "From 12" one. Any other first line gives none, and an
  // empty one makes count negative, hence the comparisons.
  const int count = std::sscanf(drawing.idea.c_str(), "From %d and %d", &source, &partner);
  if (count > 0) sources.push_back(source);
  if (count > 1) sources.push_back(partner);
  for (const BoardDrawing& board : drawing.boards) {
    isFlawed |= AsksForOne(board) || (sources.size() > 1 && HasWall(board));
    for (const std::string& rule : board.rules) {
      const std::vector<std::string> words = WordsOf(rule);
      if (words[0] == "target") goals.push_back(words[1]);
    }
    for (size_t role = 0; role < Roles().size(); ++role) {
      for (const Kind& kind : Roles()[role]) {
        // The first role holds the floors, which IsTooNear looks at separately.
        if (CountKind(board, kind) > 0) (role == 0 ? floors : kinds).emplace_back(kind.name);
      }
    }
  }
}

// Looks come before kinship: below 0.15 there is no place at all, below 0.3 it takes 500 levels,
// and from there on 200 if they share a source, or else 0.
std::optional<int> Stop::DistanceFrom(const Stop& other) const {
  const double unlike = look.From(other.look).what;
  if (unlike < kSame) return {};
  if (unlike < kLeastUnlike) return kUntilForgotten;
  return Share(sources, other.sources) ? Path::kBetweenKin : 0;
}

bool Stop::IsTooNear(const Stop& other, int distance) const {
  if (distance >= Path::kBetweenTwins) return false;
  // Reads the first goal of both, so each level needs a target. Neighbours and next but one
  // mustn't share it, nor a floor.
  if (distance <= 2 && (goals[0] == other.goals[0] || Share(floors, other.floors))) return true;
  if (distance == 1 && Share(kinds, other.kinds) && look.HasOutlineOf(other.look)) return true;
  return look.From(other.look).where < kTwin;
}

Path::Path(const std::vector<DrawnLevel>& levels) : m_lessons(levels) {
  for (const DrawnLevel& level : levels) Add(level.number, Stop(level.drawing));
}

// The ends of a stretch are open: staying 200 away from 300 closes 101 to 499, while 100 and 500
// can be used.
bool Room::Holds(int number) const {
  return number >= first && std::none_of(closed.begin(), closed.end(), [number](const auto& gap) {
           return number > gap.first && number < gap.second;
         });
}

std::optional<Room> Path::RoomFor(const LevelDrawing& drawing, const Stop& stop) const {
  const std::optional<int> taught = m_lessons.FirstPlaceFor(drawing);
  if (!taught || stop.isFlawed) return {};
  Room room{.first = *taught + 1};
  // Kept even if the source itself isn't among the stops.
  for (int source : stop.sources) room.StayAway(source, kBetweenKin);
  for (const auto& [number, other] : m_stops) {
    const std::optional<int> distance = stop.DistanceFrom(other);
    if (!distance) return {};
    if (*distance > 0) room.StayAway(number, *distance);
  }
  return room;
}

bool Path::Fits(const Candidate& candidate, int number) const {
  const Place place(number);
  // With figures, the moves must suffice for the wins wanted here. Without them the old place must
  // have wanted as many: a level from 7 can go to 12, which also wants 80.
  if (candidate.figures ? candidate.figures->MovesFor(place.wins) < kFewestMoves
                        : place.wins != Place(candidate.number).wins)
    return false;
  if (!candidate.room.Holds(number)) return false;
  // For 200 this spans 51 to 349, just the distances at which IsTooNear can say yes.
  const auto last = m_stops.lower_bound(number + kBetweenTwins);
  return std::none_of(m_stops.upper_bound(number - kBetweenTwins), last, [&](const auto& stop) {
    return candidate.stop.IsTooNear(stop.second, std::abs(stop.first - number));
  });
}

}  // namespace tests
