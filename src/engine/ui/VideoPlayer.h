#pragma once
// Plays a film in a RawImage of its node. Its pictures are read beside the game, the next one while the last is seen.
// It runs by the wall, whatever the game's speed, and waits for a picture that is late.
//
//   player->OnEnded = [this] { Close(); };
//   if (!player->Play("Opening")) ...      // there is no such film
#include <functional>
#include <string>

#include "engine/draw/Film.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace engine {

class VideoPlayer final : public Component {
 public:
  std::string film;   // plays when it appears; none: when asked to
  bool loop = false;  // begins anew after its end
  FIELDS(film, loop)

  std::function<void()> OnStarted;  // the first picture is seen
  std::function<void()> OnEnded;    // the last one was; it stays

  bool Play(const std::string& name);
  void Pause(bool isPaused = true) { m_isPaused = isPaused; }
  void Stop();  // and shows nothing
  bool IsPlaying() const { return m_isStarted && !m_isPaused; }
  double Seconds() const { return m_seconds; }  // of the film

  void OnEnabled() override;
  void OnDisabled() override { Stop(); }
  void OnFixed() override;

 private:
  Task<> Run(Asset<Film> film, CancelToken playing);
  void Show(Picture picture);
  Ref<RawImage> m_image;
  CancelSource m_playing;
  double m_seconds = 0, m_readUntil = 0;
  bool m_isStarted = false, m_isPaused = false;
};

}  // namespace engine
