#pragma once
// Each page of the game in turn, as the player has it at home: those of its bar, all windows, and those of events while they run.
//
//   struct ButtonsTest : tests::AllPages {};
//   TEST_F(ButtonsTest, ...) {
//     VisitWindows([](const std::string& name, engine::Node& page) { ... });
//     VisitEvents(...);
//   }
#include <functional>
#include <memory>
#include <string>

#include "core/time/DateTime.h"
#include "engine/scene/Node.h"
#include "support/WholeGame.h"

namespace tests {

struct AllPages : core::StoppedClock, WholeGame {  // on a day of its own: events bring and take pages
  using Look = std::function<void(const std::string& name, engine::Node& page)>;
  static constexpr int kLevel = 60;

  AllPages();
  void GoHome();
  // Brings a page, and tells the window that it is; no node: it doesn't come.
  struct Page {
    std::string name;
    engine::Node* node = nullptr;
  };
  using Way = std::function<Page()>;
  void Visit(Way open, const Look& look);
  Page OpenAgain() const { return m_open(); }  // the one that is looked at, as new
  const Way& WayThere() const { return m_open; }
  void BeginAnew();  // somebody who has done nothing yet
  void VisitTabs(const Look& look);
  void VisitWindows(const Look& look);
  void VisitEvents(const Look& look);

 private:
  Way m_open;
  std::unique_ptr<TemporaryFolder> m_folder;  // of whom has begun anew
};

}  // namespace tests
