/*
 * Lays a map over the area scene while a round is open and takes it away afterwards. Refresh
 * compares the round with what is shown, and builds or destroys the map; RefreshTheme then picks
 * its picture by the stage. Both work on the one map kept in s_shown, while OnLate hides its
 * ground as long as a building window is open.
 */
#include "level/infinite/InfiniteLevelBg.h"

#include <algorithm>

#include "areas/AreaLenses.h"
#include "areas/AreaScene.h"
#include "areas/GoesOnAside.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "areas/UICtrlAreasFinish.h"
#include "areas/UICtrlMiniBuildNew.h"
#include "assets/AssetManager.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "home/HomepageManager.h"
#include "level/infinite/InfiniteLevelsManager.h"

namespace level {
namespace {

constexpr char kPictures[] = "infinitelevel";  // fetched once all levels are won, before a round begins
constexpr int kLooks = 3;

engine::Ref<InfiniteLevelBg> s_shown;

bool IsPlaceLookedAt() {
  return areas::UICtrlMiniBuildNew::UICtrl() || areas::UICtrlAreasFinish::UICtrl() ||
         areas::UICtrlAreasBuildVideo::UICtrl();
}

}  // namespace

void InfiniteLevelBg::Refresh() {
  using assets::AssetManager;
  const bool isOpen = InfiniteLevelsManager::Instance().IsOpen();
  if (!isOpen && s_shown) s_shown->GetNode().Destroy();
  if (!isOpen && !home::HomepageManager::IsPassAllLevel()) return;
  // Refresh is handed over as the callback, so everything is asked again when the pictures are
  // there: a round that has ended meanwhile gets no map.
  if (!AssetManager::IsGroupReady(kPictures)) return AssetManager::StartDownloadGroup(kPictures, &Refresh);
  engine::Node* scene = areas::AreaScene::Instance().Root();
  // A map that is already shown ends the call here, so calling again doesn't build a second one.
  if (!isOpen || s_shown || !scene) return;
  if (engine::Node* node = AssetManager::Instantiate("InfiniteLevelBg", scene).entity.Get())
    s_shown = node->Get<InfiniteLevelBg>();
  RefreshTheme();
  if (s_shown) areas::GoesOnAside::AddTo(s_shown->GetNode(), *scene);
}

void InfiniteLevelBg::RefreshTheme() {
  if (!s_shown || !s_shown->Ground) return;
  // Stage 0 takes the first look, and stage 5 the third, infinite_map_3.
  const int look = std::clamp(InfiniteLevelsManager::Instance().GetOldStage(), 1, kLooks);
  s_shown->Ground->sprite = assets::AssetManager::LoadSprite(engine::Format("infinite_map_{}", look));
}

// The lens that photographs the place for its card looks past it; that of a level sees it as he does.
void InfiniteLevelBg::OnLate() {
  if (GetNode().Layer() == areas::kLayerOfPhoto) core::Utility::SetLayers(GetNode(), 0);
  // Only the picture is switched off, not the node, so that OnLate goes on running and can bring
  // it back.
  if (Ground) Ground->SetEnabled(!IsPlaceLookedAt());
}

}  // namespace level
