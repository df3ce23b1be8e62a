/*
 * Passes questions about ids on to the phone and fills some gaps with the device's own id. Init
 * hands over the known customer id once, so SetCUID has to come before it.
 */
#include "app/device/IDs.h"

#include "analytics/AppsFlyerHelper.h"
#include "app/device/Platform.h"

namespace app {
namespace {

FoundId Found(std::string id, IDsError without) {
  const IDsError error = id.empty() ? without : IDsError::NOT_ERR;
  return {std::move(id), error};
}

CustomerId OrOfDevice(CustomerId found) {
  const std::string& device = Platform::Instance().DeviceId;
  // Only NOT_GOT is replaced; other errors reach the caller unchanged. A Desktop answers NOT_GOT,
  // so a DeviceId of "abc" comes back as "abc" with NOT_ERR and type DIID.
  if (found.error != IDsError::NOT_GOT || device.empty()) return found;
  return {{device, IDsError::NOT_ERR}, CUIDType::DIID};
}

}  // namespace

IDs& IDs::SetCUID(const std::string& cuid) {
  if (!m_isInit) m_cuid = cuid;
  return *this;
}

void IDs::Init() {
  if (m_isInit) return;
  Phone::Current().InitIds(m_cuid);
  m_isInit = true;
}

CustomerId IDs::GetCUID() const { return OrOfDevice(Phone::Current().GetCUID()); }

void IDs::GetCUIDAsync(std::function<void(CustomerId)> answer) const {
  Phone::Current().GetCUIDAsync([answer](CustomerId found) { answer(OrOfDevice(std::move(found))); });
}

std::string IDs::GetDeviceInstallId() const {
  std::string id = Phone::Current().GetDeviceInstallId();
  return id.empty() ? Platform::Instance().DeviceId : id;
}

void IDs::GetAppInstallIDAsync(std::function<void(FoundId)> answer) const {
  Phone::Current().GetAppInstallIDAsync(std::move(answer));
}

void IDs::GetGAIDAsync(std::function<void(FoundId)> answer) const {
  // The phone answers with bare text, so an empty one is turned into NOT_GOT here.
  Phone::Current().RequestAdvertisingId(
      [answer](std::string id) { answer(Found(std::move(id), IDsError::NOT_GOT)); });
}

FoundId IDs::GetAppsFlyerId() const {
  return Found(analytics::AppsFlyerHelper::Instance().AppsFlyerId(), IDsError::AF_ERR);
}

}  // namespace app
