/*
 * Drives the timetable of the events by hand and imitates program restarts and a second phone.
 * Begin initialises the controllers and goes home, End leaves home and clears windows, pop-ups and
 * storage modules, and a restart is End, Restart and Begin in that order. A phone is a persistent
 * folder: SwapPhones exchanges the current one with the one put away, and TakeOtherPhone also
 * carries the cloud records and the game's time across. Check lets about a second of the timetable
 * pass, and tests call it after changing the time or the state.
 */
#include "support/TimedEvents.h"

#include <filesystem>

#include "activities/TimeActivityControllerManager.h"
#include "core/utils/Screen.h"
#include "engine/content/Content.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "net/cloud/CloudRecords.h"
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
  level::LevelManager::Instance().SetLevel({});      // that is no hard one
  for (ENState state : {ENState::enMain, ENState::enGamePlay}) ProbeState::Put(state, m_states);
  // Or they greet the player before all others.
  user().SeasonActivityIsWaitPassLevelForNextLoop = true;
  user().FlyDogIsPop = true;
}
TimedEvents::~TimedEvents() {
  End();
  // Back on the first phone, m_otherPhone names the extra folder again. Without the swap the next
  // line would delete the first phone's folder and leave the extra one behind.
  if (m_isOnOther) SwapPhones();
  if (!m_otherPhone.empty()) std::filesystem::remove_all(m_otherPhone);
  app::AppStateManager::Instance().Clear();
}

void TimedEvents::Begin() {
  TimeActivityControllerManager::Instance().Init();
  GoTo(ENState::enMain);
  Check();
}

void TimedEvents::End() {
  // Home is left first, which pauses the pop-up check, so nothing new is queued while the rest is
  // being cleared.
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

void TimedEvents::ChangePhone(bool isCloudLate) {
  TakeOtherPhone(isCloudLate);
  Begin();
}

void TimedEvents::SwapPhones() {
  EndPlayer();
  char folder[] = "/tmp/match3-test-XXXXXX";
  if (m_otherPhone.empty()) m_otherPhone = ::mkdtemp(folder);
  // With A in use and a new folder B, `taken` becomes B and A is put away; the next call turns
  // that round. The preferences have to be reloaded after the change, or those of the old folder
  // would stay in memory.
  const std::string taken = std::exchange(m_otherPhone, engine::Files::PersistentFolder());
  engine::Files::SetPersistentFolder(taken);
  engine::Preferences::Reload();
  StartPlayer();
  m_isOnOther = !m_isOnOther;
}

void TimedEvents::TakeOtherPhone(bool isCloudLate) {
  // The uploads are taken before End, which clears the storage modules. The records themselves are
  // kept as pointers and must outlive the restart, as the bytes are applied to them afterwards.
  std::vector<std::pair<const net::CsDataBase*, std::string>> cloud;
  for (const auto& record : net::CloudRecords::All().List())
    cloud.emplace_back(record.get(), record->GetUploadData());
  const core::DateTime now = user().AppTime;
  End();
  SwapPhones();
  user().FixAppTime(now);
  // In the late case the events are set up before the cloud's data arrives, and Begin initialises
  // them a second time. Otherwise the data is there before the first Init.
  if (isCloudLate) TimeActivityControllerManager::Instance().Init();
  for (const auto& [record, bytes] : cloud) record->ApplyData(bytes);
  TimeActivityControllerManager::Instance().OnApplyPulledActivityData();
  core::EventDispatcher::Notify(level::event::OnApplyDataEnd);
}

void TimedEvents::GoTo(ENState state) {
  app::AppStateManager::Instance().SwitchState(state);
  if (state == ENState::enMain) ui::AutoPopUIManager::Instance().BeginVisit();
  core::EventDispatcher::Notify(state == ENState::enMain ? ui::event::AutoUIPopCheckRestart
                                                         : ui::event::AutoUIPopCheckPause);
}

void TimedEvents::Check() {
  ui::AutoPopUIManager::Instance().BeginVisit();  // none of these tests is about how much home says at once
  // Counts from 0 up to and including 1: a step of 0.25 would give five calls, not four.
  for (float passed = 0; passed <= 1; passed += core::Utils::GetFixedUnscaledDeltaTime())
    TimeActivityControllerManager::Instance().OnFixedUpdate();
  Wait(1);
}

void TimedEvents::Pass(int seconds) {
  user().FixAppTime(user().AppTime.Get().AddSeconds(seconds));
  Check();
  Wait(2);
}

void TimedEvents::TapOnceThere(const char* button) {
  // If the button hasn't come after 20 seconds, the loop just ends and Click reports the failure.
  for (int second = 0; second < 20 && !IsShown(button); ++second) Wait(1);
  Wait(1);
  Click(button);
}

}  // namespace tests
