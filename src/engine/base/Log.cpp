/*
 * Hands each line to the listener, then to the innermost living capture or, without one, to the
 * error stream. One mutex guards the chain of captures, their lines and the printing; the level
 * and the listener are atomics.
 */
#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>

#include "engine/base/Guard.h"
#include "engine/base/LogListener.h"

namespace engine {
namespace {

std::mutex s_logMutex;
LogCapture* s_capture = nullptr;
std::atomic<LogLevel> s_lowest = LogLevel::Info;
std::atomic<LogListener> s_listener = nullptr;

const char* Prefix(LogLevel level) {
  switch (level) {
    case LogLevel::Info:
      return "";
    case LogLevel::Warning:
      return "warning: ";
    case LogLevel::Error:
      return "error: ";
  }
  return "";
}

}  // namespace

void SetLogListener(LogListener listener) { s_listener = listener; }

void Log(LogLevel level, std::string_view text) {
  // The listener is called before the lock is taken, so it may use a LogCapture without a
  // deadlock. It also hears lines below the lowest level, as does a capture.
  if (const LogListener listener = s_listener) listener(level, text);
  std::lock_guard lock(s_logMutex);
  if (s_capture) {
    s_capture->m_lines.push_back({level, std::string(text)});
    return;
  }
  if (level < s_lowest) return;
  std::fprintf(stderr, "%s%.*s\n", Prefix(level), int(text.size()), text.data());
}

void SetLogLevel(LogLevel lowest) { s_lowest = lowest; }

// Must be called while an exception is being handled, since the bare `throw` raises that one again
// to learn its type; with none, the program ends. Cancelled is passed over in silence.
void LogCaught(std::string_view what) {
  try {
    throw;
  } catch (const Cancelled&) {
  } catch (const std::exception& e) {
    LogError(std::string(what) + " failed: " + e.what());
  } catch (...) {
    LogError(std::string(what) + " failed");
  }
}

LogCapture::LogCapture() {
  std::lock_guard lock(s_logMutex);
  // Captures form a stack through m_outer, so they have to go in the reverse order of their
  // making.
  m_outer = std::exchange(s_capture, this);
}

LogCapture::~LogCapture() {
  std::lock_guard lock(s_logMutex);
  s_capture = m_outer;
}

std::vector<LogCapture::Line> LogCapture::Lines() const {
  std::lock_guard lock(s_logMutex);
  return m_lines;
}

bool LogCapture::Has(std::string_view part) const {
  for (const Line& line : Lines()) {
    if (line.text.find(part) != std::string::npos) return true;
  }
  return false;
}

}  // namespace engine
