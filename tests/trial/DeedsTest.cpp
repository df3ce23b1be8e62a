// What somebody does with the phone who plays in the player's place.
#include "trial/Deeds.h"

#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "support/TemporaryFolder.h"
#include "support/Windows.h"

namespace {

struct DeedsTest : tests::Windows {
  const tests::TemporaryFolder folder;
};

TEST_F(DeedsTest, AFilmThatCantBeWrittenSaysSoAndLeavesTheGameAsFastAsBefore) {
  const float before = engine::Time::Scale();
  auto film = app::TakeFilm(folder.Path() + "/nowhere/film", 2, 0.1f);
  ASSERT_TRUE(engine::Loop::RunUntil([&] { return film.IsDone(); }));
  EXPECT_THROW(film.await_resume(), std::exception);
  EXPECT_EQ(engine::Time::Scale(), before);
}

}  // namespace
