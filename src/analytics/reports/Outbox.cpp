#include "analytics/reports/Outbox.h"

#include <algorithm>

#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "core/SerialQueue.h"
#include "core/time/DateTime.h"

namespace analytics {

using app::SdkManager;
using core::SerialQueue;

bool Outbox::MaySend() { return SdkManager::HasConsent() && app::Platform::Instance().NetworkState(); }

engine::Task<> Outbox::KeepSending(engine::CancelToken run) {
  constexpr double kLongestPause = 300;
  Waiting& waiting = m_waiting;
  // Nobody may ever ask for them; or the phone is never online.
  const int days = Address().empty() || !SdkManager::HasConsent() ? 7 : 90;
  const std::string day = core::DateTime::Now().AddDays(-days).ToString("yyyy-MM-dd");
  SerialQueue::Post([&waiting, day] { waiting.DeleteBefore(day); });
  bool hadRefused = false;
  for (double pause = Pause;;) {
    co_await engine::RealSeconds(float(pause));
    const bool hasRefused = SdkManager::HasRefused();
    if (hasRefused && !hadRefused) SerialQueue::Post([&waiting] { waiting.DeleteAll(); });
    hadRefused = hasRefused;
    if (Address().empty() || !MaySend() || !waiting.IsDirty()) {
      pause = std::max(pause, Pause);  // more may have waited as the connection broke
      continue;
    }
    const Sent sent = co_await SendSome(run);
    if (sent == Sent::Nothing) {
      pause = std::clamp(2 * pause, Pause, kLongestPause);
    } else {
      pause = sent == Sent::All ? Pause : 0;  // more wait: all at once, and then the phone rests
    }
  }
}

}  // namespace analytics
