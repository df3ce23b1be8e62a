#pragma once
// What the cloud keeps of the player: a record for each kind of data, under the name of its type, as the Base64 text of
// a protobuf message.
//
// The record of a storage module follows from its members: see Cloud in storage/StorageModule.h. Whatever else belongs
// to it is said in the Register.cpp of the folder that has the data. A module and this may share a record, each with
// numbers of its own:
//
//   const core::Registration<net::CloudRecords> s_cloud([](net::CloudRecords& records) {
//     records.Add<ConfServerTeamInfo>(
//         UserDataType::team, [](ConfServerTeamInfo& record) { record.set_guidestep(User::Instance().TeamIsGuide); },
//         [](const ConfServerTeamInfo& record) { User::Instance().TeamIsGuide = record.guidestep(); });
//   });
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Registration.h"
#include "storage/UserDataType.h"

namespace google::protobuf {
class Message;
}

namespace net {

class CsDataBase {
 public:
  explicit CsDataBase(const storage::CloudRow& row) : Row(row) {}
  virtual ~CsDataBase() = default;
  CsDataBase(const CsDataBase&) = delete;

  const storage::CloudRow Row;
  std::string Server_Key() const { return core::NameOf(Row.DataType); }

  virtual std::string GetUploadData() const = 0;  // the message's bytes as they would go up now
  // The bytes of a text from the cloud, also of one that earlier versions wrote. Throws when it can't be read.
  virtual std::string ReadServerData(const std::string& text) const = 0;
  virtual void ApplyData(const std::string& bytes) const = 0;  // to the game. Throws when they don't fit
};

class CloudRecords {
 public:
  static const CloudRecords& All();
  const CsDataBase* Find(storage::UserDataType type) const;  // null when the game has no such data
  // In the order in which they are applied.
  const std::vector<std::unique_ptr<CsDataBase>>& List() const { return m_records; }

  template <class Record>
  void Add(storage::CloudRow row, void (*fill)(Record&), void (*take)(const Record&)) {
    using google::protobuf::Message;
    AddPlain(
        row, []() -> std::unique_ptr<Message> { return std::make_unique<Record>(); },
        [fill](Message& record) { fill(static_cast<Record&>(record)); },
        [take](const Message& record) { take(static_cast<const Record&>(record)); });
  }

 private:
  CloudRecords();
  void AddPlain(const storage::CloudRow& row, std::unique_ptr<google::protobuf::Message> (*make)(),
                std::function<void(google::protobuf::Message&)> fill,
                std::function<void(const google::protobuf::Message&)> take);
  std::vector<std::unique_ptr<CsDataBase>> m_records;
};

}  // namespace net
