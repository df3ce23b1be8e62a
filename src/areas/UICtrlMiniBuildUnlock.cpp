/*
 * Shows the name, story and picture of the next area and unlocks it on a tap. The button gives
 * Unlock as the window's answer, and Unlock asks the manager again before it changes anything.
 */
#include "areas/UICtrlMiniBuildUnlock.h"

#include "app/device/VibrateManager.h"
#include "areas/AreaEvents.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"

namespace areas {

static void Unlock() {
  MiniBuildManager& build = MiniBuildManager::Instance();
  if (!build.CheckIsCanUnlockAreas()) return;
  // The manager moves on first, as the scene then shows the current area and listeners to the
  // event read the new state.
  build.UnlockNextAreas();
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::MiniBuildChange);
  AreaScene::Instance().ShowCurrentArea();
  AreaScene::Instance().ShowEffect("AreaUnlockEffect", {});
  core::EventDispatcher::Notify(event::MiniBuildAreasUnlock);
}

void UICtrlMiniBuildUnlock::RegisterEvent() {
  AddUIClickEvent(uiview->UnlockBtn, [this] { Answer(Unlock); });
}

void UICtrlMiniBuildUnlock::OnShow() {
  const MiniBuildAreasData* next = MiniBuildManager::Instance().GetNextAreasCfg();
  if (!next) return;
  uiview->Title_txt_simple->SetString(next->AreasNameId);
  // An id of 0 stands for no story, and its text is hidden.
  uiview->Description_txt_simple.SetActive(next->BackgroundStoryDicID != 0);
  if (next->BackgroundStoryDicID) uiview->Description_txt_simple->SetString(next->BackgroundStoryDicID);
  uiview->AreasPicture->sprite = assets::AssetManager::LoadSprite(next->AreasBgLock);
}

}  // namespace areas
