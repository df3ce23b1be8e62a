/*
 * Reads an item type from JSON by its name, not its number; an unknown name is reported against
 * that field.
 */
#include "boosters/BoostProductTable.h"

#include "engine/base/JsonFields.h"

namespace boosters {

void FromJson(const engine::Json& json, ItemType& out, engine::FieldLinks*) {
  const auto type = core::ParseEnum<ItemType>(json.AsString());
  if (!type) engine::FailField(json, "there is no item type named \"" + json.AsString() + "\"");
  out = *type;
}

}  // namespace boosters
