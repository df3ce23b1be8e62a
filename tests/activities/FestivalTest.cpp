// Festivals dress up the game: from their first day to their last one, for some countries or for all.
#include <set>

#include "activities/festivals/FestivalSkinManager.h"
#include "app/device/Platform.h"
#include "app/UILoading.h"
#include "assets/FestivalLoadingCache.h"
#include "config/GameSettings.h"
#include "config/GlobalConfig.h"
#include "engine/content/Template.h"
#include "engine/draw/Picture.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace activities;
using assets::FestivalLoadingCache;
using core::DateTime;
using enum FestivalSkinFeatureId;

// The rows come from the game's own table, so the dates and names expected here have to change
// together with it.
struct FestivalTest : testing::Test, tests::PlayerData {
  FestivalTest() { tests::LoadTables({"FestivalSkinTable"}); }
  // The manager takes the day from the player's clock, which is why it is set before each
  // question. The clock stays there afterwards.
  static std::string SkinOn(DateTime day) {
    player::User::Instance().AppTime = day;
    return FestivalSkinManager::Instance().GetSkinName(EverlastingTreasure);
  }
};

TEST_F(FestivalTest, TheTrainIsDressedUpFromTheFirstDayToTheLast) {
  // Both dates of a row count as whole days: "lanterns" begins at 0:00 on October 18 and lasts
  // through the final second of November 1.
  EXPECT_EQ(SkinOn(DateTime(2026, 10, 17, 23, 59, 59)), "candy");
  EXPECT_EQ(SkinOn(DateTime(2026, 10, 18)), "lanterns");
  EXPECT_EQ(SkinOn(DateTime(2026, 11, 1, 23, 59, 59)), "lanterns");
  EXPECT_EQ(SkinOn(DateTime(2026, 11, 2)), "candy");
  EXPECT_EQ(SkinOn(DateTime(2027, 1, 1, 12)), "winter") << "over the turn of the year";
  for (int year = 2026; year <= 2030; ++year) {
    std::set<std::string> skins;
    // Each day is asked at noon, away from the edges. In the leap year 2028 the 365 steps end on
    // December 30. The set keeps each name once, so a row that isn't there in one of the five
    // years shows as a smaller count.
    for (int day = 0; day < 365; ++day) skins.insert(SkinOn(DateTime(year, 1, 1, 12).AddDays(day)));
    EXPECT_EQ(skins.size(), 6u) << year;
  }
}

TEST_F(FestivalTest, OneForThePlayersCountryGoesFirst) {
  FestivalSkinTable table;
  // The rows share group, feature and end, so that only the country can decide between them.
  const auto add = [&](int id, const char* start, std::vector<std::string> countries) {
    table.Add({.id = id,
               .skin_name = "skin",
               .start_time = start,
               .end_time = "2026-06-01",
               .group_id = 1,
               .features = {1},
               .country_codes = std::move(countries)});
  };
  // A code of one blank stands for all countries, as the query from "FR" finds this row. It is
  // added first and has the lower id, so neither order nor id explains why "us" gets the other
  // one. Small and capital letters match.
  add(1, "2026-05-01", {" "});
  add(2, "2026-05-01", {"US"});
  const auto activeIn = [&](const char* country) {
    return table.GetActiveFestival({.time = DateTime(2026, 5, 2), .country = country})->id;
  };
  EXPECT_EQ(activeIn("us"), 2);
  EXPECT_EQ(activeIn("FR"), 1);
  // Both rows start on the same day, so the country also decides which one comes next.
  const FestivalQuery before{.time = DateTime(2026, 4, 1), .country = "US"};
  EXPECT_EQ(table.GetNextFestival(before)->id, 2);
  EXPECT_FALSE(table.GetActiveFestival(before));
  // The day fits, but `Loading` isn't among the features of the rows.
  EXPECT_FALSE(table.GetActiveFestival({.time = DateTime(2026, 5, 2), .feature = Loading}));
}

// Theirs dresses up the page that opens the game, and leaves the rest to that of all.
TEST_F(FestivalTest, ACountrysOwnFestivalTakesNoOthersLooks) {
  // This is a reference into the singleton, so the change reaches the whole program and is undone
  // by hand below. The check between is an `EXPECT`, which goes on when it fails; an `ASSERT`
  // would skip the restoring.
  std::string& country = app::Platform::Instance().CurrentCountry;
  const std::string before = std::exchange(country, "br");
  EXPECT_EQ(SkinOn(DateTime(2026, 6, 20)), "midsummer");
  country = before;
}

struct FestivalPageTest : tests::PlayerData, tests::Windows {
  // Each call makes another page, so that it starts with what the cache holds at that moment. A
  // page from before `Save` would say nothing about the new manifest.
  static const app::UILoading& OpenPage() {
    engine::Node* page =
        engine::Instantiate("UILoading", ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Top));
    return *page->Get<app::UILoading>();
  }
  static bool IsPictureShown() { return OpenPage().Festival->GetNode().IsActive(); }
};

// Before there are tables, a network, or the time.
TEST_F(FestivalPageTest, ThePageThatOpensTheGameShowsWhatWasLaidReady) {
  EXPECT_FALSE(IsPictureShown());
  const int64_t now = DateTime::UtcNow().Ticks();
  // The manifest names this very product and build, and gives one moment for both clocks.
  FestivalLoadingCache::Manifest manifest{.product = config::GlobalConfig::Instance().BUNDLE_NAME,
                                          .appVersion = config::GameSettings::Get().buildVersion,
                                          .clockValid = true,
                                          .appTimeTicks = now,
                                          .utcTicks = now};
  // The image is written first because the entry needs the hash that comes back, and the manifest
  // is saved only once it has its entry. The picture is twice as high as wide.
  const std::string hash = FestivalLoadingCache::WriteImage(engine::Picture(4, 8).ToPng());
  // The entry holds from now for ten minutes, far longer than the test takes.
  manifest.entries = {{1, "winter", now, now + core::TimeSpan::FromSeconds(600).ticks, hash}};
  FestivalLoadingCache::Save(manifest);
  EXPECT_TRUE(IsPictureShown());
  const app::UILoading& page = OpenPage();
  // A picture of 4 by 8 that fills the width x has to be 2x high, whatever the height of the page.
  const engine::Vec2 size = engine::RectTransform::Of(page.GetNode())->Size();
  EXPECT_EQ(page.Festival->Rectangle().Size(), engine::Vec2(size.x, size.x * 2)) << "from side to side";
}

}  // namespace
