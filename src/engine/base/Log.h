#pragma once
// The engine's log: lines on the error stream, and to whoever listens. Game code logs through
// core::DebugView.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogLevel { Info, Warning, Error };

void Log(LogLevel level, std::string_view text);
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }

// Lines below this level are dropped. Info at the start.
void SetLogLevel(LogLevel lowest);

// Takes the lines for as long as it lives, in place of the error stream. Used by tests, and by the crash
// report.
class LogCapture {
 public:
  struct Line {
    LogLevel level;
    std::string text;
  };
  LogCapture();
  ~LogCapture();
  LogCapture(const LogCapture&) = delete;
  LogCapture& operator=(const LogCapture&) = delete;
  std::vector<Line> Lines() const;
  bool Has(std::string_view part) const;  // some line contains this

 private:
  friend void Log(LogLevel, std::string_view);
  std::vector<Line> m_lines;
  LogCapture* m_outer;
};

}  // namespace engine
