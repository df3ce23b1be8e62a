/*
 * Looks up, by pop-up id, the conditions on which one may come by itself. The table is built at
 * the first call and not changed afterwards, so the pointers handed out stay valid and may be
 * kept.
 */
#include "ui/popups/AutoPopConditions.h"

#include <map>

namespace ui {

const AutoPopConditionConfig* GetAutoPopConditionConfig(int popId) {
  using enum UIPopDefinitionEnum;
  using enum PopScene;
  // Fields that aren't named keep their defaults, and a limit of -1 doesn't restrict.
  // MAIN_FACEBOOK_LOGIN thus has an install-day limit and a total limit, but no daily one.
  static const std::map<UIPopDefinitionEnum, AutoPopConditionConfig> kConditions{
      {MAIN_FACEBOOK_LOGIN,
       {.RefactorBeforeId = 19, .Scene = AfterLogin, .MinInstallDay = 2, .MaxPopTimes = 1}},
      {FACEBOOK_CHANGE_APPID, {.RefactorBeforeId = 114, .Scene = Always}},
      {FACEBOOK_TOKEN_EXPIRED, {.RefactorBeforeId = -1, .Scene = AfterLogin}},
      {MAIN_UPDATE_INVITATION, {.RefactorBeforeId = 73, .Scene = AfterLogin}},
      {MAIN_UPDATE_INVITATION_REWARD, {.RefactorBeforeId = 74, .Scene = AfterLogin}},
      {MAIN_CONNECTION_LOST, {.RefactorBeforeId = 89, .Scene = Always}},
      {MAIN_INFINITELEVEL_START, {.RefactorBeforeId = 27, .Scene = AfterLevelSuccess}},
      {MAIN_INFINITELEVEL_ANIM, {.RefactorBeforeId = 106, .Scene = AfterLevelSuccess}},
      {MAIN_GAMECOMPLETE_FLY, {.RefactorBeforeId = 107, .Scene = Always}},
      {MAIN_UPDATE_REWARD, {.RefactorBeforeId = 108, .Scene = AfterLogin}},
      {MAIN_BREAKICE, {.RefactorBeforeId = 75, .Scene = AfterLevelSuccess}},
      {LOGIN_BREAKICE_ONE, {.RefactorBeforeId = 76, .Scene = AfterLogin, .DailyMaxPopTimes = 2}},
      {LOGIN_BREAKICE_TWO, {.RefactorBeforeId = 77, .Scene = AfterLogin, .DailyMaxPopTimes = 2}},
      {MAIN_AND_LOGIN_SAVINGPOT, {.RefactorBeforeId = 50, .Scene = Always}},
      {MAIN_SEASON_REWARD_POPUP, {.RefactorBeforeId = 97, .Scene = AfterLevel}},
      {REMOVE_ADS_PACK_FORCE_POP, {.RefactorBeforeId = 102, .Scene = Always, .DailyMaxPopTimes = 1}},
      {EVERLASTING_TREASURE_CYCLE_POP, {.RefactorBeforeId = 81, .Scene = Always}},
  };
  // Any number may be asked for: one without an entry isn't found and gives null.
  const auto at = kConditions.find(UIPopDefinitionEnum(popId));
  return at == kConditions.end() ? nullptr : &at->second;
}

int GetIdCheckRefactorBefore(int popId) {
  const AutoPopConditionConfig* config = GetAutoPopConditionConfig(popId);
  // An id without an entry is its own key. One with an entry gives the stored number even if that
  // is -1, as for FACEBOOK_TOKEN_EXPIRED; MAIN_FACEBOOK_LOGIN gives 19.
  return config ? config->RefactorBeforeId : popId;
}

}  // namespace ui
