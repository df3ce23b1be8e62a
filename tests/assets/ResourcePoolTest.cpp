/*
 * Checks the two pools that lend out nodes and take them back. A node is popped by name, used, and
 * pushed at once or after a delay; the next pop of that name gets it again. Both pools are
 * singletons, so the fixture releases them, the variant rule and the loop around each test. Delays
 * pass only while the test runs the loop.
 */
#include "assets/ResourcePool.h"

#include <gtest/gtest.h>

#include "assets/AssetManager.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/loop/Loop.h"

namespace {

using namespace assets;
using engine::Content;
using engine::Loop;
using engine::Node;

struct Flash : AssetBehaviour {};

struct ResourcePoolTest : testing::Test {
  void SetUp() override {
    Reset();
    engine::RegisterComponent<Flash>("Flash");
    Content::AddBuiltIn("templates/Flash", R"({"components": {"Flash": {}}})");
    Content::AddBuiltIn("templates/Spark", "{}");
  }
  void TearDown() override { Reset(); }
  static void Reset() {
    AssetManager::VariantRule = nullptr;
    ResourcePool::Instance().Release();
    ResourceUIPool::Instance().Release();
    Loop::Reset();
    Content::Reset();
  }
  ResourcePool& pool = ResourcePool::Instance();
};

TEST_F(ResourcePoolTest, WhatWasPushedIsUsedAgain) {
  Node* board = Node::Create("Board");
  Flash* flash = pool.Pop<Flash>("Flash", board);
  ASSERT_TRUE(flash);
  EXPECT_EQ(flash->GetNode().Name(), "Flash");
  EXPECT_TRUE(flash->GetNode().IsActive());
  flash->Recycle();
  pool.Push(flash);  // twice does no harm
  EXPECT_FALSE(flash->GetNode().IsActive());
  EXPECT_EQ(pool.Pop<Flash>("Flash", board), flash);
  // A reused object comes back switched off, while the newly made one above was active, so callers
  // can't rely on either.
  EXPECT_FALSE(flash->GetNode().IsActive()) << "who popped it switches it on";
  EXPECT_EQ(flash->GetNode().Parent(), board);
  // The only Flash is still out on the board, so a second one has to be made.
  EXPECT_NE(pool.Pop<Flash>("Flash"), flash);
}

TEST_F(ResourcePoolTest, ADelayedPushNeverTakesAnObjectFromItsNextUser) {
  Node* spark = pool.Pop("Spark");
  pool.Push("Spark", spark, 0.5f);
  Loop::RunSteps(10);
  EXPECT_TRUE(spark->IsActive());
  // Pushing at once while the delayed push is still pending has to cancel it. Otherwise it would
  // switch the node off in the hands of whoever popped it next, which the 60 steps below would
  // show.
  pool.Push("Spark", spark);
  ASSERT_EQ(pool.Pop("Spark"), spark);
  spark->SetActive(true);
  Loop::RunSteps(60);
  EXPECT_TRUE(spark->IsActive());

  pool.Push("Spark", spark, 0.5f);
  Loop::RunSteps(60);
  EXPECT_FALSE(spark->IsActive());
}

TEST_F(ResourcePoolTest, ReleaseDestroysTheTemporaryOnes) {
  // The references turn empty when their nodes are destroyed, so they show what Release did. One
  // node is temporary and still in use, the other persistent and back in the pool.
  engine::Ref<Node> used = pool.Pop("Spark"),
                    kept = pool.Pop("Spark", nullptr, ResourceMemoryType::Persistent);
  pool.Push("Spark", kept.Get());
  pool.Release();
  EXPECT_FALSE(used) << "the board's pool takes back what is still out";
  ASSERT_TRUE(kept);
  EXPECT_EQ(pool.Pop("Spark"), kept.Get());

  ResourceUIPool& uiPool = ResourceUIPool::Instance();
  engine::Ref<Node> shown = uiPool.Pop("Spark"), leaving = uiPool.Pop("Spark");
  // The delay is still running when the pool is released, so a node on its way back is destroyed
  // along with the pooled ones, while the one in use stays.
  uiPool.Push("Spark", leaving.Get(), 2);
  uiPool.Release();
  EXPECT_TRUE(shown) << "windows take care of their own";
  EXPECT_FALSE(leaving);
}

TEST_F(ResourcePoolTest, PreloadingFillsUpToItsCount) {
  Node* board = Node::Create("Board");
  pool.PreLoadAsset("Spark", 3);
  std::vector<Node*> first = {pool.Pop("Spark", board), pool.Pop("Spark", board), pool.Pop("Spark", board)};
  for (Node* node : first) pool.Push("Spark", node);
  pool.PreLoadAsset("Spark", 3);
  // The last one pushed is popped first, hence the backward loop. Had the second preload added
  // nodes to the three already there, those would have come out instead.
  for (size_t i = first.size(); i-- > 0;) EXPECT_EQ(pool.Pop("Spark", board), first[i]);
}

TEST_F(ResourcePoolTest, AnExperimentsLookIsPooledUnderItsOwnName) {
  Node* plain = pool.Pop("Spark");
  pool.Push("Spark", plain);
  // Spark now stands for Flash. The pop further down has to return the Flash object and not the
  // plain Spark pushed before, so the pool's key is the name after the rule.
  AssetManager::VariantRule = [](std::string_view name) { return name == "Spark" ? "Flash" : name; };
  Flash* flash = pool.Pop<Flash>("Spark");
  ASSERT_TRUE(flash);
  pool.Push(flash);
  EXPECT_EQ(pool.Pop("Spark"), &flash->GetNode());
}

TEST_F(ResourcePoolTest, AMissingTemplateGivesNothing) {
  engine::LogCapture log;
  EXPECT_EQ(pool.Pop("Ghost"), nullptr);
  EXPECT_EQ(pool.Pop<Flash>("Ghost"), nullptr);
  EXPECT_TRUE(log.Has("Resource Pool Pop Error, asset inst is null, name = Ghost"));
  pool.Push("Ghost", nullptr);
  EXPECT_TRUE(log.Has("----Resource Pool Push Error, null resource name:Ghost"));
}

}  // namespace
