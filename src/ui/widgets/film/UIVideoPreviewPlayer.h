#pragma once
// The game doesn't use this yet.
// A short film that goes on and on, without a sound: what a thing will do. Until its first picture is read, the
// template's own one is seen.
//
//   uiview->Preview->Play("SuperCardBomb");
#include "engine/ui/VideoPlayer.h"

namespace ui {

class UIVideoPreviewPlayer : public engine::Component {
 public:
  engine::Ref<engine::VideoPlayer> Player;
  engine::Ref<engine::Node> Poster;  // in place of the film while there is none
  FIELDS(Player, Poster)

  void Play(const std::string& film, std::function<void()> onFirstFrameReady = {});
  void Stop();
};

}  // namespace ui
