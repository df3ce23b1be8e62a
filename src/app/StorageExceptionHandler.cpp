/*
 * Reports database failures to analytics and tells the player when memory runs low, both for
 * failures gathered before this object existed and for later ones.
 */
#include "app/StorageExceptionHandler.h"

#include "analytics/Report.h"
#include "app/Notices.h"
#include "db/DBManager.h"

namespace app {

StorageExceptionHandler::StorageExceptionHandler() {
  // These come without a module or key; OnException reads neither.
  for (const db::SqliteException& failure : db::DBManager::Instance().Failures())
    OnException("", "", failure);
  if (!db::DBManager::Instance().IsOpen()) ShowLowMemory();
}

void StorageExceptionHandler::OnException(std::string_view, std::string_view,
                                          const db::SqliteException& exception) {
  analytics::Report("Memory_Database_Fail", {{"error_reason", db::ResultCodeName(exception.code)}});
  if (exception.code == db::SqliteFull) ShowLowMemory();
}

}  // namespace app
