#pragma once
// The edge at which failures stop. Every listener, timer body, component callback and start-up step runs
// inside Guarded, so that feature code needs no catch-all of its own.
#include <string_view>

namespace engine {

// Thrown by a cancelled wait: the work's owner is gone. Not an error, so not a std::exception.
struct Cancelled {};

// Logs the exception being handled as "<what> failed: <reason>"; a Cancelled is not worth a line.
void LogCaught(std::string_view what);

// Runs the body; false when it threw.
template <class Body>
bool Guarded(std::string_view what, Body&& body) {
  try {
    body();
    return true;
  } catch (...) {
    LogCaught(what);
    return false;
  }
}

}  // namespace engine
