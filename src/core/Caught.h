#pragma once
// For the edges at which failures stop and that have a text of their own; the others use engine::Guarded.
#include <string_view>

namespace core {

// An error line of `before` and the kind and message of the exception being handled: "std::out_of_range:
// vector::at". Nothing for a cancelled task, which is no failure.
void LogCaught(std::string_view before);

}  // namespace core
