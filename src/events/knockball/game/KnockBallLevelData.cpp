#include "events/knockball/game/KnockBallLevelData.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "storage/Wire.h"

namespace events {
namespace {

template <class T>
concept HasTags = requires(T& t) {
  T::Tags(t, [](int, auto&) {});
};

// Zeros are left out, and read as what the record says of itself.
struct Writer {
  std::string& out;
  template <HasTags T>
  static std::string Encode(const T& record) {
    std::string message;
    T::Tags(record, Writer{message});
    return message;
  }
  template <storage::Scalar T>
  void operator()(int tag, const T& value) const {
    if (value != T{}) storage::Put(out, tag, value);
  }
  void operator()(int tag, const engine::Vec3& value) const {
    std::string message;
    const Writer writer{message};
    writer(1, value.x), writer(2, value.y), writer(3, value.z);
    storage::PutBytes(out, tag, message);
  }
  void operator()(int tag, const engine::Quat& value) const {  // whole: its w of 0 must not read as 1
    std::string message;
    int number = 0;
    for (const float each : {value.x, value.y, value.z, value.w}) storage::Put(message, ++number, each);
    storage::PutBytes(out, tag, message);
  }
  template <HasTags T>
  void operator()(int tag, const std::vector<T>& records) const {
    for (const T& record : records) storage::PutBytes(out, tag, Encode(record));
  }
};

struct Reader {
  const storage::WireField& field;
  template <HasTags T>
  static T Decode(std::string_view message) {
    T record;
    storage::WireReader reader(message);
    for (storage::WireField field; reader.Next(field);) T::Tags(record, Reader{field});
    return record;
  }
  template <storage::Scalar T>
  void operator()(int tag, T& value) const {
    if (tag == field.tag) storage::Take(field, value);
  }
  void operator()(int tag, engine::Vec3& value) const {
    if (tag == field.tag) value = {}, Numbers({&value.x, &value.y, &value.z});
  }
  void operator()(int tag, engine::Quat& value) const {
    if (tag == field.tag) value = {}, Numbers({&value.x, &value.y, &value.z, &value.w});
  }
  template <HasTags T>
  void operator()(int tag, std::vector<T>& records) const {
    if (tag == field.tag) records.push_back(Decode<T>(storage::ToText(field)));
  }
  void Numbers(std::initializer_list<float*> numbers) const {
    storage::WireReader reader(storage::ToText(field));
    for (storage::WireField part; reader.Next(part);) {
      if (part.tag >= 1 && size_t(part.tag) <= numbers.size())
        storage::Take(part, *numbers.begin()[part.tag - 1]);
    }
  }
};

template <class T>
void AddOnce(std::vector<T>& list, T value) {
  if (std::ranges::find(list, value) == list.end()) list.push_back(value);
}

}  // namespace

std::string KnockBallLevelCode::GetLevelName(int id) { return engine::Format("KnockBallLevel{:07}", id); }

std::string KnockBallLevelData::ToBytes() const { return Writer::Encode(*this); }

KnockBallLevelData KnockBallLevelData::FromBytes(std::string_view bytes) {
  return Reader::Decode<KnockBallLevelData>(bytes);
}

int KnockBallLevelData::CountItems() const {
  int count = 0;
  for (const KnockBallPanelData& panel : panels) count += int(panel.items.size());
  return count;
}

std::vector<int> KnockBallLevelData::CollectItemIds() const {
  std::vector<int> ids;
  for (const KnockBallPanelData& panel : panels) {
    for (const KnockBallPanelItemData& item : panel.items) AddOnce(ids, item.itemId);
  }
  return ids;
}

std::vector<KnockBallLevelFeatureType> KnockBallLevelData::CollectFeatureTypes() const {
  using enum KnockBallLevelFeatureType;
  std::vector<KnockBallLevelFeatureType> types;
  const auto add = [&](KnockBallLevelFeatureType type, auto has) {
    if (std::ranges::any_of(panels, has)) types.push_back(type);
  };
  add(PanelMove, [](const auto& panel) { return panel.moveXOffset > 0 && panel.moveXSpeed > 0; });
  add(PanelRotate, [](const auto& panel) { return panel.rotateSpeed != 0; });
  add(PanelLift, [](const auto& panel) { return panel.moveYOffset > 0 && panel.moveYSpeed > 0; });
  if (!obstacles.empty()) types.push_back(Obstacle);
  return types;
}

}  // namespace events
