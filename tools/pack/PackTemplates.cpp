/*
 * Packs the files under templates/ and tests them on the way. PackTemplates walks the files once:
 * it checks the asset names and clips of a template, hands its bytes to the built-in content and
 * to the package, and notes it in TemplateCheck. Run comes after that walk, because a template may
 * use one that is read later. What goes wrong lands in packing.mistakes under the file it belongs
 * to.
 */
#include <algorithm>
#include <map>

#include "core/Register.h"
#include "engine/content/Presets.h"
#include "engine/content/Template.h"
#include "engine/Engine.h"
#include "engine/motion/ClipPresets.h"
#include "pack/Roads.h"
#include "paint/AssetNames.h"

namespace pack {
namespace {

using engine::Json;

// The surest check of a template is to make it once. Under an inactive node nothing in it starts to run.
class TemplateCheck {
 public:
  explicit TemplateCheck(Packing& packing) : m_packing(packing) {
    engine::Engine::Connect();
    core::RegisterComponents();
    m_root = engine::Node::Create("Check", nullptr, false);
  }
  ~TemplateCheck() { m_root->DestroyNow(); }
  void Add(const std::string& name, const std::string& file, const Json& json) {
    m_templates[name] = {file, json};
  }
  void Run() {
    for (const auto& [name, entry] : m_templates) IsSound(name);
  }

 private:
  struct Entry {
    std::string file;
    Json json;
    bool isChecked = false, isSound = true;
  };

  // Those that it uses come first: a mistake belongs to the file that it stands in.
  bool IsSound(const std::string& name) {
    auto at = m_templates.find(name);
    // A name that was not added, such as that of a file without readable JSON, has no entry to
    // blame. The template that uses it is then still tried.
    if (at == m_templates.end()) return true;
    Entry& entry = at->second;
    if (entry.isChecked) return entry.isSound;
    // Marked before the descent, so that templates which use each other in a circle end here: the
    // second visit gets the default true instead of descending again.
    entry.isChecked = true;
    // The left side goes first: if something it uses is unsound, the template is not made at all,
    // and the same mistake is not reported again for its users.
    entry.isSound = UsesSoundOnes(entry.json) && m_packing.mistakes.Catch(m_packing.Shown(entry.file), [&] {
      if (auto made = engine::Load<engine::Template>(name)) made->Instantiate(m_root)->DestroyNow();
    });
    return entry.isSound;
  }
  bool UsesSoundOnes(const Json& json) {
    bool isSound = json["use"].IsNull() || IsSound(json["use"].AsString());
    for (const Json& child : json["children"].Items()) isSound &= UsesSoundOnes(child);
    return isSound;
  }

  Packing& m_packing;
  engine::Node* m_root;
  std::map<std::string, Entry> m_templates;
};

// Of a figure that stands still nobody knows that it was to move.
class ClipCheck {
 public:
  explicit ClipCheck(Packing& packing) : m_packing(packing) {
    engine::ClipPresets presets;
    if (const auto text = engine::Content::Find(presets.File)) FromJson(Json::Parse(*text), presets);
    for (const engine::ClipRule& rule : presets.rules)
      m_patterns.insert(m_patterns.end(), rule.names.begin(), rule.names.end());
  }
  void Look(const Json& json, const std::string& file) {
    for (const Json& item : json.Items()) Look(item, file);
    for (const auto& [key, value] : json.Members()) {
      Look(value, file);
      if (key != "Animation") continue;
      for (const Json& clip : value["clips"].Items()) LookFor(clip, file);
      LookFor(value["clip"], file);
    }
  }

 private:
  void LookFor(const Json& clip, const std::string& file) {
    const std::string& name = clip.AsString();
    const auto fits = [&](const std::string& pattern) { return engine::FitsPattern(name, pattern); };
    // A name passes if it is empty, if it is known under clips/, or if a clip preset has a pattern
    // for it.
    if (name.empty() || m_packing.Knows("clips/" + name) || std::ranges::any_of(m_patterns, fits)) return;
    m_packing.mistakes.Add(m_packing.Shown(file), clip.Line(), "there is no clip \"" + name + "\"");
  }
  Packing& m_packing;
  std::vector<std::string> m_patterns;
};

}  // namespace

void PackTemplates(Packing& packing) {
  TemplateCheck check(packing);
  ClipCheck clips(packing);
  for (const std::string& file : packing.FilesIn("templates")) {
    auto json = packing.ReadJson(file);
    if (!json) continue;
    CheckAssetNames(*json, file, packing);
    clips.Look(*json, file);
    std::string path = std::filesystem::path(file).replace_extension().generic_string();
    std::string bytes = packing.Read(file);
    engine::Content::AddBuiltIn(path, bytes);  // where the check finds it
    // The bytes are moved away here, so AddBuiltIn has to come before.
    packing.Add(path, std::move(bytes), file);
    check.Add(path.substr(engine::Template::Folder.size()), file, *json);
  }
  check.Run();
}

}  // namespace pack
