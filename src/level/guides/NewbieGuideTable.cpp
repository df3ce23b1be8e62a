/*
 * Carries guide steps from JSON to protobuf bytes and from there into the map that Lookup
 * searches. Encode writes the bytes and Load reads them back; both go by the same key, which
 * Encode also stores as the id of the step. A pointer from Lookup points into the map, so it holds
 * only until the next Load that succeeds.
 */
#include "level/guides/NewbieGuideTable.h"

#include <google/protobuf/util/json_util.h>

#include "config/BinaryHelper.h"
#include "core/ProtobufHelper.h"
#include "engine/base/Json.h"
#include "records/NewbieGuide.pb.h"

namespace level {
namespace {

using engine::Vec2;

NewbieGuideData ConvertToData(const Game::Proto::NewbieGuideDataProto& row) {
  const auto cell = [](const Game::Proto::Point& point) { return Vec2{point.x(), point.y()}; };
  NewbieGuideData data{.ID = row.id(),
                       .HandOriPos = cell(row.startpos()),
                       .HandTarPos = cell(row.endpos()),
                       .responseType = ResponseType(row.responsetype()),
                       .BackgroundY = row.yoffset(),
                       .TextContentId = row.contentid(),
                       .GuideType = row.guidetype(),
                       .FullScreenGuideTitle = row.fullscreenguidetile(),
                       .FullScreenGuideDesc = row.fullscreenguidedesc(),
                       .FullScreenGuideIcon = row.fullscreenguideicon()};
  for (const auto& point : row.highlightarea()) data.HandleBoxPosLst.push_back(cell(point));
  return data;
}

}  // namespace

const NewbieGuideData* NewbieGuideTable::Lookup(int key) const {
  const auto at = m_list.find(key);
  return at == m_list.end() ? nullptr : &at->second;
}

void NewbieGuideTable::Load(std::string_view bytes) {
  Game::Proto::ConfNewbieGuideData data;
  try {
    core::ProtobufHelper::ReadBytes(data, bytes);
  } catch (const std::exception& e) {
    throw config::DataError(e.what());
  }
  // Filled aside and moved in at the very end, so that a key found twice leaves the old steps as
  // they were.
  std::map<int, NewbieGuideData> list;
  for (const auto& entry : data.guidedata()) {
    // emplace doesn't overwrite: its second is false when the key is there already.
    if (!list.emplace(entry.key(), ConvertToData(entry.value())).second) {
      throw config::DataError("two steps have the key " + std::to_string(entry.key()));
    }
  }
  m_list = std::move(list);
}

// A list of steps: the members of the record, and in place of its id a "level" and a "step".
std::string NewbieGuideTable::Encode(const engine::Json& source) {
  Game::Proto::ConfNewbieGuideData data;
  for (engine::Json step : source.Items()) {
    // Read before both members are removed, as the parser refuses names that the message doesn't
    // have. Level 3, step 2 becomes 10 * 900003 + 2 = 9000032; a step 10 would run into the keys
    // of level 4.
    const int key = Key(int(step["level"].AsInt()), int(step["step"].AsInt()));
    step.Remove("level");
    step.Remove("step");
    auto& entry = *data.add_guidedata();
    const auto status = google::protobuf::util::JsonStringToMessage(step.Dump(), entry.mutable_value());
    if (!status.ok()) throw engine::JsonError("", step.Line(), std::string(status.message()));
    // Set after the parse, so that the reckoned key wins over an id in the source.
    entry.set_key(key);
    entry.mutable_value()->set_id(key);
  }
  return data.SerializeAsString();
}

}  // namespace level
