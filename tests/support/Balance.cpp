#include "support/Balance.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <thread>

#include "engine/base/Format.h"
#include "support/BoardGame.h"
#include "support/Plans.h"
#include "support/TemporaryFolder.h"

namespace tests {
namespace {

using engine::Format;
using level::PlayerSkill;

struct Game {
  size_t place;  // in the list of levels
  PlayerSkill skill;
  int seed;
};
struct Outcome {
  Game game;
  int movesTaken;  // 0: not won
};

// With twice the moves, to see how many it takes.
Outcome Play(const Game& game, int number, config::LevelScriptableData data) {
  const Planned planned(OrdinaryPlan(number, data));
  data.limit *= 2;
  BoardGame board(data, game.seed);
  level::LevelManager& level = board.Level();
  level::MachinePlayer player(game.skill, game.seed);
  for (int moves = 1; level.IsReady() && moves <= data.limit; ++moves) {  // one may be refused
    const board::MatchTipsData move = player.Choose(level);
    if (!move.Orign) break;
    level::MachinePlayer::Play(level, move);
    board.Rest();
    if (level.State == board::CurLevelState::Win) return {game, moves - level.ProtectExtraSteps};
  }
  return {game, 0};
}

// Every so many games, in a process of its own: the game has but one board, and one player.
int StartWorker(size_t first, size_t step, const std::vector<Game>& games,
                const std::vector<LevelBalance>& numbers,
                const std::vector<config::LevelScriptableData>& levels) {
  int ends[2];
  if (pipe(ends) != 0) throw std::runtime_error("no pipe to a process that plays");
  if (fork() != 0) {
    close(ends[1]);
    return ends[0];
  }
  close(ends[0]);
  {
    const TemporaryFolder player;
    for (size_t i = first; i < games.size(); i += step) {
      const size_t place = games[i].place;
      const Outcome outcome = Play(games[i], numbers[place].level, levels[place]);
      if (write(ends[1], &outcome, sizeof outcome) != sizeof outcome) break;
    }
  }
  _exit(0);
}

}  // namespace

int Tally::MovesFor(int share) const {
  const size_t wins = size_t((games * share + 99) / 100);
  if (wins == 0 || wins > movesTaken.size()) return 0;
  return movesTaken[wins - 1];
}

std::vector<LevelBalance> PlayLevels(const BalancePlan& plan) {
  std::vector<config::LevelScriptableData> levels;
  std::vector<LevelBalance> results;
  std::vector<Game> games;
  for (int number = plan.first; (plan.last == 0 || number <= plan.last) && HasLevel(number); ++number) {
    levels.push_back(ReadLevel(number));
    results.push_back({number, levels.back().WantedWins, {}});
    for (PlayerSkill skill : plan.players) {
      for (int seed = 1; seed <= plan.games; ++seed) games.push_back({levels.size() - 1, skill, seed});
    }
  }
  std::vector<int> workers;
  const char* jobs = std::getenv("JOBS");  // where others need the processor, too
  const size_t count = std::max(1u, jobs ? unsigned(std::atoi(jobs)) : std::thread::hardware_concurrency());
  for (size_t i = 0; i < count; ++i) workers.push_back(StartWorker(i, count, games, results, levels));
  for (int worker : workers) {
    Outcome outcome;
    while (read(worker, &outcome, sizeof outcome) == sizeof outcome) {
      Tally& tally = results[outcome.game.place].skills[size_t(outcome.game.skill)];
      ++tally.games;
      if (outcome.movesTaken == 0) continue;
      tally.movesTaken.push_back(outcome.movesTaken);
      const int movesLeft = levels[outcome.game.place].limit - outcome.movesTaken;
      if (movesLeft < 0) continue;
      ++tally.wins;
      tally.movesLeft += movesLeft;
    }
    close(worker);
  }
  while (wait(nullptr) > 0) {}
  for (LevelBalance& level : results) {
    for (Tally& tally : level.skills) std::sort(tally.movesTaken.begin(), tally.movesTaken.end());
  }
  return results;
}

std::string DrawCurve(const std::vector<LevelBalance>& levels) {
  constexpr int kStep = 12, kHeight = 400, kLeft = 50, kTop = 20;
  const int width = kLeft + kStep * int(levels.size()) + 20;
  std::string svg = Format(
      "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{}\" height=\"{}\" font-family=\"sans-serif\" "
      "font-size=\"11\"><rect width=\"100%\" height=\"100%\" fill=\"white\"/>",
      width, kHeight + 60);
  const auto x = [](size_t place) { return kLeft + kStep * int(place); };
  const auto y = [](double share) { return kTop + kHeight - int(share * kHeight / 100); };
  for (int share = 0; share <= 100; share += 20) {
    svg += Format("<path d=\"M{} {}H{}\" stroke=\"#ddd\"/><text x=\"10\" y=\"{}\">{} %</text>", kLeft,
                  y(share), width, y(share) + 4, share);
  }
  for (size_t i = 0; i < levels.size(); ++i) {
    if (levels[i].level % 10 == 0)
      svg += Format("<text x=\"{}\" y=\"{}\">{}</text>", x(i) - 8, kTop + kHeight + 18, levels[i].level);
    if (levels[i].wantedWins)
      svg += Format("<rect x=\"{}\" y=\"{}\" width=\"{}\" height=\"4\" fill=\"#bbb\"/>", x(i) - 5,
                    y(levels[i].wantedWins) - 2, kStep - 2);
  }
  const auto line = [&](const char* color, auto value) {
    std::string points;
    for (size_t i = 0; i < levels.size(); ++i) points += Format("{},{} ", x(i), y(value(levels[i])));
    svg += Format("<polyline points=\"{}\" fill=\"none\" stroke=\"{}\" stroke-width=\"2\"/>", points, color);
  };
  line("#e0608a", [](const LevelBalance& level) { return level.Of(PlayerSkill::Careless).Share(); });
  line("#2a78d0", [](const LevelBalance& level) { return level.Of(PlayerSkill::Ordinary).Share(); });
  line("#38a048", [](const LevelBalance& level) { return level.Of(PlayerSkill::Skilled).Share(); });
  line("#e8b020", [](const LevelBalance& level) { return 4 * level.Of(PlayerSkill::Ordinary).MovesLeft(); });
  return svg +
         Format(
             "<text x=\"{}\" y=\"{}\">wins of careless (red), ordinary (blue) and skilled players (green); "
             "what is wanted (grey); moves left over, 25 to the top (yellow)</text></svg>",
             kLeft, kTop + kHeight + 34);
}

}  // namespace tests
