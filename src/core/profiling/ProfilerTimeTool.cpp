/*
 * Measures spans of real time between a begin and an end call with the same key. Ended spans
 * collect in s_records, in the order they ended, until SaveReport writes them as a table; the
 * release timers are apart from this and hand their result straight to the caller. All state is
 * static and has no lock.
 */
#include "core/profiling/ProfilerTimeTool.h"

#include <map>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/loop/Time.h"

namespace core {
namespace {

struct Moment {
  // The initialisers read the clock, so a bare {} or Moment() means "now".
  double ms = engine::Time::Real() * 1000;
  uint64_t frame = engine::Time::Frame();
};
struct SampleRecord {
  std::string key;
  Moment begin, end;
};

std::map<std::string, Moment> s_pending, s_releaseTimers;
std::vector<SampleRecord> s_records;

}  // namespace

void ProfilerTimeTool::BeginSampleGameTime(const std::string& key) { s_pending[key] = {}; }

void ProfilerTimeTool::EndSampleGameTime(const std::string& key) {
  auto found = s_pending.find(key);
  if (found == s_pending.end()) return;
  // The last {} is the end moment, taken here.
  s_records.push_back({key, found->second, {}});
  s_pending.erase(found);
}

void ProfilerTimeTool::SaveReport(const std::string& filename) {
  std::string report = "ProfilerTimeTool  " + DateTime::Now().ToString("yyyy-MM-dd HH:mm:ss") + "\n";
  report += engine::Format("{:<55} {:>10} {:>10} {:>10} {:>12} {:>10}\n", "Key", "Begin(ms)", "End(ms)",
                           "Cost(ms)", "BeginFrame", "EndFrame");
  report += engine::Format("{:->110}\n", "");
  for (const auto& [key, begin, end] : s_records) {
    // Subtracts the cut values, so that the row adds up: 10.9 to 12.1 shows 10, 12 and 2.
    report += engine::Format("{:<55} {:>10} {:>10} {:>10} {:>12} {:>10}\n", key, int64_t(begin.ms),
                             int64_t(end.ms), int64_t(end.ms) - int64_t(begin.ms), begin.frame, end.frame);
  }
  engine::Files::Write(engine::Files::PersistentFolder() + "/" + filename, report);
}

void ProfilerTimeTool::Clear() {
  s_pending.clear();
  s_records.clear();
}

void ProfilerTimeTool::BeginSampleGameTimeForRelease(const std::string& key) { s_releaseTimers[key] = {}; }

float ProfilerTimeTool::EndSampleGameTimeForRelease(const std::string& key) {
  auto found = s_releaseTimers.find(key);
  // The timer stays, so a key can be read repeatedly from one begin.
  return found == s_releaseTimers.end() ? -1 : float(Moment().ms - found->second.ms);
}

}  // namespace core
