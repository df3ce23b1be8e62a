#pragma once
// By which content servers offer newer tables: another one wherever a table has other columns. So a phone never reads
// tables that were made for another version of the game.
#include <string>

namespace config {

const std::string& CdnVersion();

}  // namespace config
