#include "support/vary/MakeLevels.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <set>

#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/vary/Path.h"
#include "support/Workers.h"

namespace tests {
namespace {

using engine::Format;
using level::PlayerSkill;

constexpr int kFirstLook = 4, kSecondLook = 24;  // games of each player
constexpr int kTriesOfOne = 100;                 // drawn level

struct Board {
  const DrawnLevel* source;
  LevelDrawing drawing;
  config::LevelScriptableData data;
  std::vector<Course> courses = {};
};

std::string PathOf(int number) { return Format("levels/{:06}.txt", number); }

bool IsSource(const DrawnLevel& level) {
  const std::vector<std::string>& rules = level.drawing.boards[0].rules;
  const bool isLesson = std::any_of(rules.begin(), rules.end(),
                                    [](const std::string& rule) { return rule.starts_with("lesson"); });
  return !isLesson && IsDrawnByHand(level.number);
}

// As many as are to be tried. Playing takes the time, so what could stand nowhere isn't even tried.
std::vector<Board> DrawBoards(const std::vector<DrawnLevel>& levels, const Path& path, const VaryPlan& plan) {
  const Varier varier(levels);
  std::vector<const DrawnLevel*> sources;
  for (const DrawnLevel& level : levels) {
    if (IsSource(level) && level.number <= plan.last - Path::kBetweenTwins) sources.push_back(&level);
  }
  std::vector<Board> boards;
  std::set<std::string> seen;
  for (int round = 0; round < kTriesOfOne; ++round) {
    for (const DrawnLevel* source : sources) {
      if (int(boards.size()) == plan.boards) return boards;
      std::optional<LevelDrawing> drawing = varier.Vary(*source, plan.luck * kTriesOfOne + round);
      if (!drawing || !path.IsNew(*drawing, plan.last)) continue;
      const std::string text = drawing->Write();
      if (!seen.insert(text.substr(text.find('\n'))).second) continue;
      boards.push_back({source, std::move(*drawing), config::ParseLevel(text)});
    }
  }
  return boards;
}

// Plays each so often with each player, and keeps those that are fair.
void Sift(std::vector<Board>& boards, int games, bool isFirstLook, std::map<std::string, int>& wrong) {
  struct Answer {
    size_t board;
    Course course;
  };
  const size_t each = size_t(games) * 3;
  const auto play = [&](size_t i) {
    const int game = int(i % each);
    return Answer{i / each, PlayCourse(boards[i / each].data, PlayerSkill(game % 3), game / 3 + 1)};
  };
  ShareOut<Answer>(boards.size() * each, play,
                   [&](const Answer& answer) { boards[answer.board].courses.push_back(answer.course); });
  std::erase_if(boards, [&](Board& board) {
    const std::vector<Course> courses = std::exchange(board.courses, {});
    const std::string what(courses.size() < each ? "breaks down" : Figures(courses).WhatIsWrong(isFirstLook));
    if (!isFirstLook) board.courses = courses;
    if (!what.empty()) ++wrong[what];
    return !what.empty();
  });
}

void Write(const Candidate& candidate, const Place& place) {
  LevelDrawing level = candidate.drawing;
  SetRule(level, "moves", std::to_string(candidate.figures.MovesFor(place.wins)));
  SetRule(level, "difficulty", place.difficulty);
  SetRule(level, "wins", std::to_string(place.wins));
  std::ofstream(SourceFolder() / "content" / PathOf(place.number)) << level.Write();
}

double Dullness(const Candidate& candidate) {
  return candidate.figures.luck + candidate.figures.idle - candidate.figures.skill / 2;
}

}  // namespace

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

void MakeLevels(const VaryPlan& plan) {
  const std::vector<DrawnLevel> levels = ReadPath(plan.last + 200);
  Path path(levels);
  std::vector<Board> boards = DrawBoards(levels, path, plan);
  const size_t tried = boards.size();
  std::map<std::string, int> wrong;
  Sift(boards, kFirstLook, true, wrong);
  Sift(boards, kSecondLook, false, wrong);
  std::vector<Candidate> candidates;
  for (const Board& board : boards)
    candidates.push_back({board.source->number, board.drawing, Look(board.drawing), Figures(board.courses)});
  std::stable_sort(candidates.begin(), candidates.end(),
                   [](const Candidate& a, const Candidate& b) { return Dullness(a) < Dullness(b); });
  std::printf("%zu boards tried that are unlike all levels, %zu of them fair\n", tried, boards.size());
  for (const auto& [what, count] : wrong) std::printf("%6d  %s\n", count, what.c_str());

  for (int number = plan.first; number <= plan.last; ++number) {
    if (HasLevel(number)) continue;
    const auto next = std::find_if(candidates.begin(), candidates.end(),
                                   [&](const Candidate& each) { return path.Fits(each, number); });
    if (next == candidates.end()) {
      std::printf("Nothing is left that could stand at %d.\n", number);
      continue;
    }
    Write(*next, Place(number));
    std::printf("%d: %s\n", number, next->drawing.idea.c_str());
    path.Add(number, next->source, next->drawing, next->look);
    candidates.erase(next);
  }
}

}  // namespace tests
