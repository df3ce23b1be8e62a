// The game in the hands of who has a controller and nothing else.
#include "app/AppFacade.h"
#include "app/LevelEntry.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "engine/input/GamepadPointer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"
#include "player/User.h"
#include "support/WholeGame.h"
#include "support/Windows.h"

namespace {

using engine::GamepadPointerService;
using engine::Vec2;
using level::LevelManager;
using tests::Windows;

// The tests change `held` between steps, and whoever reads this source gets a copy of it as it
// stands at that moment.
struct Pad : engine::IGamepadInputSource {
  engine::GamepadInputSample held{.Connected = true, .Device = "pad"};
  engine::GamepadInputSample Read() override { return held; }
};

struct GamepadGameTest : tests::WholeGame {
  Pad pad;
  // The service gets a bare pointer to a member, so the destructor takes it back before `pad` is
  // gone.
  GamepadGameTest() { GamepadPointerService::SetSource(&pad); }
  ~GamepadGameTest() override { GamepadPointerService::SetSource(nullptr); }

  // As a thumb does: full tilt, and gentler as the place comes near.
  void SteerTo(Vec2 place) {
    // Tilt is full from kStep (20.736) on and shrinks with the distance below it, but not under
    // kDead. At half of kStep it is 0.2 + 0.8 * 0.5 = 0.6.
    constexpr float kStep = 1.2f * 1080 * 0.016f, kDead = 0.2f;
    // The pointer's position is read anew at each check, so the tilt corrects itself on the way.
    // Within 2 of the place the stick is let go, which also keeps the division away from a length
    // of zero.
    Comes([&] {
      const Vec2 way = place - GamepadPointerService::State().Position;
      const float length = way.Length();
      pad.held.Move =
          length < 2 ? Vec2() : way / length * (kDead + (1 - kDead) * std::min(length / kStep, 1.0f));
      return length < 2;
    });
  }
  void Hold(bool isHeld) {
    pad.held.Confirm = isHeld;
    Windows::Step(3);
  }
  // A failed ASSERT leaves this method and not the test that called it.
  void Press(const char* button) {
    const engine::Node* node = Windows::Find(button);
    ASSERT_TRUE(node) << button;
    const Vec2 middle = engine::RectTransform::Of(*node)->LocalRect().Center();
    SteerTo(node->GetInParent<engine::Canvas>()->WorldToScreen(node->ToWorld(middle)));
    Hold(true);
    Hold(false);
    Windows::Wait(1);
  }
  static Vec2 PlaceOf(const board::Tiled& cell) {
    const engine::Vec3 at = app::AppFacade::Instance().Camera2D()->WorldToScreenPoint(cell.Position());
    return {at.x, at.y};
  }
  // Presses the piece of the best move. False once the level is over.
  bool BeginMove() {
    LevelManager& level = LevelManager::Instance();
    const auto isOver = [&] { return level.State != board::CurLevelState::None; };
    Comes([&] { return isOver() || (level.IsReady() && board::FSM::Instance().IsFinished()); });
    const board::MatchTipsData move =
        isOver() ? board::MatchTipsData() : level::MachinePlayer().Choose(level);
    if (!move.Orign) return false;
    SteerTo(PlaceOf(*move.Orign));
    Hold(true);
    // A move without a direction is a press and a release on the same piece; any other is a drag
    // to the neighbour.
    target = move.TargetDirection == board::Direction::None ? move.Orign
                                                            : move.Orign->Neighbor(move.TargetDirection);
    return true;
  }
  // Needs a BeginMove that returned true: that is what sets `target` and leaves the button held.
  void EndMove() {
    SteerTo(PlaceOf(*target));
    Hold(false);
  }
  const board::Tiled* target = nullptr;
};

TEST_F(GamepadGameTest, WinsALevel) {
  Press("gameLevel_Button");
  if (Windows::IsShown("NormalBtn")) Press("NormalBtn");
  ASSERT_TRUE(LevelBegins(1));

  app::PlayLevel(14);  // where nobody is led by the hand
  ASSERT_TRUE(LevelBegins(14));
  LevelManager& level = LevelManager::Instance();
  for (auto& collected : *level.TargetDataList) collected.needCollect = 6;
  const int moves = level.CurrentLevelLimit();
  ASSERT_TRUE(BeginMove());
  // An empty sample also drops the held button, so the drag ends without a release over the
  // target. The move count below shows that no move came of it.
  pad.held = {};  // unplugged
  Windows::Step(5);
  pad.held = {.Connected = true, .Device = "pad"};
  EndMove();
  Windows::Wait(1);
  EXPECT_EQ(level.CurrentLevelLimit(), moves);

  // BeginMove returns false at any end of the level, hence the check for a win afterwards.
  while (BeginMove()) {
    EndMove();
    Windows::Wait(1);
  }
  EXPECT_EQ(level.State, board::CurLevelState::Win);
}

}  // namespace
