// Two people and three phones, in whatever order life brings: they play, sign in and out, take over each other's phones,
// install the game anew, and are cut off at any moment, while the server does all that servers do wrong. Each player's
// coins carry a mark, so that another one's are recognised everywhere. What the cloud has confirmed once is never less
// later, and can always be reached: by a person or by a phone.
//
// MATCH3_KILLS=1000 cuts them off that often.
#include <filesystem>
#include <map>
#include <random>

#include "account/ThirdPartyLoginManager.h"
#include "core/Encoding.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "net/QNRequestHelper.h"
#include "records/GoodsPurchase.pb.h"
#include "records/LevelConfig.pb.h"
#include "support/KilledProcess.h"
#include "support/Phones.h"
#include "support/ProbeState.h"
#include "support/Windows.h"
#include "trial/TrialSignIn.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace Game::Proto;
using account::ThirdPartyLoginManager;
using engine::Files;
using engine::Json;
using player::User;
using tests::KilledProcess::Log;

const std::string kDeed = "sign-in ";  // and how it ended; all else that a phone logs is wrong
constexpr auto kService = account::LoginChannelType::facebook;
constexpr int kCoins = 1000;  // for each level, and the player's mark

// A player's progress in two numbers that check each other: with the mark 37, level 3 must have
// 3037 coins. Another player's coins, or levels without their coins, break the sum.
struct State {
  int level = 1, coins = 0;
  // Neither sum can be mistaken for a marked one: at level 1 those lie between 1001 and 1999, as
  // the mark goes from 1 to 999.
  bool IsNew() const { return level == 1 && (coins == 0 || coins == 2 * kCoins); }
  bool IsOf(const std::string& player) const { return IsNew() || coins == level * kCoins + MarkOf(player); }
  static int MarkOf(const std::string& player) {
    return 1 + int(std::hash<std::string>()(player) % (kCoins - 1));
  }
};
State Here() { return {User::Instance().MaxLevel, User::Instance().Gems}; }

// ---------------------------------------------------------------- a phone, until it is cut off

struct Hands : tests::Windows {
  std::mt19937 random{std::random_device{}()};
  ThirdPartyLoginManager& logins = ThirdPartyLoginManager::Instance();
  int idle = 0, busy = 0;  // steps since somebody began to sign in, or had done so

  template <size_t N>
  const char* OneOf(const char* const (&all)[N]) {
    return all[random() % N];
  }

  void Play() {
    User& user = User::Instance();
    const std::string& player = user.QNServer_UserID;
    // Level and coins have to go up together, or LookForFaults reports the player. A new one gets
    // his first 1000 and his mark here, but not before IsInStep holds.
    if (!Here().IsNew()) {
      user.UpdateLevelData(user.MaxLevel);
      user.Gems += kCoins;
    } else if (tests::Phones::IsInStep()) {
      user.Gems = kCoins + State::MarkOf(player);
    }
  }
  engine::Task<account::SignInEnd> Begin(int way) {
    if (way == 0) return logins.SignOut(kService);
    if (way == 1) return logins.RestoreProgress(kService);
    return logins.SignIn(kService, account::LoginClickPage::SettingPage);
  }
  engine::Task<> SignInOrOut() {
    app::TrialSignIn::Use(
        OneOf({"anna", "anna", "ben", "ben", "slow anna", "ben expired", "cancelled", "silent"}));
    const int way = int(random() % 6);
    const account::SignInEnd end = co_await Begin(way);
    // "sign-in 3:0" stands for way 3 and the end with the number 0. Ways 2 to 5 all sign in, so
    // that is four of six.
    if (end != account::SignInEnd::Busy) Log(kDeed + std::to_string(way) + ":" + std::to_string(int(end)));
  }
  // Picks one button blindly. If that isn't shown, it presses back one time in four, so a window
  // with none of these buttons gets an answer too.
  void AnswerSomething() {
    const char* button = OneOf({"here_btn", "there_btn", "yes_btn", "no_btn", "close_btn"});
    if (IsShown(button)) return Click(button);
    if (random() % 4 == 0) PressBack();
  }

  void LookForFaults() {
    const std::string& player = User::Instance().QNServer_UserID;
    if (!Here().IsOf(player))
      Log(engine::Format("{} has level {} and {} coins", player, Here().level, Here().coins));
    constexpr int kLong = 4000;  // some seconds, in which nobody stops answering
    const std::string window = ui::GUIManager::Instance().GetTopUIName();
    // Both counters go back to 0 when their state ends, and are compared with ==, so a state that
    // lasts is logged once and not again at each later step.
    busy = logins.IsBusy() ? busy + 1 : 0;
    idle = logins.IsBusy() || window.empty() ? 0 : idle + 1;
    if (busy == kLong) Log("signing in has no end, at " + window);
    if (idle == kLong) Log("nobody closes " + window);
  }

  // Of 200 choices 6 play, 1 signs in or out and 9 answer; in the others time only passes.
  void Live() {
    while (!User::Instance().IsClearingUserData) {
      const int choice = int(random() % 200);
      if (choice < 6) Play();
      // Isn't awaited: what a sign-in asks is answered by later steps of this same loop.
      if (choice == 6) SignInOrOut().Start();
      if (choice > 190) AnswerSomething();
      tests::Phones::LetTimePass();
      // Asked again, as the step just made may have begun to clear the player, whose numbers need
      // not fit together then.
      if (!User::Instance().IsClearingUserData) LookForFaults();
    }
    // Has no end of its own: it goes on until the process is cut off.
    for (;;) AnswerSomething(), tests::Phones::LetTimePass();  // another player: he is asked to start again
  }
};

// Runs in the process that NobodyIsLostOrMixedUp starts by this name and cuts off. It needs the
// files "server" and "device" in its folder, which are written there before each start.
TEST_F(Hands, DISABLED_Live) {
  if (!tests::KilledProcess::Begin()) return;
  const std::string folder = Files::PersistentFolder();
  tests::LoadRewardTables();
  tests::LoadTables({"MiniBuildTable", "MiniBuildAreasTable", "MiniBuildAreasConsumeTable"});
  tests::Server::Use(*Files::Read(folder + "/server"));
  // Short waits, so that a silent server is given up within the few seconds that a phone lives.
  net::QNRequestHelper::Timeout = 0.3f;
  ThirdPartyLoginManager::LongestWait = 0.2f;
  tests::StartPlayer();
  std::string heard;
  tests::ProbeState::Put(app::ENState::enMain, heard);
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  app::TrialSignIn::Use("");
  tests::Phones::TurnOn(*Files::Read(folder + "/device"));
  // The time until the cut counts from the first line, so loading doesn't use it up. The test that
  // looks on skips this line and judges those after it.
  Log("begins");
  Live();
}

// ---------------------------------------------------------------- who looks on

std::map<std::string, State> InTheCloud(tests::Server& server) {
  std::map<std::string, State> players;
  for (const Json& row : server.Rows("select uid, key, value from storage")) {
    // Makes an entry for any uid, also for one with neither of the two keys, who then counts as
    // new with level 1 and no coins.
    State& state = players[row["uid"].AsString()];
    const std::string bytes = core::Base64Decode(row["value"].AsString());
    if (row["key"].AsString() == "level_config") {
      ConfLevelConfigData record;
      EXPECT_TRUE(record.ParseFromString(bytes));
      state.level = record.maxlevel();
    } else if (row["key"].AsString() == "user_goldcount") {
      ConfGemsData record;
      EXPECT_TRUE(record.ParseFromString(bytes));
      state.coins = record.goldcount();
    }
  }
  return players;
}

TEST(AccountKillTest, NobodyIsLostOrMixedUp) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 8;
  // The fixed seed brings the same phones, faults and times in each run; what the hands do in
  // between is random anew.
  std::mt19937 random(7);
  tests::Server server;
  const tests::TemporaryFolder phones[3];
  std::map<std::string, State> before;
  std::map<std::string, int> deeds;
  for (int i = 0; i < kills && !HasFailure(); ++i) {
    constexpr const char* kFaults[] = {"", "", "", "silent", "cut", "lost", "fail", "twice"};
    server.Forget();
    const std::string fault = kFaults[random() % std::size(kFaults)];
    if (!fault.empty()) server.Next("/qn/*", fault, {{"times", int(random() % 20)}});

    const size_t phone = random() % std::size(phones);
    const std::string& folder = phones[phone].Path();
    if (random() % 8 == 0) {  // installed anew
      std::filesystem::remove_all(folder);
      std::filesystem::create_directory(folder);
    }
    // Comes after the folder may have been emptied. The device keeps its name through a new
    // installation, so the phone has lost its files but not who it is.
    Files::Write(folder + "/server", server.Address());
    Files::Write(folder + "/device", "phone " + std::to_string(phone));
    const double seconds = 0.5 + double(random() % 5000) / 1000;
    const auto lines = tests::KilledProcess::Run("Hands.DISABLED_Live", folder, seconds,
                                                 tests::KilledProcess::Since::FirstLine);
    for (size_t line = 1; line < lines.size(); ++line) {
      if (lines[line].starts_with(kDeed)) {
        ++deeds[lines[line]];
      } else {
        ADD_FAILURE() << i << ", phone " << phone << ": " << lines[line];
      }
    }

    const std::map<std::string, State> now = InTheCloud(server);
    for (const auto& [player, state] : now) {
      EXPECT_TRUE(state.IsOf(player)) << i << ": " << player << " has " << state.coins << " in the cloud";
    }
    // Comparing levels is enough, as the check above ties the coins to the level.
    for (const auto& [player, state] : before) {
      const auto at = now.find(player);
      EXPECT_TRUE(at != now.end() && at->second.level >= state.level)
          << i << ": " << player << " has lost levels";
    }
    before = now;
    // Finds each uid that has something stored but no sign-in that leads to it.
    for (const Json& lost : server.Rows("select uid from storage except select uid from signins")) {
      ADD_FAILURE() << i << ": nothing leads to " << lost["uid"].AsString();
    }
    if (!wanted) continue;
    std::printf("%d: phone %d, %s, %d players", i, int(phone), fault.c_str(), int(now.size()));
    for (const auto& [player, state] : now) std::printf(", %d", state.level);
    for (const auto& [deed, count] : deeds) std::printf(", %s: %d", deed.c_str(), count);
    std::printf("\n");
  }
}

}  // namespace
