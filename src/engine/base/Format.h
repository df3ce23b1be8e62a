#pragma once
// Text from a pattern: Format("{0} of {1}", done, all). A pattern that doesn't fit its values fails to
// compile; one that comes from content goes through FormatText, which never fails.
#include <fmt/core.h>

#include <string>
#include <string_view>

namespace engine {

template <class... Args>
std::string Format(fmt::format_string<Args...> pattern, Args&&... args) {
  return fmt::format(pattern, std::forward<Args>(args)...);
}

// For patterns known only at run time. A faulty pattern is logged and given back as it stands.
std::string FormatTextArgs(std::string_view pattern, fmt::format_args args);
template <class... Args>
std::string FormatText(std::string_view pattern, const Args&... args) {
  return FormatTextArgs(pattern, fmt::make_format_args(args...));
}

}  // namespace engine
