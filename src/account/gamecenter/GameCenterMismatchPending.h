#pragma once
// Achievements that were completed while the phone's games service knows the player by an account that isn't linked to
// this game. Once it is they are forgotten: nobody shows them yet. Each game account has its own.
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace account {

struct PendingEntry {
  std::string achievementId;
  int64_t completedAt = 0;  // seconds since 1970
  FIELDS(achievementId, completedAt)
};

class GameCenterMismatchPending {
 public:
  static constexpr int MAX_POPUP_COUNT = 5;

  static void Add(const std::string& achievementId);
  static bool HasPending() { return !Load().empty(); }
  static std::vector<std::string> TakeLatestToShow();  // the last one first; the others are forgotten

 private:
  static std::string GetKey();
  static std::vector<PendingEntry> Load();
};

}  // namespace account
