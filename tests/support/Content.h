#pragma once
#include <string>

namespace tests {

// A file of the checkout's content/, with the pieces in the folder of its name.
std::string ReadContent(const std::string& path);

}  // namespace tests
