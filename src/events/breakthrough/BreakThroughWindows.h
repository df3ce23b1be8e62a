#pragma once
// What the player sees of the ladders: a strip under the counters of home, on which the pieces of a won level land;
// the page with all stages; and what announces a task against the clock.
#include "activities/EventWindow.h"
#include "engine/ui/Image.h"
#include "events/breakthrough/BreakThroughActivityBase.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

// ---------------------------------------------------------------- the strip

struct UIViewHomepageBreakThroughBanner : ui::UIViewBase {
  BUTTONS(MainBtn);
  NODES(Strip);  // all of it, while there is something to show
  IMAGES(CollectIcon_img);
  PARTS(ui::ProgressBar, ProgressBar);
  TEXTS(Progress_txt);
  PARTS(rewards::PrizeBox, StagePrize);
  NODES(ClockRect);
  NODES(LimitedRoot, LimitedClockRect);  // a task runs
  PARTS(rewards::PrizeBox, LimitedPrize);
};

class UICtrlHomepageBreakThroughBanner
    : public ui::UICtrlBase<UICtrlHomepageBreakThroughBanner, UIViewHomepageBreakThroughBanner,
                            ui::UICtrlBaseClock> {
 public:
  static UICtrlHomepageBreakThroughBanner* AtHome() { return s_atHome.Get(); }  // null while home isn't there
  // The pieces fly in, the bar fills stage by stage, and the prizes come. Done when all was seen.
  engine::Task<> Collect(BreakThroughGain& gain, engine::CancelToken shown);  // takes what was seen out of it
  void GoToPrizes();                                                          // the bar doesn't climb on
  void EndCollect();                                                          // however it ended
  void SetState();                                                            // shows what is so now
  void TakeTaskPrize(engine::Vec3 from);  // it flies to its place from there

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  bool AndroidBackPressed() override { return false; }
  bool TakesTaps() const override { return true; }
  engine::Task<> Fly(int pieces, engine::CancelToken shown);
  engine::Task<> MoveProgress(int from, int to, engine::CancelToken shown);
  void ShowCount(int count, bool isWithPrize);
  void RefreshLimited();
  void OnCount(float value);

  static inline engine::Ref<UICtrlHomepageBreakThroughBanner> s_atHome;
  engine::Ref<ui::CommonActivityClock> m_limitedClock;
  bool m_isCollecting = false, m_goesToPrizes = false;
};

// Lies over home while the strip gathers; a tap ends that at once.
struct UIViewBreakThroughCollectAnimMask : ui::UIViewBase {
  BUTTONS(Mask_obj);
};
class UICtrlBreakThroughCollectAnimMask
    : public ui::UICtrlBase<UICtrlBreakThroughCollectAnimMask, UIViewBreakThroughCollectAnimMask> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool AndroidBackPressed() override;
  bool TakesTaps() const override { return true; }
  engine::Task<> Run(engine::CancelToken shown);
  void Skip();

  BreakThroughActivityBase* m_event = nullptr;
  BreakThroughGain m_gain;
  bool m_hasPrizes = false;  // they are taken, not skipped
};

// ---------------------------------------------------------------- the page

size_t BreakThroughLook();  // of the event that there is, or was: a page that is open stays when it ends

// The cake's tiers, or the storeys that the rocket flies past.
template <class TBase>
class BreakThroughLooks : public TBase {
 public:
  using TBase::TBase;
  static constexpr std::array<std::string_view, 2> Looks{"Cake", "Rocket"};
  static size_t Look() { return BreakThroughLook(); }
};

// What the task brings more on a stage, and how long it is there. It goes as the task ends.
class UIItemLimitedPrize : public ui::UIItemBase {
 public:
  PARTS(rewards::PrizeBox, LimitedPrize);
  PARTS(ui::CommonActivityClock, LimitedClock);
  void Set(const std::optional<LimitedRewardStageData>& stage);  // none: it isn't there

 private:
  void OnCreated() override;
  void Tick() override;
  void ShowTime();
};

// As the page has found it: it stays so, even when the event ends meanwhile.
struct BreakThroughRow {
  BreakThroughStageData stage;
  float done = 0;  // 0 to 1
  bool isNow = false;
  std::optional<LimitedRewardStageData> more;  // that the task brings there
};
using BreakThroughLadder = std::vector<BreakThroughRow>;  // the great prize first

struct UIViewCakeAndMissileReward : UIViewEventWindow {
  CLOSE_BUTTONS(BackBgBtn);
  BUTTONS(PlayBtn);
  TEXTS(Title, Says, TopProgressTxt);
  IMAGES(Target);
  PARTS(ui::ProgressBar, Progress);
  PARTS(rewards::PrizeBox, StagePrize);
  PARTS(UIItemLimitedPrize, Limited);
  PARTS(ui::GUIInfiniteScrollView, Slider);
};
class UICtrlCakeAndMissileReward
    : public ui::UICtrlBase<UICtrlCakeAndMissileReward, UIViewCakeAndMissileReward,
                            BreakThroughLooks<EventWindow>> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnNewScreen() override;
  activities::ActivityManagerBase* Event() const override {
    return BreakThroughActivityManager::CurActivity();
  }
  void OnPlaced(int index, ui::IInfiniteScrollViewItem* cell);
  std::optional<int> LowestInSight() const;  // while the player looks at where he stands
  BreakThroughLadder m_ladder;
};

struct UIViewCakeAndMissileRewardItem : ui::UIViewBase {
  UIViewCakeAndMissileRewardItem() { MayLackParts(); }
  PARTS(ui::HotfixController, Tier);  // each of five has its size or colour
  NODES(Planned, Built);
  IMAGES(Topping);  // as far as the stage has come
  NODES(Stand);     // below the first tier of a cake
  TEXTS(TopCount);
  PARTS(rewards::PrizeBox, Prize);
  PARTS(UIItemLimitedPrize, Limited);
  NODES(Done, Current, Locked);
};
class UICtrlCakeAndMissileRewardItem
    : public ui::UICtrlBase<
          UICtrlCakeAndMissileRewardItem, UIViewCakeAndMissileRewardItem,
          BreakThroughLooks<ui::Shows<const BreakThroughLadder*, ui::GUIInfiniteScrollViewItemBase<>>>> {
  void OnRefresh() override;
  void RefreshSize(int index) override;
  bool StandsOnPlate(int index) const;
  float m_tier = 0;  // its height
};

// ---------------------------------------------------------------- the task

struct UIViewBreakThroughLimitedRewardOpen : UIViewEventWindow {
  BUTTONS(PlayBtn);
  LIST_OF(rewards::PrizeBox, Prizes);
  IMAGES(Target);
};
class UICtrlBreakThroughLimitedRewardOpen
    : public ui::UICtrlBase<UICtrlBreakThroughLimitedRewardOpen, UIViewBreakThroughLimitedRewardOpen,
                            EventWindow> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  double TimeOnClock() const override;  // of the task
};

}  // namespace events
