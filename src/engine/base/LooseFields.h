#pragma once
// Structs with FIELDS from what others have written: a server, or another version of the game. A number may come as
// a text and a text as a number; what is missing or can't be understood leaves its member as it is, and what the
// struct doesn't have is skipped. Texts are cut to what a player could have written.
//
//   const auto team = engine::ReadLoosely<M3UnionItem>(answer.data);
#include "engine/base/JsonFields.h"

namespace engine {

void ReadLoosely(const Json& json, bool& out);
void ReadLoosely(const Json& json, std::string& out);
inline void ReadLoosely(const Json& json, Json& out) { out = json; }
bool ReadLoosely(const Json& json, int64_t& out);

// At most so many bytes, and no letter in part.
std::string CutText(std::string text, size_t bytes);

template <class T>
requires std::is_arithmetic_v<T> || std::is_enum_v<T>
void ReadLoosely(const Json& json, T& out) {
  if constexpr (std::is_floating_point_v<T>) {
    out = T(json.AsDouble(double(out)));
  } else {
    int64_t number = 0;
    if (ReadLoosely(json, number) && number >= std::numeric_limits<int>::min() &&
        number <= std::numeric_limits<int>::max()) {
      out = T(number);
    }
  }
}
template <class T>
void ReadLoosely(const Json& json, std::vector<T>& out);
template <HasFields T>
void ReadLoosely(const Json& json, T& out) {
  if (!json.IsObject()) return;
  T::Fields(out, [&](std::string_view name, auto& member) {
    if (const Json* value = json.Find(name)) ReadLoosely(*value, member);
  });
}
template <class T>
void ReadLoosely(const Json& json, std::vector<T>& out) {
  if (!json.IsArray()) return;
  out.clear();
  for (const Json& item : json.Items()) ReadLoosely(item, out.emplace_back());
}

template <class T>
T ReadLoosely(const Json& json) {
  T value{};
  ReadLoosely(json, value);
  return value;
}

}  // namespace engine
