/*
 * Copies a node onto the canvas for moving rewards, pops the copy up, holds it, and flies it along
 * a curve to its place. FlyCopy makes the copy and starts Fly, which goes on over many frames and
 * destroys the copy at the end. With or without a flight, flight.then is called if it is set.
 */
#include "rewards/flight/CopyFlight.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "rewards/flight/RewardMoveManager.h"

namespace rewards {
namespace {

using engine::Node;
using engine::Vec3;

constexpr int kLandAudio = 414;

// Bends towards the middle of the screen, and never beyond its ends.
Vec3 GetParabolaControlPoint(Vec3 start, Vec3 end, Vec3 screenCenter) {
  constexpr float PARABOLA_CENTER_BLEND = 0.35f, PARABOLA_CENTER_RIGHT_OFFSET = 0.8f;
  const Vec3 middle = (start + end) * 0.5f;
  const auto between = [](float value, float one, float other) {
    return std::clamp(value, std::min(one, other), std::max(one, other));
  };
  // A start at x -2 and an end at 2, with the centre at 0, give 0.8 * 0.35 = 0.28; between keeps
  // the result within the span of the two.
  const float x =
      middle.x + (screenCenter.x + PARABOLA_CENTER_RIGHT_OFFSET - middle.x) * PARABOLA_CENTER_BLEND;
  const float y = middle.y + (screenCenter.y - middle.y) * PARABOLA_CENTER_BLEND;
  return {between(x, start.x, end.x), between(y, start.y, end.y), middle.z};
}

engine::Task<> Fly(engine::Ref<Node> copy, CopyFlight flight) {
  constexpr float POP_DURATION = 0.12f, FLY_DURATION = 0.4f;
  app::AudiosManager::Instance().PlayOneShot(flight.startAudio);
  copy->SetLocalScale(0.9f);
  co_await engine::TweenScale(copy.Get(), 1, POP_DURATION).SetEase(engine::Ease::OutBack);
  co_await engine::Seconds(flight.hold);
  // Either node may have gone during the waits; the arc is left out in that case, and flight.then
  // still runs.
  if (copy && flight.place) {
    const Vec3 start = copy->Position(), end = flight.place->Position();
    const Vec3 control = GetParabolaControlPoint(start, end, copy->Parent()->Position());
    engine::TweenScale(copy.Get(), flight.landingScale, FLY_DURATION).SetEase(engine::Ease::InSine);
    const auto moveTo = [=](float t) {
      const float left = 1 - t;
      // A quadratic curve: t = 0 gives start, t = 1 gives end, and half way weighs control by 0.5
      // and the others by 0.25 each.
      if (copy) copy->SetPosition(start * (left * left) + control * (2 * left * t) + end * (t * t));
    };
    co_await engine::TweenFloat(0, 1, FLY_DURATION, moveTo).SetEase(engine::Ease::InSine);
    app::AudiosManager::Instance().PlayOneShot(kLandAudio);
  }
  if (copy) copy->Destroy();
  if (flight.then) flight.then();
}

// Null while there is no canvas above the windows.
Node* CreateFlyIcon(const Node& original) {
  Node* canvas = RewardMoveManager::MoveCanvas();
  if (!canvas) return nullptr;
  Node* copy = engine::CopyNode(original, canvas);
  copy->SetPosition(original.Position());
  return copy;
}

}  // namespace

void FlyCopy(const Node& original, CopyFlight flight) {
  Node* copy = flight.place ? CreateFlyIcon(original) : nullptr;
  // flight is moved from only if there is a copy, so the call below still finds its callback.
  if (copy) return Fly(copy, std::move(flight)).Start();
  if (flight.then) flight.then();
}

}  // namespace rewards
