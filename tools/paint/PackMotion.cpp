#include <map>

#include "engine/base/InParallel.h"
#include "engine/content/Template.h"
#include "engine/motion/ClipPresets.h"
#include "engine/particles/ParticlePresets.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Node.h"
#include "engine/sound/SoundRecipe.h"
#include "paint/Music.h"
#include "paint/Roads.h"

#ifndef SOUND_VERSION
#define SOUND_VERSION ""
#endif

namespace pack {
namespace {

using engine::Json;

// Each rule's `member` must name one of `known`.
void CheckRules(const Json& rules, const char* member, const Json& known) {
  for (const Json& rule : rules.Items()) {
    const Json& name = rule[member];
    if (!name.AsString().empty() && !known.Find(name.AsString())) {
      engine::FailField(name, "there is no \"" + name.AsString() + "\"");
    }
  }
}

void PackClips(Packing& packing, const Json& json, const std::string& file) {
  engine::ClipPresets presets;
  FromJson(json, presets);
  CheckRules(json["rules"], "preset", json["presets"]);
  engine::Content::AddBuiltIn(std::string(presets.File), json.Dump());  // for clips made by hand
  packing.Add(std::string(presets.File), json.Dump(), file);
}

void PackParticles(Packing& packing, const Json& json, const std::string& file) {
  engine::ParticlePresets presets;
  FromJson(json, presets);
  CheckRules(json["rules"], "effect", json["effects"]);
  engine::Node* node = engine::Node::Create("Check", nullptr, false);
  for (const auto& [name, systems] : presets.effects) {
    for (const Json& system : systems) {
      packing.mistakes.Catch(packing.Shown(file), [&, &system = system] {
        FromJson(system, *node->Add<engine::ParticleSystem>());
      });
    }
  }
  node->DestroyNow();
  packing.Add(std::string(presets.File), json.Dump(), file);
}

// The game gets the sounds rendered, and the rules for the names that share them.
void PackSounds(Packing& packing, const Json& json, const std::string& file) {
  engine::SoundPresets presets;
  FromJson(json, presets);
  CheckRules(json["rules"], "sound", json["sounds"]);
  Json rules;
  rules.Set("rules", json["rules"].IsNull() ? Json(Json::Array()) : json["rules"]);
  packing.Add(std::string(presets.File), rules.Dump(), file);

  struct Waiting {
    std::string name, description;
    const Json* recipe;
    std::string bytes, fault;
  };
  std::vector<Waiting> waiting;
  for (const auto& [name, recipe] : json["sounds"].Members()) {
    std::string description = "sound " SOUND_VERSION " " + name + " " + recipe.Dump();
    if (auto made = packing.FindMade(description)) {
      packing.AddAll(std::move(*made), file);
    } else {
      waiting.push_back({name, std::move(description), &recipe, {}, {}});
    }
  }
  if (!waiting.empty()) packing.progress("rendering " + std::to_string(waiting.size()) + " sounds");
  engine::InParallel(waiting.size(), [&](size_t i) {
    try {
      const engine::Sound sound = RenderSound(presets.sounds.at(waiting[i].name));
      waiting[i].bytes = IsMusic(sound) ? EncodeMusic(sound) : sound.Encode();
    } catch (const std::exception& e) {
      waiting[i].fault = e.what();
    }
  });
  for (Waiting& sound : waiting) {
    if (!sound.fault.empty()) packing.mistakes.Add(packing.Shown(file), sound.recipe->Line(), sound.fault);
    std::vector<NamedFile> files{{"sounds/" + sound.name, std::move(sound.bytes)}};
    if (sound.fault.empty()) packing.KeepMade(sound.description, files);
    packing.AddAll(std::move(files), file);
  }
}

}  // namespace

Json JoinMotion(Json whole, const Json& piece) {
  for (const auto& [name, value] : piece.Members()) {
    Json joined = value.IsArray() ? value : whole[name];
    for (const Json& item : whole[name].Items()) {
      if (value.IsArray()) joined.Append(item);
    }
    for (const auto& [key, member] : value.Members()) {
      if (joined.Find(key)) engine::FailField(member, "there is a \"" + key + "\" already");
      joined.Set(key, member);
    }
    whole.Set(name, std::move(joined));
  }
  return whole;
}

void PackMotion(Packing& packing) {
  struct Kind {
    std::string name;
    void (*pack)(Packing&, const Json&, const std::string& file);
  };
  const Kind kinds[] = {{"clips", PackClips}, {"particles", PackParticles}, {"sounds", PackSounds}};
  std::map<std::string, Json> pieces;  // by their files
  for (const std::string& file : packing.FilesIn("motion")) {
    if (auto piece = packing.ReadJson(file)) pieces.emplace(file, std::move(*piece));
  }
  for (const Kind& kind : kinds) {
    const std::string file = kind.name + ".json";
    auto json = packing.Has(file) ? packing.ReadJson(file) : std::nullopt;
    if (!json) continue;
    for (const auto& [name, piece] : pieces)
      packing.mistakes.Catch(packing.Shown(name),
                             [&] { *json = JoinMotion(std::move(*json), piece[kind.name]); });
    packing.mistakes.Catch(packing.Shown(file), [&] { kind.pack(packing, *json, file); });
  }
}

}  // namespace pack
