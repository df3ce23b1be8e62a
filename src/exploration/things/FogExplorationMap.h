#pragma once
// All things on the land that is shown, and how the player is led from one to the next: a task's way lies there as dots,
// and its next things show their price.
#include <map>

#include "exploration/FogExplorationTaskTables.h"
#include "exploration/things/FogExplorationItem.h"
#include "exploration/things/FogExplorationTaskPathEndPoint.h"

namespace exploration {

class FogExplorationMap : public engine::Component {
 public:
  static FogExplorationMap* Instance();  // null while no land is shown
  engine::Task<> InitItems();            // several in each frame

  FogExplorationItem* GetMapItem(int itemId) const;  // null when it has gone
  void OnItemClicked(FogExplorationItem& item);
  void ShowNextPrices(int itemId);  // of what follows it on its task's path
  void OnOpeningDone();             // the explorer, or a film, has finished
  void PutPricesAway(bool isAway);
  void OnClickEndPoint(int taskId);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  static constexpr int SHOW_TASK_PATH_POP_COUNT = 3;

  void Listen(bool on);
  void OnUnlocked(int itemId);
  void OnStage(int itemId, int stage);
  void OnCloudsGo(int areaId);
  void OnRegion();
  void OnWalk();
  void ShowGoals();  // of this region's tasks
  void ShowTaskPath(int taskId);
  engine::Task<> LookAtGoal(int taskId, engine::CancelToken laid);
  void ShowPathPrices(const TaskRow& task, int withoutId, bool isFromGoal);
  void Highlight(FogExplorationItem* item);
  engine::Task<> LayTrail(engine::Vec2 from, engine::Vec2 to, const TaskRow& task, engine::CancelToken laid);
  void RemoveTrail();
  template <class Action>
  void ForAll(Action action);

  std::map<int, engine::Ref<FogExplorationItem>> m_items;
  engine::Ref<FogExplorationItem> m_highlighted;
  std::vector<engine::Ref<FogExplorationTaskPathEndPoint>> m_goals;
  std::vector<engine::Ref<engine::Node>> m_trail;
  engine::CancelSource m_trailIsLaid;
  int m_trailTask = 0, m_trailEnd = 0;  // whose way is shown, and the thing to which it leads; 0: none
};

}  // namespace exploration
