// The connection that stays: what goes over it, what breaks it, and two players who reach each other.
#include "net/GameServer.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>
#include <zlib.h>

#include <fstream>
#include <thread>

#include "analytics/ReportListener.h"
#include "app/AppEvents.h"
#include "app/device/Platform.h"
#include "core/GameServices.h"
#include "core/http/WebSocket.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Stall.h"
#include "net/GameServerManager.h"
#include "net/QNRequestHelper.h"
#include "net/ServerDefine.h"
#include "net/socket/MemoryBuffer.h"
#include "support/Comes.h"
#include "support/KilledProcess.h"
#include "support/Player.h"
#include "support/Server.h"

namespace {

using engine::Json;
using engine::On;
using net::GameServer;
using net::M3Frames;
using net::M3NetCode;
using net::MemoryBuffer;

// ---------------------------------------------------------------- the bytes

TEST(M3FramesTest, NumbersAndTextsTakeTheShortestForm) {
  // Up to 239 the value is its own byte. From 240 on a marker comes first, then the value with its
  // low byte first: F0 and two bytes up to 65535, F1 and four beyond. So 240 becomes F0 F0 00,
  // where only the first F0 is the marker.
  for (const auto& [value, bytes] : std::map<uint32_t, std::string>{{0, {0}},
                                                                    {239, "\xEF"},
                                                                    {240, {'\xF0', '\xF0', 0}},
                                                                    {65535, "\xF0\xFF\xFF"},
                                                                    {65536, {'\xF1', 0, 0, 1, 0}}}) {
    std::string written;
    MemoryBuffer::WriteInt(written, value);
    EXPECT_EQ(written, bytes) << value;
    EXPECT_EQ(MemoryBuffer(written).ReadInt(), int(value));
  }
  // A text carries its length in front, in one byte after FA or in two after FB, low byte first:
  // 256 is written as FB 00 01.
  for (const auto& [size, head] : std::map<size_t, std::string>{{255, "\xFA\xFF"}, {256, {'\xFB', 0, 1}}}) {
    std::string written;
    MemoryBuffer::WriteString(written, std::string(size, 'x'));
    EXPECT_EQ(written, head + std::string(size, 'x'));
    EXPECT_EQ(MemoryBuffer(written).ReadString(), std::string(size, 'x'));
  }
}

constexpr uint16_t kMagic = 0x1234;

// The length takes two bytes, low byte first, so a payload of 300 bytes gives 2C 01. It counts
// neither the four bytes in front nor the two at the end, and a payload above 65535 can't be
// expressed.
std::string Frame(int serial, const std::string& payload) {
  return std::string{1, char(serial), char(payload.size()), char(payload.size() >> 8)} + payload + "\x7F\x7F";
}
std::string Payload(int code, const std::string& text) {
  std::string payload;
  MemoryBuffer::WriteInt(payload, uint32_t(code));
  MemoryBuffer::WriteInt(payload, 0);
  MemoryBuffer::WriteString(payload, text);
  return payload;
}
// Builds a payload whose text is gzipped: 16 + MAX_WBITS makes zlib write a gzip header instead of
// its own. The length after FD also counts the four zero bytes before the packed data, hence the +
// 4.
std::string Packed(size_t size) {
  // The 100 spare bytes leave room for the gzip header and trailer, so that a single deflate call
  // can finish.
  std::string text(size, 'x'), packed(size + 100, '\0');
  z_stream stream{};
  deflateInit2(&stream, 9, Z_DEFLATED, 16 + MAX_WBITS, 8, Z_DEFAULT_STRATEGY);
  stream.next_in = reinterpret_cast<Bytef*>(text.data()), stream.avail_in = uInt(text.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data()), stream.avail_out = uInt(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  const size_t length = packed.size() + 4;
  return std::string{7, 0, '\xFD', char(length), char(length >> 8), 0, 0, 0, 0} + packed;
}

struct Reader {
  M3Frames frames{kMagic};
  std::string told;  // "7:hello ", and the fault
  // The other side's greeting has to come before any frame. A second M3Frames with the same magic
  // writes it, so each test starts just behind it.
  Reader() { frames.Append(M3Frames(kMagic).Hello()); }
  // Takes out every message that is complete by now. Next gives nothing while a frame is still
  // partial, and the rest waits for the following Read.
  void Read(const std::string& bytes) {
    frames.Append(bytes);
    try {
      while (const auto message = frames.Next()) {
        // Nine characters are enough to recognise a text, and they keep the 70000 of the packed
        // one out of the test's output.
        told += std::to_string(message->code) + ":" + message->content.substr(0, 9) + " ";
      }
    } catch (const M3Frames::Fault& fault) {
      told += core::NameOf(fault.reason);
    }
  }
};

TEST(M3FramesTest, MessagesArriveHoweverTheBytesAreParted) {
  // The empty frame 2 uses up a serial number but yields no message, so four frames give three
  // entries.
  std::string bytes =
      Frame(1, Payload(7, "one")) + Frame(2, "") + Frame(3, Payload(10018, "two")) + Frame(4, Packed(70000));
  for (size_t size : {size_t(1), size_t(5), bytes.size()}) {
    Reader reader;
    for (size_t at = 0; at < bytes.size(); at += size) reader.Read(bytes.substr(at, size));
    EXPECT_EQ(reader.told, "7:one 10018:two 7:xxxxxxxxx ") << size;
  }

  Reader reader;  // the numbers go round
  // The serial is one byte: after 255 comes 0, and the 300 frames end at 44. A wrong expectation
  // at the turn would leave BadSerial in told.
  for (int i = 1; i <= 300; ++i) reader.Read(Frame(i % 256, ""));
  EXPECT_EQ(reader.told, "");
}

TEST(M3FramesTest, DamageEndsTheConnection) {
  // What came before the damage still counts: in the first case message 7 is delivered, then frame
  // 3 arrives where 2 was due. In the second, the text claims nine bytes but its frame holds one,
  // and the x's behind the frame must not fill the gap.
  const struct {
    const char* what;
    std::string bytes;
    const char* told;
  } cases[] = {
      {"a number is missing", Frame(1, Payload(7, "one")) + Frame(3, Payload(7, "three")), "7:one BadSerial"},
      {"a text is longer than its frame", Frame(1, {7, 0, '\xFA', 9, 'x'}) + "xxxxxxxxxx", "Corrupted"},
      {"a number is cut off", Frame(1, {'\xF1', 1}), "Corrupted"},
      {"no text", Frame(1, {7, 0, 7}), "Corrupted"},
      {"packed bytes that are none", Frame(1, {7, 0, '\xFD', 6, 0, 0, 0, 0, 0, 1, 2}), "Corrupted"},
      {"packed bytes that hold far too much", Frame(1, Packed(20 << 20)), "Corrupted"},
  };
  for (const auto& each : cases) {
    Reader reader;
    reader.Read(each.bytes);
    EXPECT_EQ(reader.told, each.told) << each.what;
  }
  // A greeting made with another magic is refused before any frame is looked at.
  M3Frames other(kMagic + 1);
  other.Append(M3Frames(kMagic).Hello());
  EXPECT_THROW(other.Next(), M3Frames::Fault);
  // 65534 characters alone would fit the two length bytes, but the code and the text's own head
  // push the payload past 65535. Encode must throw rather than send a length that has wrapped
  // round.
  EXPECT_THROW(other.Encode(7, std::string(65534, 'x')), std::runtime_error);
}

TEST(ServerDefineTest, FieldsMayBeMissingOrOfAnotherKind) {
  using namespace net::ServerDefine;
  const Json node = Json::Parse(
      R"({"zero": "0", "two": "2", "yes": "TRUE", "word": "perhaps", "mixed": "12ab", "empty": "", "none": null,
          "seven": 7, "on": true, "huge": 99999999999})");
  EXPECT_EQ(SafeGetInt(node, "seven"), 7);
  EXPECT_EQ(SafeGetInt(node, "two"), 2);
  // A text counts as a number only as a whole, so "12ab" isn't 12, and 99999999999 doesn't fit an
  // int. Each of these yields the fallback, not 0 or a cut value.
  for (const char* key : {"mixed", "empty", "none", "missing", "huge"})
    EXPECT_EQ(SafeGetInt(node, key, 5), 5) << key;
  // Both fallbacks are tried, since with one alone a value that was really read couldn't be told
  // from the fallback.
  for (bool fallback : {true, false}) {
    for (const char* key : {"two", "yes", "seven", "on"})
      EXPECT_TRUE(SafeGetBool(node, key, fallback)) << key;
    EXPECT_FALSE(SafeGetBool(node, "zero", fallback));
    for (const char* key : {"word", "empty", "missing"})
      EXPECT_EQ(SafeGetBool(node, key, fallback), fallback) << key;
  }
  // An empty text falls back just as null does, which gives x and y; only "2" is taken from the
  // node.
  EXPECT_EQ(
      SafeGetString(node, "empty", "x") + SafeGetString(node, "none", "y") + SafeGetString(node, "two", "z"),
      "xy2");
}

// ---------------------------------------------------------------- with a server

void Step() {
  // Exactly one turn, for tests that check what a single update does; Arrives goes on until its
  // condition holds. The short sleep gives the server, a process of its own, time to answer.
  GameServer::Instance().OnUpdate();
  engine::Loop::RunSteps(1);
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
}
template <class Condition>
bool Arrives(Condition condition) {
  return tests::Comes(condition, [] { GameServer::Instance().OnUpdate(); });
}
// As much time has passed as an answer may take, or a stay in the background.
struct LongAfter {
  // Limits is shared by all connections, so the old values are kept here and put back at the end
  // of the scope. Tests open a block of their own around the one step that should find its time
  // used up.
  net::Waits before = net::M3Network::Limits;
  LongAfter() { net::M3Network::Limits.answer = net::M3Network::Limits.background = 0; }
  ~LongAfter() { net::M3Network::Limits = before; }
};
// Only the token changes. The connection isn't told; it finds out in a later OnUpdate.
void SignIn(const std::string& session) { player::User::Instance().Token = session; }

struct GameServerTest : tests::Player, analytics::ReportListener {
  tests::Server server;
  // Both only grow during a test: heard holds the reasons for lost connections, each followed by
  // "; ", and reports the names of analytics events, each followed by a space.
  std::string reports, heard;

  GameServerTest() {
    core::EventDispatcher::AddListener(net::event::gameserver_disconnect, On<&GameServerTest::OnLost>(this));
    net::GameServerManager::Instance();
    server.Rows("insert into sessions values('one', 'P1'), ('two', 'P2')");
    server.Rows("insert into teams(id, name) values('5', 'Otters')");
    // Nothing connects yet, as that takes an OnUpdate. A test can therefore still sign in somebody
    // else before the first login.
    SignIn("one");
  }
  ~GameServerTest() override {
    // GameServer outlives the fixture, so its connection has to end here, and the listener below
    // has to go before the object it points to does.
    GameServer::Instance().OnAppQuit();
    core::EventDispatcher::RemoveListener(net::event::gameserver_disconnect,
                                          On<&GameServerTest::OnLost>(this));
    // A test may stop while the phone is offline; without this the next one would never connect.
    app::Platform::Instance().OnConnectivityChanged(true);
  }
  void OnLost(const std::string& why) { heard += why + "; "; }
  void OnReport(std::string_view event, const analytics::Parameters&) override {
    reports += std::string(event) + " ";
  }

  // The result may only be taken from a task that is done. One that doesn't finish in time gives
  // the message "never", so the test fails on its expectation instead of hanging.
  static GameServer::Answer Wait(engine::Task<GameServer::Answer> task) {
    return Arrives([&] { return task.IsDone(); }) ? task.await_resume()
                                                  : GameServer::Answer{.message = "never"};
  }
  static engine::Task<GameServer::Answer> Say(const char* text) {
    return GameServer::Ask(M3NetCode::Union_LeaveMessage, Json::Object{{"message", text}});
  }
};

TEST_F(GameServerTest, QuestionsAreAnsweredInTheirOrder) {
  // A question asked without a connection isn't kept for later but ends with kNone.
  EXPECT_EQ(Wait(Say("too early")).code, GameServer::Answer::kNone);
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  const Json team = Json::Object{{"clan_id", 5}};
  EXPECT_TRUE(Wait(GameServer::Ask(M3NetCode::Union_Join, team)).IsOk());
  // The row shows that the server has acted on the question, not just answered it.
  EXPECT_EQ(server.Rows("select clan_id from members where uid='P1'").size(), 1u);

  // The server uses up these four replies in the order they are set: place 1, place 2, a failure
  // and a text that isn't JSON.
  server.Next("10017", "answer", {{"answer", R"({"code": 0, "data": {"place": 1}})"}});
  server.Next("10017", "answer", {{"answer", R"({"code": 0, "data": {"place": 2}})"}});
  server.Next("10017", "fail");
  server.Next("10017", "answer", {{"answer", "no json"}});
  // All four are asked before the first is awaited, so an answer that went to the wrong one would
  // show up as a swapped place.
  auto first = Say("a"), second = Say("b"), refused = Say("c"), unreadable = Say("d");
  EXPECT_EQ(Wait(std::move(first)).data["place"].AsInt(), 1);
  EXPECT_EQ(Wait(std::move(second)).data["place"].AsInt(), 2);
  EXPECT_EQ(Wait(std::move(refused)).code, 500);
  EXPECT_EQ(Wait(std::move(unreadable)).message, "result is not a json");
}

// In a process of its own: there was none before.
struct FirstConnectionTest : GameServerTest {};
TEST_F(FirstConnectionTest, IsntMissedBeforeItIsTried) {
  // The time before the first attempt must not count as absence: if it did, AwayFor would give at
  // least 60 here.
  engine::PassAsleep(60);
  GameServer::Instance().OnUpdate();
  ASSERT_FALSE(GameServer::IsConnected());
  EXPECT_LT(GameServer::AwayFor(), 1);
}

// Friends delete their accounts, too.
TEST_F(GameServerTest, OnlyAnAnswerAboutHimselfDeletesHisGame) {
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  const Json::Object isDeleted{{"answer", R"({"code": 20007, "data": {}})"}};
  bool& isGone = player::User::Instance().IsDeleteAccount;
  for (const auto& [asked, isHe] : {std::pair{M3NetCode::Search_Friend, false},
                                    {M3NetCode::Union_GetInfo, false},
                                    {M3NetCode::Union_GetSelf, true}}) {
    server.Next(std::to_string(int(asked)), "answer", isDeleted);
    EXPECT_EQ(Wait(GameServer::Ask(asked, Json::Object())).code, 20007);
    // The exchange also clears the flag, so that one question's result can't pass for the next
    // one's.
    EXPECT_EQ(std::exchange(isGone, false), isHe) << core::NameOf(asked);
  }
  // The same code over the other way of asking, about a leaderboard's players, must leave the flag
  // alone too.
  server.Next("/game/*", "answer", isDeleted);
  auto others = net::QNRequestHelper::Instance().DoRequestDataToGameServer(
      net::RequestDbMethod::GetLeaderboardPlayers, R"({"scope": "global"})");
  ASSERT_TRUE(Arrives([&] { return others.IsDone(); }));
  EXPECT_EQ(others.await_resume().code, 20007);
  EXPECT_FALSE(isGone);
}

// The answer to one must never reach the next who asks the same.
TEST_F(GameServerTest, AMissingAnswerEndsTheConnection) {
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  server.Next("10017", "silent");
  auto unanswered = Say("a"), next = Say("b");
  // Two questions were asked but only one is out: the second is held back until the first has its
  // answer.
  ASSERT_TRUE(Arrives([this] { return server.Asked("10017") == 1; }));
  Step();
  EXPECT_EQ(heard, "");
  {
    LongAfter wait;
    Step();
  }
  EXPECT_EQ(heard, "Timeout_no answer to Union_LeaveMessage; ");
  // Both end with the connection, the one without an answer and the one that was never sent. The
  // count below stays at 1, so neither is repeated by itself.
  EXPECT_EQ(Wait(std::move(unanswered)).code, GameServer::Answer::kNone);
  EXPECT_EQ(Wait(std::move(next)).code, GameServer::Answer::kNone);
  EXPECT_EQ(server.Asked("10017"), 1);

  ASSERT_TRUE(Arrives(&GameServer::IsConnected)) << "it doesn't come back";
  // This time the connection breaks during the question. AskUntilAnswered has to outlast that and
  // ask again on the next connection, unlike the plain Ask above.
  server.Next("10010", "lost");
  engine::CancelSource owner;
  const Json body = Json::Object{{"clan_id", 5}};
  EXPECT_TRUE(Wait(GameServer::AskUntilAnswered(M3NetCode::Union_Join, body, owner.Token())).IsOk());
  // One report for the missing answer and one for the connection lost during the join.
  EXPECT_EQ(reports, "Gameserver_Connect_Failed Gameserver_Connect_Failed ");
}

TEST_F(GameServerTest, AServerThatStumblesIsAskedAgainAndARefusalIsFinal) {
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  engine::CancelSource owner;
  const Json body = Json::Object{{"clan_id", 5}};
  // The first try meets a failure, which is worth repeating. The second gets code 10087, a proper
  // answer although not a good one, and that ends the asking after exactly two tries.
  for (const char* what : {"fail", "answer"})
    server.Next("10010", what, {{"answer", R"({"code": 10087, "data": {}})"}});
  EXPECT_EQ(Wait(GameServer::AskUntilAnswered(M3NetCode::Union_Join, body, owner.Token())).code, 10087);
  EXPECT_EQ(server.Asked("10010"), 2);
}

TEST_F(GameServerTest, OnlyASessionThatTheServerTakesIsConnected) {
  SignIn("unknown");
  ASSERT_TRUE(Arrives([this] { return !heard.empty(); }));
  EXPECT_TRUE(heard.starts_with("LoginFailed_login_error_3_")) << heard;
  EXPECT_FALSE(GameServer::IsConnected());

  server.Next("1000", "silent");  // a login without an answer doesn't block the next
  SignIn("one");
  // The first login was the one with the unknown session, so the silent one is the second.
  ASSERT_TRUE(Arrives([this] { return server.Asked("1000") == 2; }));
  {
    LongAfter wait;
    Step();
  }
  EXPECT_TRUE(heard.ends_with("no answer to Login; ")) << heard;
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));

  SignIn("two");  // another player on this phone
  // IsConnected alone could still mean the first player's connection. Only the server's list, with
  // P2 as its latest entry, proves that the change is through.
  const auto isTwoThere = [this] {
    const Json told = server.Tell(Json::Object());
    return GameServer::IsConnected() && !told["online"].Items().empty() &&
           told["online"].Items().back().AsString() == "P2";
  };
  ASSERT_TRUE(Arrives(isTwoThere));
  SignIn("1");  // nobody
  // One update must be enough to drop the connection of a player who is no longer signed in.
  Step();
  EXPECT_FALSE(GameServer::IsConnected());
}

TEST_F(GameServerTest, ItComesBackWithTheNetwork) {
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  GameServer::Instance().OnPause();
  app::Platform::Instance().OnConnectivityChanged(false);
  {
    // With a limit of 0 even this short stay in the background is too long, so OnResume gives the
    // connection up at once.
    LongAfter wait;
    GameServer::Instance().OnResume();
  }
  EXPECT_TRUE(heard.starts_with("Timeout_background timeout (")) << heard;
  // Many turns without Step's sleep, which would add two seconds. The login count has to stay at
  // the 1 from the start.
  for (int i = 0; i < 1000; ++i) GameServer::Instance().OnUpdate(), engine::Loop::RunSteps(1);
  EXPECT_EQ(server.Asked("1000"), 1) << "it tries without a network";
  app::Platform::Instance().OnConnectivityChanged(true);
  EXPECT_TRUE(Arrives(&GameServer::IsConnected));
}

// The phone has changed its network, and nobody tells the connection.
TEST_F(GameServerTest, AServerThatIsNoLongerReachedIsGone) {
  const net::Waits before = net::M3Network::Limits;
  // Lowered before the connection is made and restored right after, so the test relies on the
  // connection keeping the limit it began with.
  net::M3Network::Limits.silence = 3;
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  net::M3Network::Limits = before;
  // The wait of 4 is longer than the silence of 3. A server with nothing to say must not be taken
  // for one that is gone.
  EXPECT_FALSE(tests::Comes([this] { return !heard.empty(); }, [] { GameServer::Instance().OnUpdate(); }, 4))
      << "it has answered";
  pid_t process = 0;
  const std::string self = std::to_string(::getpid());
  // Linux lists the children of a thread here, and the main thread's id equals that of the
  // process. The first child is the server.
  std::ifstream("/proc/" + self + "/task/" + self + "/children") >> process;
  // A 0 must not get through: kill would then stop the whole process group, this test included.
  ASSERT_GT(process, 0);
  ::kill(process, SIGSTOP);
  // A stopped process keeps its socket open, so no error arrives. Only the missing sign of life
  // can give it away.
  EXPECT_TRUE(Arrives([this] { return heard.starts_with("Closed"); })) << heard;
  ::kill(process, SIGCONT);
  EXPECT_TRUE(Arrives(&GameServer::IsConnected));
}

// Whoever starts without a connection hears the time later.
TEST_F(GameServerTest, EachConnectionAsksForTheTime) {
  static constexpr char kTime[] = "/game/login/current_time";
  struct : core::WithoutGame {
    bool IsNetworkState() override { return true; }
  } phone;
  // The pointer leads to an object on this test's stack, which is why the last line takes it back.
  core::GameServices::SetCurrent(&phone);
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  EXPECT_EQ(server.Asked(kTime), 0) << "the player isn't ready";
  net::GameServerManager::Instance().CheckConnectGameServer();
  EXPECT_TRUE(Arrives([this] { return server.Asked(kTime) == 1; }));
  // A new player means a new connection, and that asks again without another
  // CheckConnectGameServer.
  SignIn("two");
  EXPECT_TRUE(Arrives([this] { return server.Asked(kTime) == 2; }));
  core::GameServices::SetCurrent(nullptr);
}

// ---------------------------------------------------------------- two games

constexpr char kAddress[] = "MATCH3_TEST_SERVER";

struct Listener {
  void OnMessage(const Json& data) {
    for (const Json& message : data["message_list"].Items()) {
      // Lines logged here are what KilledProcess::Run returns to the test that started this
      // process; other kinds of message would spoil its comparison.
      if (message["message_type"].AsString() == "clan_msg")
        tests::KilledProcess::Log(message["content"].AsString());
    }
  }
};

// The DISABLED_ prefix keeps googletest from running this on its own. It is the second game,
// started by name from the test below.
TEST(TwoGamesTest, DISABLED_Reads) {
  if (!tests::KilledProcess::Begin()) return;
  // The address comes through the environment, so that both processes talk to the same server.
  tests::Server::Use(std::getenv(kAddress));
  tests::StartPlayer();
  SignIn("two");
  Listener listener;
  // Listening starts before joining, so that no message can slip through between the two.
  GameServer::Listen(M3NetCode::Union_ReceiveMessage, On<&Listener::OnMessage>(&listener));
  Arrives(&GameServer::IsConnected);
  GameServer::Ask(M3NetCode::Union_Join, Json::Object{{"clan_id", 5}}).Start();
  // A message may have been written before this game was listening, so those already there are
  // asked for and go through the same handler.
  listener.OnMessage(
      GameServerTest::Wait(GameServer::Ask(M3NetCode::Union_ReceiveMessage, Json::Object())).data);
  // There is no end of its own: the process runs until it is killed from outside.
  for (;;) Step();
}

TEST_F(GameServerTest, WhatOneWritesAnotherReads) {
  ::setenv(kAddress, server.Address().c_str(), 1);
  tests::TemporaryFolder other;
  std::vector<std::string> read;
  // Run keeps its thread busy until the other game is over, while this one has to go on updating
  // its own connection. read belongs to that thread until the join.
  std::thread game([&] {
    read = tests::KilledProcess::Run("TwoGamesTest.DISABLED_Reads", other.Path(), 0.2,
                                     tests::KilledProcess::Since::FirstLine);
  });
  ASSERT_TRUE(Arrives(&GameServer::IsConnected));
  Wait(GameServer::Ask(M3NetCode::Union_Join, Json::Object{{"clan_id", 5}}));
  // The message waits until both players are in the team, so that the reader is already a member
  // when it is written.
  EXPECT_TRUE(Arrives([this] { return server.Rows("select uid from members where clan_id=5").size() == 2; }));
  EXPECT_TRUE(Wait(Say("Need a hammer?")).IsOk());
  game.join();
  // Exactly one line: the message must not be logged twice, once when pushed and once when asked
  // for.
  EXPECT_EQ(read, std::vector<std::string>{"Need a hammer?"});
}

}  // namespace
