// He has set the date ahead for another game, looks in here without a connection, and sets it right again: what makes
// levels better for some hours has lost nothing by it.
#include "core/time/TimeUtils.h"
#include "events/activitybuff/ActivityBuffMgr.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "events/supercards/ActivitySuperCardBuffMgr.h"
#include "events/superpropeller/ActivitySuperPropellerMgr.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using core::DateTime;

// Twenty-five minutes. A buff won at noon ends at 12:25, so both the whole rest and the first
// second after it can be looked at on the same day.
constexpr int kLeft = 1500;  // seconds

// What the one test needs to know about a buff. The lambdas in the table capture nothing and so
// turn into plain function pointers, and a manager is fetched only when the test calls one of
// them, not while the table is being built.
struct Buff {
  const char* name;
  DateTime day;  // on which it can be won
  activities::ActivityManagerBase& (*event)();
  void (*begin)(int64_t end);  // it was won
  bool (*isThere)();
  double (*timeLeft)();
};

// Gives the managers' Instance functions one signature that returns the base class. The address of
// an Instance that returns its own class wouldn't fit into the event field.
template <class Manager>
activities::ActivityManagerBase& EventOf() {
  return Manager::Instance();
}

// On its day, at noon, the event must be running, or the test stops at its first assertion. A new
// row needs such a day, a way to begin the buff and the two questions about it.
const Buff kBuffs[] = {{"Coins", DateTime(2026, 3, 11, 12), &EventOf<CoinBuffMgr>,
                        [](int64_t end) {
                          // The end and the flag are written straight into the data, so the test
                          // needs no play that would win the buff.
                          CoinBuffData::Instance().finishTime = end;
                          CoinBuffData::Instance().isBuffActivated = true;
                        },
                        [] { return CoinBuffMgr::Instance().IsBuffActive(); },
                        [] { return CoinBuffMgr::Instance().GetBuffRemainTime(); }},
                       {"Collecting", DateTime(2026, 3, 10, 12), &EventOf<ActivityBuffMgr>,
                        [](int64_t end) {
                          ActivityBuffData::Instance().finishTime = end;
                          ActivityBuffData::Instance().isBuffActivated = true;
                        },
                        [] { return ActivityBuffMgr::Instance().IsBuffActive(); },
                        [] { return ActivityBuffMgr::Instance().GetBuffRemainTime(); }},
                       {"SuperKites", DateTime(2026, 3, 13, 12), &EventOf<ActivitySuperPropellerMgr>,
                        [](int64_t end) {
                          ActivitySuperPropellerData::Instance().finishTime = end;
                          ActivitySuperPropellerData::Instance().event_state = "active";
                          ActivitySuperPropellerData::Instance().isPageSeen = true;
                          ActivitySuperPropellerData::Instance().dailyPassedLevel = 13;
                        },
                        [] { return ActivitySuperPropellerMgr::Instance().IsActiveBuff(); },
                        [] { return ActivitySuperPropellerMgr::Instance().GetBuffRemainTime(); }},
                       {"SuperCards", DateTime(2026, 3, 10, 12), &EventOf<ActivitySuperCardBuffMgr>,
                        [](int64_t end) {
                          ActivitySuperCardBuff::Instance().finishTime = end;
                          ActivitySuperCardBuff::Instance().event_state = "active";
                          ActivitySuperCardBuff::Instance().isBuffActive = true;
                        },
                        [] { return ActivitySuperCardBuffMgr::Instance().IsActiveBuff(); },
                        [] { return ActivitySuperCardBuffMgr::Instance().GetRemainTime(); }}};

struct BuffTimeTest : tests::TimedEvents, testing::WithParamInterface<Buff> {};

// Wins a buff, starts the game anew a week ahead without a sure date, plays, and then puts the
// date right. While the date is unsure the buff rests but its record stays byte for byte the same;
// only a sure date past the end may change it.
TEST_P(BuffTimeTest, ADateThatWasAheadOnceTakesNothing) {
  const Buff& buff = GetParam();
  activities::ActivityManagerBase& event = buff.event();
  user().MaxLevel = 40;
  user().AppTime = buff.day;
  Begin();
  ASSERT_TRUE(event.IsRunning());
  // The end is a moment in seconds since 1970, not a length of time: noon of the day plus 1500.
  buff.begin(int64_t(core::TimeUtils::GetTotalSecondsSince1970(user().AppTime)) + kLeft);
  ASSERT_TRUE(buff.isThere());
  // Compares the whole record as it is encoded for the cloud, so that a change in a field this
  // test doesn't name is noticed too.
  const auto kept = [&] {
    std::string bytes;
    event.StoredData()->Encode(bytes, storage::Form::Cloud);
    return bytes;
  };
  const std::string before = kept();

  End();
  // The date moves between End and Restart, so the new start finds it already a week ahead, far
  // behind the buff's end. It is marked as unsure before Begin, or the first look could take it
  // for the truth.
  user().AppTime = buff.day.AddDays(7);
  Restart();
  user().AppTimeIsValid = false;
  Begin();
  Check();
  EXPECT_FALSE(buff.isThere()) << "so nobody plays with it by setting the date";
  // A level's beginning and both of its ends are further chances to clear a buff that seems to be
  // over, so they are tried as well.
  for (const LevelEnd end : {LevelEnd::Won, LevelEnd::Failed}) {
    event.OnLevelBegins();
    event.OnLevelEnds(end);
  }
  Check();
  EXPECT_EQ(kept(), before);

  user().FixAppTime(buff.day);
  Check();
  EXPECT_TRUE(buff.isThere());
  // The date is back at noon, so the full 1500 seconds must be left. Ten seconds are allowed for
  // the time that passes meanwhile.
  EXPECT_NEAR(buff.timeLeft(), kLeft, 10);
  // 12:25:01, one second past the end, and this time the date is sure.
  user().FixAppTime(buff.day.AddSeconds(kLeft + 1));
  Check();
  Check();
  EXPECT_FALSE(buff.isThere());
  // Shows also that the bytes do change when a buff ends, without which their sameness above would
  // prove little.
  EXPECT_NE(kept(), before) << "over for good";
}

// The row's name ends the test's name, as in "/Coins". It must be unique and hold only letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(, BuffTimeTest, testing::ValuesIn(kBuffs),
                         [](const auto& each) { return std::string(each.param.name); });

}  // namespace
