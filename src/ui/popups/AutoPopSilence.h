#pragma once
// While one lives, pop-ups that are opened for home are dropped: `--event NAME` keeps other events quiet by it,
// `--window NAME` what home has to say at the start.

namespace ui {

class AutoPopSilence {
 public:
  explicit AutoPopSilence(bool isSilent) : m_was(s_isSilent) { s_isSilent |= isSilent; }
  ~AutoPopSilence() { s_isSilent = m_was; }
  AutoPopSilence(const AutoPopSilence&) = delete;
  static bool IsSilent() { return s_isSilent; }

 private:
  const bool m_was;
  static inline bool s_isSilent = false;
};

}  // namespace ui
