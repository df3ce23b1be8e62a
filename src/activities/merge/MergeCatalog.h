#pragma once
// The book of a merging event: all that can be made, chain by chain. What was made for the first time has a prize there,
// and the full book may have one more.
//
//   class UICtrlMerge5Catalog : public MergeCatalogOf<UICtrlMerge5Catalog, Merge5ActivityManager> {};
//
// Its template holds a list for each chain.
#include "activities/merge/MergeGame.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"
#include "ui/core/UIList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

class MergeCatalog {
 public:
  virtual ~MergeCatalog() = default;
  virtual std::vector<std::vector<int>> CatalogItems() const = 0;  // a list for each chain
  bool IsItemWaitReward(int itemId) const { return Finds().unlockItemsWaitReward.Contains(itemId); }
  virtual rewards::RewardList TryClaimCatalogReward(int itemId) = 0;  // nothing when there is none
  virtual int GetCatalogFinishRewardId() const { return 0; }          // a bundle; 0: the full book has none
  virtual rewards::RewardList TryClaimCatalogFinalReward() { return {}; }  // parked, for a window of its own
  virtual bool IsCatalogFinishRewardClaimable() const { return false; }
  int GetCatalogTotalCount() const;
  int GetCatalogUnlockedCount() const { return Finds().unlockItems.Count(); }
  int GetCatalogRedDotCount() const {
    return Finds().unlockItemsWaitReward.Count() + IsCatalogFinishRewardClaimable();
  }

 protected:
  virtual MergeFinds Finds() const = 0;
};

namespace event {
inline constexpr core::Event<> OnMergeCatalogChanged{
    "OnMergeCatalogChanged"};  // there is more, or less to be taken
}

class MergeCatalogCell : public ui::UIItemBase {
 public:
  void Show(MergeGame& game, MergeCatalog& book, int itemId);
  IMAGES(icon);  // a dark shape until it is made
  NODES(rewardObj);
  BUTTONS(claimBtn);

 private:
  void OnCreated() override;
  void OnClaimBtn();
  MergeGame* m_game = nullptr;
  MergeCatalog* m_book = nullptr;
  int m_item = 0;
};

struct UIViewMergeCatalog : ui::UIViewBase {
  CLOSE_BUTTONS(closeBtn, BackBgBtn);
  LIST_OF(ui::UIList, Families);  // one for each chain
  PARTS(ui::ProgressBar, progressBar);
  TEXTS(progressText);
  PARTS(rewards::GUIRewardsDisplay, finishReward);
};

class MergeCatalogWindow : public ui::IUICtrlBase {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;

 protected:
  virtual MergeGame& Game() const = 0;
  virtual MergeCatalog& Book() const = 0;

 private:
  void Refresh();
  UIViewMergeCatalog& Parts() const { return static_cast<UIViewMergeCatalog&>(*View()); }
};

template <class TCtrl, class TManager>
class MergeCatalogOf : public ui::UICtrlBase<TCtrl, UIViewMergeCatalog, MergeCatalogWindow> {
  MergeGame& Game() const final { return TManager::Instance(); }
  MergeCatalog& Book() const final { return TManager::Instance(); }
};

}  // namespace activities
