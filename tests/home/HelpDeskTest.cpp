// Help: articles are read whatever they hold, and letters go and come whatever the server does.
#include "home/help/HelpDesk.h"

#include <random>
#include <thread>

#include "analytics/campaign/AppsFlyerBridge.h"
#include "app/DesktopShortcutManager.h"
#include "app/device/Platform.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "home/help/HelpArticleReader.h"
#include "home/help/UICtrlUserFeedback.h"
#include "net/QNRequestHelper.h"
#include "support/Comes.h"
#include "support/Player.h"
#include "support/Server.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace home;
using tests::Comes;

// ---------------------------------------------------------------- articles

std::string Read(std::string_view html) {
  // Writes the pieces as one line that is easy to compare. The letter is picked by the number of
  // the kind, so the string must keep the order of the enum: a text "b" becomes "T:b|".
  std::string read;
  for (const ArticlePiece& piece : ReadArticle(html))
    read += std::string(1, "HTIP"[int(piece.kind)]) + ":" + piece.text + "|";
  return read;
}

// Tags left open must still end where the next one begins, and an unclosed comment swallows the
// rest. A "<" that belongs to the text is followed by an empty pair of tags, so the label can't
// take "<b>" from the text for markup. An entity that isn't known stays as it was written, and a
// link that may not be opened leaves only its words.
TEST(HelpArticleTest, ReadsWhatAnArticleNeeds) {
  const struct {
    const char *html, *read;
  } cases[] = {
      {"", ""},
      {"<h1>Lives</h1><p>You have\n  <b>five</b>.</p>", "H:Lives|T:You have <b>five</b>.|"},
      {"<em>so</em> <STRONG class='x'>loud</STRONG>", "T:<i>so</i> <b>loud</b>|"},
      {"<ol><li>one<li>two</ol><ul><li>three</ul>", "I:1. one|I:2. two|I:• three|"},
      {"<ul><li><img src='https://x.org/a.png'></li></ul><p>b", "P:https://x.org/a.png|T:b|"},
      {"Fish &amp; chips &#8364;5 &#x1F41F; &lt;b&gt; &nothing;",
       "T:Fish & chips €5 🐟 <<i></i>b> &nothing;|"},
      {"a<img src='https://x.org/a.png'>b", "T:a|P:https://x.org/a.png|T:b|"},
      {"<a href=\"https://x.org/?a=1&amp;b=2\">here</a>",
       "T:<link=\"https://x.org/?a=1&b=2\"><color=#1C7FD6>here</color></link>|"},
      {"<a href='javascript:alert(1)'>here</a><script>bad()</script><!-- <p>no -->", "T:here|"},
      {"3 < 4 <table><tr><td>cell", "T:3 <<i></i> 4|T:cell|"},
  };
  for (const auto& [html, read] : cases) EXPECT_EQ(Read(html), read) << html;
}

// An address comes back unchanged or as an empty string. Plain http is accepted for the local
// machine alone, and its number has to be the whole host: two of the refused ones merely begin
// with it, once as part of a longer name and once as a user before the @. Quotes and brackets are
// refused because the address is written into a tag of the label.
TEST(HelpArticleTest, OpensOnlyAddressesThatAreSafe) {
  EXPECT_EQ(HelpDesk::AddressOf("https://x.org/help"), "https://x.org/help");
  EXPECT_EQ(HelpDesk::AddressOf("http://127.0.0.1:7070/help/terms"), "http://127.0.0.1:7070/help/terms");
  for (const char* address :
       {"", "http://x.org", "http://127.0.0.1.x.org/", "http://127.0.0.1:80@x.org/", "market://x",
        "https://x.org/\"><b>", "file:///etc/passwd", "javascript:alert(1)"})
    EXPECT_EQ(HelpDesk::AddressOf(address), "") << address;
}

TEST(HelpArticleTest, ReadsAThousandBrokenOnesWithoutHarm) {
  constexpr const char* kParts[] = {
      "<p>",           "</p>",           "<ul>",      "<li>",   "</ul>",     "<ol",
      "<b>",           "</i>",           "<a href=",  "'",      ">",         "<",
      "&#x",           "&amp",           ";",         "words ", "<img src=", "\"",
      "<!--",          "<script",        "</script>", "<h2>",   "\xF0\x9F",  "/",
      "https://x.org", "&#99999999999;", "=",         "<<<"};
  // The seed is fixed, and the standard lays down which numbers this generator gives. With a plain
  // remainder instead of a distribution, each run therefore reads the same thousand articles, and
  // a failure can be repeated.
  std::mt19937 random{7};
  for (int i = 0; i < 1000; ++i) {
    std::string html;
    // Up to 199 parts in a row. Among them are half of a four-byte character, a number too large
    // for any character and tags that never end.
    for (int parts = int(random() % 200); parts > 0; --parts) html += kParts[random() % std::size(kParts)];
    const auto pieces = ReadArticle(html);
    // However broken the article is, there is a limit to its pieces and none of them is empty. The
    // article is printed on failure, so it can become a case above.
    ASSERT_LE(pieces.size(), 500) << html;
    for (const ArticlePiece& piece : pieces) ASSERT_FALSE(piece.text.empty()) << html;
  }
}

// ---------------------------------------------------------------- letters

struct HelpDeskTest : tests::PlayerData, tests::Windows {
  // Keeps its data in a database that the tests read and fill by SQL. Next changes how it treats
  // the coming requests to one path, and Forget drops what is left of such orders.
  tests::Server server;
  HelpDesk& desk = HelpDesk::Instance();

  HelpDeskTest() {
    app::Platform::Instance().Init();
    app::Platform::Instance().OnConnectivityChanged(true);
    // The session and the player have to carry the same token and id, so that the server knows
    // whose letters these are.
    server.Rows("insert into sessions values('one', 'P1')");
    user().QNServer_UserID = "P1";
    user().Token = "one";
    // Some tests only wait for an answer to appear, and this makes the page ask again soon enough.
    UICtrlUserFeedback::AUTO_REFRESH_INTERVAL = 0.1f;
  }
  static bool Shows(std::string_view text) {
    // The text may stand in a line of a letter, in a title or in an article. A label that isn't
    // shown doesn't count, whatever it still holds.
    for (const char* label : {"CommentTxt", "Title_txt", "TextPic"}) {
      if (IsShown(label) && TextOf(label).find(text) != std::string::npos) return true;
    }
    return false;
  }
  // Looked up at each use, since the tests close and reopen the page and a kept reference would
  // belong to the old one. The page has to be open.
  static engine::InputField& Line() { return *UICtrlUserFeedback::UICtrl()->View()->MessageInputField; }
  // Counts what has reached the server and not what the page says of it. A letter's first message
  // is also a line, so one letter with one more message is 1 here and 2 in LinesSent.
  int LettersSent() { return int(server.Rows("select count(*) n from letters")[0]["n"].AsInt()); }
  int LinesSent() { return int(server.Rows("select count(*) n from letter_lines")[0]["n"].AsInt()); }
  // Returns before the letter has gone out. The line is emptied later, once the sending has
  // succeeded, and that is what the tests wait for.
  static void Write(const char* text) {
    Line().text = text;
    Click("SendMessageBtn");
  }
};

TEST_F(HelpDeskTest, LeadsFromATopicToAnArticleAndBack) {
  UICtrlUserFeedback::OpenUI();
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn"); }));
  Wait(1);
  const std::string topic = TextOf("Topic_txt");
  Click("GoTo_btn");
  // The lists of topics and of articles use the same labels, so the test waits until the title is
  // another one than the topic's.
  ASSERT_TRUE(Comes([&] { return IsShown("Title_txt") && TextOf("Title_txt") != topic; }));
  EXPECT_EQ(TextOf("HeaderTitle"), topic);
  Click("GoTo_btn");
  EXPECT_TRUE(Comes([] { return IsShown("TextPic"); }));
  // One step leads from the article to its topic, the second to the topics, where the heading is
  // "Help" again. Only the third closes the page.
  PressBack();
  PressBack();
  EXPECT_EQ(TextOf("HeaderTitle"), "Help");
  EXPECT_TRUE(IsShown("GoTo_btn"));
  PressBack();
  Wait(1);
  EXPECT_FALSE(UICtrlUserFeedback::UICtrl());
}

TEST_F(HelpDeskTest, ThePhonesShortcutLeadsToALetterWhateverElseHeHasTapped) {
  ui::AutoPopUIManager& queue = ui::AutoPopUIManager::Instance();
  tests::LoadTables({"AutoPopTable"});
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  // Puts something the player has tapped into the queue first, so the shortcut has to get past it.
  queue.OpenUI({.Id = 1 << 29, .IsClickPoped = true});
  // Called only so that the manager exists and listens before the event is sent.
  app::DesktopShortcutManager::Instance();
  core::EventDispatcher::Notify(analytics::event::ResponseAbsoluteURL,
                                std::string("orvixshortcut://?set_from=bug_report"));
  Wait(1);
  EXPECT_TRUE(UICtrlUserFeedback::UICtrl());
  // The queue outlives the test, so it is stopped before the windows are closed.
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  ui::GUIManager::Instance().CloseAllUI();
}

TEST_F(HelpDeskTest, ASearchAsksForNoCapitals) {
  server.Next("/help/articles", "answer",
              {{"answer", R"({"articles": [{"id": 1, "title": "Konto löschen", "body": "<p>ÜBER dich"}]})"}});
  UICtrlUserFeedback::OpenUI();
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn"); }));
  Wait(1);
  auto& line = *UICtrlUserFeedback::UICtrl()->View()->SearchInputField;
  for (const char* typed : {"konto", "KONTO", "über"}) {
    // Emptied first, so that each word is a new search and can't pass on what the one before has
    // found. "über" stands only in the text, in capitals there, so the search covers more than
    // titles and more than the letters of ASCII.
    line.text = "";
    line.text = typed;
    Step(2);
    EXPECT_EQ(TextOf("Title_txt"), "Konto löschen") << typed;
  }
}

// They hadn't come when he opened the page.
TEST_F(HelpDeskTest, ASearchAsksForArticlesThatAreMissing) {
  server.Next("/help/articles", "fail");
  UICtrlUserFeedback::OpenUI();
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn"); }));
  Wait(1);
  // Ordered only now, after the first request has failed, so the article can be found only if
  // typing makes the page ask again.
  server.Next("/help/articles", "answer",
              {{"answer", R"({"articles": [{"id": 1, "title": "Konto löschen", "body": "<p>über dich"}]})"}});
  UICtrlUserFeedback::UICtrl()->View()->SearchInputField->text = "konto";
  EXPECT_TRUE(Comes([] { return IsShown("Title_txt") && TextOf("Title_txt") == "Konto löschen"; }));
}

TEST_F(HelpDeskTest, WhatWasFoundStaysAsTheTopicsCome) {
  server.Next("/help/categories", "", {{"wait", 0.5}});
  server.Next("/help/articles", "answer",
              {{"answer", R"({"articles": [{"id": 1, "title": "Konto löschen", "body": "<p>über dich"}]})"}});
  UICtrlUserFeedback::OpenUI();
  UICtrlUserFeedback::UICtrl()->View()->SearchInputField->text = "konto";
  ASSERT_TRUE(Comes([] { return IsShown("Title_txt") && TextOf("Title_txt") == "Konto löschen"; }));
  // The bar shows that the topics are still on their way while the found article already stands
  // there. Their arrival, half a second after they were asked for, must not replace it.
  ASSERT_TRUE(IsShown("LoadingBar"));
  ASSERT_TRUE(Comes([] { return !IsShown("LoadingBar"); }));
  EXPECT_EQ(TextOf("Title_txt"), "Konto löschen");
  UICtrlUserFeedback::UICtrl()->View()->SearchInputField->text = "";
  // Two frames are enough, since the topics have been kept and needn't be fetched again.
  Step(2);
  EXPECT_NE(TextOf("Title_txt"), "Konto löschen") << "the topics are here, too";
}

// Neither is the fault that kept the topics away in its way.
TEST_F(HelpDeskTest, WhoComesBackFromAnArticleHasWhatHeHadFound) {
  // Three failures in a row, so that the page gives up and shows its mask. The search must then
  // remove the mask, as the articles did come.
  server.Next("/help/categories", "fail", {{"times", 3}});
  server.Next("/help/articles", "answer",
              {{"answer", R"({"articles": [{"id": 1, "title": "Konto löschen", "body": "<p>über dich"}]})"}});
  UICtrlUserFeedback::OpenUI();
  ASSERT_TRUE(Comes([] { return IsShown("Mask"); }));
  UICtrlUserFeedback::UICtrl()->View()->SearchInputField->text = "konto";
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn"); }));
  EXPECT_FALSE(IsShown("Mask"));
  Wait(1);
  Click("GoTo_btn");
  ASSERT_TRUE(IsShown("TextPic"));
  Click("BackBtn");
  ASSERT_TRUE(IsShown("Title_txt"));
  EXPECT_EQ(TextOf("Title_txt"), "Konto löschen");
}

// Those of a topic are in English where its language has none; the list of all has only what there is in that language.
TEST_F(HelpDeskTest, AnArticleOpensThoughTheListOfAllComesLaterAndLacksIt) {
  server.Next(
      "/help/articles", "answer",
      {{"answer", R"({"articles": [{"id": 1, "title": "Konto löschen", "body": ""}]})"}, {"wait", 1.5}});
  UICtrlUserFeedback::OpenUI();
  // The list of all articles takes 1.5 seconds. Two seconds from here it has arrived, so the
  // second click happens when the late list could already have replaced the topic's own articles.
  const double end = engine::Time::Real() + 2;
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn"); }));
  Wait(1);
  Click("GoTo_btn");
  ASSERT_TRUE(Comes([&] { return IsShown("GoTo_btn") && engine::Time::Real() > end; }));
  Click("GoTo_btn");
  EXPECT_TRUE(Comes([] { return IsShown("TextPic"); }));
}

TEST_F(HelpDeskTest, APictureIsFetchedOnceItsPlaceIsSeen) {
  std::string body;
  // Sixty paragraphs push the picture out of sight. Counted from 0 they are the pieces 0 to 59,
  // and the picture is number 60, to which the list jumps later.
  for (int i = 0; i < 60; ++i) body += "<p>More";
  server.Next(
      "/help/articles", "answer",
      {{"answer", R"({"articles": [{"id": 1, "title": "One", "body": ")" + body + R"(<img src='terms'>"}]})"},
       {"times", 2}});
  UICtrlUserFeedback::OpenUI();
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn"); }));
  Wait(1);
  Click("GoTo_btn");
  ASSERT_TRUE(Comes([] { return IsShown("Title_txt") && TextOf("Title_txt") == "One"; }));
  Wait(1);
  Click("GoTo_btn");
  ASSERT_TRUE(Comes([] { return IsShown("TextPic"); }));
  // The picture's source is relative and leads to this path, so a request for it shows that the
  // picture is being fetched.
  const auto isAsked = [this] { return server.Asked("/help/terms") > 0; };
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_FALSE(isAsked()) << "its height is known without it";
  UICtrlUserFeedback::UICtrl()->View()->List->JumpToIndex(60);
  EXPECT_TRUE(Comes(isAsked));
}

TEST_F(HelpDeskTest, IsEnglishWhereItLacksTheLanguage) {
  // The empty answers are meant for the first requests only. When the page asks again it gets the
  // server's usual ones, and those must fill the topics, the sections and the articles.
  server.Next("/help/categories", "answer", {{"answer", R"({"categories": []})"}});
  server.Next("/help/sections", "answer", {{"answer", R"({"sections": []})"}});
  server.Next("/help/articles", "answer",
              {{"answer", R"({"articles": []})"}, {"times", 2}});  // for the search, too
  UICtrlUserFeedback::OpenUI();
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn"); }));
  Wait(1);
  Click("GoTo_btn");
  ASSERT_TRUE(Comes([] { return IsShown("GoTo_btn") && TextOf("HeaderTitle") != "Help"; }));
  Wait(1);
  Click("GoTo_btn");
  EXPECT_TRUE(Comes([] { return IsShown("TextPic"); })) << "the topic has its articles";
}

TEST_F(HelpDeskTest, LettersThatComeAsThePageIsClosedAreNotShownAnyMore) {
  UICtrlUserFeedback::OpenUI({.isForSupport = true});
  // Sleeps instead of running frames: the answer arrives meanwhile but can't be handled before the
  // next frame, and by then the page is destroyed.
  std::this_thread::sleep_for(std::chrono::seconds(1));  // the next frame has them
  UICtrlUserFeedback::UICtrl()->DestroyImmediately();
  testing::internal::CaptureStderr();
  Step(2);
  // A task that fails doesn't fail the test but is only reported on stderr, so its words are
  // looked for there.
  EXPECT_EQ(testing::internal::GetCapturedStderr().find("task failed"), std::string::npos);
}

TEST_F(HelpDeskTest, ALetterIsSentThoughItsPageIsClosedAtOnce) {
  UICtrlUserFeedback::OpenUI({.isNewLetter = true});
  Wait(1);
  // The answer takes 0.3 seconds, so the page is closed and open again while the letter is still
  // on its way.
  server.Next("/help/requests", "", {{"wait", 0.3}});
  Write("Where are my coins?");
  UICtrlUserFeedback::CloseUI();
  UICtrlUserFeedback::OpenUI({.isNewLetter = true});
  EXPECT_EQ(*Line().text, "") << "he would send it twice";
  ASSERT_TRUE(Comes([this] { return LettersSent() == 1; }));
  // The count shows that the letter has reached the server. The page gets another second to hear
  // of it, and opening it once more must not bring the text back.
  Wait(1);
  UICtrlUserFeedback::CloseUI();
  UICtrlUserFeedback::OpenUI({.isNewLetter = true});
  Wait(1);
  EXPECT_EQ(*Line().text, "");
}

TEST_F(HelpDeskTest, ALetterThatCouldNotBeSentStaysAndGoesWithTheNextTry) {
  UICtrlUserFeedback::OpenUI();
  Wait(1);
  Click("GetInTouchBtn");
  // The first try fails on the server: nothing is stored, and the text has to stay in the line for
  // another one.
  server.Next("/help/requests", "fail", {{"wait", 0.3}});
  Write("Where are my coins?");
  ASSERT_TRUE(Comes([this] { return server.Asked("/help/requests") == 1; }));
  ASSERT_TRUE(Comes([] { return !IsShown("LoadingBar"); }));
  EXPECT_EQ(*Line().text, "Where are my coins?");
  EXPECT_EQ(LettersSent(), 0);

  Wait(3);                                // until it is no longer said
  server.Next("/help/requests", "lost");  // it has come, but he doesn't hear of it
  Click("SendMessageBtn");
  // The server has the letter, but to the page this looks like the failure before, so the text
  // stays once more.
  ASSERT_TRUE(Comes([this] { return LettersSent() == 1; }));
  ASSERT_TRUE(Comes([] { return !IsShown("LoadingBar"); }));
  Wait(3);
  server.Next("/help/requests/*", "fail",
              {{"times", 3}});  // its page can't be read: it was sent all the same
  // Sent a third time and tapped twice, the same letter must still be one on the server. The line
  // is emptied although the letter's page can't be fetched, and the text is shown from what the
  // player wrote.
  Click("SendMessageBtn");
  Click("SendMessageBtn");
  ASSERT_TRUE(Comes([] { return Line().text->empty(); }));
  EXPECT_TRUE(Shows("Where are my coins?"));
  EXPECT_EQ(LettersSent(), 1);

  server.Forget();  // what was left of the failures
  Write("Hello?");
  // Replaces the text before "Hello?" has arrived. When that succeeds, only what was sent may be
  // cleared from the line, not what has been typed since. "Hello?" becomes the second line of the
  // same letter.
  Line().text = "By the way";
  EXPECT_TRUE(Comes([this] { return LinesSent() == 2; }));
  EXPECT_EQ(LettersSent(), 1);
  EXPECT_TRUE(Comes([] { return !IsShown("LoadingBar"); }));
  EXPECT_EQ(*Line().text, "By the way") << "typed while the other was on its way";
}

TEST_F(HelpDeskTest, WhatHeWritesStandsThereOnceThoughThePageHasAskedMeanwhile) {
  UICtrlUserFeedback::OpenUI({.isNewLetter = true});
  Wait(1);
  Write("Hello?");
  ASSERT_TRUE(Comes([] { return Line().text->empty(); }));
  Wait(1);
  const auto lines = [] { return UICtrlUserFeedback::UICtrl()->View()->List->ItemDataCount(); };
  // An answer to the page's own regular request comes late and may not know the new message yet.
  // It must neither remove that message nor make it stand there twice, so there are two lines.
  server.Next("/help/requests/*", "", {{"late", 1}, {"times", 1}});
  Write("My coins are gone");
  ASSERT_TRUE(Comes([&] { return Line().text->empty(); }));
  EXPECT_EQ(lines(), 2);
  // Writes the team's answer straight into the database. Nothing is clicked after it, so the page
  // has to find it by its own asking.
  server.Rows("insert into letter_lines(letter, is_agent, body, time) values(1, 1, 'Here they are', 9)");
  EXPECT_TRUE(Comes([&] { return lines() == 3; })) << "the next answer is seen at once";
}

TEST_F(HelpDeskTest, AnAnswerIsNewUntilItWasRead) {
  UICtrlUserFeedback::OpenUI();
  Wait(1);
  Click("GetInTouchBtn");
  Write("My purchase hasn't arrived");
  ASSERT_TRUE(Comes([] { return Shows("purchase") && Line().text->empty(); }));
  UICtrlUserFeedback::CloseUI();

  // With the server's clock a minute on, the team's reply is there. The page is closed, so the
  // desk has to count it without one.
  server.SetTime(user().AppTime.Get().AddSeconds(60));
  desk.StartTicketListAutoRefresh();
  ASSERT_TRUE(Comes([this] { return desk.NewMessagesCount() == 1; }));
  UICtrlUserFeedback::OpenUI({.isForSupport = true});
  ASSERT_TRUE(Comes([] { return Shows("Hello"); })) << "the last word is the team's";
  Wait(1);
  // Having the reply in the list of letters doesn't make it read. Opening the letter does, and the
  // count goes back to 0.
  Click("GoTo_btn");
  EXPECT_TRUE(Comes([this] { return desk.NewMessagesCount() == 0; }));
  EXPECT_FALSE(Shows("User ID")) << "what the team needs to know isn't shown";
}

TEST_F(HelpDeskTest, AHalfWrittenLetterWaitsForThePlayer) {
  // Goes to a new letter by way of the list of letters, before and after sending, to show that the
  // draft is kept and later dropped.
  const auto begin = [] {
    UICtrlUserFeedback::OpenUI({.isForSupport = true});
    Wait(1);
    Click("GetInTouchBtn");
  };
  begin();
  Line().text = "My coins";
  PressBack();
  EXPECT_TRUE(Comes([] { return IsShown("GetInTouchBtn"); })) << "one step back are his letters";
  PressBack();
  Wait(1);
  UICtrlUserFeedback::OpenUI({.isNewLetter = true});  // straight by a link
  Wait(1);
  EXPECT_EQ(*Line().text, "My coins");
  // Once sent, the text is no draft any more, and the next new letter has to begin empty.
  Click("SendMessageBtn");
  EXPECT_TRUE(Comes([] { return Line().text->empty(); }));
  PressBack();
  Wait(1);
  begin();
  EXPECT_EQ(*Line().text, "");
}

TEST_F(HelpDeskTest, SaysThatNothingHasComeAndTriesAgain) {
  // Each fault is repeated three times, so that the page's own attempts are used up and it has to
  // say so instead of loading on.
  for (const char* fault : {"cut", "fail", "lost"}) {
    server.Next("/help/categories", fault, {{"times", 3}});
    UICtrlUserFeedback::OpenUI();
    ASSERT_TRUE(Comes([] { return IsShown("Mask"); })) << fault;
    EXPECT_FALSE(IsShown("LoadingBar")) << fault;
    Wait(3);
    // Drops any faults that are left, so the tap on the mask meets a server that answers. The page
    // is closed at the end of each round, and the next fault meets a new one.
    server.Forget();
    Click("Mask");
    EXPECT_TRUE(Comes([] { return IsShown("GoTo_btn"); })) << fault;
    UICtrlUserFeedback::CloseUI();
    Wait(1);
  }
}

}  // namespace
