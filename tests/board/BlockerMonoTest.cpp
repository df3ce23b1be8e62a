// How obstacles show what they do, part by part.
#include "board/view/BlockerMono.h"

#include "support/MotionFixture.h"

namespace {

using engine::Node;

struct BlockerMonoTest : tests::MotionFixture {
  void SetUp() override {
    MotionFixture::SetUp();
    // Both clips are straight ramps over 0.16 seconds, so the height tells how far a clip has
    // come: 0.5 is halfway.
    engine::Content::AddBuiltIn("clips/rise",
                                R"({"length": 0.16, "parts": {"": {"y": [[0, 0], [0.16, 1]]}}})");
    engine::Content::AddBuiltIn("clips/sink",
                                R"({"length": 0.16, "parts": {"": {"y": [[0, 1], [0.16, 0]]}}})");
    looks = Node::Create("Obstacle")->Add<board::BlockerMono>();
    doll = Node::Create("Doll", &looks->GetNode());
    looks->Reset();
  }
  float Height() const { return doll->LocalPosition().y; }

  board::BlockerMono* looks = nullptr;
  Node* doll = nullptr;
};

TEST_F(BlockerMonoTest, APartMovesByItself) {
  EXPECT_FLOAT_EQ(looks->Play("rise", "Doll"), 0.16f);
  engine::Loop::RunSteps(5, nullptr, nullptr);
  EXPECT_NEAR(Height(), 0.5f, 0.1f);
  EXPECT_EQ(looks->Icon->GetNode().LocalPosition().y, 0) << "the picture stands still";
  // Play returns the clip's length; a missing part or clip gives 0 and no failure.
  EXPECT_EQ(looks->Play("rise", "Nobody"), 0);
  EXPECT_EQ(looks->Play("nothing", "Doll"), 0);
}

TEST_F(BlockerMonoTest, ALastPoseStaysAndALoopGoesOn) {
  looks->ShowLastPose("rise", "Doll");
  EXPECT_FLOAT_EQ(Height(), 1) << "at once";
  engine::Loop::RunSteps(30, nullptr, nullptr);
  EXPECT_FLOAT_EQ(Height(), 1);

  looks->PlayLoop("rise", "Doll");
  // Five steps were about half a pass, so 35 are about three and a half. A height between the ends
  // shows that it still runs.
  engine::Loop::RunSteps(35, nullptr, nullptr);
  EXPECT_TRUE(Height() > 0.2f && Height() < 0.9f) << Height();
  looks->Reset();
  EXPECT_EQ(Height(), 0) << "as new";
}

TEST_F(BlockerMonoTest, GoesOnWithItsLoopAfterAHintOrAPush) {
  // Sixty steps outlast a single clip several times over, so whatever plays afterwards must be a
  // loop.
  const auto isAlive = [this] {
    engine::Loop::RunSteps(60, nullptr, nullptr);
    return looks->Animator->IsPlaying();
  };
  looks->PlayLoop("rise");
  looks->Play("sink");
  EXPECT_FALSE(isAlive()) << "the end of all else";
  looks->Play("sink");
  // Play pushed the loop aside but did not forget it, so GoOn can bring it back. StopClips keeps
  // it too; only Reset clears it.
  looks->GoOn();
  EXPECT_TRUE(isAlive());
  looks->StopClips();
  looks->GoOn();
  EXPECT_TRUE(isAlive());
  looks->Reset();
  looks->GoOn();
  EXPECT_FALSE(isAlive()) << "as new";
}

}  // namespace
