/*
 * Declares a function that takes a list of tables by reference, to order it in place.
 */
#pragma once
#include <vector>

namespace config {

struct TableConfig;
void SortByLoadOrder(std::vector<TableConfig>& tables);

}  // namespace config
