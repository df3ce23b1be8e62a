#pragma once
// A test of this program that runs in a process of its own, until it is killed without warning:
//
//   TEST(GiftKillTest, DISABLED_Play) {
//     if (!tests::KilledProcess::Begin()) return;
//     ... tests::KilledProcess::Log(...) ... for ever
//   }
//   std::vector<std::string> lines = tests::KilledProcess::Run("GiftKillTest.DISABLED_Play", folder, 0.7);
#include <string>
#include <vector>

namespace tests::KilledProcess {

enum class Since { Start, FirstLine };  // the seconds count from there: it may take long to load

// What it had logged. The folder is its persistent one.
std::vector<std::string> Run(const std::string& test, const std::string& folder, double seconds,
                             Since since = Since::Start);

// --- for the test that is killed ---
bool Begin();                       // takes its folder; false when nobody would kill it
void Log(const std::string& line);  // at once

}  // namespace tests::KilledProcess
