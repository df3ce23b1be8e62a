#include "areas/UICtrlMiniBuildNew.h"

#include "areas/AreaCelebration.h"
#include "areas/AreaEvents.h"
#include "areas/AreaScene.h"
#include "areas/UICtrlCurrencyTips.h"
#include "config/GameTable.h"
#include "config/tables/FixHouseTables.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Texts.h"
#include "engine/ui/Row.h"
#include "home/HomepageManager.h"
#include "home/UICtrlTab.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/RewardTips.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/DialogLines.h"

namespace areas {
namespace {

using player::User;
using Gift = MiniBuildManager::Gift;

constexpr float kHandInterval = 0.1f;
constexpr float kAboveSheet = 330,
                kAboveBuildAll = 530;  // there markers may stand, from the foot of the page
constexpr int kFirstBuildText = 20436;

}  // namespace

void UICtrlMiniBuildNew::RegisterEvent() {
  AddUIClickEvent(uiview->BackBtn, [this] { OnBackClicked(); });
  AddUIClickEvent(uiview->RapidBuildBtn, [this] { OnRapidBuildClicked(); });
  AddUIClickEvent(uiview->RewardBtn, [this] {
    rewards::ShowRewardTips(Build().GetAreasEndReward(User::Instance().MiniBuildCurAreasId),
                            uiview->RewardBtn->GetNode());
  });
  AddUIClickEvent(uiview->HalfRewardBtn_btn, [this] {
    rewards::ShowRewardTips(Build().GetAreasHalfReward(User::Instance().MiniBuildCurAreasId),
                            uiview->HalfRewardBtn_btn->GetNode());
  });
  AddUIClickEvent(uiview->HurryBtn, [this] { m_isHurried = true; });
  AddEvent(player::event::MiniBuildCurrencyChange, ui::On<&UICtrlMiniBuildNew::RefreshCurrency>(this));
  AddEvent(ui::event::OnScreenResolutionChanged, ui::On<&UICtrlMiniBuildNew::PlaceHands>(this));
}

void UICtrlMiniBuildNew::OnShow() {
  Build().ResetUserBuildFinishTask();
  if (User::Instance().MiniBuildGuideStep == 2) Build().SendMiniBuildGuideCurrency();
  m_playing = 0;
  m_gift = Gift::None;
  m_isIn = m_isBottomIn = m_isHurried = m_isAreaFinished = false;
  m_isFirstVisit = Build().FinishTaskCount() == 0;
  uiview->HurryBtn.SetActive(false);
  uiview->TopAniRoot.SetActive(false);
  uiview->BottomAniRoot.SetActive(false);
  const MiniBuildAreasData* area = Build().GetCurAreasCfg();
  uiview->AreaName->SetString(area ? area->AreasNameId : 0);
  uiview->AreaProgress->SetValueRange({0, float(Build().GetCurAreasBuildCount())});
  ShowProgress(Build().GetCurAreasBuildFinishCount(), false);
  RefreshCurrency();
  RefreshRewardBoxes();
  home::UICtrlTab::PlayTabIconHideAnimation([self = engine::Ref<UICtrlMiniBuildNew>(this)] {
    if (self && self->IsActive()) self->OnIntoUI();
  });
}

void UICtrlMiniBuildNew::OnEnd() {
  for (auto& [id, hand] : m_hands) {
    if (hand) hand->Destroy();
  }
  m_hands.clear();
  Build().ResetUserBuildFinishTask();
  const bool isUnseen = std::exchange(m_playing, 0) > 0;
  if (isUnseen && !m_isAreaFinished) AreaScene::Instance().ShowCurrentArea();
  core::EventDispatcher::Notify(event::MiniBuildAllSeen);
  if (m_isAreaFinished) return;
  home::UICtrlTab::PlayTabIconShowAnimation([] { home::HomepageManager::Instance().GuideStartGame(); });
}

void UICtrlMiniBuildNew::OnIntoUI() {
  m_isIn = true;
  uiview->TopAniRoot.SetActive(true);
  PlayIconMoveAni(true);
  Arrive(Alive()).Start();
  Build().BuryPointBuildTaskShowNew();
}

engine::Task<> UICtrlMiniBuildNew::Arrive(engine::CancelToken shown) {
  User& user = User::Instance();
  const bool isFirst = user.MiniBuildCurAreaIsPlayOpenDialog == 0;
  user.MiniBuildCurAreaIsPlayOpenDialog = 1;
  if (isFirst) co_await Talk(0, shown);
  SlideBottom(true);
  co_await ShowHands(shown);
}

engine::Task<> UICtrlMiniBuildNew::Talk(int buildId, engine::CancelToken) {
  const int area = User::Instance().MiniBuildCurAreasId;
  const auto* talk = config::GameTable::FixHouseDialogTableAsset.Lookup(area, buildId);
  if (!talk) co_return;
  const auto isOver = std::make_shared<bool>(false);
  PlayIconMoveAni(false);
  ui::UICtrlCommonDialog::Say(
      {.Lines = ui::ReadDialogLines(talk->DialogContent, config::GameTable::FixHouseDialogContentTableAsset),
       .EndAction = [isOver] { *isOver = true; }});
  auto haveSpoken = [isOver] { return *isOver; };
  co_await engine::Until(haveSpoken);
  PlayIconMoveAni(true);
}

// Several things may have been built at once; each has somebody who is glad of it.
engine::Task<> UICtrlMiniBuildNew::TalkOfNews(engine::CancelToken shown) {
  const std::vector<int> news = std::exchange(m_news, {});
  for (int buildId : news) co_await Talk(buildId, shown);
}

// ---------------------------------------------------------------- what lies over the scene

void UICtrlMiniBuildNew::PlayIconMoveAni(bool isIn) {
  uiview->TopAniRoot->Play(isIn ? "ui_anim_minibuild_toppanel_into" : "ui_anim_minibuild_toppanel_out");
}

// While something is built, it is the only thing to look at.
void UICtrlMiniBuildNew::SlideBottom(bool isIn) {
  if (m_isBottomIn == isIn) return;
  m_isBottomIn = isIn;
  uiview->BottomAniRoot.SetActive(true);
  uiview->BottomAniRoot->Play(isIn ? "ui_anim_minibuild_return_out" : "ui_anim_minibuild_return_into");
  const bool canBuildAll = Build().CanUseRapidBuild();
  uiview->RapidBuildBtn.SetActive(canBuildAll);
  uiview->diamondCostTxt->SetString(core::Utils::GetNumberString(Build().GetCurAreaCost()));
  uiview->Content->SetOffsetMin({0, canBuildAll ? kAboveBuildAll : kAboveSheet});
  PlaceHands();
}

void UICtrlMiniBuildNew::RefreshCurrency() {
  uiview->BuildCurrencyCount->SetString(core::Utility::Number2Thousand(Build().GetCurrencyCount()));
}

void UICtrlMiniBuildNew::RefreshRewardBoxes() {
  uiview->HalfRewardBtn_btn.SetActive(!Build().IsRewardBoxGot(Gift::HalfWay));
}

void UICtrlMiniBuildNew::ShowProgress(int finished, bool isAnimated) {
  m_shownCount = finished;
  uiview->ProgressText->SetString(std::to_string(finished) + "/" +
                                  std::to_string(Build().GetCurAreasBuildCount()));
  if (isAnimated) {
    uiview->AreaProgress->SetValueByTween(float(finished), false);
  } else {
    uiview->AreaProgress->SetValue(float(finished), false);
  }
}

bool UICtrlMiniBuildNew::AndroidBackPressed() {
  if (m_isIn && m_playing == 0) OnBackClicked();
  return true;
}

void UICtrlMiniBuildNew::OnBackClicked() {
  if (m_isBottomIn) Answer([] {});
}

void UICtrlMiniBuildNew::OnRapidBuildClicked() {
  if (!m_isBottomIn) return;
  TaskList left = Build().GetReViewBuildListByAreasId(player::User::Instance().MiniBuildCurAreasId);
  std::erase_if(left, [](const MiniBuildTaskConfigData& task) { return task.IsFinished(); });
  ++m_playing;
  if (Build().RapidBuildCurArea()) {
    m_isAreaFinished = true;
    PresentRest(std::move(left), Alive()).Start();
  } else {
    --m_playing;
  }
}

// One after the other, as in the film of the area; then comes the joy.
engine::Task<> UICtrlMiniBuildNew::PresentRest(TaskList tasks, engine::CancelToken) {
  constexpr float kInterval = 0.35f, kSpeed = 1.2f, kLook = 0.8f;
  SlideBottom(false);
  for (auto& [id, hand] : m_hands) {
    if (hand) hand->HandClickedAnimationAction([] {});
  }
  m_hands.clear();
  std::vector<engine::Task<>> buildings;
  for (const MiniBuildTaskConfigData& task : tasks) {
    buildings.push_back(AreaScene::Instance().PlaySpineBuildAnim(*task.Cfg, kSpeed));
    ShowProgress(m_shownCount + 1, true);
    co_await engine::Seconds(kInterval);
  }
  for (engine::Task<>& building : buildings) co_await building;
  AreaScene::Instance().PlaySendBackAnima();
  co_await engine::Seconds(kLook);
  const auto& parked = rewards::DelayRewardManager::Instance();
  Answer([gifts = parked.WaitingFrom(core::CommonSourceAlias::MiniBuildAreaFinish)] {
    CelebrateArea().Start();
    if (gifts.empty()) return;
    ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(
        ui::UIPopDefinitionEnum::MAIN_MINIBUILD_REPLENISH,
        {.RewardDataList = gifts, .ContentStrId = kAreaFinishedText});
  });
}

// Once he has seen what he has built.
engine::Task<> UICtrlMiniBuildNew::OfferLevels(int price, engine::CancelToken) {
  auto isSeen = [this] { return m_isBottomIn; };
  if (!isSeen()) co_await engine::Until(isSeen);
  const bool isPaidByNow = User::Instance().MiniBuildCurrencyCount >= price;
  if (isPaidByNow || UICtrlCurrencyTips::UICtrl()) co_return;
  Build().BuryPointCurrencyLackShow(price);
  UICtrlCurrencyTips::OpenUI();
}

// ---------------------------------------------------------------- the markers

engine::Task<> UICtrlMiniBuildNew::ShowHands(engine::CancelToken) {
  for (const MiniBuildTaskConfigData& task : Build().GetCurBuildList()) {
    const int buildId = task.Cfg->BuildId;
    auto& hand = m_hands[buildId];
    if (!hand) {
      hand = UICtrlMiniBuildNewHand::OpenChildUI(&uiview->Content->GetNode(),
                                                 {task, [this, buildId] { OnBuildClicked(buildId); }});
    }
    co_await engine::Seconds(kHandInterval);
  }
  constexpr float kAllIsThere = 0.4f;
  co_await engine::Seconds(kAllIsThere);
  GuideToFirstHand();
  GuideBack();
}

void UICtrlMiniBuildNew::PlaceHands() {
  for (auto& [id, hand] : m_hands) {
    if (hand) hand->PlaceInScene();
  }
}

void UICtrlMiniBuildNew::GuideToFirstHand() {
  if (User::Instance().MiniBuildGuideStep != 2 || m_hands.empty() || m_playing > 0) return;
  const engine::Ref<UICtrlMiniBuildNewHand>& hand = m_hands.begin()->second;
  if (!hand) return;
  ui::CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enBuildTask,
                                     .ResponseArea = hand->Area(),
                                     .ContentTxt = config::GameTable::GetStr(kFirstBuildText),
                                     .HasCorner = true,
                                     .StartAct = [] { User::Instance().MiniBuildGuideStep = -1; }});
}

// Who has just built his first is shown the way on; home points at the next level. The hand has room above the button, and
// not beside it, where he reads how much is built.
void UICtrlMiniBuildNew::GuideBack() {
  const bool isOver = Build().FinishTaskCount() > 0 && Build().CanBuildCount() == 0 && m_playing == 0;
  if (!m_isFirstVisit || !isOver) return;
  m_isFirstVisit = false;
  constexpr float kFromScreenEdge = 40;
  ui::CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enBuildTask,
                                     .ResponseArea = engine::RectTransform::Of(uiview->BackBtn->GetNode()),
                                     .HandData = {.HandClickOffset = {engine::Row::Onwards(kFromScreenEdge), 0}},
                                     .blackBgAlpha = 0,
                                     .FullScreenSkip = true});
}

}  // namespace areas
