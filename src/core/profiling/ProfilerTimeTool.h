#pragma once
// The game doesn't use this yet: bench/ measures it.
// How long parts of the game take, by name, as a table in a file.
#include <string>

namespace core {

class ProfilerTimeTool {
 public:
  static void BeginSampleGameTime(const std::string& key);
  static void EndSampleGameTime(const std::string& key);
  static void SaveReport(const std::string& filename);  // in the persistent folder
  static void Clear();

  // Single measurements: the milliseconds since the begin, -1 without one.
  static void BeginSampleGameTimeForRelease(const std::string& key);
  static float EndSampleGameTimeForRelease(const std::string& key);
};

}  // namespace core
