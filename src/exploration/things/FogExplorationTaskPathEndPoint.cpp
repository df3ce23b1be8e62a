/*
 * Takes a pin from the pool, puts it over a task's goal and passes its taps on to the map. Pins
 * are used again for other tasks, so Init must cope with one that has already been set up.
 */
#include "exploration/things/FogExplorationTaskPathEndPoint.h"

#include "assets/ResourcePool.h"
#include "exploration/land/LandPin.h"
#include "exploration/things/FogExplorationMap.h"
#include "exploration/things/TaskPicture.h"

namespace exploration {

FogExplorationTaskPathEndPoint* FogExplorationTaskPathEndPoint::StandAt(engine::Vec3 goal,
                                                                        const TaskRow& task) {
  engine::Node* layer = LandPin::Layer();
  auto* pin = layer ? assets::ResourceUIPool::Instance().Pop<FogExplorationTaskPathEndPoint>(
                          "FogExplorationTaskPathEndPoint", layer)
                    : nullptr;
  if (pin) pin->Init(goal, task);
  return pin;
}

void FogExplorationTaskPathEndPoint::Init(engine::Vec3 goal, const TaskRow& task) {
  const engine::Vec3 kAboveFoot{0, 0.4f, 0};
  // A task id of 0 marks a pin that was never set up, so real ids must not be 0, or the click
  // handler would be added again.
  const bool isNew = std::exchange(m_taskId, task.TaskId) == 0;  // or it stood elsewhere before
  SetActive(true);                                               // only then its parts are there
  GetNode().Get<LandPin>()->SetPoint(goal + kAboveFoot);
  ShowTaskPicture(*TaskIcon, task);
  EndPointAnim->Play("ui_anim_FogExplorationTaskPathEndPoint");
  if (!isNew) return;
  // Added once in the pin's life. It reads m_taskId at the tap, so a pin used again asks for its
  // present task.
  AddUIClickEvent(EndPointBtn, [this] {
    if (auto* map = FogExplorationMap::Instance()) map->OnClickEndPoint(m_taskId);
  });
}

}  // namespace exploration
