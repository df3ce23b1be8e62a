/*
 * Reports each storage failure to analytics under its result code's name and shows the low-memory
 * notice when the disk is full or no database is open.
 */
#include "db/StorageExceptionHandler.h"

#include "analytics/Report.h"
#include "app/Notices.h"
#include "db/DBManager.h"

namespace db {

StorageExceptionHandler::StorageExceptionHandler() {
  // Failures the manager already holds are replayed through the same path.
  for (const SqliteException& failure : DBManager::Instance().Failures()) OnException("", "", failure);
  if (!DBManager::Instance().IsOpen()) app::ShowLowMemory();
}

void StorageExceptionHandler::OnException(std::string_view, std::string_view,
                                          const SqliteException& exception) {
  analytics::Report("Memory_Database_Fail", {{"error_reason", ResultCodeName(exception.code)}});
  if (exception.code == SqliteFull) app::ShowLowMemory();
}

}  // namespace db
