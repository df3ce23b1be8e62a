#pragma once
// What the player sees of the ascent: the league on the page with the boards, a part of it after a won level, and at the
// end the podium and how the tiers move.
#include "activities/EventWindow.h"
#include "activities/ranks/RankBanner.h"
#include "events/ascent/SorvaneAscentActivityManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "rewards/ui/PrizeBox.h"
#include "social/PlayerRow.h"
#include "ui/widgets/lists/RankedList.h"

namespace events {

// ---------------------------------------------------------------- the list

struct SorvaneAscentLines {
  const std::vector<SorvaneAscentRankInfo>* all = nullptr;  // of the page that the cell is on
  std::function<void()> onOwnTapped = {};                   // of the player's own row
};
struct UIViewSorvaneAscentPlayerCell : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  PARTS(rewards::PrizeBox, Prize);
  BUTTONS(SelfBtn);
};
class UICtrlSorvaneAscentPlayerCell
    : public ui::UICtrlBase<UICtrlSorvaneAscentPlayerCell, UIViewSorvaneAscentPlayerCell,
                            ui::Shows<SorvaneAscentLines, ui::RankedRow>> {
 public:
  void RefreshWithOldIndex(int oldIndex) override;

 private:
  void RegisterEvent() override;
  const RankedPlayer* PlayerAt(int index) const;  // null: there is nobody
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
};

// Its ground reaches behind all who are on its side.
struct UIViewSorvaneAscentLine : ui::UIViewBase {
  PARTS(engine::RectTransform, Zone);
};
template <class Self>
class SorvaneAscentBaseLine
    : public ui::UICtrlBase<Self, UIViewSorvaneAscentLine,
                            ui::Shows<SorvaneAscentLines, ui::GUIInfiniteScrollViewItemBase<>>> {
  void OnRefresh() override {
    constexpr float kRow = 148;  // with what is between them
    int players = 0;
    for (int at = this->Index + Self::kSide; IsPlayer(at); at += Self::kSide) ++players;
    this->uiview->GetNode().SetSiblingIndex(0);
    this->uiview->Zone->SetSize({this->uiview->Zone->Size().x, kRow * float(players) + kMargin});
  }
  bool IsPlayer(int index) const {
    const auto& all = *this->m_data.all;
    return index >= 0 && index < int(all.size()) &&
           all[size_t(index)].cellType == SorvaneAscentRankCellType::RankCell;
  }
  static constexpr float kMargin = 60;
};
class UICtrlSorvaneAscentUpLine : public SorvaneAscentBaseLine<UICtrlSorvaneAscentUpLine> {
 public:
  static constexpr int kSide = -1;
};
class UICtrlSorvaneAscentDownLine : public SorvaneAscentBaseLine<UICtrlSorvaneAscentDownLine> {
 public:
  static constexpr int kSide = 1;
};

struct UISorvaneAscentTier : ui::PartGroup {
  IMAGES(Badge_img);
  TEXTS(Name_txt);
};

struct UIViewTabLeaderBoard_SorvaneAscent : ui::UIViewBase {
  NODES(ClockRootTransform);
  BUTTONS(InfoBtn);
  LIST_OF(UISorvaneAscentTier, Tiers);
  PARTS(ui::RankedList, List);
  NODES(UpEffect, DownEffect);  // at the edges, while neither line is in view
  PARTS(engine::RectTransform, SettleBar);
  BUTTONS(SettleBtn);
  // --- between two runs ---
  NODES(Running, ComingSoon);
  PARTS(UISorvaneAscentTier, Own);
  TEXTS(Says_txt, TimeText);
};
class UICtrlTabLeaderBoard_SorvaneAscent
    : public ui::UICtrlBase<UICtrlTabLeaderBoard_SorvaneAscent, UIViewTabLeaderBoard_SorvaneAscent,
                            ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnNewScreen() override;
  void Tick() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override { return false; }
  void OnTierTapped(engine::Node* badge);
  void OnArrival();
  void Refresh();
  void ShowClock();
  void ShowContent();
  void ShowTiers();
  void ShowLines();
  void ShowTimeToNext();
  void ShowEdges();
  void ShowSettleBar();
  void ShowResult();
  int IndexOfRank(int rank) const;  // -1: nobody has it
  std::vector<SorvaneAscentRankInfo> m_lines;
  bool m_isArriving = false;  // home's pages still move
};

class UICtrlSorvaneAscentInstruction : public EventRulesOf<UICtrlSorvaneAscentInstruction> {};

// ---------------------------------------------------------------- after a won level

struct UIViewBuffBannerSorvaneAscent : UIViewRankBanner {
  NODES(RankPanel, ClaimPanel);
  PARTS(rewards::PrizeBox, Prize);
  BUTTONS(ClaimBtn);
};
class UICtrlBuffBannerSorvaneAscent
    : public ui::UICtrlBase<UICtrlBuffBannerSorvaneAscent, UIViewBuffBannerSorvaneAscent,
                            home::UICtrlBuffBannerActivityBase> {
 public:
  static bool IsShown(level::PopPositionType position);
  static bool IsToClaim();  // he goes up, and his gift waits

 private:
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
};

// ---------------------------------------------------------------- its end

// The podium, the gift, and how the tiers move, one after another. What can't be shown counts as seen.
void ShowSorvaneAscentResult(const SorvaneAscentResult& result, std::function<void()> then);

// Brings the player to the list, when home's pop-ups come to it.
class UICtrlSorvaneAscentSettleSwitch
    : public ui::UICtrlBase<UICtrlSorvaneAscentSettleSwitch, ui::UIViewBase> {
 public:
  static void Queue(std::function<void()> onOpen = {});  // to his result
  static void QueueWhileRunning(std::function<void()> onOpen);

 private:
  void OnShow() override;
  void Tick() override;
  bool AndroidBackPressed() override { return true; }
  bool m_isOnItsWay = false;
};

struct UIViewSorvaneAscentSettle : UIViewRankPodium {
  PARTS(UISorvaneAscentTier, Tier);  // of the run that is over
};
class UICtrlSorvaneAscentSettle : public ui::UICtrlBase<UICtrlSorvaneAscentSettle, UIViewSorvaneAscentSettle,
                                                        ui::Shows<SorvaneAscentResult>> {
  void OnShow() override;
  void OnEnd() override;
  void ShowEntry();
};

struct UIViewSorvaneAscentSettleTierChange : ui::UIViewBase {
  CLOSE_BUTTONS(SkipBtn, BlackBackBtn);
  NODES(Way, Fireworks);  // the cards of all tiers, side by side
  LIST_OF(UISorvaneAscentTier, Tiers);
  TEXTS(DesText);
};
class UICtrlSorvaneAscentSettleTierChange
    : public ui::UICtrlBase<UICtrlSorvaneAscentSettleTierChange, UIViewSorvaneAscentSettleTierChange,
                            ui::Shows<SorvaneAscentResult>> {
  void OnShow() override;
  void OnClickClose() override {
    if (!m_isAnimating) Destroy();
  }
  void OnArrival();
  bool m_isAnimating = false;
};

}  // namespace events
