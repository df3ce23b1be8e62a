#pragma once
// The names of classes and methods as they are written in the code, for logs and for names made from types.
#include <string>
#include <string_view>
#include <typeinfo>

namespace core {

std::string TypeName(const std::type_info& type);       // "board::LevelManager"
std::string ShortTypeName(const std::type_info& type);  // "LevelManager"

template <auto Method>
constexpr std::string_view MethodName() {  // "board::LevelManager::OnQuit"
  std::string_view name = __PRETTY_FUNCTION__;
  name.remove_prefix(name.find("Method = ") + 9);
  name = name.substr(0, name.find_first_of(";]"));
  if (name.front() == '&') name.remove_prefix(1);
  return name;
}

}  // namespace core
