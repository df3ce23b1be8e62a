#pragma once
// One film while it plays. Its time stands still as long as a step holds it; whatever way the step ends, it lets go.
//
//   const FilmHold hold(run);
//   co_await Until(hasCome);
#include <map>
#include <memory>
#include <set>

#include "engine/loop/Cancel.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/Node.h"
#include "exploration/films/FogFilm.h"

namespace exploration {

struct FilmRun {
  FogFilm film;
  engine::Sequence line = {};
  int holds = 0, underWay = 0;    // steps that stop its time; and those that take some
  std::set<int> hidden = {};      // things that it shows later
  std::map<int, int> walks = {};  // how often each was sent somewhere
  std::vector<engine::Ref<engine::Node>> spawned = {};
  int taskToShow = 0;  // in the end
  bool isSkipped = false;
  engine::CancelSource plays = {};  // for its steps
};
using FilmRunPtr = std::shared_ptr<FilmRun>;

// A step that takes time: the film isn't over before it.
class FilmStep {
 public:
  explicit FilmStep(FilmRunPtr run) : m_run(std::move(run)) { ++m_run->underWay; }
  virtual ~FilmStep() { --m_run->underWay; }
  FilmStep(const FilmStep&) = delete;

 protected:
  const FilmRunPtr m_run;
};

class FilmHold : public FilmStep {
 public:
  explicit FilmHold(FilmRunPtr run) : FilmStep(std::move(run)) {
    if (m_run->holds++ == 0) m_run->line.Pause();
  }
  ~FilmHold() override {
    if (--m_run->holds == 0) m_run->line.Play();
  }
};

}  // namespace exploration
