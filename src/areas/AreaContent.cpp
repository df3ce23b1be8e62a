#include "areas/AreaContent.h"

#include "analytics/Report.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "config/GameTable.h"
#include "home/UICtrlTab.h"

namespace areas::AreaContent {

std::string GroupOf(int areasId) { return "minibuildareas_" + std::to_string(areasId); }
std::string CardsOf(int areasId) { return "minibuildareabg_" + std::to_string(areasId); }

bool IsCurrentHere() {
  const MiniBuildAreasData* area = Build().GetCurAreasCfg();
  return !area || Build().IsExistTargetAreaData(area->AreasId);
}

// The current one takes its place at home from the one that stood in for it.
void OnAreaCame(int areasId) {
  AreaScene& scene = AreaScene::Instance();
  const MiniBuildAreasData* area = Build().GetCurAreasCfg();
  const bool isAwaited =
      area && area->AreasId == areasId && scene.HasScene() && scene.DisplayAreasId() != areasId;
  const home::UICtrlTab* shell = home::UICtrlTab::UICtrl();  // hidden during a level
  const bool isAtHome = shell && shell->IsActive() && !UICtrlAreasBuildVideo::UICtrl();
  if (isAwaited && isAtHome) scene.ShowCurrentArea();
}

void OnAreaDone() {
  const MiniBuildAreasData* next = Build().GetNextAreasCfg();
  if (!next || Build().IsExistTargetAreaData(next->AreasId)) return;
  Build().CheckAllAreas();
  analytics::Report("Load_NextArea_Fail",
                    {{"area_name", config::GameTable::GetDefaultLanguageStr(next->AreasNameId)}});
}

}  // namespace areas::AreaContent
