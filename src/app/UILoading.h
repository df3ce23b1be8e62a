#pragma once
// The page that covers the screen when the game takes long to start: how far it has come, by experience, or
// how far the first content has been fetched.
#include "engine/loop/Task.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace app {

class UILoading : public ui::UIItemBase {
 public:
  static engine::Task<> ShowWhileStarting();  // not at all when that is quick, or home is only made anew
  static bool IsStarting();  // until the player sees the first place; never where nobody looks
  static void AfterStart(std::function<void()> then);
  static void ForgetAfterStart();  // the first place is left before it was seen

  NODES(loadingText, downloadText);  // what is done: one of the two
  TEXTS(progress);
  PARTS(ui::ProgressBar, progressBar);
  IMAGES(Festival);  // over the usual picture

  void OnCreated() override;
  void OnFrame() override;
  void SetFullProgress() { m_isStarted = true; }  // what is left goes quickly
  bool IsFull() const { return m_display >= 1; }

 private:
  static engine::Task<> ShowPage();
  void TakeWords();
  void ShowFestival();
  void FitFestival();
  void Restart(bool isDownloading);
  float Estimate(float seconds);  // where the bar should be

  int m_textsRead = 0;       // when the page took its words
  float m_expectSecond = 0;  // that a start takes on such a phone
  float m_display = 0, m_target = 0, m_elapsed = 0;
  bool m_isDownloading = false, m_isStarted = false;
};

}  // namespace app
