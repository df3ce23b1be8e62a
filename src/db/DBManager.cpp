#include "db/DBManager.h"

#include "db/Database.h"
#include "db/Tables.h"
#include "engine/base/Guard.h"

namespace db {

engine::Task<> DBManager::Start() {
  OnDestroy();
  struct Opened {
    std::shared_ptr<SqliteConnection> connection;
    std::vector<SqliteException> failures;
  };
  auto open = [path = GamesPath()] {
    Opened result;
    result.connection = OpenDatabase(path, &result.failures);
    if (!result.connection) return result;
    try {
      SqliteTransaction transaction(*result.connection);
      ForEachTable([&]<class Row>(const Row&) { CreateTable<Row>(*result.connection); });
      transaction.Commit();
    } catch (const SqliteException& e) {
      engine::LogCaught("making the tables");
      result.failures.push_back(e);
      result.connection.reset();
    }
    return result;
  };
  Opened opened = co_await engine::OnPool(open);
  m_connection = std::move(opened.connection);
  m_failures = std::move(opened.failures);
}

void DBManager::OnDestroy() { m_connection = std::shared_ptr<SqliteConnection>(); }

void DBManager::ClearAllAccountData() {
  Run([](SqliteConnection& connection) {
    SqliteTransaction transaction(connection);
    ForEachTable([&]<class Row>(const Row&) { db::DeleteAll<Row>(connection); });
    transaction.Commit();
  });
}

}  // namespace db
