/*
 * Runs the rounds that follow the last level. Refresh reads the group, closes or enters a round as
 * the server's clock demands, and shows what was won; OnLevelEnds adds a won level and its cups.
 * The group is stored as text with the user: ReadGroup turns it into m_group, and RankGroup sorts
 * it and writes it back. The progress data pair what was reached with what was taken or seen, and
 * the differences decide on gifts and on opening the contest. Self() points into m_group, so its
 * reference doesn't outlast a new reading or sorting.
 */
#include "events/infinite/InfiniteLevelsManager.h"

#include <algorithm>

#include "activities/achievements/AchievementManager.h"
#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "engine/base/JsonFields.h"
#include "events/infinite/InfiniteLevelTables.h"
#include "events/infinite/InfiniteLevelWindows.h"
#include "home/HomepageManager.h"
#include "level/LevelManager.h"
#include "level/windows/LevelPopups.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using app::EventDispatcher;
using player::User;
using rewards::RewardManager;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

// Stored with the user as a number, so the values must stay as they are.
enum class ActivityState { Close = 0, Opening = 1, Open = 2, Settle = 3 };
constexpr const char* kFromWay = "InfiniteLevel";
constexpr int kPlacesWithCup = 3;

InfiniteLevelServer& Server() { return InfiniteLevelServer::Current(); }
const auto& Steps() { return config::GameTable::InfiniteLevelProgressRewardTableAsset.Rows(); }

}  // namespace

InfiniteLevelsManager::InfiniteLevelsManager() {
  boosters::BuffSystemManager::Instance().Register(*this);
  EventDispatcher::AddListener(event::OnInfiniteLevelGroupKnown,
                               engine::On<&InfiniteLevelsManager::OnGroupKnown>(this));
}

// ---------------------------------------------------------------- rounds

bool InfiniteLevelsManager::IsOpen() const {
  return ActivityState(User::Instance().InfiniteLevelActivityState.Get()) == ActivityState::Open;
}
bool InfiniteLevelsManager::IsValidForBuff() const {
  return ActivityState(User::Instance().InfiniteLevelActivityState.Get()) == ActivityState::Open;
}
bool InfiniteLevelsManager::IsInfiniteLevel() {
  return IsInfiniteLevelNumber(level::LevelManager::Instance().CurrentLevelScriptable().OpenLevel);
}

double InfiniteLevelsManager::GetInfiniteLevelRemainTime() { return Server().CurrentRound().secondsLeft; }

void InfiniteLevelsManager::Refresh() {
  // Comes first, since closing a round pays by the player's rank in the group.
  ReadGroup();
  CheckRound();
  // Asked after CheckRound, which may have closed the round or entered one.
  if (!IsOpen()) return;
  Server().Update(Self());
  ShowWhatWasWon();
}

// New levels on the player's way come first. A round that is over stays until its places are known.
void InfiniteLevelsManager::CheckRound() {
  const int round = Server().CurrentRound().number, own = User::Instance().InfiniteLevelTotalRound;
  const bool isAllWon = home::HomepageManager::IsPassAllLevel(), isOver = round != own;
  // Until the places are final, the old round stays open, and Refresh keeps asking the server
  // about it.
  if (IsOpen() && isOver && !Server().AreRanksFinal(own)) return;
  // Both steps can happen in one call: with round 5 stored and 6 on the clock, 5 is paid out and 6
  // begins. If there are new levels to pass, it only closes.
  if (IsOpen() && (isOver || !isAllWon)) CloseRound();
  if (!IsOpen() && isAllWon) EnterRound(round);
}

void InfiniteLevelsManager::OnGroupKnown() {
  if (!IsOpen()) return;
  ReadGroup();
  // CheckRound can open windows, so elsewhere only the group is brought up to date and the round
  // waits for a later check.
  if (app::AppStateManager::Instance().IsMainState()) CheckRound();
}

// The cups fly to their button. A finer one is worth a look at the contest.
void InfiniteLevelsManager::ShowWhatWasWon() {
  RefreshStage();
  // The exchange sets the count back to zero, so the cups of one win fly once.
  if (const int cups = std::exchange(m_wonCups, 0); cups > 0)
    AutoPopUIManager::Instance().OpenUI<UICtrlInfiniteLevelAnim>(UNDEFINED, {cups});
  // The stages differ until OnContestSeen makes them equal, so a contest that wasn't seen to its
  // opening is offered again at the next Refresh.
  if (Data().OldStage != Data().CurStage && !NeedsBtnGuide()) OpenContest();
}

void InfiniteLevelsManager::EnterRound(int number) {
  User& user = User::Instance();
  // The same number means that the player had new levels to pass in the middle of a round. He then
  // goes on with his cups, and the starting page isn't shown again.
  const bool isNew = user.InfiniteLevelTotalRound != number;
  user.InfiniteLevelActivityState = int(ActivityState::Open);
  user.InfiniteLevelTotalRound = number;
  user.InfiniteLevelOpenLastLevel = user.MaxLevel.Get();
  if (isNew) {
    user.InfiniteLevelPlayerGroupRank = "";
    // An empty name is what makes InfiniteLevelGroup enter the player anew.
    user.InfiniteLevelUserGroupName = "";
    user.InfiniteLevelLevels = "";
    InfiniteLevelProgressData& data = Data();
    data.LastScore = 0;
    // Steps and stages count from 1. Equal values mean that there is nothing to fetch and nothing
    // new to see.
    for (auto* value :
         {&data.RealProgressRewardLv, &data.CurStage, &data.OldStage, &data.OldProgressRewardLv})
      *value = 1;
  }
  ReadGroup();
  Server().Update(Self());
  IsBeginAnim = isNew;
  EventDispatcher::Notify(event::OnInfiniteLevelOpen);
  if (isNew) AutoPopUIManager::Instance().OpenUI<UICtrlInfiniteLevelBegin>(MAIN_INFINITELEVEL_START);
}

// What was reached is the player's, whether or not it was fetched. A place is worth something among others only.
void InfiniteLevelsManager::CloseRound() {
  rewards::RewardList won = TakeProgressRewards();
  const auto* place = config::GameTable::InfiniteLevelContestRewardTableAsset.Lookup(Self().rank);
  // A prize needs a table row for the place, somebody else in the group and at least one cup.
  if (place && m_group.size() > 1 && Self().current_badge > 0) {
    const int bundle = Server().IsBetterGroup() ? place->RewardGroupA : place->RewardGroupB;
    const auto given = RewardManager::Instance().SendReward(bundle, kFromWay, {.delay = true});
    won.insert(won.end(), given.begin(), given.end());
    if (Self().rank <= kPlacesWithCup) {
      AchievementManager::Instance().TryAddProgress(AchievementType::ChampionsLeague);
    }
  }
  // Closed before the event and the reward window, so that whoever asks then finds no open round.
  User::Instance().InfiniteLevelActivityState = int(ActivityState::Close);
  EventDispatcher::Notify(event::OnInfiniteLevelCloseRefreshHomepage);
  ShowInfiniteLevelRewards(std::move(won));
}

// ---------------------------------------------------------------- levels

int InfiniteLevelsManager::GetCurLevelNumber() const {
  const std::vector<int> levels = Server().Levels();
  const auto& usual = config::GameTable::InfiniteLevelDefaultLevelTableAsset;
  const size_t count = levels.empty() ? usual.Rows().size() : levels.size();
  // Also keeps the remainder below from dividing by zero.
  if (count == 0) return 0;
  // With 3 levels and 7 won, 7 % 3 is 1, so the second is played. The table's ids begin at 1,
  // hence the added one in its lookup.
  const size_t stage = size_t(Self().current_level) % count;  // and again from the first
  if (!levels.empty()) return levels[stage];
  const auto* row = usual.Lookup(int(stage) + 1);
  return row ? row->LevelNumber : 0;
}

void InfiniteLevelsManager::Play() { level::OpenLevelStart(GetCurLevelNumber()); }

void InfiniteLevelsManager::OnLevelEnds(LevelEnd end) {
  if (end != LevelEnd::Won || !IsInfiniteLevel() || !IsOpen()) return;
  // A level won after the round's end brings nothing, as its places may already have been told.
  if (Server().CurrentRound().number != User::Instance().InfiniteLevelTotalRound) return;
  ReadGroup();
  // Always finds a row, because ReadGroup adds one for the player if there is none.
  const auto self = std::ranges::find(m_group, Self().user_id, &InfiniteLevelUserData::user_id);
  self->current_level += 1;
  // One cup is the base, and buffs can change the count. It is kept for the flight that
  // ShowWhatWasWon starts.
  m_wonCups = boosters::BuffSystemManager::GetFinalCollectCount(*this, 1).count;
  self->current_badge += m_wonCups;
  // Sorting moves the rows, so the iterator may point to somebody else afterwards; from here on
  // Self() looks the player up again.
  RankGroup();
  RefreshStage();
  Server().Update(Self());
}

// ---------------------------------------------------------------- the group

const InfiniteLevelUserData& InfiniteLevelsManager::Self() const {
  // Stands in while the group has no row for the player: rank 1, with no levels and no cups.
  static const InfiniteLevelUserData nobody;
  const auto self =
      std::ranges::find(m_group, User::Instance().QNServer_UserID.Get(), &InfiniteLevelUserData::user_id);
  return self == m_group.end() ? nobody : *self;
}

// One that can't be read is begun anew. The others stay as they were told last, until there is newer word.
void InfiniteLevelsManager::ReadGroup() {
  const std::string text = User::Instance().InfiniteLevelPlayerGroupRank;
  const std::string id = User::Instance().QNServer_UserID;
  m_group.clear();
  if (!text.empty())
    engine::Guarded("infinite levels",
                    [&] { engine::FromJson(engine::Json::Parse(text, "group"), m_group); });
  for (InfiniteLevelUserData& player : m_group) {
    if (player.user_id.empty()) player.user_id = id;  // he had none yet
  }
  const std::vector<InfiniteLevelUserData> others = Server().OthersOfGroup();
  // Newer word replaces all the stored others, so only the player's own row is kept before they
  // are added.
  if (!others.empty()) std::erase_if(m_group, [&](const auto& player) { return player.user_id != id; });
  if (std::ranges::find(m_group, id, &InfiniteLevelUserData::user_id) == m_group.end())
    m_group.emplace_back().user_id = id;
  m_group.insert(m_group.end(), others.begin(), others.end());
  RankGroup();
}

// Who only draws level doesn't overtake.
void InfiniteLevelsManager::RankGroup() {
  // The order of the two sorts matters: the second keeps the first one's order among equal cups.
  // If the first has 5 cups and the second rises from 4 to 5, they keep their places; with 6 the
  // second goes ahead.
  std::ranges::stable_sort(m_group, {}, &InfiniteLevelUserData::rank);
  std::ranges::stable_sort(m_group, std::greater(), &InfiniteLevelUserData::current_badge);
  for (size_t i = 0; i < m_group.size(); ++i) m_group[i].rank = int(i) + 1;
  User::Instance().InfiniteLevelPlayerGroupRank = engine::ToJson(m_group).Dump();
  EventDispatcher::Notify(event::OnInfiniteLevelRankChange);
}

int InfiniteLevelsManager::TakeFormerRank() {
  // Each call remembers the present rank for the next one. Without an earlier rank it returns the
  // present one, so no change is seen.
  const int former = std::exchange(m_formerRank, Self().rank);
  return former > 0 ? former : m_formerRank;
}

void InfiniteLevelsManager::OpenContest() {
  AutoPopUIManager::Instance().OpenUI<UICtrlInfiniteLevelContest>(MAIN_INFINITELEVEL_CONTEST);
}

// ---------------------------------------------------------------- cups and gifts

InfiniteLevelsManager::Step InfiniteLevelsManager::StepOf(int cups) {
  // Each row's score counts from the end of the row before. With scores of 5 and 10, 8 cups fill
  // the first and give 3 of 10. Past the last row an empty step is returned, which the contest
  // takes as all won.
  for (const auto& row : Steps()) {
    if (cups < row.Score) return {.score = cups, .of = row.Score, .reward = row.Reward};
    cups -= row.Score;
  }
  return {};
}

// Derives step and stage anew from the cups. A row without a reward marks a finer cup: with scores
// 5, 10 and 20, of which the second has no reward, 16 cups leave 1 after two rows, so step is 3
// and stage is 2.
void InfiniteLevelsManager::RefreshStage() {
  int left = Self().current_badge, step = 1, stage = 1;
  for (const auto& row : Steps()) {
    if ((left -= row.Score) < 0) break;
    ++step;
    if (row.Reward < 1) ++stage;
  }
  // Compared before the stored step is replaced, so a step is reported when it is reached and not
  // at each refresh.
  if (step > Data().RealProgressRewardLv)
    analytics::Report("InfiniteLevel_Up", {{"stage_number", std::to_string(step)}});
  Data().RealProgressRewardLv = step;
  Data().CurStage = stage;
  EventDispatcher::Notify(event::OnInfiniteLevelRewardCountChange);
}

int InfiniteLevelsManager::GetCanClaimProgressRewardCount() {
  return std::max(Data().RealProgressRewardLv - Data().OldProgressRewardLv, 0);
}

rewards::RewardList InfiniteLevelsManager::TakeProgressRewards() {
  rewards::RewardList won;
  // The step reached is still in progress and isn't paid. From 2 to 4, rows 2 and 3 are given; a
  // row without a reward is passed over.
  for (int id = Data().OldProgressRewardLv; id < Data().RealProgressRewardLv; ++id) {
    const auto* row = config::GameTable::InfiniteLevelProgressRewardTableAsset.Lookup(id);
    if (!row || row->Reward < 1) continue;
    const auto given = RewardManager::Instance().SendReward(row->Reward, kFromWay, {.delay = true});
    won.insert(won.end(), given.begin(), given.end());
  }
  // From here on the same steps count as taken, so a second call returns nothing.
  Data().OldProgressRewardLv = Data().RealProgressRewardLv.Get();
  return won;
}

void InfiniteLevelsManager::OnContestSeen() {
  // The next contest starts counting from these cups, and equal stages stop it from opening by
  // itself.
  Data().LastScore = Self().current_badge;
  Data().OldStage = Data().CurStage.Get();
  EventDispatcher::Notify(event::OnInfiniteLevelRewardCountChange);
}

}  // namespace events
