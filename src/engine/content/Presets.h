#pragma once
// One file that gives whole families of names what they stand for: content/clips.json, sounds.json and
// particles.json. It holds presets and rules; the first rule with a fitting pattern counts.
//
//   struct ClipPresets { static constexpr std::string_view File = "presets/clips"; FIELDS(presets, rules) ... };
//   if (const ClipPresets* presets = Presets<ClipPresets>()) ...
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"

namespace engine {

// "*" stands for any text without a slash, none too: "ui_*_open" fits "ui_card_open".
bool FitsPattern(std::string_view name, std::string_view pattern);

// The first rule whose `names` have a pattern for this name; null when none has.
template <class Rule>
const Rule* FindRule(const std::vector<Rule>& rules, std::string_view name) {
  for (const Rule& rule : rules) {
    for (const std::string& pattern : rule.names) {
      if (FitsPattern(name, pattern)) return &rule;
    }
  }
  return nullptr;
}

// The file as content has it now; null when it has none, or a faulty one.
template <class T>
const T* Presets() {
  static std::string known;
  static std::unique_ptr<T> presets;
  auto text = Content::Find(T::File);
  if (!text) return nullptr;
  if (known == *text) return presets.get();
  known = *text;
  auto read = std::make_unique<T>();
  bool sound = Guarded(T::File, [&] { FromJson(Json::Parse(known, T::File), *read); });
  presets = sound ? std::move(read) : nullptr;
  return presets.get();
}

}  // namespace engine
