#pragma once
// Plain structs as protobuf messages, for files whose fields have numbers of their own:
//
//   struct MapCloudPoint {
//     int AreaGroupID = 0;
//     engine::Vec3 Position;
//     template <class Self, class Visit>
//     static void Tags(Self& self, Visit&& visit) {
//       visit(1, self.AreaGroupID), visit(2, self.Position);
//     }
//   };
//   std::string bytes = ToTagWire(point);
//   auto point = FromTagWire<MapCloudPoint>(bytes);      // throws WireError
//
// Zeros are left out, and read as what the struct says of itself.
#include <initializer_list>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "storage/Wire.h"

namespace storage {

template <class T>
concept HasTags = requires(T& t) {
  T::Tags(t, [](int, auto&) {});
};

struct TagWriter {
  std::string& out;
  template <HasTags T>
  static std::string Encode(const T& record) {
    std::string message;
    T::Tags(record, TagWriter{message});
    return message;
  }
  template <Scalar T>
  void operator()(int tag, const T& value) const {
    if (value != T{}) Put(out, tag, value);
  }
  void operator()(int tag, const engine::Vec3& value) const {
    std::string message;
    const TagWriter writer{message};
    writer(1, value.x), writer(2, value.y), writer(3, value.z);
    PutBytes(out, tag, message);
  }
  void operator()(int tag, const engine::Quat& value) const {  // whole: its w of 0 must not read as 1
    std::string message;
    int number = 0;
    for (const float each : {value.x, value.y, value.z, value.w}) Put(message, ++number, each);
    PutBytes(out, tag, message);
  }
  template <class T>
  void operator()(int tag, const std::vector<T>& list) const {
    for (const T& item : list) {
      if constexpr (Scalar<T>) {
        Put(out, tag, item);
      } else {
        PutBytes(out, tag, Encode(item));
      }
    }
  }
  template <HasTags T>
  void operator()(int tag, const std::optional<T>& record) const {
    if (record) PutBytes(out, tag, Encode(*record));
  }
};

struct TagReader {
  const WireField& field;
  template <HasTags T>
  static T Decode(std::string_view message) {
    T record;
    WireReader reader(message);
    for (WireField field; reader.Next(field);) T::Tags(record, TagReader{field});
    return record;
  }
  template <Scalar T>
  void operator()(int tag, T& value) const {
    if (tag == field.tag) Take(field, value);
  }
  void operator()(int tag, engine::Vec3& value) const {
    if (tag == field.tag) value = {}, Numbers({&value.x, &value.y, &value.z});
  }
  void operator()(int tag, engine::Quat& value) const {
    if (tag == field.tag) value = {}, Numbers({&value.x, &value.y, &value.z, &value.w});
  }
  template <class T>
  void operator()(int tag, std::vector<T>& list) const {
    if (tag != field.tag) return;
    if constexpr (Scalar<T>) {
      TakeItems(field, list);
    } else {
      list.push_back(Decode<T>(ToText(field)));
    }
  }
  template <HasTags T>
  void operator()(int tag, std::optional<T>& record) const {
    if (tag == field.tag) record = Decode<T>(ToText(field));
  }

 private:
  void Numbers(std::initializer_list<float*> numbers) const {
    WireReader reader(ToText(field));
    for (WireField part; reader.Next(part);) {
      if (part.tag >= 1 && size_t(part.tag) <= numbers.size()) Take(part, *numbers.begin()[part.tag - 1]);
    }
  }
};

template <HasTags T>
std::string ToTagWire(const T& record) {
  return TagWriter::Encode(record);
}
template <HasTags T>
T FromTagWire(std::string_view message) {
  return TagReader::Decode<T>(message);
}

}  // namespace storage
