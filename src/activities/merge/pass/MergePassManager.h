#pragma once
// A pass runs beside each merging event: things to be made there, each with a prize for all and a second one for
// whoever has bought the paid side. It belongs to one run of one event. What was earned and not taken is given once
// that is over, or at the latest as the next pass begins.
#include <set>

#include "activities/merge/IMergePassActivity.h"
#include "activities/merge/pass/MergePassData.h"
#include "core/EventDispatcher.h"
#include "rewards/RewardData.h"
#include "shop/purchase/PurchaseKinds.h"

namespace activities {

class MergePassManager : public core::SingletonBase<MergePassManager> {
 public:
  enum class OpenType { Click, Guide, AutoPop, Finish };

  bool IsOpen() const;               // there are tasks, and their event runs
  IMergePassActivity* Host() const;  // their event; null when it is over
  static bool IsVip() { return Data().isVip; }
  double LogicRemainTime() const;  // seconds; -1: there is no time left, or no pass
  static int GetGreenNoticeNum();  // prizes that can be taken
  static int GetLastFinishTaskIndex();
  static void MarkAllTaskItemShown();
  void AddMergePassItem(int itemId, int count) const;  // a prize for the event's board

  // --- a task's prizes ---
  enum Side { Free, Paid };
  static bool IsClaimed(const MergePassTaskItem& task, Side side);
  static bool CanClaim(const MergePassTaskItem& task, Side side);
  static int RewardIdOf(const MergePassTaskItem& task, Side side);
  rewards::RewardList Claim(MergePassTaskItem& task, Side side, bool isParked = false) const;

  // --- the paid side ---
  static shop::Ware GetStoreWaresInfo();  // null: it isn't sold
  bool IsSold() const;                    // once its event is over, only while something was earned there
  void Purchase(OpenType opened, int popLevel, int standingSeconds);
  static std::string Run();  // "63:4", as the store keeps it with the payment
  void OnBought(const shop::Purchase& purchase) const;
  void OnNotBought(shop::PurchaseFailureReason reason) const;

  void Report(const char* name, std::vector<std::pair<std::string, std::string>> first = {}) const;
  static std::string GetPageFromStr(OpenType type, int popLevel);

  // --- what the events tell ---
  void OnActivityOpened(IMergePassActivity& activity) { TryInitMergePassData(activity); }
  void OnAllDataReady(IMergePassActivity& activity);
  void OnActivitySettle(IMergePassActivity& activity);
  void OnActivityClosed(IMergePassActivity& activity);
  void OnMergeItemUnlock(IMergePassActivity& activity, int itemId);
  void OnMergeFinalRewardClaimed(IMergePassActivity& activity);
  int PassRemainRewardNum(IMergePassActivity& activity);
  int CountRowsFilledBy(IMergePassActivity& activity, const std::set<int>& items) const;  // as they are made

 private:
  static MergePassData& Data() { return MergePassData::Instance(); }
  static bool IsOf(IMergePassActivity& activity);  // this very run
  void TryInitMergePassData(IMergePassActivity& activity);
  static int GetSuggestVipLevel(int activityId, int groupId);
  void TryPopUI(OpenType type, int popLevel) const;
  void SettleOver() const;
  bool GiveWhatWasEarned() const;
  static bool IsPaidSideEarned();

  OpenType m_boughtOn{};  // how the page had come on which the player buys
  int m_boughtOnLevel = 0;
};

namespace event {
inline constexpr core::Event<> MergePassNoticeChanged{
    "MergePassNoticeChanged"};  // there is more or less to be taken
}  // namespace event

}  // namespace activities
