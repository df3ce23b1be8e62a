#pragma once
// One text, written as a record of the object-graph format MS-NRBF.
#include <string>
#include <string_view>

namespace config {

// Accepts exactly one string record. Such a file could describe objects to be made; here it makes none, and
// anything else in it throws DataError.
std::string ReadSerializedText(std::string_view bytes);
std::string WriteSerializedText(std::string_view text);

}  // namespace config
