/*
 * Checks the stored pictures for the loading screen: what is written, which festival is chosen for
 * a time, and what is refused. Each test starts from a valid manifest, which ties app time 1000 to
 * UTC 5000, and then changes what it is about.
 */
#include "assets/FestivalLoadingCache.h"

#include <gtest/gtest.h>

#include "config/GameSettings.h"
#include "config/GlobalConfig.h"
#include "support/TemporaryFolder.h"

namespace {

using assets::FestivalLoadingCache;

// Just the signature and the header up to the size. Width and height are big-endian numbers at
// bytes 16 and 20, so setting their third byte counts in 256s: Png(4, 8) is 1024 by 2048.
std::string Png(char width, char height) {  // in units of 256 pixels
  std::string bytes = "\x89PNG\r\n\x1A\n";
  bytes.resize(24);
  bytes[18] = width, bytes[22] = height;
  return bytes;
}

struct FestivalLoadingCacheTest : testing::Test {
  tests::TemporaryFolder folder;
  FestivalLoadingCache::Manifest manifest{.product = config::GlobalConfig::Instance().BUNDLE_NAME,
                                          .appVersion = config::GameSettings::Get().buildVersion,
                                          .clockValid = true,
                                          .appTimeTicks = 1000,
                                          .utcTicks = 5000};
};

TEST_F(FestivalLoadingCacheTest, ThePictureOfTheRunningFestivalIsShown) {
  const std::string hash = FestivalLoadingCache::WriteImage(Png(4, 8));
  manifest.entries = {
      {1, "early", 1000, 1100, ""}, {2, "snow", 1000, 1100, hash}, {3, "late", 1100, 1200, hash}};
  FestivalLoadingCache::Save(manifest);
  const auto read = FestivalLoadingCache::Read();
  ASSERT_TRUE(read);
  // Entry times are app times, 4000 behind UTC here. Festival 2 thus runs from 5000 to 5099 and 3
  // takes over at 5100, as the end is exclusive. Festival 1 runs at the same time as 2 but has no
  // picture, so it is passed over.
  const std::pair<int64_t, int> cases[] = {{4999, 0}, {5000, 2}, {5099, 2}, {5100, 3}, {5200, 0}};
  for (const auto& [utc, id] : cases) {
    const auto* entry = FestivalLoadingCache::Select(*read, utc);
    EXPECT_EQ(entry ? entry->id : 0, id) << utc;
  }
  EXPECT_EQ(FestivalLoadingCache::ReadImage(read->entries[1]), Png(4, 8));
  // The file keeps the name made from its old content, so the changed height is noticed when it is
  // read.
  engine::Files::Write(FestivalLoadingCache::DirectoryPath() + "/" + hash + ".png", Png(4, 7));
  EXPECT_FALSE(FestivalLoadingCache::ReadImage(read->entries[1])) << "was changed";
  FestivalLoadingCache::RemoveUnusedImages({});
  EXPECT_FALSE(engine::Files::Exists(FestivalLoadingCache::DirectoryPath() + "/" + hash + ".png"));
  EXPECT_TRUE(FestivalLoadingCache::Read());
}

TEST_F(FestivalLoadingCacheTest, WhatCantBeTrustedIsIgnored) {
  manifest.appVersion = "another";
  FestivalLoadingCache::Save(manifest);
  EXPECT_FALSE(FestivalLoadingCache::Read());
  engine::Files::Write(FestivalLoadingCache::DirectoryPath() + "/manifest.json", "{ broken");
  EXPECT_FALSE(FestivalLoadingCache::Read());
  // 4096 by 2048 is still accepted; 4096 by 4096, a width of zero and bytes that are no PNG are
  // not.
  EXPECT_NO_THROW(FestivalLoadingCache::WriteImage(Png(16, 8)));
  for (const std::string& png : {Png(16, 16), Png(0, 4), std::string("no picture")}) {
    EXPECT_THROW(FestivalLoadingCache::WriteImage(png), std::runtime_error);
  }
}

}  // namespace
