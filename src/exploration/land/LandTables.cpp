/*
 * Reads and writes the rows for a land's beginning and its roles, turns places into text and back,
 * and finds an animation's row by name. Load and Save of a row go through its fields in the same
 * order, with nothing in the stream to name them, so a field added to one must stand at the same
 * spot in the other.
 */
#include "exploration/land/LandTables.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "config/TableFormat.h"
#include "engine/base/Format.h"

namespace exploration {
namespace {

constexpr char kBetween = '|';

// from_chars takes neither leading blanks nor a plus sign, so both are skipped. Text without a
// number gives 0, as does empty text, where min turns npos into the text's end.
float ToNumber(const std::string& text) {
  float number = 0;
  const size_t begin = std::min(text.find_first_not_of(" +"), text.size());
  std::from_chars(text.data() + begin, text.data() + text.size(), number);
  return number;
}

}  // namespace

engine::Vec3 ParseVector3(const std::string& text) {
  std::array<float, 3> parts{};
  size_t begin = 0;
  for (size_t i = 0; i < parts.size(); ++i) {
    const size_t end = text.find(kBetween, begin);
    // Fewer than three parts give a zero vector, not a half filled one: "1.5|-2" ends here at the
    // second part. The third part may run to the end of the text.
    if (end == text.npos && i + 1 < parts.size()) return {};
    parts[i] = ToNumber(text.substr(begin, end - begin));
    begin = end + 1;
  }
  return {parts[0], parts[1], parts[2]};
}

std::string WriteVector3(engine::Vec3 place) {
  return engine::Format("{}{}{}{}{}", place.x, kBetween, place.y, kBetween, place.z);
}

void FogExplorationMapInitTableData::Load(config::BinaryHelper& in) {
  ID = in.ReadInt();
  CameraInitPosition = ParseVector3(in.ReadString());
  CameraInitSize = in.ReadFloat();
  RoleInitIds = config::ConvertorTool::StringToList_Int(in.ReadString(), kBetween);
  MapInitTimeLineAssetName = in.ReadString();
  for (int* each : {&MapLoopBGAudioID, &LeftBottomX, &LeftBottomY, &RightTopX, &RightTopY})
    *each = in.ReadInt();
}

void FogExplorationMapInitTableData::Save(config::BinaryHelper& out) const {
  out.Write(ID);
  out.Write(WriteVector3(CameraInitPosition));
  out.Write(CameraInitSize);
  out.Write(config::ConvertorTool::ListToString(RoleInitIds, kBetween));
  out.Write(MapInitTimeLineAssetName);
  for (const int each : {MapLoopBGAudioID, LeftBottomX, LeftBottomY, RightTopX, RightTopY}) out.Write(each);
}

void MapRoleConfigTableData::Load(config::BinaryHelper& in) {
  ID = in.ReadInt();
  PrefabName = in.ReadString();
  InitPosition = ParseVector3(in.ReadString());
  InitRotation = in.ReadFloat();
}

void MapRoleConfigTableData::Save(config::BinaryHelper& out) const {
  out.Write(ID);
  out.Write(PrefabName);
  out.Write(WriteVector3(InitPosition));
  out.Write(InitRotation);
}

// Goes through the rows in order; null when none has that name.
const FogExplorationRoleAnimTableData* FogExplorationRoleAnimTable::Lookup(std::string_view animation) const {
  const auto row = std::ranges::find(Rows(), animation, &FogExplorationRoleAnimTableData::AnimationName);
  return row == Rows().end() ? nullptr : &*row;
}

}  // namespace exploration
