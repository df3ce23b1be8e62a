#pragma once
// What all windows with rewards have in common. The items come onto their places, are claimed, fly to where
// the player's stock is shown, and the window ends when its own have landed. Such a window is a line and a
// template:
//
//   class UICtrlOneShotReward : public RewardWindowOf<UICtrlOneShotReward> {};
//
//   const RewardList given = RewardManager::Instance().SendReward(bundle, way, {.delay = true});
//   UICtrlOneShotReward::OpenUI({.RewardDataList = given});
//
// The template decides how it looks: with a Box, the items are thrown out of it; with an OpenBtn, it waits for
// a tap, but not for long. It gives nothing itself: what was parked is credited as it lands, or when the window ends
// before. Equal items are shown as one.
#include <deque>

#include "level/windows/BtnGroup.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/ui/GUIItemNum.h"
#include "rewards/ui/RewardPlaces.h"
#include "rewards/ui/UICommonRewardData.h"
#include "ui/core/UICtrlBase.h"

namespace rewards {

struct UIViewReward : ui::UIViewBase {
  UIViewReward();
  ~UIViewReward() override;
  NODES(Frame);                                    // all but the items, which stay until they fly
  PARTS(engine::RectTransform, RewardRoot_trans);  // the items lie in it
  IMAGES(BlackBack);
  TEXTS(TitleText, ContentText);
  LIST_OF(level::BtnGroup, Btns);  // to claim; and to claim or double
  NODES(Fireworks);
  PARTS(engine::Animation, Box);
  BUTTONS(OpenBtn);
  NUMBER(Arch, 0);  // by how much the ends of a row of items lie lower
  NUMBER(ItemsShine, 1);  // each in a light of its own
  NUMBER(OpenAudio, 0);
  NUMBER(ClaimAudio, 17);
  NUMBER(ClaimsItself, 0);  // seconds after which they fly without a tap; 0: never
};

class RewardWindow : public ui::Shows<UICommonRewardData> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool AndroidBackPressed() override { return true; }  // a gift is taken, not left
  bool TakesTaps() const override { return !IsClosing; }

 protected:
  UIViewReward& Parts() const;
  // Until the items can come out; for a window that has a Box.
  virtual engine::Task<> OpenBox(engine::CancelToken shown);
  void Claim() { m_choice = Choice::Claim; }  // once the items are there; before that it doesn't count

 private:
  struct Item {
    RewardData reward;
    RewardList given = {};  // the parts that it is made of
    engine::Ref<GUIItemNum> widget = {};
  };
  enum class Choice { None, Claim, Double };

  void FindRewards();
  void Add(const RewardData& reward);
  void ShowTexts();
  void DressBox();
  void PlaceItems();
  void ShowButtons(bool isShown);
  engine::Task<> Run(engine::CancelToken shown);
  engine::Task<> BringItems(engine::CancelToken shown);
  engine::Task<> WatchAdvert(engine::CancelToken shown);
  engine::Task<> OpenCardPacks(engine::CancelToken shown);
  engine::Task<> Fly(engine::CancelToken shown);
  static engine::Task<> FlyAll(std::vector<OneRewardMoveData> flights,
                               std::vector<engine::Ref<GUIItemNum>> widgets,
                               std::shared_ptr<bool> haveLanded);

  std::vector<Item> m_items;
  RewardPlaces m_places;
  Choice m_choice = Choice::None;
  bool m_isBoxTapped = false;
  std::shared_ptr<void> m_withoutPlay;  // home's button, while this window has one
};

// Rewards that come while the window shows others wait until it is free.
template <class TCtrl, class TView = UIViewReward, class TBase = RewardWindow>
class RewardWindowOf : public ui::UICtrlBase<TCtrl, TView, TBase> {
  using Window = ui::UICtrlBase<TCtrl, TView, TBase>;

 public:
  // Null when it has to wait.
  static TCtrl* OpenUI(UICommonRewardData data = {}, std::function<void()> onClose = {}) {
    s_waiting.push_back({std::move(data), std::move(onClose)});
    return OpenNext();
  }

 private:
  struct Waiting {
    UICommonRewardData data;
    std::function<void()> onClose;
  };
  static TCtrl* OpenNext() {
    const TCtrl* window = Window::UICtrl();
    if (s_waiting.empty() || (window && window->IsActive())) return nullptr;
    Waiting next = std::move(s_waiting.front());
    s_waiting.pop_front();
    return Window::OpenUI(std::move(next.data), [onClose = std::move(next.onClose)] {
      if (onClose) onClose();
      OpenNext();
    });
  }
  static inline std::deque<Waiting> s_waiting;
};

}  // namespace rewards
