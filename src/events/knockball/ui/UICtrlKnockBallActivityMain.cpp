#include "events/knockball/ui/UICtrlKnockBallActivityMain.h"

#include <algorithm>

#include "activities/LastPrize.h"
#include "activities/NoneLeft.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "engine/window/Window.h"
#include "events/knockball/game/KnockBallCannonBall.h"
#include "events/knockball/game/KnockBallItemConfig.h"
#include "events/knockball/ui/KnockBallWindows.h"
#include "events/knockball/ui/UICtrlKnockBallRewardItem.h"
#include "home/HomepageManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace events {

using app::AudiosManager;
using config::GameTable::GetStr;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float AdaptTallAspect = 2, AdaptShortAspect = 16 / 9.f, AdaptShortScale = 0.92f;
constexpr const char* MapRootAssetName = "KnockBallMapRoot";
constexpr const char* LevelMenuOpenAnim = "ui_anim_UICtrlKnockBallActivityMain_open";
constexpr const char* LevelMenuCloseAnim = "ui_anim_UICtrlKnockBallActivityMain_close";
constexpr const char* RewardPageOpenAnim = "ui_anim_UICtrlKnockBallActivityMain_content_open";
constexpr const char* RewardPageCloseAnim = "ui_anim_UICtrlKnockBallActivityMain_content_close";
constexpr int OpenLevelMenuAudioId = 919, CloseLevelMenuAudioId = 920;
constexpr float AutoPlayMenuDwellSeconds = 1.5f;
constexpr float kCartOfPrizes = 400;  // its height when nothing is to be tapped there

constexpr int QuitTipsDescStrId = 24633, GuideMenuStartContentID = 24626, GuideFireContentID = 24624;
constexpr int kLevelOf = 24628, kLevel = 24629;
constexpr int kEarnTitle = 22718, kEarnText = 22720;

const KnockBallLevelRewardTableData* RewardOf(int levelId) {
  return config::GameTable::KnockBallLevelRewardTableAsset.Lookup(levelId);
}

std::optional<KnockBallLevelData> ReadLevel(int levelId) {
  std::optional<KnockBallLevelData> level;
  const std::string name = KnockBallLevelCode::GetLevelName(levelId);
  const auto file = assets::AssetManager::LoadTable(name);
  const bool isRead = file && engine::Guarded(name, [&] { level = KnockBallLevelData::FromBytes(*file); });
  if (isRead && level->CountItems() > 0) return level;
  KnockBallItemConfig::Assert(engine::Format("level file load failed: {} (levelId={})", name, levelId));
  return {};
}

}  // namespace

float UICtrlKnockBallActivityMain::AdaptScale(float width, float height) {
  const float aspect = width < 1 ? AdaptTallAspect : height / width;
  const float way = (aspect - AdaptShortAspect) / (AdaptTallAspect - AdaptShortAspect);
  return std::min(1.f, AdaptShortScale + way * (1 - AdaptShortScale));
}

// ---------------------------------------------------------------- it opens

void UICtrlKnockBallActivityMain::RegisterEvent() {
  AddUIClickEvent(uiview->info_Button, [this] { ShowRules(true); });
  AddUIClickEvent(uiview->infoClose_Button, [this] { ShowRules(false); });
  AddUIClickEvent(uiview->LevelMenuStartBtn, [this] { OnClickStart(); });
  AddUIClickEvent(uiview->RewardPageOpenBtn, [this] { ToggleRewardPage(); });
  AddUIClickEvent(uiview->RewardPageCloseBtn, [this] { CloseRewardPage(); });
  if (uiview->progress)
    AddUIClickEvent(uiview->progress->finalProgressBoxBtn, [this] { ToggleRewardPage(); });
  using Self = UICtrlKnockBallActivityMain;
  AddEvent(ui::event::OnScreenResolutionChanged, ui::On<&Self::FitToScreen>(this));
  AddEvent(event::OnKnockBallRemainBallsChanged, ui::On<&Self::OnRemainBallsChanged>(this));
  AddEvent(event::OnKnockBallFireNoBalls, ui::On<&Self::OnFireNoBalls>(this));
  AddEvent(event::OnKnockBallBallCountChanged, ui::On<&Self::OnBallCountChanged>(this));
}

void UICtrlKnockBallActivityMain::InitCtrl() {
  KnockBall().MarkIconClicked();
  if (KnockBall().NeedGuide(KnockBallGuideStep::Icon)) KnockBall().OnFinishGuide(KnockBallGuideStep::Icon);
  FitToScreen();
  uiview->StartRoot.SetActive(!KnockBall().IsAutoPlayMode());
  if (KnockBall().IsAutoPlayMode() && uiview->LevelMenuCart) uiview->LevelMenuCart->SetHeight(kCartOfPrizes);
  uiview->LevelMenuRoot.SetActive(false);
  uiview->LevelMenuAnimMask.SetActive(false);
  uiview->RewardPageRoot.SetActive(false);
  ShowRules(false);
}

void UICtrlKnockBallActivityMain::FitToScreen() {
  const Vec2 page = engine::Window::Size();
  for (const auto& root : {&uiview->TitleScaleRoot, &uiview->LevelMenuScaleRoot}) {
    if (*root) (*root)->SetLocalScale(AdaptScale(page.x, page.y));
  }
}

void UICtrlKnockBallActivityMain::ShowRules(bool isShown) {
  uiview->instruction_Obj.SetActive(isShown);
  SetCommonClockActive(!isShown);  // it lies above all of the page
}

void UICtrlKnockBallActivityMain::OnShow() {
  m_loop = KnockBall().LoopNum();
  if (SpawnMapRoot()) uiview->viewportInput->Attach(*m_mapRoot);
  PrepareLevel(KnockBall().NextLevelId());
  if (uiview->progress) uiview->progress->RefreshView();
  InitCommonClock(uiview->ClockRootTransform.Get(), KnockBall().RemainTime(), "Clock_New_Red", [] {
    if (KnockBall().HasSpendableBalls()) activities::TellToUseTheRest();
  });
  KnockBall().LogOpenEvent(CameFrom(), m_levelId);
  if (m_pendingLevel && KnockBall().HasResumeSnapshot(m_levelId)) return EnterPendingLevel();
  SetLevelMenuVisible(true);
}

bool UICtrlKnockBallActivityMain::SpawnMapRoot() {
  if (m_mapRoot) return true;
  engine::Node* node = KnockBallItemConfig::Spawn(MapRootAssetName, nullptr);
  m_mapRoot = node ? node->Get<KnockBallMapRoot>() : nullptr;
  if (!m_mapRoot || !uiview->viewportInput) {
    KnockBallItemConfig::Assert("MapRoot spawn failed or viewCamera missing");
    KnockBallItemConfig::Despawn(MapRootAssetName, node);
    m_mapRoot = nullptr;
    return false;
  }
  m_mapRoot->onWin.Add(engine::On<&UICtrlKnockBallActivityMain::OnWin>(this));
  m_mapRoot->onLose.Add(engine::On<&UICtrlKnockBallActivityMain::OnLose>(this));
  m_mapRoot->onStuck.Add(engine::On<&UICtrlKnockBallActivityMain::OnStuck>(this));
  m_mapRoot->onRest.Add(engine::On<&UICtrlKnockBallActivityMain::SaveResume>(this));
  m_mapRoot->loseEnabled = !KnockBall().IsAutoPlayMode() || KnockBall().IsSettling();
  if (KnockBall().IsAutoPlayMode()) m_mapRoot->ammoProvider = [] { return KnockBall().BallCount(); };
  m_mapRoot->EnsureCannon();
  return true;
}

// ---------------------------------------------------------------- the cart

// A level that can't be read is not begun, and takes no balls.
void UICtrlKnockBallActivityMain::PrepareLevel(int levelId) {
  m_levelId = levelId;
  m_pendingLevel = ReadLevel(levelId);
  const int index = KnockBallLevelCode::GetLevelIndex(levelId);
  const auto levels = config::GameTable::KnockBallLevelRewardTableAsset.GetGroupLevels(
      KnockBallLevelCode::GetGroupId(levelId));
  uiview->TitleStageText->SetStringFormat(kLevelOf, index, levels.empty() ? index : int(levels.size()));
  uiview->LevelMenuStageText->SetStringFormat(kLevel, index);
  ShowMenuRewards();
  ShowBallCount();
}

void UICtrlKnockBallActivityMain::ShowMenuRewards() {
  for (const auto& item : std::exchange(m_menuRewards, {})) {
    if (item) item->Recycle();
  }
  if (const auto* row = RewardOf(m_levelId))
    m_menuRewards =
        KnockBallProgressItem::SpawnAll(uiview->LevelMenuRewardLoadRoot.Get(), row->RewardId, row->BoxId);
}

void UICtrlKnockBallActivityMain::ShowBallCount() {
  uiview->LevelMenuStartCountText->SetString(std::to_string(KnockBall().LevelOpenCost()));
  uiview->LevelMenuAllBallCountText->SetString(std::to_string(KnockBall().BallCount()));
  if (KnockBall().IsAutoPlayMode() && m_mapRoot && m_mapRoot->Cannon())
    m_mapRoot->Cannon()->RefreshBallCountText();
}

void UICtrlKnockBallActivityMain::SetLevelMenuVisible(bool isVisible) {
  if (m_isMenuMoving || uiview->LevelMenuRoot->IsActive() == isVisible) return;
  m_isMenuMoving = true;
  uiview->LevelMenuAnimMask.SetActive(true);
  uiview->LevelMenuRoot.SetActive(true);
  KnockBallItemConfig::PlayAudio(isVisible ? OpenLevelMenuAudioId : CloseLevelMenuAudioId);
  float seconds = PlayRootAnimation(isVisible ? LevelMenuOpenAnim : LevelMenuCloseAnim);
  if (KnockBallCannon* cannon = m_mapRoot ? m_mapRoot->Cannon() : nullptr)
    seconds = std::max(seconds, isVisible ? cannon->PlayExitAnim() : cannon->PlayEnterAnim());
  RegisterTimer(seconds, [this, isVisible] {
    m_isMenuMoving = false;
    uiview->LevelMenuAnimMask.SetActive(false);
    isVisible ? OnMenuOpened() : OnMenuClosed();
  });
}

void UICtrlKnockBallActivityMain::OnMenuOpened() {
  TryStartGuide();
  if (KnockBall().IsAutoPlayMode()) RegisterTimer(AutoPlayMenuDwellSeconds, [this] { AutoStart(); });
}

void UICtrlKnockBallActivityMain::OnMenuClosed() {
  uiview->LevelMenuRoot.SetActive(false);
  TryFireGuide();
}

// ---------------------------------------------------------------- a level begins

void UICtrlKnockBallActivityMain::OnClickStart() {
  if (KnockBall().IsAutoPlayMode() || m_isMenuMoving || !m_pendingLevel || !m_mapRoot) return;
  if (!KnockBall().TryConsumeBalls(KnockBall().LevelOpenCost())) return ShowEarnTips();
  SetLevelMenuVisible(false);
  EnterPendingLevel();
}

void UICtrlKnockBallActivityMain::AutoStart() {
  if (m_isMenuMoving || !uiview->LevelMenuRoot->IsActive() || !m_pendingLevel || !m_mapRoot) return;
  SetLevelMenuVisible(false);
  EnterPendingLevel();
}

void UICtrlKnockBallActivityMain::EnterPendingLevel() {
  if (!m_mapRoot || !m_pendingLevel) return;
  KnockBall().NotifyLevelEntered(m_levelId);
  if (auto left = KnockBall().TryTakeResumeSnapshot(m_levelId)) {
    m_mapRoot->StartLevel(std::move(*left));
    return ShowNews();
  }
  m_mapRoot->StartLevel(*m_pendingLevel);
  RegisterTimer(m_mapRoot->PlayPanelsEnterAnim(), [this] { ShowNews(); });
}

// First what is new, and once that has gone the balls for trying again.
void UICtrlKnockBallActivityMain::ShowNews() {
  if (!m_mapRoot || m_mapRoot->State() != KnockBallMapRoot::GameState::Playing) return;
  const KnockBallLevelData& level = m_mapRoot->Level();
  auto entries = KnockBall().CollectPendingInstructions(level.CollectItemIds(), level.CollectFeatureTypes());
  engine::Ref<UICtrlKnockBallActivityMain> self = this;
  const auto then = [self] {
    if (self) self->ShowStreakBonus();
  };
  if (entries.empty() || !UICtrlKnockBallItemInstruction::OpenUI({std::move(entries)}, then)) then();
}

void UICtrlKnockBallActivityMain::ShowStreakBonus() {
  const int bonus = KnockBall().CurrentLevelBonusBalls();
  if (bonus < 1 || !m_mapRoot) return;
  const std::optional<Vec2> place = m_mapRoot->CannonBallCountUv();
  engine::Ref<UICtrlKnockBallActivityMain> self = this;
  const auto then = [self, bonus] {
    if (self) self->AddStreakBalls(bonus);
  };
  const KnockBallBonus data{bonus, place ? uiview->viewportInput->TryUvToUIWorldPoint(*place) : std::nullopt};
  if (!UICtrlKnockBallStreakBonus::OpenUI(data, then)) then();
}

void UICtrlKnockBallActivityMain::AddStreakBalls(int count) {
  if (m_mapRoot) m_mapRoot->AddCannonBalls(count);
}

void UICtrlKnockBallActivityMain::ShowEarnTips() {
  activities::TellNoneLeft(
      *this, KnockBall(),
      {.title = kEarnTitle, .text = kEarnText, .sprite = KnockBallActivityManager::CollectIconItemImgName});
}

void UICtrlKnockBallActivityMain::OnRemainBallsChanged(int) {
  if (ui::CommonGuideHelper::IsType(ui::EnGuideType::enKnockBallFire))
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
}
// Not over his last shot: once that is over, OnStuck tells it.
void UICtrlKnockBallActivityMain::OnFireNoBalls() {
  const bool isShotOver =
      KnockBallCannonBall::FlyingCount == 0 && !(m_mapRoot && m_mapRoot->IsAnythingMoving());
  if (isShotOver) SayThatBallsAreGone();
}
void UICtrlKnockBallActivityMain::SayThatBallsAreGone() {
  if (KnockBall().IsAutoPlayMode() && !KnockBall().IsSettling()) ShowEarnTips();
}

// Told by itself, after whatever lies over the field: that may bring balls, too.
void UICtrlKnockBallActivityMain::OnStuck() {
  constexpr float kAgain = 0.5f;
  if (!m_mapRoot || !m_mapRoot->Cannon() || m_mapRoot->Cannon()->Balls() > 0) return;
  if (ui::IsInFront(*uiview)) return SayThatBallsAreGone();
  RegisterTimer(kAgain, [this] { OnStuck(); });
}

// ---------------------------------------------------------------- a level ends

// It counts from this moment on, whatever happens to the page; it is shown afterwards.
void UICtrlKnockBallActivityMain::OnWin() {
  const int passed = m_levelId;
  const bool isFinal = KnockBall().IsGroupFinalLevel(passed);
  KnockBall().ClearResumeSnapshot();
  KnockBall().RecordLevelPassed(passed, m_loop);
  ShowLevelResult(true, [this, passed, isFinal] {
    if (uiview->progress) uiview->progress->PlayLevelPassed(passed);
    if (!isFinal) return ReturnToMenuWith(passed + 1);
    if (m_mapRoot) m_mapRoot->PlayPanelsExitAnim();
    ShowGrandPrize(passed, Alive()).Start();
  });
}

void UICtrlKnockBallActivityMain::OnLose() {
  ShowLevelResult(false, [this] { ReturnToMenuWith(m_levelId); });
}

void UICtrlKnockBallActivityMain::ShowLevelResult(bool isWin, std::function<void()> then) {
  engine::Ref<UICtrlKnockBallActivityMain> self = this;
  const auto goOn = [self, then = std::move(then)] {
    if (self && self->IsViewValid()) then();
  };
  if (!UICtrlKnockBallLevelResult::OpenUI({isWin}, goOn)) goOn();
}

// No more balls will come: without any, the level is lost once all lies still.
bool UICtrlKnockBallActivityMain::GoesOnWithLevel() {
  if (m_mapRoot) m_mapRoot->loseEnabled = true;
  const bool isPlayed = m_mapRoot && m_mapRoot->State() == KnockBallMapRoot::GameState::Playing;
  return isPlayed || !uiview->LevelMenuRoot->IsActive();  // or its result is shown
}

void UICtrlKnockBallActivityMain::ReturnToMenuWith(int levelId) {
  if (KnockBall().IsSettling() && !KnockBall().HasSpendableBalls()) return FinishActivity();
  if (m_mapRoot) m_mapRoot->PlayPanelsExitAnim();
  PrepareLevel(levelId);
  SetLevelMenuVisible(true);
}

// The player has it already: the chest shows it, once the row is full.
engine::Task<> UICtrlKnockBallActivityMain::ShowGrandPrize(int levelId, engine::CancelToken token) {
  const auto* row = RewardOf(levelId);
  const int rewardId = row ? row->RewardId : 0;
  rewards::RewardList given = rewards::DelayRewardManager::Instance().WaitingOf(
      rewardId, core::CommonSourceAlias::KnockBallActivity,
      rewards::RewardManager::Instance().GetRewardBundle(rewardId));
  const activities::ShownAtHome rest([&given] { return given; }, 0);
  if (uiview->progress) co_await uiview->progress->WaitProgressFilled();
  if (token.IsCancelled()) co_return;
  engine::Ref<UICtrlKnockBallActivityMain> self = this;
  const auto finish = [self] {
    if (self) self->FinishActivity();
  };
  rewards::UICommonRewardData prize{.RewardDataList = std::exchange(given, {})};
  if (uiview->progress && uiview->progress->finalProgressBoxBtn)
    prize.BoxPos = uiview->progress->finalProgressBoxBtn->GetNode().Position();
  if (prize.RewardDataList.empty()) {
    KnockBallItemConfig::Assert(
        engine::Format("final level reward bundle empty (levelId={}, rewardId={})", levelId, rewardId));
  } else if (rewards::UICtrlCommonGiftBoxReward::OpenUI(std::move(prize), finish)) {
    co_return;
  }
  finish();
}

void UICtrlKnockBallActivityMain::FinishActivity() {
  engine::Ref<UICtrlKnockBallActivityMain> self = this;
  if (m_loop == KnockBall().LoopNum()) KnockBall().SettleOver();  // the event takes its page along
  if (self && IsViewValid()) Destroy();
}

// ---------------------------------------------------------------- it is left

void UICtrlKnockBallActivityMain::OnClickClose() {
  if (uiview->RewardPageRoot->IsActive()) return CloseRewardPage();
  if (uiview->instruction_Obj->IsActive()) return ShowRules(false);
  const bool isOver = KnockBall().IsSettling();
  const int lost =
      BallsInCannon() + (isOver && KnockBall().HasSpendableBalls() ? KnockBall().BallCount() : 0);
  const auto leave = [this, isOver] { isOver ? FinishActivity() : Destroy(); };
  lost > 0 ? AskToLeave(lost, leave) : leave();
}

// Those that the level has brought: they go with it.
int UICtrlKnockBallActivityMain::BallsInCannon() const {
  const bool isPlaying = m_mapRoot && m_mapRoot->State() == KnockBallMapRoot::GameState::Playing;
  return isPlaying && !KnockBall().IsAutoPlayMode() && m_mapRoot->Cannon() ? m_mapRoot->Cannon()->Balls() : 0;
}

void UICtrlKnockBallActivityMain::AskToLeave(int balls, std::function<void()> leave) {
  engine::Ref<UICtrlKnockBallActivityMain> self = this;
  ui::UICtrlCommonQuit::OpenUI({.DescStrId = QuitTipsDescStrId,
                                .CostImgStr = KnockBallActivityManager::CollectIconItemImgName,
                                .RemainNum = std::to_string(balls),
                                .YesAction = [self, leave = std::move(leave)] {
                                  if (self) leave();
                                }});
}

// Where each shot takes one of the player's balls, a level goes on where it was left. The game may also be closed in its
// midst: so it is written whenever all lies still.
void UICtrlKnockBallActivityMain::SaveResume() {
  if (!KnockBall().IsAutoPlayMode() || !m_mapRoot || m_loop != KnockBall().LoopNum()) return;
  if (const auto level = m_mapRoot->CaptureResumeSnapshot())
    KnockBall().SaveResumeSnapshot(m_levelId, *level);
}

void UICtrlKnockBallActivityMain::OnEnd() {
  for (const auto type : {ui::EnGuideType::enKnockBallMenuStart, ui::EnGuideType::enKnockBallFire}) {
    if (ui::CommonGuideHelper::IsType(type)) ui::CommonGuideHelper::OnTargetIsGone();
  }
  SaveResume();
  for (const auto& item : std::exchange(m_menuRewards, {})) {
    if (item) item->Recycle();
  }
  if (m_finalReward) m_finalReward->Recycle();
  if (uiview && uiview->progress) uiview->progress->RecycleView();
  if (uiview && uiview->viewportInput) uiview->viewportInput->Detach();
  if (!m_mapRoot) return;
  m_mapRoot->onWin.RemoveAll();
  m_mapRoot->onLose.RemoveAll();
  m_mapRoot->onStuck.RemoveAll();
  m_mapRoot->onRest.RemoveAll();
  m_mapRoot->Shutdown();
  KnockBallItemConfig::Despawn(MapRootAssetName, &m_mapRoot->GetNode());
  m_mapRoot = nullptr;
}

// ---------------------------------------------------------------- all prizes

void UICtrlKnockBallActivityMain::ToggleRewardPage() {
  uiview->RewardPageRoot->IsActive() ? CloseRewardPage() : OpenRewardPage();
}

void UICtrlKnockBallActivityMain::OpenRewardPage() {
  if (ui::CommonGuideHelper::IsType(ui::EnGuideType::enKnockBallMenuStart))
    ui::CommonGuideHelper::OnTargetIsGone();  // it comes once the button can be seen again
  ++m_rewardPageTurn;
  uiview->RewardPageRoot.SetActive(true);
  SetCommonClockActive(false);
  if (uiview->RewardPageAnim) uiview->RewardPageAnim->Play(RewardPageOpenAnim);
  const int next = UICtrlKnockBallRewardItem::LevelIndexToCellIndex(KnockBall().PassedLevelIndex() + 1);
  uiview->RewardPageScroll->InitWithIndex(
      UICtrlKnockBallRewardItem::CellCount(), next,
      [](engine::Node* root) { return UICtrlKnockBallRewardItem::OpenChildUI(root); });
  const auto levels = KnockBall().DisplayGroupLevels();
  uiview->RewardPageFinalLevelTxt->SetString(std::to_string(levels.size()));
  if (m_finalReward) m_finalReward->Recycle();
  m_finalReward =
      levels.empty() ? nullptr : KnockBallProgressItem::Spawn(uiview->RewardPageFinalRoot.Get(), 1);
  if (!m_finalReward) return;
  m_finalReward->SetReward(levels.back().RewardId, levels.back().BoxId);
  m_finalReward->SetPassed(KnockBall().IsAllLevelsPassed());
}

void UICtrlKnockBallActivityMain::CloseRewardPage() {
  const int turn = ++m_rewardPageTurn;
  const float seconds = uiview->RewardPageAnim ? uiview->RewardPageAnim->Play(RewardPageCloseAnim) : 0;
  RegisterTimer(seconds, [this, turn] {
    if (turn != m_rewardPageTurn) return;
    uiview->RewardPageRoot.SetActive(false);
    SetCommonClockActive(true);
    if (uiview->LevelMenuRoot->IsActive()) TryStartGuide();
  });
}

// ---------------------------------------------------------------- guides

void UICtrlKnockBallActivityMain::TryStartGuide() {
  if (KnockBall().IsAutoPlayMode() || !KnockBall().NeedGuide(KnockBallGuideStep::StartBtn) ||
      !uiview->LevelMenuStartBtn)
    return;
  ui::CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enKnockBallMenuStart,
       .ResponseArea = engine::RectTransform::Of(uiview->LevelMenuStartBtn->GetNode()),
       .ContentTxt = GetStr(GuideMenuStartContentID),
       .UseGuideBtn = true,
       .AlternativeBtnClickAct = [this] { OnClickStart(); }});
}

// A tap goes through to the field, and the first shot ends it.
void UICtrlKnockBallActivityMain::TryFireGuide() {
  if (KnockBall().NeedGuide(KnockBallGuideStep::StartBtn))
    KnockBall().OnFinishGuide(KnockBallGuideStep::StartBtn);
  if (!KnockBall().NeedGuide(KnockBallGuideStep::FireViewport) || !uiview->GuideFireClickPoint || !m_mapRoot)
    return;
  const std::optional<Vec2> place = m_mapRoot->LowestPanelSurfaceUv();
  const std::optional<Vec3> point = place ? uiview->viewportInput->TryUvToUIWorldPoint(*place) : std::nullopt;
  if (point) uiview->GuideFireClickPoint->GetNode().SetPosition(*point);
  ui::CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enKnockBallFire,
       .ResponseArea = uiview->GuideFireClickPoint.Get(),
       .ContentTxt = GetStr(GuideFireContentID),
       .EndAct = [] { KnockBall().OnFinishGuide(KnockBallGuideStep::FireViewport); }});
}

}  // namespace events
