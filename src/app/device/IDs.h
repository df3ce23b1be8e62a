#pragma once
// The ids by which services know this install and this player. The phone works them out; here they are asked for.
//
//   IDs::Instance().GetGAIDAsync([](FoundId found) { ... });   // on any thread, perhaps never
//
// A desktop has one id, which the game made up for it: that of the device stands in for the player's.
#include <functional>
#include <string>

#include "app/device/Phone.h"
#include "core/SingletonBase.h"

namespace app {

class IDs : public core::SingletonBase<IDs> {
 public:
  IDs& SetCUID(const std::string& cuid);  // known from an earlier run; too late after Init
  void Init();
  bool IsInit() const { return m_isInit; }

  CustomerId GetCUID() const;
  void GetCUIDAsync(std::function<void(CustomerId)> answer) const;
  std::string GetDeviceInstallId() const;
  void GetAppInstallIDAsync(std::function<void(FoundId)> answer) const;
  void GetGAIDAsync(std::function<void(FoundId)> answer) const;  // for adverts
  FoundId GetIDFV() const { return {}; }                         // only the other mobile platform has one
  FoundId GetAppsFlyerId() const;

 private:
  friend class core::SingletonBase<IDs>;
  IDs() = default;
  std::string m_cuid;
  bool m_isInit = false;
};

}  // namespace app
