#pragma once
// Sends the records. One that can't be sent now waits on the phone until the server has it.
#include "adverts/recorder/EventFactory.h"
#include "analytics/reports/Outbox.h"
#include "core/SingletonBase.h"

namespace adverts::recorder {

struct EventInfoData {
  static constexpr db::TableInfo Table{.name = "EventInfoTable", .key = "EventId", .autoIncrement = true};
  static constexpr auto Day = "EventDay";
  int EventId = 0;
  std::string EventDay;  // "2026-03-10"
  db::Blob EventData;
  FIELDS(EventId, EventDay, EventData)
};

class AdEventUtils : public core::SingletonBase<AdEventUtils>, private analytics::Outbox {
 public:
  void Init();                                      // what has waited goes out, too
  static engine::Task<> UploadEvent(GEvent event);  // at once, if it may
  static void SaveEventToDB(GEvent event);          // and later: the game may end now

 private:
  friend class core::SingletonBase<AdEventUtils>;
  AdEventUtils();
  static engine::Task<bool> Post(std::string body);
  engine::Task<Sent> SendSome(engine::CancelToken run) override;
  std::string Address() const override;
  static analytics::WaitingRows<EventInfoData>& Cache();
  engine::CancelSource m_run;
};

}  // namespace adverts::recorder
