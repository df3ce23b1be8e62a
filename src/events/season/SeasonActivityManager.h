#pragma once
// The season: each won level brings points, these raise the player from level to level, and each level has a prize for
// everybody and a golden one for holders of the ticket. Past the last level the points fill a bank with coins, which
// the ticket opens at the end; then also comes all that was earned and not claimed. A new season begins with the first
// level that is won after that.
#include "activities/CollectingEvent.h"
#include "events/season/SeasonTables.h"
#include "level/windows/end/SaveDialogTable.h"
#include "player/User.h"
#include "shop/offers/OfferPage.h"

namespace events {

using activities::LevelEnd;

enum class SeasonTrack { Free, Golden };

class SeasonActivityManager : public CollectingEvent<shop::OfferOf<SeasonActivityManager, SeasonData>> {
 public:
  SeasonActivityManager();
  std::string GetEventTimeIds() const override { return Poster_Season::GetEventTimeIds(); }
  std::string BuffIcon() const override { return ThemeSprite("ui_icon_collect_item_season_"); }
  int RedPointCount() override { return GetRemainRewardCount(); }
  void OnLevelEnds(LevelEnd end) override;

  // --- its looks ---
  static constexpr int FIRST_THEME = 1;  // the only one in which the ticket offers itself
  const SeasonThemeData& Theme() const;
  std::string ThemeSprite(std::string_view prefix) const;

  // --- its levels ---
  int MaxRewardLevel() const;
  int CurrentLevel() const;  // reached, from 0 on
  // Points from the level before; past the last one, what fills the bank once more. 0: there is no such level.
  int GetLevelIntegralCount(int level) const;
  int GetTotalIntegral() const;
  float BarsFilled() const;  // 3.4: four tenths of the way to the fourth level; a bar for each saving, too
  int GetCurLevelSeasonPoint() const {
    return IsValidForBuff() && !IsSettling() ? WithBuffs(1) : 0;
  }  // by a win

  // --- its prizes ---
  const SeasonRewardData& PrizesOf(int level) const;
  int BundleOf(int level, SeasonTrack track) const;  // 0: none
  bool IsClaimed(int level, SeasonTrack track) const;
  bool IsClaimable(int level, SeasonTrack track) const;
  int GetRemainRewardCount() const { return GetRemainRewardCount(CurrentLevel()); }
  int GetRemainRewardCount(int upToLevel) const;
  rewards::RewardList Claim(int level, SeasonTrack track);  // none when it can't be had
  rewards::RewardList ClaimAll();
  rewards::RewardList GoldenRewards() const;  // of all levels together

  // --- its bank ---
  bool IsPlayingBonusBank() const { return CurrentLevel() >= MaxRewardLevel(); }
  bool IsBonusBankFull() const;
  int BonusBankCoinLimit() const;

  // --- its passes: the golden ticket, and a royal one that brings more: SeasonActivityManager_Passes.cpp ---
  // The royal one is sold in this season; a remote setting turns it on. The first answer is kept for the whole season.
  bool IsSvipOn() const;
  bool IsTicketOffered();                                                                 // one of them
  static bool HasTicket() { return player::User::Instance().SeasonActivityGoldenState; }  // or the royal one
  static bool HasSvip() { return player::User::Instance().SeasonActivitySvipState; }
  static int SvipInitialPoints();
  static int SvipAvatarFrameId();
  std::vector<int> ShopIds() const override;
  int MainWare() const;  // where there is room for one; 0: none is sold
  std::string Run() const override;
  void OnBought(const shop::Purchase& purchase) override;
  void ShowPurchase();
  Reports ReportNames() const override;
  void ReportShown(const std::string& from) const override;
  void OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) const override;
  void OnNotBought(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from,
                   shop::PurchaseFailureReason reason) const override;
  bool CheckSeasonRewardPopupWindow();  // the ticket may offer itself
  void OpenSeasonRewardPopupUI();
  void OnPageOpened();
  void OnPrizeTaken(int level);  // the royal one may follow, once on each visit to the page

  // --- what a level would lose ---
  std::optional<level::LevelStake> AtStake(bool isOfBox) const;

  void Report(const char* event, std::vector<std::pair<std::string, std::string>> more = {}) const;

 private:
  void OnOpen() override;
  void OnReady() override;
  void OnClose() override;
  bool OnSettle() override;
  bool ExtraOpenCondition() override;
  std::optional<EventPrize> DuePrize() override;
  void OnCollected(int points) override;
  void Advance();
  void SaveCoins();
  std::string UnclaimedLevels() const;
  void Mark(int level, SeasonTrack track);
  rewards::RewardList Unclaimed(bool isToMark);
  void GrantTicket();
  void GrantSvip(bool isUpgrade);
  void TellOthers(bool isSvip) const;
  std::optional<int> PopupDue(int level) const;  // a player::SeasonRewardPops
  void CountPopup(int level);
  bool m_isEndTold = false;
  bool m_isTicketNew = false;    // bought, and not shown yet
  bool m_isTicketShown = false;  // after a prize, on this visit
};

std::vector<std::string> FindSeasonMistakes();  // in its tables

}  // namespace events
