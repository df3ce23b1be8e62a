#pragma once
// Is the content of this build whole, and can the game read all of it? `./play --check` says so.
#include <string>

namespace app::BuildPipelineTest {

// Throws std::runtime_error with everything that can't be read; else returns what was.
std::string RunSelfTest();

}  // namespace app::BuildPipelineTest
