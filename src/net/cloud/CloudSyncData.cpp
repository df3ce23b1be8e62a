#include "net/cloud/CloudSyncData.h"

#include "player/User.h"

namespace net {
namespace {

constexpr int kField = 100'000;  // above all that records have

int64_t Hash(std::string_view bytes, uint64_t hash = 14695981039346656037u) {
  for (char byte : bytes) hash = (hash ^ uint8_t(byte)) * 1099511628211u;
  return int64_t(hash | 1);
}

}  // namespace

int64_t CloudVersion::ThisPhone() { return Hash(player::User::Instance().UserUUID()); }

void CloudVersion::AddTo(std::string& bytes) const {
  std::string version;
  storage::Put(version, 1, number);
  storage::Put(version, 2, phone);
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
    }
  }
  return version;
}

int64_t ContentOf(std::string_view bytes) {
  uint64_t content = 0;
  storage::WireReader reader(bytes);
  for (storage::WireField field; reader.Next(field);) {
    if (field.tag != kField) content = uint64_t(Hash(field.whole, content));
  }
  return int64_t(content | 1);
}

}  // namespace net
