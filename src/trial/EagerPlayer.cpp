/*
 * Plays by itself for a given time and prints how many steps lie between a won level and the next
 * move. Play() looks at the screen again and again: with a free board in front it wins the level,
 * otherwise it tries to get one step further. Such a step counts only if the look of the screen
 * has changed after it. A won level names the count in m_since and clears m_pages, Try() adds to
 * the pages, and Arrive() prints the count when the next level is there. The counts between levels
 * are summed up when the loop quits.
 */
#include "trial/EagerPlayer.h"

#include <algorithm>
#include <cstdio>
#include <numeric>
#include <set>

#include "app/AppStateManager.h"
#include "board/moves/FSM.h"
#include "config/level/TargetData.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/window/Window.h"
#include "home/HomePages.h"
#include "home/UICtrlTab.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/guides/UICtrlNewGuide.h"
#include "level/LevelManager.h"
#include "minigames/MiniGamesManager.h"
#include "minigames/windows/MiniGameWindows.h"
#include "player/User.h"
#include "trial/Deeds.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/PlaceIn.h"

namespace app {
namespace {

using core::EventDispatcher;
using engine::Canvas;
using engine::Vec2;
using level::LevelManager;

// Of pages whose back key leads elsewhere.
struct Way {
  std::string_view page;  // "UICtrlMenuPlay*" comes under several names
  const char* button;
  // The star is cut off and the rest compared as a prefix, so "UICtrlMenuPlay*" fits any name that
  // begins with "UICtrlMenuPlay".
  bool LeadsFrom(std::string_view name) const {
    return page.ends_with('*') ? name.starts_with(page.substr(0, page.size() - 1)) : name == page;
  }
};
// The order counts: GoOn() taps the first button in reach among those of the page, so UICtrlTab
// tries gameLevel_Button before BackBtn.
constexpr Way kWaysOn[] = {
    {"UICtrlTab", "gameLevel_Button"}, {"UICtrlTab", "BackBtn"},  // from the place that is built
    {"UICtrlMenuPlay*", "NormalBtn"},  {"UICtrlGameComplete*", "NormalBtn"},
    {"UICtrlGameFailed", "NormalBtn"}, {"UICtrlCommonQuit", "No_Btn"},  // he leaves
    {"UICtrlSaveDialogGift", "GiveUpBtn"},
};

// The middle of the window decides. An empty name means that no page lies there, which
// IsBoardInFront() takes for the board.
std::string PageInFront() {
  const ui::UIViewBase* page = ui::PageAt(engine::Window::Size() / 2);
  return page ? std::string(page->Ctrl()->ClassName()) : "";
}

std::vector<const engine::Node*> ButtonsInReach() {
  std::vector<const engine::Node*> buttons;
  for (const engine::Selectable* button : engine::Scene::All<engine::Selectable>())
    if (IsInReach(button->GetNode())) buttons.push_back(&button->GetNode());
  return buttons;
}

// What closes a page, then what lies in its middle, then the larger ones.
std::vector<engine::Ref<const engine::Node>> ButtonsByWeight() {
  std::vector<const engine::Node*> buttons = ButtonsInReach();
  const auto weight = [](const engine::Node* button) {
    const Vec2 size = engine::RectTransform::Ensure(const_cast<engine::Node&>(*button)).Size();
    return std::tuple(button->Name().find("Close") != std::string::npos, button->Name() == "NormalBtn",
                      size.x * size.y);
  };
  // Tuples compare from left to right: a Close button comes first whatever its size, and only
  // among equals does 200 x 100 go before 80 x 80.
  std::ranges::sort(buttons, std::greater(), weight);
  return {buttons.begin(), buttons.end()};
}

// The address only tells one step from another, so that Look() changes with the step even if the
// buttons stay the same.
const void* GuidesStep() {
  const ui::UICtrlCommonGuide* guide = ui::UICtrlCommonGuide::UICtrl();
  return guide && guide->IsActive() ? guide->Step().get() : nullptr;
}

// By which one sees that a tap has led on: icons that only move don't count.
std::string Look() {
  // Sorted, so the order in the scene doesn't matter, and with repeats, so that two buttons of one
  // name differ from one.
  std::multiset<std::string> names;
  for (const engine::Node* button : ButtonsInReach()) names.insert(button->Name());
  std::string look = engine::Format("{} {} ", PageInFront(), GuidesStep());
  for (const std::string& name : names) look += name + " ";
  return look;
}

bool IsBoardFree() { return LevelManager::Instance().IsReady() && board::FSM::Instance().IsFinished(); }

bool IsBoardInFront() {
  const std::string page = PageInFront();
  return page.empty() || page == "UICtrlGame";
}

const level::UICtrlNewGuide* Lesson() {
  const level::UICtrlNewGuide* lesson = level::UICtrlNewGuide::UICtrl();
  return lesson && lesson->IsActive() ? lesson : nullptr;
}

}  // namespace

void EagerPlayer::Start(float seconds) {
  // Never deleted: the running task and the handler for quitting refer to it until the end.
  static EagerPlayer& player = *new EagerPlayer(seconds);
  engine::Loop::Quitting().Add(engine::On<&EagerPlayer::Report>(&player));
  player.Play().Start();
}

engine::Task<> EagerPlayer::Play() {
  const double began = engine::Time::Scaled();
  // Looked at only between steps, so a level that has been started is played on past the end of
  // the time.
  while (engine::Time::Scaled() - began < m_seconds) {
    if (IsBoardFree() && !GuidesStep() && !Lesson() && IsBoardInFront()) {
      co_await Win();
    } else {
      co_await GoOn();
    }
  }
  engine::Loop::Quit();
}

// Three of each target are enough, and there are moves for them.
engine::Task<> EagerPlayer::Win() {
  constexpr int kEnough = 3, kMoves = 60, kAtLeast = 25;
  LevelManager& level = LevelManager::Instance();
  // Has to come before the moves, as the count ends where the board can be played.
  Arrive();
  if (level.TargetDataList)
    for (config::TargetData& target : *level.TargetDataList)
      target.needCollect = std::min(target.needCollect, kEnough);
  // A target of 40 becomes 3 and one of 2 stays; a limit of 18 becomes 25 and one of 30 stays.
  level.SetCurrentLevelLimit(std::max(level.CurrentLevelLimit(), kAtLeast));
  // Read before the moves, so that the line names the level played even if a win changes
  // OpenLevel.
  const int number = level.OpenLevel;
  co_await LetMachinePlay(kMoves);
  // The comma keeps both under the condition. After a loss m_since stays empty, so nothing is
  // printed for the way to the next try.
  if (level.State == board::CurLevelState::Win) m_since = engine::Format("level {}", number), m_pages.clear();
}

// The page is named by the caller, since another may be in front after the act. It is held by
// reference, so await this at once rather than start it.
engine::Task<bool> EagerPlayer::Try(const std::string& page, std::function<void()> act) {
  constexpr float kUntilSeen = 1.2f;
  const std::string before = Look();
  act();
  co_await engine::Seconds(kUntilSeen);
  const bool hasLedOn = Look() != before;
  if (hasLedOn) m_pages.push_back(page);
  co_return hasLedOn;
}

// Goes from the most certain way to the least and returns after the first that leads on; Play()
// then looks anew.
engine::Task<> EagerPlayer::GoOn() {
  constexpr float kCalm = 0.4f;
  const std::string before = Look();
  co_await engine::Seconds(kCalm);
  if (Look() != before) co_return;  // something still comes or goes
  const auto tap = [](const engine::Node* node) {
    // Takes the place now, so the node may be gone by the time the tap starts.
    return [at = Canvas::MiddleOnScreen(*node)] { Tap(at).Start(); };
  };
  const std::string page = PageInFront();
  if (page.ends_with("CollectAnimMask"))
    co_return;  // what was won flies to its icons, and then it leaves by itself
  if (GuidesStep()) {
    const int lesson = int(ui::UICtrlCommonGuide::UICtrl()->Step()->Type);
    const std::string name = engine::Format("lesson {} on {}", lesson, page);
    if (co_await Try(name, &FollowGuide)) co_return;
    // Only if following the hand has changed nothing and a guide is still there.
    if (GuidesStep()) co_await Try(name, &PressBack);
    co_return;
  }
  if (Lesson()) {
    const engine::Node* button = FindButton("ContinueBtn");
    if (button) co_await Try("lesson of the level", tap(button));
    if (!button) level::NewbieGuideManager::Instance().OnSkip();  // it asks for a move, and here one comes
    co_return;
  }
  if (page == "UICtrlMiniGameMenuPlay") {  // how long it takes is another matter
    m_pages.push_back("a small game");
    minigames::MiniGamesManager::Instance().OnShipMiniGame();
    co_return minigames::UICtrlMiniGameMenuPlay::CloseUI();
  }
  // The board is in front but not free yet, so there is nothing to tap.
  if (IsBoardInFront()) co_return;
  for (const Way& way : kWaysOn) {
    const engine::Node* button = way.LeadsFrom(page) ? FindButton(way.button) : nullptr;
    if (button) {
      co_await Try(page, tap(button));
      co_return;
    }
  }
  if (page == "UICtrlTab" && !home::UICtrlTab::IsTabPage(home::EnTabTag::enHome)) {  // a lesson has led away
    co_await Try("home's tab",
                 [] { EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome); });
    co_return;
  }
  // The page has a way on, but its button can't be reached yet. Back would lead elsewhere, so the
  // next round looks again.
  if (std::ranges::any_of(kWaysOn, [&](const Way& way) { return way.LeadsFrom(page); })) co_return;
  if (co_await Try(page, &PressBack)) co_return;
  // The list is made once, before the first tap; each Ref is checked because its node may have
  // gone since.
  for (const engine::Ref<const engine::Node>& button : ButtonsByWeight())  // a tap may have taken others away
    if (button && co_await Try(page, tap(button.Get()))) co_return;
  co_await Try(page, [] { Tap(engine::Window::Size() / 2).Start(); });
}

void EagerPlayer::Arrive() {
  if (m_since.empty()) return;
  std::string pages;
  for (const std::string& page : m_pages) pages += (pages.empty() ? "" : ", ") + page;
  std::printf("after %s: %zu taps: %s\n", m_since.c_str(), m_pages.size(), pages.c_str());
  std::fflush(stdout);
  // The way from the start is printed but kept out of the average.
  if (m_since != kStart) m_taps.push_back(m_pages.size());
  // Win() may run several times in one level; from the second on, the empty name makes this return
  // at once.
  m_since.clear();
}

void EagerPlayer::Report() {
  // Also keeps the division and the maximum below from an empty list. Counts of 3, 5 and 4 give
  // 4.0 on average and 5 at most.
  if (m_taps.empty()) return void(std::printf("no level, and in the end %s\n", Look().c_str()));
  std::printf("%zu levels, %.1f taps between two of them, %zu at most\n", m_taps.size(),
              double(std::reduce(m_taps.begin(), m_taps.end())) / double(m_taps.size()),
              std::ranges::max(m_taps));
}

}  // namespace app
