/*
 * Makes a small film of three plain colours and checks it twice: read directly, picture by
 * picture, and shown by a player as the loop runs. The player's progress is seen through its two
 * callbacks and its clock, and the tests wait for a condition instead of counting exact steps.
 */
#include "engine/ui/VideoPlayer.h"

#include "engine/loop/Time.h"
#include "support/Comes.h"
#include "support/Films.h"
#include "support/MotionFixture.h"

namespace {

using engine::Film;
using engine::Picture;
using engine::VideoPlayer;
using tests::Comes;

constexpr Picture::Pixel kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255};

struct VideoPlayerTest : tests::MotionFixture {
  void SetUp() override {
    MotionFixture::SetUp();
    // Each picture lasts 200 milliseconds, which makes the 0.6 seconds expected below.
    engine::Content::AddBuiltIn("films/Colours",
                                tests::MakeFilm({{8, 4, kRed}, {8, 4, kGreen}, {8, 4, kBlue}}, 200));
    player = engine::Node::Create("Screen")->Add<VideoPlayer>();
  }
  VideoPlayer* player = nullptr;
};

TEST_F(VideoPlayerTest, AFilmIsReadPictureByPicture) {
  const auto film = engine::Load<Film>("Colours");
  ASSERT_TRUE(film);
  EXPECT_EQ(film->Width(), 8);
  EXPECT_NEAR(film->Seconds(), 0.6, 1e-6);
  Film::Reader reader(film);
  double end = 0;
  for (const Picture::Pixel colour : {kRed, kGreen, kBlue}) {
    const auto frame = reader.Next();
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->picture.At(7, 3), colour);
    // The exchange hands over the last picture's end and keeps this one's, so a gap or an overlap
    // between two pictures fails, as does a first one that doesn't begin at 0.
    EXPECT_EQ(frame->begin, std::exchange(end, frame->end));
  }
  EXPECT_FALSE(reader.Next());
}

TEST_F(VideoPlayerTest, PlaysToItsEndAndTellsSo) {
  int started = 0, ended = 0;
  player->OnStarted = [&] { ++started; };
  player->OnEnded = [&] { ++ended; };
  EXPECT_FALSE(player->Play("Missing"));
  ASSERT_TRUE(player->Play("Colours"));
  ASSERT_TRUE(Comes([&] { return started == 1; }));
  player->Pause();
  engine::Loop::RunSteps(100);
  EXPECT_EQ(ended, 0);
  player->Pause(false);
  ASSERT_TRUE(Comes([&] { return ended == 1; }));
  EXPECT_NEAR(player->Seconds(), 0.6, 0.1);
  EXPECT_FALSE(player->IsPlaying());

  player->loop = true;
  player->Play("Colours");
  ASSERT_TRUE(Comes([&] { return player->Seconds() > 0.5; }));
  // Once past 0.5, the clock can fall below 0.1 again just by starting over.
  ASSERT_TRUE(Comes([&] { return player->Seconds() < 0.1; }));
  player->Stop();
  engine::Loop::RunSteps(100);
  // Two starts and one end: a film in a loop tells neither of its turns, and stopping it is not
  // told as an end.
  EXPECT_EQ(started + ended, 3);
  EXPECT_EQ(player->Seconds(), 0);
}

}  // namespace
