/*
 * Collects ids that EventFactory writes into the records. Two of them arrive by callbacks, which
 * hand their answers to the main thread; HasPreparedFields turns true when both have answered or
 * the time is up.
 */
#include "adverts/recorder/DeviceUtils.h"

#include "app/device/IDs.h"
#include "app/device/Platform.h"
#include "core/ActionManager.h"
#include "engine/loop/Time.h"

namespace adverts::recorder {

using app::IDs;
using app::IDsError;
using core::ActionManager;

void DeviceUtils::PrepareFieldsAsync() {
  constexpr double kLongestWait = 10;
  m_until = engine::Time::Real() + kLongestWait;
  m_missing = 2;
  IDs::Instance().GetCUIDAsync([this](const app::CustomerId& found) {
    ActionManager::QueueOnMainThread([this, found] {
      if (found.error == IDsError::NOT_ERR) Cuid = found.id, CuidType = core::NameOf(found.type);
      // A failure counts as an answer too, and leaves the id as it was.
      --m_missing;
    });
  });
  IDs::Instance().GetAppInstallIDAsync([this](const app::FoundId& found) {
    ActionManager::QueueOnMainThread([this, found] {
      if (found.error == IDsError::NOT_ERR) AppInstallId = found.id;
      --m_missing;
    });
  });
  DeviceInstallId = IDs::Instance().GetDeviceInstallId();
}

bool DeviceUtils::HasPreparedFields() const { return m_missing <= 0 || engine::Time::Real() >= m_until; }

std::string DeviceUtils::GetGaid() {
  const std::string id = app::Platform::Instance().GAID();
  // An id of nothing but zeros and hyphens, such as "0000-0000", is treated like an empty one.
  return id.find_first_not_of("0-") == std::string::npos ? "" : id;
}

}  // namespace adverts::recorder
