/*
 * Checks how collected things fly to the panel, from the bare curve up to what is seen on a shown
 * board. A CollectData describes a flight; FlightCurve turns it and a duration into places over
 * time, and CollectAnimation moves a node along them and calls back on arrival. The curve tests
 * need no running loop, while the fixtures built on MotionFixture advance it step by step. Further
 * tests follow flyers whose curves are read from text, the counting of coins and the marker that
 * bursts on an event for its own cell.
 */
#include <set>

#include "board/effects/views/SquareBangBehaviour.h"
#include "board/flights/BezierFlyer.h"
#include "board/flights/CollectAnimation.h"
#include "board/flights/CollectFlights.h"
#include "board/flights/FlightCurve.h"
#include "board/flights/GetCoinEffect.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/view/TiledMapMono.h"
#include "config/tables/IconTable.h"
#include "engine/content/Template.h"
#include "engine/loop/Time.h"
#include "level/FeaturesInLevel.h"
#include "support/BoardGame.h"
#include "support/MotionFixture.h"

namespace tests {
namespace {

using board::CollectCurveType;
using board::CollectData;
using board::FlightCurve;
using engine::Node;
using engine::Vec3;

// Whatever its path, a flight begins and ends where it should, and never leaves the world.
TEST(FlightCurveTest, EveryKindLeadsFromStartToEnd) {
  const Vec3 places[] = {{0, 0}, {3, 2}, {-4, 6}, {2.5f, -7}, {0.2f, -5}, {-6, 0.1f}};
  // The kinds are tried by number, 0 to 32, each between all pairs of different places.
  for (int type = 0; type <= 32; ++type) {
    for (const Vec3 from : places) {
      for (const Vec3 to : places) {
        if (from == to) continue;
        CollectData data;
        data.StartPos = from;
        data.EndPos = to;
        data.WaitFly = 0.1f;
        data.RiseEndPos = from + Vec3(0, 1);
        data.RiseDuration = 0.1f;
        data.CurveType = CollectCurveType(type);
        const FlightCurve path(data, 0.9f);
        SCOPED_TRACE(testing::Message()
                     << "kind " << type << " from " << from.x << ", " << from.y << " to " << to.x);
        // One kind may end up to half a unit beside its goal; the others have to meet it.
        const float above = data.CurveType == CollectCurveType::enObstacleCollectElement ? 0.5f : 0;
        EXPECT_LT((path.At(0) - from).Length(), 0.01f);
        EXPECT_LT((path.At(path.CurTime) - to).Length(), above + 0.01f);
        // Looks at about twenty points of the path, so that a curve that shoots far out between
        // two good ends is found too.
        for (float part = 0; part <= 1; part += 0.05f)
          EXPECT_LT((path.At(part * path.CurTime) - from).Length(), 60);
      }
    }
  }
}

TEST(FlightCurveTest, TakesItsTime) {
  CollectData data;
  data.EndPos = {3, 0};
  data.WaitFly = 0.5f;
  const FlightCurve path(data, 0.355f);
  // The wait is part of the whole time: 0.5 + 0.355 = 0.855. The offset comes after the wait and
  // 0.45 of the flight: 0.5 + 0.355 * 0.45 = 0.65975.
  EXPECT_NEAR(path.CurTime, 0.855f, 1e-5f);
  EXPECT_NEAR(path.OffsetTime, 0.65975f, 1e-5f);

  EXPECT_NEAR(FlightCurve::CalculateFlyTime(CollectCurveType::enMortarParabola, {0, 0}, {1, 0}), 0.6247f,
              1e-3f);
  EXPECT_NEAR(FlightCurve::CalculateFlyTime(CollectCurveType::enBoostTNTThrow, {0, 0}, {1, 0}), 0.9f, 1e-5f);
  data.IsSameSpeed = true;
  // The time depends on the distance here: 0.27 for three units, and about 0.53 for thirty, so a
  // long way is flown faster.
  EXPECT_NEAR(board::FlightAnimation::FlightTime(data), 0.27f, 1e-5f);
  data.EndPos = {30, 0};
  EXPECT_NEAR(board::FlightAnimation::FlightTime(data), 15.8f / 30, 1e-5f);
}

// Whatever is collected arrives within a moment, at its place on the panel.
TEST(FlightCurveTest, EveryKindReachesThePanel) {
  for (int id = 1; id < 1100; ++id) {
    for (const Vec3 to : {Vec3(0.5f, 1), Vec3(-3, 9), Vec3(4, 12)}) {
      CollectData data;
      data.EndPos = to;
      board::SetCollectFlight(id, data);
      const float seconds = board::FlightAnimation::FlightTime(data);
      const FlightCurve path(data, seconds);
      SCOPED_TRACE(testing::Message() << "block " << id);
      EXPECT_GT(seconds, 0.1f);
      EXPECT_LT(path.CurTime, 3);
      // Measured against data.EndPos and not against to, since SetCollectFlight is given the data
      // to fill in.
      EXPECT_LT((path.At(path.CurTime) - data.EndPos).Length(), 0.01f);
    }
  }
}

TEST(CollectFlightTest, ShowsWhatThePanelShows) {
  using namespace board::BlockerID;
  // Their last layer flies, their own colour, or the stone itself.
  const std::set<int> others{
      dogstatue_a_id,          bubble_id,    catcookies_a_id,    raw_stone_a,       owl_wood_a_id,
      penguin_ice_id,          pink_bear_id, color_box_red_a_id, gem_pillar_red_id, sacred_stone_a_id,
      magic_rabbit_ground_a_id};
  LoadBoardTables();
  std::set<int> targets;
  for (const auto& [name, level] : AllLevels()) {
    // A level can have further boards, linked one after the other, and their targets count as
    // well.
    for (const auto* board = &level; board; board = board->NextLevelData.get()) {
      for (const auto& target : board->targetList) targets.insert(target.type);
    }
  }
  // Guards the loop below, which would pass without checking anything if no targets had been read.
  EXPECT_GT(targets.size(), 50u);
  const auto nameOf = [](int icon) {
    const auto* row = config::GameTable::IconTableAsset.Lookup(icon);
    return row ? row->IconName : std::string();
  };
  for (const int id : targets) {
    if (others.contains(id)) continue;
    const board::BlockTableData& row = board::GetBlockData(id)->data;
    // CollectIconId goes first, and zero means that the ordinary icon flies. Names are compared
    // and not numbers, as two rows of the icon table can name the same picture.
    const std::string flies = nameOf(row.CollectIconId ? row.CollectIconId : row.IconId);
    EXPECT_EQ(flies, nameOf(row.TargetId)) << id;
  }
}

struct ShownFlightTest : MotionFixture {
  void SetUp() override {
    MotionFixture::SetUp();
    // The game is built after the fixture is set up and taken down before it, which is why it is
    // an optional and not a plain member.
    game.emplace(PlainLevel("b y b\n"), 1, PlayOptions{.isShown = true});
  }
  void TearDown() override {
    game.reset();
    MotionFixture::TearDown();
  }
  void Collect(board::Blocker& piece) {
    // Each flight goes to the same place above the board, and arrived counts the callbacks.
    game->Map().Mono()->ShowCollectFlight(piece, piece.Id(), {}, {0, 8}, 0, [this] { ++arrived; });
  }
  std::optional<BoardGame> game;
  int arrived = 0;
};

TEST_F(ShownFlightTest, AllFlyOverThePanel) {
  constexpr int kPanel = 40;
  for (int i = 0; i < 100; ++i) Collect(*game->At(0, 0).CanMoveBlocker);
  const auto flights = game->Map().Mono()->GetNode().AllInChildren<board::CollectAnimation>();
  EXPECT_EQ(flights.size(), 100u);
  for (const auto* flight : flights) EXPECT_GT(flight->sprRenderer->sortingOrder, kPanel);
}

TEST_F(ShownFlightTest, AWeakPhoneShowsFifteenWhateverElseBursts) {
  struct WeakPhone : board::LevelFeatures {
    bool IsPhoneWeak() override { return true; }
  };
  game->Level().SetFeatures(std::make_unique<WeakPhone>());
  // The template has one child, Ring, whose state tells whether a burst was shown in full.
  engine::Content::AddBuiltIn("templates/Burst", R"({"children": [{"name": "Ring"}]})");
  for (int i = 0; i < 20; ++i) game->Map().Mono()->ShowEffect("Burst", {});
  int rings = 0;
  for (const Node* burst : game->Map().Mono()->GetNode().Find("Flights")->Children())
    rings += burst->Find("Ring")->IsActive();
  // Twenty bursts were asked for, but only ten of them keep their ring.
  EXPECT_EQ(rings, 10);
  for (int i = 0; i < 16; ++i) Collect(*game->At(0, 0).CanMoveBlocker);
  // No step has been run since, so the one arrival is that of the sixteenth piece, which is called
  // back at once. The bursts from before don't take any of the fifteen places.
  EXPECT_EQ(arrived, 1) << "the last one isn't shown";
  game->Level().SetFeatures(std::make_unique<level::FeaturesInLevel>());
}

struct FlightTest : MotionFixture {
  board::LevelContext level;
};

TEST_F(FlightTest, ItsTrailStaysWhereItHasEnded) {
  engine::Content::AddBuiltIn("templates/Trail", R"({"name": "Trail"})");
  auto* flight = Node::Create("Flight")->Add<board::CollectAnimation>();
  flight->InitAnimation(nullptr, {.EndPos = {4, 0}, .TrailPath = "Trail"});
  engine::Loop::RunSteps(10);
  // A Ref turns false when its node is destroyed, so it can tell later whether the trail is still
  // there.
  engine::Ref<Node> trail = flight->GetNode().Find("Trail");
  ASSERT_TRUE(bool(trail));
  engine::Loop::RunSteps(60);
  // The same flight is used again without a trail, and starts back to x = 0. The old trail must
  // have been let go at x = 4, or it would be dragged along.
  flight->InitAnimation(nullptr, {.StartPos = {4, 0}, .EndPos = {0, 0}});
  engine::Loop::RunSteps(10);
  EXPECT_EQ(flight->GetNode().Find("Trail"), nullptr) << "the next one flies without";
  EXPECT_TRUE(trail && trail->IsActive());
  EXPECT_NEAR(trail->Position().x, 4, 0.01f);
}

TEST_F(FlightTest, ArrivesOnceAndTellsItsWay) {
  auto* flight = Node::Create("Flight")->Add<board::CollectAnimation>();
  int arrived = 0;
  std::vector<float> progress;
  CollectData data;
  data.StartPos = {1, 1};
  data.EndPos = {4, 5};
  data.WaitTime = 0.5f;
  data.OnProgress = [&](float time) { progress.push_back(time); };
  data.CallBack = [&] { ++arrived; };
  flight->InitAnimation(nullptr, data);
  engine::Loop::RunSteps(30);
  // Thirty steps fall within the wait of 0.5 seconds: progress has been told once, and the node
  // stands at its start.
  EXPECT_EQ(progress.size(), 1u);  // it waits
  EXPECT_EQ(flight->GetNode().Position(), Vec3(1, 1));
  engine::Loop::RunSteps(200);
  EXPECT_EQ(arrived, 1);
  // Progress doesn't count the wait: its last value is the flight time alone.
  EXPECT_NEAR(progress.back(), 0.355f, 1e-5f);
  EXPECT_LT((flight->GetNode().Position() - Vec3(4, 5)).Length(), 0.01f);
}

TEST_F(FlightTest, AFlyerFollowsItsText) {
  Node* node = Node::Create("Flyer");
  auto* flyer = node->Add<board::BezierFlyer>();
  engine::Ref<Node> item = Node::Create("Item", node);
  flyer->Flyer = item;
  // A semicolon parts the two curves, and @ parts the lists within each. The first leads from (0,
  // 0) to (4, 0), the second goes on from there to (4, 4).
  flyer->LoadCurves(
      "0,0,0,1,0,0,4,0,0,3,0,0,4@0,1,0,0,1,1,0,0@0,1,0,0,1,1,0,0;4,0,0,4,1,0,4,4,0,4,3,0,2@0,1,0,0@0,1,0,0");
  int half = 0;
  flyer->Curves[0].AddFrameCallBack([&] { ++half; }, 0.5f);
  flyer->StartFly();
  std::vector<Vec3> places;
  for (int i = 0; i < 8; ++i) {
    engine::Loop::RunSteps(1);
    // The item is destroyed with the eighth step, so only seven places are noted.
    if (item) places.push_back(item->Position());
  }
  ASSERT_EQ(places.size(), 7u);  // five frames and three, and it is gone with the last
  EXPECT_LT((places[4] - Vec3(4, 0)).Length(), 0.01f);
  EXPECT_EQ(half, 1);
  EXPECT_THROW(Node::Create("Other")->Add<board::BezierFlyer>()->LoadCurves("1,2@3"), std::invalid_argument);
}

TEST_F(FlightTest, CoinsCountUpInSixSteps) {
  Node* node = Node::Create("Coins");
  auto* coins = node->Add<board::GetCoinEffect>();
  coins->MainAni = node->Add<engine::Animation>();
  coins->CountTxt = node->Add<engine::TextGraphic>();
  // A sixth of 100 is 16 in whole numbers. Five such steps lead from 100 to 180, and the last one
  // goes straight to the goal, 200. Counting down works the same way.
  for (auto [from, to, shown] :
       {std::tuple{100, 200, "100 116 132 148 164 180 200"}, {200, 100, "200 184 168 152 136 120 100"}}) {
    std::string seen, last;
    bool isOver = false;
    coins->ShowEffect(from, to, [&] { isOver = true; });
    for (int i = 0; i < 200; ++i) {
      const std::string now = *coins->CountTxt->text;
      // The text is noted only when it changes, so the result doesn't depend on how long each
      // number stands.
      if (now != last) seen += (seen.empty() ? "" : " ") + now;
      last = now;
      engine::Loop::RunSteps(1);
    }
    EXPECT_EQ(seen, shown);
    EXPECT_TRUE(isOver);
  }
}

TEST(SquareBangTest, TheMarkerOfItsCellBursts) {
  // Created inactive, so that the marker has its parts and its cell number before it is switched
  // on.
  engine::Node* node = engine::Node::Create("marker", nullptr, false);
  auto* marker = node->Add<board::SquareBangBehaviour>();
  marker->m_Eff_Show = engine::Node::Create("show", node);
  marker->m_Eff_Bang = engine::Node::Create("bang", node);
  marker->OnInitData(12);
  node->SetActive(true);
  // The event goes to every marker with the number of a cell. This one belongs to cell 12 and has
  // to ignore 11.
  core::EventDispatcher::Notify(board::event::OnSquareBang, 11);
  EXPECT_TRUE(marker->m_Eff_Show->IsActive());
  EXPECT_FALSE(marker->m_Eff_Bang->IsActive());
  core::EventDispatcher::Notify(board::event::OnSquareBang, 12);
  EXPECT_FALSE(marker->m_Eff_Show->IsActive());
  EXPECT_TRUE(marker->m_Eff_Bang->IsActive());
  node->DestroyNow();
}

}  // namespace
}  // namespace tests
