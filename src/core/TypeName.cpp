#include "core/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeindex>
#include <unordered_map>

namespace core {

// Events are told by their names, each second.
std::string TypeName(const std::type_info& type) {
  thread_local std::unordered_map<std::type_index, std::string> known;
  std::string& found = known[type];
  if (!found.empty()) return found;
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                              std::free);
  return found = status == 0 ? name.get() : type.name();
}

std::string ShortTypeName(const std::type_info& type) {
  std::string name = TypeName(type);
  size_t end = std::min(name.find('<'), name.size());  // a template's arguments have colons of their own
  size_t colons = name.rfind("::", end);
  return colons == std::string::npos ? name : name.substr(colons + 2);
}

}  // namespace core
