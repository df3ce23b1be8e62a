/*
 * Appends boards with their games to a text file beside the running program, and reads them back.
 * A record is the lines of the drawing, closed by one line of numbers; the reader gathers lines
 * until it meets that one.
 */
#include "support/vary/FairBoards.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace tests {

constexpr std::string_view kCourses = "courses ";  // begins the line that ends a board

static std::filesystem::path FileOfFairBoards() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "fair.txt";
}

std::vector<FairBoard> ReadFairBoards() {
  std::vector<FairBoard> boards;
  std::ifstream file(FileOfFairBoards());
  FairBoard board;
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with(kCourses)) {
      board.drawing += line + '\n';
      continue;
    }
    std::istringstream words(line.substr(kCourses.size()));
    int skill;
    for (Course course; words >> skill >> course.moves >> course.isWon >> course.idle >> course.longestIdle >>
                        course.choices;) {
      course.skill = level::PlayerSkill(skill);
      board.courses.push_back(course);
    }
    boards.push_back(std::exchange(board, {}));
  }
  return boards;
}

// The drawing has to end with a newline, else its last line would swallow the closing one. The
// numbers must stay in the order in which the reader takes them.
void KeepFairBoard(const FairBoard& board) {
  std::ofstream file(FileOfFairBoards(), std::ios::app);
  file << board.drawing << kCourses;
  for (const Course& course : board.courses) {
    file << int(course.skill) << ' ' << course.moves << ' ' << course.isWon << ' ' << course.idle << ' '
         << course.longestIdle << ' ' << course.choices << ' ';
  }
  file << '\n';
}

}  // namespace tests
