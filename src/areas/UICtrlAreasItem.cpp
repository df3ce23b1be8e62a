#include "areas/UICtrlAreasItem.h"

#include "analytics/Report.h"
#include "areas/AreaEvents.h"
#include "areas/MiniBuildManager.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "config/GameTable.h"
#include "home/HomePages.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace areas {

constexpr int kNotHereText = 20756;

void UICtrlAreasItem::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn, [this] { TryPlayAreasBuildVideo(); });
  AddUIClickEvent(uiview->CardBtn, [this] { GoBuild(); });
  AddUIClickEvent(uiview->BuildBtn, [this] { GoBuild(); });
  AddEvent(event::MiniBuildTaskFinish, ui::On<&UICtrlAreasItem::RefreshAll>(this));
  AddEvent(event::MiniBuildAreasFinishAnimEnd, ui::On<&UICtrlAreasItem::RefreshAll>(this));
  AddEvent(event::MiniBuildAreasUnlock, ui::On<&UICtrlAreasItem::RefreshAll>(this));
}

UICtrlAreasItem::MiniAreasStatus UICtrlAreasItem::Status() const {
  const bool isCurrent = m_config == Build().GetCurAreasCfg();
  if (Build().GetAreasIsFinish(m_config->AreasId) || (isCurrent && Build().IsAllBuildTaskFinish()))
    return MiniAreasStatus::Finish;
  return isCurrent ? MiniAreasStatus::Building : MiniAreasStatus::Lock;
}

// One that is next is opened where building begins.
bool UICtrlAreasItem::CanBuild(const MiniBuildAreasData* area) {
  const bool isBuilding = area == Build().GetCurAreasCfg() && !Build().GetAreasIsFinish(area->AreasId) &&
                          !Build().IsAllBuildTaskFinish();
  return isBuilding || (area == Build().GetNextAreasCfg() && Build().CheckIsCanUnlockAreas());
}

void UICtrlAreasItem::RefreshSize(int index) {
  constexpr float kLarge = 862, kSmall = 530, kSmallScale = 0.74f, kCard = 576, kCardWithProgress = 726;
  const MiniBuildManager::AreaList areas = Build().GetAreasDisplayList();
  if (index < 0 || index >= int(areas.size())) return;
  const bool isLarge = CanBuild(areas[size_t(index)]);
  Rect()->SetSize({Rect()->Size().x, isLarge ? kLarge : kSmall});
  uiview->Area->GetNode().SetLocalScale(isLarge ? 1 : kSmallScale);
  uiview->Ground->SetSize({uiview->Ground->Size().x, isLarge ? kCardWithProgress : kCard});
}

void UICtrlAreasItem::RefreshAll() {
  const MiniBuildManager::AreaList areas = Build().GetAreasDisplayList();
  const int index = Index;
  if (index < 0 || index >= int(areas.size())) return;
  m_config = areas[size_t(index)];
  const MiniAreasStatus status = Status();
  const bool isFinished = status == MiniAreasStatus::Finish;
  uiview->Title->SetString(m_config->AreasNameId);
  uiview->AreasPicture->sprite =
      assets::AssetManager::LoadSprite(isFinished ? m_config->AreasBgUnlock : m_config->AreasBgLock);
  const bool canBuild = CanBuild(m_config);
  RefreshSize(index);
  uiview->TitleGround->sprite = assets::AssetManager::LoadSprite(canBuild ? "ui_common_ribbon" : "ui_common_ribbon_blue");
  uiview->Done.SetActive(isFinished);
  uiview->CardBtn.SetActive(canBuild);
  uiview->BuildBtn.SetActive(canBuild);
  uiview->Lock_obj.SetActive(status == MiniAreasStatus::Lock && !canBuild);
  uiview->PlayBtn.SetActive(isFinished);
  uiview->Progressbar_rec.SetActive(status == MiniAreasStatus::Building);
  if (status != MiniAreasStatus::Building) return;
  uiview->Progressbar_rec->SetValueRange({0, float(Build().GetCurAreasBuildCount())});
  uiview->Progressbar_rec->SetValue(float(Build().CurAreasFinishTaskCount()), false);
  uiview->ProgressTxt_simple->SetString(Build().GetCurrentAreaBuildProgress() + "%");
}

// Also for who has won all levels, and has no hammer at home any more.
void UICtrlAreasItem::GoBuild() {
  app::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
  Build().OnHomepageClickBuild();
}

void UICtrlAreasItem::TryPlayAreasBuildVideo() {
  if (!m_config) return;
  analytics::Report("Build_Area_View",
                    {{"area_name", config::GameTable::GetDefaultLanguageStr(m_config->AreasNameId)}});
  if (Build().IsExistTargetAreaData(m_config->AreasId)) {
    UICtrlAreasBuildVideo::OpenUI({.AreasId = m_config->AreasId});
  } else {
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kNotHereText));
  }
}

}  // namespace areas
