/*
 * Reads one data line: an optional cell number, the name of a member, then its JSON. The name is
 * compared with those listed for a level or for a cell, and the overload of Read for the matching
 * member's type decides whether the value is appended, replaced or merged.
 */
#include "config/level/LevelDataLines.h"

#include <charconv>

#include "engine/base/JsonFields.h"

namespace config {
namespace {

using engine::Json;
using engine::JsonError;

template <class T>
void Read(const Json& json, std::vector<T>& list) {
  // Adds one element for each line, so a list of three takes three lines.
  engine::FromJson(json, list.emplace_back());
}
template <class T>
void Read(const Json& json, std::optional<T>& record) {
  // A later line for the same cell replaces the record.
  engine::FromJson(json, record.emplace());
}
void Read(const Json& json, int& number) { engine::FromJson(json, number); }
void Read(const Json& json, std::map<int, std::vector<int>>& lists) {
  std::map<int, std::vector<int>> more;
  engine::FromJson(json, more);
  // merge keeps the list already stored under a key: a second line with key 4 does not change the
  // first one's list.
  lists.merge(more);
}

// Each calls `member` with the name and the member it stands for.
template <class Member>
void EachOfLevel(LevelScriptableData& level, Member member) {
// The name in the text must match the member's spelling exactly, capitals included.
#define LIST(name) member(#name, level.name)
  LIST(squareTargetList);
  LIST(SplitList);
  LIST(CantAsGreedyTargetList);
  LIST(CantAsBubbleTargetList);
  LIST(MagicBatWeight);
  LIST(GiftBoxPageDataList);
  LIST(CantAsGiftBoxTargetList);
  LIST(GiftBoxFirstTargetList);
  LIST(CreamMachineTileds);
  LIST(PicnicBasketBlockDataList);
  LIST(CoffeeMakerCantAsTargetList);
  LIST(CoffeeMakerFirstTargetList);
  LIST(JellyfishFirstTargetList);
  LIST(JuiceColorLimit);
  LIST(JuiceFirstColor);
  LIST(CantAsBreadTargetList);
  LIST(BlindsBlockDataList);
  LIST(SawmillList);
  LIST(RomanColumnList);
  LIST(BoxingGloveBlockerDataList);
  LIST(BreadDogList);
  LIST(CantAsBlockerTargetDic);
  LIST(GenericObstacleDataList);
  LIST(MapBlockDataList);
  LIST(SuitcaseTiledBlockDataList);
#undef LIST
}
template <class Member>
void EachOfCell(LevelTiledData& cell, Member member) {
#define RECORD(name) member(#name, cell.name)
  RECORD(ribbonsData);
  RECORD(iceCreamPathData);
  RECORD(mintData);
  RECORD(CreamIdx);
  RECORD(lampPathData);
  RECORD(specialDropList);
  RECORD(ivyPathData);
  RECORD(candiesPathData);
  RECORD(ufoPathData);
  RECORD(waterMirrorData);
  RECORD(cowMachinePathData);
#undef RECORD
}

std::string_view TakeWord(std::string_view& text) {
  // With only blanks left the search finds nothing, and min cuts the skip to the length of the
  // text; the word is then empty.
  text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
  const std::string_view word = text.substr(0, text.find_first_of(" \t"));
  text.remove_prefix(word.size());
  return word;
}

}  // namespace

void ReadLevelData(LevelScriptableData& level, std::string_view text, int line) {
  std::string_view name = TakeWord(text);
  int guid = -1;
  // A first word that starts with a number picks a cell; otherwise it is already the member's
  // name.
  const bool isOfCell = std::from_chars(name.data(), name.data() + name.size(), guid).ec == std::errc();
  if (isOfCell && (guid < 0 || guid >= int(level.tiledData.size())))
    throw JsonError("", line, "there is no such cell");
  if (isOfCell) name = TakeWord(text);
  bool isKnown = false;
  auto read = [&](std::string_view member, auto& value) {
    // The JSON is parsed only once a name matches, so an unknown name is reported as such even if
    // its JSON is broken.
    if (member != name) return;
    isKnown = true;
    Read(Json::Parse(text), value);
  };
  try {
    isOfCell ? EachOfCell(level.GetTiled(guid), read) : EachOfLevel(level, read);
  } catch (const JsonError& e) {
    // The parser sees just the rest of this line, so its reason is kept and the line of the
    // drawing put in.
    throw JsonError("", line, e.reason);
  }
  if (!isKnown) throw JsonError("", line, "there is no data \"" + std::string(name) + "\"");
}

}  // namespace config
