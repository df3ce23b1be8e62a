// What the player did is kept, and after some levels a model says whether they will ever buy something.
#include <fstream>

#include "adverts/AdPosters.h"
#include "analytics/ReportListener.h"
#include "core/EventDispatcher.h"
#include "core/SerialQueue.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/loop/Loop.h"
#include "level/difficulty/predictor/CogvaneAggregator.h"
#include "level/difficulty/predictor/CogvaneData.h"
#include "level/difficulty/predictor/CogvaneDbExporter.h"
#include "level/difficulty/predictor/FeatureQuery.h"
#include "level/difficulty/predictor/Poster_PurchasePrediction.h"
#include "support/Player.h"
#include "support/Topics.h"

namespace tests {
namespace {

using level::CogvaneAggregator;
using level::CogvaneData;
using level::CV_DatabaseService;
using level::CV_EventCollector;
using level::PredictModelConfig;

// Follows a player's events from the collector into a database, from there into features, and
// through a model to a verdict that may change the advert strategy. The first tests take the
// database, the configuration and the model one by one; those of PredictorTest run the whole
// chain. There the order is PlayTo, Configure, Win, as the history must exist when the
// configuration is read. Storage and answers come by way of a worker, so results are looked at
// after Settle.
double NumberOf(const level::Features& features, std::string_view name) {
  for (const level::Feature& feature : features) {
    // Text features hold no double, and asking for one by its name would throw; a name that isn't
    // there gives -1.
    if (feature.name == name) return std::get<double>(feature.value);
  }
  return -1;
}

TEST(PredictorDatabaseTest, FeaturesComeFromEvents) {
  TemporaryFolder folder;
  // Declared after the folder, so it is closed before the folder goes.
  CV_DatabaseService database;
  EXPECT_EQ(database.GetLastEventLevel(), 0);
  EXPECT_EQ(database.QueryFeatures(50).size(),
            std::size(level::kNumericFeatures) + std::size(level::kTextFeatures));
  const auto add = [&](const char* action, int level, const char* params) {
    // The time grows with the level, so both orders agree.
    database.InsertEvent({.ts = 1000 + level, .action = action, .level = level, .params = params});
  };
  add("homepage_firstopen_show", 0, "{}");
  add("add5steps_show", 3, R"({"game_completionrate": "60"})");
  add("add5steps_show", 4, R"({"game_completionrate": "95"})");
  add("add5steps_success", 4, R"({"game_completionrate": "95"})");
  add("game_end", 5, R"({"status": "complete", "streak_num": "3"})");
  add("game_end", 70, R"({"status": "complete", "streak_num": "9"})");
  EXPECT_EQ(database.GetFirstEventLevel(), 3) << "one without a level doesn't count";
  EXPECT_EQ(database.GetLastEventLevel(), 70);
  const level::Features features = database.QueryFeatures(50);
  EXPECT_EQ(NumberOf(features, "add5_show_count"), 2);
  // Two were shown and one taken, so 1 / 2. The one taken was at 95, which leaves the low
  // completions with none.
  EXPECT_EQ(NumberOf(features, "add5_click_rate"), 0.5);
  EXPECT_EQ(NumberOf(features, "low_completion_add_click_rate"), 0);
  EXPECT_EQ(NumberOf(features, "max_streak"), 3) << "level 70 comes later";
}

TEST(PredictorDatabaseTest, ADamagedFileBeginsAnew) {
  TemporaryFolder folder;
  // The database is a temporary and closes at the end of the statement, before its file is
  // overwritten.
  CV_DatabaseService().InsertEvent({.ts = 1, .action = "game_start", .level = 1});
  std::ofstream(CV_DatabaseService::Path()) << "this is no database, whatever its name says";
  engine::LogCapture log;
  EXPECT_EQ(CV_DatabaseService().GetLastEventLevel(), 0);
  EXPECT_TRUE(log.Has("damaged"));
}

TEST(PredictorConfigTest, WhatIsMissingHasItsUsualValue) {
  const auto read = [](const char* text) {
    return PredictModelConfig::Read(text).value_or(PredictModelConfig());
  };
  // The key gives its version in small letters and without its tail. A level's list holds the
  // threshold and then the switch: 100 has no switch and gets false, and 150 is no list at all and
  // gets threshold 0. The empty second version doesn't replace the first.
  const PredictModelConfig full = read(R"({"switch": true, "note": 1,
      "V1_V2_test": {"AD_Switch": true, "Levels": {"50": [0.32, true], "100": [0.25], "150": 7}, "P_User_AD_Levels": 20},
      "v1_v2_other": {}})");
  EXPECT_TRUE(full.Switch && full.IsResultActivated);
  EXPECT_EQ(full.VersionKey, "v1_v2");
  EXPECT_FLOAT_EQ(full.Levels.at(50).Threshold, 0.32f);
  EXPECT_TRUE(full.Levels.at(50).Switch);
  EXPECT_FLOAT_EQ(full.Levels.at(100).Threshold, 0.25f);
  EXPECT_FALSE(full.Levels.at(100).Switch);
  EXPECT_EQ(full.Levels.at(150).Threshold, 0);
  EXPECT_EQ(full.PUserAdLevels, 20);
  EXPECT_EQ(full.AbnormalUserAdLevel, 500) << "0 would fill the game with adverts";
  EXPECT_EQ(read(R"({"switch": true, "v1": {}})").VersionKey, "v1");
  EXPECT_EQ(read(R"({"switch": true})").VersionKey, "");
  // Text that breaks off gives no configuration at all, which the helper above would hide behind
  // the default.
  EXPECT_FALSE(PredictModelConfig::Read("{\"switch\": tru"));
}

TEST(PredictorModelTest, EncodesAsItWasTrained) {
  const level::ModelMeta model{
      .feature_names = {"gpu_ram", "missing", "country_DE", "country_infrequent_sklearn",
                        "language_infrequent_sklearn", "unknown_x"},
      .numeric_cols = {"gpu_ram", "missing"},
      .cat_cols = {"country", "language"},
      .ohe_categories = {{"country", {"DE", "FR"}}},
      .fill_median_keys = {"missing"},
      .fill_median_values = {7}};
  const auto encode = [&](std::optional<std::string> country) {
    return model.EncodeFeatures({{"gpu_ram", 3.0}, {"country", country}, {"language", std::nullopt}});
  };
  // One number per feature name, in their order: 3 as given, 7 from the median, 1 for DE, 0 as DE
  // is not infrequent, 1 for the language left out, and 0 for a name the model can't place.
  EXPECT_EQ(encode("DE"), (std::vector<float>{3, 7, 1, 0, 1, 0}));
  // FR is a known category without a column here, so both country columns stay 0; AT is unknown
  // and counts as infrequent.
  EXPECT_EQ(encode("FR"), (std::vector<float>{3, 7, 0, 0, 1, 0}));
  EXPECT_EQ(encode("AT"), (std::vector<float>{3, 7, 0, 1, 1, 0}));
  EXPECT_EQ(encode({}), (std::vector<float>{3, 7, 0, 1, 1, 0}));
  using level::LogisticPredictor;
  // 1 * 1 + 2 * -1 + 1 is 0, and the logistic function gives 0.5 for that.
  EXPECT_FLOAT_EQ(*LogisticPredictor::Predict({1, 2}, {1, -1}, 1), 0.5f);
  // Far out, where a plain exp(2000) would overflow, the answer still has to be a number.
  EXPECT_FLOAT_EQ(*LogisticPredictor::Predict({1}, {-2000}, 0), 0);
  // Lists of different length, or empty ones, give no value rather than a chance of 0.
  EXPECT_FALSE(LogisticPredictor::Predict({1}, {1, 2}, 0));
  EXPECT_FALSE(LogisticPredictor::Predict({}, {}, 0));
}

// ---------------------------------------------------------------- a player at such a level

struct HeardAdverts {  // how often their strategy has changed
  // The strategy is loaded before the listener is added, so whatever that sets off isn't counted.
  HeardAdverts() {
    adverts::Poster_AdsIAP::Instance().OnGetRemoteConfigCallback();
    core::EventDispatcher::AddListener(adverts::event::OnPosterIAPLoadFinish,
                                       engine::On<&HeardAdverts::Count>(this));
  }
  ~HeardAdverts() {
    core::EventDispatcher::RemoveListener(adverts::event::OnPosterIAPLoadFinish,
                                          engine::On<&HeardAdverts::Count>(this));
  }
  void Count() { ++more; }
  int more = 0;
};
struct HeardReports : analytics::ReportListener {
  void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
    // Other reports are left out. The text gathers the first value of each that remains, so it
    // shows how many came and in what order; last keeps the newest in full.
    if (!event.starts_with("AdPrediction")) return;
    text += (text.empty() ? "" : " ") + parameters.front().second;
    last = parameters;
  }
  std::string text;
  analytics::Parameters last;
};

struct PredictorTest : Player {
  PredictorTest() {
    user().MaxLevel = 1;
    user().UserCampaign = "summer_IAP_2";
    CogvaneAggregator::Instance().InitCollector();
  }
  ~PredictorTest() override {
    // The collector stops first, then the worker finishes, and the shared data is cleared last, so
    // that no late answer writes into it.
    CV_EventCollector::Instance().OnAppQuit();
    Settle();
    CogvaneData::Instance().Clear();
  }
  static void Settle() {  // the worker has done its work, and its answer has come
    // The worker comes first, because its answer is handed to the loop; steps run before it was
    // done would miss it.
    core::SerialQueue::Finish();
    engine::Loop::RunSteps(2);
  }
  // One game_start for every level from 1 up, which leaves no gap and makes game_start_count equal
  // to the level reached.
  void PlayTo(int level) {
    for (int i = 1; i <= level; ++i) {
      user().MaxLevel = i;
      CV_EventCollector::Instance().Collect("game_start", {{"game_current_level", std::to_string(i)}});
    }
  }
  // The configuration is a JSON text inside the topic's JSON, so Dump has to escape it. The levels
  // argument is pasted in as the entry for level 50, the one level configured.
  void Configure(const char* levels) {
    topics.emplace(
        engine::Json(engine::Json::Object{
                         {"poster-9vj2rv1wr",
                          engine::Json::Object{{"predict_model_config",
                                                std::string(R"({"switch": true, "v1_v2_x": {"AD_Switch": true,
                                                        "Levels": {"50": )") +
                                                    levels + "}}}"}}}})
            .Dump());
    level::Poster_PurchasePrediction::Instance().RemoteValueGet();
    Settle();
  }
  // The weight is the wanted input divided by 50, so after 50 games it comes back whole: -5 gives
  // -0.1, and -0.1 * 50 is -5, a chance of about 0.007. With 0 the chance is 0.5.
  void Win(int level, float chanceInput) {
    engine::Content::AddBuiltIn("tables/level50_meta",
                                R"({"feature_names": ["game_start_count"], "numeric_cols":
        ["game_start_count"], "lr_weights": [)" +
                                    std::to_string(chanceInput / 50) + "]}");
    CogvaneAggregator::Instance().OnLevelPassed(level);
    Settle();
  }

  HeardAdverts adverts;
  HeardReports reports;
  // Empty until Configure, so the history can be laid down first.
  std::optional<Topics> topics;
};

TEST_F(PredictorTest, WhoWillHardlyBuyGetsMoreAdverts) {
  PlayTo(50);
  Configure("[0.3, true]");
  ASSERT_TRUE(CogvaneAggregator::Instance().IsEnabled());
  Win(49, -5);
  EXPECT_EQ(reports.text, "") << "nobody asks there";
  Win(50, 0);
  // 0.5 lies above the threshold of 0.3.
  EXPECT_EQ(reports.text, "predicted_p P");
  EXPECT_EQ(reports.last[2].second, "0.5000");
  EXPECT_NE(reports.last.back().second.find("game_start_count=50 "), std::string::npos);
  EXPECT_EQ(adverts.more, 0);
  // A P may still be overturned by a later answer, but an N with its switch on ends the asking.
  Win(50, -5);
  EXPECT_EQ(reports.text, "predicted_p P predicted_p N");
  EXPECT_EQ(adverts.more, 1);
  EXPECT_TRUE(CogvaneData::Instance().IsPredictedNonPayer);
  Win(50, 0);
  EXPECT_EQ(reports.text, "predicted_p P predicted_p N") << "that is for good";
}

TEST_F(PredictorTest, NobodyIsGivenUpWhileItsSwitchIsOff) {
  PlayTo(50);
  Configure("[0.3, false]");
  Win(50, -5);
  EXPECT_EQ(reports.text, "predicted_p N");
  // The level is remembered all the same; what the switch holds back is the mark as a non-payer.
  EXPECT_EQ(CogvaneData::Instance().PredictedNodeLevel, 50);
  EXPECT_FALSE(CogvaneData::Instance().IsPredictedNonPayer);
  user().IsPurchaseGood = true;
  Win(50, -5);
  EXPECT_EQ(reports.text, "predicted_p N purchase") << "there is nothing left to foresee";
}

TEST_F(PredictorTest, AHistoryWithAGapSaysNothing) {
  // The stored events stop at 48, two levels short of where the player stands.
  PlayTo(48);
  user().MaxLevel = 50;  // played on another phone
  Configure("[0.3, true]");
  EXPECT_FALSE(CogvaneAggregator::Instance().IsEnabled());
  EXPECT_EQ(CogvaneData::Instance().PredictVersion, "level_not_continuous");
  Win(50, -5);
  EXPECT_EQ(reports.text, "abnormal");
  Win(50, -5);
  EXPECT_EQ(reports.text, "abnormal") << "once";
  EXPECT_EQ(adverts.more, 0);
}

TEST_F(PredictorTest, EventsKeepWhatWasSaidInThem) {
  CV_EventCollector& collector = CV_EventCollector::Instance();
  // Quotes, a backslash, a line break and a control character have to survive being written as
  // JSON and read back.
  collector.Collect("Coins_Gain", {{"coins", "5"}, {"coins_from", "a \"b\\c\", d\n\x01"}});
  collector.Collect("nobody_asks", {});
  // Neither an unknown name nor a game at level 501 is stored, so one event remains.
  user().MaxLevel = 501;
  collector.Collect("game_start", {});
  const std::string file = engine::Files::PersistentFolder() + "/events.csv";
  // The worker runs this with references to local variables, so Settle must come before they go
  // and before the file is read.
  collector.Run([&](CV_DatabaseService& database) {
    const auto events = database.GetAllEvents();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(engine::Json::Parse(events[0].params)["coins_from"].AsString(), "a \"b\\c\", d\n\x01");
    level::CogvaneDbExporter::Export(database, file);
  });
  Settle();
  const std::string text = engine::Files::Read(file).value_or("");
  // The literal is split because the letters a and c are hex digits and would be read as part of
  // the escape before them.
  EXPECT_TRUE(
      text.starts_with("\xEF\xBB\xBF"
                       "action,app_event_timestamp,day_n,"))
      << text;
  EXPECT_NE(text.find("\nCoins_Gain,2026-"), std::string::npos) << text;
}

TEST_F(PredictorTest, AFileThatCantBeOpenedStopsNothing) {
  // The database must be closed before its folder is taken away.
  CV_EventCollector::Instance().OnAppQuit();
  Settle();
  std::filesystem::remove_all(std::filesystem::path(CV_DatabaseService::Path()).parent_path());
  // A file now bears the folder's name, so the folder can't be made again.
  std::ofstream(std::filesystem::path(CV_DatabaseService::Path()).parent_path()) << "in its way";
  engine::LogCapture log;
  CogvaneAggregator::Instance().InitCollector();
  PlayTo(50);
  Configure("[0.3, true]");
  EXPECT_FALSE(CogvaneAggregator::Instance().IsEnabled());
  EXPECT_FALSE(log.Lines().empty());
}

}  // namespace
}  // namespace tests
