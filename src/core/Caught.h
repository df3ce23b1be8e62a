#pragma once
// For the edges at which failures stop and that have a text of their own; the others use engine::Guarded.
#include <string>
#include <string_view>

namespace core {

// The kind and message of the exception being handled: "std::out_of_range: vector::at". Empty for the end of
// a cancelled task, which is no failure.
std::string DescribeCaught();
// An error line of `before` and that description. Nothing for a cancelled task.
void LogCaught(std::string_view before);

}  // namespace core
