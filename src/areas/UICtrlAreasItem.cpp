#include "areas/UICtrlAreasItem.h"

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "areas/AreaContent.h"
#include "areas/AreaEvents.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "config/GameTable.h"
#include "core/utils/GameState.h"
#include "engine/draw/Gpu.h"
#include "home/HomePages.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlProgressHUD.h"

namespace areas {

namespace {

// Turns on the button.
struct Waiting {
  explicit Waiting(engine::Node& button) {
    auto* sign = ui::UICtrlProgressHUD::OpenUI();
    if (!sign) return;
    sign->SetLoadingTarget(&button);
    sign->SetLoadingTextVisible(false);
  }
  ~Waiting() { ui::UICtrlProgressHUD::CloseUI(); }
  Waiting(const Waiting&) = delete;
};

}  // namespace

void UICtrlAreasItem::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn, [this] { TryPlayAreasBuildVideo(); });
  AddUIClickEvent(uiview->CardBtn, [this] { GoBuild(); });
  AddUIClickEvent(uiview->BuildBtn, [this] { GoBuild(); });
  AddEvent(event::MiniBuildTaskFinish, ui::On<&UICtrlAreasItem::RefreshAll>(this));
  AddEvent(event::MiniBuildAreasFinishAnimEnd, ui::On<&UICtrlAreasItem::RefreshAll>(this));
  AddEvent(event::MiniBuildAreasUnlock, ui::On<&UICtrlAreasItem::RefreshAll>(this));
  AddEvent(app::event::OnApplicationBackToGame, ui::On<&UICtrlAreasItem::RefreshAll>(this));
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
  constexpr float kLarge = 1060, kSmall = 530, kSmallScale = 0.74f, kCard = 576, kCardWithProgress = 726;
  constexpr float kAboveLarge = 99;
  const MiniBuildManager::AreaList areas = Build().GetAreasDisplayList();
  if (index < 0 || index >= int(areas.size())) return;
  const bool isLarge = CanBuild(areas[size_t(index)]);
  Rect()->SetSize({Rect()->Size().x, isLarge ? kLarge : kSmall});
  uiview->Area->GetNode().SetLocalScale(isLarge ? 1 : kSmallScale);
  uiview->Area->SetAnchoredPosition({0, isLarge ? -kAboveLarge : 0});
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
  ShowPicture(isFinished);
  const bool canBuild = CanBuild(m_config);
  RefreshSize(index);
  uiview->TitleGround->sprite =
      assets::AssetManager::LoadSprite(canBuild ? "ui_common_ribbon" : "ui_common_ribbon_blue");
  uiview->Done.SetActive(isFinished);
  uiview->CardBtn.SetActive(canBuild);
  uiview->BuildBtn.SetActive(canBuild);
  uiview->Lock_obj.SetActive(status == MiniAreasStatus::Lock && !canBuild);
  uiview->PlayBtn.SetActive(isFinished);
  uiview->Progressbar_rec.SetActive(status == MiniAreasStatus::Building);
  const bool isPictured = m_pictured.areasId == m_config->AreasId;  // the card may have shown another one
  uiview->AreaAsBuilt.SetActive(status == MiniAreasStatus::Building && isPictured);
  if (status != MiniAreasStatus::Building) return;
  if (AreaScene::Instance().DisplayAreasId() == m_config->AreasId) ShowAsBuilt(this).Start();
  uiview->Progressbar_rec->SetValueRange({0, float(Build().GetCurAreasBuildCount())});
  uiview->Progressbar_rec->SetValue(float(Build().CurAreasFinishTaskCount()), false);
  uiview->ProgressTxt_simple->SetString(Build().GetCurrentAreaBuildProgress() + "%");
}

// It may still be on its way, and comes in then.
void UICtrlAreasItem::ShowPicture(bool isFinished) {
  using assets::AssetManager;
  const std::string group = AreaContent::CardsOf(m_config->AreasId);
  const bool isHere = AssetManager::IsGroupReady(group);
  uiview->AreasPicture->GetNode().SetActive(isHere);
  uiview->UnlockLoading_Obj.SetActive(!isHere);
  if (isHere) {
    uiview->AreasPicture->sprite =
        AssetManager::LoadSprite(isFinished ? m_config->AreasBgUnlock : m_config->AreasBgLock);
  } else {
    AssetManager::StartDownloadGroup(group, [self = engine::Ref<UICtrlAreasItem>(this)] {
      if (self) self->RefreshAll();
    });
  }
}

// What was built before stays in sight until the new picture is there. None is taken while home makes its pages ready:
// other things lie over the place then, and nobody sees this one. Back from another app, the window may lose all that
// lay on the chip a moment later.
engine::Task<> UICtrlAreasItem::ShowAsBuilt(engine::Ref<UICtrlAreasItem> self) {
  const MiniBuildAreasData* area = m_config;
  co_await engine::NextFrame();
  if (!self || m_config != area || !uiview->GetNode().IsActiveInHierarchy()) co_return;
  const Pictured asBuilt{area->AreasId, Build().CurAreasFinishTaskCount(), engine::Gpu::Session()};
  if (m_pictured == asBuilt) co_return;
  const auto picture = co_await AreaScene::Instance().Photograph();
  if (!self || !picture || m_config != area) co_return;
  m_pictured = asBuilt;
  uiview->AreaAsBuilt->sprite = picture;
  uiview->AreaAsBuilt.SetActive(true);
}

// Also for who has won all levels, and has no hammer at home any more.
void UICtrlAreasItem::GoBuild() {
  core::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
  Build().OnHomepageClickBuild();
}

void UICtrlAreasItem::TryPlayAreasBuildVideo() {
  if (!m_config) return;
  if (Build().IsExistTargetAreaData(m_config->AreasId)) {
    PlayFilm();
  } else if (core::Utils::IsNetworkState()) {
    FetchFilm(Alive()).Start();
  } else {
    net::NetWorkImprovementManager::OpenConnectionLostUI(false, "download_area_res");
  }
}

// Nobody waits long for a film.
engine::Task<> UICtrlAreasItem::FetchFilm(engine::CancelToken shown) {
  constexpr float kPatience = 5;
  constexpr int kTooSlowText = 10021;
  const std::string group = AreaContent::GroupOf(m_config->AreasId);
  const Waiting waiting(uiview->PlayBtn->GetNode());
  assets::AssetManager::StartDownloadGroup(group);
  const auto isHere = [group] { return assets::AssetManager::IsGroupReady(group); };
  if (co_await engine::Until(isHere, kPatience, shown)) {
    PlayFilm();
  } else {
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTooSlowText));
  }
}

void UICtrlAreasItem::PlayFilm() {
  analytics::Report("Build_Area_View",
                    {{"area_name", config::GameTable::GetDefaultLanguageStr(m_config->AreasNameId)}});
  UICtrlAreasBuildVideo::OpenUI({.AreasId = m_config->AreasId});
}

}  // namespace areas
