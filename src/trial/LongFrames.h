#pragma once
// The frames that kept the main thread busy longest, and where the player was: in each, he may see the game stutter. The
// processor's time counts, not the clock's, so it doesn't matter what else the machine does.
//
//   m_longFrames.Watch();                                 // from now on
//   std::puts(m_longFrames.Describe().c_str());           // the longest first
#include <string>
#include <vector>

namespace app {

class LongFrames {
 public:
  void Watch();
  void LeaveOut();  // what this frame has done so far: nobody saw it, as the phone was put away
  std::string Describe() const;

 private:
  void OnFrame();

  struct Frame {
    double ms, hour;
    std::string place;
  };
  std::vector<Frame> m_longest;  // the longest first
  int m_frames = 0, m_long = 0;

  // As it was when the present frame began.
  double m_began = 0;  // in ms of the main thread
  std::string m_place;
  bool m_isCurtainClosed = false;
};

}  // namespace app
