/*
 * Reads the build settings from JSON over the defaults of the struct. Get loads them once and
 * keeps them for the rest of the run.
 */
#include "config/GameSettings.h"

#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"

namespace config {

std::shared_ptr<const GameSettings> GameSettings::Decode(std::string_view name, std::string_view bytes) {
  auto settings = std::make_shared<GameSettings>();
  FromJson(engine::Json::Parse(bytes, name), *settings);
  return settings;
}

const GameSettings& GameSettings::Get() {
  static const engine::Asset<GameSettings> settings = [] {
    auto shipped = engine::Load<GameSettings>("GameSettings");
    // Without shipped settings the defaults stand in, so Get always has an object to refer to.
    return shipped ? shipped : std::make_shared<const GameSettings>();
  }();
  return *settings;
}

}  // namespace config
