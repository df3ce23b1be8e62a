/*
 * Turns a JSON value into Base64 text and back.
 */
#include "storage/StorageSerializer.h"

#include <stdexcept>

#include "core/Encoding.h"

namespace storage {

std::string StorageSerializer::Serialize(const engine::Json& value) {
  return core::Base64Encode(value.Dump());
}

engine::Json StorageSerializer::Deserialize(std::string_view text) {
  try {
    return engine::Json::Parse(core::Base64Decode(text));
  } catch (const std::invalid_argument&) {
    // Failed decoding and failed parsing both give null, which callers can't tell from a stored
    // null.
    return {};
  } catch (const engine::JsonError&) {
    return {};
  }
}

}  // namespace storage
