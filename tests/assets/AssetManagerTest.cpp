/*
 * Exercises how assets are loaded, instantiated, fetched and let go. Built-in content stands for
 * what is on the phone, and FarSupply plays a source whose one asset and group take a frame to
 * arrive. AssetManager owns the supply and the content is global, so the fixture clears both
 * around each test. Where something has to arrive, the test itself must run the loop.
 */
#include "assets/AssetManager.h"

#include <gtest/gtest.h>

#include "assets/AssetSlot.h"
#include "assets/ContentSupply.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/loop/Loop.h"

namespace {

using namespace assets;
using engine::Content;
using engine::Loop;
using engine::Node;

struct AssetManagerTest : testing::Test {
  void SetUp() override { Reset(); }
  void TearDown() override { Reset(); }
  static void Reset() {
    AssetManager::SetSupply(nullptr);
    Loop::Reset();
    Content::Reset();
  }
};

// One asset and one group that still have to be fetched.
struct FarSupply : ContentSupply {
  bool isHere = false;
  int downloads = 0;
  bool IsNeedDownload(std::string_view name) override { return name == "Far" && !isHere; }
  engine::Task<bool> DownloadAsset(std::string) override { return Fetch(); }
  bool IsGroupReady(std::string_view) override { return isHere; }
  engine::Task<bool> DownloadGroup(std::string, DownloadPriority, bool) override { return Fetch(); }
  engine::Task<bool> Fetch() {
    ++downloads;
    // Waiting one frame makes sure that nobody gets the result within the call that started the
    // download.
    co_await engine::NextFrame();
    isHere = true;
    co_return true;
  }
};

TEST_F(AssetManagerTest, ATemplateIsKeptWhileItHasInstances) {
  Content::AddBuiltIn("templates/Card", R"({"name": "Card"})");
  // The returned pointer is dropped at once, and without an instance nothing else holds the
  // template, so it is already gone on the next line.
  std::weak_ptr<const engine::Template> card = engine::Load<engine::Template>("Card");
  EXPECT_TRUE(card.expired());
  EntityObject first = AssetManager::Instantiate("Card"), second = AssetManager::Instantiate("Card");
  // Both instances hold the template now, so this load finds the shared one. It has to outlive the
  // first release and end with the second.
  card = engine::Load<engine::Template>("Card");
  first.Release();
  EXPECT_FALSE(card.expired());
  EXPECT_FALSE(first.entity);
  AssetManager::DestroyAsset(second.assetname, second.entity.Get());
  EXPECT_FALSE(second.entity);
  EXPECT_TRUE(card.expired());
  EXPECT_FALSE(AssetManager::Instantiate("Nothing").entity);
}

TEST_F(AssetManagerTest, WhatIsNotHereYetIsFetchedForTheNextTime) {
  auto owned = std::make_unique<FarSupply>();
  // Taken before the supply is moved away; it stays valid as long as AssetManager keeps the
  // supply.
  FarSupply& supply = *owned;
  AssetManager::SetSupply(std::move(owned));
  Content::AddBuiltIn("tables/Far", "rows");
  engine::LogCapture log;
  // The first call comes back empty but starts the download, and logs no error, unlike for
  // "Missing", which no supply can fetch.
  EXPECT_FALSE(AssetManager::LoadTable("Far"));
  EXPECT_TRUE(log.Lines().empty());
  Loop::RunSteps(2);
  EXPECT_EQ(AssetManager::LoadTable("Far"), "rows");
  EXPECT_EQ(supply.downloads, 1);
  EXPECT_FALSE(AssetManager::LoadTable("Missing"));
  EXPECT_TRUE(log.Has("[Quor] Resource load failed: Missing, AssetBundle error"));
}

TEST_F(AssetManagerTest, AGroupCallsBackOnce) {
  auto owned = std::make_unique<FarSupply>();
  FarSupply& supply = *owned;
  AssetManager::SetSupply(std::move(owned));
  int successes = 0, failures = 0;
  auto start = [&] {
    AssetManager::StartDownloadGroup(
        "Season", [&] { ++successes; }, [&] { ++failures; });
  };
  start();
  EXPECT_EQ(successes, 0);
  Loop::RunSteps(2);
  EXPECT_EQ(successes, 1);
  start();
  EXPECT_EQ(successes, 2) << "at once when it is there";
  EXPECT_EQ(supply.downloads, 1);
  EXPECT_EQ(failures, 0);
}

TEST_F(AssetManagerTest, ASlotHoldsOneAssetAtATime) {
  Content::AddBuiltIn("templates/A", "{}");
  Content::AddBuiltIn("templates/B", "{}");
  AssetSlot<engine::Template> slot;
  std::weak_ptr<const engine::Template> first = slot.Load("A");
  // Loading the same name again has to return the same object. Another name lets go of the first
  // one, and a failed load leaves the slot empty.
  EXPECT_EQ(slot.Load("A"), first.lock());
  EXPECT_TRUE(slot.Load("B"));
  EXPECT_TRUE(first.expired());
  EXPECT_FALSE(slot.Load("C"));
  EXPECT_EQ(slot.AssetName(), "");
}

}  // namespace
