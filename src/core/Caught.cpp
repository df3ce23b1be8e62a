/*
 * Throws the current exception again to learn its kind, so it must be called inside a catch
 * handler: with none in hand, the bare throw ends the program.
 */
#include "core/Caught.h"

#include <exception>

#include "core/TypeName.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"

namespace core {

void LogCaught(std::string_view before) {
  std::string line(before);
  try {
    throw;
  } catch (const engine::Cancelled&) {
    return;
  } catch (const std::exception& e) {
    line += TypeName(typeid(e)) + ": " + e.what();
  } catch (...) {
    line += "an unknown failure";
  }
  engine::LogError(line);
}

}  // namespace core
