/*
 * Decides when the gift for a super hard level comes up, and notes for which levels it was shown,
 * passed over or bought. It can come at the level button, after a level that was won, or after a
 * failed try with more moves. TryPopGift checks the switch, the moment and the level, IsDue checks
 * the limits, and PopGift writes the records and opens the page. The records in HardLevelGiftData
 * are shared by all three ways, so a pop from one counts against the others.
 */
#include "events/hardlevelgift/HardLevelGiftManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "config/posters/PosterBase.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using config::GameTable::HardLevelGiftTableAsset;
using player::User;
using ui::AutoPopUIManager;
using enum HardLevelGiftManager::OpenType;
using enum ui::UIPopDefinitionEnum;

namespace {

struct HardLevelGiftVxConfigData {
  int open_level = 300;
  int max_pop_per_level = 2;         // when the player comes home; before a level once
  int unlimited_item_threshold = 2;  // so many kinds of boosters without end are enough
  int pop_up_rate = 0;               // super hard levels without it, after each with it
  int open_time = 0;                 // 1: it comes after the level before, and not before the hard one
  FIELDS(open_level, max_pop_per_level, unlimited_item_threshold, pop_up_rate, open_time)
};

struct Poster_HardLevelGift : config::PosterOf<Poster_HardLevelGift> {
  Poster_HardLevelGift() : PosterOf("poster-9xps72no2") {}
  bool IsOpen() const { return GetBoolValue("superhard_level_offer_switch", false); }
  // RemoteTopics/offers.json: from level 60 on, were it open.
  HardLevelGiftVxConfigData GetHardLevelGiftConfig() const {
    auto config = GetJsonValue("open_policy", HardLevelGiftVxConfigData());
    // The rate may be set by itself and otherwise stays as open_policy has it. The open_time below
    // falls back to 0 instead, so a value for it within open_policy has no effect.
    config.pop_up_rate = GetIntValue("pop_up_rate", config.pop_up_rate);
    config.open_time = GetIntValue("open_time", 0);
    return config;
  }
};

HardLevelGiftData& Data() { return HardLevelGiftData::Instance(); }

HardLevelGiftVxConfigData VxConfig() { return Poster_HardLevelGift::Instance().GetHardLevelGiftConfig(); }

bool IsPassedPop() { return VxConfig().open_time == 1; }

int GetTargetLevel() {
  return level::IsInfiniteLevel() ? level::InfiniteRankLevel() : User::Instance().MaxLevel.Get();
}

// Before the level its own difficulty counts; after the one before, its number.
bool IsSuperHardLevel(int level) {
  constexpr int kInfiniteStep = 10, kFirst = 59;
  // Levels 10, 20 and 30 count here, whatever open_time is. The lower bound keeps out 0, which
  // also divides by 10.
  if (level::IsInfiniteLevel()) return level >= 1 && level % kInfiniteStep == 0;
  // So 59, 69 and 79 count, but 49 is too early.
  if (IsPassedPop()) return level >= kFirst && level % 10 == 9;
  return level::KindOf(level) == level::LevelKind::SuperHard;
}

bool HasBoostersWithoutEnd() {
  using enum rewards::ItemType;
  const auto isWithoutEnd = [](rewards::ItemType type) {
    return rewards::BackpackManager::Instance().GetBoosterUnlimitedTime(type) > 0;
  };
  const auto types = {SameColor, Area, DetectiveAndLine};
  // With a threshold of 2, time left on two of the three kinds is enough, and the gift stays away.
  // A threshold of 0 would keep it away from everyone.
  return std::ranges::count_if(types, isWithoutEnd) >= VxConfig().unlimited_item_threshold;
}

// With a rate of 2 and the last pop at 69, levels 79 and 89 are passed over and TryPopGift notes
// them; at 99 the count is 2 and the gift may come. A level that was noted stays without it, even
// once the count is high enough. There is no wait before the first pop, on the level of the last
// one, or with a rate below 1.
bool CheckPopFrequency(int level) {
  const int last = Data().LastPopLevel, rate = VxConfig().pop_up_rate;
  if (last < 1 || last == level || rate < 1) return true;
  const auto& passedOver = Data().SkipedSuperHardLevels;
  return !passedOver.Contains(level) && passedOver.Count() >= rate;
}

}  // namespace

HardLevelGiftManager::HardLevelGiftManager() {
  const auto onNewDay = engine::On<&HardLevelGiftManager::OnNewDay>(this);
  core::EventDispatcher::AddListener(player::event::OnNewDay, onNewDay);
  core::EventDispatcher::AddListener(player::event::OnNewDayIngame, onNewDay);
  core::EventDispatcher::AddListener(level::event::OnGettedAddFiveRevard,
                                     engine::On<&HardLevelGiftManager::OnMoreMoves>(this));
}

bool HardLevelGiftManager::IsOpen() {
  // MaxLevel counts here even during infinite levels, unlike in GetTargetLevel.
  return Poster_HardLevelGift::Instance().IsOpen() && User::Instance().MaxLevel >= VxConfig().open_level;
}

void HardLevelGiftManager::OnNewDay() {
  // Forgetting the pops of the current level lets the gift come again on a new day. With open_time
  // 1 the count stays.
  if (VxConfig().open_time == 0) Data().PopRecordMap.Remove(User::Instance().MaxLevel);
}

// ---------------------------------------------------------------- when it comes

void HardLevelGiftManager::OnLevelEnds(LevelEnd end) {
  if (end == LevelEnd::Won) {
    // This must come before TryPopGift: PopGift gives up while a pop of this kind is still there.
    AutoPopUIManager::Instance().CancelUI(HARD_LEVEL_GIFT);  // that of a try before
    TryPopGift(Level8PassedBackHome);
  } else if (m_hadMoreMoves && (end == LevelEnd::Failed || end == LevelEnd::GivenUp)) {
    TryPopGift(AddFiveFailedBackHome);
  }
}

bool HardLevelGiftManager::IsDue(OpenType openType) const {
  const int level = GetTargetLevel();
  // The count is the same for every way. With two pops allowed, one after a failed try uses up the
  // single one of the level button, while another failed try may still bring the second.
  const int most = openType == ClickLevelBtn ? 1 : VxConfig().max_pop_per_level;
  return !Data().PurchasedLevelMap.ContainsKey(level) && Data().PopRecordMap.Get(level) < most &&
         !HasBoostersWithoutEnd() && CheckPopFrequency(level);
}

// True means that the page has been handed over and gets the callback. On false the callback is
// dropped without being called, so the caller has to go on by itself.
bool HardLevelGiftManager::TryPopGift(OpenType openType, std::function<void()> then) {
  // After a failed try with more moves it is always time. Otherwise open_time 1 allows only the
  // moment after a won level, and any other value only the level button.
  const bool isItsTime =
      openType == AddFiveFailedBackHome || (openType == Level8PassedBackHome) == IsPassedPop();
  const int level = GetTargetLevel();
  if (!IsOpen() || !isItsTime || !IsSuperHardLevel(level)) return false;
  if (IsDue(openType)) return PopGift(openType, std::move(then));
  auto& passedOver = Data().SkipedSuperHardLevels;
  // A level is noted whatever kept the gift away, be it boosters, the limit or the rate, but only
  // once. The level of the last pop had its gift and isn't noted.
  if (level != Data().LastPopLevel && !passedOver.Contains(level)) passedOver.Add(level);
  return false;
}

bool HardLevelGiftManager::PopGift(OpenType openType, std::function<void()> then) {
  const int order = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::HardLevelGift);
  // The rank has to be set before ShopIds is called, which looks up the row by it. An order below
  // 1 becomes rank 1.
  m_rank = std::max(1, order);
  const std::vector<int> ids = ShopIds();
  if (ids.empty() || !shop::ShopManager::Instance().LookUpById(ids[0])) return false;
  // All the refusals stand before the records are written, so a gift that isn't shown uses up no
  // pop.
  if (AutoPopUIManager::Instance().HasPop(HARD_LEVEL_GIFT)) return false;
  m_openType = openType;
  const int level = GetTargetLevel();
  // Run gives this level out as the name of the offer, so it must be set before the page opens.
  Data().LastPopLevel = level;
  Data().PopRecordMap.Set(level, Data().PopRecordMap.Get(level) + 1);
  // The wait for the next gift starts from zero.
  Data().SkipedSuperHardLevels.Clear();
  auto page = AutoPopUIManager::CreateConfig<UICtrlHardLevelGift>(HARD_LEVEL_GIFT);
  page.IsClickPoped = openType == ClickLevelBtn;
  page.CompleteCallback = std::move(then);
  AutoPopUIManager::Instance().OpenUI(std::move(page));
  return true;
}

std::string HardLevelGiftManager::PageFrom() const {
  return m_openType == ClickLevelBtn           ? "click_level_btn"
         : m_openType == AddFiveFailedBackHome ? "add_five_failed"
                                               : "";
}

void HardLevelGiftManager::ReportShown(const std::string& from) const {
  analytics::Report(ReportNames().shown, {{"open_level", Run()}, {"page_from", from}});
}

// ---------------------------------------------------------------- it is bought

std::vector<int> HardLevelGiftManager::ShopIds() const {
  const auto& rows = HardLevelGiftTableAsset.Rows();
  const auto row = std::ranges::find(rows, m_rank, &HardLevelGiftTableData::rank);
  // No row of this rank gives an empty list, which PopGift takes as nothing to offer.
  return row == rows.end() ? std::vector<int>() : std::vector{row->shopid};
}

std::string HardLevelGiftManager::Run() const { return std::to_string(Data().LastPopLevel); }

void HardLevelGiftManager::OnBought(const shop::Purchase& purchase) {
  // The level is read from the purchase and not from LastPopLevel, which may have moved on by
  // then. An offer of "69" marks level 69, and IsDue then refuses that level for good.
  Data().PurchasedLevelMap.Set(std::atoi(purchase.offer.c_str()), 1);
}

}  // namespace events
