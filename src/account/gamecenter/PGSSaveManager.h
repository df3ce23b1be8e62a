#pragma once
// The player's progress once more, as a saved game of the phone's games service: for when the cloud can't be reached.
// Only who is signed in there with the account that is linked to this game has one; a new phone may take it before it is
// linked.
//
//   if (co_await PGSSaveManager::Instance().TryRestoreFromCloud()) ...   // the player's data are those of the copy
#include <map>
#include <optional>
#include <string>

#include "core/SingletonBase.h"
#include "engine/base/Fields.h"
#include "engine/loop/Task.h"

namespace account {

struct PGSPayload {
  int64_t timestamp = 0;                    // seconds since 1970
  std::map<std::string, std::string> data;  // the cloud's records by their names, as Base64
  FIELDS(timestamp, data)
};

class PGSSaveManager : public core::SingletonBase<PGSSaveManager> {
 public:
  static constexpr char SNAPSHOT_NAME[] = "core_save_v1";
  static inline float Timeout = 15;  // seconds. Tests are in a hurry

  void OnLevelEnd();  // brings the copy up to date; nothing while that is under way
  engine::Task<bool> TryRestoreFromCloud();
  void DeleteCloudSave();

  // Of two phones', the later one.
  static const std::string& ResolveConflict(const std::string& base, const std::string& remote);

 private:
  friend class core::SingletonBase<PGSSaveManager>;
  PGSSaveManager() = default;
  static engine::Task<std::optional<std::string>> OpenSnapshot();
  engine::Task<> DoSave(std::string payload, std::string description);

  bool m_isSavePending = false;
};

}  // namespace account
