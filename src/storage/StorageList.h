#pragma once
// A stored list of values or records. Its elements are read in place; every change goes through the list, and
// a change inside one of its records stores the list as well.
#include <stdexcept>

#include "engine/base/Handler.h"
#include "storage/Member.h"

namespace storage {

enum class ObservableListChangeType { Add, Remove, Clear, ItemModify };

template <class T>
class StorageList : public MemberBase {
 public:
  using Item = Held<T>;  // T, or std::shared_ptr<T> of a record
  using Element =
      std::conditional_t<!Scalar<T>, T&, std::conditional_t<std::is_same_v<T, std::string>, const T&, T>>;

  using MemberBase::MemberBase;
  ~StorageList() override { UnlinkAll(); }

  int Count() const { return int(List().size()); }
  bool IsEmpty() const { return List().empty(); }
  Element operator[](int index) const { return Open(List()[Checked(index, 0)]); }
  const std::vector<Item>& List() const { return Touch(), m_items; }
  int IndexOf(const T& item) const {  // -1 when it isn't there; records are the same only if they are one
    for (size_t i = 0; i < List().size(); ++i) {
      if constexpr (Scalar<T>) {
        if (m_items[i] == item) return int(i);
      } else {
        if (m_items[i].get() == &item) return int(i);
      }
    }
    return -1;
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }

  void Add(Item item) { Insert(Count(), std::move(item)); }
  T& Add()  // a new record at the end, to be filled
      requires(!Scalar<T>) {
    auto record = std::make_shared<T>();
    return Add(record), *record;
  }
  void Insert(int index, Item item) {
    size_t at = Checked(index, 1);
    m_items.insert(m_items.begin() + at, item);
    Link(item);
    Changed(ObservableListChangeType::Add, index, item);
  }
  void Set(int index, Item item) {  // listeners hear of the old one while it is still there, then of the new
    Item old = List()[Checked(index, 0)];
    Changed(ObservableListChangeType::Remove, index, old);
    Unlink(old);
    m_items.at(size_t(index)) = item;
    Link(item);
    Changed(ObservableListChangeType::Add, index, item);
  }
  bool Remove(const T& item) {  // the first such element
    int index = IndexOf(item);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
  }
  void RemoveAt(int index) {
    Item item = List()[Checked(index, 0)];
    m_items.erase(m_items.begin() + index);
    Unlink(item);
    Changed(ObservableListChangeType::Remove, index, item);
  }
  void Clear() {
    if (IsEmpty()) return;
    UnlinkAll();
    m_items.clear();
    Changed(ObservableListChangeType::Clear, -1, Item{});
  }

  // Walks values, or records as T&.
  class Iterator {
   public:
    using Inner = typename std::vector<Item>::const_iterator;
    explicit Iterator(Inner at) : m_at(at) {}
    Element operator*() const { return Open(*m_at); }
    Iterator& operator++() { return ++m_at, *this; }
    bool operator==(const Iterator&) const = default;

   private:
    Inner m_at;
  };
  Iterator begin() const { return Iterator(List().begin()); }
  Iterator end() const { return Iterator(List().end()); }

  void OnChanged() override { Changed(ObservableListChangeType::ItemModify, -1, Item{}); }
  engine::HandlerList<ObservableListChangeType, int, Item> OnListItemChanged;  // the change, index and item

 protected:
  void PutAs(int tag, std::string& out, Form form) const override {
    for (const Item& item : List()) PutHeld<T>(out, tag, item, form);
  }
  void TakeFrom(const WireField& field, Form) override { Append(TakeHeld<T>(field)); }
  void Reset(Form) override { UnlinkAll(), m_items.clear(); }
  void Announce() override {
    Changed(ObservableListChangeType::Clear, -1, Item{});
    for (size_t i = 0; i < m_items.size() && !OnListItemChanged.IsEmpty(); ++i) {
      OnListItemChanged.Notify(name, ObservableListChangeType::Add, int(i), m_items[i]);
    }
  }
  engine::Json ToJson() const override {
    if (IsEmpty()) return {};
    engine::Json json{engine::Json::Array()};
    for (const Item& item : m_items) json.Append(HeldToJson<T>(item));
    return json;
  }
  void FromJson(const engine::Json& json) override {
    for (const engine::Json& item : json.Items()) Append(HeldFromJson<T>(item));
  }

 private:
  static Element Open(const Item& item) {
    if constexpr (Scalar<T>) {
      return item;
    } else {
      return *item;
    }
  }
  size_t Checked(int index, size_t beyond) const {
    if (index < 0 || size_t(index) >= List().size() + beyond) {
      throw std::out_of_range(std::string(name) + " has no element " + std::to_string(index));
    }
    return size_t(index);
  }
  void Changed(ObservableListChangeType change, int index, Item item) {
    Save();
    if (!OnListItemChanged.IsEmpty()) OnListItemChanged.Notify(name, change, index, std::move(item));
  }
  void Append(Item item) { Link(item), m_items.push_back(std::move(item)); }
  void Link(const Item& item) {
    if constexpr (!Scalar<T>) item->SetObservableChangeProxy(this);
  }
  void Unlink(const Item& item) {
    if constexpr (!Scalar<T>) item->Unlink(this);
  }
  void UnlinkAll() {
    for (const Item& item : m_items) Unlink(item);
  }
  std::vector<Item> m_items;
};

// Compiled once, in StorageList.cpp.
extern template class StorageList<int>;
extern template class StorageList<float>;
extern template class StorageList<std::string>;

}  // namespace storage
