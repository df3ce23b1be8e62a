#pragma once
// The game doesn't use this yet: DebugView.h and engine/base/Log.h write its logs.
// The log of core's own machinery: modules, state machines, procedures. Marked up for the developers'
// console.
#include <functional>
#include <string_view>

namespace core {

enum class FrameworkLogLevel { Debug, Info, Warning, Error, Fatal };

class FrameworkLog {
 public:
  static void Debug(std::string_view message) { Log(FrameworkLogLevel::Debug, message); }
  static void Info(std::string_view message) { Log(FrameworkLogLevel::Info, message); }
  static void Warning(std::string_view message) { Log(FrameworkLogLevel::Warning, message); }
  static void Error(std::string_view message) { Log(FrameworkLogLevel::Error, message); }
  // For what can't go on: throws FrameworkException.
  static void Fatal(std::string_view message) { Log(FrameworkLogLevel::Fatal, message); }
  static void Assert(bool condition, std::string_view message = {});  // Fatal when it doesn't hold

  // Takes the messages from now on; an empty one drops them.
  using LogHelper = std::function<void(FrameworkLogLevel, std::string_view)>;
  static void SetLogHelper(LogHelper helper);

 private:
  static void Log(FrameworkLogLevel level, std::string_view message);
};

}  // namespace core
