// Recorded games, tests/games/*.txt: a level, the seed, and after every move the board as it came to rest.
// Each is played anew with the same moves, at several frame rates and once put away in its midst, and
// everything must come out as written.
//
//   moves 12                      the level, as in content/levels
//   ...
//   chosen 1 3                    boosters chosen before it, by their row in the catalogue
//   play 7                        the seed
//   swipe 2 3 up                  a move; "tap 4 0" sets a special piece off
//   boost 2 3 hammer              a booster; also cross, tnt and shuffle
//   put 4 2 BH                    these pieces onto the board, from this cell to the right
//   machine 10                    in a new game: ten moves that the machine chooses, then written out
//
// A game that differs, or has no pictures yet, is written to the folder "games" beside the test program. Read
// it; when it is right, copy it to tests/games/.
#include <fstream>
#include <sstream>

#include "board/moves/FSM.h"
#include "config/level/BoardLetters.h"
#include "engine/base/Format.h"
#include "level/MachinePlayer.h"
#include "player/User.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/Player.h"

namespace tests {
namespace {

using board::Direction;
using Reuse = board::BlockerManager::Reuse;

constexpr const char* kWays[] = {"", "down", "up", "left", "right"};

struct Recording {
  std::string level;
  int seed = 1;
  std::vector<int> chosen;  // boosters
  std::vector<std::string> moves;

  explicit Recording(const std::string& text) {
    std::istringstream lines(text);
    std::string line;
    for (bool isLevel = true; std::getline(lines, line);) {
      if (line.rfind("play ", 0) == 0) {
        seed = std::stoi(line.substr(5));
        isLevel = false;
      } else if (line.rfind("chosen ", 0) == 0) {
        std::istringstream ids(line.substr(7));
        for (int id; ids >> id;) chosen.push_back(id);
      } else if (isLevel) {
        level += line + "\n";
      } else if (line.rfind("swipe", 0) == 0 || line.rfind("tap", 0) == 0 || line.rfind("machine", 0) == 0 ||
                 line.rfind("put", 0) == 0 || line.rfind("boost", 0) == 0) {
        moves.push_back(line);
      }
    }
  }
};

std::string Indented(const std::string& picture) {
  std::string text;
  std::istringstream lines(picture);
  for (std::string line; std::getline(lines, line);) text += "  " + line + "\n";
  return text;
}

class Replay {
 public:
  // It may be put away after some moves, and go on as if nothing had been.
  Replay(const Recording& recording, PlayOptions options, size_t leftAfter = 0)
      : m_chosen(recording.chosen), m_game(recording.level, recording.seed, options) {
    m_text = recording.level;
    if (!recording.chosen.empty()) m_text += "chosen";
    for (int id : recording.chosen) m_text += " " + std::to_string(id);
    if (!recording.chosen.empty()) m_text += "\n";
    m_text += engine::Format("play {}\n", recording.seed);
    WriteBoard();
    for (size_t i = 0; i < recording.moves.size(); ++i) {
      if (i > 0 && i == leftAfter) m_game.GoOn(m_game.Leave());
      Play(recording.moves[i]);
    }
  }
  const std::string& Text() const { return m_text; }

 private:
  void Play(const std::string& line) {
    std::istringstream words(line);
    std::string kind, way;
    int row = 0, col = 0;
    words >> kind >> row >> col >> way;
    if (kind == "machine") {
      for (int i = 0; i < row && m_game.Level().IsReady(); ++i) PlayMachine();
      return;
    }
    const auto direction = std::find(std::begin(kWays), std::end(kWays), way) - std::begin(kWays);
    m_text += line + "\n";
    if (kind == "put") {
      for (char letter : way) {
        m_game.At(row, col++)
            .UpdateToSpecial(config::FindBlockByLetter(letter)->id,
                             {.playRebound = false, .needTarget = false});
      }
      return;
    }
    if (kind == "boost") {
      UseBooster(way, row, col);
    } else {
      kind == "tap" ? m_game.Tap(row, col) : m_game.Swipe(row, col, Direction(direction));
    }
    WriteBoard();
  }

  void UseBooster(const std::string& name, int row, int col) {
    using Type = board::FSBoostData::BoostCrushType;
    static const std::map<std::string, Type> types = {{"hammer", Type::enHammerMallet},
                                                      {"cross", Type::enCrossLine},
                                                      {"tnt", Type::enTNT},
                                                      {"shuffle", Type::enWinnower}};
    const Type type = types.at(name);
    EXPECT_TRUE(board::FSM::Instance().BoostStart(
        {.crushType = type, .CurTiled = type == Type::enWinnower ? nullptr : &m_game.At(row, col)}));
    m_game.Rest();
  }

  void PlayMachine() {
    const board::MatchTipsData move = level::MachinePlayer().Choose(m_game.Level());
    ASSERT_NE(move.Orign, nullptr);
    const int row = move.Orign->Row() - m_game.Map().BoardTopRow(),
              col = move.Orign->Col() - m_game.Map().BoardLeftCol();
    const bool isTap = move.TargetDirection == Direction::None;
    Play(isTap ? engine::Format("tap {} {}", row, col)
               : engine::Format("swipe {} {} {}", row, col, kWays[int(move.TargetDirection)]));
  }

  void WriteBoard() {
    EXPECT_EQ(m_game.Faults(), "") << m_text;
    m_text += Indented(m_game.Picture());
    m_text += engine::Format("  {} moves left; {}", m_game.Level().CurrentLevelLimit(),
                             m_game.Map().GetTargetDataStr());
    while (m_text.back() == ' ') m_text.pop_back();
    const auto state = m_game.Level().State;
    m_text += state == board::CurLevelState::Win    ? "; won\n"
              : state == board::CurLevelState::Lose ? "; lost\n"
                                                    : "\n";
  }

  // Before the level begins, which places them.
  struct Chosen {
    explicit Chosen(const std::vector<int>& boosters) {
      if (!boosters.empty()) LoadRewardTables();
      player::User::Instance().SelectedBoostList = boosters;
    }
    ~Chosen() { player::User::Instance().SelectedBoostList.clear(); }
  } m_chosen;
  BoardGame m_game;
  std::string m_text;
};

struct GamesTest : testing::TestWithParam<std::string> {};

TEST_P(GamesTest, ComesOutAsWritten) {
  const auto file = SourceFolder() / "tests/games" / (GetParam() + ".txt");
  const std::string expected = *engine::Files::Read(file.string());
  const Recording recording(expected);
  const std::string played = Replay(recording, {}).Text();
  if (played != expected) {
    const auto seen =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "games" / file.filename();
    std::filesystem::create_directories(seen.parent_path());
    std::ofstream(seen) << played;
    ADD_FAILURE() << "what was played is in " << seen;
  }
  // Neither how often the screen is drawn, nor whether there is one, nor whose object a piece was may change anything.
  const Recording written(played);
  EXPECT_EQ(Replay(written, {.stepsEach = 0}).Text(), played);
  EXPECT_EQ(Replay(written, {.stepsEach = 3}).Text(), played);
  EXPECT_EQ(Replay(written, {.isShown = true}).Text(), played);
  EXPECT_EQ(Replay(written, {.reuse = Reuse::AtOnce}).Text(), played);
  EXPECT_EQ(Replay(written, {.reuse = Reuse::Never}).Text(), played);
  EXPECT_EQ(Replay(written, {}, written.moves.size() / 2).Text(), played);
}

std::vector<std::string> Games() {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(SourceFolder() / "tests/games")) {
    names.push_back(entry.path().stem().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

INSTANTIATE_TEST_SUITE_P(All, GamesTest, testing::ValuesIn(Games()),
                         [](const auto& info) { return info.param; });

}  // namespace
}  // namespace tests
