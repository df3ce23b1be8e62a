#pragma once
// What running events put onto the windows of a level: icons, tags, cards and banners, and what they would
// lose with it. An event hands both in by its folder's Register.cpp; a place that nobody fills stays empty.
//
//   const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
//     panels.Add(EventPanelKind::StreakBadge, [](PopPositionType, engine::Node& place) {
//       return IsStreakOpen() ? level::WindowPanel<UICtrlStreakBadge>::Open(place) : nullptr;
//     });
//     panels.AddStake(SaveDialogTypeEnum::Pinata, [] { return PinataManager::Instance().AtStake(); });
//   });
//
// A window asks for it:
//
//   m_badge = EventPanelList::All().Attach(EventPanelKind::StreakBadge, PopPositionType::Win, *place);
//   if (m_badge) m_badge->OnWindowOpened();
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Registration.h"
#include "engine/scene/Node.h"
#include "level/windows/end/SaveDialogTable.h"

namespace level {

// On which window. Tables carry the numbers.
enum class PopPositionType { None = 0, Main = 1, Win = 2, Fail = 3 };

enum class EventPanelKind {
  Banners,             // of several events, below the card
  LevelRepayTag,       // what this level pays in the end, by its difficulty and a running buff
  ActivityBuffTag,     // takes the place of the one before
  SuperColorBombIcon,  // these two stand one below the other
  SuperPropellerIcon,
  SuperCards,
  DoubleBoostIcon,
  BuffProgress,  // takes the place of the targets
  StreakBadge,
  CoinBuffIcon,
  // --- on the screen of a level ---
  CurrencyBar,
  UltimateProgress,  // takes the place of the figure
  StreakReward,
  ChampionsClash,  // below the upper panel
};

// Levels won in a row, which a lost one ends.
enum class WinStreak { None, Running, Ended };  // Ended: by the level that has just been lost

// One of them, on one window. It goes with this object.
class EventPanel {
 public:
  virtual ~EventPanel() = default;
  virtual engine::Node* Root() = 0;           // that the window may place; null once it has gone
  virtual bool Refresh() { return true; }     // the window is shown again; false: it has nothing more to show
  virtual void OnWindowOpened() {}            // its opening animation has ended
  virtual bool IsGuiding() { return false; }  // it explains itself to the player: the window's buttons wait

  // --- told on the screen of a level ---
  virtual void OnWindowOpens() {}        // its panels begin to come in
  virtual void OnGameUIStateBusy() {}    // a window lies over the level,
  virtual void OnGameUIStateFree() {}    // and none any more
  virtual void OnLevelPass() {}          // it is won; its bonus begins
  virtual void StartGuideTopPanel() {}   // the upper panel is lifted above a guide, with all that has no
  virtual void FinishGuideTopPanel() {}  // canvas of its own; and it is put back
  virtual engine::Node* RoleMount() { return nullptr; }  // where the figure is to sit while this is there
};
using EventPanelPtr = std::unique_ptr<EventPanel>;

class EventPanelList {
 public:
  using Open = EventPanelPtr (*)(PopPositionType, engine::Node& place);  // null: there is nothing to show now
  using Stake = std::optional<LevelStake> (*)();
  EventPanelList();
  ~EventPanelList();
  static const EventPanelList& All();
  void Add(EventPanelKind kind, Open open);
  void AddStake(SaveDialogTypeEnum type, Stake stake);
  void AddStreak(WinStreak (*streak)());
  // True: it comes before the card of a level, and opens that itself.
  void AddBeforeLevel(bool (*intercept)());

  EventPanelPtr Attach(EventPanelKind kind, PopPositionType position, engine::Node& place) const;
  // What this event would lose if the level were given up now; nothing when it has nothing at stake.
  std::optional<LevelStake> AtStake(SaveDialogTypeEnum type) const;
  WinStreak Streak() const;
  bool InterceptMenuPlay() const;

 private:
  std::vector<std::pair<EventPanelKind, Open>> m_panels;
  std::vector<std::pair<SaveDialogTypeEnum, Stake>> m_stakes;
  std::vector<WinStreak (*)()> m_streaks;
  std::vector<bool (*)()> m_beforeLevel;
};

}  // namespace level
