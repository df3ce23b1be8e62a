/*
 * Gives a record's member the feel of a variable, in two shapes of one template: the first holds a
 * scalar directly, the second shares ownership of a record. Reads go through Touch before they
 * reach the value. An assignment puts the new value in place and calls OnChanged, which saves
 * first and then tells the listeners. The protected overrides fill or write the member without
 * telling anyone, except Announce, which does so through OnChanged.
 */
#pragma once
// One stored value, or one nested record. A value reads and assigns like a plain variable; a record is
// reached with -> and is never missing.
#include "engine/base/Handler.h"
#include "storage/Member.h"

namespace storage {

template <class T>
class StorageField : public MemberBase {
 public:
  StorageField(MemberOwner* owner, const char* name, int tag, T initial = {})
      : MemberBase(owner, name, tag), m_value(initial), m_initial(std::move(initial)) {}

  const T& Get() const { return Touch(), m_value; }
  operator const T&() const { return Get(); }
  const T* operator->() const { return &Get(); }
  StorageField& operator=(T value) {
    // The old value is about to be replaced, so it need not be loaded first.
    TouchWithoutLoading();
    m_value = std::move(value);
    OnChanged();
    return *this;
  }
  // Takes over the value only, not the name, tag or listeners. The implicit assignment would be
  // deleted, as m_initial is const.
  StorageField& operator=(const StorageField& other) { return *this = other.Get(); }
  StorageField& operator+=(const T& more) { return *this = T(Get() + more); }
  StorageField& operator-=(const T& less) requires std::is_arithmetic_v<T> { return *this = T(Get() - less); }
  StorageField& operator++() requires std::is_arithmetic_v<T> { return *this += T(1); }
  StorageField& operator--() requires std::is_arithmetic_v<T> { return *this -= T(1); }
  // The standard string comparisons are templates, which don't look through the conversion to T,
  // so text needs its own.
  friend bool operator==(const StorageField& a, std::string_view b)  // numbers compare by themselves
      requires std::is_same_v<T, std::string> {
    return a.Get() == b;
  }
  friend bool operator==(const StorageField& a,
                         const StorageField& b) requires std::is_same_v<T, std::string> {
    return a.Get() == b.Get();
  }

  void OnChanged() override {
    Save();
    if (!OnValueChanged.IsEmpty()) OnValueChanged.Notify(name, m_value);
  }
  engine::HandlerList<T> OnValueChanged;  // after every assignment, of an equal value too

  std::string ToBlob() const override;

 protected:
  void FromBlob(std::string_view blob) override;
  // With a start of 5, a stored 0 is written, since leaving it out would read as 5. With a start
  // of 0 it is left out. The cloud form has every value.
  void PutAs(int tag, std::string& out, Form form) const override {
    // What a record leaves out reads as the declared start, so a zero is only left out where that is zero.
    if (form == Form::Cloud || !(Get() == T{}) || !(m_initial == T{})) Put(out, tag, m_value);
  }
  void TakeFrom(const WireField& field, Form) override { Take(field, m_value); }
  // The counterpart of PutAs: with a start of 5, the stored form goes back to 5 and the cloud form
  // to 0.
  void Reset(Form form) override { m_value = form == Form::Stored ? m_initial : T{}; }
  void Announce() override { OnChanged(); }
  engine::Json ToJson() const override {
    return Get() == T{} && m_initial == T{} ? engine::Json() : HeldToJson<T>(m_value);
  }
  void FromJson(const engine::Json& json) override { m_value = HeldFromJson<T>(json); }

 private:
  // Must stay declared before m_initial: the constructor copies `initial` into this one, then
  // moves it into the other.
  T m_value;
  const T m_initial;
};

// The typed blob of a single value: code 1 int, 2 float, 3 int64, 4 bool, 5 text; 9 for any other type.
std::string ScalarToBlob(int value);
std::string ScalarToBlob(float value);
std::string ScalarToBlob(int64_t value);
std::string ScalarToBlob(bool value);
std::string ScalarToBlob(const std::string& value);
void ScalarFromBlob(std::string_view blob, int& value);
void ScalarFromBlob(std::string_view blob, float& value);
void ScalarFromBlob(std::string_view blob, int64_t& value);
void ScalarFromBlob(std::string_view blob, bool& value);
void ScalarFromBlob(std::string_view blob, std::string& value);

// Matches exact types only. A type added here needs both a ScalarToBlob and a ScalarFromBlob, with
// a code of its own.
template <class T>
inline constexpr bool HasBlobCode =
    std::is_same_v<T, int> || std::is_same_v<T, float> || std::is_same_v<T, int64_t> ||
    std::is_same_v<T, bool> || std::is_same_v<T, std::string>;

template <class T>
std::string StorageField<T>::ToBlob() const {
  if constexpr (HasBlobCode<T>) {
    return ScalarToBlob(Get());
  } else {
    return MemberBase::ToBlob();
  }
}
template <class T>
void StorageField<T>::FromBlob(std::string_view blob) {
  if constexpr (HasBlobCode<T>) {
    ScalarFromBlob(blob, m_value);
  } else {
    MemberBase::FromBlob(blob);
  }
}

// Chosen for records. The record may have other owners, so this field links itself to it as the
// one to be told of changes, and must unlink before letting go.
template <class T>
requires(!Scalar<T>) class StorageField<T> : public MemberBase {
 public:
  using MemberBase::MemberBase;
  // The record can outlive the field through Share, and would otherwise keep a pointer to a field
  // that is gone.
  ~StorageField() override { Hold(nullptr); }

  T& Get() const { return Touch(), Own(); }
  operator T&() const { return Get(); }
  T* operator->() const { return &Get(); }
  T& operator*() const { return Get(); }
  // Get makes the record if there is none, so the result is never null.
  std::shared_ptr<T> Share() const { return Get(), m_record; }
  MemberOwner* Inside() override { return &Get(); }
  // Shares the given record instead of copying it. After a null, the next read makes a fresh one.
  StorageField& operator=(std::shared_ptr<T> record) {  // another record in its place
    TouchWithoutLoading();
    Hold(std::move(record));
    OnChanged();
    return *this;
  }

  void OnChanged() override {
    Save();
    if (!OnValueChanged.IsEmpty()) OnValueChanged.Notify(name, Share());
  }
  engine::HandlerList<std::shared_ptr<T>> OnValueChanged;  // another record, or a change inside this one

  std::string ToBlob() const override {
    std::string blob(1, '\x09');
    Get().Encode(blob, Form::Stored);
    return blob;
  }

 protected:
  void FromBlob(std::string_view blob) override {
    if (blob.empty() || blob[0] != '\x09') throw WireError("no record");
    // Own instead of Get, so that filling the field doesn't go through Touch. The record is
    // decoded in place, and those who share it see the new content.
    Own().Decode(blob.substr(1), Form::Stored);
  }
  void PutAs(int tag, std::string& out, Form form) const override { PutHeld<T>(out, tag, Share(), form); }
  void TakeFrom(const WireField& field, Form form) override { Own().Decode(ToText(field), form); }
  void Reset(Form form) override {
    // For the cloud form the record stays, and TakeFrom decodes into the same object, so shared
    // pointers to it remain current.
    if (form == Form::Stored) Hold(nullptr);
  }
  void Announce() override { OnChanged(); }
  engine::Json ToJson() const override { return Get().ToJson(); }
  void FromJson(const engine::Json& json) override { Own().FromJson(json); }

 private:
  void Hold(std::shared_ptr<T> record) {
    // Unlinking comes before linking, so that handing in the record already held leaves it linked.
    if (m_record) m_record->Unlink(this);
    m_record = std::move(record);
    if (m_record) m_record->SetObservableChangeProxy(this);
  }
  T& Own() const {
    // Even a const read may have to make the record, hence the cast. Making it neither saves nor
    // notifies.
    if (!m_record) const_cast<StorageField*>(this)->Hold(std::make_shared<T>());
    return *m_record;
  }
  std::shared_ptr<T> m_record;  // made when first needed
};

// Compiled once, in StorageField.cpp, since most records have some of them.
extern template class StorageField<int>;
extern template class StorageField<int64_t>;
extern template class StorageField<float>;
extern template class StorageField<bool>;
extern template class StorageField<std::string>;

}  // namespace storage
