#pragma once
// The game doesn't use this yet.
// What the back end of adverts settles for each game. The last answer holds until there is another one.
#include "engine/loop/Task.h"

namespace adverts::recorder {

class RemoteConfigUtils {
 public:
  static engine::Task<> Init();
  static bool HasInit() { return s_hasInit; }  // it was looked for
  static bool IsRiskSwitchClose() { return s_closeRisk > 0; }

 private:
  static void Load(const std::string& path);
  static inline bool s_hasInit = false;
  static inline int64_t s_closeRisk = 0;
};

}  // namespace adverts::recorder
