#pragma once
// Experiments with home and with progress that are over: what they have settled.
#include "config/posters/PosterBase.h"
#include "core/EventDispatcher.h"

namespace home {

namespace event {
inline constexpr core::Event<> OnPreExperiencePosterReady{"OnPreExperiencePosterReady"};
}

// Praise for levels won in a row, for the first of a day, and for coming back each day.
class Poster_GameFeedback : public config::PosterOf<Poster_GameFeedback> {
 public:
  Poster_GameFeedback() : PosterOf("poster-9xxvi6f63", "", true) {}
  static constexpr bool GetStreakFeedbackSwitch() { return true; }
  static constexpr bool GetFirstWinFeedbackSwitch() { return true; }
  static constexpr bool GetLoginStreakSwitch() { return true; }
  static constexpr int GetLoginStreakRewardId() { return 2125; }
};

// Whether the card of the next level opens by itself after a won one.
class Poster_LevelEnterPopShow : public config::PosterOf<Poster_LevelEnterPopShow> {
 public:
  Poster_LevelEnterPopShow() : PosterOf("poster-8quhuzxvm", "", true) {}
  static constexpr bool GetSwitch() { return false; }
};

// Rewards for the highest level, and icons of events that are still to come.
class Poster_PreExperience
    : public config::PosterOf<Poster_PreExperience, config::PosterBaseForRemoteListener> {
 public:
  Poster_PreExperience() : PosterOf("poster-9yhrohp86", "", true) {}
  static constexpr bool MilestoneRewardSwitch() { return false; }
  static constexpr bool FeaturePreviewSwitch() { return false; }
  void RemoteValueGet() override { core::EventDispatcher::Notify(event::OnPreExperiencePosterReady); }
};

}  // namespace home
