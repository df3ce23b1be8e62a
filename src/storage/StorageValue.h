#pragma once
// Stored plain data, a struct with FIELDS or a list of such, for what is worked out as a whole and not watched
// member by member: a simulated race, for example. Its members are the record's fields 1, 2 and so on.
//
//   StorageValue<std::vector<OneShotPlayer>> PlayerDatas{this, "PlayerDatas", 19};
//   PlayerDatas.Edit().push_back(player);      // stored as this line ends
#include "storage/FieldWire.h"
#include "storage/Member.h"

namespace storage {

template <class T>
class StorageValue : public MemberBase {
 public:
  using MemberBase::MemberBase;

  const T& Get() const { return Touch(), m_value; }
  operator const T&() const { return Get(); }
  const T* operator->() const { return &Get(); }
  StorageValue& operator=(T value) {
    TouchWithoutLoading();
    m_value = std::move(value);
    OnChanged();
    return *this;
  }

  class Editor {
   public:
    explicit Editor(StorageValue& value) : m_value(value) { value.Touch(); }
    ~Editor() { m_value.OnChanged(); }
    Editor(const Editor&) = delete;
    T* operator->() const { return &m_value.m_value; }
    T& operator*() const { return m_value.m_value; }

   private:
    StorageValue& m_value;
  };
  Editor Edit() { return Editor(*this); }

  void OnChanged() override { Save(); }

 protected:
  void PutAs(int tag, std::string& out, Form) const override { PutMember(out, tag, Get()); }
  void TakeFrom(const WireField& field, Form) override { TakeMember(field, m_value); }
  void Reset(Form) override { m_value = T{}; }
  void Announce() override { OnChanged(); }
  engine::Json ToJson() const override { return engine::ToJson(m_value); }
  void FromJson(const engine::Json& json) override { engine::FromJson(json, m_value); }

 private:
  T m_value{};
};

}  // namespace storage
