/*
 * Puts the quest's background where the scene has its sky, and shows as many pillars as the wins
 * leave.
 */
#include "events/gemquest/AbyssalGemQuestGameBG.h"

#include "app/AppFacade.h"
#include "ui/core/GUIManager.h"

namespace events {

AbyssalGemQuestGameBG* AbyssalGemQuestGameBG::OpenBehindBoard() {
  engine::Node* scene = app::AppFacade::Instance().SceneRoot();
  engine::Node* sky = scene && scene->Parent() ? scene->Parent()->Find("Background") : nullptr;
  return sky ? ui::GUIManager::Instance().AddUIItem<AbyssalGemQuestGameBG>(sky) : nullptr;
}

// Of 7 levels, 0 or 1 wins leave 7 pillars, 2 leave 6 and 7 leave 1.
void AbyssalGemQuestGameBG::Init(int levels, int won) {
  const int standing = won < 2 ? levels : levels + 1 - won;
  for (int i = 0; i < int(PillarPointList.size()); ++i) PillarPointList[size_t(i)]->SetActive(i < standing);
}

}  // namespace events
