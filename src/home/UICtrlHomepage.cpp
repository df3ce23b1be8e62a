#include "home/UICtrlHomepage.h"

#include "activities/race/RaceHost.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "app/NewLevels.h"
#include "areas/AreaEvents.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/motion/Tween.h"
#include "events/tennisduel/TennisDuelManager.h"
#include "home/HomeButtons.h"
#include "home/HomeExtras.h"
#include "home/HomepageManager.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "home/IdleMovement.h"
#include "home/UICtrlTab.h"
#include "home/UICtrlUserProperty.h"
#include "home/updates/UpdateRewardManger.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "minigames/MiniGamesManager.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "ui/guides/CommonGuideHelper.h"

namespace home {
namespace {

using areas::AreaScene;
using areas::MiniBuildManager;
using core::EventDispatcher;
using engine::On;
using level::InfiniteLevelsManager;

constexpr int kAllWonText = 10087, kLevelsComeText = 23909, kMiniGameText = 939001, kUpdateText = 21728;
constexpr float kButtonsAboveBar = 172, kIconsAboveButtons = 270;
constexpr float kBarRoom = 163;

struct PlayLook {
  const char *color, *letters;
};
constexpr PlayLook kPlayLooks[] = {  // for each kind of level
    {"green", "OnGreen"},
    {"purple", "OnViolet"},
    {"red", "OnRed"},
    {"orange", "OnOrange"}};

}  // namespace

void UICtrlHomepage::RegisterEvent() {
  AddUIClickEvent(uiview->gameLevel_Button, On<&UICtrlHomepage::OnClickGameLevelButton>(this));
  AddUIClickEvent(uiview->BuildIconNormal, [] {
    const auto member = net::NetWorkTagMember::MiniBuild;
    if (net::NetWorkImprovementManager::Instance().CheckIsWaitOpenActAndOpenTipsUI(member)) return;
    MiniBuildManager::Instance().OnHomepageClickBuild();
  });
  AddEvent(event::OnRefreshHomepageUI, On<&UICtrlHomepage::RenderUI>(this));
  AddEvent(minigames::event::OnMiniGameResetUITabData, On<&UICtrlHomepage::RenderUI>(this));
  AddEvent(rewards::event::OnOneRewardArriveHaveTrail, On<&UICtrlHomepage::OnOneRewardArrive>(this));
  AddEvent(player::event::OnChannelUpdateData, On<&UICtrlHomepage::RenderUI>(this));
  AddEvent(player::event::MaxLevelAddSuccess, On<&UICtrlHomepage::RenderUI>(this));
  AddEvent(player::event::OnNewDayIngame, On<&UICtrlHomepage::RenderUI>(this));
  AddEvent(activities::event::OnRaceChanged, On<&UICtrlHomepage::RefreshDuel>(this));
  AddEvent(player::event::MiniBuildCurrencyChange, On<&UICtrlHomepage::RefreshBuildBtn>(this));
  AddEvent(areas::event::MiniBuildTaskFinish, On<&UICtrlHomepage::RefreshBuildBtn>(this));
  AddEvent(level::event::OnInfiniteLevelOpen, On<&UICtrlHomepage::RenderUI>(this));
  AddEvent(level::event::OnInfiniteLevelCloseRefreshHomepage, On<&UICtrlHomepage::RenderUI>(this));
}

void UICtrlHomepage::OnClickGameLevelButton() {
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  if (HomepageManager::IsGuideEnterGame()) HomepageManager::SetGuideEnterGameFinished();
  minigames::MiniGamesManager& games = minigames::MiniGamesManager::Instance();
  if (games.IsShowMiniGameBtn()) return games.OpenEntryMiniGameUI();
  HomepageManager::Instance().ClickLevelBtn();
}

// What has no counter of its own lands on the play button, which jumps by itself.
void UICtrlHomepage::OnOneRewardArrive(rewards::ItemType type) {
  constexpr int kLandAudio = 221;
  using enum rewards::ItemType;
  if (type == UnlimitedLives || type == Coin || type == Diamond || type == Star || type == GemDashGem) return;
  app::AudiosManager::Instance().PlayOneShot(kLandAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FlyItemArrive);
}

void UICtrlHomepage::InitCtrl() {
  engine::Node* root = &uiview->RootTrans->GetNode();
  m_iconCtrl = UICtrlHomePageIconGroup::OpenChildUI(root, {.mergeRoot = MergeIconRoot()});
  m_userProperty = UICtrlUserProperty::OpenChildUI(root);
  HomeExtras extras;
  core::Registration<HomeExtras>::FillAll(extras);
  for (const HomeExtras::Open open : extras.all) engine::Guarded("an extra of home", [&] { open(*root); });
  net::NetWorkImprovementManager::Instance().AddNetWorkTag(
      net::NetWorkTagMember::MiniBuild, uiview->NetWordTag_obj.Get(),
      [] { return MiniBuildManager::Instance().IsShowNetWorkTag(); });
}

UICtrlHomePageIconGroup* UICtrlHomepage::IconCtrl() const { return m_iconCtrl.Get(); }
UICtrlUserProperty* UICtrlHomepage::UserProperty() const { return m_userProperty.Get(); }

static std::weak_ptr<void> s_buttonsHidden;

static void FadeButtons() {
  const UICtrlHomepage* page = UICtrlTab::HomePageCtrl();
  engine::Node* buttons = page && page->IsViewValid() ? page->View()->GetNode().Find("Buttons") : nullptr;
  if (!buttons) return;
  engine::KillTweens(buttons);
  engine::TweenFade(buttons, s_buttonsHidden.expired() ? 1 : 0, 0.15f);
}

void UICtrlHomepage::OnShow() {
  AreaScene::Instance().SetSpineRootActive(true);
  RenderUI();
  FadeButtons();
  m_idle.Cancel();
  MoveNowAndThen(uiview->PlayMotion, {.clips = {"ui_anim_play_idle"}, .firstWait = 4, .pause = 7},
                 m_idle.Token())
      .Start();
  EventDispatcher::Notify(event::TabPageToHomeShow);
  constexpr float kBeforeHint = 0.5f;
  HomepageManager::Instance().TryGuideStartGame(kBeforeHint).Start();
}

std::shared_ptr<void> HideHomeButtons() {
  if (auto hidden = s_buttonsHidden.lock()) return hidden;
  const std::shared_ptr<void> hidden(&s_buttonsHidden, [](void*) { FadeButtons(); });
  s_buttonsHidden = hidden;
  FadeButtons();
  return hidden;
}

void UICtrlHomepage::PureHide() {
  AreaScene::Instance().SetSpineRootActive(false);
  m_idle.Cancel();
  uiview->Buffs->CloseBuff();
  TabPage::PureHide();
  EventDispatcher::Notify(event::TabPageToHomeHide);
}

void UICtrlHomepage::ScreenAdapter(const PageRoom& room) {
  const float height = kBarRoom + kButtonsAboveBar;
  uiview->NormalBtnGroup_rect->SetAnchoredPosition({0, height});
  if (m_iconCtrl) m_iconCtrl->ScreenAdapter(room.topDistance, height + kIconsAboveButtons);
}

void UICtrlHomepage::RenderUI() {
  uiview->Ground.SetActive(!AreaScene::Instance().HasScene());
  const int next = HomepageManager::NextLevel();
  uiview->gameLevel_Text_simple->SetString(next > 0 ? level::TitleOf(next) : TextWithoutLevel());
  RefreshLevelBtnColor(next > 0 ? level::KindOf(next) : level::LevelKind::Normal);
  RefreshBuildBtn();
  RefreshMiniGame();
  RefreshDuel();
  const bool isEndless = InfiniteLevelsManager::Instance().IsOpen();
  uiview->InfiniteLevelBtn_Obj.SetActive(isEndless);
  if (isEndless) uiview->InfiniteLevelBtn_Obj->Render();
  uiview->Buffs->RefreshAllBuffUI();
}

void UICtrlHomepage::RefreshDuel() {
  const bool isRacing = events::TennisDuelManager::Instance().IsRacing();
  uiview->LevelBtnImg_Special.SetActive(isRacing);
  if (isRacing) core::Utils::SetSprite(uiview->LevelBtnImg_Special, "duel_racket_1");  // comes with the event
}

void UICtrlHomepage::RefreshMiniGame() {
  using minigames::MiniGamesManager;
  const MiniGamesManager& games = MiniGamesManager::Instance();
  const bool isOffered = games.IsShowMiniGameBtn();
  uiview->MiniGamePrize.SetActive(isOffered);
  if (!isOffered) return;
  uiview->gameLevel_Text_simple->SetString(config::GameTable::GetStr(kMiniGameText));
  uiview->MiniGamePrizeText->SetString("+" + std::to_string(games.GetReward()));
  RefreshLevelBtnColor(level::LevelKind::Normal);

  constexpr int kGuideText = 21437;
  player::User& user = player::User::Instance();
  if (user.MiniGameIsGuide || user.ShowMiniLevelIdx != -1) return;
  const auto shown = [] {
    player::User::Instance().MiniGameIsGuide = true;
    analytics::Report("Minigame_Guide_Show");
  };
  ui::CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enMiniGameBtnClick,
                                     .ResponseArea = engine::RectTransform::Of(*GetPlayButtonTransform()),
                                     .ContentTxt = config::GameTable::GetStr(kGuideText),
                                     .AppendStencilArea = {engine::RectTransform::Of(*uiview->MiniGamePrize)},
                                     .IsShowSkip = true,
                                     .IsDue = [] { return MiniGamesManager::Instance().IsShowMiniGameBtn(); },
                                     .StartAct = shown},
                                    ui::UIPopDefinitionEnum::GUIDE_LEVEL_BTN);
}

std::string UICtrlHomepage::TextWithoutLevel() {
  const bool isUpdateDue =
      UpdateRewardManger::HasNewVersionLevels() && MiniBuildManager::Instance().IsFinishAllBuild();
  return config::GameTable::GetStr(app::NewLevels::AreComing() ? kLevelsComeText
                                   : isUpdateDue               ? kUpdateText
                                                               : kAllWonText);
}

void UICtrlHomepage::RefreshLevelBtnColor(level::LevelKind kind) {
  const PlayLook& look = kPlayLooks[size_t(kind)];
  const std::string face = std::string("ui_homepage_btn_") + look.color;
  uiview->LevelBtnImg_L->sprite = assets::AssetManager::LoadSprite(face, true);
  uiview->LevelBtnLip->sprite = assets::AssetManager::LoadSprite(face + "_lip", true);
  uiview->PlayLabel->SetMaterial(look.letters);
  uiview->gameLevel_Text_simple->SetMaterial(look.letters);
  uiview->LevelKindTag->Show(kind);
}

void UICtrlHomepage::RefreshBuildBtn() {
  const MiniBuildManager& build = MiniBuildManager::Instance();
  const bool hasPlayed = player::User::Instance().MaxLevel > 1;
  uiview->BuildIconNormal.SetActive(hasPlayed && AreaScene::Instance().HasScene() &&
                                    !InfiniteLevelsManager::Instance().IsOpen());
  const bool isAreaWaiting = build.CheckIsCanUnlockAreas();
  uiview->UnlockText.SetActive(isAreaWaiting);
  const int tasks = isAreaWaiting ? 1 : build.CanBuildCount();
  uiview->BuildTaskTips_objNormal.SetActive(tasks > 0);
  uiview->BuildTaskTipsNormal->SetString(std::to_string(tasks));
  net::NetWorkImprovementManager::Instance().Refresh(net::NetWorkTagMember::MiniBuild);
}

}  // namespace home
