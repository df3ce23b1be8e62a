// What a level asks for when its obstacles lay less than they could.
#include "board/progress/TargetsLeft.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// Each case plays its hits, lowers the targets and compares what is still asked for. A whole jar
// counts for five: one broken in the corner leaves 3, another whole one makes it 8, and four still
// to drop make 20. An endless drop leaves the target at 99, and a target below what can still
// come, such as 5, stays as it is.
TEST(TargetsLeftTest, FallOnlyToWhatLiesThereAndIsStillToCome) {
  struct {
    const char* what;
    const char* target;
    const char* board;
    std::vector<std::pair<int, int>> hits;
    int missing;
  } const cases[] = {
      {"three jars lay more", "63 5", "{200} b {200} y {200} g\nb y b y b y", {{0, 0}, {0, 2}, {0, 4}}, 5},
      {"a jar in the corner lays three", "63 9", "{200} b y b y g\nb y b y b y", {{0, 0}}, 3},
      {"another one is still whole", "63 9", "{200} b y b {200} g\nb y b y b y", {{0, 0}}, 8},
      {"others drop in", "63 99\ndrop 200 every 99 total 4 at 1", "b y b y b g\ny b y b y b", {}, 20},
      {"and others for ever", "63 99\ndrop 200 every 99 at 1", "b y b y b g\ny b y b y b", {}, 99},
      {"grass of a tank", "15 9", "{246} _ b y b g\n_ _ y b y b\nb y b; y b y", {{0, 0}}, 9},
      {"no more than that", "15 30", "{246} _ b y b g\n_ _ y b y b\nb y b; y b y", {{0, 0}}, 9},
      {"a cave has more to give", "15 9", "{252} b y; b y g\nb y b y b y", {}, 9},
      {"without one it is over", "15 9", "b b y; b y g\nb y b y b y", {}, 1},
      {"cream", "142 4", "b y b y b g\ny {306} y b y b\nb y b y b y", {{1, 1}, {1, 1}}, 4},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    BoardGame game("moves 9\ncolors red green blue yellow\ntarget red 99\ntarget " + std::string(c.target) +
                   "\nboard\n" + c.board);
    // Resting after each hit lets its contents land before the next one. The same cell may be
    // listed twice.
    for (auto [row, col] : c.hits) {
      Hit(game.At(row, col));
      game.Rest();
    }
    LowerTargetsToWhatIsLeft();
    // The target text begins with the id and may go on with an amount and a drop line; atoi stops
    // at the first space, so "63 99" gives 63.
    EXPECT_EQ(game.Missing(std::atoi(c.target)), c.missing) << game.Picture();
  }
}

}  // namespace
}  // namespace tests
