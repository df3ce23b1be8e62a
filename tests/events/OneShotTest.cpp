// The streak cup: levels won in a row against nineteen others, gifts on the way, a prize for each place.
#include "events/oneshot/OneShotManager.h"

#include <numeric>
#include <random>

#include "activities/TimeActivityControllerManager.h"
#include "config/ContentSource.h"
#include "core/Encoding.h"
#include "core/utils/Random.h"
#include "engine/files/Files.h"
#include "events/oneshot/OneShotTable.h"
#include "events/oneshot/OneShotWindows.h"
#include "home/banners/ActBannerManager.h"
#include "home/GameEntryManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/LevelPopups.h"
#include "records/OneShot.pb.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Content.h"
#include "support/MissingPictures.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Shared by both fixtures below, since the simulated opponents need their tables also when no cup
// is played around them.
constexpr std::initializer_list<const char*> kTables = {"GlobalConfigTable",
                                                        "HeadIconChooseTable",
                                                        "RobotHeadIconTable",
                                                        "OneShotRewardTable",
                                                        "OneShotTierConfigTable",
                                                        "OneShotTierScorePercentilesTable",
                                                        "OneShotTierLevelPercentilesTable",
                                                        "OneShotTierMaxStreakPercentilesTable"};

// Levels are played by hand: Win() and Lose() tell the cup, Pass() moves the clock, and Scores()
// reads the standings. The bool chooses the kind of opponents and may be asked for only in a
// TEST_P. The cup and its data are singletons, so the tests also write scores straight into them.
struct OneShotTest : tests::TimedEvents, testing::WithParamInterface<bool> {
  tests::Phone phone;
  OneShotManager& cup = OneShotManager::Instance();
  OneShotData& data = OneShotData::Instance();

  OneShotTest() : TimedEvents(kTables) {
    // Managers outlive a test, so what the last one left here is put back.
    home::GameEntryManager::Instance().LastGameType = config::LevelGroupType::enNone;
    user().MaxLevel = 40;
    user().FixAppTime(DateTime(2026, 2, 25, 8));                        // a Wednesday
    TimeActivityControllerManager::OnlyPagesOf = cup.Def.ActivityName;  // no other lies above its own
    Begin();
    GoTo(ENState::enGamePlay);  // at home its table comes by itself, and gives what is due
  }
  // OnlyPagesOf is static and would go on holding back the pages of other events in later tests.
  ~OneShotTest() override { TimeActivityControllerManager::OnlyPagesOf.clear(); }

  // With false the settings stay empty, so the opponents are those that play without this switch.
  static std::string TopicsOfRivals() {
    return GetParam() ? R"({"poster-98sdpsxa7": {"oneshot_robot_tier": "{\"enable_new_robot\": true}"}})"
                      : "{}";
  }
  // SyncRealData() books the won points and SyncTempData() brings them into the shown score. They
  // are read between the two, while they are still on their way. Who hasn't joined gets 0.
  int Win() {
    cup.OnLevelBegins();
    Pass(100);
    cup.SyncRealData();
    const int points = cup.CurrentCollectNum();
    cup.SyncTempData();
    return points;
  }
  void Lose() { cup.OnLevelEnds(LevelEnd::Failed); }
  static void Pass(int seconds) { user().FixAppTime(user().AppTime.Get().AddSeconds(seconds)); }
  // The cup lasts two days, so this passes its end wherever the test stood.
  void ToTheEnd() {
    Pass(2 * 86400);
    GoTo(ENState::enMain);
    Check();  // its time has ended,
    Check();  // and it is decided
    Wait(2);
  }
  // Sorted by racer and not by place, so scores of two moments can be compared one by one. The
  // player is racer 0. Before he joins there are no rows, and all twenty are 0.
  std::vector<int> Scores() const {
    std::vector<int> scores(20);
    for (const RaceStanding& row : cup.Progress().rows) scores[size_t(row.racer)] = row.score;
    return scores;
  }
};

TEST_F(OneShotTest, EachLevelInARowPaysMoreAndALostOnePutsTheFireOut) {
  // The factor grows with the streak up to 10 and stays there. These six make 33, and the level
  // won after the lost one adds 1, which gives the 34 below.
  const std::vector<int> pays{1, 2, 4, 6, 10, 10};
  for (int points : pays) EXPECT_EQ(Win(), points);
  Lose();
  EXPECT_EQ(cup.SelfFactorIndex(), 0);
  EXPECT_EQ(Win(), 1);
  EXPECT_EQ(Scores()[0], 34);
  // Stuck isn't the end of a try, so the streak of one win is kept.
  cup.OnLevelEnds(LevelEnd::Stuck);
  EXPECT_EQ(cup.SelfFactorIndex(), 1) << "the same try goes on";
}

TEST_F(OneShotTest, TheFirstWonLevelJoinsWithAConnectionAndNotInTheLastHours) {
  phone.isOnline = false;
  EXPECT_EQ(Win(), 0);
  EXPECT_EQ(cup.Progress().step, RaceStep::Waiting);
  UICtrlOneShotOpen::OpenUI();
  Wait(1);
  UICtrlOneShotOpen::UICtrl()->View()->PlayBtn->Click();
  EXPECT_TRUE(ui::UICtrlCommonToast::UICtrl()) << "he is told why";
  phone.isOnline = true;
  // The levels are synced by hand here, because Win() fixes the clock through Pass(), and that
  // makes the time valid again. For the same reason the Win() below can join.
  user().AppTimeIsValid = false;
  cup.SyncRealData();
  EXPECT_EQ(cup.Progress().step, RaceStep::Waiting) << "by this clock it may be over";
  cup.SyncTempData();
  EXPECT_EQ(Win(), 1);
  EXPECT_EQ(cup.Progress().rows.size(), 20u);
  phone.isOnline = false;
  EXPECT_EQ(Win(), 2) << "who has joined plays on without";
}

TEST_F(OneShotTest, NobodyBeginsInTheLastTwoHours) {
  // Leaves exactly IconHideTime on the clock, the first moment at which nobody may join.
  Pass(int(cup.RemainTime()) - OneShotManager::IconHideTime);
  EXPECT_FALSE(cup.IsOpen());
  EXPECT_EQ(Win(), 0);
  EXPECT_EQ(cup.Progress().step, RaceStep::Waiting);
}

TEST_F(OneShotTest, ItsBannerWaitsForItsPictures) {
  const auto isShown = [] {
    const auto* banner = home::ActBannerList::All().Find(home::ActBannerType::OneShot);
    return banner->IsShown(level::PopPositionType{});
  };
  Win();
  EXPECT_TRUE(isShown());
  const tests::MissingPictures pictures{{"oneshot"}};
  // He is still racing, so only the absent pictures can be why the banner is hidden.
  ASSERT_TRUE(cup.IsRacing());
  EXPECT_FALSE(isShown());
}

TEST_F(OneShotTest, GiftsAreGivenOnceAlsoWhenOneLevelReachesSeveral) {
  for (int i = 0; i < 3; ++i) Win();  // 7 points: the first gift takes 5, the second 8
  // 1 + 2 + 4 = 7, of which the first gift takes 5 and leaves 2 of the 8 for the second. The
  // fourth win adds 6 and makes 13, exactly enough for both.
  EXPECT_EQ(cup.Track().due.size(), 1u);
  cup.OnLevelBegins();
  Pass(100);
  cup.SyncRealData();
  // Track() already counts the new points, while the red point waits for SyncTempData(), so that
  // the icon doesn't run ahead of what he sees.
  EXPECT_EQ(cup.Track().due.size(), 2u);
  EXPECT_EQ(cup.RedPointCount(), 1) << "the points still fly to the icon";
  cup.SyncTempData();
  EXPECT_EQ(cup.RedPointCount(), 2);
  EXPECT_FALSE(cup.TakeGifts("").empty());
  EXPECT_TRUE(cup.TakeGifts("").empty());
  // Both gifts used up the 13 points, so the third starts at 0 and asks for 10.
  EXPECT_EQ(cup.Track().score, 0);
  EXPECT_EQ(cup.Track().need, 10);
  data.TempData->Score = 10'000;
  // The two that were taken don't come back. These are the others.
  EXPECT_EQ(cup.Track().due.size(), 13u);
  EXPECT_TRUE(cup.Track().IsAllWon());
}

TEST_F(OneShotTest, ItIsDecidedOnceAndGearsFollowThePlaces) {
  const int coins = user().Gems;
  Win();
  // The first entry is the player himself. His score is far beyond what the others can reach in
  // two days.
  data.TempData->PlayerDatas.Edit()->front().Score = 100'000;
  ToTheEnd();
  ASSERT_EQ(cup.Progress().step, RaceStep::Decided);
  EXPECT_EQ(cup.Progress().place, 1);
  EXPECT_TRUE(UICtrlOneShotList::UICtrl());
  EXPECT_EQ(data.PersistentData->GearIndex, 1);
  // The prize is already in his balance when the result is decided. A restart before he takes it
  // must neither lose it nor pay it twice.
  StartAnew();
  EXPECT_EQ(cup.Progress().step, RaceStep::Decided);
  EXPECT_EQ(user().Gems, coins + 1000);
  cup.TakeResult(false);
  Wait(2);
  EXPECT_FALSE(cup.HasPrize());
}

TEST_F(OneShotTest, HisIconKnowsInTheMorningWhoPassedHimByNight) {
  Win();
  GoTo(ENState::enMain);
  Wait(2);
  ASSERT_TRUE(UICtrlOneShotList::UICtrl()) << "it comes once, and looks";
  PressBack();
  const std::vector<int> scores = Scores();
  // One point more than the best puts him first by the narrowest margin.
  data.TempData->PlayerDatas.Edit()->front().Score = *std::ranges::max_element(scores) + 1;
  ASSERT_EQ(cup.PlaceOnIcon(), 1);
  // Only the clock moves. His table is closed and nobody updates the opponents, so PlaceOnIcon()
  // has to let them play on by itself.
  Pass(10 * 3600);
  EXPECT_FALSE(UICtrlOneShotList::UICtrl());
  EXPECT_GT(cup.PlaceOnIcon(), 1);
}

TEST_F(OneShotTest, ATapOnPlayShowsHisGiftsBeforeTheLevelsCard) {
  // The card of level 40 needs the level's content, so it is encoded and added here. It is the
  // level he is at.
  const auto level = config::EncodeContent("levels/000040.txt", tests::ReadContent("levels/000040.txt"));
  engine::Content::AddBuiltIn(level.name, level.bytes);
  // Four wins make 13 points, enough for two gifts.
  for (int i = 0; i < 4; ++i) Win();
  ASSERT_FALSE(cup.Track().due.empty());
  GoTo(ENState::enMain);
  TapOnceThere("PlayBtn");
  Wait(2);
  EXPECT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  EXPECT_FALSE(level::UICtrlMenuPlayBase::UICtrl());
  TapOnceThere("NormalBtn");
  Wait(3);
  EXPECT_TRUE(level::UICtrlMenuPlayBase::UICtrl());
}

TEST_F(OneShotTest, WhoLooksAtItsTableFromALevelsCardSeesHisGiftsBeforeThatCardComesBack) {
  const auto level = config::EncodeContent("levels/000040.txt", tests::ReadContent("levels/000040.txt"));
  engine::Content::AddBuiltIn(level.name, level.bytes);
  // The card may still exist while it is put aside for the table, so being active counts too.
  const auto isCardThere = [] {
    const auto* card = level::UICtrlMenuPlayBase::UICtrl();
    return card && card->IsActive();
  };
  GoTo(ENState::enMain);
  // The table is left once by its play button and once by going back, and both must show the gifts
  // first. In the second round the streak goes on, so each win pays 10.
  for (const bool isPlay : {true, false}) {
    SCOPED_TRACE(isPlay);
    for (int i = 0; i < 4; ++i) Win();
    ASSERT_FALSE(cup.Track().due.empty());
    core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);  // its table was put off
    ui::GUIManager::Instance().CloseAllUI();
    level::OpenLevelStart(40);
    Wait(1);
    ASSERT_TRUE(OpenFromLevelCard(cup));
    ASSERT_TRUE(Comes<UICtrlOneShotList>());
    Wait(2);
    isPlay ? Click("PlayBtn") : PressBack();
    Wait(2);
    EXPECT_FALSE(UICtrlOneShotList::UICtrl());
    EXPECT_TRUE(rewards::UICtrlCommonReward::UICtrl());
    EXPECT_FALSE(isCardThere());
    TapOnceThere("NormalBtn");
    Wait(3);
    ASSERT_TRUE(isCardThere());
    level::UICtrlMenuPlayBase::CloseUI();
    Wait(3);
    EXPECT_FALSE(isCardThere()) << "it comes once";
  }
}

TEST_F(OneShotTest, TheBoxOfHisPlaceOpens) {
  // Small pictures under the names of the box's parts, so that the sprite on the body can be told
  // by its name.
  for (const std::string part : {"prize_box_gift_blue_body", "prize_box_gift_blue_lid"}) {
    engine::Content::AddBuiltIn("pictures/" + part, engine::Picture(8, 8).ToPng());
    engine::Content::AddBuiltIn("sprites/" + part,
                                engine::SpriteData{.picture = part, .width = 8, .height = 8}.Encode());
  }
  Win();
  // Only the last opponent is ahead of the player's 500, which makes him second.
  data.TempData->PlayerDatas.Edit()->front().Score = 500;
  data.TempData->PlayerDatas.Edit()->back().Score = 100'000;
  ToTheEnd();
  ASSERT_EQ(cup.Progress().place, 2);
  cup.TakeResult(false);
  Wait(1);
  const engine::Node* box = Find("Box");
  ASSERT_TRUE(box);
  EXPECT_EQ(box->Find("Body")->Get<engine::Image>()->sprite->Name(), "prize_box_gift_blue_body");
}

TEST_F(OneShotTest, ItsTableScrollsAlsoWhileRowsGlideToTheirNewPlaces) {
  Win();
  UICtrlOneShotList::OpenUI();
  Wait(1);
  ui::GUIInfiniteScrollView& list = *UICtrlOneShotList::UICtrl()->View()->Slider;
  EXPECT_GT(list.ContentRect().Size().y, 2 * list.ViewSize()) << "a finger can move it";
  // A row is at rest when its position is the one that the list computes for its index.
  const auto isAtItsPlace = [&](const ui::IInfiniteScrollViewItem* row) {
    return row->Rect()->GetAnchoredPosition() == engine::Vec2(0, list.Index2Pos(row->Index));
  };
  const auto areAtTheirPlaces = [&] { return std::ranges::all_of(list.Items(), isAtItsPlace); };
  EXPECT_TRUE(areAtTheirPlaces());
  data.TempData->PlayerDatas.Edit()->front().Score = 100'000;
  // Stops at the first step in which a row has left its place, so that the scrolling below begins
  // while rows still glide.
  for (int step = 0; step < 200 && areAtTheirPlaces(); ++step) Step();
  EXPECT_FALSE(areAtTheirPlaces()) << "he passes the others";
  // Index 19 is the last of the twenty rows. After the wait both movements must be over: the list
  // is at its end, and no row was left halfway.
  list.ScrollToIndex(19, {}, 0.1f);
  Wait(0.7f);
  EXPECT_EQ(list.LastItemIndexInView(), 19);
  EXPECT_TRUE(areAtTheirPlaces());
}

TEST_F(OneShotTest, TheCloudKeepsTheRecordOfEarlierVersions) {
  // The state of the opponents that is checked below belongs to the new kind, so it is switched on
  // here.
  tests::Topics topics(R"({"poster-98sdpsxa7": {"oneshot_robot_tier": "{\"enable_new_robot\": true}"}})");
  for (int i = 0; i < 4; ++i) Win();
  std::string bytes;
  data.Encode(bytes, storage::Form::Cloud);
  Game::Proto::ConfOneshotCoreData record;
  ASSERT_TRUE(record.ParseFromString(bytes));
  const auto& race = record.tempdata();
  // Four wins in a row, 1 + 2 + 4 + 6 = 13.
  EXPECT_EQ(race.playerdatas(0).score(), 13);
  EXPECT_EQ(race.playerdatas(0).wincount(), 4);
  EXPECT_EQ(race.playerrank_size(), 20);
  ASSERT_EQ(race.botdeltastate().bots_size(), 19);
  // The bots are counted without the player, so bot 18 is racer 19.
  EXPECT_EQ(race.botdeltastate().bots(18).score(), Scores()[19]);
  EXPECT_FALSE(race.playerdatas(5).info().name().empty());

  const std::vector<int> scores = Scores();
  // An empty race first, so that the scores can only come from the record.
  data.TempData = std::make_shared<OneShotTempData>();
  data.Decode(record.SerializeAsString(), storage::Form::Cloud);
  EXPECT_EQ(Scores(), scores);
  Pass(3600);
  cup.UpdateRobot();
  EXPECT_GE(Scores()[19], scores[19]) << "they go on from there";
}

TEST_F(OneShotTest, AFileOfEarlierVersionsMovesOverInEitherForm) {
  const std::string path = engine::Files::PersistentFolder() + "/OneShot.byte";
  Game::Proto::ConfOneshotCoreData record;
  // The same gear and score in two forms. In the second the players are an object keyed by their
  // id instead of a list.
  record.mutable_persistentdata()->set_gearindex(2);
  record.mutable_tempdata()->add_playerdatas()->set_score(33);
  const std::string oldest = R"({"PersistentData": {"GearIndex": 2}, "TempData": {"IsJoin": true,
      "PlayerDatas": {"me": {"Info": {"UserId": "me"}, "Score": 33, "WinCount": 1}}, "LegacyEngine": {"RobotAMaxScore": 9}}})";
  for (const std::string& bytes : {record.SerializeAsString(), oldest}) {
    // Set back before each file, so that the 2 must have been read from it.
    data.PersistentData->GearIndex = 0;
    engine::Files::Write(path, core::Base64Encode(bytes));
    data.TryUpgrade2Proto();
    EXPECT_EQ(data.PersistentData->GearIndex, 2);
    ASSERT_EQ(data.TempData->PlayerDatas->size(), 1u);
    EXPECT_EQ(data.TempData->PlayerDatas->front().Score, 33);
    // A file that was moved over is deleted, or it would overwrite newer progress at the next
    // start.
    EXPECT_FALSE(engine::Files::Read(path));
  }
  engine::Files::Write(path, "neither");
  data.TryUpgrade2Proto();
  EXPECT_EQ(data.PersistentData->GearIndex, 2);
  EXPECT_TRUE(engine::Files::Read(path)) << "what can't be read isn't lost";
}

// Both kinds of opponents, by day and by night.
TEST_P(OneShotTest, ScoresNeverFallAndOthersPlayOnWhileThePlayerSleeps) {
  const tests::Topics topics(TopicsOfRivals());
  for (uint32_t seed = 0; seed < 30; ++seed) {
    // The opponents draw from this shared generator. With the seed in the failure text a bad run
    // can be repeated.
    core::Utils::SeedRandom(seed);
    data.TempData = std::make_shared<OneShotTempData>();
    user().FixAppTime(DateTime(2026, 2, 25, 8));
    std::vector<int> before(20);
    // Each score is compared with the last one of the same racer. `before` then moves on, so a
    // fall is noticed right after the step that caused it.
    const auto expectNoLoss = [&](const char* when) {
      const std::vector<int> now = Scores();
      for (size_t i = 0; i < now.size(); ++i)
        EXPECT_GE(now[i], before[i]) << when << ", seed " << seed << ", " << i;
      before = now;
    };
    for (int hour = 0; hour < 36; ++hour) {
      // The first hour starts at eight, so no level is played from ten in the evening to eight in
      // the morning.
      const bool isNight = hour >= 14 && hour < 24;
      for (int i = 0; i < 4 && !isNight; ++i) {
        core::Utils::RandomRange(0, 4) == 0 ? Lose() : void(Win());
        expectNoLoss("by day");
      }
      // With four won levels of 100 seconds this makes a full hour. All 36 stay within the two
      // days of the cup.
      Pass(3200);
    }
    // Catches up on the last stretch, after which no level was played.
    cup.UpdateRobot();
    expectNoLoss("at the end");
    const std::vector<int> others(before.begin() + 1, before.end());
    EXPECT_GT(*std::ranges::max_element(others), 50);
    if (HasFailure()) return;
  }
}

TEST_P(OneShotTest, OthersPlayOnWhoeverLooksBeforeTheTimeIsKnown) {
  const tests::Topics topics(TopicsOfRivals());
  Win();
  const std::vector<int> before = Scores();
  user().AppTimeIsValid = false;
  // The time is set directly, because Pass() would also make it valid. As long as it isn't, the
  // opponents must not be moved by it.
  user().AppTime = user().AppTime.Get().AddSeconds(2 * 86400);  // the cup is over by then
  cup.UpdateRobot();
  EXPECT_EQ(Scores(), before);
  // The same time again, now known to be right. UpdateRobot() isn't called after it, so the
  // opponents must catch up without being asked.
  user().FixAppTime(user().AppTime);
  const std::vector<int> after = Scores();
  EXPECT_GT(std::accumulate(after.begin() + 1, after.end(), 0),
            std::accumulate(before.begin() + 1, before.end(), 0));
}

TEST_P(OneShotTest, OnAnotherPhoneTheOthersPlayOnAsFastAsHere) {
  const tests::Topics topics(TopicsOfRivals());
  Win();
  // Lets the opponents catch up first, so the sum is that of this very moment. The player wins
  // nothing more, so what is added later is theirs.
  const auto sum = [&] {
    cup.UpdateRobot();
    const std::vector<int> scores = Scores();
    return std::accumulate(scores.begin(), scores.end(), 0);
  };
  constexpr int kPause = 3600;
  Pass(kPause);
  const int before = sum();
  ChangePhone();
  // No time has passed, so the other phone must find the same scores. After another hour they have
  // grown, and the way back keeps them too.
  EXPECT_EQ(sum(), before);
  Pass(kPause);
  const int after = sum();
  EXPECT_GT(after, before);
  ChangePhone();
  EXPECT_EQ(sum(), after);
}

// Else each minute would go to the cloud, and his other phone take it. Nor does a level of the weeks after it change any.
TEST_P(OneShotTest, WhileNobodyPlaysTheRecordStaysTheSame) {
  const tests::Topics topics(TopicsOfRivals());
  Win();
  // Compares the bytes themselves, so a changed time stamp or counter in the record would be
  // noticed as well as a score.
  const auto record = [this] {
    std::string bytes;
    data.Encode(bytes, storage::Form::Cloud);
    return bytes;
  };
  std::string before = record();
  for (int minute = 0; minute < 10; ++minute) user().AppTime = user().AppTime.Get().AddSeconds(60), Check();
  EXPECT_EQ(record(), before);
  // The cup ended long ago. Check() may settle it and change the record, so the comparison starts
  // anew after it.
  user().FixAppTime(user().AppTime.Get().AddDays(9));
  Check();
  before = record();
  cup.OnLevelBegins();
  EXPECT_EQ(record(), before);
}

// He has set the date ahead for another game, and looks in here without a connection.
TEST_P(OneShotTest, ADateThatWasAheadLetsNobodyPlayToTheEnd) {
  const tests::Topics topics(TopicsOfRivals());
  for (int i = 0; i < 3; ++i) Win();
  // The right time, kept for the stopped clock and for the moment when the connection is back.
  const DateTime now = user().AppTime;
  const auto sum = [&] {
    const std::vector<int> scores = Scores();
    return std::accumulate(scores.begin() + 1, scores.end(), 0);
  };
  const int before = sum();
  End();
  const core::StoppedClock clock(now);
  Restart();
  // The date is a week ahead and not confirmed. Neither the beginning of a level nor UpdateRobot()
  // may let the opponents play through that week.
  user().AppTimeIsValid = false;
  user().AppTime = now.AddDays(7);
  Begin();
  GoTo(ENState::enGamePlay);
  cup.OnLevelBegins();
  cup.UpdateRobot();
  EXPECT_EQ(sum(), before);
  cup.SyncRealData();
  cup.SyncTempData();
  user().FixAppTime(now.AddSeconds(60));
  cup.UpdateRobot();
  const int then = sum();
  Pass(86400);
  cup.UpdateRobot();
  // If the opponents had played to the end under the wrong date, `then` would be far above
  // `before` and the day after would add little. So the whole day must bring more than ten times
  // what they had gained until then.
  EXPECT_GT(sum() - then, 10 * (then - before)) << "from there they play on";
}

// At a start the time may be known before the tables are there.
TEST_F(OneShotTest, OthersPlayOnThoughTheirTablesComeLate) {
  OneShotTempData record;
  std::vector<OneShotPlayer> players(20);
  OneShotRace race{record, players, cup.WinCountScoreFactor(), 0, 0, 2 * 86400};
  // The engine that joins is thrown away at once. What the next one needs must be in the record
  // and the players.
  ASSERT_TRUE(NewBotRobotEngine().OnActivityJoin(race));
  const int before = players.back().Score;
  NewBotRobotEngine afterStart;
  race.elapsed = 86400;
  // Drive() finds no tiers the first time. It must not count that day as played, because the
  // second call has the same elapsed time and is the one that has to move the opponents.
  auto tiers = std::exchange(config::GameTable::OneShotTierConfigTableAsset, {});
  afterStart.Drive(race, PlayerEventKind::Online);
  config::GameTable::OneShotTierConfigTableAsset = std::move(tiers);
  afterStart.Drive(race, PlayerEventKind::Online);
  EXPECT_GT(players.back().Score, before);
}

// Runs each TEST_P with false and with true, once for each kind of opponents.
INSTANTIATE_TEST_SUITE_P(, OneShotTest, testing::Bool());

// ---------------------------------------------------------------- the simulated opponents alone

struct CupPlayer {
  const char* name;
  double wins;       // of the levels that he plays
  int levelsPerDay;  // that he wins
};

// The engine is driven without the cup or a clock: each tick says how many seconds have passed,
// what happened, and the player's score. So a whole cup takes a moment, and hundreds can be
// compared.
struct OneShotBotsTest : testing::Test {
  static constexpr double kTwoDays = 2 * 86400;
  // The same factors that a streak of wins pays in the cup above.
  static constexpr int kFactors[] = {1, 2, 4, 6, 10};
  OneShotBotsTest() { tests::LoadTables(kTables); }

  // His place after two days, each of which he plays in three sittings.
  static int PlayCup(const CupPlayer& player, float costwill, int seed) {
    // The player has a generator of his own, seeded like the engine, so a seed always gives the
    // same cup.
    std::mt19937 random{unsigned(seed)};
    const auto draw = [&](double from, double to) {
      return std::uniform_real_distribution(from, to)(random);
    };
    BotEngine engine;
    engine.InitializeRound(seed, {120, 30, costwill}, kTwoDays, kFactors);
    double now = 0;
    // The only way for time to pass, so that `now` and the engine stay together.
    const auto pass = [&](double seconds, PlayerEventKind event, int score) {
      now += seconds;
      engine.PlayerTick(seconds, event, score);
    };
    // He starts at a random digit, so the levels that count more don't fall on the same tries in
    // each cup.
    int score = 0, streak = 0, level = int(draw(0, 10));
    for (int sitting = 0; sitting < 6; ++sitting) {
      // A sitting lasts until enough levels are won and not for a number of tries, so an unlucky
      // player needs more time for it. With 15 a day it is 5 wins.
      for (int won = 0; won < player.levelsPerDay / 3;) {
        const bool isWon = draw(0, 1) < player.wins;
        if (isWon) {
          // Levels that end in 5 count three times and those in 9 five times. Level 15 as the
          // third win in a row has a streak of 2 before it and pays 3 * 4 = 12.
          const int digit = ++level % 10, counts = digit == 5 ? 3 : digit == 9 ? 5 : 1;
          score += counts * kFactors[std::min(streak, 4)];
          ++won;
        }
        streak = isWon ? streak + 1 : 0;
        pass(draw(60, 180), isWon ? PlayerEventKind::Pass : PlayerEventKind::Lose, score);
      }
      // A sitting has 8 hours, 28800 seconds, and what playing left of them passes idly. Should
      // playing take longer, nothing is added, since time can't run backwards.
      pass(std::max(0.0, kTwoDays * (sitting + 1) / 6 - now), PlayerEventKind::Online, score);
    }
    // Only a higher score is ahead of him, so he wins ties. With nobody ahead he is first.
    int place = 1;
    for (int bot = 1; bot <= BotInitializer::NUM_BOTS; ++bot) place += engine.GetBotScore(bot) > score;
    return place;
  }
};

TEST_F(OneShotBotsTest, AThousandCupsGoBySkill) {
  constexpr CupPlayer kPlayers[] = {{"unlucky", 0.45, 15},
                                    {"slow", 0.6, 18},
                                    {"ordinary", 0.65, 30},
                                    {"skilled", 0.8, 36},
                                    {"best", 0.88, 60}};
  constexpr int kCups = 200;
  // Worse than the last place, so the first player passes. The players are listed from weak to
  // strong, and each must do better on average than the one before.
  double before = 21;
  for (const CupPlayer& player : kPlayers) {
    // Indexed by place, so 0 stays empty.
    std::array<int, 21> places{};
    double sum = 0;
    for (int seed = 0; seed < kCups; ++seed) {
      const int place = PlayCup(player, 0.3f, seed);
      ++places[size_t(place)];
      sum += place;
    }
    const double average = sum / kCups;
    std::printf("%-9s place %4.1f, won %3d, first three %3d of %d\n", player.name, average, places[1],
                places[1] + places[2] + places[3], kCups);
    EXPECT_LT(average, before) << player.name;
    before = average;
  }
}

TEST_F(OneShotBotsTest, ARaceGoesOnAfterAnyPauseAsIfThereHadBeenNone) {
  BotEngine engine, restored;
  engine.InitializeRound(7, {120, 30, 0.3f}, kTwoDays, kFactors);
  for (int hour = 0; hour < 20; ++hour) engine.PlayerTick(3600, PlayerEventKind::Online, 0);
  // Another seed and a full race behind it, so anything that Restore() didn't replace would make
  // the scores differ below.
  restored.InitializeRound(8, {120, 30, 0.3f}, kTwoDays, kFactors);  // another one, in which all was doubled
  restored.PlayerTick(kTwoDays, PlayerEventKind::Online, 0, true);
  ASSERT_TRUE(restored.Restore(engine.Save(), kFactors));
  // One long pause for both, which together with the 20 hours still lies within the two days.
  for (BotEngine* each : {&engine, &restored}) each->PlayerTick(40'000, PlayerEventKind::Online, 0);
  for (int bot = 1; bot <= BotInitializer::NUM_BOTS; ++bot)
    EXPECT_EQ(engine.GetBotScore(bot), restored.GetBotScore(bot));
  // An empty state is refused.
  EXPECT_FALSE(restored.Restore({}, kFactors));
}

TEST_F(OneShotBotsTest, SomeStayCloseBehindWhoeverOutrunsThemAll) {
  BotEngine engine;
  engine.InitializeRound(3, {120, 30, 0.3f}, kTwoDays, kFactors);
  int score = 0;
  // 300 wins of 50 points make 15000 in ten hours, and the long tick after them stays within the
  // two days.
  for (int level = 0; level < 300; ++level) engine.PlayerTick(120, PlayerEventKind::Pass, score += 50);
  engine.PlayerTick(100'000, PlayerEventKind::Online, score);
  int best = 0;
  for (int bot = 1; bot <= BotInitializer::NUM_BOTS; ++bot) best = std::max(best, engine.GetBotScore(bot));
  // The best opponent may not pass the player, yet must have more than a quarter of his score,
  // 3750.
  EXPECT_LE(best, score);
  EXPECT_GT(best, score / 4);
}

}  // namespace
