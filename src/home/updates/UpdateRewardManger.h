#pragma once
// A gift for who has played since before there was one for updates; and what players hear who have done all that their
// version has.
#include "core/SingletonBase.h"

namespace home {

class UpdateRewardManger : public core::SingletonBase<UpdateRewardManger> {
 public:
  static constexpr int USER_UPDATE_REWARD_CODE = 1;
  static constexpr char kFromWay[] = "update_popup_ui3";

  void RegisterPops();
  bool CheckPopUpdateWindow();
  void PopUpdateWindow();
  void SetUpdateRewardCode();  // he has it, or doesn't get it

  static bool HasNewVersionLevels();  // this version has no more for him, a newer one has
  void ShowNewVersionView();
  void ShowMaxBuildTips();
};

}  // namespace home
