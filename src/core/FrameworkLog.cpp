/*
 * Sends each message of the framework to one replaceable helper, shared by the whole process.
 * Until another is set, the default one wraps the text in colour markup and passes it to the
 * engine's log, or throws it as an exception when the level is Fatal. Assert takes the same path
 * through Fatal, so it also ends in the helper.
 */
#include "core/FrameworkLog.h"

#include "core/FrameworkException.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace core {
namespace {

using engine::Format;

// The exception for Fatal starts here and not in Log, so a helper that takes over decides itself
// what Fatal does.
void DefaultLogHelper(FrameworkLogLevel level, std::string_view text) {
  switch (level) {
    // Debug and Info share the engine's info level; only the markup tells them apart.
    case FrameworkLogLevel::Debug:
      return engine::LogInfo(
          Format("<color=#CFCFCF><b>[Debug] ► </b></color> - <color=#00FF18>"
                 "<color=#888888>{0}</color></color>",
                 text));
    case FrameworkLogLevel::Info:
      return engine::LogInfo(
          Format("<color=#CFCFCF><b>[INFO] ► </b></color> - <color=#CFCFCF>{0}</color>", text));
    case FrameworkLogLevel::Warning:
      return engine::LogWarning(
          Format("<color=#FF9400><b>[WARNING] ► </b></color> - <color=yellow>{0}</color>", text));
    case FrameworkLogLevel::Error:
      return engine::LogError(Format("<color=red><b>[ERROR] ► </b></color> - <color=red>{0}</color>", text));
    case FrameworkLogLevel::Fatal:
      throw FrameworkException(
          Format("<color=red><b>[EXCEPTION] ► </b></color> - <color=red>{0}</color>", text));
  }
}

FrameworkLog::LogHelper s_LogHelper = DefaultLogHelper;

}  // namespace

void FrameworkLog::Log(FrameworkLogLevel level, std::string_view message) {
  if (s_LogHelper) s_LogHelper(level, message);
}

void FrameworkLog::Assert(bool condition, std::string_view message) {
  if (!condition) Fatal("Assert Failed" + std::string(message));
}

void FrameworkLog::SetLogHelper(LogHelper helper) { s_LogHelper = std::move(helper); }

}  // namespace core
