#pragma once

namespace config {

class TableList;
void RegisterAllTables(TableList& tables);  // of every folder

}  // namespace config
