#include "engine/draw/SortingLayers.h"

#include <algorithm>

#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

struct Layers {
  std::vector<std::string> names;

  Layers() {
    auto add = [this](std::initializer_list<const char*> more) {
      names.insert(names.end(), more.begin(), more.end());
    };
    auto addNumbered = [this](const std::string& name, int count, int digits) {
      for (int i = 1; i <= count; ++i) {
        std::string number = std::to_string(i);
        names.push_back(name + std::string(size_t(std::max(0, digits - int(number.size()))), '0') + number);
      }
    };
    add({"Default"});
    add({"Bottom"});                      // windows and bars behind the board's own effects
    add({"BlockBottom", "Block"});        // what lies under the pieces, and the pieces
    addNumbered("ConveyorMask0", 20, 1);  // pieces on their way through a belt's end, one for each belt
    addNumbered("EntryMask", 16, 2);      // new pieces dropping in, one for each row or column
    add({"TeleportMask"});                // pieces on their way through a teleport
    add({"Effect"});                      // above the board
    add({"UI", "UIMiddle", "UITop"});     // windows; effects of the picture behind end below "UI"
  }
};

const Layers& All() {
  static const Layers layers;
  return layers;
}

}  // namespace

const std::vector<std::string>& SortingLayers::Names() { return All().names; }

bool SortingLayers::Has(std::string_view name) {
  return std::find(Names().begin(), Names().end(), name) != Names().end();
}

SortingLayer::SortingLayer(std::string_view name) {
  const auto& names = All().names;
  auto at = std::find(names.begin(), names.end(), name);
  if (at != names.end()) {
    m_value = int16_t(at - names.begin());
  } else if (!name.empty()) {
    LogWarning("there is no sorting layer " + std::string(name));
  }
}

SortingLayer SortingLayer::FromValue(int value) {
  SortingLayer layer;
  if (value >= 0 && value < int(All().names.size())) layer.m_value = int16_t(value);
  return layer;
}

const std::string& SortingLayer::Name() const { return All().names[size_t(m_value)]; }

void FromJson(const Json& json, SortingLayer& out, FieldLinks*) {
  if (!json.IsString()) FailField(json, "the name of a sorting layer was expected");
  const std::string& name = json.AsString();
  if (!SortingLayers::Has(name)) FailField(json, "there is no sorting layer \"" + name + "\"");
  out = SortingLayer(name);
}

Json ToJson(SortingLayer value) { return value.Name(); }

}  // namespace engine
