#pragma once
// What changes all the time, as a clock does, is no reason to write to the disk. Rows that were edited only while one of
// these lives go along with what else is written, or wait for a minute:
//
//   const db::InPassing itTicks;
//   AppTime = AppTime.Get().AddSeconds(passed);
namespace db {

class RowsBase;

struct InPassing {
  InPassing();
  ~InPassing();
  InPassing(const InPassing&) = delete;
  static bool MayWait(const RowsBase& rows);
};

}  // namespace db
