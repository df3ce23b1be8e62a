/*
 * Draws new boards out of those on the path, has machine players sift them, and writes the fair
 * ones into gaps of the path. Boards that pass are kept and read back together with what earlier
 * runs left, so they become candidates in the same way. FillPlaces then gives out the places one
 * by one, and each level placed narrows the room of the candidates that remain. SpreadLevels uses
 * the same last step to find new places for levels that were already made, without playing them.
 */
#include "support/vary/MakeLevels.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <set>

#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/vary/FairBoards.h"
#include "support/vary/Path.h"

namespace tests {
namespace {

using engine::Format;
using level::PlayerSkill;

constexpr int kTriesOfOne = 100;  // drawn level

// Most boards needn't be played often to see that they are no good. How many moves a level gets goes by the ordinary
// player, so his games count most.
struct Round {
  int ordinary, others;  // games of each player, in all
  double lenience;
};
// The counts are running totals, and the first entry is merely what the first round starts from. A
// board that lasts to the end has 24 + 2 * 12 = 48 courses, but a hopeless one is dropped after 3
// + 2 * 2 = 7.
constexpr Round kRounds[] = {{0, 0, 0}, {3, 2, 1.5}, {8, 6, 0.7}, {24, 12, 0}};

struct Board {
  LevelDrawing drawing;
  config::LevelScriptableData data;
  std::vector<Course> courses = {};
};

std::string PathOf(int number) { return Format("levels/{:06}.txt", number); }

// As many as are to be tried. Playing takes the time, so what could stand nowhere isn't even tried.
std::vector<Board> DrawBoards(const std::vector<DrawnLevel>& levels, const Path& path,
                              const std::vector<int>& places, const VaryPlan& plan) {
  const Varier varier(levels);
  std::vector<Board> boards;
  std::set<std::string> seen;
  // Each source gets a try before one gets its second, so reaching plan.boards early doesn't
  // favour the first levels. After the last round there may be fewer boards than asked for.
  for (int round = 0; round < kTriesOfOne; ++round) {
    // Runs with different plan.luck don't share a number: 0 uses 0 to 99, 1 uses 100 to 199.
    const int luck = plan.luck * kTriesOfOne + round;
    for (const DrawnLevel& level : levels) {
      if (int(boards.size()) == plan.boards) return boards;
      if (!IsSource(level)) continue;
      // Every third round varies the level alone; in the others it is joined with another where a
      // partner is found, and otherwise varied alone as well.
      const std::optional<DrawnLevel> joined =
          round % 3 == 0 ? std::nullopt : varier.JoinWithAnother(level, luck);
      std::optional<LevelDrawing> drawing = varier.Vary(joined ? *joined : level, luck);
      if (!drawing) continue;
      const std::string text = drawing->Write();
      // Compared without the first line, which holds the idea, so that the same board made from
      // other sources isn't played twice.
      if (!seen.insert(text.substr(text.find('\n'))).second) continue;
      // Must come before the drawing is moved into the list below.
      const Stop stop(*drawing);
      const std::optional<Room> room = path.RoomFor(*drawing, stop);
      if (room && std::ranges::any_of(places, [&](int place) { return room->Holds(place); }) &&
          stop.look.WhatIsWrong().empty())
        boards.push_back({std::move(*drawing), config::ParseLevel(text)});
    }
  }
  return boards;
}

// Plays on from one round to the next, and keeps those that are fair so far.
void Sift(std::vector<Board>& boards, const Round& before, const Round& round,
          std::map<std::string, int>& wrong) {
  // Only the games that are new in this round: from 3 and 2 to 8 and 6, the ordinary player gets
  // seeds 4 to 8 and the others 3 to 6 each.
  Seats seats;
  for (int seed = before.ordinary + 1; seed <= round.ordinary; ++seed)
    seats.emplace_back(PlayerSkill::Ordinary, seed);
  for (int seed = before.others + 1; seed <= round.others; ++seed)
    seats.insert(seats.end(), {{PlayerSkill::Careless, seed}, {PlayerSkill::Skilled, seed}});
  // These point into boards, which mustn't grow or shrink until the games are played. The courses
  // come back in the same order.
  std::vector<const config::LevelScriptableData*> levels;
  for (const Board& board : boards) levels.push_back(&board.data);
  const std::vector<std::vector<Course>> played = PlayCourses(levels, seats);
  for (size_t i = 0; i < boards.size(); ++i)
    boards[i].courses.insert(boards[i].courses.end(), played[i].begin(), played[i].end());
  std::erase_if(boards, [&](const Board& board) {
    // A board for which some game brought no course has too few of them. It goes whatever its
    // figures would say, since they'd rest on fewer games than the others' do.
    const bool isWhole = board.courses.size() == size_t(round.ordinary + 2 * round.others);
    const std::string what(isWhole ? Figures(board.courses).WhatIsWrong(round.lenience) : "breaks down");
    if (!what.empty()) ++wrong[what];
    return !what.empty();
  });
}

// Needs a candidate with figures, as the moves are worked out from them for the wins this place
// wants. The candidate's own drawing stays as it is.
void WriteLevel(const Candidate& candidate, const Place& place) {
  LevelDrawing level = candidate.drawing;
  SetRule(level, "moves", std::to_string(candidate.figures->MovesFor(place.wins)));
  SetRule(level, "difficulty", place.difficulty);
  SetRule(level, "wins", std::to_string(place.wins));
  std::ofstream(SourceFolder() / "content" / PathOf(place.number)) << level.Write();
}

// By lot among all that fit: what comes first in a list would come back on a beat.
template <class Take>
void FillPlaces(const std::vector<int>& places, Path& path, std::vector<Candidate>& candidates, int seed,
                Take take) {
  // The same seed with the same candidates gives the same levels at the same places.
  core::LevelRandom luck(seed);
  for (int number : places) {
    for (size_t i = 1; i < candidates.size(); ++i)
      std::swap(candidates[i], candidates[size_t(luck.Next(int(i) + 1))]);
    const auto next = std::find_if(candidates.begin(), candidates.end(),
                                   [&](const Candidate& each) { return path.Fits(each, number); });
    if (next == candidates.end()) {
      std::printf("Nothing is left that could stand at %d.\n", number);
      continue;
    }
    // Before the erasing below, which would leave next pointing at something else.
    take(*next, number);
    // A copy, because the candidate it belongs to is erased while the others are still being
    // compared with it.
    const Stop stop = next->stop;
    path.Add(number, stop);
    std::erase_if(candidates, [&](Candidate& each) {  // itself, too
      // Nothing means too alike to stand anywhere now, which also holds for the one just placed,
      // as it differs from itself by 0. The rooms were worked out before this level was on the
      // path, so they have to learn of it here.
      const std::optional<int> distance = each.stop.DistanceFrom(stop);
      if (distance && *distance > 0) each.room.StayAway(number, *distance);
      return !distance;
    });
  }
}

}  // namespace

// A level that can't be read is told of and left out. Its number still isn't a gap, since
// MakeLevels asks HasLevel and not this list.
std::vector<DrawnLevel> ReadPath(int last) {
  std::vector<DrawnLevel> levels;
  for (int number = 1; number <= last; ++number) {
    if (!HasLevel(number)) continue;
    try {
      LevelDrawing drawing(ReadContent(PathOf(number)));
      const Look look(drawing);
      levels.push_back({number, std::move(drawing), look});
    } catch (const std::exception& e) {
      std::printf("Level %d can't be varied: %s\n", number, e.what());
    }
  }
  return levels;
}

// Those that earlier runs have left, and new ones. Tells how many were tried, and what was wrong with them.
std::vector<Candidate> FindCandidates(const std::vector<DrawnLevel>& levels, const Path& path,
                                      const std::vector<int>& places, const VaryPlan& plan) {
  std::vector<Board> boards = DrawBoards(levels, path, places, plan);
  const size_t tried = boards.size();
  std::map<std::string, int> wrong;
  // Starts at 1, as each round needs the one before it to know which games have been played.
  for (size_t i = 1; i < std::size(kRounds); ++i) Sift(boards, kRounds[i - 1], kRounds[i], wrong);
  std::printf("%zu boards tried that are unlike all levels, %zu of them fair\n", tried, boards.size());
  for (const auto& [what, count] : wrong) std::printf("%6d  %s\n", count, what.c_str());
  for (const Board& board : boards) KeepFairBoard({board.drawing.Write(), board.courses});

  std::vector<Candidate> candidates;
  // The new boards are among these, having been kept just above. All are held against the path
  // again, because levels added since an old board was kept may have taken its room.
  for (const FairBoard& board : ReadFairBoards()) {
    LevelDrawing drawing(board.drawing);
    Stop stop(drawing);
    std::optional<Room> room = path.RoomFor(drawing, stop);
    if (room && stop.look.WhatIsWrong().empty())
      candidates.push_back({std::move(drawing), std::move(stop), std::move(*room), Figures(board.courses)});
  }
  return candidates;
}

void MakeLevels(const VaryPlan& plan) {
  const std::vector<DrawnLevel> levels = ReadPath();
  Path path(levels);
  std::vector<int> gaps;
  for (int number = plan.first; number <= plan.last; ++number) {
    if (!HasLevel(number)) gaps.push_back(number);
  }
  std::vector<Candidate> candidates = FindCandidates(levels, path, gaps, plan);
  FillPlaces(gaps, path, candidates, plan.luck, [](const Candidate& next, int number) {
    WriteLevel(next, Place(number));
    std::printf("%d: %s\n", number, next.drawing.idea.c_str());
  });
  std::printf("%zu boards are left.\n", candidates.size());
}

void SpreadLevels(const VaryPlan& plan, const std::string& file) {
  std::vector<DrawnLevel> levels = ReadPath();
  // Levels that stay come first and make up the path; those to be moved follow, still in order of
  // their numbers. Thus a made level isn't kept away from its own old place.
  const auto made = std::stable_partition(levels.begin(), levels.end(), [&](const DrawnLevel& level) {
    return IsDrawnByHand(level.number) || level.number < plan.first || level.number > plan.last;
  });
  Path path({levels.begin(), made});
  std::vector<int> places;
  std::vector<Candidate> candidates;
  std::map<int, int> moved;
  for (auto level = made; level != levels.end(); ++level) {
    places.push_back(level->number);
    // Stays 0 when the level has no room, when no place fits it, or when one nearly the same was
    // placed before it.
    moved[level->number] = 0;
    Stop stop(level->drawing);
    // Has no figures but the old number, by which Fits looks for places that want as many wins.
    if (std::optional<Room> room = path.RoomFor(level->drawing, stop))
      candidates.push_back({level->drawing, std::move(stop), std::move(*room), {}, level->number});
  }
  FillPlaces(places, path, candidates, plan.luck,
             [&](const Candidate& next, int number) { moved[next.number] = number; });
  std::ofstream list(file);
  for (const auto& [from, to] : moved) list << from << ' ' << to << '\n';
}

}  // namespace tests
