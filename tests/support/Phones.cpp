/*
 * Plays several phones within one process: a phone is a folder of kept data and a device name. To
 * change it, the player ends, the persistent folder is moved, and the player starts again from
 * what lies there. Loop, sync and storage advance only by explicit steps, which the waiting calls
 * repeat until their condition holds.
 */
#include "support/Phones.h"

#include <filesystem>

#include "app/device/Platform.h"
#include "core/ActionManager.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/QNRequestHelper.h"
#include "storage/StorageManager.h"
#include "storage/StorageModule.h"
#include "support/ProbeState.h"

namespace tests {

using net::DbServerManager;
using net::QNDataSyncManager;

Phones::Phones() : m_folders{engine::Files::PersistentFolder()} {
  LoadTables({"MiniBuildTable", "MiniBuildAreasTable", "MiniBuildAreasConsumeTable"});
  ProbeState::Put(app::ENState::enMain, heard);
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  net::QNRequestHelper::Timeout = 0.3f;
  TurnOn("one");
}

Phones::~Phones() {
  // Back to the folder that was there at the start, before the others are removed. TakePhone ends
  // by turning the phone on, hence the second TurnOff.
  TakePhone(m_folders.front());
  TurnOff();
  // The probe state writes to `heard` by reference, so this comes while that string still exists.
  app::AppStateManager::Instance().Clear();
  for (size_t i = 1; i < m_folders.size(); ++i) std::filesystem::remove_all(m_folders[i]);
}

void Phones::TurnOn(const std::string& device) {
  app::Platform::SetDeviceId(device);
  app::Platform::Instance().Init();
  app::Platform::Instance().Start();
}
void Phones::TurnOff() { QNDataSyncManager::Instance().OnAppQuit(); }

std::string Phones::NewPhone() {
  char path[] = "/tmp/match3-test-XXXXXX";
  return m_folders.emplace_back(::mkdtemp(path));
}

void Phones::TakePhone(const std::string& folder, const std::string& device) {
  TurnOff();
  storage::StorageManager::Instance().Commit();
  for (storage::IStorageModule* module : storage::IStorageModule::All()) module->Clear();
  EndPlayer();
  engine::Files::SetPersistentFolder(folder);
  // EndPlayer has reloaded them too, but from the old folder.
  engine::Preferences::Reload();
  StartPlayer();
  TurnOn(device);
}

void Phones::LetTimePass() {
  core::ActionManager::Instance().OnUpdate();
  QNDataSyncManager::Instance().Tick();
  DbServerManager::Instance().Tick();
  storage::StorageManager::Instance().Update();
  engine::Loop::RunSteps(1);
  std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

bool Phones::IsInStep() { return QNDataSyncManager::Instance().IsInStep(); }

bool Phones::Uploads() {
  DbServerManager::Instance().UpdateAllDirtyData();
  return Comes([] { return DbServerManager::Instance().IsAtRest(); });
}

}  // namespace tests
