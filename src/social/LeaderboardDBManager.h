#pragma once
// The leaderboards and friend lists as the server sent them last, so that they can be shown before it
// answers. A list is named by its row:
//
//   auto friends = co_await LeaderboardDBManager::Instance().Load<SqlLeaderboardFriendData>();
//   LeaderboardDBManager::Instance().Store<SqlLeaderboardFriendData>(friends);
#include <atomic>
#include <type_traits>
#include <vector>

#include "core/RunOnThreadPoolSafe.h"
#include "core/SingletonBase.h"
#include "db/DBManager.h"
#include "db/Tables.h"
#include "social/LeaderboardCells.h"

namespace social {

class LeaderboardDBManager : public core::SingletonBase<LeaderboardDBManager> {
 public:
  template <class Row>
  static constexpr bool IsOfTeams = std::is_base_of_v<db::SqlLeaderboardTeamBaseDataData, Row>;
  template <class Row>
  static constexpr bool IsOfStrangers = requires(Row row) {
    row.SourceType;
  };  // who may become friends
  template <class Row>
  using Cell = std::conditional_t<
      IsOfTeams<Row>, TeamsLeaderboardCellData,
      std::conditional_t<IsOfStrangers<Row>, PlayerLeaderboardFriendCellData, PlayerLeaderboardCellData>>;

  template <class Row>
  engine::Task<std::vector<Cell<Row>>> Load() {
    return core::RunOnThreadPoolSafe::Run([] {
      std::vector<Cell<Row>> cells;
      for (const Row& row : db::DBManager::Instance().SelectAll<Row>()) {
        Copy(row, cells.emplace_back());
        if constexpr (IsOfStrangers<Row>) {
          cells.back().source_type = row.SourceType, cells.back().friends_num = row.FriendsNum;
        }
      }
      return cells;
    });
  }

  // In place of the old list, which may have been longer. Written away from the main thread. There are always
  // friends and boards: an empty list of those is no news.
  template <class Row>
  void Store(const std::vector<Cell<Row>>& cells) {
    if ((cells.empty() && !IsOfStrangers<Row>) || !MayStore()) return;
    std::vector<Row> rows;
    for (const Cell<Row>& cell : cells) {
      Copy(cell, rows.emplace_back());
      if constexpr (IsOfStrangers<Row>) {
        rows.back().SourceType = cell.source_type, rows.back().FriendsNum = cell.friends_num;
      }
    }
    core::RunOnThreadPoolSafe::Run([rows = std::move(rows), player = s_player.load()] {
      db::DBManager::Instance().Run([&](db::SqliteConnection& connection) {
        if (player != s_player) return;  // it has waited for too long
        db::SqliteTransaction transaction(connection);
        db::DeleteAll<Row>(connection);
        for (const Row& row : rows) db::Replace(connection, row);
        transaction.Commit();
      });
    }).Start();
  }
  // Another player begins: nothing late of the one before is stored any more. His rows go with all others, by
  // StorageManager::ForgetAll.
  void ClearAll() { ++s_player; }

 private:
  static inline std::atomic<int> s_player = 0;  // who began here, counted
  static bool MayStore();
  static void Copy(const db::SqlLeaderboardPlayerBaseDataData& row, PlayerLeaderboardCellData& cell);
  static void Copy(const PlayerLeaderboardCellData& cell, db::SqlLeaderboardPlayerBaseDataData& row);
  static void Copy(const db::SqlLeaderboardTeamBaseDataData& row, TeamsLeaderboardCellData& cell);
  static void Copy(const TeamsLeaderboardCellData& cell, db::SqlLeaderboardTeamBaseDataData& row);
};

}  // namespace social
