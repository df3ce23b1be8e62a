// Killed at any moment of its races, by day and by night, a player has each prize once, and nobody who is out
// scores again.
//
// MATCH3_KILLS=200 kills each of them that often.
#include <algorithm>
#include <functional>

#include "activities/TimeActivityControllerManager.h"
#include "app/AppStateManager.h"
#include "core/utils/Random.h"
#include "events/braverush/BraveRushManager.h"
#include "events/oneshot/OneShotManager.h"
#include "events/propellerchase/PropellerChaseMgr.h"
#include "events/racevoyage/RaceVoyageManager.h"
#include "events/tennisduel/TennisDuelManager.h"
#include "events/waterrace/WaterRaceActivityManager.h"
#include "level/LevelManager.h"
#include "rewards/DelayRewardManager.h"
#include "storage/TestData.h"
#include "support/KilledProcess.h"
#include "support/Phone.h"
#include "support/Player.h"
#include "support/ProbeState.h"

namespace {

using namespace events;
using core::DateTime;
using core::Utils::RandomRange;
using player::User;

constexpr int kFirstCoins = 2000, kKinds = 6;  // of races
constexpr const char* kIsClosed = " is closed";

// What the prizes were worth, and how many races there have been, as the same moment has kept it.
storage::StorageField<int>& Won() { return storage::TestData::Instance().testInt; }
storage::StorageField<int>& Races() { return storage::TestData::Instance().otherData->id; }

int CoinsIn(const rewards::RewardList& rewards) {
  int coins = 0;
  for (const rewards::RewardData& reward : rewards) coins += reward.IsCoin() ? reward.rewardNum : 0;
  return coins;
}
int CoinsIn(int bundle) { return CoinsIn(rewards::RewardManager::Instance().GetRewardBundle(bundle)); }

int CoinsWon(const RaceHost& race) {
  if (&race == &OneShotManager::Instance()) {
    return CoinsIn(race.PrizeOf(race.Progress().place).bundle) +
           CoinsIn(OneShotData::Instance().giftsAtEnd.Get());
  }
  const auto* boats = dynamic_cast<const WaterRaceActivityManager*>(&race);
  if (!boats) return CoinsIn(race.Progress().Prize());
  const int box = boats->DueBox();
  return CoinsIn(boats->PrizesOfPlaces().at(size_t(race.Progress().place) - 1)) +
         (box > 0 ? CoinsIn(boats->Boxes().at(size_t(box) - 1).prize) : 0);
}

std::string Missing() { return std::to_string(kFirstCoins + Won() - User::Instance().Gems) + " coins"; }

// Any race may be decided by it.
void Counting(const std::function<void()>& what) {
  RaceHost* const races[] = {&PropellerChaseMgr::Instance(), &TennisDuelManager::Instance(),
                             &BraveRushManager::Instance(),  &WaterRaceActivityManager::Instance(),
                             &RaceVoyageManager::Instance(), &OneShotManager::Instance()};
  bool hadPrize[std::size(races)];
  std::ranges::transform(races, hadPrize, &RaceHost::HasPrize);
  what();
  for (size_t i = 0; i < std::size(races); ++i) {
    if (!hadPrize[i] && races[i]->HasPrize()) Won() += CoinsWon(*races[i]);
  }
}

void Pass(int seconds) { User::Instance().FixAppTime(User::Instance().AppTime.Get().AddSeconds(seconds)); }

template <class Event>
void Win(Event& race, int levels) {
  while (levels-- > 0) {
    race.OnLevelBegins();
    level::LevelManager::Instance().SetCurrentLevelLimit(RandomRange(0, 60));
    Counting([&] { race.SyncRealData(); });
    race.SyncTempData();
  }
}

// On the way through the cup.
void TakeGifts(OneShotManager& cup) {
  for (int gift : cup.Track().due) Won() += CoinsIn(gift);
  cup.TakeGifts("");
}

// Ahead in time, and back now and then; what is decided is taken at once or some steps later.
template <class Event>
void PlayRace(Event& race) {
  constexpr int kSteps = 1000, kCalendar = 28;  // days, after which it begins anew
  constexpr int kCalendars = 150;               // to 2037: what races keep ends with the seconds of 32 bits
  const int calendar = Races() / kKinds % kCalendars;
  User::Instance().FixAppTime(DateTime(2026, 2, 23, 12).AddDays(kCalendar * calendar));
  Pass(int(race.GetSecondsToNextOpen()) + 3600);
  using Events = activities::TimeActivityControllerManager;
  for (int i = 0; i < kSteps && race.State() != activities::ActivityState::ON; ++i) {
    if (race.IsSettling()) {  // the last one; a start ends it, as there are no windows here that would
      race.TakeResult(false);
      Counting([] { Events::Instance().Init(); });
    }
    Counting([] { Events::Instance().OnFixedUpdate(); });
  }
  if (race.State() != activities::ActivityState::ON)
    tests::KilledProcess::Log(std::string(race.Def.ActivityName) + kIsClosed);
  race.Start([] {});
  for (int i = 0; i < 40 && race.Progress().step != RaceStep::Waiting; ++i) {
    const int what = RandomRange(0, 10);
    if (what < 4) Win(race, 1);
    if constexpr (std::is_same_v<Event, OneShotManager>) TakeGifts(race);
    if (what == 4 || what == 5) {  // all at the last second, when nobody can follow
      Pass(int(race.Progress().remainTime) - 1);
      Win(race, 80);
    }
    Pass(what == 6 ? 30'000 : what == 7 ? -50 : RandomRange(30, 400));
    const bool wasDecided = race.Progress().step == RaceStep::Decided;
    Counting([&] { race.CatchUp(core::TimeUtils::GetTotalSecondsFromAppTime()); });
    tests::KilledProcess::PassStep();
    if (wasDecided && RandomRange(0, 2) == 0) race.TakeResult(false);
  }
  Races() += 1;
}

TEST(RaceKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  const tests::Phone phone;
  tests::LoadRewardTables();
  tests::LoadTables({"GlobalConfigTable", "HeadIconChooseTable", "RobotHeadIconTable", "AutoPopTable",
                     "TimeActivityControllerTable", "TimeActivityOpenConfigTable",
                     "TimeSyntaxActivityConfigTable", "PosterWaterRaceTable", "WaterRaceRankTable",
                     "RaceVoyageTable", "OneShotRewardTable"});
  tests::StartPlayer();
  User::Instance().MaxLevel = 40;
  std::string states;
  tests::ProbeState::Put(app::ENState::enMain, states);
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  activities::TimeActivityControllerManager::Instance().Init();
  tests::KilledProcess::Log(Missing());
  Races() += 2 * kKinds - Races() % kKinds;  // on to days on which none of them was cut off
  for (;;) {
    PlayRace(PropellerChaseMgr::Instance());
    PlayRace(TennisDuelManager::Instance());
    PlayRace(BraveRushManager::Instance());
    PlayRace(WaterRaceActivityManager::Instance());
    PlayRace(RaceVoyageManager::Instance());
    PlayRace(OneShotManager::Instance());
    tests::KilledProcess::Log(std::to_string(Races()) + " races, " + std::to_string(Won()) + " coins won");
  }
}

TEST(RaceKillTest, EachPrizeComesOnce) {
  tests::KilledProcess::KillAgainAndAgain(
      {.test = "RaceKillTest.DISABLED_Play", .kills = 5}, [](int, const auto& lines) {
        EXPECT_EQ(lines[0], "0 coins");
        const auto isClosed = [](const std::string& line) { return line.ends_with(kIsClosed); };
        EXPECT_LE(std::ranges::count_if(lines, isClosed), 1) << "but for the one that was cut off";
      });
}

}  // namespace
