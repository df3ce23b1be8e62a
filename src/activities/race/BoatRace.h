#pragma once
// A race to a line: whoever has made so many stages first. A won level is one stage, whatever buffs run. An event is
// a RaceEvent that says how its rivals sail, and what they have done since the player has looked:
//
//   class RaceVoyageManager : public BoatRaceEvent<RaceVoyageManager> {
//     RaceRound Round() const override { return UntilEventEnds(User::Instance().RaceVoyageIsStart); }
//     bool Gain(int racer, int64_t at) override;    // false: it has reached the line. Asked for the player, too
//
// What has no winner as the event ends is decided by then. Its page, with a boat for each racer: BoatRacePage.h.
#include "activities/families/TimeSyntaxActivityManagerBase.h"
#include "activities/race/RaceEvent.h"
#include "core/SingletonBase.h"

namespace activities {

// Since the player has looked last: from one stage to another, or first back to the start.
struct BoatWay {
  int from = 0, to = 0;
  bool isByStart = false;
  bool IsMoving() const { return from != to || isByStart; }
  bool operator==(const BoatWay&) const = default;
};

class BoatHost {
 public:
  virtual ~BoatHost() = default;
  virtual std::vector<BoatWay> Ways() const = 0;  // of the racers, the player first
  virtual void OnWaysSeen() = 0;
  virtual std::vector<int> PrizesOfPlaces() const = 0;  // bundles, of the race that runs
  virtual rewards::RewardList RewardsOf(int prize) const = 0;
  virtual std::string GetStageName() const = 0;
  virtual std::string SaysOfRace() const = 0;  // what it is about, or how it has ended
  virtual bool TakeFirstLook() = 0;            // true once: its prizes are shown to him, one after another
};

template <class Self>
class TimeSyntaxActivityOf : public TimeSyntaxActivityManagerBase, public core::SingletonBase<Self> {
 protected:
  using TimeSyntaxActivityManagerBase::TimeSyntaxActivityManagerBase;
};

template <class Self>
class BoatRaceEvent : public RaceEvent<TimeSyntaxActivityOf<Self>>, public BoatHost {
  using Base = RaceEvent<TimeSyntaxActivityOf<Self>>;

 public:
  using Base::Base;
  bool IsValidForBuff() const override { return false; }
  rewards::RewardList RewardsOf(int prize) const final {
    const bool isWon = this->HasPrize() && this->Result().prize == prize;
    return isWon ? this->Won() : RewardsWithout(prize, GivenOften());
  }

 protected:
  virtual rewards::RemovedRewards GivenOften() const = 0;  // what his next prize comes without
  int ScoreOfLevel() override { return 1; }
  int CollectedInLevel() override {
    Base::CollectedInLevel();
    return Base::Now() < this->Round().end ? 1 : 0;
  }
};

}  // namespace activities
