#pragma once
// The ids by which the back end of adverts knows the player. They are asked for once; an answer that never comes
// holds nobody up for longer than ten seconds.
#include <string>

#include "core/SingletonBase.h"

namespace adverts::recorder {

class DeviceUtils : public core::SingletonBase<DeviceUtils> {
 public:
  void PrepareFieldsAsync();
  bool HasPreparedFields() const;
  static std::string GetGaid();  // the advertising id; empty unless it is one

  std::string Cuid, CuidType, AppInstallId, DeviceInstallId;

 private:
  friend class core::SingletonBase<DeviceUtils>;
  DeviceUtils() = default;
  int m_missing = 0;
  double m_until = 0;  // real seconds
};

}  // namespace adverts::recorder
