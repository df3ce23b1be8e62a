#include <gmock/gmock.h>

#include "config/posters/PosterBase.h"

namespace {

using engine::Json;

struct Offer {
  int price = 1;
  FIELDS(price)
};

class Poster_Test : public config::PosterOf<Poster_Test, config::PosterBaseForRemoteListener> {
 public:
  Poster_Test() : PosterOf("poster-test", "test_group") {}
  void RemoteValueGet() override { heard += "fetched "; }
  void InitSuccessUseLocalValue() override { heard += "local "; }
  void InitSuccessWhileCannotGetTopic() override { heard += "none "; }
  std::string heard;
};

struct Topics : config::RemoteTopics {
  // The offers are JSON inside a string, so they are parsed a second time when read, while "count"
  // or "share" are plain members.
  Json topic =
      Json::Parse(R"({ "count": 2.9, "switch": true, "share": 0.5, "name": "", "offer": "{\"price\": 7}",
                                "broken": "{", "list": [1], "newer": "{\"price\": 7, \"gift\": [1, 2,],}" })");
  bool isThere = true, isFetched = false;
  // Holds the callback last handed to WhenFetched. A test calls it to play the server's answer,
  // which is possible only after MistrelInitSuccess has set it.
  std::function<void()> then;
  const Json* GetTopic(std::string_view name) override {
    return isThere && name == "poster-test" ? &topic : nullptr;
  }
  bool IsFetched(std::string_view) override { return isFetched; }
  void WhenFetched(std::string_view, std::function<void()> call) override { then = std::move(call); }
};

struct PosterTest : testing::Test {
  Topics topics;
  Poster_Test& poster = Poster_Test::Instance();
  PosterTest() { config::RemoteTopics::SetCurrent(&topics); }
  // The source is unset before the member topics goes away, as the pointer would otherwise outlive
  // it.
  ~PosterTest() override {
    config::RemoteTopics::SetCurrent(nullptr);
    poster.heard.clear();
  }
};

TEST_F(PosterTest, WhatTheTopicLacksIsAsTheCallerSays) {
  // A fraction is cut, not rounded: 2.9 gives 2. A list is no number, so the caller's 5 comes
  // back.
  EXPECT_EQ(poster.GetIntValue("count", 5), 2);
  EXPECT_EQ(poster.GetIntValue("list", 5), 5);
  EXPECT_EQ(poster.GetFloatValue("share", 1), 0.5);
  EXPECT_TRUE(poster.Switch(false));
  // An empty text that is present counts as a value here, but as JSON the same "name" gives the
  // fallback below.
  EXPECT_EQ(poster.GetStringValue("name", "Ann"), "");
  EXPECT_EQ(poster.GetJsonValue("offer", Offer{3}).price, 7);
  EXPECT_EQ(poster.GetJsonValue("newer", Offer{3}).price, 7)
      << "a last comma, and a member that only newer versions know";
  for (const char* key : {"name", "broken", "missing"})
    EXPECT_EQ(poster.GetJsonValue(key, Offer{3}).price, 3) << key;
  topics.isThere = false;
  EXPECT_EQ(poster.GetIntValue("count", 5), 5);
  EXPECT_FALSE(poster.Switch(false));
}

TEST_F(PosterTest, AllAreToldWhenTheirValuesAreThere) {
  auto& all = config::PosterBaseManager::Instance();
  all.MistrelInitSuccess();
  topics.then();
  topics.isThere = false;
  all.MistrelInitSuccess();
  EXPECT_EQ(poster.heard, "local fetched none ");
}

// Those of an earlier run hold until the server has answered in this one.
TEST_F(PosterTest, WhatTheServerHasChangedIsToldInTheSameRun) {
  auto& all = config::PosterBaseManager::Instance();
  topics.isFetched = true;
  all.MistrelInitSuccess();
  EXPECT_EQ(std::exchange(poster.heard, ""), "fetched ");
  topics.then();
  EXPECT_EQ(poster.heard, "") << "they are the same";
  all.MistrelInitSuccess();
  poster.heard.clear();
  topics.topic.Set("count", 7);
  topics.then();
  EXPECT_EQ(poster.heard, "fetched ");
}

TEST_F(PosterTest, ReportsCarryThePlayersGroups) {
  const auto groupOf = [] {
    Json report;
    config::PosterBaseManager::Instance().GetPosterBlank(report);
    return report["test_group"].AsInt();
  };
  EXPECT_EQ(groupOf(), 2048);
  topics.topic.Set("blank", 3);
  EXPECT_EQ(groupOf(), 3);
  topics.isThere = false;
  // The group has three cases: the topic's "blank" if it has one (3), 2048 for a topic without it,
  // and 1024 for no topic.
  EXPECT_EQ(groupOf(), 1024);
  Json report;
  config::PosterBaseManager::Instance().GetPosterBlank(report);
  for (const char* group : {"mistrel_veracity", "mistrel_level_completion_calculation_new"})
    EXPECT_TRUE(report.Find(group)) << "no feature reads its settings";
}

}  // namespace
