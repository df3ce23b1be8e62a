#pragma once
// What the wardrobe asks of events, the season and the social sign-in.
#include <optional>
#include <string>

#include "core/ServiceBase.h"

namespace home {

class ProfileServices : public core::ServiceBase<ProfileServices> {
 public:
  // --- SeasonActivityManager ---
  virtual std::optional<bool> IsSeasonSvipFeatureOn() { return {}; }  // none: there are no seasons yet
  virtual int SvipAvatarFrameId() { return 10050; }

  // The timed event of this id runs, and has this look among its prizes.
  virtual bool IsShownByEvent(int /*activityId*/, int /*headIconId*/) { return false; }

  // The player's picture at the social sign-in service; empty when he isn't signed in there.
  virtual std::string GetFacebookHeadUrl() { return {}; }

  virtual bool IsForbiddenName(const std::string& /*name*/) { return false; }  // BWFReplaceManager
};

}  // namespace home
