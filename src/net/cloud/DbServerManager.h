#pragma once
// Brings the player's records up to the cloud. Nobody has to say that one has changed: every five seconds this looks for
// itself what isn't as the cloud has confirmed it. So a record has to stay the same as long as nothing has changed: it
// holds when something happened, never what time it is.
//
// What has changed goes up some seconds later, all of it together, and again until the cloud has confirmed it, in this
// run or in a later one; at once when the player puts the phone away. Nothing goes up before this phone has seen what
// the cloud has: see QNDataSyncManager.h.
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "net/cloud/CloudRecords.h"

namespace net {

class Delivery;
struct ServerAnswer;

class DbServerManager : public core::SingletonBase<DbServerManager> {
 public:
  void Tick();  // in every step
  void OnApplicationFocus(bool isFocused);

  void UpdateAllDirtyData();               // all that has changed, now
  engine::Task<bool> BringUpEverything();  // all that has changed: true once the cloud has confirmed it
  bool IsCanUpdateServerData() const;
  bool IsAtRest() const;       // nothing is on its way, or will be by itself
  void BringUpBeforeTheEnd();  // of the program: waits a moment for it
  void OnAppQuit();

  // For a saved game: texts by their keys.
  std::map<std::string, std::string> GetLevelEndSerializedData() const;

  // --- the game doesn't call these yet ---
  void UpdateAllDatas();  // everything: what the cloud has is of no use any more
  engine::Task<ServerAnswer> DeleteData(storage::UserDataType type);
  engine::Task<ServerAnswer> GetAllServerStorageData();  // the first thirty
  engine::Task<ServerAnswer> DeleteAllServerStorageData();
  std::map<std::string, std::string> GetFirstPrioritySerializedData() const;

 private:
  friend class core::SingletonBase<DbServerManager>;
  DbServerManager();

  struct Waiting {
    const CsDataBase* record;
    double uploadTime;  // never, for one that only goes along with others
  };
  struct Parcel {
    const CsDataBase* record;
    int64_t version, content;
    std::string text;
  };
  float Delay(storage::CsDataPriority priority) const;
  void FindChanges();
  void UpdateData(const CsDataBase& record);  // it has changed
  void Check();
  void AskForNews();
  std::vector<const CsDataBase*> AllWaiting() const;
  void Upload(const std::vector<const CsDataBase*>& records);
  std::vector<Parcel> Pack(const std::vector<const CsDataBase*>& records);
  engine::Task<bool> Send(std::vector<Parcel> parcels, engine::CancelToken run);
  void Confirm(const Parcel& parcel);
  void ReportFailure(const Parcel& parcel, const ServerAnswer& answer);

  std::vector<Waiting> m_queue;  // the next one first
  double m_clock = 0;            // seconds; the game may be open for weeks
  double m_nextQuestion;         // whether there is news
  float m_sinceCheck = 0, m_pause;
  bool m_isFocused = true, m_isPeak = false, m_knowsBulk = true;
  int m_sending = 0;
  std::shared_ptr<const Delivery> m_latest;
  engine::CancelSource m_run;
  std::set<std::string> m_reported;
};

}  // namespace net
