/*
 * Turns protobuf records into bytes, files or Base64 text and reads them back. Everything written
 * goes through SerializeToBytes and everything read through ReadBytes, so the file and text forms
 * add only their own step and share the same errors.
 */
#include "core/ProtobufHelper.h"

#include <google/protobuf/message_lite.h>

#include <stdexcept>

#include "core/Encoding.h"
#include "engine/files/Files.h"

namespace core::ProtobufHelper {

using google::protobuf::MessageLite;

std::string SerializeToBytes(const MessageLite& record) {
  std::string bytes;
  // Protobuf returns false here when a required field isn't set.
  if (!record.SerializeToString(&bytes)) {
    throw std::runtime_error("Protobuf serialization failed: " + record.GetTypeName() + " is not complete");
  }
  return bytes;
}

void SerializeToFile(const MessageLite& record, const std::string& path) {
  std::string bytes = SerializeToBytes(record);
  // Only the write stands in the try: a record that isn't complete has thrown above, and its
  // message would otherwise get the prefix twice.
  try {
    engine::Files::Write(path, bytes);
  } catch (const std::exception& e) {
    throw std::runtime_error(std::string("Protobuf serialization failed: ") + e.what());
  }
}

std::string SerializeToString(const MessageLite& record) { return Base64Encode(SerializeToBytes(record)); }

void ReadBytes(MessageLite& record, std::string_view bytes) {
  // Parsing clears the record first, so nothing is merged with what it held before.
  if (record.ParseFromArray(bytes.data(), int(bytes.size()))) return;
  throw std::runtime_error("Protobuf deserialization failed: the bytes are no " + record.GetTypeName());
}

void ReadFile(MessageLite& record, const std::string& path) {
  auto bytes = engine::Files::Read(path);
  if (!bytes) throw std::runtime_error("Protobuf deserialization failed: " + path + " can't be read");
  ReadBytes(record, *bytes);
}

void ReadString(MessageLite& record, std::string_view text) { ReadBytes(record, Base64Decode(text)); }

}  // namespace core::ProtobufHelper
