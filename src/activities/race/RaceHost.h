#pragma once
// What the pages of a race ask its event, and what they tell it. RaceEvent.h answers for all events.
#include <functional>
#include <string>

#include "activities/race/Race.h"
#include "core/EventDispatcher.h"
#include "rewards/RewardCheckManager.h"
#include "social/LeaderboardCells.h"

namespace ui {
class IUICtrlBase;
}

namespace activities {

enum class RaceStep { Waiting, Running, Decided };  // Decided: until the player has seen how it went

struct RaceStanding {
  social::PlayerLeaderboardCellData who;
  int score = 0;
  bool isSelf = false;
  int racer = 0;  // in the event's own order
};

struct RaceProgress {
  RaceStep step = RaceStep::Waiting;
  int stage = 1;                   // from 1
  std::vector<int> prizes;         // of the stages: bundles of the reward table; 0: it has none
  std::vector<RaceStanding> rows;  // the best first; none before the first race
  int place = 0;                   // the player's, from 1
  int goal = 0;                    // stages to the line; 0: it goes by the clock
  double remainTime = -1;          // seconds: of the race, or of the event while none runs
  int Prize() const { return stage <= int(prizes.size()) ? prizes[size_t(stage) - 1] : 0; }
};

struct PlacePrize {
  int bundle = 0;   // of the reward table; 0: none
  std::string box;  // its picture
};

float ShareOf(int own, int other);  // of a bar between two, from 0.4 to 0.6: neither side ever vanishes

class RaceHost : public Race {
 public:
  virtual RaceProgress Progress() const = 0;
  virtual int Goal() const { return 0; }
  virtual PlacePrize PrizeOf(int place) const;  // the first wins that of the stage, unless an event says more
  virtual int PlaceOnIcon() const = 0;  // the old one, until what the last level has brought has landed there
  int PlaceOnTable = 0, PlaceOnBanner = 0;  // that each has shown last in this race; 0: none

  // --- the player's way ---
  // He begins; `then` follows the gift for joining. False, with a word about it: the phone is offline. Reports name the
  // way there, as of the page that shows this step.
  virtual bool Start(std::function<void()> then, const char* startFrom) = 0;
  virtual void Open(const char* pageFrom, std::function<void()> onClosed = {}) = 0;
  virtual void OnPageSeen(const char* pageFrom) = 0;
  virtual void ReportRules() const {}           // as they open
  virtual bool HasPrize() const = 0;            // that waits with the result
  virtual void TakeResult(bool isGoingOn) = 0;  // he has seen it: the prize, then the next race, if he likes
};

namespace event {
inline constexpr core::Event<> OnRaceChanged{"OnRaceChanged"};  // of some race: a score, or a step
}

// --- for RaceEvent ---
bool IsOnlineOrSays();
bool MayBeginOrSays();  // what goes by the server's clock
social::PlayerLeaderboardCellData LooksOfPlayer();
void GiveRaceGift(int bundle, const char* fromWay, int text, std::function<void()> then);
// The packs of cards among a prize wait with it, else another window opens them before.
void HoldRacePacks(const char* fromWay, const char* window);
void FreeRacePacks(const char* window);
rewards::RewardList RewardsWithout(int bundle, rewards::RemovedRewards removed);
// That was given already, out of the box in which it was promised.
ui::IUICtrlBase* ShowRacePrize(PlacePrize prize, rewards::RewardList won, std::function<void()> then);

}  // namespace activities
