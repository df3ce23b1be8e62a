/*
 * Turns plain structs into wire messages and back. ToWire walks T::Fields and hands each member to
 * PutMember with its running number; ReadWire walks the incoming fields and passes each to the
 * member of that number through TakeMember. Nested values lead back into ToWire and ReadWire.
 * PutMember and TakeMember choose their branch by the same type tests, and a change to one branch
 * needs its counterpart changed too.
 */
#pragma once
// Structs with FIELDS as protobuf messages: the first member is field 1, and so on. Lists are repeated fields,
// maps lists of pairs, and a list or map inside a map stands in a message of its own.
//
//   std::string bytes = ToWire(strategy);
//   auto strategy = FromWire<DifficultyStrategy>(bytes);      // throws WireError
#include <map>
#include <vector>

#include "engine/base/JsonFields.h"
#include "storage/Wire.h"

namespace storage {

template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};
template <class T>
struct IsMap : std::false_type {};
template <class K, class T>
struct IsMap<std::map<K, T>> : std::true_type {};

template <class T>
void PutMember(std::string& out, int tag, const T& value);
template <class T>
void TakeMember(const WireField& field, T& value);

template <class T>
std::string ToWire(const T& value) {
  std::string out;
  if constexpr (engine::HasFields<T>) {
    int tag = 0;
    // Numbers come from the place in T::Fields, so a new member goes last: put in between, it
    // would shift those after it, and bytes written earlier would be read into the wrong members.
    T::Fields(value, [&](std::string_view, const auto& member) { PutMember(out, ++tag, member); });
  } else {
    PutMember(out, 1, value);
  }
  return out;
}

template <class T>
void ReadWire(std::string_view message, T& value) {
  WireField field;
  for (WireReader reader(message); reader.Next(field);) {
    if constexpr (engine::HasFields<T>) {
      int tag = 0;
      T::Fields(value, [&](std::string_view, auto& member) {
        // A number that no member has is passed over, and a member whose field doesn't come keeps
        // the value it had.
        if (++tag == field.tag) TakeMember(field, member);
      });
    } else if (field.tag == 1) {
      TakeMember(field, value);
    }
  }
}
template <class T>
T FromWire(std::string_view message) {
  T value{};
  ReadWire(message, value);
  return value;
}

template <class T>
void PutMember(std::string& out, int tag, const T& value) {
  if constexpr (Scalar<T>) {
    Put(out, tag, value);
  } else if constexpr (IsList<T>::value) {
    for (const auto& item : value) PutMember(out, tag, item);
  } else if constexpr (IsMap<T>::value) {
    for (const auto& [key, item] : value) {
      std::string pair;
      PutMember(pair, 1, key);
      if constexpr (Scalar<std::remove_cvref_t<decltype(item)>>) {
        PutMember(pair, 2, item);
      } else {
        // A list {5, 6} under key 3 becomes the pair {1: 3, 2: {1: 5, 1: 6}}.
        PutBytes(pair, 2, ToWire(item));
      }
      PutBytes(out, tag, pair);
    }
  } else {
    PutBytes(out, tag, ToWire(value));
  }
}

template <class T>
void TakeMember(const WireField& field, T& value) {
  if constexpr (Scalar<T>) {
    Take(field, value);
  } else if constexpr (IsList<T>::value) {
    if constexpr (Scalar<typename T::value_type>) {
      TakeItems(field, value);
    } else {
      TakeMember(field, value.emplace_back());
    }
  } else if constexpr (IsMap<T>::value) {
    typename T::key_type key{};
    typename T::mapped_type item{};
    WireField part;
    for (WireReader reader(ToText(field)); reader.Next(part);) {
      if (part.tag == 1) Take(part, key);
      if (part.tag != 2) continue;
      if constexpr (Scalar<typename T::mapped_type>) {
        Take(part, item);
      } else {
        ReadWire(ToText(part), item);
      }
    }
    // Entered after the loop, as key and item may come in either order. A repeated key keeps the
    // last item.
    value[key] = std::move(item);
  } else {
    ReadWire(ToText(field), value);
  }
}

}  // namespace storage
