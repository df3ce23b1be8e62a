#pragma once
// Names by which others know us: events and their parameters in analytics, settings in the remote
// configuration. They are written where they are used. One that is misspelt would be lost without a word, so
// debug builds look each up in one list, and warn.
#include <string_view>

namespace core::KnownNames {

#ifdef NOT_ENABLE_LOG
void CheckReport(std::string_view name);  // an event, or a parameter of one
void CheckSetting(std::string_view name);
#else
inline void CheckReport(std::string_view) {}
inline void CheckSetting(std::string_view) {}
#endif

}  // namespace core::KnownNames
