#pragma once
// Crashes. A game that dies leaves a file behind, which says where; the next start sends it, if the player has
// agreed.
#include <string>

#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace analytics {

class SentryManager : public core::SingletonBase<SentryManager> {
 public:
  void Init();       // nothing without the address of a service
  void SetUserId();  // once the player is known

  static bool IsNoise(const std::string& message);  // known, and no fault of the game

 private:
  friend class core::SingletonBase<SentryManager>;
  SentryManager() = default;
  static engine::Task<> SendLast(std::string address, std::string path);
  bool isStartSentry = false;
};

}  // namespace analytics
