#pragma once
// The name of a class as it is written in the code, for logs and for names made from types.
#include <string>
#include <typeinfo>

namespace core {

std::string TypeName(const std::type_info& type);       // "board::LevelManager"
std::string ShortTypeName(const std::type_info& type);  // "LevelManager"

}  // namespace core
