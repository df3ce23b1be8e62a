#pragma once
// While one lives, pop-ups that are opened for home are dropped: `--event NAME` keeps other events quiet by it.

namespace ui {

class AutoPopSilence {
 public:
  explicit AutoPopSilence(bool isSilent) { s_isSilent = isSilent; }
  ~AutoPopSilence() { s_isSilent = false; }
  static bool IsSilent() { return s_isSilent; }

 private:
  static inline bool s_isSilent = false;
};

}  // namespace ui
