#pragma once
// For tools/pack (config/TableChecks.h): mistakes in the timetable of events that no single table shows.
#include <string>
#include <vector>

namespace activities {

// Rows that name no time, or a moment that doesn't exist, and rows of one event that overlap: in the game
// they would end each other's runs. A line for each.
std::vector<std::string> FindTimetableMistakes();

}  // namespace activities
