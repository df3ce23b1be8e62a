/*
 * Turns errors in the engine's log into "app_exception" reports. Listen filters each message where
 * it is called and queues a copy for the main thread; there CaptureLog asks
 * NeedUploadLogAndUpdateInfo whether the same kind was told within the last minute. While
 * CaptureLog works, t_isReporting makes Listen drop what that thread logs, or a failing report
 * would call forth the next.
 */
#include "analytics/errors/AppLogManager.h"

#include "analytics/Report.h"
#include "app/device/Platform.h"
#include "core/ActionManager.h"
#include "engine/base/Format.h"
#include "engine/base/LogListener.h"
#include "engine/loop/Time.h"
#include "player/User.h"

namespace analytics {
namespace {

constexpr double kQuiet = 60;  // seconds
constexpr size_t kMostKinds = 200;
thread_local bool t_isReporting = false;

void Listen(engine::LogLevel level, std::string_view text) {
  if (level != engine::LogLevel::Error || t_isReporting || text.find("[EGL]") != std::string_view::npos)
    return;
  // The view is copied into a string, since the job runs after this call has ended.
  core::ActionManager::QueueOnMainThread(
      [text = std::string(text)] { AppLogManager::Instance().CaptureLog(text); });
}

}  // namespace

void AppLogManager::Init() { engine::SetLogListener(&Listen); }

void AppLogManager::CaptureLog(const std::string& text) {
  t_isReporting = true;
  engine::Guarded("the report of an error", [&] {
    if (!NeedUploadLogAndUpdateInfo(text)) return;
    const auto& phone = app::Platform::Instance();
    const app::DeviceMemory memory = phone.Memory();
    Report("app_exception",
           {{"es_exception_condition", text},
            {"es_exception_stacktrace",
             engine::Format(" version:{} versionCode:{}", phone.VersionName, phone.VersionCode)},
            {"device_avail_ram", std::to_string(memory.DeviceAvailRAM)},
            {"app_ram", std::to_string(memory.APPTotalRAM)},
            {"log_type", text.starts_with("[OrvixLog-assert]") ? "Assert" : "Error"}});
    // Nobody reads it yet: ServedPackage fetches damaged packages anew by itself.
    TrySaveErrorABFileName(text);
  });
  t_isReporting = false;
}

// Numbers differ each time: "row 12 is missing".
bool AppLogManager::NeedUploadLogAndUpdateInfo(const std::string& text) {
  std::string kind = text;
  // "row 12" and "row 7" thus share one entry. The letter is taken as unsigned char because
  // isdigit is undefined for negative values.
  std::erase_if(kind, [](unsigned char letter) { return std::isdigit(letter); });
  const double now = engine::Time::Real();
  // Only entries older than a minute go, so the map can still grow past 200 when many kinds come
  // at once.
  if (m_lastTold.size() >= kMostKinds) {
    std::erase_if(m_lastTold, [&](const auto& each) { return now - each.second > kQuiet; });
  }
  const auto [at, isNew] = m_lastTold.try_emplace(std::move(kind), now);
  // A refused repeat leaves the time as it is: told at 100, a kind is refused at 130 and told
  // again at 161.
  if (!isNew && now - at->second <= kQuiet) return false;
  at->second = now;
  return true;
}

// A content file that can't be read is fetched anew: "Failed to read data for the AssetBundle 'garden'".
void AppLogManager::TrySaveErrorABFileName(const std::string& text) {
  if (text.find("Failed to read data for the AssetBundle") == std::string::npos) return;
  const size_t begin = text.find('\''), end = text.rfind('\'');
  // Equal when there is no quote at all (both npos) or just one.
  if (begin == end) return;
  auto& names = player::User::Instance().LocalErrorABFileNames;
  const std::string name = text.substr(begin + 1, end - begin - 1);
  names = names->empty() ? name : names.Get() + "'" + name;
}

}  // namespace analytics
