/*
 * Fills the stored record of this install and copies it into request bodies. init() has to come
 * before GetContent(), or ts is still 0.
 */
#include "net/DeviceUserInfo.h"

#include "app/device/Platform.h"
#include "config/GlobalConfig.h"
#include "core/time/TimeUtils.h"
#include "engine/files/Preferences.h"
#include "player/User.h"

namespace net {

void DeviceUserInfo::init() {
  const app::Platform& platform = app::Platform::Instance();
  ts = core::TimeUtils::GetTotalMillisecondsSince1970UTC() / 1000;
  // A stored app_id of 0 means this block has never run; later starts keep the values found then.
  if (app_id == 0) {
    app_id = config::GlobalConfig::Instance().GAME_SERVER_APP_ID();
    device = "android";
    uuid = player::User::Instance().UserUUID();
    model = platform.DeviceBrand;
    os_v = platform.OperatingSystem;
  }
  // Guarded by its own flag, so these three are filled once, independently of app_id.
  if (!initData) {
    initData = true;
    source = engine::Preferences::GetString("user_property_af_status", "unknown");
    v = platform.VersionName;
    region = platform.CurrentCountry;
  }
}

// Works on its own copy of content; keys of the same name are set anew.
engine::Json DeviceUserInfo::GetContent(engine::Json content) const {
  content.Set("app_id", app_id.Get());
  content.Set("user_id", uid.Get());
  content.Set("ts", ts);
  content.Set("uuid", uuid.Get());
  content.Set("model", model.Get());
  content.Set("source", source.Get());
  content.Set("os_v", os_v.Get());
  content.Set("device", device.Get());
  content.Set("v", v.Get());
  content.Set("region", region.Get());
  return content;
}

}  // namespace net
