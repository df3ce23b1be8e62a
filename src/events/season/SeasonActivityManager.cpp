/*
 * Turns collected points into levels, levels into claimable prizes, and points past the last level
 * into coins in a bank. OnCollected adds points and calls Advance, which raises levels and then
 * lets SaveCoins fill the bank. Progress lies in User; the level needs and prizes come from
 * SeasonActivityTable, picked by season count and config id. IsClaimable is the one gate for
 * claiming, counting and settling. A run goes from OnOpen, which resets everything and grants
 * tickets paid ahead, through DuePrize, which hands out what is left, to OnClose, which takes the
 * passes away.
 */
#include "events/season/SeasonActivityManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "config/ConvertorTool.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/season/SeasonWindows.h"
#include "player/GainFrom.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "rewards/ui/SeasonPrizes.h"
#include "shop/wares/ShopManager.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamShares.h"

namespace events {

using config::GameTable::SeasonActivityTableAsset;
using config::GameTable::SeasonThemeTableAsset;
using core::CommonSourceAlias::SeasonActivityReward;
using player::GainFrom;
using player::User;
using rewards::RewardList;
using rewards::RewardManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kGoldenBits = 64;  // claims of golden prizes lie so many bits behind the free ones
constexpr int kSeasonOver = 20507;

int Global(config::GlobalTableID id, int otherwise) {
  return config::GameTable::GlobalConfigAsset.Param(id, otherwise);
}
// These two form the bank's rate: with the fallbacks, 10 points turn into 100 coins.
int PointsOfSave() { return Global(config::GlobalTableID::SeasonBonusBankCreditNeedPerTime, 10); }
int CoinsOfSave() { return Global(config::GlobalTableID::SeasonBonusBankCoinSavedPerTime, 100); }

// Free level 5 is bit 5 and golden level 5 is bit 69. A level of 64 or more would run into the
// golden half, which FindSeasonMistakes guards against.
int BitOf(int level, SeasonTrack track) { return track == SeasonTrack::Golden ? kGoldenBits + level : level; }

// Walks through the configured order again and again. With "3-1-2", season 5 gives index (5 - 1) %
// 3 = 1 and so theme 1. Season 0 counts as the first.
int ThemeOfSeason(int season) {
  const auto order = config::ConvertorTool::StringToList_String(Poster_Season::Instance().SeasonOrder(), '-');
  if (order.empty()) return SeasonActivityManager::FIRST_THEME;
  int theme = 0;
  char more = 0;
  const std::string& entry = order[size_t(std::max(season - 1, 0)) % order.size()];
  // The %c catches anything left behind the number: "2" yields one match and is taken, "2x" yields
  // two and falls back to the first theme, as does a theme without a row.
  const bool isNumber = std::sscanf(entry.c_str(), "%d %c", &theme, &more) == 1;
  return isNumber && SeasonThemeTableAsset.Lookup(theme) ? theme : SeasonActivityManager::FIRST_THEME;
}

ui::AutoPopConfig SettleWindow(ui::UIPopDefinitionEnum popId, rewards::UICommonRewardData data) {
  data.TitleStrId = kSeasonOver;
  auto pop = ui::AutoPopUIManager::CreateConfig<rewards::UICtrlCommonRewardNew>(popId, std::move(data));
  // The old CreateUI is moved into the lambda before the new one is assigned, so the wrapper calls
  // the original and not itself. The Opening object lives just as long as that call.
  pop.CreateUI = [open = std::move(pop.CreateUI)] {
    const rewards::SeasonPrizes::Opening prizes;
    return open();
  };
  return pop;
}

}  // namespace

SeasonActivityManager::SeasonActivityManager()
    : CollectingEvent({.ActivityID = 22,
                       .ActivityName = "season",
                       .IconType = home::enIconType::enSeason,
                       .HotfixGroups = {"season"},
                       .Page = PageOf<UICtrlTabSeasonReward>(MAIN_SEASON_MAIN)}) {}

// ---------------------------------------------------------------- its looks

const SeasonThemeData& SeasonActivityManager::Theme() const {
  // Static, because a reference is returned; a local fallback would be gone by the time the caller
  // reads it.
  static const SeasonThemeData none;
  const auto* theme = SeasonThemeTableAsset.Lookup(std::max(1, User::Instance().SeasonActivityCurTheme()));
  return theme ? *theme : none;
}
std::string SeasonActivityManager::ThemeSprite(std::string_view prefix) const {
  return std::string(prefix) + Theme().ThemeEnglishName;
}

// ---------------------------------------------------------------- its run

void SeasonActivityManager::OnOpen() {
  // The order matters. Level, points, claims and bank are cleared before the paid tickets are
  // granted, since GrantSvip adds points and advances at once; clearing them later would take
  // those away again.
  User& user = User::Instance();
  user.SeasonActivityOldRewardLevel = 0;
  user.SeasonActivityTabSeasonRewardLastPoint = 0;
  user.SeasonActivityRewardLevel = 0;
  user.SeasonActivityIntegralCount = 0;
  user.SeasonActivityRewardClaimState.Reset();
  user.SeasonBonusBankCurrentSavedCoins = 0;
  user.SeasonBonusBankOldSavedCoins = 0;
  // Counted from one, so PrizesOf takes the second prize set, or a level's last one if it has
  // fewer.
  user.SeasonPosterRewardsConfigID = 2;
  user.SeasonPosterFinalRewardsConfigID = 2;
  // Raised before the theme is chosen and before any grant, because both the theme and the points
  // a level needs depend on this count.
  ++user.SeasonActivityCount;
  user.SetSeasonActivityCurTheme(ThemeOfSeason(user.SeasonActivityCount));
  user.SeasonActivitySvipState = false;
  user.SeasonActivityGoldenState = false;
  // The golden ticket goes first, while HasSvip is still false; the royal one then puts its own
  // frame over it. The team is told once, of the higher pass, and the flags are cleared only after
  // their last use.
  if (Data().isNextTicketPaid) GrantTicket();
  if (Data().isNextSvipPaid) GrantSvip(Data().isNextTicketPaid);
  if (Data().isNextTicketPaid || Data().isNextSvipPaid) TellOthers(Data().isNextSvipPaid);
  Data().isNextTicketPaid = false;
  Data().isNextSvipPaid = false;
  user.SeasonActivityIsOpenBeginUI = true;
  user.SeasonActivityIsPlayViewAnim = true;
  user.SeasonGuideStep = 0;
  user.SeasonCommonRewardSettleOver = false;
  user.SeasonGrandPrizeSettleOver = false;
  user.SeasonRewardPop.Reset();
  user.SeasonRewardPopTimes = 0;
}

// Who is greeted sees the page next.
void SeasonActivityManager::OnReady() {
  ShowPurchase();  // of a ticket that was paid before its pictures were there
  if (!User::Instance().SeasonActivityIsOpenBeginUI) return;
  auto begin = ui::AutoPopUIManager::CreateConfig<UICtrlSeasonBegin>(MAIN_SEASON_BEGIN);
  // Tested again when the window's turn comes: OnPageOpened may have cleared the flag while it
  // waited.
  begin.Condition = [this] { return IsRunning() && User::Instance().SeasonActivityIsOpenBeginUI; };
  begin.OpenCallback = [] { User::Instance().SeasonActivityIsOpenBeginUI = false; };
  begin.CompleteCallback = [this] { OpenPage(nullptr, [] {}); };  // on the same visit to home
  ui::AutoPopUIManager::Instance().OpenUI(std::move(begin));
}

// Who has found it himself needs no greeting any more.
void SeasonActivityManager::OnPageOpened() {
  User::Instance().SeasonActivityIsOpenBeginUI = false;
  m_isTicketShown = false;
}

bool SeasonActivityManager::ExtraOpenCondition() {
  // OnClose sets this flag and the next won level clears it, so two seasons never follow each
  // other without a win in between.
  return !User::Instance().SeasonActivityIsWaitPassLevelForNextLoop;
}

void SeasonActivityManager::OnLevelEnds(LevelEnd end) {
  if (end == LevelEnd::Won) User::Instance().SeasonActivityIsWaitPassLevelForNextLoop = false;
}

// All that was earned and not claimed, and then the bank.
std::optional<EventPrize> SeasonActivityManager::DuePrize() {
  if (!IsSettling()) return {};
  User& user = User::Instance();
  // Nothing is marked as claimed here; this flag alone keeps the prizes from coming twice. It is
  // set once they are given, so an interrupted settlement offers them again.
  if (!user.SeasonCommonRewardSettleOver) {
    if (RewardList left = Unclaimed(false); !left.empty())
      return EventPrize{.popId = SEASON_SETTLE_PLANE,
                        .rewards = std::move(left),
                        .fromWay = core::CommonSourceAlias::SeasonFinishReward,
                        .onGiven = [] { User::Instance().SeasonCommonRewardSettleOver = true; },
                        .window = &SettleWindow};
    // With nothing left to give the step counts as done, and the same call goes on to the bank.
    user.SeasonCommonRewardSettleOver = true;
  }
  // Without a ticket the bank counts as empty, whatever was saved, and OnClose then clears it.
  const int coins = HasTicket() ? user.SeasonBonusBankCurrentSavedCoins.Get() : 0;
  if (user.SeasonGrandPrizeSettleOver || coins < 1) return {};
  return activities::PrizeOf<UICtrlSeasonFinalReward>(
      {.popId = SEASON_GRAND_PRIZE_SETTLE_PLANE,
       .rewards = {{.rewardId = boosters::BoostProductId::Coin, .rewardNum = coins}},
       .fromWay = core::CommonSourceAlias::SeasonBonusBankReward,
       .onGiven = [this, coins] {
         Report("Season_BonusBank_Get", {{"reward_get_coins", std::to_string(coins)}});
         User::Instance().SeasonGrandPrizeSettleOver = true;
         User::Instance().SeasonBonusBankCurrentSavedCoins = 0;
       }});
}

bool SeasonActivityManager::OnSettle() {
  if (CollectingEvent::OnSettle()) return true;
  // Reported once until OnClose resets the flag. Settling leaves the claim bits alone, so the
  // levels whose prizes were just handed out still appear in this report.
  if (!std::exchange(m_isEndTold, true))
    Report("Season_Finish_Show", {{"season_finish_rewardrank", UnclaimedLevels()}});
  return false;
}

void SeasonActivityManager::OnClose() {
  User& user = User::Instance();
  if (std::exchange(m_isEndTold, false)) {  // the goodbye, now that all prizes are taken
    ui::AutoPopConfig goodbye = ui::AutoPopUIManager::CreateConfig<UICtrlSeasonEndPop>(SEASON_END_POP);
    goodbye.MayWait = false;  // it names what the next win will bring
    ui::AutoPopUIManager::Instance().OpenUI(std::move(goodbye));
  }
  user.SeasonActivityIsWaitPassLevelForNextLoop = true;
  user.SeasonActivityGoldenState = false;
  user.SeasonActivitySvipState = false;
  social::TeamManager::Instance().TakeOffSeasonFrame();
  user.SeasonBonusBankCurrentSavedCoins = 0;
  // Only cuts lives down, never fills them up. It comes after the ticket states are cleared, so
  // the cap is that of a player without a pass.
  if (user.Lives > User::CapOfLife()) user.Lives = User::CapOfLife();
}

// ---------------------------------------------------------------- its levels

int SeasonActivityManager::MaxRewardLevel() const {
  // Level 0 has a row of its own, so 36 rows mean a last level of 35. This relies on IDs that run
  // from 0 without a gap.
  return std::max(0, int(SeasonActivityTableAsset.Rows().size()) - 1);
}
int SeasonActivityManager::CurrentLevel() const {
  // The stored level can lie above the table if that has become shorter; callers get the last
  // existing level instead.
  return std::min(User::Instance().SeasonActivityRewardLevel.Get(), MaxRewardLevel());
}

// Needs are stored per score level and, within that, per season, both counted from one. Score
// level 2 in season 5 with three entries takes the second list and its third entry.
int SeasonActivityManager::GetLevelIntegralCount(int level) const {
  if (level > MaxRewardLevel()) return std::max(0, PointsOfSave());
  const auto* row = SeasonActivityTableAsset.Lookup(level);
  if (!row || row->TargetPointList.empty()) return 0;
  const size_t order = size_t(std::max(Poster_Season::Instance().ScoreLevel(), 1)) - 1;
  // A score level beyond the lists falls back to the first list, whereas a season beyond its
  // entries stays at the last one.
  const auto& seasons = row->TargetPointList[order < row->TargetPointList.size() ? order : 0];
  if (seasons.empty()) return 0;
  const size_t season = size_t(std::max(User::Instance().SeasonActivityCount.Get(), 1)) - 1;
  return seasons[std::min(season, seasons.size() - 1)];
}

int SeasonActivityManager::GetTotalIntegral() const {
  const User& user = User::Instance();
  int total = user.SeasonActivityIntegralCount;
  for (int level = 1; level <= CurrentLevel(); ++level) total += GetLevelIntegralCount(level);
  // Coins are turned back into the points they cost, dividing first: 300 coins at 100 for 10
  // points are 30. Points dropped at a full bank are not in this total.
  return total + user.SeasonBonusBankCurrentSavedCoins / std::max(1, CoinsOfSave()) * PointsOfSave();
}

float SeasonActivityManager::BarsFilled() const {
  constexpr float kFull = 0.999f;  // of the last one, once the bank is full
  const User& user = User::Instance();
  const int needed = std::max(1, GetLevelIntegralCount(CurrentLevel() + 1));
  const int savings = user.SeasonBonusBankCurrentSavedCoins / std::max(1, CoinsOfSave());
  // At level 35 with 300 coins saved at 100 each and 4 of 10 points, this is 35 + 3 + 0.4 = 38.4.
  // A full bank holds its points at exactly the price, and without the cap that would show as one
  // more bar.
  return float(CurrentLevel() + savings) +
         std::min(kFull, float(user.SeasonActivityIntegralCount) / float(needed));
}

void SeasonActivityManager::OnCollected(int points) {
  if (points < 1) return;
  User::Instance().SeasonActivityIntegralCount += points;
  Advance();
}

void SeasonActivityManager::Advance() {
  User& user = User::Instance();
  const int before = CurrentLevel();
  // Several levels can be gained in one go, and the rest is carried on: 15 points against needs of
  // 5 and 8 give two levels and leave 2.
  while (CurrentLevel() < MaxRewardLevel()) {
    const int needed = GetLevelIntegralCount(CurrentLevel() + 1);
    // A need of 0 means a missing row or list; without this test the player would climb through
    // such levels for free.
    if (needed < 1 || user.SeasonActivityIntegralCount < needed) break;
    user.SeasonActivityIntegralCount -= needed;
    ++user.SeasonActivityRewardLevel;
  }
  if (CurrentLevel() > before) {
    Report("Season_Reward_Unlock");
    // Inside the test for a gained level, so it is sent when the last level is reached and not
    // with each later saving.
    if (IsPlayingBonusBank()) Report("Season_BonusBank_Unlock", {{"season_type", HasTicket() ? "1" : "0"}});
  }
  // After the loop, so points left over from the last level go into the bank within the same call.
  if (IsPlayingBonusBank()) SaveCoins();
}

// ---------------------------------------------------------------- its bank

// Who had the golden ticket before there was a royal one keeps the limit of then.
int SeasonActivityManager::BonusBankCoinLimit() const {
  using enum config::GlobalTableID;
  const bool hasOldLimit = HasTicket() && !HasSvip() && User::Instance().SeasonSvipPassUseLegacyVipBankLimit;
  // With the fallbacks: 5000 while the royal pass is off or the old limit is kept, otherwise 8000
  // with the royal pass and 3000 without it.
  if (!IsSvipOn() || hasOldLimit) return Global(SeasonBonusBankCoinLimit, 5000);
  return HasSvip() ? Global(SeasonSvipFinalBoxCoin, 8000) : Global(SeasonVipFinalBoxCoin, 3000);
}
bool SeasonActivityManager::IsBonusBankFull() const {
  // At or above, not equal: coins come in fixed steps and may pass the limit.
  return IsPlayingBonusBank() && User::Instance().SeasonBonusBankCurrentSavedCoins >= BonusBankCoinLimit();
}

void SeasonActivityManager::SaveCoins() {
  User& user = User::Instance();
  const int points = PointsOfSave(), coins = CoinsOfSave();
  // A price of 0 would fill the bank for nothing, and a saving of 0 coins would use up the points
  // without effect; with both at 0 the loop below would not end.
  if (points < 1 || coins < 1) return;
  const bool wasFull = IsBonusBankFull();
  while (user.SeasonActivityIntegralCount >= points && !IsBonusBankFull()) {
    user.SeasonActivityIntegralCount -= points;
    user.SeasonBonusBankCurrentSavedCoins += coins;
  }
  if (!IsBonusBankFull()) return;
  // Points beyond one price are dropped: 2900 coins and 25 points with a limit of 3000 at 10 for
  // 100 end at 3000 coins and 10 points. GrantSvip clears these held points on an upgrade, so that
  // they don't buy coins under the higher limit.
  user.SeasonActivityIntegralCount = points;
  if (!wasFull) Report("Season_BonusBank_Full", {{"season_type", HasTicket() ? "1" : "0"}});
}

// ---------------------------------------------------------------- its prizes

const SeasonRewardData& SeasonActivityManager::PrizesOf(int level) const {
  static const SeasonRewardData none;
  const auto* row = SeasonActivityTableAsset.Lookup(level);
  if (!row || row->SeasonRewardDataSet.empty()) return none;
  const size_t set = size_t(std::max(User::Instance().SeasonPosterRewardsConfigID.Get(), 1)) - 1;
  return row->SeasonRewardDataSet[std::min(set, row->SeasonRewardDataSet.size() - 1)];
}
int SeasonActivityManager::BundleOf(int level, SeasonTrack track) const {
  const SeasonRewardData& prizes = PrizesOf(level);
  return track == SeasonTrack::Golden ? prizes.GoldenRewardID : prizes.FreeRewardID;
}

bool SeasonActivityManager::IsClaimed(int level, SeasonTrack track) const {
  return User::Instance().SeasonActivityRewardClaimState.get(BitOf(level, track));
}
// The ticket is asked for now and not when the level was reached, so buying it late opens the
// golden prizes of all levels passed before.
bool SeasonActivityManager::IsClaimable(int level, SeasonTrack track) const {
  return level <= CurrentLevel() && (track == SeasonTrack::Free || HasTicket()) &&
         BundleOf(level, track) > 0 && !IsClaimed(level, track);
}
int SeasonActivityManager::GetRemainRewardCount(int upToLevel) const {
  // Starts at level 0, which can have prizes before any point is collected.
  int count = 0;
  for (int level = 0; level <= upToLevel; ++level)
    count += IsClaimable(level, SeasonTrack::Free) + IsClaimable(level, SeasonTrack::Golden);
  return count;
}

// For reports: "0|1|0p|", with a p for those of the ticket.
std::string SeasonActivityManager::UnclaimedLevels() const {
  std::string levels;
  for (const SeasonTrack track : {SeasonTrack::Free, SeasonTrack::Golden}) {
    for (int level = 0; level <= CurrentLevel(); ++level) {
      if (IsClaimable(level, track))
        levels += std::to_string(level) + (track == SeasonTrack::Golden ? "p|" : "|");
    }
  }
  return levels;
}

void SeasonActivityManager::Mark(int level, SeasonTrack track) {
  User::Instance().SeasonActivityRewardClaimState.Set(true, BitOf(level, track));
}

RewardList SeasonActivityManager::Claim(int level, SeasonTrack track) {
  // Refused while settling, because DuePrize then hands out the same prizes without marking them,
  // and both ways together would give them twice.
  if (!IsOpen() || IsSettling() || !IsClaimable(level, track)) return {};
  // Marked before sending, so a second call for this prize finds it claimed and returns nothing.
  Mark(level, track);
  if (track == SeasonTrack::Free) Poster_Season::Instance().ReportEvent("season_free_reward_get");
  const GainFrom gain = track == SeasonTrack::Golden ? GainFrom::Purchase : GainFrom::Reward;
  return RewardManager::Instance().SendReward(BundleOf(level, track), SeasonActivityReward,
                                              {.gainFrom = gain});
}

// ClaimAll passes true and marks as it collects; DuePrize passes false and relies on its settle
// flag instead. Golden prizes come first in the list.
RewardList SeasonActivityManager::Unclaimed(bool isToMark) {
  RewardList all;
  for (const SeasonTrack track : {SeasonTrack::Golden, SeasonTrack::Free}) {
    for (int level = 0; level <= CurrentLevel(); ++level) {
      if (!IsClaimable(level, track)) continue;
      const RewardList prize = RewardManager::Instance().GetRewardBundle(BundleOf(level, track));
      all.insert(all.end(), prize.begin(), prize.end());
      if (isToMark) Mark(level, track);
    }
  }
  return rewards::RewardCheckManager::CheckReward(all);
}

RewardList SeasonActivityManager::ClaimAll() {
  if (!IsOpen() || IsSettling()) return {};
  const RewardList all = Unclaimed(true);
  // This is the number of rewards after CheckReward, not of levels: one bundle can hold several.
  Report("Season_ClaimAll_Click", {{"season_reward_receive", std::to_string(all.size())}});
  return RewardManager::Instance().SendReward(all, SeasonActivityReward,
                                              {.gainFrom = GainFrom::Purchase, .delay = true});
}

// Looks at neither the level reached, the ticket nor the claims: it gives what the golden track
// holds in the whole season.
RewardList SeasonActivityManager::GoldenRewards() const {
  RewardList all;
  for (int level = 0; level <= MaxRewardLevel(); ++level) {
    const int prize = BundleOf(level, SeasonTrack::Golden);
    if (prize < 1) continue;
    const RewardList bundle = RewardManager::Instance().GetRewardBundle(prize);
    all.insert(all.end(), bundle.begin(), bundle.end());
  }
  all = rewards::RewardCheckManager::CheckReward(all);
  rewards::SortRewards(all);
  return all;
}

// ---------------------------------------------------------------- levels and reports

std::optional<level::LevelStake> SeasonActivityManager::AtStake(bool isOfBox) const {
  const int points = GetCurLevelSeasonPoint();
  // A full bank can't gain from a win, so there is nothing to lose either.
  if (points < 1 || IsBonusBankFull()) return {};
  const int next = CurrentLevel() + 1;
  const bool reachesBox =
      User::Instance().SeasonActivityIntegralCount + points >= GetLevelIntegralCount(next) &&
      (next >= MaxRewardLevel() || PrizesOf(next).IsFreeSpecial == 1);
  // With 7 of 8 points, a win of 1 reaches the next level; it counts as a box if its free prize is
  // special or it is the last one. Past the last level each filling of the bank counts, too.
  if (isOfBox && !reachesBox) return {};
  return level::LevelStake{.count = points, .icon = BuffIcon()};
}

void SeasonActivityManager::Report(const char* event,
                                   std::vector<std::pair<std::string, std::string>> values) const {
  // The common values go behind those of the event, into the list that was passed by value, so the
  // caller's own is not changed.
  const auto add = [&](const char* name, int value) { values.emplace_back(name, std::to_string(value)); };
  add("game_current_level", User::Instance().MaxLevel);
  add("season_state", CurrentLevel());
  // Whole days since the start, counted from 0: 100000 seconds are day 1. A time before the start
  // counts as 0.
  add("season_day", int(std::max(0.0, Schedule().GetPassedTimeInSeconds()) / 86400));
  add("season_loop", User::Instance().SeasonActivityCount);
  // Taken in the default language, so that one theme has one name in the reports whatever language
  // the player uses.
  values.emplace_back("season_ui", config::GameTable::GetDefaultLanguageStr(Theme().ThemeNameId));
  add("season_points", GetTotalIntegral());
  analytics::Report(event, values);
}

// Claims have 64 bits for each track.
std::vector<std::string> FindSeasonMistakes() {
  std::vector<std::string> mistakes;
  int next = 0;
  for (const SeasonActivityData& row : SeasonActivityTableAsset.Rows()) {
    const bool hasPoints =
        !row.TargetPointList.empty() && std::ranges::all_of(row.TargetPointList, [](const auto& seasons) {
          return !seasons.empty() && std::ranges::all_of(seasons, [](int points) { return points > 0; });
        });
    // The counter moves on with each row because its test stands first. After a gap the later rows
    // are reported as well: IDs 0, 1, 3, 4 give a mistake for 3 and for 4. Level 0 needs no
    // points, since players start there.
    if (row.ID != next++ || row.ID >= kGoldenBits || row.SeasonRewardDataSet.empty() ||
        (row.ID > 0 && !hasPoints))
      mistakes.push_back(
          engine::Format("season level {}: it has a gap, takes no points, or comes after 63", row.ID));
  }
  // With either value below 1 SaveCoins returns at once and the bank would stay empty.
  if (PointsOfSave() < 1 || CoinsOfSave() < 1)
    mistakes.push_back("the season's bank takes no points, or saves none");
  return mistakes;
}

}  // namespace events
