/*
 * Turns the JSON of a look into a new object that callers share read-only.
 */
#include "engine/text/TextLook.h"

#include "engine/base/JsonFields.h"

namespace engine {

std::shared_ptr<const TextLook> TextLook::Decode(std::string_view name, std::string_view bytes) {
  auto look = std::make_shared<TextLook>();
  FromJson(Json::Parse(bytes, name), *look);
  return look;
}

}  // namespace engine
