#pragma once
// The leaderboards and friend lists as the server sent them last, so that they can be shown before it
// answers.
//
//   auto friends = co_await LeaderboardDBManager::Instance().Load<SqlLeaderboardFriendData>();
//   LeaderboardDBManager::Instance().Store(std::move(friends));
#include <string>
#include <vector>

#include "core/RunOnThreadPoolSafe.h"
#include "core/SingletonBase.h"
#include "db/DBManager.h"
#include "db/Tables.h"

namespace db {

// An account elsewhere that a player shows.
struct SocialProfileData {
  std::string platform, user_name, avatar;
  bool operator==(const SocialProfileData&) const = default;
};

class LeaderboardDBManager : public core::SingletonBase<LeaderboardDBManager> {
 public:
  template <class Row>
  engine::Task<std::vector<Row>> Load() {
    return core::RunOnThreadPoolSafe::Run([] { return DBManager::Instance().SelectAll<Row>(); });
  }
  // In place of the old list, which may have been longer. Written away from the main thread.
  template <class Row>
  void Store(std::vector<Row> rows) {
    core::RunOnThreadPoolSafe::Run([rows = std::move(rows)] {
      DBManager::Instance().Run([&](SqliteConnection& connection) {
        SqliteTransaction transaction(connection);
        db::DeleteAll<Row>(connection);
        for (const Row& row : rows) db::Replace(connection, row);
        transaction.Commit();
      });
    }).Start();
  }
  void ClearAll();

  static Blob SerializeSocialProfile(const std::vector<SocialProfileData>& profiles);
  static std::vector<SocialProfileData> ReadSocialProfile(const Blob& blob);
};

}  // namespace db
