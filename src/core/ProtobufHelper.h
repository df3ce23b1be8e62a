#pragma once
// Protobuf records to bytes, files and Base64 text, and back. Whatever fails throws std::runtime_error; there
// is never half a record.
//
//   std::string text = ProtobufHelper::SerializeToString(record);
//   auto record = ProtobufHelper::DeserializeFromString<ConfGemDashData>(text);
#include <string>
#include <string_view>

namespace google::protobuf {
class MessageLite;
}

namespace core::ProtobufHelper {

std::string SerializeToBytes(const google::protobuf::MessageLite& record);
std::string SerializeToString(const google::protobuf::MessageLite& record);  // Base64

void ReadBytes(google::protobuf::MessageLite& record, std::string_view bytes);
void ReadFile(google::protobuf::MessageLite& record, const std::string& path);
void ReadString(google::protobuf::MessageLite& record, std::string_view text);

template <class T>
T DeserializeFromString(std::string_view text) {  // std::invalid_argument when it is no Base64
  T record;
  ReadString(record, text);
  return record;
}

// --- the game doesn't call these yet ---
void SerializeToFile(const google::protobuf::MessageLite& record, const std::string& path);
template <class T>
T DeserializeFromBytes(std::string_view bytes) {
  T record;
  ReadBytes(record, bytes);
  return record;
}
template <class T>
T DeserializeFromFile(const std::string& path) {
  T record;
  ReadFile(record, path);
  return record;
}

}  // namespace core::ProtobufHelper
