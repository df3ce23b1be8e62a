#pragma once
// Addresses and identifiers of the services, as GlobalConfig reads them.
#include "config/Table.h"

namespace config {

struct AppConstConfigTableData {
  std::string configKey, configValue;
  FIELDS(configKey, configValue)
};
// Of two equal keys the later one counts.
using AppConstConfigTable = Table<AppConstConfigTableData, nullptr>;

}  // namespace config
