#pragma once
// The player is here again, after a start or out of the background: how long was he away, and has a new day begun? He may
// have played on another phone meanwhile, and what the cloud has of that arrives some moments after him. So:
//
// - what depends on how long he was away waits for its records, or some seconds. It has a line in Visit::TellAbsence.
// - a new day begins at once. Records that are taken later bring the counts of their own day, and that may be an earlier
//   one: then it begins for them, too.
#include <optional>

#include "core/SingletonBase.h"
#include "core/time/DateTime.h"
#include "engine/loop/Cancel.h"
#include "engine/loop/Task.h"

namespace player {

class Visit : public core::SingletonBase<Visit> {
 public:
  void OnLogin();
  void OnBackToGame();
  void OnRecordsTaken();             // another phone's are his now
  void Forget() { m_left.reset(); }  // somebody else begins

  // When he was last here, on whichever phone. Nothing while that isn't known, and for who was never here.
  std::optional<core::DateTime> EndOfLast() const { return m_isKnown ? m_left : std::nullopt; }
  int DaysAway() const;  // whole ones

  std::optional<core::DateTime> DayOfRecords;  // that of the counts in those that are being taken

 private:
  friend class core::SingletonBase<Visit>;
  Visit() = default;
  void Begin();
  engine::Task<> AskForAbsence(engine::CancelToken visit);
  void TellAbsence();

  std::optional<core::DateTime> m_left;
  bool m_isKnown = false;
  engine::CancelSource m_visit;
};

}  // namespace player
