// Names of pictures are put together from the numbers in the tables: one that is missing shows nothing, and says nothing.
#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "engine/content/Package.h"
#include "engine/files/Files.h"
#include "support/Pictures.h"

namespace {

using engine::Json;

// Reads a table as it lies in the source folder, without the game's own loading. The file has to
// exist, as the result of reading it is used at once.
Json RowsOf(const std::string& name) {
  const std::string file = (tests::SourceFolder() / "content/tables" / (name + ".json")).string();
  return Json::Parse(*engine::Files::Read(file), file);
}

TEST(CardPicturesTest, EachCardAndBookOfEachSeasonHasItsPictures) {
  // The package is looked for beside the running program, so the folder from which the test is
  // started doesn't matter.
  const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  const auto package = engine::Package::Open((program / "content/game.pack").string());
  // Goes on after a failure, so that one run names all the pictures that are missing. Icon 12 of a
  // card, for example, needs sprites/ui_collectcard_cardicon_12.
  const auto expect = [&](const std::string& sprite) {
    EXPECT_TRUE(package->Has("sprites/" + sprite)) << sprite;
  };
  const Json cards = RowsOf("CollectCardTable"), books = RowsOf("CollectCardBookTable");
  for (const Json& card : cards.Items()) {
    for (const Json& icon : card.Find("IconList")->Items())
      expect("ui_collectcard_cardicon_" + std::to_string(icon.AsInt()));
  }
  for (const Json& book : books.Items()) {
    for (const Json& icon : book.Find("IconList")->Items())
      expect("ui_collectcard_bookicon_" + std::to_string(icon.AsInt()));
    for (const Json& color : book.Find("ColorList")->Items()) {
      expect("ui_collectcards_cardbook_" + std::to_string(color.AsInt()) + "_scene");
      expect("ui_collectcards_cardbook_" + std::to_string(color.AsInt()) + "_card_bg");
    }
  }
  // These four names stand in no table that is read here; another metal has to be added by hand.
  for (const std::string metal : {"silver", "royal", "gold", "diamond"}) {
    expect("ui_collectcards_frame_" + metal);
    expect("ui_collectcards_rare_" + metal);
  }
}

}  // namespace
