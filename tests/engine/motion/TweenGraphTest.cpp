// Flows of steps that a template describes.
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/motion/ArcCurvePath.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/TweenGraphView.h"
#include "support/MotionFixture.h"

namespace {

using namespace engine;

// Each test builds a piece from JSON, plays its flows by id and compares what was told with the
// expected text. Events and the callbacks from Tell write to one string, so their order among each
// other is checked as well.
struct TweenGraphTest : tests::MotionFixture {
  // A node "Coin" and a node "Bag" at (10, 0), and what the flows tell.
  TweenGraphView& Make(const std::string& flows) {
    // A second call in one test makes a second piece, and piece, coin and bag then point to the
    // new nodes.
    Content::AddBuiltIn("templates/Piece",
                        R"({ "components": { "TweenGraphView": { "flows": [)" + flows + R"(] } },
        "children": [ { "name": "Coin", "components": { "Skeleton": {} } },
                      { "name": "Bag", "position": [10, 0] } ] })");
    piece = Load<Template>("Piece")->Instantiate();
    coin = piece->Find("Coin");
    bag = piece->Find("Bag");
    auto& graph = *piece->Get<TweenGraphView>();
    graph.OnEvent.Add(On<&TweenGraphTest::OnEvent>(this));
    return graph;
  }
  void OnEvent(std::string name, std::string parameter) { told += name + parameter + " "; }
  std::function<void()> Tell(std::string text) {
    return [this, text] { told += text + " "; };
  }
  // Counts whole steps of 0.016 s and adds two, so that a wait is never too short: 0.25 s gives 15
  // + 2 = 17 steps, which is 0.272 s.
  static void Wait(float seconds) { Loop::RunSteps(int(seconds / 0.016f) + 2); }
  std::string Heard() { return std::exchange(told, {}); }

  Ref<Node> piece, coin, bag;
  std::string told;
};

const char* const kFly = R"({ "id": "fly", "steps": [ { "PathToTargetV3": { "Target": "Coin",
    "TargetValue": "$End", "Duration": 0.5, "CurvePathSmart": true } } ] })";

TEST_F(TweenGraphTest, ACoinFliesOnAnArcToATargetThatIsNamedLater) {
  TweenGraphView& graph = Make(kFly);
  // The flow uses no "$Start", so there is nothing of that name to set.
  EXPECT_FALSE(graph.SetPropertyValue("Start", bag));
  EXPECT_FALSE(graph.SetPropertyValue("End", 3.0f)) << "a node is wanted";
  EXPECT_TRUE(graph.SetPropertyValue("End", bag));
  EXPECT_EQ(graph.GetPropertyValue<Ref<Node>>("End"), bag);
  EXPECT_TRUE(graph.Play("fly", Tell("there")));
  EXPECT_FALSE(graph.Play("fly", Tell("twice"))) << "while it flies";
  Wait(0.25f);
  // Both ends of the flight lie at height 0, so only the arc can have lifted the coin.
  EXPECT_GT(coin->Position().y, 2);
  EXPECT_EQ(told, "");
  Wait(0.3f);
  EXPECT_EQ(Heard(), "there ");
  EXPECT_EQ(coin->Position(), Vec3(10, 0));
}

TEST_F(TweenGraphTest, WhoeverWaitsIsCalledOnce) {
  TweenGraphView& graph = Make(kFly);
  graph.SetPropertyValue("End", bag);
  // Played again from its own end.
  graph.Play("fly", [&] {
    // When the callback runs, the flow no longer counts as playing, or this Play would be refused
    // like one during a flight. It puts the coin back at once, before another step runs.
    told += "first ";
    EXPECT_TRUE(graph.Play("fly", Tell("second")));
    EXPECT_EQ(coin->Position(), Vec3()) << "from where it began";
  });
  Wait(2);
  EXPECT_EQ(Heard(), "first second ");
  // Its coin destroyed on the way.
  graph.Play("fly", Tell("gone"));
  Wait(0.2f);
  coin->Destroy();
  Wait(1);
  EXPECT_EQ(Heard(), "gone ");
  EXPECT_FALSE(graph.IsPlaying("fly"));
  LogCapture log;
  graph.Play("fly", Tell("nothing to fly"));
  EXPECT_EQ(Heard(), "nothing to fly ");
  EXPECT_TRUE(log.Has("Tween target is null"));
  // All of it destroyed.
  TweenGraphView& other = Make(kFly);
  other.SetPropertyValue("End", bag);
  other.Play("fly", Tell("never"));
  Wait(0.1f);
  // If the graph itself goes, the callback is dropped, unlike above, where only the coin was gone
  // and whoever waited was still called.
  piece->Destroy();
  Wait(1);
  EXPECT_EQ(Heard(), "");
}

TEST_F(TweenGraphTest, StepsFollowEachOther) {
  // Two flows share one id: they play together and have one callback for both. The turn repeats
  // without end, so the event after it must never be told.
  TweenGraphView& graph = Make(R"(
      { "id": "go", "steps": [
          { "MoveTo": { "Target": "Coin", "TargetValue": [4, 0], "Duration": 0.2 },
            "then": [ { "Event": { "Event": "moved" } },
                      { "FadeTo": { "Target": "Coin", "Duration": 9 }, "then": [ { "Event": { "Event": "unfaded" } } ] },
                      { "Delay": { "Delay": 0.2 }, "then": [ { "Event": { "Event": "later", "Parameter": "!" } } ] } ] } ] },
      { "id": "go", "steps": [ { "RotateTo": { "Target": "Bag", "TargetValue": [0, 0, 90], "Duration": 0.1, "Loop": -1 },
                                 "then": [ { "Event": { "Event": "never" } } ] } ] })");
  LogCapture log;
  graph.Play("go", Tell("end"));
  // After 8 steps, 0.128 s, the move of 0.2 s is still under way; after 16, 0.256 s, it is over;
  // after 30, 0.48 s, so is the delay of 0.2 s that follows it.
  Wait(0.1f);
  EXPECT_EQ(Heard(), "");
  Wait(0.1f);
  EXPECT_EQ(Heard(), "moved unfaded ") << "nothing to fade: those after it begin all the same";
  Wait(0.2f);
  EXPECT_EQ(Heard(), "later! end ") << "the endless turn counts after its first round";
  EXPECT_FALSE(graph.IsPlaying("go"));
  // With true the endless turn counts as well, though the flow is over for whoever waited.
  EXPECT_TRUE(graph.IsPlaying("go", true));

  EXPECT_TRUE(graph.Play("go", Tell("again")));
  EXPECT_EQ(coin->Position(), Vec3());
  // The rest of the flow runs within this call: the delay is skipped, and the events still come in
  // their order.
  EXPECT_TRUE(graph.Finish("go"));
  EXPECT_EQ(Heard(), "moved unfaded later! again ");
  EXPECT_EQ(coin->Position(), Vec3(4, 0));
}

TEST_F(TweenGraphTest, APlayBeginsWhereItBeganUnlessValuesChanged) {
  TweenGraphView& graph = Make(R"({ "id": "move", "steps": [
      { "Prepare": { "Target": "Coin", "Scale": [2, 2, 2] }, "then": [
        { "MoveTo": { "Target": "Coin", "TargetValue": { "$Way": [1, 0] }, "Relative": true } } ] },
      { "ScaleTo": { "Target": "Bag", "TargetValue": [3, 3, 3], "From": true, "Duration": 0.1 } } ] })");
  const auto play = [&] {
    graph.Play("move");
    Wait(0.2f);
    return coin->Position().x;
  };
  EXPECT_EQ(play(), 1);
  // The move is relative, yet it ends at 1 again and not at 2, since the coin is first put back
  // where the last play began.
  EXPECT_EQ(play(), 1);
  // After a changed value the next play begins where the coin stands now: 1 + 5 = 6. Refresh has
  // the same effect with the value unchanged: 6 + 5 = 11.
  graph.SetPropertyValue("Way", Vec3(5, 0));
  EXPECT_EQ(play(), 6);
  graph.Refresh("move");
  EXPECT_EQ(play(), 11);
  EXPECT_EQ(bag->LocalScale(), Vec3(1, 1, 1));
  graph.Rewind("move");
  EXPECT_EQ(coin->Position().x, 6);
  EXPECT_EQ(coin->LocalScale().x, 2) << "it was so before the last play";
}

TEST_F(TweenGraphTest, AFigureStandsStillWhilePaused) {
  Content::AddBuiltIn("clips/wave", R"({ "length": 0.5, "parts": { "": { "x": [[0, 0], [0.5, 5]] } } })");
  TweenGraphView& graph =
      Make(R"({ "id": "wave", "steps": [ { "SpineControl": { "Target": "Coin", "Animation": "wave" } } ] })");
  auto* figure = coin->Get<Skeleton>();
  graph.SetTimeScale(2, "wave");
  graph.Play("wave", Tell("waved"));
  EXPECT_EQ(figure->timeScale, 2);
  graph.Pause("wave");
  // The second pause must not take the 0 of the first for the speed to go back to, as one Resume
  // has to bring back 2.
  graph.Pause("wave");
  Wait(1);
  EXPECT_EQ(figure->timeScale, 0);
  EXPECT_EQ(Heard(), "");
  graph.Resume("wave");
  EXPECT_EQ(figure->timeScale, 2);
  Wait(0.25f);
  EXPECT_EQ(Heard(), "waved ");
}

TEST_F(TweenGraphTest, ACopyMovesItsOwnParts) {
  Make(
      R"({ "id": "move", "steps": [ { "Delay": {}, "then": [ { "MoveTo": { "Target": "Coin", "TargetValue": [1, 0] } } ] } ] })");
  Node* copy = CopyNode(*piece, nullptr);
  copy->Get<TweenGraphView>()->Play("move");
  Wait(0.1f);
  EXPECT_EQ(copy->Find("Coin")->Position().x, 1);
  EXPECT_EQ(coin->Position().x, 0);
}

TEST_F(TweenGraphTest, ArcsBendUpwardsWhicheverWayTheyLead) {
  const ArcCurveConfig byHand{.startArc = 0.2f, .endArc = 0.2f, .startRatio = 0.25f, .endRatio = 0.75f};
  // The way is 10 long, so a ratio of 0.25 is 2.5 along it and an arc of 0.2 is 2 above it.
  // Leftwards the points swap sides but stay above.
  const auto right = CalculateControlPoints({0, 0}, {10, 0}, byHand);
  const auto left = CalculateControlPoints({10, 0}, {0, 0}, byHand);
  EXPECT_EQ(right, std::pair(Vec3(2.5f, 2), Vec3(7.5f, 2)));
  EXPECT_EQ(left, std::pair(Vec3(7.5f, 2), Vec3(2.5f, 2)));
  const auto smart = CalculateControlPoints({0, 0}, {10, 0}, {.smart = true});
  EXPECT_EQ(smart, std::pair(Vec3(3, 4.5f), Vec3(7, 4.5f)));
}

TEST_F(TweenGraphTest, ADrawnPathIsBentToItsEnds) {
  Node* node = Node::Create("Path");
  node->SetPosition({5, 0});
  auto* path = node->Add<PathCreator>();
  path->points = {{0, 0}, {0, 1}, {3, 1}, {3, 0}, {3, -1}, {6, -1}, {6, 0}};
  // Points 0, 3 and 6 are anchors, the others their handles. An anchor takes its handle along, so
  // point 5 goes from (6, -1) to (6, 1). The path gives the end and then the two handles of each
  // piece, moved by the node's 5 in x and without the very first point.
  path->MovePoint(6, {6, 2});
  EXPECT_THAT(path->GetCubicBizerPath(), testing::ElementsAre(Vec3(8, 0), Vec3(5, 1), Vec3(8, 1), Vec3(11, 2),
                                                              Vec3(8, -1), Vec3(11, 1)));
  // Point 4 now lies 1 to the right of the anchor at (3, 0), so point 2 has to go 1 to its left.
  path->MovePoint(4, {4, 0});
  EXPECT_EQ(path->points[2], Vec2(2, 0)) << "in line, and as far from the anchor as before";
  path->autoSetControlPoints = true;
  path->MovePoint(3, {3, 3});
  const Vec3 before = path->points[2] - path->points[3], after = path->points[4] - path->points[3];
  EXPECT_NEAR(Cross(before, after).z, 0, 0.001f) << "smooth at the anchor";
}

}  // namespace
