/*
 * Lets machine players play many levels and sums up how often and how quickly they win. PlayLevels
 * first lists the games to be played, then shares them out, and adds each outcome to the tally of
 * its level and kind of player. Levels and results are filled in step, so that one index, the
 * game's place, finds both. A game is played with twice the moves and judged afterwards by the
 * real limit. DrawCurve turns the finished results into a picture.
 */
#include "support/Balance.h"

#include <algorithm>

#include "boosters/BoostProductTable.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "support/MachineGame.h"
#include "support/Plans.h"
#include "support/Player.h"
#include "support/Workers.h"

namespace tests {
namespace {

using engine::Format;
using level::PlayerSkill;

struct Game {
  size_t place;  // in the list of levels
  PlayerSkill skill;
  int seed;
  int losses;  // before it
  bool hasStreak = false;
};
// Carries its game along, since that names the level and the tally it belongs to.
struct Outcome {
  Game game;
  int movesTaken;  // 0: not won
};

// With twice the moves, to see how many it takes.
Outcome Play(const Game& game, int number, config::LevelScriptableData data, bool isSteered) {
  // Planned from the level's own limit, thus before the doubling, and kept until the game is over.
  const Planned planned(isSteered ? PlanOfTry(number, data, game.skill, game.losses) : std::nullopt);
  // The data is a copy: the caller's limit stays as it was, and wins are measured against that
  // one.
  data.limit *= 2;
  // The boosters chosen before a level are the same four pieces.
  using namespace boosters::BoostProductId;
  // Set in either case, or a game without a streak would start with the choice of the one before.
  // It has to come before the board, whose constructor already starts the level.
  player::User::Instance().SelectedBoostList =
      game.hasStreak ? std::vector{SameColor, FirecrackerAndBomb, Rockets} : std::vector<int>();
  BoardGame board(data, game.seed);
  const int moves = PlayToTheEnd(board, game.skill, game.seed, data.limit, [] {});
  return {game, moves ? moves - board.Level().ProtectExtraSteps : 0};
}

}  // namespace

// Rounds the wins needed upwards: half of 7 games is (350 + 99) / 100 = 4 wins, so the answer is
// the fourth smallest number of moves. The list must be sorted. Wins beyond the limit count here
// too, unlike in Share.
int Tally::MovesFor(int share) const {
  const size_t wins = size_t((games * share + 99) / 100);
  if (wins == 0 || wins > movesTaken.size()) return 0;
  return movesTaken[wins - 1];
}

// Strictly more than the share: with 60 wanted and 10 allowed, 70 still passes and 71 doesn't. A
// level that names no wish is never off.
bool LevelBalance::IsOffBy(int share) const {
  return wantedWins && std::abs(Of(PlayerSkill::Ordinary).Share() - wantedWins) > share;
}

std::vector<LevelBalance> PlayLevels(const BalancePlan& plan) {
  std::vector<config::LevelScriptableData> levels;
  std::vector<LevelBalance> results;
  std::vector<Game> games;
  // The first number without a level ends the path, even when the plan goes further.
  for (int number = plan.first; (plan.last == 0 || number <= plan.last) && HasLevel(number); ++number) {
    if (plan.isSample && number % 10 != 0 && !IsDrawnByHand(number)) continue;
    levels.push_back(ReadLevel(number));
    results.push_back({number, levels.back().WantedWins, levels.back().limit, {}, {}, {}});
    for (PlayerSkill skill : plan.players) {
      for (int seed = 1; seed <= plan.games; ++seed) {
        games.push_back({levels.size() - 1, skill, seed, 0});
        // Second tries go on counting the seeds: with 20 games the first tries have 1 to 20, these
        // 21 to 40, so no seed comes twice for a player.
        if (plan.hasSecondTries) games.push_back({levels.size() - 1, skill, seed + plan.games, 1});
      }
    }
    // The same seeds as the first tries, so the two differ by the streak and not by the seeds.
    for (int seed = 1; plan.hasStreaks && seed <= plan.games; ++seed)
      games.push_back({levels.size() - 1, PlayerSkill::Ordinary, seed, 0, true});
  }
  if (plan.hasStreaks) LoadRewardTables();
  const auto play = [&](size_t i) {
    const size_t place = games[i].place;
    return Play(games[i], results[place].level, levels[place], plan.isSteered);
  };
  ShareOut<Outcome>(games.size(), play, [&](const Outcome& outcome) {
    LevelBalance& level = results[outcome.game.place];
    const Game& game = outcome.game;
    Tally& tally =
        game.hasStreak ? level.streak : (game.losses ? level.secondTries : level.skills)[size_t(game.skill)];
    ++tally.games;
    // Already counted as a game, so a loss lowers the share of wins.
    if (outcome.movesTaken == 0) return;
    tally.movesTaken.push_back(outcome.movesTaken);
    // With a limit of 25, a win in 21 moves leaves 4. One in 31 gives -6: it stays in movesTaken
    // for MovesFor, but is no win.
    const int movesLeft = levels[outcome.game.place].limit - outcome.movesTaken;
    if (movesLeft < 0) return;
    ++tally.wins;
    tally.movesLeft += movesLeft;
  });
  for (LevelBalance& level : results) {
    // MovesFor picks by rank, so these are sorted once the outcomes are in.
    for (Tally* tally : {&level.skills[0], &level.skills[1], &level.skills[2], &level.streak})
      std::sort(tally->movesTaken.begin(), tally->movesTaken.end());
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
  // By place in the list, not by level number: the levels of a sample stand side by side without
  // gaps.
  const auto x = [](size_t place) { return kLeft + kStep * int(place); };
  // SVG counts downwards: a share of 100 lies at 20, 50 at 220 and 0 at 420.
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
  // Four times, to share the scale of the wins: 25 moves left reach the line of 100. More than
  // that rises above it, and 30 would lie at -60, outside the picture.
  line("#e8b020", [](const LevelBalance& level) { return 4 * level.Of(PlayerSkill::Ordinary).MovesLeft(); });
  return svg +
         Format(
             "<text x=\"{}\" y=\"{}\">wins of careless (red), ordinary (blue) and skilled players (green); "
             "what is wanted (grey); moves left over, 25 to the top (yellow)</text></svg>",
             kLeft, kTop + kHeight + 34);
}

}  // namespace tests
