#pragma once
// The game doesn't use this yet.
// Values in groups, each in the order in which they came. A group is there for as long as it has values.
#include <algorithm>
#include <limits>
#include <map>
#include <type_traits>
#include <vector>

#include "engine/scene/Object.h"

namespace core {

template <class TType, class TValue>
class CommonCounter {
 public:
  // The values that a group holds at most; only enforced by AddValue's autoDestory.
  void SetMaxCount(int maxCount) { m_maxCount = maxCount; }

  // How many the group has then. A value that is there already is added only without autoDelRepeat. With
  // autoDestory a scene object for which a full group has no room is destroyed; anything else is added all
  // the same.
  int AddValue(const TType& type, TValue value, bool autoDestory = false, bool autoDelRepeat = true) {
    if (IsNull(value)) return 0;
    std::vector<TValue>& list = m_pool[type];
    if (autoDelRepeat && std::find(list.begin(), list.end(), value) != list.end()) return int(list.size());
    if constexpr (requires { value->Destroy(); }) {
      if (autoDestory && int(list.size()) >= m_maxCount) {
        value->Destroy();
        return int(list.size());
      }
    }
    list.push_back(std::move(value));
    return int(list.size());
  }

  const std::vector<TValue>* GetList(const TType& type) const {  // null when there is none
    auto found = m_pool.find(type);
    return found == m_pool.end() ? nullptr : &found->second;
  }
  std::vector<TType> GetAllTypes() const {
    std::vector<TType> types;
    for (const auto& [type, list] : m_pool) types.push_back(type);
    return types;
  }
  int GetTypeCount(const TType& type) const {
    auto* list = GetList(type);
    return list ? int(list->size()) : 0;
  }
  int GetTotalCount() const {
    int count = 0;
    for (const auto& [type, list] : m_pool) count += int(list.size());
    return count;
  }

  TValue PopupValue(const TType& type) {  // takes the latest; the empty value when there is none
    auto found = m_pool.find(type);
    if (found == m_pool.end()) return {};
    TValue value = std::move(found->second.back());
    found->second.pop_back();
    if (found->second.empty()) m_pool.erase(found);
    return value;
  }
  int RemoveValue(const TType& type, const TValue& value) {  // the first that is equal; how many are left
    auto found = m_pool.find(type);
    if (found == m_pool.end() || IsNull(value)) return 0;
    auto at = std::find(found->second.begin(), found->second.end(), value);
    if (at != found->second.end()) found->second.erase(at);
    int left = int(found->second.size());
    if (left == 0) m_pool.erase(found);
    return left;
  }
  void RemoveType(const TType& type) { m_pool.erase(type); }

 private:
  static bool IsNull(const TValue& value) {
    if constexpr (requires { value == nullptr; }) return value == nullptr;
    return false;
  }
  std::map<TType, std::vector<TValue>> m_pool;
  int m_maxCount = std::numeric_limits<int>::max();
};

}  // namespace core
