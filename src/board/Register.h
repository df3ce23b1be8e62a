#pragma once

namespace config {
class TableList;
}

namespace board {

void RegisterTables(config::TableList& tables);
void RegisterComponents();  // lets templates name the components of this folder

}  // namespace board
