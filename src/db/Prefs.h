#pragma once
// Small values of the player, each under one key of the preferences. A store declares them as members, which
// read and assign like plain values, and reach the disk with all else that changed: see
// storage/StorageManager.h.
//
//   struct MissionDB : PrefsDB {
//     Pref<int> NextNoviceBlockTaskID{this, "NextNoviceBlockTaskID", 1};
//     PrefList<int> Finished{this, "Finished"};
//   };
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_set>
#include <vector>

#include "core/BitsArray.h"

namespace db {

class PrefsDataBase;
class RowsBase;
template <class T>
class Pref;

// What declares values and rows (see Rows.h).
class PrefsDB {
 public:
  static const std::vector<PrefsDB*>& All();  // every store there is, in the order in which they were made
  virtual ~PrefsDB();
  PrefsDB(const PrefsDB&) = delete;
  PrefsDB& operator=(const PrefsDB&) = delete;

  virtual void OnLoaded() {}  // once, at start: the rows are there, and older data can move into them
  virtual void ResetData() { ResetAllBut({}); }  // the player begins anew

  const std::vector<PrefsDataBase*>& Values() const { return m_values; }
  const std::vector<RowsBase*>& Tables() const { return m_tables; }
  void DeleteAllRegisteredKeys();
  void ConfirmMoves();  // the rows into which older data moved will be written

 protected:
  PrefsDB();
  // By OnLoaded, after such a move: `flag` becomes 1 once that is confirmed. Until then every start moves it.
  void Moved(Pref<int>& flag);
  // Values and rows back to their start. Only UserBaseDB keeps something for the next player: User::ResetLocalUserDatas
  // has reset the values of all other stores before.
  void ResetAllBut(const std::vector<PrefsDataBase*>& kept);

 private:
  friend class PrefsDataBase;
  friend class RowsBase;
  std::vector<PrefsDataBase*> m_values;
  std::unordered_set<std::string_view> m_keys;
  std::vector<RowsBase*> m_tables;
  std::vector<Pref<int>*> m_moves;
};

class PrefsDataBase {
 public:
  // Something was written since the file of the preferences was last saved.
  static inline bool IsSave = false;
  static void SaveWhenDue(double now);  // in every frame: saves it every two seconds

  PrefsDataBase(const PrefsDataBase&) = delete;
  PrefsDataBase& operator=(const PrefsDataBase&) = delete;
  virtual ~PrefsDataBase() = default;
  virtual void Reset() = 0;  // to its start
  virtual void Save() = 0;   // writes it again, changed or not
  const char* const Key;

 protected:
  PrefsDataBase(PrefsDB* store, const char* key);  // throws when the store has that key already
};

namespace detail {
// The preferences hold int, float and text; 64-bit numbers are kept as text.
void Load(const char* key, int& value);  // stores the start when there is nothing
void Load(const char* key, float& value);
void Load(const char* key, std::string& value);
void Load(const char* key, int64_t& value);
void Store(const char* key, int value);
void Store(const char* key, float value);
void Store(const char* key, const std::string& value);
void Store(const char* key, int64_t value);
void LoadList(const char* key, std::vector<int>& list);
void LoadList(const char* key, std::vector<float>& list);
void LoadList(const char* key, std::vector<double>& list);
void StoreList(const char* key, const std::vector<int>& list);
void StoreList(const char* key, const std::vector<float>& list);
void StoreList(const char* key, const std::vector<double>& list);
void LoadBits(const char* key, core::BitsArray& bits);
void StoreBits(const char* key, const core::BitsArray& bits);
}  // namespace detail

// T is int, bool, float, int64_t, an enumeration or std::string.
template <class T>
class Pref : public PrefsDataBase {
 public:
  // `written` is called after every assignment.
  Pref(PrefsDB* store, const char* key, T start = {},
       void (*written)(const T& before, const T& now) = nullptr)
      : PrefsDataBase(store, key), m_start(start), m_value(std::move(start)), m_written(written) {
    Stored stored = Stored(m_value);
    detail::Load(key, stored);
    m_value = T(stored);
  }

  const T& Get() const { return m_value; }
  operator const T&() const { return m_value; }
  const T* operator->() const { return &m_value; }
  Pref& operator=(T value) {
    std::swap(m_value, value);
    Save();
    if (m_written) m_written(value, m_value);
    return *this;
  }
  Pref& operator=(const Pref& other) { return *this = other.m_value; }
  Pref& operator+=(const T& more) { return *this = T(m_value + more); }
  Pref& operator-=(const T& less) { return *this = T(m_value - less); }
  Pref& operator++() { return *this += T(1); }
  Pref& operator--() { return *this -= T(1); }
  friend bool operator==(const Pref& a, std::string_view b)  // numbers compare by themselves
      requires std::is_same_v<T, std::string> {
    return a.m_value == b;
  }
  void Reset() override { *this = m_start; }
  void Save() override { detail::Store(Key, Stored(m_value)); }

 private:
  using Stored = std::conditional_t<std::is_same_v<T, bool> || std::is_enum_v<T>, int, T>;
  const T m_start;
  T m_value;
  void (*const m_written)(const T&, const T&);
};

// A first time: true until it is set to false, and then false for good.
class PrefOnce : public Pref<int> {
 public:
  PrefOnce(PrefsDB* store, const char* key) : Pref(store, key, 0) {}
  operator bool() const { return Get() == 0; }
  PrefOnce& operator=(bool value) {
    if (!value) Pref::operator=(1);
    return *this;
  }
};

// False until it is set to true, and then true for good.
class PrefLatch : public Pref<bool> {
 public:
  using Pref::Pref;
  PrefLatch& operator=(bool value) { return Pref::operator=(value || Get()), *this; }
};

// A flag that is true at the start, kept as its opposite.
class PrefNot : public Pref<int> {
 public:
  PrefNot(PrefsDB* store, const char* key, int start = 0) : Pref(store, key, start) {}
  operator bool() const { return Get() == 0; }
  PrefNot& operator=(bool value) { return Pref::operator=(value ? 0 : 1), *this; }
};

// One switch of a number that holds several.
class PrefBit {
 public:
  PrefBit(Pref<int>& flags, int bit, bool staysOn = false)
      : m_flags(flags), m_mask(1 << bit), m_staysOn(staysOn) {}
  PrefBit(const PrefBit&) = delete;
  operator bool() const { return m_flags & m_mask; }
  PrefBit& operator=(bool value) {
    m_flags = value || (m_staysOn && *this) ? m_flags | m_mask : m_flags & ~m_mask;
    return *this;
  }

 private:
  Pref<int>& m_flags;
  const int m_mask;
  const bool m_staysOn;
};

template <class T>
class PrefList : public PrefsDataBase {
 public:
  PrefList(PrefsDB* store, const char* key) : PrefsDataBase(store, key) { detail::LoadList(key, m_list); }
  const std::vector<T>& Get() const { return m_list; }
  operator const std::vector<T>&() const { return m_list; }
  const std::vector<T>* operator->() const { return &m_list; }
  T operator[](size_t index) const { return m_list.at(index); }
  auto begin() const { return m_list.begin(); }
  auto end() const { return m_list.end(); }
  PrefList& operator=(std::vector<T> list) {
    m_list = std::move(list);
    Save();
    return *this;
  }
  void Add(T value, size_t most = 0) {  // the first ones go when there are more than `most`
    m_list.push_back(value);
    if (most > 0 && m_list.size() > most) m_list.erase(m_list.begin(), m_list.end() - ptrdiff_t(most));
    Save();
  }
  void Set(size_t index, T value) { m_list.at(index) = value, Save(); }
  void Clear() { *this = std::vector<T>(); }
  void Reset() override { Clear(); }
  void Save() override { detail::StoreList(Key, m_list); }

 private:
  std::vector<T> m_list;
};

class PrefBits : public PrefsDataBase {
 public:
  PrefBits(PrefsDB* store, const char* key, int words = 1)
      : PrefsDataBase(store, key), m_words(words), m_bits(0, words) {
    detail::LoadBits(key, m_bits);
  }
  const core::BitsArray& Get() const { return m_bits; }
  operator const core::BitsArray&() const { return m_bits; }
  bool get(int bit) const { return m_bits.get(bit); }  // false beyond the last
  void Set(bool flag, int bit) { m_bits.Set(flag, bit), Save(); }
  void Copy(int word) { m_bits.Copy(word), Save(); }  // the first 32
  PrefBits& operator=(core::BitsArray bits) {
    m_bits = std::move(bits);
    Save();
    return *this;
  }
  void Reset() override { *this = core::BitsArray(0, m_words); }
  void Save() override { detail::StoreBits(Key, m_bits); }

 private:
  const int m_words;
  core::BitsArray m_bits;
};

}  // namespace db
