#pragma once
// Addresses and identifiers of the services, as GlobalConfig reads them.
#include "config/Table.h"

namespace config {

struct AppConstConfigTableData {
  std::string configKey, configValue;
  FIELDS(configKey, configValue)
};
using AppConstConfigTable =
    Table<AppConstConfigTableData, nullptr>;  // of two equal keys the later one counts

}  // namespace config
