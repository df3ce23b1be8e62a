#pragma once
// Structs with FIELDS to and from JSON. A value of the wrong kind, a number that doesn't fit and a member
// that the struct doesn't have are errors that name the line.
//
//   struct Recipe { std::string wave; float pitch = 440; FIELDS(wave, pitch) };
//   Recipe recipe;
//   FromJson(Json::Parse(text, file), recipe);
#include <limits>
#include <map>
#include <span>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Json.h"
#include "engine/base/Math.h"

namespace engine {

class FieldLinks;  // points references between nodes at their targets; null outside of templates

[[noreturn]] inline void FailField(const Json& json, const std::string& reason) {
  throw JsonError("", json.Line(), reason);
}

// While one is there, this thread passes over members that a struct doesn't have: for texts that also serve newer versions.
class PassOverUnknown {
 public:
  PassOverUnknown() { ++s_count; }
  ~PassOverUnknown() { --s_count; }
  PassOverUnknown(const PassOverUnknown&) = delete;
  PassOverUnknown& operator=(const PassOverUnknown&) = delete;
  static bool IsOn() { return s_count > 0; }

 private:
  static inline thread_local int s_count = 0;
};

struct AnyVisitor {
  template <class T>
  void operator()(std::string_view, T&) const {}
};
template <class T>
concept HasFields = requires(T& t) {
  T::Fields(t, AnyVisitor{});
};

void FromJson(const Json& json, bool& out, FieldLinks* = nullptr);
void FromJson(const Json& json, std::string& out, FieldLinks* = nullptr);
void FromJson(const Json& json, Vec2& out, FieldLinks* = nullptr);   // [x, y]
void FromJson(const Json& json, Vec3& out, FieldLinks* = nullptr);   // [x, y] or [x, y, z]
void FromJson(const Json& json, Color& out, FieldLinks* = nullptr);  // "#27406B" or "#27406BCC"
void FromJson(const Json& json, Rect& out, FieldLinks* = nullptr);   // [x, y, width, height]
void FromJson(const Json& json, Json& out, FieldLinks* = nullptr);
Json ToJson(bool value);
Json ToJson(const std::string& value);
Json ToJson(Vec2 value);
Json ToJson(Vec3 value);
Json ToJson(Color value);
Json ToJson(Rect value);
Json ToJson(const Json& value);

// An enum is written by the names of its values where it has them, from 0 on:
//   constexpr auto EnumNames(Blend) { return std::array{"Normal", "Add"}; }
template <class T>
concept HasEnumNames = requires(T t) {
  EnumNames(t);
};
int IndexFromJson(const Json& json, std::span<const char* const> names);

template <class T>
requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) void FromJson(const Json& json, T& out,
                                                                     FieldLinks* = nullptr) {
  if constexpr (HasEnumNames<T>) {
    out = T(IndexFromJson(json, EnumNames(T())));
  } else if constexpr (std::is_enum_v<T>) {
    std::underlying_type_t<T> number{};
    FromJson(json, number);
    out = T(number);
  } else if constexpr (std::is_integral_v<T>) {
    if (!json.IsInt()) FailField(json, "a whole number was expected");
    int64_t number = json.AsInt();
    if (sizeof(T) < 8 && (number < int64_t(std::numeric_limits<T>::min()) ||
                          number > int64_t(std::numeric_limits<T>::max()))) {
      FailField(json, "the number " + std::to_string(number) + " is out of range");
    }
    out = T(number);
  } else {
    if (!json.IsNumber()) FailField(json, "a number was expected");
    out = T(json.AsDouble());
  }
}
template <class T>
requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) Json ToJson(T value) {
  if constexpr (HasEnumNames<T>)
    return EnumNames(value)[size_t(value)];
  else if constexpr (std::is_floating_point_v<T>)
    return double(value);
  else
    return int64_t(value);
}

// Declared first, so that each finds the others.
template <class T>
void FromJson(const Json& json, std::vector<T>& out, FieldLinks* links = nullptr);
template <class K, class T>
void FromJson(const Json& json, std::map<K, T>& out, FieldLinks* links = nullptr);
template <HasFields T>
void FromJson(const Json& json, T& out, FieldLinks* links = nullptr);
template <class T>
Json ToJson(const std::vector<T>& value);
template <class K, class T>
Json ToJson(const std::map<K, T>& value);
template <HasFields T>
Json ToJson(const T& value);

template <class T>
void FromJson(const Json& json, std::vector<T>& out, FieldLinks* links) {
  if (!json.IsArray()) FailField(json, "a list was expected");
  out.clear();
  out.resize(json.Items().size());
  for (size_t i = 0; i < out.size(); ++i) {
    if constexpr (std::is_same_v<T, bool>) {
      bool item = false;
      FromJson(json.Items()[i], item, links);
      out[i] = item;
    } else {
      FromJson(json.Items()[i], out[i], links);
    }
  }
}

template <class K, class T>
void FromJson(const Json& json, std::map<K, T>& out, FieldLinks* links) {
  if (!json.IsObject()) FailField(json, "an object was expected");
  out.clear();
  for (const auto& [key, value] : json.Members()) {
    T item{};
    FromJson(value, item, links);
    if constexpr (std::is_integral_v<K>) {
      size_t used = 0;
      K number = K();
      try {
        number = K(std::stoll(key, &used));
      } catch (const std::exception&) {}
      if (used == 0 || used != key.size()) FailField(value, "the key \"" + key + "\" is no number");
      out.emplace(number, std::move(item));
    } else {
      out.emplace(key, std::move(item));
    }
  }
}

template <HasFields T>
void FromJson(const Json& json, T& out, FieldLinks* links) {
  if (!json.IsObject()) FailField(json, "an object was expected");
  size_t known = 0;
  T::Fields(out, [&](std::string_view name, auto& member) {
    const Json* value = json.Find(name);
    if (!value) return;
    ++known;
    try {
      FromJson(*value, member, links);
    } catch (const JsonError& e) {
      if (e.reason.starts_with('"')) throw;  // the innermost member is named already
      throw JsonError("", e.line, "\"" + std::string(name) + "\": " + e.reason);
    }
  });
  if (known == json.Members().size() || PassOverUnknown::IsOn()) return;
  for (const auto& [key, value] : json.Members()) {
    bool found = false;
    T::Fields(out, [&, k = std::string_view(key)](std::string_view name, auto&) { found |= name == k; });
    if (!found) FailField(value, "\"" + key + "\" is not known here, or stands twice");
  }
}

template <class T>
Json ToJson(const std::vector<T>& value) {
  Json::Array items;
  for (const auto& item : value) items.push_back(ToJson(item));
  return items;
}

template <class K, class T>
Json ToJson(const std::map<K, T>& value) {
  Json::Object members;
  for (const auto& [key, item] : value) {
    if constexpr (std::is_integral_v<K>)
      members.emplace_back(std::to_string(key), ToJson(item));
    else
      members.emplace_back(key, ToJson(item));
  }
  return members;
}

template <HasFields T>
Json ToJson(const T& value) {
  Json::Object members;
  T::Fields(value,
            [&](std::string_view name, const auto& member) { members.emplace_back(name, ToJson(member)); });
  return members;
}

}  // namespace engine
