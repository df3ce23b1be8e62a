/*
 * Keeps the settings for purchase forecasts that remote configuration sends as JSON. Apply fetches
 * the text, Read turns it into a PredictModelConfig, and the aggregator is then told to start over
 * with it. ConfigFor hands the settings out while the topic is there, the switch is on and the
 * version fits.
 */
#include "level/difficulty/predictor/Poster_PurchasePrediction.h"

#include <algorithm>
#include <cctype>

#include "core/utils/Texts.h"
#include "level/difficulty/predictor/CogvaneAggregator.h"

namespace level {
namespace {

using core::Utils::Lower;
using engine::Json;

// "V1_V2_default": "v1_v2"
std::string NormalizeKey(std::string_view name) {
  // Cuts at the second underscore. A name with fewer than two is kept whole, since substr up to
  // npos takes everything.
  const size_t first = name.find('_');
  const size_t second = first == name.npos ? first : name.find('_', first + 1);
  return Lower(name.substr(0, second));
}

// Each is [threshold, switch]; what isn't like that switches nothing.
PredictModelConfig::LevelConfig LevelOf(const Json& pair) {
  const Json::Array& items = pair.Items();
  return {!items.empty() ? float(items[0].AsDouble()) : 0, items.size() > 1 && items[1].AsBool()};
}

// Callers pass the field's present value as the fallback, so a limit that isn't sent keeps the
// default from the struct.
int LimitOf(const Json& version, std::string_view name, int fallback) {
  return int(version[name].AsInt(fallback));
}

}  // namespace

// The result is empty when the text holds no JSON object, which lets the caller tell "unreadable"
// from "switched off".
std::optional<PredictModelConfig> PredictModelConfig::Read(std::string_view text) {
  std::optional<PredictModelConfig> read;
  const auto take = [&read](const Json& json) {
    if (!json.IsObject()) return;
    PredictModelConfig& config = read.emplace();
    config.Switch = json["switch"].AsBool();
    // The version's name is itself the key, so the block is found by its shape: the first object
    // that isn't "switch". Further blocks are ignored.
    const auto version = std::ranges::find_if(json.Members(), [](const auto& member) {
      return member.first != "switch" && member.second.IsObject();
    });
    // Without a block the switch is kept but VersionKey stays empty, and no named version matches
    // it.
    if (version == json.Members().end()) return;
    config.VersionKey = NormalizeKey(version->first);
    const Json& values = version->second;
    config.IsResultActivated = values["AD_Switch"].AsBool();
    // Levels come as text keys: "50": [0.3, true] becomes Levels[50] with threshold 0.3 and its
    // switch on. atoi makes 0 of a key that isn't a number.
    for (const auto& [level, pair] : values["Levels"].Members())
      config.Levels[std::atoi(level.c_str())] = LevelOf(pair);
    config.PUserAdLevels = LimitOf(values, "P_User_AD_Levels", config.PUserAdLevels);
    config.PUserAdDays = LimitOf(values, "P_User_AD_Days", config.PUserAdDays);
    config.AbnormalUserAdLevel = LimitOf(values, "Abnormal_User_AD_Level", config.AbnormalUserAdLevel);
    config.AbnormalUserAdDays = LimitOf(values, "Abnormal_User_AD_Days", config.AbnormalUserAdDays);
  };
  try {
    config::PosterBase::ReadText(text, "predict_model_config", take);
  } catch (const engine::JsonError&) {}
  return read;
}

// Points into m_config, which the next Apply overwrites, so ask again rather than keep the
// pointer. Case doesn't matter, as both sides are in lower case.
const PredictModelConfig* Poster_PurchasePrediction::ConfigFor(std::string_view version) const {
  return GotTopic() && m_config.Switch && m_config.VersionKey == Lower(version) ? &m_config : nullptr;
}

void Poster_PurchasePrediction::RemoteValueGet() { Apply(); }

// Without a text of its own the topic asks for nothing.
void Poster_PurchasePrediction::Apply() {
  const std::string text = GetStringValue("predict_model_config", R"({"switch": false})");
  // Unreadable text leaves the former settings in force. Init runs in either case, and after the
  // assignment, so that it meets the new values.
  if (auto config = PredictModelConfig::Read(text)) m_config = std::move(*config);
  CogvaneAggregator::Instance().Init();
}

}  // namespace level
