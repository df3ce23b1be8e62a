#pragma once
// Something that changes from one value to another over time.
//
//   TweenMove(node, {0, 120}, 0.3f).SetEase(Ease::OutBack).OnComplete([this] { Land(); });
//   co_await TweenFade(card, 0, 0.2f);
//
// A tween runs by itself from the next run of motion on. It ends with its target: once that is destroyed,
// nothing is called but OnKill. A Tween is a small handle: copies steer the same tween, and one whose tween
// is gone answers "not alive" and ignores what it is told.
#include <coroutine>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/motion/Easing.h"
#include "engine/scene/Object.h"

namespace engine {

class Curve;
class Node;

// Each loop again from the start; there and back; or each going on from where the last one ended.
enum class LoopType { Restart, Yoyo, Incremental };
// The shorter way round; all the way, past 360 degrees too; angles added about the world's axes; or about the
// node's own.
enum class TurnMode { Shortest, Beyond360, AddWorld, AddLocal };
// Straight lines; smooth through all points; or cubic Bezier, three points each: end, first and second
// control.
enum class PathKind { Straight, Smooth, Bezier };

class Tween {
 public:
  using Callback = std::function<void()>;

  // --- set up, before it starts ---
  Tween SetEase(Ease ease, float overshoot = 1.70158f) const;  // OutQuad unless told otherwise
  Tween SetEase(const Curve& curve) const;                     // from 0 to 1, over a time of 0 to 1
  Tween SetDelay(float seconds) const;  // for a sequence a pause in front, in each loop
  Tween SetLoops(int count, LoopType type = LoopType::Restart) const;  // -1: endless
  Tween SetRelative(bool relative = true) const;  // the end is given as a difference from the start
  // Jumps to the given value now and runs from there to where things were. Throws on a sequence.
  Tween From(bool relative = false) const;
  Tween StartAt(float value) const;  // jumps there now and runs on to the given end
  Tween StartAt(Vec3 value) const;
  Tween StartAt(Color value) const;
  Tween SetSnapping(bool whole = true) const;  // only whole numbers in between
  Tween SetId(std::string_view id) const;      // for KillTweens
  Tween SetTarget(Object* target) const;       // for KillTweens; the tween ends when it is destroyed
  Tween SetAutoKill(bool autoKill) const;      // off: stays alive when complete, to be restarted

  // --- callbacks, as many of each as wanted, in the order they were added; a failing one is logged ---
  Tween OnStart(Callback call) const;  // once, after the delay
  Tween OnPause(Callback call) const;
  Tween OnUpdate(Callback call) const;        // after each change
  Tween OnStepComplete(Callback call) const;  // after each loop
  Tween OnComplete(Callback call) const;
  Tween OnKill(Callback call) const;  // last of all, however it ended

  // --- steer ---
  Tween Play() const;
  Tween Pause() const;
  Tween Rewind() const;    // back to the start, and waits there
  Tween Complete() const;  // jumps to the end; an endless one goes on
  void Kill(bool complete = false) const;
  Tween GoTo(float seconds, bool withCallbacks = false) const;  // without the delay; and waits there
  Tween SetTimeScale(float scale) const;

  // --- ask ---
  bool IsAlive() const;
  bool IsPlaying() const;  // its delay included
  bool IsComplete() const;
  int Loops() const;
  float Duration(bool allLoops = true) const;  // without the delay; infinite for an endless one
  explicit operator bool() const { return IsAlive(); }
  bool operator==(const Tween&) const = default;

  // Awaited by a task: goes on when it is complete or gone.
  bool await_ready() const { return !IsAlive() || IsComplete(); }
  void await_suspend(std::coroutine_handle<> task) const;
  void await_resume() const {}

  // --- the game doesn't call these yet ---
  Tween OnPlay(Callback call) const;    // every time it starts to run, after the delay
  Tween OnRewind(Callback call) const;  // back at its start
  Tween Restart() const;                // from the start and its delay; reads the start value anew

 protected:
  friend struct TweenState;
  uint32_t m_slot = 0, m_generation = 0;
};

// --- nodes; positions, angles and scales are local unless the name says otherwise ---
Tween TweenMove(Node* node, Vec3 to, float seconds);
Tween TweenMoveWorld(Node* node, Vec3 to, float seconds);
Tween TweenAnchored(Node* node, Vec2 to, float seconds);  // the anchored position of an interface node
Tween TweenTurn(Node* node, Vec3 degrees, float seconds, TurnMode mode = TurnMode::Shortest);
// In the plane.
Tween TweenTurn(Node* node, float degrees, float seconds, TurnMode mode = TurnMode::Shortest);
Tween TweenScale(Node* node, Vec3 to, float seconds);
Tween TweenScale(Node* node, float to, float seconds);
Tween TweenFade(Node* node, float alpha, float seconds);  // its Fadable, or else its Tintable
Tween TweenColor(Node* node, Color to, float seconds);    // its Tintable
Tween TweenPath(Node* node, std::vector<Vec3> points, float seconds, PathKind kind = PathKind::Smooth);
Tween TweenPathWorld(Node* node, std::vector<Vec3> points, float seconds, PathKind kind = PathKind::Smooth);

// --- there and back ---
// Out by `punch` and swinging back to the start: `vibrato` swings a second; elasticity 0 never swings past
// the start. That is where the node stands as the tween begins: a second one, begun while the first still swings,
// leaves the node there.
Tween TweenPunchMove(Node* node, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
Tween TweenPunchTurn(Node* node, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
Tween TweenPunchScale(Node* node, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
// Shaken about the start, `vibrato` times a second. `randomness` is how far, in degrees, each shake may stray
// from the last one's line.
Tween TweenShakeMove(Node* node, Vec3 strength, float seconds, int vibrato = 10, float randomness = 90,
                     bool fadeOut = true);
Tween TweenShakeTurn(Node* node, Vec3 strength, float seconds, int vibrato = 10, float randomness = 90,
                     bool fadeOut = true);
Tween TweenShakeScale(Node* node, Vec3 strength, float seconds, int vibrato = 10, float randomness = 90,
                      bool fadeOut = true);

// --- anything else; name a target with SetTarget when `set` needs one ---
Tween TweenFloat(float from, float to, float seconds, std::function<void(float)> set);
// `get` is asked for the start value, at each restart too.
Tween TweenFloat(std::function<float()> get, std::function<void(float)> set, float to, float seconds);

// Calls back later, on the clock of motion; a sequence with nothing in it but time.
Tween TweenDelay(float seconds, Tween::Callback call);

// Ends all tweens with this target, or of this id, those in sequences too; gives their number.
int KillTweens(const Object* target, bool complete = false);
int KillTweens(std::string_view id, bool complete = false);

}  // namespace engine
