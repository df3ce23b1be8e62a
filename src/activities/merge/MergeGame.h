#pragma once
// What a merging event is about, without times and pages: what won levels bring is spent on the lowest things
// of the main chain, these are merged, and the highest that was ever made is the player's progress. It opens
// the board's regions, and its last step wins the last prize. Other chains end in prizes, too; what is left
// of them as the event ends is paid by its worth.
//
// All that a call changes is on the disk together, prizes included.
#include <array>
#include <set>

#include "activities/merge/IMergePassActivity.h"
#include "activities/merge/MergeLook.h"
#include "activities/merge/MergeRecords.h"
#include "core/EventDispatcher.h"

namespace activities {

// Where an event keeps it.
struct MergeState {
  storage::StorageField<int>&loopNum, &styleId, &rewardId, &mapVxId;
  storage::StorageField<int>&curProgress, &maxProgress, &curUnlockingCloudRegion;
  storage::StorageField<int>&leftResourceItemNum, &resourceZoneLevel, &popDoubleFlag;
  storage::StorageField<int>& curGuideStep;    // the last one that needn't be explained again
  storage::StorageField<bool>& isClickedIcon;  // the player has seen its page in this run
  storage::StorageField<bool>& popRewardFlag;  // and what the last prize is
  storage::StorageList<int>& freeItems;        // wait behind the button; the last one comes first
  MergeCounters analysis;
};

// What only events with an oven and clouds keep, each in a place of its own.
struct MergeOven {
  storage::StorageField<int>&mapVxId, &curUnlockingCloudRegion, &leftResourceItemNum, &resourceZoneLevel;
};

template <class TModule>
MergeState StateOf(TModule& data, const MergeOven& oven, storage::StorageField<bool>& popRewardFlag,
                   const MergeCounters& analysis) {
  return {.loopNum = data.loopNum,
          .styleId = data.styleId,
          .rewardId = data.rewardId,
          .mapVxId = oven.mapVxId,
          .curProgress = data.curProgress,
          .maxProgress = data.maxProgress,
          .curUnlockingCloudRegion = oven.curUnlockingCloudRegion,
          .leftResourceItemNum = oven.leftResourceItemNum,
          .resourceZoneLevel = oven.resourceZoneLevel,
          .popDoubleFlag = data.popDoubleFlag,
          .curGuideStep = data.curGuideStep,
          .isClickedIcon = data.isClickedIcon,
          .popRewardFlag = popRewardFlag,
          .freeItems = data.freeItems,
          .analysis = analysis};
}

// Several at a time, as one of a higher level. An event that has no eightfold leaves that out of reach.
struct MergePopDoubleConfig {
  static constexpr int kNever = 2147483647;
  bool Switch = false;
  int Open_x2_num = kNever, Open_x4_num = kNever, Open_x8_num = kNever;        // that the player must have
  int Open_X2_level = kNever, Open_X4_level = kNever, Open_X8_level = kNever;  // items that he has made
  FIELDS(Switch, Open_x2_num, Open_x4_num, Open_x8_num, Open_X2_level, Open_X4_level, Open_X8_level)
};

struct MergeDef {
  const char* Sprites = "";               // begins their names, where events share a way to build them
  const char* FromWay = "";               // of its rewards, in reports
  const char* ReportName = "";            // begins its reports: "MergeFarm"
  const char* TestName = "";              // and what experiments hear of it; empty: nothing
  const char* ClaimName = "reward_from";  // in reports: what a prize was paid for
  const char* MarkIcon = "ui_merge3activity_key";  // of the steps that bring something
  // Looks of a PrizeBox that are most like the boxes on its board.
  std::array<const char*, 3> Boxes = {"gift_yellow", "gift_blue", "gift_red"};
  std::vector<int> Music = {};    // for its themes, from the first on
  const char* Basket = "";        // its picture; "…_empty" is the one with nothing in it
  int MaxProgress = 13;           // the last step of the main chain
  int HappyFrom = 8;              // the step from which its host smiles
  int TopCoin = 0, TopBoost = 0;  // whose prizes are given for what is left of their chains
  std::vector<int> UnlockLevels = {5, 6, 7, 8, 9, 10, 11, 12};  // each opens the next region
  int MissionType = 0;                                          // counts its progress; 0: none does
  int FirstGuides = 5, OneTimeGuides = 7;  // steps shown one after the other, and the last that is shown once
};

class MergeGame : public MergeBoard, public IMergePassActivity {
 public:
  static constexpr int COIN_BOOST_MAX_ITEM_LEVEL = 5, MAX_ZONE_LEVEL = 4;
  static constexpr int kLeaveText = 22717;  // what won levels have brought is lost with the event
  explicit MergeGame(MergeDef def) : Merging(std::move(def)) {}
  const MergeDef Merging;
  MergeGame& Game() final { return *this; }
  virtual MergeState Stored() const = 0;

  // --- what won levels bring, and its source: an oven, a field ---
  virtual void AddResourceItemNum(int count);
  virtual int GetResourceItemNum() const { return Stored().leftResourceItemNum; }
  int GetResourceZoneLevel() const { return Stored().resourceZoneLevel; }
  // An item that makes it greater is used first. Nothing when the board is full, or too few are left.
  virtual MergeSteps TapSource();
  virtual bool CanPay() const { return GetResourceItemNum() >= GetPopDoubleOutput().cost; }
  virtual bool HasBasket() const { return false; }  // its source holds all that waits

  // --- several at a time ---
  virtual MergePopDoubleConfig PopDoubleConfig() const = 0;
  struct PopDoubleOutput {
    int level = 1, cost = 1;
  };
  PopDoubleOutput GetPopDoubleOutput() const;
  int GetEffectivePopDoubleFlag() const;  // the player's choice, or less while he hasn't enough
  bool CanOpen(int times) const;          // 2, 4 or 8
  virtual int GetLowestItemNum() const { return GetResourceItemNum(); }  // that can be used so
  int SwitchPopDouble();        // to the next one that is open; the new choice, 0 when there is none
  bool IsPopDoubleNew() const;  // open for the first time: then SetPopDoubleFlag(1)
  void SetPopDoubleFlag(int flag);

  // --- what waits behind the button ---
  int GetFreeNum() const { return Stored().freeItems.Count(); }
  int GetFreeItem() const;     // the next one; 0: none
  MergeSteps PlaceFreeItem();  // nothing when the board is full
  void AddMergePassItem(int itemId, int count) override;

  // --- progress ---
  int GetCurProgress() const { return Stored().curProgress; }
  int GetMaxProgress() const { return Stored().maxProgress; }
  bool IsAllFinished() const override;
  int RegionOpenedBy(int progress) const;                                     // from 1 on; 0: none
  virtual bool IsMarked(int step) const { return RegionOpenedBy(step) > 0; }  // it opens something
  int GetPassRowsLeft();  // that merging what is there would still fill
  bool IsMergeItemUnlocked(int itemId) const override;
  int GetPassItemLevel(int itemId, bool& isMainItem) const override;
  virtual std::string GetItemIcon(int itemId) const = 0;  // a sprite; empty when there is no such item
  std::string GetPassItemIcon(int itemId) const final { return GetItemIcon(itemId); }
  virtual const MergeItem* MainItemOf(int level) const = 0;
  virtual int StepOpening(int region) const;                          // 0: none does
  virtual int GetCurMapMaxLevel() const { return GetMaxProgress(); }  // further steps are behind a door
  virtual int PrizeOf(int /*step*/) const { return 0; }  // a bundle; 0: none, or the last one of all

  virtual int WhyItMustWait(const MergeItem& /*touched*/) const { return 0; }  // a text; 0: it needn't

  // --- sprites for its page ---
  virtual std::string GetMaskIcon(int layers) const = 0;
  virtual std::string GetTiledIcon(bool isOdd) const = 0;
  virtual std::string GetSourceIcon() const = 0;  // of what won levels bring

  virtual void LeavePage() = 0;                 // the player has seen all: a finished event ends
  int GetLookId(rewards::ItemType type) const;  // the frame or name style that the last prize holds; 0: none
  int GetThemeId() const { return std::max(Stored().styleId.Get(), 1); }
  std::string InLook(const std::string& first) const { return MergeLook::SpriteOf(first, GetThemeId()); }

  // --- what its page explains: steps of a guide ---
  static constexpr int kIconGuide = 1;  // the way there
  bool NeedGuide(int step) const;
  void OnFinishGuide(int step);
  bool IsFinishedNewGuide() const { return Stored().curGuideStep >= Merging.FirstGuides; }

  int CurRegion() const final { return Stored().curUnlockingCloudRegion; }
  void Report(const char* what, std::vector<std::pair<std::string, std::string>> first = {}) const;
  void TellTests(const char* what) const;  // the experiments
  virtual void OnIconShown() {}            // home shows the way to it
  std::function<void()> WhenPageIsIdle;    // the page does it once nothing moves there: it shows the pass
  bool IsPageOpen = false;

 protected:
  // --- what an event adds ---
  virtual void Reset() = 0;                         // all that is of one run
  virtual int FirstItems() const { return 1; }      // that a run begins with
  virtual std::vector<int> OutputOfSource() const;  // of one tap
  // As the region before this one has opened.
  virtual int RowsToMove(int region) const { return region >= 6 && region <= 9 ? 2 : 0; }
  virtual MergeBlockType WorthOf(const MergeItem& item) const { return item.Kind(); };  // see PayWhatIsLeft
  virtual void AddRemainRewards(rewards::RewardList& /*rewards*/) {}
  // Of what waits: the highest comes first.
  virtual std::pair<int, int> RankOf(int /*itemId*/) const { return {}; }
  virtual rewards::RewardList GivePrizeOf(int /*step*/) { return {}; }  // as the main chain has come there

  virtual bool IsRunningNow() const = 0;                      // its time hasn't ended
  virtual int EventLevel() const { return CurRegion() - 1; }  // in reports

  // Two boards take turns where no setting asks for one; a player's first run has the first.
  int UsualBoard() const { return (Stored().analysis.totalJoinNum + 1) % 2 + 1; }
  int UsualNextBoard() const { return Stored().analysis.totalJoinNum % 2 + 1; }

  void Begin(int loop, int theme, int reward, int map);  // a run
  rewards::RewardList PayWhatIsLeft();  // and the board is empty: nothing is there to be taken again

  int LastLevel(MergeBlockType kind) const override;
  void Keep(int itemId) final;
  void OnBorn(const MergeItem& item, MergeBlockBornType how) override;
  void OnMerged(const MergeItem& made, int cell) final;
  bool CanTake(const MergeItem& item) const override;
  rewards::RewardList Take(const MergeItem& item, int cell) override;
  void OnBubbleMoved(int from, int to) final;
  void OnBubbleGone(int cell) final;

 private:
  void AddCurProgress(int count);
  rewards::RewardList ClaimFinalReward();
  std::vector<int> GetAllRemainRewardID() const;
  std::set<int> WhatMergingMakes() const;
};

namespace event {
// Of the merging event that runs: what its source takes, and what waits.
inline constexpr core::Event<> OnMergeResourceItemChanged{"OnMergeResourceItemChanged"};
}  // namespace event

}  // namespace activities
