// The super colour bomb: earned by won levels, lost with a lost one.
#include "events/supercolorbomb/SuperColorActivityManager.h"

#include "board/blockers/core/BlockerID.h"
#include "board/blockers/core/BlockerManager.h"
#include "events/supercolorbomb/SuperColorWindows.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;
using IconState = SuperColorActivityManager::ActivityIconState;
using Guide = SuperColorActivityManager::Guide;

// The player stands exactly at the level where the bomb opens, and Init runs after that is set
// because it takes the level and the stored wins into account.
struct SuperColorBombTest : tests::PlayerData, tests::Windows {
  SuperColorActivityManager& bomb = SuperColorActivityManager::Instance();
  const int opens = Poster_SuperColor::Instance().StartLevel();

  SuperColorBombTest() {
    tests::LoadTables({"AutoPopTable", "GlobalConfigTable"});
    user().MaxLevel = Poster_SuperColor::Instance().StartLevel();
    bomb.Init();
  }
  // The announcement and the special piece are held by managers that outlive the test, so both are
  // withdrawn here.
  ~SuperColorBombTest() override {
    ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::SUPERCOLOR_REWARD);
    board::BlockerManager::Instance().SetSuperLollipop(false);
  }
  void Play(int levels, bool areWon) {
    for (int i = 0; i < levels; ++i)
      bomb.OnLevelBegins(), bomb.OnLevelEnds(areWon ? LevelEnd::Won : LevelEnd::Failed);
  }
  static bool IsAnnounced() {
    return ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::SUPERCOLOR_REWARD);
  }
  // Not a plain question: it begins a level, because that is when the manager decides which piece
  // the board will make.
  int PieceMade() {
    bomb.OnLevelBegins();
    return board::BlockerManager::Instance().LollipopId();
  }
};

TEST_F(SuperColorBombTest, TenWinsEarnItAndALossTakesIt) {
  Play(9, true);
  Play(1, false);
  EXPECT_EQ(bomb.WinCount(), 9) << "on the way to it a loss costs nothing";
  EXPECT_EQ(PieceMade(), board::BlockerID::multicolor);
  Play(1, true);
  EXPECT_TRUE(IsAnnounced());
  EXPECT_EQ(PieceMade(), board::BlockerID::super_samecolor_id);
  Play(2, true);
  bomb.OnLevelBegins();
  // Ten wins, two more and the level that has just begun make 13.
  EXPECT_EQ(bomb.ES_Level(), "13");

  Play(1, false);
  EXPECT_EQ(bomb.WinCount(), 0);
  // Twelve levels were won, but the progress that is handed over stops at the 10 needed for the
  // bomb.
  EXPECT_EQ(bomb.TakeLastProgress(), 10) << "the player sees it go";
  EXPECT_EQ(PieceMade(), board::BlockerID::multicolor);
  Play(1, true);
  EXPECT_EQ(bomb.WinCount(), 1);
}

TEST_F(SuperColorBombTest, StoredWinsCountAtTheStart) {
  user().SuperColorWinLevel = 12;
  bomb.Init();
  EXPECT_TRUE(bomb.IsBombActive());
  // The bomb was earned in an earlier session, so it is active at once but isn't announced again.
  EXPECT_FALSE(IsAnnounced());
  user().MaxLevel = opens - 1;
  bomb.Init();
  EXPECT_EQ(bomb.WinCount(), 0) << "it isn't open for this player yet";
  Play(3, true);
  EXPECT_EQ(bomb.WinCount(), 0);
}

TEST_F(SuperColorBombTest, ExplainsItselfOnceBeforeItOpensAndOnceWhenItDoes) {
  const auto isExplained = [&](Guide guide) {
    EXPECT_EQ(bomb.DueGuide(), guide);
    // Asking twice shows that the question doesn't use the guide up. Only OnGuideSeen does.
    EXPECT_EQ(bomb.DueGuide(), guide) << "until it was seen";
    bomb.OnGuideSeen(guide);
    EXPECT_EQ(bomb.DueGuide(), Guide::None);
  };
  user().MaxLevel = 1;
  EXPECT_EQ(bomb.GetIconState(), IconState::Hide);
  EXPECT_EQ(bomb.DueGuide(), Guide::None);
  // The level changes without another Init, so icon and guide must follow the player's present
  // level.
  user().MaxLevel = opens - 1;
  EXPECT_EQ(bomb.GetIconState(), IconState::Locked);
  isExplained(Guide::PreWarm);
  user().MaxLevel = opens;
  isExplained(Guide::Unlock);
}

TEST_F(SuperColorBombTest, ItsPageSaysHowFarItIs) {
  user().SuperColorBombIsUnLock = true;
  const struct {
    int wins;
    const char* says;
  } cases[] = {{0, "Win 10 levels"}, {7, "3 to go"}, {10, "It's yours!"}};
  for (const auto& [wins, says] : cases) {
    // Is written straight to the stored data, from which the page has to work out its text: 7 wins
    // of 10 leave "3 to go".
    user().SuperColorWinLevel = wins;
    UICtrlSuperColorBomb::OpenUI();
    // rfind with position 0 can only match at the very start, so this asks whether the text begins
    // with the words and lets more follow.
    EXPECT_EQ(TextOf("Describe_txt").rfind(says, 0), 0u) << TextOf("Describe_txt");
    EXPECT_EQ(IsShown("NormalState_obj"), wins > 0);
    Wait(1);
    Click("CloseBtn_btn");
    Wait(1);
  }
}

}  // namespace
