/*
 * Lets a machine play levels and condenses the games into figures that are held against limits.
 * PlayCourses hands each pairing of level and seat to PlayCourse, spread over processes, and
 * groups the answers by level. Figures takes the courses of one level; WhatIsWrong then names the
 * first limit they break.
 */
#include "support/vary/Fairness.h"

#include <algorithm>

#include "board/map/BoardEvents.h"
#include "board/moves/PossibleMoves.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "core/EventDispatcher.h"
#include "support/MachineGame.h"
#include "support/Workers.h"

namespace tests {

using enum level::PlayerSkill;

constexpr int kMostMoves = 40;
constexpr int kBetweenCounts = 3;  // of the moves to choose from: to look for them takes as long as to play

namespace {
struct ShuffleCounter {
  ShuffleCounter() { core::EventDispatcher::AddListener(board::event::OnShuffleEnd, Listener()); }
  ~ShuffleCounter() { core::EventDispatcher::RemoveListener(board::event::OnShuffleEnd, Listener()); }
  void OnShuffleEnd(bool) { ++count; }
  engine::Bound<&ShuffleCounter::OnShuffleEnd> Listener() { return {this}; }
  int count = 0;
};
}  // namespace

Course PlayCourse(const config::LevelScriptableData& level, level::PlayerSkill skill, int seed) {
  config::LevelScriptableData data = level;
  // The copy gets the same limit whatever the level has, so that courses of different levels can
  // be compared.
  data.limit = kMostMoves;
  BoardGame game(data, seed);
  Course course{.skill = skill};
  ShuffleCounter shuffles;
  float done = 0;
  int played = 0, idle = 0, counts = 0;
  course.moves = PlayToTheEnd(game, skill, seed, kMostMoves, [&] {
    ++played;
    const float now = board::TargetCount().GameCompletionrate();
    // A move counts as progress when it beats the last rate kept; one after which the level isn't
    // ready is never idle.
    if (now > done || !game.Level().IsReady()) {
      done = now, idle = 0;
    } else {
      ++course.idle;
      course.longestIdle = std::max(course.longestIdle, ++idle);
    }
    // Looks after moves 1, 4, 7 and so on. The sum is later divided by the number of looks, or by
    // 1 if there was none.
    if (played % kBetweenCounts != 1 || !game.Level().IsReady()) return;
    ++counts;
    course.choices += int(board::FindPossibleMoves(game.Map()).size());
  });
  course.isWon = course.moves > 0;
  // A lost game counts as 45 moves, so it raises the averages and sorts to the end.
  if (!course.isWon) course.moves = kMostMoves + 5;
  course.choices /= std::max(1, counts);
  course.shuffles = shuffles.count;
  return course;
}

std::vector<std::vector<Course>> PlayCourses(const std::vector<const config::LevelScriptableData*>& levels,
                                             const Seats& seats) {
  struct Answer {
    size_t level;
    Course course;
  };
  // With 12 seats, number 25 is the level at index 2 and the seat at index 1.
  const auto play = [&](size_t i) {
    const auto [skill, seed] = seats[i % seats.size()];
    return Answer{i / seats.size(), PlayCourse(*levels[i / seats.size()], skill, seed)};
  };
  std::vector<std::vector<Course>> courses(levels.size());
  ShareOut<Answer>(levels.size() * seats.size(), play,
                   [&](const Answer& answer) { courses[answer.level].push_back(answer.course); });
  return courses;
}

// There must be games of all three skills, as the means divide by their number and MovesFor reads
// the ordinary ones. Wins and needed moves are taken from every skill, the other figures from the
// ordinary player.
Figures::Figures(const std::vector<Course>& courses) {
  std::array<double, 3> needed{}, games{};
  double moves = 0;
  for (const Course& course : courses) {
    needed[size_t(course.skill)] += course.moves;
    ++games[size_t(course.skill)];
    won += course.isWon;
    if (course.skill != Ordinary) continue;
    m_moves.push_back(course.moves);
    moves += course.moves, idle += course.idle;
    longestIdle += course.longestIdle, choices += course.choices;
    shuffles += course.shuffles;
  }
  std::sort(m_moves.begin(), m_moves.end());
  won /= double(courses.size());
  idle /= moves;
  longestIdle /= games[size_t(Ordinary)], choices /= games[size_t(Ordinary)];
  shuffles /= games[size_t(Ordinary)];
  luck = double(MovesFor(80)) / MovesFor(20);
  for (size_t i = 0; i < needed.size(); ++i) needed[i] /= games[i];
  skill = needed[size_t(Careless)] / needed[size_t(Skilled)];
}

// Of ten games, a share of 80 takes index 8, the ninth smallest; 100 would give index 10 and is
// held at 9.
int Figures::MovesFor(int share) const {
  return m_moves[std::min(m_moves.size() - 1, m_moves.size() * size_t(share) / 100)];
}

std::string_view Figures::WhatIsWrong(double lenience) const {
  if (won < 0.93 - 0.05 * lenience) return "often not won";
  if (MovesFor(80) < 11 || MovesFor(80) > 34 + 4 * lenience) return "too short or too long";
  if (luck > 2.0 + 0.4 * lenience) return "luck decides";
  if (skill < 1.1 - 0.05 * lenience) return "skill doesn't help";
  if (idle > 0.42 + 0.05 * lenience || longestIdle > 4.5 + lenience) return "many moves bring nothing";
  if (choices < 8 - lenience) return "few moves to choose from";
  if (shuffles > 1 + lenience) return "often shuffled";
  return {};
}

}  // namespace tests
