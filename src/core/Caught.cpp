#include "core/Caught.h"

#include <exception>

#include "core/TypeName.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"

namespace core {

std::string DescribeCaught() {
  try {
    throw;
  } catch (const engine::Cancelled&) {
    return {};
  } catch (const std::exception& e) {
    return TypeName(typeid(e)) + ": " + e.what();
  } catch (...) {
    return "an unknown failure";
  }
}

void LogCaught(std::string_view before) {
  std::string description = DescribeCaught();
  if (!description.empty()) engine::LogError(std::string(before) + description);
}

}  // namespace core
