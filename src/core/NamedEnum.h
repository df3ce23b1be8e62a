#pragma once
// An enumeration that knows the names of its values, for logs, tables and texts:
//
//   NAMED_ENUM(PlayState, int32_t, None, Ready = 5, Playing)
//   NameOf(PlayState::Playing)           // "Playing"
//   ParseEnum<PlayState>("Ready")        // PlayState::Ready; nothing for another text
//
// Stands at namespace level; a value given in the list is a plain whole number.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#define NAMED_ENUM(Name, Type, ...)       \
  enum class Name : Type { __VA_ARGS__ }; \
  constexpr std::string_view EnumItems(Name) { return #__VA_ARGS__; }

namespace core {

// In a list as it is written in the code: "None, Ready = 5, Playing".
std::string FindEnumName(std::string_view items, int64_t value);  // the number when it has no name
std::optional<int64_t> FindEnumValue(std::string_view items, std::string_view name);

template <class E>
std::string NameOf(E value) {
  return FindEnumName(EnumItems(value), int64_t(value));
}

template <class E>
std::optional<E> ParseEnum(std::string_view name) {
  auto value = FindEnumValue(EnumItems(E()), name);
  return value ? std::optional(E(*value)) : std::nullopt;
}

}  // namespace core
