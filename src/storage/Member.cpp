/*
 * Writes and reads the members of a module or record as wire bytes or JSON. Members enter
 * themselves in their owner's m_members when constructed; Encode, Decode, ToJson and FromJson walk
 * that list and touch a member before using it, so that a stored value is loaded first. Form picks
 * the number a member goes by: storedTag on the device, tag for the cloud, where 0 leaves it out.
 * Stored fields without a member gather in m_unknown and are written back. ToBlob and Load handle
 * a single member's row.
 */
#include "storage/Member.h"

#include <google/protobuf/message.h>

#include <cstring>
#include <stdexcept>

#include "engine/base/Log.h"
#include "storage/WireOrder.h"

namespace storage {

namespace {

// Of members that don't travel. Above all numbers that records use, and the same in every version.
constexpr uint32_t kFirstOfNames = 1 << 28;
// The low 28 bits of the hash are joined with bit 28, which gives numbers from 268435456 to
// 536870911, the largest that protobuf allows. Renaming a member changes its number, so what a
// record stored under the old name becomes an unknown field.
int TagOfName(std::string_view name) {
  uint32_t hash = 2166136261;
  for (char letter : name) hash = (hash ^ uint8_t(letter)) * 16777619;
  return int(kFirstOfNames | (hash & (kFirstOfNames - 1)));
}

int TagIn(Form form, const MemberBase& member) {
  return form == Form::Stored ? member.storedTag : member.tag;
}

// Modules share theirs with each other.
bool HasOwnMessage(const MemberOwner& owner) { return dynamic_cast<const Record*>(&owner); }

}  // namespace

void MemberOwner::Encode(std::string& out, Form form) const {
  const size_t begin = out.size();
  for (MemberBase* member : m_members) {
    member->Touch();
    if (int tag = TagIn(form, *member)) member->PutAs(tag, out, form);
  }
  if (form == Form::Stored) out += m_unknown;
  if (form == Form::Stored || !HasOwnMessage(*this)) return;
  WireReader unknown(m_unknown);
  for (WireField field; unknown.Next(field);) {
    // Numbers from kFirstOfNames up belong to members that stay on the device, so they are kept
    // out of the cloud's record.
    if (uint32_t(field.tag) < kFirstOfNames) out += field.whole;
  }
  // Sorts just what this call appended. With members 1 and 3 and an unknown 2, the fields come out
  // as 1, 2, 3 rather than 1, 3, 2.
  out.replace(begin, std::string::npos, SortedByTag(std::string_view(out).substr(begin)));
}

void MemberOwner::Decode(std::string_view message, Form form) {
  const bool keepsUnknown = form == Form::Stored || HasOwnMessage(*this);
  if (keepsUnknown) m_unknown.clear();
  for (MemberBase* member : m_members) {
    // Without this, a later first use would load the stored value over the one read here.
    member->Touch();
    if (TagIn(form, *member)) member->Reset(form);
  }
  WireReader reader(message);
  size_t next = 0;  // fields mostly come in the order of the members
  for (WireField field; reader.Next(field);) {
    MemberBase* found = nullptr;
    // Starts at the last hit, so another item of the same list is found at once and the next
    // member on the second try. It wraps around for fields out of order, and with no members the
    // modulo is never reached.
    for (size_t i = 0; i < m_members.size() && !found; ++i) {
      MemberBase* member = m_members[(next + i) % m_members.size()];
      if (TagIn(form, *member) != field.tag) continue;
      found = member;
      next = (next + i) % m_members.size();
    }
    if (found) {
      found->TakeFrom(field, form);
    } else if (keepsUnknown) {
      m_unknown += field.whole;
    }
  }
  if (form == Form::Stored) return;
  // Announced after the last field, so that a listener that looks at other members finds them read
  // too.
  for (MemberBase* member : m_members) {
    if (member->tag > 0) member->Announce();
  }
}

void MemberOwner::Apply2Server(google::protobuf::MessageLite& record) const {
  std::string bytes;
  Encode(bytes, Form::Cloud);
  if (!record.ParsePartialFromString(bytes)) throw WireError("the members don't fit " + record.GetTypeName());
  // A member whose type differs from its field's would silently travel as an unknown field.
  auto* message = dynamic_cast<google::protobuf::Message*>(&record);
  if (message && !message->GetReflection()->GetUnknownFields(*message).empty()) {
    int number = message->GetReflection()->GetUnknownFields(*message).field(0).number();
    engine::LogError("field " + std::to_string(number) + " doesn't fit " + record.GetTypeName());
  }
}

void MemberOwner::Apply2Client(const google::protobuf::MessageLite& record) {
  Decode(record.SerializePartialAsString(), Form::Cloud);
}

engine::Json MemberOwner::ToJson() const {
  engine::Json json{engine::Json::Object()};
  for (MemberBase* member : m_members) {
    member->Touch();
    if (engine::Json value = member->ToJson(); !value.IsNull()) json.Set(member->name, std::move(value));
  }
  return json;
}

void MemberOwner::FromJson(const engine::Json& json) {
  for (MemberBase* member : m_members) {
    member->Touch();
    member->Reset(Form::Stored);
    if (const engine::Json* value = json.Find(member->name); value && !value->IsNull()) {
      member->FromJson(*value);
    }
  }
}

// A name or storedTag that another member has is refused before this one joins the list, since
// either would mix up two stored values. That includes two names whose hashes meet.
MemberBase::MemberBase(MemberOwner* owner, const char* name, int tag)
    : name(name), tag(tag), storedTag(tag > 0 ? tag : TagOfName(name)), m_owner(owner) {
  for (const MemberBase* other : owner->m_members) {
    if (other->storedTag != storedTag && std::strcmp(other->name, name) != 0) continue;
    throw std::logic_error(std::string(name) + " would be stored in place of " + other->name);
  }
  owner->m_members.push_back(this);
}

// The value stands in field 1 whatever the member's tag, so renumbering a member leaves its row
// readable.
std::string MemberBase::ToBlob() const {
  std::string blob(1, '\x09');
  PutAs(1, blob, Form::Stored);
  return blob;
}

void MemberBase::Load(const std::string* blob) {
  Reset(Form::Stored);
  if (!blob) return;
  try {
    FromBlob(*blob);
  } catch (const WireError&) {
    // FromBlob may have taken some fields before it threw; this drops them.
    Reset(Form::Stored);
  }
}

void MemberBase::Load(const engine::Json& json) {
  // Marked first, or the next use would call OnTouched and load the stored value over this one.
  m_touched = true;
  Reset(Form::Stored);
  if (json.IsNull()) return;
  try {
    FromJson(json);
  } catch (const engine::JsonError&) {
    Reset(Form::Stored);
  }
}

void MemberBase::FromBlob(std::string_view blob) {
  if (blob.empty() || blob[0] != '\x09') throw WireError("no list, dictionary or other value");
  WireReader reader(blob.substr(1));
  for (WireField field; reader.Next(field);) {
    if (field.tag == 1) TakeFrom(field, Form::Stored);
  }
}

engine::Json ScalarToJson(int64_t value) { return value; }
engine::Json ScalarToJson(double value) { return value; }
engine::Json ScalarToJson(bool value) { return value; }
engine::Json ScalarToJson(const std::string& value) { return value; }

// The kind is checked before value is written, so a wrong one leaves it as it was; Load turns the
// error into the declared start.
void ScalarFromJson(const engine::Json& json, int64_t& value) {
  if (!json.IsInt()) throw engine::JsonError("", json.Line(), "a whole number was expected");
  value = json.AsInt();
}
void ScalarFromJson(const engine::Json& json, double& value) {
  if (!json.IsNumber()) throw engine::JsonError("", json.Line(), "a number was expected");
  value = json.AsDouble();
}
void ScalarFromJson(const engine::Json& json, bool& value) {
  if (!json.IsBool()) throw engine::JsonError("", json.Line(), "true or false was expected");
  value = json.AsBool();
}
void ScalarFromJson(const engine::Json& json, std::string& value) {
  if (!json.IsString()) throw engine::JsonError("", json.Line(), "a text was expected");
  value = json.AsString();
}

}  // namespace storage
