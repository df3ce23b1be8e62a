#pragma once
// The text form of a stored value: Base64 of its JSON. Preferences hold what is neither number nor text in
// it, and so did the module tables of earlier versions.
#include <string>
#include <string_view>

#include "engine/base/Json.h"

namespace storage {

class StorageSerializer {
 public:
  static std::string Serialize(const engine::Json& value);
  static engine::Json Deserialize(std::string_view text);  // null when the text is none
};

}  // namespace storage
