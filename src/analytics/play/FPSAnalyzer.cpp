/*
 * Measures the frame rate of a level and reports it when the level ran slowly. OnUpdate passes
 * drawn frames to AddFrame, which turns a little over two seconds of them into one sample;
 * StopRecording judges the level by the median of the samples. The day's marks are written only
 * with a report, so a smooth level leaves the next one free to be measured.
 */
#include "analytics/play/FPSAnalyzer.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "analytics/Report.h"
#include "core/time/DateTime.h"
#include "engine/base/Format.h"
#include "engine/draw/Drawing.h"
#include "engine/loop/Time.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace analytics {

using player::User;
using player::UserPrefs;

namespace {

constexpr float FPS_MeasuringDelta = 2;  // seconds
constexpr float kAway = 1;               // such a long frame is a pause
constexpr char LAST_FPS_RECORD_DATE_KEY[] = "LastFPSRecordDate";

std::string Today() { return core::DateTime::Now().ToString("yyyy-MM-dd"); }

}  // namespace

bool FPSAnalyzer::CanRecordToday() {
  return !User::Instance().CommonBitSwitch.get(player::ESGameEndFPSInfoSwitch) &&
         UserPrefs::GetString(LAST_FPS_RECORD_DATE_KEY) != Today();
}

void FPSAnalyzer::StartRecording() {
  isRecording = CanRecordToday();
  m_TimePassed = 0;
  m_FrameCount = 0;
  fpsRecords.clear();
}

void FPSAnalyzer::OnUpdate() {
  if (isRecording && engine::Drawing::HasChanged()) AddFrame(engine::Time::RealDelta());
}

void FPSAnalyzer::AddFrame(float seconds) {
  // A long frame adds neither to the count nor to the time, so a pause in the middle of a sample
  // doesn't lower it.
  if (!isRecording || seconds > kAway) return;
  ++m_FrameCount;
  m_TimePassed += seconds;
  if (m_TimePassed <= FPS_MeasuringDelta) return;
  // With frames of 0.03 seconds the 67th closes the sample at 2.01 seconds, which gives about
  // 33.3. Frames left over when the level ends are not used.
  fpsRecords.push_back(float(m_FrameCount) / m_TimePassed);
  m_FrameCount = 0;
  m_TimePassed = 0;
}

void FPSAnalyzer::StopRecording() {
  constexpr float kSlow = 25;
  if (!std::exchange(isRecording, false) || fpsRecords.empty()) return;
  // The median, the first and last element and the search in below all rely on this order.
  std::ranges::sort(fpsRecords);
  const size_t half = fpsRecords.size() / 2;
  const float median =
      fpsRecords.size() % 2 == 1 ? fpsRecords[half] : (fpsRecords[half - 1] + fpsRecords[half]) / 2;
  // Samples of 18, 22, 26 and 40 have a median of 24 and are reported.
  if (median >= kSlow) return;

  const auto count = float(fpsRecords.size());
  const float average = std::accumulate(fpsRecords.begin(), fpsRecords.end(), 0.0f) / count;
  float squares = 0;
  for (const float each : fpsRecords) squares += (each - average) * (each - average);
  // Percentage of samples strictly under the limit: for 18, 22, 26 and 40, below(30) is 75.
  const auto below = [&](float limit) {
    return float(std::ranges::lower_bound(fpsRecords, limit) - fpsRecords.begin()) / count * 100;
  };
  User::Instance().CommonBitSwitch.Set(true, player::ESGameEndFPSInfoSwitch);
  UserPrefs::SetString(LAST_FPS_RECORD_DATE_KEY, Today());
  const auto text = [](float value) { return engine::Format("{}", value); };
  Report("GameEnd_FPS_Info", {{"game_current_level", std::to_string(User::Instance().OpenLevel())},
                              {"minFps", text(fpsRecords.front())},
                              {"maxFps", text(fpsRecords.back())},
                              {"avgFps", text(average)},
                              {"medianFps", text(median)},
                              {"stdDev", text(std::sqrt(squares / count))},
                              {"below30Percent", text(below(30))},
                              {"below60Percent", text(below(60))}});
}

}  // namespace analytics
