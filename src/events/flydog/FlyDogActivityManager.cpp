#include "events/flydog/FlyDogActivityManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/flydog/FlyDogWindows.h"
#include "player/User.h"
#include "records/ServerBackpack.pb.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using core::EventDispatcher;
using player::User;
using rewards::RewardList;
using rewards::RewardManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kLastBit = 31;   // of the word that keeps which gifts are taken
constexpr int kManyGifts = 5;  // that wait: its page comes by itself

const std::vector<FlyDogLadder>& Ladders() {
  static const std::vector<FlyDogLadder> none{FlyDogLadder{}};
  const auto& table = config::GameTable::PosterFlyDogTableAsset;
  const auto* row = table.Lookup(User::Instance().FlyDogPosterIndex.Get());
  if (!row) row = table.Lookup(1);
  return row && !row->RankData.empty() ? row->RankData : none;
}

// `first` and `last` are what only this event tells.
void Report(const char* event, std::pair<const char*, std::string> first,
            std::pair<const char*, std::string> last = {}) {
  const User& user = User::Instance();
  analytics::Parameters parameters{{first.first, first.second},
                                   {"event_loop", std::to_string(user.FlyDogOpenTimes)},
                                   {"piratetreasure_levelrank", std::to_string(user.FlyDogDifficultyRank)}};
  if (last.first) parameters.push_back({last.first, last.second});
  analytics::Report(event, parameters);
}

std::string RankText() { return std::to_string(User::Instance().FlyDogCurLevelRank); }

bool IsOnLadder(const FlyDogLadder& ladder, int rank, int level) {
  const int last = int(ladder.size());
  if (rank < 0 || rank > last || (rank < last && level >= ladder[size_t(rank)].totalLevel)) return false;
  return rank == 0 || level >= ladder[size_t(rank - 1)].totalLevel;
}

void TellOfChange() { EventDispatcher::Notify(event::OnFlyDogActivityEnd); }

}  // namespace

std::vector<std::string> FindFlyDogMistakes() {
  std::vector<std::string> mistakes;
  for (const auto& row : config::GameTable::PosterFlyDogTableAsset.Rows()) {
    for (const FlyDogLadder& ladder : row.RankData) {
      int height = 0, rank = 0;
      const bool isSound = std::ranges::all_of(ladder, [&](const FlyDogRankData& landing) {
        height += landing.levelCount;
        return landing.rank == ++rank && landing.levelCount > 0 && landing.totalLevel == height;
      });
      const bool hasRoom = ladder.size() <= size_t(FlyDogActivityManager::kMostLandings);
      static_assert(FlyDogActivityManager::kMostLandings <= kLastBit);
      if (!isSound || ladder.empty() || !hasRoom)
        mistakes.push_back(engine::Format("row {}: a ladder's landings are wrong, or too many", row.ID));
    }
  }
  return mistakes;
}

FlyDogActivityManager::FlyDogActivityManager()
    : BaseTimeActivityManager({.ActivityID = 18,
                               .ActivityName = "pirateTreasure",
                               .IconType = home::enIconType::enFlyDog,
                               .HotfixGroups = {"flydogactivity", "hotfix_pinata"},
                               .Page = PageOf<UICtrlFlyDog>(MAIN_FLYDOG),
                               .LastPagePop = FLYDOG_SETTLE,
                               .LevelOrder = 80}) {}

// ---------------------------------------------------------------- its run

// Other ladders may have come since the last start. A run that fits none of them goes on for its gifts alone.
void FlyDogActivityManager::OnReady() {
  const User& user = User::Instance();
  const bool isSound = IsOnLadder(CurRankDataList(), user.FlyDogCurLevelRank, user.FlyDogCurPassLevel);
  if (!isSound && GetFlyDogRemainRewardCount() == 0) return ReportHeight(), End();
  BaseTimeActivityManager::OnReady();
}

void FlyDogActivityManager::OnOpen() {
  User& user = User::Instance();
  const Poster_FlyDog& poster = Poster_FlyDog::Instance();
  user.FlyDogPosterIndex = poster.GetEventId();
  user.FlyDogPosterFirstLevel = poster.GetFirstLevel();
  user.FlyDogPosterFailPopup = poster.GetFailPopup();
  SelectDifficulty();
  user.FlyDogIsShowRedPoint = true;
  user.FlyDogOpenTimes = user.FlyDogOpenTimes + 1;
  user.FlyDogCurLevelRank = 0;
  user.FlyDogCurPassLevel = 0;
  user.FlyDogLastOpenUILevel = 0;
  user.FlyDogHighestReachLevelFromLastOpen = 0;
  user.FlyDogLastOpenUILives = MAXLIVESCOUNT;
  user.FlyDogCurRankLives = MAXLIVESCOUNT;
  user.FlyDogIsFinishAllLevel = false;
  user.FlyDogIsDownRank = false;
  user.FlyDogIsClaimThisRewardBit.Reset();
  user.FlyDogCurRankStartTimes = 0;
  user.FlyDogRewardPopTimes = 0;
  LastIconLives = MAXLIVESCOUNT;
  LastIconPercent = 0;
  IsClearProcess = m_hasRisen = false;
  TellOfChange();
}

// At each start: what happened in an earlier run of the game isn't news.
void FlyDogActivityManager::OnInitIconData() {
  m_hasRisen = false;
  LastIconLives = User::Instance().FlyDogCurRankLives;
  LastIconPercent = GetIconPercent();
}

// Harder after a ladder that was climbed, easier after one that was too much.
void FlyDogActivityManager::SelectDifficulty() {
  User& user = User::Instance();
  const int hardest = int(Ladders().size()), last = std::min(user.FlyDogDifficultyRank.Get(), hardest);
  const auto next = [&] {
    if (last < 1) return std::min(user.FlyDogPosterFirstLevel.Get(), hardest);
    if (last == hardest) return last;
    if (user.FlyDogIsFinishAllLevel) return last + 1;
    if (last == 1 || user.FlyDogCurPassLevel == 0) return last;
    const FlyDogLadder &climbed = Ladders()[size_t(last - 1)], &easier = Ladders()[size_t(last - 2)];
    const int reached = user.FlyDogCurLevelRank;
    const bool isEnough = reached > 0 && size_t(reached) <= climbed.size() && !easier.empty() &&
                          climbed[size_t(reached - 1)].totalLevel >= easier.back().totalLevel;
    return isEnough ? last : last - 1;
  };
  user.FlyDogDifficultyRank = std::max(1, next());
}

bool FlyDogActivityManager::IsPageDue() { return !User::Instance().FlyDogIsPop || AreGiftsNews(); }

// The first that ever waits, and once in a run many of them.
bool FlyDogActivityManager::AreGiftsNews() const {
  const User& user = User::Instance();
  const int gifts = GetFlyDogRemainRewardCount();
  return (gifts > 0 && !user.FlyDogFirstRewardIsPop) ||
         (gifts >= kManyGifts && user.FlyDogRewardPopTimes == 0);
}

void FlyDogActivityManager::OnPageShown() {
  User& user = User::Instance();
  const int gifts = GetFlyDogRemainRewardCount();
  user.FlyDogIsPop = true;
  if (gifts > 0) user.FlyDogFirstRewardIsPop = true;
  if (gifts >= kManyGifts) user.FlyDogRewardPopTimes = 1;
}

bool FlyDogActivityManager::IsAllWon() const {
  return User::Instance().FlyDogIsFinishAllLevel && GetFlyDogRemainRewardCount() == 0;
}

// ---------------------------------------------------------------- levels

void FlyDogActivityManager::OnLevelEnds(LevelEnd end) {
  if (!IsUnderWay() || User::Instance().FlyDogIsFinishAllLevel || CurRankDataList().empty()) return;
  if (end == LevelEnd::Won) Climb();
  if (IsLost(end)) LoseBalloon(end == LevelEnd::GameClosed);
  EventDispatcher::Notify(event::OnFlyDogActivityEnd);
}

void FlyDogActivityManager::Climb() {
  User& user = User::Instance();
  m_hasRisen = true;
  if (user.FlyDogIsDownRank) ui::AutoPopUIManager::Instance().CancelUI(MAIN_FLYDOG);  // that is made good
  const FlyDogRankData& rank = GetTargetRankCfgByLevel(user.FlyDogCurPassLevel);
  user.FlyDogCurPassLevel = user.FlyDogCurPassLevel + 1;
  user.FlyDogHighestReachLevelFromLastOpen =
      std::max(user.FlyDogHighestReachLevelFromLastOpen.Get(), user.FlyDogCurPassLevel.Get());
  if (user.FlyDogCurPassLevel < rank.totalLevel) return TellOfChange();
  user.FlyDogCurLevelRank = rank.rank;
  user.FlyDogCurRankLives = MAXLIVESCOUNT;
  user.FlyDogIsFinishAllLevel = rank.rank == int(CurRankDataList().size());
  Report("PirateTreasure_RewardReceived", {"piratetreasure_rewardrank", RankText()},
         {"piratetreasure_leve", std::to_string(user.FlyDogCurRankStartTimes)});
  user.FlyDogCurRankStartTimes = 0;
  TellOfChange();
  if (AreGiftsNews()) OpenPage();
}

void FlyDogActivityManager::LoseBalloon(bool isAtStart) {
  User& user = User::Instance();
  m_hasRisen = false;
  if (CheckIsInRankBeginPos()) return;
  user.FlyDogCurRankLives = user.FlyDogCurRankLives - 1;
  if (user.FlyDogCurRankLives > 0) return;
  user.FlyDogCurPassLevel = GetTargetRankCfgByLevel(user.FlyDogCurPassLevel).Start();
  user.FlyDogCurRankLives = MAXLIVESCOUNT;
  user.FlyDogIsDownRank = true;
  IsClearProcess = true;
  Report("PirateTreasure_Down", {"piratetreasure_rewardrank", std::to_string(user.FlyDogCurLevelRank + 1)});
  if (user.FlyDogPosterFailPopup && !isAtStart) OpenPage();
}

// ---------------------------------------------------------------- its ladder

const FlyDogLadder& FlyDogActivityManager::CurRankDataList() const {
  const auto& ladders = Ladders();
  const int difficulty = std::clamp(User::Instance().FlyDogDifficultyRank.Get(), 1, int(ladders.size()));
  return ladders[size_t(difficulty - 1)];
}

const FlyDogRankData& FlyDogActivityManager::GetTargetRankCfgByLevel(int level) const {
  static const FlyDogRankData none;
  const FlyDogLadder& ladder = CurRankDataList();
  const auto rank = std::ranges::find_if(ladder, [=](const auto& one) { return one.totalLevel > level; });
  return rank != ladder.end() ? *rank : ladder.empty() ? none : ladder.back();
}

bool FlyDogActivityManager::CheckIsInRankBeginPos() const {
  const User& user = User::Instance();
  return user.FlyDogIsFinishAllLevel ||
         user.FlyDogCurPassLevel == GetTargetRankCfgByLevel(user.FlyDogCurPassLevel).Start();
}

int FlyDogActivityManager::GetFlyDogCurLives() {
  return IsUnderWay() && !CheckIsInRankBeginPos() ? User::Instance().FlyDogCurRankLives.Get() : -1;
}

EventProgress FlyDogActivityManager::Progress() const {
  const User& user = User::Instance();
  EventProgress progress{.remainTime = RemainTime()};
  if (user.FlyDogIsFinishAllLevel) return progress;
  const FlyDogRankData& rank = GetTargetRankCfgByLevel(user.FlyDogCurPassLevel);
  progress.total = rank.levelCount;
  progress.cur = user.FlyDogCurPassLevel - rank.Start();
  progress.seen = std::clamp(user.FlyDogLastOpenUILevel - rank.Start(), 0, progress.cur);
  return progress;
}

float FlyDogActivityManager::GetIconPercent() const {
  const EventProgress progress = Progress();
  return progress.total > 0 ? float(progress.cur) / float(progress.total) : 1;
}

// A fall is shown from the highest place that it had reached, unless it has risen again since: then it comes from the
// landing below, which may have been a whole stretch.
FlyDogSeen FlyDogActivityManager::Seen() const {
  const User& user = User::Instance();
  if (!user.FlyDogIsDownRank) return {user.FlyDogLastOpenUILevel, user.FlyDogLastOpenUILives};
  const int now = user.FlyDogCurPassLevel, highest = user.FlyDogHighestReachLevelFromLastOpen;
  const bool isOnLanding = now == GetTargetRankCfgByLevel(now).Start();
  if (isOnLanding && highest > now) return {highest, user.FlyDogLastOpenUILives, true};
  return {.height = GetTargetRankCfgByLevel(now - 1).Start()};
}

void FlyDogActivityManager::OnProgressSeen() {
  User& user = User::Instance();
  user.FlyDogLastOpenUILevel = user.FlyDogCurPassLevel.Get();
  user.FlyDogHighestReachLevelFromLastOpen = user.FlyDogCurPassLevel.Get();
  user.FlyDogLastOpenUILives = user.FlyDogCurRankLives.Get();
  user.FlyDogIsDownRank = false;
  user.FlyDogIsShowRedPoint = false;
  EventDispatcher::Notify(event::OnFlyDogActivityEnd);
}

void FlyDogActivityManager::ReportPage(const char* from) const {
  Report("PirateTreasure_Page_Show", {"piratetreasure_page_from", from});
}

// ---------------------------------------------------------------- gifts

bool FlyDogActivityManager::IsClaimed(int rank) const {
  return User::Instance().FlyDogIsClaimThisRewardBit.get(rank);
}

int FlyDogActivityManager::GetFlyDogRemainRewardCount() const {
  int left = 0;
  for (int rank = 1; rank <= User::Instance().FlyDogCurLevelRank; ++rank) left += !IsClaimed(rank);
  return left;
}

int FlyDogActivityManager::LeftToDo() const {
  return int(
      std::ranges::count_if(CurRankDataList(), [this](const auto& rank) { return !IsClaimed(rank.rank); }));
}

// That of a landing which it has just reached counts once the icon has shown that.
int FlyDogActivityManager::RedPointCount() {
  const int gifts = GetFlyDogRemainRewardCount() - (m_hasRisen && CheckIsInRankBeginPos());
  return gifts > 0 ? gifts : User::Instance().FlyDogIsShowRedPoint ? kOnlyNew : 0;
}

RewardList FlyDogActivityManager::ClaimRank(int rank) {
  User& user = User::Instance();
  if (rank < 1 || rank > user.FlyDogCurLevelRank || IsClaimed(rank)) return {};
  const auto mark = [&] { user.FlyDogIsClaimThisRewardBit.Set(true, rank); };
  const RewardList given = RewardManager::Instance().SendReward(
      CurRankDataList()[size_t(rank - 1)].rewardId, core::CommonSourceAlias::FlyDogReward, {.mark = mark});
  if (given.empty()) return {};  // it can still be claimed once there is one
  MissionType::AddValue(MissionType::FlyDog, 1);
  TellOfChange();
  if (!IsAllWon()) return given;
  if (!IsSettling()) ReportHeight();
  EndOnPage();
  return given;
}

// How far this run has come; once, as it ends.
void FlyDogActivityManager::ReportHeight() const {
  Report("PirateTreasure_LevelMax", {"levelrank", std::to_string(User::Instance().FlyDogCurPassLevel)},
         {"piratetreasure_rewardrank", RankText()});
}

// Its page comes once more, and after it all that still waits there.
bool FlyDogActivityManager::OnSettle() {
  ReportHeight();
  if (GetFlyDogRemainRewardCount() == 0) return true;
  ui::AutoPopConfig page = Def.Page.Create(Def.LastPagePop);
  page.CompleteCallback = [this] { OfferAll(); };
  OpenAtEnd(std::move(page));
  return false;
}

bool FlyDogActivityManager::IsHaulReady() const {
  return State() == ActivityState::ON && User::Instance().FlyDogIsFinishAllLevel &&
         GetFlyDogRemainRewardCount() > 0;
}

void FlyDogActivityManager::CollectHaul() {
  if (!IsHaulReady()) return;
  ReportHeight();
  OfferAll();
}

// In one window, and given as that opens. The player may have taken them one by one on the page.
void FlyDogActivityManager::OfferAll() {
  if (GetFlyDogRemainRewardCount() == 0) return End();
  ui::AutoPopConfig pop =
      ui::AutoPopUIManager::CreateConfig<rewards::UICtrlCommonReward>(FLYDOG_SETTLE_REWARD);
  pop.CreateUI = [this]() -> ui::IUICtrlBase* {
    return rewards::UICtrlCommonReward::OpenUI({.RewardDataList = TakeAll(), .ContentStrId = 20922});
  };
  pop.Condition = [this] { return IsSettling() || IsHaulReady(); };
  pop.CompleteCallback = [this] { End(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

RewardList FlyDogActivityManager::TakeAll() {
  User& user = User::Instance();
  RewardList all;
  std::string ranks;  // "1|3|"
  for (const FlyDogRankData& rank : CurRankDataList()) {
    if (rank.rank > user.FlyDogCurLevelRank || IsClaimed(rank.rank)) continue;
    std::ranges::copy(RewardManager::Instance().GetRewardBundle(rank.rewardId), std::back_inserter(all));
    user.FlyDogIsClaimThisRewardBit.Set(true, rank.rank);
    ranks += std::to_string(rank.rank) + "|";
  }
  Report("PirateTreasure_Finish_Show", {"piratetreasure_rewardrank", RankText()},
         {"piratetreasure_finish_rewardrank", ranks});
  return RewardManager::Instance().SendReward(all, core::CommonSourceAlias::FlyDogFinishReward,
                                              {.delay = true});
}

// ---------------------------------------------------------------- the cloud

uint32_t FlyDogActivityManager::ClaimBits() const {
  uint32_t bits = 0;
  for (int rank = 1; rank <= kLastBit; ++rank) bits |= uint32_t(IsClaimed(rank)) << rank;
  return bits;
}

void FlyDogActivityManager::Take(const Game::Proto::ConfServerFlyDogData& record) {
  const auto& ladders = Ladders();
  if (record.difficultyrank() < 1 || record.difficultyrank() > int(ladders.size())) return;
  const int rank = record.currank(), level = record.curlevel();
  if (!IsOnLadder(ladders[size_t(record.difficultyrank() - 1)], rank, level)) return;
  User& user = User::Instance();
  user.FlyDogCurPassLevel = level;
  user.FlyDogLastOpenUILevel = level;
  user.FlyDogHighestReachLevelFromLastOpen = level;
  user.FlyDogCurLevelRank = rank;
  user.FlyDogIsFinishAllLevel = record.ispassalllevel();
  user.FlyDogDifficultyRank = record.difficultyrank();
  user.FlyDogIsClaimThisRewardBit.Copy(int(record.rewardclaimbits()));
  user.FlyDogFirstRewardIsPop = record.isfirstrewardpopped();
  user.FlyDogIsPop = record.isfirstpopup();
  const int lives = std::clamp(record.lives(), 0, MAXLIVESCOUNT);
  user.FlyDogCurRankLives = user.FlyDogLastOpenUILives = LastIconLives = lives > 0 ? lives : MAXLIVESCOUNT;
  LastIconPercent = GetIconPercent();
  EventDispatcher::Notify(event::OnFlyDogActivityEnd);
}

}  // namespace events
