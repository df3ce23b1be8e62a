#pragma once
// The log front of the game. Every line starts with one prefix and a tag.
//
//   DebugView::log("the shop opens", LogLevel::ShopOptimize);
//   DebugView::log([&] { return Format("{0} rows", rows.size()); });   // built only where it is written
//
// log, warning, error, logES, d, w and e are for developers: builds without NOT_ENABLE_LOG have none of them
// and run none of the lambdas. The others always write. Callable from any thread.
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "core/LogLevel.h"
#include "core/NamedEnum.h"
#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

namespace core {

enum class EnTableRunType { Build, Normal };

// The start-up template places one on a long-lived node. Until then the levelled forms write nothing.
class DebugView : public engine::Component {
 public:
  LogLevel Level = LogLevel::all;
  FIELDS(Level)

#ifdef NOT_ENABLE_LOG
  static constexpr bool IsLogCompiled = true;
#else
  static constexpr bool IsLogCompiled = false;
#endif

  // Written when the filter is `all` or exactly this level.
  template <class Content>
  static void log(const Content& content, LogLevel lvl = LogLevel::log) {
    if constexpr (IsLogCompiled) WriteLevel(Channel::Info, lvl, content);
  }
  template <class Content>
  static void warning(const Content& content, LogLevel lvl = LogLevel::warning) {
    if constexpr (IsLogCompiled) WriteLevel(Channel::Warning, lvl, content);
  }
  template <class Content>
  static void error(const Content& content, LogLevel lvl = LogLevel::error) {
    if constexpr (IsLogCompiled) WriteLevel(Channel::Error, lvl, content);
  }

  // Written whatever the filter says.
  template <class Content>
  static void d(const Content& content) {
    if constexpr (IsLogCompiled) Write(Channel::Info, "d", Text(content));
  }
  template <class Content>
  static void w(const Content& content) {
    if constexpr (IsLogCompiled) Write(Channel::Warning, "w", Text(content));
  }
  template <class Content>
  static void e(const Content& content) {
    if constexpr (IsLogCompiled) Write(Channel::Error, "e", Text(content));
  }

  // In every build.
  static void Assert(std::string_view content);
  static void assertSampled(std::string_view content);  // on one install in ten
  static void online(std::string_view content, std::string_view id = {});

  static std::string FormatLogPrefix(std::string_view tag, std::string_view colorCode = "#0000ee",
                                     std::string_view suffix = ": ");
  static std::string GetTimeStr();
  static inline EnTableRunType TableRunType = EnTableRunType::Normal;

  void OnCreated() override;
  void OnDestroyed() override;

  // --- the game doesn't call these yet ---
  // An analytics event with its arguments.
  static void logES(std::string_view esEvent, const std::vector<std::string>& args,
                    LogLevel lvl = LogLevel::log) {
    if constexpr (IsLogCompiled) WriteEvent(esEvent, args, lvl);
  }
  static void tableLog(std::string_view content);
  static void SetLogLevel(LogLevel level);  // only once there is an instance
  static bool ShouldReportAssert();
  static bool TableDebugMode() { return TableRunType == EnTableRunType::Normal; }

 private:
  enum class Channel { Info, Warning, Error };
  static std::string_view Text(std::string_view text) { return text; }
  template <std::invocable Make>
  static std::string Text(const Make& make) {
    return make();
  }
  template <class Content>
  static void WriteLevel(Channel channel, LogLevel lvl, const Content& content) {
    if (Passes(lvl)) Write(channel, NameOf(lvl), Text(content));
  }
  static bool Passes(LogLevel lvl);
  static void WriteEvent(std::string_view esEvent, const std::vector<std::string>& args, LogLevel lvl);
  static void Write(Channel channel, std::string_view tag, std::string_view content);
};

}  // namespace core
