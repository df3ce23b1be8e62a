/*
 * Draws the counter of lives and words the time beside it, which the window of lives uses as well.
 * Tick polls LifeManager and the player's data, so the counter needs no event for a changed life;
 * the lives sent by the team are counted apart, on their event and when the item is enabled.
 */
#include "rewards/lives/UIItemLives.h"

#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "social/teams/info/UICtrlFreeLives.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"

namespace rewards {

using player::User;

// "1:59h": two hours never look like one. Of many hours, minutes don't matter, and there is no room for them.
static std::string UnlimitedText(int seconds) {
  constexpr int kHoursText = 953004, kMinute = 60, kHour = 60 * kMinute, kManyHours = 10;
  if (seconds < kHour) return core::TimeUtils::GetCountDownStrAs_MS(seconds);
  const int step = seconds < kManyHours * kHour ? kMinute : kHour;
  // Rounds up to whole steps, in minutes: 7140 seconds give 119, so "1:59", and 7141 give 120, so
  // "2". From ten hours on the step is an hour: 36001 seconds give "11".
  const int minutes = (seconds + step - 1) / step * (step / kMinute);
  std::string hours = std::to_string(minutes / 60);
  if (minutes % 60 > 0) hours += engine::Format(":{:02}", minutes % 60);
  return engine::FormatText(config::GameTable::GetStr(kHoursText), hours);
}

// Unlimited lives are asked first, since the stored lives may be full or not while they last.
std::string LivesTimeText() {
  constexpr int kFullText = 10003;
  const LifeManager& lives = LifeManager::Instance();
  if (lives.IsUnlimitLife()) return UnlimitedText(lives.UnlimitedSeconds());
  if (User::Instance().Lives >= User::CapOfLife()) return config::GameTable::GetStr(kFullText);
  return core::TimeUtils::GetCountDownStrAs_HMS(double(lives.RestoreLifeCountDown()));
}

void UIItemLives::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(LifeBtn, [] {
    const bool isFull =
        LifeManager::Instance().IsUnlimitLife() || User::Instance().Lives >= User::CapOfLife();
    // With nothing to refill, a tap leads to the team's lives, if teams are unlocked; otherwise to
    // the window of lives.
    isFull&& social::IsTeamUnlocked() ? void(social::UICtrlFreeLives::OpenUI()) : void(UICtrlLife::OpenUI());
  });
  AddEvent(social::event::OnRefreshTabLife, engine::On<&UIItemLives::CountSentLives>(this));
  Tick();
}

void UIItemLives::CountSentLives() {
  const size_t sent = social::TeamHelp::Instance().FreeLives().size();
  LifeTips_obj.SetActive(sent > 0);
  if (LifeTips_txt) LifeTips_txt->SetString(std::to_string(sent));
}

void UIItemLives::Tick() {
  const bool isUnlimited = LifeManager::Instance().IsUnlimitLife();
  UnlimitedObj.SetActive(isUnlimited);
  Lives_txt.SetActive(!isUnlimited);
  if (Lives_txt) Lives_txt->SetString(std::to_string(User::Instance().Lives.Get()));
  if (Time_txt) Time_txt->SetString(LivesTimeText());
}

}  // namespace rewards
