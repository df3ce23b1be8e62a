// How is the game? Asked once, of whom the remote settings name.
#include "app/device/Phone.h"
#include "home/GameEntryManager.h"
#include "home/HomePages.h"
#include "home/rating/RatingPopupManager.h"
#include "home/rating/UICtrlPraise.h"
#include "player/UserPrefs.h"
#include "support/Player.h"
#include "support/Topics.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using home::RatingPopupManager;
using home::UICtrlPraise;
using player::User;
using enum home::RatingPrompt;

// Takes the phone's place for as long as it lives, and counts how often the review sheet is asked
// for instead of showing one.
struct ReviewSheet : app::Desktop {
  int shown = 0;
  ReviewSheet() { SetCurrent(this); }
  ~ReviewSheet() override { SetCurrent(nullptr); }
  void ShowReviewSheet() override { ++shown; }
};

struct RatingTest : tests::PlayerData, tests::Windows {
  ReviewSheet sheet;
  // The manager answers from cached settings. They are read anew before each question, because the
  // tests change the remote settings between one question and the next.
  static auto Ask() {
    RatingPopupManager::Instance().RefreshConfigCache();
    return RatingPopupManager::Instance().GetRatingPopupType();
  }
};

TEST_F(RatingTest, OnlyFiveStarsLeadOnToTheReviewSheet) {
  // The value of filter_user is JSON inside a JSON string, hence the escaped quotes.
  const tests::Topics everybody(R"({"poster-9hmy15rmy": {"filter_user":
      "{\"default\": {\"pre_rating_switch\": true, \"store_rating_switch\": true}}"}})");
  user().StreakNumAfterSpecifiedLevel = 5;
  home::GameEntryManager& entry = home::GameEntryManager::Instance();
  entry.LastGameState = home::EnLastGameState::Failed;
  EXPECT_EQ(Ask(), None) << "not on the way home from a lost level";
  entry.LastGameState = home::EnLastGameState::Success;
  EXPECT_EQ(Ask(), Popup);
  // The count of sheets is never set back, so the order matters: four stars must leave it at 0
  // before five stars raise it to 1.
  for (const auto& [star, sheets] : {std::pair("Star4", 0), {"Star5", 1}}) {
    UICtrlPraise::OpenUI();
    Wait(1);
    EXPECT_FALSE(IsShown("SubmitBtn"));  // the finger that shows how is no answer
    Click(star);
    Click("SubmitBtn");
    EXPECT_FALSE(UICtrlPraise::UICtrl());
    EXPECT_EQ(sheet.shown, sheets) << star;
  }
  // Wins and settings are as they were when the answer was Popup, so it's the given answer that
  // silences the question.
  EXPECT_EQ(Ask(), None);
}

TEST_F(RatingTest, RemoteSettingsSayWhenAndWhom) {
  // The settings are a piece of JSON that is put between the braces of the topic. An empty piece
  // leaves the topic without a filter, and the game's own rules decide.
  struct Case {
    const char* source;
    int wins;
    const char* settings;
    home::RatingPrompt prompt;
  };
  // Without filters, five wins and a paid source are needed: four wins, "Organic" or no source
  // give None. A filter_event that is empty, cut off or holds a list where a number belongs also
  // gives None, and doesn't fall back on those rules. With a good one, its own conditions count,
  // so 0 wins and three days of login are enough.
  for (const Case& c : {
           Case{"adnet", 5, "", Popup},
           {"adnet", 4, "", None},
           {"Organic", 5, "", None},
           {"", 5, "", None},
           {"adnet", 5, R"("filter_event": "")", None},
           {"adnet", 5, R"("filter_event": "{\"streak_number")", None},
           {"adnet", 5, R"("filter_event": "{\"streak_number\": [5]}")", None},
           {"adnet", 0, R"("filter_event": "{\"build_complete_number\": 1, \"continuous_login_day\": 3}")",
            Popup},
           {"adnet", 5, R"("filter_user": "{\"adnet\": {\"pre_rating_switch\": false}}")", None},
           {"", 5, R"("filter_user": "{\"default\": {\"store_rating_switch\": true}}")", StorePage},
       }) {
    SCOPED_TRACE(std::string(c.source) + " " + c.settings);
    const tests::Topics topics(R"({"poster-9hmy15rmy": {)" + std::string(c.settings) + "}}");
    player::UserPrefs::SetString("user_property_af_media_source", c.source);
    // Just the three days that the case with continuous_login_day asks for.
    user().UserSeriesLoginCount = 3;
    user().StreakNumAfterSpecifiedLevel = c.wins;
    EXPECT_EQ(Ask(), c.prompt);
  }

  // Without stars of the game's own, the sheet is the question.
  const tests::Topics topics(R"({"poster-9hmy15rmy": {"filter_user":
      "{\"default\": {\"store_rating_switch\": true}}"}})");
  // The second visit asks again under the same settings, and the count must stay at 1.
  for (int visit = 0; visit < 2; ++visit) RatingPopupManager::Instance().Open(Ask());
  EXPECT_EQ(sheet.shown, 1);
}

struct RatingAtHomeTest : tests::WholeGame {
  RatingAtHomeTest() : WholeGame(true, 2) {}
  // Tells the game that home is shown, as a change of tabs would, and then looks for the question
  // in the queue of windows, whether or not it is open yet.
  static bool IsAskedAtHome() {
    core::EventDispatcher::Notify(home::event::TabPageToHomeShow);
    return ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::MAIN_PRAISE);
  }
};

TEST_F(RatingAtHomeTest, WhoClosesTheQuestionIsNeverAskedAgain) {
  EXPECT_FALSE(IsAskedAtHome());
  User::Instance().StreakNumAfterSpecifiedLevel = 5;
  EXPECT_TRUE(IsAskedAtHome());
  UICtrlPraise::OpenUI();
  tests::Windows::Wait(1);
  // Going back without choosing a star has to count as an answer too.
  tests::Windows::PressBack();
  EXPECT_FALSE(UICtrlPraise::UICtrl());
  ui::AutoPopUIManager::Instance().CancelUI(
      int(ui::UIPopDefinitionEnum::MAIN_PRAISE));  // another program knows of none

  // The game ends and starts again on what was saved. The wins are checked first: were they lost,
  // the question would stay away for the wrong reason.
  End();
  Start(true);
  EXPECT_EQ(User::Instance().StreakNumAfterSpecifiedLevel, 5);
  EXPECT_FALSE(IsAskedAtHome());
}

}  // namespace
