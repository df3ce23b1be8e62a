/*
 * Keeps the bubble settings steady for a run. Levels() stores the poster's text the first time it
 * is needed, reads it into a map by item level and goes on using that text until
 * ResetOnMergeActivityCycleReset empties it.
 */
#include "activities/merge/bubbles/MergeBubbleData.h"

#include <cstdlib>

#include "engine/base/Guard.h"

namespace activities {

void MergeBubbleData::ResetOnMergeActivityCycleReset() {
  // The empty text makes the next Levels() take the poster's settings anew. lifetimeFreeUsed is
  // left alone, since it holds for good and not for a run.
  configJson = std::string();
  cycleFirstTriggered = false;
  chainNextLevel = 0;
}

std::string Poster_MergeBubble::GetBubbleConfigJson() const {
  return GetStringValue("config_id", R"({
    "4": {"price": 500, "unlock_level": 0, "probability": 30},
    "5": {"price": 1000, "unlock_level": 5, "probability": 30},
    "6": {"price": 2000, "unlock_level": 6, "probability": 30},
    "7": {"price": 4000, "unlock_level": 7, "probability": 30},
    "8": {"price": 8000, "unlock_level": 8, "probability": 30}
  })");
}

// None of a text that can't be read.
const std::map<int, MergeBubbleLevelConfig>& MergeBubbleConfig::Levels() {
  static std::string s_text;
  static std::map<int, MergeBubbleLevelConfig> s_levels;
  MergeBubbleData& data = MergeBubbleData::Instance();
  if (data.configJson->empty()) {
    if (std::string text = Poster_MergeBubble::Instance().GetBubbleConfigJson(); !text.empty())
      data.configJson = text;
  }
  if (s_text == data.configJson.Get()) return s_levels;
  // Remembered before reading, so a broken text is tried once and not on every call; it leaves the
  // map empty, which turns bubbles off.
  s_text = data.configJson;
  s_levels.clear();
  engine::Guarded("the settings of merge bubbles", [] {
    // Read into a map of its own first, so a failure halfway leaves no half-filled settings
    // behind.
    std::map<int, MergeBubbleLevelConfig> levels;
    config::PosterBase::ReadText(s_text, "merge bubbles", [&](const engine::Json& config) {
      for (const auto& [level, values] : config.Members())
        engine::FromJson(values, levels[std::atoi(level.c_str())]);
    });
    s_levels = std::move(levels);
  });
  return s_levels;
}

bool MergeBubbleConfig::IsBubbleSwitchOn() {
  return Poster_MergeBubble::Instance().GetBubbleSwitch() && !Levels().empty();
}

std::optional<MergeBubbleLevelConfig> MergeBubbleConfig::GetLevelConfig(int itemLevel) {
  const auto at = Levels().find(itemLevel);
  return at == Levels().end() ? std::nullopt : std::optional(at->second);
}

}  // namespace activities
