#pragma once
// A test of this program that runs in a process of its own, until it is killed without warning:
//
//   TEST(GiftKillTest, DISABLED_Play) {
//     if (!tests::KilledProcess::Begin()) return;
//     ... tests::KilledProcess::Log(...) ... for ever
//   }
//   std::vector<std::string> lines = tests::KilledProcess::Run("GiftKillTest.DISABLED_Play", folder, 0.7);
#include <functional>
#include <string>
#include <vector>

namespace tests::KilledProcess {

enum class Since { Start, FirstLine };  // the seconds count from there: it may take long to load

// What it had logged. The folder is its persistent one.
std::vector<std::string> Run(const std::string& test, const std::string& folder, double seconds,
                             Since since = Since::Start);

// Several players, each in a folder of their own, are killed again and again, and `check` hears what each run had
// logged. One that was killed before it had loaded has nothing to tell. MATCH3_KILLS=500 kills each that often.
struct Players {
  std::string test;
  int count = 4, kills = 4;
  double shortest = 0.2, longest = 1.2;  // seconds of a run, from its first line
};
void KillAgainAndAgain(const Players& players,
                       const std::function<void(int player, const std::vector<std::string>& lines)>& check);

// --- for the test that is killed ---
bool Begin();                       // takes its folder; false when nobody would kill it
void Log(const std::string& line);  // at once
void PassStep();  // of the game: what it keeps comes to the disk, as fast as that can follow

}  // namespace tests::KilledProcess
