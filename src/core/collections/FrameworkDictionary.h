#pragma once
// The game doesn't use this yet.
// Maps whose entries can also be reached by their place.
#include <algorithm>
#include <stdexcept>
#include <unordered_map>
#include <vector>

namespace core {

// In the order in which the keys were added.
template <class TKey, class TValue>
class FrameworkDictionary {
 public:
  virtual ~FrameworkDictionary() = default;

  const std::vector<TKey>& Keys() const { return m_keys; }
  int Count() const { return int(m_keys.size()); }
  const TKey& GetKey(int index) const { return m_keys.at(size_t(index)); }
  TValue& GetValueByIndex(int index) { return m_values.at(GetKey(index)); }
  void SetValue(int index, TValue item) { GetValueByIndex(index) = std::move(item); }

  TValue& Get(const TKey& key) { return m_values.at(key); }  // throws std::out_of_range when there is none
  void Set(const TKey& key, TValue item) {                   // adds the key or keeps its place
    if (TValue* value = TryGetValue(key)) {
      *value = std::move(item);
    } else {
      Add(key, std::move(item));
    }
  }
  TValue* TryGetValue(const TKey& key) {  // null when there is none
    auto found = m_values.find(key);
    return found == m_values.end() ? nullptr : &found->second;
  }
  bool ContainsKey(const TKey& key) const { return m_values.contains(key); }

  void Add(const TKey& key, TValue item) {
    if (!m_values.emplace(key, std::move(item)).second)
      throw std::invalid_argument("the key is there already");
    m_keys.insert(PlaceFor(key), key);
  }
  bool Remove(const TKey& key) {
    if (m_values.erase(key) == 0) return false;
    m_keys.erase(std::find(m_keys.begin(), m_keys.end(), key));
    return true;
  }
  void Clear() {
    m_keys.clear();
    m_values.clear();
  }

 protected:
  virtual typename std::vector<TKey>::iterator PlaceFor(const TKey&) { return m_keys.end(); }
  std::vector<TKey> m_keys;

 private:
  std::unordered_map<TKey, TValue> m_values;
};

// In ascending order of the keys.
template <class TKey, class TValue>
class FrameworkSortedDictionary : public FrameworkDictionary<TKey, TValue> {
 protected:
  typename std::vector<TKey>::iterator PlaceFor(const TKey& key) override {
    return std::lower_bound(this->m_keys.begin(), this->m_keys.end(), key);
  }
};

}  // namespace core
