/*
 * Decides which lines are written and gives them their prefix. The filter is a copy of the live
 * component's level, so checking it needs no access to the component. Assert and online pass the
 * filter by, while assertSampled depends on a flag that stays false until ReadAssertSample has
 * run.
 */
#include "core/DebugView.h"

#include <atomic>

#include "core/AssertSample.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Time.h"

namespace core {
namespace {

constexpr char ASSERT_SAMPLE_KEY[] = "DebugView_AssertSample";

engine::Ref<DebugView> s_instance;
std::atomic<LogLevel> s_filter = LogLevel::none;  // the instance's level, for other threads too
std::atomic<bool> s_shouldReportAssert = false;

}  // namespace

void DebugView::OnCreated() {
  s_instance = this;
  s_filter = Level;
}

void DebugView::OnDestroyed() {
  // An older instance that goes after a newer one took over must not silence it, hence the test.
  if (s_instance.Get() == this || !s_instance) s_filter = LogLevel::none;
}

// Sets both, because Passes reads only the copy: changing Level alone has no effect on a running
// instance.
void DebugView::SetLogLevel(LogLevel level) { s_filter = s_instance->Level = level; }

void ReadAssertSample() {
  using engine::Preferences;
  // Drawn from 1 to 10, the 11 being excluded; only a stored 1 turns reports on.
  if (!Preferences::HasKey(ASSERT_SAMPLE_KEY))
    Preferences::SetInt(ASSERT_SAMPLE_KEY, Utils::RandomRange(1, 11));
  s_shouldReportAssert = Preferences::GetInt(ASSERT_SAMPLE_KEY) == 1;
}

bool DebugView::ShouldReportAssert() { return s_shouldReportAssert; }

// Levels are no scale of severity: a filter of warning lets warning through but not error. The
// filter is read once, so both tests see the same value.
bool DebugView::Passes(LogLevel lvl) {
  LogLevel filter = s_filter;
  return filter == LogLevel::all || (filter != LogLevel::none && filter == lvl);
}

std::string DebugView::FormatLogPrefix(std::string_view tag, std::string_view, std::string_view suffix) {
  return engine::Format("[OrvixLog-{}]{}", tag, suffix);
}

std::string DebugView::GetTimeStr() {
  return engine::Format("[Time: {0}s, Frame: {1}]", float(engine::Time::Real()), engine::Time::Frame());
}

void DebugView::Write(Channel channel, std::string_view tag, std::string_view content) {
  // Indexed by Channel, so the order must match that enum.
  constexpr engine::LogLevel levels[] = {engine::LogLevel::Info, engine::LogLevel::Warning,
                                         engine::LogLevel::Error};
  engine::Log(levels[int(channel)], FormatLogPrefix(tag).append(content));
}

void DebugView::WriteEvent(std::string_view esEvent, const std::vector<std::string>& args, LogLevel lvl) {
  if (!Passes(lvl)) return;
  std::string content;
  // The first argument is known by its address, so equal texts still get their comma: "a", "a"
  // gives "a, a".
  for (const std::string& arg : args) content.append(&arg == args.data() ? "" : ", ").append(arg);
  Write(Channel::Info, NameOf(lvl).append("-es-").append(esEvent), content);
}

void DebugView::Assert(std::string_view content) { Write(Channel::Error, "assert", content); }

void DebugView::assertSampled(std::string_view content) {
  if (s_shouldReportAssert) Assert(content);
}

void DebugView::online(std::string_view content, std::string_view id) {
  engine::LogError(engine::Format("{}{}, id = {}: {}", FormatLogPrefix("online", "#0000ee", ", "),
                                  GetTimeStr(), id, content));
}

void DebugView::tableLog(std::string_view content) {
  if (TableDebugMode()) Write(Channel::Info, "tableLog", content);
}

}  // namespace core
