#pragma once
// The game doesn't use this yet: engine/base/Json.h reads and writes its files.
// Lists and maps in the JSON form of the stored files.
#include <map>
#include <vector>

#include "engine/base/Fields.h"

namespace core {

// {"datas": [...]}
template <class T>
struct JsonWrapper {
  std::vector<T> datas;
  FIELDS(datas)
};

// {"keys": [...], "values": [...]}
template <class TK, class TV>
struct JsonSerialization {
  std::vector<TK> keys;
  std::vector<TV> values;
  FIELDS(keys, values)

  JsonSerialization() = default;
  explicit JsonSerialization(const std::map<TK, TV>& datas) {
    for (const auto& [key, value] : datas) keys.push_back(key), values.push_back(value);
  }
  std::map<TK, TV> ToDic() const {  // what has no partner is dropped; of two equal keys the last counts
    std::map<TK, TV> datas;
    for (size_t i = 0; i < keys.size() && i < values.size(); ++i) datas[keys[i]] = values[i];
    return datas;
  }
};

}  // namespace core
