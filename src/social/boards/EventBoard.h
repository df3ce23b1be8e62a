#pragma once
// While an event with a list of its own runs, that list has a tab among the boards. Its folder says so in Register.cpp:
//
//   const core::Registration<social::EventBoards> s_boards([](social::EventBoards& boards) {
//     boards[social::EventTab::WeeklyContest] = {
//         .IsOpen = [] { return Contest().IsOpen(); },
//         .Open = &social::OpenBoard<UICtrlTabLeaderBoard_WeeklyContest>};
//   });
//
//   EventDispatcher::Notify(social::event::OnShowEventBoard, EventTab::WeeklyContest);   // the page turns to it
#include <algorithm>
#include <array>

#include "core/EventDispatcher.h"
#include "core/Registration.h"
#include "engine/scene/Node.h"
#include "storage/Lesson.h"

namespace ui {
class IUICtrlBase;
}

namespace social {

enum class EventTab { WeeklyContest, SorvaneAscent, Count };  // in the order of the tabs

struct EventBoard {
  bool (*IsOpen)() = [] { return false; };
  bool (*HasNews)() = [] { return false; };     // the player has climbed since he looked
  bool (*HasGift)() = [] { return false; };     // that waits there
  int (*TakeRankChange)() = [] { return 0; };   // places up, or below 0 down; each change is told once
  bool (*NeedsGuide)() = [] { return false; };  // it is still to be explained there
  storage::ILesson* (*Hint)() = nullptr;        // that home has led to it, which it does once
  ui::IUICtrlBase* (*Open)(engine::Node* place) = nullptr;  // the list, which stays there from then on
};

template <class TList>
ui::IUICtrlBase* OpenBoard(engine::Node* place) {
  return TList::OpenChildUI(place);
}

namespace event {
inline constexpr core::Event<EventTab> OnShowEventBoard{"OnShowEventBoard"};
}

class EventBoards {
 public:
  static const EventBoards& All() {
    static const EventBoards boards = [] {
      EventBoards filled;
      core::Registration<EventBoards>::FillAll(filled);
      return filled;
    }();
    return boards;
  }
  EventBoard& operator[](EventTab tab) { return m_boards[size_t(tab)]; }
  const EventBoard& operator[](int index) const { return m_boards[size_t(index)]; }
  static constexpr int Count() { return int(EventTab::Count); }

  bool HasNews() const {
    return std::ranges::any_of(m_boards, [](const EventBoard& board) { return board.HasNews(); });
  }
  bool HasGift() const {
    return std::ranges::any_of(m_boards, [](const EventBoard& board) { return board.HasGift(); });
  }
  int TakeRankChange() const {
    int change = 0;
    for (const EventBoard& board : m_boards) {
      if (change == 0) change = board.TakeRankChange();
    }
    return change;
  }

 private:
  std::array<EventBoard, size_t(EventTab::Count)> m_boards;
};

}  // namespace social
