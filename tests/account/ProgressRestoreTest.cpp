// Somebody installs the game again, and has already begun anew when the old game is found.
#include "account/returning/ReinstallABConfigTable.h"
#include "account/returning/UserProgressRestoreManager.h"
#include "core/Answers.h"
#include "net/cloud/DbServerManager.h"
#include "records/LevelConfig.pb.h"
#include "support/Phones.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace account;
using config::GameTable::ReinstallABConfigTableAsset;

struct ProgressRestoreTest : tests::Windows, tests::Phones {
  std::string phone;  // its folder

  ProgressRestoreTest() {
    tests::LoadTables({"ReinstallABConfigTable"});
    core::ConnectServices();
  }
  ~ProgressRestoreTest() override {
    ReinstallABConfigTableAsset = {};
    net::ProgressRestore::SetCurrent(nullptr);
  }
  static UserProgressRestoreManager& Restore() { return UserProgressRestoreManager::Instance(); }
  static std::string State() { return std::to_string(user().MaxLevel) + ", " + std::to_string(user().Gems); }

  // A game that was played a month ago, and one that has just begun.
  void Reinstall(int oldLevel) {
    ASSERT_TRUE(Phones::SignsIn());
    PlayUpTo(oldLevel, 900);
    user().DateOfExitTime = core::DateTime::Now().AddDays(-30);
    ASSERT_TRUE(Uploads());
    Take(phone = NewPhone());
    PlayUpTo(5, 100);
  }
  void Restart() { Take(phone); }
  static void Take(const std::string& phone) {
    ui::GUIManager::Instance().CloseAllUI();
    Wait(0.5f);
    TakePhone(phone);
  }

  // Taps one after another, each as soon as it is there.
  static bool Answer(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      if (!Comes([&] { return IsShown(button); })) return false;
      Wait(0.5f), Click(button), Wait(0.5f);
    }
    return true;
  }
  // What somebody finds who installs the game once more, and hasn't begun.
  std::string InTheCloud() {
    Take(NewPhone());
    if (Comes([] { return IsInStep() || IsShown("there_btn"); }) && !IsInStep())
      Answer({"there_btn", "yes_btn"});
    return SignsIn() ? State() : "nothing";
  }
};

TEST_F(ProgressRestoreTest, ThePlayerChoosesAndIsAskedAgainBeforeTheOtherGameGoes) {
  Reinstall(12);
  ASSERT_TRUE(Answer({"here_btn", "no_btn", "there_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "12, 900");

  Take(phone = NewPhone());
  PlayUpTo(5, 100);
  ASSERT_TRUE(Comes([] { return IsShown("there_btn"); }));
  Restart();  // instead of an answer
  EXPECT_EQ(State(), "5, 100");
  ASSERT_TRUE(Answer({"here_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn() && Uploads());
  EXPECT_EQ(State(), "5, 100") << "and nothing of the old one";
  EXPECT_EQ(InTheCloud(), "5, 100");
}

TEST_F(ProgressRestoreTest, AnOldGameThatWasFarWaitsAtHomeAndComesBack) {
  Reinstall(214);
  ASSERT_TRUE(Answer({"here_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn() && Uploads());
  Restart();
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "5, 100");
  EXPECT_TRUE(Restore().IsRestoreEntryActive());

  Restore().OpenRestorePopupFromEntry();
  ASSERT_TRUE(Answer({"there_btn", "yes_btn"}));
  ASSERT_TRUE(Comes([] { return IsShown("SingleYes_Btn"); }));
  Restart();
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "214, 900");
  EXPECT_FALSE(Restore().IsRestoreEntryActive());
}

TEST_F(ProgressRestoreTest, TheNewGameTakesItsPlaceOnceItIsFarToo) {
  Reinstall(214);
  ASSERT_TRUE(Answer({"here_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn() && Uploads());
  PlayUpTo(50, 700);
  user().UpdateLevelData(50);
  const auto isSettled = [] {
    return ReturnProtectLocalData::Instance().restore_status == int(RestoreProgressStatus::UserRejected);
  };
  ASSERT_TRUE(Comes(isSettled));
  EXPECT_EQ(State(), "51, 700");
  EXPECT_FALSE(Restore().IsRestoreEntryActive());
  EXPECT_EQ(server.Rows("select distinct uid from storage").size(), 1u) << "its other copy has gone";
  EXPECT_EQ(InTheCloud(), "51, 700");
}

}  // namespace
