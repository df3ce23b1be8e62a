/*
 * Turns a player's deeds into pointer and key events fed to the engine's input, and finds the
 * places on screen to aim them at. Deeds that last, such as a tap or a drag, are tasks that spread
 * their events over time, so they are awaited or started. A button is looked up by what a hit at
 * its middle meets. The machine's moves wait for the board to come to rest, and a picture is taken
 * at the end of a frame while time almost stands still.
 */
#include "trial/Deeds.h"

#include "board/moves/FSM.h"
#include "engine/base/Format.h"
#include "engine/draw/Drawing.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Stall.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"
#include "player/User.h"
#include "ui/guides/UICtrlCommonGuide.h"

namespace app {

using engine::Node;
using engine::Time;
using engine::Vec2;
using level::LevelManager;
using Kind = engine::WindowEvent::Kind;

static void Feed(Kind kind, Vec2 at, int finger = 0) {
  engine::Input::Feed({.kind = kind, .position = at, .pointer = finger});
}

// The foremost hit has to belong to the node's subtree, so a button is out of reach as soon as
// something else covers its middle, even if its edges are still free.
bool IsInReach(const Node& node) {
  const Vec2 at = engine::Canvas::MiddleOnScreen(node), size = engine::Window::Size();
  if (at.x < 0 || at.y < 0 || at.x > size.x || at.y > size.y) return false;
  const auto hits = engine::EventSystem::HitsAt(at);
  return !hits.empty() && hits.front().node->IsChildOf(node);
}

// A covered button of the right name is passed over and the search goes on; null means that none
// is in reach now. The node belongs to the scene, so take its place before waiting.
const Node* FindButton(const std::string& name) {
  for (const engine::Selectable* button : engine::Scene::All<engine::Selectable>()) {
    const Node& node = button->GetNode();
    const bool isMeant =
        node.Name() == name || (node.Parent() && node.Parent()->Name() + "/" + node.Name() == name);
    if (isMeant && IsInReach(node)) return &node;
  }
  return nullptr;
}

// Pictures begin in the upper left corner.
Vec2 FromPicture(Vec2 at) { return {at.x, engine::Window::Size().y - at.y}; }

std::string DescribeButtons() {
  std::string lines;
  for (const engine::Selectable* button : engine::Scene::All<engine::Selectable>()) {
    const Node& node = button->GetNode();
    if (!IsInReach(node)) continue;
    // In a window 1000 high, a middle at y 200 is written as 800.
    const Vec2 at = FromPicture(engine::Canvas::MiddleOnScreen(node));  // there and back are the same
    const std::string parent = node.Parent() ? node.Parent()->Name() + "/" : "";
    lines += engine::Format("  {}{} {:.0f} {:.0f}\n", parent, node.Name(), at.x, at.y);
  }
  return lines;
}

constexpr float kHeld = 0.08f;  // seconds, as long as a finger does: a level looks at touches in its steps

// The place is fixed at the start: if the button moves meanwhile, the release still comes where
// the press was.
engine::Task<> Tap(Vec2 at) {
  Feed(Kind::PointerDown, at);
  co_await engine::Seconds(kHeld);
  Feed(Kind::PointerUp, at);
}

engine::Task<> TapBoth(Vec2 first, Vec2 second) {
  Feed(Kind::PointerDown, first);
  // A press and its release share a pointer number, which keeps the two fingers apart.
  Feed(Kind::PointerDown, second, 1);
  co_await engine::Seconds(kHeld);
  Feed(Kind::PointerUp, first);
  Feed(Kind::PointerUp, second, 1);
}

engine::Task<> Drag(Vec2 from, Vec2 to) {
  constexpr int kFrames = 24;
  Feed(Kind::PointerDown, from);
  for (int i = 1; i <= kFrames; ++i) {
    co_await engine::NextFrame();
    // From x 100 to 340 the first move is at 110, the twelfth at 220 and the last at 340, so the
    // finger has arrived before it is lifted.
    Feed(Kind::PointerMove, from + (to - from) * (float(i) / kFrames));
  }
  Feed(Kind::PointerUp, to);
}

void PressBack() {
  engine::Input::Feed({.kind = Kind::KeyDown, .key = engine::Key::Back});
  engine::Input::Feed({.kind = Kind::KeyUp, .key = engine::Key::Back});
}

// True says only that there was a step and its gesture has started, not that it has ended or led
// on.
bool FollowGuide() {
  const ui::UICtrlCommonGuide* guide = ui::UICtrlCommonGuide::UICtrl();
  if (!guide || !guide->Step() || !guide->Step()->ResponseArea) return false;
  const ui::OneStepCommonGuideData& step = *guide->Step();
  // An area that is empty falls back to the step's ResponseArea; a tap passes {} to get just that.
  const auto middleOf = [&](const engine::Ref<engine::RectTransform>& area) {
    return engine::Canvas::MiddleOnScreen((area ? area : step.ResponseArea)->GetNode());
  };
  const bool isDrag = step.HandData.HandType == ui::CommonGuideHandType::Drag;
  if (isDrag) Drag(middleOf(step.HandData.DragStartArea), middleOf(step.HandData.DragEndArea)).Start();
  if (!isDrag) Tap(middleOf({})).Start();
  return true;
}

void GoAwayFor(double hours) {
  player::User& user = player::User::Instance();
  // The times change between the two notices, so whoever hears of the return finds them shifted
  // already. For 2 hours AppTime gains 7200 seconds and DateOfExitTime loses as many.
  engine::Loop::PauseChanged().Notify("pause", true);
  engine::PassAsleep(hours * 3600);
  user.FixAppTime(user.AppTime.Get().AddSeconds(hours * 3600));
  // Lives go by the phone's own clock, which stays.
  user.DateOfExitTime = user.DateOfExitTime.Get().AddSeconds(-hours * 3600);
  if (user.UnlimitedLifeTime != 0) user.UnlimitedLifeTime -= int(hours * 3600);
  engine::Loop::PauseChanged().Notify("pause", false);
}

engine::Task<> LetMachinePlay(int moves, bool isFilmed) {
  constexpr float kLongestMove = 60;
  LevelManager& level = LevelManager::Instance();
  const auto isOver = [&] { return level.State != board::CurLevelState::None || !level.CurrentLevelLimit(); };
  // A level that is over also ends the wait, or it would last the full 60 seconds.
  const auto canGoOn = [=, &level] {
    return (level.IsReady() && board::FSM::Instance().IsFinished()) || isOver();
  };
  if (!co_await engine::Until(canGoOn, kLongestMove)) co_return;  // a guide lies over it
  for (int i = 0; i < moves && !isOver(); ++i) {
    const board::MatchTipsData move = level::MachinePlayer().Choose(level);
    if (!move.Orign) co_return;
    level::MachinePlayer::Play(level, move);
    // Returns while the last move is still running, so that the caller can film it.
    if (isFilmed && i == moves - 1) co_return;
    co_await engine::NextFrame();
    // Before that the board may still look finished, and the wait below would end at once.
    co_await engine::NextFrame();  // it has begun
    co_await engine::Until(canGoOn, kLongestMove);
  }
}

namespace {

// Comes after all others in its frame: lists and windows put themselves right only then.
class Photographer : public engine::Component {
 public:
  // Shared, because the component goes with its node while TakePicture() still needs the bytes.
  const std::shared_ptr<std::string> picture = std::make_shared<std::string>();
  void OnLate() override {
    GetNode().Destroy();
    *picture = engine::Drawing::Capture().ToPng();
  }
};

// A picture takes longer than a frame may: home waits for it, and goes on as before even if it can't be written.
struct AlmostStill {
  AlmostStill() {
    constexpr float kStill = 0.05f;
    // The member "before" is initialised ahead of this body, so it holds the unslowed scale, which
    // the destructor puts back even after an exception.
    if (!engine::Loop::LevelRuns()) Time::SetScale(kStill * before);
  }
  ~AlmostStill() { Time::SetScale(before); }
  const float before = Time::Scale();
};

}  // namespace

engine::Task<> TakePicture(std::string file) {
  auto* photographer = Node::Create("Photographer")->Add<Photographer>();
  const auto picture = photographer->picture;
  const auto isTaken = [photographer = engine::Ref(photographer)] { return !photographer; };
  co_await engine::Until(isTaken);
  engine::Files::Write(file, *picture);  // whoever asked for it hears why that can't be
}

engine::Task<> TakeFilm(std::string name, int pictures, float secondsBetween) {
  for (int i = 1; i <= pictures; ++i) {
    {
      const AlmostStill still;
      co_await TakePicture(engine::Format("{}.{:02}.png", name, i));
      // This frame carries the time the picture took. At a scale of 0.05, 0.4 seconds move the
      // scene by only 0.02.
      co_await engine::NextFrame();
    }
    co_await engine::Seconds(secondsBetween);
  }
}

}  // namespace app
