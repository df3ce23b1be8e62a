/*
 * Takes the player's clock forward until a named event stands in the wished state. TryEvent reads
 * the option into a Wish, finds the event's manager, raises the player's level to the one it opens
 * at, and lets OpenNextRun jump from run to run until one is on. The wished data goes in during
 * the opening for "open" and "ending", through DataOnceOpened, and after it for the states beyond
 * the end. One more jump then leads close to the end of the run or just past it.
 */
#include "trial/TryEvent.h"

#include <algorithm>
#include <cstdio>
#include <optional>

#include "activities/Activities.h"
#include "activities/teamevents/TeamEvent.h"
#include "activities/TimeActivityControllerManager.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "core/EventDispatcher.h"
#include "core/TypeName.h"
#include "db/Prefs.h"
#include "engine/base/Json.h"
#include "engine/loop/Loop.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "storage/StorageModule.h"

namespace app {
namespace {

using activities::ActivityManagerBase;
using activities::ActivityState;
using player::User;

// IsKnown accepts these and no others. TryEvent takes each one but "open" and "ending" as lying
// past the end, so a name added here falls among those until TryEvent is told otherwise.
constexpr const char* kStates[] = {"open", "ending", "waiting", "settle", "closed"};
constexpr double kAfterStart = 60, kBeforeEnd = 20;  // seconds

// 'Pinata:open {"a":1}' is cut at its first blank, and the colon is looked for only before that,
// so colons in the JSON do no harm: name "Pinata", state "open", data '{"a":1}'. Without a colon
// the state stays "open".
struct Wish {
  std::string name, state = "open", data;
  explicit Wish(const std::string& option) {
    const size_t blank = option.find(' ');
    const std::string what = option.substr(0, blank);
    if (blank != std::string::npos) data = option.substr(blank + 1);
    const size_t colon = what.find(':');
    name = what.substr(0, colon);
    if (colon != std::string::npos) state = what.substr(colon + 1);
  }
  // "Pinata:" leaves an empty state, which isn't known either, and TryEvent then prints the names.
  bool IsKnown() const { return std::ranges::count(kStates, state) > 0; }
};

// Null when no manager has this name, which is also how "?" comes to print the list.
ActivityManagerBase* FindEvent(const std::string& name) {
  const auto& managers = activities::ActivityList::All().Everything();
  const auto found =
      std::ranges::find_if(managers, [&](const auto* manager) { return manager->Def.ActivityName == name; });
  return found == managers.end() ? nullptr : *found;
}

void PrintEvents() {
  for (const auto* manager : activities::ActivityList::All().Everything())
    std::printf("%-28s %s\n", manager->Def.ActivityName, core::ShortTypeName(typeid(*manager)).c_str());
  std::puts("each with :open, :ending, :waiting, :settle or :closed");
}

// Of values that stand among the player's.
void FillPrefs(const engine::Json& wishes) {
  // Goes through the stored values and not the wishes: a key that no store has is passed over
  // here, and one that several have is set in each.
  for (const db::PrefsDB* store : db::PrefsDB::All()) {
    for (db::PrefsDataBase* value : store->Values()) {
      const engine::Json* wish = wishes.Find(value->Key);
      if (!wish) continue;
      if (auto* number = dynamic_cast<db::Pref<int>*>(value)) *number = int(wish->AsInt());
      if (auto* flag = dynamic_cast<db::Pref<bool>*>(value)) *flag = wish->AsBool();
      if (auto* text = dynamic_cast<db::Pref<std::string>*>(value)) *text = wish->AsString();
      if (auto* list = dynamic_cast<db::PrefList<int>*>(value)) {
        // The wished list replaces the old one: [3, 4] leaves just 3 and 4.
        list->Clear();
        for (const engine::Json& item : wish->Items()) list->Add(int(item.AsInt()));
      }
    }
  }
}

void FillData(const ActivityManagerBase& event, const std::string& json) {
  if (json.empty()) return;
  const engine::Json wishes = engine::Json::Parse(json, "--event");
  FillPrefs(wishes);
  // The player's values are filled by now; an event that keeps no data of its own needs no more.
  if (!event.StoredData()) return;
  engine::Json data = event.StoredData()->ToJson();  // the rest stays, the rules of this run for example
  for (const auto& [key, value] : wishes.Members()) data.Set(key, value);
  event.StoredData()->FromJson(data);
  event.StoredData()->SaveAllToStorage();
}

// An opening begins what is kept anew, and then the event looks at it: the wishes come in between.
class DataOnceOpened {
 public:
  // Keeps references to both arguments, which have to outlive it. In TryEvent they do, as the wish
  // lives as long as the coroutine.
  DataOnceOpened(const ActivityManagerBase& event, const std::string& json) : m_event(event), m_json(json) {
    // An event that is already on may send no opening, so it is filled at once as well.
    if (event.State() == ActivityState::ON) FillData(event, json);
    core::EventDispatcher::AddListener(activities::event::OnActivityOpened,
                                       engine::On<&DataOnceOpened::Fill>(this));
  }
  // The dispatcher would otherwise go on calling an object that is gone.
  ~DataOnceOpened() {
    core::EventDispatcher::RemoveListener(activities::event::OnActivityOpened,
                                          engine::On<&DataOnceOpened::Fill>(this));
  }
  DataOnceOpened(const DataOnceOpened&) = delete;

 private:
  void Fill(int activityId) {
    // The notice tells which activity has opened; those of other events are passed over.
    if (activityId == m_event.Def.ActivityID) FillData(m_event, m_json);
  }
  const ActivityManagerBase& m_event;
  const std::string& m_json;
};

void LetTimePass(double seconds) {
  // Zero or less is left out, so the clock is never turned back here.
  if (seconds > 0) User::Instance().FixAppTime(User::Instance().AppTime.Get().AddSeconds(seconds));
}

// Once in a while another event takes the place of this one's run: then it is the one after that.
engine::Task<bool> OpenNextRun(ActivityManagerBase& event) {
  constexpr int kRuns = 5;
  constexpr float kLongestWait = 20;
  for (int run = 0; run < kRuns; ++run) {
    // Lands a minute after the opening: with 3600 seconds to go the clock moves by 3660.
    LetTimePass(event.GetSecondsToNextOpen() + kAfterStart);
    if (co_await engine::Until([&event] { return event.State() == ActivityState::ON; }, kLongestWait))
      co_return true;
    // Leaves the missed run behind before the next try. A negative remaining time counts as 0, so
    // the jump is at least 60 seconds.
    LetTimePass(std::max(event.RemainTime(), 0.0) + kAfterStart);
  }
  co_return false;
}

void GiveUp() {
  std::puts("It doesn't open. Events of teams need a server, and a player in a team: see ./serve");
  engine::Loop::Quit();
}

// For "waiting": TryEvent awaits it before the last jump, so that the event's time runs out while
// a level is being played.
engine::Task<> EnterLevel() {
  ChooseLevel(User::Instance().MaxLevel, 1);
  AppStateManager::Instance().SwitchState(ENState::enPrepare);
  co_await engine::Until([] { return AppStateManager::Instance().IsGamePlayState(); });
  co_await engine::Seconds(2);
}

}  // namespace

void HoldBackOtherEvents(const std::string& option) {
  activities::TimeActivityControllerManager::OnlyPagesOf = Wish(option).name;
}

// The option is taken by value, since a coroutine goes on after its caller's argument may be gone.
engine::Task<> TryEvent(std::string option) {
  const Wish wish(option);
  ActivityManagerBase* event = FindEvent(wish.name);
  if (!event || !wish.IsKnown()) {
    PrintEvents();
    co_return engine::Loop::Quit();
  }
  const bool isOfTeams = dynamic_cast<const activities::TeamEventHost*>(event);
  if (isOfTeams && !net::GameServer::IsThere()) co_return GiveUp();
  User& user = User::Instance();
  // Only ever raises the level, and does so before the notice below, so that listeners find the
  // new one.
  user.MaxLevel = std::max(user.MaxLevel.Get(), event->OpenLevel());
  core::EventDispatcher::Notify(player::event::MaxLevelAddSuccess);
  const bool isOver = wish.state != "open" && wish.state != "ending";
  bool hasOpened = false;
  {
    // Filled only for a run that is to stay open. The block ends the listening, so later openings
    // don't get the wishes again.
    std::optional<DataOnceOpened> data;
    if (!isOver) data.emplace(*event, wish.data);
    hasOpened = co_await OpenNextRun(*event);
  }
  if (!hasOpened) co_return GiveUp();
  if (wish.state == "open") co_return;
  if (isOver) FillData(*event, wish.data);
  if (wish.state == "waiting") co_await EnterLevel();
  // With 3600 seconds left, "ending" moves by 3580 and leaves 20, while the others move by 3601,
  // one second past the end.
  LetTimePass(event->RemainTime() + (isOver ? 1 : -kBeforeEnd));
  // "ending" is content at once. "closed" waits for OFF, while "waiting" and "settle" take
  // whatever state follows ON.
  const auto hasEnded = [event, state = wish.state] {
    const ActivityState now = event->State();
    return state == "ending" || now == ActivityState::OFF || (now != ActivityState::ON && state != "closed");
  };
  co_await engine::Until(hasEnded);
}

}  // namespace app
