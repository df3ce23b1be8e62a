// How hard a try shall be, from what remote configuration says and how the player stands.
#include "core/Encoding.h"
#include "level/difficulty/DynamicUserCapabilityUserGroupData.h"
#include "level/difficulty/EarlySegmentPredictManager.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/difficulty/LevelProgressCurveTable.h"
#include "level/difficulty/LevelSegmentManager.h"
#include "level/difficulty/LevelSteering.h"
#include "level/guides/NewbieGuideTable.h"
#include "level/LevelManager.h"
#include "storage/FieldWire.h"
#include "support/Content.h"
#include "support/Player.h"
#include "support/Topics.h"

namespace tests {
namespace {

using level::LevelDifficultyTopicManager;
using level::LevelPlan;

// The numbers expected below hold for this level of 25 moves and four colours at number 150. Tests
// change one thing at a time from there.
struct DifficultyRulesTest : Player {
  DifficultyRulesTest() {
    level.data.limit = 25;
    level.data.colorLimit = 4;
    user().LastGuideLevel = 1;
    user().LevelAttemptTime = 1;    // steps don't become moves
    user().AppTimeIsValid = false;  // no session, yet
    SetLevel(150);
  }
  // The manager outlives the test, and the steering would be carried into the next one.
  ~DifficultyRulesTest() override { level::LevelManager::Instance().SetSteering(nullptr); }
  // Both numbers move together, so that the level being opened is the one the player has reached.
  void SetLevel(int number) { user().MaxLevel = level.OpenLevel = number; }
  // Starts a try and puts its plan in force, since Value and OnGameComplete speak of the plan that
  // steers at that time. -999 stands for no plan at all and also takes the old steering away.
  int Offset() {
    const std::optional<LevelPlan> plan = LevelDifficultyTopicManager::Instance().OnStartLevel(level);
    level::LevelManager::Instance().SetSteering(plan ? std::make_unique<level::LevelSteering>(*plan)
                                                     : nullptr);
    return plan ? plan->OffsetStep : -999;
  }
  config::LevelScriptable level;
};

// By the level's number alone, and then by how often it was lost.
TEST_F(DifficultyRulesTest, WhoHasLostThreeTimesGetsAnEasierTry) {
  EXPECT_EQ(Offset(), 0);
  for (int losses = 0; losses < 3; ++losses) {
    user().MaxLevelFailCount() = losses;
    EXPECT_EQ(Offset(), 0) << losses;
  }
  user().MaxLevelFailCount() = 3;
  // Three losses ask for -8, and the limit for this level cuts that to -6.
  EXPECT_EQ(Offset(), -6);  // of -8, as far as it may go
  // What had a part in the step is named in the order in which it was applied.
  EXPECT_EQ(LevelDifficultyTopicManager::Instance().Value("level_adjust"), "Macro_Step|Single_Fail");
  SetLevel(151);
  user().MaxLevelFailCount() = 0;
  // The step follows the number: 150 has 0 and 151 has 3, with no losses in either.
  EXPECT_EQ(Offset(), 3);
}

TEST_F(DifficultyRulesTest, ANewLevelBeginsWithoutTries) {
  level::LevelManager& levels = level::LevelManager::Instance();
  levels.SetLevel(level);
  // Tries made at the same level must survive its being set again.
  user().LevelAttemptTime = 3;
  levels.SetLevel(level);
  EXPECT_EQ(user().LevelAttemptTime, 3);
  SetLevel(700'001);
  levels.SetLevel(level);
  EXPECT_EQ(user().LevelAttemptTime, 3) << "a story's level counts for nothing";
  // The next level of the main path sets the count back to 0, which the story's level before it
  // did not.
  SetLevel(151);
  levels.SetLevel(level);
  EXPECT_EQ(user().LevelAttemptTime, 0);
}

TEST_F(DifficultyRulesTest, EventsHaveStepsOfTheirOwn) {
  // Super colour bombs: the first win with them comes easily, and hard levels stay hard.
  SetLevel(300);
  user().SuperColorBombIsGetReward = true;
  // Wins with the bombs so far decide: at 1 the step is -3, at 5 it is 0.
  user().SuperColorActiveWinLevel = 1;
  EXPECT_EQ(Offset(), -3);
  user().SuperColorActiveWinLevel = 5;
  EXPECT_EQ(Offset(), 0);
  level.data.difficulty = config::LevelDifficulty::Hard;
  EXPECT_EQ(Offset(), 3);
  EXPECT_EQ(LevelDifficultyTopicManager::Instance().Value("level_adjust"), "Macro_Step|Super_ColorBomb");
  // Taken back, or the hard level would also raise the step expected below.
  level.data.difficulty = config::LevelDifficulty::Default;

  // About to win a prize, as it was rolled at the first try: less help at the fourth.
  constexpr int kNearWin = 4 | 8;
  user().SetLevelDifficultyAdjustFlags(kNearWin, true);
  user().MaxLevelFailCount() = 3;
  // Three losses alone ask for far more help than this, so -3 shows that Near_Win took some of it
  // away.
  EXPECT_EQ(Offset(), -3);
  EXPECT_EQ(LevelDifficultyTopicManager::Instance().Value("level_adjust"), "Macro_Step|Single_Fail|Near_Win");
}

TEST_F(DifficultyRulesTest, ADayBeginsWithASession) {
  // The fixture switches the time off so that no session counts. Here it becomes valid before
  // Init, and the new day is marked before it is checked for.
  user().AppTimeIsValid = true;
  LevelDifficultyTopicManager::Instance().Init();
  user().IsOnNewDayGameStart = true;
  user().CheckNewDayMainState();
  EXPECT_EQ(Offset(), -6);  // of -9, as far as it may go
  EXPECT_EQ(LevelDifficultyTopicManager::Instance().Value("level_adjust"), "Macro_Step|Daily_Session");
}

TEST_F(DifficultyRulesTest, LevelsThatAreMadeToGoACertainWayHaveNoPlan) {
  level.data.randomSeed = 5;
  EXPECT_EQ(Offset(), -999);
  // Taken back, so that the coin level alone is the reason for the second missing plan.
  level.data.randomSeed = 0;
  level.data.LevelType = config::MainLevelType::CoinLevel;
  EXPECT_EQ(Offset(), -999);
}

// Six at the first try: a step of -9 is worth five moves more, and they stay until the level is won.
TEST_F(DifficultyRulesTest, PartOfALargeStepBecomesMoves) {
  // Only a first try turns steps into moves, and the fixture starts with the second.
  user().LevelAttemptTime = 0;
  user().PurchaseUserStartLevel = 4;
  const LevelPlan plan = *LevelDifficultyTopicManager::Instance().OnStartLevel(level);
  EXPECT_EQ(plan.MovesMore, 5);
  // The 25 moves of the level and the 5 more. The rest of the step is then worth more as well: -5
  // for 25 moves is -6 for 30.
  EXPECT_EQ(plan.BaseStep, 30);
  EXPECT_EQ(plan.OffsetStep, -6);  // -5, of a level of 25 moves
  // Starting again at the first try must not add the five a second time, which would make 35.
  EXPECT_EQ(LevelDifficultyTopicManager::Instance().OnStartLevel(level)->BaseStep, 30)
      << "the game was closed before the board was seen";
  user().LevelAttemptTime = 1;
  // A later try turns no steps into moves, but keeps those that were given.
  EXPECT_EQ(LevelDifficultyTopicManager::Instance().OnStartLevel(level)->BaseStep, 30);
}

// With all settings that we send along.
struct AbilityGroupsTest : DifficultyRulesTest {
  const Topics topics{ReadContent("settings/RemoteTopics.json")};
  // Sets all that the group's rules look at, then starts a try. A level without a plan must not be
  // used here, as the result is taken without asking.
  LevelPlan Try(const char* group, int tries, int losses) {
    auto& data = level::DynamicUserCapabilityUserGroupData::Instance();
    data.rule_version = 1;
    data.current_ability_group = std::string(group);
    user().LevelAttemptTime = tries;
    user().MaxLevelFailCount() = losses;
    return *LevelDifficultyTopicManager::Instance().OnStartLevel(level);
  }
};

TEST_F(AbilityGroupsTest, StrongPlayersHaveFewerMovesUntilTheyHaveWon) {
  struct {
    const char* group;
    int level;  // every fifth is a hard one
    int movesMore;
  } constexpr cases[] = {{"verystrong", 152, -5},
                         {"strong", 152, -5},
                         {"strong", 155, -2},
                         {"medium", 152, 0},
                         {"weak", 152, 0}};
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.group << ", level " << c.level);
    SetLevel(c.level);
    // Moves given at a first try are kept for the later ones, so those of the case before have to
    // go.
    user().IngameBaseStepOffset = 0;
    // The second round is a later try after a loss. The group's moves must be the same there: 20
    // of 25 for "strong" at level 152.
    for (int losses : {0, 1}) EXPECT_EQ(Try(c.group, losses, losses).MovesMore, c.movesMore) << losses;
  }
}

// Their step is none to be played by: where it doesn't become moves, they are steered as others are.
TEST_F(AbilityGroupsTest, AStepThatWasToBecomeMovesIsNeverPlayed) {
  // At a later try nothing becomes moves, so a strong player must get just what a medium one gets.
  const int offset = Try("medium", 1, 0).OffsetStep;
  EXPECT_EQ(Try("strong", 1, 0).OffsetStep, offset) << "the first try ended with a stuck board";
  // A lesson in level 150 has the same effect at the first try. The table is shared by all tests,
  // hence the empty one at the end.
  config::GameTable::NewbieGuideTableAsset.Load(
      level::NewbieGuideTable::Encode(engine::Json::Parse(R"([{"level": 150, "step": 1}])")));
  const int ofLesson = Try("medium", 0, 0).OffsetStep;
  EXPECT_EQ(Try("strong", 0, 0).OffsetStep, ofLesson);
  config::GameTable::NewbieGuideTableAsset.Load(level::NewbieGuideTable::Encode(engine::Json::Array{}));
}

TEST_F(DifficultyRulesTest, ALevelThatGoesOnAfterAKillIsCounted) {
  LevelPlan plan = *LevelDifficultyTopicManager::Instance().OnStartLevel(level);
  plan.IsRuleReturn = true;
  // Saved as text, the way a plan outlives the program.
  const std::string record = engine::ToJson(plan).Dump();
  // A fixed seed gives no plan, which clears the steering that the manager still had. What follows
  // can only come from the record.
  level.data.randomSeed = 5;
  EXPECT_EQ(Offset(), -999);  // what the program that was killed knew of it is gone
  LevelPlan kept;
  engine::FromJson(engine::Json::Parse(record), kept);
  level::LevelManager::Instance().SetSteering(std::make_unique<level::LevelSteering>(kept));
  EXPECT_EQ(LevelDifficultyTopicManager::Instance().Value("level_adjust"), "Macro_Step");
  user().ReturnUserProtectStartLevelsIndex = 0;
  user().MaxLevelFailCount() = 2;
  // Counts by the plan that steers: with IsRuleReturn kept in the record, the index goes from 0 to
  // 1 and the two losses are stored under 1.
  LevelDifficultyTopicManager::Instance().OnGameComplete();
  EXPECT_EQ(user().ReturnUserProtectStartLevelsIndex, 1);
  EXPECT_EQ(user().GetMaxLevelFailAccCount(1), 2);
}

// A server may write what it likes.
TEST_F(DifficultyRulesTest, UselessSettingsSteerNothing) {
  // Keys are written in two ways, one row has no steps, commas stand too many, StepStandard is 0
  // and a range is empty. None of it may stop the start of a level.
  const Topics topics(R"({"poster-9kw6gjy19": {
      "inter_lv_macro_strategy": "[{\"level_range\": [1, 999], \"Macro_Fuuu_Step\": []}, {\"Level_Range\": [1, 9], \"macro_fuuu_step\": [4],},]",
      "inter_lv_step_adjust": "{\"Switch\": true, \"StepStandard\": 0}",
      "inter_lv_firsttry_adj": "{\"Switch\": true}"}, "poster-8sl8np3w0": {"micro_fuuu_step_range": "[{}]"}})");
  // The 4 is the only step that the settings hold. Without any settings, level 150 has 0.
  EXPECT_EQ(Offset(), 4);
}

TEST_F(DifficultyRulesTest, AWinAfterPayingEndsTheRun) {
  auto& difficulty = LevelDifficultyTopicManager::Instance();
  // The manager is shared, so a failure first brings the run to a known beginning.
  Offset(), difficulty.OnGameFailed();  // whatever was won before
  // Each win needs its own start, as a win is judged by the plan of its try.
  for (int i = 0; i < 9; ++i) Offset(), difficulty.OnGameComplete();
  EXPECT_EQ(Offset(), 1);  // a run of nine, from level 100 on
  difficulty.OnGameFailed();
  // A single OnGameFailed takes back what nine wins had built up.
  EXPECT_EQ(Offset(), 0);
}

TEST_F(DifficultyRulesTest, ASettingNamesTheSetOfLevels) {
  auto& segments = level::LevelSegmentManager::Instance();
  // The group when no setting names one.
  EXPECT_EQ(segments.GetLevelConfigGroup(), 15);
  const Topics topics(R"({"poster-9kw32slp8": {"lv_difficulty_base": 7}})");
  user().MaxLevel = 600;
  // The setting is taken over when a level is completed, not when it is read.
  segments.OnGameComplete();
  EXPECT_EQ(user().PredictLevelBlank, 7);
  user().PredictLevelBlank_GM = 3;
  // The value in PredictLevelBlank_GM goes before the 7 stored from the setting.
  EXPECT_EQ(segments.GetLevelConfigGroup(), 3);
}

TEST(DifficultySegmentsTest, CutTheLevels) {
  // Both sides of the borders are tried: 20 ends the first segment and 21 begins the next. Up to
  // 1000 they are then a hundred levels long, as 201 to 300, and from 1001 on two hundred, as 1001
  // to 1200.
  for (auto [number, start, end] : {std::array{20, 1, 20},
                                    {21, 21, 50},
                                    {100, 51, 100},
                                    {201, 201, 300},
                                    {1000, 901, 1000},
                                    {1200, 1001, 1200},
                                    {1201, 1201, 1400}}) {
    EXPECT_EQ(level::SegmentInfo::Of(number).Start, start) << number;
    EXPECT_EQ(level::SegmentInfo::Of(number).End, end) << number;
  }
}

TEST(DifficultyFilesTest, ReadAsTheyWereWritten) {
  level::LevelDifficultyConfig config;
  // Deep in otherwise empty lists, so that a lost empty entry would move the numbers to another
  // place.
  config.ColorAdjustConfig.Color_Adjust_New[4][0] = {{{1.5f, 1}}, {{0.5f}}};
  config.SameColorDropConfig.SameColorDropConfigData.Check_Ball_Drop[3][1] = {1, -1};
  config.UseLastCompletionSwitch = true;
  const auto read = level::LevelDifficultyConfig::Decode(level::LevelDifficultyConfig::Encode(config));
  // Compared as JSON, which takes in all fields and not only the three that were set.
  EXPECT_EQ(engine::ToJson(read), engine::ToJson(config));

  level::LevelProgressCurveTable table;
  table.Load(level::LevelProgressCurveTable::Encode(
      engine::Json::Parse(R"([{"level": 7, "moves": 14, "progress": [50, 100]}])")));
  // Two points spread over four moves: a half is reached at the second, and the steps between are
  // evenly divided.
  EXPECT_EQ(table.Lookup(7)->at(4), (std::vector<float>{0.25f, 0.5f, 0.75f, 1}));
  // A level of 14 moves has curves from 2 moves on, twelve fewer than its limit.
  EXPECT_FALSE(table.Lookup(7)->contains(1));
  EXPECT_FALSE(table.Lookup(8));
}

TEST(DifficultyFilesTest, AllNumbersOfAListMayLieInOneField) {
  std::string noise, file;
  // The length is given because the bytes hold zeros, at the first of which a plain string would
  // end.
  storage::PutBytes(noise, 3, {"\0\0\0\x3F\0\0\x80\x3F", 8});  // 0.5 and 1
  // Seven bits to a byte, the lowest first: 0x96 holds 22 and says that more follows, and 0x01
  // adds 128, which makes 150.
  storage::PutBytes(noise, 4, "\x02\x96\x01");                 // 2 and 150
  storage::PutBytes(file, 8, noise);
  const auto config = level::LevelDifficultyConfig::Decode(core::Base64Encode(file));
  const auto& read = config.InternalDynamicUpsanddownsData;
  EXPECT_EQ(read.UpsAndDowns_Noise_Amplitude, (std::vector<float>{0.5f, 1}));
  EXPECT_EQ(read.UpsAndDowns_Noise_Num, (std::vector<int>{2, 150}));
}

}  // namespace
}  // namespace tests
