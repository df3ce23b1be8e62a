/*
 * Compares what this phone knows of a cloud record with what lies there. AddTo puts a version into
 * the bytes that go up, Of reads it back, and IsNews sets it against the state saved in
 * CloudSyncData. ContentOf is a hash of everything but that version, for finding changes and for
 * bytes that have no version.
 */
#include "net/cloud/CloudSyncData.h"

#include "player/User.h"

namespace net {
namespace {

int64_t Hash(std::string_view bytes, uint64_t hash = 14695981039346656037u) {
  for (char byte : bytes) hash = (hash ^ uint8_t(byte)) * 1099511628211u;
  // The result is never 0, which stands for an unknown content and, in KnownRecord, for a record
  // not seen here.
  return int64_t(hash | 1);
}

}  // namespace

int64_t CloudVersion::ThisPhone() { return Hash(player::User::Instance().UserUUID()); }

void CloudVersion::AddTo(std::string& bytes) const {
  std::string version;
  storage::Put(version, 1, number);
  storage::Put(version, 2, phone);
  storage::Put(version, 3, otherPhone);
  storage::Put(version, 4, otherNumber);
  storage::PutBytes(bytes, kField, version);
}

CloudVersion CloudVersion::Of(std::string_view bytes) {
  CloudVersion version;
  storage::WireReader reader(bytes);
  for (storage::WireField field; reader.Next(field);) {
    if (field.tag != kField) continue;
    storage::WireReader parts(storage::ToText(field));
    for (storage::WireField part; parts.Next(part);) {
      if (part.tag == 1) storage::Take(part, version.number);
      if (part.tag == 2) storage::Take(part, version.phone);
      if (part.tag == 3) storage::Take(part, version.otherPhone);
      if (part.tag == 4) storage::Take(part, version.otherNumber);
    }
  }
  return version;
}

KnownRecord KnownRecord::Of(storage::UserDataType type) {
  const CloudRecordState* state = CloudSyncData::Instance().Find(type);
  if (!state) return {};
  // An earlier version of the game kept one number.
  const int64_t seen = state->seen > 0 ? state->seen : state->version;
  return {state->version, state->phone, state->content, seen, CloudVersion::ThisPhone()};
}

bool KnownRecord::IsNews(std::string_view bytes) const {
  if (thisPhone == 0) return true;
  const CloudVersion there = CloudVersion::Of(bytes);
  if (there.number == 0) return content != ContentOf(bytes);
  // With 5 saved here, an own 5 in the cloud is no news, but a 6 is.
  if (there.phone == thisPhone) return there.number > version;
  // A lower number is news too, since those of different phones can't be compared.
  return there.number != seen || there.phone != phone;
}

int64_t ContentOf(std::string_view bytes) {
  uint64_t content = 0;
  storage::WireReader reader(bytes);
  for (storage::WireField field; reader.Next(field);) {
    // Each field's hash starts from the one before, so their order counts. An empty record gives
    // 1.
    if (field.tag != CloudVersion::kField) content = uint64_t(Hash(field.whole, content));
  }
  return int64_t(content | 1);
}

}  // namespace net
