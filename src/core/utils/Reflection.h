#pragma once
// The game doesn't use this yet: engine/base/JsonFields.h writes objects as JSON.
// Objects with FIELDS, reached by the names of their members, and as JSON texts.
#include <string>
#include <string_view>
#include <vector>

#include "core/FrameworkException.h"
#include "engine/base/JsonFields.h"

namespace core::Utility::Reflection {

template <engine::HasFields T>
std::vector<std::string> GetTypeAllFields() {
  std::vector<std::string> names;
  T object{};
  T::Fields(object, [&](std::string_view name, const auto&) { names.emplace_back(name); });
  return names;
}

// A value of another kind than the member's throws engine::JsonError.
template <engine::HasFields T>
void SetFieldValue(T& obj, std::string_view fieldName, const engine::Json& value) {
  bool found = false;
  T::Fields(obj, [&](std::string_view name, auto& member) {
    if (name == fieldName) FromJson(value, member), found = true;
  });
  if (!found) throw FrameworkException("There is no field \"" + std::string(fieldName) + "\"");
}

template <engine::HasFields T>
engine::Json GetFieldValue(const T& obj, std::string_view fieldName) {
  const engine::Json all = engine::ToJson(obj);
  if (!all.Find(fieldName)) throw FrameworkException("There is no field \"" + std::string(fieldName) + "\"");
  return all[fieldName];
}

}  // namespace core::Utility::Reflection

namespace core::Utility::Json {

template <class T>
std::string ToJson(const T& obj) {
  return engine::ToJson(obj).Dump();
}

template <class T>
T ToObject(std::string_view json) {
  try {
    T object{};
    FromJson(engine::Json::Parse(json), object);
    return object;
  } catch (const std::exception& e) {
    throw FrameworkException(std::string("Can not convert to object with exception '") + e.what() + "'.");
  }
}

}  // namespace core::Utility::Json
