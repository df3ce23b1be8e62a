#pragma once
// Invites players to a newer version of the game, as long as theirs is no newer than the one that the remote setting
// names; and gives them something once they come back with it.
#include "config/posters/PosterBase.h"
#include "core/SingletonBase.h"

namespace home {

class Poster_UpdateInvitation : public config::PosterOf<Poster_UpdateInvitation> {
 public:
  Poster_UpdateInvitation() : PosterOf("poster-8bx1fz4ax", "mistrel_update_popup") {}
  bool IsOn() const { return Switch(false); }
  std::string VersionName() const { return GetStringValue("version_name", "1.6.2"); }
  bool CanClose() const { return GetBoolValue("popup_closed", false); }  // it can be put off
  int Frequency() const { return GetIntValue("frequency", 0); }          // then for more than so many days
};

// Below 0: `version` is older than `other`. What only one of them says doesn't count, and no number is 0.
int CompareSharedParts(std::string_view version, std::string_view other);

class UpdateInvitationManger : public core::SingletonBase<UpdateInvitationManger> {
 public:
  void RegisterPops();
  bool CheckPopUpdateWindow() const;
  bool CheckPopUpdateReward() const;
  void PopUpdateWindow();
  void PopUpdateSendReward();
  // It holds nobody up where no newer version can be had.
  static bool CanClose();
  static void GotoUpdate();
};

}  // namespace home
