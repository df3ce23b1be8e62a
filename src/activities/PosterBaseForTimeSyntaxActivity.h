#pragma once
// The remote settings of a timed event. When they arrive, the timetable asks again by which rows it runs.
#include "activities/ForEvents.h"
#include "activities/PosterEvents.h"
#include "config/posters/PosterBase.h"

namespace activities {

class PosterBaseForTimeSyntaxActivity : public config::PosterBaseForRemoteListener {
 public:
  PosterBaseForTimeSyntaxActivity(int activityId, const char* posterName, const char* esKeyForBlank = "")
      : PosterBaseForRemoteListener(posterName, esKeyForBlank), Activity(activityId) {}
  const int Activity;
  void RemoteValueGet() override {
    core::EventDispatcher::Notify(event::MistrelPoster_RemoteValueGetRefreshTimeId, Activity);
  }
};

}  // namespace activities
