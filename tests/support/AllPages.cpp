/*
 * Brings up the game's pages one after another and hands the node of each to a callback. The loops
 * over tabs, windows and events differ in the closure they build: it goes home, opens one page,
 * waits, and returns name and node, or an empty page when nothing came. Visit keeps that closure,
 * so the callback can have the same page made afresh. An event that isn't running yet pushes the
 * player's level and time forward, and nothing here puts them back.
 */
#include "support/AllPages.h"

#include "activities/Activities.h"
#include "home/UICtrlTab.h"
#include "player/User.h"
#include "storage/StorageManager.h"
#include "storage/StorageModule.h"
#include "support/OverHome.h"
#include "ui/core/UIViewBase.h"
#include "ui/core/WindowList.h"
#include "ui/widgets/lists/IInfiniteScrollViewItem.h"

namespace tests {

using activities::ActivityManagerBase;
using activities::ActivityState;
using player::User;
using ui::GUIManager;

// The clock is the first base, so the date already stands when WholeGame is constructed.
AllPages::AllPages()
    : StoppedClock(core::DateTime(2026, 3, 10, 12, 0, 0, core::DateTimeKind::Utc)), WholeGame(true, kLevel) {}

void AllPages::GoHome() {
  if (!IsAtHome()) End(), Start(true);
  LeaveAllWindows();
}

void AllPages::BeginAnew() {
  End();
  for (storage::IStorageModule* module : storage::IStorageModule::All()) module->Clear();
  storage::StorageManager::Instance().Dispose();
  // Freed first: in the assignment alone, the new folder would be made while the old one still
  // exists.
  m_folder.reset();
  m_folder = std::make_unique<TemporaryFolder>();
  SetMaxLevel(kLevel);
  Start(true);
}

// What explains a page lies over it.
static void EndLessons(std::string_view name) {
  constexpr std::string_view kLesson = "UICtrlCommonGuide";
  // When the lesson itself is the page to be looked at, the loop doesn't run and leaves it
  // standing. Otherwise it looks three times, as one lesson may follow another.
  for (int lessons = 0; lessons < 3 && name != kLesson; ++lessons) {
    if (auto* lesson = GUIManager::Instance().GetUI(kLesson)) lesson->DestroyImmediately();
    Windows::Wait(2);
  }
}

void AllPages::Visit(Way open, const Look& look) {
  // Kept before the call, as the callback may ask for OpenAgain. The closures hold copies of their
  // loop variables and so outlast the loop.
  m_open = std::move(open);
  if (const Page page = m_open(); page.node) look(page.name, *page.node);
}

void AllPages::VisitTabs(const Look& look) {
  using enum home::EnTabTag;
  constexpr std::pair<home::EnTabTag, const char*> kTabs[] = {{enAreas, "places"},
                                                              {enLeaderBoard, "ranks"},
                                                              {enTeam, "team"},
                                                              {enCollection, "album"},
                                                              {enHome, "home"}};
  for (const auto& [tab, name] : kTabs) {
    const auto open = [this, tab, name]() -> Page {
      GoHome();
      home::UICtrlTab* shell = home::UICtrlTab::UICtrl();
      shell->Jump2PageDirectly(tab);
      Windows::Wait(1);
      return {name, &shell->View()->GetNode()};
    };
    Visit(open, look);
  }
}

void AllPages::VisitWindows(const Look& look) {  // the land's page is one of them
  for (const std::string& name : ui::WindowList::All().Names()) {
    const auto open = [this, name]() -> Page {
      GoHome();
      const engine::Ref<ui::IUICtrlBase> window = GUIManager::Instance().OpenUI(std::string_view(name));
      Windows::Wait(4);
      LetClocksRunOut();  // some pages leave with their event
      // The page is judged only after these waits, since it may have closed itself meanwhile.
      EndLessons(name);
      const bool isRow = dynamic_cast<const ui::IInfiniteScrollViewItem*>(window.Get());
      if (isRow || !window || !window->IsActive() || !window->View()) return {};
      return {name, &window->View()->GetNode()};
    };
    Visit(open, look);
  }
}

// Team events have no run without a server.
static bool Begins(const ActivityManagerBase& event) {
  constexpr double kAfterStart = 60;
  constexpr int kPatience = 2000;  // steps
  const double seconds = event.GetSecondsToNextOpen();
  if (!event.Def.Page.Create || seconds < 0) return false;
  User& user = User::Instance();
  user.MaxLevel = std::max(user.MaxLevel.Get(), event.OpenLevel());
  // An event that opens in 3600 seconds is met 3660 seconds from now, a minute into its run. A
  // negative time was turned away above.
  user.FixAppTime(user.AppTime.Get().AddSeconds(seconds + kAfterStart));
  return engine::Loop::RunUntil([&] { return event.State() == ActivityState::ON; }, kPatience);
}

void AllPages::VisitEvents(const Look& look) {
  for (ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
    const auto open = [this, event]() -> Page {
      GoHome();
      if (event->State() != ActivityState::ON && !Begins(*event)) return {};
      // Windows may have come up while the event began; the topmost one must be what the tap
      // opens.
      LeaveAllWindows();
      event->OpenPageOnTap();
      Windows::Wait(4);
      const std::string name = GUIManager::Instance().GetTopUIName();
      EndLessons(name);
      const ui::IUICtrlBase* page = GUIManager::Instance().GetUI(name);
      // The tab bar on top means that the tap opened nothing over the home page.
      if (!page || !page->IsActive() || name == "UICtrlTab") return {};
      return {name, &page->View()->GetNode()};
    };
    Visit(open, look);
  }
}

}  // namespace tests
