#include "net/cloud/CloudRecords.h"

#include <google/protobuf/message.h>
#include <google/protobuf/util/json_util.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "core/Encoding.h"
#include "core/NamedEnum.h"
#include "storage/StorageModule.h"

namespace net {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

class ModuleRecord : public CsDataBase {
 public:
  ModuleRecord(const storage::CloudRow& row, storage::IStorageModule& module)
      : CsDataBase(row), m_module(module) {}

  std::string GetUploadData() const override {
    std::string bytes;
    m_module.Encode(bytes, storage::Form::Cloud);
    return bytes;
  }
  std::string ReadServerData(const std::string& text) const override {
    std::string bytes = core::Base64Decode(text);
    storage::WireReader reader(bytes);
    for (storage::WireField field; reader.Next(field);) continue;
    return bytes;
  }
  void ApplyData(const std::string& bytes) const override {
    const std::string before = GetUploadData();
    try {
      m_module.Decode(bytes, storage::Form::Cloud);
    } catch (...) {
      m_module.Decode(before, storage::Form::Cloud);  // half a record is none
      throw;
    }
  }

 private:
  storage::IStorageModule& m_module;
};

// Earlier versions kept a single number as it is written.
bool TakeNumber(const std::string& text, Message& record) {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  const FieldDescriptor* field = record.GetDescriptor()->field(0);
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

class PlainRecord : public CsDataBase {
 public:
  using Make = std::unique_ptr<Message> (*)();
  PlainRecord(const storage::CloudRow& row, Make make, std::function<void(Message&)> fill,
              std::function<void(const Message&)> take)
      : CsDataBase(row), m_make(make), m_fill(std::move(fill)), m_take(std::move(take)) {}

  std::string GetUploadData() const override {
    const auto record = m_make();
    m_fill(*record);
    return record->SerializeAsString();
  }
  std::string ReadServerData(const std::string& text) const override {
    const auto record = m_make();
    if (text.starts_with('{')) {
      google::protobuf::util::JsonParseOptions options;
      options.ignore_unknown_fields = true;
      const auto status = google::protobuf::util::JsonStringToMessage(text, record.get(), options);
      if (!status.ok()) throw std::runtime_error("no " + record->GetTypeName() + ": " + status.ToString());
      return record->SerializeAsString();
    }
    if (TakeNumber(text, *record)) return record->SerializeAsString();
    std::string bytes = core::Base64Decode(text);
    Parse(*record, bytes);
    return bytes;
  }
  void ApplyData(const std::string& bytes) const override {
    const auto record = m_make();
    Parse(*record, bytes);
    m_take(*record);
  }

 private:
  static void Parse(Message& record, const std::string& bytes) {
    if (!record.ParseFromString(bytes)) throw std::runtime_error("no " + record.GetTypeName());
  }
  const Make m_make;
  const std::function<void(Message&)> m_fill;
  const std::function<void(const Message&)> m_take;
};

}  // namespace

const CloudRecords& CloudRecords::All() {
  static const CloudRecords all;
  return all;
}

CloudRecords::CloudRecords() {
  for (storage::IStorageModule* module : storage::IStorageModule::All()) {
    if (const auto row = module->CloudRecord())
      m_records.push_back(std::make_unique<ModuleRecord>(*row, *module));
  }
  core::Registration<CloudRecords>::FillAll(*this);
  // Equal ones by their types: the order of folders is nobody's promise.
  std::ranges::sort(m_records, {}, [](const auto& record) {
    return std::pair(record->Row.ApplyPriority, record->Row.DataType);
  });
}

void CloudRecords::AddPlain(const storage::CloudRow& row, std::unique_ptr<Message> (*make)(),
                            std::function<void(Message&)> fill, std::function<void(const Message&)> take) {
  std::erase_if(m_records, [&](const auto& record) { return record->Row.DataType == row.DataType; });
  m_records.push_back(std::make_unique<PlainRecord>(row, make, std::move(fill), std::move(take)));
}

const CsDataBase* CloudRecords::Find(storage::UserDataType type) const {
  const auto at = std::ranges::find(m_records, type, [](const auto& record) { return record->Row.DataType; });
  return at == m_records.end() ? nullptr : at->get();
}

}  // namespace net
