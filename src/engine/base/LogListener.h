#pragma once
// Hears every line of the log, on the thread that wrote it: for reports of what goes wrong on players' phones.
#include "engine/base/Log.h"

namespace engine {

using LogListener = void (*)(LogLevel level, std::string_view text);
void SetLogListener(LogListener listener);  // null: nobody

}  // namespace engine
