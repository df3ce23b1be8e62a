#pragma once
// A timed event in which the player races simulated rivals. An event says what is its own:
//
//   class PropellerChaseMgr
//       : public RaceEvent<TimeActivityOf<PropellerChaseMgr, PropellerChaseData, Poster_PropellerChase>> {
//     int ScoreOfLevel() override;                            // of the one just won, before buffs
//     void AddOwnScore(int score, int64_t now) override;
//     void Begin(int64_t now) override;                       // a new field, and when its first round ends
//     std::vector<Racer> Field() const override;              // from its own records
//     bool Gain(int racer, int64_t at) override;              // a rival scores, and when it does next
//     void Decide(const std::vector<int>& places) override;   // SetResult, next stage: in one go
//   };
//
// A race is decided once. Its place, prize and next stage are stored in one step, and pages only show them,
// after a kill, too. Offline none can be started, and one that runs is decided when the phone is back. Its pages
// are class lines: RacePages.h.
#include <cmath>

#include "activities/CollectingEvent.h"
#include "activities/EventPrize.h"
#include "activities/race/RaceHost.h"
#include "activities/race/RoundIsOver.h"
#include "core/time/TimeUtils.h"
#include "core/utils/GameState.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "storage/StorageModule.h"
#include "storage/StorageValue.h"
#include "ui/core/IUICtrlBase.h"
#include "ui/popups/PopOrder.h"

namespace activities {

// Decided, and not shown yet.
struct RaceResult : storage::Record {
  storage::StorageField<int> place{this, "place", 1};  // the player's, from 1; 0: there is none
  storage::StorageField<int> stage{this, "stage", 2};
  storage::StorageField<int> prize{this, "prize", 3};                  // a bundle, given already; 0: none
  storage::StorageValue<rewards::RewardList> given{this, "given", 4};  // what was in it for him
};

// What an event keeps of having asked the player: once as he comes to its level, then once a day.
struct Invitation {
  storage::StorageField<bool>&wasFirst, &wasToday;
  storage::StorageField<int>& winsToday;
};

struct RaceDef {
  PageEntry Table;                      // who stands where
  ui::UIPopDefinitionEnum ResultPop{};  // its place among home's pop-ups once the race is decided
  const char* FromWay = "";             // of its rewards, in reports
  int TitleText = 0;                    // what the event is called
  int GiftText = 0;                     // what is said to the gift for joining
  bool AreRoundsInARow = false;         // the next one runs while a result is shown
};

template <class TBase>
class RaceEvent : public CollectingEvent<TBase>, public RaceHost {
 public:
  RaceEvent(ActivityDef def, RaceDef race) : CollectingEvent<TBase>(std::move(def)), m_race(race) {
    core::EventDispatcher::AddListener(player::event::OnNewDay, engine::On<&RaceEvent::OnNewDay>(this));
  }
  int RedPointCount() override {
    return Invited().wasToday || Step() == RaceStep::Running ? 0 : this->kOnlyNew;
  }
  void SyncTempData() override {
    CollectingEvent<TBase>::SyncTempData();
    m_placeBefore = 0;
  }

  // --- for its pages ---
  RaceProgress Progress() const final;
  bool Start(std::function<void()> then, const char* startFrom = "icon") final;
  void Open(const char* pageFrom, std::function<void()> onClosed = {}) final {
    if (Step() == RaceStep::Waiting) return this->OpenPageOnTap(pageFrom, std::move(onClosed));
    ui::AutoPopConfig page = m_race.Table.Create(ui::UIPopDefinitionEnum::UNDEFINED);
    page.PageFrom = pageFrom;
    page.CompleteCallback = std::move(onClosed);
    ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
  }
  bool HasPrize() const final { return HasResult() && Result().prize > 0; }
  void TakeResult(bool isGoingOn) final;
  void OnPageSeen(const char* pageFrom) final {
    Invited().wasToday = true;
    ReportPage(pageFrom);
  }
  int PlaceOnIcon() const final { return m_placeBefore > 0 ? m_placeBefore : PlaceOf(0); }

 protected:
  // --- what an event adds; Race.h has the rest ---
  virtual void OnNewRun() = 0;            // the event opens: its stages begin anew
  virtual int Gift() const { return 0; }  // a bundle for each race that is begun
  virtual int InviteAfterWins() const { return 1; }
  virtual bool IsInviteDue() { return !Invited().wasToday && Invited().winsToday >= InviteAfterWins(); }
  virtual int ScoreOfLevel() = 0;
  virtual void AddOwnScore(int score, int64_t now) = 0;
  virtual void Begin(int64_t now) = 0;
  virtual int Stage() const { return 1; }
  virtual std::vector<int> Prizes() const = 0;
  virtual social::PlayerLeaderboardCellData LooksOf(int racer) const = 0;  // of a rival
  virtual RaceResult& Result() const = 0;
  virtual Invitation Invited() = 0;
  virtual void ReportPage(const char* /*pageFrom*/) {}
  const char* StartFrom() const { return m_startFrom; }  // how the player came to begin this race
  // That he has already. Null when its window has to wait.
  virtual ui::IUICtrlBase* ShowPrize(int prize, std::function<void()> then) {
    return ShowRacePrize({prize, m_promisedBox}, Won(), std::move(then));
  }
  virtual void OnNewDay() {
    Invited().wasToday = false;
    Invited().winsToday = 0;
  }

  // For LeftToDo(): they begin anew on each of its days.
  int StagesLeft(int aDay, int done) const {
    constexpr double kDay = 86400;
    const double seconds = this->Schedule().GetGroupRemainTimeInSeconds();
    return seconds > 0 ? aDay * int(std::ceil(seconds / kDay)) - done : 0;
  }

  // A round that only the event's own end decides, unless somebody reaches a line before.
  RaceRound UntilEventEnds(bool isRunning) const {
    if (!isRunning) return {};
    const ActivityState state = this->State();
    const bool isOver =
        !player::User::Instance().AppTimeIsValid && this->RemainTime() < 1;  // though it goes on
    const bool hasEnded = isOver || state == ActivityState::WAIT_SETTLE || state == ActivityState::SETTLE;
    return {0, hasEnded ? Now() : kNever};
  }

  static int64_t Now() { return core::TimeUtils::GetTotalSecondsFromAppTime(); }
  RaceStep Step() const {
    return HasResult() ? RaceStep::Decided : IsRacing() ? RaceStep::Running : RaceStep::Waiting;
  }
  const char* FromWay() const { return m_race.FromWay; }
  // His prize. It may have landed already: after another start, or on another phone.
  rewards::RewardList Won() const {
    return rewards::DelayRewardManager::Instance().WaitingOf(Result().prize, m_race.FromWay, Result().given);
  }
  // For Decide, before the next stage: the prize is the player's from this moment on.
  void SetResult(int place, int prize, rewards::RemovedRewards removed = {});

  void Tick() override {
    if (m_prizeWindow && m_prizeWindow->IsActive()) return;  // else the next round ends behind it
    if (player::User::Instance().AppTimeIsValid && core::Utils::IsNetworkState() && CatchUp(Now()))
      core::EventDispatcher::Notify(event::OnRaceChanged);
  }
  // Whoever sets the clock may meet an opening in the middle of a race: that goes on.
  void OnOpen() final {
    if (Step() == RaceStep::Waiting) OnNewRun();
  }
  void OnReady() override { HasResult() ? ShowResult() : TryInvite(); }
  // He may have joined by the banner.
  bool IsPageWanted() override { return this->IsOpen() && Step() == RaceStep::Waiting; }
  void OnPageShown() override { Invited().wasFirst = true; }
  bool OnSettle() override {  // who races may end it, and sees how it went
    if (HasResult()) ShowResult();
    return Step() == RaceStep::Waiting;
  }

  // --- won levels ---
  int CollectedInLevel() override {
    Tick();
    m_isCounted = Now() < Round().end;  // offline it may be over, and not decided
    return m_isCounted ? this->WithBuffs(ScoreOfLevel()) : 0;
  }
  void OnCollected(int score) override {
    ++Invited().winsToday;
    if (!m_isCounted) return TryInvite();
    if (score > 0) m_placeBefore = PlaceOf(0);
    AddOwnScore(score, Now());
    core::EventDispatcher::Notify(event::OnRaceChanged);
  }

 private:
  bool HasResult() const final { return Result().place > 0; }
  void TryInvite();
  void ShowResult();

  const RaceDef m_race;
  const char* m_startFrom = "icon";
  std::string m_promisedBox;  // of the prize that is being shown
  engine::Ref<ui::IUICtrlBase> m_prizeWindow;
  int m_placeBefore = 0;     // the last level; shown until what it has brought has landed on the icon
  bool m_isCounted = false;  // that level
};

template <class TBase>
RaceProgress RaceEvent<TBase>::Progress() const {
  const RaceStep step = Step();
  const bool isDecided = step == RaceStep::Decided;
  RaceProgress progress{.step = step,
                        .stage = isDecided ? Result().stage.Get() : Stage(),
                        .prizes = Prizes(),
                        .place = isDecided ? Result().place.Get() : PlaceOf(0),
                        .goal = this->Goal()};
  const std::vector<Racer> field = Field();
  for (int racer : Places()) {
    const bool isSelf = racer == 0;
    progress.rows.push_back(
        {isSelf ? LooksOfPlayer() : LooksOf(racer), field[size_t(racer)].score, isSelf, racer});
  }
  const bool hasEnd = step == RaceStep::Running && Round().end != kNever;
  if (hasEnd) progress.remainTime = double(std::max<int64_t>(Round().end - Now(), 0));
  if (!hasEnd && !isDecided) progress.remainTime = this->RemainTime();
  return progress;
}

template <class TBase>
bool RaceEvent<TBase>::Start(std::function<void()> then, const char* startFrom) {
  if (!MayBeginOrSays()) return false;
  if (Step() != RaceStep::Waiting) return then(), true;
  if (this->State() != ActivityState::ON || this->IsAllWon()) return this->End(), true;
  PlaceOnTable = PlaceOnBanner = m_placeBefore = 0;
  m_startFrom = startFrom;
  Begin(Now());
  core::EventDispatcher::Notify(event::OnRaceChanged);
  GiveRaceGift(Gift(), m_race.FromWay, m_race.GiftText, std::move(then));
  return true;
}

template <class TBase>
void RaceEvent<TBase>::SetResult(int place, int prize, rewards::RemovedRewards removed) {
  using rewards::RewardManager;
  rewards::RewardList given;
  if (prize > 0)
    given = RewardManager::Instance().SendReward(prize, m_race.FromWay, {.delay = true, .removed = removed});
  HoldRacePacks(m_race.FromWay, m_race.FromWay);
  Result().stage = Stage();
  Result().prize = given.empty() ? 0 : prize;
  Result().given = std::move(given);
  Result().place = place;
  SayRoundIsOver(m_race.TitleText);
  ShowResult();
}

// At home, with its pictures; a win comes before other results, and never on another visit as they may.
template <class TBase>
void RaceEvent<TBase>::ShowResult() {
  if (!this->HasPictures()) return;  // OnReady brings it
  ui::AutoPopConfig page = m_race.Table.Create(m_race.ResultPop);
  page.Condition = [this] { return HasResult(); };
  if (HasPrize()) ui::PutFirst(page);
  if (HasPrize() || m_race.AreRoundsInARow) page.MayWait = false;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

template <class TBase>
void RaceEvent<TBase>::TakeResult(bool isGoingOn) {
  if (!HasResult()) return;
  const int prize = Result().prize;
  m_promisedBox = PrizeOf(Result().place).box;
  Result().place = 0;
  FreeRacePacks(m_race.FromWay);
  core::EventDispatcher::Notify(event::OnRaceChanged);
  const auto goOn = [this, isGoingOn] {
    const bool isOver = Step() == RaceStep::Waiting;  // no further round follows
    if (isOver && (this->State() != ActivityState::ON || this->IsAllWon())) return this->End();
    if (isGoingOn) Open("popup");
  };
  if (prize == 0) return goOn();
  m_prizeWindow = ShowPrize(prize, goOn);
}

template <class TBase>
void RaceEvent<TBase>::TryInvite() {
  const Invitation invited = Invited();
  if (Step() != RaceStep::Waiting || !this->IsRunning() || !core::Utils::IsNetworkState()) return;
  const bool isFirst = !invited.wasFirst && player::User::Instance().MaxLevel == this->OpenLevel();
  if (isFirst || IsInviteDue()) this->OpenPage(isFirst ? "guide" : nullptr);
}

}  // namespace activities
