#pragma once
// A stored dictionary from a value to values or records, in the order in which the keys were added.
#include <stdexcept>

#include "engine/base/Handler.h"
#include "storage/Member.h"

namespace storage {

enum class ObservableDictionaryChangeType { Add, Remove, ItemModify };

template <Scalar K, class V>
class StorageDictionary : public MemberBase {
 public:
  using Item = Held<V>;  // V, or std::shared_ptr<V> of a record
  using Pairs = std::vector<std::pair<K, Item>>;

  using MemberBase::MemberBase;
  ~StorageDictionary() override { UnlinkAll(); }

  int Count() const { return int(Dict().size()); }
  bool ContainsKey(const K& key) const { return At(key) != Dict().end(); }
  // The value, or null. Change a plain value through Set.
  auto Find(const K& key) const {
    auto at = At(key);
    if constexpr (Scalar<V>) {
      return at == m_pairs.end() ? nullptr : &at->second;
    } else {
      return at == m_pairs.end() ? nullptr : at->second.get();
    }
  }
  auto& operator[](const K& key) const {  // throws when there is none
    if (auto* value = Find(key)) return *value;
    throw std::out_of_range(std::string(name) + " has no such key");
  }
  V Get(const K& key, V fallback = {}) const requires Scalar<V> {
    const V* value = Find(key);
    return value ? *value : fallback;
  }
  const Pairs& Dict() const { return Touch(), m_pairs; }
  auto begin() const { return Dict().begin(); }
  auto end() const { return Dict().end(); }

  void Add(const K& key, Item value) {  // throws when the key is there already
    if (!TryAdd(key, std::move(value))) throw std::invalid_argument(std::string(name) + " has that key");
  }
  V& Add(const K& key)  // a new record, to be filled
      requires(!Scalar<V>) {
    auto record = std::make_shared<V>();
    return Add(key, record), *record;
  }
  bool TryAdd(const K& key, Item value) {
    if (ContainsKey(key)) return false;
    Append(key, value);
    Changed(ObservableDictionaryChangeType::Add, key, std::move(value));
    return true;
  }
  void Set(const K& key, Item value) {  // listeners hear of the old value while it is still there
    if (ContainsKey(key)) {
      Changed(ObservableDictionaryChangeType::Remove, key, At(key)->second);
    }
    Append(key, value);
    Changed(ObservableDictionaryChangeType::Add, key, std::move(value));
  }
  bool Remove(const K& key) {
    auto at = At(key);
    if (at == m_pairs.end()) return false;
    Item old = at->second;
    m_pairs.erase(at);
    Unlink(old);
    Changed(ObservableDictionaryChangeType::Remove, key, std::move(old));
    return true;
  }
  void Clear() {  // listeners hear of each pair while all are still there
    if (Dict().empty()) return;
    const Pairs all = m_pairs;
    for (const auto& [key, value] : all) Changed(ObservableDictionaryChangeType::Remove, key, value);
    Reset(Form::Stored);
    Save();  // a listener may have had the pairs written meanwhile
  }

  void OnChanged() override { Changed(ObservableDictionaryChangeType::ItemModify, K{}, Item{}); }
  engine::HandlerList<ObservableDictionaryChangeType, K, Item> OnDictionaryItemChanged;

 protected:
  void PutAs(int tag, std::string& out, Form form) const override {
    for (const auto& [key, value] : Dict()) {
      std::string entry;
      Put(entry, 1, key);
      PutHeld<V>(entry, 2, value, form);
      PutBytes(out, tag, entry);
    }
  }
  void TakeFrom(const WireField& field, Form) override {
    K key{};
    Item value{};
    WireReader reader(ToText(field));
    for (WireField part; reader.Next(part);) {
      if (part.tag == 1) Take(part, key);
      if (part.tag == 2) value = TakeHeld<V>(part);
    }
    if constexpr (!Scalar<V>) {
      if (!value) value = std::make_shared<V>();
    }
    Append(key, std::move(value));
  }
  void Reset(Form form) override {
    UnlinkAll();
    Pairs before = std::exchange(m_pairs, {});
    if (form == Form::Cloud && !OnDictionaryItemChanged.IsEmpty()) m_replaced = std::move(before);
  }
  void Announce() override {
    Save();
    for (const auto& [key, value] : std::exchange(m_replaced, {})) {
      OnDictionaryItemChanged.Notify(name, ObservableDictionaryChangeType::Remove, key, value);
    }
    for (size_t i = 0; i < m_pairs.size() && !OnDictionaryItemChanged.IsEmpty(); ++i) {
      auto [key, value] = m_pairs[i];
      OnDictionaryItemChanged.Notify(name, ObservableDictionaryChangeType::Add, key, value);
    }
  }
  engine::Json ToJson() const override {
    engine::Json json;
    for (const auto& [key, value] : Dict()) json.Set(KeyText(key), HeldToJson<V>(value));
    return json;
  }
  void FromJson(const engine::Json& json) override {
    for (const auto& [text, value] : json.Members()) {
      if constexpr (std::is_same_v<K, std::string>) {
        Append(text, HeldFromJson<V>(value));
      } else {
        Append(K(std::stoll(text)), HeldFromJson<V>(value));
      }
    }
  }

 private:
  static std::string KeyText(const K& key) {
    if constexpr (std::is_same_v<K, std::string>) {
      return key;
    } else {
      return std::to_string(int64_t(key));
    }
  }
  // There are seldom more than some dozen pairs, so they are simply walked.
  typename Pairs::iterator At(const K& key) const {
    auto& pairs = const_cast<Pairs&>(Dict());
    auto at = pairs.begin();
    while (at != pairs.end() && at->first != key) ++at;
    return at;
  }
  void Changed(ObservableDictionaryChangeType change, const K& key, Item value) {
    Save();
    if (!OnDictionaryItemChanged.IsEmpty()) {
      OnDictionaryItemChanged.Notify(name, change, key, std::move(value));
    }
  }
  void Append(const K& key, Item value) {  // or in place of the old value
    if constexpr (!Scalar<V>) value->SetObservableChangeProxy(this);
    if (auto at = At(key); at != m_pairs.end()) {
      if (at->second != value) Unlink(at->second);
      at->second = std::move(value);
    } else {
      m_pairs.emplace_back(key, std::move(value));
    }
  }
  void Unlink(const Item& value) {
    if constexpr (!Scalar<V>) value->Unlink(this);
  }
  void UnlinkAll() {
    for (const auto& [key, value] : m_pairs) Unlink(value);
  }
  Pairs m_pairs;
  Pairs m_replaced;  // by those from the cloud; listeners hear of it once all is in place
};

// Compiled once, in StorageDictionary.cpp.
extern template class StorageDictionary<int, int>;

}  // namespace storage
