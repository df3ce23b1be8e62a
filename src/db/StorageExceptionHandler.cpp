#include "db/StorageExceptionHandler.h"

#include "analytics/Report.h"
#include "db/DBManager.h"
#include "player/PlayerServices.h"

namespace db {

StorageExceptionHandler::StorageExceptionHandler() {
  for (const SqliteException& failure : DBManager::Instance().Failures()) OnException("", "", failure);
  if (!DBManager::Instance().IsOpen()) player::PlayerServices::Current().ShowLowMemoryPopup();
}

void StorageExceptionHandler::OnException(std::string_view, std::string_view,
                                          const SqliteException& exception) {
  auto& services = player::PlayerServices::Current();
  analytics::Report("Memory_Database_Fail", {{"error_reason", ResultCodeName(exception.code)}});
  if (exception.code == SqliteFull) services.ShowLowMemoryPopup();
}

}  // namespace db
