#pragma once
// A stored value that is plain data: a struct with FIELDS, or a list of them. It is changed in place and saved as a
// whole, when whoever changed it says so:
//
//   StorageData<std::vector<M3ChatInfo>> list{this, "list"};
//   list->push_back(message);
//   list.Save();
//
// Without a number it stays on the device, as what a server tells anew does. What others watch is a StorageList of
// records.
#include "engine/base/LooseFields.h"
#include "storage/Member.h"

namespace storage {

template <class T>
class StorageData : public MemberBase {
 public:
  StorageData(MemberOwner* owner, const char* name, int tag = 0) : MemberBase(owner, name, tag) {}
  T& Get() const { return Touch(), m_value; }
  T& operator*() const { return Get(); }
  T* operator->() const { return &Get(); }
  void Save() { Touch(), MemberBase::Save(); }
  void OnChanged() override { Save(); }

 protected:
  void PutAs(int tag, std::string& out, Form) const override { Put(out, tag, engine::ToJson(Get()).Dump()); }
  void TakeFrom(const WireField& field, Form) override {
    try {
      FromJson(engine::Json::Parse(ToText(field)));
    } catch (const engine::JsonError& e) {
      throw WireError(e.what());
    }
  }
  void Reset(Form) override { m_value = T{}; }
  void Announce() override { OnChanged(); }
  engine::Json ToJson() const override { return engine::ToJson(m_value); }
  void FromJson(const engine::Json& json) override { engine::ReadLoosely(json, m_value); }

 private:
  mutable T m_value{};
};

}  // namespace storage
