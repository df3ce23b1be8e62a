#pragma once
// A pin over the goal of a task while the way there is long, with the task's picture. A tap asks for the way.
#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"
#include "exploration/FogExplorationTaskTables.h"
#include "ui/core/UIItemBase.h"

namespace exploration {

class FogExplorationTaskPathEndPoint : public ui::UIItemBase {
 public:
  static FogExplorationTaskPathEndPoint* StandAt(engine::Vec3 goal, const TaskRow& task);  // null: no land
  int TaskId() const { return m_taskId; }

  BUTTONS(EndPointBtn);
  IMAGES(TaskIcon);
  PARTS(engine::Animation, EndPointAnim);

 private:
  void Init(engine::Vec3 goal, const TaskRow& task);
  int m_taskId = 0;
};

}  // namespace exploration
