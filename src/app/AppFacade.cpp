#include "app/AppFacade.h"

#include "account/ThirdPartyLoginManager.h"
#include "activities/families/ActivityOpenManager.h"
#include "activities/festivals/FestivalSkinManager.h"
#include "activities/race/LostRaces.h"
#include "activities/TimeActivityControllerManager.h"
#include "adverts/ADProxy.h"
#include "analytics/errors/AppLogManager.h"
#include "analytics/errors/SentryManager.h"
#include "analytics/play/FPSAnalyzer.h"
#include "analytics/play/UserTimeManager.h"
#include "analytics/Report.h"
#include "analytics/reports/BuryingPointMgr.h"
#include "app/AppEvents.h"
#include "app/AppStateManager.h"
#include "app/AppVersionChecker.h"
#include "app/device/AudiosManager.h"
#include "app/device/GamepadCursorView.h"
#include "app/device/GameViewport.h"
#include "app/device/Phone.h"
#include "app/device/Platform.h"
#include "app/device/QualitySettingManager.h"
#include "app/device/SdkManager.h"
#include "app/LoadingManager.h"
#include "app/Notices.h"
#include "app/notifications/OrvixNotificationManager.h"
#include "app/ReflectionHelper.h"
#include "app/StorageExceptionHandler.h"
#include "app/UILoading.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "assets/AssetManager.h"
#include "assets/served/ServedContent.h"
#include "config/GlobalConfig.h"
#include "core/ActionManager.h"
#include "core/Answers.h"
#include "core/AssertSample.h"
#include "core/Call.h"
#include "core/DebugView.h"
#include "core/http/RootCertificates.h"
#include "core/Register.h"
#include "core/RunOnThreadPoolSafe.h"
#include "core/SerialQueue.h"
#include "core/time/TimeUtils.h"
#include "core/TimerManager.h"
#include "core/utils/Screen.h"
#include "db/DBManager.h"
#include "db/Prefs.h"
#include "engine/content/Template.h"
#include "engine/draw/Sheets.h"
#include "engine/files/Preferences.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/window/Window.h"
#include "experiments/NewSdkInitializer.h"
#include "level/difficulty/predictor/CogvaneAggregator.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/ScreenStage.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "player/Visit.h"
#include "rewards/BackpackManager.h"
#include "rewards/lives/LifeManager.h"
#include "shop/purchase/IAPManager.h"
#include "storage/StorageManager.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopGathering.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace app {

using analytics::BuryingPointMgr;
using analytics::UserTimeManager;
using core::Call;
using engine::Loop;
using engine::Node;
using engine::On;
using player::User;
using storage::StorageManager;

namespace {

// One for each group of the mixer.
engine::AudioSource* AddSource(const char* group, Node* root) {
  auto* source = Node::Create(group, root)->Add<engine::AudioSource>();
  source->group = group;
  source->loop = true;
  return source;
}

}  // namespace

// What the windows and the board stand in.
void AppFacade::CreateScene() {
  Node* root = Node::Create("GameRoot");
  root->KeepOnSceneChange();
  root->Add<core::DebugView>();
  Node* cameraNode = Node::Create("Camera2D", root);
  cameraNode->SetLocalPosition({0, 0, -10});
  m_camera = cameraNode->Add<engine::Camera>();
  m_camera->background = engine::Color::Hex(0x7CC8F0);
  m_scene = Node::Create("SceneRoot", root);

  auto* ground = Node::Create("Background", root, false)->Add<engine::Canvas>();
  ground->camera = m_camera;
  ground->sortingLayer = "Bottom";
  ground->sortingOrder = -1000;
  engine::Instantiate("Sky", &ground->GetNode());
  ground->GetNode().SetActive(true);
  areas::AreaScene::Instance().Start(*m_scene, *m_camera);
}

// The first pictures wait for their sheets, as there is nothing else to look at meanwhile.
static engine::Task<> LetSheetsComeLaterOnceSeen() {
  co_await engine::Until([] { return !engine::SheetsOnChip().empty(); });
  constexpr float kUntilNameAndProgress = 0.2f;  // seconds
  co_await engine::Seconds(kUntilNameAndProgress);
  engine::LetSheetsComeLater(true);
}

engine::Task<> AppFacade::OnStart() {
  core::ConnectServices();  // core/ asks them from now on
  core::SetRootCertificates(std::string(engine::Content::Find("settings/RootCertificates").value_or("")));
  // Tables may have come since: the next line reads the first.
  Call<&assets::ServedContent::Begin>([] { return Phone::Current().IsConnected(); });
  Call<&config::GlobalConfig::Init>();  // has the address for what went wrong
  Call<&analytics::AppLogManager::Init>();
  Platform::Instance().Init();  // whether a crash is told goes by the country
  Call<&analytics::SentryManager::Init>();
  core::RegisterComponents();  // before the first template
  QualitySettingManager::Instance().Init();
  QualitySettingManager::Instance().SetTargetFrame();
  engine::Window::SetKeepAwake(true);
  engine::InputField::ForgetTyped = [] { Phone::Current().ForgetTyped(); };
  engine::GameInput::SetAllowMultiTouch(false);  // else two buttons open two windows
  LoadingManager::Instance().ShowsViewIntoLevel = !QualitySettingManager::Instance().IsLoadingHigh();
  LoadingManager::Instance().ShowsViewOutOfLevel = QualitySettingManager::Instance().IsLoadingLow();
  ReflectionHelper::InitializeSingletonManagers();
  CreateScene();
  ui::GUIManager::Instance().Start(nullptr);
  // Windows lie in the board's world: pieces fly from one onto the other.
  ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Main)->GetInParent<engine::Canvas>()->camera = m_camera;
  Call<&GamepadCursorView::Create>();
  if (LetsSheetsComeLater) LetSheetsComeLaterOnceSeen().Start();
  UILoading::ShowWhileStarting().Start();
  ScreenChangeDetector::Instance().OnUpdate();
  core::Utils::CalculateScreenData();
  level::LevelManager::Instance().ShowIn(SceneRoot(), Camera2D());
  core::EventDispatcher::AddListener(
      ui::event::OnScreenResolutionChanged,
      On<&level::LevelManager::OnScreenResolutionChanged>(&level::LevelManager::Instance()));
  level::LevelManager::Instance().SetStage(std::make_unique<level::ScreenStage>());
  m_eventsListener.emplace();

  co_await db::DBManager::Instance().Start();  // nobody reads the player before it
  Call<&core::ReadAssertSample>();
  if (BeforePlayerIsRead) BeforePlayerIsRead();
  StorageManager::Instance().SetSharedConnection(db::DBManager::Instance().Connection());
  StorageManager::Instance().SetExceptionHandler(std::make_unique<app::StorageExceptionHandler>());
  co_await User::Instance().Init();
  Call<&analytics::SentryManager::SetUserId>();
  Call<&UserTimeManager::Init>();
  if (engine::Preferences::AreLost()) ShowProgressLost();
  Call<&level::CogvaneAggregator::InitCollector>();
  Node* root = m_scene->Parent();
  AudiosManager::Instance().OnStart(AddSource("Music", root), AddSource("Sound", root));
  m_isInited = true;

  Loop::StepTicks().Add(On<&AppFacade::OnFixedUpdate>(this));
  Loop::FrameTicks().Add(On<&AppFacade::OnUpdate>(this));
  Loop::PauseChanged().Add(On<&AppFacade::OnPause>(this));
  Loop::FocusChanged().Add(On<&AppFacade::OnFocus>(this));
  Loop::Quitting().Add(On<&AppFacade::OnAppQuit>(this));
  core::EventDispatcher::AddListener(level::event::OnApplyDataEnd, On<&AppFacade::OnApplyDataEnd>(this));
  core::EventDispatcher::AddListener(player::event::OnAppTimeUpdateSuccess,
                                     On<&AppFacade::OnTimeKnown>(this));

  co_await engine::NextFrame();
  Call<&BuryingPointMgr::Start>();
  Call<&OrvixNotificationManager::ReportTapped>();  // one may have started the game
  SdkManager::Instance().Init();
  CheckOSAndAppVersion();
  Call<&account::ThirdPartyLoginManager::Start>();
  Platform::Instance().Start();
  core::EventDispatcher::Notify(event::OnConnectivityChanged, Platform::Instance().NetworkState());
  AppStateManager::Instance().OnStart();
}

void AppFacade::OnUpdate() {
  ScreenChangeDetector::Instance().OnUpdate();
  db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
  Call<&net::GameServer::OnUpdate>();
  Call<&analytics::FPSAnalyzer::OnUpdate>();
  AppStateManager::Instance().OnUpdate();
}

void AppFacade::OnFixedUpdate() {
  Call<&AppStateManager::OnFixedUpdate>();
  Call<&core::TimerManager::OnFixedUpdate>();
  Call<&adverts::ADProxy::OnFixedUpdate>();
  Call<&User::FixedUpdateAppTime>();
  Call<&UserTimeManager::OnFixedUpdate>();
  Call<&activities::FestivalSkinManager::Tick>();
  if (!User::Instance().IsClearingUserData) {
    Call<&net::QNDataSyncManager::Tick>();
    Call<&net::DbServerManager::Tick>();
    Call<&StorageManager::Update>();  // after the state: what a step of it wants kept is kept with that step
  }
  Call<&core::ActionManager::OnUpdate>();
  Call<&AudiosManager::OnFixedUpdate>();
}

// The player's data are another phone's: what was worked out from them is worked out anew, and home shows it.
void AppFacade::OnApplyDataEnd() {
  const ui::AutoPopGathering gathering;  // what events offer out of it comes once home is there again
  const bool isAtHome = AppStateManager::Instance().IsMainState();
  if (isAtHome) core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  if (!AppStateManager::Instance().IsGamePlayState()) rewards::LifeManager::Instance().LivesToFull({});
  Call<&rewards::BackpackManager::Init>();
  // His place comes before what events want.
  assets::AssetManager::StartDownloadGroup(areas::MiniBuildManager::Instance().CurrentAreaContent());
  Call<&activities::ActivityOpenManager::Init>();  // names the rows by which events find their times
  Call<&activities::TimeActivityControllerManager::OnApplyPulledActivityData>();
  Call<&activities::TimeActivityControllerManager::Init>();
  Call<&player::Visit::OnRecordsTaken>();
  core::EventDispatcher::Notify(player::event::OnChannelUpdateData);
  if (!isAtHome) return;
  Call<&ui::CommonGuideHelper::OnTargetIsGone>();
  Call<&ui::GUIManager::CloseAllUI>();
  UILoading::ShowWhileStarting().Start();
  AppStateManager::Instance().SwitchState(ENState::enMain);
}

void AppFacade::OnFocus(bool isFocused) {
  core::EventDispatcher::Notify(event::OnApplicationFocus, isFocused);
}

void AppFacade::OnPause(bool isPause) {
  if (!m_isInited) return;
  if (isPause) {
    OnAppBackground();
  } else {
    OnAppForeground();
  }
}

static std::optional<int64_t> s_leftAt;  // until it is known for how long

// What has happened since is told, the ends of races and events first; the last visit has no say in it any more.
static void BeginAnotherVisit() {
  const ui::AutoPopGathering gathering;
  Call<&activities::LostRaces::OnReturn>();
  Call<&ui::BetweenLevels::OnReturn>();
  Call<&ui::AutoPopUIManager::BeginVisit>();
  if (AppStateManager::Instance().IsMainState())
    Call<&activities::TimeActivityControllerManager::TickAtOnce>();
}

// With a connection the server says what time it is, some moments after his return.
void AppFacade::OnTimeKnown() {
  constexpr int64_t kAnotherVisit = 1800;  // seconds away
  if (IsQuit || !s_leftAt) return;
  const int64_t away = core::TimeUtils::GetTotalSecondsFromAppTime() - *std::exchange(s_leftAt, std::nullopt);
  if (away >= kAnotherVisit) BeginAnotherVisit();
}

void AppFacade::OnAppBackground() {
  IsQuit = true;
  if (!s_leftAt) s_leftAt = core::TimeUtils::GetTotalSecondsFromAppTime();
  Call<&User::StoreAll>();
  OnFocus(false);  // many phones tell of it only once the game stands still; the cloud gets what has changed
  Call<&StorageManager::OnApplicationPause>();  // down to the disk, with what was stored just now
  Call<&net::GameServer::OnPause>();
  Call<&experiments::NewSdkInitializer::OnPause>(true);
  core::EventDispatcher::Notify(event::OnApplicationOutGame);
}

void AppFacade::OnAppForeground() {
  IsQuit = false;
  Call<&Platform::RefreshNetworkState>();  // the next two ask for it
  Call<&net::GameServer::OnResume>();
  Call<&User::UpdateAppTime>();  // tells how long it was
  if (!net::GameServer::IsThere() || !Phone::Current().IsConnected()) OnTimeKnown();
  Call<&UserTimeManager::OnAppForeground>();
  Call<&shop::IAPManager::OnPause>(false);
  Call<&experiments::NewSdkInitializer::OnPause>(false);
  core::EventDispatcher::Notify(event::OnApplicationBackToGame);  // the cloud is asked
  OnFocus(true);
  Call<&player::Visit::OnBackToGame>();
}

void AppFacade::OnAppQuit() {
  if (!m_isInited) return;
  m_isInited = false;
  analytics::Report("app_quit", {{"quit_from", ui::GUIManager::Instance().GetRecentOpenUIString()}});
  core::RunOnThreadPoolSafe::CancelAll();
  core::EventDispatcher::Notify(event::OnApplicationQuit);
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);  // no window follows those that go now
  Call<&AppStateManager::OnAppQuit>();
  Call<&shop::IAPManager::OnDestroy>();
  m_eventsListener.reset();
  core::EventDispatcher::RemoveListener(level::event::OnApplyDataEnd, On<&AppFacade::OnApplyDataEnd>(this));
  core::EventDispatcher::RemoveListener(
      ui::event::OnScreenResolutionChanged,
      On<&level::LevelManager::OnScreenResolutionChanged>(&level::LevelManager::Instance()));
  Call<&User::OnDestroy>();  // stores
  Call<&net::DbServerManager::BringUpBeforeTheEnd>();
  Call<&net::QNDataSyncManager::OnAppQuit>();
  Call<&net::GameServer::OnAppQuit>();
  Call<&level::CV_EventCollector::OnAppQuit>();
  Call<&StorageManager::Dispose>();  // writes that, by the connection that is closed last
  Call<&BuryingPointMgr::OnDestroy>();
  Call<&experiments::NewSdkInitializer::OnQuit>();
  Call<&core::SerialQueue::Finish>();  // those above have left it work
  Call<&db::DBManager::OnDestroy>();
}

}  // namespace app
