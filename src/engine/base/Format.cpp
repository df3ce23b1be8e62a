#include "engine/base/Format.h"

#include <fmt/format.h>

#include "engine/base/Log.h"

namespace engine {

std::string FormatTextArgs(std::string_view pattern, fmt::format_args args) {
  try {
    return fmt::vformat(pattern, args);
  } catch (const fmt::format_error& e) {
    LogError("text \"" + std::string(pattern) + "\" can't be filled: " + e.what());
    return std::string(pattern);
  }
}

}  // namespace engine
