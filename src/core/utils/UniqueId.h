#pragma once
#include <string>

namespace core {

// A new random one: "1f0c4a52-7d1e-4b0a-9c33-5a7e2f64b8d1".
std::string NewUniqueId();

}  // namespace core
