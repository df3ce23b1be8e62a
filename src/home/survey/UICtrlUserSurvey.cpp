/*
 * Offers the survey and rewards whoever stays with it. OfferOnce picks the player and queues the
 * window; its button opens the web page and starts a clock in m_looked, which Tick advances until
 * the reward is sent. When the page calls back, ShowGift closes the matter and shows what was
 * given, if anything.
 */
#include "home/survey/UICtrlUserSurvey.h"

#include "app/device/Platform.h"
#include "config/GameTable.h"
#include "config/RemoteConfig.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "engine/loop/Time.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlWebShow.h"

namespace home {

using core::CommonSourceAlias::UserSurvey;

static const auto& Remote() { return config::RemoteConfig::Instance().OrNothing(); }

void UICtrlUserSurvey::OfferOnce() {
  player::User& user = player::User::Instance();
  if (user.HasOpenUserSurvey > 0 || !app::Platform::Instance().NetworkState()) return;
  if (!Remote().usersurveyurl().starts_with("https://")) return;
  // With 20 in the settings, it is offered at a MaxLevel of exactly 21; a player already past that
  // isn't asked.
  if (user.MaxLevel != Remote().usersurveyopenlevel() + 1) return;
  // An unlucky draw leaves no mark, so another call at the same MaxLevel draws again.
  if (core::Utils::RandomRange(1, 101) > Remote().usersurveyopenrate()) return;
  // Marked before the window is queued, so it isn't offered twice even if it never gets to open.
  user.HasOpenUserSurvey = 1;
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlUserSurvey>(ui::UIPopDefinitionEnum::MAIN_SURVEY);
}

void UICtrlUserSurvey::RegisterEvent() {
  AddUIClickEvent(uiview->OkBtn, [this] { OpenPage(); });
}

void UICtrlUserSurvey::OnShow() {
  m_looked.reset();
  m_given.clear();
}

void UICtrlUserSurvey::OpenPage() {
  constexpr int kTitle = 915720;
  // A second tap would open the page again and set the clock back to 0.
  if (m_looked) return;
  std::string address;
  for (const char letter : Remote().usersurveyurl())
    address += letter == ' ' ? "%20" : std::string(1, letter);
  m_looked = 0;
  ui::UICtrlWebShow::OpenUI({.Url = address, .TitleStr = config::GameTable::GetStr(kTitle)},
                            [page = engine::Ref(this)] {
                              // The window may be gone by the time the page calls back.
                              if (page) page->ShowGift();
                            });
}

// It is his from then on, whatever becomes of the windows.
void UICtrlUserSurvey::Tick() {
  constexpr float kLongEnough = 8;
  // The clock stands still before the page is opened, and a list that isn't empty means the reward
  // was sent, which keeps it from being sent again.
  if (!m_looked || !m_given.empty()) return;
  *m_looked += engine::Time::StepLength();
  if (*m_looked < kLongEnough) return;
  // Sent with a delay under the source UserSurvey; ShowGift names the same source to the reward
  // window, so the two must stay alike.
  m_given = rewards::RewardManager::Instance().SendReward(Remote().usersurveyrewardid(), UserSurvey,
                                                          {.delay = true});
}

void UICtrlUserSurvey::ShowGift() {
  constexpr int kThanks = 10042;
  Answer([&] {
    // Empty when the page was left before the 8 seconds were over: the window is answered without
    // a reward.
    if (m_given.empty()) return;
    rewards::UICtrlCommonReward::OpenUI({.RewardDataList = std::move(m_given),
                                         .IgnoreReplaceReward = true,
                                         .DelayRenderFromWayStr = UserSurvey,
                                         .ContentStrId = kThanks});
  });
}

}  // namespace home
