// What phones get of the real content, and what is fetched later: the screens that everybody sees lack nothing.
#include "pack/Served.h"

#include <gtest/gtest.h>

#include <set>

#include "assets/served/ContentManifest.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Letters.h"
#include "engine/files/Files.h"
#include "engine/text/FontList.h"
#include "support/Pictures.h"
#include "support/TemporaryFolder.h"

namespace {

using engine::Json;
using engine::Package;

// The sprites of a template, and of those that it uses.
void Collect(const Package& package, const Json& json, std::set<std::string>& sprites) {
  // Walks through the whole tree, so sprites of children at any depth are found. A "use" leads
  // into another template, which is read from the same package; one that isn't there counts as
  // empty. Templates must not use each other in a circle, or this would never end.
  for (const Json& item : json.Items()) Collect(package, item, sprites);
  for (const auto& [key, value] : json.Members()) {
    if (key == "sprite") sprites.insert(value.AsString());
    if (key == "use")
      Collect(package, Json::Parse(package.Find("templates/" + value.AsString()).value_or("{}"), ""),
              sprites);
    Collect(package, value, sprites);
  }
}

TEST(ServedTest, NothingThatIsAlwaysThereComesLater) {
  // The package lies beside the test program, so it has to be built before this test runs.
  const auto pack = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack";
  const auto whole = Package::Open(pack.string());
  pack::AssetGroups groups;
  const auto file = (tests::SourceFolder() / "content/groups.json").string();
  engine::FromJson(Json::Parse(*engine::Files::Read(file), file), groups);
  const tests::TemporaryFolder folder;
  pack::WriteServed(*whole, groups, folder.Path());

  const auto game = Package::Open(folder.Path() + "/game.pack");
  std::vector<std::string> alwaysThere = {
      "UICtrlTab",        "UICtrlHomepage",    "UICtrlUserProperty", "UICtrlGame",         "UICtrlMenuPlay",
      "UICtrlTeam",       "UICtrlTabAreas",    "UICtrlTabSetting",   "UICtrlShopMain",     "UICtrlGameComplete",
      "UICtrlGameFailed", "UICtrlHeadSetting", "AreaGarden",         "UICtrlTabLeaderBoard",
      "UICtrlTeamUnlock"};
  for (const std::string_view name : whole->Names()) {  // other players may wear them
    if (name.starts_with("templates/HeadFrame")) alwaysThere.emplace_back(name.substr(name.find('/') + 1));
  }
  // Fifteen names are written above, so at least sixteen head frames must have been found.
  // Otherwise a changed prefix would quietly empty that part of the test.
  EXPECT_GT(alwaysThere.size(), 30u);
  for (const std::string& name : alwaysThere) {
    std::set<std::string> sprites;
    Collect(*whole, Json::Parse(whole->Find("templates/" + name).value_or("{}"), name), sprites);
    for (const std::string& sprite : sprites) {
      // Compares the two packages instead of demanding each sprite: a name that the whole package
      // doesn't have either is no loss from sharing out.
      EXPECT_EQ(whole->Find("sprites/" + sprite).has_value(), game->Find("sprites/" + sprite).has_value())
          << name << ": " << sprite;
    }
  }

  // Shared out, not lost: each file is in the game, or in one group.
  const auto manifest = assets::ContentManifest::Read(game->Find("manifests/App2").value());
  size_t later = 0;
  // Built-in groups lie in the game already, so counting them here would count their files twice.
  for (const auto& [name, group] : manifest.groups) later += group.isBuiltIn ? 0 : group.assets.size();
  constexpr size_t kManifests = 2;
  // The served game has two entries more than its share of the whole. With 100 files of which 30
  // come later, it would hold 72, and 72 - 2 + 30 is 100 again.
  EXPECT_EQ(game->Names().size() - kManifests + later, whole->Names().size());
}

TEST(ServedTest, TheFontsOfALanguageHaveAllItsLetters) {
  engine::Content::Reset();
  engine::Content::Mount(
      (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack").string());
  for (const auto& entry :
       std::filesystem::recursive_directory_iterator(tests::SourceFolder() / "content/texts")) {
    if (!entry.is_regular_file()) continue;
    const auto file = entry.path().lexically_relative(tests::SourceFolder() / "content/texts");
    // The first part of the path names the language, with or without an ending: en.json and
    // en/shop.json both give "en".
    const std::string language = file.begin()->stem().string();
    const auto hasLetter = [&](char32_t letter) {
      // Blanks, control characters and the zero-width space need no drawn letter. A font without a
      // language serves all of them.
      return letter <= ' ' || letter == 0x200B ||
             std::ranges::any_of(engine::ListedFont::All(), [&](const engine::ListedFont& font) {
               return (font.language.empty() || font.language == language) && font.HasAll({&letter, 1});
             });
    };
    std::string missing;
    const Json texts = Json::Parse(*engine::Files::Read(entry.path().string()), "");
    for (const auto& [id, text] : texts.Members()) {
      // NextLetter moves the position on by the bytes of one letter, so the loop has no step of
      // its own.
      for (size_t at = 0; at < text.AsString().size();) {
        const char32_t letter = engine::NextLetter(text.AsString(), at);
        if (!hasLetter(letter)) engine::AddLetter(letter, missing);
      }
    }
    EXPECT_EQ(missing, "") << file << ": tools/letters cuts the fonts anew";
  }
  engine::Content::Reset();
}

}  // namespace
