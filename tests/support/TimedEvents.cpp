#include "support/TimedEvents.h"

#include "activities/TimeActivityControllerManager.h"
#include "core/utils/Screen.h"
#include "engine/content/Content.h"
#include "storage/StorageModule.h"
#include "support/ProbeState.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/AutoPopUIManager.h"

namespace tests {

using activities::TimeActivityControllerManager;
using app::ENState;

TimedEvents::TimedEvents(std::initializer_list<const char*> tables) {
  LoadTables({"AutoPopTable", "TimeActivityControllerTable", "TimeActivityOpenConfigTable"});
  LoadTables(tables);
  engine::Content::AddBuiltIn("levels/009999", "");  // the way goes on after the level that is won
  for (ENState state : {ENState::enMain, ENState::enGamePlay}) ProbeState::Put(state, m_states);
  user().SeasonActivityIsWaitPassLevelForNextLoop = true;  // or it greets the player before all others
}
TimedEvents::~TimedEvents() {
  End();
  app::AppStateManager::Instance().Clear();
}

void TimedEvents::Begin() {
  TimeActivityControllerManager::Instance().Init();
  GoTo(ENState::enMain);
  Check();
}

void TimedEvents::End() {
  GoTo(ENState::enGamePlay);
  ui::GUIManager::Instance().CloseAllUI();
  for (const auto& pop : config::GameTable::AutoPopTableAsset.Rows()) {
    ui::AutoPopUIManager::Instance().CancelUI(pop.id);
  }
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);  // what has no place of its own among them
  for (storage::IStorageModule* module : storage::IStorageModule::All()) module->Clear();
}

void TimedEvents::StartAnew() {
  End();
  Restart();
  Begin();
}

void TimedEvents::GoTo(ENState state) {
  app::AppStateManager::Instance().SwitchState(state);
  if (state == ENState::enMain) ui::AutoPopUIManager::Instance().BeginVisit();
  core::EventDispatcher::Notify(state == ENState::enMain ? ui::event::AutoUIPopCheckRestart
                                                         : ui::event::AutoUIPopCheckPause);
}

void TimedEvents::Check() {
  ui::AutoPopUIManager::Instance().BeginVisit();  // none of these tests is about how much home says at once
  for (float passed = 0; passed <= 1; passed += core::Utils::GetFixedUnscaledDeltaTime())
    TimeActivityControllerManager::Instance().OnFixedUpdate();
  Wait(1);
}

}  // namespace tests
