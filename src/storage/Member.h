#pragma once
// What StorageField, StorageList and StorageDictionary share, and what declares them: modules and records.
// See StorageModule.h for how a feature uses them.
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Json.h"
#include "storage/Wire.h"

namespace google::protobuf {
class MessageLite;
}

namespace storage {

class MemberBase;

// Where a value goes to or comes from.
enum class Form {
  Stored,  // the device: zeros are left out, and reading happens in place, without notice or write
  Cloud    // the record for the cloud: everything is written, and reading is a change like any other
};

// Whatever declares members.
class MemberOwner {
 public:
  virtual ~MemberOwner() = default;
  MemberOwner(const MemberOwner&) = delete;  // members point at their owner
  MemberOwner& operator=(const MemberOwner&) = delete;

  // Copy all members to the feature's record for the cloud, and back, field by field of the same number.
  // A nested record that the cloud lacks stays as it is; any other value that it lacks becomes 0 or empty.
  virtual void Apply2Server(google::protobuf::MessageLite& record) const;
  virtual void Apply2Client(const google::protobuf::MessageLite& record);

  void Encode(std::string& out, Form form) const;
  void Decode(std::string_view message, Form form);  // throws WireError
  engine::Json ToJson() const;
  void FromJson(const engine::Json& json);
  const std::vector<MemberBase*>& Members() const { return m_members; }

 protected:
  MemberOwner() = default;
  friend class MemberBase;
  virtual void OnTouched(MemberBase&) {}  // before the first use: a module loads the stored value
  virtual void OnMemberChanged(MemberBase& member) = 0;  // a module stores it, a record tells its holder
  std::vector<MemberBase*> m_members;                    // in order of declaration

 private:
  std::string m_unknown;  // fields that a newer version stored, kept for it
};

class MemberBase {
 public:
  MemberBase(MemberOwner* owner, const char* name, int tag);  // throws when another has its name or number
  MemberBase(const MemberBase&) = delete;
  MemberBase& operator=(const MemberBase&) = delete;
  virtual ~MemberBase() = default;

  void ForceSave() { m_owner->OnMemberChanged(*this); }  // as if it had changed
  virtual void OnChanged() = 0;  // a record inside it changed: stores the whole, and tells listeners
  virtual MemberOwner* Inside() { return nullptr; }  // the record that it is
  bool IsTouched() const { return m_touched; }
  void Forget() { m_touched = false, Reset(Form::Stored); }  // the next use loads it again

  // The value alone, as a row of the module's table: a type code, then the value. What can't be read, because
  // the member's type changed since, reads as the declared start, as nothing stored does.
  virtual std::string ToBlob() const;
  void Load(const std::string* blob);
  void Load(const engine::Json& json);

  const char* const name;  // the key in the store and in JSON
  const int tag;           // the field of the record for the cloud; 0 when it doesn't travel
  const int storedTag;     // its field inside a stored record; made from the name when it doesn't travel

 protected:
  friend class MemberOwner;
  virtual void FromBlob(std::string_view blob);  // throws WireError
  virtual void PutAs(int tag, std::string& out, Form form) const = 0;
  virtual void TakeFrom(const WireField& field, Form form) = 0;  // called for each of its fields
  virtual void Reset(Form form) = 0;                             // before reading
  virtual void Announce() = 0;  // tells listeners of the content that came from the cloud
  virtual engine::Json ToJson() const = 0;
  virtual void FromJson(const engine::Json& json) = 0;

  void Touch() const {
    if (!std::exchange(m_touched, true)) m_owner->OnTouched(const_cast<MemberBase&>(*this));
  }
  void TouchWithoutLoading() { m_touched = true; }
  void Save() { m_owner->OnMemberChanged(*this); }

 private:
  MemberOwner* const m_owner;
  mutable bool m_touched = false;
};

// A record inside a module or inside another record. Whatever changes in it, however deep, is stored with
// the module's member that holds it.
class Record : public MemberOwner {
 public:
  // The member that holds it, and hears of every change. Set by the members themselves.
  void SetObservableChangeProxy(MemberBase* holder) { m_holder = holder; }
  void Unlink(const MemberBase* holder) {
    if (m_holder == holder) m_holder = nullptr;
  }

 private:
  void OnMemberChanged(MemberBase&) override {
    if (m_holder) m_holder->OnChanged();
  }
  MemberBase* m_holder = nullptr;
};

// How members hold a T: a plain value as it is, a record by reference, so that code may keep one that was
// taken out of its list.
template <class T>
using Held = std::conditional_t<Scalar<T>, T, std::shared_ptr<T>>;

template <class T>
void PutHeld(std::string& out, int tag, const Held<T>& value, Form form) {
  if constexpr (Scalar<T>) {
    Put(out, tag, value);
  } else {
    std::string message;
    value->Encode(message, form);
    PutBytes(out, tag, message);
  }
}

template <class T>
Held<T> TakeHeld(const WireField& field) {
  if constexpr (Scalar<T>) {
    T value{};
    Take(field, value);
    return value;
  } else {
    auto record = std::make_shared<T>();
    record->Decode(ToText(field), Form::Stored);  // it is new: nobody listens yet
    return record;
  }
}

engine::Json ScalarToJson(int64_t value);
engine::Json ScalarToJson(double value);
engine::Json ScalarToJson(bool value);
engine::Json ScalarToJson(const std::string& value);
// Throw engine::JsonError when the value is of another kind.
void ScalarFromJson(const engine::Json& json, int64_t& value);
void ScalarFromJson(const engine::Json& json, double& value);
void ScalarFromJson(const engine::Json& json, bool& value);
void ScalarFromJson(const engine::Json& json, std::string& value);

// What a scalar travels as in JSON.
template <class T>
using JsonKind = std::conditional_t<std::is_same_v<T, std::string> || std::is_same_v<T, bool>, T,
                                    std::conditional_t<std::is_floating_point_v<T>, double, int64_t>>;

template <class T>
engine::Json HeldToJson(const Held<T>& value) {
  if constexpr (Scalar<T>) {
    return ScalarToJson(JsonKind<T>(value));
  } else {
    return value->ToJson();
  }
}

template <class T>
Held<T> HeldFromJson(const engine::Json& json) {
  if constexpr (Scalar<T>) {
    JsonKind<T> value{};
    ScalarFromJson(json, value);
    return T(value);
  } else {
    auto record = std::make_shared<T>();
    record->FromJson(json);
    return record;
  }
}

}  // namespace storage
