/*
 * Carries out the start options. PrepareOptions() comes first: it writes the player's values, sets
 * up the trial phone and the trial services, and tells the login whether to lead home.
 * FollowOptions() then waits until the game has begun and goes through the options in a fixed
 * order, from an event or a level over windows and taps to pictures. Some options quit the program
 * or hand over to a player that goes on by itself, and those further down are then not reached. So
 * the place of a new option in that order decides what it can be combined with.
 */
#include "trial/FollowOptions.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "analytics/campaign/AppsFlyerBridge.h"
#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/developer/BuildPipelineTest.h"
#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "app/notifications/OrvixNotificationManager.h"
#include "app/StartGuard.h"
#include "app/states/LoginState.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "assets/served/ServedContent.h"
#include "board/moves/FSM.h"
#include "config/GlobalConfig.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "events/knockball/game/KnockBallEditorPlayHost.h"
#include "level/difficulty/predictor/CogvaneDbExporter.h"
#include "level/difficulty/predictor/CV_EventCollector.h"
#include "level/LevelManager.h"
#include "level/replay/OperateDataManager.h"
#include "minigames/MiniGamesManager.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"
#include "trial/Deeds.h"
#include "trial/EagerPlayer.h"
#include "trial/MemoryReport.h"
#include "trial/RandomPlayer.h"
#include "trial/ShellPlayer.h"
#include "trial/TrialAds.h"
#include "trial/TrialAttribution.h"
#include "trial/TrialGames.h"
#include "trial/TrialNotifications.h"
#include "trial/TrialSignIn.h"
#include "trial/TrialStore.h"
#include "trial/TryEvent.h"
#include "trial/TryLand.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UIViewBase.h"
#include "ui/core/WindowList.h"
#include "ui/popups/AutoPopSilence.h"
#include "ui/widgets/text/TextPlaces.h"

namespace app {
namespace {

using engine::Preferences;
using level::LevelManager;

constexpr float kBetweenPictures = 0.05f;  // of a film, in seconds

// The kind of a value is that of what is stored: every key of the player's has something, from the start.
void SetStored(const std::string& key, const std::string& value) {
  // Asked with two different defaults, a key answers the same only if an int is stored: 7 gives 7
  // and 7, while a text gives back 0 and 1. What is neither int nor float is written as text. For
  // a number, a value without digits such as "abc" becomes 0.
  if (Preferences::GetInt(key, 0) == Preferences::GetInt(key, 1)) {
    Preferences::SetInt(key, std::atoi(value.c_str()));
  } else if (Preferences::GetFloat(key, 0) == Preferences::GetFloat(key, 1)) {
    Preferences::SetFloat(key, float(std::atof(value.c_str())));
  } else {
    Preferences::SetString(key, value);
  }
}

bool IsBoardAtRest() { return LevelManager::Instance().IsReady() && board::FSM::Instance().IsFinished(); }

// Until the level ends.
engine::Task<> KeepCourse(std::string file) {
  // Recording starts only once the board is at rest, so the course begins with the player's first
  // move and not with the level's opening.
  co_await engine::Until(IsBoardAtRest);
  level::OperateDataManager::StartRecording();
  while (const level::RecordedCourse* course = level::OperateDataManager::Recorded()) {
    // The whole file is written anew each second, so it holds the course so far even if the
    // program ends in the middle of the level.
    engine::Files::Write(file, R"({"datas": [)" + engine::ToJson(*course).Dump() + "]}");
    co_await engine::Seconds(1);
  }
}

bool ChooseByOptions(const StartOptions& options) {
  // A trial goes before a level if both are given. With neither, and with level 0, the answer is
  // false and no level is started.
  if (!options.trial.empty()) return ChooseTrial(options.trial, options.seed);
  return options.level && ChooseLevel(options.level, options.seed);
}

// Unlike FindButton() it takes anything with a place, covered or not, as what is dragged need not
// be a button. The first of that name is taken.
const engine::Node* FindNode(const std::string& name) {
  for (const engine::RectTransform* place : engine::Scene::All<engine::RectTransform>())
    if (place->GetNode().Name() == name) return &place->GetNode();
  return nullptr;
}

// From the middle of one thing to that of another. It goes on while a film is made.
void DragBetween(const std::string& from, const std::string& to) {
  const engine::Node *start = FindNode(from), *end = FindNode(to);
  if (start && end)
    return Drag(engine::Canvas::MiddleOnScreen(*start), engine::Canvas::MiddleOnScreen(*end)).Start();
  std::fprintf(stderr, "There is no %s, or no %s.\n", from.c_str(), to.c_str());
}

engine::Task<> TapOnceThere(std::string name) {
  // "Card>Slot" drags from Card to Slot after one second. Any other name is a button to tap.
  if (const size_t arrow = name.find('>'); arrow != std::string::npos) {
    co_await engine::Seconds(1);
    co_return DragBetween(name.substr(0, arrow), name.substr(arrow + 1));
  }
  constexpr int kSeconds = 20;
  int waited = 0;
  do {
    // Waits before the first look too, so that an earlier tap can take effect. It looks once a
    // second and gives up after 20.
    co_await engine::Seconds(1);
  } while (!FindButton(name) && ++waited < kSeconds);
  if (const engine::Node* button = FindButton(name))
    co_return co_await Tap(engine::Canvas::MiddleOnScreen(*button));
  // Only a message: the taps and options after this one are still followed.
  std::fprintf(stderr, "No button %s can be reached.\n", name.c_str());
}

void ShowWindow(const std::string& name) {
  // Lists the names and ends the program instead of opening anything.
  if (name == "?") {
    for (const std::string& each : ui::WindowList::All().Names()) std::puts(each.c_str());
    return engine::Loop::Quit();
  }
  if (ui::GUIManager::Instance().OpenUI(name)) return;
  std::fprintf(stderr, "There is no window %s; --window ? lists them.\n", name.c_str());
}

std::string DesktopsLocale() {
  // In the order in which POSIX lets them override each other. One that is set but empty counts as
  // unset: with LC_ALL empty and LANG=de_DE.UTF-8 the latter is taken.
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* locale = std::getenv(variable);
    if (locale && *locale) return locale;
  }
  return {};
}

// A desktop that does what the options ask of a phone.
struct TrialPhone : Desktop {
  // The notifications option has three cases: empty, the phone has none at all; "forbidden", it
  // has them but they are not allowed; anything else, "?" included, they are allowed.
  explicit TrialPhone(const StartOptions& options)
      : country(options.country),
        language(options.language.empty() ? DesktopsLocale() : options.language),
        notifications(options.notifications != "forbidden") {
    hasNotifications = !options.notifications.empty();
  }
  std::string country, language;
  bool hasNotifications = false;
  TrialNotifications notifications;
  DeviceFacts Facts() override {
    DeviceFacts facts{.DeviceDefaultLanguage = LanguageOfLocale(language)};
    // Without the option the field keeps the default of DeviceFacts.
    if (!country.empty()) facts.CurrentCountry = country;
    return facts;
  }
  PhoneNotifications* Notifications() override { return hasNotifications ? &notifications : nullptr; }
};

void WriteHistory(const std::string& file) {
  level::CV_EventCollector& kept = level::CV_EventCollector::Instance();
  kept.Init(false);  // it may be closed: nothing more is kept of who has come far
  kept.Run([file](level::CV_DatabaseService& database) {
    std::puts(level::CogvaneDbExporter::Export(database, file).c_str());
  });
  engine::Loop::Quit();
}

void SetPlayerData(const std::vector<std::string>& assignments) {
  if (assignments.empty()) return;
  // Called for its effect: the player has to exist before his keys are looked up, as HasKey() and
  // SetStored() both need a stored value.
  player::User::Instance();
  for (const std::string& assignment : assignments) {
    const size_t equals = assignment.find('=');
    const std::string key = assignment.substr(0, equals);
    // Stops at the first unknown name; the assignments before it are stored by then.
    if (!Preferences::HasKey(key)) throw std::runtime_error("The player has no value " + key + ".");
    // Only the first equals sign divides, so "Key=a=b" stores "a=b".
    SetStored(key, assignment.substr(equals + 1));
  }
  player::User::Reset();  // reads them
}

}  // namespace

void ShowArea(int area, int builds) {
  player::User& user = player::User::Instance();
  user.MiniBuildCurAreasId = area;
  user.MiniBuildFinishAreas = "";
  // The areas before this one count as finished: area 4 gives "1:2:3", and area 1 leaves the text
  // empty.
  for (int i = 1; i < area; ++i) {
    user.MiniBuildFinishAreas = user.MiniBuildFinishAreas.Get() + (i > 1 ? ":" : "") + std::to_string(i);
  }
  user.MiniBuildFinishBuild.Reset();
  // Builds are counted from 0, so 3 marks 0, 1 and 2. The old marks are reset above, or more than
  // these could remain.
  for (int i = 0; i < builds; ++i) user.MiniBuildFinishBuild.Set(true, i);
  // Only after all values are set, and before the scene is shown, which would otherwise be built
  // on the old data.
  areas::MiniBuildManager::Instance().RefreshAllData();
  areas::AreaScene::Instance().ShowCurrentArea();
}

// All windows one after another, as home opens them.
static engine::Task<> WriteTextPlaces(std::string file) {
  ui::GUIManager& windows = ui::GUIManager::Instance();
  ui::TextPlaces places;
  for (const std::string& name : ui::WindowList::All().Names()) {
    engine::Ref<ui::IUICtrlBase> window;
    engine::Guarded(name, [&] { window = windows.OpenUI(name); });
    co_await engine::Seconds(1);
    // A window that hasn't opened leaves the Ref empty and is passed over. All are closed before
    // the next, so that each is read alone.
    if (window) engine::Guarded(name, [&] { places.Look(name, window->View()->GetNode()); });
    windows.CloseAllUI();
    co_await engine::Seconds(0.2f);
  }
  std::string lines;
  for (const ui::TextPlace& place : places.All())
    lines += (lines.empty() ? "[\n" : ",\n") + engine::ToJson(place).Dump();
  engine::Files::Write(file, lines + "\n]\n");
  engine::Loop::Quit();
}

void PrepareOptions(const StartOptions& options) {
  SetPlayerData(options.set);  // a wrong name ends the program here
  // False only for a single still picture, that is, with a picture named and no film.
  AppFacade::Instance().LetsSheetsComeLater = options.picture.empty() || options.film > 0;
  // The same values are written once more just before the player is read. The list is copied,
  // since the callback is kept beyond this call.
  AppFacade::Instance().BeforePlayerIsRead = [set = options.set] { SetPlayerData(set); };
  if (!options.server.empty()) {
    config::GlobalConfig::Instance().UseServer(options.server);
    assets::ServedContent::UseServer(options.server);
  }
  // Static, because the phone is set by pointer and has to outlive this function. It is built from
  // the options of the first call only.
  static TrialPhone phone(options);
  Phone::SetCurrent(&phone);
  if (options.cutOut) {
    const engine::Vec2 window = engine::Window::Size();
    // The cut-out lies at the top and y counts from below: in a window of 1000 x 2000, a cut-out
    // of 100 leaves a safe height of 1900.
    engine::Window::SetSafeArea({0, 0, window.x, window.y - float(options.cutOut)});
  }
  if (!options.device.empty()) Platform::SetDeviceId(options.device);
  TrialSignIn::Use(options.signIn);
  TrialGames::Use(options.games);
  shop::TrialStore::Use(options.store);
  adverts::TrialAds::Use(options.adverts);
  if (!options.campaign.empty()) analytics::TrialAttribution::Use(options.campaign);
  if (!options.event.empty()) HoldBackOtherEvents(options.event);
  // Every option here needs home or a level to act on. A new one of that sort belongs in this list
  // too.
  LoginState::LeadsHome = options.walk || options.level || options.area || !options.trial.empty() ||
                          !options.window.empty() || !options.event.empty() || options.knock ||
                          options.minigame;
}

// Takes the options by value, because the task goes on across waits and must not depend on the
// caller's copy.
engine::Task<> FollowOptions(StartOptions options) {
  // This and the link start before the wait below, so they are at work while the game is still
  // starting.
  if (!options.hand.empty()) ShellPlayer::Start(options.hand);
  if (!options.link.empty()) analytics::AppsFlyerBridge::Follow(options.link).Start();
  const auto hasBegun = [] {
    const AppStateManager& states = AppStateManager::Instance();
    // The question for consent counts as begun: if this waited for home, the tap that answers it
    // would never come from the options.
    return states.IsMainState() || states.IsGamePlayState() ||
           adverts::AdMediation::Current().IsAskingForConsent();  // which a tap may answer
  };
  {
    // The block bounds its life to the wait, and it is switched on only if a window is asked for.
    const ui::AutoPopSilence silence(!options.window.empty());
    co_await engine::Until(hasBegun);
  }
  if (options.check) {
    try {
      std::puts(BuildPipelineTest::RunSelfTest().c_str());
    } catch (const std::runtime_error& e) {
      StartGuard::Fail(e.what());
    }
    co_return engine::Loop::Quit();
  }
  if (!options.event.empty()) co_await TryEvent(options.event);
  if (options.area) ShowArea(options.area, options.builds);  // a level takes its picture of it
  const bool hasLevel = ChooseByOptions(options);
  if (hasLevel) {
    rewards::LifeManager::Instance().SpendForTry();  // as the card before a level does
    AppStateManager::Instance().SwitchState(ENState::enPrepare);
    // Started and not awaited, as it runs beside the moves and ends only when there is no
    // recording any more.
    if (!options.course.empty()) KeepCourse(options.course).Start();
    if (options.moves) co_await LetMachinePlay(options.moves, options.film > 0);
  }
  if (options.knock && !events::KnockBallEditorPlayHost::Open(options.knock, options.moves))
    std::fprintf(stderr, "There is no knock ball level %d.\n", options.knock);
  if (options.minigame && !minigames::MiniGamesManager::Instance().Play(options.minigame, options.moves))
    std::fprintf(stderr, "There is no small game %d.\n", options.minigame);
  // Gives the small game up to 10 seconds to open, so that the options below find it running;
  // after that they go on regardless.
  if (options.minigame)
    co_await engine::Until([] { return minigames::MiniGamesManager::Instance().IsPlaying(); }, 10);
  if (!options.story.empty()) co_await exploration::TryStory(options.story);
  if (options.land) co_await exploration::ShowWholeLand(options.land);
  if (!options.window.empty()) ShowWindow(options.window);
  for (const std::string& button : options.taps) co_await TapOnceThere(button);
  // Moves not already used by a level, a knock ball level or a small game are kept for a level the
  // taps open. The wait for it has no limit.
  if (options.moves && !hasLevel && !options.knock && !options.minigame) {  // the taps lead there
    co_await engine::Until([] { return AppStateManager::Instance().IsGamePlayState(); });
    co_await LetMachinePlay(options.moves, options.film > 0);
  }
  // Has to stand before the random player, as both take their seconds from the same option. With 0
  // seconds it quits at once.
  if (options.eager) co_return EagerPlayer::Start(options.random);
  if (options.random > 0) co_return RandomPlayer::Start(options.random, options.seed);
  if (options.walk) {
    co_await WalkThroughPlaces(options.walk);
    co_return engine::Loop::Quit();
  }
  if (!options.places.empty()) co_return co_await WriteTextPlaces(options.places);
  if (!options.history.empty()) co_return WriteHistory(options.history);
  if (options.notifications == "?") {
    OrvixNotificationManager::Instance().ReSendNotifications();
    co_return engine::Loop::Quit();
  }
  // With nothing to show, the program simply runs on for whoever sits before it.
  if (options.picture.empty() && !options.memory) co_return;
  co_await engine::Seconds(options.after);
  if (options.memory) std::printf("%s\n\n%s\n", DescribeMemory(true).c_str(), DescribePainting().c_str());
  // The memory report alone is enough to end here.
  if (options.picture.empty()) co_return engine::Loop::Quit();
  // Without a film the name is used as it is, and TakeFilm() below does nothing for 0 pictures.
  // With a film of 3, "run" becomes run.01.png to run.03.png.
  if (options.film == 0) co_await TakePicture(options.picture);
  co_await TakeFilm(options.picture, options.film, kBetweenPictures);
  engine::Loop::Quit();
}

}  // namespace app
