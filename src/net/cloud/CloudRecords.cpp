/*
 * Turns the game's data into the protobuf bytes of each cloud record and back. The constructor
 * gathers the records, first those filled in by hand, then the storage modules, and sorts them for
 * applying. A text from the cloud goes through ReadServerData, which gives bytes, and then
 * ApplyData, which hands them to the game and keeps in CloudSyncData the fields that this version
 * doesn't know. GetUploadData puts those back among its own, so that an older game doesn't delete
 * what a newer one wrote.
 */
#include "net/cloud/CloudRecords.h"

#include <google/protobuf/message.h>
#include <google/protobuf/util/json_util.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <set>
#include <stdexcept>

#include "core/Encoding.h"
#include "core/NamedEnum.h"
#include "net/cloud/CloudSyncData.h"
#include "storage/StorageModule.h"
#include "storage/WireOrder.h"

namespace net {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

// Earlier versions kept a single number as it is written.
bool TakeNumber(const std::string& text, Message& record) {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  const FieldDescriptor* field = record.GetDescriptor()->field(0);
  // The whole text must be the number: "12" passes, while "12ab", an empty text or a number beyond
  // 64 bits is left to the Base64 reader.
  if (error != std::errc() || end != text.data() + text.size() || field->is_repeated()) return false;
  record.Clear();
  if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32) {
    record.GetReflection()->SetInt32(&record, field, int32_t(number));
  } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT64) {
    record.GetReflection()->SetInt64(&record, field, number);
  } else {
    return false;
  }
  return true;
}

bool IsPart(const FieldDescriptor& field) {
  return !field.is_repeated() && field.cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
}

// Leaves what this version doesn't know, of the record itself and of its parts. False: there is nothing.
bool LeaveNewer(Message& record) {
  const google::protobuf::Reflection& access = *record.GetReflection();
  std::vector<const FieldDescriptor*> fields;
  access.ListFields(record, &fields);
  bool isThere = !access.GetUnknownFields(record).empty();
  // A part stays only if something unknown is found in it, at whatever depth, and by then the call
  // has cleared its known fields. With an unknown 9 inside part 3, only 3 with its 9 is left.
  for (const FieldDescriptor* field : fields) {
    if (IsPart(*field) && LeaveNewer(*access.MutableMessage(&record, field))) {
      isThere = true;
    } else {
      access.ClearField(&record, field);
    }
  }
  return isThere;
}

// What a folder fills in by itself.
struct ByHand {
  std::unique_ptr<Message> (*make)();
  std::function<void(Message&)> fill;
  std::function<void(const Message&)> take;

  std::unique_ptr<Message> Parse(const std::string& bytes) const {
    auto record = make();
    if (!record->ParseFromString(bytes)) throw std::runtime_error("no " + record->GetTypeName());
    return record;
  }
  std::string ReadText(const std::string& text) const {
    const auto record = make();
    // JSON and bare numbers are turned into the message's bytes, so that ApplyData has to deal
    // with one form only.
    if (text.starts_with('{')) {
      google::protobuf::util::JsonParseOptions options;
      options.ignore_unknown_fields = true;
      const auto status = google::protobuf::util::JsonStringToMessage(text, record.get(), options);
      if (!status.ok()) throw std::runtime_error("no " + record->GetTypeName() + ": " + status.ToString());
      return record->SerializeAsString();
    }
    if (TakeNumber(text, *record)) return record->SerializeAsString();
    const std::string bytes = core::Base64Decode(text);
    // Parsed only to throw when the text can't be read. The bytes are returned as they came, with
    // the fields of modules in them.
    Parse(bytes);
    return bytes;
  }
};

// The members of modules, what is filled in by hand, or both: each has numbers of its own.
class Record : public CsDataBase {
 public:
  explicit Record(const storage::CloudRow& row, std::optional<ByHand> byHand = {})
      : CsDataBase(row), m_byHand(std::move(byHand)) {}

  void Add(storage::IStorageModule& module) {
    for (const storage::MemberBase* member : module.Members()) {
      if (member->tag == 0) continue;
      // The insertion fails for a number that a module has taken before. Two owners of one number
      // would each read the other's value.
      if (IsByHand(member->tag) || !m_numbers.insert(member->tag).second)
        throw std::logic_error(std::string(member->name) + " has the number of another in " + Server_Key());
    }
    m_modules.push_back(&module);
  }

  std::string GetUploadData() const override {
    std::string bytes;
    if (m_byHand) {
      const auto record = m_byHand->make();
      m_byHand->fill(*record);
      // Unknown fields inside a part are merged into the part just filled in. Appended, they would
      // make a second field with the same number.
      record->MergeFromString(Fields(Newer(), [this](int number) { return IsPartByHand(number); }));
      bytes = record->SerializeAsString();
    }
    // Sorted, because ContentOf gives another result for the same fields in another order.
    return storage::SortedByTag(WithNewer(bytes + OfModules()));
  }
  std::string ReadServerData(const std::string& text) const override {
    if (m_byHand) return m_byHand->ReadText(text);
    std::string bytes = core::Base64Decode(text);
    storage::WireReader reader(bytes);
    for (storage::WireField field; reader.Next(field);) continue;
    return bytes;
  }
  void ApplyData(const std::string& bytes) const override {
    // Parsed before any module changes, so that an unreadable message leaves the game as it was.
    const auto record = m_byHand ? m_byHand->Parse(bytes) : nullptr;
    const std::string before = OfModules();
    try {
      Decode(bytes);
    } catch (...) {
      Decode(before);  // half a record is none
      throw;
    }
    // Only after all modules have accepted the bytes, because what take sets in the game isn't
    // among what is put back above.
    if (m_byHand) m_byHand->take(*record);
    std::string newer =
        Fields(bytes, [this](int number) { return !IsKnown(number) && number != CloudVersion::kField; });
    if (m_byHand) {
      // At the top level, what this message doesn't know is a module's, the version, or already in
      // newer. Once that is cleared, only the parts are left to search.
      record->GetReflection()->MutableUnknownFields(record.get())->Clear();
      if (LeaveNewer(*record)) newer += record->SerializePartialAsString();
    }
    Keep(std::move(newer));
  }

 private:
  bool IsKnown(int number) const { return m_numbers.contains(number) || IsByHand(number); }
  template <class Condition>
  static std::string Fields(const std::string& bytes, Condition isWanted) {
    std::string fields;
    storage::WireReader reader(bytes);
    for (storage::WireField field; reader.Next(field);) {
      if (isWanted(field.tag)) fields += field.whole;
    }
    return fields;
  }

  std::string Newer() const { return CloudSyncData::Instance().newer.Get(int(Row.DataType)); }
  void Keep(std::string newer) const {
    if (newer == Newer()) return;
    CloudSyncData::Instance().newer.Set(int(Row.DataType), std::move(newer));
  }
  std::string WithNewer(std::string own) const {
    // Parts filled in by hand were merged in GetUploadData already and would go up twice.
    const std::string newer = Fields(Newer(), [this](int number) { return !IsPartByHand(number); });
    if (newer.empty()) return own;
    std::set<int> numbers;
    Fields(newer, [&](int number) { return numbers.insert(number).second; });
    // A kept field wins over an own one: with 9 in both, the own 9 is dropped and the kept one
    // goes up.
    return Fields(own, [&](int number) { return !numbers.contains(number); }) + newer;
  }

  const FieldDescriptor* ByHandField(int number) const {
    // The descriptor belongs to the message type, so it outlives the message that is made here to
    // ask for it.
    return m_byHand ? m_byHand->make()->GetDescriptor()->FindFieldByNumber(number) : nullptr;
  }
  bool IsByHand(int number) const { return ByHandField(number); }
  bool IsPartByHand(int number) const { return IsByHand(number) && IsPart(*ByHandField(number)); }
  std::string OfModules() const {
    std::string bytes;
    for (const storage::IStorageModule* module : m_modules) module->Encode(bytes, storage::Form::Cloud);
    return bytes;
  }
  void Decode(const std::string& bytes) const {
    for (storage::IStorageModule* module : m_modules) module->Decode(bytes, storage::Form::Cloud);
  }

  const std::optional<ByHand> m_byHand;
  std::vector<storage::IStorageModule*> m_modules;
  std::set<int> m_numbers;
};

storage::UserDataType TypeOf(const std::unique_ptr<CsDataBase>& record) { return record->Row.DataType; }

}  // namespace

const CloudRecords& CloudRecords::All() {
  static const CloudRecords all;
  return all;
}

CloudRecords::CloudRecords() {
  // This comes first, so that a module finds the record filled in by hand and joins it. The other
  // way round, one type would have two records.
  core::Registration<CloudRecords>::FillAll(*this);
  for (storage::IStorageModule* module : storage::IStorageModule::All()) {
    const auto row = module->CloudRecord();
    if (!row) continue;
    auto at = std::ranges::find(m_records, row->DataType, &TypeOf);
    if (at == m_records.end()) at = m_records.insert(at, std::make_unique<Record>(*row));
    static_cast<Record&>(**at).Add(*module);
  }
  // Equal ones by their types: the order of folders is nobody's promise.
  std::ranges::sort(m_records, {}, [](const auto& record) {
    return std::pair(record->Row.ApplyPriority, record->Row.DataType);
  });
}

void CloudRecords::AddPlain(const storage::CloudRow& row, std::unique_ptr<Message> (*make)(),
                            std::function<void(Message&)> fill, std::function<void(const Message&)> take) {
  m_records.push_back(std::make_unique<Record>(row, ByHand{make, std::move(fill), std::move(take)}));
}

const CsDataBase* CloudRecords::Find(storage::UserDataType type) const {
  const auto at = std::ranges::find(m_records, type, &TypeOf);
  return at == m_records.end() ? nullptr : at->get();
}

}  // namespace net
