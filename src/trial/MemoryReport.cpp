/*
 * Tells what the process and the graphics chip hold and how often the window is painted over, and
 * walks through the game printing such a line at each place. WalkThroughPlaces leads: it starts
 * WatchFrames, which runs beside it and gathers the longest frame and the pictures with holes in
 * two shared variables. Tell waits, prints both and clears them, so each line covers just the time
 * since the line before.
 */
#include "trial/MemoryReport.h"

#include <algorithm>
#include <cstdio>
#include <fstream>

#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "engine/base/Format.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Painted.h"
#include "engine/draw/Sheets.h"
#include "engine/loop/Time.h"
#include "trial/FollowOptions.h"
#include "ui/core/GUIManager.h"
#include "ui/core/WindowList.h"

namespace app {
namespace {

constexpr double kMega = 1e6;

double ProcessMegabytes() {
  std::ifstream status("/proc/self/status");
  for (std::string line; std::getline(status, line);) {
    // The kernel counts in units of 1024 bytes, a megabyte here is a million: 200000 kB become
    // 204.8 MB.
    if (line.starts_with("VmRSS:")) return std::atof(line.c_str() + 6) * 1024 / kMega;
  }
  return 0;
}

// Since the last line.
double s_longestFrame = 0;  // seconds
int s_withHoles = 0;        // pictures that lacked a sheet

// Has no end of its own, so it is started and not awaited; a second one running beside it would
// count each picture with holes twice.
engine::Task<> WatchFrames() {
  for (double last = engine::Time::Real();;) {
    co_await engine::NextFrame();
    const double now = engine::Time::Real();
    s_longestFrame = std::max(s_longestFrame, now - last);
    last = now;
    s_withHoles += engine::Drawing::LastFrame().holes > 0;
  }
}

engine::Task<> Tell(std::string place, float seconds) {
  co_await engine::Seconds(seconds);
  // The exchanges read and clear in one step, so the next place starts from zero. The frame time
  // is kept in seconds and printed in ms.
  std::printf("%-32s %s, longest frame %.0f ms, %d pictures with holes\n", place.c_str(),
              DescribeMemory(false).c_str(), std::exchange(s_longestFrame, 0) * 1000,
              std::exchange(s_withHoles, 0));
  std::fflush(stdout);
}

engine::Task<> VisitWindows() {
  for (const std::string& name : ui::WindowList::All().Names()) {
    ui::IUICtrlBase* window = ui::GUIManager::Instance().OpenUI(name);
    co_await Tell(name, 0.5f);
    if (window) ui::GUIManager::Instance().CloseAllUI();
  }
}

}  // namespace

std::string DescribeMemory(bool withEach) {
  const std::vector<engine::Sheet> sheets = engine::SheetsOnChip();
  size_t bytes = 0, unpacked = 0;
  std::string lines;
  for (const engine::Sheet& sheet : sheets) {
    bytes += sheet.bytes, unpacked += sheet.unpacked;
    lines += engine::Format("\n{:8.2f} MB  {:4} x {:4}  {}{}", double(sheet.bytes) / kMega, sheet.width,
                            sheet.height, sheet.name, sheet.isSeen ? "" : ", not in sight");
  }
  std::string text = engine::Format("process {:.0f} MB, chip {:.1f} MB in {} sheets", ProcessMegabytes(),
                                    double(bytes) / kMega, sheets.size());
  if (unpacked != bytes) text += engine::Format(" (here {:.0f} MB, unpacked)", double(unpacked) / kMega);
  return withEach ? text + lines : text;
}

std::string DescribePainting() {
  // Half of the last digit printed: a part painted 0.004 times would show as 0.00, so it gets no
  // line.
  constexpr double kWorthALine = 0.005;
  const engine::Painted painted = engine::CountPainted();
  std::string text = engine::Format("each point of the window is painted {:.1f} times", painted.times);
  for (const engine::Painted::Part& part : painted.parts) {
    if (part.times >= kWorthALine)
      text += engine::Format("\n{:8.2f}  {} ({} triangles)", part.times, part.name, part.triangles);
  }
  return text;
}

engine::Task<> WalkThroughPlaces(int rounds) {
  constexpr int kAreas = 4, kLevels[] = {5, 60, 120};
  const AppStateManager& states = AppStateManager::Instance();
  WatchFrames().Start();
  for (int round = 1; round <= rounds; ++round) {
    co_await Tell(engine::Format("home, round {}", round), 12);
    for (int area = 1; area <= kAreas; ++area) {
      ShowArea(area, 3);
      co_await Tell(engine::Format("area {}", area), 3);
    }
    co_await VisitWindows();
    for (int level : kLevels) {
      PlayLevel(level);
      // Tell's five seconds begin only once the level is the state of the game, so the line speaks
      // of the level and not of the way there.
      co_await engine::Until([&] { return states.IsGamePlayState(); });
      co_await Tell(engine::Format("level {}", level), 5);
    }
    LeaveToHome();
    co_await engine::Until([&] { return states.IsMainState(); });
    ShowArea(1, 3);
  }
  co_await Tell("home, at the end", 12);
}

}  // namespace app
