// Teams and friends against the server: whatever is lost on the way, coins and lives add up, and nobody is in two teams.
#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "config/tables/GlobalConfigTable.h"
#include "core/GameServices.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Letters.h"
#include "engine/loop/Loop.h"
#include "home/tabs/TabSigns.h"
#include "net/cloud/CloudRecords.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "rewards/ServerGifts.h"
#include "social/friends/FriendMgr.h"
#include "social/SocialPlayer.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamFinder.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamMembership.h"
#include "social/teams/TeamMilestones.h"
#include "social/teams/TeamShares.h"
#include "social/WordFilter.h"
#include "support/Comes.h"
#include "support/Player.h"
#include "support/ReportsOf.h"
#include "support/Server.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using engine::Json;
using net::GameServer;
using namespace social;

// ---------------------------------------------------------------- without a server

TEST(SocialPlayerTest, EveryListReadsItsRowsAlike) {
  // The same player as two answers write him: with and without "friend_" before the keys, numbers
  // as text or the other way round, the pass as 1 or true, the profile as an empty array or null.
  // Both have to give an equal SocialPlayer.
  for (
      const char* row :
      {R"({"user_id": "P1", "user_name": "Ann", "main_level": 84, "badge": "2", "avatar": 3, "avatar_frame_id": "10005",
           "avatar_badge": "20001", "name_style": 30005, "is_season_vip": 1, "social_profile": [], "new": {}})",
       R"({"friend_user_id": "P1", "friend_name": "Ann", "friend_main_level": "84", "friend_infinite_badge": 2,
           "friend_avatar": "3", "avatar_frame_id": 10005, "avatar_badge": 20001, "name_style": "30005",
           "is_season_vip": true, "friend_social_profile": null})"}) {
    SocialPlayer player;
    // An object may have been used for another row, so reading has to replace what is in it.
    player.user_name = "of another row";
    player.Read(Json::Parse(row));
    EXPECT_EQ(player, (SocialPlayer{"P1", "Ann", 84, 2, true, 3, 10005, 20001, 30005, {}})) << row;
  }
  SocialPlayer odd;
  // A value of the wrong kind counts as absent. A list for a name, "many" for a level and an empty
  // text for a frame leave the defaults, without an error.
  odd.Read(Json::Parse(R"({"user_name": ["x"], "main_level": "many", "avatar_frame_id": ""})"));
  EXPECT_EQ(odd, SocialPlayer());
}

TEST(TeamFinderTest, RecommendsByTags) {
  // Each letter becomes a team with that tag, so "BXAZA" makes five teams. The number selects the
  // sequence of tags, and the result is read back as letters.
  const auto order = [](int digits, std::string tags) {
    std::vector<M3UnionItem> teams;
    for (char tag : tags) teams.emplace_back().tag = std::string(1, tag);
    TeamFinder::SortRecommendUnionListBySequence(teams, TeamFinder::GetRecommendUnionSequence(digits));
    std::string sorted;
    for (const M3UnionItem& team : teams) sorted += team.tag;
    return sorted;
  };
  // The sequence puts A before B before Z, and X, which isn't in front of anything, comes last.
  // Both teams with an A stand together.
  EXPECT_EQ(order(12000, "BXAZA"), "AABZX");
  EXPECT_EQ(order(12000, "XB"), "BX");
  // Another number, another sequence: here Z leads, and B comes before A.
  EXPECT_EQ(order(0, "BAZ"), "ZBA");
}

TEST(WordFilterTest, RudeWordsBecomeStars) {
  // A table of three words, so that the cases below don't depend on the real one. The last value
  // tells whether a word also counts inside a longer one: with 0 "Dickens" stays, with 1
  // "bullSH1T" is hit.
  config::Replace(social::GameTable::BadWordTableAsset, [](auto& table) {
    table.Add({1, "dick", 0});
    table.Add({2, "shit", 1});
    table.Add({3, "сука", 0});
  });
  // Each hidden letter becomes one star. Words pulled apart count with what separates them, so "s
  // h.i t" gives seven stars, but "is hit" is two ordinary words. Addresses vanish whole, with
  // letters that touch them where a script has no spaces: the eleven of the address and three
  // Chinese ones make fourteen. Three dots between words are no address.
  for (const auto& [typed, read] :
       std::map<std::string, std::string>{{"Hello Moby-Dick!", "Hello Moby-****!"},
                                          {"Dickens", "Dickens"},
                                          {"bullSH1T", "bull****"},
                                          {"s h.i t", "*******"},
                                          {"is hit", "is hit"},
                                          {"Level 5... hit a wall", "Level 5... hit a wall"},
                                          {"Ты СУКА!", "Ты ****!"},
                                          {"С у к а", "*******"},
                                          {"go to www.some.where now", "go to ************** now"},
                                          {"at otters.com!", "at ***********"},
                                          {"t.me/otters", "***********"},
                                          {"Hola...como estás", "Hola...como estás"},
                                          {"ja...ruhig", "ja...ruhig"},
                                          {"bem...com certeza", "bem...com certeza"},
                                          {"すごいwww...", "すごいwww..."},
                                          {"すごいwww.また明日", "すごいwww.また明日"},
                                          {"去www.abc.com看看", "**************"},
                                          {"abc.com에서 만나", "********* 만나"},
                                          {"Zo\u00eb & \u8272", "Zo\u00eb & \u8272"}}) {
    EXPECT_EQ(WordFilter::Replace(typed), read);
    // Both functions have to agree: a text is forbidden exactly when replacing would change it.
    EXPECT_EQ(WordFilter::IsForbidden(typed), typed != read) << typed;
  }
  // Counts letters, not bytes: the third letter takes two bytes in UTF-8 and must neither be cut
  // in half nor count twice.
  EXPECT_EQ(engine::FirstLetters("Zo\u00eb!", 3), "Zo\u00eb");
}

// They would be hidden if a rude word of another language counted as a part of them, or for them.
TEST(WordFilterTest, HarmlessWordsStayInEachLanguage) {
  // Here it is the real table, as the question is whether its words get along with each other's
  // languages.
  tests::LoadTables({"BadWordTable"});
  for (const char* fine : {
           "Nazim, Ignazio, Yoshitaka, Pornthip and Chan Fuk from Scunthorpe",
           "He sniggered, lul",
           "Die Pute ist zu dick, hoer auf! Der FCK und die FDP",
           "Ik heb hem net gezien, besluit jij maar",
           "Je suis en retard au pique-nique, les p'tits loups",
           "¿Hacemos una porra para el partido? Pelo al rape",
           "kkk muito bom",
           "Le cime di rape della nazionale, e il cavallo di Troia",
           "Bu ne anlamına geliyor? İyi akşamlar, yaşamına renk kat. Bir kart eksiktir, cevap kesiktir",
           "Не психуй, подстрахуй меня! Хлебать щи, колебания, страхуем",
           "يسبح كسمكة، ما اسمك؟ نيك نيم",
           "आज बहुत अच्छा खेला",
           "Selamat pagi, kontrol bolanya",
           "ด่านนี้โหดเหี้ยมมาก สวัสดี",
           "Chúc mừng, đi chơi nhé",
           "パチンコとウルトラマンコスモス、サセックス",
           "ㅋㅋㅋ 다시팔아요",
           "体操你喜欢吗？再走下去死路一条",
       })
    EXPECT_EQ(WordFilter::Replace(fine), fine);
  // The counterpart: a filter that hides nothing would pass everything above.
  for (const char* rude : {"bullshit", "Nazi", "fils de pute", "siktirin", "нахуй", "你去死", "チンコ"})
    EXPECT_TRUE(WordFilter::IsForbidden(rude)) << rude;
}

// ---------------------------------------------------------------- with a server

struct TeamsTest : tests::Player {
  // Each test has a server of its own with fresh rows, so what one test deletes or changes doesn't
  // reach the next.
  tests::Server server;
  int64_t now = 0;  // of the server

  TeamsTest() {
    tests::LoadTables({"GlobalConfigTable"});
    // The results aren't used. The calls see to it that both exist before the connection is made
    // at the end.
    net::GameServerManager::Instance();
    TeamManager::Instance();
    // The session belongs to the token "one", which the player gets below. By it the server knows
    // that he is P1.
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows(
        "insert into players(uid, name, level) values('P1', 'Ann', 30), ('P2', 'Bob', 50), ('P3', 'Cid', "
        "40)");
    server.Rows("insert into teams(id, name) values('T1', 'Otters'), ('T2', 'Foxes')");
    // Bob is in T1 and Cid in T2, while Ann, who plays here, starts without a team. Many tests
    // rely on Cid being a stranger to T1.
    server.Rows("insert into members values('P2', 'T1', 1, 1), ('P3', 'T2', 1, 1)");
    user().QNServer_UserID = "P1";
    user().PlayerName = "Ann";
    user().MaxLevel = 30;
    user().Token = "one";
    now = core::TimeUtils::DateTimeToTimestamp(user().AppTime);
    // Adds the difference, so he has exactly 5000 whatever he started with.
    user().AddGems(5000 - user().Gems, "test", player::GainFrom::Reward);
    Connect();
  }
  // The connection ends in the destructor's body, while the server still exists: members are
  // destroyed after it.
  ~TeamsTest() override { GameServer::Instance().OnAppQuit(); }

  // One round of network and game. The millisecond is real time, which the server needs to answer.
  static void Step() {
    GameServer::Instance().OnUpdate();
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  template <class Condition>
  static bool Comes(Condition condition) {
    return tests::Comes(condition, [] { GameServer::Instance().OnUpdate(); });
  }
  // All questions are answered, and those that followed from the answers: the server takes them in their order.
  static void Settle() {
    // The question for the time serves as a marker: once it is answered, so is all that was asked
    // before. The steps after it let the game act on the answers and ask further, and the next
    // round waits for those. Four rounds cover such chains to a limited depth.
    for (int round = 0; round < 4; ++round) {
      Wait(GameServer::Ask(net::M3NetCode::Union_CurrentSeverTime, Json::Object()));
      for (int i = 0; i < 25; ++i) Step();
    }
  }
  // Being connected isn't enough: teams, chat and gifts begin their work with the event, which is
  // sent here by hand. The test goes on when all of it is answered.
  static void Connect() {
    ASSERT_TRUE(Comes(&GameServer::IsConnected));
    core::EventDispatcher::Notify(net::event::OnConnectedGameServer);
    Settle();
  }
  template <class T>
  static T Wait(engine::Task<T> task) {
    // A task's result may be taken only when it is done, and a test can't co_await, so the network
    // is kept going until then.
    EXPECT_TRUE(Comes([&] { return task.IsDone(); }));
    return task.await_resume();
  }
  // A team of which only the id is known, which is enough to join it.
  static M3UnionItem Team(const char* id) {
    M3UnionItem team;
    team.clan_id = id;
    return team;
  }
  void Join(const char* id) {
    // An ASSERT leaves this function, not the test that has called it. Settling afterwards brings
    // the new team's members and chat.
    ASSERT_EQ(Wait(TeamMembership::Instance().Join(Team(id), "test")), TeamMembership::Joined::Yes);
    Settle();
  }
  // The connection has ended, perhaps in the middle of an answer, and comes back.
  static void Reconnect() {
    // What is still under way gets its answer first. A test that wants a loss asks for it with
    // Next() instead of leaving it to chance.
    Settle();
    GameServer::Instance().OnAppQuit();
    Connect();
  }
  // Puts a message into the chat of T1 and has the game read it, so that it is Newest()
  // afterwards, provided that the player is in T1. It bears the time in now, which stands still
  // unless a test moves it on, and is valid for 10000 seconds.
  void Post(const char* uid, const char* kind, const std::string& more) {
    server.Rows("insert into chat(clan_id, uid, time, kind, until, more) values('T1', '" + std::string(uid) +
                "', " + std::to_string(now) + ", '" + kind + "', " + std::to_string(now + 10000) + ", '" +
                more + "')");
    TeamChat::Instance().Refresh();
    Settle();
  }
  // The game's list ends with the newest, unlike ChatKinds::Shown, which begins with it. The
  // reference points into the list, so it has to be copied if the chat may change meanwhile.
  static const M3ChatInfo& Newest() { return M3UnChatInfo::Instance().list->back(); }
  static const M3UnionInfo& Own() { return M3UnionInfo::Instance(); }
};

TEST_F(TeamsTest, WhoseAccountIsDeletedElsewhereIsNobodyHere) {
  server.Rows("insert into deleted values('P1')");
  GameServer::Instance().OnAppQuit();  // and connects again
  // The fixture's steps don't include the player's own update, so it is attached here. Without it
  // nobody would act on the server's word and leave the game.
  engine::Loop::StepTicks().Add(engine::On<&player::User::OnFixedUpdate>(&user()));
  EXPECT_TRUE(Comes(&engine::Loop::IsQuitting));
  // The wish to quit has to be cleared before the game starts anew, as it belongs to the loop and
  // not to the player.
  engine::Loop::Reset();
  Restart();
  EXPECT_TRUE(user().IsFirstLogin);
}

TEST_F(TeamsTest, AFoundedTeamIsPaidOnce) {
  const auto found = [](const char* name) {
    return TeamMembership::Instance().CreateUnion({name, "3", "", 21});
  };
  server.Next("10005", "fail");
  EXPECT_FALSE(Wait(found("Bears")));
  EXPECT_EQ(user().Gems, 5000);

  server.Next("10005", "lost");  // it is there, and nobody has said so
  EXPECT_FALSE(Wait(found("Bears")));
  EXPECT_EQ(user().Gems, 5000);
  // He learns of the team with the new connection, and that is when it is paid: 5000 less 2000.
  Reconnect();
  EXPECT_TRUE(Own().IsChairman());
  EXPECT_EQ(Own().team->clan_name, "Bears");
  EXPECT_EQ(user().Gems, 3000);
  // A second visit finds the same team. It must not be paid again.
  Reconnect();
  EXPECT_EQ(user().Gems, 3000);
}

TEST_F(TeamsTest, WhoChangesTeamsIsNeverWithoutOne) {
  Join("T1");
  EXPECT_EQ(TeamMembers::Instance().List().size(), 2u);
  EXPECT_EQ(TeamMembers::Instance().List()[0].user_name, "Bob") << "the highest level first";
  // The chat's size is kept to show below that a refused change leaves it alone, too.
  const size_t told = M3UnChatInfo::Instance().list->size();
  EXPECT_GT(told, 0u) << "somebody has joined";

  // Ann's level is 30, one below what is asked. The old team is given up only when the new one has
  // agreed, so the refusal costs nothing.
  server.Rows("update teams set level=31 where id='T2'");
  EXPECT_EQ(Wait(TeamMembership::Instance().Join(Team("T2"), "test")), TeamMembership::Joined::No);
  EXPECT_EQ(Own().GetSelfUnionID(), "T1");
  EXPECT_EQ(M3UnChatInfo::Instance().list->size(), told);

  server.Rows("update teams set level=0 where id='T2'");
  Join("T2");
  EXPECT_EQ(Own().team->clan_name, "Foxes");
  EXPECT_EQ(M3UnChatInfo::Instance().clan_id, "T2");

  // Other windows may be waiting already, so it is the difference that counts.
  const int waiting = ui::AutoPopUIManager::Instance().PopCount();
  const tests::ReportsOf removed("Team_BeKickedOut");
  // The game hears nothing of this until it connects again and finds itself in no team.
  server.Rows("delete from members where uid='P1'");  // removed while away
  Reconnect();
  EXPECT_EQ(removed.told.size(), 1u);
  EXPECT_FALSE(Own().HasUnion());
  EXPECT_TRUE(M3UnChatInfo::Instance().list->empty());
  EXPECT_EQ(ui::AutoPopUIManager::Instance().PopCount(), waiting + 1) << "he is told, once home stands still";
}

TEST_F(TeamsTest, HelpIsPaidOnceTheServerAgrees) {
  Join("T1");
  TeamHelp& help = TeamHelp::Instance();
  // Each round goes wrong in another way, the first in none: the answer is lost, the connection is
  // cut, the answer comes twice, the server refuses. Each has to end with the same 5 coins for one
  // life.
  for (const char* what : {"", "lost", "cut", "twice", "fail"}) {
    Post("P2", "help", R"({"request_type": 1, "max_num": 5})");
    ASSERT_TRUE(help.CanHelp(Newest()));
    EXPECT_EQ(help.HelpLiveCount(), 1);
    const int before = user().Gems;
    if (*what) server.Next("10020", what);
    help.HelpLives(Newest());
    help.HelpLives(Newest());  // an impatient player
    // A help that wasn't confirmed is sent again with this connection. The later one finds nothing
    // left to do, and pays nothing.
    Reconnect();
    EXPECT_EQ(user().Gems, before + 5) << what;
    EXPECT_EQ(help.HelpLiveCount(), 0) << what;
    Reconnect();
    EXPECT_EQ(user().Gems, before + 5) << what;
  }
  const int before = user().Gems;
  Post("P2", "help", R"({"request_type": 1, "max_num": 5})");
  help.HelpLives(Newest());
  // The gift is noted as given under the request's id after the help was sent, but before its
  // answer is read. The answer then finds the note and doesn't pay.
  rewards::ServerGifts::Instance().Keep({core::CommonSourceAlias::TeamHelp, Newest().request_id, {}});
  Settle();
  EXPECT_EQ(user().Gems, before) << "his other phone has the coins";
  EXPECT_EQ(help.HelpLiveCount(), 0);
  Post("P2", "help", R"({"request_type": 1, "max_num": 5})");
  // The game still holds the old time and sends its help, which the server turns down. A refusal
  // for good brings no coins.
  server.Rows("update chat set until=0");  // it has run out meanwhile
  help.HelpLives(Newest());
  Settle();
  EXPECT_EQ(user().Gems, before);
}

TEST_F(TeamsTest, LivesThatWereTakenDoNotComeAgain) {
  Join("T1");
  TeamHelp& help = TeamHelp::Instance();
  ASSERT_TRUE(help.RequestLives());
  Settle();
  // One may ask every four hours, which is 14400 seconds. The margin leaves room for those that
  // pass in the test.
  EXPECT_GT(help.RequestRemainTime(), 14000);
  EXPECT_FALSE(help.RequestLives());
  // Bob and Cid help without a phone of their own: an answer to the request is a row in this
  // table.
  server.Rows("insert into answers(message, uid) select id, 'P2' from chat where uid='P1' and kind='help'");
  server.Rows("insert into answers(message, uid) select id, 'P3' from chat where uid='P1' and kind='help'");
  Reconnect();
  ASSERT_EQ(help.FreeLives().size(), 2u);
  EXPECT_EQ(help.FreeLives()[0].liveFrom, "Bob");

  for (const char* what : {"cut", "fail"}) {
    const size_t before = help.FreeLives().size();
    GameServer::Instance().OnAppQuit();
    // Taken without a connection, so the life is his at once and the server hears of it later. It
    // must not be offered again meanwhile.
    help.TakeFreeLives(1);
    EXPECT_EQ(help.FreeLives().size(), before - 1);
    // It has to be set while he is offline, so that it meets the belated message and not another.
    server.Next("10022", what);
    Connect();
    Reconnect();
    EXPECT_EQ(help.FreeLives().size(), before - 1) << what;
  }
  // Both reached the server in the end, though each failed at first.
  EXPECT_EQ(server.Rows("select 1 from answers where taken").size(), 2u);

  // Each entry is a name and the id of the answer, ended by a semicolon. The second one's id is 8.
  user().TeamFreeLives = "Ann,7;Bob,8;";  // of an earlier version
  EXPECT_EQ(help.FreeLives()[1].replyId, "8");
}

TEST_F(TeamsTest, ItsTabTellsWhatCanBeTakenBeforeWhatOthersAskFor) {
  using home::TabSign;
  using enum TabSign::Kind;
  const auto sign = [] { return home::SignOf(home::EnTabTag::enTeam); };
  EXPECT_EQ(sign(), TabSign{Red}) << "in no team";
  Join("T1");
  EXPECT_EQ(sign(), (TabSign{Green, 1})) << "he may ask for lives";
  ASSERT_TRUE(TeamHelp::Instance().RequestLives());
  Settle();
  // The chat has told of his joining and his request. Once that is read and his request is
  // running, no sign is left.
  TeamChat::Instance().MarkRead();
  EXPECT_EQ(sign(), TabSign());
  Post("P2", "help", R"({"request_type": 1, "max_num": 5})");
  EXPECT_EQ(sign().kind, Red);
  Post("P2", "share", R"({"share_type": 1})");
  // The request for help is still there, but a gift can be taken, and that goes first. The 1 is
  // the number of gifts.
  EXPECT_EQ(sign(), (TabSign{Green, 1}));
  // Nothing in the chat has changed. It is the level alone that removes the sign.
  user().MaxLevel = 1;
  EXPECT_EQ(sign(), TabSign());
}

TEST_F(TeamsTest, ANameIsLookedForUntilTheServerAnswers) {
  for (const char* what : {"cut", "fail"}) {
    server.Next("10008", what);
    // One search that outlasts the failure: the task isn't done until it has an answer, and it
    // asks again by itself, even over a new connection.
    EXPECT_EQ(Wait(TeamFinder::Search("Otters", {})).size(), 1u) << what;
  }
}

TEST_F(TeamsTest, ARefusedRequestCostsNoWaiting) {
  Join("T1");
  server.Next("10019", "fail");
  // True says that the request was sent. The refusal comes afterwards and has to take back the
  // waiting that began with it.
  EXPECT_TRUE(TeamHelp::Instance().RequestLives());
  Settle();
  EXPECT_LE(TeamHelp::Instance().RequestRemainTime(), 0);
}

TEST_F(TeamsTest, WhoChangesTeamsMayAskTheNewOneAtOnce) {
  Join("T1");
  EXPECT_TRUE(TeamHelp::Instance().RequestLives());
  Settle();
  EXPECT_GT(TeamHelp::Instance().RequestRemainTime(), 14000);
  Join("T2");
  EXPECT_TRUE(TeamHelp::Instance().RequestLives());
  Settle();
  EXPECT_GT(TeamHelp::Instance().RequestRemainTime(), 14000) << "the server has taken it";
}

TEST_F(TeamsTest, WhoHasAskedOnAnotherPhoneWaitsSinceThen) {
  Join("T1");
  // Written to the server alone, so this phone believes that he may ask and sends his request. The
  // refusal has to tell it since when he waits.
  server.Rows("insert into chat(clan_id, uid, time, kind, until, more) values('T1', 'P1', " +
              std::to_string(TeamNow() - 3600) +
              ", 'help', 0, '{\"request_type\": 1}')");  // all lives have come
  EXPECT_TRUE(TeamHelp::Instance().RequestLives());
  Settle();
  // Four hours, one of which has passed: 3 * 3600 seconds remain, give or take a minute.
  EXPECT_NEAR(TeamHelp::Instance().RequestRemainTime(), 3 * 3600, 60);
}

TEST_F(TeamsTest, SimulatedMembersAskForHelpOnceADay) {
  // R1 and R2 are such members, one in each team, so either team could produce a request.
  server.Rows("insert into players(uid, name, level) values('R1', 'Eve', 30), ('R2', 'Max', 30)");
  server.Rows("insert into members values('R1', 'T1', 1, 1), ('R2', 'T2', 1, 1)");
  // Counts the requests that were made on the phone itself and that the server doesn't know.
  const auto asked = [] {
    return std::ranges::count_if(*M3UnChatInfo::Instance().list,
                                 [](const M3ChatInfo& m) { return TeamHelp::IsLocal(m.message_id); });
  };
  Join("T1");
  EXPECT_EQ(asked(), 1);
  TeamMembership::Instance().Quit().Start();
  Settle();
  Join("T2");
  // R2 could ask here, but the request in T1 was the one for today, and changing teams doesn't
  // bring another.
  EXPECT_EQ(asked(), 0);
}

TEST_F(TeamsTest, AGiftIsPaidOnce) {
  Join("T1");
  TeamShares& shares = TeamShares::Instance();
  auto& gifts = rewards::ServerGifts::Instance();
  gifts.Clear();  // it is another player's
  // What happens to the answer, the kind of gift and its worth. Together they are worth 50 + 80 +
  // 50 + 50 + 50 = 280, which is needed again below.
  const std::tuple<const char*, int, int> kCases[] = {
      {"", 1, 50}, {"lost", 14, 80}, {"cut", 11, 50}, {"twice", 1, 50}, {"fail", 1, 50}};
  for (const auto& [what, type, coins] : kCases) {
    Post("P2", "share", "{\"share_type\": " + std::to_string(type) + "}");
    EXPECT_EQ(shares.SeasonShareRewardCount(), 1) << what;
    const int before = user().Gems;
    if (*what) server.Next("10040", what);
    shares.ClaimUNShare(Newest());
    shares.ClaimUNShare(Newest());
    Reconnect();
    EXPECT_EQ(user().Gems, before + coins) << what;
    EXPECT_EQ(shares.SeasonShareRewardCount(), 0) << what;
  }
  Post("P2", "share", R"({"share_type": 1})");
  const int has = user().Gems;
  shares.ClaimUNShare(Newest());
  // As with help, the note comes before the answer and keeps it from paying. This gift isn't part
  // of the 280.
  gifts.Keep({core::CommonSourceAlias::Team_seasonshare, Newest().share_id, {}});
  Reconnect();
  EXPECT_EQ(user().Gems, has) << "his other phone has taken it";

  // Where his game from another phone goes on, it gets them, once.
  const std::string record =
      net::CloudRecords::All().Find(storage::UserDataType::compensation)->GetUploadData();
  const int before = user().Gems;
  // The phone now knows of no gift, while the record has them all. The first pass pays the 280 and
  // notes them, so the second pays nothing.
  gifts.gifts.Edit()->clear();
  for (int again = 0; again < 2; ++again) gifts.GiveWhatIsOnlyIn(record);
  EXPECT_EQ(user().Gems, before + 280);

  // An empty chat is filled by the server, which knows what he has taken. The gifts come back as
  // messages, but not to be claimed.
  TeamChat::Instance().Clear();
  Reconnect();
  EXPECT_FALSE(M3UnChatInfo::Instance().list->empty());
  EXPECT_EQ(shares.SeasonShareRewardCount(), 0) << "nor on a new phone";
}

TEST_F(TeamsTest, ANewPhoneOverwritesNoHead) {
  server.Rows("update players set avatar=3 where uid='P1'");
  user().UserHeadIconId = -2;  // none chosen
  // His progress is still on its way, so what the phone has isn't his choice yet. It must not be
  // sent as if it were.
  user().NeedsAccountSwitchSync = true;
  Reconnect();
  TeamManager& looks = TeamManager::Instance();
  // Sets the frame and passes on the head as it is. Sent at this moment, the -2 would overwrite
  // the 3 on the server.
  looks.SetHead(looks.GetHeadId(), 10002);  // a prize, while his progress comes
  Settle();
  user().NeedsAccountSwitchSync = false;
  EXPECT_TRUE(Comes([&] { return looks.GetHeadId() == 3; }));
  Settle();
  EXPECT_EQ(server.Rows("select avatar from players where uid='P1'")[0]["avatar"].AsInt(), 3);
}

TEST_F(TeamsTest, ANameThatTheServerRefusesIsTakenBack) {
  // A proper answer with a code that refuses the name, unlike "fail", after which it could be
  // tried again. This 10020 is a result, not the number of the request for help.
  server.Next("10004", "answer", {{"answer", R"({"code": 10020, "data": {}})"}});
  TeamManager::Instance().SetName("Mallory");
  EXPECT_TRUE(Comes([] { return user().PlayerName == "Ann"; }));
  server.Next("10004", "answer", {{"answer", R"({"code": 10020, "data": {}})"}});
  TeamManager::Instance().SetName("Mallory");
  // The refusal of the first name arrives when the second is already chosen. It may take back its
  // own name, but not the one that has replaced it.
  TeamManager::Instance().SetName("Annie");  // before the answer
  Settle();
  EXPECT_EQ(user().PlayerName, "Annie");
  EXPECT_EQ(server.Rows("select name from players where uid='P1'")[0]["name"].AsString(), "Annie");
}

// And a name may have letters that this phone's language lacks.
TEST_F(TeamsTest, WhatWasChosenLastIsSeenOnAllPhones) {
  const auto known = [this] {
    const Json row = server.Rows("select name, avatar from players where uid='P1'")[0];
    return row["name"].AsString() + " " + std::to_string(row["avatar"].AsInt());
  };
  TeamManager& looks = TeamManager::Instance();
  looks.SetHead(3, looks.GetFrameId());
  Settle();
  EXPECT_EQ(known(), "Ann 3");
  // Nothing was chosen on this phone since its last message, so the server's values are the newer
  // ones and are taken over.
  server.Rows("update players set name='J\u00f6rg \u042f', avatar=4 where uid='P1'");  // on another phone
  Reconnect();
  EXPECT_EQ(looks.GetName() + " " + std::to_string(looks.GetHeadId()), "J\u00f6rg \u042f 4");
  EXPECT_EQ(known(), "J\u00f6rg \u042f 4");
  GameServer::Instance().OnAppQuit();  // without a connection
  // This choice couldn't be sent, so it is still owed to the server. On the next connection it
  // wins over the 6 that was written there meanwhile.
  looks.SetHead(5, looks.GetFrameId());
  server.Rows("update players set avatar=6 where uid='P1'");
  Reconnect();
  EXPECT_EQ(looks.GetHeadId(), 5);
  EXPECT_EQ(known(), "J\u00f6rg \u042f 5");
}

TEST_F(TeamsTest, AFrameIsThereOnANewPhoneAndThenStaysAsItIsChosen) {
  // The frames are looked up in this table, so it has to be there before they are restored.
  tests::LoadTables({"HeadIconChooseTable"});
  server.Rows("update players set frame=10002, season_frame=10006 where uid='P1'");
  user().UserHeadFrameId = 0;
  user().NeedsAccountSwitchSync = true;  // the pass comes with his progress
  Reconnect();
  // The pass has to be there before the waiting ends, or the season's frame wouldn't be his when
  // the frames are put on.
  user().SeasonActivityGoldenState = true;
  user().NeedsAccountSwitchSync = false;
  EXPECT_TRUE(Comes([] { return user().UserHeadFrameId == 10006; }));
  TeamManager::Instance().TakeOffSeasonFrame();
  Reconnect();
  // Back to the ordinary frame, 10002. The server still remembers the season's one, and connecting
  // again must not bring it back.
  EXPECT_EQ(user().UserHeadFrameId, 10002);
}

TEST_F(TeamsTest, WhatWasSaidStaysUntilTheTeamHasIt) {
  Join("T1");
  TeamChat& chat = TeamChat::Instance();
  server.Next("10017", "fail");
  chat.LeaveMessage("<b>Hello</b> everybody");
  ASSERT_EQ(chat.Pending().size(), 1u);
  Settle();
  ASSERT_TRUE(chat.Pending()[0].is_unsent);
  // The id is handed over as a copy, as it belongs to the very entry that is changed by sending it
  // again.
  chat.SendAgain(std::string(chat.Pending()[0].message_id));
  EXPECT_FALSE(chat.Pending()[0].is_unsent);
  Settle();
  EXPECT_TRUE(chat.Pending().empty());
  // The text reaches the team as it was typed, marks included.
  EXPECT_EQ(Newest().content, "<b>Hello</b> everybody");

  TeamMilestones& milestones = TeamMilestones::Instance();
  milestones.SavePendingMilestone(TeamMilestones::MilestoneType::Streak, 20);
  EXPECT_TRUE(milestones.NeedsGuide());
  server.Next("10017", "cut");
  // The milestone has waited for the guide and is sent now. The connection breaks on the way, so
  // it stays pending and goes out with the next one.
  milestones.OnGuideEnd();
  Settle();
  EXPECT_TRUE(milestones.HasPendingMilestone());
  Reconnect();
  EXPECT_FALSE(milestones.HasPendingMilestone());
  EXPECT_EQ(Newest().payload.params.streak_num, 20);
  EXPECT_EQ(server.Rows("select 1 from chat where kind='rich_message'").size(), 1u);

  server.Next("10017", "fail");
  EXPECT_TRUE(chat.LeaveMessage("Only for otters"));
  Settle();
  // He is moved on the server while his words are still unsent. They have to be dropped with the
  // old team, and not sent to the new one.
  server.Rows("update members set clan_id='T2' where uid='P1'");
  TeamMembership::Instance().RefreshSelfUnion();
  Settle();
  EXPECT_EQ(Own().GetSelfUnionID(), "T2");
  EXPECT_TRUE(chat.Pending().empty()) << "said to another team";
  GameServer::Instance().OnAppQuit();
  EXPECT_FALSE(chat.LeaveMessage("Anybody here?"));
}

TEST_F(TeamsTest, ALikeArrivesThoughTheServerHasStumbled) {
  Join("T1");
  Post("P2", "rich_message", R"({"content": "Twenty in a row!"})");
  server.Next("10153", "fail");
  TeamChat::Instance().Like(std::string(Newest().message_id));
  // One call of Like() is enough: after the failure it is repeated without a tap or a new
  // connection.
  EXPECT_TRUE(Comes([this] { return server.Rows("select 1 from answers where uid='P1'").size() == 1; }));
}

TEST_F(TeamsTest, TheSameWordTwiceIsTwoMessages) {
  Join("T1");
  TeamChat& chat = TeamChat::Instance();
  server.Forget();
  chat.LeaveMessage("ok");
  // The first message must have been sent before the failure is prepared, or that would hit the
  // first instead of the second.
  ASSERT_TRUE(Comes([this] { return server.Asked("10017") == 1; }));
  // The failure comes late, so the first "ok" is in the chat by then. The second has the same text
  // and must not be taken for that one and removed.
  server.Next("10017", "fail", {{"wait", 0.3}});
  chat.LeaveMessage("ok");
  ASSERT_TRUE(Comes([&] { return !chat.Pending().empty() && chat.Pending().back().is_unsent; }));
  EXPECT_EQ(Newest().content, "ok");
  EXPECT_EQ(chat.Pending().size(), 1u) << "to be sent again";
}

TEST_F(TeamsTest, AStreakThatTheTeamKnowsOfTodayIsToldOnce) {
  Join("T1");
  TeamMilestones& milestones = TeamMilestones::Instance();
  // With the guide done, a milestone is sent as soon as it is saved. Otherwise it would wait here.
  milestones.CountGuideAsSeen();
  // The first pass tells the team. The second finds today's streak in the chat and drops its own,
  // so one message is left.
  for (int streak = 0; streak < 2; ++streak) {
    milestones.SavePendingMilestone(TeamMilestones::MilestoneType::Streak, 20);
    Settle();
    EXPECT_TRUE(TeamChat::Instance().Pending().empty());
    EXPECT_FALSE(milestones.HasPendingMilestone());
  }
  EXPECT_EQ(server.Rows("select 1 from chat where kind='rich_message'").size(), 1u);
}

TEST_F(TeamsTest, MilestonesAreToldThoughTheChatCantBeReadAtFirst) {
  Join("T1");
  TeamMilestones& milestones = TeamMilestones::Instance();
  milestones.CountGuideAsSeen();
  GameServer::Instance().OnAppQuit();
  milestones.SavePendingMilestone(TeamMilestones::MilestoneType::Streak, 20);
  // Before a milestone is sent, the chat is read to see whether the team knows of it. When that
  // fails it has to be tried again, instead of leaving the milestone waiting.
  server.Next("10018", "fail");
  Connect();
  EXPECT_TRUE(Comes([&] { return !milestones.HasPendingMilestone(); }));
}

TEST_F(TeamsTest, ThanksDontWaitForTheGuide) {
  Join("T1");
  // The guide hasn't been seen, so the streak saved next has to wait. The thanks are to go out in
  // spite of it.
  M3UnChatInfo::Instance().milestone_guide_state = 0;
  TeamMilestones& milestones = TeamMilestones::Instance();
  milestones.SavePendingMilestone(TeamMilestones::MilestoneType::Streak, 20);
  // Four thanks make one message: P2 is there twice, P1 is the player himself and P3 is in another
  // team.
  for (const char* giver : {"P2", "P2", "P1", "P3"}) milestones.SaveCardThanks(giver, "Bob");
  milestones.SendPendingMilestoneMessage();
  Settle();
  EXPECT_EQ(server.Rows("select 1 from chat where kind='rich_message'").size(), 1u)
      << "once, to the team mate";

  // The server has taken the message but its answer is lost. With the new connection the game has
  // to find it in the chat, and not send a second one.
  server.Next("10017", "lost");
  milestones.SaveCardThanks("P2", "Bob");
  milestones.SendPendingMilestoneMessage();
  Reconnect();
  Settle();
  EXPECT_EQ(server.Rows("select 1 from chat where kind='rich_message'").size(), 2u)
      << "the team has it, though the answer was lost";
  EXPECT_EQ(Newest().payload.target_user_id, "P2");
  // The streak is still held back: sending thanks doesn't count as having seen the guide.
  EXPECT_TRUE(milestones.NeedsGuide());
  Reconnect();
  EXPECT_EQ(server.Rows("select 1 from chat where kind='rich_message'").size(), 2u) << "not with each visit";
}

TEST_F(TeamsTest, ThoseWhoLeadDecideWhoComes) {
  // A closed team takes nobody by a tap, so whoever wants to come has to be accepted by those who
  // lead it.
  ASSERT_TRUE(Wait(TeamMembership::Instance().CreateUnion({"Bears", "3", "", 21, M3UnionItem::Closed})));
  Settle();
  server.Rows("insert into applicants(clan_id, uid, time) select id, 'P3', 1 from teams where name='Bears'");
  const auto applicants = Wait(TeamMembers::LoadApplicants({}));
  ASSERT_EQ(applicants.size(), 1u);
  TeamMembers::Instance().ReviewJoin("P3", true);
  Settle();
  const M3UnionMember* member = TeamMembers::Instance().Find("P3");
  // Null would mean that he wasn't taken in, and the next line needs him.
  ASSERT_TRUE(member);
  EXPECT_TRUE(TeamMembers::Instance().RightsOver(*member).promote);
  const tests::ReportsOf promoted("Team_Promote_Success");
  TeamMembers::Instance().ChangeJob("P3", TeamJob::CoLeader);
  Settle();
  ASSERT_EQ(promoted.told.size(), 1u);
  EXPECT_EQ(promoted.told[0].at("member_identity"), "Leader");
  // He is looked up again instead of using the pointer from above, as the members may have been
  // loaded anew since then.
  EXPECT_TRUE(TeamMembers::Instance().Find("P3")->IsCoLeader());
  server.Next("10015", "fail");
  TeamMembers::Instance().DeleteMember("P3");
  Settle();
  EXPECT_TRUE(TeamMembers::Instance().Find("P3")) << "the server has refused";
  TeamMembers::Instance().DeleteMember("P3");
  Settle();
  EXPECT_FALSE(TeamMembers::Instance().Find("P3"));
}

// Answers, connections and whole runs of the game get lost, at any step.
TEST_F(TeamsTest, WhateverIsLostCoinsAddUp) {
  // Even if each of the 30 steps founded a team, that would cost 60000, so he can't run out of
  // coins and a founding isn't refused for that reason.
  constexpr int kSteps = 30, kStart = 90000;
  user().AddGems(kStart - user().Gems, "test", player::GainFrom::Reward);
  server.Rows("create table founded(id text)");
  // Counts each founding at the moment it happens, whatever becomes of the team later. It is made
  // after T1 and T2, so those two aren't in it.
  server.Rows("create trigger counts after insert on teams begin insert into founded values(new.id); end");
  // A fixed seed, so each run takes the same steps and a failure can be repeated.
  std::mt19937 random(3);
  const auto oneOf = [&random](std::initializer_list<const char*> all) {
    return all.begin()[random() % all.size()];
  };
  for (int i = 0; i < kSteps; ++i) {
    // Half of the steps get a failure for one of five requests. It may be one that this step
    // doesn't make.
    if (random() % 2)
      server.Next(oneOf({"10005", "10010", "10011", "10020", "10040"}), oneOf({"lost", "cut", "fail"}));
    const unsigned what = random() % 5;
    if (what == 0) {
      // Started and not waited for, so the end of a connection can fall into the middle of it, as
      // it does for joining and quitting.
      TeamMembership::Instance().CreateUnion({"Team" + std::to_string(i), "1", "", 21}).Start();
    } else if (what == 1) {
      TeamMembership::Instance().Join(Team(oneOf({"T1", "T2"})), "test").Start();
    } else if (what == 2) {
      TeamMembership::Instance().Quit().Start();
    } else if (Own().GetSelfUnionID() == "T1") {
      Post("P2", "help", R"({"request_type": 1, "max_num": 5})");
      // Newest() points into the list, which may change while the help is under way. So a copy is
      // handed over.
      TeamHelp::Instance().HelpLives(M3ChatInfo(Newest()));
      Post("P2", "share", R"({"share_type": 1})");
      TeamShares::Instance().ClaimUNShare(M3ChatInfo(Newest()));
    }
    if (random() % 3 == 0) {
      Settle();
      GameServer::Instance().OnAppQuit();
      // The whole game starts anew with what it has stored, so what is still owed must have been
      // written down.
      Restart();
    }
    Reconnect();
  }
  server.Forget();
  // A last connection in which everything that is still open can be settled before it is counted.
  Reconnect();
  // Counts what the server has taken from him of one kind. These rows, and not the game's own
  // notes, tell what he has to be paid for.
  const auto given = [this](const char* kind) {
    const std::string from =
        "select 1 from answers join chat on chat.id=message where answers.uid='P1' and kind='";
    return int(server.Rows(from + kind + "'").size());
  };
  const int founded = int(server.Rows("select 1 from founded").size());
  // If no team was founded or no help given, the sum would fit without proving anything.
  EXPECT_GT(founded, 0);
  EXPECT_GT(given("help"), 0);
  // For example, 2 teams, 3 lives and 1 gift leave 90000 - 4000 + 15 + 50 = 86065. One payment
  // lost or made twice would show.
  EXPECT_EQ(user().Gems, kStart - founded * 2000 + given("help") * 5 + given("share") * 50);
  const auto team = server.Rows("select clan_id from members where uid='P1'");
  // The game and the server agree on his team, or on his having none.
  EXPECT_EQ(Own().GetSelfUnionID(), team.empty() ? "" : team[0]["clan_id"].AsString());
}

TEST_F(TeamsTest, ANewPhoneTellsOnlyOfWhatIsSaidFromThenOn) {
  Join("T1");
  Post("P2", "clan_msg", R"({"content": "Well done, Ann"})");
  Post("P1", "rich_message", R"({"content": "Twenty in a row!"})");
  // Bob likes the message with the highest id, which is Ann's own, posted just before.
  server.Rows("insert into answers(message, uid, time) select max(id), 'P2', 1 from chat");
  // A phone without any chat, which then loads everything that was said. None of it may count as
  // new.
  M3UnChatInfo::Instance().ClearChat();
  Reconnect();
  EXPECT_EQ(M3UnChatInfo::Instance().totalLikes, 1);
  EXPECT_EQ(M3UnChatInfo::Instance().lastViewedLikes, 1) << "those that she has had long since";
  EXPECT_FALSE(M3UnChatInfo::Instance().list->empty());
  EXPECT_EQ(TeamChat::Instance().NewChatMessageCount(), 0);
  // The next message has to be later than those which already count as read.
  now += 60;
  Post("P2", "clan_msg", R"({"content": "Once more, Ann"})");
  EXPECT_EQ(TeamChat::Instance().NewChatMessageCount(), 1);
}

TEST_F(TeamsTest, ItsTabCountsOnlyWhatTheChatShows) {
  Join("T1");
  now += 60;
  // P3 isn't in the team, and the chat doesn't show a demotion. Neither is seen there, so the tab
  // must not promise them.
  Post("P3", "clan_msg", R"({"content": "I go to the Foxes"})");
  Post("P2", "system_notice", R"({"system_notice_type": "demote"})");
  EXPECT_EQ(TeamChat::Instance().NewChatMessageCount(), 0);
  Post("P2", "clan_msg", R"({"content": "Good luck!"})");
  EXPECT_EQ(TeamChat::Instance().NewChatMessageCount(), 1);
}

// Old requests go, new ones come last, and a hundred messages are kept.
TEST_F(TeamsTest, TheChatStaysShort) {
  Join("T1");
  rewards::ServerGifts::Instance().Clear();
  Post("P2", "share", R"({"share_type": 1})");
  TeamShares::Instance().ClaimUNShare(Newest());
  Reconnect();
  const int coins = user().Gems;
  // Each a second later than the one before, and all of them later than the gift. They are read
  // together with the request that follows.
  for (int i = 0; i < 150; ++i) {
    server.Rows("insert into chat(clan_id, uid, time, kind, until, more) values('T1', 'P2', " +
                std::to_string(now + 1 + i) + ", 'clan_msg', 0, '{\"content\": \"" + std::to_string(i) +
                "\"}')");
  }
  Post("P2", "help", R"({"request_type": 1, "max_num": 5})");
  const auto& list = *M3UnChatInfo::Instance().list;
  // The gift, the request and the newest 98 of the 150 messages.
  EXPECT_EQ(list.size(), 100u);
  EXPECT_EQ(TeamHelp::Instance().HelpLiveCount(), 1);
  EXPECT_TRUE(std::ranges::any_of(list, &M3ChatInfo::IsGift)) << "it is listed until it runs out";
  EXPECT_EQ(TeamShares::Instance().SeasonShareRewardCount(), 0) << "and was taken";
  // Goes through a copy, as claiming may change the list. The gift was claimed above, so this must
  // bring nothing, though it is still listed.
  for (const M3ChatInfo& message : std::vector(list)) TeamShares::Instance().ClaimUNShare(message);
  Reconnect();
  EXPECT_EQ(user().Gems, coins);
  EXPECT_GT(TeamChat::Instance().NewChatMessageCount(), 90);
  TeamChat::Instance().MarkRead();
  EXPECT_EQ(TeamChat::Instance().NewChatMessageCount(), 0);
  // Post() lets its messages run out after 10000 seconds, so at this time both the request and the
  // gift are over. The 98 others have no end and stay.
  M3UnChatInfo::Instance().DeleteAllTimeOutMessages(now + 14401);
  EXPECT_EQ(TeamHelp::Instance().HelpLiveCount(), 0);
  EXPECT_EQ(list.size(), 98u) << "the gift has run out, too";
}

// ---------------------------------------------------------------- friends

struct FriendsTest : TeamsTest, core::WithoutGame {
  FriendMgr& friends = FriendMgr::Instance();
  bool isOnline = true;  // the phone

  // The fixture has to be in place before the login, as the friends ask it whether the phone is
  // online.
  FriendsTest() {
    core::GameServices::SetCurrent(this);
    friends.OnLogin();
    Settle();
  }
  ~FriendsTest() override { core::GameServices::SetCurrent(nullptr); }
  bool IsNetworkState() override { return isOnline; }
  // Writes the request on the server and connects again, which makes the game load its lists.
  void IsAskedBy(const char* uid) {
    server.Rows("insert into friend_requests values('" + std::string(uid) + "', 'P1', " +
                std::to_string(now) + ", 1)");
    Reconnect();
  }
  // The names in the order of the list, each followed by a space, so one comparison covers both
  // who is there and how they are sorted.
  std::string Names() {
    std::string names;
    for (const auto& each : friends.GetFriendList()) names += each.user_name + " ";
    return names;
  }
};

TEST_F(FriendsTest, ComeThoughTheServerStumblesAtFirst) {
  // The list of friends fails once, then for good, while the list of those who ask fails once each
  // time. The second must not depend on the first: one request after the first pass, two after the
  // second.
  for (const int times : {1, 1000}) {  // friends, and never
    server.Next("10083", "fail", {{"times", times}}), server.Next("10081", "fail");
    IsAskedBy(times == 1 ? "P2" : "P3");
    const size_t asked = times == 1 ? 1 : 2;
    EXPECT_TRUE(Comes([&] { return friends.GetAddRequestList().size() == asked; })) << times;
  }
}

TEST_F(FriendsTest, WhateverChangesMeanwhileEachListIsWaitedForOnce) {
  server.Next("10083", "fail", {{"times", 1000}});
  Reconnect();
  // Each removal makes the list of friends wanted again. Four of them must not leave four waits
  // running side by side.
  for (int i = 0; i < 4; ++i) friends.SendRequestRemoveFriend("P2"), Settle();
  const int asked = server.Asked("10083");
  // The condition can't come true, so this simply lets 3.5 seconds pass with the network running.
  tests::Comes([] { return false; }, [] { GameServer::Instance().OnUpdate(); }, 3.5);
  EXPECT_LE(server.Asked("10083") - asked, 2) << "again after two seconds, and after four more";
}

TEST_F(FriendsTest, WhoAsksIsAnsweredAndWhoIsNotAnsweredStays) {
  IsAskedBy("P2");
  ASSERT_EQ(friends.GetAddRequestList().size(), 1u);
  EXPECT_TRUE(friends.HasNewAddRequest());
  server.Next("10082", "fail");
  EXPECT_TRUE(friends.SendRequestReplyAddFriend("P2", true));
  Settle();
  EXPECT_EQ(friends.GetAddRequestList().size(), 1u) << "he can be answered again";
  // The failed answer has left the request in the list, and it can be answered a second time. When
  // that succeeds, he moves from those who ask to the friends.
  friends.SendRequestReplyAddFriend("P2", true);
  Settle();
  EXPECT_TRUE(friends.GetAddRequestList().empty());
  EXPECT_FALSE(friends.HasNewAddRequest());
  // Sorted by level, Bob with 50 before Ann with 30. The player himself is in the list, too.
  EXPECT_EQ(Names(), "Bob Ann ");
  // His own level is read from the game and not from the server's row, so he passes Bob at once.
  user().MaxLevel = 51;
  EXPECT_EQ(Names(), "Ann Bob ") << "before the server says so";

  server.Next("10084", "fail");
  friends.SendRequestRemoveFriend("P2");
  Settle();
  EXPECT_TRUE(friends.IsFriend("P2")) << "as long as the server thinks so";
  // The removal wasn't dropped after the failure: it is sent again without another call.
  EXPECT_TRUE(Comes([&] { return !friends.IsFriend("P2"); }));
  IsAskedBy("P3");
  friends.SendRequestReplyAddFriend("P3", false);
  Settle();
  EXPECT_EQ(Names(), "Ann ");
  EXPECT_TRUE(friends.GetAddRequestList().empty());
}

TEST_F(FriendsTest, WhoIsAskedIsFoundByHisIdAndBecomesAFriendOnceHeAsksToo) {
  const auto found = Wait(friends.SendRequestSearchFriend("P3", {}));
  ASSERT_TRUE(found);
  EXPECT_EQ(found->user_name, "Cid");
  EXPECT_FALSE(Wait(friends.SendRequestSearchFriend("NOBODY", {})));
  // Without a network the request isn't even sent, and the caller is told so at once.
  isOnline = false;
  EXPECT_FALSE(friends.SendRequestAddFriend("P3", FriendMgr::AddBySearch));
  isOnline = true;

  EXPECT_TRUE(friends.SendRequestAddFriend("P3", FriendMgr::AddBySearch));
  Settle();
  EXPECT_TRUE(friends.HasPendingAddRequest("P3"));
  EXPECT_TRUE(friends.SendRequestAddFriend("P3", FriendMgr::AddBySearch))
      << "the server says that he was asked";
  Settle();
  EXPECT_TRUE(friends.HasPendingAddRequest("P3"));
  // He has agreed, which is two rows, one for each side. The game learns of it with the next
  // connection, and the request that was waiting is then no longer pending.
  server.Rows("insert into friends values('P1', 'P3'), ('P3', 'P1')");
  Reconnect();
  EXPECT_TRUE(friends.IsFriend("P3"));
  EXPECT_FALSE(friends.HasPendingAddRequest("P3"));

  Restart();
  // Started anew and offline, so the server can't have told who the friends are before they are
  // looked at.
  GameServer::Instance().OnAppQuit();
  friends.OnLogin();
  EXPECT_TRUE(Comes([&] { return friends.IsFriend("P3"); })) << "kept on the phone";
}

}  // namespace
