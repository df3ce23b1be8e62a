// A team is founded on its page: by a tap, and whatever the server makes of it. Its chat shows what matters last.
#include "app/AppEvents.h"
#include "config/GameTable.h"
#include "core/GameServices.h"
#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "engine/loop/Stall.h"
#include "events/teamgoal/TeamGVEActivityManager.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "social/boards/UICtrlTabLeaderBoard.h"
#include "social/friends/FriendMgr.h"
#include "social/friends/UICtrlFriendsSearch.h"
#include "social/teams/chat/ChatItem.h"
#include "social/teams/chat/UICtrlTeamChatTabMenu.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/UICtrlCreateTeam.h"
#include "social/teams/page/UICtrlTeam.h"
#include "social/teams/page/UICtrlTeamChooseName.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "support/MissingPictures.h"
#include "support/ReportsOf.h"
#include "support/TeamEvents.h"

namespace {

using social::M3UnionInfo;

// Each test starts with the page for a new team open, the player in no team, 5000 gems in hand and
// "Bears" typed as the name. What is left to a test is the tap on Create, and what the server does
// with it.
struct TeamPageTest : tests::TeamEvents {
  TeamPageTest() {
    Begin(core::DateTime(2026, 3, 10, 12));
    JoinTeam("");
    user().Gems = 5000;
    social::UICtrlCreateTeam::OpenUI();
    Wait(1);
    // The field is tapped before the text is fed, because the text comes as a window event that
    // names no field: it goes to whichever has the focus.
    Click("TeamName_input");
    engine::Input::Feed({.kind = engine::WindowEvent::Kind::Text, .text = "Bears"});
    Step(2);
  }
  // Taps and gives the page a moment, but doesn't wait for the server's answer. A test that needs
  // the outcome adds Settle() or Comes().
  static void Found() {
    Click("Create_btn");
    Wait(1);
  }
};

TEST_F(TeamPageTest, ATapFoundsATeamOnceTheServerAgrees) {
  // Next() prepares the outcome of the coming request with this number, here the founding. It is
  // used up by the first tap, so the second one goes through.
  server.Next("10005", "fail");
  Found();
  Settle();
  EXPECT_FALSE(M3UnionInfo::Instance().HasUnion());
  EXPECT_EQ(user().Gems, 5000);

  Found();
  ASSERT_TRUE(Comes([] { return M3UnionInfo::Instance().HasUnion(); }));
  EXPECT_EQ(M3UnionInfo::Instance().team->clan_name, "Bears");
  // No icon was chosen in this test, so "1" is what the page sends by itself.
  EXPECT_EQ(server.Rows("select name, icon from teams where name='Bears'")[0]["icon"].AsString(), "1");
  // A team costs 2000: 5000 before, 3000 after. The refused attempt above has taken nothing.
  EXPECT_EQ(user().Gems, 3000);
}

TEST_F(TeamPageTest, WithoutAConnectionNothingIsPaidAndItCanBeTriedAgain) {
  // This ends the connection, not the test. The game connects again by itself while time passes,
  // which the second half waits for.
  net::GameServer::Instance().OnAppQuit();
  Found();
  EXPECT_FALSE(M3UnionInfo::Instance().HasUnion());
  EXPECT_EQ(user().Gems, 5000);

  // Without this wait the second tap could meet the same missing connection as the first and prove
  // nothing.
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  Found();
  EXPECT_TRUE(Comes([] { return M3UnionInfo::Instance().HasUnion(); }));
}

TEST_F(TeamPageTest, WhoHasToChooseANameFirstGoesOnWithoutAnotherTap) {
  // It has to exist before the first tap, since it collects the reports made from here on.
  tests::ReportsOf taps("Team_Create_Button_Click");
  // An empty name is what puts the question for a name between the tap on Create and the founding.
  user().PlayerName = "";
  Found();
  Click("ContinueBtn_btn");  // the game proposes a name, which he doesn't want
  Click("InputName_input");
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::Text, .text = "Gwendolyn"});
  Step(2);
  Click("ContinueBtn_btn");
  // Create isn't tapped a second time. The founding that was held up has to go on by itself once
  // the name is accepted.
  EXPECT_TRUE(Comes([] { return M3UnionInfo::Instance().HasUnion(); }));
  // Exactly what was typed: nothing of the proposed name may be left in the field in front of it
  // or behind it.
  EXPECT_EQ(user().PlayerName.Get(), "Gwendolyn");
  EXPECT_EQ(taps.told.size(), 1u);
}

// Unlike the other fixtures for teams it starts nothing itself, so each test calls Begin() before
// it opens a page and chooses its own state.
struct TeamInvitationTest : tests::TeamEvents {};

TEST_F(TeamInvitationTest, OffersTeamsThatATapJoins) {
  Begin(core::DateTime(2026, 3, 10, 12));
  JoinTeam("");
  // The page is held as a home::TabPage because the jump to a tab is made through that base class.
  home::TabPage& page = *social::UICtrlTeam::OpenUI();
  page.OnJump2Page();
  ASSERT_TRUE(Comes([] { return IsShown("OfferedTeams"); }));
  Wait(1);
  Click("JoinBtn");
  EXPECT_TRUE(Comes([] { return M3UnionInfo::Instance().HasUnion(); }));
}

TEST_F(TeamInvitationTest, AShieldStandsInForItsFriendsUntilTheirPicturesAreThere) {
  Begin(core::DateTime(2026, 3, 10, 12));
  JoinTeam("");
  user().MaxLevel = 1;
  // The pictures have to be missing before the page opens. If it found them at once, there would
  // be no shield to see.
  tests::MissingPictures pictures{{"teams"}};
  social::UICtrlTeam::OpenUI();
  Step();
  EXPECT_TRUE(IsShown("Shield"));
  EXPECT_FALSE(IsShown("Panda"));

  // First the pictures become available, then the connection is announced. The other way round,
  // the page would look for them again while they still couldn't come.
  pictures.canCome = true;
  core::EventDispatcher::Notify(app::event::OnConnectivityChanged, true);
  Step();
  EXPECT_FALSE(IsShown("Shield"));
  EXPECT_TRUE(IsShown("Panda"));
}

TEST_F(TeamInvitationTest, TeamsToJoinAreLookedForAgainWithTheConnection) {
  Begin(core::DateTime(2026, 3, 10, 12));
  JoinTeam("");
  user().TeamIsGuide = 2;
  // The first request for teams ends together with the connection. The test doesn't ask again, so
  // a JoinBtn can appear only if the page repeats the request by itself.
  server.Next("10008", "cut");
  social::UICtrlTeam::OpenUI();
  EXPECT_TRUE(Comes([] { return IsShown("JoinBtn"); }));
  // A lost answer must not be taken for an empty one: "nothing found" would be wrong here.
  EXPECT_FALSE(IsShown("Nothing_txt"));
}

TEST_F(TeamInvitationTest, WhomATeamRefusesSeesWhichTakeHimNow) {
  Begin(core::DateTime(2026, 3, 10, 12));
  JoinTeam("");
  user().TeamIsGuide = 2;
  social::UICtrlTeam::OpenUI();
  ASSERT_TRUE(Comes([] { return IsShown("JoinBtn"); }));
  Wait(1);
  // The change is made behind the page's back, after its list has come. The page still offers
  // teams that the server will now refuse.
  server.Rows("update teams set num=0");  // all are full by now
  // The page has already asked for teams once with 10008. Forgetting that makes the count below
  // begin with the tap.
  server.Forget();
  Click("JoinBtn");
  EXPECT_TRUE(Comes([&] { return server.Asked("10008") == 1; }));
}

TEST_F(TeamInvitationTest, ATeamThatWasClosedIsOpenToTheNextTap) {
  Begin(core::DateTime(2026, 3, 10, 12));
  JoinTeam("");
  // The team must be closed before the search, so that the page learns of it in this state.
  server.Rows("update teams set open=2 where name='Foxes'");
  const auto* page = social::UICtrlTeamSearchTeamTabMenu::OpenUI({.isSearch = true});
  Wait(1);
  // The text is put straight into the field, without a tap or typing, as SearchBtn reads the field
  // when it is tapped.
  page->View()->Search_input->text = "Foxes";
  Click("SearchBtn");
  Settle();
  // This has to come after Settle(): had the search not been answered yet, the page might list the
  // team as open, and the first tap would join it.
  server.Rows("update teams set open=1");  // its leader has heard that nobody can come in
  // The tap goes by what the list knew, a closed team, so nobody is in a team afterwards. It does
  // bring the page up to date, and the same button joins at the second tap.
  Click("JoinBtn");
  Settle();
  EXPECT_FALSE(M3UnionInfo::Instance().HasUnion()) << "it wasn't the closed one";
  Click("JoinBtn");
  EXPECT_TRUE(Comes([] { return M3UnionInfo::Instance().HasUnion(); }));
}

// Both windows are closed by a button of the same name, so the first has to be gone before the
// second opens. UICtrl() gives null once a window is closed.
TEST_F(TeamInvitationTest, WhoWantsNoTeamClosesWhatAsksHim) {
  Begin(core::DateTime(2026, 3, 10, 12));
  social::UICtrlTeamUnlock::OpenUI();
  Wait(1);
  Click("CloseBtn_btn");
  Wait(1);
  EXPECT_EQ(social::UICtrlTeamUnlock::UICtrl(), nullptr);
  social::UICtrlTeamChooseName::OpenUI();
  Wait(1);
  Click("CloseBtn_btn");
  Wait(1);
  EXPECT_EQ(social::UICtrlTeamChooseName::UICtrl(), nullptr);
}

// He was elsewhere as it broke.
TEST_F(TeamInvitationTest, WithoutAConnectionThePageSaysSoAtOnceAndTries) {
  Begin(core::DateTime(2026, 3, 10, 12));
  net::GameServer::Instance().OnAppQuit();
  // Time passes before the page is opened, so the page can't have heard the connection break. It
  // has to look at the state it finds.
  engine::PassAsleep(8);
  social::UICtrlTeam::OpenUI();
  Step(2);
  ASSERT_TRUE(IsShown("ConnectLost_obj"));
  // Until he taps, the page says that the connection is lost, but not that it is being tried.
  EXPECT_FALSE(IsShown("Trying"));
  Click("RetryBtn");
  EXPECT_TRUE(IsShown("Trying"));
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  Step(2);
  EXPECT_FALSE(IsShown("ConnectLost_obj"));
}

// ---------------------------------------------------------------- its chat

struct TeamChatTest : tests::TeamEvents {
  // The player starts as a member of T1, the team that Tell() writes to. A test that needs him
  // elsewhere calls JoinTeam() itself.
  TeamChatTest() { Begin(core::DateTime(2026, 3, 10, 12)); }
  // Opens the chat and brings it into view, but doesn't enter it. Tests call Enter() and Leave()
  // themselves, as messages are arranged and reports are made by visits.
  static social::UICtrlTeamChatTabMenu* OpenChat() {
    auto* page = social::UICtrlTeamChatTabMenu::OpenUI();
    // An EXPECT, as googletest's ASSERT macros return without a value and so can't stand in a
    // function that returns a page.
    EXPECT_EQ(page->View()->ScrollView->ItemDataCount(), 0) << "nobody looks yet";
    page->SetInView(true);
    return page;
  }
  // Writes a message into the server's table, dated back by the given seconds and valid for 9000
  // more. The game doesn't know of it until it refreshes the chat. The kind and the JSON go into
  // the SQL between single quotes, so they must not contain one.
  void Tell(const char* uid, int secondsAgo, const char* kind, const char* more) {
    const int64_t now = social::TeamNow();
    server.Rows(
        engine::Format("insert into chat(clan_id, uid, time, kind, until, more) "
                       "values('T1', '{}', {}, '{}', {}, '{}')",
                       uid, now - secondsAgo, kind, now + 9000, more));
  }
};

TEST_F(TeamChatTest, AGiftComesLastAndWhoHasLeftIsLeftOut) {
  Tell("P2", 90, "share", R"({"share_type": 1})");
  Tell("P3", 60, "clan_msg", R"({"content": "I go to the Foxes"})");
  Tell("P2", 30, "clan_msg", R"({"content": "Good luck!"})");
  social::TeamChat::Instance().Refresh();
  Settle();
  // The messages are there before he enters, so he has read none of them and the gift may still be
  // moved to the end.
  OpenChat()->Enter();
  Step(2);
  std::string shown;
  for (const social::M3ChatInfo& message : social::ChatKinds::Shown) shown += message.message_type + " ";
  // Shown begins with the newest place, the lower end of the chat. By time alone it would be P2's
  // words, P3's words, the gift. P3 is no member of T1, so his message is dropped, and the gift
  // moves to the front although it is the oldest.
  EXPECT_EQ(shown, "share clan_msg ") << "the newest first";
}

// He looks at the chat already as they come.
TEST_F(TeamChatTest, AGiftThatWaitsInANewTeamComesLast) {
  JoinTeam("");
  Tell("P2", 90, "share", R"({"share_type": 1})");
  Tell("P2", 30, "clan_msg", R"({"content": "Good luck!"})");
  // He enters while he has no team, so the chat is empty. Both messages arrive with the change to
  // T1, without another visit.
  OpenChat()->Enter();
  JoinTeam("T1");
  ASSERT_TRUE(Comes([] { return social::ChatKinds::Shown.size() == 2; }));
  // The gift is 90 seconds old and the message 30, so by age it would have index 1.
  EXPECT_TRUE(social::ChatKinds::Shown[0].IsGift());
}

TEST_F(TeamChatTest, WhatHeHasReadKeepsItsPlace) {
  auto* page = OpenChat();
  // Here he looks on while both messages come, so they count as read in the order of their times.
  // The gift, 30 seconds older, stays at index 1.
  page->Enter();
  Tell("P2", 60, "share", R"({"share_type": 1})");
  Tell("P2", 30, "clan_msg", R"({"content": "For you"})");
  social::TeamChat::Instance().Refresh();
  Settle();
  // Each pass checks first and leaves afterwards: pass 0 sees how the messages came, pass 1 that
  // coming back hasn't moved the gift.
  for (int visit = 0; visit < 2; ++visit) {
    ASSERT_EQ(social::ChatKinds::Shown.size(), 2u);
    EXPECT_TRUE(social::ChatKinds::Shown[1].IsGift()) << visit;
    page->Leave();
    page->Enter();
  }
}

TEST_F(TeamChatTest, OnlyHisOwnNameSpeaksToHim) {
  // A name counts where no further letter touches it. "Maximum, not Max" shows that the search
  // goes on after a part of a longer word, and "Maxé" that letters beyond ASCII are letters too.
  // Chinese is written without spaces, so there the neighbours don't matter.
  const struct {
    const char *name, *text;
    bool isToHim;
  } cases[] = {
      {"Max", "Max, your turn", true},    {"Max", "Thanks Max!", true}, {"Max", "Maximum, not Max", true},
      {"Max", "Maximum", false},          {"Max", "The Climax", false}, {"Max", "Maxé", false},
      {"ماكس", "أين أنت يا ماكس؟", true}, {"मैक्स", "शाबाश मैक्स।", true},  {"小明", "谢谢小明的帮助", true},
  };
  for (const auto& [name, text, isToHim] : cases) {
    // The message is compared with the player's present name, so this has to be set before
    // IsToPlayer() is called.
    user().PlayerName = name;
    social::M3ChatInfo message;
    message.message_type = social::M3MessageType::Clan_Msg;
    message.content = text;
    EXPECT_EQ(message.IsToPlayer(), isToHim) << text;
  }
}

TEST_F(TeamChatTest, AGiftCanBeTakenWhenItsGiverHasLeft) {
  // P3 isn't in T1. His words would be left out, as in the test of gifts above, but his gift is
  // shown and can be claimed.
  Tell("P3", 60, "share", R"({"share_type": 1})");
  social::TeamChat::Instance().Refresh();
  Settle();
  OpenChat()->Enter();
  Wait(1);
  const int coins = user().Gems;
  Click("ClaimBtn_btn");
  // A gift of share_type 1 is worth 50.
  EXPECT_TRUE(Comes([coins] { return user().Gems == coins + 50; }));
}

TEST_F(TeamChatTest, WhatHeSeesThereIsReportedOnceAVisit) {
  Tell(
      "P2", 60, "rich_message",
      R"({"content": "", "payload": {"name": "clan.milestone.streak_complete", "params": {"streak_num": 20}}})");
  social::TeamChat::Instance().Refresh();
  Settle();
  // Collects from before the chat is opened, so that a report made too early, when the page is
  // merely in view, would be noticed.
  tests::ReportsOf seen("Team_Milestone_Banner_Show");
  auto* page = OpenChat();
  Step(2);
  EXPECT_EQ(seen.told.size(), 0u) << "he is elsewhere";
  for (size_t visit = 1; visit < 3; ++visit) {
    page->Enter();
    // The chat is announced anew while he looks at it. That draws the same banner again, and must
    // not count as another time he has seen it.
    social::TeamChat::Tell();
    Step(2);
    page->Leave();
    EXPECT_EQ(seen.told.size(), visit);
  }
}

TEST_F(TeamChatTest, AnEventsBannerIsReportedOnceARoundWhenHeSeesIt) {
  // The banner belongs to the event, so the player has to have joined it before the chat opens.
  ASSERT_TRUE(Comes([] { return events::TeamGoal().IsJoined(); }));
  const tests::ReportsOf seen("TeamTreasure_TeamBanner_Show");
  auto* page = OpenChat();
  Step(2);
  EXPECT_EQ(seen.told.size(), 0u);
  // Two visits, one report: unlike a milestone's banner, this one counts by the event's round and
  // not by the visit.
  for (int visit = 0; visit < 2; ++visit) page->Enter(), page->Leave();
  EXPECT_EQ(seen.told.size(), 1u);
}

TEST_F(TeamChatTest, WhoReadsFurtherUpGoesOnReadingWhileOthersTalk) {
  // Thirty messages a minute apart, the oldest written first. They are more than fit on the
  // screen, so there is something to scroll.
  for (int i = 30; i > 0; --i) Tell("P2", i * 60, "clan_msg", R"({"content": "Good luck!"})");
  social::TeamChat::Instance().Refresh();
  Settle();
  auto* page = OpenChat();
  page->Enter();
  ui::GUIInfiniteScrollView& list = *page->View()->ScrollView;
  list.JumpToIndex(15);
  Step(2);
  // Gives the height at which a row stands, or 0 if it has no cell at the moment. That is why the
  // first reading must not be 0: two missing cells would seem to be in the same place.
  const auto placeOf = [&](int index) {
    const auto* cell = list.GetItemByDataIndex(index);
    return cell ? cell->Rect()->GetNode().Position().y : 0;
  };
  const float place = placeOf(15);
  ASSERT_NE(place, 0);
  Tell("P2", 1, "clan_msg", R"({"content": "One more?"})");
  social::TeamChat::Instance().Refresh();
  ASSERT_TRUE(Comes([] { return social::ChatKinds::Shown.size() == 31; }));
  Step(2);
  // The new message takes index 0 and moves each other one up by one. What he was reading is now
  // 16 instead of 15, and has to stand where it stood.
  EXPECT_NEAR(placeOf(16), place, 1);
}

TEST_F(TeamChatTest, WhoHelpsQuicklySeesWhomHeHasHelpedBeforeNewMessagesMoveThem) {
  Tell("P2", 60, "help", R"({"request_type": 1, "max_num": 5})");
  social::TeamChat::Instance().Refresh();
  Settle();
  auto* page = OpenChat();
  page->Enter();
  Wait(1);
  // A reference, so each check below reads the list as it is by then.
  const auto& shown = social::ChatKinds::Shown;
  ASSERT_EQ(shown.size(), 1u);
  auto& chat = social::M3UnChatInfo::Instance();
  // A touch on the list holds new messages back for a while, so that nothing moves under his
  // finger. What changes in a message already shown isn't held back.
  page->View()->ScrollView->GetNode().Get<engine::ScrollRect>()->Touched.Notify("touch");
  chat.FindRequest(shown[0].request_id)->AddHelper(social::OwnUserId());
  social::M3ChatInfo& message = chat.list->emplace_back();
  // The message is put into the game's list without the server. Its sender is P2, a member of the
  // team, as words of others wouldn't be shown.
  message.message_type = social::M3MessageType::Clan_Msg;
  message.message_id = message.content = "new";
  message.user_id = "P2";
  social::TeamChat::Tell();
  EXPECT_TRUE(shown[0].IsHelpedBy(social::OwnUserId()));
  // Just after the announcement the help is visible and the new message still waits. It follows
  // later without another announcement.
  EXPECT_EQ(shown.size(), 1u);
  EXPECT_TRUE(Comes([&] { return shown.size() == 2; }));
}

TEST_F(TeamChatTest, ItsMessagesWaitUntilThePageComesIntoView) {
  Tell("P2", 60, "clan_msg", R"({"content": "Good luck!"})");
  social::TeamChat::Instance().Refresh();
  Settle();
  // The list of shown messages belongs to no page and outlives them, so it is emptied to tell what
  // this page puts in.
  social::ChatKinds::Shown.clear();
  home::TabPage& page = *social::UICtrlTeam::OpenUI();  // as home is made
  Step(2);
  EXPECT_EQ(social::ChatKinds::Shown.size(), 0u);
  page.PureHide();
  // Hiding and showing brings the page into view. The message was known to the game long before,
  // and appears within this call, without another step.
  page.PureShow();
  EXPECT_EQ(social::ChatKinds::Shown.size(), 1u);
}

TEST_F(TeamChatTest, NewMessagesLetHimTapWhatHeSees) {
  Tell("P2", 60, "clan_msg", R"({"content": "Good luck!"})");
  social::TeamChat::Instance().Refresh();
  Settle();
  auto* page = OpenChat();
  page->Enter();
  Wait(1);
  page->View()->ScrollView->GetNode().Get<engine::ScrollRect>()->Touched.Notify("Touched");
  Tell("P2", 1, "clan_msg", R"({"content": "One more?"})");
  social::TeamChat::Instance().Refresh();
  Settle();
  // The game has the second message by now, as everything is settled. It is the touch that keeps
  // it from being shown.
  EXPECT_EQ(social::ChatKinds::Shown.size(), 1u);
  EXPECT_TRUE(Comes([] { return social::ChatKinds::Shown.size() == 2; }));
}

// As when the album's season ends while a wish for a card lies further up.
TEST_F(TeamChatTest, AMessageThatNobodyShowsAnyMoreLeavesTheList) {
  // An hour old, so it lies above the thirty others, of which the oldest is half an hour old.
  Tell(
      "P2", 3600, "rich_message",
      R"({"content": "", "payload": {"name": "clan.milestone.streak_complete", "params": {"streak_num": 20}}})");
  for (int i = 30; i > 0; --i) Tell("P2", i * 60, "clan_msg", R"({"content": "Good luck!"})");
  social::TeamChat::Instance().Refresh();
  Settle();
  auto* page = OpenChat();
  page->Enter();
  ASSERT_EQ(social::ChatKinds::Shown.size(), 31u);
  // From now on nobody draws the banner, but it still has its place in the list of 31.
  social::M3UnChatInfo::Instance().chat_only_mode = true;
  // Index 30 is the oldest of the 31, the banner. The list has to be asked for that very row to
  // find that there is nothing to show.
  page->View()->ScrollView->JumpToIndex(30);
  Wait(2);
  EXPECT_EQ(social::ChatKinds::Shown.size(), 30u);
}

// ---------------------------------------------------------------- its card

struct TeamCardTest : TeamChatTest {
  // Makes the player leader in the game's memory. The server's table isn't touched by this.
  TeamCardTest() { M3UnionInfo::Instance().SetJob(int(social::TeamJob::Leader)); }
  static const std::string& Intro() { return M3UnionInfo::Instance().team->intro; }
};

TEST_F(TeamCardTest, WhatALeaderWritesStaysUntilTheServerHasIt) {
  // 1-job turns 0 into 1 and 1 into 0, so a single statement exchanges the two roles within T1, on
  // the server's side as well.
  server.Rows("update members set job=1-job where clan_id='T1'");
  server.Next("10006", "fail");
  social::UICtrlTeamEdit::OpenUI();
  Wait(1);
  auto* card = social::UICtrlTeamEdit::UICtrl();
  card->View()->Form->Description_input->text = "We like nuts";
  Click("Save_btn");
  ASSERT_TRUE(Comes([this] { return server.Asked("10006") == 1; }));
  Settle();
  Wait(3);  // until it is no longer said
  ASSERT_TRUE(IsShown("Save_btn"));
  // The card has stayed open with the text in it, so that he can simply save again. The first
  // answer was a refusal and must not clear or close it.
  EXPECT_EQ(card->View()->Form->Intro(), "We like nuts");
  Click("Save_btn");
  EXPECT_TRUE(Comes([] { return Intro() == "We like nuts"; }));
  Wait(1);
  EXPECT_FALSE(social::UICtrlTeamEdit::UICtrl());
}

TEST_F(TeamCardTest, HasTheScoreOfNow) {
  constexpr int kWon = 900;
  // If the score were that high already, the check at the end would pass without anything being
  // loaded.
  ASSERT_LT(M3UnionInfo::Instance().team->score, kWon);
  server.Rows("update players set level=900 where uid='P2'");
  // Time goes by after the change, so the score that the game remembers is an old one and opening
  // the card has to fetch it anew.
  engine::PassAsleep(301);
  social::UICtrlLeaderboardTeamInfo::OpenUI({.clanId = "T1"});
  EXPECT_TRUE(Comes([] { return M3UnionInfo::Instance().team->score >= kWon; }));
}

// ---------------------------------------------------------------- lists that somebody works through

struct FriendRequestsTest : tests::TeamEvents, core::WithoutGame {
  // The fixture itself serves as the game's services and says that the phone is online. It has to
  // be withdrawn in the destructor, or later tests would ask an object that is gone.
  FriendRequestsTest() { SetCurrent(this); }
  ~FriendRequestsTest() override { SetCurrent(nullptr); }
  bool IsNetworkState() override { return true; }
};

TEST_F(FriendRequestsTest, WhoAnswersOneStaysWhereHeIs) {
  // Counts from 1 to 20 within SQL and makes the players F1 to F20. All is written before the
  // login, which then brings the whole list.
  server.Rows(
      "with recursive n(i) as (select 1 union all select i + 1 from n where i < 20) "
      "insert into players(uid, name, level) select 'F' || i, 'Friend ' || i, 30 from n");
  // Each request is a second later than the one before, so their order is definite.
  server.Rows(
      "with recursive n(i) as (select 1 union all select i + 1 from n where i < 20) "
      "insert into friend_requests select 'F' || i, 'P1', now() + i, 1 from n");
  Begin(core::DateTime(2026, 3, 10, 12));
  social::Friends().OnLogin();
  ASSERT_TRUE(Comes([] { return social::Friends().GetAddRequestList().size() == 20; }));
  ui::GUIInfiniteScrollView& list = *social::UICtrlFriendsSearch::OpenUI()->View()->Scroll_slider;
  Step(2);
  list.JumpToIndex(list.ItemDataCount() - 1);
  const float end = list.CurPos();
  // The list must be well below its top. With an end above 500, the limit at the bottom is above
  // 200, which a list that has jumped back to 0 can't reach.
  ASSERT_GT(end, 500);
  // A copy of the id, as the entry is taken out of the list by the answer.
  const std::string tenth = social::Friends().GetAddRequestList()[9].user_id;
  ASSERT_TRUE(social::Friends().SendRequestReplyAddFriend(tenth, true));
  ASSERT_TRUE(Comes([] { return social::Friends().GetAddRequestList().size() == 19; }));
  Settle();
  EXPECT_GT(list.CurPos(), end - 300) << "a row less";
}

TEST_F(FriendRequestsTest, ARefusalIsTheLastWord) {
  server.Rows("insert into players(uid, name, level) values('F1', 'Eve', 30), ('F2', 'Max', 30)");
  server.Rows("insert into friend_requests values('F1', 'P1', now(), 1)");
  // F1 already has a hundred friends, so the server refuses one more although he has asked
  // himself.
  server.Rows(
      "with recursive n(i) as (select 1 union all select i + 1 from n where i < 100) "
      "insert into friends select 'F1', 'X' || i from n");
  Begin(core::DateTime(2026, 3, 10, 12));
  social::Friends().OnLogin();
  ASSERT_TRUE(Comes([] { return social::Friends().GetAddRequestList().size() == 1; }));
  // Waits until the short message on the screen reads as the text of this number. One label shows
  // all of them in turn, so they have to be looked for in the order in which they are said.
  const auto isTold = [](int text) {
    return Comes([text] { return TextOf("CommonText_txt_simple") == config::GameTable::GetStr(text); });
  };
  constexpr int kOnItsWay = 21830, kTheirsIsFull = 917515;
  // Four requests in a row fail. First he is told that his request is on its way, and when
  // repeating doesn't help, to try again.
  server.Next("10080", "fail", {{"times", 4}});
  ASSERT_TRUE(social::Friends().SendRequestAddFriend("F2", social::FriendMgr::AddBySearch));
  EXPECT_TRUE(isTold(kOnItsWay));
  EXPECT_TRUE(isTold(social::kTryAgainText));
  ASSERT_TRUE(social::Friends().SendRequestReplyAddFriend("F1", true));
  EXPECT_TRUE(isTold(kTheirsIsFull));
}

TEST_F(FriendRequestsTest, WhoWasFoundStandsAboveThoseWhoAsk) {
  server.Rows("insert into players(uid, name, level) values('FOUNDBYHISID1', 'Dot', 30), ('F1', 'Eve', 30)");
  server.Rows("insert into friend_requests values('F1', 'P1', now(), 1)");
  Begin(core::DateTime(2026, 3, 10, 12));
  social::Friends().OnLogin();
  ASSERT_TRUE(Comes([] { return social::Friends().GetAddRequestList().size() == 1; }));
  auto* page = social::UICtrlFriendsSearch::OpenUI();
  Wait(1);
  const ui::GUIInfiniteScrollView& list = *page->View()->Scroll_slider;
  // Tells whether row 1 is somebody who asks, by his Agree button. The cast gives null if the row
  // has no cell or one of another kind, and then the answer is no.
  const auto isFirstAsking = [&list] {
    const auto* first = dynamic_cast<social::UICtrlLeaderBoardFriend*>(list.GetItemByDataIndex(1));
    return first && first->View()->AgreeFriend_btn->GetNode().IsActive();
  };
  ASSERT_TRUE(isFirstAsking());
  // In small letters, though the id is written in capitals: the search has to find him all the
  // same.
  page->View()->Search_input->text = "foundbyhisid1";
  Click("SearchBtn");
  ASSERT_TRUE(Comes([&] { return !isFirstAsking(); }));
  EXPECT_TRUE(IsShown("AgreeFriend_btn")) << "below him";
  // Leaving the page drops the player who was found, so those who ask move up to row 1 again.
  page->Leave();
  EXPECT_TRUE(isFirstAsking());
}

// The connection breaks between the team's details and its members.
TEST_F(TeamInvitationTest, ATeamsMembersComeWithTheConnection) {
  Begin(core::DateTime(2026, 3, 10, 12));
  // Nothing in this test asks a second time. The one member of T2 appears only if the page repeats
  // the broken request once the connection is back.
  server.Next("10009", "cut");
  const auto* page = social::UICtrlLeaderboardTeamInfo::OpenUI({.clanId = "T2"});
  EXPECT_TRUE(Comes([page] { return page->View()->Scroll_slider->ItemDataCount() == 1; }));
  EXPECT_FALSE(IsShown("Buffering_obj"));
}

TEST_F(FriendRequestsTest, TheirListKnowsWhatAFriendHasWonMeanwhile) {
  constexpr int kPlayers = 0, kFriends = 2;
  // A friendship is two rows, one for each direction.
  server.Rows("insert into friends values('P1', 'P2'), ('P2', 'P1')");
  Begin(core::DateTime(2026, 3, 10, 12));
  social::Friends().OnLogin();
  ASSERT_TRUE(Comes([] { return social::Friends().IsFriend("P2"); }));
  // Reads the level from the list that the game keeps. P2 has to be in it, which the check of
  // IsFriend() above makes sure of.
  const auto level = [] {
    const auto& all = social::Friends().GetFriendList();
    return std::ranges::find(all, "P2", &social::PlayerLeaderboardCellData::user_id)->main_level;
  };
  auto& page = *social::UICtrlTabLeaderBoard::OpenUI();
  static_cast<home::TabPage&>(page).OnJump2Page();
  auto& tabs = *page.View()->TabGroupCtrl;
  // Goes to another tab and back, so that the friends' tab is really entered, even if it was the
  // last one open.
  const auto look = [&] { tabs.SwitchTab(kPlayers), tabs.SwitchTab(kFriends); };
  const int before = level();
  server.Rows("update players set level=level+1 where uid='P2'");
  server.Forget();
  look();
  Settle();
  EXPECT_EQ(server.Asked("10083"), 0) << "a moment ago";
  // The same look as before, but now the list is old enough to be fetched again.
  engine::PassAsleep(360);
  look();
  EXPECT_TRUE(Comes([&] { return level() == before + 1; }));
}

}  // namespace
