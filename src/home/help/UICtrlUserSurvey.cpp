#include "home/help/UICtrlUserSurvey.h"

#include "config/GameTable.h"
#include "config/GlobalConfig.h"
#include "config/RemoteConfig.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "home/help/HelpDesk.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlWebShow.h"

namespace home {

using core::CommonSourceAlias::UserSurvey;

static const auto& Settings() { return config::RemoteConfig::Instance().OrNothing(); }

std::string UICtrlUserSurvey::Address() {
  std::string address = Settings().usersurveyurl();
  if (address.empty()) address = config::GlobalConfig::Instance().SURVEY_URL;
  for (size_t at = 0; (at = address.find(' ', at)) != std::string::npos;) address.replace(at, 1, "%20");
  return HelpDesk::AddressOf(address);
}

// What is kept of it.
enum : int { kIsDue = -1, kNotYet = 0, kWasOpened = 1 };

void UICtrlUserSurvey::TryShowSurvey() {
  player::User& user = player::User::Instance();
  if (user.HasOpenUserSurvey == kNotYet && HelpDesk::IsThere() && !Address().empty() &&
      user.MaxLevel == Settings().usersurveyopenlevel() + 1 &&
      core::Utils::RandomRange(1, 101) <= Settings().usersurveyopenrate()) {
    user.HasOpenUserSurvey = kIsDue;
  }
  ShowDueSurvey();
}

void UICtrlUserSurvey::ShowDueSurvey() {
  if (player::User::Instance().HasOpenUserSurvey != kIsDue || !HelpDesk::IsThere() || Address().empty())
    return;
  auto survey = ui::AutoPopUIManager::CreateConfig<UICtrlUserSurvey>(ui::UIPopDefinitionEnum::MAIN_SURVEY);
  survey.OpenCallback = [] { player::User::Instance().HasOpenUserSurvey = kWasOpened; };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(survey));
}

void UICtrlUserSurvey::RegisterEvent() {
  AddUIClickEvent(uiview->OkBtn, [this] { OnClickOkBtn(); });
}

void UICtrlUserSurvey::OnClickOkBtn() {
  constexpr int kTitle = 911095;
  IsClosing = true;
  GiveGift(m_read.Token()).Start();
  ui::UICtrlWebShow::OpenUI({.Url = Address(), .TitleStr = config::GameTable::GetStr(kTitle)},
                            [window = engine::Ref(this)] {
                              if (window) window->OnPageClosed();
                            });
}

// Who has looked for so long has it from that moment on, whatever becomes of the page.
engine::Task<> UICtrlUserSurvey::GiveGift(engine::CancelToken) {
  constexpr float m_GetRewardWaitTime = 8;
  co_await engine::Seconds(m_GetRewardWaitTime);
  m_gift = rewards::RewardManager::Instance().SendReward(Settings().usersurveyrewardid(), UserSurvey,
                                                         {.delay = true});
}

void UICtrlUserSurvey::OnPageClosed() {
  constexpr int kThanks = 10042;
  m_read.Cancel();
  const rewards::RewardList gift = std::exchange(m_gift, {});
  Destroy();
  if (!gift.empty()) rewards::UICtrlCommonReward::OpenUI({.RewardDataList = gift, .ContentStrId = kThanks});
}

}  // namespace home
