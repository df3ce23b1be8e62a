#include "areas/MiniBuildLightFlyAnim.h"

#include "areas/AreaEvents.h"
#include "assets/ResourcePool.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Tween.h"

namespace areas {
namespace {

constexpr char kLight[] = "AreaFinishTrailItem";
constexpr float kBirth = 0.3f, kFlash = 0.2f;  // where it leaves, and on its arrival

engine::Task<> Fly(engine::Vec3 start, engine::Vec3 end, float flyTime, engine::Ref<engine::Node> parent) {
  engine::Ref<engine::Node> light;
  if (parent) light = assets::ResourceUIPool::Instance().Pop(kLight, parent.Get());
  if (!light) co_return;
  light->SetPosition(start);
  light->SetActive(true);
  co_await engine::TweenScale(light.Get(), 1, kBirth).StartAt(engine::Vec3()).SetEase(engine::Ease::OutBack);
  if (!light) co_return;
  const engine::Vec3 level{end.x, start.y, start.z};
  const std::vector<engine::Vec3> way{end, level, end};
  co_await engine::TweenPathWorld(light.Get(), way, flyTime, engine::PathKind::Bezier)
      .SetEase(engine::Ease::InOutSine);
  if (!light) co_return;
  if (auto* motion = light->Get<engine::Animation>()) motion->Play("ui_area_light_arrives");
  assets::ResourceUIPool::Instance().Push(kLight, light.Get(), kFlash);
}

}  // namespace

engine::Task<> PlaySpineFinishEffect(std::vector<engine::Vec3> startPointList, engine::Vec3 endPoint,
                                     float flyTime, engine::Ref<engine::Node> parent) {
  std::vector<engine::Task<>> flights;
  for (const engine::Vec3& start : startPointList) flights.push_back(Fly(start, endPoint, flyTime, parent));
  for (engine::Task<>& flight : flights) co_await flight;
  core::EventDispatcher::Notify(event::MiniBuildLightEffectFinish);
}

}  // namespace areas
