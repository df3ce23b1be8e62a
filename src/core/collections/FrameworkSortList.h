#pragma once
// The game doesn't use this yet.
// Items in ascending order of a number that they carry; several may have the same.
#include <algorithm>
#include <memory>
#include <vector>

namespace core {

struct FrameworkSortListData {
  int mKey = 0;
};

template <class T>
class FrameworkSortList {
 public:
  using Item = std::shared_ptr<T>;

  int Count() const { return int(m_array.size()); }
  const Item& operator[](int index) const { return m_array.at(size_t(index)); }

  Item QuickFind(int key) const {  // null when there is none
    int index = 0;
    return QuickFind(key, index);
  }
  Item QuickFind(int key, int& index) const {
    auto at = PlaceFor(key);
    bool isThere = at != m_array.end() && (*at)->mKey == key;
    index = isThere ? int(at - m_array.begin()) : -1;
    return isThere ? *at : nullptr;
  }
  void Add(Item value) {  // before those of the same key
    if (value) m_array.insert(PlaceFor(value->mKey), std::move(value));
  }
  bool RemoveByKey(int key) {
    int index = 0;
    return QuickFind(key, index) && RemoveAt(index);
  }
  bool RemoveAt(int index) {  // false when there is no such place
    if (index < 0 || index >= Count()) return false;
    m_array.erase(m_array.begin() + index);
    return true;
  }
  bool Remove(const Item& value) { return std::erase(m_array, value) > 0; }
  void Clear() { m_array.clear(); }

 private:
  auto PlaceFor(int key) const {
    return std::lower_bound(m_array.begin(), m_array.end(), key,
                            [](const Item& item, int k) { return item->mKey < k; });
  }
  std::vector<Item> m_array;
};

}  // namespace core
