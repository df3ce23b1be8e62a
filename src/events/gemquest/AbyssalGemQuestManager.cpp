/*
 * Leads the player through a quest of several levels that must be won before a time runs out, as a
 * state machine whose state and counts lie in User. A run starts in Open, a start makes it
 * Playing, and enough wins make it Settle; a lost level or a lapsed time makes it a failure, after
 * which it is Waiting and Open again, or End. Tick makes the steps that depend on time,
 * OnLevelEnds those that depend on play. SetState notifies listeners at once, so the values they
 * may read are written before it. Fill and Take carry the same fields to and from a record.
 */
#include "events/gemquest/AbyssalGemQuestManager.h"

#include "account/gamecenter/OrvixGameCenter.h"
#include "activities/achievements/AchievementManager.h"
#include "activities/EventPrize.h"
#include "activities/race/RaceHost.h"
#include "activities/race/RoundIsOver.h"
#include "activities/TimeActivityControllerManager.h"
#include "analytics/campaign/AppsFlyerBridge.h"
#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "boosters/cards/UICtrlBoostItemPurchase.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "events/gemquest/AbyssalGemQuestWindows.h"
#include "events/gemquest/UICtrlAbyssalGemQuestMain.h"
#include "home/icons/HomePageIconManager.h"
#include "level/difficulty/DifficultyPosters.h"
#include "level/LevelManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "player/CoinEvents.h"
#include "player/User.h"
#include "records/AbyssalGemQuest.pb.h"
#include "rewards/RewardManager.h"

namespace events {

using app::AppStateManager;
using core::EventDispatcher;

using player::User;
using ui::AutoPopUIManager;
using enum AbyssalGemQuestState;
using enum ui::UIPopDefinitionEnum;

// Start times and remaining times are both measured by the app's time in whole seconds, so they
// can be subtracted from one another.
static int Now() { return core::TimeUtils::GetTotalSecondsFromTargetTime(User::Instance().AppTime); }

AbyssalGemQuestManager::AbyssalGemQuestManager()
    : BaseTimeActivityManager({.ActivityID = 23,
                               .ActivityName = "abyssalGemQuest",
                               .IconType = home::enIconType::enAbyssalGemQuest,
                               .HotfixGroups = {"hotfix_gemquest"},
                               .Page = PageOf<UICtrlAbyssalGemQuestOpen>(ABYSSAL_GEM_QUEST_OPEN)}) {
  EventDispatcher::AddListener(player::event::OnCoinsSpent,
                               engine::On<&AbyssalGemQuestManager::OnCoinsSpent>(this));
  EventDispatcher::AddListener(analytics::event::ResponseAbsoluteURL,
                               engine::On<&AbyssalGemQuestManager::ResponseAbsoluteURL>(this));
  EventDispatcher::AddListener(player::event::OnNewDay, engine::On<&AbyssalGemQuestManager::OnNewDay>(this));
}

// The listeners are bound to this object. What the constructor adds must be removed here with the
// same event and method, or the dispatcher would go on calling an object that is gone.
AbyssalGemQuestManager::~AbyssalGemQuestManager() {
  EventDispatcher::RemoveListener(player::event::OnCoinsSpent,
                                  engine::On<&AbyssalGemQuestManager::OnCoinsSpent>(this));
  EventDispatcher::RemoveListener(analytics::event::ResponseAbsoluteURL,
                                  engine::On<&AbyssalGemQuestManager::ResponseAbsoluteURL>(this));
  EventDispatcher::RemoveListener(player::event::OnNewDay,
                                  engine::On<&AbyssalGemQuestManager::OnNewDay>(this));
}

// The counts are read at the moment of the call, so a caller that changes one must do so before it
// reports. The caller's own parameters are put behind the common ones, and a name used twice would
// be in the list twice.
void AbyssalGemQuestManager::Report(const char* event, analytics::Parameters more) const {
  const User& user = User::Instance();
  analytics::Parameters parameters{
      {"event_loop", std::to_string(user.AbyssalGemQuest_EventLoop)},
      {"personal_event_loop", std::to_string(user.AbyssalGemQuest_PersonalEventLoop)},
      {"personal_enter_loop", std::to_string(user.AbyssalGemQuest_PersonalEnterLoop)},
      {"continuous_enter", std::to_string(user.AbyssalGemQuest_Continuous_Enter_Count)},
      {"daily_try", std::to_string(user.AbyssalGemQuest_DailyTry)}};
  parameters.insert(parameters.end(), more.begin(), more.end());
  analytics::Report(event, parameters);
}

// ---------------------------------------------------------------- where the player stands

AbyssalGemQuestState AbyssalGemQuestManager::QuestState() const {
  return AbyssalGemQuestState(User::Instance().AbyssalGemQuest_QuestState.Get());
}

// The rules stored when the run opened come first, so that a change of the poster doesn't alter a
// run under way. The poster's row stands in when the stored id has none. The result can still be
// null, and callers have to check it.
const AbyssalGemQuestTableData* AbyssalGemQuestManager::TableData() const {
  const auto& table = config::GameTable::AbyssalGemQuestTableAsset;
  const auto* row = table.Lookup(User::Instance().AbyssalGemQuest_EventConfigId);
  return row ? row : table.Lookup(Poster_AbyssalGemQuest::Instance().GetEventId());
}

// In play and in the wait this is the player's own time, otherwise that of the event. It goes
// below zero when it has run out: with a GameTime of 3600 and 3700 seconds passed it gives -100.
// Exactly 0 doesn't yet count as over in Tick.
double AbyssalGemQuestManager::AbyssalRemainTime() const {
  const AbyssalGemQuestTableData* rules = TableData();
  if (!rules || !(IsPlaying() || IsWaiting())) return RemainTime();
  const int passed = Now() - User::Instance().AbyssalGemQuest_StartTime;
  return (IsPlaying() ? rules->GameTime : rules->CdTime) - passed;
}

// Waiting keeps the start time that the failure set, so the rest runs on while the fall is still
// unseen. After a fall at second 1000 with a CdTime of 600, the wait is over once 1600 has passed,
// even if Waiting was set at 1200.
void AbyssalGemQuestManager::SetState(AbyssalGemQuestState state) {
  User& user = User::Instance();
  user.AbyssalGemQuest_QuestState = int(state);
  if (state != Waiting) user.AbyssalGemQuest_StartTime = Now();  // it counts from the fall
  EventDispatcher::Notify(event::OnAbyssalGemQuestStateChange);
}

// Clears what belongs to one try. The state, the number of remaining players and the counts that
// span several tries are left alone, so the caller sets those it needs afterwards.
void AbyssalGemQuestManager::ResetData() {
  User& user = User::Instance();
  user.AbyssalGemQuest_PassLevelCount = 0;
  user.AbyssalGemQuest_Rate_Group = 0;
  user.AbyssalGemQuest_CoinsClaim = 0;
  user.AbyssalGemQuest_CoinsConsum = 0;
  user.AbyssalGemQuest_FinalRewardPlayerNumber = 0;
  user.AbyssalGemQuest_RewardStrategy = "";
}

// ---------------------------------------------------------------- its time

// Other rules hold from the next run on.
void AbyssalGemQuestManager::OnOpen() {
  User& user = User::Instance();
  const int rules = Poster_AbyssalGemQuest::Instance().GetEventId();
  // An id without a row is not stored; the former one stays, and TableData still has something to
  // look up. This must come before Transition2OpenState, which takes the number of robots from
  // these rules.
  if (config::GameTable::AbyssalGemQuestTableAsset.Lookup(rules)) user.AbyssalGemQuest_EventConfigId = rules;
  user.AbyssalGemQuest_EventLoop = Schedule().GetLoopNumByTime(user.AppTime);
  user.AbyssalGemQuest_PersonalEventLoop += 1;
  // Zero marks the first try of this run for Transition2PlayingState. Tick opens the quest again
  // after a wait without passing here, so later tries keep their count.
  user.AbyssalGemQuest_DailyTry = 0;
  Transition2OpenState();
}

void AbyssalGemQuestManager::Transition2OpenState() {
  User& user = User::Instance();
  const AbyssalGemQuestTableData* rules = TableData();
  ResetData();
  // The player is counted along with the robots: 99 robots make 100. Without rules there is
  // nobody.
  user.AbyssalGemQuest_RemainPlayerNumber = rules ? rules->RobotCount + 1 : 0;
  // Both numbers start equal, so no difference is carried over from the try before.
  user.AbyssalGemQuest_RemainPlayerNumber_LastRound = user.AbyssalGemQuest_RemainPlayerNumber.Get();
  user.AbyssalGemQuest_CDEndPopStartUIState = true;
  user.AbyssalGemQuest_ShowIconRedPoint = true;
  SetState(Open);
}

void AbyssalGemQuestManager::OnClose() {
  ResetData();
  // A leap that was not shown yet must not appear once the event is closed.
  m_isLeapDue = false;
  SetState(None);
}

// Whoever is on the way when the event ends may go on to the end of his own time, also before the server has told it.
bool AbyssalGemQuestManager::OnSettle() {
  // A failure holds off the settling as well, until TryTransition2FinishChallengeState has decided
  // between another wait and the end.
  if (HasFailed() || IsPlaying()) return false;
  return BaseTimeActivityManager::OnSettle();
}

void AbyssalGemQuestManager::Tick() {
  // On the main screen there is no board for the background to stand behind. Once it is dropped,
  // further calls find nothing to recycle.
  if (AppStateManager::Instance().IsMainState()) OnEnterGameTryChangeBG(false);
  User& user = User::Instance();
  // Until the app's time is valid nothing runs out. This is worked out once, before the state
  // changes below.
  const bool isTimeUp = user.AppTimeIsValid && AbyssalRemainTime() < 0;
  // The event went on, and ended, on another phone.
  if (IsPlaying() && !Record().IsRunning() && isTimeUp) SetState(None);
  if (!IsOpen()) return;
  const int now = Now();
  // A start that lies ahead would make the passed time negative and the try too long: 300 seconds
  // ahead with a GameTime of 3600 would leave 3900.
  if (user.AppTimeIsValid && user.AbyssalGemQuest_StartTime > now)
    user.AbyssalGemQuest_StartTime = now;  // it was begun by a clock that was ahead
  if (IsPlaying() && isTimeUp) Transition2FailedState(TimeOverFailed);
  if (IsWaiting() && isTimeUp) {
    // The quest must be Open again before its page is opened, as the page is for a new start.
    Transition2OpenState();
    OpenPage();
  }
  // What wasn't seen after the level, or happened at home.
  if (!HasFailed() || !AppStateManager::Instance().IsMainState() ||
      AutoPopUIManager::Instance().HasPop(ABYSSAL_GEM_QUEST_FAILED) || UICtrlAbyssalGemQuestMain::IsShown())
    return;
  // Tick comes again and again while the failure lasts; the test for a pop with this id above
  // keeps it from queuing the same fall twice.
  auto fall = AutoPopUIManager::CreateConfig<UICtrlAbyssalGemQuestMain>(ABYSSAL_GEM_QUEST_FAILED,
                                                                        AbyssalGemQuestScene::Fall);
  // The state can move on while the page is in the queue, so the condition looks at it afresh.
  fall.Condition = [this] { return HasFailed(); };
  // If the failure closed the main page under the player's eyes, the fall may not wait. The
  // exchange clears the mark, so this holds for one pop.
  fall.MayWait = !std::exchange(m_hasTakenPage, false);
  AutoPopUIManager::Instance().OpenUI(std::move(fall));
}

// ---------------------------------------------------------------- the way over the water

bool AbyssalGemQuestManager::Transition2PlayingState() {
  // A refusal changes nothing: no count is raised and no report is sent.
  if (!IsOpen() || !IsCanJoin()) return false;
  User& user = User::Instance();
  user.AbyssalGemQuest_PersonalClickStartCount += 1;
  // DailyTry is still 0 at the first try of a run, so another try after a wait doesn't count as
  // entering again.
  if (user.AbyssalGemQuest_DailyTry == 0) {
    const int loop = user.AbyssalGemQuest_EventLoop, last = user.AbyssalGemQuest_Last_Enter_Loop;
    user.AbyssalGemQuest_PersonalEnterLoop += 1;
    // Runs entered one after another are counted. With 4 as the last one, entering 5 adds 1,
    // entering 7 starts again at 1, and entering 4 again changes nothing. Last_Enter_Loop is
    // written at the end, because the lines before it compare with the old value.
    if (last < 1 || loop > last + 1) user.AbyssalGemQuest_Continuous_Enter_Count = 1;
    if (last > 0 && loop == last + 1) user.AbyssalGemQuest_Continuous_Enter_Count += 1;
    if (last < 1 || loop > last) user.AbyssalGemQuest_Last_Enter_Loop = loop;
  }
  user.AbyssalGemQuest_DailyTry += 1;
  Report("AbyssalGemQuest_Open_StartClick", {{"page_from", m_pageFrom}});

  // The strategy has to be written after this, since ResetData empties it. SetState comes last and
  // starts the clock of the try.
  ResetData();
  user.AbyssalGemQuest_RewardStrategy = Poster_AbyssalGemQuest::Instance().GetRewardStrategy();
  user.AbyssalGemQuest_CDEndPopStartUIState = false;
  InitPlayerHeads();
  TryComputeFinalRemainPlayerNumber();
  SetState(Playing);
  return true;
}

void AbyssalGemQuestManager::OnLevelEnds(LevelEnd end) {
  // A leap belongs to the level just ended; one that was left unseen is dropped before the new
  // result is looked at.
  m_isLeapDue = false;
  // A win in the Open state doesn't count for the quest, but is a moment to offer its page.
  if (end == LevelEnd::Won && IsOpen() && IsPageDue()) OpenPage();
  if (!IsPlaying()) return;
  if (end == LevelEnd::Won) CountWin();
  if (IsLost(end)) Transition2FailedState(LevelFailed);
}

void AbyssalGemQuestManager::CountWin() {
  const AbyssalGemQuestTableData* rules = TableData();
  if (!rules) return;
  User& user = User::Instance();
  // With a LevelRound of 7, the first six wins leave the quest in play and the seventh settles it.
  // The leap is marked before that, so the last win has one too. Without rules the win isn't
  // counted.
  user.AbyssalGemQuest_PassLevelCount += 1;
  TryCompleteRoundRemainPlayerNumber();
  m_isLeapDue = true;
  if (user.AbyssalGemQuest_PassLevelCount >= rules->LevelRound) Transition2SettleState();
}

// Without a prize to share it is over.
void AbyssalGemQuestManager::Transition2SettleState() {
  User& user = User::Instance();
  // Take compares this count with that of a record to find out whether the win is known there, so
  // it goes up before the prize is offered.
  user.AbyssalGemQuest_GotRewardCount += 1;
  SetState(Settle);
  AchievementManager::Instance().TryAddProgress(AchievementType::AbyssalGemQuest);
  account::OrvixGameCenter::Instance().AddAbyssalGemQuest(1);
  Report("AbyssalGemQuest_Finish",
         {{"player_number", std::to_string(user.AbyssalGemQuest_RemainPlayerNumber)},
          {"coins_claim", std::to_string(user.AbyssalGemQuest_CoinsClaim)},
          {"coins_consume", std::to_string(user.AbyssalGemQuest_CoinsConsum)},
          {"rate_group", std::to_string(user.AbyssalGemQuest_Rate_Group)},
          {"win_times", std::to_string(user.AbyssalGemQuest_GotRewardCount)}});
  // OfferPrize can fail while a prize is still due. The state must then stay Settle, because
  // DuePrize gives nothing in any other.
  if (OfferPrize() || DuePrize()) return;  // where its pictures are still to come, OnReady offers it
  // The name is written in full because within the class a plain End means the method.
  SetState(AbyssalGemQuestState::End);
  BaseTimeActivityManager::End();
}

// Called with LevelFailed or TimeOverFailed; a lapsed time is announced, a lost level isn't.
// SetState makes this moment the start of the rest.
void AbyssalGemQuestManager::Transition2FailedState(AbyssalGemQuestState how) {
  constexpr int kTitle = 919800;
  User::Instance().AbyssalGemQuest_ShowIconRedPoint = true;
  SetState(how);
  if (how == TimeOverFailed) activities::SayRoundIsOver(kTitle);
  // Remembered before the page is closed, as afterwards it could no longer be told. Tick uses it
  // to bring the fall without delay.
  m_hasTakenPage = UICtrlAbyssalGemQuestMain::IsShown();
  if (m_hasTakenPage) UICtrlAbyssalGemQuestMain::CloseUI();
}

// When there is no time for another try, it is over.
void AbyssalGemQuestManager::TryTransition2FinishChallengeState() {
  if (!HasFailed()) return;
  const AbyssalGemQuestTableData* rules = TableData();
  // The whole rest has to fit into what is left of the event. With a CdTime of 1800, 1800 seconds
  // left still allow the wait, and 1799 end the quest.
  if (rules && State() == ActivityState::ON && RemainTime() >= rules->CdTime) {
    ResetData();
    return SetState(Waiting);
  }
  SetState(AbyssalGemQuestState::End);
  BaseTimeActivityManager::End();
}

// Gives an empty result unless the quest is settled with at least one coin to claim and the reward
// has an entry. The first entry of the bundle tells what is given, CoinsClaim how much of it. Once
// it is given the state becomes End, so it isn't due a second time.
std::optional<EventPrize> AbyssalGemQuestManager::DuePrize() {
  const AbyssalGemQuestTableData* rules = TableData();
  const int coins = User::Instance().AbyssalGemQuest_CoinsClaim;
  if (!IsSettle() || !rules || coins < 1) return {};
  const auto prize = rewards::RewardManager::Instance().GetRewardBundle(rules->RewardId);
  if (prize.empty()) return {};
  return PrizeOf<UICtrlAbyssalGemQuestComplete>({.popId = ABYSSAL_GEM_QUEST_COMPLETE,
                                                 .rewards = {{prize.front().rewardId, coins}},
                                                 .fromWay = core::CommonSourceAlias::AbyssalGemQuest,
                                                 .onGiven = [] { SetState(AbyssalGemQuestState::End); }});
}

bool AbyssalGemQuestManager::ShowAfterLevel(bool isWon, const std::function<void()>& then) {
  // The exchange stands first so that the mark is cleared even when the level wasn't won. A leap
  // goes before a fall.
  const bool hasLeapt = std::exchange(m_isLeapDue, false) && isWon;
  // Nothing is shown then, and the callback has not been called.
  if (!hasLeapt && !HasFailed()) return false;
  const auto scene = hasLeapt ? AbyssalGemQuestScene::Leap : AbyssalGemQuestScene::Fall;
  return UICtrlAbyssalGemQuestMain::OpenUI(scene, then);
}

void AbyssalGemQuestManager::OnEnterGameTryChangeBG(bool isOpenBG) {
  const AbyssalGemQuestTableData* rules = TableData();
  // The item is recycled before the pointer to it is dropped. When opening, an existing background
  // is kept and Init runs again, so its pillars follow the wins.
  if (m_gameBG && !isOpenBG) m_gameBG->Recycle();
  if (!isOpenBG) m_gameBG = {};
  if (isOpenBG && !m_gameBG) m_gameBG = AbyssalGemQuestGameBG::OpenBehindBoard();
  if (m_gameBG && rules) m_gameBG->Init(rules->LevelRound, User::Instance().AbyssalGemQuest_PassLevelCount);
}

int AbyssalGemQuestManager::GetOverrideLevel(config::LevelDifficulty difficulty) const {
  if (!IsPlaying()) return level::NULL_VALUE;
  const auto rules = level::Poster_WhenLvDifficulty::Instance().GetAbyssalgemquestOwr();
  const float chance = rules.AbyssalGemQuest_Step_Owr_Prob;
  // A chance of 0.3 lets about three draws in ten through. At 0 or below there is no draw, and the
  // override goes on.
  if (!rules.Switch || (chance > 0 && level::LevelManager::Instance().RandomRange(0.0f, 1.0f) > chance))
    return level::NULL_VALUE;
  int step = difficulty == config::LevelDifficulty::Hard ? rules.AbyssalGemQuest_Step_Overwrite_hard
             : difficulty == config::LevelDifficulty::SuperHard
                 ? rules.AbyssalGemQuest_Step_Overwrite_superhard
                 : rules.AbyssalGemQuest_Step_Overwrite_normal;
  const std::vector<int>& steps = rules.AbyssalGemQuest_Step_Overwrite;
  // A negative count would turn into a huge index, so it is raised to 0 first.
  const size_t won = size_t(std::max<int>(User::Instance().AbyssalGemQuest_PassLevelCount, 0));
  // The list by wins is used when the difficulty has no step of its own. Wins beyond its end take
  // the last entry: with 3 steps, 5 wins read index 2.
  if (step == level::NO_ADJUST_VALUE && !steps.empty()) step = steps[std::min(won, steps.size() - 1)];
  return step == level::NO_ADJUST_VALUE ? level::NULL_VALUE : step;
}

// What is paid for a level of the quest: in it, or for boosters on its card, which makes room for their page.
void AbyssalGemQuestManager::OnCoinsSpent(int count, const std::string& target) {
  const auto isShown = [](const ui::IUICtrlBase* page) { return page && page->IsActive(); };
  // Lives bought on the card are left out. Within a level the target isn't looked at, so all that
  // is spent there counts.
  const bool isOnCard = (isShown(level::UICtrlMenuPlayBase::UICtrl()) ||
                         isShown(boosters::UICtrlBoostItemPurchase::UICtrl())) &&
                        target != core::CommonSourceAlias::AddLife;
  if (!IsPlaying() || !(AppStateManager::Instance().IsGamePlayState() || isOnCard)) return;
  User::Instance().AbyssalGemQuest_CoinsConsum += count;
  // Must follow the addition, so that the sum already holds these coins.
  TryComputeFinalRemainPlayerNumber();
}

// ---------------------------------------------------------------- its icon and its pages

bool AbyssalGemQuestManager::CheckIconActive() {
  // A waiting quest gives way when there is no free slot for its icon; in the other open states it
  // doesn't ask.
  return IsOpen() &&
         (!IsWaiting() || home::HomePageIconManager::Instance().HasAvailableSlotForIcon(IconType()));
}

// The dot goes away once the icon is tapped or the page is seen, and a new day brings it back.
void AbyssalGemQuestManager::OnNewDay() { User::Instance().AbyssalGemQuest_ShowIconRedPoint = true; }

int AbyssalGemQuestManager::RedPointCount() {
  return User::Instance().AbyssalGemQuest_ShowIconRedPoint ? kOnlyNew : 0;
}

// Nobody is called away from the rings of the brave rush; then it comes after a won level.
bool AbyssalGemQuestManager::IsPageDue() {
  constexpr int kBraveRush = 66;
  auto* rush = activities::TimeActivityControllerManager::Instance().GetActivityManager(kBraveRush);
  // The flag is set when the quest opens and cleared when the page is shown or a try begins, so
  // the page doesn't push itself forward again in between. A rush that isn't there counts as not
  // open.
  return IsCanJoin() && User::Instance().AbyssalGemQuest_CDEndPopStartUIState && !(rush && rush->IsOpen());
}

void AbyssalGemQuestManager::OnPageShown() {
  User& user = User::Instance();
  user.AbyssalGemQuest_CDEndPopStartUIState = false;
  user.AbyssalGemQuest_ShowIconRedPoint = false;
  // PersonalEnterLoop stays 0 until the first start, so this is a player who has just reached the
  // opening level and has not tried yet.
  const bool isNew = user.AbyssalGemQuest_PersonalEnterLoop == 0 && user.MaxLevel == OpenLevel();
  const auto* page = UICtrlAbyssalGemQuestOpen::UICtrl();
  // A page without a pop id was opened by a tap and knows where from. Without a tap, the guide
  // goes before the plain popup. The answer is kept for the report at the start of a try.
  const bool isTapped = page && page->GetPopID() == UNDEFINED;
  m_pageFrom = isTapped ? page->CameFrom() : isNew ? "Guide" : "popup";
  Report("AbyssalGemQuest_Open_Show", {{"page_from", m_pageFrom}});
}

// Who has rested long enough may try again as soon as the server has told the time.
bool AbyssalGemQuestManager::IsRestingOrSays() const {
  // The second question is asked only when the rest is over, since it may tell the player
  // something.
  return IsWaiting() && (AbyssalRemainTime() >= 0 || activities::MayBeginOrSays());
}

void AbyssalGemQuestManager::OnClickIcon(const char* from) {
  User::Instance().AbyssalGemQuest_ShowIconRedPoint = false;
  AutoPopUIManager& pops = AutoPopUIManager::Instance();
  // The first case that fits decides. Where none does, as for a settled quest that can't be
  // joined, the tap just clears the dot.
  if (IsCanJoin()) return OpenPageOnTap(from);
  if (IsRestingOrSays()) return pops.OpenUI<UICtrlAbyssalGemQuestWait>(UNDEFINED);
  if (IsPlaying()) return pops.OpenUI<UICtrlAbyssalGemQuestMain>(UNDEFINED, AbyssalGemQuestScene::Stand);
  if (HasFailed()) return pops.OpenUI<UICtrlAbyssalGemQuestMain>(UNDEFINED, AbyssalGemQuestScene::Fall);
}

void AbyssalGemQuestManager::ResponseAbsoluteURL(const std::string& link) {
  // The word may stand anywhere in the link. It then works like a tap, except after a failure,
  // when a tap would show the fall.
  if (IsOpen() && !HasFailed() && link.find("abyssalquest") != std::string::npos) OnClickIcon("AppStorePop");
}

// ---------------------------------------------------------------- its record in the cloud

void AbyssalGemQuestManager::Fill(Game::Proto::ConfAbyssalGemQuestData& record) {
  // The update time is the start time of the state, not the moment of writing, and Take judges the
  // age of a record by it.
  const User& user = User::Instance();
  // Nothing of it lasts for much longer than a state.
  record.set_dataupdatetime(user.AbyssalGemQuest_StartTime);
  record.set_queststate(user.AbyssalGemQuest_QuestState);
  record.set_starttime(user.AbyssalGemQuest_StartTime);
  record.set_passlevelcount(user.AbyssalGemQuest_PassLevelCount);
  record.set_eventloop(user.AbyssalGemQuest_EventLoop);
  record.set_personaleventloop(user.AbyssalGemQuest_PersonalEventLoop);
  record.set_personalenterloop(user.AbyssalGemQuest_PersonalEnterLoop);
  record.set_remainplayernumber(user.AbyssalGemQuest_RemainPlayerNumber);
  record.set_coinsclaim(user.AbyssalGemQuest_CoinsClaim);
  record.set_coinsconsume(user.AbyssalGemQuest_CoinsConsum);
  record.set_finalrewardplayernumber(user.AbyssalGemQuest_FinalRewardPlayerNumber);
  record.set_personalclickstartcount(user.AbyssalGemQuest_PersonalClickStartCount);
  record.set_dailytry(user.AbyssalGemQuest_DailyTry);
  record.set_remainplayernumber_lastround(user.AbyssalGemQuest_RemainPlayerNumber_LastRound);
  record.set_continuousentercount(user.AbyssalGemQuest_Continuous_Enter_Count);
  record.set_lastenterloop(user.AbyssalGemQuest_Last_Enter_Loop);
  record.set_gotrewardcount(user.AbyssalGemQuest_GotRewardCount);
  record.set_interruptstrategy(user.AbyssalGemQuest_InterruptStrategy);
  record.set_rewardstrategy(user.AbyssalGemQuest_RewardStrategy);
  // These calls append, so a record that already held ids would keep them in front of the new
  // ones.
  for (int id : user.AbyssalGemQuest_RandomHeadIDList) record.add_randomheadidlist(id);
  for (int id : user.AbyssalGemQuest_RandomFrameIDList) record.add_randomframeidlist(id);
  for (int id : user.AbyssalGemQuest_RandomBadgeIDList) record.add_randombadgeidlist(id);
}

// A prize that waits here is lost to no other record than one with a prize, or one that knows of this win: there it was
// taken.
void AbyssalGemQuestManager::Take(const Game::Proto::ConfAbyssalGemQuestData& record) {
  constexpr int kTooOld = 36 * 3600;
  User& user = User::Instance();
  // A record with a prize is taken whatever its age. If a prize waits here after 3 wins, a record
  // that knows of 3 or more is taken and one with 2 is refused. With no prize on either side, age
  // decides: more than 36 hours, 129600 seconds, is too old.
  const bool isWaitingHere = IsSettle() && user.AbyssalGemQuest_CoinsClaim > 0;
  const bool hasPrize = record.queststate() == int(Settle) && record.coinsclaim() > 0;
  const bool isTaken = isWaitingHere && record.gotrewardcount() >= user.AbyssalGemQuest_GotRewardCount;
  // The cast keeps the subtraction signed, so a record from a clock that was ahead gets a negative
  // age rather than a huge one.
  const bool isTooOld = Now() - int64_t(record.dataupdatetime()) > kTooOld;
  if (!hasPrize && !isTaken && (isWaitingHere || isTooOld)) return;
  user.AbyssalGemQuest_EventLoop = record.eventloop();
  user.AbyssalGemQuest_PersonalEventLoop = record.personaleventloop();
  user.AbyssalGemQuest_PersonalEnterLoop = record.personalenterloop();
  user.AbyssalGemQuest_PassLevelCount = record.passlevelcount();
  user.AbyssalGemQuest_RemainPlayerNumber = record.remainplayernumber();
  user.AbyssalGemQuest_CoinsClaim = record.coinsclaim();
  user.AbyssalGemQuest_CoinsConsum = record.coinsconsume();
  user.AbyssalGemQuest_FinalRewardPlayerNumber = record.finalrewardplayernumber();
  user.AbyssalGemQuest_PersonalClickStartCount = record.personalclickstartcount();
  user.AbyssalGemQuest_DailyTry = record.dailytry();
  user.AbyssalGemQuest_RemainPlayerNumber_LastRound = record.remainplayernumber_lastround();
  // Builds a new list from the record's ids, so the old ones are replaced and not added to.
  const auto listOf = [](const auto& ids) { return std::vector<int>(ids.begin(), ids.end()); };
  user.AbyssalGemQuest_RandomHeadIDList = listOf(record.randomheadidlist());
  user.AbyssalGemQuest_RandomFrameIDList = listOf(record.randomframeidlist());
  user.AbyssalGemQuest_RandomBadgeIDList = listOf(record.randombadgeidlist());
  user.AbyssalGemQuest_Continuous_Enter_Count = record.continuousentercount();
  user.AbyssalGemQuest_Last_Enter_Loop = record.lastenterloop();
  user.AbyssalGemQuest_GotRewardCount = record.gotrewardcount();
  user.AbyssalGemQuest_InterruptStrategy = record.interruptstrategy();
  user.AbyssalGemQuest_RewardStrategy = record.rewardstrategy();
  // The start time and the state are written directly. SetState would put the present in place of
  // the record's start time, and so give back time that has already passed.
  user.AbyssalGemQuest_StartTime = record.starttime();
  user.AbyssalGemQuest_QuestState = record.queststate();
}

}  // namespace events
