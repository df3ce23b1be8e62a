#pragma once
// Writes the records: what happened to an advert, and to whom. On the main thread, which knows all that.
#include <functional>

#include "adverts/recorder/TrackedAds.h"
#include "records/AdEvents.pb.h"

namespace adverts::recorder {

using EventV1::GEvent;

// The back end knows them by number, too; there is no 6.
NAMED_ENUM(EventName, int, request_summary, ad_chance, ad_impression, ad_click, ad_return, ad_reward,
           device_event = 7, slot_event, session_duration_event)

// Why the game wants to show one.
struct Chance {
  std::string name, customName;  // "rwd_extrastep"
};

struct Settings {
  bool IsManualMode = false;  // the host reports by itself: nobody listens to AdMediation
  bool IvtEnable = false;     // who clicks too fast is suspected
  std::map<std::string, std::string> AmazonSlotIds;  // by advert units
  std::function<std::string(const MediationAdInfo&)> ParseMaxCallBackId;
};

class EventFactory {
 public:
  static inline Settings Config;

  static GEvent Build(EventName name, int64_t time);  // with all that every record carries
  static void FillGEventCommonInfo(GEvent& event, int64_t time);

  static GEvent BuildRequestEvent(const WrapAd& ad, int64_t time);
  static GEvent BuildRequestFailedEvent(const std::string& unit, AdFormat format,
                                        const MediationErrorInfo& error, int64_t time);
  static GEvent BuildAdEvent(EventName name, const WrapAd& ad, int64_t time);
  static GEvent BuildAdChance(const Chance& chance, const std::string& placement, const std::string& unit,
                              AdFormat format, int64_t time);
  static GEvent BuildSlotEvent(int slotId, float value, int64_t time);
  static GEvent BuildSessionDurationEvent(double seconds, int64_t time);
};

}  // namespace adverts::recorder
