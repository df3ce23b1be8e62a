#include "engine/draw/SheetShape.h"

#include "engine/base/JsonFields.h"

namespace engine {

std::shared_ptr<const SheetShape> SheetShape::Decode(std::string_view name, std::string_view bytes) {
  auto shape = std::make_shared<SheetShape>();
  FromJson(Json::Parse(bytes, name), *shape);
  return shape;
}

}  // namespace engine
