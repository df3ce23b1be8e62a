/*
 * Finds large pictures of which some window shows only a small part. It first goes through the
 * window templates, gathers the sprites that each one uses, also by way of other templates, and
 * adds up their areas by sheet and window. Then it compares these sums with the size of each sheet
 * and writes a line for those that are large enough.
 */
#include "pack/MixedSheets.h"

#include <map>
#include <set>

#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Template.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"

namespace pack {
namespace {

using engine::Json;

constexpr double kLarge = 1e6;   // pixels of a sheet that is worth a word
constexpr double kLittle = 0.1;  // of it
constexpr size_t kCommon = 12;   // windows that show a sheet which is everybody's

struct Reader {
  const engine::Package& package;

  // What isn't in the package reads as an empty object, so a missing sprite ends up without a
  // picture and is passed over.
  Json Read(std::string_view folder, const std::string& name) const {
    return Json::Parse(package.Find(std::string(folder) + name).value_or("{}"), name);
  }
  // The sprites of a template and of those that it uses.
  void Collect(const Json& json, std::set<std::string>& sprites) const {
    // Goes into lists and members at any depth. As the names land in a set, a sprite that a window
    // uses ten times counts once.
    for (const Json& item : json.Items()) Collect(item, sprites);
    for (const auto& [key, value] : json.Members()) {
      if (key == "sprite") sprites.insert(value.AsString());
      if (key == "use") Collect(Read(engine::Template::Folder, value.AsString()), sprites);
      Collect(value, sprites);
    }
  }
};

}  // namespace

std::vector<std::string> FindMixedSheets(const engine::Package& package) {
  const Reader reader{package};
  std::map<std::string, std::map<std::string, double>> shown;  // sheet, window: pixels
  for (std::string_view path : package.Names()) {
    const std::string folder = std::string(engine::Template::Folder) + "UICtrl";
    if (!path.starts_with(folder)) continue;
    const std::string window(path.substr(engine::Template::Folder.size()));
    std::set<std::string> sprites;
    reader.Collect(reader.Read(engine::Template::Folder, window), sprites);
    for (const std::string& name : sprites) {
      engine::SpriteData sprite;
      engine::FromJson(reader.Read(engine::Sprite::Folder, name), sprite);
      // Several sprites of a window may lie on one sheet, so their areas are added up.
      if (!sprite.picture.empty()) shown[sprite.picture][window] += double(sprite.width) * sprite.height;
    }
  }
  std::vector<std::string> lines;
  for (const auto& [sheet, windows] : shown) {
    const auto bytes = package.Find(std::string(engine::Picture::Folder) + sheet);
    // A sheet that more than kCommon windows show is left out, however little each of them takes.
    if (!bytes || windows.size() > kCommon) continue;
    const engine::PictureSize size = engine::ReadPictureSize(*bytes);
    const double pixels = double(size.width) * size.height;
    std::string little;
    for (const auto& [window, part] : windows) {
      // Of 2048 by 2048 pixels, about 4.2 million, a window with 120000 has 2.9%. That is below a
      // tenth, and is written as 3%.
      if (part < kLittle * pixels)
        little +=
            engine::Format("{}{:.0f}% of it in {}", little.empty() ? "" : ", ", 100 * part / pixels, window);
    }
    if (pixels >= kLarge && !little.empty())
      lines.push_back(engine::Format("{}, {:.1f} million pixels: {}", sheet, pixels / 1e6, little));
  }
  return lines;
}

}  // namespace pack
