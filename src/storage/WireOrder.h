#pragma once
// A message in one order, whichever version of the game has written it.
#include <string>
#include <string_view>

namespace storage {

std::string SortedByTag(std::string_view message);  // those of a list stay as they follow each other

}  // namespace storage
