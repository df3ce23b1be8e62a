// Whoever taps a button twice pays for one tap. Each window of the game is opened over home, and each of its buttons tapped.
#include <algorithm>
#include <functional>
#include <optional>

#include "app/AppStateManager.h"
#include "app/LevelRecord.h"
#include "boosters/BoostProductTable.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "support/OverHome.h"
#include "support/WholeGame.h"
#include "trial/Deeds.h"
#include "ui/core/UIViewBase.h"
#include "ui/core/WindowList.h"
#include "ui/widgets/GUIButton.h"
#include "ui/widgets/lists/IInfiniteScrollViewItem.h"

namespace {

using engine::Vec2;
using player::User;
using tests::Windows;

struct DoubleTapTest : tests::WholeGame {
  DoubleTapTest() : WholeGame(true, 60) { Refill(); }

  static void Refill() {
    User& user = User::Instance();
    user.Gems = 50'000;
    user.Lives = 3;
    user.UnlimitedLifeTime = 0;
  }
  // All that a tap may cost.
  static std::vector<int> Owned() {
    const User& user = User::Instance();
    std::vector<int> owned{user.Gems, user.Lives, user.MiniBuildCurrencyCount};
    for (const auto& item : config::GameTable::BoostProductTableAsset.Rows())
      owned.push_back(rewards::BackpackManager::Instance().GetBackpackItemCount(item.ID));
    return owned;
  }
  static void Tap(Vec2 at) {
    using Kind = engine::WindowEvent::Kind;
    for (const Kind kind : {Kind::PointerDown, Kind::PointerUp}) {
      engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
      Windows::Step();
    }
  }
  void GoHome() {
    app::LevelRecord::DeleteRecordData();  // a level that a tap has begun would go on after the start
    if (!IsAtHome()) End(), Start(true);
    tests::LeaveAllWindows();
    Refill();
  }
  static bool IsOnTheWay() {
    const app::ENState state = app::AppStateManager::Instance().CurrentStateType();
    return state == app::ENState::enGameLoading || state == app::ENState::enPrepare;
  }
  struct Button {
    std::string name;
    Vec2 place;  // where it can be touched
    bool operator==(const Button& other) const {
      return name == other.name && (place - other.place).Length() < 1;
    }
  };
  static std::vector<Button> Open(const std::string& name) {
    std::vector<Button> buttons;
    const engine::Ref<ui::IUICtrlBase> window = ui::GUIManager::Instance().OpenUI(std::string_view(name));
    Windows::Wait(0.6f);
    const bool isRow =
        dynamic_cast<const ui::IInfiniteScrollViewItem*>(window.Get());  // of a list that has its data
    if (isRow || !window || !window->IsActive() || !window->View()) return buttons;
    for (const auto* button : window->View()->GetNode().AllInChildren<ui::GUIButton>()) {
      const engine::Node& node = button->GetNode();
      if (app::IsInReach(node)) buttons.push_back({node.Name(), engine::Canvas::MiddleOnScreen(node)});
    }
    return buttons;
  }
  // What is gone after so many taps on that button. Nothing, if the window has no such button this time.
  std::optional<std::vector<int>> Lost(const std::string& window, const Button& button, int taps) {
    constexpr int kTries = 3;  // friends come and go
    for (int i = 0; i < kTries; ++i) {
      GoHome();
      if (std::ranges::count(Open(window), button) == 0) continue;
      const std::vector<int> before = Owned();
      for (int tap = 0; tap < taps; ++tap) Tap(button.place), Windows::Wait(0.3f);
      // A level costs its life only once it begins: on a busy machine later than one time before.
      Windows::Wait(taps == 1 ? 3 : 0.5f);
      if (taps == 1) engine::Loop::RunUntil([] { return !IsOnTheWay(); }, 1'000'000);
      std::vector<int> lost = Owned();
      for (size_t item = 0; item < lost.size(); ++item) lost[item] = std::max(0, before[item] - lost[item]);
      return lost;
    }
    return {};
  }
};

TEST_F(DoubleTapTest, CostsNoMoreThanOneTap) {
  constexpr std::string_view kNotAtHome[] = {
      "UICtrlCommonGuide", "UICtrlSeasonReward",  // tell of something that is there
      "UICtrlSettings", "UICtrlMenuPlayCoinLevel", "UICtrlStoryMiniGameLevel"  // belong to a level
  };
  int tapped = 0;
  for (const std::string& name : ui::WindowList::All().Names()) {
    if (std::ranges::count(kNotAtHome, name) > 0) continue;
    GoHome();
    for (const Button& button : Open(name)) {
      const auto lost = Lost(name, button, 2);
      if (!lost) continue;
      ++tapped;
      if (std::ranges::count(*lost, 0) == int(lost->size())) continue;
      Windows::Wait(3);  // a level that they have begun comes
      // What can be bought again costs more each time; a busy machine may count a level's life later.
      const auto costsNoMore = [&] {
        const auto byOne = Lost(name, button, 1);
        return !byOne || std::ranges::equal(*lost, *byOne, std::less_equal());
      };
      EXPECT_TRUE(costsNoMore() || costsNoMore())
          << name << " " << button.name << " " << testing::PrintToString(*lost);
    }
  }
  EXPECT_GT(tapped, 300);
}

}  // namespace
