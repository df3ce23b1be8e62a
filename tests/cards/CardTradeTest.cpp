// Cards between team mates: whatever is lost on the way, a card that is given leaves one album and joins the other.

#include "cards/CollectCardsMgr.h"
#include "cards/M3CardMgr.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "config/GameTable.h"
#include "core/Answers.h"
#include "engine/loop/Loop.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "rewards/ui/RewardWindows.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "support/Comes.h"
#include "support/Server.h"
#include "support/TimedEvents.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace cards;
using engine::Json;
using net::GameServer;

// Plays the player P1 against a test server whose tables are filled and read with SQL. P2 is his
// team mate, and card 5 is the one he can give. Tests tell the server how to mishandle its next
// answer to a numbered question, connect again as often as needed, and compare the album with the
// server's rows. The client moves on only while Comes or one of its callers keeps updating it.
struct CardTradeTest : tests::TimedEvents {
  tests::Server server;
  CollectCardsData& data = CollectCardsData::Instance();
  M3CardMgr& trade = M3CardMgr::Instance();

  CardTradeTest()
      : TimedEvents({"TimeActivityExtendTable", "GlobalConfigTable", "CollectCardTable",
                     "CollectCardBookTable", "CollectCardPackTable", "CollectCardStarWeightTable",
                     "CollectCardGuaranteedTable", "CollectCardDiamondRuleTable",
                     "CollectCardWildCardRuleTable"}) {
    net::GameServerManager::Instance();
    social::TeamManager::Instance();
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows("insert into players(uid, name, level) values('P1', 'Ann', 40), ('P2', 'Bob', 50)");
    server.Rows("insert into teams(id, name) values('T1', 'Otters')");
    server.Rows("insert into members values('P1', 'T1', 1, 1), ('P2', 'T1', 1, 1)");
    user().QNServer_UserID = "P1";
    user().PlayerName = "Ann";
    user().MaxLevel = 40;
    user().Token = "one";
    server.SetTime(core::DateTime(2026, 3, 10, 12));  // in the midst of a season
    Begin();
    // The opening of the season counts as seen. Otherwise cards from mates would be held back
    // until the free pack has been opened.
    data.IsAlertFirstOpen = true;
    // The first copy is new and stays in the album, the other two are doubles that can be given
    // away.
    for (int copies = 0; copies < 3; ++copies) data.UpdateData({copies == 0, 5}, "test", 1);
    Connect();
  }
  // This body runs before the members are destroyed, so the client says goodbye while the server
  // still exists.
  ~CardTradeTest() override { GameServer::Instance().OnAppQuit(); }

  // Waits for a condition and updates the client meanwhile; without that no answer from the server
  // would be taken in.
  template <class Condition>
  static bool Comes(Condition condition) {
    return tests::Comes(condition, [] { GameServer::Instance().OnUpdate(); });
  }
  // Lets 200 steps pass whatever happens. It suits checks that something did not happen, for which
  // there is no condition to wait for.
  static void Settle() {
    int steps = 0;
    Comes([&] { return ++steps > 200; });
  }
  // The event is sent by hand, so calling this again counts as a new connection even if the old
  // one still stands. Questions without an answer are then repeated, and new gifts and chat are
  // fetched.
  static void Connect() {
    ASSERT_TRUE(Comes(&GameServer::IsConnected));
    core::EventDispatcher::Notify(net::event::OnConnectedGameServer);
    Settle();
  }
  // Of what the day begins with.
  static void LeaveHomeFree() {
    // What is queued goes first, or closing a window might bring up the next one.
    for (const auto& pop : config::GameTable::AutoPopTableAsset.Rows())
      ui::AutoPopUIManager::Instance().CancelUI(pop.id);
    ui::GUIManager::Instance().CloseAllUI();
    Wait(1);
  }
  // A mate looks for a card.
  social::M3ChatInfo Wish() {
    // The row is written behind the client's back, so it takes a new connection to see it. If the
    // chat stays empty, the caller gets a blank entry.
    server.Rows(
        R"(insert into chat(clan_id, uid, time, kind, until, more) values('T1', 'P2', now(), 'help', now()+9000,
         '{"request_type": 4, "max_num": 1, "content": "", "request_info": {"card_info": {"set": 1, "id": 5, "type": 1, "round": 1}},
           "activity_info": {}}'))");
    Connect();
    const auto& chat = *social::M3UnChatInfo::Instance().list;
    return chat.empty() ? social::M3ChatInfo() : chat.back();
  }
  int GivenTo(const char* uid) {
    const std::string sql = std::string("select count(*) n from cards where uid='") + uid + "'";
    return int(server.Rows(sql)[0]["n"].AsInt());
  }
};

TEST_F(CardTradeTest, ACardLeavesOneAlbumOnce) {
  ASSERT_TRUE(trade.CanGive(5));
  // The server does what it is asked, but the answer doesn't arrive. The client repeats the gift
  // at the next connection, and the server must recognize it: one card gone, one row.
  server.Next("10123", "lost");
  trade.Give("P2", 5);
  Settle();
  Connect();
  EXPECT_EQ(data.GetCardNumber(5), 2);
  EXPECT_EQ(GivenTo("P2"), 1) << "though it was sent twice";
  EXPECT_EQ(data.GetCanSendCardNum(), 2);

  trade.Give("P2", 5);
  // Checked before the server can answer. A promise counts at once, so the third Give finds no
  // double and sends nothing.
  EXPECT_FALSE(trade.CanGive(5)) << "the last double is promised";
  trade.Give("P2", 5);
  Settle();
  EXPECT_EQ(data.GetCardNumber(5), 1);
  EXPECT_EQ(GivenTo("P2"), 2);
}

TEST_F(CardTradeTest, AServerThatStumblesHasRefusedNothing) {
  // One failure for each way a card can travel. Nothing is asked again by the test itself, so the
  // client has to repeat it. Two of three copies leave in the end.
  for (const char* question : {"10123", "10020", "10125"}) server.Next(question, "fail");
  trade.Give("P2", 5);
  EXPECT_TRUE(Comes([&] { return GivenTo("P2") == 1; })) << "to a mate";
  trade.Help(Wish());
  EXPECT_TRUE(Comes([&] { return GivenTo("P2") == 2; })) << "to a wish in the chat";
  server.Rows("insert into cards(gift, uid, giver, card, time) values('a', 'P1', 'P2', 7, 1)");
  Connect();
  EXPECT_TRUE(Comes([&] { return data.GetCardNumber(7) == 1; })) << "from a mate";
  EXPECT_EQ(data.GetCardNumber(5), 1);
}

// Whoever has confirmed a gift hears what became of it, also when it can't be given.
TEST_F(CardTradeTest, NoGiftIsRefusedWithoutAWord) {
  int refused = 0;
  struct Ear {
    int& count;
    void Hear() { ++count; }
  } ear{refused};
  const auto hear = engine::On<&Ear::Hear>(&ear);
  core::EventDispatcher::AddListener(cards::event::SendCardFail, hear);
  // Refused on the spot, without the server, so the count is right before any update. The two cut
  // connections below are heard of only after some.
  trade.Give("P2", 6);  // the player has none
  EXPECT_EQ(refused, 1);
  server.Next("10123", "cut");
  trade.Give("P2", 5);
  EXPECT_TRUE(Comes([&] { return refused == 2; })) << "not answered";
  const social::M3ChatInfo wish = Wish();
  server.Next("10020", "cut");
  trade.Help(wish);
  EXPECT_TRUE(Comes([&] { return refused == 3; })) << "to a wish in the chat";
  // The listener refers to local variables and must be gone before they are.
  core::EventDispatcher::RemoveListener(cards::event::SendCardFail, hear);
}

TEST_F(CardTradeTest, APromisedDoubleIsSpentForNoStars) {
  data.ReSetStarNum();
  const int before = data.curStarNum;
  server.Next("10123", "silent");
  trade.Give("P2", 5);
  // One of the two doubles is promised and its gift stays unanswered, so the full sum can't be
  // paid. The refusal also corrects the number of stars: if the card were worth 3, from 6 to 3.
  EXPECT_FALSE(data.UpdateStarNum(before));
  EXPECT_EQ(data.curStarNum, before / 2) << "one of two";
}

TEST_F(CardTradeTest, FriendsGetCardsToo) {
  server.Rows("insert into players(uid, name, level) values('P3', 'Cid', 20), ('P4', 'Dot', 20)");
  // Friendship is stored in both directions. P4 has no such rows, so his gift is refused, and that
  // card stays in the album: 3 copies less one.
  server.Rows("insert into friends values('P1', 'P3'), ('P3', 'P1')");
  trade.Give("P3", 5);
  Settle();
  trade.Give("P4", 5);
  Settle();
  EXPECT_EQ(GivenTo("P3"), 1);
  EXPECT_EQ(GivenTo("P4"), 0) << "nobody knows him";
  EXPECT_EQ(data.GetCardNumber(5), 2);
}

TEST_F(CardTradeTest, AnAnswerToARequestInTheChat) {
  const social::M3ChatInfo wish = Wish();
  ASSERT_TRUE(trade.CanHelp(wish));
  server.Next("10020", "lost");
  trade.Help(wish);
  Settle();
  Connect();
  EXPECT_EQ(data.GetCardNumber(5), 2);
  EXPECT_EQ(GivenTo("P2"), 1);
}

TEST_F(CardTradeTest, AWishThatNobodyHasAnsweredForLongIsGrantedOnce) {
  server.Rows("insert into players(uid, name, level) values('R1', 'Eve', 30)");
  server.Rows("insert into members values('R1', 'T1', 0, 1)");
  server.Rows(
      R"(insert into chat(clan_id, uid, time, kind, until, more) values('T1', 'P1', now()-60000, 'help', now()+9000,
         '{"request_type": 4, "max_num": 1, "content": "", "request_info": {"card_info": {"set": 1, "id": 3, "type": 1, "round": 1}},
           "activity_info": {}}'))");
  // The card is granted at the first connection while the wish is still on the server. The later
  // connections see the same wish again and must not grant it twice, only take it back.
  server.Next("10157", "fail");  // it isn't taken back yet
  Connect();
  Connect();
  Connect();
  EXPECT_EQ(data.GetCardNumber(3), 1);
  EXPECT_EQ(server.Rows("select 1 from chat where kind='help' and clan_id='T1'").size(), 0u);
}

TEST_F(CardTradeTest, ACardThatWasGivenJoinsTheAlbumOnce) {
  server.Rows(
      "insert into cards(gift, uid, giver, card, time) values('a', 'P1', 'P2', 7, 1), ('b', 'P1', 'P2', 8, "
      "1)");
  // The same two gifts are delivered again at the second connection. They are told apart by their
  // gift ids, so each joins the album once, and the total stays at 2.
  server.Next("10125", "lost");
  Connect();
  Connect();
  EXPECT_EQ(data.GetCardNumber(7), 1);
  EXPECT_EQ(data.GetCardNumber(8), 1);
  Connect();
  EXPECT_EQ(data.totalReceiveCardNum, 2);
}

TEST_F(CardTradeTest, ACardThatWaitsAsASeasonBeginsFollowsItsFreePack) {
  data.IsAlertFirstOpen = false;
  data.pendingCollectCardsRoundStart = -1;
  server.Rows("insert into cards(gift, uid, giver, card, time) values('a', 'P1', 'P2', 7, 1)");
  Connect();
  EXPECT_EQ(data.GetCardNumber(7), 0);
  LeaveHomeFree();
  CollectCardsMgr::Instance().OnVisit();
  Wait(1);
  Click("OKBtn");
  Wait(1);
  // Counted after the free pack has been given, as that may hold a card 7 of its own.
  const int before = data.GetCardNumber(7);
  for (int i = 0; i < 2; ++i) Click("BackBtn"), Wait(3);
  EXPECT_TRUE(Comes([&] { return data.GetCardNumber(7) == before + 1; }));
}

TEST_F(CardTradeTest, OfTwoThatAreAlikeBothJoinTheAlbum) {
  server.Rows(
      "insert into cards(gift, uid, giver, card, time) values('a', 'P1', 'P2', 7, 1), ('b', 'P1', 'P2', 7, "
      "1)");
  server.Next("10125", "lost");
  Connect();
  Connect();
  EXPECT_EQ(data.GetCardNumber(7), 2);
  Connect();
  EXPECT_EQ(data.totalReceiveCardNum, 2);
}

TEST_F(CardTradeTest, OfTwoThatAreAlikeOneFillsTheGapAndOneIsADouble) {
  LeaveHomeFree();
  server.Rows(
      "insert into cards(gift, uid, giver, card, time) values('a', 'P1', 'P2', 1, 1), ('b', 'P1', 'P2', 1, "
      "1)");
  Connect();
  Wait(2);
  ASSERT_TRUE(UICtrlCollectCardsOpenBag::UICtrl());
  // Read in the order in which the cards lie in the window. Comparing both with the album as it
  // was before would call them both new.
  std::string doubles;
  for (const engine::Node* card : UICtrlCollectCardsOpenBag::UICtrl()->View()->CardRoot->Children())
    doubles += card->Get<UICtrlCollectCardsCardItem>()->IsRepeatCard() ? "double " : "new ";
  EXPECT_EQ(doubles, "new double ");
}

// Two come while the page about a full book waits, and one more while theirs is open.
TEST_F(CardTradeTest, WhoGaveThemIsSeenWhateverElseIsShown) {
  constexpr int kOneText = 22297, kSeveralText = 22298;
  const auto give = [&](int card) {
    // The card's number serves as gift id too, so each call adds a different gift.
    server.Rows("insert into cards(gift, uid, giver, card, time) values('" + std::to_string(card) +
                "', 'P1', 'P2', " + std::to_string(card) + ", 1)");
    Connect();
  };
  const auto isTold = [](int title) {
    return UICtrlCollectCardsOpenBag::UICtrl() && TextOf("Title") == config::GameTable::GetStr(title);
  };
  LeaveHomeFree();
  // Fills the first book, whose page then stands in the way of the gifts. 12 and 13 wait behind it
  // and are shown together, under the title for several. 14 comes while that window is open and
  // gets one of its own, with the title for a single card.
  for (int id = 1; id <= 9; ++id) data.UpdateData({true, id}, "test", 1);
  CollectCardsMgr::Instance().OpenAllPack();
  give(12);
  give(13);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  Click("NormalBtn");
  Wait(5);
  ASSERT_TRUE(isTold(kSeveralText));
  give(14);
  Click("BackBtn");
  Wait(4);
  EXPECT_TRUE(isTold(kOneText));
}

TEST_F(CardTradeTest, AWishThatHasComeTrueOtherwiseIsTakenBack) {
  trade.AskTeam(7);
  Settle();
  const char* wishes = "select 1 from chat where kind='help' and clan_id='T1'";
  EXPECT_EQ(server.Rows(wishes).size(), 1u);
  server.Rows("insert into cards(gift, uid, giver, card, time) values('a', 'P1', 'P2', 7, 1)");
  // The gift and the player's own wish for the same card meet here: once the card is in the album,
  // the wish must vanish from the team's chat.
  Connect();
  EXPECT_EQ(data.GetCardNumber(7), 1);
  EXPECT_EQ(server.Rows(wishes).size(), 0u);
}

TEST_F(CardTradeTest, TheTeamIsAskedOnceADay) {
  const int missing = 12;
  trade.AskTeam(missing);
  Settle();
  // A day has 86400 seconds; the rest is leeway for the time that the test itself takes.
  EXPECT_GT(data.GetRequestCardCoolDown(), 86000);
  trade.AskTeam(missing + 1);
  Settle();
  EXPECT_EQ(server.Rows("select count(*) n from chat where uid='P1' and kind='help'")[0]["n"].AsInt(), 1);
  // Clears what the client remembers, so the question does reach the server this time. The server
  // refuses it, the player is told so, and the client takes over the waiting time again.
  data.nextRequestCardTime = 0;  // a new season begins
  trade.AskTeam(missing + 1);
  EXPECT_TRUE(Comes([] { return TextOf("CommonText_txt_simple") == config::GameTable::GetStr(22258); }));
  EXPECT_GT(data.GetRequestCardCoolDown(), 86000) << "the server still remembers";
}

}  // namespace
