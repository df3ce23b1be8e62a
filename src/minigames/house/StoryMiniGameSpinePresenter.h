#pragma once
// A house before the player's eyes: a page of parts, each a template of its own. What a step builds takes the place of what
// stood there. Its parts play "tobuild" once and then "idle".
#include <map>
#include <string>

#include "assets/AssetManager.h"
#include "engine/loop/Task.h"
#include "engine/motion/Skeleton.h"
#include "minigames/house/StoryMiniGameTables.h"

namespace minigames {

class StoryMiniGameSpinePresenter {
 public:
  ~StoryMiniGameSpinePresenter() { ReleaseAssets(); }

  void Init(int sceneID, const std::vector<int>& completedStepOrders);  // as far as it is built
  void ReleaseAssets();
  void FitCamera() const;  // so that the page is as wide as the screen

  const StoryMiniGameStepTableData* GetNextPendingStep(const std::vector<int>& completedStepOrders) const;
  engine::Task<> PlayBuildStep(const StoryMiniGameStepTableData& step, engine::CancelToken alive);
  bool IsVisible(const std::string& part) const { return m_parts.contains(part); }

 private:
  engine::Skeleton* Show(const std::string& part);  // null without such a template
  float Play(const std::string& part, std::string_view animation, bool loop);
  void Destroy(const std::string& part);

  int m_sceneID = 0;
  std::map<std::string, assets::EntityObject> m_parts;
};

}  // namespace minigames
