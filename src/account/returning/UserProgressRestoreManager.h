#pragma once
// Two games of one player: somebody has installed the game again, and begun anew before the old progress was found in
// the cloud. He is asked which one goes on, and once more before the other one goes.
//
// An old game that was far isn't gone when it is turned down. The new one gets an account of its own, by another name of
// the device, and the old one waits behind an icon at home until the new one is far, too; then it takes the old one's
// place in the cloud. Each step can be cut off: the next start goes on from RestoreProgressStatus, and nothing goes
// before the cloud has confirmed what replaces it.
#include "account/AccountComparison.h"
#include "account/returning/ReturnProtectLocalData.h"
#include "core/SingletonBase.h"
#include "core/time/DateTime.h"
#include "engine/loop/Task.h"
#include "home/HomeIcons.h"
#include "net/cloud/QNDataSyncManager.h"

namespace account {

enum class RestoreStrategy { AutoRestore, NeedConfirm, NoRestore };

class UserProgressRestoreManager : public core::SingletonBase<UserProgressRestoreManager>,
                                   public home::IIconManager {
 public:
  // --- the cloud has found an old game ---
  net::RestoreDecision EvaluateRestoreDecision(const net::DbPullData& pullData);
  bool IsOldGameTurnedDown() const;  // the new one takes its place
  void OnRestored(const net::DbPullData& pullData);
  void OnPullDataEnded();

  // --- the question ---
  bool HasPendingRestore() const;
  bool TryShowRestorePopupIfNeeded();  // at home, whose pop-ups wait until it is answered

  // --- the icon ---
  bool IsRestoreEntryActive() const;
  home::enIconType IconType() const override { return home::enIconType::enRestoreProgress; }
  bool CheckIconActive() override { return IsRestoreEntryActive(); }
  void OpenRestorePopupFromEntry();

  // By which this phone's player signs in; empty: the phone's own.
  std::string GetTempDeviceId() const;

 private:
  friend class core::SingletonBase<UserProgressRestoreManager>;
  UserProgressRestoreManager();
  bool IsCurrentlyOnTempAccount() const;
  static RestoreStrategy DetermineRestoreStrategy(int sinceLastDays, int oldLevel);

  engine::Task<> Ask(engine::Task<> (UserProgressRestoreManager::*question)());  // unless one is open
  engine::Task<> ShowRestorePopupAsync();
  engine::Task<> AskFromEntry();
  engine::Task<> KeepNewGame();
  engine::Task<bool> SwitchToTempAccountAsync();
  engine::Task<> ExecuteRestoreFromEntryAsync();

  void OnMaxLevelAddSuccess();
  engine::Task<> FinalizeNewAccountAndDiscardOriginalAsync();
  engine::Task<> DeleteTempAccount();

  bool m_isShowingRestorePopup = false, m_isFinalizing = false;
};

}  // namespace account
