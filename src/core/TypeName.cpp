#include "core/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace core {

std::string TypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                              std::free);
  return status == 0 ? name.get() : type.name();
}

std::string ShortTypeName(const std::type_info& type) {
  std::string name = TypeName(type);
  size_t end = std::min(name.find('<'), name.size());  // a template's arguments have colons of their own
  size_t colons = name.rfind("::", end);
  return colons == std::string::npos ? name : name.substr(colons + 2);
}

}  // namespace core
