#include "core/Register.h"
#include "activities/Activities.h"
#include "activities/ActivityTables.h"
#include "activities/EventPage.h"
#include "activities/race/LostRaces.h"
#include "activities/TimeActivityControllerManager.h"
#include "activities/TimetableCheck.h"
#include "analytics/reports/EventFacts.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("TimeActivityControllerTable", TimeActivityControllerTableAsset);
  tables.Add("TimeActivityExtendTable", TimeActivityExtendTableAsset);
  tables.Add("TimeActivityGroupTable", TimeActivityGroupTableAsset);
  tables.Add("TimeActivityOpenConfigTable", TimeActivityOpenConfigTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"TimeActivityControllerTable", "TimeActivityOpenConfigTable"}, &FindTimetableMistakes);
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<LostRaces>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<EventStageStateHandle>("EventStageStateHandle");
});

namespace {

// Those that reports name, as they follow each other.
std::vector<BaseTimeActivityManager*> ToldEvents() {
  constexpr int kFlyDog = 18, kBingo = 27, kDigging = 45;
  const auto& controller = TimeActivityControllerManager::Instance();
  std::vector<BaseTimeActivityManager*> events;
  for (const int id : {kFlyDog, kBingo, kDigging}) {
    BaseTimeActivityManager* event = controller.GetActivityManager(id);
    const int row = event ? event->Schedule().GetTimeCtrlId() : 0;
    if (row <= 0) continue;
    const auto waitsForIt = [&](const BaseTimeActivityManager* other) {
      const auto* info = controller.GetTimeActivityControlInfo(other->Schedule().GetTimeCtrlId());
      return info && info->PreOpenControlID == row;
    };
    events.insert(std::ranges::find_if(events, waitsForIt), event);
  }
  return events;
}

}  // namespace

const core::Registration<analytics::EventFacts> s_facts([](analytics::EventFacts& facts) {
  facts.Add("pve_event_order", [] {
    std::string names;
    for (const auto* event : ToldEvents())
      names += (names.empty() ? "" : "|") + std::string(event->Def.ActivityName);
    return engine::Json(names);
  });
  facts.Add("pve_event_now", [] {
    for (auto* event : ToldEvents()) {
      if (event->IsOpen() && event->Schedule().GetRemainTimeInSeconds() > 0)
        return engine::Json(event->Def.ActivityName);
    }
    return engine::Json("");
  });
});

}  // namespace activities
