#pragma once
// What the player was taught outside of levels, on whichever of his phones: he isn't taught it again. A guide keeps in a
// storage::Lesson that it was seen; one that does so among the preferences has a line in the list in Lessons.cpp.
#include <string>
#include <vector>

namespace net {

std::vector<std::string> KnownLessons();
void Learn(const std::string& lesson);

}  // namespace net
