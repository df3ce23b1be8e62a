#pragma once
#include <string>

namespace tests {

// A file of the checkout's content/, with the pieces in the folder of its name.
std::string ReadContent(const std::string& path);
// Which movement each clip shows that nobody has made by hand, with what the features add.
std::string ReadClipRules();

}  // namespace tests
