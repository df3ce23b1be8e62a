/*
 * Derives a short hash from the name and columns of each registered table, so it changes with
 * their layout but not with their rows.
 */
#include "config/CdnVersion.h"

#include <set>

#include "config/TableFormat.h"
#include "core/Registration.h"
#include "core/utils/Digests.h"

namespace config {

const std::string& CdnVersion() {
  static const std::string version = [] {
    TableList tables;
    core::Registration<TableList>::FillAll(tables);
    // Sorted and free of duplicates, so the order of registration has no effect.
    std::set<std::string> columns;
    for (const auto* list : {&tables.Main(), &tables.OnDemand()})
      for (const TableConfig& table : *list) columns.insert(std::string(table.AssetName) + table.columns());
    std::string all;
    for (const std::string& each : columns) all += each + "\n";
    constexpr size_t kDigits = 6;
    return core::Utility::GenerateSHA256(all).substr(0, kDigits);
  }();
  return version;
}

}  // namespace config
