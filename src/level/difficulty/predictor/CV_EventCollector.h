#pragma once
// Keeps of what analytics is told that from which purchases can be foreseen. The file is written and read by a
// worker, in the order in which it was asked.
//
//   CV_EventCollector::Instance().Collect("game_end", {{"status", "complete"}});
#include <functional>
#include <memory>

#include "analytics/Report.h"
#include "core/SingletonBase.h"
#include "level/difficulty/predictor/CV_DatabaseService.h"

namespace level {

class CV_EventCollector : public core::SingletonBase<CV_EventCollector> {
 public:
  static constexpr int MaxTrackedLevel = 500;

  void Init(bool isFresh);  // opens the file; of a fresh player it keeps nothing
  bool IsOpen() const { return m_database != nullptr; }
  void Collect(std::string_view event, const analytics::Parameters& parameters);
  void Stop() { m_isStopped = true; }                                   // for the rest of the run
  void HandleInstall(const UserProfileRow& profile, bool forceUpdate);  // else only when there is none
  // Does nothing when the file can't be opened. What fails is logged.
  void Run(std::function<void(CV_DatabaseService&)> work);
  void OnAppQuit();

 private:
  friend class core::SingletonBase<CV_EventCollector>;
  CV_EventCollector() = default;
  using Slot = std::unique_ptr<CV_DatabaseService>;  // empty until the worker has opened it
  std::shared_ptr<Slot> m_database;
  bool m_isStopped = false;
};

}  // namespace level
