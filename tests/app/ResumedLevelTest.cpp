// The program ends in the midst of a level, by itself or killed: the next start goes on where it was, and a
// record that is of no use costs nothing but that level.
//
// MATCH3_KILLS=500 kills it that often.
#include <algorithm>
#include <atomic>
#include <filesystem>
#include <random>
#include <thread>

#include "account/returning/ReturnProtectLocalData.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "app/StoredLevelRecord.h"
#include "board/blockers/core/BlockerManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "boosters/BoosterPurchase.h"
#include "boosters/BoostUseManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/cards/PlayersPreBoosters.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/loop/Time.h"
#include "events/propellerchase/PropellerChaseMgr.h"
#include "events/tennisduel/TennisDuelManager.h"
#include "level/EndOfLevel.h"
#include "level/LevelManager.h"
#include "level/windows/end/AddMovesManager.h"
#include "net/cloud/CloudSyncData.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/wares/ShopManager.h"
#include "support/KilledProcess.h"
#include "support/OfflinePhone.h"
#include "support/Server.h"
#include "support/Topics.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "trial/TrialStore.h"

namespace {

using app::LevelRecordData;
using level::LevelManager;
using player::User;
using tests::Windows;
using tests::KilledProcess::Log;
using tests::KilledProcess::Since;

constexpr int kLevel = 12;

using rewards::BackpackManager;
using rewards::BoostProductId::HammerMallet;
using rewards::BoostProductId::TNT;

// The board, the moves, the targets, the boosters, the coins and what races have of it, in one line.
std::string State() {
  const LevelManager& level = LevelManager::Instance();
  std::string state = engine::Format("{} coins, {} moves, {} hammers, {} TNT, {} kites, {} pieces, targets",
                                     User::Instance().Gems.Get(), level.CurrentLevelLimit(),
                                     BackpackManager::Instance().GetBackpackItemCount(HammerMallet),
                                     BackpackManager::Instance().GetBackpackItemCount(TNT),
                                     events::PropellerChaseData::Instance().selfData->CurLevelScore.Get(),
                                     User::Instance().TennisDuel_CurreltLevelScore.Get());
  for (const config::TargetData& target : *level.TargetDataList) {
    state += engine::Format(" {}", target.needCollect);
  }
  // A cell is the id of its movable blocker, or 0 without one, then "+id" for each entry of its
  // BlockerList: " 3+7" is a 3 with a 7 in the list. The cells go in the order of the array, so
  // equal boards give equal text.
  for (const auto& tiled : level.Map().TiledArray()) {
    state += engine::Format(" {}", tiled->CanMoveBlocker ? tiled->CanMoveBlocker->Id() : 0);
    for (const board::Blocker* blocker : tiled->BlockerList) state += engine::Format("+{}", blocker->Id());
  }
  return state;
}

// Where kites count, and what lollipops reach. Without a connection nobody decides them.
void BeginRaces() {
  // Both races are set running directly, with their times taken from the app's own clock.
  const int now = int(core::TimeUtils::GetTotalSecondsFromAppTime());
  events::PropellerChaseData& chase = events::PropellerChaseData::Instance();
  chase.questState = int(events::PropellerChaseQuestState::InProgress);
  chase.finishTime = now + events::PropellerChaseMgr::HalfAnHour;
  User::Instance().TennisDuel_DuelState = int(events::TennisDuelState::Playing);
  User::Instance().TennisDuel_StartTime = now;
}

// Each test begins in the midst of level 12, three moves in and with the board at rest, so there
// is a record to go on from.
struct ResumedLevelTest : tests::WholeGame {
  ResumedLevelTest() : WholeGame(true, kLevel) {
    app::PlayLevel(kLevel);
    EXPECT_TRUE(LevelBegins(kLevel));
    for (int i = 0; i < 3; ++i) Move();
    Settle();
  }
  // State() read any earlier would catch pieces on their way. The extra steps let the work that
  // follows a settled board be done.
  static void Settle() {
    EXPECT_TRUE(Comes([] { return board::FSM::Instance().IsFinished(); }));
    Windows::Step(5);
  }
  // Ends the game and starts it within the same process; `false` has it go on with what was saved.
  static void Restart() {
    End();
    Start(false);
  }
  // One move is left and no single move can collect 999, so the next one must end in the offer of
  // more moves.
  static void RunOutOfMoves() {
    LevelManager::Instance().SetCurrentLevelLimit(1);
    for (auto& target : *LevelManager::Instance().TargetDataList) target.needCollect = 999;
    Move();
    ASSERT_TRUE(Comes([] { return Windows::IsShown("NormalBtn"); }));
    Windows::Wait(2);
  }
};

TEST_F(ResumedLevelTest, TheNextStartGoesOn) {
  const std::string state = State();
  const int lives = User::Instance().Lives;
  // The second round shows that a resumed level can be resumed again. It stays the first attempt
  // and costs no life; just the count of restores grows.
  for (int restarts = 1; restarts <= 2; ++restarts) {
    Restart();
    ASSERT_TRUE(LevelBegins(kLevel));
    EXPECT_EQ(State(), state);
    EXPECT_EQ(User::Instance().Lives, lives);
    EXPECT_EQ(User::Instance().LevelAttemptTime, 1);
    EXPECT_EQ(User::Instance().RecordLevelRestoreTimes, restarts);
  }
  // The board must also take a move, not merely look the same.
  Move();
  EXPECT_NE(State(), state);
}

// Though it is over by now.
TEST_F(ResumedLevelTest, ItKeepsWhatItBeganWith) {
  using boosters::BuffSystemManager;
  // The level has to begin anew with the buff in force, so the one from the fixture is left first.
  app::LeaveToHome();
  ASSERT_TRUE(Comes([] { return IsAtHome(); }));
  BuffSystemManager::Instance().AddRepayBuff(3600);
  app::PlayLevel(kLevel);
  ASSERT_TRUE(LevelBegins(kLevel));
  // These are set before the move because the record is to hold them once the board has settled.
  board::BlockerManager::Instance().SetSuperLollipop(true);
  LevelManager::Instance().SuperCardBuff.SuperRocket = true;
  Move();
  Settle();
  // The buff is gone before the restart, so what the level has of it afterwards can only come from
  // its record.
  BuffSystemManager::Instance().ClearRepayBuff();
  Restart();
  ASSERT_TRUE(LevelBegins(kLevel));
  EXPECT_EQ(BuffSystemManager::Instance().OfLevel().doubled, boosters::DoubleStateKind::TimeBased);
  EXPECT_TRUE(board::BlockerManager::Instance().HasSuperLollipop());
  EXPECT_TRUE(LevelManager::Instance().SuperCardBuff.SuperRocket);
}

TEST_F(ResumedLevelTest, ARecordThatIsOfNoUseLeadsHome) {
  const std::string whole = LevelRecordData::Instance().record;
  std::string damaged = whole;
  // One changed byte, a text cut in half and one far too short are tried in turn. Each must lead
  // home, be cleared away and leave coins and progress alone.
  ++damaged[damaged.size() / 2];
  for (const std::string& record : {damaged, whole.substr(0, whole.size() / 2), std::string("x")}) {
    const int coins = User::Instance().Gems;
    LevelRecordData::Instance().record = record;
    Restart();
    EXPECT_TRUE(IsAtHome());
    EXPECT_EQ(LevelRecordData::Instance().record, "");
    EXPECT_EQ(User::Instance().Gems, coins);
    EXPECT_EQ(User::Instance().MaxLevel, kLevel);
  }
}

TEST_F(ResumedLevelTest, ALevelThatAnUpdateChangesIsNeitherResumedNorLost) {
  const int failures = User::Instance().MaxLevelFailCount();
  // A life is spent first, so that the one given back shows up below as lives + 1.
  rewards::LifeManager::Instance().SpendForTry();
  const int lives = User::Instance().Lives;
  level::RecordLevelData other = LevelManager::Instance().Record();
  // The record is sealed again after the change, so it is turned down for belonging to another
  // state of the level and not for being damaged.
  ++other.LevelWriteTimes;
  other.AwardMoves = 5;
  LevelRecordData::Instance().record = app::StoredLevelRecord::Seal(other);
  Restart();
  EXPECT_TRUE(IsAtHome());
  EXPECT_EQ(User::Instance().Lives, lives + 1);
  EXPECT_EQ(User::Instance().MaxLevelFailCount(), failures);
  EXPECT_EQ(LevelRecordData::Instance().movesFromStuckBoard, 5) << "his next try has what he has paid for";
}

TEST_F(ResumedLevelTest, ALevelGoesOnAfterAnUpdateThatLeavesItAsItWas) {
  const std::string state = State();
  // The game now believes that another version ran last, while the level itself is the same.
  player::UserPrefs::Instance().AppPreviousVersion = "0.1";
  Restart();
  ASSERT_TRUE(LevelBegins(kLevel));
  EXPECT_EQ(State(), state);
}

TEST_F(ResumedLevelTest, WhoClosesALevelThatHasntBegunOrIsStuckHasNotLostIt) {
  // Each function brings a level that has just been asked for to the moment at which the game is
  // closed; the first one doesn't wait at all.
  const std::pair<const char*, std::function<void()>> moments[] = {
      {"the curtain closes", [] {}},
      {"before its first move",
       [] { ASSERT_TRUE(Comes([] { return app::AppStateManager::Instance().IsGamePlayState(); })); }},
      {"no move is left on its board", [] {
         ASSERT_TRUE(LevelBegins(kLevel));
         level::SettleStuckBoard();
       }}};
  for (const auto& [name, comes] : moments) {
    SCOPED_TRACE(name);
    if (!IsAtHome()) app::LeaveToHome();
    ASSERT_TRUE(Comes([] { return IsAtHome(); }));
    // Read before the life is spent: equal numbers after the restart mean that it has come back.
    const int failures = User::Instance().MaxLevelFailCount(), lives = User::Instance().Lives;
    rewards::LifeManager::Instance().SpendForTry();
    app::PlayLevel(kLevel);
    comes();
    Restart();
    EXPECT_TRUE(IsAtHome());
    EXPECT_EQ(User::Instance().Lives, lives);
    EXPECT_EQ(User::Instance().MaxLevelFailCount(), failures);
  }
}

// And the game is closed once more before home counts the loss.
TEST_F(ResumedLevelTest, ALevelThatASettingTurnsDownIsLost) {
  // The policy is JSON inside a JSON string, hence the escaped quotes.
  const tests::Topics topics(R"({"poster-9xih8couy": {"restore_board_policy":
                             "{\"always_restore\": false, \"offline_days_threshold\": -1}"}})");
  const int lives = User::Instance().Lives, failures = User::Instance().MaxLevelFailCount();
  // Reading and deleting the record is done twice, as by two starts in a row. The level must stay
  // unfinished through both, or home would have no loss to count.
  for (int start = 0; start < 2; ++start) {
    app::LevelRecord::ReadRecordData();
    app::LevelRecord::DeleteRecordData();
    EXPECT_FALSE(User::Instance().LastLevelIsFinish);
  }
  level::SettleClosedGame();
  EXPECT_EQ(User::Instance().Lives, lives);
  // Exactly one failure, though there were two starts.
  EXPECT_EQ(User::Instance().MaxLevelFailCount(), failures + 1);
  // This try has no record, and the loss before it is already counted, so reading marks it as
  // finished instead of lost.
  User::Instance().LastLevelIsFinish = false;  // another one begins
  app::LevelRecord::ReadRecordData();
  EXPECT_TRUE(User::Instance().LastLevelIsFinish) << "closed before its first move";
}

// As long as no other phone has written the player's levels. On a busy machine a start may wait for the disk.
TEST_F(ResumedLevelTest, NobodyWaitsForASilentCloud) {
  const tests::SilentServer server;
  // Gives the cloud a pending change to the levels, so that the start has a reason to turn to the
  // server.
  net::CloudSyncData::Instance().Edit(storage::UserDataType::level_config);
  double quickest = 100;  // seconds
  // One start below a second proves that there is no fixed wait, so the loop ends there. Slower
  // ones may be the disk's fault, and up to ten are tried.
  for (int starts = 0; starts < 10 && quickest >= 1; ++starts) {
    const double began = engine::Time::Scaled();
    Restart();
    quickest = std::min(quickest, engine::Time::Scaled() - began);
    ASSERT_TRUE(LevelBegins(kLevel));
  }
  EXPECT_LT(quickest, 1);
}

// Starting so often takes its time, and a suite is a process of its own.
struct PaidMovesTest : ResumedLevelTest {};

TEST_F(PaidMovesTest, TheOfferOfMovesComesBackAndWhatWasPaidIsThere) {
  const int coins = User::Instance().Gems;
  RunOutOfMoves();
  // The offer must survive being closed again and again, not just once.
  for (int restarts = 1; restarts <= 3; ++restarts) {
    SCOPED_TRACE(restarts);
    Restart();
    ASSERT_TRUE(Comes([] { return Windows::IsShown("NormalBtn"); }));
    Windows::Wait(2);
  }
  Windows::Click("NormalBtn");  // and the program ends before the moves are counted up
  EXPECT_LT(User::Instance().Gems, coins);
  Restart();
  ASSERT_TRUE(LevelBegins(kLevel));
  // The last move was used up before the offer, so the limit is just the five that were bought.
  EXPECT_EQ(LevelManager::Instance().CurrentLevelLimit(), 5);
}

// An offer beside "Keep going?" brings five moves, whenever it is paid.
TEST_F(PaidMovesTest, MovesThatWereBoughtComeWithTheGoods) {
  struct Case {
    const char* answer;
    bool isKilled, isGivenUp;
    int moves, coins;
  };
  // Who gets the moves ends up with the 950 coins of the offer. Who has given up gets the price of
  // the moves instead: 950 + 900 = 1850.
  constexpr int kOffer = 166, kCoinsInIt = 950, kPriceOfMoves = 900;
  for (const Case& each :
       {Case{"paid", true, false, 5, kCoinsInIt}, Case{"silent", true, false, 5, kCoinsInIt},
        Case{"deferred 10", false, false, 5, kCoinsInIt}, Case{"deferred 10", true, false, 5, kCoinsInIt},
        Case{"deferred 10", false, true, 0, kCoinsInIt + kPriceOfMoves}}) {
    SCOPED_TRACE(std::string(each.answer) + (each.isKilled ? ", killed" : "") +
                 (each.isGivenUp ? ", given up" : ""));
    shop::TrialStore store(each.answer);
    shop::PhoneStore::SetCurrent(&store);
    // The purchase manager is taken down and set up again so that it works with the store of this
    // case. The end of the loop undoes both before the store goes out of scope.
    shop::IAPManager::Instance().OnDestroy();
    shop::IAPManager::Instance().TryInitializePurchasing();
    RunOutOfMoves();
    // Read before the purchase, so the difference below is what the offer brought.
    const int coins = User::Instance().Gems;
    shop::IAPManager::Instance().BuyIAPItem(shop::ShopManager::Instance().LookUpById(kOffer),
                                            shop::PurchaseFrom::AddstepsBanner);
    Windows::Wait(3);
    // The next start waits for news of his other phone, and the store answers first.
    const tests::SilentServer server;
    net::CloudSyncData::Instance().Edit(storage::UserDataType::level_config).otherPhone = 1;
    if (each.isKilled) Restart();
    // The level ends while the payment is still on its way, so there is no board left to take the
    // moves.
    if (each.isGivenUp) LevelManager::Instance().State = board::CurLevelState::GiveUp;
    Windows::Wait(15);
    if (!each.isGivenUp) {
      ASSERT_TRUE(LevelBegins(kLevel));
      EXPECT_EQ(LevelManager::Instance().CurrentLevelLimit(), each.moves);
    }
    EXPECT_EQ(User::Instance().Gems - coins, each.coins);
    shop::IAPManager::Instance().OnDestroy();
    shop::PhoneStore::SetCurrent(nullptr);
  }
}

// Its record is there until home is: moves that came then would be lost with it.
TEST_F(PaidMovesTest, WhoIsLedHomeHasTheirPriceInTheirPlace) {
  using level::AddMovesManager;
  EXPECT_TRUE(AddMovesManager::GiveMoves(AddMovesManager::CurrentTry(), 5));
  app::LeaveToHome();
  // Home isn't reached yet, but leaving has begun, and from then on the try takes no more moves.
  EXPECT_FALSE(AddMovesManager::GiveMoves(AddMovesManager::CurrentTry(), 5));
}

TEST_F(PaidMovesTest, WhoIsAskedWhichOfTwoGamesGoesOnHasThemBack) {
  using level::AddMovesManager;
  const int lives = User::Instance().Lives, failures = User::Instance().MaxLevelFailCount();
  EXPECT_TRUE(AddMovesManager::GiveMoves(AddMovesManager::CurrentTry(), 5));
  // The board has to settle with the five moves on it, so that the record holds them before the
  // game ends.
  Settle();
  // With this question open the start may not resume the level. It sets the five moves aside for
  // the next try instead.
  account::ProtectData().restore_status = int(account::RestoreProgressStatus::PendingConfirm);
  Restart();
  // Cleared before the checks, so that the open question doesn't reach the tests that follow.
  account::ProtectData().Clear();
  EXPECT_TRUE(IsAtHome());
  EXPECT_EQ(LevelRecordData::Instance().movesFromStuckBoard, 5);
  EXPECT_GE(User::Instance().Lives, lives);
  EXPECT_EQ(User::Instance().MaxLevelFailCount(), failures);
}

// A level that was cut off costs the boosters that it began with, like any other.
TEST_F(ResumedLevelTest, BoostersChosenForItAreSpentAtItsEnd) {
  constexpr int kBomb = 1, kCount = 3;
  app::LeaveToHome();
  ASSERT_TRUE(Comes([] { return IsAtHome(); }));
  BackpackManager::Instance().UnlockAndAddItem(kBomb, kCount, "test");
  User::Instance().SelectedBoostList = {kBomb};
  app::PlayLevel(kLevel);
  ASSERT_TRUE(LevelBegins(kLevel));
  Move();
  Settle();
  Restart();
  ASSERT_TRUE(LevelBegins(kLevel));
  // Choosing a booster doesn't take it from the backpack yet: all three are there after the
  // restart.
  EXPECT_EQ(BackpackManager::Instance().GetBackpackItemCount(kBomb), kCount);
  LevelManager::Instance().State = board::CurLevelState::GiveUp;
  Windows::Step(2);
  // Taken once, 3 - 1 = 2, and not a second time for the restart.
  EXPECT_EQ(BackpackManager::Instance().GetBackpackItemCount(kBomb), kCount - 1);
}

// As his life does, it comes back where the game was closed before the first move; with a lost try it goes.
TEST_F(ResumedLevelTest, ABoosterForAnAdvertWaitsForATryThatIsPlayed) {
  const auto free = [] { return LevelRecordData::Instance().freeBoosters.List(); };
  const auto comesHome = [] {
    if (!IsAtHome()) app::LeaveToHome();
    return Comes([] { return IsAtHome(); });
  };
  ASSERT_TRUE(comesHome());
  boosters::PlayersPreBoosters::ShowFreeBooster([] {});
  const std::vector<int> won = free();
  ASSERT_EQ(won.size(), 1u);
  app::PlayLevel(kLevel);
  // The level is on the screen but no move has been made, so the try doesn't count as played.
  ASSERT_TRUE(Comes([] { return app::AppStateManager::Instance().IsGamePlayState(); }));
  Restart();
  ASSERT_TRUE(IsAtHome());
  EXPECT_EQ(free(), won);

  // Set by hand, this stands for a try that was begun and lost; settling it uses up the free
  // booster.
  User::Instance().LastLevelIsFinish = false;
  level::SettleClosedGame();
  EXPECT_EQ(free(), std::vector<int>());
}

TEST_F(ResumedLevelTest, WhoHasLeftTheLevelComesHome) {
  app::LeaveToHome();
  ASSERT_TRUE(Comes([] { return IsAtHome(); }));
  // Nothing of the level that was left may bring it back at the next start.
  Restart();
  EXPECT_TRUE(IsAtHome());
}

// ---------------------------------------------------------------- killed

constexpr char kKept[] = "kept";  // the board of the line before: the next move has begun

// One is bought if need be, and hits some cell.
void UseBooster(int productId) {
  using boosters::BoostUseManager;
  const auto& product = *BackpackManager::GetBoostProduct(productId);
  // Coins and boosters are part of State(), so the purchase makes a new state. It is logged at
  // once, because the next start may begin with it.
  if (BackpackManager::Instance().GetBackpackItemCount(productId) < 1) {
    User::Instance().Gems = 2000;
    boosters::BuyBooster(product);
    Log(State());
  }
  board::TiledMap& map = LevelManager::Instance().Map();
  std::vector<board::Tiled*> cells;
  for (const auto& tiled : map.TiledArray()) {
    if (tiled->CheckCanUseBoost()) cells.push_back(tiled.get());
  }
  BoostUseManager::Instance().ShowBoostObject(product, {});
  // The cell follows from the moves left, without chance: 60 moves and 50 cells give cell 10.
  BoostUseManager::Instance().UseAt(
      cells[size_t(LevelManager::Instance().CurrentLevelLimit()) % cells.size()]);
  tests::WholeGame::Comes(
      [] { return !BoostUseManager::Instance().IsUseBoost() && board::FSM::Instance().IsFinished(); });
}

// The process that is killed: a level that never ends.
TEST(ResumedLevelKillTest, DISABLED_Play) {
  // The prefix keeps this out of an ordinary run, and Begin lets it go on only in a process that
  // was started to be killed.
  if (!tests::KilledProcess::Begin()) return;
  const tests::OfflinePhone phone;
  const std::string folder = engine::Files::PersistentFolder();
  const int number = std::stoi(engine::Files::Read(folder + "/level").value());
  // Without the database this is the first run in the folder, and only then are the level and the
  // races set up. Later runs must find what the killed one has left.
  const bool isFirst = !engine::Files::Exists(folder + "/games.db");
  if (isFirst) tests::WholeGame::SetMaxLevel(number);
  tests::WholeGame::Start(false);
  if (isFirst) BeginRaces();
  if (tests::WholeGame::IsAtHome()) app::PlayLevel(number);
  if (!tests::WholeGame::LevelBegins(number)) return;
  // Until a record exists, a kill would leave nothing to go on with. The state logged next is what
  // the other process compares with its list.
  tests::WholeGame::Comes([] { return !app::LevelRecordData::Instance().record->empty(); });
  Log(State());
  struct {
    void OnSettled() { Log(State()); }
  } player;
  core::EventDispatcher::AddListener(board::event::OneStepHasStabled,
                                     engine::On<&decltype(player)::OnSettled>(&player));
  for (;;) {
    LevelManager& level = LevelManager::Instance();
    // More moves and higher targets keep the level from being won or lost, however long the
    // process lives.
    if (level.CurrentLevelLimit() < 50) level.SetCurrentLevelLimit(99);
    for (auto& target : *level.TargetDataList) target.needCollect = std::max(target.needCollect, 500);
    tests::WholeGame::Move();
    Log(kKept);
    // A booster follows when the moves left divide by three: at 51 the hammer, at 54 the TNT. The
    // board must be at rest before it is used.
    if (level.CurrentLevelLimit() % 3 != 0) continue;
    tests::WholeGame::Comes([&] { return level.IsReady() && board::FSM::Instance().IsFinished(); });
    UseBooster(level.CurrentLevelLimit() % 2 ? HammerMallet : TNT);
    Log(kKept);
  }
}

// What the next start may begin with: the board that settled last, or the one before as well when it was
// killed in the very step that keeps it.
std::vector<std::string> PossibleStates(const std::vector<std::string>& log) {
  // For the lines A, B, kept, C this gives B and C: "kept" drops everything before the latest
  // state. A state has to come before the first "kept", as there must be one to leave; the killed
  // process logs one before its loop.
  std::vector<std::string> states;
  for (const std::string& line : log) {
    if (line != kKept)
      states.push_back(line);
    else
      states.erase(states.begin(), states.end() - 1);
  }
  return states;
}

// The seed picks both the level and the times of the kills, so it has to be an index of kLevels.
// Each call works in a folder of its own, which lets several run side by side.
void KillAgainAndAgain(int seed, int kills, std::atomic<int>& comparisons) {
  // mkdtemp writes the final name into this array, so it can't be a constant.
  char folder[] = "/tmp/match3-resume-XXXXXX";
  ASSERT_TRUE(::mkdtemp(folder));
  constexpr int kLevels[] = {16, 17, 19,
                             21, 22, 24};  // without grass, of which no more is asked for than grows
  engine::Files::Write(std::string(folder) + "/level", std::to_string(kLevels[seed]));
  std::mt19937 random{unsigned(seed)};
  std::vector<std::string> possible;
  for (int kill = 0; kill < kills; ++kill) {
    // One kill in four is timed from the start of the process, to hit the loading as well. The
    // others come up to 0.8 seconds after the first line, when the level is being played.
    const Since since = kill % 4 == 1 ? Since::Start : Since::FirstLine;
    const double seconds = std::uniform_real_distribution(0.0, 0.8)(random);
    const auto log = tests::KilledProcess::Run("ResumedLevelKillTest.DISABLED_Play", folder, seconds, since);
    // `possible` stays as it was, since this run has told nothing of where it began.
    if (log.empty()) continue;  // killed before it had loaded: the next start tells
    if (!possible.empty()) {
      ++comparisons;
      // The first line is the board that this run began with; it must be one that the run before
      // could have left.
      EXPECT_GT(std::ranges::count(possible, log[0]), 0) << "seed " << seed << ", kill " << kill << "\n"
                                                         << log[0] << "\n"
                                                         << possible.back();
    }
    possible = PossibleStates(log);
  }
  std::filesystem::remove_all(folder);
}

TEST(ResumedLevelKillTest, GoesOnWithTheBoardThatSettledLast) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  // The kills are shared out evenly in whole numbers: 24 make 4 for each of the 6 players, 500
  // make 83 each and so 498 in all.
  const int kills = wanted ? std::atoi(wanted) : 24, players = 6;
  std::atomic<int> comparisons = 0;
  std::vector<std::thread> threads;
  for (int seed = 0; seed < players; ++seed) {
    // The seed is copied because the loop goes on changing it; the rest may be shared, as the
    // threads are joined before it goes away.
    threads.emplace_back([&, seed] { KillAgainAndAgain(seed, kills / players, comparisons); });
  }
  for (std::thread& thread : threads) thread.join();
  // Guards against a run that compares nothing. A player's first kill has nothing to compare with,
  // so 24 kills give at most 18 comparisons, and 12 are asked for.
  EXPECT_GE(comparisons, kills / 2);
  RecordProperty("comparisons", comparisons.load());
}

}  // namespace
