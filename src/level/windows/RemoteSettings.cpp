/*
 * Copies switches and limits of the remote configuration into small structs, one Get for each
 * group. A call reads the present data anew, and without data the defaults of the struct come
 * back, with its switches off. Numbers are passed on as they come, with no check of their range.
 */
#include "level/windows/RemoteSettings.h"

#include "config/RemoteConfig.h"
#include "records/RemoteConfig.pb.h"

namespace level {
namespace {
const Game::Proto::ConfRemoteConfigData* Settings() { return config::RemoteConfig::Instance().Data(); }
}  // namespace

StepsRemind StepsRemind::Get() {
  const auto* data = Settings();
  if (!data) return {};
  // Filled by position: the order must follow the members in RemoteSettings.h, since two swapped
  // numbers of one type would still compile.
  return {data->booststepsremindswitch(), data->booststepsremindminlevel(),
          data->booststepsremindremainingsteps()};
}

BoostPreGameRemind BoostPreGameRemind::Get() {
  const auto* data = Settings();
  if (!data) return {};
  return {data->boostpregameremindswitch(), data->boostpregameremindminlevel(),
          data->boostpregameremindcontinuousfail()};
}

BoostInGameRemind BoostInGameRemind::Get() {
  const auto* data = Settings();
  if (!data) return {};
  return {data->boostingameremindswitch(), data->boostingameremindremainingsteps(),
          data->boostingameremindminremainingtargets()};
}

EndlessLoopLimits EndlessLoopLimits::Get() {
  const auto* data = Settings();
  if (!data) return {};
  // Both switches come first, then the seconds for the board, then the taps and their time: click
  // times of 5 and a click interval of 3 mean 5 taps within 3 seconds.
  return {data->levelendlessfsmswitch(), data->levelcrazysetswitch(), data->levelendlessfsminterval(),
          data->levelcrazysetclicktimes(), data->levelcrazysetclickinterval()};
}

EndlessDropLimit EndlessDropLimit::Get() {
  const auto* data = Settings();
  return data ? EndlessDropLimit{data->levelendlessdropswitch(), data->levelendlessdropinterval()}
              : EndlessDropLimit{};
}

EndPageAdverts EndPageAdverts::Get() {
  const auto* data = Settings();
  return data ? EndPageAdverts{data->successearly(), data->failearly()} : EndPageAdverts{};
}

// A count configured as 0 looks the same to the caller as no configuration.
int BaseCoinMultiplyCount() { return Settings() ? Settings()->basecoinmultiplycount() : 0; }

}  // namespace level
