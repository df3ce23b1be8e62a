/*
 * Loads the content of the build piece by piece and gathers the faults in a Findings before it
 * gives a verdict. Each load passes through Try, which listens to the log meanwhile, so a
 * complaint counts as much as a failed load. RunSelfTest goes through pictures, other assets,
 * tables and levels, then throws with all faults or returns a summary.
 */
#include "app/developer/BuildPipelineTest.h"

#include <stdexcept>

#include "app/LevelEntry.h"
#include "config/GameTable.h"
#include "config/level/LevelScriptable.h"
#include "config/TableFormat.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Film.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/AnimationClip.h"
#include "engine/solid/Model.h"
#include "engine/sound/Sound.h"
#include "engine/text/TextLook.h"
#include "level/LevelLoader.h"

namespace app {
namespace {

using engine::Content;

// Whatever goes wrong while something is loaded is logged.
struct Findings {
  int count = 0;
  std::string faults;

  template <class Load>
  void Try(const std::string& name, Load load) {
    // Captures for this one load, so the lines can be put under its name.
    const engine::LogCapture log;
    const bool isLoaded = load();
    ++count;
    if (isLoaded && log.Lines().empty()) return;
    // The general words stand in only when the log gives no reason of its own.
    faults += name + (log.Lines().empty() ? " can't be read" : "");
    for (const auto& line : log.Lines()) faults += "\n  " + line.text;
    faults += "\n";
  }
  template <class Asset>
  void TryAll() {
    for (const std::string& name : Content::Names(Asset::Folder))
      Try(std::string(Asset::Folder) + name, [&] { return engine::Load<Asset>(name) != nullptr; });
  }
};

// As the chip gets them.
bool ReadPicture(const std::string& name) {
  // The decoded picture is dropped; what matters is whether decoding gets through. A name without
  // content makes value() throw inside the guard.
  return engine::Guarded(name, [&] {
    const std::string_view bytes = Content::Find(std::string(engine::Picture::Folder) + name).value();
    if (engine::ChipPicture::IsEncoded(bytes)) {
      engine::ChipPicture::Decode(bytes);
    } else {
      engine::Picture::Decode(name, bytes);
    }
  });
}

}  // namespace

std::string BuildPipelineTest::RunSelfTest() {
  Findings found;
  for (const std::string& name : Content::Names(engine::Picture::Folder))
    found.Try("pictures/" + name, [&] { return ReadPicture(name); });
  found.TryAll<engine::Sprite>();
  found.TryAll<engine::AnimationClip>();
  found.TryAll<engine::Film>();
  found.TryAll<engine::Model>();
  found.TryAll<engine::Sound>();
  found.TryAll<engine::Template>();
  found.TryAll<engine::TextLook>();
  for (const config::TableConfig& table : config::GameTable::LoadList()) {
    const std::string name(table.AssetName);
    // A listed table that this build doesn't contain is passed over and not counted.
    if (Content::Find("tables/" + name))
      found.Try("tables/" + name,
                [&] { return config::GameTable::LoadConfigSync(name, config::ContentPackage::Main, table); });
  }
  // Levels are numbered from 1, and the last one is included.
  for (int level = 1; level <= LevelCount(); ++level) {
    config::LevelScriptable data;
    found.Try("level " + std::to_string(level), [&] { return level::LoadLevel(level, data); });
  }
  // Thrown only at the end, so one run names everything that is wrong.
  if (!found.faults.empty()) throw std::runtime_error("[BuildPipelineTest] FAIL\n" + found.faults);
  return engine::Format("[BuildPipelineTest] PASS\n{} files can be read, {} levels among them", found.count,
                        LevelCount());
}

}  // namespace app
