#pragma once
// What the player sees of the ascent: the league on the page with the boards, a part of it after a won level, and at the
// end the podium and how the tiers move.
#include "activities/EventWindow.h"
#include "activities/ranks/RankedPlayers.h"
#include "events/ascent/SorvaneAscentActivityManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "rewards/ui/PrizeBox.h"
#include "social/PlayerRow.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"

namespace events {

// ---------------------------------------------------------------- the list

struct SorvaneAscentLines {
  const std::vector<SorvaneAscentRankInfo>* all = nullptr;  // of the page that the cell is on
};
struct UIViewSorvaneAscentPlayerCell : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  PARTS(rewards::PrizeBox, Prize);
};
class UICtrlSorvaneAscentPlayerCell
    : public ui::UICtrlBase<UICtrlSorvaneAscentPlayerCell, UIViewSorvaneAscentPlayerCell,
                            ui::Shows<SorvaneAscentLines, ui::GUIInfiniteScrollViewItemBase<>>>,
      public ui::IGUIRankAnimItem {
 public:
  float Play(std::string_view clip) { return PlayRootAnimation(clip); }
  void RefreshWithOldIndex(int oldIndex) override;

 private:
  const RankedPlayer* PlayerAt(int index) const;  // null: there is nobody
  void OnRefresh() override;
  void OnDestroy() override { Destroy(); }
  void OnEnd() override { uiview->Row->Recycle(); }
  bool TakesTaps() const override { return true; }
};

struct UIViewSorvaneAscentLine : ui::UIViewBase {};
template <class Self>
class SorvaneAscentBaseLine
    : public ui::UICtrlBase<Self, UIViewSorvaneAscentLine, ui::GUIInfiniteScrollViewItemBase<>> {
  void OnDestroy() override { this->Destroy(); }
};
class UICtrlSorvaneAscentUpLine : public SorvaneAscentBaseLine<UICtrlSorvaneAscentUpLine> {};
class UICtrlSorvaneAscentDownLine : public SorvaneAscentBaseLine<UICtrlSorvaneAscentDownLine> {};

struct UISorvaneAscentTier : ui::PartGroup {
  IMAGES(Badge_img);
  TEXTS(Name_txt);
};

struct UIViewTabLeaderBoard_SorvaneAscent : ui::UIViewBase {
  NODES(ClockRootTransform);
  BUTTONS(InfoBtn);
  LIST_OF(UISorvaneAscentTier, Tiers, 6);
  PARTS(ui::GUIInfiniteScrollView, List);
};
class UICtrlTabLeaderBoard_SorvaneAscent
    : public ui::UICtrlBase<UICtrlTabLeaderBoard_SorvaneAscent, UIViewTabLeaderBoard_SorvaneAscent,
                            ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override { return false; }
  void Refresh();
  void ShowTiers();
  void ShowLines(int seenRank);
  int IndexOfRank(int rank) const;  // -1: nobody has it
  std::vector<SorvaneAscentRankInfo> m_lines;
  bool m_isBuilt = false;
};

class UICtrlSorvaneAscentInstruction : public EventRulesOf<UICtrlSorvaneAscentInstruction> {};

// ---------------------------------------------------------------- after a won level, and at the end

class UICtrlBuffBannerSorvaneAscent : public ui::UICtrlBase<UICtrlBuffBannerSorvaneAscent, UIViewRankBanner,
                                                            home::UICtrlBuffBannerActivityBase> {
  void OnShow() override;
};

class UICtrlSorvaneAscentSettle : public ui::UICtrlBase<UICtrlSorvaneAscentSettle, UIViewRankPodium> {
  void OnShow() override;
};

struct UIViewSorvaneAscentSettleTierChange : ui::UIViewBase {
  CLOSE_BUTTONS(SkipBtn, BlackBackBtn);
  NODES(Way);  // the cards of all tiers, side by side
  LIST_OF(UISorvaneAscentTier, Tiers, 6);
  TEXTS(DesText);
};
class UICtrlSorvaneAscentSettleTierChange
    : public ui::UICtrlBase<UICtrlSorvaneAscentSettleTierChange, UIViewSorvaneAscentSettleTierChange,
                            ui::Shows<SorvaneAscentResult>> {
  void OnShow() override;
};

}  // namespace events
