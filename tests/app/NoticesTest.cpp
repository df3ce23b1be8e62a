// What the player is told of the phone.
#include "app/StorageExceptionHandler.h"
#include "db/Sqlite.h"
#include "support/TimedEvents.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

struct NoticesTest : tests::TimedEvents {
  NoticesTest() { Begin(); }
  static bool IsTold() { return ui::UICtrlCommonConfirmTip::UICtrl() != nullptr; }
};

TEST_F(NoticesTest, OfAFullDiskOnceAtHome) {
  app::StorageExceptionHandler handler;
  EXPECT_FALSE(IsTold()) << "all is well";
  GoTo(app::ENState::enGamePlay);
  // The failure comes during a level, where no window may open; it is kept until home is there.
  handler.OnException("", "", db::SqliteException(db::SqliteFull, "full"));
  Wait(1);
  EXPECT_FALSE(IsTold());
  GoTo(app::ENState::enMain);
  Wait(1);
  EXPECT_TRUE(IsTold());
  Click("SingleYes_Btn");
  Wait(1);
  const auto fail = [&handler] {
    handler.OnException("", "", db::SqliteException(db::SqliteFull, "full"));
    Wait(1);
  };
  // Ten failures a minute apart stay silent for ten minutes, yet a pause of six minutes brings the
  // notice back. So the silence is counted from the last failure, not from the last notice.
  for (int i = 0; i < 10; ++i) {  // each attempt to save fails
    fail();
    EXPECT_FALSE(IsTold());
    Wait(59);
  }
  Wait(300);
  fail();
  EXPECT_TRUE(IsTold()) << "there was room for a while";
}

}  // namespace
