#pragma once
// What the game makes of failures of the database: analytics hears of each, and the player of a full disk and
// of a database that stays closed.
#include "storage/StorageManager.h"

namespace app {

class StorageExceptionHandler : public storage::IStorageExceptionHandler {
 public:
  StorageExceptionHandler();  // also tells what went wrong while the game database opened
  void OnException(std::string_view moduleKey, std::string_view key,
                   const db::SqliteException& exception) override;
};

}  // namespace app
