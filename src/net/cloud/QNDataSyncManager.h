#pragma once
// Brings what the cloud has of the player to this phone: after the first start, after each one, and when the network is
// back. It is taken where another phone has gone on playing, and left where this one has; what was played on both goes
// on where the player came further, with all that he bought on either. The records arrive first, and then replace those
// of the phone in one step, at home: no end of the game comes between them.
//
//   if (QNDataSyncManager::Instance().IsPullingData()) ...   // the player's data may change at once
//
// What could not be read stays as it is, here and there.
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "core/SingletonBase.h"
#include "core/time/DateTime.h"
#include "engine/loop/Task.h"
#include "net/cloud/CloudRecords.h"

namespace account {
struct LoginResponseUserData;
}

namespace net {

enum class ObtainDbDataType {
  NewDeviceLogin,
  Reinstall,
  SelfSocialLogin,
  NewSocialLogin,
  AnotherOldSocialLogin,
  LinkNewSocial,
  RestartApp,
  SwitchToDeviceAccount
};

// What has arrived.
struct DbPullData {
  ObtainDbDataType Type = ObtainDbDataType::RestartApp;
  std::map<storage::UserDataType, std::string> records;  // bytes; empty where the cloud has none
  core::DateTime LevelCreatedTime, LevelUpdatedTime;     // of the record of levels

  bool Has(storage::UserDataType type) const { return records.contains(type); }
  template <class Record>
  std::optional<Record> Find(storage::UserDataType type) const {
    const auto at = records.find(type);
    Record record;
    if (at == records.end() || at->second.empty() || !record.ParseFromString(at->second)) return {};
    return record;
  }
};

// What becomes of a game that is found once the player has begun anew: see account/returning/.
enum class RestoreDecision { ApplyServerData, DiscardServerData, WaitForUserConfirm };

class QNDataSyncManager : public core::SingletonBase<QNDataSyncManager> {
 public:
  void OnLogin();  // after an update the game knows more of what it has brought down before
  void OnStartSyncData(ObtainDbDataType type);
  void OnConnectivityChange(bool isConnect);
  void Tick();        // in every step: what has failed is tried again, after growing pauses
  void OnNoAnswer();  // of the cloud, or to signing in there: in the end a copy elsewhere is taken
  void OnAppQuit();

  bool IsPullingData() const { return m_isPulling; }
  static bool MayApply();                               // he is at home, or on the way there
  bool IsInStep() const;                                // this run knows what the cloud has
  bool IsAccountReady() const;                          // nothing is to be waited for
  bool IsGameComing() const { return m_isGameComing; }  // one further than here, and not all of it has come

  // The records' texts by their names, of a copy that somebody has elsewhere. Taken where this phone has nothing of the
  // player yet.
  bool ApplySavedGame(const std::map<std::string, std::string>& texts, const std::string& whose);
  // What is played here is a copy of that account's game: the rest of it comes.
  void GoOnAs(const account::LoginResponseUserData& owner);

  // The player's answer, after WaitForUserConfirm.
  const DbPullData* GetPendingReinstallData() const { return m_pending.get(); }
  static void KeepHistoryOf(const DbPullData& turnedDown);  // of purchases, without their goods
  void ApplyPendingReinstallData();
  void DiscardPendingReinstallData();

 private:
  friend class core::SingletonBase<QNDataSyncManager>;
  QNDataSyncManager();

  enum class Arrival { Here, Unreadable, NoAnswer };
  // Of what the cloud has: everything, only what goes further than here, or nothing, because the player has turned it
  // down.
  enum class Take { All, Further, Nothing };
  void OnBackToGame();  // another phone may have gone on meanwhile
  void OnMove() { m_hasMoved = true; }
  void OnBoosterUsed(int /*productId*/) { m_hasMoved = true; }
  engine::Task<> Pull(ObtainDbDataType type, engine::CancelToken run);
  engine::Task<> BringSavedGame();
  engine::Task<bool> TryGetAllTargetPriorityData(std::shared_ptr<DbPullData> pull,
                                                 storage::CsDataPriority priority, engine::CancelToken run);
  engine::Task<Arrival> GetUserDataByKey(const CsDataBase* record, std::shared_ptr<DbPullData> pull,
                                         engine::CancelToken run);
  engine::Task<> WaitForHome(std::shared_ptr<DbPullData> pull, engine::CancelToken run);
  void Settle(const DbPullData& pull, Take take);
  void SettleRecord(const CsDataBase& record, const DbPullData& pull, Take take, bool isFirstTime);
  void SettleAndEnd(const DbPullData& pull, Take take);
  void End(Take taken);
  void EndUnsettled();
  void ReportFetched(bool ok) const;
  void TellThatDataChanged();

  bool m_isPulling = false, m_isInStep = false, m_isAwaitingSavedGame = false;
  bool m_isNewPlayerTold = false, m_isGameComing = false, m_isWaitingForHome = false;
  bool m_hasMoved = false;        // in a level, since he is here
  float m_untilNextTry, m_pause;  // seconds
  double m_began = 0;
  int m_failures = 0, m_halves = 0;  // in a row: without an answer, and with some
  std::shared_ptr<const DbPullData> m_pending;
  engine::CancelSource m_run;
};

}  // namespace net
