/*
 * Runs the achievement counts, the check of the linked account, gifts from outside and the saved
 * game against a games service that is played by a fake. The fake answers within the call, so a
 * test can look at what was told right after the step that caused it. Counts go from
 * OrvixGameCenter into the fake's maps; the saved game goes from PGSSaveManager into its string
 * and from there back into the player's data. The managers are singletons, so the fixture signs
 * out and clears storage and states after each test. The saved game tests start with a linked
 * account and one copy already written.
 */
#include <map>

#include "account/gamecenter/GameCenterData.h"
#include "account/gamecenter/GameCenterManager.h"
#include "account/gamecenter/GameCenterMismatchPending.h"
#include "account/gamecenter/OrvixGameCenter.h"
#include "account/gamecenter/PGSSaveManager.h"
#include "account/LinkedAccountsData.h"
#include "account/returning/ReturnProtectLocalData.h"
#include "app/device/Platform.h"
#include "engine/base/JsonFields.h"
#include "engine/loop/Loop.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "rewards/DelayRewardManager.h"
#include "shop/purchase/PaymentData.h"
#include "shop/purchase/PlayGamesRewardManager.h"
#include "support/Player.h"
#include "support/ProbeState.h"
#include "support/Server.h"
#include "support/Windows.h"

namespace {

using account::GameCenterData;
using account::GameCenterManager;
using account::OrvixGameCenter;
using account::PGSSaveManager;

// Does as it is told.
struct FakeGames : app::NoGames {
  app::GamesSignIn status = app::GamesSignIn::Success;
  app::GamesPlayer player{"anna", "Anna"};
  std::vector<app::GamesAchievement> known;
  std::map<std::string, double> told;
  std::map<std::string, int> events;
  // The first is the answer to each report of progress; the second makes the service swallow the
  // question for the saved game.
  bool isKept = true, isSilent = false;
  std::string savedGame, description;

  // As a member of the fixture it outlives the body of the fixture's destructor, so signing out
  // there still meets this service.
  FakeGames() { SetCurrent(this); }
  ~FakeGames() override { SetCurrent(nullptr); }

  void Authenticate(std::function<void(app::GamesSignIn)> answer) override { answer(status); }
  app::GamesPlayer Player() override { return player; }
  void LoadAchievements(std::function<void(const std::vector<app::GamesAchievement>&)> answer) override {
    answer(known);
  }
  void ReportProgress(const std::string& id, double percent, std::function<void(bool)> answer) override {
    // Noted even when the answer is a refusal: told shows what was tried, not what was kept.
    told[id] = percent;
    answer(isKept);
  }
  void RecordEvent(const std::string& name, const std::string&, int value) override { events[name] += value; }
  void OpenSavedGame(const std::string&, app::ChooseSavedGame,
                     std::function<void(std::optional<std::string>)> answer) override {
    // When silent, the callback is dropped without a call, so only a timeout of the one who asked
    // can end the waiting.
    if (!isSilent) answer(savedGame);
  }
  void WriteSavedGame(const std::string&, const std::string& text, const std::string& data) override {
    description = text, savedGame = data;
  }
  void DeleteSavedGame(const std::string&) override { savedGame.clear(); }
};

struct GamesServiceTest : tests::Player {
  FakeGames games;
  std::string heard;
  OrvixGameCenter& counts = OrvixGameCenter::Instance();

  GamesServiceTest() {
    tests::Server::Use({});  // its settings
    tests::ProbeState::Put(app::ENState::enMain, heard);
    app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
    app::Platform::Instance().Init();
    user().MaxLevel = 20;
  }
  ~GamesServiceTest() override {
    GameCenterManager::Instance().LogoutGooglePlay();
    for (storage::IStorageModule* module : storage::IStorageModule::All()) module->Clear();
    app::AppStateManager::Instance().Clear();
  }

  // The tests sign in as "anna" unless they change it, so linking "anna" makes both sides agree,
  // and any other id sets them apart.
  static void LinkTo(const std::string& id) {
    account::LinkedAccountsData::Instance().SetChannelAccount(app::LoginChannelType::google_play_games,
                                                              {.uid = id}, true, "");
  }
};

TEST_F(GamesServiceTest, TellsWhatIsNewAndTriesAgain) {
  counts.Init();
  counts.OnHomeState();
  // Forgets what the start itself may have reported, so that the next comparison sees the coins
  // alone.
  games.told.clear();
  counts.AddCoinCollect(50'000);
  using Told = std::map<std::string, double>;
  // Percentages aren't cut at 100: 50,000 of 3,000 is about 1,667, and 500 means a goal of 10,000.
  // The fourth goal is 100,000, so it stands at 50.
  EXPECT_EQ(games.told, (Told{{"coin_collect_1", 100.0 * 50'000 / 3000},
                              {"coin_collect_2", 500},
                              {"coin_collect_3", 100},
                              {"coin_collect_4", 50}}));
  EXPECT_EQ(games.events["coinsEarned"], 50'000);

  games.told.clear();
  games.isKept = false;
  counts.AddCoinCollect(10'000);
  EXPECT_EQ(games.told, (Told{{"coin_collect_4", 60}})) << "the others are known to be complete";
  games.isKept = true;
  // The refused report is sent once more on the first return home. That one is kept, so the second
  // return has nothing to tell.
  for (const size_t count : {1, 0}) {
    games.told.clear();
    counts.OnHomeState();
    EXPECT_EQ(games.told.size(), count);
  }
}

TEST_F(GamesServiceTest, ANewPhoneLearnsItsCountsAndAnotherPersonHasTheirOwn) {
  // Counts are worked out from the third of a family: 37.5 percent of 5,000 is 1,875, and one that
  // is unlocked counts as the full 5,000 although its percentage is 0.
  games.known = {{"crate_crusher_3", false, 37.5}, {"bomb_used_1", true, 100}, {"combo_hero_3", true, 0}};
  counts.Init();
  const GameCenterData& data = GameCenterData::Instance();
  EXPECT_EQ(data.crate_crusher, 1875);
  EXPECT_EQ(data.combo_hero, 5000);
  EXPECT_EQ(data.bomb_used, 0) << "the first of a family tells too little";
  counts.AddCrateCrusher(5);
  Restart();
  counts.Init();
  // The phone's own 1,880 stands, although the service still tells 37.5 percent, which would be
  // 1,875.
  EXPECT_EQ(data.crate_crusher, 1880);

  // Another id at the service starts from nothing instead of going on with the 1,880 counted for
  // "anna".
  games.player.id = "ben", games.known.clear();
  Restart();
  counts.Init();
  EXPECT_EQ(data.crate_crusher, 0);
}

// Listens for as long as it exists. Adding and removing name the same method and object, so the
// event can't reach a listener that is gone.
struct UnlockListener {
  std::vector<std::string> unlocked;
  void OnUnlocked(std::vector<std::string> ids) { unlocked = ids; }
  UnlockListener() {
    core::EventDispatcher::AddListener(kEvent, engine::On<&UnlockListener::OnUnlocked>(this));
  }
  ~UnlockListener() {
    core::EventDispatcher::RemoveListener(kEvent, engine::On<&UnlockListener::OnUnlocked>(this));
  }
  static constexpr auto kEvent = account::event::OnGameCenterPendingAchievementsUnlocked;
};

TEST_F(GamesServiceTest, AchievementsOfAnUnlinkedAccountWaitForIt) {
  // The signed-in player has turned the linking down, and no account is linked: progress is then
  // held back instead of being reported.
  user().GpgBindingDismissedUid = "anna";
  counts.Init();
  EXPECT_TRUE(GameCenterManager::Instance().IsGPGAccountMismatched());
  counts.AddCoinCollect(50'000);
  EXPECT_TRUE(games.told.empty());
  EXPECT_TRUE(account::GameCenterMismatchPending::HasPending());

  LinkTo("anna");
  const UnlockListener listener;
  counts.OnHomeState();
  EXPECT_EQ(games.told["coin_collect_3"], 100);
  // Only goals that were reached are announced, the highest first; the fourth, at 50 percent, is
  // missing.
  EXPECT_EQ(listener.unlocked,
            (std::vector<std::string>{"coin_collect_3", "coin_collect_2", "coin_collect_1"}));
  EXPECT_FALSE(account::GameCenterMismatchPending::HasPending());
}

TEST_F(GamesServiceTest, HearsOfNoLevelWhileHeIsAskedWhichGameGoesOn) {
  using enum account::RestoreProgressStatus;
  // While the question is open, no level is told, and this isn't taken for a mismatch of accounts.
  // Once it is settled, the next return home tells 20, the level set by the fixture.
  account::ProtectData().restore_status = int(PendingConfirm);
  counts.Init();
  counts.OnHomeState();
  EXPECT_TRUE(games.events.empty());
  EXPECT_FALSE(GameCenterManager::Instance().IsGPGAccountMismatched());
  account::ProtectData().restore_status = int(UserRejected);
  counts.OnHomeState();
  EXPECT_EQ(games.events["progressUpdate"], 20);
}

// The store tells each phone of it, until one of them has said that it was given.
TEST_F(GamesServiceTest, AGiftFromOutsideIsHadOnceThoughTwoPhonesHearOfIt) {
  config::GameTable::PlayGamesRewardTableAsset.Add(
      {.ID = 1, .ProductId = "gift", .RewardId = 54, .Enabled = true});
  app::Platform::Instance().OnConnectivityChanged(true);
  user().Token = "one";
  LinkTo("anna");
  counts.Init();
  const int before = user().Gems;
  int given = 0;
  // Both rounds bring the same order number. Clearing the payments takes away the phone's own
  // memory of it, so the second round has to be stopped by something kept elsewhere.
  for (int phone = 0; phone < 2; ++phone) {
    EXPECT_TRUE(shop::PlayGamesRewardManager::Instance().TryProcessPendingOrder("gift", "order 1"));
    rewards::DelayRewardManager::Instance().CheckSettle();
    if (phone == 0) given = user().Gems - before;
    shop::PaymentData::Instance().payments.Clear();  // they belong to the phone
  }
  // Without this, a gift that was given in neither round would pass the comparison below.
  EXPECT_GT(given, 0);
  EXPECT_EQ(user().Gems, before + given);
}

struct SavedGameTest : GamesServiceTest {
  // The order matters: a copy is written only if the linked account is the one signed in, so
  // linking comes before the level that leaves the first copy, "Level 214" with 3120 gold.
  SavedGameTest() {
    LinkTo("anna");
    counts.Init();
    tests::LoadWindowContent();  // its texts name the copy
    WinLevel(213);
  }
  void WinLevel(int number) {
    // The cloud has told what there is.
    net::CloudSyncData::Instance().Edit(storage::UserDataType::level_config);
    user().MaxLevel = number + 1, user().Gems = 3120;
    PGSSaveManager::Instance().OnLevelEnd();
  }
  // As on a phone where this player has just arrived.
  void BeginAnew(int level) {
    // Without these records the phone counts as not yet in step with the cloud, which a restore
    // needs. The copy at the service stays as it is.
    net::CloudSyncData::Instance().records.Clear();
    user().MaxLevel = level, user().Gems = 2000;
  }
  static bool Restores() {
    auto task = PGSSaveManager::Instance().TryRestoreFromCloud();
    // Drives the loop by hand, as the task goes on only while the loop runs; its result is read
    // after that.
    engine::Loop::RunUntil([&] { return task.IsDone(); }, 100'000'000);
    return task.await_resume();
  }
};

TEST_F(SavedGameTest, BringsBackWhatTheCloudCant) {
  EXPECT_TRUE(games.description.starts_with("Level 214 | Gold 3120 | Items(In) ")) << games.description;
  BeginAnew(2);
  PGSSaveManager::Instance().OnLevelEnd();  // what is still to be brought back isn't written over
  EXPECT_TRUE(Restores());
  EXPECT_EQ(user().MaxLevel, 214);
  EXPECT_EQ(user().Gems, 3120);
}

// The service takes its time, and he has begun a level meanwhile.
TEST_F(SavedGameTest, ComesAtHome) {
  BeginAnew(2);
  app::AppStateManager& states = app::AppStateManager::Instance();
  tests::ProbeState::Put(app::ENState::enGamePlay, heard);
  states.SwitchState(app::ENState::enGamePlay);
  auto task = PGSSaveManager::Instance().TryRestoreFromCloud();
  engine::Loop::RunSteps(5);
  // The answer came at once, yet nothing is applied during a level: the task waits for the main
  // state and only then changes the level from 2 to 214.
  EXPECT_FALSE(task.IsDone());
  EXPECT_EQ(user().MaxLevel, 2);
  states.SwitchState(app::ENState::enMain);
  engine::Loop::RunSteps(5);
  EXPECT_TRUE(task.IsDone() && task.await_resume());
  EXPECT_EQ(user().MaxLevel, 214);
}

TEST_F(SavedGameTest, IsNeverTakenForAnotherPlayerOrInPlaceOfWhatIsHere) {
  BeginAnew(1);
  // The copy belongs to "anna", who is still signed in at the service. With "ben" linked, it is
  // neither read, written over nor deleted.
  LinkTo("ben");
  EXPECT_FALSE(Restores()) << "who is signed in on the phone isn't this player";
  PGSSaveManager::Instance().OnLevelEnd();
  PGSSaveManager::Instance().DeleteCloudSave();
  EXPECT_TRUE(games.description.starts_with("Level 214")) << "nor is his copy written";
  EXPECT_FALSE(games.savedGame.empty());
  LinkTo("anna");
  // Nothing, no JSON, JSON without data, and data whose level can't be read: each counts as no
  // copy. The good one is put back after each try.
  for (const char* text : {"", "?", "{}", R"({"timestamp": 5, "data": {"level_config": "?"}})"}) {
    const std::string before = std::exchange(games.savedGame, text);
    EXPECT_FALSE(Restores()) << text;
    games.savedGame = before;
  }
  BeginAnew(215);
  EXPECT_FALSE(Restores()) << "it is older than what is here";
  BeginAnew(100);
  // Level 100 is below the copy's 214, so the level alone wouldn't prevent a restore; the record
  // made here does.
  net::CloudSyncData::Instance().Edit(storage::UserDataType::level_config);
  EXPECT_FALSE(Restores()) << "the phone has been in step with the cloud: what it has is right";
  EXPECT_EQ(user().Gems, 2000);
}

TEST_F(SavedGameTest, NobodyWaitsForASilentService) {
  BeginAnew(1);
  games.isSilent = true;
  PGSSaveManager::Timeout = 0.1f;
  // Leaves a question open that gets no answer, and the restore below has to give up by itself.
  PGSSaveManager::Instance().OnLevelEnd();
  EXPECT_FALSE(Restores());
  engine::Loop::RunSteps(2);
  games.isSilent = false;  // what was never answered blocks nothing
  WinLevel(229);
  EXPECT_TRUE(games.description.starts_with("Level 230")) << games.description;
}

TEST_F(SavedGameTest, OfTwoPhonesTheLaterOneCounts) {
  const std::string early = R"({"timestamp": 5, "data": {}})", late = R"({"timestamp": 6, "data": {}})";
  const std::string same = R"({"timestamp": 6, "data": {"a": "b"}})", broken = "{";
  // The higher timestamp wins in either order of the arguments. With equal ones the second
  // argument is taken, and a text that can't be read loses to one that can.
  EXPECT_EQ(PGSSaveManager::ResolveConflict(late, early), late);
  EXPECT_EQ(PGSSaveManager::ResolveConflict(early, late), late);
  EXPECT_EQ(PGSSaveManager::ResolveConflict(late, same), same);
  EXPECT_EQ(PGSSaveManager::ResolveConflict(early, broken), early);
}

}  // namespace
