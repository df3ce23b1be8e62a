#pragma once
// Reports to analytics: how the game is played. Features don't call this: what they tell by analytics/Report.h
// arrives here. Nobody waits for a report, and none fails.
//
// What the player has agreed to holds: not asked yet, reports wait on the phone, a week at most; refused, nothing
// is kept. EventFacts.h says what goes with each report.
#include <memory>
#include <string_view>

#include "analytics/Report.h"
#include "core/SingletonBase.h"
#include "engine/loop/Cancel.h"

namespace analytics {

class ESSQLiteDB;
class EventUpload;

class BuryingPointMgr : public core::SingletonBase<BuryingPointMgr> {
 public:
  void add(std::string_view eventName, const Parameters& parameters = {});

  void Start();            // from now on they are kept on the disk
  void StartReadEvents();  // and sent; once the player is signed in
  void OnDestroy();        // the game ends

  // Some are told by a share of the players, or by those who buy.
  static bool ShouldReportEvent(std::string_view eventName);

 private:
  friend class core::SingletonBase<BuryingPointMgr>;
  BuryingPointMgr();
  ~BuryingPointMgr();
  bool m_isQuit = false, m_isReading = false;
  std::unique_ptr<ESSQLiteDB> m_tableDB;
  std::unique_ptr<EventUpload> m_upload;
  engine::CancelSource m_run;
};

}  // namespace analytics
