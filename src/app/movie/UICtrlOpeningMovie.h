#pragma once
// The game doesn't use this yet.
// The film with which the game opens for a new player. Where it can't be played, a still picture takes its place for
// some seconds. However it ends, the sounds and home's pop-ups go on.
//
//   UICtrlOpeningMovie* movie = UICtrlOpeningMovie::OpenUI({.holdOnFinished = true});
//   ... co_await Until([&] { return movie->IsPlayFinishedOrNotPlaying(); });  movie->CloseAfterHold();
#include "engine/ui/CanvasGroup.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/film/SubtitlePlayer.h"

namespace app {

struct OpeningMovieData {
  bool holdOnFinished = false;  // its last picture stays until CloseAfterHold
  std::string film = "OpeningVideo_Compressed";
};

struct UIViewOpeningMovie : ui::UIViewBase {
  PARTS(engine::VideoPlayer, VideoPlayer);
  PARTS(ui::SubtitlePlayer, SubtitlePlayer);
  BUTTONS(BtnSkip);
  NODES(FallbackRoot);
};

class UICtrlOpeningMovie
    : public ui::UICtrlBase<UICtrlOpeningMovie, UIViewOpeningMovie, ui::Shows<OpeningMovieData>> {
 public:
  bool IsPlayFinishedOrNotPlaying() const { return m_isOver; }
  void CloseAfterHold();

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool AndroidBackPressed() override { return true; }
  void OnStarted();
  void OnPlayed(const char* report);
  void ShowFallback();

  bool m_isOver = true, m_isMusicStopped = false;
};

}  // namespace app
