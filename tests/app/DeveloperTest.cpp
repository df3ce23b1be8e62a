// Ways into the game by a link, and what developers try things with.
#include "analytics/campaign/AppsFlyerBridge.h"
#include "analytics/ReportListener.h"
#include "app/DesktopShortcutManager.h"
#include "app/developer/MatchCheckers.h"
#include "app/developer/SceneObjects.h"
#include "support/MotionFixture.h"

namespace {

struct DeveloperTest : tests::MotionFixture {};

TEST_F(DeveloperTest, ShortcutsAreReported) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view, const analytics::Parameters& parameters) override {
      told += parameters[0].second + " ";
    }
    std::string told;
  } reports;
  // Called for its creation: it has to listen before the links are sent.
  app::DesktopShortcutManager::Instance();
  // Of a repeated set_from the first counts, hence retain. An unknown value, another scheme and an
  // empty link are told to nobody.
  for (const char* link :
       {"orvixshortcut://?set_from=retain&set_from=bug_report", "orvixshortcut://?set_from=bug_report",
        "orvixshortcut://?set_from=else", "https://example.com/?set_from=bug_report", ""})
    core::EventDispatcher::Notify(analytics::event::ResponseAbsoluteURL, std::string(link));
  EXPECT_EQ(reports.told, "retain bug_report ");
}

TEST_F(DeveloperTest, ObjectsAreThereWhileTheirBoxIsSeen) {
  engine::Content::AddBuiltIn("templates/Oak", "{}");
  engine::Node* root = engine::Node::Create("Scene");
  auto* camera = engine::Node::Create("Camera")->Add<engine::Camera>();
  app::ObjManager objects(*root);
  app::Tree tree({-100, -100, 200, 200}, objects);
  tree.InsertObjData({.uid = 1, .resPath = "Oak", .pos = {60, 60}, .size = {2, 2}});
  // Has no template, as just Oak was added: with both in view the scene gets one child, and uid 2
  // isn't there at the end.
  tree.InsertObjData({.uid = 2, .resPath = "Missing", .pos = {60, 50}, .size = {2, 2}});
  const auto look = [&](float at) {
    camera->GetNode().SetPosition({at, at, -10});
    tree.Inside(*camera);
  };
  look(-60);
  objects.Update();
  EXPECT_FALSE(objects.IsThere(1));
  look(60);
  objects.Update();
  EXPECT_EQ(root->Children().size(), 1u);
  // There is no Update between the two looks, so taking away and putting back must cancel out.
  look(-60), look(60);  // away and back within a frame
  objects.Update();
  EXPECT_TRUE(objects.IsThere(1));
  look(-60);
  objects.Update();
  EXPECT_FALSE(objects.IsThere(1) || objects.IsThere(2));
}

TEST_F(DeveloperTest, ASwipeClearsWhatItMatches) {
  const app::NumberBoard start{{1, 4, 3, 4}, {4, 3, 4, 4}, {3, 4, 1, 2}, {4, 1, 2, 3}};
  std::vector<std::unique_ptr<app::IMatchChecker>> checkers;
  checkers.push_back(std::make_unique<app::AdjacentMatchChecker>());
  checkers.push_back(std::make_unique<app::TwoByTwoMatchChecker>());
  app::NumberBoard board = start;
  EXPECT_FALSE(app::HandleSwipe(board, 0, 0, 1, 1, checkers)) << "no neighbours";
  EXPECT_FALSE(app::HandleSwipe(board, 3, 3, 3, 2, checkers)) << "no match";
  // A swipe that is rejected must leave no trace on the board.
  EXPECT_EQ(board, start);
  // 3 and 4 change places, so the second row becomes 3 4 4 4. That clears its three 4s and the
  // three down the second column, which share one; the 4 in the top right corner has just one
  // below it and stays.
  EXPECT_TRUE(app::HandleSwipe(board, 1, 1, 1, 0, checkers));
  EXPECT_EQ(board, (app::NumberBoard{{1, 0, 3, 4}, {3, 0, 0, 0}, {3, 0, 1, 2}, {4, 1, 2, 3}}));
}

}  // namespace
