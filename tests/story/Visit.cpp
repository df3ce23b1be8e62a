/*
 * Plays one session of the game in a child process and brings back what the player then owns. Play
 * hands the Visit over as JSON in an environment variable; the disabled test reads it, lets a
 * Player start the game and perform the acts in turn, and ends the process. Results come back
 * through two files in the phone's folder: the log, which Given adds up, and account.json, which
 * only the act leave writes. The game's clock is set by hand from the visit's start, the seconds
 * slept and the seconds played. Waiting therefore has to go through Pass or Comes, which run
 * frames and move that clock.
 */
#include "story/Visit.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <optional>
#include <sstream>
#include <thread>

#include "activities/achievements/AchievementManager.h"
#include "activities/Activities.h"
#include "activities/CollectingEvent.h"
#include "analytics/ReportListener.h"
#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "app/LevelRecord.h"
#include "config/ContentSource.h"
#include "config/level/TargetData.h"
#include "core/http/HttpClient.h"
#include "core/time/DateTime.h"
#include "core/utils/Random.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Stall.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "home/GameEntryManager.h"
#include "home/icons/HomePageIconManager.h"
#include "level/difficulty/LevelPlan.h"
#include "level/LevelManager.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "shop/purchase/IAPManager.h"
#include "storage/StorageManager.h"
#include "story/PlayEvent.h"
#include "support/Content.h"
#include "support/LandVisitor.h"
#include "support/MissingPictures.h"
#include "support/OfflinePhone.h"
#include "support/OverHome.h"
#include "support/OwnProcess.h"
#include "support/Server.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "trial/Deeds.h"
#include "trial/TrialStore.h"
#include "ui/popups/AutoPopUIManager.h"

namespace tests {
namespace {

using activities::ActivityManagerBase;
using core::DateTime;
using engine::Json;
using level::LevelManager;
using player::User;

// Without this variable the disabled test returns at once, so running it by hand changes no phone.
constexpr char kVisit[] = "MATCH3_VISIT";
// Given finds gifts by this mark alone, so a line that tells of no gift must not contain it, and
// after it a number and a name have to follow.
constexpr char kGiven[] = "  + ";  // in the log
constexpr int kFirstLevel = 200, kSeed = 1;

std::string AccountFile(const std::string& phone) { return phone + "/account.json"; }

// Begin is called once, then Act for each word. Gifts are heard of through OnReport while frames
// run, so their lines stand between those of the acts.
class Player : analytics::ReportListener {
 public:
  // The clock's first time comes from Now, which reads m_visit, m_started and m_asleep. These are
  // declared ahead of m_clock and so are set by then.
  explicit Player(const Visit& visit) : m_visit(visit), m_clock(std::in_place, Now()) {}

  // Server, device, seed and store are in place before the game starts. m_started is taken only
  // afterwards: until then Now stays at the visit's first second, however long the start takes.
  void Begin() {
    Server::Use(m_visit.server);
    app::Platform::SetDeviceId("one");
    core::Utils::SeedRandom(kSeed);
    if (m_visit.lacksPictures) m_missing.emplace(Event()->Def.HotfixGroups);
    shop::PhoneStore::SetCurrent(&m_store.emplace(m_visit.isStoreSilent ? "silent" : "paid"));
    level::LevelPlans::SetCurrent(nullptr);  // each phone has an opinion of its own how hard a level shall be
    app::AppFacade::Instance().BeforePlayerIsRead = [this] {
      LeaveOnlyItsTimes();
      if (m_visit.event == "FogExploration") UseFirstLand();  // packing makes it
    };
    WholeGame::Start(false);
    m_started = engine::Time::Scaled();
    Say(WholeGame::IsAtHome() ? "home" : "in a level");
    // Offline neither of these is waited for; each could cost a full minute and a line about
    // something missing.
    if (!m_visit.isOnline) return;
    Comes("the cloud", [] {
      // The question counts as an arrival, because it stays until somebody answers. Answer does so
      // later, when an act looks at home.
      const bool isAsked = app::FindButton("there_btn");  // which of two games goes on
      return isAsked || (net::QNDataSyncManager::Instance().IsInStep() && User::Instance().AppTimeIsValid);
    });
    Comes("the game server", [] { return net::GameServer::IsConnected(); });
  }

  // A word that names no act only sets the seed and logs the points.
  void Act(const std::string& act) {
    // A start within a level, or the act enter, leaves him there, and other acts begin at home.
    // Only kill is let through, so that "enter kill" ends the process in the middle of a level.
    if (!WholeGame::IsAtHome() && act != "kill") WinLevel();  // in which he was
    // These two look at home just as home does, so they share its letter and draw the same luck.
    // At level 200 the seed is 200 * 100 + 104 = 20104.
    const char luck = act == "page" || act == "paid" ? 'h' : act.front();
    core::Utils::SeedRandom(uint32_t(User::Instance().MaxLevel * 100 + luck));  // the same in all tellings
    // Kept from the first act at which he owned anything, so paid also notices what earlier acts
    // of this visit gave him.
    if (m_total == 0) m_total = Total();
    if (const auto points = Event() ? PointsOf(*Event()) : std::nullopt)
      Say("points " + std::to_string(*points) + " before " + act);
    if (act == "home") LookAtHome([] { return false; });
    if (act == "page") LookAtHome([] { return !WindowsOverHome().empty(); });
    if (act == "paid") LookAtHome([this] { return Total() > m_total; });
    if (act == "event") OpenEvent();
    if (act == "win") EnterLevel(), WinLevel();
    if (act == "lose") EnterLevel(), LoseLevel();
    if (act == "spree") WinForEvent();
    if (act == "play") Spend();
    if (act == "buy") Buy();
    if (act == "late") EnterLevel(), PassEnd(), WinLevel();
    if (act == "enter") EnterLevel(), WholeGame::Move();
    if (act == "kill") Kill();
    if (act == "leave") Leave();
  }

  // Flushed line by line, since SIGKILL and _exit drop whatever is still in the buffer.
  void Say(const std::string& what) {
    std::printf("%7.2f %s\n", engine::Time::Scaled() - m_started, what.c_str());
    std::fflush(stdout);
  }

 private:
  // Turns the game's own reports into lines for Given. Coins_Gain with 660 coins from TeamTreasure
  // becomes "  + 660 coins: TeamTreasure"; a Booster_Gain counts as one item.
  void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
    const auto value = [&](std::string_view name) {
      for (const auto& [key, text] : parameters)
        if (key == name) return text;
      return std::string();
    };
    if (event == "Coins_Gain") Say(kGiven + value("coins") + " coins: " + value("coins_from"));
    if (event == "Booster_Gain") Say(kGiven + std::string("1 item: ") + value("booster_from"));
  }

  // A visit that begins at 1000, has slept 3600 seconds and played 12.5 is at second 4612.5.
  DateTime Now() const {
    const double passed = m_started > 0 ? engine::Time::Scaled() - m_started : 0;
    return DateTime::UnixEpoch().AddSeconds(double(m_visit.time) + m_asleep + passed);
  }
  // The phone's clock goes with the game.
  void Pass(float seconds) {
    // Only whole chunks pass: Comes asks for 0.1 seconds and gets one chunk of 0.2, plus the
    // frames of AwaitAnswers.
    constexpr float kChunk = 0.2f;
    for (float passed = 0; passed < seconds; passed += kChunk) {
      Windows::Wait(kChunk);
      engine::PassAsleep(kChunk);  // what is asked again after some seconds is
      AwaitAnswers();
      m_clock.reset();
      m_clock.emplace(Now());
    }
  }
  // The game runs far ahead of the clock on the wall, by which servers answer. While one does, it goes by that, too: so a
  // busy machine tells the same story.
  static void AwaitAnswers() {
    constexpr std::chrono::milliseconds kFrame{1};
    // A server that never answers holds up a chunk for a minute at most. The loop looks for open
    // requests only after a frame has run, so one that this very frame sends is awaited too.
    const double latest = engine::Time::Real() + 60;
    do {
      std::this_thread::sleep_for(kFrame);
      engine::Loop::RunFrame(std::chrono::duration<double>(kFrame).count());
    } while ((core::HttpClient::IsBusy() || net::GameServer::IsBusy()) && engine::Time::Real() < latest);
  }
  // Lets the game run until the condition holds. When it doesn't come true, that is only logged
  // and the visit goes on, so the log is the place to look when a later act finds nothing.
  template <class Condition>
  void Comes(const char* what, Condition condition) {
    using Clock = std::chrono::steady_clock;
    // Measured on the wall's clock, as the game's own runs ahead and would use up the minute too
    // soon.
    const auto end = Clock::now() + std::chrono::seconds(60);
    while (!condition() && Clock::now() < end) Pass(0.1f);
    if (!condition()) Say(std::string("missing: ") + what);
  }

  // No other event runs, and nobody is welcomed back: what that gives depends on how much of it he meets by chance.
  void LeaveOnlyItsTimes() const {
    const ActivityManagerBase* event = Event();
    // The two tables name the column with the activity's number differently. Without an event no
    // row is kept, and both become empty.
    const std::pair<const char*, const char*> kTables[] = {
        {"tables/TimeActivityControllerTable.json", "ActivityID"},
        {"tables/TimeSyntaxActivityConfigTable.json", "ID"}};
    for (const auto& [table, id] : kTables) {
      const Json all = Json::Parse(ReadContent(table), table);
      Json::Array own;
      for (const Json& row : all.Items())
        if (event && row[id].AsInt() == event->Def.ActivityID) own.push_back(row);
      SetTable(table, std::move(own));
    }
    SetTable("tables/RewardBackTable.json", {});
  }
  static void SetTable(const char* table, Json::Array rows) {
    const auto packed = config::EncodeContent(table, Json(std::move(rows)).Dump());
    engine::Content::AddBuiltIn(packed.name, packed.bytes);
  }

  // Until nothing opens by itself any more.
  template <class Condition>
  void LookAtHome(Condition isEnough) {
    // One quiet second isn't enough, for the next window may open a moment after the last has
    // gone. The 60 rounds bound a home where windows keep coming.
    constexpr int kMostActs = 60, kQuiet = 3;
    for (int quiet = 0, acts = 0; quiet < kQuiet && acts < kMostActs; ++acts) {
      Pass(1);
      // Asked before anything is answered, so that the page which fulfils the condition is still
      // open when the act ends.
      if (isEnough()) return Say("enough");
      // Taking something starts the count over. If no window has opened yet, the next line makes
      // it 1, and two more quiet rounds are needed.
      if (Event() && TakeWhatWaits(*Event())) quiet = 0;
      quiet = WindowsOverHome().empty() ? quiet + 1 : 0;
      if (quiet == 0) Answer();
    }
    // A window can be left here only when all 60 rounds are spent. It is described in the log and
    // then left, so the next act doesn't begin beneath it.
    if (WindowsOverHome().empty()) return;
    std::string names;
    for (const auto& window : WindowsOverHome()) names += " " + window->ClassName();
    Say("stays:" + names + "\n" + app::DescribeButtons());
    LeaveAllWindows();
  }

  // Back leads out of most windows; a guide wants what it points at, and some pages a button.
  void Answer() {
    // Each call makes one step at the topmost window, and m_tries starts over when another comes
    // to the top. Questions and guides are served at any try; otherwise tries 1 and 2 press Back,
    // and from the third on the buttons below are tapped. From the ninth on, a try that finds no
    // button leaves all windows.
    constexpr int kBacks = 2, kPatience = 8;
    const std::string top = ui::GUIManager::Instance().GetTopUIName();
    const std::string before = std::exchange(m_top, top);
    if (before != top) m_tries = 0, Say("  " + top);
    ++m_tries;
    core::Utils::SeedRandom(uint32_t(m_tries));  // a chest holds the same, however many frames it took
    // The same tip is refused only if the golden ticket's window was on top at the call before.
    // After other windows it may get its yes.
    const bool isOffered = top == "UICtrlCommonConfirmTip" && before == "UICtrlSeasonGoldenTicket";
    const bool isAsked = ((top == "UICtrlCommonQuit" || isOffered) && Tap({"No_Btn"})) || Tap({"LeaveBtn"});
    // Refusals are tried ahead of the yes buttons, or a question that has both would be answered
    // with yes.
    if (isAsked || app::FollowGuide() || Tap({"there_btn", "yes_btn", "Yes_Btn"})) return Pass(1);
    if (m_tries <= kBacks) return app::PressBack(), Pass(1);
    const bool isLeft =
        Tap({"BoxBtn"}) || Tap({"NormalBtn", "BlackBack", "ContinueBtn",         "ContinueButton_btn",
                                "CloseBtn",  "Close_Btn", "close_btn",           "closeBtn",
                                "BackBtn",   "Back",      "skipMiniGame_Button", "Ground",
                                "TapBtn",    "tapBtn",    "ReceiveBtn",          "OpenBtn",
                                "Touch",     "Mask_obj",  "OK_Button",           "Next_Button"});
    if (!isLeft && m_tries > kPatience)
      Say("    stays; in reach:\n" + app::DescribeButtons()), LeaveAllWindows();
    Pass(1);
  }
  // The order of the names is their rank: the first button found is tapped, and the rest are not
  // looked for. The tap is merely started here, so the caller has to let time pass before it
  // judges the outcome.
  static bool Tap(std::initializer_list<const char*> names) {
    for (const char* name : names) {
      const engine::Node* button = app::FindButton(name);
      if (button) return app::Tap(engine::Canvas::MiddleOnScreen(*button)).Start(), true;
    }
    return false;
  }
  // Null when no activity bears the name, as on the very first visit. Buy and PassEnd use the
  // result unasked, so the acts buy and late need a visit with an event.
  ActivityManagerBase* Event() const {
    for (ActivityManagerBase* event : activities::ActivityList::All().Everything())
      if (m_visit.event == event->Def.ActivityName) return event;
    return nullptr;
  }

  void OpenEvent() {
    ActivityManagerBase* event = Event();
    if (!event) return;
    Say("state " + std::to_string(int(event->State())) + (event->IsRunning() ? " runs" : "") + ", left " +
        std::to_string(event->RemainTime() / 3600) + " h");
    if (!event->IsRunning()) return;
    // Kept as a moment rather than a duration, so that it stays right when he sleeps. With 7200
    // seconds remaining and 3600 slept, WriteAccount finds at most 3600 left.
    m_eventEnds = Now().AddSeconds(event->RemainTime());
    TakePart(*event);
    m_isToLead = true;
    event->OpenPageOnTap();
    LookAtHome([] { return false; });
  }

  void EnterLevel() {
    const int number = User::Instance().MaxLevel;
    // The seed follows from the level's number, 201 for level 200, so a level is chosen alike in
    // every telling.
    app::ChooseLevel(number, kSeed + number);
    app::AppStateManager::Instance().SwitchState(app::ENState::enPrepare);
    if (!WholeGame::LevelBegins(number)) return Say("no level " + std::to_string(number));
    // The exchange clears the mark, so only the first level begun after the act event puts him
    // ahead. OpenEvent sets it only when it has found an event, which is why Event() is used
    // unasked.
    if (std::exchange(m_isToLead, false)) BeFarAhead(*Event()), app::LevelRecord::SaveRecordData();
  }
  void WinLevel() {
    const int number = User::Instance().MaxLevel;
    if (!WholeGame::LevelBegins(number)) return Say("no level " + std::to_string(number));
    // One piece of each target is enough, which keeps the level within the 40 moves below. That it
    // is won shows in MaxLevel rising above the number kept from before.
    for (auto& target : *LevelManager::Instance().TargetDataList) target.needCollect = 1;
    for (int i = 0; i < 40 && User::Instance().MaxLevel == number; ++i) WholeGame::Move();
    // The coins are read once the level has come to its end, and before GoHome leaves it. The line
    // has the form of a gift, so 45 coins are counted under kOfLevels.
    WholeGame::Comes([] { return LevelManager::Instance().GameState() == board::LevelPlayState::enQuit; });
    Say(kGiven + std::to_string(LevelManager::Instance().GetCurrentLevelCoinCount()) + " " + kOfLevels);
    GoHome("won " + std::to_string(number));
  }
  void LoseLevel() {
    WholeGame::Move();
    LevelManager::Instance().State = board::CurLevelState::GiveUp;
    WholeGame::Comes([] { return Windows::IsShown("NormalBtn"); });
    GoHome("lost");
  }
  // Many levels at once, as the event sees them: it comes to its prizes, and rivals stay behind.
  void WinForEvent() {
    constexpr int kWins = 40, kWinsToBeFirst = 200, kCups = 5;
    ActivityManagerBase* event = Event();
    if (auto* cups = dynamic_cast<activities::AchievementManager*>(event))
      for (int i = 0; i < kCups; ++i) cups->TryAddProgress(activities::AchievementType::WaterRace);
    // An event that collects no icons is taken for a contest and gets 200 wins instead of 40, to
    // pass all rivals.
    const bool isContest = event && !dynamic_cast<home::ICollectIconManager*>(event);
    const int wins = isContest ? kWinsToBeFirst : kWins;
    // The loop puts him ahead by itself, so a level entered later must not do it again.
    m_isToLead = false;
    home::GameEntryManager::Instance().LastGameType = config::LevelGroupType::enDefaultLevel;
    // Asked anew before each win, as a win may finish the event. Without an event there are no
    // wins at all.
    const auto runs = [&] { return event && event->State() == activities::ActivityState::ON; };
    for (int i = 0; runs() && i < wins; ++i) {
      event->OnLevelBegins();
      if (i == 0) BeFarAhead(*event);
      event->OnLevelEnds(activities::LevelEnd::Won);
      home::HomePageIconManager::Instance().OnGameSuccess();
      if (auto* collecting = dynamic_cast<home::ICollectIconManager*>(event)) collecting->SyncTempData();
    }
    Spend();
    storage::StorageManager::Instance().FlushPendingSqliteWrites();  // as each won level does
  }
  void Spend() {
    core::Utils::SeedRandom(uint32_t(User::Instance().MaxLevel));  // however many visits it took to win it
    // PlayEvent gets Sleep for its waiting, so that the phone's clock and the server's move on
    // together.
    if (Event() && Event()->IsRunning()) PlayEvent(*Event(), [this](double seconds) { Sleep(seconds); });
  }
  void Buy() {
    m_bought = Event()->IsRunning() ? BuyFrom(*Event()) : 0;
    Say("buys " + std::to_string(m_bought));
    Pass(3);
    // A silent store gives no answer within this visit, so the waiting is ended by hand after
    // three seconds.
    shop::IAPManager::Instance().OnWaitTimedOut();  // he has seen enough of the waiting
    LookAtHome([] { return false; });
  }
  void GoHome(const std::string& said) {
    Pass(1);
    // Logged before he leaves, so that whatever he is given at home stands below it.
    Say(said);
    app::LeaveToHome();
    Comes("home", [] { return WholeGame::IsAtHome(); });
  }

  // He puts the phone away in the level, until the event is over.
  void PassEnd() {
    WholeGame::Move();
    // A minute beyond the end: with 7200 seconds left he sleeps 7260, and if it is already over,
    // 60.
    Sleep(std::max(Event()->RemainTime(), 0.0) + 60);
    Say("the end has passed, state " + std::to_string(int(Event()->State())));
  }
  // The time moves between the two pause notices. The server and the clock are both set before the
  // game wakes, or it would ask at once and hear the old time.
  void Sleep(double seconds) {
    engine::Loop::PauseChanged().Notify("pause", true);
    engine::PassAsleep(seconds);
    m_asleep += seconds;
    Server::Tell(m_visit.server, Json::Object{{"time", int64_t(m_visit.time + m_asleep)}});
    m_clock.reset();
    m_clock.emplace(Now());
    engine::Loop::PauseChanged().Notify("pause", false);
    Comes("the time", [] { return User::Instance().AppTimeIsValid; });
    Pass(2);
  }

  // Nothing is saved or written on the way out. The next visit finds only what the game had stored
  // by itself, and Play returns an empty account.
  void Kill() {
    Pass(1);
    ::kill(::getpid(), SIGKILL);
  }

  void Leave() {
    // No notice of waking follows, so leave has to be the last act.
    engine::Loop::PauseChanged().Notify("pause", true);
    if (m_visit.isOnline) {
      auto upload = net::DbServerManager::Instance().BringUpEverything();
      Comes("the upload", [&upload] { return upload.IsDone(); });
      // The result may be asked for only once the upload is done; a late one has already been
      // logged by Comes.
      if (upload.IsDone() && !upload.await_resume()) Say("missing: the cloud's confirmation");
    }
    storage::StorageManager::Instance().Commit();
    WriteAccount();
  }

  static bool IsCurrency(rewards::ItemType type) {  // the player has them, not his backpack
    return type == rewards::ItemType::Coin || type == rewards::ItemType::Diamond;
  }
  // Adds up the purse, the backpack and the rewards still waiting in the box. Currencies in the
  // backpack's list are passed over, since the user's own counters already hold them.
  static std::map<std::string, int> Goods() {
    const User& user = User::Instance();
    std::map<std::string, int> goods;
    goods["coins"] = user.Gems, goods["diamonds"] = user.MiniBuildCurrencyCount;
    const auto isKept = [](int limit) { return limit == db::enNormal; };  // others run out
    for (const auto& item : user.BackpackItemList())
      if (isKept(item.limitCondition) && !IsCurrency(rewards::ItemType(item.itemType)))
        goods["item " + std::to_string(item.itemId)] = item.count;
    for (const auto& each : rewards::DelayRewardManager::Instance().Box()) {
      const auto* product = rewards::BackpackManager::GetBoostProduct(each.BoosterID);
      if (!product || !isKept(product->LimitCondition)) continue;
      const rewards::ItemType type = product->ItemType;
      // The names have to match those above, so that both places add up: 3 of item 7 in the
      // backpack and 2 in the box make "item 7" 5.
      const std::string name = type == rewards::ItemType::Coin ? "coins"
                               : type == rewards::ItemType::Diamond
                                   ? "diamonds"
                                   : "item " + std::to_string(each.BoosterID);
      goods[name] += each.BoosterCount;
    }
    return goods;
  }
  // Unlike things are added, 1000 coins and 3 items to 1003, so the sum only serves to be compared
  // with an earlier one.
  static int Total() {
    int total = 0;
    for (const auto& [name, count] : Goods()) total += count;
    return total;
  }

  void WriteAccount() const {
    Account account{.bought = m_bought};
    // Kinds of which he has none are left out, so owned.at throws for them.
    for (const auto& [name, count] : Goods())
      if (count) account.owned[name] = count;
    if (ActivityManagerBase* event = Event()) {
      account.opensIn = int64_t(event->GetSecondsToNextOpen());
      // Without the act event in this visit, or if the event wasn't running then, left stays -1.
      if (m_eventEnds) account.left = int64_t((*m_eventEnds - Now()).TotalSeconds());
    }
    engine::Files::Write(AccountFile(m_visit.phone), engine::ToJson(account).Dump());
  }

  const Visit m_visit;
  double m_started = 0, m_asleep = 0;
  std::optional<core::StoppedClock> m_clock;
  // PhoneStore is given a pointer to it, so it has to outlive Begin.
  std::optional<shop::TrialStore> m_store;
  std::optional<MissingPictures> m_missing;
  std::optional<DateTime> m_eventEnds;  // in which he has taken part; he may be through with it before
  std::string m_top;
  int m_total = 0, m_tries = 0, m_bought = 0;
  bool m_isToLead = false;  // in the first level that he plays for the event
};

void MakePlayer() {
  WholeGame::SetMaxLevel(kFirstLevel);
  User& user = User::Instance();
  user.MiniBuildGuideStep = -2;
  user.MiniBuildReplenishDiamondVersion = 1000;
  user.SuperColorBombIsUnLock = true;  // and all of it is known
  user.SuperColorMenuPlayUpgradeGuideFinished = true;
  user.PlayerName = "Ann";
  User::Reset();
}

TEST(StoryVisitTest, DISABLED_Play) {
  const char* order = std::getenv(kVisit);
  if (!order) return;
  ::alarm(600);  // seconds, on the busiest machine
  Visit visit;
  engine::FromJson(Json::Parse(order, kVisit), visit);
  // Comes before MakePlayer and Player, so that neither touches another phone's folder.
  engine::Files::SetPersistentFolder(visit.phone);
  std::optional<OfflinePhone> alone;
  if (!visit.isOnline) alone.emplace();
  if (visit.event.empty()) MakePlayer();
  Player player(visit);
  player.Say("=== " + DateTime::UnixEpoch().AddSeconds(double(visit.time)).ToString() + ": " + visit.acts);
  player.Begin();
  std::istringstream acts(visit.acts);
  for (std::string act; acts >> act;) player.Act(act);
  // _exit flushes no stream and runs no destructors, so the game ends without taking its managers
  // down one by one.
  std::fflush(stdout);
  ::_exit(0);
}

}  // namespace

Account Play(const Visit& visit) {
  const std::string file = AccountFile(visit.phone), order = engine::ToJson(visit).Dump();
  // Deleted first, so that a visit which is killed or runs into the alarm yields the defaults and
  // not the figures of the visit before.
  engine::Files::Delete(file);
  const pid_t child = StartOwnProcess("StoryVisitTest.DISABLED_Play", kVisit, order, visit.phone + "/log");
  int status = 0;
  ::waitpid(child, &status, 0);
  Account account;
  if (const auto text = engine::Files::Read(file)) engine::FromJson(Json::Parse(*text, file), account);
  return account;
}

// Sums repeated gifts by what follows the number: two lines of 660 coins from TeamTreasure make
// 1320. No log gives an empty map, and a line without a readable number is passed over.
std::map<std::string, int> Given(const std::string& phone) {
  std::map<std::string, int> given;
  std::istringstream log(engine::Files::Read(phone + "/log").value_or(""));
  for (std::string line; std::getline(log, line);) {
    const size_t at = line.find(kGiven);
    if (at == std::string::npos) continue;
    std::istringstream words(line.substr(at));
    std::string plus, what;
    int count = 0;
    // Skipping the blank lets the name begin with its first letter, as kOfLevels does.
    words >> plus >> count >> std::ws;
    if (std::getline(words, what)) given[what] += count;
  }
  return given;
}

}  // namespace tests
