// The player's looks, and when they are asked to rate the game.
#include "home/profile/HeadTables.h"
#include "home/rating/RatingPopupManager.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "social/TeamManager.h"

namespace player {
namespace {

// Lower ids are refused by IsShowBadge before the icon table is asked.
constexpr int kFirstBadge = 20001;

// Keeps each id in the list once. Without the check, a reward granted twice would leave a second
// entry behind.
void AddOnce(storage::StorageList<int>& list, int id) {
  if (!list.Contains(id)) list.Add(id);
}

}  // namespace

using core::DateTime;
using core::EventDispatcher;
using home::RatingPopupManager;
using home::RatingPrompt;
using social::TeamManager;

// The frame goes into two lists because they end differently: ClearNewFrameFlag empties the list
// of new ones, while the unlocked list keeps the frame. The event goes out even when both lists
// had the id already.
void User::AddNewFrame(int frameId) {
  auto& looks = UserAvatarData::Instance();
  AddOnce(looks.newFrameList, frameId);
  AddOnce(looks.unlockedFrameList, frameId);
  EventDispatcher::Notify(event::RefreshUnlockHeadNewFlag);
}
void User::ClearNewFrameFlag() {
  UserAvatarData::Instance().newFrameList.Clear();
  EventDispatcher::Notify(event::RefreshUnlockHeadNewFlag);
}

bool User::IsShowBadge(int badgeId) const {
  // Both conditions must hold: 20000 is refused even with an icon, and 20001 is refused without
  // one.
  return badgeId >= kFirstBadge && home::GameTable::HeadIconTableAsset.GetIcon(badgeId);
}
void User::AddNewBadge(int badgeId) {
  auto& looks = UserAvatarData::Instance();
  AddOnce(looks.newBadgeList, badgeId);
  AddOnce(looks.badgeList, badgeId);
  EventDispatcher::Notify(event::RefreshUnlockBadgeNewFlag);
}
void User::AddNewAndEquipBadge(int badgeId) {
  AddNewBadge(badgeId);
  TeamManager::Instance().SetAvatarBadge(badgeId);
}
void User::ClearNewBadgeFlag() {
  UserAvatarData::Instance().newBadgeList.Clear();
  EventDispatcher::Notify(event::RefreshUnlockBadgeNewFlag);
}

// The team's record comes first. Only a 0 there lets the season decide, and then the SVIP state
// outranks the golden one. What isn't above DEFAULT_NAME_STYLE_ID at the end gives way to
// defaultId.
int User::GetNameStyleId(int defaultId) const {
  int style = TeamManager::Instance().GetNameStyleId();
  if (style == 0)
    style = SeasonActivitySvipState     ? SEASON_SVIP_NAME_STYLE_ID
            : SeasonActivityGoldenState ? SEASON_VIP_NAME_STYLE_ID
                                        : 0;
  return style > DEFAULT_NAME_STYLE_ID ? style : defaultId;
}
void User::SetNameStyleId(int styleId) {
  // It can't be sent as 0, since GetNameStyleId takes 0 as leave to use the season's style.
  if (styleId == DEFAULT_NAME_STYLE_ID) styleId = -1;  // none
  // With the SVIP state on, the VIP id is sent as it is, because 0 would then come back as the
  // SVIP style.
  if (styleId == SEASON_VIP_NAME_STYLE_ID && !SeasonActivitySvipState)
    styleId = 0;  // what the pass gives by itself
  TeamManager::Instance().SetAvatarNameStyle(styleId);
}
void User::AddNewNameStyle(int nameStyleId) {
  auto& looks = UserAvatarData::Instance();
  AddOnce(looks.nameStyleList, nameStyleId);
  AddOnce(looks.newNameStyleList, nameStyleId);
  EventDispatcher::Notify(event::RefreshUnlockNameStyleNewFlag);
}
void User::AddNewNameStyleAndEquip(int nameStyleId) {
  AddNewNameStyle(nameStyleId);
  SetNameStyleId(nameStyleId);
}
void User::RemoveNewNameStyleFlag(int nameStyleId) {
  // The event depends on a real removal. The style stays in nameStyleList, so the player loses the
  // mark and not the style.
  if (UserAvatarData::Instance().newNameStyleList.Remove(nameStyleId)) {
    EventDispatcher::Notify(event::RefreshUnlockNameStyleNewFlag);
  }
}
void User::ClearNewNameStyleFlag() {
  UserAvatarData::Instance().newNameStyleList.Clear();
  EventDispatcher::Notify(event::RefreshUnlockNameStyleNewFlag);
}

void User::CheckPopPraiseWindow() {
  RatingPopupManager& rating = RatingPopupManager::Instance();
  const RatingPrompt prompt = rating.GetRatingPopupType();
  if (prompt != RatingPrompt::None) rating.Open(prompt);
}

// Call it when the prompt has been shown: it restarts the interval that
// IsPraisePopIntervalEnoughP1 measures, and the win counts with it.
void User::SetPraiseUIDate() {
  if (!IsNeedPraise()) return;
  ++PraisePopAppearCount;
  PraisePopAppearIntervalLevel = 0;
  PraisePopAppearIntervalTime = DateTime::Now();
  UserPraisePopDay = ActiveDay;
  UserPraisePopNatualDay = Day_n;
  PraisePopWinCountOneDay = 0;
  PraisePopWinningStreakCount = 0;
}

void User::ResetPraiseUIDate() {
  if (!IsNeedPraise()) return;
  // If just one of the times is unset, both are set again to the day of the login. The counts stay
  // as they are in this branch.
  if (!PraisePopWinningStreakTime.IsSet() || !PraisePopAppearIntervalTime.IsSet()) {
    PraisePopWinningStreakTime = LoginTime.Get().Date();
    PraisePopAppearIntervalTime = LoginTime.Get().Date();
  } else if ((DateTime::Now() - PraisePopWinningStreakTime.Get()).TotalDays() >= 1) {
    // Storing the bare date makes the next reset fall on midnight: after a reset on Monday at
    // 15:00, Tuesday 00:00 is already one day later.
    PraisePopWinningStreakTime = DateTime::Now().Date();
    PraisePopWinningStreakCount = 0;
    PraisePopWinCountOneDay = 0;
  }
}

bool User::IsPraisePopIntervalEnoughP1() const {
  // The cast drops the part of a day, so three whole days must have passed: 2.9 days count as 2
  // and fail, 3.0 pass. The 20 levels are needed as well.
  return PraisePopAppearIntervalLevel >= 20 &&
         int((DateTime::Now() - PraisePopAppearIntervalTime.Get()).TotalDays()) > 2;
}

}  // namespace player
