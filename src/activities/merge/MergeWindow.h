#pragma once
// The page of a merging event: its board, the source that bakes or harvests below it, and how far the player
// has come above. What is the event's own stands in its template and in a few words here:
//
//   class UICtrlMerge3ActivityMain
//       : public EventWindowOf<UICtrlMerge3ActivityMain, Merge3ActivityManager, UIViewMergeWindow, MergeWindow> {
//     MergeGame& Game() const override { return Merge3ActivityManager::Instance(); }
//     void ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) override;
//   };
#include "activities/EventWindow.h"
#include "activities/merge/bubbles/UIItemMergeBubbleBar.h"
#include "activities/merge/MergeLook.h"
#include "activities/merge/pass/MergePassIcon.h"
#include "activities/merge/UIItemMergeProgress.h"
#include "rewards/ui/GUIRewardsDisplay.h"

namespace ui {
enum class EnGuideType;
}

namespace activities {

struct UIViewMergeWindow : UIViewEventWindow {
  BUTTONS(InfoBtn, SourceBtn, FreeItemBtn, PopDoubleBtn, FinalRewardBtn);
  BUTTONS(PlayBtn);  // where things wait, while none does
  PARTS(UIItemMergeBoard, Board);
  PARTS(UIItemMergeProgress, Progress);
  TEXTS(SourceCount, FreeItemCount, PopDoubleText);
  IMAGES(FreeItemIcon);
  LIST_OF(engine::Image, Sources);  // as many as it gives things at a time
  IMAGES(Figure, Mood);             // who looks on, and how he likes it
  PARTS(UIItemMergeBubbleBar, BubbleBar);
  PARTS(MergePassIcon, PassIcon);
  NODES(TrashRoot);                       // takes a thing when nothing else helps
  NODES(FlyingKey);                       // flies to a badge
  NODES(Bakehouse);                       // the card with the source
  PARTS(engine::RectTransform, Counter);  // under the board
};

class MergeWindow : public EventWindow {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override { LeaveEvent({}); }
  bool AndroidBackPressed() override;  // a bubble's strip closes first
  void OnEnd() override;
  void Tick() override;

 protected:
  // --- what an event adds ---
  virtual MergeGame& Game() const = 0;
  virtual void ShowRules() {}
  virtual void ShowFinalPrize(rewards::RewardList prize, std::function<void()> then) = 0;
  virtual void ShowUpgrade(int level);                       // the source has become greater
  static constexpr int kGuideTexts = 23115;                  // the first of what the guide says
  virtual int OwnGuideTexts() const { return kGuideTexts; }  // in the event's own words
  int GuideText(int text) const {
    return MergeLook::TextOf(text - kGuideTexts + OwnGuideTexts(), Game().GetThemeId());
  }
  virtual void TapStep(int step, engine::Node& place);  // of the progress, one that is still to come

  UIViewMergeWindow& Parts() const { return static_cast<UIViewMergeWindow&>(*View()); }
  virtual void Refresh();
  virtual void FitScreen();

 private:
  void LeaveEvent(std::function<void()> next);
  void OnNewScreen() override { FitScreen(); }
  void ReportShow() const;
  void OnStep(const MergeStep& step);
  void TapSource();
  void TapWaiting();
  void SwitchPopDouble();
  void PointOnwards();
  void TellHowToEarn();
  void TellItIsFull();
  void ShowTaken(const MergeStep& step);
  static void ShowBox(const rewards::RewardList& prize, engine::Vec3 at, const std::string& look = {});
  void ShowMood();
  void CheerFigure();
  engine::Task<> FlyKey(int region);
  void OnDroppedOutside(int cell, engine::Vec3 at);

  // --- MergeWindow_Guide.cpp ---
  void TryStartGuide();
  bool PreviewLook();
  engine::RectTransform* FindGuided(int step);
  void Explain(int step, engine::RectTransform* target, int text, bool isTold);
  void OnGuideClose(ui::EnGuideType type);
  bool IsAllowed(int from, int to) const;
  std::pair<int, int> m_guided{-1, -1};  // the only push that it allows
  int m_step = 0;                        // that is shown

  int m_shownProgress = 0;
  float m_idle = 0;  // seconds
  bool m_isEnding = false, m_isDoubleNew = false, m_isGuidedTo = false;
};

// A word as it closes.
struct UIViewMergeEndPop : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, okBtn);
};
template <class TCtrl, class TManager>
class MergeEndPopOf : public ui::UICtrlBase<TCtrl, UIViewMergeEndPop> {
  void InitCtrl() override { MergeLook::Show(this->View()->GetNode(), TManager::Instance().GetThemeId()); }
};

}  // namespace activities
