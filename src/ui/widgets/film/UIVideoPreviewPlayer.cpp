/*
 * Swaps a still picture for a looping film: stopping brings the picture back, and only the
 * player's start callback hides it, so it covers the whole wait.
 */
#include "ui/widgets/film/UIVideoPreviewPlayer.h"

#include "core/utils/Objects.h"

namespace ui {

void UIVideoPreviewPlayer::Play(const std::string& film, std::function<void()> onFirstFrameReady) {
  Stop();
  if (!Player) return;
  Player->loop = true;
  Player->OnStarted = [this, onFirstFrameReady = std::move(onFirstFrameReady)] {
    core::Utils::SetObjActive(Poster, false);
    if (onFirstFrameReady) onFirstFrameReady();
  };
  Player->Play(film);
}

void UIVideoPreviewPlayer::Stop() {
  if (Player) Player->Stop();
  core::Utils::SetObjActive(Poster, true);
}

}  // namespace ui
