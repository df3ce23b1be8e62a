/*
 * Runs the land as a state of the app: entering hides the area scene's spine root and builds the
 * land in a task, leaving takes it all down and shows that root again. The token from m_isThere
 * links the two, as the player may leave while the land still loads. Root is looked up afresh by
 * each method and can be null.
 */
#include "exploration/FogExplorationState.h"

#include "activities/TimeActivityControllerManager.h"
#include "app/device/VibrateManager.h"
#include "app/LoadingManager.h"
#include "areas/AreaScene.h"
#include "config/GameTable.h"
#include "core/Call.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/things/FogExplorationMapRoot.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/lives/LifeManager.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace exploration {

using app::ENState;
using core::Call;
using core::EventDispatcher;

FogExplorationMapRoot* FogExplorationState::Root() const {
  return m_root.entity ? m_root.entity->Get<FogExplorationMapRoot>() : nullptr;
}

void FogExplorationState::OnEnter(IState*) {
  Call<&areas::AreaScene::SetSpineRootActive>(false);
  Build(m_isThere.Token()).Start();
}

// Behind the curtain. Without a land it opens at home again, with a word.
engine::Task<> FogExplorationState::Build(engine::CancelToken entered) {
  constexpr int kNoLandText = 919227;
  m_root = assets::AssetManager::Instantiate("FogExplorationMapRoot");
  FogExplorationMapRoot* root = Root();
  bool isThere = false;
  // Without a root isThere stays false, so a failed Instantiate and a failed Init take the same
  // way home.
  if (root) isThere = co_await root->Init(FogExplorationActivityData::Instance().CurMapId);
  // OnExist may have released m_root during the wait, which leaves the root pointer stale, so
  // nothing may touch it before this check.
  if (entered.IsCancelled()) co_return;
  if (isThere) {
    root->BeginFirstVisit();
    co_return app::LoadingManager::Instance().Finish(app::SceneType::FogExploration);
  }
  // m_root is not released here; OnExist does that for a land that failed as well.
  SwitchState(ENState::enMain);
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kNoLandText));
}

void FogExplorationState::OnRender() {
  if (FogExplorationMapRoot* root = Root()) root->OnLoadingPresentationFinished();
  EventDispatcher::Notify(ui::event::AutoPopFogExplorationOn);
}

void FogExplorationState::OnExist() {
  // Comes first, so that a Build still waiting stops at its check instead of going on with a land
  // that is gone.
  m_isThere.Cancel();
  EventDispatcher::Notify(ui::event::AutoPopFogExplorationClear);
  Call<&rewards::RewardMoveManager::OnStopAllMove>();
  Call<&ui::GUIManager::CloseAllUI>();
  // Needs the entity, so it has to run before m_root is released.
  if (FogExplorationMapRoot* root = Root()) root->Clear();
  m_root.Release();
  Call<&areas::AreaScene::SetSpineRootActive>(true);
  Call<&assets::AssetManager::UnloadUnusedAssets>();
}

void FogExplorationState::OnFixedUpdate() {
  Call<&ui::GUIManager::OnFixedUpdate>();
  Call<&app::VibrateManager::FixedUpdate>();
  Call<&activities::TimeActivityControllerManager::OnFixedUpdate>();
  Call<&player::User::OnFixedUpdate>();
  Call<&rewards::LifeManager::OnFixedUpdate>();
}

}  // namespace exploration
